#pragma once

#include "document/shapes/Frames.h"
#include "drawmode/creators/SimpleShapeCreator.h"

namespace qor::drawmode {

/// Besides being dragged out, a frame offers itself round the object under the mouse, where a click places it.
class TFrameCreator : public TSimpleShapeCreator
{
public:
    TFrameCreator(editor::TDrawLocalHandler& handler, document::TFrameKind kind);

    void MouseMove(TPoint point, int keys) override;
    void LeftButtonDown(TPoint point, int keys) override;
    void MouseLeave() override { Hover(nullptr); }
    void Deactivate() override;

protected:
    virtual std::unique_ptr<document::TDrawFrame> CreateTemplate(document::TPicture& picture,
                                                                 document::TFrameKind kind) const = 0;
    TObject CreateObject() override;
    void DrawOutline(graphics::TGraphPort& port) override;

private:
    /// Gives the template the current styles, and the rectangle as its box or as what it surrounds.
    void UpdateTemplate(const TRRect& rect);
    void Hover(const graphics::TGraphObject* object);

    document::TFrameKind m_kind;
    /// Holds the styles of the template.
    document::TPicture m_templatePicture;
    std::unique_ptr<document::TDrawFrame> m_template;
    /// The object that the template is attached to.
    const graphics::TGraphObject* m_hovered = nullptr;
};

class TBracketsCreator : public TFrameCreator
{
public:
    using TFrameCreator::TFrameCreator;

protected:
    std::unique_ptr<document::TDrawFrame> CreateTemplate(document::TPicture& picture,
                                                         document::TFrameKind kind) const override;
};

class TCalloutCreator : public TFrameCreator
{
public:
    using TFrameCreator::TFrameCreator;

protected:
    std::unique_ptr<document::TDrawFrame> CreateTemplate(document::TPicture& picture,
                                                         document::TFrameKind kind) const override;
};

} // namespace qor::drawmode
