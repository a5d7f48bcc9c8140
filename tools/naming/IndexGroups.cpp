#include "IndexGroups.h"

#include "naming/groups/FunctionalGroup.h"

#include <algorithm>

namespace qor::naming::compiler {

namespace {

std::string AcidOf(const std::string& ester)
{
    static constexpr std::pair<std::string_view, std::string_view> Endings[] = {{"phosphate", "phosphoric acid"},
                                                                                {"phosphite", "phosphorous acid"},
                                                                                {"sulfate", "sulfuric acid"},
                                                                                {"sulfite", "sulfurous acid"},
                                                                                {"ate", "ic acid"},
                                                                                {"ite", "ous acid"}};
    for (const auto& [from, to] : Endings)
        if (ester.ends_with(from))
            return ester.substr(0, ester.size() - from.size()).append(to);
    return ester;
}

} // namespace

void TurnEsterIntoAcid(TGroupWords& words)
{
    for (std::string* word : {&words.Suffix, &words.ChainSuffix, &words.ClassName})
        *word = AcidOf(*word);
    std::erase_if(words.Flags, [](char flag) { return flag >= '1' && flag <= '3'; });
    words.Flags += 's';

    const std::string asWord = "-" + std::to_string(10 * AttachmentClass::EsterWord);
    for (std::size_t at; (at = words.AttachmentMarks.find(asWord)) != std::string::npos;)
        words.AttachmentMarks.replace(at, asWord.size(), "-" + std::to_string(10 * AttachmentClass::Modifier));
}

int IndexCodeOf(int code)
{
    // Each class spans a thousand codes, and moves as a whole.
    constexpr int ClassSpan = 1000;
    constexpr std::pair<int, int> Moves[] = {{27000, 25000}, // the cations, for only anions are refused
                                             {GroupCode::Acid, 24500},
                                             {GroupCode::Ester, 24500},
                                             {GroupCode::AcidHalide, 18500},
                                             {GroupCode::Amide, 13500}};
    for (const auto& [from, to] : Moves)
        if (code / ClassSpan == from / ClassSpan)
            return code - from + to;
    return code;
}

} // namespace qor::naming::compiler
