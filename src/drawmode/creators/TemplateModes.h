#pragma once

#include "document/editing/TemplateObjectInfo.h"
#include "drawmode/creators/ObjectCreator.h"

namespace qor::drawmode {

/// Picks an object in the template window for drawing mode to place.
class TDrawTemplateHandler : public document::TLocalHandler
{
public:
    explicit TDrawTemplateHandler(document::TGrBaseHandler& templateHandler);

    void MouseMove(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void MouseLeave() override { Highlight(nullptr); }
    void PictureChanging() override { Highlight(nullptr); }
    void PictureChanged() override { Highlight(nullptr); }
    void DrawMarks() override;
    void EraseMarks() override { DrawMarks(); }

private:
    void Highlight(const graphics::TGraphObject* object);

    const graphics::TGraphObject* m_highlighted = nullptr;
};

/// The outline of a template follows the mouse. Each click drops a copy, and Tab turns it by a right angle.
class TDrawTemplateModeHand : public TObjectCreator
{
public:
    /// Without an info it only waits to be left.
    TDrawTemplateModeHand(editor::TDrawLocalHandler& handler, std::unique_ptr<document::TTemplateObjectInfo> info);

    void MouseMove(TPoint point, int keys) override;
    void LeftButtonDown(TPoint point, int keys) override;
    void RightButtonDown(TPoint /*point*/, int /*keys*/) override { DrawHandler().EnterSelectMode(); }
    void KeyDown(int key, std::uint32_t keyData) override;
    void Activate() override;
    void Deactivate() override { Preview.Hide(); }
    void MouseLeave() override { Preview.Hide(); }

protected:
    virtual void Drop(const document::TTemplateObjectInfo& info);

private:
    void TakeBounds();
    void ShowOutline();

    std::unique_ptr<document::TTemplateObjectInfo> m_info;
    /// The top left corner of the objects, and the way from there to the mouse.
    TRPoint m_corner;
    TRPoint m_grabOffset;
    /// The next mouse move draws the outline even when it goes nowhere.
    bool m_needsMove = true;
};

/// One click drops all that was pasted, and the tool of before comes back.
class TPasteModeHandler : public TDrawTemplateModeHand
{
public:
    TPasteModeHandler(editor::TDrawLocalHandler& handler, std::unique_ptr<document::TTemplateObjectInfo> info,
                      int returnCommand);

protected:
    void Drop(const document::TTemplateObjectInfo& info) override;

private:
    int m_returnCommand;
};

} // namespace qor::drawmode
