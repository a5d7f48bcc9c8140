#pragma once

#include "naming/assembly/CombineItem.h"

#include <array>

namespace qor::naming {

/// The locant number of each atom, by atom number; 0 for none.
using TAtomLocants = std::array<int, 256>;

/// How many primes each placeholder "@n@" of a name stands for, by n.
using TPrimeNumbering = std::array<int, 256>;

/// Reads the placeholder at `position` and moves behind it. -1, without moving, when there is none.
int ReadPlaceholderNumber(std::string_view text, std::size_t& position);
/// The first number from the left gets one prime, the next other one two, and so on.
TPrimeNumbering NumberPrimePlaceholders(std::string_view text);
std::string ReplacePrimePlaceholders(std::string_view text, const TPrimeNumbering& numbering);

/// What is shown for an atom in place of its plain number, or in addition to it: "a", "4a'", "${a}".
struct TMarkerItem
{
    int Atom = 0;
    std::string Text;

    static TMarkerItem CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    void SetText(std::string text) { Text = std::move(text); }
    bool SameAs(const TMarkerItem& other) const { return Atom == other.Atom && Text == other.Text; }
};

/// Markers by atom number.
class TMarkers
{
public:
    static TMarkers CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    int Count() const { return static_cast<int>(m_markers.size()); }
    bool IsEmpty() const { return m_markers.empty(); }
    auto begin() { return m_markers.begin(); }
    auto end() { return m_markers.end(); }
    auto begin() const { return m_markers.begin(); }
    auto end() const { return m_markers.end(); }

    /// Goes in front of those of the same atom.
    void Add(TMarkerItem marker);
    /// The newest marker of the atom, or null.
    TMarkerItem* Find(int atom);
    const TMarkerItem* Find(int atom) const;
    void RemoveDuplicates();
    void ReplacePrimePlaceholders(const TPrimeNumbering& numbering);

private:
    std::vector<TMarkerItem> m_markers;
};

/// One generated name with its numbering. It is a value.
class TJustIUPACItem
{
public:
    /// In markup; empty until it is set.
    std::string Name;
    /// A working form of the name. Not stored.
    std::string ComponentText;
    /// The item's flag: it names a single ring.
    bool Monocycle = false;
    TAtomLocants AtomLocants{};
    TMarkers Markers;
    TProtocolItems Protocol;
    /// The tree of the name; absent when the part could not be named.
    std::optional<TCombineItem> Combination;

    TJustIUPACItem() = default;
    explicit TJustIUPACItem(std::string componentText, const TAtomLocants& atomLocants = {});

    /// Reads the form of `NameStreamVersion`.
    static TJustIUPACItem CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    /// Takes at most `MaxNameLength` characters.
    void SetName(std::string_view text);
    /// Sets the finished name, or the retained name for it. Needs a text and a combination.
    void SetNameWithProtocol(std::string text, TProtocolItems protocol);
    void SetComponentText(std::string text) { ComponentText = std::move(text); }
    /// Hands the tree over, as for `AddChild`. There must be one.
    TCombineItem TakeCombination();
    void AddProtocolItem(TProtocolItem item) { Protocol.Add(std::move(item)); }

    void AddMarker(int atom, std::string text) { Markers.Add({atom, std::move(text)}); }
    /// Adds markers whose atoms are counted within a part. `partOfAtom` is indexed by atom number.
    void AddMarkersRenumbered(std::span<const int> partOfAtom, int part, const TMarkers& markers);
    void RemoveDuplicateMarkers() { Markers.RemoveDuplicates(); }

    /// The empty locant for atom 0.
    TMarkedLocant MarkedLocantOfAtom(int atom) const;
    /// The atom of a token of a number and perhaps a letter, or 0.
    int AtomOfLocantToken(std::string_view token, int atomCount) const;
    int HighestLocant(int atomCount) const;
    /// Follows the insertion of atoms at ascending positions. An item without a protocol stays as it is.
    void InsertAtoms(std::span<const int> positions);
};

/// A name with the working texts of the ring stages, which are not stored.
///
/// An atom token is the locant number as one character code and then its letter; in a name of several
/// components the component's letter follows. Two tokens joined by "-" are a bond.
class TIUPACItem : public TJustIUPACItem
{
public:
    static constexpr char PairSeparator = '\xFF';
    /// As a component letter: tokens are taken as they are.
    static constexpr int NoComponent = -1;

    /// Tokens separated by `PairSeparator`.
    std::string LocantPairs1;
    std::string LocantPairs2;
    /// The name is a fusion name, or takes hydro prefixes like one; `NumbersToMarkers` works only then.
    bool Numbered = false;
    /// The second flag: the name uses replacement nomenclature.
    bool Replacement = false;
    /// Comma-separated tokens; take them apart with `SplitLocantTokens`.
    std::string FirstStereoList;
    std::string SecondStereoList;
    std::string ThirdList;
    /// Belongs to the stage that sets it.
    const void* Reference = nullptr;

    using TJustIUPACItem::TJustIUPACItem;
    explicit TIUPACItem(TJustIUPACItem item) : TJustIUPACItem(std::move(item)) {}

    void SetLocantPairs(std::string list1, std::string list2);
    void SetStereoLists(std::string first, std::string second, std::string third);

    /// Atom 1 gets the first locant, and so on; letters become markers.
    void LocantsFromNumbering(std::span<const TMarkedLocant> locants);
    /// Each of the atoms gets the locant at its place.
    void LocantsFromRingNumbering(std::span<const int> ringAtoms, std::span<const TMarkedLocant> locants);
    /// Makes each marker the whole locant: "a" becomes "4a".
    void NumbersToMarkers();

    /// Appends the other's second list and takes its first.
    void AppendStereoListFrom(const TIUPACItem& other, int component);
    /// Appends all three lists.
    void AppendStereoListsFrom(const TIUPACItem& other, int component);
    /// `letterMap` gives the new code for the code of each component letter.
    void RenameComponents(std::span<const int> letterMap);
    /// Drops the first list, and the bonds of the second.
    void DropBondTokens();
    void AppendLocantPairsFrom(const TIUPACItem& other, int component);
    void RenameLocantPairComponents(std::span<const int> letterMap);
};

/// Names in the byte order of their first 255 characters. An item stays where it was placed when it was added,
/// and one without a name is placed first. References to items end with any change of the list.
class TIUPACItemCollection
{
public:
    static TIUPACItemCollection CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    int Count() const { return static_cast<int>(m_items.size()); }
    bool IsEmpty() const { return m_items.empty(); }
    TIUPACItem& operator[](int index) { return m_items.at(index); }
    const TIUPACItem& operator[](int index) const { return m_items.at(index); }
    auto begin() { return m_items.begin(); }
    auto end() { return m_items.end(); }
    auto begin() const { return m_items.begin(); }
    auto end() const { return m_items.end(); }

    /// Goes in front of its equals.
    TIUPACItem& Add(TIUPACItem item);
    TIUPACItem& Add(TJustIUPACItem item) { return Add(TIUPACItem(std::move(item))); }
    /// Adds an item with that component text and no name yet. With `unique` it is placed by the text, and
    /// nothing is added, giving null, when an item has the text as its name.
    TIUPACItem* AddName(std::string_view text, const TAtomLocants& atomLocants = {}, bool unique = false);
    void MoveItemsFrom(TIUPACItemCollection& other);
    /// Continues every item's component text with "." and `text`, and gives its unnumbered atoms these locants.
    /// With `citeLocant`, IUPAC names add the locant of `atom` as a superscript.
    void AppendComponentText(std::string_view text, const TAtomLocants& atomLocants, int atom, int atomCount,
                             bool citeLocant);

    template <class Test>
    void RemoveIf(Test test)
    {
        std::erase_if(m_items, test);
    }
    void RemoveDuplicateNames();
    void Clear() { m_items.clear(); }
    /// All are monocycles.
    bool AllFlagged() const;

private:
    std::vector<TIUPACItem>::iterator PlaceOf(std::string_view name);

    std::vector<TIUPACItem> m_items;
};

} // namespace qor::naming
