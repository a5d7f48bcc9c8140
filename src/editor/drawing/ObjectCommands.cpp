#include "editor/drawing/DrawLocalHandler.h"
#include "graphics/ports/GraphPort.h"

namespace qor::editor {

using namespace graphics;

bool TDrawLocalHandler::RunObjectCommand(int command)
{
    using enum TDrawAction;
    using TKind = TDrawRecordKind;
    TDrawSelector& selector = m_selector;
    const bool any = !selector.IsEmpty();
    const auto run = [&](bool possible, TDrawAction action, TKind kind, auto operation, auto... args) {
        if (possible) {
            Tracer().RecordAction(action, kind);
            (selector.*operation)(args...);
        }
        return true;
    };
    const auto align = [&](std::uint8_t edge) { return run(any, Align, TKind::Move, &TDrawSelector::Align, edge); };

    switch (command) {
    case DrawCommand::SendToBack:
        Restack(TReorder::ToBack);
        return true;
    case DrawCommand::BringToFront:
        Restack(TReorder::ToFront);
        return true;
    case DrawCommand::AlignLeft:
        return align(AlignLeft);
    case DrawCommand::CentreHorizontally:
        return align(AlignCentre);
    case DrawCommand::AlignRight:
        return align(AlignRight);
    case DrawCommand::AlignTop:
        return align(AlignTop);
    case DrawCommand::CentreVertically:
        return align(AlignMiddle);
    case DrawCommand::AlignBottom:
        return align(AlignBottom);
    case DrawCommand::FlipLeftToRight:
        return run(any, Flip, TKind::Selection, &TDrawSelector::FlipHorizontally);
    case DrawCommand::FlipTopToBottom:
        return run(any, Flip, TKind::Selection, &TDrawSelector::FlipVertically);
    case DrawCommand::Rotate90:
        return run(any, Rotate90, TKind::Selection, &TDrawSelector::Rotate90);
    case DrawCommand::Group:
        if (selector.Count() > 1)
            return run(true, Group, TKind::Group, &TDrawSelector::Group);
        [[fallthrough]];
    case DrawCommand::Ungroup:
        return run(selector.IsSingleGroup(), Ungroup, TKind::Ungroup, &TDrawSelector::Ungroup);
    case DrawCommand::ConvertToPolyline:
        return run(selector.CanConvertToPolyline(), ConvertToPolyline, TKind::Selection,
                   &TDrawSelector::ConvertToPolyline);
    case DrawCommand::ConnectLines:
        return run(selector.CanConnectLines(), ConnectLines, TKind::Picture, &TDrawSelector::ConnectLines);
    case DrawCommand::FitHorizontally:
        return run(any, FitHorizontally, TKind::Selection, &TDrawSelector::Fit, true);
    case DrawCommand::FitVertically:
        return run(any, FitVertically, TKind::Selection, &TDrawSelector::Fit, false);
    case DrawCommand::Delete:
        if (any)
            DeleteSelected();
        return true;
    default:
        return false;
    }
}

void TDrawLocalHandler::Restack(TReorder kind)
{
    if (m_selector.IsEmpty())
        return;
    Tracer().RecordAction(TDrawAction::Reorder, TDrawRecordKind::Picture);
    // Structure mode puts the bonds of these objects under or over those that they cross.
    EditHandler().SendInterfaceCommand(kind == TReorder::ToBack ? ifcObjectsToBack : ifcObjectsToFront,
                                       &m_selector.Objects());
    m_selector.Reorder(kind);
}

void TDrawLocalHandler::EnableCommand(int command, bool enabled) const
{
    SendInterfaceCommand(document::ifcEnableCommand, command, enabled);
}

void TDrawLocalHandler::SetCommandState(int command, int flags)
{
    EnableCommand(command, !(flags & CommandDisabled));
    SendInterfaceCommand(document::ifcCheckCommand, command, (flags & CommandChecked) != 0);
}

void TDrawLocalHandler::UpdateCommandStates()
{
    namespace Command = DrawCommand;
    const auto offer = [this](std::initializer_list<int> commands, bool enabled) {
        for (const int command : commands)
            SetCommandState(command, enabled ? 0 : CommandDisabled);
    };
    const bool several = m_selector.Count() > 1;

    SetCommandState(Command::Group, m_selector.IsSingleGroup() ? CommandChecked : several ? 0 : CommandDisabled);
    offer({Command::FlipLeftToRight, Command::FlipTopToBottom, Command::Rotate90}, several || m_selector.CanTurn());
    offer({Command::UpdateStylePanel}, !m_selector.OnlyEmbeddedObjects());
    offer({Command::BringToFront, Command::SendToBack, Command::AlignLeft, Command::AlignRight,
           Command::CentreHorizontally, Command::AlignTop, Command::AlignBottom, Command::CentreVertically,
           Command::FitHorizontally, Command::FitVertically},
          !m_selector.IsEmpty());
    offer({Command::ConvertToPolyline}, m_selector.CanConvertToPolyline());
    offer({Command::ConnectLines}, m_selector.CanConnectLines());

    SendInterfaceCommand(document::ifcCheckCommand, Command::Paste, m_modeCommand == Command::Paste);
    EditHandler().UpdateCommandStates();
}

} // namespace qor::editor
