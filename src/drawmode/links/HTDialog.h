#pragma once

#include "document/model/Hyperlinks.h"
#include "drawmode/links/LinkDialogBase.h"
#include "lib/window/controls/RadioGroup.h"

namespace qor::controls {
class TColorButton;
class TPnlIntValueEdit;
} // namespace qor::controls

namespace qor::drawmode {

/// A kind's bit in a set of kinds.
constexpr unsigned LinkKindBit(document::TLinkKind kind)
{
    return 1U << static_cast<unsigned>(kind);
}

/// Edits a hyperlink. The options change only when it ends with IDOK or `DestroyLink`.
class THTDialog final : public TLinkDialogBase
{
public:
    /// The answer that tells the caller to remove the link.
    static constexpr int DestroyLink = 955;

    THTDialog(gui::TComponent* owner, unsigned disabledKinds, std::string basePath, bool showDestroy,
              document::THTDialogOptions& options);

    /// First warns that presentations cannot be played yet; IDCANCEL when the user then gives up.
    int ExecuteModal() override;
    void TransferData(window::TTransfer direction) override;
    bool CanClose() override;
    void ControlClicked(int id) override;

private:
    void ShowLink(const document::THTLink& link);
    void ReadLink(document::THTLink& link);
    void DisableKinds();
    bool IsDisabled(int kind) const { return (m_disabledKinds >> kind & 1U) != 0; }
    void ChooseOtherDocument();
    bool BrowseFor(int id, int titleId, const core::TTextOrId& type, const core::TTextOrId& mask);

    document::THTDialogOptions& m_options;
    unsigned m_disabledKinds;
    /// In the order of `TLinkKind`.
    window::TRadioGroup m_kinds;
    window::TRadioGroup m_targets;
    controls::TPnlIntValueEdit& m_page;
    controls::TColorButton& m_colourFrom;
    controls::TColorButton& m_colourTo;
};

} // namespace qor::drawmode
