#include "graphics/objects/SpyPort.h"
#include "spectra/Samples.h"
#include "spectra/table/GraphTable.h"

#include <gtest/gtest.h>

#include <map>

namespace qor::spectra {
namespace {

using namespace graphics;
using namespace std::string_literals;

class TCellSpy : public TSpyPort
{
public:
    std::vector<std::pair<std::string, int>> Pieces;

    void WriteText(std::string_view text) override { Pieces.emplace_back(text, Font.Info.Style); }
};

class Table : public testing::Test
{
protected:
    void Fill(int rows)
    {
        Grid.AddColumn("A", 5);
        Grid.AddColumn("B", 7);
        for (int row = 1; row <= rows; ++row) {
            Grid.AddRow();
            Grid.SetLastRowCell(0, std::to_string(row));
        }
        Grid.SetBlockCount(1);
    }

    std::string Text() const
    {
        core::TMemStream stream;
        Grid.WriteAsText(stream);
        return stream.Bytes();
    }

    int FontSize() const { return Grid.FontStyleAt(Grid.FontIndex)->Info().Size; }

    document::TPicture Picture;
    TGraphTable& Grid = Picture.Emplace<TGraphTable>();
};

TEST_F(Table, EditsRowsAndColumns)
{
    Fill(2);
    const std::string before = Text();
    EXPECT_FALSE(Grid.InsertRows(4, 1) || Grid.InsertRows(1, -1) || Grid.InsertRows(1, MaxTableCount) ||
                 Grid.DeleteRows(0, 3) || Grid.DeleteRows(3, 1) || Grid.InsertColumns(3, 1) ||
                 Grid.DeleteColumns(2, 1));
    EXPECT_TRUE(Grid.InsertRows(0, 2));
    EXPECT_EQ(Text(), "\t\r\n\t\r\nA\tB\r\n1\t\r\n2\t\r\n");
    EXPECT_TRUE(Grid.DeleteRows(0, 2));
    EXPECT_EQ(Text(), before);

    EXPECT_TRUE(Grid.InsertColumns(1, 1) && Grid.DeleteColumns(0, 1) && Grid.DeleteRows(2, 9));
    Grid.SetColumnWidth(1, 0);
    EXPECT_EQ(Text(), "\tB\r\n\t\r\n");
    EXPECT_EQ(Grid.Header().TotalWidth(), 7);
}

TEST_F(Table, SetsItsRowsInBlocksUnderRepeatedHeaders)
{
    Fill(25);
    Grid.DeleteColumns(1, 1);
    Grid.SetBlockCount(3);
    TCellSpy port;
    Grid.Draw(port);
    std::map<int, std::string> blocks;
    ASSERT_EQ(port.Pieces.size(), port.Figures.size());
    for (std::size_t cell = 0; cell < port.Figures.size(); ++cell)
        blocks[port.Figures[cell].Points[0].X] += port.Pieces[cell].first + " ";
    const int character = Grid.FontStyleAt(Grid.FontIndex)->GetAverageCharWidth();
    EXPECT_EQ(blocks, (std::map<int, std::string>{{10, "A 1 2 3 4 5 6 7 8 9 "},
                                                  {10 + 6 * character, "A 10 11 12 13 14 15 16 17 18 "},
                                                  {10 + 12 * character, "A 19 20 21 22 23 24 25 "}}));
    EXPECT_EQ(Grid.Rect.Width(), 17 * character);
    EXPECT_EQ(Grid.Rect.Height(), 10 * Grid.LineHeight());
}

TEST_F(Table, ReadsTheMarkupOfItsCells)
{
    Grid.AddColumn("H~d2~nO~~b!~u+~x~", 9);
    TCellSpy port;
    Grid.Draw(port);
    const int raised = FontBold | FontSuperscript;
    EXPECT_EQ(port.Pieces,
              (decltype(port.Pieces){
                  {"H", 0}, {"2", FontSubscript}, {"O", 0}, {"!", FontBold}, {"+", raised}, {"x", raised}}));
    EXPECT_EQ(Grid.MarkupFreeWidth("H~d2~nO~"), Grid.MarkupFreeWidth("H2O"));
}

TEST_F(Table, OnlyResizingChangesTheFont)
{
    Grid.Revalidate();
    Fill(3);
    for (const float step : {1234.56F, -5000.0F}) {
        Grid.MoveBy(step, step);
        Grid.Revalidate();
        EXPECT_EQ(FontSize(), 16);
    }
    EXPECT_EQ(Grid.Rect.Left, 0);

    Grid.Rect.Right /= 2;
    Grid.Revalidate();
    EXPECT_EQ(FontSize(), 8);
    EXPECT_EQ(Grid.Rect.Height(), 4 * Grid.LineHeight());
}

TEST_F(Table, KeepsItsStoredFormAndRefusesADamagedOne)
{
    Fill(1);
    const std::string stored = StoredForm(Grid);
    const std::string data = "\14\0\1\0\3"
                             "\2\0\1\0A\1\0B\5\0\7\0"
                             "\1\0\2\0\1\0001\1\0 "s;
    ASSERT_TRUE(stored.ends_with(data));
    const auto loaded = Loaded(stored, Picture);
    ASSERT_TRUE(loaded);
    loaded->Revalidate();
    EXPECT_EQ(StoredForm(*loaded->Clone(&Picture)), stored);

    for (const int countAt : {5, 7, 17, 19, 24}) {
        std::string damaged = stored;
        damaged[stored.size() - data.size() + countAt + 1] = '\x7F';
        EXPECT_FALSE(Loaded(damaged, Picture)) << countAt;
    }
}

} // namespace
} // namespace qor::spectra
