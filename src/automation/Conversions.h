#pragma once

// Between the values of clients and the editor's own.

#include "automation/Values.h"
#include "graphics/objects/GraphObject.h"

namespace qor::chemobjects {
class TEdBond;
}

namespace qor::automation {

/// The length that a standard bond stands for.
inline constexpr double StandardBondAngstroems = 1.33;

double AngstroemsPerUnit();

/// Keeps it within reach of the page. Throws `EOleError` for what is no number.
float ToCoordinate(double value);
int ToRounded(double value);
TRRect ToRealRect(const QorRect& rect);

template <typename Rect>
QorRect ToQorRect(const Rect& rect)
{
    return {double(rect.Left), double(rect.Top), double(rect.Right), double(rect.Bottom)};
}

graphics::TGrPenInfo ToStyle(const QorPen& pen);
graphics::TGrBrushInfo ToStyle(const QorBrush& brush);
graphics::TGrFontInfo ToStyle(const QorFont& font);
QorPen FromStyle(const graphics::TGrPenInfo& pen);
QorBrush FromStyle(const graphics::TGrBrushInfo& brush);
QorFont FromStyle(const graphics::TGrFontInfo& font);

QorGraphObjectType GraphObjectTypeFromCode(graphics::TObjectType code);

QorVardexBondType GetBondType(const chemobjects::TEdBond& bond);
/// `qbt_Null` and unknown values change nothing.
void SetBondType(chemobjects::TEdBond& bond, QorVardexBondType type);

} // namespace qor::automation
