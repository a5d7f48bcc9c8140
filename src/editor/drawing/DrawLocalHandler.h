#pragma once

#include "editor/drawing/DrawActionTracer.h"
#include "editor/drawing/DrawModeHandler.h"
#include "graphics/objects/FontStyle.h"
#include "graphics/objects/PaintStyles.h"

namespace qor::editor {

/// Drawing mode: it holds the tool in use, the selection and the styles of new objects, passes input on to the tool
/// and runs the commands of the Object menu.
class TDrawLocalHandler : public document::TLocalHandler
{
public:
    explicit TDrawLocalHandler(document::TGrBaseHandler& editHandler, int commandId = document::DrawModeCommand,
                               std::string statusText = {});
    ~TDrawLocalHandler() override;

    // The styles of new objects.
    graphics::TPenStyle Pen;
    graphics::TBrushStyle Brush;
    graphics::TFontStyle Font;
    graphics::TParStyle Paragraph;
    graphics::TArrowStyle HeadedArrow;
    graphics::TArrowStyle PlainArrow;
    /// One of the two above.
    graphics::TArrowStyle* CurrentArrow = &PlainArrow;

    TDrawSelector& Selector() { return m_selector; }
    /// Made by `CreateTracer` on first use.
    TBaseDrawActionTracer& Tracer();
    /// Null until the first `SetMode`.
    TDrawModeHandler* Mode() const { return m_mode.get(); }

    /// The tool may be null. A tool may call this: it is kept alive until the input that it is handling has returned.
    virtual void SetMode(int command, std::unique_ptr<TDrawModeHandler> mode);
    virtual void ExecuteObjectVerb(int /*index*/) {}
    /// Runs after every change of the selection.
    void UpdateCommandStates();
    void EnableCommand(int command, bool enabled) const;

    void SetPenColour(gui::COLORREF colour);
    /// Text takes the colour too.
    void SetFillColour(gui::COLORREF colour);
    void RemovePen();
    void RemoveFill();
    void ApplyStyleRecord(const graphics::TStyleRecord& record);
    void ApplyStyleRecords(std::span<const TDrStyleInfo> records);

    void MouseMove(TPoint point, int keys) override;
    void LeftButtonDown(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void DoubleClick(TPoint point, int keys) override;
    void RightButtonDown(TPoint point, int keys) override;
    void MouseLeave() override;
    void KeyDown(int key, std::uint32_t keyData) override;
    void KeyUp(int key, std::uint32_t keyData) override;
    void KeyChar(int character, std::uint32_t keyData) override;

    void DrawMarks() override;
    void EraseMarks() override { DrawMarks(); }
    void DrawFeedback(graphics::TGraphPort& port) override;
    void EraseFeedback(graphics::TGraphPort& port) override { DrawFeedback(port); }
    int CursorId() override;
    void BeforePaint() override;
    void AfterPaint() override;

    void Activate() override;
    void Deactivate() override;
    void PictureChanging() override;
    bool HandleCommand(int command) override;
    void SetCommandState(int command, int flags) override;
    int CurrentCommandId() override { return m_modeCommand; }
    void ExternalNotice(core::TBaseObject* record) override;
    void IdleUpdate() override;
    bool HasPendingIdleWork() override;

    bool GetSelectionBounds(TRect& bounds) override;
    bool IsSelectionEmpty() override;
    void CopySelection(document::TPicture& target) override;
    bool PasteFrom(document::TPicture& source) override;
    void SelectNone() override;
    void SelectRange(int first, int count) override;
    void DeleteSelected() override;
    void HandOverSelection(document::TObjectList& objects) override;
    void TakeOverSelection(const document::TObjectList& objects) override;

protected:
    virtual std::unique_ptr<TBaseDrawActionTracer> CreateTracer();

private:
    template <typename Operation, typename... Args>
    auto PassToMode(Operation operation, Args&&... args);
    bool IsActiveHandler() const;
    bool RunObjectCommand(int command);
    void Restack(TReorder kind);

    int m_modeCommand = 0;
    TDrawSelector m_selector{*this};
    std::unique_ptr<TBaseDrawActionTracer> m_tracer;
    /// Shared only with the calls that are running in it.
    std::shared_ptr<TDrawModeHandler> m_mode;
};

} // namespace qor::editor
