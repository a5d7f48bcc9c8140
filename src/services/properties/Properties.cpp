#include "services/properties/Properties.h"

#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"
#include "services/properties/Masses.h"

#include <cmath>

namespace qor::properties {
namespace {

using molecule::TMolecule;
using TResult = std::optional<TEstimate>;

constexpr double NoError = -1;

/// What the derived properties are made of.
struct TIngredients
{
    const TModels& Models;
    TAdditiveMolecule Molecule;
    double FormulaWeight = 0;

    TResult Model(std::string_view shortName) const
    {
        const TModel* model = Models.FindByShortName(shortName);
        return model ? EvaluateModel(*model, Molecule) : std::nullopt;
    }

    /// The quotient by the molar volume, with the error of the volume.
    TResult PerVolume(TResult amount) const
    {
        const TResult volume = Model("MV");
        if (!amount || !volume || volume->Value == 0)
            return std::nullopt;
        return TEstimate{amount->Value / volume->Value, volume->Error};
    }
};

/// False for NaN too.
TResult Within(double least, double most, TEstimate estimate)
{
    return estimate.Value >= least && estimate.Value <= most ? TResult(estimate) : std::nullopt;
}

/// Lorentz and Lorenz.
TResult RefractiveIndex(const TIngredients& from)
{
    const TResult ratio = from.PerVolume(from.Model("MR"));
    if (!ratio || std::abs(1 - ratio->Value) < 1e-8)
        return std::nullopt;
    return Within(1, 4, {std::sqrt((2 * ratio->Value + 1) / (1 - ratio->Value)), ratio->Error / 150});
}

/// Macleod and Sugden.
TResult SurfaceTension(const TIngredients& from)
{
    const TResult ratio = from.PerVolume(from.Model("PR"));
    return ratio && ratio->Value <= 1e9 ? TResult({std::pow(ratio->Value, 4), ratio->Error}) : std::nullopt;
}

TResult Density(const TIngredients& from)
{
    const TResult ratio = from.PerVolume(TEstimate{from.FormulaWeight});
    return ratio ? Within(0.2, 10, {ratio->Value, ratio->Error / 50}) : std::nullopt;
}

TResult DielectricConstant(const TIngredients& from)
{
    const TResult ratio = from.PerVolume(from.Model("MVE"));
    return ratio ? Within(1, 5, {ratio->Value, ratio->Error / 30}) : std::nullopt;
}

TResult Polarizability(const TIngredients& from)
{
    constexpr double PerRefractivity = 0.396431; // 3 / (4 pi N), in 1e-24 cm3
    const TResult refractivity = from.Model("MR");
    return refractivity ? TResult({refractivity->Value * PerRefractivity, 0.5}) : std::nullopt;
}

/// Has one of the two functions.
struct TBuiltIn
{
    std::string_view Name;
    std::string_view Label;
    std::string_view Unit;
    TResult (*Derive)(const TIngredients&) = nullptr;
    std::optional<double> (*Weigh)(TMolecule&) = nullptr;
};

constexpr TBuiltIn BuiltIns[] = {
    {"Index of Refraction", "n^{20}", " ", RefractiveIndex},
    {"Surface Tension", "${g}^{20}", "dyne/cm", SurfaceTension},
    {"Density", "d^{20}", "g/cm^{3}", Density},
    {"Dielectric Constant", "${e}^{20}", " ", DielectricConstant},
    {"Polarizability", "${a}", "10^{-24}cm^{3}", Polarizability},
    {"Monoisotopic Mass", "M_{mi}", "Da", nullptr, MonoisotopicMass},
    {"Nominal Mass", "M_{n}", "Da", nullptr, NominalMass},
    {"Average Mass", "M_{av}", "Da", nullptr, AverageMass},
};

const TBuiltIn* BuiltInAt(const TModels& models, int index)
{
    const auto place = index - std::ssize(models.Listed());
    return place >= 0 && place < std::ssize(BuiltIns) ? &BuiltIns[place] : nullptr;
}

bool IsOneDefiniteMolecule(TMolecule& structure)
{
    structure.NumberFragments();
    return structure.FragmentCount == 1 &&
           std::ranges::none_of(structure.Atoms(), [](const molecule::TAtom& atom) { return atom.Element == "R"; });
}

/// To two decimals, as the programs show it.
double FormulaWeight(const TMolecule& structure)
{
    return static_cast<float>(std::round(structure.MolecularMass() * 100) / 100);
}

std::optional<TPropertyValue> WithUnit(TResult estimate, std::string_view unit)
{
    return estimate ? std::optional(TPropertyValue{*estimate, std::string(unit)}) : std::nullopt;
}

std::string FormatExact(double value)
{
    std::string text = core::RealToStrFmt(-1, 6, value);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.'))
        text.pop_back();
    return text;
}

/// Both end at the first decimal of the error that is not 0. The error is rounded there, and the value cut.
std::string FormatWithError(TEstimate estimate)
{
    constexpr int Decimals = 10;
    constexpr char PlusMinus = '\xB1';
    const std::string value = core::RealToStrFmt(-1, Decimals, estimate.Value);
    std::string error = core::RealToStrFmt(-1, Decimals, estimate.Error);

    const std::size_t point = error.find('.');
    const std::size_t significant = error.find_first_not_of('0', point + 1);
    const std::size_t last = significant == std::string::npos ? point + 1 : significant;
    if (last + 1 < error.size() && error[last + 1] >= '5' && error[last] != '9')
        ++error[last];
    return value.substr(0, value.find('.') + last - point + 1) + PlusMinus + error.substr(0, last + 1);
}

} // namespace

std::string PropertyListText(const TModels& models)
{
    std::string text;
    for (const TModel* model : models.Listed())
        text += model->DisplayName + '/' + model->Label + ';';
    if (text.empty())
        return text;
    for (const TBuiltIn& property : BuiltIns)
        text.append(property.Name).append("/").append(property.Label).append(";");
    return text;
}

bool AcceptsGenericAtoms(const TModels& models, int index)
{
    const TBuiltIn* builtIn = BuiltInAt(models, index);
    return builtIn && builtIn->Weigh;
}

std::optional<TPropertyValue> CalculateIndexedProperty(const TModels& models, int index, TMolecule& structure)
{
    const TBuiltIn* builtIn = BuiltInAt(models, index);
    if (builtIn && builtIn->Weigh) {
        const std::optional<double> mass = builtIn->Weigh(structure);
        return WithUnit(mass ? TResult({*mass, NoError}) : std::nullopt, builtIn->Unit);
    }
    if (!IsOneDefiniteMolecule(structure))
        return std::nullopt;

    const TIngredients ingredients{models, TAdditiveMolecule(structure), FormulaWeight(structure)};
    if (builtIn)
        return WithUnit(builtIn->Derive(ingredients), builtIn->Unit);
    const std::vector<const TModel*> listed = models.Listed();
    if (index < 0 || index >= std::ssize(listed))
        return std::nullopt;
    return WithUnit(EvaluateModel(*listed[index], ingredients.Molecule), listed[index]->Unit);
}

std::string FormatProperty(const TPropertyValue& property)
{
    return (property.Error < 0 ? FormatExact(property.Value) : FormatWithError(property)) + ' ' + property.Unit;
}

} // namespace qor::properties
