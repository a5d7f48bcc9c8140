#pragma once

#include "editor/structure/StructureTypes.h"

namespace qor::editor {

class TMolLocalHandler;

/// Finds ring bonds and the crossings of bonds after an edit, a bond at a time. It keeps its place by indexes, so the
/// picture may change between two steps.
class TBackgroundWork
{
public:
    explicit TBackgroundWork(TMolLocalHandler& handler) : m_handler(handler) {}

    bool IsPending() const;
    void Step();

private:
    enum class TJob
    {
        None,
        Rings,
        CollectCrossings,
        ComputeCrossings
    };

    void Start(TJob job);
    void Report(bool running) const;
    void Repaint();

    void RingStep();
    bool CheckNextRingBond(const TEdMol& structure);
    void FinishStructure(TEdMol& structure);
    void FinishRings();

    void StartCrossings();
    void CrossingStep();
    TEdBond* NextCrossingBond();
    void FinishCrossings();

    TMolLocalHandler& m_handler;
    TJob m_job = TJob::None;
    int m_structureIndex = 0;
    int m_bondIndex = 0;
};

} // namespace qor::editor
