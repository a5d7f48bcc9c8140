// The manager's life: how a program joins the host, and how it leaves.

#include "hostlink/Manager.h"

#include "hostlink/ProgramCom.h"
#include "hostlink/ProgramHandle.h"
#include "hostlink/res/HostLink.rh"
#include "lib/core/CommandLine.h"
#include "lib/core/Exceptions.h"
#include "lib/core/Numbers.h"
#include "lib/core/Paths.h"
#include "lib/core/Settings.h"
#include "lib/window/Help.h"
#include "lib/window/ProgramFiles.h"
#include "lib/window/TitledBoxes.h"
#include "platform/gui/Application.h"
#include "platform/gui/CommonDialogs.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Process.h"

#include <algorithm>

namespace qor::hostlink {

using namespace core;
using window::MessageBoxTextOrResource;

namespace {

constexpr std::size_t MaxFolderLength = 200;

TQorManager* manager = nullptr;

void ShowCannotStart(const std::string& text, unsigned modality = 0)
{
    MessageBoxTextOrResource(text, IDS_CANNOT_START, gui::MB_ICONHAND | modality);
}

std::string EditionParameterOf(const TStringColl& arguments)
{
    std::string parameter;
    GetSwitchValue(Switch::NoIntegration, arguments, parameter);
    return parameter;
}

TSpecialEditionData ReadEdition(const std::string& parameter)
{
    std::string problem = "Invalid parameter : " + parameter;
    if (parameter.find('.') != parameter.npos) {
        const std::string path = system::ResolveFileCase(window::ProgramDirectory() + parameter);
        if (const auto edition = TryCreate<TSpecialEditionData>(path))
            return *edition;
        problem = "Unable to open " + path;
    } else if (TSpecialEditionData edition; parameter.empty() || StrToIntChecked(parameter, edition.ProgramId)) {
        return edition;
    }
    ShowCannotStart(problem, gui::MB_SYSTEMMODAL);
    throw EFail(problem);
}

TRegistrationMode ModeOf(const TStringColl& arguments)
{
    if (HasSwitch(Switch::Uninstall, arguments))
        return TRegistrationMode::Uninstall;
    return HasSwitch(Switch::Install, arguments) ? TRegistrationMode::Install : TRegistrationMode::Normal;
}

/// The other process has a working folder of its own, so the names of files are made absolute.
std::string CommandLineForOtherProcess(const TStringColl& arguments)
{
    std::string line = "Prog.exe";
    for (const std::string& argument : arguments) {
        const bool isOption = argument.starts_with('-') && !system::FileExists(argument);
        const bool stays = isOption || argument.empty() || argument.starts_with('/');
        line += ' ' + QuoteArgument(stays ? argument : system::GetFullPathName(argument));
    }
    return line;
}

} // namespace

TQorManager* QorManager()
{
    return manager;
}

bool WriteInstallProblem(std::string_view title, std::string_view errorText, int resultCode)
{
    const std::string key =
        "ISProblems\\INSTALL\\ERROR\\" + std::string(title.empty() ? "Install Qor/Vaze Software" : title);
    const system::TRegistryBatch batch;
    int entry = 0;
    while (RegValueExists(key, "ERRORTEXT" + IntToString(entry)))
        ++entry;
    return RegWriteString(key, "ERRORTEXT" + IntToString(entry), errorText) &&
           RegWriteString(key, "ERRORCODE" + IntToString(entry), IntToString(resultCode));
}

TQorManager::TQorManager(const TStringColl& arguments)
    : TQorManager(arguments, ReadEdition(EditionParameterOf(arguments)))
{}

TQorManager::TQorManager(const TStringColl& arguments, TSpecialEditionData edition)
    : TQorManagerBase(!HasSwitch(Switch::NoIntegration, arguments),
                      ModeOf(arguments) == TRegistrationMode::Normal && !HasSwitch(Switch::Dependent, arguments)),
      m_arguments(arguments), m_editionParameter(EditionParameterOf(arguments)), m_edition(std::move(edition))
{
    window::SetSecondaryHelpFile({});
    manager = this;
}

TQorManager::~TQorManager()
{
    manager = nullptr;
}

void TQorManager::SetProgramInfo(std::string_view title, TProgramId program, TDocumentTypesRoutine documentTypes)
{
    m_title = title;
    m_programId = program;
    m_documentTypes = std::move(documentTypes);
    m_hasProgramInfo = true;
}

bool TQorManager::RegisterProgram()
{
    if (!m_hasProgramInfo)
        return true;
    std::string path = window::ProgramFileName();
    if (system::Utf8ToUtf16(ExtractDir(path)).size() > MaxFolderLength) {
        ShowCannotStart("File paths containing more than 200 characters are not allowed for the Qor/Vaze programs. "
                        "Shorten the directory name or re-install the Qor/Vaze package into the directory with the "
                        "shorter name.",
                        gui::MB_SYSTEMMODAL);
        return false;
    }
    if (!IsIntegrationOn())
        path = '?' + IntToString(m_edition.ProgramId) + '?' + path;

    const TRegistrationMode mode = ModeOf(m_arguments);
    if (m_documentTypes)
        m_documentTypes(mode);
    if (mode != TRegistrationMode::Normal) {
        RunInstallation(mode, path);
        return false;
    }

    const bool refused =
        AskOr(true, [&] { return GetHost().DisableRun(m_title, path, m_programId, system::GetCurrentProcessId()); });
    if (refused)
        GiveWayToRunningCopy();
    return !refused;
}

void TQorManager::RunInstallation(TRegistrationMode mode, const std::string& path) const
{
    std::string value;
    GetSwitchValue(Switch::Install, m_arguments, value);
    const int code = AskOr(0, [&] {
        return mode == TRegistrationMode::Install ? GetHost().Install(m_title, path, m_programId, value.empty())
                                                  : GetHost().Uninstall(m_title, path, m_programId);
    });
    if (code != 0)
        WriteInstallProblem(m_title, GetHostLastError(), code);
}

void TQorManager::GiveWayToRunningCopy() const
{
    const std::string error = AskOr(std::string(), [&] { return GetHost().GetLastError(); });
    if (!error.empty())
        ShowCannotStart(error);
    else if (m_arguments.Count() > 0)
        Attempt([&] { GetHost().ProcessCmdLine(m_programId, CommandLineForOtherProcess(m_arguments)); });
}

void TQorManager::RegisterProgramInterface(TProgramWindow& mainWindow)
{
    m_mainWindow = &mainWindow;
    m_interface = std::make_shared<TQorProgramCom>(*this);
    try {
        GetHost().RegisterProgInterface(m_interface);
    } catch (const com::EOleError& error) {
        MessageBoxTextOrResource(LoadStringRes(IDS_NOT_INSTALLED) + ". Error : " + error.what(), IDS_CANNOT_RUN,
                                 gui::MB_ICONHAND);
        gui::Application().Terminate();
    }
}

bool TQorManager::PassCommandLine(const TStringColl& arguments) const
{
    if (arguments.Count() == 0 || HasSwitch(Switch::Embedding, arguments))
        return false;
    const std::string line = CommandLineForOtherProcess(arguments);
    const bool accepted = std::ranges::any_of(m_handles, [&](const TQorProgramHandle* handle) {
        return AskOr(false, [&] {
            handle->Interface().SetMaster(CurrentProgramId());
            return handle->Interface().ProcessCommandLine(line);
        });
    });
    if (accepted)
        ActivateActiveProgram();
    return accepted;
}

bool TQorManager::MastersRun(TProgramId program, bool remote) const
{
    return AskOr(false, [&] { return GetHost().RunningMastersExist(program, remote); });
}

bool TQorManager::MayClose(bool askRemote) const
{
    if (MastersRun(m_programId, askRemote))
        return false;
    return !askRemote || !m_shownAsOwnMaster || (IsActiveProgram() && IsOwnMaster());
}

bool TQorManager::AllProgramsCanClose() const
{
    return std::ranges::all_of(m_handles, [](const TQorProgramHandle* handle) {
        return AskOr(true, [&] { return handle->Interface().CanCloseProgram(); });
    });
}

void TQorManager::ActivateNextLoaded()
{
    if (!IsActiveProgram() || !IsOwnMaster())
        return;
    m_shownAsOwnMaster = false;
    Attempt([&] { GetHost().ActivateNextLoaded(); });
}

void TQorManager::CancelCloseAll() const
{
    Attempt([&] { GetHost().CancelCloseAll(); });
}

void TQorManager::ReleasePrograms()
{
    // A tool that nobody else uses ends with this program. Without a host nobody has asked it about its documents.
    std::vector<TQorProgramHandle*> unused = std::exchange(m_handles, {});
    std::ranges::reverse(unused);
    std::erase_if(unused, [&](const TQorProgramHandle* handle) {
        return AskOr(true, [&] {
            return GetHost().RunningMastersExist(handle->ProgramId(), true) || handle->Interface().CanBeReleased();
        });
    });

    Attempt([&] { GetHost().NotifyClose(); });
    m_mainWindow = nullptr;

    for (const TQorProgramHandle* handle : unused)
        Attempt([&] { handle->Interface().Terminate(); });
}

} // namespace qor::hostlink
