#pragma once

#include "host/Package.h"

namespace qor::host {

/// All that the host knows: the packages, which are read from the registry and stay for the whole run.
class TBridgeonBase
{
public:
    TBridgeonBase() { LoadPackages(); }
    TBridgeonBase(const TBridgeonBase&) = delete;
    TBridgeonBase& operator=(const TBridgeonBase&) = delete;

    TQorPackage& FindOrAddPackage(const std::string& exePath);
    TQorPackage* FindPackage(const std::string& exePath);
    TProgramRef FindProgram(const std::string& exePath, TProgramId id);

    /// Those of programs with integration, in the order of their keys.
    std::vector<TQorPackage*> VisiblePackages();
    std::vector<TProgramRef> AllPrograms() const;

    hostlink::TToolWindowId NewToolWindowId() { return ++m_lastToolWindowId; }
    int RunningCopies(TProgramId id) const;
    bool AnyAlive() const;
    /// Whether a program has registered and is not connected yet.
    bool AnyStarting() const;
    void RemoveSplashes() const;

private:
    void LoadPackages();

    TDualKeyRegistry m_registry;
    std::map<std::string, TQorPackage> m_packages;
    hostlink::TToolWindowId m_lastToolWindowId = 0x80000000;
};

} // namespace qor::host
