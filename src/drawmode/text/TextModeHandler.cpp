// Beginning and ending the editing of a text, and what is done with its selection.

#include "drawmode/text/TextModeHandler.h"

#include "drawmode/DrawToolCommands.h"
#include "graphics/text/TextBuilders.h"
#include "graphics/units/Units.h"
#include "lib/window/ScopeExit.h"

namespace qor::drawmode {

using namespace document;
using namespace editor;
using namespace graphics;

TTextModeHandler::TEdit::TEdit(TGrBaseHandler& editor, TDrawText& text, int index, const TTextAxes& orientation)
    : Text(text), SavedIndex(index), SavedOrientation(orientation), Changes(editor, text), Engine(text.Text(), &Changes)
{
    Engine.TextEnd();
}

std::unique_ptr<TTextModeHandler> TTextModeHandler::CreateForText(TDrawLocalHandler& handler, TDrawText& text)
{
    auto mode = std::make_unique<TTextModeHandler>(handler);
    mode->m_newText = &text;
    return mode;
}

void TTextModeHandler::Activate()
{
    TDrawText* const newText = std::exchange(m_newText, nullptr);
    TDrawText* text = newText;
    for (TGraphObject* object : Selector().Objects())
        if (!text)
            text = dynamic_cast<TDrawText*>(object);
    Selector().Clear();

    BeginEdit(text);
    if (newText)
        DrawHandler().Tracer().RecordAction(TDrawAction::CreateText, TDrawRecordKind::Create);
    DrawHandler().SendInterfaceCommand(ifcUseTextAccelerators);
}

void TTextModeHandler::Deactivate()
{
    TDrawText* const text = EditedText();
    if (EndEdit(true))
        Selector().Add(text);
    DrawHandler().SendInterfaceCommand(ifcUseNormalAccelerators);
}

void TTextModeHandler::ExternalNotice(core::TBaseObject* record)
{
    SetHighlight(nullptr);
    // Deleting an empty text now would put a step in front of the one that is about to be taken.
    if (m_edit && !DrawHandler().Tracer().OwnsRecord(record))
        EndEdit(false);
}

// The edited text

void TTextModeHandler::BeginEdit(TDrawText* text)
{
    if (text && text == EditedText())
        return;
    EndEdit(true);
    if (text)
        Attach(*text, Picture().IndexOf(text), text->GetAxes());
    UpdateModeCommandStates();
}

void TTextModeHandler::Attach(TDrawText& text, int index, const TTextAxes& orientation)
{
    const TRect before = text.GetBounds();
    text.Orient({text.GetExtent().Centre() - text.GetFrameSize() / 2});
    MoveInPicture(text, Picture().Count() - 1);
    m_edit = std::make_unique<TEdit>(EditHandler(), text, index, orientation);
    FitFrame(false);
    EditHandler().InvalidateRect(before.United(text.GetBounds()));
    CaretMoved();
}

void TTextModeHandler::Detach()
{
    EndDrag();
    m_caret.Hide();
    m_selection.Hide();
    ShowFrame(std::nullopt);
    m_edit->Changes.AllChanged();
    EditHandler().InvalidateRect(m_edit->Changes.TakeDirty());
    m_edit.reset();
}

bool TTextModeHandler::EndEdit(bool dropEmpty)
{
    SetHighlight(nullptr);
    if (!m_edit)
        return false;
    EditHandler().BeginInvalidateBatch();
    const window::TScopeExit done([this] {
        EditHandler().EndInvalidateBatch();
        UpdateModeCommandStates();
    });

    TDrawText& text = m_edit->Text;
    MoveInPicture(text, m_edit->SavedIndex);
    const TTextAxes orientation = m_edit->SavedOrientation;
    Detach();
    text.Orient(orientation);

    if (dropEmpty && text.Text().IsEmpty() && DrawHandler().Tracer().CanRecord()) {
        DrawHandler().Tracer().RecordObjectAction(TDrawAction::DeleteEmptyText, TDrawRecordKind::Delete, &text, 0);
        Picture().DeleteObject(&text);
        return false;
    }
    if (text.Stretch() && !text.Text().IsEmpty())
        text.FitToText();
    text.Revalidate();
    text.RebuildStyleLists();
    EditHandler().InvalidateRect(text.GetBounds());
    return true;
}

void TTextModeHandler::MoveInPicture(const TDrawText& text, int index) const
{
    Picture().InsertObjectAt(index, Picture().Objects.DeleteAt(Picture().IndexOf(&text)));
}

TTextAxes TTextModeHandler::SavedOrientation() const
{
    return m_edit ? m_edit->SavedOrientation : TTextAxes{};
}

TCaretRange TTextModeHandler::CaretRange() const
{
    return m_edit ? TCaretRange{Engine().Anchor(), Engine().Caret()} : TCaretRange{};
}

void TTextModeHandler::ReplaceEditedText(std::unique_ptr<TDrawText> text, const TTextAxes& orientation,
                                         const TCaretRange* range)
{
    if (!m_edit)
        return;
    EditHandler().BeginInvalidateBatch();
    const window::TScopeExit done([this] { EditHandler().EndInvalidateBatch(); });

    TDrawText& old = m_edit->Text;
    const int index = m_edit->SavedIndex;
    Detach();
    Attach(static_cast<TDrawText&>(*Picture().ReplaceObject(&old, std::move(text))), index, orientation);
    if (range)
        Engine().SetSelection(range->Anchor, range->Caret);
    CaretMoved();
}

// Changes

void TTextModeHandler::Record(TDrawAction action)
{
    const bool repeats = std::exchange(m_edit->LastAction, action) == action;
    const bool coalesces = action == TDrawAction::Typing || action == TDrawAction::DeleteCharacters;
    // It is the record that marks the document as modified, so a run ends when the document is saved.
    if (!repeats || !coalesces || Engine().HasSelection() || !EditHandler().Document->Modified)
        DrawHandler().Tracer().RecordObjectAction(action, TDrawRecordKind::ModifyText, &m_edit->Text, 0);
}

void TTextModeHandler::Edit(TDrawAction action, const std::function<void()>& change)
{
    Record(action);
    const bool unwrapped = IsUnwrappedArtistic();
    change();
    FitFrame(unwrapped && !IsUnwrappedArtistic());
    CaretMoved();
}

bool TTextModeHandler::IsUnwrappedArtistic() const
{
    const auto isOneLine = [](const auto& paragraph) { return paragraph->Count() == 1; };
    return m_edit->Text.Stretch() && std::ranges::all_of(Engine().Text, isOneLine);
}

/// An artistic text ends as wide as its letters, so it has to grow, or it would wrap at the first that is added.
void TTextModeHandler::FitFrame(bool growSideways)
{
    TDrawText& text = m_edit->Text;
    if (growSideways) {
        const TCaretRange range = CaretRange();
        Engine().SetWidth(LogicalSpaceSize);
        text.FitToText();
        Engine().SetSelection(range.Anchor, range.Caret);
        m_edit->Changes.AllChanged();
    }
    if (RealToIntClamped(Frame().Height()) != text.ScaledTextHeight())
        text.SetHeight(IntToReal(text.TextHeight()));
    ShowFrame(Frame());
}

// The selection

bool TTextModeHandler::GetSelectionBounds(TRect& bounds)
{
    if (m_edit)
        bounds = RealRectToRect(Frame());
    return m_edit != nullptr;
}

void TTextModeHandler::CopySelection(TPicture& target)
{
    if (!IsSelectionEmpty())
        target.Emplace<TDrawText>(Frame(), *Engine().CopySelection(), m_edit->Text.Stretch());
}

bool TTextModeHandler::PasteFrom(TPicture& source)
{
    const auto* pasted = dynamic_cast<const TDrawText*>(source.ObjectAt(0));
    if (!m_edit || !pasted || source.Count() != 1)
        return false;
    Edit(TDrawAction::Paste,
         [&] { InsertTextIntoObject(std::make_unique<TFormatText>(pasted->Text()), m_edit->Text, Engine()); });
    return true;
}

void TTextModeHandler::DeleteSelected()
{
    if (!IsSelectionEmpty())
        Edit(TDrawAction::DeleteTextSelection, [this] { Engine().DeleteSelection(); });
}

void TTextModeHandler::HandOverSelection(TObjectList& objects)
{
    // An empty text does not outlive its editing.
    if (m_edit && !Engine().Text.IsEmpty())
        objects.push_back(&m_edit->Text);
}

void TTextModeHandler::TakeOverSelection(const TObjectList& objects)
{
    if (auto* text = objects.size() == 1 ? dynamic_cast<TDrawText*>(objects.front()) : nullptr)
        BeginEdit(text);
}

} // namespace qor::drawmode
