#pragma once

#include <cstdint>

namespace qor::spectra {

/// A switch as several objects have it.
enum class TTriState : std::uint8_t
{
    Off = 0,
    On = 1,
    /// No object has the switch.
    Absent = 254,
    Mixed = 255
};

constexpr void CollectTriState(TTriState& state, bool on)
{
    const TTriState own = on ? TTriState::On : TTriState::Off;
    state = state == TTriState::Absent || state == own ? own : TTriState::Mixed;
}

/// What becomes of an object's switch.
constexpr bool ApplyTriState(TTriState state, bool current)
{
    return state == TTriState::On || (state != TTriState::Off && current);
}

} // namespace qor::spectra
