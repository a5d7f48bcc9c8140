#pragma once

#include "document/model/Hyperlinks.h"
#include "drawmode/links/LinkDialogBase.h"
#include "lib/window/controls/RadioGroup.h"

namespace qor::controls {
class TColorButton;
class TDrPnlValueEdit;
} // namespace qor::controls

namespace qor::drawmode {

class TBMPChooseButton;
class THTEffectList;
class THTZoomControl;

/// Edits how the page of a picture, which must be in a document, behaves in a presentation. The options change only
/// on OK.
class THTPageDialog final : public TLinkDialogBase
{
public:
    THTPageDialog(gui::TComponent* owner, const document::TPicture& picture, document::THTPageOptions& options);

    void TransferData(window::TTransfer direction) override;
    bool CanClose() override;
    void ControlClicked(int id) override;

private:
    void ShowOptions();
    void ReadOptions();
    void ShowLinkCaptions();
    /// A new link leads to the page after the one with that index.
    void EditLink(std::optional<document::THTLink>& link, unsigned disabledKinds, int pageIndex);
    void BrowseForSound();
    void DeleteBitmaps();

    document::THTPageOptions& m_options;
    document::THTPageOptions m_working;
    int m_pageIndex;
    /// In the order of `TSoundKind`.
    window::TRadioGroup m_soundKinds;
    THTZoomControl& m_zoom;
    THTEffectList& m_effect;
    controls::TDrPnlValueEdit& m_delay;
    controls::TColorButton& m_colourFrom;
    controls::TColorButton& m_colourTo;
    TBMPChooseButton& m_bitmapFrom;
    TBMPChooseButton& m_bitmapTo;
};

} // namespace qor::drawmode
