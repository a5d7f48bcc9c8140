#include "editor/structure/ToolTable.h"

#include "lib/core/Exceptions.h"

namespace qor::editor {

namespace {

template <typename Factory>
const Factory* FindRow(const std::vector<std::pair<MolCommand::TRange, Factory>>& rows, int command)
{
    for (auto row = rows.rbegin(); row != rows.rend(); ++row)
        if (row->first.Contains(command))
            return &row->second;
    return nullptr;
}

template <typename Factory, typename Argument>
typename Factory::result_type Construct(const Factory* factory, TMolLocalHandler& owner, const Argument& argument)
{
    try {
        return factory ? (*factory)(owner, argument) : nullptr;
    } catch (const core::EFail&) {
        return nullptr;
    }
}

} // namespace

void TToolTable::AddMode(MolCommand::TRange commands, TModeFactory factory)
{
    m_modes.emplace_back(commands, std::move(factory));
}

void TToolTable::AddCommand(MolCommand::TRange commands, TCommandFactory factory)
{
    m_commands.emplace_back(commands, std::move(factory));
}

bool TToolTable::HasMode(int command) const
{
    return FindRow(m_modes, command) != nullptr;
}

bool TToolTable::HasCommand(int command) const
{
    return FindRow(m_commands, command) != nullptr;
}

std::unique_ptr<TModeHandler> TToolTable::CreateMode(TMolLocalHandler& owner, const TModeRequest& request) const
{
    return Construct(FindRow(m_modes, request.Command), owner, request);
}

std::unique_ptr<TSmallHandler> TToolTable::CreateCommand(TMolLocalHandler& owner, int command) const
{
    return Construct(FindRow(m_commands, command), owner, command);
}

} // namespace qor::editor
