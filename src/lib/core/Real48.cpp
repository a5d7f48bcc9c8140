#include "lib/core/Stream.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace qor::core {
namespace {

constexpr int ExponentBias = 129;
constexpr int MaxExponent = 255;
constexpr int FractionBits = 39;
constexpr int FractionBytes = 5;
/// The bit above the fraction: the implied 1 of the mantissa, in whose place the sign is stored.
constexpr std::uint64_t TopBit = std::uint64_t{1} << FractionBits;
constexpr std::uint64_t FractionMask = TopBit - 1;

} // namespace

double Real48ToDouble(const TReal48& real)
{
    if (real[0] == 0)
        return 0;
    std::uint64_t bits = 0;
    std::memcpy(&bits, &real[1], FractionBytes);
    const double magnitude = std::ldexp(static_cast<double>(bits | TopBit), real[0] - ExponentBias - FractionBits);
    return (bits & TopBit) != 0 ? -magnitude : magnitude;
}

TReal48 DoubleToReal48(double value)
{
    if (value == 0 || std::isnan(value))
        return {};
    const double largest =
        std::ldexp(static_cast<double>(TopBit | FractionMask), MaxExponent - ExponentBias - FractionBits);
    const double magnitude = std::min(std::abs(value), largest);

    int exponent = std::ilogb(magnitude);
    const auto mantissa = static_cast<std::uint64_t>(std::llround(std::ldexp(magnitude, FractionBits - exponent)));
    if (mantissa == 2 * TopBit)
        ++exponent;
    if (exponent + ExponentBias <= 0)
        return {};

    TReal48 real{static_cast<std::uint8_t>(exponent + ExponentBias)};
    const std::uint64_t bits = (mantissa & FractionMask) | (value < 0 ? TopBit : 0);
    std::memcpy(&real[1], &bits, FractionBytes);
    return real;
}

double TBaseStream::ReadReal48()
{
    return Real48ToDouble(ReadValue<TReal48>());
}

void TBaseStream::WriteReal48(double value)
{
    WriteValue(DoubleToReal48(value));
}

} // namespace qor::core
