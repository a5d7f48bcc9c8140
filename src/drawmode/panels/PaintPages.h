#pragma once

// The pages and panels of pen and fill.

#include "controls/pickers/FillControls.h"
#include "controls/pickers/PenCombos.h"
#include "drawmode/panels/StylePage.h"
#include "graphics/units/Units.h"

namespace qor::drawmode {

class TPenStylePage : public TStylePage<graphics::TGrPenInfo>
{
public:
    TPenStylePage(gui::TControl* panel, gui::TControl* pages, const TRecord& pen, int resolution, bool mixed = false);

    void ShowValues() override;
    void SelectionChanged(int id) override;

protected:
    void ReadValues() override;

private:
    void ShowWhatApplies();

    int m_resolution = 0;
    controls::TPenStyleCombo& m_style;
    controls::TPenWidthCombo& m_width;
    controls::TColorButton& m_colour;
};

class TPenMixStylePage : public TPenStylePage
{
public:
    TPenMixStylePage(gui::TControl* panel, gui::TControl* pages, const TRecord& pen)
        : TPenStylePage(panel, pages, pen, graphics::LogicalResolution, true)
    {}
};

class TPenStylePanel : public TOnePagePanel<TPenStylePage>
{
public:
    TPenStylePanel(gui::TComponent* owner, int resolution, const TRecord& pen, document::TGraphInterface* host);
};

/// What the two fill pages share; they differ in the button for the colour.
class TFillPage : public TStylePage<graphics::TGrBrushInfo>
{
public:
    void ShowValues() override;
    void ControlClicked(int id) override { SelectionChanged(id); }
    void SelectionChanged(int id) override;

protected:
    struct TIds
    {
        int Kind, Colour, Pattern, Shade;
    };

    TFillPage(gui::TControl* panel, gui::TControl* pages, const TRecord& brush, const TIds& ids, bool mixed);

    void ReadValues() override;
    virtual void ShowColour() = 0;
    virtual void ReadColour() = 0;

private:
    int m_colourId = 0;
    controls::TFillStyleControl& m_kind;
    controls::TFillStyleBtn& m_pattern;
    controls::TShadeLevelBtn& m_shade;
};

class TBrushStylePage : public TFillPage
{
public:
    TBrushStylePage(gui::TControl* panel, gui::TControl* pages, const TRecord& brush);

private:
    void ShowColour() override { m_colour.SetBrush(Info); }
    void ReadColour() override { m_colour.StoreBrush(Info); }

    controls::TFillPreviewBtn& m_colour;
};

class TFillMixStylePage : public TFillPage
{
public:
    TFillMixStylePage(gui::TControl* panel, gui::TControl* pages, const TRecord& brush);

private:
    void ShowColour() override { m_colour.SetColor(Info.Color); }
    void ReadColour() override { Info.Color = m_colour.GetColor(); }

    controls::TColorButton& m_colour;
};

class TBrushStylePanel : public TOnePagePanel<TBrushStylePage>
{
public:
    TBrushStylePanel(gui::TComponent* owner, const TRecord& brush, document::TGraphInterface* host);
};

} // namespace qor::drawmode
