#pragma once

#include "host/MainBar.h"
#include "platform/gui/Types.h"

#include <optional>

namespace qor::host {

class TQorPackage;
using hostlink::IQorProgramCom;
using hostlink::TProgramId;

struct TProgramIdentity
{
    std::string Name;
    std::string ExeName; ///< without the folder
    TProgramId ProgID = 0;

    bool operator==(const TProgramIdentity&) const = default;
    bool ConflictsWith(const TProgramIdentity& other) const
    {
        return Name == other.Name || ExeName == other.ExeName || ProgID == other.ProgID;
    }

    /// From a registry value, whose data is "file*id".
    static std::optional<TProgramIdentity> Parse(const std::string& name, const std::string& data);
};

/// A registered program. It runs once it has a process, and is connected once it has handed over its interface.
class TQorProgram
{
public:
    TQorProgram(TProgramIdentity identity, TQorPackage& package) : Identity(std::move(identity)), Package(package) {}

    const std::string& Name() const { return Identity.Name; }
    TProgramId ProgID() const { return Identity.ProgID; }

    /// The name of the registry value that stands for this program or for one that conflicts with it.
    std::optional<std::string> FindRegistration() const;
    void WriteRegistration(bool alsoAllUsers) const;

    bool IsRunning() const { return Process != 0; }
    bool IsConnected() const { return m_interface != nullptr; }
    /// Whether the process has gone without saying so.
    bool HasDied() const;
    /// Asks the program, and detaches it when it does not answer.
    bool IsAlive();

    const com::TRef<IQorProgramCom>& Interface() const { return m_interface; }
    /// Throws for an object of another kind.
    void AttachInterface(const com::TRef<com::IUnknown>& object);
    void Detach();
    void NotifyClosed();

    /// Calls the program; `fallback` when it is not connected or fails.
    template <typename Result, typename Calls>
    Result Ask(Result fallback, Calls calls) const
    {
        const com::TRef<IQorProgramCom> program = m_interface;
        return program ? hostlink::AskOr<Result>(fallback, [&] { return calls(*program); }) : fallback;
    }

    template <typename Calls>
    bool Tell(Calls calls) const
    {
        return Ask(false, [&](IQorProgramCom& program) { return calls(program), true; });
    }

    gui::HWND MainWindow() const;
    /// Stores the place of the main window for the program that comes forward next.
    void SavePlacement() const;
    /// An SVG source; empty when there is none.
    const std::string& Icon() const { return m_icon; }

    void SetSplash(gui::HWND window, bool isShown) { Splash = isShown ? window : gui::HWND(); }

    const TProgramIdentity Identity;
    TQorPackage& Package;
    TBridgeonMainBar MainBar{*this};
    int Process = 0;
    int LockCount = 0;
    gui::HWND Splash;

private:
    void RefreshIcon();

    com::TRef<IQorProgramCom> m_interface;
    std::string m_icon;
};

/// While the host waits for any answer it serves other calls, and those may remove programs.
using TProgramRef = std::shared_ptr<TQorProgram>;

/// Starts a program that does not run; else brings it forward, if asked to, and hands it the arguments.
bool LaunchProgram(const TQorProgram& program, const std::string& arguments = {}, bool activate = true);

} // namespace qor::host
