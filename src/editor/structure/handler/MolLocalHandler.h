#pragma once

#include "chemobjects/chemistry/Formula.h"
#include "document/editing/GraphObjSelector.h"
#include "document/editing/Lasso.h"
#include "editor/structure/MolCommands.h"
#include "editor/structure/MolInterfaceCodes.h"
#include "editor/structure/handler/ModeHandler.h"
#include "editor/structure/handler/SmallHandler.h"
#include "editor/structure/undo/MolUndoHandler.h"
#include "exchange/filters/StructureTransfer.h"

namespace qor::molecule {
class TEdMolecule;
class TMolecule;
} // namespace qor::molecule

namespace qor::editor {

class TAtomHighlight;
class TBackgroundWork;

/// Set whenever a structure was edited: the crossings of bonds are to be found again.
inline bool CrossingsDue = false;
/// The placing mode gives what it places the styles of its target. Clear while a paste hands its structure over.
inline bool RestyleTemplates = true;

/// The tag, and its value, by which the template window marks the atom or bond that was clicked.
inline constexpr int AttachmentTag = 2;
inline constexpr int AttachmentTagValue = 222;

enum class TModeSwitch
{
    Alternate = 0,
    Drawing = 1,
    Select = 2,
    Rotate3D = 3,
    /// These two place the selected structures, held at the anchor.
    PlaceStructure = 4,
    PlaceTemplate = 5,
    AtomProperties = 10
};

enum class TSaveSelection
{
    PutAside = 1,
    BringBack = 2
};

enum class TPartKind
{
    Atoms = 1,
    Bonds = 2,
    Both = 3
};

enum class TCombineStatus
{
    Success,
    NothingToTake,
    PartlySelected
};

/// Which styles an inserted structure gives up for the current ones.
enum class TInsertStyles
{
    Current = 0,
    CurrentAtomStyle = 1,
    Own = 2
};

/// Which structure `CurrentMolecule` takes, and how it converts it.
struct TMoleculeRequest
{
    /// A part of a structure will do.
    bool SelectedPart = false;
    /// Several structures are taken together.
    bool Combine = false;
    bool ShowMessages = true;
    /// Untypical valences and query features pass.
    bool Lenient = false;
    bool LabelsAsGroups = false;
    bool KeepAbbreviations = false;
};

struct TChosenTautomer
{
    /// Null when the library's answer could not be read.
    std::shared_ptr<const molecule::TMolecule> Molecule;
    int Index = 0;
};

/// The local handler of structure mode, without the choice of tools: it feeds the current mode, and keeps the
/// selection, the marks and the background work. Changed areas are bounds that start as `graphics::EmptyBounds`.
class TMolLocalHandler : public document::TLocalHandler, public exchange::TStructureReceiver
{
public:
    static constexpr int NoCursorOverride = -1;
    static constexpr int WaitCursor = 2001;

    explicit TMolLocalHandler(TGrBaseHandler& editHandler, int commandId = 0, std::string statusText = {});
    ~TMolLocalHandler() override;

    /// May be null.
    std::unique_ptr<TModeHandler> Mode;
    int CurrentCommand = 0;
    /// A mode sets it during a mouse event to be replaced afterwards.
    bool SwitchRequest = false;
    /// The mode is being changed without the user: it opens no dialog when it starts.
    bool QuietSwitch = false;
    TRect SavedBand;
    std::unique_ptr<TSmallHandler> RunningCommand;
    /// The chosen atom button (an element index or the command of an atom-properties button), or a colour for the
    /// colour commands.
    std::intptr_t CommandArgument = 0;
    /// Left by `MolCommand::CollectTautomers` until the next tautomer check.
    std::optional<TChosenTautomer> ChosenTautomer;
    /// Kept here for the dictionary command.
    std::unique_ptr<core::TBaseObject> DictionaryBinding;

    /// The atom or bond that is highlighted under the mouse.
    TEdObject* HotObject = nullptr;
    /// Where the structure that is about to be placed is held.
    TEdAtom* AnchorAtom = nullptr;
    TEdBond* AnchorObject = nullptr;
    bool Pasted = false;
    bool OverSelection = false;
    /// The handle marks and the highlight are neither drawn nor erased.
    bool SuppressMarks = false;
    bool ShowAtomMarks = true;
    int CursorOverride = NoCursorOverride;
    /// Null while the band is a rectangle.
    std::unique_ptr<document::TLasso> Lasso;
    document::TGraphObjSelector GraphicSelector;
    TMolUndoHandler UndoHandler{*this};

    // What the next idle calls have to do.
    bool StatusRefreshDue = false;
    bool RingRecomputeDue = false;
    bool NewRingBondsPossible = false;
    bool LostRingBondsPossible = false;
    /// What the background work has changed and not yet repainted.
    TRect ChangedRect = graphics::EmptyBounds;

    TPicture& Picture() const { return *EditHandler().Picture; }
    /// Those of the current picture; none when there is no picture.
    std::vector<TEdMol*> Structures() const;
    bool IsActiveHandler() const { return EditHandler().ActiveHandler() == this; }
    /// Sets the three flags of the ring work.
    void RequestRingRecompute() override;
    /// Tells the interface of a new selection, and has it update its commands.
    void NotifyInterface();

    virtual void RestoreTemporaryMode() {}
    virtual void SwitchMode(TModeSwitch /*kind*/) {}

    // Events

    void MouseMove(TPoint point, int keys) override;
    void LeftButtonDown(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void DoubleClick(TPoint point, int keys) override;
    void RightButtonDown(TPoint point, int keys) override;
    void ExtraMouseEvent(TPoint point, int keys) override;
    void MouseLeave() override;
    void KeyDown(int key, std::uint32_t keyData) override;
    void KeyUp(int key, std::uint32_t keyData) override;
    void DrawFeedback(TGraphPort& port) override;
    void EraseFeedback(TGraphPort& port) override;
    void IdleUpdate() override;
    bool HasPendingIdleWork() override;
    int CurrentCommandId() override { return CurrentCommand; }

    void BeginWaitCursor();
    void ShowArrowCursor();
    void EndWaitCursor();

    // What the editor asks of every local handler

    bool GetSelectionBounds(TRect& bounds) override;
    bool IsSelectionEmpty() override;
    void CopySelection(TPicture& target) override;
    bool PasteFrom(TPicture& source) override;
    void SelectNone() override;
    void SelectRange(int first, int count) override;
    void DeleteSelected() override;
    void EnterSelectMode() override;
    void HandOverSelection(TObjectList& objects) override;
    void TakeOverSelection(const TObjectList& objects) override;
    bool IsSelectionlessMode() const;

    // Hit tests

    /// For the kind of parts that the mode works on.
    THit HitTest(TPoint point) const;
    THit HitTestBySelection(TPoint point, bool selected) const;
    /// The topmost drawing object; null while those cannot be selected.
    TGraphObject* HitTestGraphics(TPoint point) const;
    bool IsOverSelection(TPoint point) const;

    // The hot object. What is selected never becomes hot.

    /// Draws nothing.
    void ChooseHotObject(TEdAtom* atom, TEdBond* bond = nullptr);
    void SetHotObject(TEdAtom* atom, TEdBond* bond = nullptr);
    void TrackHotObjectAtPoint();
    void PickHotObjectAtPoint();
    void ClearHotObject();
    /// Does not erase the highlight.
    void ForgetHotObject();
    void DrawHotObject();
    void EraseHotObject();
    /// These two go through the mode.
    void UpdateHotObject(bool track);
    void DropModeHotObject(bool erase);

    // Marks

    void DrawMarks() override;
    void EraseMarks() override;
    void BeforePaint() override;
    void AfterPaint() override;
    /// The marks and the feedback.
    void HideMarks();
    void ShowMarks();
    /// In XOR: a second call erases.
    void DrawSelectionMarks();
    /// Brings the marks of the parts whose state has changed since `ClearChangeBits` up to date.
    void RedrawChangedMarks();
    void ClearChangeBits();
    /// Fills the marks of the connected piece of the selection that lies under the point. Answers what is there.
    THit SelectFragmentMarks(TPoint point);

    // The selection. None of these draws.

    /// Some atom is selected or put aside.
    bool HasSelection() const;
    int CountSelected(TPartKind kind) const;
    int CountSelectedAtoms() const { return CountSelected(TPartKind::Atoms); }
    /// Of the element, or of any for null.
    TEdAtom* FirstSelectedAtom(const chemobjects::TElement* element = nullptr) const;
    TEdBond* FirstSelectedBondOfPicture() const;
    TEdBond* TypicalSelectedBond() const;
    /// The next atom whose label can be expanded; the first for null.
    TEdAtom* NextShorthandAtom(const TEdAtom* after, bool selectedOnly) const;
    void SelectObjects(int first, int count);
    /// Clearing the selected bit also clears the marked bit and the selected drawing objects.
    void ClearStateBits(std::uint8_t bits);
    /// Clears the selected bit and the bit that says that it has changed.
    void ClearSelection();
    void SaveSelection(TSaveSelection mode);
    /// Selects what lies in the lasso or, without one, in the normalised rectangle.
    void SelectInRect(const TRect& band);

    // Moving the selection

    void MoveSelectionBy(float dx, float dy);
    /// Moves it back over the left and top edges of the page; true when it did.
    bool KeepSelectionOnPage(TRect& changed);
    /// Radians, counter-clockwise on the screen.
    void RotateSelection(float angle, TRPoint centre);
    void ScaleSelection(const graphics::TRMapping& mapping);
    void ScaleSelectedAtomPositions(const graphics::TRMapping& mapping);
    /// About the bond by `angleY`; without one, about the vertical axis by `angleY` and then the horizontal one.
    void RotateSelection3D(const graphics::TRPoint3D& centre, const TEdBond* axis, float angleX, float angleY);
    graphics::TRBox3D SelectionCentre3D() const;
    void FlipSelection(int command, TEdBond* bond, bool snap);
    void SetSelectionVisible(bool visible);
    void RecordDragOutline(const TPicture& picture, TGraphPort& port);

    // Refreshing

    void RelayoutSelection();
    void RelayoutSelectedStructures();
    void RelayoutSelectedLabels();
    void RelayoutAllLabels(TRect& changed);
    void BeforeLabelMove();
    void AfterLabelMove();
    void RefreshAromaticRings();
    void InvalidateCrossingsOfChanged(TRect& changed);
    void RefreshAllCrossings();
    static void SetCrossingLevels(const TObjectList& objects, bool onTop);
    /// Sets `bounds`. Changed parts that are included lose their changed bit.
    void ChangedBounds(TRect& bounds, bool includeSelected, bool includeChanged);
    /// Not set when nothing is selected.
    TRect SelectionBounds() const;

    // Drawing, merging and deleting. The caller records the undo step.

    /// A click of a drawing tool on the atom; null when it added no bond. Structures that it joins are noted in `undo`.
    TEdBond* AddBondAtAtom(TEdAtom& atom, TRect& changed, chemobjects::TUndoNotes undo = {});
    /// Where a new bond at the atom ends.
    std::optional<graphics::TRPoint3D> FreeBondDirection(const TEdAtom& atom, bool straight) const;
    TEdAtom* FindMergeTarget(TPoint point, const TEdMol& structure, const TPicture& picture, bool box) const;
    void FindMergeTargets(TPicture& dragged, const TPicture& checked, TEdAtom* atom, bool box);
    void SnapToMergeTargets(bool box);
    static void ClearMergeTargets(const TPicture& picture);
    void MergeDroppedAtoms(TRect& changed);
    /// Sets `changed`.
    void DeleteSelectedParts(TRect& changed, bool removeLoneAtoms);
    /// Frees the object.
    void RemoveGraphicObject(TGraphObject& object);
    bool RemoveHydrogens(bool selectedOnly, TRect& changed);

    // The structure that a command works on. Copies are made for the current picture and not added to it.

    int StructureCount() const;
    /// The first at or after `index`, which moves past it.
    TEdMol* NextStructure(int& index, bool selectedOnly) const;
    TEdMol* SingleStructure() const;
    std::unique_ptr<TEdMol> CurrentStructureCopy() const;
    std::unique_ptr<TEdMol> CombinedSelection(bool partsAllowed, TCombineStatus* status = nullptr) const;
    /// Takes the selection of the active handler, if that is another. False when it holds only drawing objects.
    bool TakeOtherSelection();
    std::unique_ptr<molecule::TEdMolecule> CurrentMolecule(const TMoleculeRequest& request = {});
    /// For null: of the selection, or of the whole picture when nothing is selected.
    chemobjects::TGrossFormula ComputeFormula(const TEdMol* structure = nullptr) const;

    // Putting things on the page

    /// These three replace the contents of the page or, if the user is asked and says so, start placing.
    bool InsertMolecule(const molecule::TMolecule& source, bool ask);
    bool InsertEdMolecule(const molecule::TEdMolecule& source, bool ask);
    bool InsertStructureObject(const TEdMol& source, bool ask, TInsertStyles styles);
    /// On a new page unless the current one is empty. False for a null filter.
    bool ImportStructureFile(exchange::TStructureReader* filter, const std::string& fileName);
    void PlaceImportedStructure(TEdMol& structure, bool restyle) override;
    void PlaceStructureOnPage(TEdMol& structure);
    /// Frees `old` unless it answers null.
    TEdMol* ReplaceStructure(TEdMol& old, const molecule::TMolecule& source);
    /// A text box to the right of the rectangle, as an undo step.
    void AddResultText(std::span<const std::string> lines, const TRect& beside);

protected:
    /// Null while the handler is not active, and in an editor without a window.
    std::unique_ptr<TAtomHighlight> m_highlight;

    /// Frees the mode, the running command and the interface, which may use a subclass while they go.
    void FreeTools();

private:
    bool PassPoint(TPoint point, int keys);
    bool MayWorkWhileIdle() const;
    bool OwnsMarks() const;
    bool ShowsHandle(std::uint8_t state) const;
    void AroundFeedback(const std::function<void()>& draw);
    void EraseAtomHighlight();
    void ChangeSelection(const std::function<void()>& change);
    void Select(TGraphObject& object);
    void ForgetPart(const TEdObject& part);
    void MergeInto(TEdAtom& target, TEdAtom& dropped, TRect& changed);
    void DropDuplicateBonds(std::span<TEdAtom* const> atoms, TRect& changed);
    void StartPlacing(bool restyle);
    bool InsertStructureAs(std::unique_ptr<TEdMol> structure, bool ask);
    void ReplaceContents(std::unique_ptr<TEdMol> structure);
    void AddForPlacing(std::unique_ptr<TEdMol> structure, bool restyle);

    std::unique_ptr<TBackgroundWork> m_backgroundWork;
};

/// Gives a flag a value for the length of a scope.
class TFlagScope
{
public:
    explicit TFlagScope(bool& flag, bool value = true) : m_flag(flag), m_previous(std::exchange(flag, value)) {}
    TFlagScope(const TFlagScope&) = delete;
    TFlagScope& operator=(const TFlagScope&) = delete;
    ~TFlagScope() { m_flag = m_previous; }

private:
    bool& m_flag;
    bool m_previous;
};

/// Shows the busy cursor for the length of a scope.
class TWaitCursorScope
{
public:
    explicit TWaitCursorScope(TMolLocalHandler& handler) : m_handler(handler) { handler.BeginWaitCursor(); }
    TWaitCursorScope(const TWaitCursorScope&) = delete;
    TWaitCursorScope& operator=(const TWaitCursorScope&) = delete;
    ~TWaitCursorScope() { m_handler.EndWaitCursor(); }

private:
    TMolLocalHandler& m_handler;
};

} // namespace qor::editor
