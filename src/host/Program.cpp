#include "host/Program.h"

#include "host/Package.h"
#include "lib/core/CommandLine.h"
#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"
#include "lib/window/Placement.h"
#include "platform/system/Process.h"

namespace qor::host {

std::optional<TProgramIdentity> TProgramIdentity::Parse(const std::string& name, const std::string& data)
{
    const std::size_t star = data.rfind('*');
    std::int64_t id = 0;
    if (star == data.npos || !core::StrToInt64Checked(data.substr(star + 1), id))
        return {};
    return TProgramIdentity{name, data.substr(0, star), static_cast<TProgramId>(id)};
}

std::optional<std::string> TQorProgram::FindRegistration() const
{
    for (const auto& [name, data] : Package.Registry.ReadValues(Package.Section()))
        if (const auto stored = TProgramIdentity::Parse(name, data); stored && stored->ConflictsWith(Identity))
            return name;
    return {};
}

void TQorProgram::WriteRegistration(bool alsoAllUsers) const
{
    const std::string section = Package.Section();
    if (const auto former = FindRegistration(); former && *former != Name())
        Package.Registry.DeleteValue(section, *former, alsoAllUsers);
    Package.Registry.WriteValue(section, Name(), alsoAllUsers, Identity.ExeName + '*' + core::IntToString(ProgID()));
    Package.NotifyPrograms();
}

bool TQorProgram::HasDied() const
{
    return IsRunning() && !system::IsProcessRunning(Process);
}

bool TQorProgram::IsAlive()
{
    const com::TRef<IQorProgramCom> asked = m_interface;
    if (!IsRunning() || !asked)
        return false;
    const bool answered = hostlink::Attempt([&] { asked->GetVersion(); });
    if (!answered && asked == m_interface)
        Detach();
    return answered;
}

void TQorProgram::AttachInterface(const com::TRef<com::IUnknown>& object)
{
    auto program = com::QueryInterface<IQorProgramCom>(object);
    if (!program)
        throw com::EOleError(com::E_NOINTERFACE, "Interface not supported");
    m_interface = std::move(program);
    RefreshIcon();
    Package.NotifyPrograms();
}

void TQorProgram::RefreshIcon()
{
    m_icon = Ask(com::TBytes(), [](IQorProgramCom& program) { return program.GetIcon(); }).Data;
}

void TQorProgram::Detach()
{
    m_interface = nullptr;
    m_icon.clear();
    Process = 0;
    LockCount = 0;
    Splash = {};
    MainBar.Clear();
    if (Package.Active.Program == ProgID())
        Package.Active = {};
}

void TQorProgram::NotifyClosed()
{
    if (Package.Active.Program == ProgID())
        SavePlacement();
    Package.ActivateNext(ProgID(), true);
    Detach();
    Package.NotifyPrograms();
}

gui::HWND TQorProgram::MainWindow() const
{
    return {Ask(0u, [](IQorProgramCom& program) { return program.GetMainWindow(); })};
}

void TQorProgram::SavePlacement() const
{
    hostlink::TPlacementInfo place;
    if (Ask(false, [&](IQorProgramCom& program) { return program.GetMainWindowPlacement(place); }))
        window::SaveWindowPlacement(window::SuitePlacementName,
                                    {place.ShowCmd, {place.Left, place.Top, place.Right, place.Bottom}});
}

bool LaunchProgram(const TQorProgram& program, const std::string& arguments, bool activate)
{
    if (!program.IsRunning()) {
        std::vector<std::string> command{program.Package.Folder() + program.Identity.ExeName};
        for (const std::string& word : core::SplitQuotedWords(arguments))
            command.push_back(word);
        return system::TProcess::StartDetached(command).IsStarted();
    }
    if (activate)
        program.Tell([](IQorProgramCom& running) {
            running.SetMaster(0);
            running.ActivateToolWindow(0);
        });
    if (!core::TrimView(arguments).empty())
        program.Tell([&](IQorProgramCom& running) { running.ProcessCommandLine("Prog.exe " + arguments); });
    return true;
}

} // namespace qor::host
