#include "RunningEditor.h"

#include "appbase/TipsDLL.h"
#include "appbase/res/Commands.rh"
#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/model/EdMol.h"
#include "chemobjects/model/Structures.h"
#include "lib/core/FileStream.h"
#include "lib/core/MemStream.h"
#include "molecule/EdMolecule.h"
#include "shell/editor/EditorCommands.h"
#include "support/ScratchFolder.h"

#include <gmock/gmock.h>

namespace qor::shell {
namespace {

using namespace document;
using testing::EndsWith;
using testing::StartsWith;

constexpr std::string_view Methanol = R"(


  2  1  0  0  0  0  0  0  0  0999 V2000
    0.0000    0.0000    0.0000 C   0  0  0  0  0  0  0  0  0  0  0  0
    1.3300    0.0000    0.0000 O   0  0  0  0  0  0  0  0  0  0  0  0
  1  2  1  0  0  0  0
M  END
)";

std::unique_ptr<TPicture> MethanolPicture(int copies = 1)
{
    auto picture = std::make_unique<TPicture>();
    while (copies-- > 0) {
        core::TFixedMemStream stream{Methanol};
        picture->AddObject(chemobjects::ReadMolFileToEdMol(stream, picture.get()));
    }
    return picture;
}

std::string FileText(const std::string& fileName)
{
    core::TBufStream stream{fileName, core::TFileMode::Read};
    return stream.ReadBytes(stream.BytesLeft());
}

TEST_F(RunningEditor, OffersTipsOnlyWithTheirLibrary)
{
    EXPECT_EQ(MenuItem(CM_TIP_OF_THE_DAY) != nullptr, core::TryCreate<appbase::TTipsDLL>() != nullptr);
}

TEST_F(RunningEditor, PageCommandsFollowThePageAndAreUndone)
{
    EXPECT_FALSE(MenuItem(CM_PAGE_NEXT)->Enabled || MenuItem(CM_PAGE_PREVIOUS)->Enabled);
    Handler().PasteAsObjects(*MethanolPicture());
    Command(CM_PAGE_NEW);
    Command(CM_PAGE_FIRST);
    EXPECT_TRUE(MenuItem(CM_PAGE_LAST)->Enabled);
    Command(CM_PAGE_DELETE);
    EXPECT_TRUE(Handler().Picture->IsEmpty());

    Command(CM_EDIT_UNDO);
    EXPECT_EQ(Handler().Document->PageCount(), 2);
    EXPECT_EQ(Handler().Picture->Count(), 1);
    for (int step = 0; step < 3; ++step)
        Command(CM_EDIT_UNDO);
    EXPECT_EQ(Handler().Document->PageCount(), 1);
    EXPECT_TRUE(Handler().Picture->IsEmpty());
    EXPECT_FALSE(MenuItem(CM_EDIT_UNDO)->Enabled);
}

TEST_F(RunningEditor, AnImportTakesTheEmptyPageAndThenNewOnes)
{
    for (const char* name : {"first.wmf", "second.wmf"})
        EXPECT_TRUE(Handler().ImportPictureAsPage(MethanolPicture().get(), name));
    ASSERT_EQ(Handler().Document->PageCount(), 2);
    EXPECT_EQ(Handler().Document->PageCaption(0), "first.wmf");
    EXPECT_EQ(Handler().Picture->Count(), 1);
}

TEST_F(RunningEditor, EachDocumentKeepsItsZoom)
{
    Handler().SetZoomKeepView(400);
    Command(CM_FILE_NEW);
    EXPECT_EQ(Handler().Zoom, ActualSizeZoom);
    EXPECT_TRUE(MenuItem(CM_DOCUMENT_FIRST + 1)->Checked);
    Command(CM_DOCUMENT_NEXT);
    EXPECT_EQ(Handler().Zoom, 400);
}

TEST_F(RunningEditor, ARebuiltMenuKeepsItsStates)
{
    for (int count = 0; count < TExtEditHandler::MaxDocuments + 2; ++count)
        Command(CM_FILE_NEW);
    EditWindow().RebuildMenu();
    EXPECT_EQ(Handler().Documents.Count(), TExtEditHandler::MaxDocuments);
    EXPECT_FALSE(MenuItem(CM_FILE_OPEN)->Enabled);
    EXPECT_TRUE(MenuItem(CM_DOCUMENT_LAST)->Checked);
    EXPECT_FALSE(Handler().OpenEmbeddedDocument("Report"));
}

TEST_F(RunningEditor, TheTenFilesClosedLastAreListedUnlessTheyAreOpen)
{
    const tests::TScratchFolder folder;
    for (char letter = 'a'; letter <= 'k'; ++letter) {
        ASSERT_TRUE(Handler().WriteDocument(*Handler().Document, folder / (letter + std::string(".vx2"))));
        Command(CM_FILE_CLOSE);
    }
    EXPECT_THAT(MenuItem(CM_RECENT_FIRST)->Caption, AllOf(StartsWith("&0 "), EndsWith("/K.VX2")));
    EXPECT_THAT(MenuItem(CM_RECENT_LAST)->Caption, AllOf(StartsWith("&9 "), EndsWith("/B.VX2")));

    ASSERT_TRUE(EditWindow().OpenFile(folder / "k"));
    ASSERT_TRUE(EditWindow().OpenFile(folder / "./k.vx2"));
    EXPECT_EQ(Handler().Documents.Count(), 1);
    EXPECT_THAT(MenuItem(CM_RECENT_FIRST)->Caption, EndsWith("/J.VX2"));
    EXPECT_FALSE(MenuItem(CM_RECENT_LAST));
}

TEST_F(RunningEditor, AnEmbeddedDocumentIsNamedAfterItsContainer)
{
    TGraphDocument* document = Handler().OpenEmbeddedDocument("object");
    Handler().SetEmbeddedTitle(*document, "Thesis");
    EXPECT_EQ(MainWindow().Text(), "Qor/Vardex - Object in Thesis");
    EXPECT_EQ(MenuItem(CM_FILE_CLOSE)->Caption, "&Close and Return to Thesis\tCtrl+F4");
    EXPECT_FALSE(MenuItem(CM_PAGE_NEW)->Enabled);
}

TEST_F(RunningEditor, AStructureGoesToAnotherProgramAndComesBack)
{
    Handler().PasteAsObjects(*MethanolPicture());
    core::TMemStream stream;
    stream.BeginStore(0);
    stream.WriteCardinal(StructureBits::Combine);
    stream.EndStore();
    stream.SeekTo(0);
    ASSERT_TRUE(MainWindow().ExchangeData(1, &stream));

    Command(CM_FILE_NEW);
    core::TMemStream cut{stream.Bytes().substr(0, 20)};
    EXPECT_FALSE(MainWindow().ExchangeData(3, &cut));
    core::TMemStream request{stream.Bytes() + '\0'};
    ASSERT_TRUE(MainWindow().ExchangeData(3, &request));
    EXPECT_EQ(chemobjects::CountStructures(*Handler().Picture), 1);
}

TEST_F(RunningEditor, AReactionComesFromAnotherProgramAndGoesBack)
{
    const std::string component = "$MOL\n" + std::string(Methanol);
    core::TMemStream put;
    put.BeginStore(0);
    put.WriteString("$RXN\n\n\n\n  2  1\n" + component + component + component);
    put.EndStore();
    put.SeekTo(0);
    ASSERT_TRUE(MainWindow().ExchangeData(6, &put));

    core::TMemStream get;
    get.BeginStore(0);
    get.WriteBoolean(false);
    get.EndStore();
    get.SeekTo(0);
    ASSERT_TRUE(MainWindow().ExchangeData(5, &get));
    EXPECT_THAT(get.Bytes(), testing::HasSubstr("\n  2  1\r\n$MOL"));
}

TEST_F(RunningEditor, AnEditJobLeavesTheUsersWorkAlone)
{
    const tests::TScratchFolder folder;
    const std::string fileName = folder / "job.mol";
    Handler().PasteAsObjects(*MethanolPicture());
    const TGraphDocument* own = Handler().Document;

    std::vector<bool> outcomes;
    const TEditJob job{
        fileName, TEditJobKind::MolFile, false, {}, [&](bool accepted, int) { outcomes.push_back(accepted); }};
    ASSERT_TRUE(EditWindow().StartEditJob(job, MethanolPicture(2).get()));
    EXPECT_FALSE(EditWindow().StartEditJob(job));
    EXPECT_LT(Handler().Picture->ObjectAt(0)->GetBounds().Right, Handler().Picture->ObjectAt(1)->GetBounds().Left);
    Command(CM_DOCUMENT_NEXT);
    Command(TVdBaseEditWindow::CmEditJobOk);
    const std::string written = FileText(fileName);
    EXPECT_THAT(written, testing::HasSubstr("\n  4  2"));

    ASSERT_TRUE(EditWindow().StartEditJob(job));
    EXPECT_FALSE(MainWindow().CanClose());
    gui::Application().ProcessMessages();
    EXPECT_EQ(outcomes, (std::vector{true, false}));
    EXPECT_EQ(FileText(fileName), written);
    EXPECT_EQ(Handler().Document, own);
    EXPECT_EQ(Handler().Picture->Count(), 1);
}

TEST_F(RunningEditor, ClosingTheDocumentOfAnEditJobCancelsIt)
{
    const tests::TScratchFolder folder;
    const std::string fileName = folder / "job.vx2";
    for (const int command : {CM_FILE_CLOSE, CM_DOCUMENT_CLOSEALL}) {
        Handler().PasteAsObjects(*MethanolPicture());
        ASSERT_TRUE(Handler().WriteDocument(*Handler().Document, fileName));
        const std::string written = FileText(fileName);

        std::vector<bool> outcomes;
        ASSERT_TRUE(EditWindow().StartEditJob(
            {fileName, TEditJobKind::Document, false, {}, [&](bool accepted, int) { outcomes.push_back(accepted); }}));
        Command(command);
        EXPECT_FALSE(EditWindow().InEditJob());
        Command(TVdBaseEditWindow::CmEditJobOk);
        EXPECT_EQ(outcomes, std::vector{false});
        EXPECT_EQ(FileText(fileName), written);
    }
}

} // namespace
} // namespace qor::shell
