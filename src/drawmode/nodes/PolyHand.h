#pragma once

#include "drawmode/nodes/NodeObjHandler.h"
#include "editor/drawing/DrawCommands.h"

#include <array>
#include <optional>

namespace qor::drawmode {

inline constexpr std::array VertexAlignCommands{
    editor::DrawCommand::AlignLeft, editor::DrawCommand::CentreHorizontally, editor::DrawCommand::AlignRight,
    editor::DrawCommand::AlignTop,  editor::DrawCommand::CentreVertically,   editor::DrawCommand::AlignBottom};

/// Edits the vertices and control points of a line, a polyline or a polygon. A segment is selected when both its ends
/// are.
class TPolyHand final : public TNodeObjHandler
{
public:
    using TNodeObjHandler::TNodeObjHandler;

    void EndEdit() override;
    TNodePart PartAt(TPoint point) const override;
    void Hover(TPoint point) override;
    void Click() override;
    void ShiftClick() override;
    bool BeginDrag() override;
    void DragTo(TPoint point) override;
    void BeginBand(int keys) override;
    void UpdateBand(const TRect& rect) override { SelectInRect(rect, false); }
    void EndBand(const TRect& rect) override { SelectInRect(rect, true); }
    void DrawMarks() const override;
    void ToggleHighlight() const override;
    bool KeepsMarksWhileDragging() const override { return true; }
    bool HandleCommand(int command) override;
    void UpdateCommands() const override;

private:
    using TVertex = graphics::TVertex;
    using TVertices = std::vector<TVertex*>;

    struct TControlPoint
    {
        TVertex* Vertex = nullptr;
        bool Outgoing = false;

        TRPoint Position() const { return Outgoing ? Vertex->OutgoingControl() : Vertex->IncomingControl(); }
    };

    /// Consecutive segments.
    struct TRedrawRec
    {
        const TVertex* Start = nullptr;
        int Segments = 0;
    };

    TVertex* VertexAt(TPoint point) const;
    /// Those of the curves beside the one selected vertex.
    std::vector<TControlPoint> ShownControls() const;
    std::optional<TControlPoint> ControlAt(TPoint point) const;
    bool IsSelected(const TVertex* vertex) const;
    /// The vertices that the selected segments leave.
    TVertices SelectedSegments() const;
    void Select(TVertices vertices);
    void SelectInRect(const TRect& rect, bool final);

    void DrawSelectionMarks() const;
    void DrawDragMarks() const;
    void BuildRedrawRecords();
    void RedrawChangedSegments();
    void ApplyRulesAroundSelection() const;

    bool CanRun(int command) const;
    void Run(int command);
    void Record(editor::TDrawAction action, editor::TDrawRecordKind kind = editor::TDrawRecordKind::Selection) const;
    void AlignVertices(int command);
    void AddVertices();
    void MakeLines();
    void MakeCurves();
    void MakeSmooth();
    void MakeSymmetric();
    void ClearRule(std::uint8_t flag);
    void DeleteVertices();
    void ConnectEnds();
    void Disconnect();
    void SplitAfter(const TVertex& vertex);
    void BecomePolyline(graphics::TGeomShape chain, const graphics::TArrowStyle* arrow);

    /// In the order in which they were selected.
    TVertices m_selected;
    TVertex* m_hovered = nullptr;
    /// Under the mouse, or being dragged.
    std::optional<TControlPoint> m_control;
    std::size_t m_bandStartCount = 0;

    TRPoint m_dragPoint;
    /// What a drag changes. The figures of the other segments come first in the feedback, and stay.
    std::vector<TRedrawRec> m_changing;
    int m_steadyFigures = 0;
};

} // namespace qor::drawmode
