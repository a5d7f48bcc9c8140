#include "bindings/Optimize3D.h"

#include "chemobjects/Messages.h"
#include "chemobjects/editing/Editing.h"
#include "chemobjects/styles/Preferences.h"
#include "lib/window/messages/MessageBoxes.h"
#include "molecule/Hydrogens.h"

#include <cmath>

namespace qor::bindings {

using namespace chemobjects;
using namespace molecule;

namespace {

constexpr std::string_view FileName = "RELAXA.DLL";
constexpr int OptimizeOrdinal = 2;
constexpr int LastErrorOrdinal = 3;
constexpr int MaxCharge = 4;

std::string_view ObstacleAt(TAtom atom)
{
    if (!AssignHydrogensKeepCharge(atom))
        return "Structure should not contain elements of non-typical valence";
    int neighbours = atom.HCount;
    for (const TNeighbourEntry& bond : atom.Bonds()) {
        if (bond.Bond > 0 && IsCoordinatingBondKind(bond.Bond))
            return "Structure should not contain coordinating bonds";
        ++neighbours;
    }
    if (std::abs(atom.FormalCharge()) > MaxCharge)
        return "Structure should contain elements with the charge value from -4 to 4";
    if (neighbours > MaxNeighbours)
        return "Structure should not contain atoms with too many neighbours";
    return {};
}

void PlaceAtom(TEdAtom& atom, const T3DAtomInfo4Vardex& record)
{
    atom.MoveTo({record.X, record.Y});
    atom.Z = -record.Z;
}

/// Draws one of the parent's implicit hydrogens.
void AddHydrogen(TEdAtom& parent, const T3DAtomInfo4Vardex& record, bool selected)
{
    TEdMol& structure = parent.Structure();
    const int implicitBefore = parent.HCount;
    const TBondStyle& bondStyle = parent.Bonds().empty() ? CurrentBondStyle : parent.Bonds().front()->Style();

    TEdAtom& hydrogen = structure.AddAtom(
        std::make_unique<TEdAtom>(TElementCollection::Hydrogen(), parent.Scale, parent.Style(), structure));
    PlaceAtom(hydrogen, record);
    TEdBond& bond = structure.AddBond(std::make_unique<TEdBond>(parent, hydrogen, parent.Scale, bondStyle));

    if (!parent.ComputeHydrogens() || parent.HCount != implicitBefore - 1) {
        structure.RemoveAtom(hydrogen);
        parent.ComputeHydrogens();
    } else if (selected) {
        hydrogen.State = bond.State = StateBit::Selected;
    }
}

} // namespace

bool Optimize3DLibraryExists(std::string_view folder)
{
    return LibraryExists(FileName, folder);
}

std::string_view ObstacleTo3D(const TMolecule& structure)
{
    for (int atom = 1; atom <= structure.Count(); ++atom)
        if (const std::string_view obstacle = ObstacleAt(structure.GetAtom(atom)); !obstacle.empty())
            return obstacle;
    TMolecule copy = structure;
    copy.NumberFragments();
    return copy.FragmentCount > 1 ? "Structure should consist of one fragment" : "";
}

bool CheckStructureFor3D(const TMolecule& structure, bool showMessages)
{
    const std::string_view obstacle = ObstacleTo3D(structure);
    if (!obstacle.empty() && showMessages)
        window::ErrorMessageBox({}, CannotOptimizeCaption, obstacle);
    return obstacle.empty();
}

T3DOptimizeDLL::T3DOptimizeDLL(std::string_view folder) : TLibraryBinding({FileName}, folder) {}

std::string T3DOptimizeDLL::GetLastErrorText() const
{
    if (!IsLoaded())
        return "Unable to load library " + std::string(FileName);
    return ErrorTextFrom(LastErrorOrdinal).value_or("");
}

bool T3DOptimizeDLL::Optimize(const T3DCoordMolecule& structure, gui::HWND window) const
{
    const auto optimize = Entry<bool(system::HGLOBAL, gui::HWND)>(OptimizeOrdinal);
    if (!optimize)
        return false;
    TOwnedBlock request;
    structure.WriteWithCoords(request);
    try {
        return optimize(request.Handle, window);
    } catch (...) {
        ShowOperationFailed(window);
        return false;
    }
}

T3DMolInfo4Vardex::T3DMolInfo4Vardex(core::TBaseStream& stream)
{
    stream.BeginLoadAnyVersion();
    for (int left = stream.ReadLongInt(); left > 0 && stream.IsOk(); --left) {
        const auto& atom = Atoms.emplace_back(stream.ReadValue<T3DAtomInfo4Vardex>());
        if (!std::isfinite(atom.X + atom.Y + atom.Z))
            throw core::EFail("The geometry holds a coordinate that is no number");
    }
    if (!stream.IsOk())
        throw core::EFail("The geometry is cut short");
    stream.EndLoad();
}

bool ApplyOptimized3DCoords(TEdMol& structure, core::TBaseStream& geometry)
{
    const auto info = core::TryCreate<T3DMolInfo4Vardex>(geometry);
    const int atomCount = structure.AtomCount();
    if (!info || atomCount == 0 || std::ssize(info->Atoms) < atomCount)
        return false;

    for (int index = 0; index < atomCount; ++index)
        PlaceAtom(*structure.AtomAt(index), info->Atoms[index]);
    if (MolPref.AddHydrogens) {
        const bool selected = structure.AtomAt(0)->IsSelected();
        for (const T3DAtomInfo4Vardex& record : std::span(info->Atoms).subspan(atomCount))
            if (record.AttachedTo >= 1 && record.AttachedTo <= atomCount)
                AddHydrogen(*structure.AtomAt(record.AttachedTo - 1), record, selected);
    }
    return true;
}

} // namespace qor::bindings
