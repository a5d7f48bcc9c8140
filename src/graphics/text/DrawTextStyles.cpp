#include "graphics/text/DrawText.h"

#include "graphics/geometry/Numbers.h"
#include "graphics/units/Units.h"

#include <cmath>

namespace qor::graphics {

namespace {

constexpr float TallestText = LogicalSpaceSize / 2.0F;
/// The stream form has 16 bits for it.
constexpr int LargestFontSize = INT16_MAX;

template <typename Style>
const Style& Hold(std::vector<TStyleRef<Style>>& list, TBasePicture* picture, const Style& style)
{
    const auto held = std::ranges::find_if(list, [&style](const auto& entry) { return entry->SameAs(style); });
    return held != list.end() ? **held : *list.emplace_back(picture, style);
}

} // namespace

const TFontStyle& TDrawText::ShareFont(const TFontStyle& font)
{
    return Hold(m_fontStyles, Picture(), font);
}

const TParStyle& TDrawText::ShareParStyle(const TParStyle& style)
{
    return Hold(m_parStyles, Picture(), style);
}

void TDrawText::RestyleFonts(const std::function<void(TGrFontInfo&)>& change)
{
    const auto oldFonts = std::exchange(m_fontStyles, {});
    m_text->ForEachRun([&](TFormatBlock& run) {
        TGrFontInfo info = run.Font->Info();
        change(info);
        run.Font = &ShareFont(TFontStyle(std::move(info), Resolution()));
    });
}

void TDrawText::RestyleParagraphs(const std::function<TParStyle(const TParStyle&)>& change)
{
    const auto oldStyles = std::exchange(m_parStyles, {});
    for (const auto& paragraph : *m_text)
        paragraph->Style = &ShareParStyle(change(*paragraph->Style));
}

void TDrawText::RebuildStyleLists()
{
    RestyleFonts([](TGrFontInfo&) {});
    RestyleParagraphs([](const TParStyle& style) { return style; });
    m_text->KeepStyles(nullptr);
    m_text->Resolution = Resolution();
}

void TDrawText::ScaleStyles(float factor)
{
    const auto scaled = [factor](int value) { return RealToIntClamped(IntToReal(value) * factor); };
    RestyleFonts([&](TGrFontInfo& font) { font.Size = std::clamp(scaled(font.Size), 1, LargestFontSize); });
    RestyleParagraphs([&](const TParStyle& style) {
        TGrParInfo info = style.Info;
        for (int* length : {&info.LeftIndent, &info.RightIndent, &info.FirstIndent, &info.SpaceBefore, &info.SpaceAfter,
                            &info.TabStep})
            *length = scaled(*length);
        return TParStyle(info);
    });
}

int TDrawText::MaxFontHeight() const
{
    int height = 0;
    for (const auto& font : m_fontStyles)
        height = std::max(height, font->GetHeight());
    return height;
}

int TDrawText::AverageFontSize() const
{
    double sum = 0;
    int chars = 0;
    m_text->ForEachRun([&](const TFormatBlock& run) {
        sum += static_cast<double>(run.Font->Info().Size) * run.CharCount();
        chars += run.CharCount();
    });
    return std::max(static_cast<int>(std::lround(sum / std::max(chars, 1))), 1);
}

int TDrawText::LimitFontSize(int size) const
{
    if (size == MixedMarker)
        return size;
    // An empty text is as high as the font it would be typed in.
    const int average = m_text->IsEmpty() ? std::max(m_text->CaretFont().Info().Size, 1) : AverageFontSize();
    if (size < average)
        return size;
    const auto height = IntToReal(TextHeight());
    if (height > TallestText)
        return MixedMarker;

    const TRPoint frame = GetFrameSize();
    const float width = std::max(frame.X, 1.0F);
    // A wrapped text grows in area: its lines get higher and more of them are needed.
    const float roomInFrame = m_stretch ? LogicalSpaceSize / std::max(width, frame.Y)
                                        : std::sqrt(width * TallestText / (height * IntToReal(MaxLineWidth())));
    const float growth = std::min(TallestText / height, roomInFrame);
    return std::min(size, RealToIntClamped(IntToReal(average) * growth));
}

void TDrawText::ApplyFont(TGrFontInfo font)
{
    font.Size = LimitFontSize(font.Size == 0 ? 1 : font.Size);
    bool refit = false;
    RestyleFonts([&](TGrFontInfo& info) {
        const TGrFontInfo before = info;
        ApplyFontInfo(info, font);
        refit = refit || info.Size != before.Size || info.Style != before.Style || info.Face != before.Face;
    });
    if (refit)
        FitToText();
}

void TDrawText::SetStyleAttribute(const TStyleRecord& record)
{
    if (const auto* font = std::get_if<TGrFontInfo>(&record)) {
        ApplyFont(*font);
    } else if (const auto* paragraph = std::get_if<TGrParInfo>(&record)) {
        RestyleParagraphs([paragraph](const TParStyle& style) {
            TGrParInfo info = style.Info;
            ApplyParInfo(info, *paragraph);
            return TParStyle(info);
        });
        FitToText();
    }
}

void TDrawText::GetStyleAttribute(bool& first, TStyleRecord& record) const
{
    for (const auto& font : m_fontStyles)
        CollectStyleRecord(first, record, font->Info());
    for (const auto& style : m_parStyles)
        CollectStyleRecord(first, record, style->Info);
}

} // namespace qor::graphics
