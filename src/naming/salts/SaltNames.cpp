#include "naming/salts/SaltNames.h"

#include "naming/assembly/TextBuffer.h"
#include "naming/atoms/Composition.h"
#include "naming/salts/SaltComponents.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/tables/Replacements.h"

#include <algorithm>

namespace qor::naming {

namespace {

using enum TComponentRole;

/// One of the two neutral components of an adduct.
struct TPartner
{
    const TSaltItem* Component = nullptr;
    TIUPACItem Name;
    const TReplItem* AcidEntry = nullptr; ///< Its row among the acids that are cited last.

    int Size() const { return NonHydrogenAtomCount(*Component->Molecule); }
};

void FindAcidEntries(TPartner& first, TPartner& second)
{
    constexpr TCombineItem::TMatchOptions Whole{
        .Comparison = TCombineItem::TChildComparison::FullText, .ClearAfter = true, .RequireAll = true};
    for (const TReplItem& entry : ReplacementEntries(ReplKind::AdductPartner)) {
        if (first.Name.Combination->MatchParentPattern(entry.From, Whole))
            first.AcidEntry = &entry;
        else if (second.Name.Combination->MatchParentPattern(entry.From, Whole))
            second.AcidEntry = &entry;
    }
}

bool AreInOrder(const TPartner& first, const TPartner& second)
{
    if (!Preferences().ComponentOrderRule && first.Size() != second.Size())
        return first.Size() > second.Size();
    if (first.AcidEntry || second.AcidEntry)
        return !first.AcidEntry || (second.AcidEntry && second.AcidEntry >= first.AcidEntry);
    const auto rank = [](const TPartner& partner) {
        return std::pair(partner.Component->Molecule->SeniorGroupCode(), partner.Size());
    };
    // The names break a tie, lest the order of drawing should.
    return rank(first) != rank(second) ? rank(first) > rank(second) : first.Name.Name <= second.Name.Name;
}

/// Gathers the names of the components under one root. Its steps answer false when one has no name.
class TSaltNamer
{
public:
    TSaltNamer(const TAtomMap& fragments, bool& cancelled) : m_fragments(fragments), m_cancelled(cancelled)
    {
        m_root.Combination.emplace().SetKind(TCombineKind::Components);
    }

    bool BuildIUPACName(const TSaltComponents& components)
    {
        const bool named = AttachComponents(components.Cations, Cation) && AttachComponents(components.Anions, Anion) &&
                           (components.Neutrals.size() == 2 ? PairNeutralComponents(components.Neutrals)
                                                            : AttachComponents(components.Neutrals, Neutral));
        for (const TSaltItem& item : components.Addends) {
            TCombineItem word = item.Addend->Name(false);
            if (item.Addend->IsProton())
                word.SetKind(TCombineKind::Prefix);
            Attach(*m_root.Combination, std::move(word), item.Addend->IsProton() ? Cation : Addend, item);
        }
        return named;
    }

    bool BuildCASName(const TSaltComponents& components)
    {
        const bool takesAmmonium = AnalyseCasSalt(components) > 0;
        if (!AttachComponents(components.Neutrals, Cation))
            return false;
        for (const TSaltItem& item : components.Addends)
            Attach(m_root.Combination->Children[0], item.Addend->Name(takesAmmonium), Addend, item);
        return true;
    }

    TIUPACItemCollection Finish()
    {
        TProtocolItems protocol;
        std::string text = m_root.Combination->BuildText(&protocol);
        TIUPACItemCollection names;
        if (CheckTextFits()) {
            m_root.SetNameWithProtocol(std::move(text), std::move(protocol));
            names.Add(std::move(m_root));
        }
        return names;
    }

private:
    std::optional<TIUPACItem> NameOf(const TSaltItem& component)
    {
        TIUPACItemCollection names = component.Molecule->NameComponent(m_cancelled, false);
        if (m_cancelled || names.IsEmpty() || !names[0].Combination)
            return std::nullopt;
        return std::move(names[0]);
    }

    void Attach(TCombineItem& parent, TCombineItem item, TComponentRole role, const TSaltItem& component) const
    {
        item.Multiplicity = component.Count();
        item.SetRole(role);
        item.MapComponentAtoms(m_fragments, component.Fragments);
        parent.AddChild(std::move(item), TInsertMode::Counting);
    }

    void AttachComponent(TIUPACItem name, TComponentRole role, const TSaltItem& component)
    {
        TCombineItem item = name.TakeCombination();
        if (role == Cation && !IsCASMode()) {
            item.AddRule("C-82", 1735);
            item.AddRule("C-83", 1760);
        } else if (role == Anion) {
            item.AddRule("C-84", 1780);
        }
        Attach(*m_root.Combination, std::move(item), role, component);
        for (const int fragment : component.Fragments)
            m_root.AddMarkersRenumbered(m_fragments, fragment, name.Markers);
    }

    bool AttachComponents(const TSaltItemCollection& components, TComponentRole role)
    {
        return std::ranges::all_of(components, [&](const TSaltItem& component) {
            std::optional<TIUPACItem> name = NameOf(component);
            if (name)
                AttachComponent(std::move(*name), role, component);
            return name.has_value();
        });
    }

    bool PairNeutralComponents(const TSaltItemCollection& pair)
    {
        std::optional<TIUPACItem> firstName = NameOf(pair[0]);
        std::optional<TIUPACItem> secondName = firstName ? NameOf(pair[1]) : std::nullopt;
        if (!secondName)
            return false;

        TPartner first{&pair[0], std::move(*firstName)};
        TPartner second{&pair[1], std::move(*secondName)};
        FindAcidEntries(first, second);
        if (!AreInOrder(first, second))
            std::swap(first, second);
        if (second.AcidEntry && HasNitrogenAtom(first.Component->Molecule->Atoms())) {
            second.Name.Combination->SetParentText(second.AcidEntry->To);
            second.Name.Combination->AdductParentTextSet = true;
        }
        AttachComponent(std::move(first.Name), Main, *first.Component);
        AttachComponent(std::move(second.Name), Neutral, *second.Component);
        return true;
    }

    const TAtomMap& m_fragments;
    bool& m_cancelled;
    TJustIUPACItem m_root{" "};
};

} // namespace

TIUPACItemCollection NameSalt(const TMolecule& salt, bool& cancelled)
{
    ErrorInfo.Clear();
    TAtomMap fragments;
    salt.FragmentArray(fragments);
    const std::optional<TSaltComponents> components = ClassifyComponents(SplitIntoComponents(salt, fragments));
    TSaltNamer namer(fragments, cancelled);
    if (!components || !(IsCASMode() ? namer.BuildCASName(*components) : namer.BuildIUPACName(*components)))
        return {};
    return namer.Finish();
}

} // namespace qor::naming
