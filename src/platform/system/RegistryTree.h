#pragma once

#include "platform/system/Registry.h"

#include <map>

namespace qor::system {

/// The content of the registry and its text form; private to this library.
/// A path starts with the name of a root and has no empty steps.
class TRegistryTree
{
public:
    struct TNamedValue
    {
        std::string Name;
        TRegistryValue Value;
    };

    struct TKey
    {
        std::string Path;
        std::vector<TNamedValue> Values;

        const TRegistryValue* Find(std::string_view name) const;
        /// Each tells whether it changed anything.
        bool Set(std::string_view name, const TRegistryValue& value);
        bool Delete(std::string_view name);
    };

    /// Lines that make no sense are skipped, so a slip in hand editing costs only that line.
    explicit TRegistryTree(const std::string& text = {});
    std::string Text() const;

    static std::string RootName(TRegistryRoot root);
    static std::string Join(std::string path, std::string_view subkey);

    TKey* Find(std::string_view path);
    /// Creates the missing keys above it too.
    TKey& Create(const std::string& path);
    void Delete(std::string_view path);
    std::vector<std::string> SubkeyNames(std::string_view path) const;

private:
    std::map<std::string, TKey> m_keys; ///< by the path in lower case
};

} // namespace qor::system
