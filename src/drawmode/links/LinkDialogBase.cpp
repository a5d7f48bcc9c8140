#include "drawmode/links/LinkDialogBase.h"

#include "appbase/files/FileDialogs.h"
#include "controls/files/FileHelpers.h"
#include "lib/window/controls/ListControls.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/system/FileSystem.h"

namespace qor::drawmode {

using namespace window;

void TLinkDialogBase::BindField(int id, std::function<void()> typed)
{
    constexpr int MaxLength = 254;
    TOWLComboBox* field = BindComboBox(this, id, MaxLength);
    if (typed)
        field->OnChange = [typed = std::move(typed)](auto&&...) { typed(); };
}

void TLinkDialogBase::ShowFileName(int id, const std::string& name)
{
    DlgItem<TOWLComboBox>(id).SetText(system::FromUtf8(name));
}

std::string TLinkDialogBase::FileNameIn(int id) const
{
    return controls::MakeRelativePath(m_basePath, system::ToUtf8(GetDlgItemText(id)));
}

int TLinkDialogBase::Browse(int id, int titleId, appbase::TFileFilters filters, int filter)
{
    std::string name = FileNameIn(id);
    if (!name.starts_with('/'))
        name.insert(0, m_basePath.substr(0, m_basePath.rfind('/') + 1));
    if (!appbase::OpenFileDialog(this, name, filter, std::move(filters),
                                 {.Title = titleId, .HelpContext = HelpContext}))
        return 0;
    ShowFileName(id, controls::MakeRelativePath(m_basePath, name));
    return std::max(filter, 1);
}

bool TLinkDialogBase::RequireText(int id, int messageId)
{
    const bool blank = GetDlgItemText(id).find_first_not_of(" \t") == std::string::npos;
    if (blank)
        Refuse(id, messageId);
    return !blank;
}

void TLinkDialogBase::Refuse(int id, int messageId)
{
    ErrorMessageBox(Handle(), "Error", messageId);
    if (DlgItem(id).CanFocus())
        DlgItem(id).SetFocus();
}

} // namespace qor::drawmode
