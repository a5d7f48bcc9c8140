#pragma once

#include "graphics/text/FormatBlock.h"
#include "graphics/text/List.h"

namespace qor::graphics {

class TParagraph;

enum class TLineMeasure
{
    CaretX,
    FromCurrentRun,
    Whole,
    WithoutSpaces
};

/// A line of runs. One that belongs to no paragraph is a carrier: it only takes runs from one line to another.
/// A line of a paragraph has at least one run, and an empty run only as its only one.
class TFormatLine : public TList<TFormatBlock>
{
public:
    static constexpr int NotJustified = -1;

    /// A carrier without runs.
    TFormatLine() = default;
    /// A line of one run.
    explicit TFormatLine(const TFontStyle& font, std::string_view chars = {});
    /// The copy belongs to no paragraph yet.
    TFormatLine(const TFormatLine& source);

    /// Set by the paragraph that takes the line in.
    TParagraph* Paragraph = nullptr;
    /// How many spaces are stretched and to what width, as `ComputeJustification` last found.
    mutable int JustifySpaces = NotJustified;
    mutable int JustifyWidth = NotJustified;

    void Insert(std::unique_ptr<TFormatBlock> run) final;

    void GoStart();
    void GoEnd();
    /// Puts the caret before that character; between two runs it stands at the start of the second.
    void GoToChar(int index);
    int CharsBeforeCaret() const;
    int CharCount() const;
    std::string GetChars() const;
    int TabsFrom(const TFormatBlock& run) const;

    int Measure(TLineMeasure what = TLineMeasure::Whole) const;
    /// The x at which one of the line's runs starts, without the indent.
    int RunStart(const TFormatBlock& run) const;
    int NaturalHeight() const;
    int MaxDescent() const;
    /// The height under the paragraph's spacing rule.
    int SpacedHeight() const;
    int AverageCharWidth() const;
    /// The distance from the left edge of the text frame; -1 for a carrier.
    int Indent() const;
    /// What the paragraph's first-line indent adds to this line.
    int FirstIndent() const;

    /// Without stops (a carrier, or a tab step that is not positive) a tab has its font's width.
    bool HasTabStops() const;
    int NextTabStop(int x) const;
    int TabWidth(int x) const { return NextTabStop(x) - x; }

    /// True when the line's spaces are stretched.
    bool ComputeJustification() const;

    /// Merges the carrier in at the caret and breaks the line; answers what no longer fits, or null.
    std::unique_ptr<TFormatLine> InsertAndWrap(std::unique_ptr<TFormatLine> carrier);
    /// Breaks the line at the available width; answers what does not fit, or null.
    std::unique_ptr<TFormatLine> Wrap();
    /// Appends everything from the caret on to the carrier. This may leave the line without runs.
    void MoveTailTo(TFormatLine& carrier);
    /// Drops the current run when it is empty and not the only one.
    bool RemoveEmptyRun();

private:
    void MergeRun(std::unique_ptr<TFormatBlock> run);
    void SplitAtCaret();
    int FindBreak() const;
};

} // namespace qor::graphics
