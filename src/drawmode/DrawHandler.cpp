#include "drawmode/DrawHandler.h"

#include "controls/MainWindow.h"
#include "document/model/Hyperlinks.h"
#include "drawmode/creators/CurveCreators.h"
#include "drawmode/creators/FrameCreators.h"
#include "drawmode/creators/ShapeCreators.h"
#include "drawmode/creators/TemplateModes.h"
#include "drawmode/interface/DrawInterface.h"
#include "drawmode/links/HTPageDialog.h"
#include "drawmode/modes/DeleteModeHandler.h"
#include "drawmode/modes/HTLinkHandler.h"
#include "drawmode/modes/RotateModeHandler.h"
#include "drawmode/modes/SelectModeHandler.h"
#include "drawmode/modes/UpdateFromMode.h"
#include "drawmode/nodes/NodeModeHandler.h"
#include "drawmode/res/DrawMode.rh"
#include "drawmode/text/TextModeHandler.h"
#include "drawmode/undo/DrawActTracer.h"
#include "editor/undo/ActionList.h"
#include "exchange/ole/DrawOleObject.h"
#include "lib/core/ResourceStrings.h"

#include <map>

namespace qor::drawmode {

using namespace document;
using namespace editor;

namespace {

template <typename Mode, auto... Arguments>
std::unique_ptr<TDrawModeHandler> MakeTool(TDrawLocalHandler& handler)
{
    return std::make_unique<Mode>(handler, Arguments...);
}

bool TakesArrows(int command)
{
    return command >= ToolCommand::Line && command <= ToolCommand::Arc;
}

} // namespace

TDrawHandler::TDrawHandler(TGrBaseHandler& editHandler)
    : TDrawLocalHandler(editHandler, DrawModeCommand, core::LoadStringRes(IDS_DRAW_MODE))
{
    ChooseTool(DrawCommand::Select);
}

void TDrawHandler::CreateInterface()
{
    Interface = core::TryCreate<TDrawInterface>(*this);
}

std::unique_ptr<TBaseDrawActionTracer> TDrawHandler::CreateTracer()
{
    return std::make_unique<TDrawActTracer>(*this);
}

bool TDrawHandler::HandleCommand(int command)
{
    using namespace ToolCommand;
    static const std::map<int, int> interfaceCodes{
        {PenPanel, ifcTogglePenPanel},
        {FillPanel, ifcToggleFillPanel},
        {ArrowPanel, ifcToggleArrowPanel},
        {FontPanel, ifcToggleFontPanel},
        {ParagraphPanel, ifcToggleParagraphPanel},
        {OrganizerPanel, ifcToggleOrganizerPanel},
        {DrawCommand::UpdateStylePanel, ifcFillObjectsPanel},
    };
    constexpr int AllStyleParts = 255;

    if (const auto code = interfaceCodes.find(command); code != interfaceCodes.end())
        SendInterfaceCommand(code->second);
    else if (command == SaveCurrentStyle)
        SendInterfaceCommand(ifcSaveDefaultStyle, AllStyleParts);
    else if (command == DrawArrow || command == DrawArrow + Released)
        SwitchArrow(command == DrawArrow);
    else if (command >= FirstObjectVerb && command <= LastObjectVerb)
        ExecuteObjectVerb(command - FirstObjectVerb);
    else if (command == PageOptions)
        EditPageOptions();
    else if (command != ShowLinks)
        return ChooseTool(command) || TDrawLocalHandler::HandleCommand(command);
    return true;
}

// Tools

bool TDrawHandler::ChooseTool(int command)
{
    using enum TFrameKind;
    // clang-format off
    static const std::map<int, std::unique_ptr<TDrawModeHandler> (*)(TDrawLocalHandler&)> tools{
        {DrawCommand::Select,           MakeTool<TSelectModeHandler>},
        {ToolCommand::Rotate,           MakeTool<TRotateModeHandler>},
        {DrawCommand::EditNodes,        MakeTool<TNodeModeHandler>},
        {DrawCommand::Text,             MakeTool<TTextModeHandler>},
        {ToolCommand::DeleteTool,       MakeTool<TDeleteModeHandler>},
        {ToolCommand::UpdateFrom,       MakeTool<TUpdateFromMode>},
        {ToolCommand::Links,            MakeTool<THTLinkHandler>},

        {ToolCommand::Line,             MakeTool<TLineCreator>},
        {ToolCommand::Polyline,         MakeTool<TCurveCreator>},
        {ToolCommand::Curve,            MakeTool<TSimpleCurveCreator>},
        {ToolCommand::Arc,              MakeTool<TArcCreator>},
        {ToolCommand::Rectangle,        MakeTool<TRectCreator>},
        {ToolCommand::RoundedRectangle, MakeTool<TRoundRectCreator>},
        {ToolCommand::Polygon,          MakeTool<TPolygonCreator>},
        {ToolCommand::Ellipse,          MakeTool<TEllipseCreator>},
        {ToolCommand::Bitmap,           MakeTool<TBitmapCreator>},
        {ToolCommand::SpatialLink,      MakeTool<TSpatialLinkCreator>},
        {ToolCommand::TextBox,          MakeTool<TTextBoxCreator, false>},
        {ToolCommand::ArtisticText,     MakeTool<TTextBoxCreator, true>},

        {ToolCommand::Brackets,         MakeTool<TBracketsCreator, Brackets>},
        {ToolCommand::Braces,           MakeTool<TBracketsCreator, Braces>},
        {ToolCommand::Parentheses,      MakeTool<TBracketsCreator, Parentheses>},
        {ToolCommand::RoundedCallout,   MakeTool<TCalloutCreator, RoundedCallout>},
        {ToolCommand::SquareCallout,    MakeTool<TCalloutCreator, SquareCallout>},
        {ToolCommand::OpenCallout,      MakeTool<TCalloutCreator, OpenCallout>},
    };
    // clang-format on

    const auto tool = tools.find(command);
    if (tool != tools.end() && command != CurrentCommandId())
        SetMode(command, tool->second(*this));
    return tool != tools.end();
}

void TDrawHandler::SetMode(int command, std::unique_ptr<TDrawModeHandler> mode)
{
    // In this order, since a polyline that is completed by the change of tool keeps its arrow.
    TDrawLocalHandler::SetMode(command, std::move(mode));
    if (!TakesArrows(command))
        SwitchArrow(false);
}

exchange::TDrawOleObject* TDrawHandler::SelectedOleObject()
{
    return Selector().IsSingle() ? dynamic_cast<exchange::TDrawOleObject*>(Selector().Objects().front()) : nullptr;
}

void TDrawHandler::ExecuteObjectVerb(int index)
{
    exchange::TDrawOleObject* object = SelectedOleObject();
    if (!object)
        return;
    document::TGraphDocument& document = *EditHandler().Document;
    const bool wasModified = document.Modified;
    Tracer().RecordAction(editor::TDrawAction::Reorder, editor::TDrawRecordKind::Picture);
    if (object->ActivateObject(index) || !EditHandler().ActionList())
        return;
    EditHandler().ActionList()->DropNewestAction();
    document.Modified = wasModified;
    EditHandler().ActionsChanged();
}

void TDrawHandler::EnterSelectMode()
{
    ChooseTool(DrawCommand::Select);
}

void TDrawHandler::SwitchArrow(bool on)
{
    if (on && !TakesArrows(CurrentCommandId()))
        ChooseTool(ToolCommand::Line);
    SetCommandState(ToolCommand::DrawArrow, on ? CommandChecked : 0);
    CurrentArrow = on ? &HeadedArrow : &PlainArrow;
    if (on)
        SendInterfaceCommand(ifcOpenPanel, TPanelKind::Arrow);
}

// Objects that arrive ready-made

bool TDrawHandler::PasteFrom(TPicture& source)
{
    if (TDrawLocalHandler::PasteFrom(source))
        return true;
    if (source.IsEmpty())
        return false;
    const int current = CurrentCommandId();
    const bool placing = current == ToolCommand::PlaceTemplate || current == DrawCommand::Paste;
    SetMode(DrawCommand::Paste, std::make_unique<TPasteModeHandler>(*this, core::TryCreate<TTemplateObjectInfo>(source),
                                                                    placing ? DrawCommand::Select : current));
    return true;
}

std::unique_ptr<TLocalHandler> TDrawHandler::CreateTemplatePicker(TGrBaseHandler& templateHandler)
{
    return std::make_unique<TDrawTemplateHandler>(templateHandler);
}

void TDrawHandler::PlaceTemplate(std::unique_ptr<TTemplateObjectInfo> info)
{
    SetMode(ToolCommand::PlaceTemplate, std::make_unique<TDrawTemplateModeHand>(*this, std::move(info)));
}

void TDrawHandler::EditPageOptions()
{
    TGraphDocument* document = EditHandler().Document;
    TDocumentPage* page = document ? document->FindPageOfPicture(EditHandler().Picture) : nullptr;
    if (!page)
        return;
    auto options = page->Options ? std::make_unique<THTPageOptions>(document, *page->Options)
                                 : std::make_unique<THTPageOptions>(document);
    if (THTPageDialog(controls::ApplicationMainWindow(), *EditHandler().Picture, *options).ExecuteModal() != gui::IDOK)
        return;
    options->Commit();
    page->Options = std::move(options);
    document->Modified = true;
    EditHandler().SendInterfaceCommand(ifcUpdateModifiedMark);
}

} // namespace qor::drawmode
