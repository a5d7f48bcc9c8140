#pragma once

#include "chemobjects/editing/Selection.h"
#include "editor/structure/ManualNumOptions.h"
#include "editor/structure/StructureTypes.h"
#include "editor/undo/ActionList.h"

// The undo records of structure mode. Each constructor keeps the present state, or throws `EFail`. A record whose
// indexes no longer fit the picture leaves alone what it cannot find.
namespace qor::editor {

class TMolLocalHandler;

class TBaseMolActionInfo : public TBaseActionInfo
{
public:
    /// The edit handler must have an undo list.
    TBaseMolActionInfo(TMolLocalHandler& handler, int action);

    TMolLocalHandler& Handler;
    /// The mode that undoing goes back to.
    const int ModeCommand;
    const int Action;

    bool RestoreView() override;

protected:
    /// As a changed area: the whole canvas.
    static constexpr TRect Everything{0, 0, INT32_MAX, INT32_MAX};

    /// Puts the kept state back and widens `changed`.
    virtual void Apply(TRect& /*changed*/) {}

    TPicture& Picture() const;
    /// Adds a copy to the snapshot.
    void Keep(const TGraphObject* object);
    /// Puts a copy of an object of the snapshot into the picture.
    TGraphObject* InsertKept(int keptIndex, int index, TRect& changed) const;
    void RemoveObject(int index, TRect& changed) const;
    std::vector<int> SelectedGraphics() const;
    void SelectGraphics(const std::vector<int>& indexes) const;
    /// Runs a change of the picture with the marks hidden, and repaints the area that it reports.
    void Restore(const std::function<void(TRect&)>& change);
};

/// All structures.
class TStoreAllInfo final : public TBaseMolActionInfo
{
public:
    TStoreAllInfo(TMolLocalHandler& handler, int action);
    std::unique_ptr<TBaseActionInfo> Perform() override;

private:
    void Apply(TRect& changed) override;

    std::vector<int> m_indexes;
};

/// All objects.
class TTotalStoreInfo final : public TBaseMolActionInfo
{
public:
    TTotalStoreInfo(TMolLocalHandler& handler, int action);
    std::unique_ptr<TBaseActionInfo> Perform() override;

private:
    void Apply(TRect& changed) override;

    std::vector<int> m_selectedGraphics;
};

class TNewAloneObjectInfo final : public TBaseMolActionInfo
{
public:
    TNewAloneObjectInfo(TMolLocalHandler& handler, int action, int index);
    std::unique_ptr<TBaseActionInfo> Perform() override;

private:
    void Apply(TRect& changed) override;

    int m_index;
};

class TDeleteAloneObjectInfo final : public TBaseMolActionInfo
{
public:
    TDeleteAloneObjectInfo(TMolLocalHandler& handler, int action, int index);
    std::unique_ptr<TBaseActionInfo> Perform() override;

private:
    void Apply(TRect& changed) override;

    int m_index;
};

/// The structures with selected parts.
class TStorePSInfo : public TBaseMolActionInfo
{
public:
    TStorePSInfo(TMolLocalHandler& handler, int action);
    TStorePSInfo(TMolLocalHandler& handler, int action, std::vector<int> indexes);
    std::unique_ptr<TBaseActionInfo> Perform() override;

protected:
    void Apply(TRect& changed) override;

    std::vector<int> m_indexes;
};

/// Those and the selected drawing objects.
class TStorePSWithGraphInfo final : public TStorePSInfo
{
public:
    TStorePSWithGraphInfo(TMolLocalHandler& handler, int action);
    TStorePSWithGraphInfo(TMolLocalHandler& handler, int action, std::vector<int> indexes);
    std::unique_ptr<TBaseActionInfo> Perform() override;

private:
    void Apply(TRect& changed) override;

    std::vector<int> m_selectedGraphics = SelectedGraphics();
};

/// Where an atom or bond is: it outlasts the replacement of its structure by a copy.
struct TPartPlace
{
    int Structure = -1;
    int Index = -1;

    static TPartPlace Of(const TEdObject& part, const TPicture& picture);
    TEdAtom* AtomIn(const TPicture& picture) const;
    TEdBond* BondIn(const TPicture& picture) const;
};

class TStoreAtomInfo : public TBaseMolActionInfo
{
public:
    TStoreAtomInfo(TMolLocalHandler& handler, int action, const TEdAtom& atom);
    std::unique_ptr<TBaseActionInfo> Perform() override;

protected:
    void Apply(TRect& changed) override;

    TPartPlace m_place;
    TEdAtom* m_kept;
};

class TStoreAtomInManualNumInfo final : public TStoreAtomInfo
{
public:
    /// With `step`, applying leaves the options at the number after the kept one.
    TStoreAtomInManualNumInfo(TMolLocalHandler& handler, int action, const TEdAtom& atom, TManualNumOptions options,
                              bool step = false);
    std::unique_ptr<TBaseActionInfo> Perform() override;

private:
    void Apply(TRect& changed) override;

    TManualNumOptions m_options;
    bool m_step;
};

/// A bond and its two atoms.
class TStoreBondInfo final : public TBaseMolActionInfo
{
public:
    TStoreBondInfo(TMolLocalHandler& handler, int action, const TEdBond& bond);
    std::unique_ptr<TBaseActionInfo> Perform() override;

private:
    void Apply(TRect& changed) override;

    TPartPlace m_place;
    int m_firstAtom;
    TEdBond* m_kept = nullptr;
};

/// What is selected, and where it is.
class TSimpleMoveInfo final : public TBaseMolActionInfo
{
public:
    TSimpleMoveInfo(TMolLocalHandler& handler, int action);
    /// The same selection, where it is now.
    TSimpleMoveInfo(const TSimpleMoveInfo& source, TMolLocalHandler& handler);
    std::unique_ptr<TBaseActionInfo> Perform() override;

private:
    void Apply(TRect& changed) override;
    std::optional<TRPoint> ReferencePosition() const;
    void KeepPosition();

    chemobjects::TTotalSelectionColl m_selection;
    std::vector<int> m_selectedGraphics;
    /// Without an atom, the first selected drawing object tells the position.
    TPartPlace m_atom;
    TRPoint m_position;
};

/// Structures that were changed, added and removed, in the order in which it happened.
class TMolsCollectInfo final : public TBaseMolActionInfo
{
public:
    enum class TNoteKind
    {
        Changed = 1,
        Added,
        Removed
    };

    using TBaseMolActionInfo::TBaseMolActionInfo;

    bool IsEmpty() const { return m_notes.empty(); }
    /// An index without an object is ignored.
    void Note(TNoteKind kind, int index);
    /// Does the restoring too, since each step of the inverse has to see the picture as the step before left it.
    std::unique_ptr<TBaseActionInfo> Perform() override;

private:
    struct TNote
    {
        TNoteKind Kind;
        int Index;
    };

    void Revert(TMolsCollectInfo& inverse, TRect& changed) const;

    std::vector<TNote> m_notes;
};

} // namespace qor::editor
