#include "Samples.h"
#include "document/model/ObjectRegistry.h"
#include "document/shapes/ExternGraphObject.h"
#include "graphics/streams/Fields.h"

namespace qor::document {
namespace {

using namespace core;
using namespace graphics;

std::unique_ptr<TGraphDocument> SampleDocument()
{
    auto document = TGraphDocument::Create(1);
    TPicture& picture = *document->CurrentPicture();
    AddEveryKind(picture);

    THTLink link;
    link.Kind = TLinkKind::WebPage;
    link.Target = "https://example.org";
    picture.ObjectAt(2)->SetLink(&link);
    dynamic_cast<TDrawGroup&>(*picture.ObjectAt(9)).Members[1]->SetLink(&link);

    TDocumentPage& second = *document->AddPage();
    second.Name = "Results";
    second.BackgroundColor = 0xEEDDCC;
    second.Options = std::make_unique<THTPageOptions>(document.get());
    second.Options->NextExecLink = link;
    second.Options->BitmapTo =
        std::make_unique<TDrawBitmap>(&second.Options->Picture, SampleBitmap(), TRRect(0, 0, 8, 4));
    return document;
}

std::unique_ptr<TGraphDocument> Load(std::string bytes)
{
    TMemStream stream(std::move(bytes));
    return TGraphDocument::CreateFromStream("loaded.vx2", stream);
}

const TSharedBitmap& PixelsOf(const TGraphObject* object)
{
    return dynamic_cast<const TDrawBitmap&>(*object).Bitmap();
}

/// Writes a payload of its own under any type code.
class TStandIn : public TExternGraphObject
{
public:
    TStandIn(TBasePicture* picture, TObjectType typeCode) : TExternGraphObject(typeCode, picture) {}
    TStandIn(TBaseStream& stream, TBasePicture* picture) : TExternGraphObject(TObjectType::Table, stream, picture) {}

    std::string Data;

    std::unique_ptr<TGraphObject> Clone(TBasePicture*) const override { return nullptr; }
    void Draw(TGraphPort&) const override {}

private:
    void WriteExtra(TBaseStream& stream) const override { stream.WriteBytes("never read"); }
    void WriteData(TBaseStream& stream) const override { stream.WriteBytes(Data); }

    bool ReadData(TBaseStream& stream, int length) override
    {
        Data = stream.ReadBytes(length);
        return true;
    }
};

class StreamForm : public testing::Test
{
    void TearDown() override
    {
        DocumentLacksExtensions = DocumentLacksPictureBitmaps = false;
        AllObjectsRead = true;
    }
};

TEST_F(StreamForm, SavesLoadsAndSavesToTheSameBytes)
{
    const auto document = SampleDocument();
    const std::string bytes = BytesOf(*document);
    const auto loaded = Load(bytes);

    EXPECT_TRUE(AllObjectsRead);
    EXPECT_EQ(BytesOf(*loaded), bytes);
    EXPECT_EQ(loaded->Kind, TDocumentKind::File);
    EXPECT_EQ(THTLink::Of(*loaded->PictureAt(0)->ObjectAt(2))->Target, "https://example.org");
    EXPECT_FALSE(loaded->PageAt(1)->Options->BitmapFrom);
    EXPECT_EQ(loaded->PageAt(1)->Options->BitmapTo->Bitmap()->Width(), 8);
}

TEST_F(StreamForm, LoadedAndCopiedDocumentsLookTheSame)
{
    const auto pixelsOf = [](const TGraphDocument& document) {
        TCanvas canvas({1500, 1200});
        document.PictureAt(0)->DrawAll(canvas.Port);
        return canvas.Pixels();
    };
    auto document = SampleDocument();
    const auto expected = pixelsOf(*document);
    const auto loaded = Load(BytesOf(*document));
    const auto copy = TGraphDocument::CreateCopy(*document);
    document.reset();

    EXPECT_TRUE(pixelsOf(*loaded) == expected);
    EXPECT_TRUE(pixelsOf(*copy) == expected);
    EXPECT_EQ(copy->PageAt(1)->Options->NextExecLink->Kind, TLinkKind::WebPage);
}

TEST_F(StreamForm, EveryTruncationFails)
{
    const std::string bytes = BytesOf(*SampleDocument());
    for (std::size_t length = 0; length < bytes.size(); ++length)
        EXPECT_THROW(Load(bytes.substr(0, length)), EFail) << length;
}

TEST_F(StreamForm, AnyDamagedByteFailsOrLoadsSomethingThatCanBeSaved)
{
    const std::string bytes = BytesOf(*SampleDocument());
    for (std::size_t index = 0; index < bytes.size(); ++index) {
        std::string damaged = bytes;
        damaged[index] = static_cast<char>(~damaged[index]);
        try {
            BytesOf(*Load(damaged));
        } catch (const EFail&) {
        }
    }
}

TEST_F(StreamForm, ReadsOnePage)
{
    const std::string bytes = BytesOf(*SampleDocument());
    TMemStream second(bytes);
    const auto document = TGraphDocument::CreateFromStreamPage("a.vx2", second, 1);
    EXPECT_EQ(document->PageCount(), 1);
    EXPECT_EQ(document->PageCaption(), "Results");

    TMemStream third(bytes);
    EXPECT_THROW(TGraphDocument::CreateFromStreamPage("a.vx2", third, 2), EFail);
    TMemStream count(bytes);
    EXPECT_EQ(TGraphDocument::ReadPageCount(count), 2);
}

TEST_F(StreamForm, AnOlderFileIgnoresWhatItsFlagsAnnounce)
{
    const std::string bytes = BytesOf(*SampleDocument());

    DocumentLacksPictureBitmaps = true;
    auto loaded = Load(bytes);
    EXPECT_TRUE(loaded->PictureAt(0)->ObjectAt(2)->Link());
    EXPECT_FALSE(PixelsOf(loaded->PictureAt(0)->ObjectAt(8)));

    DocumentLacksExtensions = true;
    loaded = Load(bytes);
    loaded->PictureAt(0)->ForEachNested([](const TGraphObject& object) { EXPECT_FALSE(object.Link()); });
    EXPECT_EQ(loaded->PageAt(1)->BackgroundColor, WhiteColor);
    EXPECT_FALSE(loaded->PageAt(1)->Options);
}

TEST_F(StreamForm, BitmapsComeFromTheDocumentWhenThePictureHasNone)
{
    TMemStream stream;
    stream.WriteByte(1);
    stream.WriteInt16(2);
    WriteBitmapList(stream, {SampleBitmap()});
    stream.WriteBytes(BytesOf(*SampleDocument()).substr(3));

    DocumentLacksPictureBitmaps = true;
    EXPECT_TRUE(PixelsOf(Load(stream.Bytes())->PictureAt(0)->ObjectAt(8)));
}

TEST_F(StreamForm, EqualBitmapsAreStoredOnce)
{
    TPicture picture;
    for (int i = 0; i < 2; ++i)
        picture.Emplace<TDrawBitmap>(SampleBitmap(), TRRect(0, 0, 10, 10));
    TMemStream stream(BytesOf(picture));
    const TPicture loaded(nullptr, stream);
    ASSERT_TRUE(PixelsOf(loaded.ObjectAt(0)));
    EXPECT_EQ(PixelsOf(loaded.ObjectAt(0)), PixelsOf(loaded.ObjectAt(1)));
}

TEST_F(StreamForm, AnUnknownKindIsWrittenBackWithItsStyles)
{
    TPicture picture;
    picture.Emplace<TStandIn>(TObjectType::Plot).AddPenStyle({.Width = 77});
    AddRect(picture, {10, 10, 20, 20});
    const std::string bytes = BytesOf(picture);

    TMemStream stream(bytes);
    TPicture loaded(nullptr, stream);
    EXPECT_EQ(loaded.ObjectAt(0)->TypeCode(), TObjectType::Plot);
    EXPECT_EQ(loaded.GetExtent(), TRRect(10, 10, 20, 20));
    EXPECT_EQ(BytesOf(loaded), bytes);
}

TEST_F(StreamForm, ADamagedObjectIsLeftOutAndLinksStayWithTheOthers)
{
    TPicture picture;
    picture.Emplace<TStandIn>(TObjectType::Arc);
    const THTLink link;
    AddRect(picture).SetLink(&link);
    AddRect(picture);

    TMemStream stream(BytesOf(picture));
    const TPicture loaded(nullptr, stream);
    EXPECT_FALSE(AllObjectsRead);
    ASSERT_EQ(loaded.Count(), 2);
    EXPECT_TRUE(loaded.ObjectAt(0)->Link());
    EXPECT_FALSE(loaded.ObjectAt(1)->Link());
}

TEST_F(StreamForm, RefusesGroupsNestedWithoutEnd)
{
    TPicture picture;
    TMemStream rect;
    WriteGraphObject(rect, AddRect(picture));
    std::string bytes = rect.Bytes();
    for (int depth = 0; depth < 1000; ++depth) {
        TMemStream group;
        group.WriteValue(TObjectType::Group);
        WritePayloadLength(group, static_cast<int>(bytes.size()) + 6);
        group.WriteWord(0);
        group.WriteLongInt(1);
        group.WriteBytes(bytes);
        bytes = group.Bytes();
    }
    TMemStream stream(bytes);
    EXPECT_FALSE(ReadGraphObject(stream, &picture));
    EXPECT_EQ(stream.BytesLeft(), 0);
}

TEST_F(StreamForm, AnExternObjectKeepsItsStylesAndPayload)
{
    RegisterObjectReader(TObjectType::SpectrumVariant, ReadObject<TStandIn>);
    TPicture picture;
    auto& object = picture.Emplace<TStandIn>(TObjectType::SpectrumVariant);
    object.Rect = {10, 20, 110, 70};
    object.Data = std::string(300, 'x');
    object.FontIndex = object.AddFontStyle({});
    object.PenIndex = object.AddPenStyle({.Width = 2, .Color = 0xFF});
    object.SetStyleAttribute(TGrPenInfo{10, TLineStyle::Mixed, MixedColor});

    TMemStream stream(BytesOf(picture));
    const TPicture loaded(nullptr, stream);
    const auto& copy = dynamic_cast<const TStandIn&>(*loaded.ObjectAt(0));
    EXPECT_EQ(copy.TypeCode(), TObjectType::SpectrumVariant);
    EXPECT_EQ(copy.Data, object.Data);
    EXPECT_EQ(copy.PenStyleAt(copy.PenIndex)->Info, (TGrPenInfo{.Width = 10, .Color = 0xFF}));
    EXPECT_EQ(copy.GetBounds(), (TRect{4, 14, 116, 76}));
    EXPECT_EQ(loaded.StyleCount(), 2);
}

} // namespace
} // namespace qor::document
