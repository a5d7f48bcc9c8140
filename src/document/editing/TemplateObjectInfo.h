#pragma once

#include "document/editing/ListPort.h"
#include "document/model/GraphDocument.h"

namespace qor::document {

/// Objects on their way to a page, from the template window or the clipboard, in a document of their own.
class TTemplateObjectInfo : public core::TBaseObject
{
public:
    /// Copies the object; throws `EFail` when it cannot be copied.
    TTemplateObjectInfo(const TGraphObject& object, TPoint anchor);
    /// Copies all objects. The anchor is their centre.
    explicit TTemplateObjectInfo(const TPicture& picture);

    /// The point of the objects that the mouse holds.
    TPoint Anchor;
    /// The outline as it was last drawn.
    TListPort Outline;

    TGraphDocument& Document() { return m_document; }
    TPicture& Picture() const { return *m_document.CurrentPicture(); }
    /// The copy of the picked object; the first when there are several.
    TGraphObject* Object() const { return Picture().ObjectAt(0); }

    /// Records the outlines of all objects anew while drawing them on the feedback port.
    void DrawOutline(TGraphPort& feedbackPort);
    /// Draws the recording again, which removes it from the screen, and forgets it.
    void EraseOutline(TGraphPort& feedbackPort);

private:
    TGraphDocument m_document{TDocumentKind::Template, {}};
};

} // namespace qor::document
