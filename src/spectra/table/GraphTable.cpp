// The content of a table and its stored form.

#include "spectra/table/GraphTable.h"

#include "lib/core/Stream.h"

#include <algorithm>

namespace qor::spectra {

using namespace graphics;
using core::TBaseStream;

TGraphTable::TGraphTable(TBasePicture* picture) : TExternGraphObject(TObjectType::Table, picture)
{
    constexpr float Origin = 10;
    const TGrTableStyle style;
    PenIndex = AddPenStyle(style.Pen);
    BrushIndex = AddBrushStyle(style.Brush);
    FontIndex = AddFontStyle(style.Font);
    m_blockCount = style.BlockCount;
    Alignment = style.Alignment;
    Rect = {Origin, Origin, Origin, Origin};
    Rect = NaturalRect();
}

TGraphTable::TGraphTable(const TGraphTable& source, TBasePicture* picture)
    : TExternGraphObject(source, picture), Alignment(source.Alignment), m_header(source.m_header),
      m_rows(source.m_rows), m_blockCount(source.m_blockCount)
{}

TGraphTable::TGraphTable(TBaseStream& stream, TBasePicture* picture)
    : TExternGraphObject(TObjectType::Table, stream, picture)
{}

std::unique_ptr<TGraphObject> TGraphTable::Clone(TBasePicture* picture) const
{
    return std::make_unique<TGraphTable>(*this, picture);
}

std::string_view TGraphTable::GetCell(int column, int position) const
{
    return HasPosition(position) ? LineAt(position).GetCell(column) : std::string_view();
}

void TGraphTable::SetCell(int column, int position, std::string_view text)
{
    if (HasPosition(position))
        (position == 0 ? m_header : m_rows[position - 1]).SetCell(column, text);
}

void TGraphTable::SetLastRowCell(int column, std::string_view text)
{
    if (!m_rows.empty())
        m_rows.back().SetCell(column, text);
}

void TGraphTable::CopyLine(int from, int to)
{
    for (int column = 0; column < ColumnCount(); ++column)
        SetCell(column, to, GetCell(column, from));
}

bool TGraphTable::InsertColumns(int at, int count)
{
    if (!m_header.InsertCells(at, count))
        return false;
    for (TGrTableLine& row : m_rows)
        row.InsertCells(at, count);
    return true;
}

bool TGraphTable::DeleteColumns(int at, int count)
{
    if (!m_header.DeleteCells(at, count))
        return false;
    for (TGrTableLine& row : m_rows)
        row.DeleteCells(at, count);
    return true;
}

bool TGraphTable::AddColumn(std::string_view title, int width)
{
    const int column = ColumnCount();
    if (!InsertColumns(column, 1))
        return false;
    m_header.SetCell(column, title);
    SetColumnWidth(column, width);
    return true;
}

bool TGraphTable::InsertRows(int position, int count)
{
    if (position < 0 || position > RowCount() + 1 || count < 0 || count > MaxTableCount - RowCount())
        return false;
    m_rows.insert(m_rows.begin() + std::max(position - 1, 0), count, TGrTableLine(ColumnCount()));
    if (position == 0 && count > 0) {
        CopyLine(0, count);
        for (int column = 0; column < ColumnCount(); ++column)
            m_header.SetCell(column, {});
    }
    return true;
}

bool TGraphTable::DeleteRows(int position, int count)
{
    if (!HasPosition(position) || count < 0 || (position == 0 && count > RowCount()))
        return false;
    if (position == 0 && count > 0)
        CopyLine(count, 0);
    const int first = std::max(position - 1, 0);
    m_rows.erase(m_rows.begin() + first, m_rows.begin() + first + std::min(count, RowCount() - first));
    return true;
}

void TGraphTable::WriteAsText(TBaseStream& stream) const
{
    for (int position = 0; position <= RowCount(); ++position) {
        const TGrTableLine& line = LineAt(position);
        for (int column = 0; column < line.CellCount(); ++column) {
            if (column > 0)
                stream.WriteChar('\t');
            stream.WriteBytes(line.GetCell(column));
        }
        stream.WriteLineEnd();
    }
}

bool TGraphTable::ReadData(TBaseStream& stream, int)
{
    stream.ReadInt16(); // The total width, which follows from the columns.
    m_blockCount = stream.ReadInt16();
    Alignment = stream.ReadByte();
    m_header = TGrTableHeader(stream);
    m_rows.clear();
    for (int left = stream.ReadInt16(); left > 0 && stream.IsOk(); --left)
        m_rows.emplace_back(stream);
    return true;
}

void TGraphTable::WriteData(TBaseStream& stream) const
{
    stream.WriteInt16(m_header.TotalWidth());
    stream.WriteInt16(BlockCount());
    stream.WriteByte(Alignment);
    m_header.WriteTo(stream);
    stream.WriteInt16(RowCount());
    for (const TGrTableLine& row : m_rows)
        row.WriteTo(stream);
}

} // namespace qor::spectra
