#pragma once

#include "editor/structure/StructureTypes.h"

namespace qor::editor {

class TModeHandler;
class TMolLocalHandler;

/// An atom comes with its bonds to selected atoms, and a bond with its atoms.
void SelectAtomOrBond(const THit& hit);
/// An atom goes with all its bonds, and a bond with its atoms.
void DeselectAtomOrBond(const THit& hit);

/// Decides what a click or the start of a drag selects in a pick mode. It looks at the mode's band anchor.
class TClicker : public core::TBaseObject
{
public:
    /// When an atom or bond stands for its whole structure.
    enum class TWholeStructure
    {
        Never,
        OnDrag,
        OnClick
    };

    explicit TClicker(TModeHandler& mode, TWholeStructure whole = TWholeStructure::Never);

    /// The last click hit something and left it selected, for the tool to work on.
    bool Picked = false;

    /// After a click: changes the selection and lets the mode apply its pick.
    virtual void ButtonUp();
    /// Selects what a drag starts on. False when that is nothing, or is selected already.
    virtual bool PressSelect();

protected:
    /// A part of a structure, a drawing object, or neither.
    struct TTarget
    {
        THit Part;
        TGraphObject* Object = nullptr;

        explicit operator bool() const { return Part || Object; }
    };

    TModeHandler& m_mode;
    TMolLocalHandler& m_owner;

    virtual void ClickEmpty();
    /// False when nothing was hit.
    virtual bool ClickObject();
    /// What a plain click on something unselected does.
    virtual void SelectClicked(const TTarget& target);

private:
    TTarget TargetAtPress() const;
    bool IsSelected(const TTarget& target) const;
    void Add(const TTarget& target);
    void SelectOnly(const TTarget& target, bool wholeStructure);

    TWholeStructure m_whole;
};

/// Selects exactly what is clicked: a bond without its atoms.
class TDeleteClicker final : public TClicker
{
public:
    explicit TDeleteClicker(TModeHandler& mode) : TClicker(mode) {}

private:
    void SelectClicked(const TTarget& target) override;
};

/// Selects the whole structure that is clicked.
class TFlipClicker final : public TClicker
{
public:
    /// With `bondOnly`, a bond at the edge of the selection joins the selection instead.
    explicit TFlipClicker(TModeHandler& mode, bool bondOnly = false);

    bool BondPickedAlone = false;

private:
    void SelectClicked(const TTarget& target) override;
    bool PickBondAlone(TEdBond& bond);

    bool m_bondOnly;
};

} // namespace qor::editor
