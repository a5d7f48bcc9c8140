#pragma once

#include "naming/groups/TableGroup.h"
#include "naming/state/Messages.h"
#include "naming/tables/DataFile.h"

#include <span>

namespace qor::naming {

inline constexpr TDataFile IUPACGroupsFile{"IFGROUPS.DAT", 2, Msg::IUPACGroupsMissing, Msg::IUPACGroupsOld};
inline constexpr TDataFile CASGroupsFile{"CFGROUPS.DAT", 2, Msg::CASGroupsMissing, Msg::CASGroupsOld};

/// The groups by seniority class, then pattern weight, then code. Searches go from the last to the first.
class TFunctionGroupsTable
{
public:
    TFunctionGroupsTable() = default;
    /// Equal groups keep their order. Those with an unsupported element or without an anchor atom are left out.
    explicit TFunctionGroupsTable(std::vector<TTableGroup> groups);

    static TFunctionGroupsTable CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    int Count() const { return static_cast<int>(m_groups.size()); }
    std::span<const TTableGroupRef> Groups() const { return m_groups; }
    /// The first group of a positive code; null when there is none.
    const TTableGroup* FindByCode(int code) const;

private:
    std::vector<TTableGroupRef> m_groups;
};

/// The table of the current mode, read on first use; null leaves a message.
const TFunctionGroupsTable* LoadFunctionalGroupTable();

} // namespace qor::naming
