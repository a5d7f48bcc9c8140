#pragma once

#include "drawmode/objectspanel/BoundPage.h"
#include "drawmode/objectspanel/ObjectStyle.h"

#include <list>

namespace qor::controls {
class TPenStyleCombo;
class TPenWidthCombo;
} // namespace qor::controls

namespace qor::drawmode {

/// The style, width and colour of a pen: three controls with consecutive ids.
class TLineControls
{
public:
    TLineControls(gui::TControl* page, int firstId);

    /// Without it all three are hidden.
    bool Offered = true;

    void Show(const graphics::TGrPenInfo& pen);
    /// The box has only some widths, so the pen keeps its own until another is chosen.
    void Read(graphics::TGrPenInfo& pen);
    /// An invisible line has no width and no colour.
    void UpdateVisibility();

private:
    controls::TPenStyleCombo& m_style;
    controls::TPenWidthCombo& m_width;
    controls::TColorButton& m_colour;
    int m_shownWidth = 0;
};

/// A tab with the pens and fonts of a spectrum.
template <typename Settings>
class TLineAndTextPage : public TBoundPage<Settings>
{
public:
    void SelectionChanged(int /*id*/) override
    {
        for (TLineControls& line : m_lines)
            line.UpdateVisibility();
    }

protected:
    using TBoundPage<Settings>::TBoundPage;

    TLineControls& MakeLine(int firstId) { return m_lines.emplace_back(this, firstId); }

    /// The field is a pen, or an optional one.
    TLineControls& BindLine(auto field, int firstId)
    {
        using TPen = std::optional<graphics::TGrPenInfo>;
        TLineControls& line = MakeLine(firstId);
        this->Bind(
            field, [&line](const TPen& pen) { line.Show(pen.value_or(graphics::MixedPenInfo)); },
            [&line](auto& own) {
                if (TPen pen = own) {
                    line.Read(*pen);
                    own = *pen;
                }
            });
        return line;
    }

    void BindText(auto field, int firstId) { this->BindFont(field, firstId, firstId + 1, firstId + 2); }

private:
    std::list<TLineControls> m_lines;
};

/// Tabs that each edit their own part of the same settings.
template <typename Settings, typename... Tabs>
class TSpectrumTabs : public TObjPageControl
{
public:
    TSpectrumTabs(gui::TControl* panel, const TRect& bounds, const Settings& settings)
        : TObjPageControl(panel, bounds), m_tabs{&AddTab<Tabs>(settings)...}
    {}

    void ShowSettings(const Settings& settings)
    {
        for (TBoundPage<Settings>* tab : m_tabs)
            tab->SetStyle(settings);
    }

    void ReadInto(Settings& settings)
    {
        for (TBoundPage<Settings>* tab : m_tabs)
            tab->ReadInto(settings);
    }

private:
    std::array<TBoundPage<Settings>*, sizeof...(Tabs)> m_tabs;
};

} // namespace qor::drawmode
