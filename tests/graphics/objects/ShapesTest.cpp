#include "SpyPort.h"
#include "graphics/geometry/Points.h"
#include "graphics/objects/BaseDrawObject.h"
#include "graphics/objects/CurveBuilder.h"
#include "lib/core/MemStream.h"

#include <gtest/gtest.h>

using namespace qor;
using namespace qor::core;
using namespace qor::graphics;

namespace {

using TPoints = std::vector<TPoint>;

const TPoints Triangle{{0, 0}, {400, 0}, {400, 300}};
const TPenStyle Pen({4, TLineStyle::Dash, 0xFF});
const TBrushStyle Brush(DefaultBrushInfo);

class TShape : public TBaseDrawObject
{
public:
    TShape(TBasePicture* picture, TGeomShape chain, const TBrushStyle* brush, const TArrowStyle* arrow = nullptr)
        : TBaseDrawObject(TObjectType::Polygon, picture, std::move(chain), &::Pen, brush, arrow)
    {}
    TShape(const TShape& source, TBasePicture* picture) : TBaseDrawObject(source, picture) {}
    TShape(TBaseStream& stream, TBasePicture* picture) : TBaseDrawObject(TObjectType::Polygon, stream, picture) {}

    std::unique_ptr<TGraphObject> Clone(TBasePicture* picture) const override
    {
        return std::make_unique<TShape>(*this, picture);
    }
};

bool Near(TRPoint a, TRPoint b)
{
    return RealPointDistance(a, b) < 0.01F;
}

} // namespace

TEST(GeomShape, ASmoothCurveHasTangentsExceptAtItsEnds)
{
    const TGeomShape open = CurveThroughPoints(Triangle, true, false, 4);
    EXPECT_EQ(open.First()->Outgoing, TRPoint());
    EXPECT_EQ(open.Last()->Incoming, TRPoint());
    EXPECT_TRUE(Near(open.VertexAt(1)->Incoming, {60, 45}));
    EXPECT_GT(open.GetBounds().Right, 400);

    const TGeomShape closed = CurveThroughPoints(Triangle, true, true, 4);
    EXPECT_TRUE(Near(closed.First()->Incoming, {0, -100}));
    EXPECT_EQ(closed.Flatten().back(), Triangle.front());
    EXPECT_EQ(CurveThroughPoints(std::span(Triangle).first(2), true, true, 4).Flatten(), (TPoints{{0, 0}, {400, 0}}));
}

TEST(GeomShape, SplittingAndReversingKeepTheCurve)
{
    TGeomShape chain;
    chain.AddLinePoint({-50, 0});
    TVertex& start = chain.AddLinePoint({0, 0});
    chain.AddCurvePoint({300, 0}, {0, 200}, {100, -100});
    const TRPoint early = start.PointAt(0.125F);
    const TRPoint late = start.PointAt(0.625F);

    EXPECT_TRUE(Near(chain.SplitSegment(start, 0.25F)->PointAt(0.5F), late));
    EXPECT_TRUE(Near(start.PointAt(0.5F), early));
    chain.Reverse();
    EXPECT_TRUE(Near(chain.First()->PointAt(0.5F), late));
    EXPECT_FALSE(start.IsCurve());
}

TEST(GeomShape, JoinsAndOpensChains)
{
    TGeomShape chain(TPoints{{0, 0}, {10, 0}}, false);
    chain.JoinChain({TPoints{{30, 0}, {11, 0}}, false}, true, false);
    chain.JoinChain({TPoints{{0, 5}, {0, 9}}, false}, false, true);
    EXPECT_EQ(chain.Flatten(), (TPoints{{0, 9}, {0, 5}, {0, 0}, {10, 0}, {30, 0}}));

    chain.CloseWithLine();
    chain.DeleteVertex(chain.First());
    chain.OpenAfter(chain.VertexAt(1));
    EXPECT_EQ(chain.Flatten(), (TPoints{{10, 0}, {30, 0}, {0, 5}, {0, 0}}));
}

TEST(Vertex, TheOppositeControlFollowsTheRules)
{
    const TGeomShape chain = CurveThroughPoints(Triangle, true, false, 4);
    TVertex& vertex = *chain.VertexAt(1);
    vertex.ApplySmooth();
    vertex.SetOutgoingControl({400, 20});
    EXPECT_TRUE(Near(vertex.Incoming, {0, 75}));
    vertex.ApplySymmetric();
    EXPECT_TRUE(Near(vertex.Outgoing, {0, 47.5}));

    chain.First()->MakeStraight();
    vertex.SetOutgoingControl({450, 80});
    EXPECT_TRUE(Near(vertex.Outgoing, {50, 0}));
}

TEST(Shape, IsHitOnItsLineAndInsideOnlyWhenFilled)
{
    const TShape hollow(nullptr, {Triangle, true}, nullptr);
    TShape filled(nullptr, {Triangle, true}, &Brush);
    EXPECT_TRUE(hollow.HitTest({200, -5}, 3));
    EXPECT_FALSE(hollow.HitTest({200, -6}, 3));
    EXPECT_FALSE(hollow.HitTest({300, 100}, 3));
    EXPECT_TRUE(filled.HitTest({300, 100}, 3));

    filled.RotateAbout({400, 0}, 1, 0);
    EXPECT_EQ(filled.GetExtent(), TRRect(400, 0, 700, 400));
}

TEST(Shape, CopiesAndLoadsWithItsStylesAndShadow)
{
    TBasePicture picture(300);
    TShape shape(&picture, CurveThroughPoints(Triangle, true, true, 4), &Brush);
    shape.SetShadowSetting({TShadowPresence::Present, MixedColor, 30, -20});
    shape.Zoom({{2, 2}});
    TMemStream stored;
    shape.WriteTo(stored);
    stored.SeekTo(0);

    TBasePicture other(300);
    TSpyPort port;
    TShape(stored, &picture).Clone(&other)->Draw(port);
    ASSERT_EQ(port.Figures.size(), 2U);
    EXPECT_EQ(port.Figures[0].Points.front(), (TPoint{60, -40}));
    EXPECT_EQ(port.Figures[0].Brush.Color, 0x808080U);
    EXPECT_EQ(port.Figures[1].Pen, (TGrPenInfo{8, TLineStyle::Dash, 0xFF}));
    EXPECT_EQ(other.StyleCount(), 0);

    TMemStream cut(stored.Bytes().substr(0, stored.Bytes().size() - 1));
    EXPECT_THROW(TShape(cut, &picture), EFail);
    EXPECT_EQ(shape.Pen->UseCount(), 1);
}

TEST(Shape, ExchangesOnlyTheStylesItHas)
{
    TBasePicture picture(300);
    TShape line(&picture, {Triangle, false}, nullptr);
    TShape area(&picture, {Triangle, true}, &Brush);
    area.SetStyleAttribute(TGrPenInfo{9, TLineStyle::Mixed, MixedColor});
    line.SetStyleAttribute(DefaultBrushInfo);

    bool first = true;
    TGrBrushInfo brush;
    line.CollectStyle(first, brush);
    EXPECT_TRUE(first);

    TGrPenInfo pen;
    line.CollectStyle(first, pen);
    area.CollectStyle(first, pen);
    EXPECT_EQ(pen, (TGrPenInfo{MixedMarker, TLineStyle::Dash, 0xFF}));
}

TEST(Arrow, AnEquilibriumHasItsBarbsOnTheOutside)
{
    TBasePicture picture(72);
    const TArrowStyle style({{17, 0, 0, 19}, 4, 8, 3}, 72);
    const TShape arrow(&picture, {TPoints{{0, 0}, {100, 0}}, false}, nullptr, &style);
    TSpyPort port;
    arrow.Draw(port);

    ASSERT_EQ(port.Figures.size(), 4U);
    EXPECT_EQ(port.Figures[0].Points, (TPoints{{0, -2}, {92, -2}}));
    EXPECT_EQ(port.Figures[1].Points, (TPoints{{8, 2}, {100, 2}}));
    EXPECT_EQ(port.Figures[2].Points, (TPoints{{92, -5}, {100, -2}, {92, -2}, {92, -5}}));
    EXPECT_EQ(port.Figures[3].Points, (TPoints{{8, 2}, {0, 2}, {8, 5}, {8, 2}}));
    EXPECT_EQ(port.Figures[3].Pen.Style, TLineStyle::Solid);
    EXPECT_EQ(style.HeadDirection(arrow.Chain, false, 1), TRPoint(-1, 0));
}
