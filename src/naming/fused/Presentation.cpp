#include "naming/fused/Presentation.h"

#include "molecule/streams/ListStream.h"
#include "naming/atoms/ElementList.h"
#include "naming/atoms/Seniority.h"
#include "naming/fused/Numbering.h"
#include "naming/fused/RingRows.h"
#include "naming/state/Messages.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"

#include <algorithm>
#include <tuple>

namespace qor::naming {

using namespace molecule;

namespace {

constexpr int ElementWidth = 2;
constexpr int ListGrowth = 10;
constexpr int BenzeneSize = 6;
constexpr int ThiopheneSize = 5;

/// Walks the rings depth first; each is entered along its shared bond, against the direction of its neighbour.
class TPresentationBuilder
{
public:
    TPresentationBuilder(const TMolecule& molecule, bool reportProgress)
        : m_molecule(molecule), m_reportProgress(reportProgress), m_indexOfRing(molecule.Rings.Count(), -1)
    {}

    std::optional<std::vector<TRingPresentation>> Build()
    {
        const TRing& first = m_molecule.Rings[0];
        if (!Walk(0, {first.AtomAt(1), first.NextInCycle(first.AtomAt(1))}) || m_rings.size() != m_indexOfRing.size())
            return std::nullopt;
        return std::move(m_rings);
    }

private:
    bool Walk(int ring, TRib entry)
    {
        const int index = m_indexOfRing[ring] = static_cast<int>(m_rings.size());
        if (m_reportProgress && !Continues(index))
            return false;
        const TRibs edges = entry.RingEdges(m_molecule.Rings[ring]);
        m_rings.push_back(Present(ring, edges));

        TRingSet neighbours;
        for (int place = 0; place < std::ssize(edges); ++place)
            for (int other = 0; other < m_molecule.Rings.Count(); ++other) {
                if (other == ring || !edges[place].InRing(m_molecule.Rings[other]))
                    continue;
                // Two bonds shared with one ring, or one bond with two, make a bridged system.
                if (neighbours[other] || m_rings[index].Positions[place].Fused)
                    return false;
                neighbours.set(other);
                if (m_indexOfRing[other] < 0 && !Walk(other, edges[place].Reversed()))
                    return false;
                Link(m_rings[index].Positions[place], edges[place], m_indexOfRing[other]);
            }
        return true;
    }

    bool Continues(int step) const
    {
        if (NamingProgressCallback(Msg::AnalyzingFusedRings, step, m_molecule.Rings.Count()) && WithinTimeLimit())
            return true;
        NamingCancelFlag = true;
        return false;
    }

    TRingPresentation Present(int ring, const TRibs& edges) const
    {
        TRingPresentation presented{.Positions = {}, .RingIndex = ring};
        for (const TRib edge : edges) {
            const TElementCode element = m_molecule.AtomSymbol(edge.First);
            presented.Positions.push_back({.Atom = edge.First, .Element = element});
            presented.HasHetero |= element != "C";
        }
        return presented;
    }

    void Link(TBondInfo& position, TRib edge, int neighbour) const
    {
        const std::vector<TBondInfo>& others = m_rings[neighbour].Positions;
        const auto placeOf = [&](int atom) {
            return static_cast<int>(std::ranges::find(others, atom, &TBondInfo::Atom) - others.begin());
        };
        position.Fused = true;
        position.NeighbourRing = neighbour;
        position.Orientation = (placeOf(edge.Second) + 1) % std::ssize(others) == placeOf(edge.First);
        position.BackPosition = placeOf(position.Orientation ? edge.Second : edge.First);
    }

    const TMolecule& m_molecule;
    bool m_reportProgress = false;
    std::vector<int> m_indexOfRing;
    std::vector<TRingPresentation> m_rings;
};

/// What decides between components; an atom counts once for each of its rings.
struct TRingsRank
{
    TRingsRank(const TAromaMoleculePresentation& presentation, TRingSet rings)
    {
        for (const int ring : RingIndexes(rings)) {
            Sizes.push_back(presentation.RingAt(ring).RingSize());
            for (const TBondInfo& position : presentation.RingAt(ring).Positions)
                if (position.Element != "C") {
                    Heteros.push_back(-ElementSeniorityIndex(position.Element));
                    if (IsMoreSeniorElement(Senior, position.Element))
                        Senior = position.Element;
                }
        }
        std::ranges::sort(Sizes, std::greater());
        std::ranges::sort(Heteros, std::greater());
    }

    auto SkeletonKey() const { return std::pair(Sizes.size(), Sizes); }

    auto Key() const
    {
        std::vector<int> kinds = Heteros;
        const auto kindCount = std::unique(kinds.begin(), kinds.end()) - kinds.begin();
        return std::tuple(Senior == "N", -ElementSeniorityIndex(Senior), SkeletonKey(), Heteros.size(), kindCount,
                          Heteros);
    }

    TElementCode Senior = "C";
    std::vector<int> Sizes;   ///< The largest first.
    std::vector<int> Heteros; ///< The higher the more senior; the highest first.
};

std::string LowestHeteroLocantText(const TAromaMoleculePresentation& presentation, TRingSet rings)
{
    std::vector<std::string> texts;
    for (const int ring : RingIndexes(rings))
        if (presentation.RingAt(ring).HasHetero)
            texts.push_back(RingHeteroLocantText(presentation.RingAt(ring)));
    return texts.empty() ? std::string() : std::ranges::min(texts);
}

bool FitsTogether(const TAromaMoleculePresentation& presentation, const TMolecule& molecule)
{
    const auto isRing = [&](int index) { return index < presentation.Count(); };
    const auto fitsPosition = [&](const TBondInfo& position) {
        return molecule.HasAtom(position.Atom) &&
               (!position.Fused || (isRing(position.NeighbourRing) &&
                                    position.BackPosition < presentation.RingAt(position.NeighbourRing).RingSize()));
    };
    const auto fitsRing = [&](const TRingPresentation& ring) {
        return isRing(ring.RingIndex) && ring.RingSize() == molecule.Rings[ring.RingIndex].Size() &&
               std::ranges::all_of(ring.Positions, fitsPosition);
    };
    return presentation.Count() > 0 && presentation.Count() == molecule.Rings.Count() &&
           std::ranges::all_of(presentation.Rings, fitsRing) && std::ranges::all_of(presentation.RingOrder, isRing);
}

} // namespace

std::vector<int> RingIndexes(TRingSet rings)
{
    std::vector<int> indexes;
    for (int index = 0; index < MaxPresentedRings; ++index)
        if (rings[index])
            indexes.push_back(index);
    return indexes;
}

TBondInfo TBondInfo::CreateFromStream(core::TBaseStream& stream)
{
    return {.Orientation = stream.ReadBoolean(),
            .Fused = stream.ReadBoolean(),
            .NeighbourRing = stream.ReadByte(),
            .BackPosition = stream.ReadByte(),
            .Atom = stream.ReadInt16(),
            .Element = stream.ReadFixedString(ElementWidth)};
}

void TBondInfo::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteBoolean(Orientation);
    stream.WriteBoolean(Fused);
    stream.WriteByte(static_cast<std::uint8_t>(NeighbourRing));
    stream.WriteByte(static_cast<std::uint8_t>(BackPosition));
    stream.WriteInt16(Atom);
    stream.WriteFixedString(Element.Text(), ElementWidth);
}

TRingPresentation TRingPresentation::CreateFromStream(core::TBaseStream& stream)
{
    TRingPresentation ring;
    ReadList(stream, [&] { ring.Positions.push_back(TBondInfo::CreateFromStream(stream)); });
    const int size = stream.ReadByte();
    ring.RingIndex = stream.ReadByte();
    ring.HasHetero = stream.ReadBoolean();
    CheckRead(stream, size == ring.RingSize());
    return ring;
}

void TRingPresentation::WriteTo(core::TBaseStream& stream) const
{
    WriteList(stream, RingSize(), ListGrowth, [&](int index) { Positions[index].WriteTo(stream); });
    stream.WriteByte(static_cast<std::uint8_t>(RingSize()));
    stream.WriteByte(static_cast<std::uint8_t>(RingIndex));
    stream.WriteBoolean(HasHetero);
}

int TRingPresentation::FusionPositionCount() const
{
    return static_cast<int>(std::ranges::count(Positions, true, &TBondInfo::Fused));
}

bool TRingPresentation::IsChalcogenFiveRing() const
{
    const auto isChalcogen = [](const TBondInfo& position) { return IsAnyOf(position.Element, {"S", "Se", "Te"}); };
    return RingSize() == ThiopheneSize && std::ranges::any_of(Positions, isChalcogen) &&
           std::ranges::count(Positions, TElementCode("C"), &TBondInfo::Element) == ThiopheneSize - 1;
}

std::optional<TAromaMoleculePresentation> TAromaMoleculePresentation::Create(const TMolecule& molecule,
                                                                             bool reportProgress)
{
    if (molecule.Rings.IsEmpty() || molecule.Rings.Count() > MaxPresentedRings)
        return std::nullopt;
    std::optional<std::vector<TRingPresentation>> rings = TPresentationBuilder(molecule, reportProgress).Build();
    if (!rings)
        return std::nullopt;

    TAromaMoleculePresentation presentation;
    presentation.Rings = std::move(*rings);
    presentation.SeniorElement = TRingsRank(presentation, presentation.AllRings()).Senior;
    std::vector<int>& order = presentation.RingOrder;
    for (int ring = 0; ring < presentation.Count(); ++ring) {
        const auto outranksRing = [&](int other) { return RingIsLessSenior(presentation, ring, other, false); };
        order.insert(std::ranges::find_if_not(order, outranksRing), ring);
    }
    return presentation;
}

TAromaMoleculePresentation TAromaMoleculePresentation::Load(core::TBaseStream& stream, const TMolecule& molecule)
{
    TAromaMoleculePresentation presentation;
    ReadList(stream, [&] { presentation.Rings.push_back(TRingPresentation::CreateFromStream(stream)); });
    ReadList(stream, [&] { presentation.RingOrder.push_back(stream.ReadByte()); });
    presentation.SeniorElement = stream.ReadFixedString(ElementWidth);
    CheckRead(stream, FitsTogether(presentation, molecule));
    return presentation;
}

void TAromaMoleculePresentation::Store(core::TBaseStream& stream) const
{
    WriteList(stream, Count(), ListGrowth, [&](int index) { Rings[index].WriteTo(stream); });
    WriteList(stream, static_cast<int>(RingOrder.size()), ListGrowth,
              [&](int index) { stream.WriteByte(static_cast<std::uint8_t>(RingOrder[index])); });
    stream.WriteFixedString(SeniorElement.Text(), ElementWidth);
}

bool TAromaMoleculePresentation::IsBenzoHeteroPair(TRingSet rings) const
{
    if (rings.count() != 2)
        return false;
    std::vector<int> pair = RingIndexes(rings);
    if (RingAt(pair[0]).HasHetero)
        std::swap(pair[0], pair[1]);
    const TRingPresentation& benzene = RingAt(pair[0]);
    const TRingPresentation& hetero = RingAt(pair[1]);
    if (benzene.HasHetero || benzene.RingSize() != BenzeneSize || !hetero.HasHetero)
        return false;
    if (IsCASMode() && Count() == 2 && hetero.IsChalcogenFiveRing())
        return false;
    return std::ranges::any_of(benzene.Positions, [&](const TBondInfo& position) {
        return position.Fused && position.NeighbourRing == pair[1];
    });
}

bool TAromaMoleculePresentation::HasAtMostOneHeteroRing() const
{
    return Count() > 2 && std::ranges::count(Rings, true, &TRingPresentation::HasHetero) <= 1;
}

int ElementSeniorityIndex(TElementCode element)
{
    return HeteroAtomSeniority(element) + 1;
}

bool IsMoreSeniorElement(TElementCode a, TElementCode b)
{
    return a != b && a != "N" && (b == "N" || ElementSeniorityIndex(b) < ElementSeniorityIndex(a));
}

std::string RingHeteroLocantText(const TRingPresentation& ring)
{
    TAtomsInfo cycle;
    for (const TBondInfo& position : ring.Positions)
        cycle.push_back({.Element = position.Element});
    const TAtomsInfo numbering = NumberRing(cycle).front();
    return THeterosInfo(numbering, THeteroOrder::HeteroFirst).HeteroLocantCodes() +
           THeterosInfo(numbering, THeteroOrder::Seniority).HeteroLocantCodes();
}

bool RingsAreLessSenior(const TAromaMoleculePresentation& presentation, TRingSet a, TRingSet b, bool carbonMode)
{
    if (a == b)
        return false;
    const TRingsRank rankOfA(presentation, a);
    const TRingsRank rankOfB(presentation, b);
    if (carbonMode)
        return rankOfA.SkeletonKey() < rankOfB.SkeletonKey();
    if (const auto order = rankOfA.Key() <=> rankOfB.Key(); order != 0)
        return order < 0;
    return LowestHeteroLocantText(presentation, a) > LowestHeteroLocantText(presentation, b);
}

bool RingIsLessSenior(const TAromaMoleculePresentation& presentation, int a, int b, bool carbonMode)
{
    return RingsAreLessSenior(presentation, OnlyRing(a), OnlyRing(b), carbonMode);
}

} // namespace qor::naming
