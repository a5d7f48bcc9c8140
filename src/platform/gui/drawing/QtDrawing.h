#pragma once

// Internal to the platform layer: drawing objects as Qt knows them.

#include "platform/gui/drawing/Handles.h"

#include <QColor>
#include <QFont>
#include <QImage>
#include <QRect>

namespace qor::gui {

/// The one font of dialogs, menus and self-drawn controls.
QFont InterfaceQFont();
/// The interface font when the handle is unknown.
QFont ToQFont(HFONT font);

/// The image carries its pixel ratio.
QImage ToQImage(HBITMAP bitmap);
HBITMAP CreateBitmapFromQImage(QImage image);

} // namespace qor::gui
