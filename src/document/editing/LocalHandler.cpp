#include "document/editing/LocalHandler.h"

#include "document/editing/GrBaseHandler.h"
#include "document/editing/TemplateObjectInfo.h"

namespace qor::document {

TLocalHandler::TLocalHandler(TGrBaseHandler& editHandler, int commandId, std::string statusText)
    : CommandId(commandId), StatusText(std::move(statusText)), m_editHandler(editHandler)
{}

bool TLocalHandler::SendInterfaceCommand(int code, TInterfaceArg first, TInterfaceArg second) const
{
    return Interface && Interface->HandleCommand(code, first, second);
}

bool TLocalHandler::GetContentsRect(TRect& bounds)
{
    const TPicture* picture = m_editHandler.Picture;
    if (!picture || picture->IsEmpty())
        return false;
    bounds = picture->GetBounds();
    return true;
}

void TLocalHandler::PlaceTemplate(std::unique_ptr<TTemplateObjectInfo> /*info*/) {}

} // namespace qor::document
