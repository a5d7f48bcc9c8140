#include "exchange/clipboard/Clipboard.h"

#include "chemobjects/Registration.h"
#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/model/Structures.h"
#include "document/shapes/DrawGroup.h"
#include "exchange/clipboard/ClipboardFormats.h"
#include "exchange/clipboard/DataObject.h"
#include "fuzz/Molfiles.h"
#include "lib/core/MemStream.h"
#include "spectra/table/GraphTable.h"
#include "support/SampleFiles.h"
#include "support/SampleShapes.h"

#include <gmock/gmock.h>

namespace qor::exchange {
namespace {

using namespace document;
using namespace gui;

constexpr TRect Target{150, 160, 2000, 3000};

TRPoint CornerOf(const TPicture& picture)
{
    return {std::round(picture.GetExtent().Left), std::round(picture.GetExtent().Top)};
}

TEST(Clipboard, OwnObjectsKeepTheirPlaceAndStructuresCanBePastedAlone)
{
    chemobjects::RegisterChemObjects();
    TPicture picture;
    tests::AddSampleShapes(picture);
    core::TMemStream molfile(fuzz::SampleMolfile);
    picture.AddObject(chemobjects::ReadMolFileToEdMol(molfile, &picture));
    picture.MoveAll(500, 500);
    const TRPoint corner = CornerOf(picture);
    TDrawGroup::GroupAll(picture);
    CopyToClipboard(picture);

    EXPECT_EQ(ClipboardPasteFormats(), pfOleObject | pfText | pfMetafile | pfMdlsk);
    EXPECT_THAT(GetClipboardData(CF_TEXT).value_or(""), testing::HasSubstr("M  END"));
    EXPECT_EQ(CornerOf(*PasteFromClipboard(Target)), corner);

    const auto structures = PasteStructuresFromClipboard(Target);
    EXPECT_EQ(structures->Count(), 1);
    EXPECT_EQ(chemobjects::CountStructures(*structures), 1);
    EXPECT_EQ(CornerOf(*structures), TRPoint(150, 160));
}

TEST(Clipboard, TextWithTabsIsPastedAsATable)
{
    const std::pair<std::string, std::string> cases[] = {
        {"a\tb\n1\t2\t3\r\n\t4\r5", "a\tb\r\n1\t2\r\n \t4\r\n5\t \r\n"},
        {"a\t\r\n\r\n", "a\t \r\n \t \r\n"},
        {std::string(300, 'x'), std::string(254, 'x') + "\r\n"}};
    for (const auto& [text, copied] : cases) {
        SetClipboardData({{CF_TEXT, text}});
        EXPECT_EQ(RenderText(*PasteTableFromClipboard(Target)), copied);
    }

    SetClipboardData({{CF_TEXT, std::string(30, '\t') + std::string(100, '\n')}});
    const auto picture = PasteTableFromClipboard(Target);
    const auto& table = dynamic_cast<const spectra::TGraphTable&>(*picture->ObjectAt(0));
    EXPECT_EQ(table.ColumnCount(), 20);
    EXPECT_EQ(table.BlockCount(), 2);
    EXPECT_EQ(TPoint(table.GetBounds().Left, table.GetBounds().Top), TPoint(Target.Left, Target.Top));

    SetClipboardData({});
    EXPECT_FALSE(PasteTableFromClipboard(Target));
}

TEST(Clipboard, ForeignDataArriveAtTheCornerOfTheTarget)
{
    TPicture shapes;
    tests::AddSampleShapes(shapes);
    EXPECT_FALSE(RenderText(shapes));
    SetClipboardData({{CF_METAFILEPICT, *RenderMetafile(shapes)}, {ClipboardFormats().OwnClip, "damaged"}});
    const auto drawing = PasteFromClipboard(Target);
    EXPECT_EQ(drawing->Count(), 1);
    EXPECT_EQ(CornerOf(*drawing), TRPoint(150, 160));
    EXPECT_NEAR(drawing->GetExtent().Width(), 900, 4);
    EXPECT_TRUE(PasteStructuresFromClipboard(Target)->IsEmpty());

    SetClipboardData({{CF_TEXT, "one\r\ntwo"}});
    EXPECT_EQ(RenderText(*PasteFromClipboard(Target)), "one\r\ntwo");

    SetClipboardData({});
    EXPECT_FALSE(PasteFromClipboard(Target));
    EXPECT_FALSE(PasteSpecialFromClipboard(Target));
}

TEST(Clipboard, SketchDataGiveStructuresOnlyWhenAskedFor)
{
    TPicture picture;
    tests::AddSampleShapes(picture);
    tests::AddSampleStructure(picture);
    SetClipboardData({{ClipboardFormats().Mdlsk, RenderMdlsk(picture).value()}});

    EXPECT_FALSE(PasteFromClipboard(Target));
    const auto structures = PasteStructuresFromClipboard(Target);
    EXPECT_EQ(structures->Count(), 1);
    EXPECT_EQ(chemobjects::CountStructures(*structures), 1);
}

TEST(Clipboard, RichTextKeepsSubscriptsAndSuperscriptsBothWays)
{
    TPicture picture;
    picture.AddObject(CreateTextObject(&picture, "SO_{4}^{2-} ions", Target, true));
    CopyToClipboard(picture);
    SetClipboardData({{ClipboardFormats().RichText, GetClipboardData(ClipboardFormats().RichText).value()}});

    const auto pasted = PasteFromClipboard(Target);
    EXPECT_EQ(dynamic_cast<graphics::TDrawText&>(*pasted->ObjectAt(0)).Text().Markup(), "SO_{4}^{2-} ions");
    EXPECT_NEAR(pasted->GetExtent().Width(), picture.GetExtent().Width(), 1);
    EXPECT_NEAR(pasted->GetExtent().Height(), picture.GetExtent().Height(), 1);
}

TEST(DataObject, FindsDataByFormatAndMediumAndListsFormatsInOrder)
{
    TDataObject data;
    data.AddFormat(CF_DIB, TYMED_GDI | TYMED_HGLOBAL);
    EXPECT_EQ(data.SetData({CF_TEXT}, {TYMED_HGLOBAL, "refused"}, false), com::E_FAIL);
    for (const char* text : {"first", "second"})
        data.SetData({CF_TEXT}, {TYMED_HGLOBAL, text}, true);

    STGMEDIUM medium;
    EXPECT_EQ(data.QueryGetData({CF_DIB}), S_OK);
    EXPECT_EQ(data.GetData({CF_DIB}, medium), DV_E_FORMATETC);
    EXPECT_EQ(data.GetDataHere({CF_TEXT}, medium), DV_E_FORMATETC);
    EXPECT_EQ(data.GetData({CF_TEXT}, medium), S_OK);
    EXPECT_EQ(medium.Bytes, "first");

    EXPECT_FALSE(data.EnumFormatEtc(DATADIR_SET));
    TEnumFormatEtc formats = *data.EnumFormatEtc(DATADIR_GET);
    EXPECT_EQ(formats.Skip(4), S_FALSE);
    EXPECT_EQ(formats.Skip(1), S_OK);
    FORMATETC rest[10];
    std::size_t fetched = 0;
    EXPECT_EQ(formats.Clone().Next(rest, fetched), S_FALSE);
    EXPECT_EQ(fetched, 2U);
    EXPECT_EQ(rest[0].Format, CF_TEXT);
}

} // namespace
} // namespace qor::exchange
