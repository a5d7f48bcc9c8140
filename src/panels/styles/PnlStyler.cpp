#include "panels/styles/PnlStyler.h"

#include "lib/core/AppSettings.h"
#include "lib/core/Strings.h"
#include "panels/Questions.h"
#include "panels/files/PrivateFiles.h"
#include "panels/res/Dialogs.rh"
#include "panels/styles/PnlHandler.h"
#include "platform/system/FileSystem.h"

namespace qor::panels {

using namespace chemobjects;
using namespace core;
using window::ErrorMessageBox;

TPnlStyler::TPnlStyler(TPnlHandler& controller) : m_controller(controller)
{
    ReloadLibraries();
}

void TPnlStyler::ReloadLibraries()
{
    m_standard = TryCreate<TPnlStyleList>(LoadStringRes(IDS_STANDARD_STYLES_FILE), true);
    OpenUserLibrary();

    std::string name =
        ReadSettingString(StructureSettings, DefaultStyleKey, {}).substr(0, TPnlStyleList::MaxNameLength);
    if (name.empty())
        name = LoadStringRes(IDS_NORMAL_STYLE);
    if (!LoadStyle(name))
        return;
    m_currentName = m_defaultName = name;

    const int preferredLength = MolPref.BondLength;
    m_controller.SetAsDefault();
    MolPref.BondLength = preferredLength;
}

void TPnlStyler::OpenUserLibrary()
{
    const std::string path = PrivateFilePath(LoadStringRes(IDS_USER_STYLES_FILE));
    // A file that holds anything may be mended, so it is never replaced.
    const auto info = system::GetFileInfo(path);
    const bool isNew = !info || info->Size == 0;
    m_user = !isNew || CreateNamedRecordsFile(path) ? TryCreate<TPnlStyleList>(path, false) : nullptr;
    if (!m_user && isNew)
        ErrorMessageBox({}, IDS_FILE_ERROR, IDS_CANNOT_CREATE_STYLES);
    else if (!m_user)
        ReportCorruptedFile(path);
}

bool TPnlStyler::IsStandard(std::string_view name) const
{
    return m_standard && m_standard->IndexOfName(name) >= 0;
}

int TPnlStyler::UserIndexOf(std::string_view name)
{
    // Another running editor may have changed the file.
    return m_user && m_user->LoadIndex() ? m_user->IndexOfName(name) : -1;
}

bool TPnlStyler::LoadStyle(std::string_view name, bool* isStandard)
{
    TPnlStyleRec record;
    const bool standard = m_standard && m_standard->ReadRecord(m_standard->IndexOfName(name), record);
    if (isStandard)
        *isStandard = standard;
    if (!standard && !(m_user && m_user->ReadRecord(UserIndexOf(name), record)))
        return false;
    ApplyStyleRecord(record);
    return true;
}

TPnlStyleRec TPnlStyler::MakeStyleRecord() const
{
    TPnlStyleRec record;
    record.AtomStyle = CurrentAtomStyle;
    record.BondStyle = CurrentBondStyle;
    m_controller.Actor.StoreAtomStyle(record.AtomStyle);
    m_controller.Actor.StoreBondStyle(record.BondStyle);
    record.BondLength = m_controller.Actor.BondLength.Length;
    return record;
}

void TPnlStyler::ApplyStyleRecord(const TPnlStyleRec& record)
{
    m_controller.Actor.BondLength.Length = record.BondLength;
    m_controller.Actor.LoadAtomStyle(record.AtomStyle);
    m_controller.Actor.LoadBondStyle(record.BondStyle);
}

bool TPnlStyler::Confirm(int captionId, int questionId, std::string_view name) const
{
    return Quiet || AskYesNo({}, captionId, questionId, name);
}

void TPnlStyler::RefuseStandard(int captionId, std::string_view name) const
{
    if (!Quiet)
        ErrorMessageBox({}, captionId, IDS_SYSTEM_STYLE, name);
}

bool TPnlStyler::SaveStyle(std::string_view name)
{
    if (TrimView(name).empty())
        return false;
    if (IsStandard(name)) {
        RefuseStandard(IDS_CANNOT_OVERWRITE_STYLE, name);
        return false;
    }
    if (!m_user || !Confirm(IDS_SAVE_STYLE, UserIndexOf(name) < 0 ? IDS_ASK_SAVE_STYLE : IDS_ASK_OVERWRITE_STYLE, name))
        return false;

    const int index = UserIndexOf(name);
    const TPnlStyleRec record = MakeStyleRecord();
    const bool saved = index < 0 ? m_user->AppendRecord(name, record) >= 0 : m_user->ReplaceRecord(index, record);
    if (!saved)
        ErrorMessageBox({}, IDS_FILE_ERROR, IDS_CANNOT_SAVE_STYLE);
    return saved;
}

bool TPnlStyler::DeleteStyle(std::string_view name)
{
    if (TrimView(name).empty())
        return false;
    if (UserIndexOf(name) >= 0 && Confirm(IDS_DELETE_STYLE, IDS_ASK_DELETE_STYLE, name)) {
        const bool deleted = m_user->DeleteRecord(UserIndexOf(name));
        if (!deleted)
            ErrorMessageBox({}, IDS_FILE_ERROR, IDS_CANNOT_DELETE_USER_STYLE, name);
        return deleted;
    }
    if (IsStandard(name))
        RefuseStandard(IDS_CANNOT_DELETE_STYLE, name);
    return false;
}

} // namespace qor::panels
