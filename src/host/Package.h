#pragma once

#include "host/DualKeyRegistry.h"
#include "host/Program.h"

namespace qor::host {

/// The programs that are installed in one folder.
class TQorPackage
{
public:
    /// The key is the folder with its closing "/". Programs without integration put "?id?" before it.
    TQorPackage(std::string key, const TDualKeyRegistry& registry) : Key(std::move(key)), Registry(registry) {}

    std::string Folder() const;
    std::string Section() const { return SectionOfKey(Key); }
    bool IsHidden() const { return Key.starts_with('?'); }

    /// In the order of their names. A copy, so that it is safe to call the programs while going over it.
    std::vector<TProgramRef> Programs() const { return m_programs; }
    TProgramRef FindProgram(TProgramId id) const;
    TProgramRef FindConflicting(const TProgramIdentity& identity) const;
    TProgramRef FindOrAddProgram(const TProgramIdentity& identity, bool alsoAllUsers);
    /// Leaves a running program in its place.
    void ReplaceProgram(TProgramRef& program, const TProgramIdentity& identity, bool alsoAllUsers);
    void UnregisterProgram(const TProgramRef& program);
    void NotifyPrograms() const;

    gui::HWND GetProgramWindow(TProgramId id) const;
    /// Whether the active program shows a modal dialog.
    bool IsBusy() const;
    bool AnyAlive() const;
    TProgramRef FindLockedProgram() const;
    /// Whether other programs show a button of this one; when `remote`, others than the one that asks.
    bool RunningMastersExist(TProgramId id, bool remote) const;
    /// The program itself, or the master that it works for; null when that is not alive.
    TProgramRef ResolveCloseTarget(const TProgramRef& program) const;

    /// Handles messages meanwhile.
    bool WaitForConnection(TProgramId id, std::uint32_t milliseconds) const;
    void ActivateNext(TProgramId id, bool requireAccept) const;
    bool RestoreWindow(const std::string& name) const;
    /// The program comes forward in the place of the active one.
    void RestorePlacement(TProgramId id);

    const std::string Key;
    const TDualKeyRegistry& Registry;
    hostlink::TActiveWindow Active;
    gui::HWND VisibleWindow;
    bool CloseAllCancelled = false;

private:
    TProgramRef AddProgram(const TProgramIdentity& identity, bool alsoAllUsers);

    std::vector<TProgramRef> m_programs;
};

} // namespace qor::host
