#include "spectra/twod/model/Matrix.h"

#include "spectra/twod/model/Sections.h"

namespace qor::spectra {

TD2ShortIntMatrix::TD2ShortIntMatrix(core::TBaseStream& stream)
{
    EnterRecord(stream);
    const int cols = stream.ReadInt16();
    const int rows = stream.ReadInt16();
    MaxValue = stream.ReadInt16();
    if (rows <= 0 || cols <= 0 || !stream.CanRead(rows * cols, sizeof(std::int16_t)))
        return;
    SetSize(rows, cols);
    stream.ReadData(m_cells.data(), ByteCount());
}

void TD2ShortIntMatrix::WriteTo(core::TBaseStream& stream) const
{
    TD2WriteMarker marker(stream);
    marker.BeginRecord();
    for (const int field : {m_cols, m_rows, MaxValue})
        stream.WriteInt16(field);
    if (!m_cells.empty())
        stream.WriteData(m_cells.data(), ByteCount());
    marker.EndSection();
}

void TD2ShortIntMatrix::SetSize(int rows, int cols)
{
    const bool empty = rows <= 0 || cols <= 0;
    m_rows = empty ? 0 : rows;
    m_cols = empty ? 0 : cols;
    m_cells.assign(static_cast<std::size_t>(m_rows) * m_cols, 0);
}

} // namespace qor::spectra
