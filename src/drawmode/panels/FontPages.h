#pragma once

#include "controls/pickers/FontControls.h"
#include "controls/pickers/Previews.h"
#include "drawmode/panels/StylePage.h"
#include "drawmode/panels/ValueEdits.h"
#include "graphics/text/DrawText.h"

namespace qor::drawmode {

/// Face, size and colour, which both font pages have.
class TFontPage : public TStylePage<graphics::TGrFontInfo>
{
public:
    void ShowValues() override;

protected:
    TFontPage(gui::TControl* panel, gui::TControl* pages, const TRecord& font, bool mixed);

    void ReadValues() override;

private:
    controls::TFontNameCombo& m_face;
    controls::TFontSizeCombo& m_size;
    controls::TColorButton& m_colour;
};

class TFontStylePage : public TFontPage
{
public:
    TFontStylePage(gui::TControl* panel, gui::TControl* pages, const TRecord& font);

    const window::THandlerTable& Handlers() const override;
    void ShowValues() override;
    void SelectionChanged(int id) override;
    void ControlClicked(int id) override;

private:
    void ReadValues() override;
    void RefreshPreview() { m_preview.SetFont(GetStyle()); }
    void TogglePreview();

    controls::TFontStyleControl& m_style;
    controls::TFontPreview& m_preview;
    controls::TPanelSysButton& m_toggle;
};

class TFontStylePanel : public TOnePagePanel<TFontStylePage>
{
public:
    TFontStylePanel(gui::TComponent* owner, const TRecord& font, document::TGraphInterface* host);
};

class TFontMixStylePage : public TFontPage
{
public:
    TFontMixStylePage(gui::TControl* panel, gui::TControl* pages, const TRecord& font);

    void ShowValues() override;
    void ControlClicked(int id) override;

private:
    void ReadValues() override;
};

/// Whether a text is artistic, and its angle.
class TTextAttributesPage : public TStylePage<graphics::TGrTextInfo>
{
public:
    TTextAttributesPage(gui::TControl* panel, gui::TControl* pages, const TRecord& attributes);

    void ShowValues() override;

private:
    void ReadValues() override;

    TDrPnlMixValueEdit& m_angle;
};

} // namespace qor::drawmode
