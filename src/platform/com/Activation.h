#pragma once

// Creatable classes. The first use of the bus must come from the interface thread: it serves all incoming calls,
// between its messages and while it waits for the answer to a call of its own. Any thread may call out.

#include "platform/com/Unknown.h"

#include <functional>

namespace qor::com {

struct TClassInfo
{
    std::string_view Name; ///< its server owns "com.qorsoft.<Name>" and answers CreateInstance at /com/qorsoft/<Name>
    std::string_view Id;
    std::string_view Server; ///< the program of the suite's folder that serves it while no other is registered
};

/// The program that is started for the class; empty when none is recorded.
std::string RegisteredServer(const TClassInfo& info);
/// Records the running program as the one to start for the class.
bool RegisterServer(const TClassInfo& info);
void UnregisterServer(const TClassInfo& info);

using TClassFactory = std::function<TRef<IUnknown>()>;

/// Serves creation requests from now on. False when another process does; throws EOleError without a bus.
bool RegisterClassObject(const TClassInfo& info, TClassFactory factory);
void RevokeClassObject(const TClassInfo& info);

/// A new object of the class. A server that does not run is started with "-Embedding". Throws EOleError.
TRef<IUnknown> CoCreateInstance(const TClassInfo& info);

/// Drops the references that other processes hold to the object; their calls fail from now on.
void CoDisconnectObject(const IUnknown& object);

/// Runs whenever other processes have let go of the last object of this one.
void SetLastReleaseHandler(std::function<void()> handler);
bool HasClients();

/// For a wait of the interface thread on somebody who may call it: serves the calls that are due, and no input.
void ServePendingCalls();

/// False before the first use of the bus, and once the bus has gone.
bool IsBusConnected();

/// Drops what other processes hold and leaves the bus for good. Call it before the served objects' world ends.
void CoUninitialize();

} // namespace qor::com
