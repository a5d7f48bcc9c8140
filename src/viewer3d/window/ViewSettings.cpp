// The view's preferences, and its settings files.

#include "appbase/files/FileDialogs.h"
#include "lib/core/AppSettings.h"
#include "lib/core/FileStream.h"
#include "lib/core/Paths.h"
#include "lib/window/Application.h"
#include "lib/window/TitledBoxes.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/system/CodePages.h"
#include "platform/system/File.h"
#include "viewer3d/dialogs/SaveStgsDialog.h"
#include "viewer3d/model/ViewerFiles.h"
#include "viewer3d/res/Viewer.rh"
#include "viewer3d/window/RotavueWindow.h"

namespace qor::viewer3d {

using namespace appbase;
using namespace core;
using namespace window;

namespace {

constexpr std::string_view FolderKey = "DefFolder", PromptKey = "PromptChanges", DefaultSettingsKey = "DefStgs";

std::string ReadPreference(std::string_view key)
{
    return ReadSettingString(SettingsSection, key, {});
}

TFileFilters SettingsFilter()
{
    TFileFilters filters;
    AddFileFilter(filters, "Qor 3D Settings (*.3ds)", "*.3ds");
    return filters;
}

/// Empty when the user cancels.
std::string AskForSettingsFile(const gui::TControl& owner, const std::string& folder, const char* title, int topic)
{
    TFileFilters filters = SettingsFilter();
    AddFileFilter(filters, "All Files (*.*)", "*.*");
    std::string name = AddBackslash(folder);
    int filter = 1;
    return OpenFileDialog(&owner, name, filter, filters, {title, SettingsExtension, topic}) ? name : std::string();
}

} // namespace

void TRotavueWindow::ReadPreferences()
{
    m_defaultFolder = ReadPreference(FolderKey);
    m_promptChanges = ReadPreference(PromptKey).find_first_of("1Yy") == 0;
    CheckCommand(CM_PROMPT_CHANGES, m_promptChanges);
    m_recentFiles.Load(SettingsSection);
}

void TRotavueWindow::ChooseDefaultFolder()
{
    if (std::string folder = ReadPreference(FolderKey); SelectFolder(this, folder, "Select Default Folder")) {
        m_defaultFolder = folder;
        WriteSettingString(SettingsSection, FolderKey, folder);
    }
}

void TRotavueWindow::TogglePromptChanges()
{
    m_promptChanges = !m_promptChanges;
    CheckCommand(CM_PROMPT_CHANGES, m_promptChanges);
    WriteSettingString(SettingsSection, PromptKey, m_promptChanges ? "1" : "0");
}

bool TRotavueWindow::ReadSettingsFile(const std::string& fileName, bool showErrors)
{
    const auto refuse = [&](const std::string& reason) {
        if (showErrors)
            ErrorBox("%s", reason);
        return false;
    };
    const std::string quotedName = '"' + system::FromUtf8(fileName) + '"';
    const auto bytes = system::ReadWholeFile(fileName);
    if (!bytes)
        return refuse("Cannot open file " + quotedName + '.');
    if (!IsSettings(*bytes))
        return refuse("File " + quotedName + " is not an \"" + OWLApplication()->GetTitle() + "\" settings file!");

    const bool read = ApplySettings(m_holder, *bytes);
    ShowSettings();
    SetModified();
    return read || refuse("Error reading settings");
}

void TRotavueWindow::LoadDefaultSettings()
{
    if (const std::string name = ReadPreference(DefaultSettingsKey); !name.empty())
        ReadSettingsFile(name, false);
}

void TRotavueWindow::LoadSettings()
{
    const std::string name = AskForSettingsFile(*this, m_defaultFolder, "Load Settings", TOPIC_LOAD_SETTINGS);
    if (name.empty())
        return;
    m_defaultFolder = ExtractDir(name);
    ReadSettingsFile(name, true);
}

void TRotavueWindow::SaveSettings()
{
    TSettingsGroups groups;
    if (TSaveStgsDialog(this, groups).ExecuteModal() != gui::IDOK || !(groups.View || groups.Colours || groups.Radii))
        return;
    std::string name = AddBackslash(m_defaultFolder);
    int filter = 1;
    if (!SaveFileDialog(this, name, filter, SettingsFilter(),
                        {"Save Settings", SettingsExtension, TOPIC_SAVE_SETTINGS}))
        return;
    if (!SaveStreamToFile(name, [&](TBaseStream& stream) { WriteSettings(m_holder, groups, stream); }))
        ErrorMessageBox({}, "Error", "Cannot save file");
}

void TRotavueWindow::SetDefaultSettings()
{
    const std::string former = ReadPreference(DefaultSettingsKey);
    const std::string name = AskForSettingsFile(*this, former.empty() ? m_defaultFolder : ExtractDir(former),
                                                "Set Default Settings", TOPIC_DEFAULT_SETTINGS);
    if (name.empty())
        return;
    WriteSettingString(SettingsSection, DefaultSettingsKey, name);
    ReadSettingsFile(name, false);
}

void TRotavueWindow::RestoreDefaultSettings()
{
    WriteSettingString(SettingsSection, DefaultSettingsKey, {});
    DisplayDefaults() = {};
    m_holder.LoadDefaults();
    m_holder.InitColours();
    m_holder.Buffer.DotsOn = false;
    m_holder.Style = TDisplayStyle::Wireframe;
    ShowSettings();
    SetModified();
}

} // namespace qor::viewer3d
