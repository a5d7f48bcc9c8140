#include "naming/assembly/CombineKind.h"

#include "naming/state/Preferences.h"

namespace qor::naming {

using enum TCombineKind;

bool IsModifierKind(TCombineKind kind)
{
    if (kind == Ester || kind == SpecialEster || kind == Hydrazide)
        return IsCASMode();
    return kind == Hydrazone || kind == Oxime || kind == ModifierWord;
}

TCombineKind ModifierKindOfWord(std::string_view word)
{
    if (word == "ester")
        return Ester;
    if (word == "hydrazide")
        return Hydrazide;
    if (word == "hydrazone" || (!IsCASMode() && word.ends_with("semicarbazone")))
        return Hydrazone;
    if (word.ends_with("oxime"))
        return Oxime;
    return word == "oxide" ? Oxide : ModifierWord;
}

} // namespace qor::naming
