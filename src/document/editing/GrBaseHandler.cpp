#include "document/editing/GrBaseHandler.h"

#include "document/editing/TemplateObjectInfo.h"
#include "document/editing/ViewPref.h"
#include "graphics/geometry/Points.h"
#include "platform/gui/Keyboard.h"
#include "platform/gui/Messages.h"
#include "platform/gui/Screen.h"

#include <cmath>

namespace qor::document {

using namespace graphics;

namespace {

constexpr int ZoomCursor = 2000;
constexpr int TolerancePixels = 3;

/// The nearest point of a grid in rows, each odd one of which is shifted by `stagger` steps.
TRPoint NearestGridPoint(TRPoint point, TRPoint step, double stagger)
{
    const auto onRow = [&](double row) {
        const double shift = std::fmod(row, 2) != 0 ? stagger : 0;
        return TRPoint((std::round(point.X / step.X - shift) + shift) * step.X, row * step.Y);
    };
    const double row = std::floor(point.Y / step.Y);
    const TRPoint above = onRow(row);
    const TRPoint below = onRow(row + 1);
    return RealPointDistance(point, above) < RealPointDistance(point, below) ? above : below;
}

TRPoint Transposed(TRPoint point)
{
    return {point.Y, point.X};
}

float LogicalUnitsPerUserUnit()
{
    return ConvertUnitValue(ViewPref().Units, TUnit::Inch, 1) * LogicalResolution;
}

} // namespace

TGrBaseHandler::~TGrBaseHandler()
{
    FreeLocalHandlers();
    TGrBaseHandler::FreeDocuments();
    Interface.reset();
}

void TGrBaseHandler::Initialize()
{
    NewDocument(true);
    CreateInterface();
}

// Documents

void TGrBaseHandler::SetCurrentDocument(TGraphDocument* document)
{
    Document = document;
    Picture = document ? document->CurrentPicture() : nullptr;
    PageLayout = document ? document->CurrentPageLayout() : nullptr;
}

void TGrBaseHandler::NewDocument(bool /*noUndo*/)
{
    NotifyPictureChanging();
    SetCurrentDocument(Documents.Add(TGraphDocument::Create(Documents.Count())));
    NotifyPictureChanged();
}

void TGrBaseHandler::FreeDocuments()
{
    SetCurrentDocument(nullptr);
    Documents.FreeAllItems();
}

TDocumentPage* TGrBaseHandler::AddPage()
{
    TDocumentPage* page = Document ? Document->AddPage() : nullptr;
    if (page) {
        NotifyPictureChanging();
        Document->GoToLastPage();
        SetCurrentDocument(Document);
        NotifyPictureChanged();
    }
    return page;
}

void TGrBaseHandler::NotifyPictureChanging()
{
    for (const auto& handler : m_localHandlers)
        handler->PictureChanging();
}

void TGrBaseHandler::NotifyPictureChanged()
{
    for (const auto& handler : m_localHandlers)
        handler->PictureChanged();
}

// Commands

bool TGrBaseHandler::SendInterfaceCommand(int code, TInterfaceArg first, TInterfaceArg second) const
{
    return Interface && Interface->HandleCommand(code, first, second);
}

bool TGrBaseHandler::SendModeCommand(int code, TInterfaceArg first, TInterfaceArg second)
{
    return m_activeHandler ? m_activeHandler->SendInterfaceCommand(code, first, second)
                           : SendInterfaceCommand(code, first, second);
}

bool TGrBaseHandler::HandleCommand(int command)
{
    if (ActivateHandlerById(command) || (m_activeHandler && m_activeHandler->HandleCommand(command))) {
        // Whoever picks a tool wants to use it, not to zoom.
        SetZoomRectangleMode(false);
        return true;
    }

    switch (command) {
    case ViewCommand::ZoomRectangle:
        SetZoomRectangleMode(!m_zoomRectangleMode);
        return true;
    case ViewCommand::ZoomBack:
        ZoomBack();
        return true;
    case ViewCommand::FitContents:
        ZoomToFit(TZoomFit::Contents);
        return true;
    case ViewCommand::FitSelection:
        ZoomToFit(TZoomFit::Selection);
        return true;
    case ViewCommand::FitPage:
        ZoomToFit(TZoomFit::Page);
        return true;
    case ViewCommand::ActualSize:
        SetZoomKeepView(ActualSizeZoom);
        return true;
    case ViewCommand::NextMode:
        ActivateNextHandler();
        return true;
    default:
        return false;
    }
}

void TGrBaseHandler::ExternalNotice(core::TBaseObject* record)
{
    if (m_active && m_activeHandler)
        m_activeHandler->ExternalNotice(record);
}

// Local handlers

TLocalHandler* TGrBaseHandler::FindLocalHandler(int commandId) const
{
    for (const auto& handler : m_localHandlers)
        if (handler->CommandId == commandId)
            return handler.get();
    return nullptr;
}

TLocalHandler& TGrBaseHandler::AddLocalHandler(std::unique_ptr<TLocalHandler> handler)
{
    TLocalHandler& added = *m_localHandlers.emplace_back(std::move(handler));
    if (!added.Interface)
        added.CreateInterface();
    SendInterfaceCommand(ifcAddModeButton, added.CommandId, added.StatusText.c_str());
    return added;
}

void TGrBaseHandler::FreeLocalHandlers()
{
    m_activeHandler = nullptr;
    // Each leaves the list before it is destroyed, so nothing that it sets off can reach it.
    while (!m_localHandlers.empty()) {
        const auto last = std::move(m_localHandlers.back());
        m_localHandlers.pop_back();
    }
}

void TGrBaseHandler::SetActiveHandler(TLocalHandler* handler)
{
    const auto isIt = [handler](const auto& registered) { return registered.get() == handler; };
    if (handler == m_activeHandler || std::ranges::none_of(m_localHandlers, isIt))
        return;

    TObjectList selection;
    if (m_activeHandler && m_active) {
        m_activeHandler->HandOverSelection(selection);
        m_activeHandler->Deactivate();
    }
    m_activeHandler = handler;
    if (m_active)
        handler->Activate();
    if (!selection.empty())
        handler->TakeOverSelection(selection);

    SendInterfaceCommand(ifcSelectModeButton, handler->CommandId);
    SendInterfaceCommand(ifcRelayout);
    ActiveModeChanged();
}

bool TGrBaseHandler::ActivateHandlerById(int commandId)
{
    TLocalHandler* handler = FindLocalHandler(commandId);
    SetActiveHandler(handler);
    return handler != nullptr;
}

void TGrBaseHandler::ActivateNextHandler()
{
    if (m_localHandlers.empty())
        return;
    auto next = std::ranges::find(m_localHandlers, m_activeHandler, &std::unique_ptr<TLocalHandler>::get);
    if (next == m_localHandlers.end() || ++next == m_localHandlers.end())
        next = m_localHandlers.begin();
    SetActiveHandler(next->get());
}

void TGrBaseHandler::HandOverTemplate(std::unique_ptr<TTemplateObjectInfo> info)
{
    if (m_activeHandler)
        m_activeHandler->PlaceTemplate(std::move(info));
}

void TGrBaseHandler::Activate()
{
    if (!std::exchange(m_active, true) && m_activeHandler)
        m_activeHandler->Activate();
}

void TGrBaseHandler::Deactivate()
{
    SetZoomRectangleMode(false);
    if (m_active && m_activeHandler)
        m_activeHandler->Deactivate();
    m_active = false;
}

// Input

void TGrBaseHandler::MouseMove(TPoint point, int keys)
{
    if (!m_active)
        return;
    if (TLocalHandler* handler = InputHandler())
        handler->MouseMove(point, keys);
    else if (m_zoomRectangleMode && m_tracking)
        MoveZoomBand(point);
    UpdateCursor();
}

void TGrBaseHandler::LeftButtonDown(TPoint point, int keys)
{
    if (TLocalHandler* handler = InputHandler()) {
        handler->LeftButtonDown(point, keys);
    } else if (m_active && m_zoomRectangleMode && !m_tracking) {
        BeginTracking();
        m_zoomBand = TRect::At(point, {});
        DrawZoomBand(FeedbackPort);
    }
}

void TGrBaseHandler::LeftButtonUp(TPoint point, int keys)
{
    if (TLocalHandler* handler = InputHandler()) {
        handler->LeftButtonUp(point, keys);
        // The click may have made another handler the active one.
        if (TLocalHandler* current = InputHandler())
            current->MouseMove(point, keys);
    } else if (m_zoomRectangleMode && m_tracking) {
        MoveZoomBand(point);
        EndZoomBand();
    }
}

void TGrBaseHandler::DoubleClick(TPoint point, int keys)
{
    if (TLocalHandler* handler = InputHandler())
        handler->DoubleClick(point, keys);
}

void TGrBaseHandler::RightButtonDown(TPoint point, int keys)
{
    if (TLocalHandler* handler = InputHandler())
        handler->RightButtonDown(point, keys);
}

void TGrBaseHandler::MouseLeave()
{
    if (m_active && m_activeHandler)
        m_activeHandler->MouseLeave();
}

void TGrBaseHandler::KeyDown(int key, std::uint32_t keyData)
{
    if (TLocalHandler* handler = InputHandler())
        handler->KeyDown(key, keyData);
    else if (key == gui::VK_ESCAPE)
        SetZoomRectangleMode(false);
    if (m_tracking)
        SendInterfaceCommand(ifcFlushCanvasMessages, gui::WM_MOUSEMOVE);
}

void TGrBaseHandler::KeyUp(int key, std::uint32_t keyData)
{
    if (TLocalHandler* handler = InputHandler())
        handler->KeyUp(key, keyData);
}

void TGrBaseHandler::KeyChar(int character, std::uint32_t keyData)
{
    if (TLocalHandler* handler = InputHandler())
        handler->KeyChar(character, keyData);
}

void TGrBaseHandler::UpdateCursor()
{
    const int ownCursor = m_activeHandler ? m_activeHandler->CursorId() : 0;
    const int id = m_zoomRectangleMode ? ZoomCursor : ownCursor;
    const gui::HCURSOR cursor = id != 0 ? gui::LoadCursor(system::ThisModule(), id) : gui::HCURSOR{};
    gui::SetCursor(cursor ? cursor : gui::IDC_ARROW);
}

void TGrBaseHandler::BeginTracking()
{
    m_tracking = true;
    FeedbackShown = Buffered = false;
}

void TGrBaseHandler::EndTracking()
{
    m_tracking = FeedbackShown = Buffered = false;
}

// Coordinates

TPoint TGrBaseHandler::ToDevice(TPoint point)
{
    LogicalToDevice({&point, 1});
    return point;
}

TPoint TGrBaseHandler::ToLogical(TPoint point)
{
    DeviceToLogical({&point, 1});
    return point;
}

int TGrBaseHandler::HitTolerance()
{
    return std::max(1, ToLogical({TolerancePixels, 0}).X);
}

void TGrBaseHandler::SnapToGrid(TPoint& point) const
{
    TRPoint snapped = PointToRealPoint(point);
    SnapToGrid(snapped);
    point = RealPointToPoint(snapped);
}

void TGrBaseHandler::SnapToGrid(TRPoint& point) const
{
    constexpr double HalfStep = 0.5;
    const TViewPref& pref = ViewPref();
    const TRPoint step = UserUnitsToLogical(pref.GridSpacing());
    if (!pref.SnapToGrid || step.X <= 0 || step.Y <= 0)
        return;
    if (pref.GridMode == TGridMode::TriangularColumns)
        point = Transposed(NearestGridPoint(Transposed(point), Transposed(step), HalfStep));
    else
        point = NearestGridPoint(point, step, pref.GridMode == TGridMode::TriangularRows ? HalfStep : 0);
}

TRPoint TGrBaseHandler::ToUserUnits(TRPoint lengths) const
{
    return lengths / LogicalUnitsPerUserUnit();
}

TRPoint TGrBaseHandler::UserUnitsToLogical(TRPoint lengths) const
{
    return lengths * LogicalUnitsPerUserUnit();
}

} // namespace qor::document
