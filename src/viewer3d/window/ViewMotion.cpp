// What the mouse, the keys and the timers do in the view: turning the model, and measuring in it.

#include "controls/lines/LineControls.h"
#include "lib/window/Help.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"
#include "viewer3d/res/Viewer.rh"
#include "viewer3d/window/RotavueWindow.h"

#include <cmath>
#include <numbers>

namespace qor::viewer3d {

using namespace gui;
using enum TDisplayStyle;

namespace {

constexpr WPARAM RotationTimer = 1, StyleTimer = 2;
constexpr unsigned RotationInterval = 40, StyleInterval = 5000;

/// In the order of their commands.
constexpr std::array Measures{TMeasure::Distance, TMeasure::BondAngle, TMeasure::TorsionAngle};

TMeasure NextMeasure(TMeasure mode)
{
    return mode == Measures.back() ? Measures.front() : static_cast<TMeasure>(static_cast<int>(mode) + 1);
}

TDisplayStyle NextStyle(TDisplayStyle style, bool dotsOn)
{
    switch (style) {
    case Wireframe:
        return Sticks;
    case Sticks:
        return BallsAndSticks;
    case BallsAndSticks:
        return dotsOn ? Disks : Spacefill;
    case Spacefill:
        return DotsOnly;
    case DotsOnly:
        return Disks;
    default:
        return Wireframe;
    }
}

enum class TDotsChange
{
    Off,
    Keep,
    Toggle
};

struct TLook
{
    TDisplayStyle Style;
    TDotsChange Dots;
    int Weight;
};

// clang-format off
constexpr TLook Looks[] = {
    {Wireframe,      TDotsChange::Off,    1}, {Wireframe,      TDotsChange::Toggle, 1},
    {Sticks,         TDotsChange::Off,    1}, {Sticks,         TDotsChange::Toggle, 1},
    {BallsAndSticks, TDotsChange::Off,    1}, {BallsAndSticks, TDotsChange::Toggle, 4},
    {Disks,          TDotsChange::Keep,   1}, {Disks,          TDotsChange::Toggle, 1},
    {DotsOnly,       TDotsChange::Off,    1}, {Spacefill,      TDotsChange::Off,    6}};
// clang-format on

} // namespace

// Mouse and keys

void TRotavueWindow::WMLButtonDown(TMessage& message)
{
    TakeFocus();
    m_mouse.Press(PointFromParam(message.LParam));
    SetCapture(Handle());
}

void TRotavueWindow::WMMouseMove(TMessage& message)
{
    window::SetHelpContext(window::HelpFinderContext);
    const TPoint point = PointFromParam(message.LParam);
    if ((message.WParam & MK_LBUTTON) == 0)
        HoverPick(point);
    else if (m_mouse.Pressed())
        RotateAndRedraw(m_mouse.DragTo(point));
}

void TRotavueWindow::WMLButtonUp(TMessage&)
{
    ReleaseCapture();
    if (m_mouse.Release() && m_measurement.Mode() != TMeasure::None) {
        m_measurement.ClickPick();
        ShowMeasurement();
    }
}

void TRotavueWindow::WMRButtonDown()
{
    if (m_measurement.Mode() != TMeasure::None)
        SetMeasure(NextMeasure(m_measurement.Mode()));
    else
        SetStyle(NextStyle(m_holder.Style, m_holder.Buffer.DotsOn));
}

void TRotavueWindow::WMKeyDown(TMessage& message)
{
    const int key = LOWORD(message.WParam);
    const TTurn turn{(key == VK_RIGHT) - (key == VK_LEFT), (key == VK_UP) - (key == VK_DOWN)};
    if (turn == TTurn{})
        DefaultMessage(message);
    else
        RotateAndRedraw(turn);
}

// Rotation

void TRotavueWindow::RotateAndRedraw(TTurn turn)
{
    if (turn == TTurn{} || !m_holder.Molecule)
        return;
    m_holder.Rotate(TAxis::Vertical, turn.AboutVertical);
    m_holder.Rotate(TAxis::Horizontal, turn.AboutHorizontal);
    SetModified();
    const TRect picture = PictureRect();
    InvalidateRect(Handle(), &picture, false);
    Update();
}

void TRotavueWindow::ToggleRotation(TRotation rotation)
{
    SetRotation(m_rotation == rotation ? TRotation::Off : rotation);
}

void TRotavueWindow::SetRotation(TRotation rotation)
{
    m_rotation = rotation;
    m_burstTicks = 0;
    CheckCommand(CM_AUTO_ROTATE, rotation == TRotation::Plain);
    CheckCommand(CM_AUTO_STYLE, rotation == TRotation::ChangingStyle);

    KillTimer(Handle(), RotationTimer);
    KillTimer(Handle(), StyleTimer);
    if (rotation != TRotation::Off)
        SetTimer(Handle(), RotationTimer, RotationInterval);
    if (rotation == TRotation::ChangingStyle)
        SetTimer(Handle(), StyleTimer, StyleInterval);
}

void TRotavueWindow::WMTimer(TMessage& message)
{
    if (message.WParam == StyleTimer)
        return ChangeLookAtRandom();
    if (m_burstTicks == 0)
        StartRotationBurst();
    --m_burstTicks;
    RotateAndRedraw(m_burstStep);
}

int TRotavueWindow::Random(int count)
{
    return std::uniform_int_distribution(0, count - 1)(m_random);
}

void TRotavueWindow::StartRotationBurst()
{
    constexpr int DegreesPerTick = 10, ShortestBurst = 10, BurstLengths = 19, Directions = 89;
    const double direction = 90 * std::numbers::pi / (Random(Directions) + 1);
    const auto step = [this](double share) { return static_cast<int>(DegreesPerTick * share) * (2 * Random(2) - 1); };
    m_burstStep = {step(std::sin(direction)), step(std::cos(direction))};
    m_burstTicks = ShortestBurst + Random(BurstLengths);
}

void TRotavueWindow::ChangeLookAtRandom()
{
    const auto weightAt = [](double position) { return Looks[static_cast<int>(position)].Weight; };
    const TLook& look = Looks[std::discrete_distribution<>(std::size(Looks), 0, std::size(Looks), weightAt)(m_random)];
    if (look.Dots != TDotsChange::Keep)
        SetDots(look.Dots == TDotsChange::Toggle && !m_holder.Buffer.DotsOn);
    SetStyle(look.Style);
}

// Measuring

void TRotavueWindow::ToggleMeasure(TMessage& message)
{
    const TMeasure mode = Measures[window::CommandId(message) - CM_DISTANCE];
    SetMeasure(m_measurement.Mode() == mode ? TMeasure::None : mode);
}

void TRotavueWindow::SetMeasure(TMeasure mode)
{
    m_measurement.Start(mode);
    for (int command = CM_DISTANCE; const TMeasure measure : Measures)
        CheckCommand(command++, measure == mode);
    m_statusLine.HideControl(&m_measurementField);
    if (mode != TMeasure::None) {
        m_measurementField.SetText(m_measurement.Prompt());
        m_statusLine.InsertLeft(-1, &m_measurementField);
    }
    Invalidate();
}

void TRotavueWindow::HoverPick(TPoint point)
{
    const TRect picture = PictureRect();
    if (picture.Contains(point) && m_measurement.HoverPick({point.X - picture.Left, picture.Bottom - 1 - point.Y}))
        ShowMeasurement();
}

void TRotavueWindow::ShowMeasurement()
{
    m_measurementField.SetText(m_measurement.Text());
    Invalidate();
}

} // namespace qor::viewer3d
