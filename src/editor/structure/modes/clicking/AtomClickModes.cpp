#include "editor/structure/modes/clicking/AtomClickModes.h"

#include "chemobjects/model/Plane.h"
#include "chemobjects/styles/Preferences.h"
#include "editor/structure/StructureHooks.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Messages.h"

namespace qor::editor {

using namespace chemobjects;

namespace {

void ClearChargeAndRadical(TEdAtom& atom)
{
    atom.Charge = 0;
    atom.SetRadical(TRadicalKind::None);
}

void ToggleRadicalIon(TEdAtom& atom, int charge)
{
    if (atom.Radical == TRadicalKind::Doublet && atom.Charge == charge)
        return ClearChargeAndRadical(atom);
    atom.Charge = charge;
    atom.SetRadical(TRadicalKind::Doublet);
}

void ApplyProperties(const TEdAtom& source, TEdAtom& atom)
{
    CopyAtomProperties(source, atom);
    if (!atom.IsLabelVisible())
        atom.LabelMode = atom.Isotope != NoIsotope || atom.ValenceExplicit ? TLabelMode::Shown : TLabelMode::Automatic;
}

} // namespace

TAtomClickHandler::TAtomClickHandler(TMolLocalHandler& owner) : TToolHandler(owner)
{
    HitKind = THitKind::Atoms;
}

TEdAtom* TAtomClickHandler::AtomAt(TPoint point) const
{
    return PictureHitTestRealAtom(Picture(), point);
}

// Charges

TSetChargeHandler::TSetChargeHandler(TMolLocalHandler& owner, int command)
    : TAtomClickHandler(owner), m_up(command == MolCommand::IncrementCharge)
{}

void TSetChargeHandler::LeftButtonDown(TPoint point, int /*keys*/)
{
    TEdAtom* atom = AtomAt(point);
    if (!atom)
        return;
    RecordAtomChange(*atom, m_up ? MolAction::IncrementCharge : MolAction::DecrementCharge);
    ChangeAtom(*atom, [&] {
        atom->SetRadical(TRadicalKind::None);
        if (UsesValenceStates(*atom->Element))
            StepOxidationState(*atom);
        else
            StepCharge(*atom);
    });
}

void TSetChargeHandler::StepOxidationState(TEdAtom& atom) const
{
    if (m_up)
        StepValenceUp(atom);
    else
        StepValenceDown(atom);
    if (!ShiftHeld() && !atom.ValenceOk)
        atom.ValenceExplicit = false;
}

void TSetChargeHandler::StepCharge(TEdAtom& atom) const
{
    constexpr int ChargeLimit = 5;
    atom.SetCharge((atom.Charge + (m_up ? 1 : -1)) % ChargeLimit);
    const int charge = ShiftHeld() || atom.ValenceOk ? atom.Charge : 0;

    // A charge that the bonds call for anyway goes on following them.
    atom.ChargeExplicit = false;
    atom.Refresh();
    if (atom.Charge != charge)
        atom.SetCharge(charge);
}

// Radicals

void TPointRadicalHandler::LeftButtonDown(TPoint point, int /*keys*/)
{
    TEdAtom* atom = AtomAt(point);
    if (!atom)
        return;
    RecordAtomChange(*atom, MolAction::ChangeAtom);
    ChangeAtom(*atom, [&] {
        if (m_command == MolCommand::Radical)
            StepRadical(*atom);
        else
            ToggleRadicalIon(*atom, m_command == MolCommand::RadicalCation ? 1 : -1);
    });
}

void TPointRadicalHandler::StepRadical(TEdAtom& atom) const
{
    if (atom.Charge != 0)
        ClearChargeAndRadical(atom);
    atom.Charge = 0;
    atom.SetRadical(atom.Radical == TRadicalKind::Triplet
                        ? TRadicalKind::None
                        : static_cast<TRadicalKind>(static_cast<int>(atom.Radical) + 1));
    if (!ShiftHeld() && !atom.ValenceOk)
        atom.SetRadical(TRadicalKind::None);
}

// R groups

TRadLabelHandler::TRadLabelHandler(TMolLocalHandler& owner, int command) : TAtomClickHandler(owner)
{
    if (const int number = command - MolCommand::RGroupLabels.First)
        m_label += std::to_string(number);
}

void TRadLabelHandler::LeftButtonDown(TPoint point, int /*keys*/)
{
    if (TEdAtom* atom = AtomAt(point)) {
        RecordAtomChange(*atom, MolAction::ChangeAtom);
        ChangeAtom(*atom, [&] { atom->SetLabelText(m_label); });
    }
}

// Properties

TAtomPropsHandler::TAtomPropsHandler(TMolLocalHandler& owner, const TModeRequest& request) : TAtomClickHandler(owner)
{
    const gui::HWND canvas = EditHandler().WindowHandle();
    if (!request.Point || !canvas)
        return;
    // The click arrives once this mode is the current one.
    const TPoint pixel = EditHandler().ToDevice(*request.Point);
    for (const unsigned message : {gui::WM_LBUTTONDOWN, gui::WM_LBUTTONUP})
        gui::PostMessage(canvas, message, 0, gui::MAKELPARAM(pixel.X, pixel.Y));
}

TEdAtom* TAtomPropsHandler::AtomAt(TPoint point) const
{
    return PictureHitTestNonLabelAtom(Picture(), point);
}

void TAtomPropsHandler::LeftButtonUp(TPoint point, int /*keys*/)
{
    TEdAtom* atom = AtomAt(point);
    const auto& dialog = StructureHooks().EditAtomProperties;
    if (!atom || !dialog)
        return;
    Owner.ClearHotObject();

    // The copy keeps its bonds, on which its valence and charge depend.
    TPicture scratch;
    TEdAtom& copy = *scratch.AddObject(TEdMol::CreateCopy(atom->Structure(), &scratch))->AtomAt(atom->Index());
    const TAtomPropsResult result = dialog(copy);
    if (result == TAtomPropsResult::Ok) {
        RecordAtomChange(*atom, MolAction::ChangeAtom);
        ChangeAtom(*atom, [&] { ApplyProperties(copy, *atom); });
    } else if (result == TAtomPropsResult::Mode) {
        Owner.SwitchRequest = Owner.SendInterfaceCommand(micAtomPropertiesFromAtom, &copy);
    }
}

/// The button owns it, and may get another at any time.
const TEdAtom* TAtomPropsBtnHandler::TemplateAtom() const
{
    TEdAtom* atom = nullptr;
    Owner.SendInterfaceCommand(micAtomPropertiesAtom, m_command, &atom);
    return atom;
}

TEdAtom* TAtomPropsBtnHandler::AtomAt(TPoint point) const
{
    TEdAtom* atom = TAtomClickHandler::AtomAt(point);
    const TEdAtom* model = atom ? TemplateAtom() : nullptr;
    return model && model->Element == atom->Element ? atom : nullptr;
}

void TAtomPropsBtnHandler::LeftButtonUp(TPoint point, int /*keys*/)
{
    if (TEdAtom* atom = AtomAt(point)) {
        RecordAtomChange(*atom, MolAction::ChangeAtom);
        ChangeAtom(*atom, [&] { ApplyProperties(*TemplateAtom(), *atom); });
    }
}

// Numbers

TManualNumHandler::TManualNumHandler(TMolLocalHandler& owner) : TAtomClickHandler(owner)
{
    if (!owner.QuietSwitch)
        EditOptions();
}

bool TManualNumHandler::EditOptions()
{
    const auto& dialog = StructureHooks().EditManualNumbering;
    Owner.ClearHotObject();
    return dialog && dialog(m_options);
}

TEdAtom* TManualNumHandler::AtomAt(TPoint point) const
{
    return PictureHitTestNonLabelAtom(Picture(), point);
}

void TManualNumHandler::LeftButtonUp(TPoint point, int /*keys*/)
{
    TEdAtom* atom = AtomAt(point);
    if (!atom)
        return;
    Undo().RecordAtomNumbering(*atom, m_options);
    ChangeAtom(*atom, [&] {
        atom->SetNumberText(m_options.Text());
        SetAtomColor(*atom, MolPref.NumberingColor, PartBit(TLabelPart::Numbering));
    });
    m_options.Step();
}

void TManualNumHandler::RightButtonDown(TPoint /*point*/, int /*keys*/)
{
    Owner.SwitchRequest = !EditOptions();
}

// Label texts

void TEditLabelHandler::LeftButtonUp(TPoint point, int /*keys*/)
{
    const auto& dialog = StructureHooks().EditLabel;
    if (!dialog)
        return;
    Owner.ClearHotObject();
    TEdAtom* atom = AtomAt(point);
    const std::string before = atom ? atom->LabelText : std::string();
    std::string text = before;
    const TEditLabelResult result = dialog(text, atom && atom->BondCounts().OrderSum == 1);
    const bool expand = result == TEditLabelResult::Expand;
    if (result == TEditLabelResult::Cancel || (text == before && (!expand || text.empty())))
        return;

    if (!atom) {
        atom = &AddAtom(point);
    } else if (expand || AromaticRingOf(*atom)) {
        Undo().NoteObjectChanged(atom->Structure(), MolAction::ExpandShorthand);
        Undo().CommitCollect();
    } else {
        Undo().RecordAtom(*atom, MolAction::EditLabel);
    }
    SetLabel(*atom, text, expand);
}

TEdAtom& TEditLabelHandler::AddAtom(TPoint point)
{
    const TRPoint at = graphics::PointToRealPoint(point);
    TEdAtom& atom = *CreateEdAtom(Picture(), *CurrentElement, nullptr, 1, at.X, at.Y);
    Undo().NoteObjectAdded(atom.Structure(), MolAction::EditLabel);
    Undo().CommitCollect();
    return atom;
}

void TEditLabelHandler::SetLabel(TEdAtom& atom, const std::string& text, bool expand)
{
    ChangeAtom(atom, [&] {
        atom.SetLabelText(text);
        atom.ParseLabel();
        TRect grown = graphics::EmptyBounds;
        if (expand && atom.ExpandLabel(false, &grown))
            FinishEdit(grown);
    });
    StructuresChanged();
}

} // namespace qor::editor
