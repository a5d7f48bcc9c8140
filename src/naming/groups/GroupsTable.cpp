#include "naming/groups/GroupsTable.h"

#include "naming/atoms/Composition.h"
#include "naming/state/Progress.h"
#include "naming/tables/RecordStream.h"

#include <algorithm>
#include <tuple>

namespace qor::naming {

namespace {

constexpr int GroupsPerProgressReport = 16;

bool ReadTable(core::TBaseStream& stream, TFunctionGroupsTable& table)
{
    table = TFunctionGroupsTable::CreateFromStream(stream);
    return true;
}

} // namespace

TFunctionGroupsTable::TFunctionGroupsTable(std::vector<TTableGroup> groups)
{
    const int count = static_cast<int>(groups.size());
    for (int index = 0; index < count; ++index) {
        TTableGroup& group = groups[index];
        if (!HasUnsupportedAtom(group, true) && group.AnchorAtom() != 0)
            m_groups.push_back(std::make_shared<const TTableGroup>(std::move(group)));
        if (index % GroupsPerProgressReport == 0)
            NamingProgressCallback("Loading functional groups table", index, count - 1);
    }
    std::ranges::stable_sort(m_groups, {}, [](const TTableGroupRef& group) {
        return std::tuple(group->SeniorityClass(), group->PatternWeight(), group->Code);
    });
}

TFunctionGroupsTable TFunctionGroupsTable::CreateFromStream(core::TBaseStream& stream)
{
    return TFunctionGroupsTable(ReadSortedRecords<TTableGroup>(stream));
}

void TFunctionGroupsTable::WriteTo(core::TBaseStream& stream) const
{
    std::vector<TTableGroup> groups;
    for (const TTableGroupRef& group : m_groups)
        groups.push_back(*group);
    WriteSortedRecords(stream, groups);
}

const TTableGroup* TFunctionGroupsTable::FindByCode(int code) const
{
    const auto found = std::ranges::find(m_groups, code, &TTableGroup::Code);
    return code > 0 && found != m_groups.end() ? found->get() : nullptr;
}

const TFunctionGroupsTable* LoadFunctionalGroupTable()
{
    static TModeTables<TFunctionGroupsTable> tables(IUPACGroupsFile, CASGroupsFile, ReadTable);
    return tables.Current();
}

} // namespace qor::naming
