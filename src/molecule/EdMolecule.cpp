#include "molecule/EdMolecule.h"

#include "molecule/molfile/SDFMolecule.h"
#include "molecule/streams/ListStream.h"

namespace qor::molecule {
namespace {

constexpr std::uint8_t HasLabels = 1;
constexpr std::uint8_t HasRadicals = 2;
constexpr std::uint8_t HasCoordinates = 4;
constexpr std::size_t MaxLabelLength = 255;

template <typename Item>
Item ItemOf(const std::vector<Item>& items, int atom)
{
    return atom >= 1 && atom <= std::ssize(items) ? items[atom - 1] : Item{};
}

/// The list grows only for an item that says something.
template <typename Item>
void SetItemOf(std::vector<Item>& items, int atom, Item item)
{
    if (atom > std::ssize(items) && item != Item{})
        items.resize(atom);
    if (atom <= std::ssize(items))
        items[atom - 1] = std::move(item);
}

} // namespace

TEdMolecule TEdMolecule::CreateFromSDF(const TSDFMolecule& source)
{
    TEdMolecule molecule(source);
    source.CopyCoordinatesTo(molecule);
    for (int atom = 0; const TMolFileAtom& line : source.MolFile.Atoms) {
        molecule.SetLabel(++atom, line.Label());
        molecule.SetRadical(atom, line.Radical);
    }
    return molecule;
}

TEdMolecule TEdMolecule::CreateFromStream(core::TBaseStream& stream)
{
    TEdMolecule molecule(TMolecule::CreateFromStream(stream));
    const std::uint8_t flags = stream.ReadByte();
    if (flags & HasLabels)
        for (int atom = 1; atom <= molecule.Count(); ++atom)
            molecule.SetLabel(atom, stream.ReadShortString());
    if (flags & HasRadicals)
        for (int atom = 1; atom <= molecule.Count(); ++atom) {
            const auto radical = stream.ReadValue<TRadicalKind>();
            CheckRead(stream, radical <= TRadicalKind::Triplet);
            molecule.SetRadical(atom, radical);
        }
    if (flags & HasCoordinates)
        molecule.ReadCoordinates(stream);
    CheckRead(stream);
    return molecule;
}

void TEdMolecule::WriteTo(core::TBaseStream& stream) const
{
    TMolecule::WriteTo(stream);
    const std::uint8_t flags = (m_labels.empty() ? 0 : HasLabels) | (m_radicals.empty() ? 0 : HasRadicals) |
                               (Coordinates.empty() ? 0 : HasCoordinates);
    stream.WriteByte(flags);
    if (flags & HasLabels)
        for (int atom = 1; atom <= Count(); ++atom)
            stream.WriteShortString(Label(atom).substr(0, MaxLabelLength));
    if (flags & HasRadicals)
        for (int atom = 1; atom <= Count(); ++atom)
            stream.WriteValue(Radical(atom));
    if (flags & HasCoordinates)
        WriteCoordinates(stream);
}

std::string TEdMolecule::Label(int atom) const
{
    return ItemOf(m_labels, atom);
}

void TEdMolecule::SetLabel(int atom, std::string label)
{
    if (HasAtom(atom))
        SetItemOf(m_labels, atom, std::move(label));
}

TRadicalKind TEdMolecule::Radical(int atom) const
{
    return ItemOf(m_radicals, atom);
}

void TEdMolecule::SetRadical(int atom, TRadicalKind radical)
{
    if (HasAtom(atom))
        SetItemOf(m_radicals, atom, radical);
}

void TEdMolecule::DescribeAtom(int atom, TMolFileAtom& line) const
{
    line.SetLabel(Label(atom), IsQueryMolecule());
    if (Radical(atom) != TRadicalKind::None)
        line.Radical = Radical(atom);
}

void TEdMolecule::AtomsRenumbered(const TAtomMap& newNumbers)
{
    T3DCoordMolecule::AtomsRenumbered(newNumbers);
    DropRemovedAtoms(m_labels, newNumbers);
    DropRemovedAtoms(m_radicals, newNumbers);
}

TQueryMolecule TQueryMolecule::CreateFromSDF(const TSDFMolecule& source)
{
    return TQueryMolecule(TEdMolecule::CreateFromSDF(source));
}

} // namespace qor::molecule
