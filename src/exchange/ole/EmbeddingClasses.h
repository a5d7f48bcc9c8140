#pragma once

// The classes of embedded objects: those of the suite, and what the registry says of all.

#include "platform/com/Activation.h"

#include <optional>

namespace qor::exchange {

struct TEmbeddingClass
{
    std::string_view ProgId;
    std::string_view Id;
    /// The program of the suite that serves it, and the extension of that program's documents.
    std::string_view Server;
    std::string_view Extension;
};

inline constexpr TEmbeddingClass VardexClass{"Qor.Vardex.20", "{000465EC-0000-0000-C000-000000000046}", "Vardex.exe",
                                             "vx2"};
inline constexpr TEmbeddingClass ViewerClass{"Qor.3D", "{00046DAD-0000-0000-C000-000000000046}", "Rotavue.exe", "k3d"};
inline constexpr std::string_view PackagerClassId = "{0003000C-0000-0000-C000-000000000046}";

/// Serves the containers' requests for objects of the class. False when another process does; throws `EOleError`
/// without a bus.
bool RegisterEmbeddingClass(std::string_view classId, com::TClassFactory factory);
void RevokeEmbeddingClass(std::string_view classId);
/// A new object, from a server that is started when it does not run. Throws `EOleError`.
com::TRef<com::IUnknown> CreateEmbeddedObject(const std::string& classId);

// Each is empty for what neither the registry nor the suite knows.
std::string ClassIdFromProgId(const std::string& progId);
std::string ProgIdFromClassId(const std::string& classId);
/// The class whose server opens the file, by its extension.
std::string ClassIdOfFile(const std::string& fileName);

struct TInsertableClass
{
    std::string Id;
    std::string Name;
};

/// Sorted by name.
std::vector<TInsertableClass> InsertableClasses();

/// The default value of a key under HKEY_CLASSES_ROOT; of a ProgID, that is the class's name for the user.
std::optional<std::string> ReadClassesRootValue(std::string_view key);
/// The captions of the class's verbs, from number 0 up to the first that is missing.
std::vector<std::string> ReadOle1Verbs(const std::string& className);

} // namespace qor::exchange
