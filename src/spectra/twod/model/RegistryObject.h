#pragma once

#include <cstdint>
#include <string>
#include <variant>
#include <vector>

namespace qor::spectra {

/// A field and the name of the registry value that remembers it.
struct TD2RegistryParam
{
    std::string Key;
    std::variant<std::int32_t*, std::uint32_t*, std::uint16_t*, std::uint8_t*, float*, std::string*> Target;
};

/// Settings that can be tied to the user's preferences. They start detached.
class TD2BaseRegistryObject
{
public:
    /// Takes the values that the preferences hold, and ties the object to them.
    void LoadAll();
    /// Writes the fields that have changed since they were last read or written; nothing while detached.
    void SaveChanged();
    void Detach() { m_snapshots.clear(); }

protected:
    ~TD2BaseRegistryObject() = default;

    virtual std::vector<TD2RegistryParam> RegisterParams() = 0;

    /// Lets an enumeration of one byte be a target.
    template <typename Code>
    requires(sizeof(Code) == 1) static std::uint8_t* ByteOf(Code& code)
    {
        return reinterpret_cast<std::uint8_t*>(&code);
    }

private:
    std::vector<std::variant<int, double, std::string>> m_snapshots;
};

} // namespace qor::spectra
