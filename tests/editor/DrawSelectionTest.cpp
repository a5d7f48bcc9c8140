#include "editor/CanvasRig.h"

#include <gmock/gmock.h>
#include <map>

namespace qor::editor {
namespace {

using namespace document;
using namespace graphics;
using testing::ElementsAre;

struct TCommandStates : TGraphInterface
{
    bool HandleCommand(int code, TInterfaceArg command, TInterfaceArg on) override
    {
        if (code == ifcEnableCommand || code == ifcCheckCommand)
            (code == ifcEnableCommand ? Enabled : Checked)[command.Int()] = on.Bool();
        return true;
    }

    std::map<int, bool> Enabled, Checked;
};

/// Notes the undo steps in place of recording them.
struct TDrawing : TDrawLocalHandler
{
    struct TTracer : TBaseDrawActionTracer
    {
        using TBaseDrawActionTracer::TBaseDrawActionTracer;
        void RecordAction(TDrawAction action, TDrawRecordKind) override
        {
            static_cast<TDrawing&>(DrawHandler()).Steps.push_back(action);
        }
    };

    using TDrawLocalHandler::TDrawLocalHandler;
    void CreateInterface() override { Interface = std::make_unique<TCommandStates>(); }
    std::unique_ptr<TBaseDrawActionTracer> CreateTracer() override { return std::make_unique<TTracer>(*this); }

    std::vector<TDrawAction> Steps;
};

class DrawSelection : public testing::Test, public tests::TCanvasRig
{
public:
    DrawSelection() { Drawing.SetMode(DrawCommand::Select, std::make_unique<TDrawModeHandler>(Drawing)); }

    void Select(const TObjectList& objects)
    {
        Repaint();
        Drawing.SelectNone();
        Drawing.TakeOverSelection(objects);
    }

    void Run(int command)
    {
        EXPECT_TRUE(Editor.HandleCommand(command));
        EXPECT_EQ(Debris(), 0) << "after command " << command;
    }

    TObjectList Stack() const { return {Editor.Picture->Objects.begin(), Editor.Picture->Objects.end()}; }

    TDrawing& Drawing = Use<TDrawing>();
    TDrawSelector& Selector = Drawing.Selector();
    TCommandStates& States = static_cast<TCommandStates&>(*Drawing.Interface);
};

MATCHER_P(IsAbout, rect, "")
{
    return RealPointDistance(arg.TopLeft(), rect.TopLeft()) + RealPointDistance(arg.BottomRight(), rect.BottomRight()) <
           0.1;
}

TEST_F(DrawSelection, CommandsPutTheSecondOfTwoObjectsWhereItBelongs)
{
    using namespace DrawCommand;
    const std::pair<int, TRRect> cases[] = {
        {DrawCommand::AlignLeft, {200, 500, 300, 600}},
        {CentreHorizontally, {450, 500, 550, 600}},
        {DrawCommand::AlignTop, {700, 200, 800, 300}},
        {CentreVertically, {700, 350, 800, 450}},
        {FlipLeftToRight, {200, 500, 300, 600}},
        {FlipTopToBottom, {700, 200, 800, 300}},
        {Rotate90, {600, 100, 700, 200}},
    };
    for (const auto& [command, expected] : cases) {
        auto& second = AddShape({700, 500, 800, 600});
        Select({&AddShape({200, 200, 400, 300}), &second});
        Run(command);
        EXPECT_THAT(second.GetExtent(), IsAbout(expected)) << command;
        Run(Delete);
    }
    EXPECT_EQ(Drawing.Steps.size(), 2 * std::size(cases));
    EXPECT_TRUE(Editor.Picture->IsEmpty());
}

TEST_F(DrawSelection, OneObjectIsAlignedAndFittedToTheMargins)
{
    const TRect area = Editor.Document->CurrentPage()->PrintableRect();
    Select({&AddShape({500, 500, 600, 700})});
    Run(DrawCommand::AlignBottom);
    Run(DrawCommand::FitHorizontally);
    EXPECT_THAT(Selector.Bounds(), IsAbout(TRRect(area.Left, area.Bottom - 200, area.Right, area.Bottom)));
}

TEST_F(DrawSelection, RestackingKeepsTheOrderAmongTheSelected)
{
    for (int i = 0; i < 4; ++i)
        AddShape({100 + 50 * i, 100 + 50 * i, 400 + 50 * i, 400 + 50 * i});
    const TObjectList was = Stack();
    Select({was[3], was[1]});
    Run(DrawCommand::SendToBack);
    EXPECT_THAT(Stack(), ElementsAre(was[1], was[3], was[0], was[2]));
    Run(DrawCommand::BringToFront);
    EXPECT_THAT(Stack(), ElementsAre(was[0], was[2], was[1], was[3]));
}

TEST_F(DrawSelection, GroupIsAToggle)
{
    for (int i = 0; i < 3; ++i)
        AddShape({100 + 50 * i, 100 + 50 * i, 400 + 50 * i, 400 + 50 * i});
    const TObjectList was = Stack();
    Select({was[0]});
    EXPECT_FALSE(States.Enabled[DrawCommand::Group]);
    Run(DrawCommand::Group);

    Selector.Add(was[2]);
    Run(DrawCommand::Group);
    EXPECT_EQ(Editor.Picture->Count(), 2);
    EXPECT_TRUE(States.Checked[DrawCommand::Group] && States.Enabled[DrawCommand::Group]);
    Run(DrawCommand::Group);
    EXPECT_THAT(Stack(), ElementsAre(was[1], was[0], was[2]));
    EXPECT_EQ(Selector.Count(), 2);
    EXPECT_THAT(Drawing.Steps, ElementsAre(TDrawAction::Group, TDrawAction::Ungroup));
}

TEST_F(DrawSelection, ASpectrumTurnsOnlyInCompany)
{
    auto& spectrum = AddShape({100, 100, 300, 300});
    spectrum.SetTypeCode(TObjectType::Spectrum);
    Select({&spectrum});
    EXPECT_FALSE(States.Enabled[DrawCommand::Rotate90]);
    Selector.Add(&AddLine({0, 0}, {9, 9}));
    EXPECT_TRUE(States.Enabled[DrawCommand::Rotate90]);
}

TEST_F(DrawSelection, ConnectsLinesByTheirNearestEndsAndConvertsShapes)
{
    auto& middle = AddLine({300, 100}, {500, 100});
    auto& box = AddShape({100, 400, 300, 600});
    Select({&middle, &box, &AddLine({700, 300}, {500.5, 100}), &AddLine({100, 300}, {250, 100})});
    Run(DrawCommand::ConnectLines);
    Run(DrawCommand::ConvertToPolyline);

    ASSERT_EQ(Editor.Picture->Count(), 2);
    EXPECT_THAT(dynamic_cast<TDrawPolyline&>(*Stack()[0]).Chain.Flatten(),
                ElementsAre(TPoint{100, 300}, TPoint{250, 100}, TPoint{300, 100}, TPoint{500, 100}, TPoint{700, 300}));
    EXPECT_EQ(Stack()[1]->TypeCode(), TObjectType::Polygon);
    EXPECT_THAT(Selector.Objects(), ElementsAre(Stack()[1], Stack()[0]));
    EXPECT_FALSE(States.Enabled[DrawCommand::ConnectLines] || States.Enabled[DrawCommand::ConvertToPolyline]);
}

TEST_F(DrawSelection, ColoursChangeOnlyWhatTheyName)
{
    auto& box = AddShape({100, 100, 300, 300});
    Select({&box});
    Drawing.SetPenColour(0xFF);
    Drawing.RemoveFill();
    EXPECT_FALSE(box.IsFilled());
    Drawing.SetFillColour(0xFF00);
    EXPECT_EQ(box.Pen->Info, (TGrPenInfo{3, TLineStyle::Solid, 0xFF}));
    EXPECT_TRUE(box.IsFilled());
    EXPECT_EQ(box.Brush->Info.Color, 0xFF00U);
    EXPECT_EQ(Debris(), 0);
}

TEST_F(DrawSelection, ABandKeepsWhatWasSelectedBeforeAndCopiesTakeOver)
{
    auto& earlier = AddShape({900, 900, 1000, 1000});
    auto& near = AddShape({100, 100, 200, 200});
    AddShape({300, 300, 400, 400});
    Select({&earlier});
    Selector.SelectInRect({0, 0, 500, 500}, 1, true);
    EXPECT_EQ(Selector.Count(), 3);
    Selector.SelectInRect({0, 0, 250, 250}, 1, true);
    EXPECT_THAT(Selector.Objects(), ElementsAre(&earlier, &near));

    const TGraphObject* copy = Selector.Duplicate(&near);
    EXPECT_EQ(copy, Stack().back());
    EXPECT_TRUE(copy->IsSelected() && !near.IsSelected());
    EXPECT_EQ(Debris(), 0);
}

TEST_F(DrawSelection, MovesStayInTheWorkspaceAndShiftKeepsTheDistance)
{
    Select({&AddShape({100, 100, 200, 200})});
    TRPoint last{150, 150};
    Selector.MoveSelection({150, 150}, last, gui::MK_SHIFT, {190, 180});
    EXPECT_EQ(last, TRPoint(200, 150));
    Selector.MoveSelection({150, 150}, last, 0, {-500, 20000});
    EXPECT_EQ(Stack()[0]->GetExtent(), TRRect(0, 14000, 100, 14100));
    EXPECT_EQ(last, TRPoint(50, 14050));

    Selector.ApplyTransform({.Sx = 200, .Dy = 70});
    Selector.KeepInSpace();
    EXPECT_THAT(Selector.Bounds(), IsAbout(TRRect(0, 14000, 14100, 14100)));
}

TEST_F(DrawSelection, TurnsByTenthsOrSnapsTheWholeTurn)
{
    auto& line = AddLine({500, 500}, {600, 500});
    Select({&line});
    const TRPoint centre{500, 500}, start{600, 500};
    TRPoint last = start;
    EXPECT_FLOAT_EQ(Selector.RotateSelection(centre, start, 0, {600, 490}, last), 5.7F);
    EXPECT_NEAR(Selector.RotateSelection(centre, start, gui::MK_SHIFT, {510, 300}, last), 84.3, 0.01);
    EXPECT_LT(RealPointDistance(line.End(), {500, 400}), 0.1);
    EXPECT_EQ(Selector.RotateSelection(centre, start, gui::MK_SHIFT, {490, 300}, last), 0);
}

} // namespace
} // namespace qor::editor
