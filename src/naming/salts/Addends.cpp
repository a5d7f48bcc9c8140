#include "naming/salts/Addends.h"

#include "lib/core/Strings.h"
#include "molecule/Elements.h"
#include "naming/atoms/Valence.h"
#include "naming/state/Preferences.h"

namespace qor::naming {

namespace {

std::optional<TAddend> AddendElement(const TMolecule& component)
{
    if (component.Count() == 1 && component.AtomSymbol(1) == "H")
        return TAddend{"H", component.AtomCharge(1), component.HydrogenCount(1)};

    std::optional<TAddend> addend;
    for (const TAtom& atom : component.Atoms()) {
        if (atom.Element == "H")
            continue;
        if (addend)
            return std::nullopt;
        addend = {atom.Element, atom.Charge, atom.HCount + component.Count() - 1};
    }
    return addend;
}

/// Each test names the whole species, so that no oxygen atom passes for water.
bool IsSimpleAddend(const TAddend& addend)
{
    const auto is = [&](int hydrogens, int charge) { return addend.Hydrogens == hydrogens && addend.Charge == charge; };
    const bool isHalogen = IsHalogenAtom(addend.Element);
    if (addend.IsProton() || addend.IsAmmonia() || (addend.Element == "O" && is(2, 0)))
        return true;
    if (!IsCASMode())
        return isHalogen && is(1, 0);
    if (isHalogen)
        return is(0, -1) || (is(1, 0) && addend.Element != "F");
    if (addend.Element == "O" || addend.Element == "N")
        return addend.Element == "O" ? is(1, -1) : is(4, 1);
    return !IsNonMetal(addend.Element) && addend.Hydrogens == 0 && addend.Charge >= 0 &&
           addend.Charge != molecule::RadicalCharge && molecule::TElementCollection::FindByCode(addend.Element);
}

std::string HalideName(TElementCode halogen)
{
    return halogen == "F" ? "fluoride" : halogen == "Cl" ? "chloride" : halogen == "Br" ? "bromide" : "iodide";
}

std::string MetalName(TElementCode metal, int charge)
{
    const molecule::TElement& element = *molecule::TElementCollection::FindByCode(metal);
    const std::string name = metal == "Al" ? "aluminum" : core::LowerCaseStr(element.Name);
    return charge > 0 && element.OxidationStateList().size() > 1 ? name + "(" + std::to_string(charge) + "+)" : name;
}

TCombineItem AddendName(const TAddend& addend, bool ammoniaAsCation)
{
    using enum TCombineKind;
    if (addend.IsProton())
        return TCombineItem("hydrogen", CationWord);
    if (addend.Element == "O")
        return addend.Charge == 0 ? TCombineItem("hydrate", Solvate) : TCombineItem("hydroxide", AnionWord);
    if (addend.Element == "N")
        return addend.IsAmmonia() && !ammoniaAsCation ? TCombineItem("ammoniate", Solvate)
                                                      : TCombineItem("ammonium", CationWord);
    if (IsHalogenAtom(addend.Element))
        return addend.Charge == 0 ? TCombineItem("hydro" + HalideName(addend.Element), AcidAdduct)
                                  : TCombineItem(HalideName(addend.Element), AnionWord);
    return TCombineItem(MetalName(addend.Element, addend.Charge), CationWord);
}

} // namespace

std::optional<TAddend> TAddend::Of(const TMolecule& component)
{
    const std::optional<TAddend> addend = AddendElement(component);
    return addend && IsSimpleAddend(*addend) ? addend : std::nullopt;
}

TCombineItem TAddend::Name(bool ammoniaAsCation) const
{
    TCombineItem item = AddendName(*this, ammoniaAsCation);
    item.AddAtom(1);
    return item;
}

} // namespace qor::naming
