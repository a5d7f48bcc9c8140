#pragma once

// What the integration host and the suite's programs offer each other. Window handles travel as their values.

#include "hostlink/HostTypes.h"
#include "platform/com/Activation.h"
#include "platform/com/Interface.h"

namespace qor::hostlink {

inline constexpr com::TClassInfo BridgeonCom{"BridgeonCom", "{10C53F28-16DE-11D4-AB77-0060082DA609}", "Bridgeon.exe"};

/// The first version of a program's interface that has ActivateToolWindowByCaption.
inline constexpr std::uint32_t ProgramInterfaceVersion = 0x20000;

struct TProgramEntry
{
    TProgramId Id = 0;
    std::string Name;
    com::TNativeText Path;

    auto Fields() { return std::tie(Id, Name, Path); }
};

struct TMainBarButton
{
    std::uint32_t Cmd = 0;
    std::string Text;
    std::string Hint;
    std::uint32_t HelpTopic = 0;
    TProgramId OwnerProgID = 0; ///< the program that executes the command

    auto Fields() { return std::tie(Cmd, Text, Hint, HelpTopic, OwnerProgID); }
};

/// What a program takes over from its master.
struct TProgramInfo
{
    std::int64_t Value = 0;
    std::string Title;
    com::TNativeText HelpFile;
    int HelpTopic = 0;

    auto Fields() { return std::tie(Value, Title, HelpFile, HelpTopic); }
};

struct TPlacementInfo
{
    int ShowCmd = 0;
    int Left = 0;
    int Top = 0;
    int Right = 0;
    int Bottom = 0;

    auto Fields() { return std::tie(ShowCmd, Left, Top, Right, Bottom); }
};

// clang-format off

QOR_INTERFACE(IQorMenuCom, com::IUnknown, "{A31AC6EB-1AB9-11D4-AB77-0060082DA609}",
    (std::string, PopupName),
    (int, ItemCount),
    (bool, Item, (int, num), (std::string&, text), (bool&, checked)));

QOR_INTERFACE(IQorMainBarCom, com::IUnknown, "{9099FACE-273A-4C23-8DF1-9226D3F2BD87}",
    (void, AddButton, (std::uint32_t, cmd), (const std::string&, text), (const std::string&, hint),
                      (std::uint32_t, helpTopic)),
    (void, EnableButton, (std::uint32_t, cmd), (bool, enable)),
    (void, DeleteButton, (std::uint32_t, cmd)),
    // Since the last time that this was asked.
    (bool, Changed),
    // These two know only the enabled buttons.
    (int, ButtonCount),
    (bool, GetButton, (int, num), (TMainBarButton&, button)),
    (std::uint32_t, get_HilightedButton),
    (void, put_HilightedButton, (std::uint32_t, cmd)),
    // An empty text and the topic 65535 change nothing.
    (void, ChangeButton, (std::uint32_t, cmd), (const std::string&, newText), (const std::string&, newHint),
                         (std::uint32_t, helpTopic)),
    (void, AddSlaveButton, (TProgramId, slaveProgID), (std::uint32_t, cmd)));

QOR_INTERFACE(IBridgeonCom, com::IUnknown, "{10C53F26-16DE-11D4-AB77-0060082DA609}",
    (std::uint32_t, GetVersion),
    (std::string, GetLastError),
    // Registers a starting program; true means that it must not run.
    (bool, DisableRun, (const std::string&, progName), (const com::TNativeText&, exePathName), (TProgramId, progID),
                       (std::uint32_t, processID)),
    (void, RegisterProgInterface, (const com::TRef<com::IUnknown>&, progInter)),
    (void, NotifyClose),
    (com::TRef<IQorMenuCom>, GetQorVazeMenu, (TProgramId, progID)),
    (void, ExecuteMenuCommand, (int, menuItemNum)),
    (void, RestoreProgramPlacement, (TProgramId, progID)),
    (void, ExecuteProgramSwitch, (TProgramId, startProgID)),
    (bool, InvokeProgram, (TProgramId, progID), (const com::TNativeText&, cmdLineStr), (bool, activateIfLoaded)),
    (com::TRef<IQorMainBarCom>, GetQorVazeMainBar, (TProgramId, progID)),
    (com::TRef<com::IUnknown>, GetProgramInterface, (TProgramId, progID)),
    (void, GetActiveWindow, (TProgramId&, progID), (TToolWindowId&, winID)),
    (void, SetActiveWindow, (TProgramId, progID), (TToolWindowId, winID)),
    // An image file; empty when there is none.
    (com::TBytes, GetProgIcon, (TProgramId, progID)),
    (TToolWindowId, GetAnotherToolWinID),
    (void, ProcessCmdLine, (TProgramId, progID), (const com::TNativeText&, cmdLineStr)),
    // The first program that has the id, the name or the file name; without one, `found` is what was wanted.
    (bool, FindProgram, (const TProgramEntry&, wanted), (TProgramEntry&, found)),
    (bool, RunningMastersExist, (TProgramId, progID), (bool, remote)),
    (void, ActivateNextLoaded),
    (void, CancelCloseAll),
    (void, RegisterAuxProgram, (const com::TNativeText&, exePathName)),
    (int, RunningCopies, (TProgramId, progID)),
    // For these two, 0 is the caller.
    (void, LockProgram, (TProgramId, progID), (bool, lock)),
    (bool, IsProgramLocked, (TProgramId, progID)),
    // 0 done, 1 invalid input, 2 the package is busy, 3 a conflicting program runs.
    (int, Install, (const std::string&, progName), (const com::TNativeText&, exePathName), (TProgramId, progID),
                   (bool, dualMode)),
    (int, Uninstall, (const std::string&, progName), (const com::TNativeText&, exePathName), (TProgramId, progID)),
    (void, RegisterSplash, (std::uint32_t, wnd), (bool, doReg)),
    (void, RemoveSplash),
    (bool, RestoreWindow, (const std::string&, winStrID)),
    (std::uint32_t, GetVisibleWindow));

QOR_INTERFACE(IQorProgramCom, com::IUnknown, "{22203BAE-1C31-11D4-AB77-0060082DA609}",
    (std::uint32_t, GetVersion),
    (void, RebuildMenu),
    (std::uint32_t, GetMainWindow),
    (bool, BringToForeground, (std::uint32_t, window)),
    // 0 is the current one.
    (void, ActivateToolWindow, (TToolWindowId, windowId)),
    (int, GetToolWindowCount),
    (bool, GetToolWindow, (int, index), (TToolWindowId&, windowId), (std::string&, caption)),
    (void, SetMaster, (TProgramId, programId)),
    (int, GetToolWindowMessage),
    (void, DeactivateToolWindow, (TToolWindowId, windowId)),
    (bool, ToolWindowCommandEnabled, (TToolWindowId, windowId), (std::uint32_t, command)),
    (void, ExecuteToolWindowCommand, (TToolWindowId, windowId), (std::uint32_t, command)),
    (TProgramId, GetMasterProgramId),
    // An empty request is none.
    (bool, ExchangeStructure, (int, kind), (const com::TBytes&, request), (com::TBytes&, answer)),
    (bool, GetProgramInfo, (TProgramId, callerId), (TProgramInfo&, info), (com::TVariant&, settings)),
    (void, RestoreMainWindowPlacement),
    (void, HideMainWindow),
    (bool, ExecuteFunction, (int, number), (const com::TVariant&, parameters), (com::TVariant&, results)),
    (std::string, GetTitle),
    (bool, ProcessCommandLine, (const com::TNativeText&, commandLine)),
    (bool, CanCloseProgram),
    (bool, CanBeReleased),
    (void, SetCurrentToolWindow, (TToolWindowId, windowId)),
    (void, RefreshMainBar),
    (com::TRef<com::IUnknown>, GetApplicationObject),
    (void, Terminate),
    (bool, ActivateToolWindowByCaption, (const std::string&, caption)),
    // What another process cannot read from the main window's handle.
    (com::TBytes, GetIcon),
    (bool, GetMainWindowPlacement, (TPlacementInfo&, placement)));

// clang-format on

} // namespace qor::hostlink
