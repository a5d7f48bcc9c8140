#pragma once

#include "controls/panels/DrawItems.h"
#include "controls/pickers/DropDownButtons.h"
#include "graphics/objects/ArrowStyle.h"

namespace qor::drawmode {

/// In the place of a `graphics::ArrowSlot`: the selector that sets the whole arrow.
inline constexpr int WholeArrow = 255;

constexpr bool IsBlockHead(std::uint8_t head)
{
    return (head & graphics::ArrowHead::ShapeMask) == graphics::ArrowHead::Block;
}

/// An entry of a selector.
struct TArrowStyleDI
{
    bool DoubleBody = false;
    std::uint8_t End = 0;
    std::uint8_t Start = 0;
    bool Custom = false;

    void DrawContents(graphics::TDCPort& port, const TRect& rect) const;
    bool Matches(const graphics::TGrArrowInfo& arrow, int slot) const;
    void StoreInto(graphics::TGrArrowInfo& arrow, int slot) const;

private:
    /// Those of the whole arrow. A double one carries a plain start head on its second line.
    decltype(graphics::TGrArrowInfo::Heads) Heads() const;
};

/// Chooses one head, or a ready-made arrow.
class TArrowBtn : public controls::TCustComboBtn
{
public:
    TArrowBtn(gui::TControl* page, int id, int slot, bool withMixed = false);

    void ShowStyle(const graphics::TGrArrowInfo& arrow);
    /// A head that is not chosen is stored as mixed.
    void StoreStyle(graphics::TGrArrowInfo& arrow) const;
    bool IsCustomChosen() const { return m_selected && m_selected->Custom; }

protected:
    controls::TCustomListWnd* CreateListWindow() override;
    void ListPicked(gui::LPARAM index) override;
    void DrawFace(graphics::TDCPort& port, const TRect& rect) override;

private:
    int m_slot = 0;
    const std::vector<TArrowStyleDI> m_entries;
    const TArrowStyleDI* m_selected = nullptr;
};

} // namespace qor::drawmode
