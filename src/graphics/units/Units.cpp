#include "graphics/units/Units.h"

#include "graphics/geometry/Numbers.h"
#include "lib/core/Strings.h"

#include <algorithm>
#include <iterator>

namespace qor::graphics {
namespace {

constexpr double MillimetresPerInch = 25.4;

struct TUnitInfo
{
    std::string_view Name;
    float EditStep = 1;
    double PerInch = 0; ///< 0 for what is not a length.
};

/// In the order of the unit codes.
constexpr TUnitInfo UnitTable[] = {
    {""}, {"\"", 0.5, 1}, {"mm", 10, MillimetresPerInch}, {"cm", 1, 2.54}, {"pt", 24, 72}, {"\xB0"}, {"%"},
};

const TUnitInfo& InfoOf(TUnit unit)
{
    const auto code = static_cast<std::size_t>(unit);
    return UnitTable[code < std::size(UnitTable) ? code : 0];
}

void ClampAxis(int& low, int& high)
{
    const std::int64_t size = std::min<std::int64_t>(std::int64_t{high} - low, LogicalSpaceSize);
    const std::int64_t start = std::max<std::int64_t>(std::min<std::int64_t>(low, LogicalSpaceSize - size), 0);
    low = static_cast<int>(start);
    high = static_cast<int>(start + size);
}

} // namespace

std::string_view UnitName(TUnit unit)
{
    return InfoOf(unit).Name;
}

TUnit ParseUnitName(std::string_view text)
{
    const std::string name = core::LowerCaseStr(text);
    for (const TUnit unit : {TUnit::Inch, TUnit::Millimetre, TUnit::Centimetre, TUnit::Point})
        if (name == UnitName(unit))
            return unit;
    return name == "in" ? TUnit::Inch : TUnit::None;
}

float UnitEditStep(TUnit unit)
{
    return InfoOf(unit).EditStep;
}

float ConvertUnitValue(TUnit from, TUnit to, float value)
{
    const double fromPerInch = InfoOf(from).PerInch;
    const double toPerInch = InfoOf(to).PerInch;
    return fromPerInch == 0 || toPerInch == 0 ? value : static_cast<float>(value / fromPerInch * toPerInch);
}

float DeviceToUnits(TUnit unit, int length, int resolution)
{
    return static_cast<float>(length * InfoOf(unit).PerInch / resolution);
}

int UnitsToDevice(TUnit unit, int resolution, float length)
{
    const double perInch = InfoOf(unit).PerInch;
    return perInch == 0 ? 0 : RealToIntClamped(static_cast<float>(length * (resolution / perInch)));
}

float DeviceToInches(int resolution, float length)
{
    return length / IntToReal(resolution);
}

float DeviceToMillimetres(int resolution, float length)
{
    return static_cast<float>(length * MillimetresPerInch / resolution);
}

float MillimetresToInches(float length)
{
    return static_cast<float>(length / MillimetresPerInch);
}

int MillimetresToDevice(int resolution, float millimetres)
{
    return RoundReal(static_cast<float>(millimetres / MillimetresPerInch * resolution));
}

int InchesToDevice(int resolution, float inches)
{
    return RoundReal(IntToReal(resolution) * inches);
}

bool ClampToLogicalSpace(TRect& rect)
{
    const TRect before = rect;
    ClampAxis(rect.Left, rect.Right);
    ClampAxis(rect.Top, rect.Bottom);
    return rect == before;
}

} // namespace qor::graphics
