#include "CoreFixtures.h"
#include "lib/core/StringColl.h"

#include <cmath>

namespace qor::core::test {
namespace {

TEST(Stream, StoresValuesLittleEndian)
{
    TMemStream stream;
    stream.WriteBoolean(true);
    stream.WriteInt16(0x1FFFE);
    stream.WriteLongInt(0x01020304);
    stream.WriteSingle(1);
    stream.WriteString("ab");
    stream.WriteShortString("c");
    stream.WriteLongString("d");
    stream.WriteFixedString("e", 3);
    stream.WritePChar(std::string_view("f\0g", 3));
    EXPECT_EQ(Hex(stream.Bytes()),
              "01 FE FF 04 03 02 01 00 00 80 3F 02 00 61 62 01 63 01 00 00 00 64 01 65 30 30 01 00 66");

    stream.SeekTo(0);
    EXPECT_TRUE(stream.ReadBoolean());
    EXPECT_EQ(stream.ReadInt16(), -2);
    EXPECT_EQ(stream.ReadLongInt(), 0x01020304);
    EXPECT_EQ(stream.ReadSingle(), 1);
    EXPECT_EQ(stream.ReadString(), "ab");
    EXPECT_EQ(stream.ReadShortString(), "c");
    EXPECT_EQ(stream.ReadLongString(), "d");
    EXPECT_EQ(stream.ReadFixedString(3), "e");
    EXPECT_EQ(stream.ReadPChar(), "f");
    EXPECT_TRUE(stream.IsOk());
}

TEST(Stream, ConvertsSixByteReals)
{
    const std::pair<double, const char*> exact[] = {
        {0, "00 00 00 00 00 00"}, {1, "81 00 00 00 00 00"}, {-2.5, "82 00 00 00 00 A0"}, {10, "84 00 00 00 00 20"}};
    for (const auto& [value, bytes] : exact) {
        TMemStream stream;
        stream.WriteReal48(value);
        EXPECT_EQ(Hex(stream.Bytes()), bytes);
        EXPECT_EQ(TMemStream(FromHex(bytes)).ReadReal48(), value);
    }
    EXPECT_EQ(DoubleToReal48(0.1), (TReal48{0x7D, 0xCD, 0xCC, 0xCC, 0xCC, 0x4C}));
    EXPECT_EQ(Real48ToDouble(DoubleToReal48(std::nextafter(2.0, 0.0))), 2);
    EXPECT_EQ(DoubleToReal48(1e-50), TReal48{});
    EXPECT_EQ(DoubleToReal48(1e50), (TReal48{0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0x7F}));
}

TEST(Stream, KeepsTheFirstErrorUntilCleared)
{
    TMemStream inner("ab");
    TBaseStream stream(&inner);
    EXPECT_EQ(stream.ReadLongInt(), 0);
    EXPECT_EQ(stream.ReadByte(), 0);
    stream.SeekTo(-1);
    EXPECT_EQ(stream.Status, StreamError::Read);
    EXPECT_EQ(stream.ErrorInfo, 4);
    EXPECT_EQ(stream.GetSize(), -1);

    stream.ClearError();
    EXPECT_EQ(stream.ReadChar(), 'a');
    stream.RaiseOnError = true;
    EXPECT_THAT([&] { stream.ReadWord(); }, ThrowsText<EBaseStream>("TBaseStream: Read beyond End of stream"));
}

TEST(Stream, HardErrorsAlwaysThrow)
{
    EXPECT_THAT([] { TMemStream().EndStore(); }, ThrowsText<EBaseStream>("TMemStream: Call EndStore for empty Stack"));
    EXPECT_THAT([] { TMemStream().EndLoad(); }, ThrowsText<EBaseStream>("TMemStream: Call EndLoad for empty Stack"));
    EXPECT_THROW(TBaseStream().ReadByte(), EBaseStream);
}

TEST(Stream, CutsTextsThatTheirLengthCannotCount)
{
    TMemStream stream;
    EXPECT_FALSE(stream.WriteString(std::string(70000, 'x')));
    EXPECT_FALSE(stream.WriteShortString(std::string(256, 'x')));
    EXPECT_EQ(stream.GetSize(), 2 + 65535 + 1 + 255);
}

TEST(Stream, DoesNotTrustStoredLengths)
{
    TMemStream hugeText(FromHex("FF FF FF 7F 41"));
    EXPECT_EQ(hugeText.ReadLongString(), "");
    EXPECT_EQ(hugeText.Status, StreamError::Read);

    TMemStream longField(FromHex("03 41 42 43"));
    EXPECT_EQ(longField.ReadFixedString(2), "");
    EXPECT_EQ(longField.Status, StreamError::StringTooLong);

    for (const char* chunk : {"00 00 00 00 01", "04 00 00 00 01", "06 00 00 00 01", "FF FF FF FF 01", "05 00"}) {
        TMemStream stream(FromHex(chunk));
        stream.BeginLoad();
        stream.EndLoad();
        EXPECT_EQ(stream.Status, StreamError::Read) << chunk;
    }
}

TEST(Stream, ChunksNestAndSkipWhatIsNotRead)
{
    TMemStream stream;
    stream.BeginStoreW(0x0102);
    stream.BeginStore(3);
    stream.WriteLongInt(7);
    stream.EndStore();
    stream.EndStore();
    stream.WriteChar('!');
    EXPECT_EQ(Hex(stream.Bytes()), "0F 00 00 00 02 01 09 00 00 00 03 07 00 00 00 21");

    stream.SeekTo(0);
    EXPECT_EQ(stream.BeginLoadW(), 0x0102);
    EXPECT_EQ(stream.BeginLoad(), 3);
    EXPECT_EQ(stream.ChunkBytesLeft(), 4);
    stream.EndLoad();
    stream.EndLoad();
    EXPECT_EQ(stream.ReadChar(), '!');
}

TEST(Stream, KeepsBlankLinesWithAnyLineEnd)
{
    for (const char* text : {"a\n\nb", "a\r\rb\r", "a\r\n\r\nb\r\n", "a\n\r\n\rb"}) {
        TFixedMemStream stream(text);
        std::vector<std::string> lines;
        EXPECT_FALSE(stream.AtLineEnd());
        while (stream.BytesLeft() > 0)
            lines.push_back(stream.ReadLine());
        EXPECT_THAT(lines, testing::ElementsAre("a", "", "b")) << Hex(text);
        EXPECT_TRUE(stream.AtLineEnd());
    }
}

TEST(Stream, ServesAsAPlainStream)
{
    TFixedMemStream source("abcdef");
    TMemStream copy;
    EXPECT_EQ(source.Seek(-2, TSeekOrigin::End), 4);
    EXPECT_EQ(copy.CopyFrom(source, 5), 2);
    EXPECT_EQ(source.GetPosition(), 6);
    EXPECT_EQ(copy.CopyFrom(source, 0), 6);
    copy.SetSize(5);
    EXPECT_EQ(copy.Bytes(), "efabc");
    source.WriteByte(1);
    EXPECT_EQ(source.Status, StreamError::Write);
}

TEST(StreamTypes, PutAndGetObjectsByTheirId)
{
    RegisterTestTypes();
    const TNumber seven(7);
    const TNumber unloadable(255);
    TMemStream stream;
    stream.BeginStore(0);
    for (const TNumber* number : {&seven, static_cast<const TNumber*>(nullptr), &unloadable})
        stream.PutObject(number);
    stream.WriteChar('?');
    stream.EndStore();
    stream.WriteChar('!');

    stream.SeekTo(0);
    stream.BeginLoad();
    EXPECT_EQ(stream.GetObjectAs<TNumber>()->Value, 7);
    EXPECT_EQ(stream.GetObject(), nullptr);
    EXPECT_EQ(stream.GetObject(), nullptr);
    stream.EndLoad();
    EXPECT_EQ(stream.ReadChar(), '!');
}

TEST(StreamTypes, UnknownTypesAreSoftErrors)
{
    RegisterTestTypes();
    const TStrColl unregistered;
    TMemStream out;
    out.PutObject(&unregistered);
    EXPECT_EQ(out.Status, StreamError::PutUnregistered);
    EXPECT_EQ(out.Bytes(), "");

    std::string endlessNesting;
    for (int depth = 0; depth < 100000; ++depth)
        endlessNesting += FromHex("32 00 01 00 01 00 00 00");
    for (const std::string& bytes : {FromHex("34 12"), FromHex("32 00 00 00 01 00 01 00"), endlessNesting}) {
        TMemStream in(bytes);
        EXPECT_EQ(in.GetObjectAs<TNumber>(), nullptr);
        EXPECT_EQ(in.Status, StreamError::GetUnregistered);
    }
}

TEST(StreamTypesDeathTest, AnIdBelongsToOneClass)
{
    RegisterTestTypes();
    RegisterTestTypes();
    EXPECT_EXIT(RegisterStreamType<TNumber>(CollTypeId::Coll), testing::ExitedWithCode(212), "Runtime error 212");
}

TEST(StreamXML, WritesCollectionsAsIndentedLines)
{
    TStringColl texts(2, 3);
    texts.Add("abc");
    TMemStream stream;
    texts.StoreXML(stream);
    EXPECT_EQ(stream.Bytes(), " <class name=\"TStringColl\" superclass=\"TSortedColl\">\r\n"
                              "  <class name=\"TStringColl\" superclass=\"TColl\">\r\n"
                              "  <var name=\"Count\">1</var>\r\n"
                              "  <var name=\"Limit\">2</var>\r\n"
                              "  <var name=\"Delta\">3</var>\r\n"
                              "  <var name=\"ShouldFreeItem\">TRUE</var>\r\n"
                              "   <record name=\"Items\">\r\n"
                              "   <var name=\"String\">abc</var>\r\n"
                              "   </record>\r\n"
                              "  </class>\r\n"
                              " <var name=\"Duplicates\">FALSE</var>\r\n"
                              " </class>\r\n");
}

TEST(StreamXML, AnyTextAndEqualKeysReadBack)
{
    TPCharColl texts;
    texts.Duplicates = true;
    for (const char* text : {"</var>", "a&amp;b", "two\r\nlines", " x ", " x ", ""})
        texts.Add(text);
    TMemStream stream;
    texts.StoreXML(stream);

    stream.SeekTo(0);
    TPCharColl loaded;
    loaded.LoadXML(stream);
    EXPECT_TRUE(std::ranges::equal(loaded, texts));
    EXPECT_TRUE(loaded.Duplicates);
}

TEST(StreamXML, ReportsLinesThatAreNotTheExpectedOnes)
{
    const TNumber object(0);
    const auto statusOf = [](const char* text, auto read) {
        TFixedMemStream stream(text);
        EXPECT_THROW(read(stream), EBaseStream) << text;
        return stream.Status;
    };
    EXPECT_EQ(statusOf("<class name=\"TOther\">", [&](auto& s) { s.XMLBeginLoadClass(object); }), -13);
    EXPECT_EQ(statusOf("<class name=\"TNumber\">", [&](auto& s) { s.XMLBeginLoadClass(object, "TBase"); }), -13);
    EXPECT_EQ(statusOf("<record name=\"A\">", [](auto& s) { s.XMLBeginLoadRecord("B"); }), -14);
    EXPECT_EQ(statusOf("<record name=\"A\">\n</class>", [](auto& s) { s.XMLBeginLoadRecord("A") && s.XMLEndLoad(); }),
              -15);
    EXPECT_EQ(statusOf("</var><var name=\"A\">", [](auto& s) { s.XMLLoadVar("A"); }), -17);
    EXPECT_EQ(statusOf("", [](auto& s) { s.XMLEndStore(); }), -12);

    TFixedMemStream empty("<record name=\"A\" value=\"empty\">\n</record>");
    EXPECT_FALSE(empty.XMLBeginLoadRecord("A"));
    EXPECT_TRUE(empty.XMLEndLoad());
}

} // namespace
} // namespace qor::core::test
