#include "lib/core/TextStream.h"

#include <algorithm>

namespace qor::core {
namespace {

constexpr int WindowSize = 10000;
constexpr std::string_view LineEndBytes = "\r\n";

} // namespace

TTextStream::TTextStream(const std::string& fileName, TFileMode mode) : TDosStream(fileName, mode, WindowSize) {}

bool TTextStream::ReadLine(std::string& line)
{
    std::array<char, MaxLineLength + 1> buffer{};
    const int start = GetPosition();
    const int count = std::min(BytesLeft(), static_cast<int>(buffer.size()));
    if (count <= 0)
        return false;
    TDosStream::ReadData(buffer.data(), count);
    if (!IsOk())
        return false;

    const std::string_view scanned(buffer.data(), count);
    line = scanned.substr(0, std::min<std::size_t>(scanned.find_first_of(LineEndBytes), MaxLineLength));
    const std::string_view following = scanned.substr(line.size(), LineEndBytes.size());
    const std::size_t endLength = std::min(following.find_first_not_of(LineEndBytes), following.size());
    SeekTo(start + static_cast<int>(line.size() + endLength));
    return true;
}

void TTextStream::ReadData(void* /*buffer*/, int /*count*/)
{
    RaiseAbstract("ReadData");
}

void TTextStream::WriteData(const void* /*buffer*/, int /*count*/)
{
    RaiseAbstract("WriteData");
}

} // namespace qor::core
