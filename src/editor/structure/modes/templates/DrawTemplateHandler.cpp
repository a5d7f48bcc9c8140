#include "editor/structure/modes/templates/DrawTemplateHandler.h"

#include "chemobjects/editing/Selection.h"
#include "chemobjects/model/Monomer.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Preferences.h"
#include "graphics/geometry/Angles.h"
#include "graphics/strings/NumberText.h"
#include "platform/gui/Keyboard.h"

#include <climits>

namespace qor::editor {

using namespace chemobjects;
using namespace graphics;

namespace {

float TypicalLength(const TEdMol& structure)
{
    const TEdBond* bond = structure.TypicalBond();
    return bond && bond->Length2D() >= 1 ? bond->Length2D() : DefaultBondLength();
}

/// Numbers the selected atoms that stay, on from the highest number on the page.
void ContinueNumbering(const TPicture& page)
{
    int highest = 0;
    for (const TEdMol* structure : StructuresOf(page))
        for (const auto& atom : structure->Atoms())
            if (int number = 0; !atom->IsSelected() && PCharToIntChecked(atom->NumberText.c_str(), number))
                highest = std::max(highest, number);
    for (TEdAtom* atom : SelectedAtoms(page))
        if (!atom->MergeTarget && highest < INT_MAX)
            atom->SetNumberText(std::to_string(++highest));
}

} // namespace

// Starting and ending

TPicture& TDrawTemplateHandler::PrepareSelection(TMolLocalHandler& owner)
{
    if (!owner.AnchorAtom && !owner.AnchorObject)
        throw core::EFail("There is no structure to place");
    owner.EditHandler().EndTracking();
    owner.ClearHotObject();
    if (RestyleTemplates)
        RescaleToStandardLength(owner.Picture());
    return owner.Picture();
}

TDrawTemplateHandler::TDrawTemplateHandler(TMolLocalHandler& owner, const TModeRequest& request)
    : TToolHandler(owner), m_templateMode(request.TemplateMode),
      m_template(PrepareSelection(owner), owner.AnchorAtom, owner.AnchorObject)
{
    if (!owner.AnchorObject)
        HitKind = THitKind::Atoms;
    else if (!owner.AnchorAtom)
        HitKind = THitKind::Bonds;
    owner.AnchorAtom = nullptr;
    owner.AnchorObject = nullptr;
    owner.OverSelection = false;
    owner.ClearSelection();
}

std::unique_ptr<TDrawTemplateHandler>
TDrawTemplateHandler::CreateFromTemplate(TMolLocalHandler& owner, bool templateMode, const TEdMol& structure)
{
    if (structure.IsEmpty())
        throw core::EFail("The template is empty");
    owner.SelectNone();
    TEdMol& copy = *owner.Picture().AddObject(TEdMol::CreateCopy(structure, &owner.Picture()));
    copy.SetStateBits(StateBit::Selected);
    owner.AnchorObject = copy.MarkedBond;
    owner.AnchorAtom = copy.MarkedAtom || copy.MarkedBond ? copy.MarkedAtom : copy.AtomAt(0);
    return std::make_unique<TDrawTemplateHandler>(
        owner, TModeRequest{.Command = MolCommand::PasteTemplate, .TemplateMode = templateMode});
}

void TDrawTemplateHandler::Deactivate()
{
    ForgetFit();
    Owner.ClearHotObject();
    if (!m_templateMode && std::exchange(Owner.Pasted, false))
        Owner.SendInterfaceCommand(document::ifcCheckCommand, MolCommand::Paste, false);
}

void TDrawTemplateHandler::DropHotObject(bool erase)
{
    ForgetFit();
    TToolHandler::DropHotObject(erase);
}

/// The fit and the merge targets point into the page, which may be about to change.
void TDrawTemplateHandler::ForgetFit()
{
    HideShadow();
    m_template.Restore();
    m_fit.reset();
}

// Following the mouse

void TDrawTemplateHandler::MouseMove(TPoint /*point*/, int /*keys*/)
{
    TrackHotObject();
    const TFit wanted = WantedFit();
    if (!wanted || wanted != m_fit)
        Fit();
    else if (Feedback.Count() == 0)
        ShowShadow();
}

void TDrawTemplateHandler::KeyDown(int key, std::uint32_t keyData)
{
    if (TrackModifier(key, keyData, true))
        return ReplayMouseMove();
    if (key != gui::VK_TAB || !m_fit)
        return;
    if (!*m_fit)
        ++m_mirrorSteps;
    else if (m_fit->Atom)
        KeyState &= ~gui::MK_SHIFT; // The orientations are those of a template that hangs on a bond.
    Fit(m_orientation + 1);
}

void TDrawTemplateHandler::KeyUp(int key, std::uint32_t keyData)
{
    if (TrackModifier(key, keyData, false))
        ReplayMouseMove();
}

// The highlight stands in for the shadow.

void TDrawTemplateHandler::PickHotObject()
{
    if (!ShowsShadow())
        TToolHandler::PickHotObject();
}

void TDrawTemplateHandler::TrackHotObject()
{
    if (!ShowsShadow())
        TToolHandler::TrackHotObject();
}

// Fitting

TDrawTemplateHandler::TFit TDrawTemplateHandler::WantedFit() const
{
    const THit hit = m_templateMode ? Owner.HitTest(CurrentPoint) : THit{};
    if (hit.Atom && m_template.AttachmentAtom())
        return {.Atom = hit.Atom, .Fuse = ShiftHeld(), .OwnSize = CtrlHeld()};
    if (hit.Bond && m_template.AttachmentBond() && !ShiftHeld())
        return {.Bond = hit.Bond};
    return {};
}

/// In the best orientation, unless one is given.
void TDrawTemplateHandler::Fit(std::optional<int> orientation)
{
    HideShadow();
    m_template.Restore();
    const TFit wanted = WantedFit();
    const bool fitted =
        wanted.Atom ? FitToAtom(wanted, orientation) : wanted.Bond && FitToBond(*wanted.Bond, orientation);
    if (!fitted)
        PlaceFreely();
    m_fit = fitted ? wanted : TFit{};
    ShowShadow();
}

void TDrawTemplateHandler::PlaceFreely()
{
    if (!m_fit || *m_fit)
        TakeStyles(CurrentAtomStyle, CurrentBondStyle, 1);
    // As drawn, mirrored in x, in x and y, and in y.
    const int step = m_mirrorSteps % 4;
    m_template.Place({.Pivot = m_template.Anchor(),
                      .Target = PointToRealPoint(CurrentPoint),
                      .ToAngle = step == 1 || step == 2 ? Pi : 0,
                      .Mirrored = step % 2 != 0});
    Owner.FindMergeTargets(m_template, Picture(), nullptr, false);
}

bool TDrawTemplateHandler::FitToAtom(const TFit& fit, std::optional<int> orientation)
{
    TEdAtom& atom = *fit.Atom;
    const TEdAtom& attachment = *m_template.AttachmentAtom();
    const auto freeEnd = Owner.FreeBondDirection(attachment, fit.Fuse);
    if (!freeEnd)
        return false;

    // The probe is where the template would have its next atom, and so where the page's atom belongs.
    const float ownLength = TypicalLength(attachment.Structure());
    const TRPoint probe = PointTowards({freeEnd->X, freeEnd->Y}, attachment.Point(), ownLength);
    const float length = fit.OwnSize ? DefaultBondLength() : TypicalLength(atom.Structure());
    const TPlacement model{.Pivot = fit.Fuse ? attachment.Point() : probe,
                           .FromAngle = AngleOf(attachment.Point() - probe),
                           .Target = {},
                           .Scale = length / ownLength};
    const std::vector<TPlacement> placements = PlacementsAtAtom(model, atom, fit.Fuse);
    if (placements.empty())
        return false;

    std::vector<TRPoint> points = m_template.SavedPoints();
    points.push_back(probe);
    PlaceBest(placements, orientation,
              [&](const TPlacement& placement) { return PlacementScore(placement, points, Picture()); });
    if (!fit.Fuse)
        m_template.AddProbe(atom.Point());
    Owner.FindMergeTargets(m_template, Picture(), &atom, true);
    TakeStyles(atom.Style(), atom.Bonds().empty() ? CurrentBondStyle : atom.Bonds().front()->Style(), atom.Scale);
    return true;
}

bool TDrawTemplateHandler::FitToBond(TEdBond& bond, std::optional<int> orientation)
{
    const TEdBond& own = *m_template.AttachmentBond();
    const std::vector<TPlacement> placements = PlacementsOnBond(own, bond);
    if (placements.empty())
        return false;
    const std::vector<TRPoint> points = m_template.SavedPoints();
    PlaceBest(placements, orientation, [&](const TPlacement& placement) {
        return LandsOnCrowdedSide(placement, own, bond) ? INT_MAX : PlacementScore(placement, points, Picture());
    });
    Owner.FindMergeTargets(m_template, Picture(), &bond.Atom1(), true);
    TakeStyles(bond.Atom1().Style(), bond.Style(), bond.Scale);
    return true;
}

void TDrawTemplateHandler::PlaceBest(std::span<const TPlacement> placements, std::optional<int> orientation,
                                     const std::function<int(const TPlacement&)>& score)
{
    if (orientation) {
        m_orientation = *orientation % static_cast<int>(placements.size());
    } else {
        std::vector<int> scores;
        std::ranges::transform(placements, std::back_inserter(scores), score);
        m_orientation = static_cast<int>(std::ranges::min_element(scores) - scores.begin());
    }
    m_template.Place(placements[m_orientation]);
}

void TDrawTemplateHandler::TakeStyles(const TAtomStyle& atomStyle, const TBondStyle& bondStyle, float scale)
{
    if (m_restyle)
        m_template.ApplyStyles(atomStyle, bondStyle, scale);
}

// Placing

void TDrawTemplateHandler::LeftButtonUp(TPoint /*point*/, int /*keys*/)
{
    if (!m_fit)
        return;
    HideShadow();
    WithMarksHidden([&] { Stamp(); });
    StructuresChanged();
    Owner.SwitchRequest = !m_templateMode;
}

void TDrawTemplateHandler::Stamp()
{
    Owner.ClearSelection();
    Undo().RecordAllStructures(m_templateMode ? MolAction::PasteTemplate : MolAction::PasteStructure);
    m_template.Stamp(Picture());
    ForgetFit();
    if (m_templateMode && CurrentAtomStyle.Display.ShowNumbers)
        ContinueNumbering(Picture());
    ResetMonomers(Picture());
    Owner.RelayoutSelection();
    DeselectOnFinish = true;
    FinishEdit();
    SplitPictureMolecules(Picture());
    ResetMonomers(Picture());
}

// The shadow. `Feedback` holds it exactly while it is on the screen.

bool TDrawTemplateHandler::ShowsShadow() const
{
    return MolPref.TemplateShadow || !m_templateMode;
}

void TDrawTemplateHandler::ToggleShadow()
{
    TGrBaseHandler& editor = EditHandler();
    const bool borrowed = editor.FeedbackPort == nullptr;
    if (borrowed)
        editor.OpenFeedbackPort();
    if (editor.FeedbackPort)
        Feedback.ReplayTo(*editor.FeedbackPort);
    if (borrowed)
        editor.CloseFeedbackPort();
}

void TDrawTemplateHandler::ShowShadow()
{
    if (!ShowsShadow())
        return;
    Owner.RecordDragOutline(m_template, Feedback);
    ToggleShadow();
}

void TDrawTemplateHandler::HideShadow()
{
    if (Feedback.Count() == 0)
        return;
    ToggleShadow();
    Feedback.Clear();
}

} // namespace qor::editor
