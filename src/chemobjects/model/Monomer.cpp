#include "chemobjects/model/Monomer.h"

#include "chemobjects/labels/LabelFont.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Scaling.h"
#include "graphics/ports/GraphPort.h"
#include "lib/core/Stream.h"

#include <set>

namespace qor::chemobjects {

using namespace graphics;
using document::TPicture;

namespace {

using TIdentity = std::shared_ptr<TMonomerIdentity>;

// In parts of the label height.
constexpr float Padding = 0.6F;
constexpr float ArmLength = 0.35F;
constexpr float LabelGap = 0.15F;

bool Holds(const TEdAtom& atom, const TIdentity& identity)
{
    return std::ranges::count(atom.Monomers, identity) > 0;
}

std::vector<TIdentity> IdentitiesIn(const TEdMol& structure)
{
    std::vector<TIdentity> identities;
    for (const auto& atom : structure.Atoms())
        for (const TIdentity& identity : atom->Monomers)
            if (std::ranges::count(identities, identity) == 0)
                identities.push_back(identity);
    return identities;
}

std::vector<TEdMol*> StructuresAround(const TMonomer& monomer)
{
    const TPicture* picture = TPicture::Of(monomer);
    return picture ? AllStructuresOf(*picture) : std::vector<TEdMol*>();
}

TLabelFont FontOf(const TMonomer::TBrackets& brackets)
{
    return {brackets.Atom->Style().Font(TLabelPart::Symbol), *brackets.Atom};
}

TRPoint LabelOrigin(const TMonomer::TBrackets& brackets)
{
    const float gap = brackets.Atom->LabelHeight() * LabelGap;
    return PointToRealPoint(brackets.Frame.BottomRight()) + TRPoint{gap, gap};
}

TRRect LabelInk(const TMonomer::TBrackets& brackets, const std::string& label)
{
    return Moved(FontOf(brackets).Ink(label), LabelOrigin(brackets));
}

/// Lengthens the brackets until their label is clear of the atoms that the unit is bonded to.
void LowerLabelBelowNeighbours(TMonomer::TBrackets& brackets, const TIdentity& identity)
{
    std::vector<TRect> neighbours;
    for (const auto& bond : brackets.Atom->Structure().Bonds())
        if (const bool first = Holds(bond->Atom1(), identity); first != Holds(bond->Atom2(), identity))
            neighbours.push_back((first ? bond->Atom2() : bond->Atom1()).GetBounds());
    std::ranges::sort(neighbours, {}, &TRect::Top);
    for (const TRect& neighbour : neighbours)
        if (const TRect label = Rounded(LabelInk(brackets, identity->Label)); label.Intersects(neighbour))
            brackets.Frame.Bottom += neighbour.Bottom - label.Top;
}

/// The brackets cut the bonds that leave the unit in the middle.
TMonomer::TBrackets BracketsIn(const TEdMol& structure, const TIdentity& identity)
{
    TMonomer::TBrackets brackets;
    for (const auto& atom : structure.Atoms()) {
        if (!Holds(*atom, identity))
            continue;
        brackets.Atom = brackets.Atom ? brackets.Atom : atom.get();
        const int padding = RealToIntClamped(atom->LabelHeight() * Padding);
        brackets.Frame = brackets.Frame.United(atom->LabelRect().Inflated(padding, padding));
        for (const TEdBond* bond : atom->Bonds())
            if (!Holds(bond->OtherAtom(*atom), identity))
                brackets.Frame = brackets.Frame.United(TRect::At(Rounded(bond->Middle()), {1, 1}).Inflated(0, padding));
    }
    if (brackets.Atom && !identity->Label.empty())
        LowerLabelBelowNeighbours(brackets, identity);
    return brackets;
}

void DrawLines(TGraphPort& port, const TMonomer::TBrackets& brackets)
{
    const auto [left, top, right, bottom] = brackets.Frame;
    const int arm = RealToIntClamped(brackets.Atom->LabelHeight() * ArmLength);
    for (const auto& [x, tip] : {std::pair(left, left + arm), std::pair(right, right - arm)})
        port.DrawPolyline(std::array<TPoint, 4>{{{tip, top}, {x, top}, {x, bottom}, {tip, bottom}}});
}

void DrawBrackets(TGraphPort& port, const TMonomer::TBrackets& brackets, const std::string& label)
{
    const TEdBond* bond = brackets.Atom->NextBond(nullptr);
    const TGrPenInfo pen = bond ? bond->Style().Pen(TBondKind::Single) : TGrPenInfo{DefaultBondPenWidth};
    port.Pen.SetSolid(ScaledSize(pen.Width, brackets.Atom->Scale), pen.Color);
    DrawLines(port, brackets);
    if (!label.empty())
        FontOf(brackets).Draw(port, LabelOrigin(brackets), label);
}

} // namespace

TMonomer::TMonomer(int number, TBasePicture* picture) : TMonomer(std::make_shared<TMonomerIdentity>(number), picture) {}

TMonomer::TMonomer(TIdentity identity, TBasePicture* picture)
    : TLinkedObject(TObjectType::Monomer, picture), m_identity(std::move(identity))
{}

TMonomer::TMonomer(core::TBaseStream& stream, TBasePicture* picture)
    : TLinkedObject(TObjectType::Monomer, stream, picture), m_identity(std::make_shared<TMonomerIdentity>())
{
    m_identity->Number = stream.ReadInt16();
    m_identity->Label = stream.ReadShortString();
    const int count = stream.ReadInteger();
    if (count < 0 || !stream.CanRead(count, 2 * sizeof(std::int32_t)))
        Fail();
    m_storedAtoms.resize(count);
    for (auto& [structure, atom] : m_storedAtoms) {
        structure = stream.ReadInteger();
        atom = stream.ReadInteger();
    }
}

void TMonomer::WriteTo(core::TBaseStream& stream) const
{
    TGraphObject::WriteTo(stream);
    stream.WriteInt16(Number());
    stream.WriteShortString(Label());
    const std::vector<TEdMol*> structures = StructuresAround(*this);
    const std::vector<TEdAtom*> atoms = Atoms();
    stream.WriteInteger(static_cast<int>(atoms.size()));
    for (const TEdAtom* atom : atoms) {
        stream.WriteInteger(static_cast<int>(std::ranges::find(structures, &atom->Structure()) - structures.begin()));
        stream.WriteInteger(atom->Index());
    }
}

void TMonomer::Revalidate()
{
    const std::vector<TEdMol*> structures = StructuresAround(*this);
    for (const auto& [structure, index] : std::exchange(m_storedAtoms, {}))
        if (structure >= 0 && structure < std::ssize(structures))
            if (TEdAtom* atom = structures[structure]->AtomAt(index))
                AddAtom(*atom);
}

std::unique_ptr<TGraphObject> TMonomer::Clone(TBasePicture* picture) const
{
    return std::make_unique<TMonomer>(m_identity, picture);
}

std::unique_ptr<TGraphObject> TMonomer::CloneForCopies(TPicture& target, int firstCopy) const
{
    // The copies become a unit of their own, as the target may hold earlier copies of this one.
    auto copy = std::make_unique<TMonomer>(std::make_shared<TMonomerIdentity>(*m_identity), &target);
    for (int i = firstCopy; i < target.Count(); ++i)
        for (const TEdMol* structure : StructuresIn(*target.ObjectAt(i)))
            for (const auto& atom : structure->Atoms())
                std::ranges::replace(atom->Monomers, m_identity, copy->m_identity);
    return copy;
}

void TMonomer::AddAtom(TEdAtom& atom) const
{
    if (!Contains(atom))
        atom.Monomers.push_back(m_identity);
}

bool TMonomer::Contains(const TEdAtom& atom) const
{
    return Holds(atom, m_identity);
}

std::vector<TEdAtom*> TMonomer::Atoms() const
{
    std::vector<TEdAtom*> atoms;
    for (const TEdMol* structure : StructuresAround(*this))
        for (const auto& atom : structure->Atoms())
            if (Contains(*atom))
                atoms.push_back(atom.get());
    return atoms;
}

bool TMonomer::AtomsSelected() const
{
    const std::vector<TEdAtom*> atoms = Atoms();
    return !atoms.empty() && std::ranges::all_of(atoms, &TEdAtom::IsSelected);
}

bool TMonomer::HasSelectedAtom() const
{
    return std::ranges::any_of(Atoms(), &TEdAtom::IsSelectedOrSaved);
}

std::vector<TMonomer::TBrackets> TMonomer::ComputeBrackets() const
{
    std::vector<TBrackets> all;
    for (const TEdMol* structure : StructuresAround(*this))
        if (const TBrackets brackets = BracketsIn(*structure, m_identity); brackets.Atom)
            all.push_back(brackets);
    return all;
}

void TMonomer::Draw(TGraphPort& port) const
{
    for (const TBrackets& brackets : ComputeBrackets())
        if (const TEdMol& structure = brackets.Atom->Structure(); !structure.Hidden && !structure.SelectionHidden)
            DrawBrackets(port, brackets, Label());
}

void TMonomer::DrawOutline(TGraphPort& port) const
{
    for (const TBrackets& brackets : ComputeBrackets())
        DrawLines(port, brackets);
}

TRRect TMonomer::GetExtent() const
{
    TRRect extent = EmptyRealRect;
    for (const TBrackets& brackets : ComputeBrackets()) {
        const TRRect label = LabelInk(brackets, Label());
        const float margin = brackets.Atom->LabelHeight() * LabelGap;
        extent = UnionRealRect(extent, Inflated(UnionRealRect(RectToRealRect(brackets.Frame), label), margin));
    }
    return extent;
}

std::vector<TMonomer*> MonomersOf(const TPicture& picture)
{
    std::vector<TMonomer*> monomers;
    for (TGraphObject* object : picture.LinkedObjects)
        if (auto* monomer = dynamic_cast<TMonomer*>(object))
            monomers.push_back(monomer);
    return monomers;
}

int HighestMonomerNumber(const TPicture& picture)
{
    int highest = 0;
    for (const TMonomer* monomer : MonomersOf(picture))
        highest = std::max(highest, monomer->Number());
    return highest;
}

void RemoveMonomer(TPicture& picture, TMonomer& monomer)
{
    for (TEdAtom* atom : monomer.Atoms())
        std::erase(atom->Monomers, monomer.Identity());
    picture.DeleteObject(&monomer);
}

void ResetMonomers(TPicture& picture)
{
    std::set<TIdentity> unlisted;
    std::vector<TIdentity> inOrder;
    int highest = HighestMonomerNumber(picture);
    for (const TEdMol* structure : AllStructuresOf(picture))
        for (TIdentity identity : IdentitiesIn(*structure)) {
            if (unlisted.contains(identity)) {
                const TIdentity own = std::make_shared<TMonomerIdentity>(++highest, identity->Label);
                for (const auto& atom : structure->Atoms())
                    std::ranges::replace(atom->Monomers, identity, own);
                identity = own;
            }
            unlisted.insert(identity);
            inOrder.push_back(identity);
        }

    for (TMonomer* monomer : MonomersOf(picture))
        if (unlisted.erase(monomer->Identity()) == 0)
            picture.DeleteObject(monomer);
    for (const TIdentity& identity : inOrder)
        if (unlisted.contains(identity))
            picture.LinkedObjects.Add(std::make_unique<TMonomer>(identity, &picture));
}

void DrawStructureBrackets(const TEdMol& structure, TGraphPort& port)
{
    for (const TIdentity& identity : IdentitiesIn(structure))
        DrawBrackets(port, BracketsIn(structure, identity), identity->Label);
}

} // namespace qor::chemobjects
