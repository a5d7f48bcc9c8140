#include "PrivateFolder.h"
#include "lib/core/Exceptions.h"
#include "panels/files/NamedRecordsDB.h"
#include "panels/files/StringDB.h"

#include <gtest/gtest.h>

namespace qor::tests {
namespace {

using namespace panels;
using namespace std::string_literals;

struct TNote : core::TBaseObject
{
    explicit TNote(std::string text = {}) : Text(std::move(text)) {}
    std::string Text;
};

struct TNotes : TNamedRecordsDB
{
    using TNamedRecordsDB::TNamedRecordsDB;

    bool LoadBody(core::TBaseStream& stream, TBaseObject& note) override
    {
        static_cast<TNote&>(note).Text = stream.ReadBytes(stream.BytesLeft());
        return true;
    }
    void StoreBody(core::TBaseStream& stream, const TBaseObject& note) override
    {
        stream.WriteBytes(static_cast<const TNote&>(note).Text);
    }

    std::string Listing()
    {
        std::string text;
        for (int i = 0; i < Count(); ++i) {
            TNote note;
            text += Heads()[i].Name + "=" + (ReadRecord(i, note) ? note.Text : "?") + " ";
        }
        return text;
    }
};

struct LibraryFiles : testing::Test
{
    LibraryFiles() { CreateNamedRecordsFile(Path); }

    TPrivateFolder Folder;
    const std::string Path = Folder / "notes.vx";
};

TEST_F(LibraryFiles, RecordsHaveTheStoredLayout)
{
    TNotes notes(Path, false);
    EXPECT_EQ(Folder.Read("notes.vx"), "(C) Qor VA\0\0"s);
    notes.AppendRecord("b", TNote("xy"));
    notes.InsertRecord(0, "a", TNote("123"));
    const std::string padding(48, ' ');
    EXPECT_EQ(Folder.Read("notes.vx"),
              "(C) Qor VA\2\0a"s + padding + "\0\0\0\0\0\3\0b"s + padding + "\0\3\0\0\0\2\0"s + "123xy");
}

TEST_F(LibraryFiles, ChangesKeepTheOtherRecords)
{
    TNotes notes(Path, false);
    for (const std::string name : {"a", "b", "c"})
        notes.AppendRecord(name, TNote(name + name));
    EXPECT_TRUE(notes.ReplaceRecord(notes.IndexOfName(" B "), TNote("longer")));
    EXPECT_TRUE(notes.DeleteRecord(0));
    EXPECT_EQ(TNotes(Path, true).Listing(), "b=longer c=cc ");

    const std::string longName(60, 'n');
    EXPECT_EQ(notes.AppendRecord(longName, TNote()), 2);
    EXPECT_EQ(TNotes(Path, true).IndexOfName(longName), 2);
}

TEST_F(LibraryFiles, ARefusedChangeLosesNothing)
{
    TNotes notes(Path, false);
    notes.AppendRecord("a", TNote("kept"));
    EXPECT_FALSE(notes.ReplaceRecord(0, TNote(std::string(40000, 'x'))));
    EXPECT_EQ(notes.AppendRecord(" \t", TNote()), -1);
    EXPECT_EQ(notes.InsertRecord(2, "b", TNote()), -1);
    EXPECT_FALSE(notes.DeleteRecord(1));
    EXPECT_FALSE(TNotes(Path, true).DeleteRecord(0));
    EXPECT_EQ(TNotes(Path, true).Listing(), "a=kept ");
}

TEST_F(LibraryFiles, OnlyTheVersionMayDiffer)
{
    for (const std::string& bytes :
         {""s, "(c) Qor VA\0\0"s, "(C) Qor WA\0\0"s, "(C) Qor VA\1\0"s, "(C) Qor VA\0\xFF"s}) {
        Folder.Write("notes.vx", bytes);
        EXPECT_THROW(TNotes(Path, true), core::EFail) << bytes;
    }
    Folder.Write("notes.vx", "(C) Qor VZ\0\0"s);
    EXPECT_EQ(TNotes(Path, true).Count(), 0);
}

TEST_F(LibraryFiles, StringsAreSortedByBytesOrLeftInOrder)
{
    TStringDB sorted("sorted", false, true);
    TStringDB unsorted("unsorted", false, false);
    for (const char* text : {"x", "z", "y", "Z", "x"})
        EXPECT_TRUE(sorted.Add(text) && unsorted.Add(text));
    EXPECT_EQ(Folder.Read("sorted"), "\1Z\1x\1y\1z");
    EXPECT_EQ(sorted.PositionOfIndex(2), 4);
    EXPECT_FALSE(sorted.InsertAtIndex(0, "w") || sorted.DeleteAtIndex(0) || sorted.Delete("w"));

    EXPECT_TRUE(unsorted.InsertAtIndex(9, "last") && unsorted.DeleteAtIndex(0) && unsorted.Delete("y"));
    EXPECT_EQ(Folder.Read("unsorted"), "\1z\1Z\4last");
    EXPECT_FALSE(unsorted.Add(std::string(256, 'x')));
    EXPECT_THROW(TStringDB(Folder / "missing", true, true), core::EFail);
}

} // namespace
} // namespace qor::tests
