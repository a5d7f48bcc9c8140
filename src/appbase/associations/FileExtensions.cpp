#include "appbase/associations/FileExtensions.h"

#include "appbase/associations/DesktopAssociations.h"
#include "appbase/associations/FileTypeKeys.h"
#include "appbase/associations/RegExtDlg.h"
#include "appbase/res/Associations.rh"
#include "hostlink/Manager.h"
#include "lib/core/Paths.h"
#include "lib/core/Settings.h"
#include "lib/window/ProgramFiles.h"
#include "lib/window/TitledBoxes.h"
#include "platform/gui/CommonDialogs.h"
#include "platform/system/CodePages.h"

#include <algorithm>

namespace qor::appbase {

using namespace core;
using namespace system;

namespace {

constexpr std::string_view PerformCheckValue = "PerformCheck", ForeignValue = "Foreign";
constexpr unsigned OwnOrFree = asOwn | asFree;

std::optional<TFileExtensionsProcessor> fileExtensions;

std::string ExeName(const std::string& path)
{
    return FoldCase(ExtractFileNameSafe(path));
}

void AskAboutAssociations(TFileExtensionsProcessor& types, bool performCheck)
{
    TFileExtensionRegDlg dialog(types, performCheck);
    if (dialog.ShowModal() == gui::IDCANCEL)
        return;
    RegWriteBool(types.SettingsKey(), PerformCheckValue, dialog.PerformCheck());
    types.RegisterInStates(OwnOrFree);
    types.WriteForeign();
    MirrorToDesktop(types);
}

} // namespace

TFileExtensionsProcessor::TFileExtensionsProcessor(int defaultIconIndex, std::string defaultClassName,
                                                   const std::string& programFileName)
    : m_programPath(programFileName.empty() ? window::ProgramFileName() : window::ProgramDirectory() + programFileName),
      m_defaultIconIndex(defaultIconIndex), m_defaultClassName(std::move(defaultClassName))
{
    AddOwnExeName(m_programPath);
}

std::string TFileExtensionsProcessor::ProgramKeyName() const
{
    return AnsiUpperCase(RemoveExtension(ExtractFileNameSafe(m_programPath)));
}

void TFileExtensionsProcessor::AddOwnExeName(const std::string& path)
{
    m_ownExeNames.insert(ExeName(path));
}

TFileExtensionRegItem& TFileExtensionsProcessor::AddFileType(TFileExtensionRegItem item)
{
    item.Extension = AnsiLowerCase(item.Extension.substr(item.Extension.rfind('.') + 1));
    if (item.State == asUnchecked)
        CheckItem(item);
    else
        item.AssociatedProgram = GetAssociatedExe(item.Extension);
    return Items.try_emplace(item.Extension, item).first->second;
}

void TFileExtensionsProcessor::CheckItem(TFileExtensionRegItem& item) const
{
    const std::string desktopEntry = OtherDesktopHandler(*this, item.Extension);
    item.AssociatedProgram = desktopEntry.empty() ? GetAssociatedExe(item.Extension) : desktopEntry;
    const std::string name = ExeName(item.AssociatedProgram);
    if (item.AssociatedProgram == m_programPath)
        item.State = asOwn;
    else
        item.State = name.empty() || m_ownExeNames.contains(name) ? asFree : asForeign;
}

void TFileExtensionsProcessor::CheckAll()
{
    for (auto& [extension, item] : Items)
        CheckItem(item);
}

int TFileExtensionsProcessor::CountInState(TAssociationState state) const
{
    return static_cast<int>(std::ranges::count(Items, state, [](const auto& entry) { return entry.second.State; }));
}

void TFileExtensionsProcessor::ReadForeign()
{
    std::string list;
    RegReadString(SettingsKey(), ForeignValue, list);
    list = ',' + AnsiLowerCase(list) + ',';
    for (auto& [extension, item] : Items)
        if (item.State == asForeign && list.find(',' + extension + ',') == list.npos)
            item.State = asOffered;
}

bool TFileExtensionsProcessor::WriteForeign() const
{
    std::string list;
    for (const auto& [extension, item] : Items)
        if (item.State != asOwn)
            list += (list.empty() ? "" : ",") + extension;
    RegDeleteValue(SettingsKey(), ForeignValue);
    return list.empty() || RegWriteString(SettingsKey(), ForeignValue, list);
}

bool TFileExtensionsProcessor::Register(const TFileExtensionRegItem& item) const
{
    return RegisterFileTypeKeys({.Extension = item.Extension,
                                 .ProgramPath = m_programPath,
                                 .ClassName = item.ClassName.empty() ? m_defaultClassName : item.ClassName,
                                 .CommandTail = item.CommandTail,
                                 .IconIndex = item.IconIndex != 0 ? item.IconIndex : m_defaultIconIndex,
                                 .Description = item.Description},
                                true);
}

bool TFileExtensionsProcessor::RegisterInStates(unsigned mask)
{
    TRegistryBatch batch;
    bool allRegistered = true;
    for (auto& [extension, item] : Items) {
        if (item.State & mask) {
            if (Register(item))
                item.State = asOwn;
            else
                allRegistered = false;
        } else if (item.State == asUnchecked || (item.State == asOwn && mask == 0)) {
            UnregisterFileType(extension);
            item.State = asFree;
        }
    }
    return batch.Commit() && allRegistered;
}

bool TFileExtensionsProcessor::Install()
{
    for (auto& [extension, item] : Items)
        if (item.AlwaysRegister)
            item.State = asOwn;
    return RegisterInStates(OwnOrFree);
}

void SetupFileExtensions(int iconNumber, const std::string& programFileName, const std::string& className)
{
    // In "DefaultIcon", a negative index is the id of a resource.
    if (!fileExtensions)
        fileExtensions.emplace(-iconNumber, className, programFileName);
}

TFileExtensionsProcessor& FileExtensions()
{
    SetupFileExtensions(1);
    return *fileExtensions;
}

TFileExtensionRegItem& AddFileType(const std::string& mask, const std::string& description, bool alwaysRegister,
                                   const std::string& className, int iconNumber)
{
    return FileExtensions().AddFileType({.Extension = mask,
                                         .Description = description,
                                         .IconIndex = -iconNumber,
                                         .ClassName = className,
                                         .AlwaysRegister = alwaysRegister});
}

void CheckFileAssociations(TAssociationCheck occasion)
{
    TFileExtensionsProcessor& types = FileExtensions();
    if (types.Items.empty())
        return;
    if (occasion == TAssociationCheck::Install) {
        types.Install();
        return MirrorToDesktop(types);
    }

    const bool forced = occasion == TAssociationCheck::OnCommand;
    const bool performCheck = RegReadBoolDef(types.SettingsKey(), PerformCheckValue, true);
    if (forced)
        types.CheckAll();
    types.ReadForeign();

    const int offered = types.CountInState(asOffered);
    if (!forced && (offered == 0 || !performCheck))
        types.RegisterInStates(OwnOrFree);
    else if (offered + types.CountInState(asForeign) == 0 || !RegIsKeyReadOnly(HKEY_CLASSES_ROOT, {}))
        AskAboutAssociations(types, performCheck);
    else if (forced)
        window::MessageBoxTextOrResource(IDS_NO_RIGHTS, "Error", gui::MB_ICONHAND);
}

bool RemoveFileAssociations()
{
    RemoveFromDesktop(FileExtensions());
    return FileExtensions().RegisterInStates(0);
}

void ApplyRegistrationMode(hostlink::TRegistrationMode mode)
{
    if (mode == hostlink::TRegistrationMode::Install)
        CheckFileAssociations(TAssociationCheck::Install);
    else if (mode == hostlink::TRegistrationMode::Uninstall)
        RemoveFileAssociations();
}

} // namespace qor::appbase
