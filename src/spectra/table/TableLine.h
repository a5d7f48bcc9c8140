#pragma once

#include "lib/core/BaseObject.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace qor::core {
class TBaseStream;
}

namespace qor::spectra {

/// The most rows, columns and characters of column width that the stored form of a table can hold.
inline constexpr int MaxTableCount = 32767;

/// The cell texts of one line of a table.
class TGrTableLine : public core::TBaseObject
{
public:
    explicit TGrTableLine(int cellCount = 0) : m_cells(cellCount) {}
    explicit TGrTableLine(core::TBaseStream& stream);

    int CellCount() const { return static_cast<int>(m_cells.size()); }
    /// Empty for a column outside the line.
    std::string_view GetCell(int column) const;
    /// Ignores a column outside the line.
    void SetCell(int column, std::string_view text);

    /// An empty cell is stored as a blank, and is read back as one.
    virtual void WriteTo(core::TBaseStream& stream) const;
    // Each answers false, and changes nothing, for a place outside the line or a negative count.
    virtual bool InsertCells(int at, int count);
    /// Stops at the end of the line.
    virtual bool DeleteCells(int at, int count);

protected:
    bool HasCell(int column) const { return column >= 0 && column < CellCount(); }

private:
    std::vector<std::string> m_cells;
};

/// The titles of the columns, and their widths in average characters of the table's font.
class TGrTableHeader : public TGrTableLine
{
public:
    TGrTableHeader() = default;
    explicit TGrTableHeader(core::TBaseStream& stream);

    /// 0 for a column outside the line.
    int Width(int column) const { return HasCell(column) ? m_widths[column] : 0; }
    /// Ignores a column outside the line and a width below 1.
    void SetWidth(int column, int width);
    int TotalWidth() const;

    void WriteTo(core::TBaseStream& stream) const override;
    /// The new columns have no width.
    bool InsertCells(int at, int count) override;
    bool DeleteCells(int at, int count) override;

private:
    std::vector<int> m_widths;
};

} // namespace qor::spectra
