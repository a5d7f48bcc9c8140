#pragma once

#include "chemobjects/editing/Editing.h"
#include "editor/structure/StructureTypes.h"

namespace qor::editor {

class TBaseMolActionInfo;
class TMolLocalHandler;
class TMolsCollectInfo;
struct TManualNumOptions;

/// What an undo step did. Its caption is the string `CaptionBase` plus the code.
namespace MolAction {
inline constexpr int CaptionBase = 8400;

enum : int
{
    Draw = 1,
    ChangeAtom,
    ChangeBond,
    Move,
    Rotate,
    Resize,
    Rotate3D,
    ChangeDoubleBondPosition,
    ChangePosition,
    BondHorizontal,
    BondVertical,
    FlipOnBond,
    Flip,
    PasteTemplate,
    PasteStructure,
    Clean,
    CheckTautomers,
    Optimize3D,
    Delete,
    IncrementCharge,
    DecrementCharge,
    EditLabel,
    ExpandShorthand,
    ApplyStyle,
    ShowAromaticity,
    HideAromaticity,
    ChangeColor,
    CopyStructureToEditor,
    CreateObject,
    BondsToFront,
    BondsToBack,
    RemoveHydrogens,
    ResumeDatabase,
    AddMonomer,
    RemoveMonomer,
    AutoNumbering,
    ClearNumbering,
    SetAtomNumber,
    DeleteObject
};
} // namespace MolAction

/// Records the edits of structure mode. Unless it says otherwise, each operation is called before the change.
class TMolUndoHandler : public chemobjects::TTmpUndoHandler
{
public:
    explicit TMolUndoHandler(TMolLocalHandler& handler);
    ~TMolUndoHandler() override;

    /// There is an undo list, and it is not undoing or redoing. Otherwise nothing is recorded.
    bool CanRecord() const;

    void RecordAllStructures(int action);
    void RecordWholePicture(int action);
    /// The whole picture while drawing objects may be selected, else all structures.
    void RecordAllSelectable(int action);
    /// The index is the one that the object has or is about to get.
    void RecordNewObject(int action, int index);
    void RecordDeletedObject(int action, const TGraphObject& object);
    void RecordAtom(const TEdAtom& atom, int action);
    void RecordBond(const TEdBond& bond, int action);
    void RecordAtomNumbering(const TEdAtom& atom, const TManualNumOptions& options);
    /// For a move of the selection that merges nothing.
    void RecordMove(int action);
    /// The structures with selected parts and the selected drawing objects; nothing without a selection.
    void RecordSelectionWithGraphics(int action);
    /// `RecordSelectionWithGraphics` while drawing objects may be selected, else `RecordSnapshot`.
    void RecordSelection(int action);

    // A snapshot holds the structures with selected parts, or all when nothing is selected. The edit must not add or
    // remove objects.
    void RecordSnapshot(int action);
    void PrepareSnapshot(int action);
    void CommitSnapshot();
    void DiscardSnapshot();

    // A collecting record gathers notes on structures, by their indexes in the picture, into one step.
    bool BeginCollect(int action);
    void NoteObjectChanged(int index, int action) override;
    /// After the object was added.
    void NoteObjectAdded(int index, int action);
    void NoteObjectRemoved(int index, int action) override;
    void NoteObjectChanged(const TEdMol& structure, int action);
    void NoteObjectAdded(const TEdMol& structure, int action);
    /// For the operations that join structures.
    chemobjects::TUndoNotes Notes(int action) { return {this, action}; }
    void CommitCollect();
    void DiscardCollect();

private:
    template <typename Record, typename... Args>
    std::unique_ptr<Record> Make(int action, Args&&... args);
    void Add(std::unique_ptr<TBaseMolActionInfo> record);

    TMolLocalHandler& m_handler;
    std::unique_ptr<TMolsCollectInfo> m_collecting;
    std::unique_ptr<TBaseMolActionInfo> m_pending;
};

} // namespace qor::editor
