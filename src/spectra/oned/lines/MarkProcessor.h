#pragma once

#include "spectra/oned/lines/Impulse.h"

#include <set>

namespace qor::spectra {

/// A grid of character cells; a point is a column and a row. What lies outside counts as occupied.
class TTextPlace
{
public:
    TTextPlace(int columns, int rows) : m_bounds{0, 0, columns, rows} {}

    /// All four edges belong to the block.
    void Occupy(const TRect& block);
    /// The cell and `length` more to its right are free.
    bool Fits(TPoint cell, int length) const;

private:
    TRect m_bounds;
    /// Row and column.
    std::set<std::pair<int, int>> m_occupied;
};

/// Puts the labels of a line spectrum into free cells beyond the tips of the sticks; those of close lines form a
/// staircase. Serves one layout.
class TMarkProcessor
{
public:
    /// A cell is as large as an average character.
    TMarkProcessor(const TRect& plot, TSize cell);

    void Process(std::span<TSimVImpulse> lines);

private:
    /// A line that is to be labelled, in cells.
    struct TMarkedIm
    {
        TSimVImpulse* Impulse = nullptr;
        int Column = 0;
        int TipRow = 0;
        int BaseRow = 0;
        int Len = 0;
    };

    /// Where the next label of a run is tried.
    struct TStair
    {
        /// 1 above the sticks, -1 below.
        int Direction = 1;
        int TipRow = 0;
        int Level = 0;
        int Column = 0;

        int Row() const { return TipRow - Direction * Level; }
    };

    TPoint CellOf(TPoint point) const;
    void PlaceList(std::vector<TMarkedIm> markers, int direction);
    void PlaceRun(std::span<const TMarkedIm> run, int direction);
    bool FindPlace(std::span<const TMarkedIm> run, TStair& stair, TPoint& cell) const;
    bool MakeWay(std::span<const TMarkedIm> run, TStair& stair, TPoint& cell) const;
    void PutLabel(const TMarkedIm& marker, TPoint cell);
    static void StepOn(const TMarkedIm& marker, int column, TStair& stair);

    TRect m_plot;
    TSize m_cell;
    TTextPlace m_grid;
};

} // namespace qor::spectra
