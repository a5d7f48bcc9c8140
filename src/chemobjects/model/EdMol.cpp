#include "chemobjects/model/EdMol.h"

#include "chemobjects/model/BondCrossings.h"
#include "chemobjects/model/Structures.h"
#include "document/model/Picture.h"

#include <algorithm>

namespace qor::chemobjects {

using namespace graphics;

namespace {

template <typename Part>
Part* FindByTag(const std::vector<std::unique_ptr<Part>>& parts, int tag, int value)
{
    const auto found = std::ranges::find_if(parts, [&](const auto& part) { return part->Tag(tag) == value; });
    return found == parts.end() ? nullptr : found->get();
}

template <typename Part, typename Test>
std::vector<bool> Choose(const std::vector<std::unique_ptr<Part>>& parts, const Test& test)
{
    std::vector<bool> chosen;
    for (const auto& part : parts)
        chosen.push_back(test(*part));
    return chosen;
}

bool EndsWedge(const TEdAtom& atom, const TEdBond& except)
{
    return std::ranges::any_of(atom.Bonds(), [&](const TEdBond* bond) {
        return bond != &except && bond->Kind == TBondKind::Wedge && bond->Variant < BondVariant::Parallel &&
               &bond->Atom2() == &atom;
    });
}

} // namespace

TEdMol::TEdMol(TBasePicture* picture)
    : TGraphObject(TObjectType::Structure, picture), m_crossingStyle(picture, TIntersectStyle())
{}

TEdMol::TEdMol(const TEdMol& source, TBasePicture* picture, bool selectedOnly)
    : TGraphObject(source, picture), m_crossingStyle(picture, source.CrossingStyle())
{
    AppendStructure(*this, source, selectedOnly);
    if (selectedOnly)
        RecomputeLayout();
    else if (std::ranges::any_of(source.m_bonds, &TEdBond::Crosses))
        UpdateOwnCrossings(*this);
}

std::unique_ptr<TEdMol> TEdMol::CreateCopy(const TEdMol& source, TBasePicture* picture)
{
    return std::make_unique<TEdMol>(source, picture);
}

std::unique_ptr<TEdMol> TEdMol::CreateFragmentCopy(const TEdMol& source, TBasePicture* picture, bool selectedOnly)
{
    return std::make_unique<TEdMol>(source, picture, selectedOnly);
}

std::unique_ptr<TEdMol> TEdMol::CreateFromPicture(const document::TPicture& source, TBasePicture* picture)
{
    auto combined = std::make_unique<TEdMol>(picture);
    for (const TEdMol* structure : AllStructuresOf(source))
        AppendStructure(*combined, *structure);
    return combined->IsEmpty() ? nullptr : std::move(combined);
}

std::unique_ptr<TGraphObject> TEdMol::Clone(TBasePicture* picture) const
{
    return CreateCopy(*this, picture);
}

document::TPicture* TEdMol::OwnerPicture() const
{
    return document::TPicture::Of(*this);
}

TEdAtom* TEdMol::AtomAt(int index) const
{
    return index >= 0 && index < AtomCount() ? m_atoms[index].get() : nullptr;
}

TEdBond* TEdMol::BondAt(int index) const
{
    return index >= 0 && index < BondCount() ? m_bonds[index].get() : nullptr;
}

TEdAtom& TEdMol::AddAtom(std::unique_ptr<TEdAtom> atom)
{
    atom->m_structure = this;
    atom->m_index = AtomCount();
    return *m_atoms.emplace_back(std::move(atom));
}

TEdBond& TEdMol::AddBond(std::unique_ptr<TEdBond> bond)
{
    bond->m_structure = this;
    bond->m_index = BondCount();
    for (TEdAtom* atom : {bond->m_atom1, bond->m_atom2})
        atom->m_bonds.push_back(bond.get());
    return *m_bonds.emplace_back(std::move(bond));
}

void TEdMol::RemoveAtom(const TEdAtom& atom)
{
    RemoveAtomsIf([&](const TEdAtom& other) { return &other == &atom; });
}

void TEdMol::RemoveBond(const TEdBond& bond)
{
    RemoveBondsIf([&](const TEdBond& other) { return &other == &bond; });
}

void TEdMol::RemoveAtomsIf(const std::function<bool(const TEdAtom&)>& unwanted)
{
    const std::vector<bool> goes = Choose(m_atoms, unwanted);
    RemoveBondsIf([&](const TEdBond& bond) { return goes[bond.Atom1().Index()] || goes[bond.Atom2().Index()]; });
    if (MarkedAtom && goes[MarkedAtom->Index()])
        MarkedAtom = nullptr;
    std::erase_if(m_atoms, [&](const auto& atom) { return goes[atom->Index()]; });
    for (int index = 0; const auto& atom : m_atoms)
        atom->m_index = index++;
}

void TEdMol::RemoveBondsIf(const std::function<bool(const TEdBond&)>& unwanted)
{
    const std::vector<bool> goes = Choose(m_bonds, unwanted);
    for (const auto& bond : m_bonds) {
        if (!goes[bond->Index()])
            continue;
        if (bond->InCircle())
            RemoveCirclesIf([&](const TAromaticCircle& circle) { return circle.PositionOf(*bond) >= 0; });
        std::erase(bond->m_atom1->m_bonds, bond.get());
        std::erase(bond->m_atom2->m_bonds, bond.get());
    }
    if (MarkedBond && goes[MarkedBond->Index()])
        MarkedBond = nullptr;
    std::erase_if(m_bonds, [&](const auto& bond) { return goes[bond->Index()]; });
    for (int index = 0; const auto& bond : m_bonds)
        bond->m_index = index++;
}

void TEdMol::Clear()
{
    MarkedAtom = nullptr;
    MarkedBond = nullptr;
    m_circles.clear();
    m_bonds.clear();
    m_atoms.clear();
}

void TEdMol::MoveBondEnd(TEdBond& bond, TEdAtom& from, TEdAtom& to)
{
    RemoveCirclesIf([&](const TAromaticCircle& circle) { return circle.PositionOf(bond) >= 0; });
    (bond.m_atom1 == &from ? bond.m_atom1 : bond.m_atom2) = &to;
    std::erase(from.m_bonds, &bond);
    to.m_bonds.push_back(&bond);
}

void TEdMol::Absorb(TEdMol& other)
{
    for (auto& atom : other.m_atoms) {
        atom->m_bonds.clear();
        AddAtom(std::move(atom));
    }
    for (auto& bond : other.m_bonds)
        AddBond(std::move(bond));
    m_circles.insert(m_circles.end(), other.m_circles.begin(), other.m_circles.end());
    other.Clear();
}

std::vector<std::unique_ptr<TEdMol>> TEdMol::SplitOffFragments()
{
    std::vector<std::unique_ptr<TEdMol>> others;
    for (int count = NumberFragments(); count > 1; --count) {
        TEdMol& other = *others.emplace_back(std::make_unique<TEdMol>(Picture()));
        other.Flags = Flags;
        other.Hidden = Hidden;
        other.LineWidthFactor = LineWidthFactor;
    }
    if (others.empty())
        return others;

    const auto home = [&](const TEdAtom& atom) { return atom.Fragment == 1 ? this : others[atom.Fragment - 2].get(); };
    for (auto& atom : std::exchange(m_atoms, {})) {
        atom->m_bonds.clear();
        TEdMol* const fragment = home(*atom);
        fragment->AddAtom(std::move(atom));
    }
    for (auto& bond : std::exchange(m_bonds, {})) {
        TEdMol* const fragment = home(bond->Atom1());
        fragment->AddBond(std::move(bond));
    }
    for (TAromaticCircle& circle : std::exchange(m_circles, {}))
        home(*circle.Atoms.front())->m_circles.push_back(std::move(circle));
    if (TEdAtom* marked = std::exchange(MarkedAtom, nullptr))
        marked->Structure().MarkedAtom = marked;
    if (TEdBond* marked = std::exchange(MarkedBond, nullptr))
        marked->Structure().MarkedBond = marked;
    return others;
}

void TEdMol::RebuildNeighbourLists()
{
    for (const auto& atom : m_atoms)
        std::ranges::sort(atom->m_bonds, {}, &TEdBond::Index);
}

int TEdMol::NumberFragments(bool selectedOnly, TEdAtom* start)
{
    for (const auto& atom : m_atoms)
        atom->Fragment = 0;
    int count = 0;
    const auto isOpen = [&](const TEdAtom& atom) { return atom.Fragment == 0 && (!selectedOnly || atom.IsSelected()); };
    for (const auto& seed : m_atoms) {
        if (!isOpen(*seed) || (start && start != seed.get()))
            continue;
        seed->Fragment = ++count;
        for (std::vector<TEdAtom*> open{seed.get()}; !open.empty();) {
            const TEdAtom* atom = open.back();
            open.pop_back();
            for (const TEdBond* bond : atom->Bonds())
                if (TEdAtom& next = bond->OtherAtom(*atom); isOpen(next))
                    open.emplace_back(&next)->Fragment = count;
        }
    }
    return count;
}

bool TEdMol::AddCircle(std::vector<TEdAtom*> ring)
{
    for (std::size_t i = 0; i < ring.size(); ++i)
        if (!FindEdBond(*ring[i], *ring[(i + 1) % ring.size()]))
            return false;
    if (ring.size() < 3)
        return false;
    CountCircle(m_circles.emplace_back(std::move(ring)), 1);
    return true;
}

void TEdMol::CountCircle(const TAromaticCircle& circle, int step)
{
    for (std::size_t i = 0; i < circle.Atoms.size(); ++i)
        FindEdBond(*circle.Atoms[i], *circle.Atoms[(i + 1) % circle.Atoms.size()])->m_circleCount += step;
}

void TEdMol::RemoveCirclesIf(const std::function<bool(const TAromaticCircle&)>& unwanted)
{
    std::erase_if(m_circles, [&](const TAromaticCircle& circle) {
        const bool goes = unwanted(circle);
        if (goes)
            CountCircle(circle, -1);
        return goes;
    });
}

void TEdMol::RefreshAromaticRings()
{
    if (std::ranges::none_of(m_circles, &TAromaticCircle::Stale))
        return;
    const auto rings = FindAromaticRings(*this);
    RemoveCirclesIf([&](const TAromaticCircle& circle) {
        return circle.Stale && std::ranges::none_of(rings, [&](const auto& ring) {
                   return std::ranges::is_permutation(ring, circle.Atoms);
               });
    });
    for (TAromaticCircle& circle : m_circles)
        circle.Stale = false;
}

void TEdMol::SetStateBits(std::uint8_t bits)
{
    for (const auto& atom : m_atoms)
        atom->SetStateBits(bits);
    for (const auto& bond : m_bonds)
        bond->SetStateBits(bits);
}

void TEdMol::ClearStateBits(std::uint8_t bits)
{
    for (const auto& atom : m_atoms)
        atom->ClearStateBits(bits);
    for (const auto& bond : m_bonds)
        bond->ClearStateBits(bits);
}

bool TEdMol::HasStateBits(std::uint8_t bits) const
{
    const auto has = [bits](const auto& part) { return part->HasState(bits); };
    return std::ranges::any_of(m_atoms, has) || std::ranges::any_of(m_bonds, has);
}

void TEdMol::ClearAtomTags(int tag)
{
    for (const auto& atom : m_atoms)
        atom->Tag(tag) = 0;
}

void TEdMol::ClearBondTags(int tag)
{
    for (const auto& bond : m_bonds)
        bond->Tag(tag) = 0;
}

TEdAtom* TEdMol::FindAtomByTag(int tag, int value) const
{
    return FindByTag(m_atoms, tag, value);
}

TEdBond* TEdMol::FindBondByTag(int tag, int value) const
{
    return FindByTag(m_bonds, tag, value);
}

bool TEdMol::HasTypicalValences() const
{
    return std::ranges::all_of(m_atoms, [](const auto& atom) { return atom->ValenceOk; });
}

bool TEdMol::HasAbbreviations() const
{
    return std::ranges::any_of(m_atoms, [](const auto& atom) { return atom->HasUnexpandedLabel(true); });
}

bool TEdMol::HasMonomers() const
{
    return std::ranges::any_of(m_atoms, [](const auto& atom) { return !atom->Monomers.empty(); });
}

bool TEdMol::HasExplicitHydrogens() const
{
    return std::ranges::any_of(m_atoms, &TEdAtom::IsHydrogen);
}

bool TEdMol::HasWedgeBonds() const
{
    return std::ranges::any_of(m_bonds, &TEdBond::IsWedge);
}

TEdBond* TEdMol::TypicalBond() const
{
    std::vector<TEdBond*> bonds;
    for (const auto& bond : m_bonds)
        bonds.push_back(bond.get());
    return TypicalBondAmong(bonds);
}

void TEdMol::ComputeAllHydrogens()
{
    for (const auto& atom : m_atoms)
        atom->Refresh();
}

/// Every bond that closes a cycle in a spanning forest is a ring bond, and so are those on the tree path that it spans.
void TEdMol::MarkRingBonds()
{
    std::vector<TEdBond*> towardsRoot(m_atoms.size());
    std::vector<int> depth(m_atoms.size(), -1);
    for (const auto& root : m_atoms) {
        if (depth[root->Index()] >= 0)
            continue;
        depth[root->Index()] = 0;
        std::vector<const TEdAtom*> queue{root.get()};
        for (std::size_t i = 0; i < queue.size(); ++i)
            for (TEdBond* bond : queue[i]->Bonds())
                if (const TEdAtom& next = bond->OtherAtom(*queue[i]); depth[next.Index()] < 0) {
                    depth[next.Index()] = depth[queue[i]->Index()] + 1;
                    towardsRoot[next.Index()] = bond;
                    queue.push_back(&next);
                }
    }

    for (const auto& bond : m_bonds)
        bond->InRing = false;
    for (const auto& bond : m_bonds) {
        const TEdAtom* a = bond->m_atom1;
        const TEdAtom* b = bond->m_atom2;
        if (towardsRoot[a->Index()] == bond.get() || towardsRoot[b->Index()] == bond.get())
            continue;
        bond->InRing = true;
        while (a != b) {
            if (depth[a->Index()] < depth[b->Index()])
                std::swap(a, b);
            towardsRoot[a->Index()]->InRing = true;
            a = &towardsRoot[a->Index()]->OtherAtom(*a);
        }
    }
}

void TEdMol::RecomputeLayout()
{
    ComputeAllHydrogens();
    MarkRingBonds();
    RefreshAromaticRings();
    for (const auto& atom : m_atoms)
        atom->NeedsRelayout = false;
    for (const auto& bond : m_bonds) {
        bond->PlaceSecondLine();
        bond->UpdateWidth();
        bond->NeedsRelayout = false;
        bond->CrossingState = TCrossingState::Unmeasured;
    }
    UpdateOwnCrossings(*this);
}

void TEdMol::NormalizeWedgeChains()
{
    for (const auto& bond : m_bonds)
        if (bond->Kind == TBondKind::Wedge && EndsWedge(bond->Atom1(), *bond) && EndsWedge(bond->Atom2(), *bond))
            bond->Variant = BondVariant::Parallel;
}

void TEdMol::SetCrossingLevelsFromZ()
{
    for (const auto& bond : m_bonds) {
        bond->CrossingLevel = RealToIntClamped(bond->Atom1().Z + bond->Atom2().Z);
        bond->CrossingState = TCrossingState::Unmeasured;
    }
    UpdateOwnCrossings(*this);
}

void TEdMol::ApplyStyles(const TAtomStyle& atomStyle, const TBondStyle& bondStyle, float scale)
{
    // The styles may be those of parts that are about to give them up.
    const TStyleRef<TAtomStyle> forAtoms = Share(atomStyle);
    const TStyleRef<TBondStyle> forBonds = Share(bondStyle);
    for (const auto& atom : m_atoms) {
        atom->Scale = scale;
        atom->SetStyle(*forAtoms);
    }
    for (const auto& bond : m_bonds) {
        bond->Scale = scale;
        bond->SetStyle(*forBonds);
    }
}

void AppendStructure(TEdMol& target, const TEdMol& source, bool selectedOnly)
{
    std::vector<TEdAtom*> copies;
    for (const auto& atom : source.Atoms())
        copies.push_back(!selectedOnly || atom->IsSelected() ? &TEdAtom::CreateCopy(*atom, target) : nullptr);
    if (source.MarkedAtom && !target.MarkedAtom)
        target.MarkedAtom = copies[source.MarkedAtom->Index()];

    for (const auto& bond : source.Bonds()) {
        TEdAtom* first = copies[bond->Atom1().Index()];
        TEdAtom* second = copies[bond->Atom2().Index()];
        TEdBond* copy = first && second ? &TEdBond::CreateCopy(*bond, *first, *second) : nullptr;
        if (bond.get() == source.MarkedBond && !target.MarkedBond)
            target.MarkedBond = copy;
    }

    for (const TAromaticCircle& circle : source.Circles()) {
        std::vector<TEdAtom*> ring;
        for (const TEdAtom* atom : circle.Atoms)
            ring.push_back(copies[atom->Index()]);
        if (std::ranges::count(ring, nullptr) == 0)
            target.AddCircle(std::move(ring));
    }
}

TEdBond* TypicalBondAmong(std::span<TEdBond* const> bonds)
{
    std::vector<TEdBond*> chosen;
    std::ranges::copy_if(bonds, std::back_inserter(chosen), [](const TEdBond* bond) {
        return !bond->Atom1().IsHydrogen() && !bond->Atom2().IsHydrogen();
    });
    if (chosen.empty())
        chosen.assign(bonds.begin(), bonds.end());
    if (chosen.empty())
        return nullptr;
    double mean = 0;
    for (const TEdBond* bond : chosen)
        mean += bond->Length3D() / static_cast<double>(chosen.size());
    return std::ranges::min(chosen, {}, [mean](const TEdBond* bond) { return std::abs(bond->Length3D() - mean); });
}

} // namespace qor::chemobjects
