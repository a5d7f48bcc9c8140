#include "chemobjects/model/Structures.h"
#include "document/shapes/DrawGroup.h"
#include "document/shapes/Shapes.h"
#include "exchange/builders/TextObjects.h"
#include "exchange/cdx/CDXReader.h"
#include "exchange/chm/ChmPictures.h"
#include "exchange/ports/ExportPorts.h"
#include "exchange/skc/SkcPictures.h"
#include "exchange/version1/RPTReader.h"
#include "support/SampleFiles.h"
#include "support/SampleShapes.h"

#include <gmock/gmock.h>

namespace qor::exchange {
namespace {

using namespace chemobjects;
using namespace document;
using namespace graphics;
using namespace tests;
using core::TMemStream;
using testing::ElementsAre;

template <typename Object>
Object& At(const TPicture& picture, int index)
{
    return dynamic_cast<Object&>(*picture.ObjectAt(index));
}

std::vector<std::string> Labels(const TEdMol& structure)
{
    std::vector<std::string> labels;
    for (const auto& atom : structure.Atoms())
        labels.push_back(atom->HasLabelText() ? '"' + atom->LabelText + '"'
                                              : atom->SymbolText() + 'H' + std::to_string(atom->HCount) +
                                                    (atom->Charge != 0 ? atom->ChargeText() : ""));
    return labels;
}

void ExpectSameStructure(const TEdMol& read, const TEdMol& written)
{
    ASSERT_EQ(Labels(read), Labels(written));
    ASSERT_EQ(read.BondCount(), written.BondCount());
    for (const auto& atom : written.Atoms()) {
        const auto facts = [](const TEdAtom& each) {
            return std::tuple(std::lround(each.X), std::lround(each.Y), each.Isotope, each.Radical, each.NumberText,
                              ShownLabelText(each), each.Style().Font(TLabelPart::Symbol));
        };
        EXPECT_EQ(facts(*read.AtomAt(atom->Index())), facts(*atom)) << "atom " << atom->Index();
    }
    for (const auto& bond : written.Bonds()) {
        const auto facts = [](const TEdBond& each) {
            return std::tuple(each.Atom1().Index(), each.Atom2().Index(), each.Kind, each.Variant, each.Position,
                              each.KindPen().Color);
        };
        EXPECT_EQ(facts(*read.BondAt(bond->Index())), facts(*bond)) << "bond " << bond->Index();
    }
}

// SKC

std::string Skc(const TPicture& picture)
{
    TMemStream stream;
    EXPECT_TRUE(WriteSkcPicture(stream, picture, {}, false, false));
    return stream.Bytes();
}

std::unique_ptr<TPicture> FromSkc(const std::string& bytes)
{
    TMemStream stream(bytes);
    return TMDLProcessor().Read(stream);
}

std::string Record(int tag, const std::string& payload = {})
{
    return Bytes({tag}) + Words({static_cast<int>(payload.size()) + 2}) + payload;
}

std::string SkcFile(const std::string& body)
{
    return Record(1, Bytes({4})) + Record(122) + Record(3, "?") + Record(20) + body + Record(20);
}

TEST(SkcFiles, KeepStructuresGroupsShapesAndTexts)
{
    TPicture picture;
    AddSampleShapes(picture);
    TDrawGroup::GroupAll(picture);
    TEdMol& structure = AddSampleStructure(picture);
    structure.AtomAt(1)->SetIsotope(13);
    structure.AtomAt(2)->SetNumberText("7");
    structure.AtomAt(3)->SetRadical(TRadicalKind::Doublet);
    structure.BondAt(0)->Variant = BondVariant::Parallel;
    structure.BondAt(1)->Position = TDoubleBondPosition::Left;
    const std::string bytes = Skc(picture);
    EXPECT_THAT(
        bytes, testing::HasSubstr(Record(2, Words({2})) + Record(3, Bytes({10})) + Record(19) + Record(2, Words({4}))));

    const auto read = FromSkc(bytes);
    ASSERT_EQ(read->Count(), 2);
    ExpectSameStructure(At<TEdMol>(*read, 1), structure);
    const TObjectColl& members = At<TDrawGroup>(*read, 0).Members;
    ASSERT_EQ(members.Count(), 4);
    EXPECT_EQ(members[0]->GetExtent(), TRRect(301, 301, 601, 601));
    EXPECT_EQ(dynamic_cast<TBaseDrawObject&>(*members[0]).Brush->Info.Color, gui::RGB(255, 0, 0));
    EXPECT_EQ(dynamic_cast<TBaseDrawObject&>(*members[2]).Pen->Info.Style, TLineStyle::Dash);
    EXPECT_EQ(dynamic_cast<TDrawText&>(*members[3]).Text().PlainText(), "pH 7 \xB1 0.5 (\xE9)");
}

/// How far down each piece of text is drawn.
std::vector<int> TextTops(const TPicture& picture)
{
    struct TNotingPort : TBaseExportPort
    {
        using TBaseExportPort::TBaseExportPort;
        void OutputText(gui::HDC, TPoint at, std::string_view, std::span<const int>) override { Tops.push_back(at.Y); }
        std::vector<int> Tops;
    };
    TMemStream unused;
    TNotingPort port(unused);
    picture.DrawAll(port);
    return port.Tops;
}

TEST(SkcFiles, KeepSubscriptsAndSuperscriptsAtTheirHeight)
{
    TPicture picture;
    picture.AddObject(CreateTextObject(&picture, "SO_{4} and Ca^{2+}", {300, 300, 2000, 2000}, true));
    const std::vector<int> written = TextTops(picture);
    ASSERT_GE(written.size(), 4U);
    // The file's units are rounded both ways.
    EXPECT_THAT(TextTops(*FromSkc(Skc(picture))), testing::Pointwise(testing::DoubleNear(1), written));
}

TEST(SkcFiles, SplitLongPolylines)
{
    std::vector<TPoint> zigzag;
    for (int index = 0; index < 300; ++index)
        zigzag.push_back({10 * index, index % 2 * 50});
    TPicture picture;
    const TPenStyle pen(DefaultPenInfo);
    picture.Emplace<TDrawPolyline>(TGeomShape(zigzag, false), &pen, nullptr);
    const auto read = FromSkc(Skc(picture));
    ASSERT_EQ(read->Count(), 3);
    EXPECT_EQ(At<TDrawPolyline>(*read, 2).Chain.Count(), 46);
}

TEST(SkcFiles, GiveWhatTheProgramNeverWrites)
{
    const auto atom = [](const std::string& properties) { return Record(3, Bytes({33})) + properties; };
    const auto picture = FromSkc(SkcFile(
        Record(88, Bytes({0, 0, 255})) + Record(88, Bytes({9, 9, 9})) + Record(3, Bytes({14})) +
        Record(250, "unknown") + Record(13, Words({0, 0, 720, 0}) + "spare") + Record(57, Bytes({1})) +
        Record(56, Bytes({2})) + Record(3, Bytes({24})) + Record(13, Words({0, 0, 720, 720})) +
        Record(205, Words({720, 360, 0, 360, 360, 0, 0, 0})) + Record(3, Bytes({19})) +
        Record(13, Words({0, 0, 9, 9})) + Record(204, Words({5, 0})) +
        atom(Record(23, Words({109})) + Record(19) + atom({}) + Record(20)) +
        atom(Record(23, Words({271})) + Record(24, Bytes({2}) + Words({7, 8}))) + atom(Record(232, "\2NO")) +
        Record(3, Bytes({32})) + Record(39, Words({3, 4})) + Record(3, Bytes({32})) + Record(39, Words({4, 5}))));
    ASSERT_TRUE(picture);

    const auto& arrow = At<TDrawLine>(*picture, 0);
    EXPECT_EQ(arrow.End(), TRPoint(301, 1));
    EXPECT_EQ(arrow.Pen->Info.Color, gui::RGB(0, 0, 255));
    EXPECT_THAT(arrow.Arrow->Info.Heads, ElementsAre(0, 0, 18, 0));
    EXPECT_NEAR(At<TDrawArc>(*picture, 1).GetExtent().Bottom, 151, 1) << "the upper half";
    EXPECT_EQ(At<TDrawText>(*picture, 2).Text().PlainText(), "Chiral\r\n[5]");
    EXPECT_THAT(Labels(At<TEdMol>(*picture, 3)), ElementsAre("\"Ala\"", "\"NOT [N,O]\"", "\"NO\""));
}

TEST(SkcFiles, AreRefusedWhenDamaged)
{
    std::string nested;
    for (int depth = 0; depth < 1000; ++depth)
        nested = Record(19) + nested + Record(20);
    for (const std::string& body : {nested, Record(3, Bytes({32})) + Record(39, Words({0, 1})), Record(3, Bytes({2})),
                                    Record(3, Bytes({5})) + Record(17, Words({0, 9, 1, 1})), Bytes({7, 0, 0}),
                                    Record(3, Bytes({33})) + Record(22, Words({-1, -1, 0, 0}))})
        EXPECT_FALSE(FromSkc(SkcFile(body))) << testing::PrintToString(body.substr(0, 20));
}

// CHM

TEST(ChmFiles, KeepStructures)
{
    TPicture picture;
    AddSampleShapes(picture);
    TEdMol& structure = AddSampleStructure(picture);
    structure.BondAt(2)->Variant = BondVariant::Dashed;
    TMemStream stream;
    ASSERT_TRUE(WriteChmPicture(picture, stream));

    const auto read = ReadChmPicture(stream.Bytes());
    ASSERT_TRUE(read && read->Count() == 1);
    ExpectSameStructure(At<TEdMol>(*read, 0), structure);
}

TEST(ChmFiles, KeepIsotopesAndIonsInTheLabels)
{
    const std::tuple<const char*, int, int> cases[]{
        {"C", 0, 13}, {"N", 1, 15}, {"Ca", 2, 0}, {"Fe", 0, 0}, {"S", -2, 0}};
    for (const auto& [symbol, charge, mass] : cases) {
        TPicture picture;
        TEdAtom& atom =
            *CreateEdAtom(picture, *molecule::TElementCollection::FindBySymbol(symbol), nullptr, 1, 300, 300);
        atom.SetIsotope(mass);
        atom.Impose(charge);
        TMemStream stream;
        WriteChmPicture(picture, stream);
        ExpectSameStructure(At<TEdMol>(*ReadChmPicture(stream.Bytes()), 0), atom.Structure());
    }
}

TEST(ChmFiles, GiveCaptionsAndFiguresAndDropWhatWasRemoved)
{
    const auto picture = ReadChmPicture(SampleChmFile());
    ASSERT_TRUE(picture && picture->Count() == 5);
    EXPECT_THAT(Labels(At<TEdMol>(*picture, 0)), ElementsAre("CH2", "OH0"));
    EXPECT_EQ(At<TDrawText>(*picture, 1).Text().Markup(), "CO_{2}");
    EXPECT_EQ(At<TDrawText>(*picture, 1).Text().CaretFont().Info().Size, 24);

    const auto& arrow = At<TDrawLine>(*picture, 2);
    EXPECT_EQ(arrow.Start(), TRPoint(920, 310));
    EXPECT_EQ(arrow.Pen->Info, (TGrPenInfo{4, TLineStyle::Solid, gui::RGB(255, 0, 0)}));
    EXPECT_EQ(arrow.Arrow->Info, (TGrArrowInfo{{0, 0, 18, 0}, 0, 20, 4}));
    EXPECT_NEAR(At<TDrawArc>(*picture, 3).Chain.Last()->Position.X, 320, 1) << "the head is at the first point";
    EXPECT_TRUE(At<TDrawPolyline>(*picture, 4).Arrow->Info.HasEndHead());

    EXPECT_FALSE(ReadChmPicture(SampleChmFile(3))) << "a bond to no atom";
}

// CDX

std::unique_ptr<TPicture> FromCdx(const std::string& bytes)
{
    TMemStream stream(bytes);
    return ReadCdxPicture(stream, {}, false);
}

TEST(CdxFiles, GiveStructuresTextsAndFigures)
{
    const auto picture = FromCdx(SampleCdxFile());
    ASSERT_TRUE(picture && picture->Count() == 2);
    const auto& structure = At<TEdMol>(*picture, 0);
    EXPECT_THAT(Labels(structure), ElementsAre("CH1", "OH0-", "\"CO2Me\"", "NH2"));
    EXPECT_EQ(structure.AtomAt(0)->Point(), TRPoint(300, 300));
    EXPECT_EQ(structure.AtomAt(3)->Style().Font(TLabelPart::Symbol),
              (TGrFontInfo{20, 0, gui::RGB(0, 0, 255), "Courier"}));
    ASSERT_EQ(structure.BondCount(), 3);
    EXPECT_TRUE(structure.BondAt(0)->Kind == TBondKind::Wedge && structure.BondAt(0)->Atom1().IsCarbon());

    const TObjectColl& members = At<TDrawGroup>(*picture, 1).Members;
    EXPECT_EQ(dynamic_cast<TDrawText&>(*members[0]).Text().Markup(), "H_{2}O");
    EXPECT_EQ(dynamic_cast<TDrawLine&>(*members[1]).Start(), TRPoint(14100, 300));
    EXPECT_TRUE(dynamic_cast<TDrawLine&>(*members[1]).Arrow->Info.HasStartHead());
}

TEST(CdxFiles, AromaticBondsAlternate)
{
    std::string pyridine;
    const TPoint corners[]{{0, 12}, {21, 0}, {42, 12}, {42, 36}, {21, 48}, {0, 36}};
    for (int id = 0; id < 6; ++id)
        pyridine +=
            CdxNode(id, corners[id].X, corners[id].Y, id == 0 ? CdxText("N") : "") + CdxBond(id, (id + 1) % 6, 0x80);
    EXPECT_THAT(Labels(At<TEdMol>(*FromCdx(CdxFile(CdxObject(0x8003, 9, pyridine))), 0)),
                ElementsAre("NH0", "CH1", "CH1", "CH1", "CH1", "CH1"));
}

TEST(CdxFiles, ACurveHasASegmentForEachThreePoints)
{
    EXPECT_TRUE(FromCdx(CdxFile(CdxCurve(5)))->IsEmpty());
    for (const auto& [points, vertices] : {std::pair(6, 2), {8, 2}, {9, 3}})
        EXPECT_EQ(At<TDrawPolyline>(*FromCdx(CdxFile(CdxCurve(points))), 0).Chain.Count(), vertices) << points;
}

TEST(CdxFiles, AreRefusedWhenNestedTooDeeply)
{
    std::string nested = CdxText("core");
    for (int depth = 0; depth < 1000; ++depth)
        nested = CdxObject(0x8002, depth, nested);
    EXPECT_FALSE(FromCdx(CdxFile(nested)));
}

// Version 1

std::unique_ptr<TGraphDocument> FromRpt(const std::string& bytes)
{
    TRPTReader reader;
    return reader.Load("old.rpt", bytes) ? reader.TakeDocument() : nullptr;
}

TEST(Version1Documents, GivePagesWithTheirObjects)
{
    const auto document = FromRpt(SampleRptFile());
    ASSERT_TRUE(document && document->PageCount() == 2);
    EXPECT_EQ(document->FileName, "old.vx2");
    EXPECT_EQ(document->PageAt(1)->Layout.Margins, (TRect{10, 20, 30, 40}));

    const TPicture& first = *document->CurrentPicture();
    const auto& rectangle = At<TDrawRect>(first, 0);
    EXPECT_EQ(rectangle.GetExtent(), TRRect(600, 900, 900, 1200));
    EXPECT_EQ(rectangle.Pen->Info, (TGrPenInfo{5, TLineStyle::Dash, gui::RGB(255, 0, 0)}));
    EXPECT_EQ(rectangle.Brush->Info.Hatch, THatchStyle::Cross);
    EXPECT_EQ(At<TDrawLine>(first, 1).Pen.Get(), rectangle.Pen.Get());
    EXPECT_EQ(At<TDrawLine>(first, 1).Arrow->Info, (TGrArrowInfo{{0x12, 0, 0x14, 0}, 0, 9, 3}));
    const TFormatText& text = At<TDrawText>(first, 2).Text();
    EXPECT_THAT(text.Markup(), testing::StartsWith("H_{2}O"));
    EXPECT_EQ(text.PlainText(), "H2O\r\nice");
    EXPECT_EQ(text.CaretFont().Info(), (TGrFontInfo{24, FontBold, BlackColor, "Courier"}));
    EXPECT_EQ(At<TDrawGroup>(first, 3).GetExtent().TopLeft(), TRPoint(100, 100)) << "the callout's tip";

    const TPicture& second = *document->PictureAt(1);
    EXPECT_NEAR(At<TEdMol>(second, 0).BondAt(0)->Length2D(), 150, 0.1);
    EXPECT_NEAR(At<TEdMol>(second, 0).BondAt(0)->Middle().X, 750, 20);
    EXPECT_NEAR(At<TDrawRect>(second, 1).GetExtent().Width(), 600, 10);
}

TEST(Version1Documents, FailWithAnyOneObject)
{
    EXPECT_EQ(FromRpt(RptFile(0, {}))->CurrentPageLayout()->PaperWidth, 3000);

    const std::string unknown = RptObject(6, Bytes({0}));
    const std::string group = RptObject(16, Bytes({0, 0}) + Words({1}));
    std::string nested = RptObject(1, Bytes({0}));
    for (int depth = 0; depth < 1000; ++depth)
        nested.insert(0, group);
    for (const std::string& object : {unknown, group + unknown, nested, RptObject(8, Bytes({0}) + Words({0})),
                                      RptObject(3, Bytes({4}) + Words({7}) + Counted("no such style"))})
        EXPECT_FALSE(FromRpt(RptFile(1, Words({1}) + object))) << int{object[0]};
    EXPECT_FALSE(FromRpt(RptFile(101, std::string(202, '\0'))));
}

TEST(DrawingFormats, AFileCutAnywhereIsRefused)
{
    const auto expectRefused = [](const std::string& whole, std::size_t from, auto read) {
        ASSERT_TRUE(read(whole));
        for (std::size_t length = from; length < whole.size(); ++length)
            ASSERT_FALSE(read(whole.substr(0, length))) << length << " of " << whole.size();
    };
    expectRefused(SampleCdxFile(), 0, FromCdx);
    expectRefused(SampleChmFile(), 0, ReadChmPicture);
    expectRefused(SampleRptFile(), 0, FromRpt);

    // The top level of an SKC file may end between any two of its records.
    TPicture picture;
    AddSampleStructure(picture);
    const std::string skc = Skc(picture);
    expectRefused(skc.substr(0, skc.size() - Record(20).size()), skc.find(Record(19)) + 1, FromSkc);
}

} // namespace
} // namespace qor::exchange
