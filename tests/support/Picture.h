#pragma once

#include "platform/gui/drawing/Bitmaps.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace qor::tests {

inline constexpr gui::COLORREF White = 0xFFFFFF;
inline constexpr gui::COLORREF Black = 0;
inline constexpr gui::COLORREF Red = gui::RGB(255, 0, 0);

/// What a shell command writes.
inline std::string OutputOf(const std::string& command)
{
    const std::unique_ptr<FILE, decltype(&pclose)> pipe(popen(command.c_str(), "r"), pclose);
    std::string output;
    for (int byte = 0; (byte = std::fgetc(pipe.get())) != EOF;)
        output += static_cast<char>(byte);
    return output;
}

/// A white bitmap with a context that draws on it.
struct TTestPicture
{
    explicit TTestPicture(TSize size) : Size(size), Bitmap(gui::CreateBitmap(size))
    {
        gui::SelectObject(DC, Bitmap.Get());
        gui::FillRect(DC, TRect::At({}, size), White);
    }

    gui::COLORREF At(int x, int y) const { return gui::GetPixel(DC, gui::DPtoLP(DC, TPoint{x, y})); }

    /// Row by row from the top.
    std::vector<gui::COLORREF> Pixels() const
    {
        const gui::TSavedDC saved(DC);
        gui::SetMapping(DC, {});
        std::vector<gui::COLORREF> pixels;
        for (int i = 0; i < Size.Width * Size.Height; ++i)
            pixels.push_back(gui::GetPixel(DC, {i % Size.Width, i / Size.Width}));
        return pixels;
    }

    /// The rectangle around all pixels that are not white.
    TRect Ink() const
    {
        TRect ink;
        const auto pixels = Pixels();
        for (int i = 0; i < std::ssize(pixels); ++i) {
            if (pixels[i] != White)
                ink = ink.United(TRect::At({i % Size.Width, i / Size.Width}, {1, 1}));
        }
        return ink;
    }

    TSize Size;
    gui::TOwned<gui::HBITMAP> Bitmap;
    gui::TOwned<gui::HDC> Context{gui::CreateCompatibleDC()};
    gui::HDC DC = Context.Get();
};

/// The greatest difference in mean colour between two pictures over any square of that side.
inline int LargestLocalDifference(const TTestPicture& a, const TTestPicture& b, int side = 15)
{
    const auto first = a.Pixels();
    const auto second = b.Pixels();
    std::map<std::tuple<int, int, int>, int> sums;
    for (int i = 0; i < std::ssize(first); ++i) {
        for (const int shift : {0, 8, 16})
            sums[{i % a.Size.Width / side, i / a.Size.Width / side, shift}] +=
                int(first[i] >> shift & 255) - int(second[i] >> shift & 255);
    }
    int largest = 0;
    for (const auto& [square, sum] : sums)
        largest = std::max(largest, std::abs(sum) / (side * side));
    return largest;
}

} // namespace qor::tests
