#include "automation/Molecule.h"

#include "automation/Conversions.h"
#include "chemobjects/chemistry/Formula.h"
#include "chemobjects/editing/Editing.h"
#include "lib/core/Strings.h"

#include <algorithm>

namespace qor::automation {

using namespace chemobjects;
using molecule::TElementCollection;

namespace {

constexpr int LargestCharge = 4;
constexpr int LargestValence = 127;

/// An element's symbol in any case, or else the text of a label; nothing means carbon.
void SetAtomName(TEdAtom& atom, std::string_view name)
{
    name = core::TrimView(name);
    const TElement* element = name.empty() ? &TElementCollection::Carbon() : TElementCollection::FindBySymbol(name);
    if (!element)
        atom.SetLabelText(name);
    else if (element != atom.Element)
        atom.ChangeElement(*element);
}

/// An atom or a bond.
template <class Part, class Interface>
class TStructurePart : public TAutoObjectSimple, public Interface
{
public:
    TStructurePart(TPageRef page, Part& part) : m_page(std::move(page)), m_part(Part::Watch(part)) {}

    TRef<IUnknown> get_Molecule() override { return WrapGraphObject(m_page, &Get().Structure()); }

protected:
    Part& Get() const
    {
        Part& part = Alive(m_part);
        m_page.Object(TEdMol::Watch(part.Structure()));
        return part;
    }

    void Change(auto change)
    {
        change(Get());
        Get().Refresh();
        m_page.MarkModified();
    }

private:
    TPageRef m_page;
    std::weak_ptr<Part> m_part;
};

class TQorVardexAtom : public TStructurePart<TEdAtom, IQorVardexAtom>
{
public:
    using TStructurePart::TStructurePart;

    std::string get_Name() override
    {
        return Get().HasLabelText() ? Get().LabelText : core::PadRightBlanks(Get().Element->Symbol, 2);
    }

    QorPoint3D get_Coords() override { return {Get().X, Get().Y, Get().Z}; }
    int get_Valence() override { return Get().Valence; }
    int get_Charge() override { return Get().Charge; }
    int get_Isotope() override { return Get().Isotope == NoIsotope ? 0 : Get().Isotope; }
    std::string get_Numbering() override { return Get().NumberText; }
    int get_ImplicitHydrogens() override { return Get().HCount; }

    void put_Name(const std::string& name) override
    {
        Change([&](TEdAtom& atom) { SetAtomName(atom, name); });
    }

    void put_Coords(const QorPoint3D& coords) override
    {
        Change([&](TEdAtom& atom) {
            atom.MoveTo({ToCoordinate(coords.X), ToCoordinate(coords.Y)});
            atom.Z = ToCoordinate(coords.Z);
        });
    }

    void put_Valence(int valence) override
    {
        Change([&](TEdAtom& atom) {
            atom.ValenceExplicit |= valence != atom.Valence;
            atom.Valence = std::clamp(valence, -LargestValence, LargestValence);
        });
    }

    void put_Charge(int charge) override
    {
        Change([&](TEdAtom& atom) { SetAtomCharge(atom, charge); });
    }

    void put_Isotope(int massNumber) override
    {
        Change([&](TEdAtom& atom) { atom.SetIsotope(std::clamp(massNumber, 0, NoIsotope)); });
    }

    void put_Numbering(const std::string& text) override
    {
        Change([&](TEdAtom& atom) { atom.SetNumberText(text); });
    }
};

class TQorVardexBond : public TStructurePart<TEdBond, IQorVardexBond>
{
public:
    using TStructurePart::TStructurePart;

    QorVardexBondType get_BondType() override { return GetBondType(Get()); }

    void put_BondType(QorVardexBondType type) override
    {
        Change([&](TEdBond& bond) { SetBondType(bond, type); });
    }
};

} // namespace

void SetAtomCharge(TEdAtom& atom, int charge)
{
    if (charge = std::clamp(charge, -LargestCharge, LargestCharge); charge != atom.Charge)
        atom.SetCharge(charge);
}

TRef<IQorVardexAtom> TQorVardexMolecule::Atoms(int index)
{
    TEdAtom* atom = Structure() ? Structure()->AtomAt(index) : nullptr;
    return atom ? std::make_shared<TQorVardexAtom>(Page(), *atom) : nullptr;
}

TRef<IQorVardexBond> TQorVardexMolecule::Bonds(int index)
{
    TEdBond* bond = Structure() ? Structure()->BondAt(index) : nullptr;
    return bond ? std::make_shared<TQorVardexBond>(Page(), *bond) : nullptr;
}

TRef<IQorVardexAtom> TQorVardexMolecule::AddAtom(const std::string& name, double x, double y, double z)
{
    TEdAtom* atom = CreateEdAtom(Page().Picture(), TElementCollection::Carbon(), Structure(), 1, ToCoordinate(x),
                                 ToCoordinate(y), ToCoordinate(z));
    if (!atom)
        return nullptr;
    StandFor(atom->Structure());
    SetAtomName(*atom, name);
    atom->Refresh();
    Page().MarkModified();
    return Atoms(atom->Index());
}

TRef<IQorVardexBond> TQorVardexMolecule::SetBond(int atom1, int atom2, QorVardexBondType type)
{
    TEdMol* structure = Structure();
    if (!structure || !structure->AtomAt(atom1) || !structure->AtomAt(atom2))
        return nullptr;
    TEdAtom& first = *structure->AtomAt(atom1);
    TEdAtom& second = *structure->AtomAt(atom2);
    TEdBond* bond = FindEdBond(first, second);
    if (!bond && !(bond = CreateEdBond(first, second)))
        return nullptr;
    Change([&](TGraphObject&) { SetBondType(*bond, type); });
    return Bonds(bond->Index());
}

double TQorVardexMolecule::get_MolWeight()
{
    return Structure() ? CountElementsAndMasses(*Structure()).Weight() : 0;
}

std::string TQorVardexMolecule::get_BruttoFormula()
{
    return Structure() ? GrossFormulaText(CountElementsAndMasses(*Structure()).Counts) : std::string();
}

} // namespace qor::automation
