#include "exchange/builders/TableObjects.h"

#include <algorithm>

namespace qor::exchange {

using spectra::TGraphTable;

namespace {

constexpr int MaxColumns = 20, MaxBlocks = 10, UnfittedWidth = 30;
constexpr std::size_t MaxCellLength = 254;
constexpr std::string_view LineEnds = "\r\n";

/// Takes a line off the text, with the one or two characters that end it.
std::string_view TakeLine(std::string_view& text)
{
    const std::string_view line = text.substr(0, text.find_first_of(LineEnds));
    text.remove_prefix(line.size());
    text.remove_prefix(
        std::min(text.substr(0, LineEnds.size()).find_first_not_of(LineEnds), std::min(text.size(), LineEnds.size())));
    return line;
}

/// Takes a cell off the line. An empty or missing one is a blank.
std::string_view TakeCell(std::string_view& line)
{
    const std::string_view cell = line.substr(0, line.find('\t'));
    line.remove_prefix(std::min(cell.size() + 1, line.size()));
    return cell.empty() ? " " : cell.substr(0, MaxCellLength);
}

void ReadTableHeader(std::string_view line, TGraphTable& table)
{
    const auto cellCount = std::ranges::count(line, '\t') + 1;
    while (table.ColumnCount() < cellCount && table.ColumnCount() < MaxColumns)
        table.AddColumn(TakeCell(line), UnfittedWidth);
}

/// False when the table is full.
bool ReadTableRow(std::string_view line, TGraphTable& table)
{
    if (!table.AddRow())
        return false;
    for (int column = 0; column < table.ColumnCount(); ++column)
        table.SetLastRowCell(column, TakeCell(line));
    return true;
}

} // namespace

std::unique_ptr<TGraphTable> CreateTableObject(graphics::TBasePicture* picture, std::string_view text,
                                               const TRect& target)
{
    if (text.empty())
        return nullptr;
    auto table = std::make_unique<TGraphTable>(picture);
    ReadTableHeader(TakeLine(text), *table);
    while (!text.empty() && ReadTableRow(TakeLine(text), *table)) {
    }
    table->AutoFitColumns(0, -1);
    table->SetBlockCount(1);

    const int room = std::max(target.Height(), 1);
    const int blocks = (table->GetBounds().Height() + room - 1) / room;
    const TRect bounds = table->GetBounds();
    table->MoveBy(static_cast<float>(target.Left - bounds.Left), static_cast<float>(target.Top - bounds.Top));
    table->SetBlockCount(std::min(blocks, MaxBlocks));
    return table;
}

} // namespace qor::exchange
