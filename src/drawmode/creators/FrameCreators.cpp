#include "drawmode/creators/FrameCreators.h"

namespace qor::drawmode {

using namespace document;
using namespace graphics;

TFrameCreator::TFrameCreator(editor::TDrawLocalHandler& handler, TFrameKind kind)
    : TSimpleShapeCreator(handler), m_kind(kind)
{}

void TFrameCreator::UpdateTemplate(const TRRect& rect)
{
    m_template = CreateTemplate(m_templatePicture, m_kind);
    if (m_hovered)
        m_template->FitAround(rect);
    else
        m_template->SetShapeRect(rect);
}

void TFrameCreator::Hover(const TGraphObject* object)
{
    if (std::exchange(m_hovered, object) == object)
        return;
    if (!object)
        return Preview.Hide();
    UpdateTemplate(object->IsSelected() ? Selector().Bounds() : object->GetExtent());
    Preview.Show([this](TGraphPort& port) { m_template->DrawOutline(port); });
}

void TFrameCreator::MouseMove(TPoint point, int keys)
{
    if (IsPressed() || EditHandler().IsTracking())
        TSimpleShapeCreator::MouseMove(point, keys);
    else
        Hover(Picture().FindObjectAt(point, EditHandler().HitTolerance()));
}

void TFrameCreator::LeftButtonDown(TPoint point, int keys)
{
    const int index = m_hovered ? Picture().IndexOf(m_hovered) : -1;
    Hover(nullptr);
    if (index < 0)
        TSimpleShapeCreator::LeftButtonDown(point, keys);
    else
        EndUse(PlaceObject(CreateObject(), index));
}

void TFrameCreator::Deactivate()
{
    Hover(nullptr);
    TSimpleShapeCreator::Deactivate();
}

void TFrameCreator::DrawOutline(TGraphPort& port)
{
    UpdateTemplate(Box());
    m_template->DrawOutline(port);
}

TObjectCreator::TObject TFrameCreator::CreateObject()
{
    const TRRect box = m_template->GetFrame();
    return box.Width() > 0 && box.Height() > 0 ? m_template->Clone(&Picture()) : nullptr;
}

std::unique_ptr<TDrawFrame> TBracketsCreator::CreateTemplate(TPicture& picture, TFrameKind kind) const
{
    return std::make_unique<TDrawBrackets>(&picture, kind, &DrawHandler().Pen, &DrawHandler().Brush);
}

std::unique_ptr<TDrawFrame> TCalloutCreator::CreateTemplate(TPicture& picture, TFrameKind kind) const
{
    return std::make_unique<TDrawCallout>(&picture, kind, &DrawHandler().Pen, &DrawHandler().Brush);
}

} // namespace qor::drawmode
