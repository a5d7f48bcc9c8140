#pragma once

#include "naming/Types.h"

#include <algorithm>
#include <initializer_list>

namespace qor::naming {

/// `IsAnyOf(atom.Element, {"O", "S"})`
constexpr bool IsAnyOf(TElementCode element, std::initializer_list<TElementCode> elements)
{
    return std::find(elements.begin(), elements.end(), element) != elements.end();
}

} // namespace qor::naming
