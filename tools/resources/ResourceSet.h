#pragma once

#include <compare>
#include <map>
#include <string>
#include <string_view>

namespace qor::resources {

/// A number, or a name in lower case.
struct TId
{
    static TId FromName(std::string_view name);
    std::string Text() const { return Name.empty() ? std::to_string(Number) : Name; }
    auto operator<=>(const TId&) const = default;

    int Number = 0;
    std::string Name;
};

struct TResourceKey
{
    auto operator<=>(const TResourceKey&) const = default;

    TId Type;
    TId Id;
};

/// The resources of one folder. Bad input and an id that is used twice throw std::runtime_error.
class TResourceSet
{
public:
    /// Takes the output of llvm-rc. String tables are split into single texts, so that folders can share a block of
    /// ids.
    void AddCompiledScript(std::string_view bytes);
    /// Takes a loose file, whose path below res/ gives its type and id.
    void AddFile(const std::string& path, std::string bytes);

    const std::map<TResourceKey, std::string>& Items() const { return m_items; }

private:
    void Add(const TResourceKey& key, std::string bytes);
    void AddStringBlock(int block, std::string_view bytes);

    std::map<TResourceKey, std::string> m_items;
};

} // namespace qor::resources
