#include "editor/structure/modes/picking/RotSizeHandler.h"

#include "graphics/geometry/Angles.h"
#include "lib/core/Numbers.h"

#include <cmath>

namespace qor::editor {

using namespace graphics;

namespace {

constexpr double AngleStep = 15 * RadiansPerDegree;
constexpr float FactorStep = 0.05F;
constexpr float SmallestFactor = 0.005F;
constexpr float LargestFactor = 20;
constexpr COLORREF RayColor = gui::RGB(0, 128, 127);

std::string Percentage(float factor)
{
    return core::RealToStrFmt(4, 2, factor * 100) + "%";
}

/// Takes what `from` made of the selection to what `to` makes of it.
TRMapping MappingBetween(const TRMapping& from, const TRMapping& to)
{
    const TRPoint scale{to.Scale.X / from.Scale.X, to.Scale.Y / from.Scale.Y};
    return {scale, to.Offset - TRPoint{from.Offset.X * scale.X, from.Offset.Y * scale.Y}};
}

} // namespace

// The mouse

void TRotSizeHandler::LeftButtonDown(TPoint point, int keys)
{
    if (InKeyMove())
        return;
    m_grabbed = m_frames.HitHandle(point);
    m_centre.Update(m_grabbed.Handle, m_bounds, true);
    if (!m_centre.Press(point, m_grabbed.Handle))
        TPSModeHandler::LeftButtonDown(point, keys);
}

void TRotSizeHandler::MouseMove(TPoint point, int keys)
{
    if (!IsTracking() && !Pressed) {
        m_grabbed = m_centre.IsDragged() ? THandleHit{} : m_frames.HitHandle(point);
        m_centre.Hover(point, m_grabbed.Handle, m_bounds);
    }
    if (!m_centre.IsDragged())
        TPSModeHandler::MouseMove(point, keys);
}

void TRotSizeHandler::LeftButtonUp(TPoint point, int keys)
{
    if (!m_centre.IsDragged())
        return TPSModeHandler::LeftButtonUp(point, keys);
    m_centre.Release(point);
    TrackHotObject();
}

TModeCursorState TRotSizeHandler::CursorState() const
{
    return {.Centre = m_centre.Point().value_or(TPoint{}),
            .CentreHot = m_centre.IsHot(),
            .Handle = static_cast<int>(m_grabbed.Handle)};
}

// The drag

void TRotSizeHandler::BeginDrag()
{
    if (m_grabbed)
        BeginSelectionDrag();
    else
        TPSModeHandler::BeginDrag();
}

void TRotSizeHandler::DragStarted()
{
    m_resized = {};
    if (!m_grabbed)
        m_angle = 0;
}

void TRotSizeHandler::DragTo()
{
    if (m_angle)
        RotateStep();
    else
        ResizeStep();
    TPSModeHandler::DragTo();
}

void TRotSizeHandler::DragEnded()
{
    if (std::exchange(m_resized, {}) != TRMapping{})
        Owner.RelayoutSelection();
    TPSModeHandler::DragEnded();
    m_angle.reset();
}

TRPoint TRotSizeHandler::Centre() const
{
    return PointToRealPoint(m_centre.Point().value_or(BandAnchor));
}

void TRotSizeHandler::RotateStep()
{
    constexpr TPoint HintOffset{15, 6};
    float angle = AngleAtVertex(PointToRealPoint(BandAnchor), Centre(), PointToRealPoint(CurrentPoint));
    NormalizeAnglePi(angle);
    if (ShiftHeld())
        angle = static_cast<float>(std::round(angle / AngleStep) * AngleStep);
    ShowHint(core::RealToStrFmt(3, 1, AngleToDegrees(angle)) + "\xB0", HintOffset);
    if (angle != *m_angle)
        Owner.RotateSelection(angle - *m_angle, Centre());
    m_angle = angle;
}

void TRotSizeHandler::EndFeedback()
{
    if (!m_angle)
        return;
    const TRPoint centre = Centre();
    const float length = RealPointDistance(centre, PointToRealPoint(BandCorner));
    const TRPoint turned = RotatedPointTowards(PointToRealPoint(BandAnchor), centre, *m_angle, length);
    const TGrPenInfo pen = Feedback.Pen.Info;
    Feedback.Pen.SetSolid(0, RayColor);
    Feedback.DrawLine(RealPointToPoint(centre), BandAnchor);
    Feedback.DrawLine(RealPointToPoint(centre), RealPointToPoint(turned));
    Feedback.Pen.SetInfo(pen);
}

TRPoint TRotSizeHandler::ResizeFactors() const
{
    const TRPoint arm = PointToRealPoint(m_grabbed.Point) - Centre();
    const TRPoint reach = PointToRealPoint(CurrentPoint) - Centre();
    const TPoint sides = HandleSides(m_grabbed.Handle);
    TRPoint factors{sides.X != 0 ? reach.X / NonZeroReal(arm.X) : 1, sides.Y != 0 ? reach.Y / NonZeroReal(arm.Y) : 1};

    const bool corner = sides.X != 0 && sides.Y != 0;
    if (corner && !ShiftHeld()) {
        const float factor = std::hypot(reach.X, reach.Y) / NonZeroReal(std::hypot(arm.X, arm.Y));
        factors = {factor * RealSign(factors.X), factor * RealSign(factors.Y)};
    } else if (!corner && ShiftHeld()) {
        float& moving = sides.X != 0 ? factors.X : factors.Y;
        moving = RoundRealToMultiple(moving, FactorStep);
    }
    ClampMagnitude(factors.X, SmallestFactor, LargestFactor);
    ClampMagnitude(factors.Y, SmallestFactor, LargestFactor);
    return factors;
}

void TRotSizeHandler::ResizeStep()
{
    constexpr TPoint HintOffset{0, 15};
    m_centre.Update(m_grabbed.Handle, m_bounds, true);
    const TRPoint centre = Centre();
    const TRPoint factors = ResizeFactors();
    const TPoint sides = HandleSides(m_grabbed.Handle);
    if (sides.X != 0 && sides.Y != 0 && ShiftHeld())
        ShowHint("w:" + Percentage(factors.X) + " h:" + Percentage(factors.Y), HintOffset);
    else
        ShowHint(Percentage(sides.X != 0 ? factors.X : factors.Y), HintOffset);

    const TRMapping mapping{factors, centre - TRPoint{centre.X * factors.X, centre.Y * factors.Y}};
    if (mapping != m_resized)
        Owner.ScaleSelection(MappingBetween(std::exchange(m_resized, mapping), mapping));
}

// The marks

void TRotSizeHandler::DrawMarks()
{
    if (!Owner.SuppressMarks && !BandActive)
        m_frames.Draw();
    m_centre.Draw();
}

void TRotSizeHandler::FollowSelection()
{
    m_frames.Collect();
    m_bounds = Owner.SelectionBounds();
    // What a press has grabbed stays grabbed until the release.
    if (!ButtonDown)
        m_grabbed = m_frames.HitHandle(CurrentPoint);
    m_centre.Update(m_grabbed.Handle, m_bounds, false);
}

void TRotSizeHandler::PickHotObject()
{
    FollowSelection();
    TPSModeHandler::PickHotObject();
}

void TRotSizeHandler::TrackHotObject()
{
    Owner.ClearHotObject();
    EraseMarks();
    FollowSelection();
    DrawMarks();
    TPSModeHandler::TrackHotObject();
}

void TRotSizeHandler::Activate()
{
    TPSModeHandler::Activate();
    TrackHotObject();
}

void TRotSizeHandler::Deactivate()
{
    TPSModeHandler::Deactivate();
    Owner.ClearHotObject();
    EraseMarks();
    PictureChanging();
}

void TRotSizeHandler::PictureChanging()
{
    m_frames.Clear();
    m_centre.Reset();
    m_grabbed = {};
    m_bounds = EmptyBounds;
}

} // namespace qor::editor
