#pragma once

#include "hostlink/HostTypes.h"
#include "lib/core/BaseObject.h"
#include "platform/com/Variant.h"
#include "platform/gui/Types.h"

namespace qor::hostlink {

/// A connection to the integration host, which any thread may use. No call throws: when the host or the program asked
/// has gone, the answer is false, 0 or null.
class TQorManagerBase : public core::TBaseObject
{
public:
    /// Starts the host when it does not run. When it cannot be reached, says so and throws EFail.
    TQorManagerBase(bool integrationOn, bool warnAboutOldHost);

    bool IsIntegrationOn() const { return m_integrationOn; }
    IBridgeonCom& GetHost() const { return *m_host; }
    std::string GetHostLastError() const;

    virtual com::TRef<IQorProgramCom> GetProgramInterface(TProgramId program) const;
    bool IsProgramAlive(TProgramId program) const;
    std::uint16_t GetProgramVersion(TProgramId program) const;
    /// 0 is this program.
    bool IsProgramLocked(TProgramId program = 0) const;

    /// Starts the program unless it runs, and waits until it has connected. Quote arguments with QuoteArgument.
    bool InvokeProgram(TProgramId program, const std::string& commandLine, bool activateIfLoaded,
                       std::string& error) const;
    bool InvokeProgramOrWarn(TProgramId program, const std::string& commandLine, bool activateIfLoaded,
                             bool warn = true) const;
    /// Has a program of the suite's folder, such as "Rotavue.exe", register itself unless the host knows it.
    bool EnsureProgramInstalled(std::string_view programFile) const;

    TActiveWindow GetActiveWindow() const;
    /// Brings up the tool window of that name, in whichever program has it.
    void RestoreWindow(const std::string& windowName) const;
    /// The window that should own dialogs: the main window that the user sees, which may be another program's.
    gui::HWND OwnerWindow(gui::HWND defaultWindow = {}) const;

protected:
    bool HostIsAbove(std::uint32_t version) const { return m_hostVersion > version; }
    gui::HWND MainWindowOf(TProgramId program) const;

private:
    com::TRef<IBridgeonCom> m_host;
    std::uint32_t m_hostVersion = 0;
    bool m_integrationOn = true;
};

} // namespace qor::hostlink
