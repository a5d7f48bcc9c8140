#include "automation/Table.h"

#include "automation/GraphObject.h"
#include "platform/system/CodePages.h"
#include "spectra/table/GraphTable.h"

#include <algorithm>
#include <cmath>
#include <sstream>

namespace qor::automation {

using com::TRecord;
using com::TVariant;
using com::TVariantArray;
using spectra::MaxTableCount;
using spectra::TGraphTable;

namespace {

constexpr int MaxParts = 100;

/// None for what is neither a text nor a number.
std::optional<std::string> CellText(const TVariant& value)
{
    if (const auto* text = value.GetIf<std::string>())
        return system::FromUtf8(*text);
    std::ostringstream text;
    text.imbue(std::locale::classic());
    text.precision(15);
    const auto write = [&]<typename T>(const T* number) { return number && text << *number; };
    if (write(value.GetIf<std::int32_t>()) || write(value.GetIf<std::uint32_t>()) ||
        write(value.GetIf<std::int64_t>()) || write(value.GetIf<double>()))
        return text.str();
    return std::nullopt;
}

/// Changes of content leave the layout alone until a width or the number of parts is set.
class TQorVardexTable : public TQorGraphObject, public IQorVardexTable
{
public:
    using TQorGraphObject::TQorGraphObject;

    QorSize get_Dimensions() override { return {1.0 * Table().ColumnCount(), Table().RowCount() + 1.0}; }

    void put_Dimensions(const QorSize& size) override
    {
        const auto fits = [](double count) { return std::round(count) >= 1 && count <= MaxTableCount; };
        if (!fits(size.Width) || !fits(size.Height))
            return;
        TGraphTable& table = ChangedTable();
        const int columns = static_cast<int>(std::lround(size.Width));
        const int rows = static_cast<int>(std::lround(size.Height)) - 1;
        if (const int more = columns - table.ColumnCount(); more > 0)
            table.InsertColumns(table.ColumnCount(), more);
        else if (more < 0)
            table.DeleteColumns(columns, -more);
        if (const int more = rows - table.RowCount(); more > 0)
            table.InsertRows(table.RowCount() + 1, more);
        else if (more < 0)
            table.DeleteRows(rows + 1, -more);
    }

    std::string get_Cells(int x, int y) override { return std::string(Table().GetCell(x, y)); }
    void put_Cells(int x, int y, const std::string& text) override { ChangedTable().SetCell(x, y, text); }

    TVariant GetBlock(int row, int column, int rowsCount, int columnsCount) override
    {
        if (row < 0 || column < 0 || rowsCount <= 0 || columnsCount <= 0)
            return {};
        const TGraphTable& table = Table();
        TVariantArray lines;
        for (int y = row; y <= table.RowCount() && y - row < rowsCount; ++y) {
            TVariantArray cells;
            for (int x = column; x < table.ColumnCount() && x - column < columnsCount; ++x)
                cells.emplace_back(system::ToUtf8(table.GetCell(x, y)));
            lines.emplace_back(std::move(cells));
        }
        return TRecord{{row, column, std::move(lines)}};
    }

    bool SetBlock(const TVariant& data) override
    {
        const auto* block = data.GetIf<TRecord>();
        if (!block)
            return SetLines(0, 0, data);
        if (block->Fields.size() != 3)
            return false;
        const auto *row = block->Fields[0].GetIf<std::int32_t>(), *column = block->Fields[1].GetIf<std::int32_t>();
        return row && column && SetLines(*row, *column, block->Fields[2]);
    }

    bool AddColumn() override { return InsertColumn(Table().ColumnCount()); }
    bool InsertColumn(int position) override { return ChangedTable().InsertColumns(position, 1); }
    bool DeleteColumn(int position) override { return ChangedTable().DeleteColumns(position, 1); }
    bool AddLine() override { return ChangedTable().AddRow(); }
    bool InsertLine(int position) override { return ChangedTable().InsertRows(position, 1); }
    bool DeleteLine(int position) override { return ChangedTable().DeleteRows(position, 1); }

    int get_ColumnWidth(int index) override
    {
        return index >= 0 && index < Table().ColumnCount() ? Table().Header().Width(index) : -1;
    }

    void put_ColumnWidth(int index, int width) override
    {
        Table().SetColumnWidth(index, width);
        LayOut();
    }

    void AdjustColumns(int firstColumn, int lastColumn) override
    {
        Table().AutoFitColumns(firstColumn, lastColumn);
        LayOut();
    }

    int get_Parts() override { return Table().BlockCount(); }

    void put_Parts(int parts) override
    {
        if (parts >= 1 && parts <= MaxParts)
            ChangedTable().SetBlockCount(parts);
    }

private:
    TGraphTable& Table() const { return dynamic_cast<TGraphTable&>(*Object()); }

    TGraphTable& ChangedTable() const
    {
        TGraphTable& table = Table();
        Page().MarkModified();
        return table;
    }

    void LayOut()
    {
        Change([&](TGraphObject&) { Table().SetFrame(Table().NaturalRect()); });
    }

    bool SetLines(int row, int column, const TVariant& data)
    {
        const auto* lines = data.GetIf<TVariantArray>();
        if (!lines || !std::ranges::all_of(*lines, [](const TVariant& line) { return line.GetIf<TVariantArray>(); }))
            return false;
        TGraphTable& table = ChangedTable();
        for (int y = std::min(row, MaxTableCount + 1); const TVariant& line : *lines) {
            for (int x = std::min(column, MaxTableCount); const TVariant& cell : line.As<TVariantArray>()) {
                if (const std::optional<std::string> text = CellText(cell))
                    table.SetCell(x, y, *text);
                ++x;
            }
            ++y;
        }
        return true;
    }
};

} // namespace

TRef<IQorVardexTable> WrapTable(const TPageRef& page, TGraphObject* table)
{
    if (!table) {
        table = page.Picture().AddObject(std::make_unique<TGraphTable>(&page.Picture()));
        page.MarkModified();
    }
    return table ? std::make_shared<TQorVardexTable>(page, table) : nullptr;
}

} // namespace qor::automation
