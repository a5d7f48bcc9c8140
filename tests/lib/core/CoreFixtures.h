#pragma once

#include "lib/core/MemStream.h"
#include "lib/core/StreamTypes.h"

#include <gmock/gmock.h>

namespace qor::core::test {

/// Bytes as "09 00 FF".
inline std::string Hex(std::string_view bytes)
{
    constexpr std::string_view Digits = "0123456789ABCDEF";
    std::string text;
    for (const unsigned char byte : bytes)
        text += {' ', Digits[byte >> 4], Digits[byte & 15]};
    return text.erase(0, 1);
}

inline std::string FromHex(const std::string& text)
{
    std::string bytes;
    for (std::size_t at = 0; at < text.size(); at += 3)
        bytes += static_cast<char>(std::stoi(text.substr(at, 2), nullptr, 16));
    return bytes;
}

template <class Exception>
auto ThrowsText(const std::string& text)
{
    return testing::ThrowsMessage<Exception>(testing::StrEq(text));
}

/// A registered object: one byte in a chunk. It refuses to load the value 255.
class TNumber : public TBaseObject
{
public:
    static constexpr std::uint16_t TypeId = 900;

    explicit TNumber(int value) : Value(value) {}
    explicit TNumber(TBaseStream& stream)
    {
        stream.BeginLoadAnyVersion();
        Value = stream.ReadByte();
        if (Value == 255)
            Fail();
        stream.EndLoad();
    }

    void WriteTo(TBaseStream& stream) const
    {
        stream.BeginStore(1);
        stream.WriteByte(static_cast<std::uint8_t>(Value));
        stream.EndStore();
    }

    std::uint16_t GetStreamTypeId() const override { return TypeId; }

    int Value = 0;
};

inline void RegisterTestTypes()
{
    RegisterCollectionTypes();
    RegisterStreamType<TNumber>(TNumber::TypeId);
}

} // namespace qor::core::test
