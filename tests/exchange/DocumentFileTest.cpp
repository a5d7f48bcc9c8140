#include "exchange/DocumentFile.h"

#include "document/model/ObjectRegistry.h"
#include "lib/core/MemStream.h"

#include <gtest/gtest.h>

namespace qor::exchange {
namespace {

using namespace document;
using namespace std::string_literals;
using core::TMemStream;

std::string StoredDocument()
{
    const auto document = TGraphDocument::Create(0);
    document->AddPage()->Name = "Scheme 2";
    TMemStream stream;
    EXPECT_TRUE(WriteDocumentFile(*document, stream));
    return stream.Bytes();
}

TEST(DocumentFile, StartsWithSignatureVersionAndLength)
{
    const std::string bytes = StoredDocument();
    EXPECT_EQ(bytes.substr(0, 28), "\x0A\0(C) Qor $$\x0E\0.RPT.( V 2.0 )"s);
    EXPECT_EQ(TMemStream{bytes.substr(28)}.ReadCardinal(), bytes.size() - 32);
}

TEST(DocumentFile, EveryWayOfReadingEndsBehindTheBody)
{
    const std::string bytes = StoredDocument();
    TMemStream stream{bytes + bytes + bytes + bytes + "!"};
    EXPECT_EQ(ReadDocumentFilePageCount(stream), 2);
    EXPECT_EQ(ReadDocumentFile("a.vx2", stream, 1)->PageCaption(), "Scheme 2");
    EXPECT_FALSE(ReadDocumentFile("a.vx2", stream, 2));
    EXPECT_EQ(ReadDocumentFile("a.vx2", stream)->PageCount(), 2);
    EXPECT_EQ(stream.ReadChar(), '!');
}

TEST(DocumentFile, RefusesOtherVersionsAndEveryTruncation)
{
    const std::string bytes = StoredDocument();
    std::vector<std::string> damaged{std::string(bytes).replace(bytes.find("2.0"), 1, "1")};
    for (std::size_t size = 0; size < bytes.size(); ++size)
        damaged.push_back(bytes.substr(0, size));
    for (const std::string& file : damaged) {
        TMemStream stream{file};
        EXPECT_FALSE(ReadDocumentFile("a.vx2", stream)) << file.size();
    }
}

TEST(DocumentFile, AnOldSignatureHoldsForOneReadOnly)
{
    std::string bytes = StoredDocument();
    TMemStream stream{bytes.replace(bytes.find("$$"), 2, "  ")};
    EXPECT_TRUE(ReadDocumentFile("a.vx2", stream));
    EXPECT_FALSE(DocumentLacksExtensions || DocumentLacksPictureBitmaps);
}

TEST(DocumentFile, AFailedSaveLeavesTheDocumentUnsaved)
{
    const auto document = TGraphDocument::Create(3);
    document->Modified = true;
    TMemStream stream;
    stream.SetErrorCode(core::StreamError::Init);
    EXPECT_FALSE(SaveDocumentFileAs(*document, "other.vx2", stream));
    EXPECT_EQ(document->FileName, "noname03.vx2");
    EXPECT_EQ(document->Kind, TDocumentKind::New);
    EXPECT_TRUE(document->Modified);
}

} // namespace
} // namespace qor::exchange
