#include "platform/gui/drawing/Context.h"

#include "platform/gui/Screen.h"
#include "platform/gui/drawing/ObjectTable.h"
#include "platform/gui/drawing/Typeface.h"

#include <QGuiApplication>
#include <QScreen>

namespace qor::gui {
namespace {

auto& Contexts()
{
    return Immortal<TObjectTable<HDC, std::unique_ptr<TContext>>>();
}

QSize ScreenSize()
{
    EnsureToolkit();
    const QScreen* screen = QGuiApplication::primaryScreen();
    return screen ? screen->size() : QSize(0, 0);
}

int ScreenCapability(TDeviceCap cap)
{
    constexpr int TrueColorBits = 32;
    constexpr double MillimetresPerPixel = 25.4 / ScreenPixelsPerInch;
    switch (cap) {
    case HORZSIZE:
        return qRound(ScreenSize().width() * MillimetresPerPixel);
    case VERTSIZE:
        return qRound(ScreenSize().height() * MillimetresPerPixel);
    case HORZRES:
        return ScreenSize().width();
    case VERTRES:
        return ScreenSize().height();
    case BITSPIXEL:
        return TrueColorBits;
    case LOGPIXELSX:
    case LOGPIXELSY:
        return ScreenPixelsPerInch;
    default:
        return 0;
    }
}

} // namespace

HDC AddContext(std::unique_ptr<TContext> context)
{
    return Contexts().Add(std::move(context));
}

TContext* FindContext(HDC dc)
{
    const auto* context = Contexts().Find(dc);
    return context ? context->get() : nullptr;
}

void DeleteDC(HDC dc)
{
    Contexts().Remove(dc);
}

int GetDeviceCaps(HDC dc, TDeviceCap cap)
{
    const TContext* context = FindContext(dc);
    return context ? context->Capability(cap) : ScreenCapability(cap);
}

int TContext::Capability(TDeviceCap cap) const
{
    return ScreenCapability(cap);
}

const TDeviceFont& TContext::Font()
{
    if (!State.Font)
        State.Font = FindFont(SYSTEM_FONT);
    return *State.Font;
}

COLORREF TContext::Resolve(COLORREF colour) const
{
    return ResolveColor(State.Palette, colour);
}

QPointF TContext::Scale() const
{
    const TMapping& mapping = State.Mapping;
    if (mapping.Mode == MM_TEXT || !AppliesMapping())
        return {1, 1};
    const double x = double(mapping.ViewportExt.Width) / mapping.WindowExt.Width;
    const double y = double(mapping.ViewportExt.Height) / mapping.WindowExt.Height;
    if (mapping.Mode != MM_ISOTROPIC)
        return {x, y};
    const double smaller = std::min(std::abs(x), std::abs(y));
    return {std::copysign(smaller, x), std::copysign(smaller, y)};
}

QPointF TContext::ToDevice(TPoint point) const
{
    if (!AppliesMapping())
        return QPointF(point.X, point.Y);
    const TMapping& mapping = State.Mapping;
    const QPointF scale = Scale();
    return {(double(point.X) - mapping.WindowOrg.X) * scale.x() + mapping.ViewportOrg.X,
            (double(point.Y) - mapping.WindowOrg.Y) * scale.y() + mapping.ViewportOrg.Y};
}

QPoint TContext::ToPixel(TPoint point) const
{
    const QPointF exact = ToDevice(point);
    return {ToCoordinate(exact.x()), ToCoordinate(exact.y())};
}

QRect TContext::ToPixels(const TRect& rect) const
{
    const QPoint a = ToPixel(rect.TopLeft());
    const QPoint b = ToPixel(rect.BottomRight());
    return {std::min(a.x(), b.x()), std::min(a.y(), b.y()), std::abs(b.x() - a.x()), std::abs(b.y() - a.y())};
}

TPoint TContext::ToLogical(TPoint pixel) const
{
    const QPointF origin = ToDevice({});
    const QPointF scale = Scale();
    return {ToCoordinate((pixel.X - origin.x()) / scale.x()), ToCoordinate((pixel.Y - origin.y()) / scale.y())};
}

QRect TContext::ClipBox() const
{
    return State.Clip ? (*State.Clip & Bounds()).boundingRect() : Bounds();
}

void TContext::IntersectClip(const QRegion& region)
{
    State.Clip = State.Clip ? *State.Clip & region : region;
    ClipChanged();
}

void TContext::ClipChanged()
{
    static std::uint64_t lastStamp = 0;
    State.ClipStamp = ++lastStamp;
}

} // namespace qor::gui
