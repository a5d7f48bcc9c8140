#include "Samples.h"
#include "support/ScratchFolder.h"

namespace qor::document {
namespace {

using namespace graphics;

TEST(Picture, GivesStylesUpWithTheirLastUser)
{
    TPicture picture;
    AddEveryKind(picture);
    TPicture copy(nullptr, picture);
    EXPECT_FALSE(copy.DeleteObject(picture.ObjectAt(0)));

    while (picture.DeleteObject(picture.ObjectAt(0)))
        EXPECT_EQ(picture.StyleCount() == 0, picture.IsEmpty());
    EXPECT_EQ(copy.Count(), 16);
}

TEST(Picture, AppendsUnselectedCopiesEvenOfItself)
{
    TPicture picture;
    AddRect(picture).SetSelected(true);
    picture.AppendCopiesOf(picture);
    ASSERT_EQ(picture.Count(), 2);
    EXPECT_FALSE(picture.ObjectAt(1)->IsSelected());
    EXPECT_EQ(picture.FindObjectAt({50, 25}, 1), picture.ObjectAt(1));
}

TEST(Picture, FitsItsExtentToARectangle)
{
    TPicture picture;
    AddRect(picture, {10, 10, 60, 60});
    picture.Emplace<TDrawEllipse>(TRRect(60, 60, 110, 110), &BlackPen, nullptr);
    picture.FitToRect({0, 100, 800, 300});
    EXPECT_TRUE(Near(picture.GetExtent(), {0, 100, 800, 300}));
    EXPECT_FLOAT_EQ(picture.ObjectAt(0)->LineWidthFactor, 4);
}

TEST(Picture, DrawsInStackingOrderWithoutHiddenObjects)
{
    TPicture picture;
    picture.Emplace<TDrawBitmap>(SampleBitmap(), TRRect(0, 0, 100, 100));
    AddRect(picture, {50, 0, 100, 100});
    AddRect(picture, {0, 0, 100, 100}).Hidden = true;
    picture.Emplace<TDrawBrackets>(TFrameKind::Brackets, &BlackPen, &WhiteBrush).SetShapeRect({0, 0, 100, 100});

    TCanvas canvas({100, 100});
    picture.DrawAll(canvas.Port);
    EXPECT_EQ(canvas.PixelAt({25, 10}), gui::RGB(255, 0, 0));
    EXPECT_EQ(canvas.PixelAt({25, 90}), gui::RGB(0, 0, 255));
    EXPECT_EQ(canvas.PixelAt({75, 50}), YellowBrush.Info.Color);
}

TEST(Group, TakesThePlaceOfItsTopmostMemberAndGivesItBack)
{
    TPicture picture;
    TObjectList all;
    for (int i = 0; i < 4; ++i)
        all.push_back(&AddRect(picture, {i * 100, 0, i * 100 + 50, 50}));
    const auto stacking = [&picture] { return TObjectList(picture.Objects.begin(), picture.Objects.end()); };

    bool notAdjacent = false;
    EXPECT_FALSE(TDrawGroup::GroupObjects(picture, {all[1]}, notAdjacent));
    TDrawGroup* group = TDrawGroup::GroupObjects(picture, {all[2], all[0]}, notAdjacent);
    EXPECT_TRUE(notAdjacent);
    EXPECT_EQ(stacking(), (TObjectList{all[1], group, all[3]}));

    group->MoveBy(0, 10);
    EXPECT_EQ(group->GetExtent(), TRRect(0, 10, 250, 60));
    EXPECT_FALSE(group->HitTest({125, 30}, 3));

    EXPECT_EQ(TDrawGroup::Ungroup(picture, *group), (TObjectList{all[0], all[2]}));
    EXPECT_EQ(stacking(), (TObjectList{all[1], all[0], all[2], all[3]}));
    TDrawGroup::GroupObjects(picture, {all[0], all[2]}, notAdjacent);
    EXPECT_FALSE(notAdjacent);
}

TEST(Document, KeepsBetweenOneAndAHundredPages)
{
    const auto document = TGraphDocument::Create(7);
    document->CurrentPageLayout()->PageWidth = 1234;
    while (document->AddPage()) {
    }
    EXPECT_EQ(document->PageCount(), 100);

    document->GoToPage(500);
    EXPECT_EQ(document->PageCaption(), "Page 100");
    AddRect(*document->PictureAt(0));
    for (int i = 0; i < 100; ++i)
        document->DeleteCurrentPage();
    ASSERT_EQ(document->PageCount(), 1);
    EXPECT_TRUE(document->CurrentPicture()->IsEmpty());
    EXPECT_EQ(document->CurrentPageLayout()->PageWidth, 1234);
}

TEST(Document, IsNamedByItsNumberUntilSaved)
{
    const auto document = TGraphDocument::Create(7);
    EXPECT_EQ(document->FileName, "noname07.vx2");
    EXPECT_EQ(TGraphDocument::CreateNamed("/old/report.rpt")->FileNameOnly(), "report.vx2");

    core::TMemStream stream;
    document->Modified = true;
    document->SaveAs("/tmp/a.vx2", stream);
    EXPECT_EQ(document->Kind, TDocumentKind::File);
    EXPECT_FALSE(document->Modified);

    const auto embedded = TGraphDocument::CreateWithName("Object 1");
    embedded->SaveAs("/tmp/b.vx2", stream);
    EXPECT_EQ(embedded->FileName, "Object 1");
}

TEST(PageOptions, CommittedValuesStartNewOptionsAndLinks)
{
    const tests::TScratchFolder settings;
    THTPageOptions options(nullptr);
    EXPECT_EQ(options.ColorTo, 0x00FFFFU);
    options.ColorTo = 0x123456;
    options.Effect = -1;
    options.Commit();

    const THTPageOptions fresh(nullptr);
    EXPECT_EQ(fresh.Effect, -1);
    const THTDialogOptions dialog(true, 3, &fresh);
    EXPECT_EQ(dialog.Link.ColorTo, 0x123456U);
    EXPECT_EQ(dialog.Link.Page, 5);
}

} // namespace
} // namespace qor::document
