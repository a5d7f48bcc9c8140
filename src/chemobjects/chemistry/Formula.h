#pragma once

#include "chemobjects/model/EdMol.h"

namespace qor::chemobjects {

/// Formula order is C, H, D, T and then the alphabet. After the elements come label texts that stand for no known
/// atoms, which are written as R, and bend points, which are not written.
inline constexpr int FormulaSlotCount = 107;
inline constexpr int UnknownGroupSlot = 105;
inline constexpr int BendPointSlot = 106;

int FormulaSlotOf(const TElement& element);

using TElementCounts = std::array<int, FormulaSlotCount>;

struct TGrossFormula
{
    TElementCounts Counts{};
    std::array<double, FormulaSlotCount> Masses{}; ///< What each element contributes.
    int Charge = 0;
    int StructureCount = 0; ///< The fragments that were counted.
    bool OfSelection = false;

    double Weight() const;

    friend bool operator==(const TGrossFormula&, const TGrossFormula&) = default;
};

/// With implicit hydrogens and the atoms that label texts stand for.
TGrossFormula CountElementsAndMasses(const TEdMol& structure);
TGrossFormula CountElementsAndMasses(const document::TPicture& picture);
/// Of the selected atoms, or of all when none is selected.
TGrossFormula ComputeGrossFormula(const document::TPicture& picture);

/// " C2 H6 O": a blank before each symbol.
std::string GrossFormulaText(const TElementCounts& counts);
/// "C(92.26%) H(7.74%)"
std::string CompositionText(const TGrossFormula& formula);
/// "78.112"
std::string WeightText(double weight);
/// "Fragments: 2", followed by the net charge when there is one.
std::string CountText(const TGrossFormula& formula);

} // namespace qor::chemobjects
