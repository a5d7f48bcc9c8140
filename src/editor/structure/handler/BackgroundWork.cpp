#include "editor/structure/handler/BackgroundWork.h"

#include "chemobjects/model/BondCrossings.h"
#include "chemobjects/styles/Preferences.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/handler/MolLocalHandler.h"

namespace qor::editor {

using namespace chemobjects;

namespace {

/// Each single step looks at all bonds, and one sweep over the picture costs about as much as this many of them.
constexpr int MaxSingleCrossingBonds = 32;

} // namespace

bool TBackgroundWork::IsPending() const
{
    if (m_handler.RingRecomputeDue || m_job == TJob::Rings)
        return true;
    return MolPref.CrossingsEnabled && (CrossingsDue || m_job != TJob::None);
}

void TBackgroundWork::Step()
{
    if (std::exchange(m_handler.RingRecomputeDue, false)) {
        Report(true);
        Start(TJob::Rings);
        CrossingsDue = true;
    }
    if (m_job == TJob::Rings) {
        RingStep();
    } else if (MolPref.CrossingsEnabled) {
        if (std::exchange(CrossingsDue, false))
            StartCrossings();
        if (m_job != TJob::None)
            CrossingStep();
    }
}

void TBackgroundWork::Start(TJob job)
{
    m_job = job;
    m_structureIndex = m_bondIndex = 0;
}

void TBackgroundWork::Report(bool running) const
{
    m_handler.EditHandler().SendInterfaceCommand(micBackgroundWork, running);
}

void TBackgroundWork::Repaint()
{
    if (!graphics::BoundsSet(m_handler.ChangedRect))
        return;
    if (m_handler.IsActiveHandler() && m_handler.Mode)
        m_handler.Mode->RepaintMarked();
    else
        m_handler.EditHandler().InvalidateRect(m_handler.ChangedRect);
    graphics::ResetBounds(m_handler.ChangedRect);
}

// Ring bonds

void TBackgroundWork::RingStep()
{
    const TPicture& picture = m_handler.Picture();
    for (; m_structureIndex < picture.Count(); ++m_structureIndex, m_bondIndex = 0) {
        TEdMol* structure = AsStructure(picture.ObjectAt(m_structureIndex));
        if (!structure || (m_bondIndex == 0 && !HasChangedParts(*structure)))
            continue;
        if (CheckNextRingBond(*structure))
            return;
        FinishStructure(*structure);
    }
    FinishRings();
}

bool TBackgroundWork::CheckNextRingBond(const TEdMol& structure)
{
    while (TEdBond* bond = structure.BondAt(m_bondIndex++)) {
        if (bond->InRing ? !m_handler.LostRingBondsPossible : !m_handler.NewRingBondsPossible)
            continue;
        if (IsRingBond(*bond) != bond->InRing) {
            bond->InRing = !bond->InRing;
            bond->NeedsRelayout = true;
        }
        return true;
    }
    return false;
}

void TBackgroundWork::FinishStructure(TEdMol& structure)
{
    structure.RebuildNeighbourLists();
    for (const auto& bond : structure.Bonds())
        if (bond->NeedsRelayout)
            for (TEdAtom* atom : EndsOf(*bond))
                atom->ShiftLabelRects(&m_handler.ChangedRect);
    PlaceSecondLines(structure, m_handler.ChangedRect);
}

void TBackgroundWork::FinishRings()
{
    ForEachPart(m_handler.Structures(), [](TEdObject& part) { part.Modified = part.NeedsRelayout = false; });
    m_handler.NewRingBondsPossible = m_handler.LostRingBondsPossible = false;
    m_job = TJob::None;
    Repaint();
    if (!MolPref.CrossingsEnabled)
        Report(false);
}

// Crossings

void TBackgroundWork::StartCrossings()
{
    Report(true);
    Start(TJob::CollectCrossings);

    int waiting = 0;
    ForEachBond(AllStructuresOf(m_handler.Picture()),
                [&](const TEdBond& bond) { waiting += bond.CrossingState != TCrossingState::Done ? 1 : 0; });
    if (waiting > MaxSingleCrossingBonds) {
        UpdateCrossings(m_handler.Picture(), m_handler.ChangedRect);
        FinishCrossings();
    }
}

void TBackgroundWork::CrossingStep()
{
    TEdBond* bond = NextCrossingBond();
    const bool collecting = m_job == TJob::CollectCrossings;
    if (bond && collecting)
        CollectCrossingBond(*bond);
    else if (bond)
        ComputeCrossingGaps(*bond, m_handler.ChangedRect);
    else if (collecting)
        Start(TJob::ComputeCrossings);
    else
        FinishCrossings();
}

TEdBond* TBackgroundWork::NextCrossingBond()
{
    const auto isDue = [this](TCrossingState state) {
        return m_job == TJob::CollectCrossings ? state < TCrossingState::Collected : state == TCrossingState::Collected;
    };
    const TStructureList structures = AllStructuresOf(m_handler.Picture());
    for (; m_structureIndex < std::ssize(structures); ++m_structureIndex, m_bondIndex = 0)
        while (TEdBond* bond = structures[m_structureIndex]->BondAt(m_bondIndex++))
            if (isDue(bond->CrossingState))
                return bond;
    return nullptr;
}

void TBackgroundWork::FinishCrossings()
{
    m_job = TJob::None;
    Repaint();
    Report(false);
}

} // namespace qor::editor
