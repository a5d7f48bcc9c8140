#include "naming/fused/TableMolecule.h"

#include "molecule/streams/ListStream.h"

#include <algorithm>
#include <map>

namespace qor::naming {

using namespace molecule;

namespace {

constexpr int ListGrowth = 10;

} // namespace

TRingCompareMolecule::TRingCompareMolecule(TMolecule molecule) : TStoreMoleculeWithXY(std::move(molecule))
{
    if (Rings.IsEmpty()) {
        CountBonds();
        NumberFragments();
        TMolecule::PerceiveRings();
    }
    BuildRingCode();
    BuildHeteroCode();
}

void TRingCompareMolecule::BuildRingCode(const TRings& ignored)
{
    std::map<std::string, int> counts;
    for (const TRing* ring : Rings) {
        if (ignored.Contains(*ring))
            continue;
        const auto neighbours = std::ranges::count_if(Rings, [&](const TRing* other) {
            return other != ring && !ignored.Contains(*other) && ring->SharesBondWith(*this, *other);
        });
        ++counts["R" + std::to_string(ring->Size()) + "/" + std::to_string(neighbours)];
    }
    RingCode = counts.empty() ? " " : "";
    for (const auto& [text, count] : counts)
        RingCode += std::to_string(count) + text + "|";
}

void TRingCompareMolecule::BuildHeteroCode(const TAtomSet& atoms)
{
    THeterosInfo heteros(THeteroOrder::Seniority);
    for (const TAtom& atom : Atoms())
        if (atom.Element != "C" && (atoms.empty() || atoms[atom.Number]))
            heteros.Add({.Element = atom.Element});
    HeteroCode = heteros.IsEmpty() ? std::string(NoHeteroCode) : heteros.ElementRuns();
}

bool TRingCompareMolecule::AtomsEquivalent(const TAtom& atom, const TAtom& otherAtom, const TMolecule&) const
{
    return AtomRecordDegree(atom) == AtomRecordDegree(otherAtom);
}

bool TRingCompareMolecule::BondsMatch(const TMolecule&, const TAtom&, const TAtom&, const TNeighbourEntry& bond,
                                      const TNeighbourEntry& otherBond) const
{
    return IsRingBondKind(bond.Bond) && IsRingBondKind(otherBond.Bond);
}

TAromaTableMolecule TAromaTableMolecule::CreateFromStream(core::TBaseStream& stream)
{
    TAromaTableMolecule entry;
    static_cast<TStoreMoleculeWithXY&>(entry) = TStoreMoleculeWithXY::Load(stream);
    entry.RingCode = stream.ReadShortString();
    entry.HeteroCode = stream.ReadShortString();
    entry.Rings = TRings::CreateFromStream(stream);
    entry.OrderKey = stream.ReadInt16();
    entry.ParentName = stream.ReadShortString();
    entry.PrefixName = stream.ReadShortString();
    ReadList(stream, [&] {
        entry.NumbVariants.push_back(TNumbVariant::CreateFromStream(stream));
        CheckRead(stream, entry.NumbVariants.back().AtomCount() == entry.Count());
    });
    entry.IsMonocycle = stream.ReadBoolean();
    entry.OwnedCopy = stream.ReadBoolean();
    entry.KindCode = stream.ReadByte();
    entry.Presentation = TAromaMoleculePresentation::Load(stream, entry);
    return entry;
}

void TAromaTableMolecule::WriteTo(core::TBaseStream& stream) const
{
    TStoreMoleculeWithXY::Store(*this, stream);
    stream.WriteShortString(RingCode);
    stream.WriteShortString(HeteroCode);
    Rings.WriteTo(stream);
    stream.WriteInt16(OrderKey);
    stream.WriteShortString(ParentName);
    stream.WriteShortString(PrefixName);
    WriteList(stream, static_cast<int>(NumbVariants.size()), ListGrowth,
              [&](int index) { NumbVariants[index].WriteTo(stream); });
    stream.WriteBoolean(IsMonocycle);
    stream.WriteBoolean(OwnedCopy);
    stream.WriteByte(static_cast<std::uint8_t>(KindCode));
    Presentation.Store(stream);
}

bool TAromaTableMolecule::AtomsEquivalent(const TAtom& atom, const TAtom& otherAtom, const TMolecule& other) const
{
    return atom.Element == otherAtom.Element && TRingCompareMolecule::AtomsEquivalent(atom, otherAtom, other);
}

bool TAromaTableMolecule::IsSpecialPrefixEntry() const
{
    return (OwnedCopy && HeteroCode != NoHeteroCode) || KindCode / EntryKind::SpecialPrefix == 1;
}

bool IsSingleRingEntry(const TMolecule& molecule)
{
    return molecule.Rings.Count() == 1 && molecule.Rings[0].Size() == molecule.Count();
}

} // namespace qor::naming
