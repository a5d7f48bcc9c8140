#include "graphics/text/FormatLine.h"

#include "graphics/objects/FontStyle.h"
#include "graphics/text/FormatText.h"

#include <cmath>
#include <utility>

namespace qor::graphics {

namespace {

constexpr double Percent = 100;

int Rounded(double value)
{
    return static_cast<int>(std::lround(value));
}

bool IsBlank(char character)
{
    return character == ' ' || character == '\t';
}

struct TFit
{
    int Chars = 0;
    int Width = 0;
};

/// The longest start of the line that is no wider than the limit.
TFit FitWithin(const TFormatLine& line, int limit)
{
    TFit fit;
    for (const auto& run : line) {
        for (const char character : run->GetChars()) {
            const int width = run->AdvanceOver(fit.Width, character);
            if (width > limit)
                return fit;
            fit = {fit.Chars + 1, width};
        }
    }
    return fit;
}

} // namespace

TFormatLine::TFormatLine(const TFontStyle& font, std::string_view chars)
{
    Append(std::make_unique<TFormatBlock>(font, chars));
}

TFormatLine::TFormatLine(const TFormatLine& source)
    : TList(), JustifySpaces(source.JustifySpaces), JustifyWidth(source.JustifyWidth)
{
    for (const auto& run : source)
        Append(std::make_unique<TFormatBlock>(*run));
    Seek(source.CurrentIndex());
}

void TFormatLine::Insert(std::unique_ptr<TFormatBlock> run)
{
    run->Line = this;
    TList::Insert(std::move(run));
}

void TFormatLine::GoStart()
{
    if (TFormatBlock* run = First())
        run->First();
}

void TFormatLine::GoEnd()
{
    if (TFormatBlock* run = Seek(Count() - 1))
        run->End();
}

void TFormatLine::GoToChar(int index)
{
    for (TFormatBlock* run = First(); run; run = Next()) {
        if (index < run->CharCount()) {
            run->Seek(index);
            return;
        }
        index -= run->CharCount();
    }
    GoEnd();
}

int TFormatLine::CharsBeforeCaret() const
{
    int count = Current() ? Current()->CurrentIndex() : 0;
    for (int i = 0; i < CurrentIndex(); ++i)
        count += At(i)->CharCount();
    return count;
}

int TFormatLine::CharCount() const
{
    int count = 0;
    for (const auto& run : *this)
        count += run->CharCount();
    return count;
}

std::string TFormatLine::GetChars() const
{
    std::string chars;
    for (const auto& run : *this)
        chars += run->GetChars();
    return chars;
}

int TFormatLine::TabsFrom(const TFormatBlock& run) const
{
    int tabs = 0;
    for (int i = IndexOf(&run); At(i); ++i)
        tabs += At(i)->Tabs();
    return tabs;
}

int TFormatLine::RunStart(const TFormatBlock& run) const
{
    int x = 0;
    for (const auto& before : *this) {
        if (before.get() == &run)
            break;
        x = before->Advance(x, before->CharCount());
    }
    return x;
}

int TFormatLine::Measure(TLineMeasure what) const
{
    int width = 0;
    if (what == TLineMeasure::WithoutSpaces) {
        for (const auto& run : *this)
            width += run->WidthWithoutSpaces();
        return width;
    }

    const TFormatBlock* current = Current();
    if (what == TLineMeasure::CaretX && current)
        return current->Advance(RunStart(*current), current->CurrentIndex());

    for (const auto& run : *this)
        width = run->Advance(width, run->CharCount());
    if (what == TLineMeasure::FromCurrentRun)
        return current ? width - RunStart(*current) : 0;
    return width;
}

int TFormatLine::NaturalHeight() const
{
    int height = 0;
    for (const auto& run : *this)
        height = std::max(height, run->Font->GetHeight());
    return height;
}

int TFormatLine::MaxDescent() const
{
    int descent = 0;
    for (const auto& run : *this)
        descent = std::max(descent, run->Font->GetDescent());
    return descent;
}

int TFormatLine::SpacedHeight() const
{
    const int height = NaturalHeight();
    if (!Paragraph || Paragraph->IsPlain())
        return height;

    const TGrParInfo& info = Paragraph->Info();
    switch (info.SpacingRule) {
    case TSpacingRule::Single:
        return height;
    case TSpacingRule::OneAndAHalf:
        return Rounded(height * 1.5);
    case TSpacingRule::Double:
        return height * 2;
    case TSpacingRule::AtLeast:
        return std::max(height, info.SpacingValue);
    case TSpacingRule::Exactly:
        return info.SpacingValue;
    case TSpacingRule::Percent:
        return Rounded(height / Percent * info.SpacingValue);
    default:
        return 0;
    }
}

int TFormatLine::AverageCharWidth() const
{
    double sum = 0;
    for (const auto& run : *this)
        sum += static_cast<double>(run->CharCount()) * run->Font->GetAverageCharWidth();
    return Rounded(sum / std::max(CharCount(), 1));
}

int TFormatLine::FirstIndent() const
{
    return Paragraph && !Paragraph->IsPlain() && Paragraph->IsFirst(this) ? Paragraph->Info().FirstIndent : 0;
}

int TFormatLine::Indent() const
{
    if (!Paragraph)
        return -1;

    const int left = Paragraph->Info().LeftIndent;
    const int first = FirstIndent();
    switch (Paragraph->Info().Alignment) {
    case TParAlignment::Plain:
        return 0;
    case TParAlignment::Right:
        return left + Paragraph->AvailWidth() - Measure();
    case TParAlignment::Centred:
        return left + first + Rounded((Paragraph->AvailWidth() - Measure() - first) / 2.0);
    default:
        return left + first;
    }
}

bool TFormatLine::HasTabStops() const
{
    return Paragraph && Paragraph->Info().TabStep > 0;
}

int TFormatLine::NextTabStop(int x) const
{
    if (!HasTabStops())
        return x;
    const TGrParInfo& info = Paragraph->Info();
    const int origin = Paragraph->IsPlain() ? 0 : info.LeftIndent + FirstIndent();
    return ((x + origin) / info.TabStep + 1) * info.TabStep - origin;
}

bool TFormatLine::ComputeJustification() const
{
    JustifySpaces = JustifyWidth = NotJustified;
    if (!Paragraph || Paragraph->Info().Alignment != TParAlignment::Justified || Paragraph->IsLast(this))
        return false;

    // Only the spaces after the last tab stretch, or the text would leave its tab stops.
    int tabsAhead = TabsFrom(*FirstData());
    int fixedWidth = 0;
    int spaces = 0;
    int trailingSpaces = 0;
    for (const auto& run : *this) {
        for (const char character : run->GetChars()) {
            if (character == ' ' && tabsAhead == 0) {
                ++trailingSpaces;
                continue;
            }
            spaces += std::exchange(trailingSpaces, 0);
            fixedWidth = run->AdvanceOver(fixedWidth, character);
            if (character == '\t')
                --tabsAhead;
        }
    }
    if (spaces == 0)
        return false;

    JustifySpaces = spaces;
    JustifyWidth = Rounded(static_cast<double>(Paragraph->AvailWidth() - FirstIndent() - fixedWidth) / spaces);
    return true;
}

std::unique_ptr<TFormatLine> TFormatLine::InsertAndWrap(std::unique_ptr<TFormatLine> carrier)
{
    carrier->First();
    while (auto run = carrier->Delete()) {
        if (run->CharCount() > 0)
            MergeRun(std::move(run));
    }
    return Wrap();
}

void TFormatLine::MergeRun(std::unique_ptr<TFormatBlock> run)
{
    const TFormatBlock* before = PeekPrev();
    if (before && before->Font == run->Font && (!Current() || Current()->AtFirst()))
        Prev()->End();

    if (TFormatBlock* current = Current(); current && current->Font == run->Font) {
        current->Insert(run->GetChars());
        return;
    }

    if (Current() && Current()->CharCount() == 0)
        Delete();
    else
        SplitAtCaret();
    InsertAt(CurrentIndex(), std::move(run)).End();
}

/// Afterwards the current position is the run that starts at the caret, or the end marker.
void TFormatLine::SplitAtCaret()
{
    TFormatBlock* current = Current();
    if (!current || current->AtFirst())
        return;
    Next();
    if (current->AtEnd())
        return;
    auto tail = std::make_unique<TFormatBlock>(*current->Font);
    current->MoveTailTo(*tail);
    InsertAt(CurrentIndex(), std::move(tail));
}

/// How many characters stay on the line.
int TFormatLine::FindBreak() const
{
    const int limit = Paragraph->AvailWidth() - FirstIndent();
    const TFit fit = FitWithin(*this, limit);
    if (fit.Chars == CharCount() && fit.Width < limit)
        return fit.Chars;

    const std::string chars = GetChars();
    std::size_t keep = fit.Chars;
    const bool wordWrap = !Paragraph->Text || !Paragraph->Text->NoWordWrap;
    if (wordWrap && !IsBlank(chars[keep])) {
        const std::size_t blank = chars.find_last_of(" \t", keep);
        if (blank != std::string::npos)
            keep = blank;
    }
    keep = chars.find_first_not_of(' ', std::max<std::size_t>(keep, 1));
    return static_cast<int>(std::min(keep, chars.size()));
}

std::unique_ptr<TFormatLine> TFormatLine::Wrap()
{
    if (!Paragraph)
        return nullptr;
    const int keep = FindBreak();
    if (keep == CharCount())
        return nullptr;

    const int caret = CharsBeforeCaret();
    auto overflow = std::make_unique<TFormatLine>();
    GoToChar(keep);
    MoveTailTo(*overflow);
    GoToChar(caret);
    return overflow;
}

void TFormatLine::MoveTailTo(TFormatLine& carrier)
{
    SplitAtCaret();
    while (auto run = Delete())
        carrier.Append(std::move(run));
    carrier.GoStart();
    GoEnd();
}

bool TFormatLine::RemoveEmptyRun()
{
    if (Count() < 2 || !Current() || Current()->CharCount() > 0)
        return false;
    Delete();
    if (TFormatBlock* before = Prev())
        before->End();
    else
        GoStart();
    return true;
}

} // namespace qor::graphics
