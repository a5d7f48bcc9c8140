#pragma once

#include "drawmode/XorFigure.h"
#include "drawmode/modes/ObjectHilighter.h"
#include "drawmode/text/TextEditHandler.h"
#include "drawmode/undo/TextEditSite.h"
#include "editor/drawing/DrawLocalHandler.h"

#include <optional>

namespace qor::drawmode {

/// Types and formats in one text at a time, which meanwhile stands upright and above all other objects.
class TTextModeHandler : public TObjectHilighter, public TTextEditSite
{
public:
    explicit TTextModeHandler(editor::TDrawLocalHandler& handler) : TObjectHilighter(handler) {}
    /// For a text that has just been put on top of the picture; the tool records its creation.
    static std::unique_ptr<TTextModeHandler> CreateForText(editor::TDrawLocalHandler& handler,
                                                           graphics::TDrawText& text);

    /// Ends the editing of another text first. Null only does that.
    void BeginEdit(graphics::TDrawText* text) override;
    /// With `dropEmpty` a text without characters is deleted. True when there was a text and it stays.
    bool EndEdit(bool dropEmpty);

    graphics::TDrawText* EditedText() const override { return m_edit ? &m_edit->Text : nullptr; }
    int EditedIndex() const override { return m_edit ? m_edit->SavedIndex : -1; }
    graphics::TTextAxes SavedOrientation() const override;
    TCaretRange CaretRange() const override;
    void ReplaceEditedText(std::unique_ptr<graphics::TDrawText> text, const graphics::TTextAxes& orientation,
                           const TCaretRange* range) override;

    /// Those of the caret, or of the selection with the mixed markers where it varies.
    graphics::TGrFontInfo CaretFont() const;
    graphics::TGrParInfo CaretParagraph() const;

    void Activate() override;
    void Deactivate() override;
    void ExternalNotice(core::TBaseObject* record) override;
    void IdleUpdate() override;
    bool HasPendingIdleWork() override { return m_edit && m_repaintPending; }

    void MouseMove(TPoint point, int keys) override;
    void LeftButtonDown(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void DoubleClick(TPoint point, int keys) override;
    void RightButtonDown(TPoint /*point*/, int /*keys*/) override { DrawHandler().EnterSelectMode(); }
    int CursorId() override;
    void KeyDown(int key, std::uint32_t keyData) override;
    void KeyChar(int character, std::uint32_t keyData) override;

    void DrawMarks() override;
    void EraseMarks() override { DrawMarks(); }
    void DrawFeedback(graphics::TGraphPort& port) override;
    void EraseFeedback(graphics::TGraphPort& port) override { DrawFeedback(port); }

    bool HandleCommand(int command) override;
    bool UpdateModeCommandStates() override;
    void ApplyStyleRecord(const graphics::TStyleRecord& record) override;
    void ApplyStyleRecords(std::span<const editor::TDrStyleInfo> records) override;

    bool GetSelectionBounds(TRect& bounds) override;
    bool IsSelectionEmpty() override { return !m_edit || !m_edit->Engine.HasSelection(); }
    void CopySelection(document::TPicture& target) override;
    bool PasteFrom(document::TPicture& source) override;
    void DeleteSelected() override;
    void HandOverSelection(document::TObjectList& objects) override;
    void TakeOverSelection(const document::TObjectList& objects) override;

private:
    enum class TDragState : std::uint8_t
    {
        None,
        Selecting,
        LeftEdge,
        RightEdge,
        PressedOutside
    };

    struct TEdit
    {
        TEdit(document::TGrBaseHandler& editor, graphics::TDrawText& text, int index,
              const graphics::TTextAxes& orientation);

        graphics::TDrawText& Text;
        int SavedIndex;
        graphics::TTextAxes SavedOrientation;
        TTextEditHandler Changes;
        graphics::TMacroEditor Engine;
        std::optional<editor::TDrawAction> LastAction;
    };

    document::TPicture& Picture() const { return *EditHandler().Picture; }
    graphics::TMacroEditor& Engine() const { return m_edit->Engine; }
    TRRect Frame() const { return m_edit->Text.GetExtent(); }
    /// From the text's own units.
    TPoint OnPage(int x, int y) const;

    void Attach(graphics::TDrawText& text, int index, const graphics::TTextAxes& orientation);
    void Detach();
    void MoveInPicture(const graphics::TDrawText& text, int index) const;
    /// A run of typed or deleted characters is one step.
    void Record(editor::TDrawAction action);
    void Edit(editor::TDrawAction action, const std::function<void()>& change);
    void FitFrame(bool growSideways);
    bool IsUnwrappedArtistic() const;

    void CaretMoved();
    void ShowCaret();
    void DrawSelection(graphics::TGraphPort& port) const;
    TRect CaretRect() const;
    void ShowFrame(std::optional<TRRect> frame);
    void DrawFrame() const;

    graphics::TDrawText* TextAt(TPoint point) const;
    bool OnResizeEdge(TPoint point) const;
    void PlaceCaret(TPoint point, bool extend);
    void BeginResize(TPoint point);
    void ApplyWidth(const TRRect& wanted, bool rightEdgeMoved);
    void EndDrag();
    bool MoveByKey(int key, bool far, bool extend);

    void ToggleStyleByKey(int key);
    void SetStyleField(std::uint16_t mask, std::uint16_t value);
    void ApplyFont(const graphics::TGrFontInfo& font);
    void ApplyParagraph(const graphics::TGrParInfo& info);
    std::vector<graphics::TParagraph*> SelectedParagraphs() const;
    void CompactStyles() const;

    std::unique_ptr<TEdit> m_edit;
    graphics::TDrawText* m_newText = nullptr;

    TDragState m_drag = TDragState::None;
    TPoint m_mouse;
    TPoint m_dragOrigin;

    /// What the marks show: the text's frame, or the one that it is being resized to.
    std::optional<TRRect> m_shownFrame;
    TXorFigure m_caret{EditHandler()};
    TXorFigure m_selection{EditHandler()};
    std::uint32_t m_lastBlink = 0;
    bool m_repaintPending = false;
};

} // namespace qor::drawmode
