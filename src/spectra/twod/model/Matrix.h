#pragma once

#include "lib/core/Stream.h"

#include <algorithm>

namespace qor::spectra {

/// Intensities are scaled to lie within this and its negative.
inline constexpr int MaxIntensity = 16383;

/// The intensities of a spectrum, one for each data point.
class TD2ShortIntMatrix
{
public:
    /// All zero; empty unless both sizes are positive.
    TD2ShortIntMatrix(int rows, int cols) { SetSize(rows, cols); }
    explicit TD2ShortIntMatrix(core::TBaseStream& stream);

    /// The largest absolute intensity.
    int MaxValue = 1;

    void WriteTo(core::TBaseStream& stream) const;

    int Rows() const { return m_rows; }
    int Cols() const { return m_cols; }
    std::int16_t& Cell(int row, int col) { return m_cells[row * m_cols + col]; }
    int ValueClamped(int row, int col) const
    {
        return std::clamp<int>(m_cells[row * m_cols + col], -MaxIntensity, MaxIntensity);
    }

private:
    void SetSize(int rows, int cols);
    int ByteCount() const { return static_cast<int>(m_cells.size() * sizeof(std::int16_t)); }

    int m_rows = 0;
    int m_cols = 0;
    std::vector<std::int16_t> m_cells;
};

} // namespace qor::spectra
