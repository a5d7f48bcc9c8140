#include "spectra/oned/lines/MarkProcessor.h"

#include "spectra/Geometry.h"

#include <algorithm>
#include <limits>
#include <map>
#include <optional>

namespace qor::spectra {

namespace {

// In logical units: how far a taller stick hides a tip, and how close tips share one label.
constexpr int HidingDistance = 2, GroupRadius = 3;
// In cells.
constexpr int BaseLevel = 2, MostSteps = 3, RunWidth = 3, Padding = 2;

std::size_t LabelRank(const TSimVImpulse& line)
{
    return line.Text.empty() ? std::numeric_limits<std::size_t>::max() : line.Text.size();
}

/// Of the topmost tips that lie close together, the line with the shortest text.
std::vector<TSimVImpulse*> LinesToLabel(std::span<TSimVImpulse> lines)
{
    std::multimap<int, int> tips;
    for (const TSimVImpulse& line : lines)
        if (line.Intensity != 0)
            tips.emplace(line.X, line.Top);
    const auto isTopmost = [&tips](const TSimVImpulse& line) {
        return std::none_of(tips.lower_bound(line.X - HidingDistance), tips.upper_bound(line.X + HidingDistance),
                            [&line](const auto& tip) { return tip.second < line.Top; });
    };

    std::vector<TRect> groups;
    std::vector<TSimVImpulse*> chosen;
    for (TSimVImpulse& line : lines) {
        if (line.Intensity == 0 || !isTopmost(line))
            continue;
        const TPoint tip{line.X, line.Top};
        const auto group = std::ranges::find_if(groups, [tip](const TRect& rect) { return rect.Contains(tip); });
        if (group == groups.end()) {
            groups.push_back(TRect::At(tip, {}).Inflated(GroupRadius, GroupRadius));
            chosen.push_back(&line);
        } else if (TSimVImpulse*& first = chosen[group - groups.begin()]; LabelRank(line) <= LabelRank(*first)) {
            first = &line;
        }
    }
    return chosen;
}

} // namespace

void TTextPlace::Occupy(const TRect& block)
{
    const TRect cells = m_bounds.Intersected({block.Left, block.Top, block.Right + 1, block.Bottom + 1});
    for (int row = cells.Top; row < cells.Bottom; ++row)
        for (int column = cells.Left; column < cells.Right; ++column)
            m_occupied.emplace(row, column);
}

bool TTextPlace::Fits(TPoint cell, int length) const
{
    return m_bounds.Contains(cell) && cell.X + length < m_bounds.Right &&
           m_occupied.lower_bound({cell.Y, cell.X}) == m_occupied.upper_bound({cell.Y, cell.X + length});
}

TMarkProcessor::TMarkProcessor(const TRect& plot, TSize cell)
    : m_plot(SpannedRect(plot.TopLeft(), plot.BottomRight())), m_cell{std::max(cell.Width, 1),
                                                                      std::max(cell.Height, 1)},
      m_grid(m_plot.Width() / m_cell.Width, m_plot.Height() / m_cell.Height)
{}

TPoint TMarkProcessor::CellOf(TPoint point) const
{
    return {RoundToUnits(static_cast<double>(point.X - m_plot.Left) / m_cell.Width),
            RoundToUnits(static_cast<double>(point.Y - m_plot.Top) / m_cell.Height)};
}

void TMarkProcessor::Process(std::span<TSimVImpulse> lines)
{
    for (TSimVImpulse& line : lines)
        line.LabelShown = false;
    std::vector<TMarkedIm> upper, lower;
    for (TSimVImpulse* line : LinesToLabel(lines)) {
        const TPoint tip = CellOf({line->X, line->Top}), base = CellOf({line->X, line->Top + line->Height});
        m_grid.Occupy(SpannedRect(tip, base));
        const int length = static_cast<int>(line->Text.size()) + Padding;
        (line->Intensity > 0 ? upper : lower).push_back({line, tip.X, tip.Y, base.Y, length});
    }
    PlaceList(std::move(upper), 1);
    PlaceList(std::move(lower), -1);
}

/// Longest sticks first, in runs of neighbours that end in one row.
void TMarkProcessor::PlaceList(std::vector<TMarkedIm> markers, int direction)
{
    std::ranges::reverse(markers);
    std::ranges::stable_sort(markers, std::greater{}, [](const TMarkedIm& marker) {
        return std::pair(std::abs(marker.TipRow - marker.BaseRow), marker.Impulse->Position);
    });
    for (auto first = markers.begin(); first != markers.end();) {
        const auto end = std::find_if(first, markers.end(), [first](const TMarkedIm& marker) {
            return marker.TipRow != first->TipRow || std::abs(marker.Column - first->Column) > RunWidth;
        });
        PlaceRun({first, end}, direction);
        first = end;
    }
}

void TMarkProcessor::PlaceRun(std::span<const TMarkedIm> run, int direction)
{
    TStair stair{direction, run.back().TipRow, BaseLevel, std::max(run[0].Column - run[0].Len - Padding, 0)};
    int start = stair.Column;
    // The cells that the leaders cross: its top is the row of the nearest label.
    std::optional<TRect> leaders;
    for (; !run.empty(); run = run.subspan(1)) {
        const TMarkedIm& marker = run.front();
        start =
            std::clamp(std::max(start, stair.Column), marker.Column - marker.Len - Padding, marker.Column + Padding);
        TPoint cell{start, 0};
        if (!FindPlace(run, stair, cell) || !MakeWay(run, stair, cell))
            continue;
        PutLabel(marker, cell);
        StepOn(marker, cell.X, stair);
        if (!leaders)
            leaders = TRect{marker.Column - 1, cell.Y, marker.Column + 1, stair.TipRow + direction};
        leaders->Right = std::max(leaders->Right, marker.Column + 1);
        if (std::abs(cell.Y - stair.TipRow) < std::abs(leaders->Top - stair.TipRow))
            leaders->Top = cell.Y;
    }
    if (leaders)
        m_grid.Occupy(SpannedRect(leaders->TopLeft(), leaders->BottomRight()));
}

/// For the first of the run: searches to the right of `cell` and down the levels, then comes as close as it can.
bool TMarkProcessor::FindPlace(std::span<const TMarkedIm> run, TStair& stair, TPoint& cell) const
{
    const TMarkedIm& marker = run.front();
    const int start = cell.X;
    for (;;) {
        cell = {start, stair.Row()};
        while (!m_grid.Fits(cell, marker.Len) && cell.X < marker.Column + Padding)
            ++cell.X;
        if (m_grid.Fits(cell, marker.Len))
            break;
        if (stair.Level <= BaseLevel || --stair.Level == BaseLevel)
            return false;
    }
    if (stair.Level > BaseLevel)
        for (; m_grid.Fits({cell.X, cell.Y + stair.Direction}, marker.Len); cell.Y += stair.Direction)
            --stair.Level;
    return true;
}

/// Leaves a row for each of the following labels whose sticks are under this one.
bool TMarkProcessor::MakeWay(std::span<const TMarkedIm> run, TStair& stair, TPoint& cell) const
{
    const TMarkedIm& marker = run.front();
    int covered = 0;
    for (const TMarkedIm& next : run.subspan(1)) {
        if (covered == MostSteps || next.Column < marker.Column || next.Column > cell.X + marker.Len)
            break;
        ++covered;
    }
    for (; m_grid.Fits(cell, marker.Len) && stair.Level - BaseLevel < covered; cell.Y -= stair.Direction)
        ++stair.Level;
    if (!m_grid.Fits(cell, marker.Len))
        cell.Y += stair.Direction;
    return covered + BaseLevel - stair.Level < MostSteps;
}

void TMarkProcessor::PutLabel(const TMarkedIm& marker, TPoint cell)
{
    m_grid.Occupy({cell.X, cell.Y, cell.X + marker.Len, cell.Y});
    const TPoint corner = m_plot.TopLeft() + TPoint{cell.X * m_cell.Width, cell.Y * m_cell.Height + 1};
    marker.Impulse->LabelBox = TRect::At(corner, {marker.Len * m_cell.Width, m_cell.Height - 1});
    marker.Impulse->LabelShown = true;
}

/// Labels left of their sticks climb, and those right of them descend.
void TMarkProcessor::StepOn(const TMarkedIm& marker, int column, TStair& stair)
{
    const int end = column + marker.Len;
    stair.Column = column + 1;
    if (end <= marker.Column && stair.Level < BaseLevel + MostSteps)
        ++stair.Level;
    if (column >= marker.Column && stair.Level > BaseLevel)
        --stair.Level;
    if (column < marker.Column && marker.Column <= end)
        stair.Column = marker.Column - column < end - marker.Column ? column + Padding : end + 1;
}

} // namespace qor::spectra
