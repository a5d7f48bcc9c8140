#include "controls/help/CommandHelp.h"

#include "controls/EntryReader.h"
#include "controls/MainWindow.h"
#include "controls/Messages.h"
#include "lib/core/Exceptions.h"
#include "lib/window/Help.h"
#include "platform/gui/MessageQueue.h"

namespace qor::controls {

namespace {

constexpr int EndOfCommands = 0xFFFF;
constexpr int StartOfMenus = 0xFFFE;

} // namespace

TMenuHelper::TMenuHelper(std::string_view bytes)
{
    for (TEntryReader reader(bytes); !reader.AtEnd();) {
        const std::string caption(reader.Text());
        if (caption.empty())
            break;
        m_items[caption] = {caption, reader.Word(), std::string(reader.Text())};
    }
}

bool TMenuHelper::Lookup(std::string_view caption) const
{
    const auto found = m_items.find(caption);
    window::SetHelpContext(found != m_items.end() ? found->second.HelpContext : 0);
    return found != m_items.end();
}

TCommandHelper::TCommandHelper(const system::TResourceId& resource)
{
    const auto bytes = system::FindResource(system::ThisModule(), resource, CommandHelpResourceType);
    if (!bytes)
        throw core::EFail("The command help is missing");
    for (TEntryReader reader(*bytes); !reader.AtEnd();) {
        const int id = reader.Word();
        if (id == StartOfMenus)
            m_menuHelp = TMenuHelper(reader.Rest());
        if (id == StartOfMenus || id == EndOfCommands)
            break;
        m_items[id] = {id, 0, reader.Word(), std::string(reader.Text())};
    }
}

const TCommandHelpItem* TCommandHelper::Find(int commandId) const
{
    if (const auto after = m_items.upper_bound(commandId); after != m_items.begin()) {
        const TCommandHelpItem& item = std::prev(after)->second;
        if (item.CommandId == commandId || item.LastId >= commandId)
            return &item;
    }
    const auto checking = m_items.find(commandId - UncheckCommandOffset);
    return checking != m_items.end() ? &checking->second : nullptr;
}

bool TCommandHelper::Lookup(int commandId) const
{
    const TCommandHelpItem* item = commandId != 0 ? Find(commandId) : nullptr;
    window::SetHelpContext(item ? item->HelpContext : 0);
    return item || commandId == 0 || (m_next && m_next->Lookup(commandId));
}

bool TCommandHelper::MenuLookup(std::string_view caption) const
{
    return m_menuHelp.Lookup(caption) || (m_next && m_next->MenuLookup(caption));
}

void TCommandHelper::AddRange(int firstId, int lastId, int helpContext)
{
    m_items.try_emplace(firstId, TCommandHelpItem{firstId, lastId, helpContext});
}

void TCommandHelper::Chain(std::unique_ptr<TCommandHelper> table)
{
    if (m_next)
        m_next->Chain(std::move(table));
    else
        m_next = std::move(table);
}

bool ReportCommandHelp(int commandId)
{
    const gui::TControl* mainWindow = ApplicationMainWindow();
    if (mainWindow)
        gui::SendMessage(mainWindow->ExistingHandle(), WM_COMMANDHELP, commandId);
    return mainWindow != nullptr;
}

} // namespace qor::controls
