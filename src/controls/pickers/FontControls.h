#pragma once

// The font controls of the drawing panels. Those of the structure pages are in mixed/MixedFontControls.h.

#include "controls/pickers/PanelCombos.h"
#include "controls/pickers/ToolsControl.h"

namespace qor::controls {

class TFontNameCombo : public TPnlExtComboBox
{
public:
    TFontNameCombo(gui::TControl* page, int id, bool mixedAllowed);

    void ShowFontInfo(const graphics::TGrFontInfo& font);
    void StoreFontInfo(graphics::TGrFontInfo& font);

protected:
    bool AcceptText(std::string_view text) override { return m_mixedAllowed || !text.empty(); }
    std::string FormatText(std::string_view text) const override;

private:
    bool m_mixedAllowed = false;
};

class TFontSizeCombo : public TPnlExtComboBox
{
public:
    TFontSizeCombo(gui::TControl* page, int id, bool mixedAllowed);

    void ShowFontInfo(const graphics::TGrFontInfo& font);
    void StoreFontInfo(graphics::TGrFontInfo& font);

protected:
    bool AcceptText(std::string_view text) override;
    std::string FormatText(std::string_view text) const override;

private:
    int m_size = graphics::MixedMarker; ///< half points
    bool m_mixedAllowed = false;
};

/// Bold, italic, underline, strike-out, superscript and subscript. A change reaches the parent's `ControlClicked`.
class TFontStyleControl : public TToolsControl
{
public:
    TFontStyleControl(gui::TControl* page, int id);

    void ShowFontInfo(const graphics::TGrFontInfo& font);
    void StoreFontInfo(graphics::TGrFontInfo& font) const { font.Style = m_fontStyle; }
    void ToolClicked(int command) override;

private:
    void CheckTools();

    std::uint16_t m_fontStyle = graphics::MixedFontStyle;
};

} // namespace qor::controls
