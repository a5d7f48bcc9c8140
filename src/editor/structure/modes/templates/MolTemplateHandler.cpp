#include "editor/structure/modes/templates/MolTemplateHandler.h"

#include "document/editing/TemplateObjectInfo.h"
#include "editor/InterfaceRequests.h"
#include "editor/structure/handler/AtomHighlight.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "lib/core/ResourceStrings.h"

namespace qor::editor {
namespace {

constexpr int HandlerNumber = 101;
constexpr int ModeCaption = 8309;

} // namespace

TMolTemplateHandler::TMolTemplateHandler(TGrBaseHandler& editHandler)
    : TLocalHandler(editHandler, HandlerNumber, core::LoadStringRes(ModeCaption))
{}

TMolTemplateHandler::~TMolTemplateHandler() = default;

void TMolTemplateHandler::Activate()
{
    m_highlight = TAtomHighlight::Create(EditHandler());
}

void TMolTemplateHandler::Deactivate()
{
    SetHot({}, nullptr);
    m_highlight.reset();
}

void TMolTemplateHandler::MouseMove(TPoint point, int /*keys*/)
{
    const TPicture* picture = EditHandler().Picture;
    if (!picture)
        return;
    const int tolerance = EditHandler().HitTolerance();
    const THit part = PictureHitTest(*picture, point, THitKind::AtomsThenBonds, tolerance);
    SetHot(part, part ? nullptr : picture->FindObjectAt(point, tolerance));
}

void TMolTemplateHandler::LeftButtonUp(TPoint point, int /*keys*/)
{
    if (m_object)
        return HandOver(ifcTemplateObjectPicked, *m_object, point);
    if (!m_part)
        return;
    TEdObject& part = m_part.Atom ? static_cast<TEdObject&>(*m_part.Atom) : *m_part.Bond;
    part.Structure().ClearAtomTags(AttachmentTag);
    part.Structure().ClearBondTags(AttachmentTag);
    part.Tag(AttachmentTag) = AttachmentTagValue;
    HandOver(ifcTemplatePicked, part.Structure(), point);
}

void TMolTemplateHandler::HandOver(int code, const TGraphObject& object, TPoint point)
{
    auto info = std::make_unique<document::TTemplateObjectInfo>(object, point);
    EditHandler().SendInterfaceCommand(code, 0, &info);
}

void TMolTemplateHandler::SetHot(THit part, TGraphObject* object)
{
    if (part.Atom == m_part.Atom && part.Bond == m_part.Bond && object == m_object)
        return;
    EraseMarks();
    m_part = part;
    m_object = object;
    DrawMarks();
}

void TMolTemplateHandler::DrawMarks()
{
    ToggleOutlines();
    DrawAtomHighlight();
}

void TMolTemplateHandler::EraseMarks()
{
    BeforePaint();
    ToggleOutlines();
}

void TMolTemplateHandler::BeforePaint()
{
    if (m_highlight)
        m_highlight->Erase();
}

void TMolTemplateHandler::DrawAtomHighlight()
{
    if (m_part.Atom && m_highlight && m_highlight->CanDraw())
        m_highlight->Draw(*m_part.Atom);
}

void TMolTemplateHandler::ToggleOutlines()
{
    TGrBaseHandler& editor = EditHandler();
    if (m_part.Bond)
        editor.DrawBondHighlight(BondHighlightOutline(*m_part.Bond, editor.HitTolerance()));
    if (m_object)
        editor.DrawObjectSelection(*m_object);
}

} // namespace qor::editor
