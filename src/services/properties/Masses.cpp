#include "services/properties/Masses.h"

#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"
#include "molecule/Molecule.h"

#include <cmath>

namespace qor::properties {
namespace {

template <typename Mass>
std::optional<double> Weigh(molecule::TMolecule& structure, Mass (TMassSpCalculator::*mass)() const)
{
    TMassSpCalculator calculator;
    if (!calculator.SetFormula(NormalizeFormulaCase(structure.FormulaText(false))))
        return std::nullopt;
    return (calculator.*mass)();
}

} // namespace

TMassSpCalculator::TMassSpCalculator(const TIsotopeTable* table)
    : m_ownTable(table ? nullptr : TIsotopeTable::CreateFromResource()), m_table(table ? *table : *m_ownTable)
{}

bool TMassSpCalculator::SetFormula(std::string_view formula)
{
    if (core::TrimView(formula).empty())
        return false;
    m_formula.emplace(formula);
    return m_formula->IsValid() && m_formula->Resolve(m_table);
}

double TMassSpCalculator::Sum(double (*massOf)(const TIsotopeList&)) const
{
    double sum = 0;
    if (m_formula && m_formula->IsValid())
        for (const TTranslateItem* item : *m_formula)
            sum += item->Count * massOf(item->Element->Isotopes);
    return sum;
}

double TMassSpCalculator::MonoisotopicMass() const
{
    return Sum([](const TIsotopeList& isotopes) { return isotopes.MostAbundantMass(); });
}

int TMassSpCalculator::NominalMass() const
{
    return core::TrueRound(Sum([](const TIsotopeList& isotopes) { return std::round(isotopes.MostAbundantMass()); }));
}

double TMassSpCalculator::AverageMass() const
{
    return Sum([](const TIsotopeList& isotopes) { return isotopes.MeanMass(); });
}

std::optional<double> MonoisotopicMass(molecule::TMolecule& structure)
{
    return Weigh(structure, &TMassSpCalculator::MonoisotopicMass);
}

std::optional<double> NominalMass(molecule::TMolecule& structure)
{
    return Weigh(structure, &TMassSpCalculator::NominalMass);
}

std::optional<double> AverageMass(molecule::TMolecule& structure)
{
    return Weigh(structure, &TMassSpCalculator::AverageMass);
}

} // namespace qor::properties
