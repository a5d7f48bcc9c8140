#include "naming/tautomers/TautomerSet.h"

#include "molecule/MoleculesCollection.h"
#include "naming/tautomers/ShiftPaths.h"

#include <algorithm>
#include <array>
#include <set>

namespace qor::naming {

using namespace molecule;

namespace {

/// Each independent path doubles the number of forms.
constexpr int MaxFormsVisited = 5000;

struct ETooManyForms
{};

TMolecule Perceived(TMolecule molecule)
{
    molecule.PerceiveStructure();
    molecule.BuildMoleculeCode();
    return molecule;
}

class TCASTautomerCollection : public TMoleculesCollection
{
public:
    /// The new member, or null when an equal one is there.
    const TMolecule* AddUnique(const TMolecule& molecule)
    {
        auto form = std::make_unique<TMolecule>(Perceived(molecule));
        int index = 0;
        return FindMolecule(*form, index) ? nullptr : &Add(std::move(form));
    }

    std::vector<TMolecule> Members() const
    {
        std::vector<TMolecule> members;
        for (const auto& member : *this)
            members.push_back(*member);
        return members;
    }
};

/// Expands a form again only when it offers a middle atom or a ring that no earlier one did.
class TTautomerSearch
{
public:
    explicit TTautomerSearch(const TMolecule& start)
    {
        TCASRingsCollection(start).ForEachSelection([this](const TMolecule& variant) {
            CountForm();
            NoteMiddleAtoms(variant);
        });
        NoteRings(start);
        m_queue.push_back(start);
    }

    std::vector<TMolecule> Run()
    {
        while (!m_queue.empty()) {
            TCASRingsCollection variants(m_queue.back());
            m_queue.pop_back();
            variants.ForEachSelection([this](const TMolecule& variant) {
                for (const TMolecule& form : ChainTautomers(variant))
                    Visit(form);
            });
        }
        return m_seen.Members();
    }

private:
    void CountForm()
    {
        if (++m_formsVisited > MaxFormsVisited)
            throw ETooManyForms();
    }

    bool NoteMiddleAtoms(const TMolecule& form)
    {
        const TCASChainCollection chains(form);
        const std::size_t before = m_middleAtoms.size();
        for (const TShiftPath& path : chains.Paths())
            m_middleAtoms.insert(path[1]);
        return m_middleAtoms.size() > before;
    }

    bool NoteRings(const TMolecule& form)
    {
        const TCASRingsCollection rings(form);
        const std::size_t before = m_rings.size();
        for (const TShiftPath& path : rings.Paths())
            m_rings.emplace(path.begin(), path.end());
        return m_rings.size() > before;
    }

    void Visit(const TMolecule& form)
    {
        if (const TMolecule* member = m_seen.AddUnique(form)) {
            const bool hasNewMiddleAtom = NoteMiddleAtoms(*member);
            if (NoteRings(*member) || hasNewMiddleAtom)
                m_queue.push_back(*member);
        }
    }

    std::vector<TMolecule> ChainTautomers(const TMolecule& variant)
    {
        TCASChainCollection chains(variant);
        if (chains.Count() == 0)
            return {};

        TCASTautomerCollection forms;
        if (ApplyUncontestedPaths(chains))
            forms.AddUnique(chains.Molecule());
        ApplyBestOfRivals(chains, forms);
        if (forms.Count() == 0)
            forms.AddUnique(chains.Molecule());
        for (const TMolecule& form : forms.Members())
            TCASChainCollection(form).ForEachSelection([&](const TMolecule& shifted) {
                CountForm();
                forms.AddUnique(shifted);
            });
        return forms.Members();
    }

    static bool ApplyUncontestedPaths(TCASChainCollection& chains)
    {
        const int before = chains.Count();
        for (int path = before - 1; path >= 0; --path)
            if (chains.IsCompatibleWithAll(path) && chains.NotNitrogenPair(path)) {
                chains.ApplyPath(path);
                chains.RemovePath(path);
            }
        return chains.Count() < before;
    }

    /// Of paths that exclude each other the best stays applied; one as good gives a form of its own.
    static void ApplyBestOfRivals(TCASChainCollection& chains, TCASTautomerCollection& forms)
    {
        std::vector<bool> done(chains.Count());
        for (int first = 0; first < chains.Count(); ++first) {
            if (done[first] || !chains.NotNitrogenPair(first))
                continue;
            int best = first;
            done[first] = true;
            for (int rival = 0; rival < chains.Count(); ++rival) {
                if (done[rival] || chains.PathsCompatible(best, rival))
                    continue;
                done[rival] = true;
                if (chains.PathScore(rival) > chains.PathScore(best)) {
                    best = rival;
                } else if (chains.PathScore(rival) == chains.PathScore(best)) {
                    chains.ApplyPath(rival);
                    forms.AddUnique(chains.Molecule());
                    chains.ApplyPath(rival, true);
                }
            }
            chains.ApplyPath(best);
            forms.AddUnique(chains.Molecule());
        }
    }

    TCASTautomerCollection m_seen;
    std::vector<TMolecule> m_queue;
    std::set<int> m_middleAtoms;
    std::set<std::set<int>> m_rings;
    int m_formsVisited = 0;
};

/// The double bonds from the atoms that pass one test to those that pass the other.
int CountDoubleBonds(const TMolecule& form, auto from, auto to)
{
    int count = 0;
    for (const TAtom& atom : form.Atoms())
        for (const TNeighbourEntry& bond : atom.Bonds())
            count += IsDoubleBondKind(bond.Bond) && from(atom) && to(bond.Atom);
    return count;
}

/// The greater is the preferred one.
std::array<int, 6> Preference(const TMolecule& form)
{
    const auto inRing = [&](int atom) { return form.IsRingAtom(atom); };
    const auto inChain = [&](int atom) { return !form.IsRingAtom(atom); };
    const auto to = [&](TElementCode chalcogen) {
        return CountDoubleBonds(
            form, [&](const TAtom& atom) { return atom.Element == chalcogen; }, [](int) { return true; });
    };
    const auto isChainNitrogen = [&](const TAtom& atom) { return atom.Element == "N" && inChain(atom.Number); };
    const auto isLoneNitrogen = [&](const TAtom& atom) {
        return isChainNitrogen(atom) && std::ranges::none_of(atom.Bonds(), [&](const TNeighbourEntry& bond) {
                   return inChain(bond.Atom) && IsTautomericAtom(form.GetAtom(bond.Atom));
               });
    };
    const auto isImineNH = [&](const TAtom& atom) {
        return isChainNitrogen(atom) && atom.HCount == 1 && atom.Charge == 0;
    };
    return {to("O"),
            to("S"),
            to("Se"),
            to("Te"),
            -CountDoubleBonds(form, isLoneNitrogen, inRing),
            CountDoubleBonds(form, isImineNH, inChain)};
}

} // namespace

std::vector<TMolecule> PreferredTautomers(const TMolecule& molecule)
{
    std::vector<TMolecule> forms;
    try {
        forms = TTautomerSearch(Perceived(molecule)).Run();
    } catch (const ETooManyForms&) {
    }
    if (!forms.empty()) {
        const auto best = Preference(*std::ranges::max_element(forms, {}, Preference));
        std::erase_if(forms, [&](const TMolecule& form) { return Preference(form) != best; });
    }
    return forms;
}

} // namespace qor::naming
