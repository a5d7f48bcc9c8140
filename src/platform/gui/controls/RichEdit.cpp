#include "platform/gui/RichEdit.h"

#include "platform/gui/controls/Rtf.h"
#include "platform/gui/toolkit/Peer.h"
#include "platform/gui/toolkit/TextWidgets.h"

#include <QTextBlock>
#include <QTextEdit>

namespace qor::gui {
namespace {

constexpr QTextCharFormat::VerticalAlignment Alignments[] = {
    QTextCharFormat::AlignNormal, QTextCharFormat::AlignSuperScript, QTextCharFormat::AlignSubScript};

QTextCharFormat QtFormat(const TCharFormat& format)
{
    QTextCharFormat result;
    if (format.Name && !format.Name->empty())
        result.setFontFamilies({QtText(*format.Name)});
    if (format.Size)
        result.setFontPointSize(*format.Size);
    if (format.Bold)
        result.setFontWeight(*format.Bold ? QFont::Bold : QFont::Normal);
    if (format.Italic)
        result.setFontItalic(*format.Italic);
    if (format.Underline)
        result.setFontUnderline(*format.Underline);
    if (format.Script)
        result.setVerticalAlignment(Alignments[static_cast<int>(*format.Script)]);
    if (format.Color)
        result.setForeground(QtColor(*format.Color));
    return result;
}

/// With every field set; the control's font fills the gaps.
TCharFormat SuiteFormat(const QTextCharFormat& format, const TFont& font)
{
    const auto alignment = format.verticalAlignment();
    return {SuiteText(format.fontFamilies().toStringList().value(0, QtText(font.Name))),
            format.fontPointSize() > 0 ? qRound(format.fontPointSize()) : font.Size,
            format.fontWeight() >= QFont::Bold,
            format.fontItalic(),
            format.fontUnderline(),
            alignment == Alignments[1]   ? TScript::Superscript
            : alignment == Alignments[2] ? TScript::Subscript
                                         : TScript::None,
            SuiteColor(format.foreground().color())};
}

template <typename... Fields>
void KeepCommon(TCharFormat& common, const TCharFormat& other, Fields... fields)
{
    ((common.*fields != other.*fields ? (common.*fields).reset() : void()), ...);
}

} // namespace

TRichEdit::TRichEdit(TComponent* owner) : TMemo(owner)
{
    SetScrollBars(TScrollStyle::Vertical);
}

std::unique_ptr<TPeer> TRichEdit::MakePeer(const TCreateParams& params)
{
    constexpr int Margin = 6;
    auto peer = TMemo::MakePeer(params);
    peer->As<QTextEdit>().document()->setDocumentMargin(Margin);
    peer->Connect(peer->As<QTextEdit>(), &QTextEdit::cursorPositionChanged, [this] {
        if (OnSelectionChange)
            Peer()->Defer(OnSelectionChange);
    });
    return peer;
}

void TRichEdit::LoadRtf(std::string_view bytes)
{
    Handle();
    auto& edit = Peer()->As<QTextEdit>();
    edit.clear();
    QTextCursor cursor(edit.document());
    for (const auto& [text, format] :
         bytes.starts_with("{\\rtf") ? ReadRtf(bytes) : std::vector<TFormattedRun>{{WithoutCr(bytes), {}}})
        cursor.insertText(QString::fromStdU16String(system::ToUtf16(text)), QtFormat(format));
    edit.moveCursor(QTextCursor::Start);
    edit.document()->clearUndoRedoStacks();
    Modified = false;
}

std::string TRichEdit::SaveRtf()
{
    Handle();
    std::vector<TFormattedRun> runs;
    const QTextDocument& document = *Peer()->As<QTextEdit>().document();
    for (QTextBlock block = document.begin(); block.isValid(); block = block.next()) {
        if (block != document.begin())
            runs.push_back({"\n", SuiteFormat(block.charFormat(), Font())});
        for (auto part = block.begin(); !part.atEnd(); ++part)
            runs.push_back({SuiteText(part.fragment().text().replace(QChar::LineSeparator, '\n')),
                            SuiteFormat(part.fragment().charFormat(), Font())});
    }
    return WriteRtf(runs);
}

TCharFormat TRichEdit::SelectionFormat()
{
    Handle();
    QTextCursor cursor = Peer()->As<QTextEdit>().textCursor();
    const int start = cursor.selectionStart(), end = cursor.selectionEnd();

    // A cursor has the format of the character before it.
    if (start < end)
        cursor.setPosition(end);
    TCharFormat common = SuiteFormat(cursor.charFormat(), Font());
    for (int position = start + 1; position < end; ++position) {
        cursor.setPosition(position);
        KeepCommon(common, SuiteFormat(cursor.charFormat(), Font()), &TCharFormat::Name, &TCharFormat::Size,
                   &TCharFormat::Bold, &TCharFormat::Italic, &TCharFormat::Underline, &TCharFormat::Script,
                   &TCharFormat::Color);
    }
    return common;
}

void TRichEdit::ApplyFormat(const TCharFormat& format)
{
    Handle();
    Peer()->As<QTextEdit>().mergeCurrentCharFormat(QtFormat(format));
}

void TRichEdit::Undo()
{
    if (Peer())
        Peer()->As<QTextEdit>().undo();
}

void TRichEdit::Redo()
{
    if (Peer())
        Peer()->As<QTextEdit>().redo();
}

} // namespace qor::gui
