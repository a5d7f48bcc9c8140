#pragma once

// Groups of controls that stand for several label parts or bond kinds at once. Each stores only what the user has
// changed since it last showed or stored, so neither rounding nor "Own" and "Mixed" ever wear a value down.

#include "chemobjects/panel/PanelActor.h"
#include "controls/mixed/MixedControls.h"
#include "controls/mixed/MixedFontControls.h"
#include "controls/mixed/PenWidthCombos.h"
#include "controls/values/UnitValueEdits.h"

namespace qor::panels {

/// Calls `action` with each element whose bit is in the mask.
void ForEachChosen(auto& elements, unsigned mask, auto action)
{
    for (std::size_t index = 0; index < elements.size(); ++index)
        if (mask >> index & 1)
            action(elements[index]);
}

/// The font of the chosen parts, with the markers of `PanelActor.h` where they differ; the symbol's for none.
graphics::TGrFontInfo MergedFont(const chemobjects::TAtomStyle& style, unsigned parts);
graphics::TGrPenInfo MergedPen(const chemobjects::TBondStyle& style, unsigned kinds);

class TLengthField
{
public:
    /// The limits are in points.
    TLengthField(gui::TControl* page, int id, float minimum, float maximum);
    explicit TLengthField(controls::TDMMixValueEdit& edit) : Edit(edit) {}

    void Show(int length);
    /// The new length, once.
    std::optional<int> TakeChange();

    controls::TDMMixValueEdit& Edit;

private:
    int m_shown = 0;
};

class TFontFields
{
public:
    /// Without an id for the size, the sizes are left alone.
    TFontFields(gui::TControl* page, int faceId, int styleId, int colourId, int sizeId = 0);

    void Show(const chemobjects::TAtomStyle& style, unsigned parts);
    void Store(chemobjects::TAtomStyle& style, unsigned parts);

private:
    graphics::TGrFontInfo Read() const;

    controls::mixed::TFontNameCombo& m_face;
    controls::mixed::TFontStyleControl& m_style;
    controls::TMixedColorButton& m_colour;
    controls::mixed::TFontSizeCombo* m_size = nullptr;
    graphics::TGrFontInfo m_shown;
};

class TPenFields
{
public:
    TPenFields(gui::TControl* page, int widthId, int colourId);

    void Show(const chemobjects::TBondStyle& style, unsigned kinds);
    /// Answers whether the width was changed.
    bool Store(chemobjects::TBondStyle& style, unsigned kinds);

private:
    graphics::TGrPenInfo Read() const;

    controls::TOwnPenWidthCombo& m_width;
    controls::TMixedColorButton& m_colour;
    graphics::TGrPenInfo m_shown;
};

void ShowFlag(controls::TMixedCheckBox& box, chemobjects::TFlagState flag);
chemobjects::TFlagState FlagOf(const controls::TMixedCheckBox& box);

} // namespace qor::panels
