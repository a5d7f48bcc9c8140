#pragma once

// The fields of a transfer record follow each other without padding, so they are copied, never referred to.
// A field that the record has no room for is left out. Both functions answer the size of the field.

#include "lib/window/objects/WindowObject.h"

#include <cstring>

namespace qor::window {

/// Lets `get` change the field's value, or hands it to `set`.
template <typename Value>
std::size_t TransferValue(std::span<std::byte> field, TTransfer direction, auto get, auto set)
{
    Value value{};
    if (field.size() < sizeof value)
        return sizeof value;
    std::memcpy(&value, field.data(), sizeof value);
    if (direction == TTransfer::FromControls) {
        get(value);
        std::memcpy(field.data(), &value, sizeof value);
    } else {
        set(value);
    }
    return sizeof value;
}

/// A field of `size` bytes takes as much of the text as fits with a closing zero.
template <typename Control>
std::size_t TransferText(Control& control, std::span<std::byte> field, std::size_t size, TTransfer direction)
{
    if (size == 0 || field.size() < size)
        return size;
    auto* characters = reinterpret_cast<char*>(field.data());
    if (direction == TTransfer::FromControls)
        characters[control.Text().copy(characters, size - 1)] = '\0';
    else
        control.SetText({characters, strnlen(characters, size)});
    return size;
}

} // namespace qor::window
