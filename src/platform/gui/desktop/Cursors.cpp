#include "platform/gui/Screen.h"
#include "platform/gui/Window.h"
#include "platform/gui/drawing/Bitmaps.h"
#include "platform/gui/drawing/QtDrawing.h"
#include "platform/gui/toolkit/CanvasPeer.h"
#include "platform/gui/toolkit/Input.h"
#include "platform/gui/toolkit/Toolkit.h"

#include <QApplication>
#include <QCursor>
#include <QRegularExpression>

#include <map>

namespace qor::gui {
namespace {

struct TCursors
{
    /// In the order of their handles.
    std::vector<QCursor> Shapes{Qt::BlankCursor,        Qt::ArrowCursor,   Qt::IBeamCursor,     Qt::WaitCursor,
                                Qt::CrossCursor,        Qt::UpArrowCursor, Qt::SizeFDiagCursor, Qt::SizeBDiagCursor,
                                Qt::SizeHorCursor,      Qt::SizeVerCursor, Qt::SizeAllCursor,   Qt::ForbiddenCursor,
                                Qt::PointingHandCursor, Qt::BusyCursor,    Qt::WhatsThisCursor};
    std::map<const char*, HCURSOR> Loaded;
    HCURSOR Current = IDC_ARROW;
};

TCursors& Cursors()
{
    EnsureToolkit();
    return Immortal<TCursors>();
}

QCursor ReadCursor(std::string_view svg)
{
    const auto spot = QRegularExpression(R"re(data-hotspot="(\d+)[ ,]+(\d+)")re").match(QtText(svg));
    const TOwned bitmap{CreateSvgBitmap(svg)};
    const QPixmap picture = QPixmap::fromImage(ToQImage(bitmap.Get()));

    // Under X11 the hot spot counts the picture's own pixels, whatever its pixel ratio.
    const QPoint hot = QPoint(spot.captured(1).toInt(), spot.captured(2).toInt()) * picture.devicePixelRatio();
    return QCursor(picture, hot.x(), hot.y());
}

} // namespace

HCURSOR LoadCursor(system::HMODULE module, const system::TResourceId& name)
{
    const auto svg = system::FindResource(module, name, system::RT_CURSOR);
    if (!svg)
        return {};
    auto& cursors = Cursors();
    HCURSOR& cursor = cursors.Loaded[svg->data()];
    if (!cursor) {
        cursor = {static_cast<std::uint32_t>(cursors.Shapes.size())};
        cursors.Shapes.push_back(ReadCursor(*svg));
    }
    return cursor;
}

HCURSOR SetCursor(HCURSOR cursor)
{
    auto& cursors = Cursors();
    if (cursor.Value >= cursors.Shapes.size())
        return cursors.Current;
    const HCURSOR old = std::exchange(cursors.Current, cursor);

    // A busy program cannot follow the mouse, so its cursor holds for all windows.
    if (old == IDC_WAIT && cursor != IDC_WAIT)
        QApplication::restoreOverrideCursor();
    if (cursor == IDC_WAIT && old != IDC_WAIT)
        QApplication::setOverrideCursor(Qt::WaitCursor);
    const TCanvasPeer* canvas = CanvasOf(GetCapture() ? GetCapture() : HoveredWindow());
    if (canvas && cursor != IDC_WAIT && canvas->Client().cursor() != cursors.Shapes[cursor.Value])
        canvas->Client().setCursor(cursors.Shapes[cursor.Value]);
    return old;
}

HCURSOR GetCursor()
{
    return Cursors().Current;
}

TPoint GetCursorPos()
{
    EnsureToolkit();
    return SuitePoint(QCursor::pos());
}

void SetCursorPos(TPoint point)
{
    EnsureToolkit();
    QCursor::setPos(QtPoint(point));
}

} // namespace qor::gui
