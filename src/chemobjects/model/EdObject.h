#pragma once

#include "lib/core/BaseObject.h"
#include "lib/core/Watchable.h"
#include "platform/system/Points.h"

#include <array>
#include <cstdint>

namespace qor::chemobjects {

class TEdMol;

/// The low bits of `TEdObject::State`.
namespace StateBit {
inline constexpr std::uint8_t Saved = 1; ///< A selection that was put aside.
inline constexpr std::uint8_t Selected = 2;
inline constexpr std::uint8_t Changed = 4; ///< To be repainted.
inline constexpr std::uint8_t Marked = 8;
inline constexpr std::uint8_t All = 0x0F;

/// The high bits that tell that the given low ones were switched.
constexpr std::uint8_t Toggled(std::uint8_t bits)
{
    return static_cast<std::uint8_t>(bits << 4);
}
} // namespace StateBit

inline constexpr int TagCount = 5;

/// What atoms and bonds share. Each belongs to one structure.
class TEdObject : public core::TBaseObject, public core::TWatchable
{
public:
    TEdObject(const TEdObject&) = delete;
    TEdObject& operator=(const TEdObject&) = delete;

    std::uint8_t State = 0;
    /// Multiplies every size of the style.
    float Scale = 1;
    // For the editor's background work. New atoms and bonds have the first; `TEdMol::RecomputeLayout` clears the
    // second.
    bool Modified = true;
    bool NeedsRelayout = false;

    TEdMol& Structure() const { return *m_structure; }
    /// The position in the structure's list; -1 until it is added.
    int Index() const { return m_index; }

    /// Scratch space for callers, numbered 1 to `TagCount`. Copies carry the tags along; streams do not.
    int& Tag(int index) { return m_tags.at(index - 1); }
    int Tag(int index) const { return m_tags.at(index - 1); }

    bool HasState(std::uint8_t bits) const { return (State & bits) != 0; }
    bool IsSelected() const { return HasState(StateBit::Selected); }
    bool IsSelectedOrSaved() const { return HasState(StateBit::Selected | StateBit::Saved); }

    /// Both set the `Toggled` bit of each low bit that they switch. High bits are set or cleared as they are.
    void SetStateBits(std::uint8_t bits) { State |= bits | StateBit::Toggled(bits & ~State & StateBit::All); }
    void ClearStateBits(std::uint8_t bits)
    {
        State = (State | StateBit::Toggled(bits & State & StateBit::All)) & ~bits;
    }

    /// Asks for repainting and for the background work.
    void MarkChanged()
    {
        SetStateBits(StateBit::Changed);
        Modified = NeedsRelayout = true;
    }

    /// All that drawing touches.
    virtual TRect GetBounds() const = 0;

protected:
    TEdObject(TEdMol& structure, float scale) : Scale(scale), m_structure(&structure) {}

    void CopyStateFrom(const TEdObject& source)
    {
        State = source.State;
        Scale = source.Scale;
        m_tags = source.m_tags;
    }

private:
    friend class TEdMol;

    TEdMol* m_structure;
    int m_index = -1;
    std::array<int, TagCount> m_tags{};
};

} // namespace qor::chemobjects
