#pragma once

#include "lib/core/MemStream.h"
#include "naming/assembly/AssemblyState.h"
#include "naming/assembly/Markup.h"
#include "naming/assembly/NameItem.h"
#include "naming/tables/Replacements.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace qor::naming::trees {

using TItems = std::vector<TCombineItem>;

inline constexpr TMarkedLocant AtN{.Mark = LocantMark::Nitrogen};

/// One occurrence of a part, as the stages hand it to its parent.
inline TCombineItem Part(TCombineKind kind, std::string name, TMarkedLocant locant = {}, TItems children = {})
{
    TCombineItem item(std::move(name), kind);
    item.AddLocant(locant);
    for (TCombineItem& child : children)
        item.AddChild(std::move(child));
    item.ApplyPrefixContractions();
    return item;
}

inline TCombineItem Sub(std::string name, TMarkedLocant locant = {}, TItems children = {})
{
    return Part(TCombineKind::Prefix, std::move(name), locant, std::move(children));
}

inline TCombineItem Word(std::string name, TMarkedLocant locant = {}, TItems children = {})
{
    return Part(TCombineKind::SeparateWord, std::move(name), locant, std::move(children));
}

/// A principal group with a modifier such as "oxime" or "ester", which takes the given substituents.
inline TCombineItem Modified(TCombineItem group, std::string_view modifier, TItems substituents = {})
{
    for (TCombineItem& substituent : substituents) {
        substituent.SetKind(TCombineKind::ModifierWord);
        group.AddChild(std::move(substituent));
    }
    group.AddFunctionalModifier(modifier);
    return group;
}

inline TCombineItem Parent(std::string name, TItems prefixes = {}, TItems groups = {},
                           TCombineItem::TJoinOptions options = {})
{
    TCombineItem parent(std::move(name));
    for (TCombineItem& prefix : prefixes)
        parent.AddChild(std::move(prefix));
    const bool single = groups.size() == 1;
    for (TCombineItem& group : groups)
        parent.BuildSuffixItem(std::move(group), 0, single);
    parent.JoinSuffix(options);
    return parent;
}

inline std::string NameOf(TCombineItem item)
{
    return MarkupToPlainText(item.BuildText());
}

/// Supplies a small replacement table, so that the expected names do not follow the shipped one.
class TWithTables : public testing::Test
{
    void SetUp() override
    {
        m_folder = (std::filesystem::temp_directory_path() / "assemblyXXXXXX").string();
        ASSERT_TRUE(mkdtemp(m_folder.data()));
        Write(IUPACReplacementFile);
        Write(CASReplacementFile);
        SetDataFolder(m_folder);
    }

    void TearDown() override
    {
        AssemblyState = {};
        SetDataFolder("");
        std::filesystem::remove_all(m_folder);
    }

    void Write(const TDataFile& file) const
    {
        const TReplacementTables tables{TReplTable({{0, "-", "-"},
                                                    {5, "ethane", "acetic"},
                                                    {5, "benzene", "benzoic"},
                                                    {11, "methylbenzene", "toluene"},
                                                    {13, "naphthalene-2-", "2-naphthol"},
                                                    {14, "ol", "C-201,2000;broken,x"},
                                                    {18, "oxy:phenyl", "phenoxy"},
                                                    {19, "ethyl:1-methyl", "isopropyl"},
                                                    {20, "methyl:phenyl", "benzyl"},
                                                    {21, "oxy:methyl", "methoxy"},
                                                    {22, "carbonyl:phenyl", "benzoyl"},
                                                    {28, "acetic acid:amino", "glycine"},
                                                    {28, "hexanoic acid:2,6-diamino", "lysine"},
                                                    {29, "benzoic acid:2-(acetyloxy)", "acetylsalicylic acid"},
                                                    {33, "acetyl", "acetate"},
                                                    {34, "nitrate", "1"}}),
                                        {{5590, 5590, "R-5.5.1,1500"}}};
        core::TMemStream stream;
        WriteDataFileHeader(stream, file);
        tables.WriteTo(stream);
        std::ofstream(std::filesystem::path(m_folder) / file.Name, std::ios::binary) << stream.Bytes();
    }

    std::string m_folder;
};

} // namespace qor::naming::trees
