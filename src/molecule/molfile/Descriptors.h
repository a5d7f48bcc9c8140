#pragma once

#include "molecule/molfile/LineReader.h"

#include <optional>
#include <string>
#include <vector>

namespace qor::core {
class TBaseStream;
}

namespace qor::molecule {

/// A named value that describes a molecule.
struct OneDes
{
    /// The next data item of an SD record, its lines trimmed and run together; nothing at the record's end.
    static std::optional<OneDes> ReadFromText(TLineReader& reader);
    static OneDes CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    void SetValue(std::string value) { Value = std::move(value); }

    friend bool operator==(const OneDes&, const OneDes&) = default;

    std::string Name;
    std::string Value;
};

/// Descriptors in the order of their names, one for each name.
class AllDes
{
public:
    AllDes() = default;
    /// The data items of an SD record, without those that have no name or no value.
    explicit AllDes(TLineReader& reader);

    /// Throws `EFail` when the stream cannot be read.
    static AllDes CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    int Count() const { return static_cast<int>(m_items.size()); }
    auto begin() const { return m_items.begin(); }
    auto end() const { return m_items.end(); }

    /// False when the name is taken.
    bool Add(OneDes item);
    const OneDes* Find(std::string_view name) const;

private:
    std::vector<OneDes> m_items;
};

} // namespace qor::molecule
