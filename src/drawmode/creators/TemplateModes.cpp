#include "drawmode/creators/TemplateModes.h"

#include "drawmode/res/DrawMode.rh"
#include "editor/InterfaceRequests.h"
#include "lib/core/ResourceStrings.h"
#include "platform/gui/Keyboard.h"
#include "platform/gui/Messages.h"

namespace qor::drawmode {

using namespace document;
using namespace editor;
using namespace graphics;

// Picking

TDrawTemplateHandler::TDrawTemplateHandler(TGrBaseHandler& templateHandler)
    : TLocalHandler(templateHandler, DrawModeCommand, core::LoadStringRes(IDS_DRAW_MODE))
{}

void TDrawTemplateHandler::MouseMove(TPoint point, int /*keys*/)
{
    const TPicture* picture = EditHandler().Picture;
    Highlight(picture ? picture->FindObjectAt(point, EditHandler().HitTolerance()) : nullptr);
}

void TDrawTemplateHandler::LeftButtonUp(TPoint point, int /*keys*/)
{
    if (auto info = m_highlighted ? core::TryCreate<TTemplateObjectInfo>(*m_highlighted, point) : nullptr)
        EditHandler().SendInterfaceCommand(ifcTemplatePicked, 0, &info);
}

void TDrawTemplateHandler::DrawMarks()
{
    if (m_highlighted)
        EditHandler().DrawObjectSelection(*m_highlighted);
}

void TDrawTemplateHandler::Highlight(const TGraphObject* object)
{
    if (object == m_highlighted)
        return;
    EraseMarks();
    m_highlighted = object;
    DrawMarks();
}

// Placing

TDrawTemplateModeHand::TDrawTemplateModeHand(TDrawLocalHandler& handler, std::unique_ptr<TTemplateObjectInfo> info)
    : TObjectCreator(handler), m_info(std::move(info))
{
    if (m_info)
        TakeBounds();
}

void TDrawTemplateModeHand::TakeBounds()
{
    m_corner = m_info->Picture().GetExtent().TopLeft();
    m_grabOffset = PointToRealPoint(m_info->Anchor) - m_corner;
}

void TDrawTemplateModeHand::Activate()
{
    m_needsMove = true;
    EditHandler().RefreshMouse();
}

void TDrawTemplateModeHand::MouseMove(TPoint point, int /*keys*/)
{
    if (!m_info)
        return;
    m_info->Anchor = point;
    TRPoint corner = PointToRealPoint(point) - m_grabOffset;
    EditHandler().SnapToGrid(corner);
    const TRPoint step = corner - std::exchange(m_corner, corner);
    if (std::exchange(m_needsMove, false) || step != TRPoint{}) {
        m_info->Picture().MoveAll(step.X, step.Y);
        ShowOutline();
    }
}

void TDrawTemplateModeHand::ShowOutline()
{
    Preview.Show([this](TGraphPort& port) {
        for (const TGraphObject* object : m_info->Picture().Objects)
            object->DrawOutline(port);
    });
}

void TDrawTemplateModeHand::KeyDown(int key, std::uint32_t /*keyData*/)
{
    if (key != gui::VK_TAB || !m_info || EditHandler().SendInterfaceCommand(ifcPeekCanvasMessage, gui::WM_MOUSEMOVE))
        return;
    TPicture& picture = m_info->Picture();
    const TRPoint centre = picture.GetExtent().Centre();
    for (TGraphObject* object : picture.Objects)
        object->RotateAbout(centre, 1, 0);
    picture.RevalidateAll();
    TakeBounds();
    ShowOutline();
}

void TDrawTemplateModeHand::LeftButtonDown(TPoint point, int keys)
{
    if (!m_info)
        return;
    MouseMove(point, keys);
    Preview.Hide();
    Drop(*m_info);
}

void TDrawTemplateModeHand::Drop(const TTemplateObjectInfo& info)
{
    if (info.Object())
        PlaceObject(info.Object()->Clone(&Picture()));
}

// Pasting

TPasteModeHandler::TPasteModeHandler(TDrawLocalHandler& handler, std::unique_ptr<TTemplateObjectInfo> info,
                                     int returnCommand)
    : TDrawTemplateModeHand(handler, std::move(info)), m_returnCommand(returnCommand)
{}

void TPasteModeHandler::Drop(const TTemplateObjectInfo& info)
{
    const int first = Picture().Count();
    Picture().AppendCopiesOf(info.Picture());
    const int count = Picture().Count() - first;
    for (int index = first; index < Picture().Count(); ++index)
        Picture().ObjectAt(index)->Revalidate();
    // While the old selection stands, which an undo brings back.
    DrawHandler().Tracer().RecordObjectAction(TDrawAction::Paste, TDrawRecordKind::Paste, nullptr, count);

    Selector().Clear();
    EditHandler().InvalidateFromObject(info.Picture().GetBounds(), Picture().ObjectAt(first));
    SelectRange(first, count);
    DrawHandler().HandleCommand(m_returnCommand);
}

} // namespace qor::drawmode
