#pragma once

#include "naming/fused/TableMolecule.h"

namespace qor::naming {

enum class TRingNameForm
{
    Name,  ///< "oxepine"
    Prefix ///< "oxepino"
};

/// "1,3-dioxole" with `hyphenLocants`, else "[1,3]dioxole".
std::string HantzschWidmanName(std::span<const TAtomInfo> numbering, std::string_view heteroCode, TRingNameForm form,
                               TRunTimeType type, bool hyphenLocants, bool saturated);
std::string HantzschWidmanStem(int ringSize, std::string_view heteroCode, TRingNameForm form, bool saturated);

} // namespace qor::naming
