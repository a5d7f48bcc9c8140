#include "editor/drawing/DrawLocalHandler.h"

#include "lib/window/ScopeExit.h"
#include "platform/gui/Keyboard.h"

namespace qor::editor {

using namespace document;
using namespace graphics;

namespace {

constexpr int HalfPoint = 2;
constexpr int FourPoints = 17;
constexpr int OneCentimetre = 118;

constexpr TGrPenInfo FirstPen{.Width = HalfPoint};
constexpr TGrBrushInfo FirstBrush{.GradientAmount = -128};
constexpr TGrArrowInfo FirstHeadedArrow{.Heads = {ArrowHead::BothBarbs | ArrowHead::Filled}};
constexpr TGrArrowInfo FirstPlainArrow{.HeadWidth = 0, .HeadHeight = 0};
constexpr int FirstFontSize = 24;
constexpr TGrParInfo FirstParagraph{.Alignment = TParAlignment::Justified,
                                    .SpaceBefore = FourPoints,
                                    .SpaceAfter = FourPoints,
                                    .TabStep = OneCentimetre};

int ResolutionOf(const TGrBaseHandler& editor)
{
    return editor.Picture ? editor.Picture->Resolution() : LogicalResolution;
}

} // namespace

TDrawLocalHandler::TDrawLocalHandler(TGrBaseHandler& editHandler, int commandId, std::string statusText)
    : TLocalHandler(editHandler, commandId, std::move(statusText)), Pen(FirstPen), Brush(FirstBrush),
      Font({.Size = FirstFontSize}, ResolutionOf(editHandler)), Paragraph(FirstParagraph),
      HeadedArrow(FirstHeadedArrow, ResolutionOf(editHandler)), PlainArrow(FirstPlainArrow, ResolutionOf(editHandler))
{}

TDrawLocalHandler::~TDrawLocalHandler() = default;

/// Answers zero or false when there is no tool.
template <typename Operation, typename... Args>
auto TDrawLocalHandler::PassToMode(Operation operation, Args&&... args)
{
    using TResult = std::invoke_result_t<Operation, TDrawModeHandler&, Args...>;
    const auto mode = m_mode;
    return mode ? (*mode.*operation)(std::forward<Args>(args)...) : TResult();
}

std::unique_ptr<TBaseDrawActionTracer> TDrawLocalHandler::CreateTracer()
{
    return std::make_unique<TBaseDrawActionTracer>(*this);
}

TBaseDrawActionTracer& TDrawLocalHandler::Tracer()
{
    if (!m_tracer)
        m_tracer = CreateTracer();
    return *m_tracer;
}

bool TDrawLocalHandler::IsActiveHandler() const
{
    return EditHandler().ActiveHandler() == this;
}

void TDrawLocalHandler::SetMode(int command, std::unique_ptr<TDrawModeHandler> mode)
{
    PassToMode(&TDrawModeHandler::Deactivate);
    m_mode.reset();

    SendInterfaceCommand(ifcDrawToolChanging);
    SendInterfaceCommand(command == DrawCommand::EditNodes ? ifcShowNodeControls
                         : command == DrawCommand::Text    ? ifcShowTextControls
                                                           : ifcShowObjectControls);
    SetCommandState(m_modeCommand, 0);
    SetCommandState(command, CommandChecked);

    m_modeCommand = command;
    m_mode = std::move(mode);
    PassToMode(&TDrawModeHandler::Activate);
}

void TDrawLocalHandler::Activate()
{
    SendInterfaceCommand(ifcDrawModeActivated);
    UpdateCommandStates();
    PassToMode(&TDrawModeHandler::Activate);
    if (m_modeCommand == DrawCommand::Paste)
        SetCommandState(DrawCommand::Paste, CommandChecked);
    m_selector.ShowMarks();
}

void TDrawLocalHandler::Deactivate()
{
    PassToMode(&TDrawModeHandler::Deactivate);
    m_selector.Clear();
    if (m_modeCommand == DrawCommand::Paste)
        SetCommandState(DrawCommand::Paste, 0);
    SendInterfaceCommand(ifcDrawModeDeactivated);
}

void TDrawLocalHandler::PictureChanging()
{
    if (!IsActiveHandler())
        return;
    PassToMode(&TDrawModeHandler::PictureChanging);
    m_selector.Clear();
    PassToMode(&TDrawModeHandler::Restart);
}

bool TDrawLocalHandler::HandleCommand(int command)
{
    return PassToMode(&TDrawModeHandler::HandleCommand, command) || RunObjectCommand(command);
}

void TDrawLocalHandler::KeyDown(int key, std::uint32_t keyData)
{
    if (key == gui::VK_ESCAPE)
        EnterSelectMode();
    else
        PassToMode(&TDrawModeHandler::KeyDown, key, keyData);
}

void TDrawLocalHandler::IdleUpdate()
{
    PassToMode(&TDrawModeHandler::IdleUpdate);
    if (!IsActiveHandler())
        return;
    for (const auto& other : EditHandler().LocalHandlers())
        if (other.get() != this)
            other->IdleUpdate();
}

bool TDrawLocalHandler::HasPendingIdleWork()
{
    bool pending = PassToMode(&TDrawModeHandler::HasPendingIdleWork);
    if (pending || !IsActiveHandler())
        return pending;
    for (const auto& other : EditHandler().LocalHandlers())
        if (other.get() != this)
            pending |= other->HasPendingIdleWork();
    return pending;
}

// Colours

void TDrawLocalHandler::SetPenColour(COLORREF colour)
{
    ApplyStyleRecord(TGrPenInfo{MixedMarker, TLineStyle::Visible, colour});
}

void TDrawLocalHandler::RemovePen()
{
    ApplyStyleRecord(TGrPenInfo{MixedMarker, TLineStyle::None, MixedColor});
}

void TDrawLocalHandler::SetFillColour(COLORREF colour)
{
    TGrBrushInfo brush = MixedBrushInfo;
    brush.Kind = TBrushKind::Visible;
    brush.Color = colour;
    TGrFontInfo font = MixedFontInfo;
    font.Color = colour;

    EditHandler().BeginInvalidateBatch();
    const window::TScopeExit endBatch([this] { EditHandler().EndInvalidateBatch(); });
    ApplyStyleRecords(std::array<TDrStyleInfo, 2>{brush, font});
}

void TDrawLocalHandler::RemoveFill()
{
    TGrBrushInfo brush = MixedBrushInfo;
    brush.Kind = TBrushKind::None;
    ApplyStyleRecord(brush);
}

// What the tool answers

bool TDrawLocalHandler::IsSelectionEmpty()
{
    return !m_mode || m_mode->IsSelectionEmpty();
}

void TDrawLocalHandler::MouseMove(TPoint point, int keys)
{
    PassToMode(&TDrawModeHandler::MouseMove, point, keys);
}

void TDrawLocalHandler::LeftButtonDown(TPoint point, int keys)
{
    PassToMode(&TDrawModeHandler::LeftButtonDown, point, keys);
}

void TDrawLocalHandler::LeftButtonUp(TPoint point, int keys)
{
    PassToMode(&TDrawModeHandler::LeftButtonUp, point, keys);
}

void TDrawLocalHandler::DoubleClick(TPoint point, int keys)
{
    PassToMode(&TDrawModeHandler::DoubleClick, point, keys);
}

void TDrawLocalHandler::RightButtonDown(TPoint point, int keys)
{
    PassToMode(&TDrawModeHandler::RightButtonDown, point, keys);
}

void TDrawLocalHandler::MouseLeave()
{
    PassToMode(&TDrawModeHandler::MouseLeave);
}

void TDrawLocalHandler::KeyUp(int key, std::uint32_t keyData)
{
    PassToMode(&TDrawModeHandler::KeyUp, key, keyData);
}

void TDrawLocalHandler::KeyChar(int character, std::uint32_t keyData)
{
    PassToMode(&TDrawModeHandler::KeyChar, character, keyData);
}

void TDrawLocalHandler::DrawMarks()
{
    PassToMode(&TDrawModeHandler::DrawMarks);
}

void TDrawLocalHandler::DrawFeedback(TGraphPort& port)
{
    PassToMode(&TDrawModeHandler::DrawFeedback, port);
}

int TDrawLocalHandler::CursorId()
{
    return PassToMode(&TDrawModeHandler::CursorId);
}

void TDrawLocalHandler::BeforePaint()
{
    PassToMode(&TDrawModeHandler::BeforePaint);
}

void TDrawLocalHandler::AfterPaint()
{
    PassToMode(&TDrawModeHandler::AfterPaint);
}

void TDrawLocalHandler::ExternalNotice(core::TBaseObject* record)
{
    PassToMode(&TDrawModeHandler::ExternalNotice, record);
}

bool TDrawLocalHandler::GetSelectionBounds(TRect& bounds)
{
    return PassToMode(&TDrawModeHandler::GetSelectionBounds, bounds);
}

void TDrawLocalHandler::CopySelection(TPicture& target)
{
    PassToMode(&TDrawModeHandler::CopySelection, target);
}

bool TDrawLocalHandler::PasteFrom(TPicture& source)
{
    return PassToMode(&TDrawModeHandler::PasteFrom, source);
}

void TDrawLocalHandler::SelectNone()
{
    PassToMode(&TDrawModeHandler::SelectNone);
}

void TDrawLocalHandler::SelectRange(int first, int count)
{
    PassToMode(&TDrawModeHandler::SelectRange, first, count);
}

void TDrawLocalHandler::DeleteSelected()
{
    PassToMode(&TDrawModeHandler::DeleteSelected);
}

void TDrawLocalHandler::HandOverSelection(TObjectList& objects)
{
    PassToMode(&TDrawModeHandler::HandOverSelection, objects);
}

void TDrawLocalHandler::TakeOverSelection(const TObjectList& objects)
{
    PassToMode(&TDrawModeHandler::TakeOverSelection, objects);
}

void TDrawLocalHandler::ApplyStyleRecord(const TStyleRecord& record)
{
    PassToMode(&TDrawModeHandler::ApplyStyleRecord, record);
}

void TDrawLocalHandler::ApplyStyleRecords(std::span<const TDrStyleInfo> records)
{
    PassToMode(&TDrawModeHandler::ApplyStyleRecords, records);
}

} // namespace qor::editor
