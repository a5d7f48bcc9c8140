#pragma once

#include "services/properties/Formula.h"

#include <optional>

namespace qor::molecule {
class TMolecule;
}

namespace qor::properties {

/// Weighs a formula. The masses are 0 until one has been accepted.
class TMassSpCalculator
{
public:
    /// Borrows the table, or loads one of its own.
    explicit TMassSpCalculator(const TIsotopeTable* table = nullptr);

    /// False for an empty or malformed formula and for an unknown element.
    bool SetFormula(std::string_view formula);

    double MonoisotopicMass() const;
    int NominalMass() const;
    double AverageMass() const;

private:
    double Sum(double (*massOf)(const TIsotopeList&)) const;

    std::unique_ptr<TIsotopeTable> m_ownTable;
    const TIsotopeTable& m_table;
    std::optional<TFormulaTranslator> m_formula;
};

// Generic atoms weigh nothing; a structure that has no others has no mass.

std::optional<double> MonoisotopicMass(molecule::TMolecule& structure);
std::optional<double> NominalMass(molecule::TMolecule& structure);
std::optional<double> AverageMass(molecule::TMolecule& structure);

} // namespace qor::properties
