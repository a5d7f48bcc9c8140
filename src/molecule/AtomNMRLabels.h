#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace qor::core {
class TBaseStream;
}

namespace qor::molecule {

struct TAtomNMRLabel
{
    int Atom = 0;
    std::string Text;

    friend bool operator==(const TAtomNMRLabel&, const TAtomNMRLabel&) = default;
};

/// The numbering of a molecule's atoms for NMR, in the order of the atom numbers.
class TAtomNMRLabels
{
public:
    /// Throws `EFail` when the stream cannot be read.
    static TAtomNMRLabels CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    int Count() const { return static_cast<int>(m_labels.size()); }
    auto begin() const { return m_labels.begin(); }
    auto end() const { return m_labels.end(); }

    /// False when the atom has a label already.
    bool Add(int atom, std::string text);
    /// Null for an atom without label. The pointer holds until the next `Add`.
    const TAtomNMRLabel* Find(int atom) const;

private:
    std::vector<TAtomNMRLabel> m_labels;
};

/// Orders labels by their leading number, then by the rest of the text ("4" < "4a" < "10"): -1, 0 or 1.
int CompareAtomLabels(std::string_view a, std::string_view b);

} // namespace qor::molecule
