#pragma once

// The suite's texts, points and colours as Qt knows them, and back.

#include "platform/gui/Types.h"
#include "platform/system/CodePages.h"

#include <QColor>
#include <QRect>
#include <QString>

namespace qor::gui {

/// Takes Windows-1252 and UTF-8 alike, since captions mix texts and paths.
inline QString QtText(std::string_view text)
{
    return QString::fromStdU16String(system::Utf8ToUtf16(text));
}

inline std::string SuiteText(const QString& text)
{
    return system::FromUtf16(text.toStdU16String());
}

/// Whether a widget's text is what the suite's text stands for, in either direction.
inline bool SameContents(const QString& shown, std::string_view text)
{
    return shown == QtText(text) || SuiteText(shown) == text;
}

inline QPoint QtPoint(TPoint point)
{
    return {point.X, point.Y};
}

inline TPoint SuitePoint(QPoint point)
{
    return {point.x(), point.y()};
}

inline QRect QtRect(const TRect& rect)
{
    return {rect.Left, rect.Top, rect.Width(), rect.Height()};
}

inline TRect SuiteRect(const QRect& rect)
{
    return TRect::At(SuitePoint(rect.topLeft()), {rect.width(), rect.height()});
}

inline QColor QtColor(COLORREF color)
{
    return {GetRValue(color), GetGValue(color), GetBValue(color)};
}

inline COLORREF SuiteColor(const QColor& color)
{
    return RGB(color.red(), color.green(), color.blue());
}

} // namespace qor::gui
