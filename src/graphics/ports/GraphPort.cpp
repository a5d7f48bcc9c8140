#include "graphics/ports/GraphPort.h"

namespace qor::graphics {
namespace {

constexpr int DrawingResolution = 300;
constexpr double MillimetresInInch = 25.4;
constexpr double PointsInInch = 72;

} // namespace

TPoint AlignInRect(const TRect& rect, TSize block, std::uint8_t alignment)
{
    const auto offset = [](int nibble, int room) {
        return nibble == AlignRight ? room : nibble == AlignCentre ? room / 2 : 0;
    };
    return {rect.Left + offset(alignment & 0x0F, rect.Width() - block.Width),
            rect.Top + offset(alignment >> 4, rect.Height() - block.Height)};
}

int TGraphPort::Resolution() const
{
    return DrawingResolution;
}

void TGraphPort::DrawFrame(const TRect& rect)
{
    const TPoint topRight{rect.Right, rect.Top};
    const TPoint bottomLeft{rect.Left, rect.Bottom};
    DrawLine(rect.TopLeft(), topRight);
    DrawLine(topRight, rect.BottomRight());
    DrawLine(rect.BottomRight(), bottomLeft);
    DrawLine(bottomLeft, rect.TopLeft());
}

float TGraphPort::ToInches(float length) const
{
    return static_cast<float>(double{length} / Resolution());
}

float TGraphPort::ToMillimetres(float length) const
{
    return static_cast<float>(length * MillimetresInInch / Resolution());
}

float TGraphPort::ToPoints(float length) const
{
    return static_cast<float>(length * PointsInInch / Resolution());
}

float TGraphPort::FromInches(float inches) const
{
    return static_cast<float>(double{inches} * Resolution());
}

float TGraphPort::FromMillimetres(float millimetres) const
{
    return static_cast<float>(millimetres / MillimetresInInch * Resolution());
}

float TGraphPort::FromPoints(float points) const
{
    return static_cast<float>(points / PointsInInch * Resolution());
}

} // namespace qor::graphics
