#pragma once

#include <string>
#include <typeinfo>

namespace qor::core {

/// The name of a class, without namespaces and template arguments.
std::string ClassNameOf(const std::type_info& type);

} // namespace qor::core
