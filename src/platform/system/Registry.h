#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace qor::system {

/// All roots belong to the user and live in one text file of ConfigFolder.
enum TRegistryRoot
{
    HKEY_CLASSES_ROOT,
    HKEY_CURRENT_USER,
    HKEY_LOCAL_MACHINE
};

enum TRegistryType : std::uint32_t
{
    REG_NONE = 0,
    REG_SZ = 1,
    REG_BINARY = 3,
    REG_DWORD = 4,
    REG_DWORD_BIG_ENDIAN = 5
};

enum TRegistryAccess
{
    KEY_READ,
    KEY_ALL_ACCESS
};

struct TRegistryValue
{
    static TRegistryValue FromText(std::string_view text) { return {REG_SZ, std::string(text)}; }
    static TRegistryValue FromNumber(std::uint32_t number);
    bool operator==(const TRegistryValue&) const = default;

    TRegistryType Type = REG_NONE;
    std::string Data; ///< a text has no terminator; a REG_DWORD is little-endian
};

/// Names a key; it holds nothing that would need closing. Paths are separated by "\", an empty one is the key itself,
/// and the empty value name is the key's default value. Names keep their case and are compared without it.
/// Every call sees what other threads and processes have written, and every change is on disk when it returns.
class TRegistryKey
{
public:
    /// The invalid key, on which everything fails.
    TRegistryKey() = default;
    TRegistryKey(TRegistryRoot root);

    explicit operator bool() const { return !m_path.empty(); }

    /// Invalid when the subkey is missing, or when full access is asked and the registry cannot be written.
    TRegistryKey Open(std::string_view subkey, TRegistryAccess access = KEY_READ) const;
    /// Opens with full access, creating what is missing.
    TRegistryKey Create(std::string_view subkey) const;
    /// Refuses a key that has subkeys.
    bool DeleteKey(std::string_view subkey) const;

    std::optional<TRegistryValue> GetValue(std::string_view name) const;
    bool SetValue(std::string_view name, const TRegistryValue& value) const;
    /// False when there was none.
    bool DeleteValue(std::string_view name) const;

    /// In the order in which the values were first written.
    std::vector<std::string> ValueNames() const;
    /// In alphabetical order.
    std::vector<std::string> SubkeyNames() const;

private:
    TRegistryKey(std::string path, TRegistryAccess access) : m_path(std::move(path)), m_access(access) {}

    std::string m_path;
    TRegistryAccess m_access = KEY_READ;
};

/// Gathers the changes of a scope into one write; put it around code that saves many settings.
/// Other writers wait meanwhile, so keep dialogs and calls to other programs out of it. Batches nest.
class TRegistryBatch
{
public:
    TRegistryBatch();
    ~TRegistryBatch();
    TRegistryBatch(const TRegistryBatch&) = delete;
    TRegistryBatch& operator=(const TRegistryBatch&) = delete;

    /// Ends the batch ahead of the destructor, to learn whether the changes were saved.
    bool Commit();

private:
    bool m_open = true;
};

} // namespace qor::system
