#pragma once

#include "naming/Types.h"

#include <string>
#include <string_view>

namespace qor::naming {

/// The scratch mark that holds an atom's descriptor.
inline constexpr int DescriptorMark = 4;

/// Values of `DescriptorMark`.
namespace Descriptor {
inline constexpr int None = 0;
inline constexpr int S = 1;
inline constexpr int R = 2;
inline constexpr int E = 3;
inline constexpr int Z = 4;
inline constexpr int Alpha = 5;
inline constexpr int Beta = 6;
inline constexpr int Cis = 7;
inline constexpr int Trans = 8;
} // namespace Descriptor

constexpr bool IsChiralityDescriptor(int code)
{
    return code == Descriptor::S || code == Descriptor::R;
}

constexpr bool IsDoubleBondDescriptor(int code)
{
    return code == Descriptor::E || code == Descriptor::Z;
}

/// The word that stands for a descriptor in tables and name items; empty for an unknown code.
std::string DescriptorWord(int code);
/// `Descriptor::None` for an unknown word.
int DescriptorCode(std::string_view word);

} // namespace qor::naming
