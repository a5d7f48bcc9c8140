#include "document/editing/TemplateObjectInfo.h"

#include "graphics/geometry/Points.h"

namespace qor::document {

TTemplateObjectInfo::TTemplateObjectInfo(const TGraphObject& object, TPoint anchor) : Anchor(anchor)
{
    m_document.AddPage();
    TGraphObject* copy = Picture().AddObject(object.Clone(&Picture()));
    if (!copy)
        Fail();
    copy->SetSelected(false);
}

TTemplateObjectInfo::TTemplateObjectInfo(const TPicture& picture)
{
    m_document.AddPage();
    Picture().AppendCopiesOf(picture);
    Anchor = graphics::RealPointToPoint(Picture().GetExtent().Centre());
}

void TTemplateObjectInfo::DrawOutline(TGraphPort& feedbackPort)
{
    Outline.Clear();
    for (const TGraphObject* object : Picture().Objects)
        object->DrawOutline(Outline);
    Outline.ReplayTo(feedbackPort);
}

void TTemplateObjectInfo::EraseOutline(TGraphPort& feedbackPort)
{
    Outline.ReplayTo(feedbackPort);
    Outline.Clear();
}

} // namespace qor::document
