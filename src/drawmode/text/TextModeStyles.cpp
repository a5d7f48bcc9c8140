// Fonts and paragraphs of the edited text.

#include "drawmode/DrawToolCommands.h"
#include "drawmode/text/TextModeHandler.h"
#include "platform/gui/Keyboard.h"

namespace qor::drawmode {

using namespace graphics;
using editor::TDrawAction;

namespace {

/// A text that holds more styles than this lets go of those that it no longer uses.
constexpr std::size_t MostIdleStyles = 100;

/// A field of the style word, and the value with which its button is down.
struct TFontSwitch
{
    int Command;
    int Key;
    std::uint16_t Mask;
    std::uint16_t On;
};

constexpr TFontSwitch FontSwitches[] = {
    {ToolCommand::Bold, 'B', 3 * FontBold, FontBold},
    {ToolCommand::Italic, 'I', 3 * FontItalic, FontItalic},
    {ToolCommand::Underline, 'U', 3 * FontUnderline, FontUnderline},
    {ToolCommand::Strikeout, 'O', 3 * FontStrikeOut, FontStrikeOut},
    {ToolCommand::Superscript, gui::VK_OEM_PLUS, FontPosition, FontSuperscript},
    {ToolCommand::Subscript, gui::VK_OEM_MINUS, FontPosition, FontSubscript},
};

constexpr int PlainFontKey = 'N';
constexpr std::uint16_t AllStyleFields = 0xFFFF;

constexpr std::pair<int, TParAlignment> Alignments[] = {
    {ToolCommand::AlignTextLeft, TParAlignment::Left},
    {ToolCommand::CentreText, TParAlignment::Centred},
    {ToolCommand::AlignTextRight, TParAlignment::Right},
    {ToolCommand::JustifyText, TParAlignment::Justified},
};

/// Takes back the indents that would leave less than `content` of the width.
void ClampIndents(TGrParInfo& info, int width, int content)
{
    int& left = info.LeftIndent;
    int& first = info.FirstIndent;
    int& right = info.RightIndent;
    if (left + content >= width)
        left = width - first - content - right;
    left = std::max(left, 0);
    if (first + left + content >= width)
        first = width - left - content - right;
    first = std::max(first, -left);
    right = std::max(std::min(right, width - left - first - content), 0);
}

int ContentWidthOf(const TParagraph& paragraph)
{
    const TFormatBlock& run = *paragraph.FirstData()->FirstData();
    return run.CharCount() > 0 ? run.CharWidth(run.GetChars().front()) : run.Font->GetAverageCharWidth();
}

} // namespace

// What is at the caret

TGrFontInfo TTextModeHandler::CaretFont() const
{
    if (!m_edit)
        return MixedFontInfo;
    std::optional<TGrFontInfo> font;
    if (Engine().HasSelection()) {
        Engine().CopySelection()->ForEachRun([&font](const TFormatBlock& run) {
            if (run.CharCount() > 0)
                MergeFontInfo(font ? *font : font.emplace(run.Font->Info()), run.Font->Info());
        });
    }
    return font.value_or(Engine().InsertStyle().Info());
}

TGrParInfo TTextModeHandler::CaretParagraph() const
{
    if (!m_edit)
        return MixedParInfo;
    TGrParInfo info = Engine().Text.CurrentParStyle().Info;
    for (const TParagraph* paragraph : SelectedParagraphs())
        MergeParInfo(info, paragraph->Info());
    return info;
}

std::vector<TParagraph*> TTextModeHandler::SelectedParagraphs() const
{
    const TFormatText& text = Engine().Text;
    const int anchor = text.IndexOf(Engine().AnchorPos().Paragraph);
    std::vector<TParagraph*> paragraphs;
    for (int index = std::min(anchor, text.CurrentIndex()); index <= std::max(anchor, text.CurrentIndex()); ++index)
        paragraphs.push_back(text.At(index));
    return paragraphs;
}

bool TTextModeHandler::UpdateModeCommandStates()
{
    editor::TDrawLocalHandler& handler = DrawHandler();
    const bool editing = m_edit != nullptr;
    const auto offer = [&](int command, bool checked) {
        handler.EnableCommand(command, editing);
        if (editing)
            handler.SendInterfaceCommand(document::ifcCheckCommand, command, checked);
    };

    const TGrFontInfo font = CaretFont();
    const TParAlignment current = CaretParagraph().Alignment;
    for (const TFontSwitch& style : FontSwitches)
        offer(style.Command, (font.Style & style.Mask) == style.On);
    for (const auto& [command, alignment] : Alignments)
        offer(command, alignment == current);
    for (const int command : {ToolCommand::SetDefaultStyle, ToolCommand::RestoreDefaultStyle})
        handler.EnableCommand(command, editing);

    handler.SendInterfaceCommand(ifcEnableFontCombos, {}, editing);
    handler.SendInterfaceCommand(ifcShowFontFace, {}, font.Face.c_str());
    handler.SendInterfaceCommand(ifcShowFontSize, {}, font.Size);
    EditHandler().UpdateCommandStates();
    return true;
}

// Commands

bool TTextModeHandler::HandleCommand(int command)
{
    if (!m_edit || EditHandler().IsTracking())
        return false;
    for (const TFontSwitch& style : FontSwitches) {
        if (command == style.Command || command == style.Command + ToolCommand::Released) {
            SetStyleField(style.Mask, command == style.Command ? style.On : 0);
            return true;
        }
    }
    for (const auto& [alignCommand, alignment] : Alignments) {
        if (command == alignCommand) {
            TGrParInfo info = MixedParInfo;
            info.Alignment = alignment;
            ApplyStyleRecord(info);
            return true;
        }
    }

    if (command == ToolCommand::SetDefaultStyle) {
        for (const TStyleRecord& record : {TStyleRecord(CaretFont()), TStyleRecord(CaretParagraph())})
            DrawHandler().SendInterfaceCommand(ifcMergeDefaultStyle, {}, &record);
    } else if (command == ToolCommand::RestoreDefaultStyle) {
        ApplyStyleRecords(std::array<TStyleRecord, 2>{DrawHandler().Paragraph.Info, DrawHandler().Font.Info()});
    } else if (command == editor::DrawCommand::Delete) {
        DeleteSelected();
    } else {
        return false;
    }
    return true;
}

void TTextModeHandler::ToggleStyleByKey(int key)
{
    if (key == PlainFontKey)
        SetStyleField(AllStyleFields, 0);
    for (const TFontSwitch& style : FontSwitches)
        if (key == style.Key)
            SetStyleField(style.Mask, (CaretFont().Style & style.Mask) == style.On ? 0 : style.On);
}

void TTextModeHandler::SetStyleField(std::uint16_t mask, std::uint16_t value)
{
    TGrFontInfo font = MixedFontInfo;
    font.Style = static_cast<std::uint16_t>((MixedFontStyle & ~mask) | value);
    ApplyStyleRecord(font);
}

// Applying

void TTextModeHandler::ApplyStyleRecord(const TStyleRecord& record)
{
    ApplyStyleRecords({&record, 1});
}

void TTextModeHandler::ApplyStyleRecords(std::span<const editor::TDrStyleInfo> records)
{
    if (!m_edit)
        return;
    const auto apply = [&] {
        CompactStyles();
        for (const TStyleRecord& record : records) {
            if (const auto* font = std::get_if<TGrFontInfo>(&record))
                ApplyFont(*font);
            else if (const auto* paragraph = std::get_if<TGrParInfo>(&record))
                ApplyParagraph(*paragraph);
        }
    };
    const auto changesText = [this](const TStyleRecord& record) {
        return std::holds_alternative<TGrParInfo>(record) ||
               (std::holds_alternative<TGrFontInfo>(record) && Engine().HasSelection());
    };

    if (std::ranges::any_of(records, changesText))
        return Edit(TDrawAction::ChangeStyle, apply);
    apply();
    CaretMoved();
}

void TTextModeHandler::CompactStyles() const
{
    TDrawText& text = m_edit->Text;
    if (std::max(text.FontStyles().size(), text.ParStyles().size()) <= MostIdleStyles)
        return;
    const TFontStyle insertFont = Engine().InsertStyle();
    text.RebuildStyleLists();
    Engine().SetInsertStyle(&text.ShareFont(insertFont));
}

/// Without a selection it is the font of what is typed next that changes.
void TTextModeHandler::ApplyFont(const TGrFontInfo& font)
{
    const auto restyled = [&](const TFontStyle& style) {
        TGrFontInfo info = style.Info();
        ApplyFontInfo(info, font);
        return &m_edit->Text.ShareFont(TFontStyle(info, Picture().Resolution()));
    };
    if (!Engine().HasSelection())
        return Engine().SetInsertStyle(restyled(Engine().InsertStyle()));

    const std::unique_ptr<TFormatText> copy = Engine().CopySelection();
    copy->ForEachRun([&](TFormatBlock& run) { run.Font = restyled(*run.Font); });
    Engine().InsertFormattedText(*copy, true);
}

void TTextModeHandler::ApplyParagraph(const TGrParInfo& info)
{
    const TCaretRange range = CaretRange();
    for (TParagraph* paragraph : SelectedParagraphs()) {
        TGrParInfo merged = paragraph->Info();
        ApplyParInfo(merged, info);
        ClampIndents(merged, Engine().Text.Width(), ContentWidthOf(*paragraph));
        Engine().SetParagraphStyle(*paragraph, m_edit->Text.ShareParStyle(TParStyle(merged)));
    }
    Engine().SetSelection(range.Anchor, range.Caret);
    m_edit->Changes.AllChanged();
}

} // namespace qor::drawmode
