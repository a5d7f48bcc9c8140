#pragma once

#include "platform/system/Resources.h"

#include <map>
#include <memory>

namespace qor::controls {

inline constexpr int CommandHelpResourceType = 502;

struct TCommandHelpItem
{
    int CommandId = 0;
    int LastId = 0; ///< of a range; 0 for a single command
    int HelpContext = 0;
    std::string Text;
};

struct TMenuHelpItem
{
    std::string Caption; ///< as the menu has it, with its "&"
    int HelpContext = 0;
    std::string Text;
};

/// The help topics of pop-up menus, by caption.
class TMenuHelper
{
public:
    TMenuHelper() = default;
    /// Reads the menu part of a resource.
    explicit TMenuHelper(std::string_view bytes);

    /// Makes the caption's topic current, or none when it is unknown.
    bool Lookup(std::string_view caption) const;

private:
    std::map<std::string, TMenuHelpItem, std::less<>> m_items;
};

/// The help topics of commands and menus, which F1 opens for the one under the user's attention.
class TCommandHelper
{
public:
    TCommandHelper() = default;
    /// Throws EFail when the resource is missing.
    explicit TCommandHelper(const system::TResourceId& resource);

    /// Both make the topic current, or none when no table of the chain knows it. The command 0 clears the topic too,
    /// and answers true.
    bool Lookup(int commandId) const;
    bool MenuLookup(std::string_view caption) const;

    /// Does nothing when `firstId` has an item already.
    void AddRange(int firstId, int lastId, int helpContext);
    /// The table is asked after all those before it.
    void Chain(std::unique_ptr<TCommandHelper> table);

private:
    const TCommandHelpItem* Find(int commandId) const;

    std::map<int, TCommandHelpItem> m_items;
    TMenuHelper m_menuHelp;
    std::unique_ptr<TCommandHelper> m_next;
};

/// Sends the main window WM_COMMANDHELP; false when there is none.
bool ReportCommandHelp(int commandId);

} // namespace qor::controls
