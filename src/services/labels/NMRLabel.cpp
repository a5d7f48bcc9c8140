#include "services/labels/NMRLabel.h"

#include "services/labels/CanonicalOrder.h"
#include "services/labels/LabelCodeMolecule.h"

#include <algorithm>
#include <deque>

namespace qor::labels {

using namespace molecule;

namespace {

struct TNMRLabelAtomInfo
{
    int Atom = 0;
    std::string Code;
    bool Labelled = false;
    bool Queued = false;
};

using TNMRLabelAtomInfos = std::vector<TNMRLabelAtomInfo>;

/// Atoms that wait for their number. An atom enters one queue, once.
class TNMRInfoQueue
{
public:
    bool IsEmpty() const { return m_infos.empty(); }

    void Enqueue(TNMRLabelAtomInfo& info)
    {
        if (!std::exchange(info.Queued, true))
            m_infos.push_back(&info);
    }

    /// Skips atoms that were labelled meanwhile; null when none is left.
    TNMRLabelAtomInfo* Dequeue()
    {
        while (!IsEmpty()) {
            TNMRLabelAtomInfo* info = m_infos.front();
            m_infos.pop_front();
            if (!info->Labelled)
                return info;
        }
        return nullptr;
    }

private:
    std::deque<TNMRLabelAtomInfo*> m_infos;
};

class TNumbering
{
public:
    explicit TNumbering(TLabelCodeMolecule& structure) : m_structure(structure)
    {
        for (int atom = 1; atom <= structure.Count(); ++atom)
            m_infos.push_back({atom, structure.LabelCode(atom)});
    }

    TAtomNMRLabels Run()
    {
        int number = 0;
        while (TNMRLabelAtomInfo* current = ChooseStart())
            for (; current; current = NextAfter(current->Atom)) {
                const std::string label = std::to_string(++number);
                Label(*current, label);
                LabelHydrogens(current->Atom, label);
            }
        return std::move(m_labels);
    }

private:
    bool IsHydrogen(int atom) const { return m_structure.AtomSymbol(atom) == "H"; }

    bool IsRingBondBetween(int a, int b) const { return IsRingBondKind(m_structure.NeighbourBond(a, b)); }

    /// Greater when x is preferred. `reference` is the atom whose neighbours they are, or 0.
    std::strong_ordering CompareAtomInfos(const TNMRLabelAtomInfo& x, const TNMRLabelAtomInfo& y, int reference) const
    {
        const auto merits = [&](int atom) {
            return std::pair(!IsHydrogen(atom),
                             reference != 0 ? IsRingBondBetween(reference, atom) : m_structure.IsRingAtom(atom));
        };
        const auto order = merits(x.Atom) <=> merits(y.Atom);
        return order != 0 ? order : x.Code <=> y.Code;
    }

    TNMRLabelAtomInfo* ChooseStart()
    {
        TNMRLabelAtomInfo* best = nullptr;
        for (TNMRLabelAtomInfo& info : m_infos)
            if (!info.Labelled && (!best || CompareAtomInfos(info, *best, 0) > 0))
                best = &info;
        return best;
    }

    /// The most preferred first.
    std::vector<TNMRLabelAtomInfo*> UnlabelledNeighbours(int atom)
    {
        std::vector<TNMRLabelAtomInfo*> neighbours;
        for (const TNeighbourEntry& bond : m_structure.Atom(atom).Bonds())
            if (TNMRLabelAtomInfo& info = m_infos[bond.Atom - 1]; !info.Labelled)
                neighbours.push_back(&info);
        std::ranges::stable_sort(neighbours,
                                 [&](const auto* x, const auto* y) { return CompareAtomInfos(*x, *y, atom) > 0; });
        return neighbours;
    }

    void Label(TNMRLabelAtomInfo& info, std::string text)
    {
        info.Labelled = true;
        m_labels.Add(info.Atom, std::move(text));
    }

    void LabelHydrogens(int atom, const std::string& label)
    {
        char letter = 'a';
        for (TNMRLabelAtomInfo* neighbour : UnlabelledNeighbours(atom))
            if (IsHydrogen(neighbour->Atom))
                Label(*neighbour, label + letter++);
    }

    /// Queues the neighbours that have to wait; null at the end of the fragment.
    TNMRLabelAtomInfo* NextAfter(int atom)
    {
        if (const auto neighbours = UnlabelledNeighbours(atom); !neighbours.empty()) {
            for (TNMRLabelAtomInfo* other : std::span(neighbours).subspan(1))
                (IsRingBondBetween(atom, other->Atom) ? m_ringQueue : m_branchQueue).Enqueue(*other);
            TNMRLabelAtomInfo* follower = neighbours.front();
            if (IsRingBondBetween(atom, follower->Atom) || m_ringQueue.IsEmpty())
                return follower;
            m_branchQueue.Enqueue(*follower);
        }
        TNMRLabelAtomInfo* inRing = m_ringQueue.Dequeue();
        return inRing ? inRing : m_branchQueue.Dequeue();
    }

    const TLabelCodeMolecule& m_structure;
    TNMRLabelAtomInfos m_infos;
    TNMRInfoQueue m_ringQueue;
    TNMRInfoQueue m_branchQueue;
    TAtomNMRLabels m_labels;
};

} // namespace

TAtomNMRLabels BuildNMRLabels(TLabelCodeMolecule& structure)
{
    return TNumbering(structure).Run();
}

TAtomNMRLabels LabelAtoms(const TMolecule& structure)
{
    // Codes and walk settle their ties by the order of the atoms, and not every tie is one of symmetry.
    const TAtomMap numbers = CanonicalNumbers(structure);
    TLabelCodeMolecule ordered(Renumbered(structure, numbers));
    const TAtomNMRLabels found = BuildNMRLabels(ordered);

    TAtomNMRLabels labels;
    for (int atom = 1; atom <= structure.Count(); ++atom)
        labels.Add(atom, found.Find(numbers[atom])->Text);
    return labels;
}

} // namespace qor::labels
