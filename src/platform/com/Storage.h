#pragma once

// Structured storage. A storage lives in memory, and is read from or written to a compound file as a whole.

#include "platform/com/Guid.h"
#include "platform/com/Interface.h"

#include <map>
#include <optional>

namespace qor::com {

inline constexpr HRESULT STG_E_FILENOTFOUND = 0x80030002, STG_E_WRITEFAULT = 0x8003001D, STG_E_INVALIDNAME = 0x800300FC;

// What a server gets to see of its container's storage. Reading a missing stream fails; writing replaces.
// clang-format off
QOR_INTERFACE(IStorage, IUnknown, "{0000000B-0000-0000-C000-000000000046}",
    (TBytes, ReadStream, (const TNativeText&, name)),
    (void, WriteStream, (const TNativeText&, name), (const TBytes&, content)),
    (void, SetClass, (const std::string&, classId)));
// clang-format on

/// Names are UTF-8.
struct TStorageTree
{
    GUID ClassId;
    std::map<std::string, std::string, std::less<>> Streams;
    std::map<std::string, TStorageTree> Storages;

    /// Null when there is none.
    const std::string* FindStream(std::string_view name) const;
};

bool HasCompoundFileSignature(std::string_view bytes);
/// Nothing for bytes that are no sound compound file.
std::optional<TStorageTree> ReadCompoundFile(std::string_view bytes);
/// Throws EOleError.
std::string WriteCompoundFile(const TStorageTree& tree);

class TStorage : public IStorage
{
public:
    explicit TStorage(TStorageTree tree = {}) : Tree(std::move(tree)) {}

    TBytes ReadStream(const TNativeText& name) override;
    void WriteStream(const TNativeText& name, const TBytes& content) override;
    void SetClass(const std::string& classId) override;

    TStorageTree Tree;
};

} // namespace qor::com
