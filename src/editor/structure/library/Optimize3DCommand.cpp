#include "bindings/Optimize3D.h"
#include "chemobjects/Messages.h"
#include "chemobjects/editing/Editing.h"
#include "chemobjects/model/BondCrossings.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Preferences.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "editor/structure/library/LibraryCommands.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/Window.h"
#include "platform/system/Time.h"

namespace qor::editor {

using namespace bindings;
using namespace chemobjects;
using namespace window;

namespace {

/// What a bond of the default length measures for the library.
constexpr float LibraryBondLength = 1.33F;
constexpr int RepaintMargin = 3;

TRPoint CentreOf(const TEdMol& structure)
{
    return graphics::RealBoundsCentre(structure.GetAtomExtent());
}

bool IsWholeGeometry(system::HGLOBAL block, int atomCount)
{
    const auto stream = core::TryCreate<core::TGMStream>(block);
    const auto geometry = stream ? core::TryCreate<T3DMolInfo4Vardex>(*stream) : nullptr;
    return geometry && std::ssize(geometry->Atoms) >= atomCount;
}

} // namespace

TCommandResult TMolOpt3DHandler::Execute()
{
    m_structure = Owner.SingleStructure();
    if (!m_structure)
        return AskForOneStructure(CannotOptimizeCaption);

    const std::pair<bool, const char*> obstacles[] = {
        {HasBendPoints(*m_structure), "for structures containing \"bent\" bond(s)"},
        {!m_structure->HasTypicalValences(), "Structure should not contain elements of non-typical valence"},
        {m_structure->HasAbbreviations(), "Structure cannot contain non-expanded shorthand formulae"},
        {HasQueryFeatures(*m_structure), HasQueriesText},
        {m_structure->HasMonomers(), HasMonomersText},
    };
    for (const auto& [present, reason] : obstacles)
        if (present)
            return Refuse(CannotOptimizeCaption, reason);

    if (!PrepareStructure())
        return TCommandResult::Failed;
    try {
        m_structure->RebuildNeighbourLists();
        molecule::TEdMolecule molecule = CreateFromEdMol(*m_structure);
        if (!CheckStructureFor3D(molecule, true))
            return TCommandResult::Failed;
        for (molecule::TPosition& position : molecule.Coordinates)
            position.Z = -position.Z;
        molecule.ScaleDown(DefaultBondLength());
        return Optimize(molecule) ? TCommandResult::Done : TCommandResult::Failed;
    } catch (const EConversion& failure) {
        ShowConversionFailure({}, CannotOptimizeCaption, failure);
        return TCommandResult::Failed;
    }
}

bool TMolOpt3DHandler::PrepareStructure()
{
    int removeHydrogens = gui::IDNO;
    if (m_structure->HasExplicitHydrogens())
        removeHydrogens =
            ShowMessageBox({}, "3D Structure Optimization", "Remove hydrogens before starting optimization?",
                           gui::MB_YESNOCANCEL | gui::MB_ICONQUESTION | gui::MB_DEFBUTTON2);
    if (removeHydrogens != gui::IDYES && removeHydrogens != gui::IDNO)
        return false;

    Owner.UndoHandler.RecordSnapshot(MolAction::Optimize3D);
    Owner.HideMarks();
    Owner.ForgetHotObject();
    TRect changed = m_structure->GetBounds();
    RecomputeCrossings(*m_structure, changed);
    CrossingsDue = true;
    if (removeHydrogens == gui::IDYES)
        RemoveExplicitHydrogens(*m_structure, false, changed);
    Repaint(changed);
    return true;
}

bool TMolOpt3DHandler::Optimize(const molecule::TEdMolecule& molecule)
{
    m_atomCount = molecule.Count();
    m_lastApplied = system::GetTickCount();
    const TWaitCursorScope waitCursor(Owner);
    const T3DOptimizeDLL library;
    const bool optimized = library.Optimize(molecule, EditHandler.WindowHandle());
    if (m_structure) {
        Owner.SendInterfaceCommand(micLongOperationEnd);
        Finish();
    }
    if (const std::string error = optimized ? "" : library.GetLastErrorText(); !error.empty())
        Refuse(CannotOptimizeCaption, error);
    return optimized;
}

bool TMolOpt3DHandler::HandleLibraryMessage(int code, std::intptr_t data)
{
    switch (code) {
    case LibraryAnswer::Started:
        Owner.SendInterfaceCommand(micLongOperationStart);
        return true;
    case LibraryAnswer::Progress:
        Owner.SendInterfaceCommand(micProgressText, reinterpret_cast<const char*>(data));
        return true;
    case LibraryAnswer::Geometry:
        return ShowIntermediateGeometry(data);
    case LibraryAnswer::FinalGeometry:
        Owner.SendInterfaceCommand(micLongOperationEnd);
        ApplyGeometry(data, true);
        Finish();
        return true;
    default:
        return false;
    }
}

bool TMolOpt3DHandler::ShowIntermediateGeometry(std::intptr_t block)
{
    const bool stop = Owner.SendInterfaceCommand(micCancelRequested);
    if (stop)
        Owner.SendInterfaceCommand(micLongOperationStopping);
    if (stop || system::GetTickCount() - m_lastApplied > static_cast<std::uint32_t>(MolPref.AnimateDelay)) {
        ApplyGeometry(block, false);
        m_lastApplied = system::GetTickCount();
    }
    return !stop;
}

void TMolOpt3DHandler::ApplyGeometry(std::intptr_t block, bool final)
{
    const auto handle = reinterpret_cast<system::HGLOBAL>(block);
    if (!m_structure || !IsWholeGeometry(handle, m_atomCount))
        return;
    core::TGMStream geometry(handle);
    TEdMol& structure = *m_structure;
    TRect changed = structure.GetBounds();
    const TRPoint centre = CentreOf(structure);

    Owner.HideMarks();
    Owner.ForgetHotObject();
    // Each geometry brings its hydrogens anew.
    structure.RemoveAtomsIf([this](const TEdAtom& atom) { return atom.Index() >= m_atomCount; });
    structure.ComputeAllHydrogens();
    if (ApplyOptimized3DCoords(structure, geometry)) {
        structure.ScaleAndMove(DefaultBondLength() / LibraryBondLength, {});
        structure.ScaleAndMove(1, centre - CentreOf(structure));
        if (MolPref.CrossingsFromZ)
            structure.SetCrossingLevelsFromZ();
        structure.RecomputeLayout();
        if (final)
            structure.ShiftIntoView();
        Widen(&changed, structure.GetBounds());
    }
    Repaint(changed);
    if (final)
        OfferToDropWedges();
}

void TMolOpt3DHandler::OfferToDropWedges()
{
    if (!m_structure->HasWedgeBonds() ||
        MessageDialogWithKey("The structure contains stereo bonds. Do you want to replace them with single bonds?",
                             "Warning", {Box::YesNo, Box::Question}, "Vardex_ReplaceWedgeWithSingle") != Box::Yes)
        return;
    Owner.HideMarks();
    TRect changed = m_structure->GetBounds();
    for (const auto& bond : m_structure->Bonds())
        if (bond->IsWedge())
            bond->SetKind(TBondKind::Single, &changed);
    Repaint(changed);
}

/// The marks are hidden before, and shown again here.
void TMolOpt3DHandler::Repaint(const TRect& changed) const
{
    if (Owner.Mode) {
        const TFlagScope noMarks(Owner.SuppressMarks);
        Owner.Mode->Invalidate(changed.Inflated(RepaintMargin, RepaintMargin));
    }
    Owner.ShowMarks();
    gui::UpdateWindow(EditHandler.WindowHandle());
}

void TMolOpt3DHandler::Finish()
{
    m_structure = nullptr;
    Owner.RequestRingRecompute();
}

} // namespace qor::editor
