#include "document/model/Hyperlinks.h"
#include "document/shapes/Frames.h"
#include "drawmode/EditingRig.h"
#include "drawmode/nodes/NodeCommands.h"

namespace qor::drawmode {
namespace {

using namespace document;
using namespace editor;

class NodeMode : public EditingRig
{
protected:
    void Edit(TGraphObject& object)
    {
        const THTLink link;
        object.SetLink(&link);
        Select({&object});
        Command(DrawCommand::EditNodes);
    }

    void EditZigzag()
    {
        const std::array<TPoint, 4> points{{{100, 100}, {300, 400}, {500, 100}, {700, 400}}};
        Edit(Picture().Emplace<TDrawPolyline>(TGeomShape(points, false), &Handler.Pen, nullptr));
    }

    void Pick(std::initializer_list<TPoint> vertices)
    {
        Tap({1000, 1000});
        for (const TPoint vertex : vertices)
            Tap(vertex, gui::MK_SHIFT);
    }

    /// Leaves the tool, which must have kept the hyperlink.
    void ExpectResult(const std::string& contents)
    {
        Command(DrawCommand::Select);
        EXPECT_EQ(Contents(), contents);
        for (const TGraphObject* object : Picture().Objects)
            EXPECT_TRUE(object->Link());
        EXPECT_EQ(Debris(), 0);
    }
};

TEST_F(NodeMode, DragsAlignsAndDeletesVertices)
{
    EditZigzag();
    ExpectOneStep("Edit Nodes", [&] { Drag({700, 400}, {800, 600}); });
    Drag({200, 300}, {900, 700});
    ExpectOneStep("Edit Nodes", [&] { Command(DrawCommand::AlignTop); });
    Pick({{100, 100}});
    ExpectOneStep("Delete Nodes", [&] { Command(DrawCommand::Delete); });
    ExpectResult("2: 300 100 800 400;");

    Command(DrawCommand::EditNodes);
    Pick({{300, 400}, {500, 100}});
    ExpectOneStep("Delete Nodes", [&] { Command(DrawCommand::Delete); });
    ExpectResult("");
}

TEST_F(NodeMode, ConnectsAndDisconnects)
{
    EditZigzag();
    ExpectOneStep("Connect Vertices", [&] { Command(NodeCommand::Connect); });
    EXPECT_EQ(Top().TypeCode(), TObjectType::Polygon);
    Pick({{100, 100}, {700, 400}});
    ExpectOneStep("Disconnect Vertices", [&] { Command(NodeCommand::Disconnect); });
    Pick({{500, 100}, {300, 400}});
    ExpectOneStep("Disconnect Vertices", [&] { Command(NodeCommand::Disconnect); });
    ExpectResult("2: 500 100 700 400;2: 100 100 300 400;");
}

TEST_F(NodeMode, ABentLineBecomesAPolyline)
{
    Edit(AddLine({100, 500}, {700, 500}));
    Pick({{100, 500}, {700, 500}});
    Command(NodeCommand::ConvertToCurve);
    Pick({{100, 500}});
    Press({300, 500});
    Editor.MouseMove({300, 50}, 0);
    EXPECT_EQ(Debris(), 0);
    Editor.LeftButtonUp({300, 50}, 0);
    ExpectResult("2: 100 300 700 500;");
}

TEST_F(NodeMode, ASmoothVertexKeepsItsControlsInLine)
{
    Edit(AddLine({100, 500}, {700, 500}));
    Pick({{100, 500}, {700, 500}});
    Command(NodeCommand::AddNodes);
    Command(NodeCommand::ConvertToCurve);
    Pick({{400, 500}});
    Command(NodeCommand::Smooth);
    Drag({500, 500}, {400, 300});
    EXPECT_EQ(graphics::RealPointToPoint(Top().Chain.VertexAt(1)->IncomingControl()), (TPoint{400, 600}));
    EXPECT_EQ(Debris(), 0);
}

TEST_F(NodeMode, ARectangleIsRoundedOnlyWhileItHasARadius)
{
    Edit(AddShape({100, 100, 700, 500}));
    ExpectResult("3: 100 100 700 500;");
    Command(DrawCommand::EditNodes);
    ExpectOneStep("Edit Nodes", [&] { Drag({700, 500}, {600, 400}); });
    EXPECT_FLOAT_EQ(Top<TDrawRoundRect>().CornerRatio(), 0.25F);
    ExpectResult("4: 100 100 700 500;");
    Command(DrawCommand::EditNodes);
    Drag({200, 200}, {50, 50});
    ExpectResult("3: 100 100 700 500;");
}

TEST_F(NodeMode, AnArcEndRunsAlongItsEllipse)
{
    Edit(Picture().Emplace<TDrawArc>(TRRect{100, 100, 500, 500}, TRPoint{100, 300}, TRPoint{300, 100}, &Handler.Pen,
                                     nullptr));
    ExpectOneStep("Edit Nodes", [&] { Drag({300, 100}, {800, 300}); });
    ExpectResult("6: 100 100 500 300;");
}

TEST_F(NodeMode, BracketArmsStopAtTheMiddle)
{
    auto& brackets = Picture().Emplace<TDrawBrackets>(TFrameKind::Brackets, &Handler.Pen, nullptr);
    brackets.SetShapeRect({100, 100, 500, 400});
    Edit(brackets);
    Drag({100 + static_cast<int>(brackets.Depth()), 100}, {900, 100});
    EXPECT_FLOAT_EQ(brackets.Depth(), 200);
    Drag({300, 100}, {100, 100});
    EXPECT_EQ(brackets.ArmLength, 0);
    EXPECT_EQ(Debris(), 0);
}

TEST_F(NodeMode, ACalloutsTipFollowsItsBox)
{
    auto& callout = Picture().Emplace<TDrawCallout>(TFrameKind::SquareCallout, &Handler.Pen, nullptr);
    callout.SetShapeRect({400, 100, 600, 200});
    Edit(callout);
    const TRPoint& tip = callout.Chain.VertexAt(TDrawCallout::TipVertex)->Position;
    Drag(graphics::RealPointToPoint(tip), {400, 400});
    Drag({400, 200}, {200, 300});
    EXPECT_EQ(graphics::RealRectToRect(callout.GetFrame()), (TRect{200, 100, 600, 300}));
    EXPECT_EQ(graphics::RealPointToPoint(tip), (TPoint{200, 700}));
    EXPECT_EQ(Debris(), 0);
}

TEST_F(NodeMode, AClickOnAnObjectWithoutNodesSelectsIt)
{
    const auto& ellipse = AddShape<TDrawEllipse>({800, 100, 1000, 300});
    EditZigzag();
    Tap({900, 200});
    EXPECT_EQ(Handler.CurrentCommandId(), DrawCommand::Select);
    EXPECT_TRUE(ellipse.IsSelected());
    EXPECT_EQ(Debris(), 0);
}

} // namespace
} // namespace qor::drawmode
