#include "chemobjects/editing/Cleaning.h"

#include "chemobjects/chemistry/Conversion.h"
#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/editing/Selection.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Preferences.h"
#include "lib/core/GlobalStream.h"
#include "molecule/StereoConfKeeper.h"
#include "molecule/molfile/SDFMolecule.h"

#include <map>

namespace qor::chemobjects {

using molecule::TPosition;

namespace {

constexpr int VersionOrdinal = 1;
constexpr int OptimizeOrdinal = 2;
constexpr int BlockGrowth = 4096;
constexpr float MaxCoordinate = 500'000;

/// A stream that frees its block.
struct TOwnedBlock : core::TGMStream
{
    using TGMStream::TGMStream;
    ~TOwnedBlock() override { FreeHandle(); }
};

/// Empty unless there is one usable point for each atom.
std::vector<TRPoint> ReadCoordinates(core::TBaseStream& stream, int atomCount)
{
    if (stream.ReadInteger() != atomCount)
        return {};
    std::vector<TRPoint> points(atomCount);
    for (TRPoint& point : points) {
        point = stream.ReadValue<TRPoint>();
        if (!stream.IsOk() || !(std::abs(point.X) <= MaxCoordinate && std::abs(point.Y) <= MaxCoordinate))
            return {};
    }
    return points;
}

/// Remembers the configurations that a structure's wedges show.
class TStereoGuard
{
public:
    TStereoGuard(TEdMol& structure, bool wanted) : m_structure(structure)
    {
        if (!wanted || !structure.HasWedgeBonds())
            return;
        if (const auto skeleton = core::TryCreate<molecule::TSDFMolecule>(DescribeStructure(structure, 1)))
            m_keeper.emplace(*skeleton, Positions());
    }

    /// Inverts the wedges that would now show the other configuration.
    void Restore() const
    {
        if (m_keeper)
            for (const auto& [narrow, wide] : m_keeper->InvertedBonds(Positions()))
                FindEdBond(*m_structure.AtomAt(narrow - 1), *m_structure.AtomAt(wide - 1))->InvertWedge();
    }

private:
    std::vector<TPosition> Positions() const
    {
        std::vector<TPosition> positions;
        for (const auto& atom : m_structure.Atoms())
            positions.push_back({atom->X, atom->Y});
        return positions;
    }

    TEdMol& m_structure;
    std::optional<molecule::TStereoConfKeeper> m_keeper;
};

/// A connected piece of the selection, copied for cleaning.
class TPiece
{
public:
    TPiece(const TEdMol& structure, int fragment) : m_copy(structure.Picture())
    {
        std::map<const TEdAtom*, TEdAtom*> copies;
        for (const auto& atom : structure.Atoms())
            if (atom->Fragment == fragment)
                copies[m_atoms.emplace_back(atom.get())] = &TEdAtom::CreateCopy(*atom, m_copy);
        const TEdBond* stem = nullptr;
        for (const auto& bond : structure.Bonds()) {
            const bool first = bond->Atom1().Fragment == fragment;
            const bool second = bond->Atom2().Fragment == fragment;
            if (first && second)
                TEdBond::CreateCopy(*bond, *copies[&bond->Atom1()], *copies[&bond->Atom2()]);
            else if ((first || second) && !stem)
                stem = bond.get();
        }
        m_bondLength = m_copy.TypicalBond() ? m_copy.TypicalBond()->Length3D() : 0;
        if (stem) {
            const TEdAtom& inside = stem->Atom1().Fragment == fragment ? stem->Atom1() : stem->Atom2();
            m_stem =
                &TEdBond::CreateCopy(*stem, *copies[&inside], TEdAtom::CreateCopy(stem->OtherAtom(inside), m_copy));
        }
    }

    void Clean(TExtCleanDLL& library, bool keepAttachmentLength)
    {
        const TRPoint centre = m_copy.GetAtomExtent().Centre();
        const TRRect stem = m_stem ? TRRect{m_stem->Atom1().Point(), m_stem->Atom2().Point()} : TRRect();
        const float length = m_stem && keepAttachmentLength ? m_stem->Length2D() : m_bondLength;
        if (!library.Clean(m_copy, false))
            return;
        ScaleEdMolToBondLength(m_copy, length > 1 ? length : DefaultBondLength());

        const TRPoint from = m_stem ? m_stem->Atom1().Point() : m_copy.GetAtomExtent().Centre();
        const TRPoint to = m_stem ? stem.TopLeft() : centre;
        const TRPoint turn = DirectionAt(
            m_stem ? AngleOf(stem.BottomRight() - stem.TopLeft()) - AngleOf(m_stem->Atom2().Point() - from) : 0);
        for (int index = 0; TEdAtom * atom : m_atoms) {
            const TRPoint offset = m_copy.AtomAt(index++)->Point() - from;
            atom->MoveTo(to + offset * turn.X + graphics::PerpendicularVector(offset) * turn.Y);
            atom->Z = 0;
        }
    }

private:
    TEdMol m_copy;
    std::vector<TEdAtom*> m_atoms;
    /// From an atom of the piece to a stand-in for the unselected atom that it hangs on.
    TEdBond* m_stem = nullptr;
    float m_bondLength = 0;
};

} // namespace

TExtCleanDLL::TExtCleanDLL(std::string fileName) : m_fileName(std::move(fileName)), m_library(m_fileName)
{
    if (m_library && system::GetProcAddress(m_library.Handle(), VersionOrdinal))
        m_optimize = system::GetProc<system::HGLOBAL(system::HGLOBAL)>(m_library.Handle(), OptimizeOrdinal);
}

bool TExtCleanDLL::Clean(TEdMol& structure, bool keepStereo)
{
    if (!IsLoaded())
        return false;
    std::vector<TRPoint> points;
    try {
        TOwnedBlock request(BlockGrowth, BlockGrowth);
        CreateFromEdMolWhole(structure).WriteWithCoords(request);
        if (const system::HGLOBAL handle = m_optimize(request.Handle)) {
            TOwnedBlock answer(handle);
            points = ReadCoordinates(answer, structure.AtomCount());
        }
    } catch (const EConversion&) {
        return false;
    } catch (const std::exception&) {
        m_errorText = "Fatal error in " + m_fileName;
    }
    if (points.empty())
        return false;

    const TStereoGuard stereo(structure, keepStereo);
    for (const auto& atom : structure.Atoms()) {
        atom->MoveTo(points[atom->Index()]);
        atom->Z = 0;
    }
    stereo.Restore();
    return true;
}

void CleanSelectedStructures(document::TPicture& picture, TRect& changed, bool keepAttachmentLength,
                             const std::string& library)
{
    changed = SelectedStructureBounds(picture);
    TExtCleanDLL cleaner(library);
    for (TEdMol* structure : StructuresOf(picture)) {
        const int pieces = structure->NumberFragments(true);
        if (pieces == 0)
            continue;
        Widen(&changed, structure->GetBounds());
        const TStereoGuard stereo(*structure, MolPref.KeepStereoOnClean);
        for (int piece = 1; piece <= pieces; ++piece)
            TPiece(*structure, piece).Clean(cleaner, keepAttachmentLength);
        stereo.Restore();
        structure->RecomputeLayout();
        Widen(&changed, structure->GetBounds());
    }
    if (const TRect after = SelectedStructureBounds(picture); graphics::BoundsSet(after))
        Widen(&changed, after);
}

bool CleanStructure2D(TEdMol& structure, const std::string& library)
{
    constexpr float LibraryBondLength = 10;
    const TRPoint centre = structure.GetAtomExtent().Centre();
    if (!TExtCleanDLL(library).Clean(structure, true))
        return false;
    const float factor = DefaultBondLength() / LibraryBondLength;
    structure.ScaleAndMove(factor, centre - structure.GetAtomExtent().Centre() * factor);
    structure.RecomputeLayout();
    return true;
}

} // namespace qor::chemobjects
