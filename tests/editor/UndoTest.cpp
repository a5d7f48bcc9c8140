#include "editor/CanvasRig.h"
#include "editor/undo/EditorActTracer.h"

#include <gmock/gmock.h>

namespace qor::editor {
namespace {

using namespace document;

/// Keeps the whole picture, and tries to record while it restores.
class TPictureAct : public TBaseActionInfo
{
public:
    explicit TPictureAct(TGraphActionList& list) : TBaseActionInfo(list, nullptr)
    {
        Caption = "Draw";
        EnsureSnapshot().AppendCopiesOf(*EditHandler().Picture);
    }

    std::unique_ptr<TBaseActionInfo> Perform() override { return std::make_unique<TPictureAct>(ActionList()); }

    bool RestoreView() override
    {
        if (!TBaseActionInfo::RestoreView())
            return false;
        ActionList().AddAction(Perform());
        EditHandler().Picture->Clear();
        EditHandler().Picture->AppendCopiesOf(*Snapshot());
        return true;
    }
};

class Undo : public testing::Test, public tests::TCanvasRig, public TPageCommands
{
public:
    void Draw()
    {
        History.AddAction(std::make_unique<TPictureAct>(History));
        AddLine({0, 0}, {100, 100});
    }

    void DeleteCurrentPage() override
    {
        Tracer.RecordPageDeletion();
        Editor.Document->DeleteCurrentPage();
        Editor.SetCurrentDocument(Editor.Document);
    }

    void UpdatePageView() override {}
    void UpdatePageCommands() override {}
    void SwitchToDocument(TGraphDocument& document) override { Editor.SetCurrentDocument(&document); }

    TEditorActTracer Tracer{Editor, *this};
};

TEST_F(Undo, KeepsTheLastFiftySteps)
{
    for (int i = 0; i < 55; ++i)
        Draw();
    while (History.CanUndo())
        History.Undo();
    EXPECT_EQ(Editor.Picture->Count(), 5);
    EXPECT_EQ(History.RedoCaption(), "Draw");
    while (History.CanRedo())
        History.Redo();
    EXPECT_EQ(Editor.Picture->Count(), 55);

    History.Undo();
    Draw();
    EXPECT_FALSE(History.CanRedo());
}

TEST_F(Undo, BringsTheViewBackAndModifiesASavedDocument)
{
    Frame.Scroller()->ScrollTo(9, 4);
    Draw();
    Editor.ZoomInAt({5000, 5000});
    for (const auto step : {&TGraphActionList::Undo, &TGraphActionList::Redo, &TGraphActionList::Undo}) {
        Editor.Document->Modified = false;
        (History.*step)();
        EXPECT_TRUE(Editor.Document->Modified);
    }
    EXPECT_EQ(Editor.Zoom, 200);
    EXPECT_EQ(Frame.Scroller()->Position(), (TPoint{9, 4}));
}

TEST_F(Undo, FollowsDocumentsAndEndsWhereOneIsMissing)
{
    TGraphDocument* first = Editor.Document;
    Draw();
    Tracer.RecordDocumentSwitch();
    Editor.NewDocument(true);
    TGraphDocument* second = Editor.Document;
    History.Undo();
    EXPECT_EQ(Editor.Document, first);
    History.Redo();
    EXPECT_EQ(Editor.Document, second);
    EXPECT_FALSE(second->Modified);

    Draw();
    Draw();
    History.DropActionsOf(first);
    EXPECT_EQ(History.UndoCount(), 2);
    Editor.SetCurrentDocument(first);
    History.Undo();
    EXPECT_FALSE(History.CanUndo() || History.CanRedo());
    EXPECT_EQ(first->CurrentPicture()->Count(), 1);
}

TEST_F(Undo, BringsBackTheOnlyPageWithoutAnExtraOne)
{
    AddLine({0, 0}, {100, 100});
    Editor.Document->CurrentPage()->Name = "Scheme";
    DeleteCurrentPage();
    for (int round = 0; round < 2; ++round) {
        EXPECT_TRUE(Editor.Picture->IsEmpty());
        History.Undo();
        EXPECT_EQ(Editor.Document->PageCount(), 1);
        EXPECT_EQ(Editor.Document->PageCaption(), "Scheme");
        EXPECT_EQ(Editor.Picture->Count(), 1);
        History.Redo();
    }
}

TEST_F(Undo, AddsAndTurnsPages)
{
    TGraphDocument& document = *Editor.Document;
    Tracer.RecordPageCreation();
    Editor.AddPage();
    Tracer.RecordPageChange();
    document.GoToFirstPage();
    Editor.SetCurrentDocument(&document);

    document.Modified = false;
    History.Undo();
    EXPECT_EQ(Editor.Picture, document.PictureAt(1));
    EXPECT_FALSE(document.Modified);
    History.Undo();
    EXPECT_EQ(document.PageCount(), 1);
    History.Redo();
    History.Redo();
    EXPECT_EQ(document.PageCount(), 2);
    EXPECT_EQ(Editor.Picture, document.PictureAt(0));
}

TEST_F(Undo, TakesAPasteOutAndPutsItBackSelected)
{
    auto& drawing = Use<TDrawLocalHandler>();
    drawing.SetMode(DrawCommand::Select, std::make_unique<TDrawModeHandler>(drawing));
    for (int i = 0; i < 3; ++i)
        AddShape(TRRect(100 + 200 * i, 100, 250 + 200 * i, 300));
    Tracer.RecordPaste(1, 2);
    drawing.SelectRange(1, 2);
    Repaint();

    History.Undo();
    EXPECT_EQ(Editor.Picture->Count(), 1);
    EXPECT_EQ(Debris(), 0);
    History.Redo();
    EXPECT_THAT(drawing.Selector().Objects(),
                testing::ElementsAre(Editor.Picture->ObjectAt(1), Editor.Picture->ObjectAt(2)));
    EXPECT_EQ(Debris(), 0);

    AddLine({0, 0}, {9, 9});
    History.Undo();
    EXPECT_EQ(Editor.Picture->Count(), 4) << "an unrecorded object makes the paste unsafe to undo";
    EXPECT_FALSE(History.CanRedo());
}

} // namespace
} // namespace qor::editor
