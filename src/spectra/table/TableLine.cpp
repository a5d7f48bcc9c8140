#include "spectra/table/TableLine.h"

#include "lib/core/Stream.h"

#include <algorithm>
#include <numeric>

namespace qor::spectra {

using core::TBaseStream;

TGrTableLine::TGrTableLine(TBaseStream& stream)
{
    for (int left = stream.ReadInt16(); left > 0 && stream.IsOk(); --left)
        m_cells.push_back(stream.ReadPChar());
}

std::string_view TGrTableLine::GetCell(int column) const
{
    return HasCell(column) ? m_cells[column] : std::string_view();
}

void TGrTableLine::SetCell(int column, std::string_view text)
{
    if (HasCell(column))
        m_cells[column] = text.substr(0, text.find('\0'));
}

void TGrTableLine::WriteTo(TBaseStream& stream) const
{
    stream.WriteInt16(CellCount());
    for (const std::string_view cell : m_cells)
        stream.WriteString(cell.empty() ? " " : cell);
}

bool TGrTableLine::InsertCells(int at, int count)
{
    if (at < 0 || at > CellCount() || count < 0 || count > MaxTableCount - CellCount())
        return false;
    m_cells.insert(m_cells.begin() + at, count, {});
    return true;
}

bool TGrTableLine::DeleteCells(int at, int count)
{
    if (!HasCell(at) || count < 0)
        return false;
    const auto first = m_cells.begin() + at;
    m_cells.erase(first, first + std::min(count, CellCount() - at));
    return true;
}

TGrTableHeader::TGrTableHeader(TBaseStream& stream) : TGrTableLine(stream), m_widths(CellCount())
{
    for (int& width : m_widths)
        width = std::max(stream.ReadInt16(), 0);
}

void TGrTableHeader::SetWidth(int column, int width)
{
    if (HasCell(column) && width > 0)
        m_widths[column] = std::min(width, MaxTableCount);
}

int TGrTableHeader::TotalWidth() const
{
    return std::accumulate(m_widths.begin(), m_widths.end(), 0);
}

void TGrTableHeader::WriteTo(TBaseStream& stream) const
{
    TGrTableLine::WriteTo(stream);
    for (const int width : m_widths)
        stream.WriteInt16(width);
}

bool TGrTableHeader::InsertCells(int at, int count)
{
    if (!TGrTableLine::InsertCells(at, count))
        return false;
    m_widths.insert(m_widths.begin() + at, count, 0);
    return true;
}

bool TGrTableHeader::DeleteCells(int at, int count)
{
    if (!TGrTableLine::DeleteCells(at, count))
        return false;
    const auto first = m_widths.begin() + at;
    m_widths.erase(first, first + (std::ssize(m_widths) - CellCount()));
    return true;
}

} // namespace qor::spectra
