#pragma once

#include "editor/structure/ManualNumOptions.h"
#include "editor/structure/ToolTable.h"
#include "editor/structure/modes/ToolHandler.h"

namespace qor::editor {

/// Base of the tools that change one atom with each click. Only atoms that the tool accepts are highlighted.
class TAtomClickHandler : public TToolHandler
{
public:
    void MouseMove(TPoint /*point*/, int /*keys*/) override { Owner.SetHotObject(AtomAt(CurrentPoint)); }
    void PickHotObject() override { Owner.ChooseHotObject(AtomAt(CurrentPoint)); }
    void TrackHotObject() override { Owner.SetHotObject(AtomAt(CurrentPoint)); }

protected:
    explicit TAtomClickHandler(TMolLocalHandler& owner);

    /// The base accepts the atoms of elements, and no label texts or bend points.
    virtual TEdAtom* AtomAt(TPoint point) const;
};

/// Steps an atom's charge, or a metal's oxidation state. With Shift the valence is not checked.
class TSetChargeHandler final : public TAtomClickHandler
{
public:
    TSetChargeHandler(TMolLocalHandler& owner, int command);

    void LeftButtonDown(TPoint point, int keys) override;

private:
    void StepOxidationState(TEdAtom& atom) const;
    void StepCharge(TEdAtom& atom) const;

    bool m_up;
};

/// Makes an atom a radical or a radical ion.
class TPointRadicalHandler final : public TAtomClickHandler
{
public:
    TPointRadicalHandler(TMolLocalHandler& owner, int command) : TAtomClickHandler(owner), m_command(command) {}

    void LeftButtonDown(TPoint point, int keys) override;

private:
    void StepRadical(TEdAtom& atom) const;

    int m_command;
};

/// Labels an atom R, or R1 to R9.
class TRadLabelHandler final : public TAtomClickHandler
{
public:
    TRadLabelHandler(TMolLocalHandler& owner, int command);

    void LeftButtonDown(TPoint point, int keys) override;

private:
    TEdAtom* AtomAt(TPoint point) const override { return Owner.HitTest(point).Atom; }

    std::string m_label = "R";
};

/// Opens the properties of an atom.
class TAtomPropsHandler final : public TAtomClickHandler
{
public:
    TAtomPropsHandler(TMolLocalHandler& owner, const TModeRequest& request);

    void LeftButtonUp(TPoint point, int keys) override;

private:
    TEdAtom* AtomAt(TPoint point) const override;
};

/// Gives atoms of one element the properties that are kept on a button.
class TAtomPropsBtnHandler final : public TAtomClickHandler
{
public:
    TAtomPropsBtnHandler(TMolLocalHandler& owner, int command) : TAtomClickHandler(owner), m_command(command) {}

    void LeftButtonUp(TPoint point, int keys) override;
    void DoubleClick(TPoint /*point*/, int /*keys*/) override { Owner.SwitchRequest = true; }

private:
    TEdAtom* AtomAt(TPoint point) const override;
    const TEdAtom* TemplateAtom() const;

    int m_command;
};

/// Gives each atom that is clicked the next number.
class TManualNumHandler final : public TAtomClickHandler
{
public:
    explicit TManualNumHandler(TMolLocalHandler& owner);

    void LeftButtonUp(TPoint point, int keys) override;
    void RightButtonDown(TPoint point, int keys) override;
    TManualNumOptions* NumberingOptions() override { return &m_options; }

private:
    TEdAtom* AtomAt(TPoint point) const override;
    bool EditOptions();

    TManualNumOptions m_options;
};

/// Asks for the label text of an atom, or of a new one where there is none.
class TEditLabelHandler final : public TAtomClickHandler
{
public:
    explicit TEditLabelHandler(TMolLocalHandler& owner) : TAtomClickHandler(owner) {}

    void LeftButtonUp(TPoint point, int keys) override;

private:
    TEdAtom* AtomAt(TPoint point) const override { return Owner.HitTest(point).Atom; }
    TEdAtom& AddAtom(TPoint point);
    void SetLabel(TEdAtom& atom, const std::string& text, bool expand);
};

} // namespace qor::editor
