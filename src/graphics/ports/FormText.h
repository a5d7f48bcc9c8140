#pragma once

#include "graphics/ports/PortObjects.h"

#include <deque>
#include <optional>
#include <string>
#include <vector>

namespace qor::graphics {

/// A font with the measures that it had on the port.
struct TSubStrStyle
{
    TGrFontInfo Font;
    int Ascent = 0;
    int Descent = 0;
    int Height = 0;
    int ScaledHeight = 0;
};

/// Characters of one line in one style.
struct TSubString
{
    TGrFontInfo Font;
    std::string Text;
    std::vector<int> Advances;
    int Width = 0;
    int Height = 0;
    int Ascent = 0;
    int Descent = 0;

    int Count() const { return static_cast<int>(Text.size()); }
};

struct TCharCell
{
    char Char = 0;
    int Advance = 0;
    int Adjusted = 0; ///< The advance that is drawn: wider for the spaces of a justified line.
    const TSubStrStyle* Style = nullptr;
};

struct TParLine
{
    const TSubStrStyle* Style = nullptr; ///< The style that the line started with.
    std::vector<TCharCell> Cells;
    int Width = 0;
    int Height = 0;
    int Ascent = 0;
    int Descent = 0;
    TRect Bounds;

    std::vector<TSubString> Runs() const;
};

struct TLineInfo
{
    int Height = 0;
    int Width = 0;
    int Left = 0;
    int Top = 0;
    int Ascent = 0;
    int Descent = 0;
};

/// Collects what is written to a port, then measures, wraps and aligns it. All its rectangles include their edges.
class TFormText
{
public:
    struct TParagraph
    {
        std::vector<TParLine> Lines;
        TRect Bounds;
        int Width = 0;
        int Height = 0;
    };

    TFormText() = default;
    TFormText(const TFormText&) = delete;
    TFormText& operator=(const TFormText&) = delete;

    /// Empties the text and starts collecting.
    void Clear();
    void AddText(std::string_view text, TPortFont& font);
    void NewParagraph(TPortFont& font);
    void EndCollecting();

    void Measure();
    void Layout(std::uint8_t alignment, int width, std::string_view breakCharacters = {});

    bool Collecting() const { return m_collecting; }
    const std::vector<TParagraph>& Paragraphs() const { return m_paragraphs; }
    int Width() const { return m_size.Width; }
    int Height() const { return m_size.Height; }
    TRect GetTextRect() const;

    // There are no lines while collecting.
    const std::vector<const TParLine*>& Lines() const { return m_lines; }
    int LineCount() const { return static_cast<int>(m_lines.size()); }
    const TParLine* LineAt(int index) const;
    TRect LineRect(int index) const;
    std::optional<TLineInfo> LineInfo(int index) const;
    int RunCount(int line) const;
    std::optional<TSubString> RunAt(int line, int run) const;

private:
    const TSubStrStyle* StyleOf(TPortFont& font);
    void OpenParagraph(const TSubStrStyle* style);

    bool m_collecting = true;
    bool m_paragraphOpen = false;
    TSize m_size;
    std::deque<TSubStrStyle> m_styles;
    std::vector<TParagraph> m_paragraphs;
    std::vector<const TParLine*> m_lines;
};

} // namespace qor::graphics
