#pragma once

#include "document/model/GraphDocument.h"
#include "document/model/Hyperlinks.h"
#include "document/shapes/DrawBitmap.h"
#include "document/shapes/DrawGroup.h"
#include "document/shapes/Frames.h"
#include "graphics/bitmaps/Dib.h"
#include "graphics/geometry/Points.h"
#include "graphics/ports/DCPort.h"
#include "graphics/text/TextBuilders.h"
#include "lib/core/MemStream.h"

#include <gtest/gtest.h>

namespace qor::document {

inline const TPenStyle BlackPen({.Width = 3});
inline const TBrushStyle WhiteBrush(graphics::DefaultBrushInfo);
inline const TBrushStyle YellowBrush({.Color = gui::RGB(255, 240, 160)});
inline const TArrowStyle EndArrow({.Heads = {graphics::ArrowHead::BothBarbs | graphics::ArrowHead::Filled}},
                                  graphics::LogicalResolution);

inline TDrawRect& AddRect(TPicture& picture, const TRRect& rect = {0, 0, 100, 50})
{
    return picture.Emplace<TDrawRect>(rect, &BlackPen, &YellowBrush);
}

/// Red above and blue below.
inline TSharedBitmap SampleBitmap()
{
    const std::array colours{gui::RGB(0, 0, 255), gui::RGB(255, 0, 0)};
    auto bitmap = std::make_shared<graphics::TDib>(graphics::TDib::CreateSized(8, 4, 2, colours));
    std::ranges::fill(bitmap->Bits().subspan(bitmap->Bits().size() / 2), 0xFF);
    return bitmap;
}

/// One object of every kind, in rows of five cells of 300 units.
inline void AddEveryKind(TPicture& picture)
{
    const auto cell = [&picture] {
        const TPoint origin{picture.Count() % 5 * 300 + 40, picture.Count() / 5 * 300 + 40};
        return TRRect(origin.X, origin.Y, origin.X + 220, origin.Y + 160);
    };
    const auto zigzag = [&cell] {
        const TRRect box = cell();
        TGeomShape chain;
        chain.AddLinePoint(box.TopLeft());
        chain.AddLinePoint({box.Left + 40, box.Bottom});
        chain.AddCurvePoint({box.Right, box.Top}, {100, 0}, {0, -100});
        return chain;
    };

    picture.Emplace<TDrawLine>(cell().TopLeft(), cell().BottomRight(), &BlackPen, &EndArrow);
    picture.Emplace<TDrawPolyline>(zigzag(), &BlackPen, &EndArrow);
    picture.Emplace<TDrawPolygon>(zigzag(), &BlackPen, &YellowBrush);
    AddRect(picture, cell()).SetShadowSetting({graphics::TShadowPresence::Present, gui::RGB(160, 160, 160), 15, 15});
    picture.Emplace<TDrawRoundRect>(cell(), 0.25F, &BlackPen, &YellowBrush);
    picture.Emplace<TDrawEllipse>(cell(), &BlackPen, &YellowBrush);
    picture.Emplace<TDrawArc>(cell(), cell().TopLeft(), cell().BottomRight(), &BlackPen, &EndArrow);
    const std::array<std::string, 2> lines{"Sample", "text"};
    const TRect textBox = TRect::At(graphics::RealPointToPoint(cell().TopLeft()), {220, 160});
    picture.AddObject(graphics::TextObjectFromStrings(lines, picture, textBox, {}, {}));
    picture.Emplace<TDrawBitmap>(SampleBitmap(), cell());

    const TRRect groupBox = cell();
    const TObjectList members{&AddRect(picture, groupBox),
                              &picture.Emplace<TDrawEllipse>(groupBox, &BlackPen, &WhiteBrush)};
    bool notAdjacent = false;
    TDrawGroup::GroupObjects(picture, members, notAdjacent);

    for (const TFrameKind kind : {TFrameKind::Braces, TFrameKind::Brackets, TFrameKind::Parentheses}) {
        const TRRect box = cell();
        picture.Emplace<TDrawBrackets>(kind, &BlackPen, &WhiteBrush).SetShapeRect(box);
    }
    for (const TFrameKind kind : {TFrameKind::RoundedCallout, TFrameKind::SquareCallout, TFrameKind::OpenCallout}) {
        const TRRect box = cell();
        picture.Emplace<TDrawCallout>(kind, &BlackPen, &YellowBrush).SetShapeRect(box);
    }
    picture.RevalidateAll();
}

std::string BytesOf(auto& stored)
{
    core::TMemStream stream;
    stored.WriteTo(stream);
    EXPECT_TRUE(stream.IsOk());
    return stream.Bytes();
}

inline testing::AssertionResult Near(const TRRect& actual, const TRRect& expected, float slack = 0.5F)
{
    const auto near = [slack](TRPoint a, TRPoint b) { return graphics::RealPointDistance(a, b) <= slack; };
    if (near(actual.TopLeft(), expected.TopLeft()) && near(actual.BottomRight(), expected.BottomRight()))
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << "got " << actual.Left << ", " << actual.Top << ", " << actual.Right << ", "
                                       << actual.Bottom;
}

/// A white bitmap with a port on it; a pixel is a logical unit.
class TCanvas
{
public:
    explicit TCanvas(TSize size) : m_size(size), m_bitmap(gui::CreateBitmap(size)), m_dc(gui::CreateCompatibleDC())
    {
        gui::SelectObject(m_dc.Get(), m_bitmap.Get());
        gui::FillRect(m_dc.Get(), TRect::At({}, size), graphics::WhiteColor);
        Port.AttachDC(m_dc.Get());
    }

    ~TCanvas() { Port.DetachDC(); }

    gui::COLORREF PixelAt(TPoint point) const { return gui::GetPixel(m_dc.Get(), point); }

    /// 32 bits each, from the bottom row.
    std::vector<std::uint8_t> Pixels() const
    {
        std::vector<std::uint8_t> bits(std::size_t{4} * m_size.Width * m_size.Height);
        gui::GetDIBits(m_bitmap.Get(), {.Width = m_size.Width, .Height = m_size.Height, .BitCount = 32}, {}, bits);
        return bits;
    }

private:
    TSize m_size;
    gui::TOwned<gui::HBITMAP> m_bitmap;
    gui::TOwned<gui::HDC> m_dc;

public:
    graphics::TPrnPort Port{graphics::LogicalResolution};
};

} // namespace qor::document
