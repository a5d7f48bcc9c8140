#pragma once

#include "naming/fused/ComponentSearch.h"
#include "naming/text/LocantLists.h"

#include <optional>
#include <string>
#include <string_view>

namespace qor::naming {

/// The side of a component along which another is fused.
struct TFusionSide
{
    std::vector<int> Atoms; ///< Of the structure, in the direction of lettering.
    std::string Letters;
};

/// Nothing unless the bonds form one stretch of the outline.
std::optional<TFusionSide> FusionLettersOf(const TNumbVariant& variant, const TBonds& fusionBonds,
                                           const TPosition& base);

/// One character for each atom in both texts; 0 stands for no letter.
struct TVariantLocants
{
    std::string Numbers;
    std::string Letters;
};

/// Empty when an atom lies outside the component.
TVariantLocants VariantLocantsOf(const TNumbVariant& variant, std::span<const int> atoms, const TPosition& position);

struct TFusionDescriptor
{
    std::string Text;                      ///< "2,3-%{b}", "%{a}" or "1',2':3,4"; empty when there is none.
    const TNumbVariant* Variant = nullptr; ///< The numbering of the attached component that gave it.
};

/// `depth` is 0 when the parent is the main component. `standardValence` lets a prefix such as "oxireno" go without
/// locants.
TFusionDescriptor BuildFusionDescriptor(const TPosition& attached, const TPosition& parent,
                                        const TNumbVariant& parentVariant, bool standardValence, int depth);

/// Whether the lowest code that only one of the texts has is in a. Codes that fail `allowed` do not count.
bool IsLowerLocantSet(std::string_view a, std::string_view b, bool (*allowed)(char) = nullptr);

/// The 27th and later letters become the codes 130 to 155.
std::string EncodeLettersBeyondZ(std::string_view letters);
/// Writes those codes, which stand in italic groups, as a letter with a subscript.
std::string RenderLetterCodes(std::string_view text);

bool DropsPrefixLocants(std::string_view prefixName, int depth);
/// Of printed locants with commas between.
bool IsLocantListOutOfOrder(std::string_view text);
std::string ReverseLocantList(std::string_view text);

} // namespace qor::naming
