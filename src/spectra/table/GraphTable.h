#pragma once

#include "document/shapes/ExternGraphObject.h"
#include "graphics/ports/GraphPort.h"
#include "spectra/table/TableLine.h"

namespace qor::spectra {

/// What a new table looks like.
struct TGrTableStyle
{
    graphics::TGrPenInfo Pen;
    graphics::TGrFontInfo Font{.Size = 16};
    graphics::TGrBrushInfo Brush;
    int BlockCount = 1;
    std::uint8_t Alignment = graphics::AlignCentre;
};

/// A grid of texts, which can be set in several blocks side by side, each under its own copy of the header.
///
/// In a text "~b", "~i", "~u" and "~d" begin bold, italic, superscript and subscript, and "~n" ends them all.
/// Position 0 is the header and position 1 the first row. The frame has the size that the content needs: resizing
/// scales the font. So whoever changes the content makes `NaturalRect` the frame before the next `Revalidate`.
class TGraphTable : public document::TExternGraphObject
{
public:
    explicit TGraphTable(graphics::TBasePicture* picture);
    TGraphTable(const TGraphTable& source, graphics::TBasePicture* picture);
    TGraphTable(core::TBaseStream& stream, graphics::TBasePicture* picture);

    /// `AlignLeft`, `AlignRight` or `AlignCentre`.
    std::uint8_t Alignment = graphics::AlignCentre;

    const TGrTableHeader& Header() const { return m_header; }
    int ColumnCount() const { return m_header.CellCount(); }
    /// Without the header.
    int RowCount() const { return static_cast<int>(m_rows.size()); }
    /// Empty outside the table.
    std::string_view GetCell(int column, int position) const;
    /// Ignores a cell outside the table.
    void SetCell(int column, int position, std::string_view text);

    // Each answers false, and changes nothing, for a place or a count that does not fit the table.
    bool InsertColumns(int at, int count);
    bool DeleteColumns(int at, int count);
    /// At position 0 the titles move down into a row.
    bool InsertRows(int position, int count);
    /// At position 0 the first row that is left becomes the header.
    bool DeleteRows(int position, int count);
    bool AddColumn(std::string_view title, int width);
    bool AddRow() { return InsertRows(RowCount() + 1, 1); }

    /// Does nothing without rows.
    void SetLastRowCell(int column, std::string_view text);
    /// In average characters. Ignores a width below 1.
    void SetColumnWidth(int column, int width) { m_header.SetWidth(column, width); }
    /// Makes the columns as wide as their texts. A negative `last` stands for the last column.
    void AutoFitColumns(int first, int last);

    /// At least 1, and no more than there are rows.
    int BlockCount() const;
    /// The frame takes the new natural size.
    void SetBlockCount(int count);

    int LineHeight() const;
    int MarkupFreeWidth(std::string_view text) const;
    /// The frame's top left corner with the size that the content needs.
    TRRect NaturalRect() const;
    /// Scales the font until the table fits the rectangle, which then shrinks to the table.
    void SetFrame(const TRRect& rect);

    /// A line for the header and for each row, with tabs between the cells.
    void WriteAsText(core::TBaseStream& stream) const;

    std::unique_ptr<TGraphObject> Clone(graphics::TBasePicture* picture) const override;
    void Draw(graphics::TGraphPort& port) const override;
    void SetStyleAttribute(const graphics::TStyleRecord& record) override;
    void Revalidate() override;

protected:
    bool ReadData(core::TBaseStream& stream, int length) override;
    void WriteData(core::TBaseStream& stream) const override;

private:
    bool HasPosition(int position) const { return position >= 0 && position <= RowCount(); }
    const TGrTableLine& LineAt(int position) const { return position == 0 ? m_header : m_rows[position - 1]; }
    void CopyLine(int from, int to);

    int RowsPerBlock() const { return (RowCount() + BlockCount() - 1) / BlockCount(); }
    int CharacterWidth() const;
    /// From one block's left edge to the next one's, which leaves a gap of one character.
    double BlockPitch() const { return (m_header.TotalWidth() + 1.0) * CharacterWidth(); }
    void FitFontToFrame();
    void DrawLine(graphics::TGraphPort& port, const TGrTableLine& line, double left, double top, int height) const;

    TGrTableHeader m_header;
    std::vector<TGrTableLine> m_rows;
    int m_blockCount = 1;
};

} // namespace qor::spectra
