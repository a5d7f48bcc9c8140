#pragma once

#include "document/editing/GrBaseHandler.h"
#include "graphics/geometry/Rects.h"

namespace qor::editor {

class TDrawLocalHandler;

/// One of several style records that are applied together; it knows its own kind.
using TDrStyleInfo = graphics::TStyleRecord;

/// False for spectra and embedded objects, and for a group of nothing else.
bool IsRotatableObject(const graphics::TGraphObject& object);

enum class TReorder : std::uint8_t
{
    ToBack = 1,
    ToFront = 2
};

/// The selection of drawing mode, and all that is done to the selected objects together. They belong to the edit
/// handler's picture. The commands repaint what they change, and do nothing when nothing is selected.
class TDrawSelector : public core::TBaseObject
{
public:
    using TGraphObject = graphics::TGraphObject;

    explicit TDrawSelector(TDrawLocalHandler& handler) : m_handler(handler) {}

    /// While it is set, the handles of the selected objects are on the screen.
    bool MarksShown = false;

    /// In the order in which they were selected.
    const document::TObjectList& Objects() const { return m_selected; }
    /// The union of the extents; `EmptyRealRect` for none.
    const TRRect& Bounds() const { return m_bounds; }
    /// What the last `MoveSelection`, `RotateSelection` or `MapRect` applied.
    const graphics::TRTransform& LastTransform() const { return m_lastTransform; }

    bool IsEmpty() const { return m_selected.empty(); }
    bool IsSingle() const { return Count() == 1; }
    bool IsSingleGroup() const;
    int Count() const { return static_cast<int>(m_selected.size()); }
    static bool IsSelected(const TGraphObject* object) { return object && object->IsSelected(); }
    bool CanTurn() const;
    /// Also true for an empty selection.
    bool OnlyEmbeddedObjects() const;
    bool CanConvertToPolyline() const;
    bool CanConnectLines() const;
    /// All that drawing the objects touches; all zero for none.
    TRect SelectionBounds() const;
    TRRect FrameBounds() const;
    TRRect ExtentBounds() const;
    /// `None` unless the object is selected.
    document::TObjectHandle HitHandle(const TGraphObject* object, TPoint point) const;

    void Add(TGraphObject* object);
    void Remove(TGraphObject* object);
    /// After a series of these the caller runs `RecomputeBounds` and the handler's `UpdateCommandStates`.
    void AddQuiet(TGraphObject* object);
    void RemoveQuiet(TGraphObject* object);
    /// Empties the selection without touching the screen.
    void UnmarkAll();
    void Clear();
    /// Leaves the command states as they are.
    void ClearQuiet();
    void RecomputeBounds();

    /// Both toggle the handles, while `MarksShown`.
    void DrawMarks() const;
    void EraseMarks() const { DrawMarks(); }
    void ShowMarks();
    void DrawOutlines(graphics::TGraphPort& port) const;
    void HideSelected();
    void ShowSelected();
    /// Unless `whole`, only from the lowest selected object up.
    void RepaintSelection(bool whole) const;

    /// The copies become the selection. Answers the copy of `object`, else `object`; null when nothing is selected.
    TGraphObject* Duplicate(TGraphObject* object);
    void CopyTo(document::TPicture& target) const;
    void DeleteSelected();

    // Steps of a drag, after which the caller repaints. `last` follows what was really applied.

    /// The first `keptCount` objects stay selected. Unless `notAbortable`, a waiting mouse move cuts it short.
    void SelectInRect(const TRect& rect, int keptCount, bool notAbortable);
    void MoveSelection(TRPoint start, TRPoint& last, int keys, TRPoint current);
    /// Answers the degrees turned, counter-clockwise.
    float RotateSelection(TRPoint centre, TRPoint start, int keys, TRPoint current, TRPoint& last);
    /// An axis that would collapse stays as it is. Both rectangles end as the mapped source.
    void MapRect(TRRect& source, TRRect& target);
    /// Shrinks and moves the selection into the workspace.
    void KeepInSpace();
    void ApplyTransform(const graphics::TRTransform& transform);
    void RevalidateSelected();

    void Reorder(TReorder kind);
    void FlipHorizontally();
    void FlipVertically();
    void Rotate90();
    /// One `graphics::Align` value. A single object is aligned to the margins of the page.
    void Align(std::uint8_t flags);
    void Fit(bool horizontal);
    void Group();
    void Ungroup();
    void ConvertToPolyline();
    void ConnectLines();
    void ApplyStyleRecord(const graphics::TStyleRecord& record) { ApplyStyleRecords({&record, 1}); }
    void ApplyStyleRecords(std::span<const TDrStyleInfo> records);
    /// Runs a change of the objects and repaints where they were and where they are.
    void Change(const std::function<void()>& change);

private:
    document::TGrBaseHandler& EditHandler() const;
    document::TPicture& Picture() const;
    document::TObjectList InStackingOrder() const;
    TRRect PrintableArea() const;
    document::TObjectList Lines() const;
    void DrawMarksOf(const TGraphObject& object) const;
    void SelectionChanged();
    void Replace(document::TObjectList objects);
    void MoveAll(TRPoint offset);
    void MapOnto(TRRect source, TRRect target);

    TDrawLocalHandler& m_handler;
    document::TObjectList m_selected;
    TRRect m_bounds = graphics::EmptyRealRect;
    graphics::TRTransform m_lastTransform;
};

} // namespace qor::editor
