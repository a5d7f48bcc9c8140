#pragma once

#include <memory>
#include <string>

namespace qor::hostlink {

class TQorManager;

/// Held by the running host. Each session of the user has a bus of its own, and so a host and a mutex of its own.
std::string HostMutexName();

/// Lets the manager, once there is one, choose the owner of dialogs, and has the host of this folder register itself
/// unless it has or one runs. Touches neither display nor bus.
void HostLinkStartup();

/// Has a program of the suite's folder register its classes, and waits for that.
bool RunHostRegServer(std::string_view fileName);

/// A program's link to the host, for the whole of its main block:
///
///     const THostLink link;
///     if (!link)
///         return EXIT_FAILURE;
///     link->SetProgramInfo("Rotavue", 55);
///     if (link->RegisterProgram())
///         CreateApplication<TViewerApp>(link->GetFullTitle())->Run();
class THostLink
{
public:
    THostLink();
    ~THostLink();

    /// False when the manager could not be made; the user has been told why.
    explicit operator bool() const { return m_manager != nullptr; }
    TQorManager* operator->() const { return m_manager.get(); }

private:
    std::unique_ptr<TQorManager> m_manager;
};

} // namespace qor::hostlink
