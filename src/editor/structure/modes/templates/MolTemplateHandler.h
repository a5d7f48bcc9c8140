#pragma once

#include "editor/structure/StructureTypes.h"

namespace qor::editor {

class TAtomHighlight;

/// The local handler of the template window: it highlights what is under the mouse, and a click hands that over.
class TMolTemplateHandler final : public document::TLocalHandler
{
public:
    explicit TMolTemplateHandler(TGrBaseHandler& editHandler);
    ~TMolTemplateHandler() override;

    void MouseMove(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void MouseLeave() override { SetHot({}, nullptr); }
    void DrawMarks() override;
    void EraseMarks() override;
    void BeforePaint() override;
    void AfterPaint() override { DrawAtomHighlight(); }
    void Activate() override;
    void Deactivate() override;
    void PictureChanging() override { SetHot({}, nullptr); }

private:
    void SetHot(THit part, TGraphObject* object);
    void DrawAtomHighlight();
    void ToggleOutlines();
    void HandOver(int code, const TGraphObject& object, TPoint point);

    std::unique_ptr<TAtomHighlight> m_highlight;
    THit m_part;
    TGraphObject* m_object = nullptr;
};

} // namespace qor::editor
