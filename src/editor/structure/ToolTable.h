#pragma once

#include "editor/structure/MolCommands.h"
#include "editor/structure/handler/ModeHandler.h"
#include "editor/structure/handler/SmallHandler.h"

namespace qor::editor {

/// What a mode is made for.
struct TModeRequest
{
    int Command = 0;
    /// For `MolCommand::PasteTemplate`: a template, which fits itself to what it is over, not a pasted structure.
    bool TemplateMode = false;
    /// For `MolCommand::AtomProperties`: the double click whose atom is to be opened at once.
    std::optional<TPoint> Point = {};
    int KeyState = 0;
};

/// Which class serves which command id. Of two rows for one id the later holds.
class TToolTable
{
public:
    using TModeFactory = std::function<std::unique_ptr<TModeHandler>(TMolLocalHandler&, const TModeRequest&)>;
    using TCommandFactory = std::function<std::unique_ptr<TSmallHandler>(TMolLocalHandler&, int command)>;

    void AddMode(MolCommand::TRange commands, TModeFactory factory);
    void AddCommand(MolCommand::TRange commands, TCommandFactory factory);

    /// For a class whose constructor takes the owner and then the request, the command id or nothing.
    template <std::derived_from<TModeHandler> Mode>
    void AddMode(MolCommand::TRange commands)
    {
        AddMode(commands, [](TMolLocalHandler& owner, const TModeRequest& request) {
            if constexpr (std::is_constructible_v<Mode, TMolLocalHandler&, const TModeRequest&>)
                return std::make_unique<Mode>(owner, request);
            else if constexpr (std::is_constructible_v<Mode, TMolLocalHandler&, int>)
                return std::make_unique<Mode>(owner, request.Command);
            else
                return std::make_unique<Mode>(owner);
        });
    }

    /// For a class whose constructor takes the owner and the command id.
    template <std::derived_from<TSmallHandler> Command>
    void AddCommand(MolCommand::TRange commands)
    {
        AddCommand(commands, [](TMolLocalHandler& owner, int id) { return std::make_unique<Command>(owner, id); });
    }

    /// Makes the local handler of the template window.
    std::function<std::unique_ptr<document::TLocalHandler>(TGrBaseHandler&)> TemplatePicker;

    bool HasMode(int command) const;
    bool HasCommand(int command) const;
    /// Both answer null for an id without a row, and when the constructor throws `EFail`.
    std::unique_ptr<TModeHandler> CreateMode(TMolLocalHandler& owner, const TModeRequest& request) const;
    std::unique_ptr<TSmallHandler> CreateCommand(TMolLocalHandler& owner, int command) const;

private:
    std::vector<std::pair<MolCommand::TRange, TModeFactory>> m_modes;
    std::vector<std::pair<MolCommand::TRange, TCommandFactory>> m_commands;
};

/// All modes and one-shot commands of the editor; StructureTools.cpp lists where the rows come from.
const TToolTable& StructureTools();

} // namespace qor::editor
