#include "editor/drawing/DrawSelector.h"
#include "graphics/geometry/Angles.h"
#include "graphics/ports/GraphPort.h"
#include "lib/window/ScopeExit.h"
#include "platform/gui/Messages.h"

#include <cmath>

namespace qor::editor {

using namespace document;
using namespace graphics;

namespace {

constexpr float SpaceSize = LogicalSpaceSize;

/// The same length along the nearest axis.
TRPoint AlongAxis(TRPoint offset)
{
    const float length = std::hypot(offset.X, offset.Y);
    return std::abs(offset.X) > std::abs(offset.Y) ? TRPoint(std::copysign(length, offset.X), 0)
                                                   : TRPoint(0, std::copysign(length, offset.Y));
}

/// As much of a step as keeps the span from `low` to `high` in the workspace.
float StepWithinSpace(float step, float low, float high)
{
    return std::min(std::max(step, -low), SpaceSize - high);
}

float ShiftIntoSpace(float low, float high)
{
    return low < 0 ? -low : std::min(SpaceSize - high, 0.0F);
}

/// The turn from `last` that brings the whole turn from `start` to a multiple of 15 degrees.
float SnappedTurn(TRPoint start, TRPoint last, TRPoint current)
{
    constexpr float Snap = 15;
    constexpr float FullTurn = 360;
    constexpr float Noise = 0.01F;
    const float total = Snap * std::round(AngleBetweenVectors(start, current) / Snap);
    const float turn = std::remainder(total - AngleBetweenVectors(start, last), FullTurn);
    return std::abs(turn) < Noise ? 0 : turn;
}

TRPoint AlignmentOffset(std::uint8_t flags, const TRRect& extent, const TRRect& reference)
{
    switch (flags) {
    case AlignLeft:
        return {reference.Left - extent.Left, 0};
    case AlignRight:
        return {reference.Right - extent.Right, 0};
    case AlignCentre:
        return {reference.Centre().X - extent.Centre().X, 0};
    case AlignTop:
        return {0, reference.Top - extent.Top};
    case AlignBottom:
        return {0, reference.Bottom - extent.Bottom};
    case AlignMiddle:
        return {0, reference.Centre().Y - extent.Centre().Y};
    default:
        return {};
    }
}

/// `rect` with the two sides of `other` that lie on one axis.
TRRect WithSpanOf(const TRRect& rect, const TRRect& other, bool horizontal)
{
    return horizontal ? TRRect(other.Left, rect.Top, other.Right, rect.Bottom)
                      : TRRect(rect.Left, other.Top, rect.Right, other.Bottom);
}

} // namespace

// Steps of a drag

void TDrawSelector::MoveAll(TRPoint offset)
{
    for (TGraphObject* object : m_selected)
        object->MoveBy(offset.X, offset.Y);
}

void TDrawSelector::MoveSelection(TRPoint start, TRPoint& last, int keys, TRPoint current)
{
    if (keys & gui::MK_SHIFT)
        current = start + AlongAxis(current - start);
    const TRPoint step{StepWithinSpace(current.X - last.X, m_bounds.Left, m_bounds.Right),
                       StepWithinSpace(current.Y - last.Y, m_bounds.Top, m_bounds.Bottom)};
    m_lastTransform = {};
    if (IsEmpty() || step == TRPoint{})
        return;
    last += step;
    OffsetRealRect(m_bounds, step.X, step.Y);
    MoveAll(step);
    m_lastTransform = {.Dx = step.X, .Dy = step.Y};
}

float TDrawSelector::RotateSelection(TRPoint centre, TRPoint start, int keys, TRPoint current, TRPoint& last)
{
    constexpr float Tenths = 10;
    m_lastTransform = {};
    if (current == centre || last == centre)
        return 0;
    const TRPoint from = UnitDirection(centre, last);
    const TRPoint to = UnitDirection(centre, current);
    const float angle = keys & gui::MK_SHIFT ? SnappedTurn(UnitDirection(centre, start), from, to)
                                             : std::round(AngleBetweenVectors(from, to) * Tenths) / Tenths;
    if (angle == 0)
        return 0;

    const auto sine = static_cast<float>(std::sin(angle * RadiansPerDegree));
    const auto cosine = static_cast<float>(std::cos(angle * RadiansPerDegree));
    for (TGraphObject* object : m_selected)
        object->RotateAbout(centre, sine, cosine);
    m_lastTransform = {cosine,
                       cosine,
                       sine,
                       -sine,
                       (1 - cosine) * centre.X - sine * centre.Y,
                       (1 - cosine) * centre.Y + sine * centre.X};
    last = centre + from * RealPointDistance(centre, current);
    graphics::ApplyTransform(last, m_lastTransform);
    return angle;
}

void TDrawSelector::MapRect(TRRect& source, TRRect& target)
{
    TRMapping mapping = RealRectMapping(source, target);
    for (const auto axis : {&TRPoint::X, &TRPoint::Y}) {
        if (mapping.Scale.*axis == 0) {
            mapping.Scale.*axis = 1;
            mapping.Offset.*axis = 0;
        }
    }
    TransformRealRect(source, mapping);
    target = source;

    m_lastTransform = {.Sx = mapping.Scale.X, .Sy = mapping.Scale.Y, .Dx = mapping.Offset.X, .Dy = mapping.Offset.Y};
    if (mapping != TRMapping{})
        for (TGraphObject* object : m_selected)
            object->ScaleBy(mapping);
}

void TDrawSelector::MapOnto(TRRect source, TRRect target)
{
    MapRect(source, target);
}

void TDrawSelector::KeepInSpace()
{
    if (m_bounds.Width() > SpaceSize || m_bounds.Height() > SpaceSize) {
        const TRPoint size{std::min(m_bounds.Width(), SpaceSize), std::min(m_bounds.Height(), SpaceSize)};
        MapOnto(m_bounds, {m_bounds.TopLeft(), m_bounds.TopLeft() + size});
        RecomputeBounds();
    }
    const TRPoint shift{ShiftIntoSpace(m_bounds.Left, m_bounds.Right), ShiftIntoSpace(m_bounds.Top, m_bounds.Bottom)};
    if (shift != TRPoint{}) {
        MoveAll(shift);
        RecomputeBounds();
    }
}

void TDrawSelector::ApplyTransform(const TRTransform& transform)
{
    for (TGraphObject* object : m_selected)
        object->Transform(transform);
    RecomputeBounds();
}

void TDrawSelector::RevalidateSelected()
{
    for (TGraphObject* object : m_selected)
        object->Revalidate();
    RecomputeBounds();
}

// Commands

void TDrawSelector::Change(const std::function<void()>& change)
{
    if (IsEmpty())
        return;
    const auto covered = [this] { return SelectionBounds().United(Picture().LinkedObjects.GetBounds()); };
    const TRect before = covered();
    EraseMarks();
    const window::TScopeExit marksBack([this, shown = std::exchange(MarksShown, false)] {
        MarksShown = shown;
        DrawMarks();
    });
    change();
    RevalidateSelected();
    EditHandler().InvalidateRect(before.United(covered()));
}

TRRect TDrawSelector::PrintableArea() const
{
    const TPageStruct& page = *EditHandler().PageLayout;
    return {page.Margins.Left, page.Margins.Top, page.PageWidth - page.Margins.Right,
            page.PageHeight - page.Margins.Bottom};
}

void TDrawSelector::FlipHorizontally()
{
    const TRRect frame = FrameBounds();
    Change([&] { MapOnto(frame, {frame.Right, frame.Top, frame.Left, frame.Bottom}); });
}

void TDrawSelector::FlipVertically()
{
    const TRRect frame = FrameBounds();
    Change([&] { MapOnto(frame, {frame.Left, frame.Bottom, frame.Right, frame.Top}); });
}

void TDrawSelector::Rotate90()
{
    Change([this, centre = FrameBounds().Centre()] {
        for (TGraphObject* object : m_selected)
            object->RotateAbout(centre, 1, 0);
    });
}

void TDrawSelector::Align(std::uint8_t flags)
{
    Change([&] {
        const TRRect reference = IsSingle() ? PrintableArea() : ExtentBounds();
        for (TGraphObject* object : m_selected) {
            const TRPoint offset = AlignmentOffset(flags, object->GetExtent(), reference);
            object->MoveBy(offset.X, offset.Y);
        }
    });
}

void TDrawSelector::Fit(bool horizontal)
{
    Change([&] {
        MapOnto(FrameBounds(), WithSpanOf(FrameBounds(), PrintableArea(), horizontal));
        // What stands out from the frames has to come inside the margins as well.
        MapOnto(ExtentBounds(), WithSpanOf(ExtentBounds(), FrameBounds(), horizontal));
    });
}

} // namespace qor::editor
