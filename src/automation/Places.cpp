#include "automation/Places.h"

#include "editor/undo/ActionList.h"
#include "hostlink/Manager.h"
#include "platform/com/Variant.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/startup/VdMainWindow.h"

namespace qor::automation {

shell::TVdBaseMainWindow& MainWindow()
{
    auto* window = dynamic_cast<shell::TVdBaseMainWindow*>(hostlink::QorManager()->MainWindow());
    if (!window)
        ThrowStale();
    return *window;
}

shell::TExtEditHandler& Editor()
{
    if (!shell::EditorHandler())
        ThrowStale();
    return *shell::EditorHandler();
}

void ThrowStale()
{
    throw com::EOleError(com::RPC_E_DISCONNECTED, "The object is no longer in the editor");
}

TDocumentRef TDocumentRef::CreateVirtual()
{
    auto owner = std::make_shared<std::unique_ptr<TGraphDocument>>(TGraphDocument::Create(0));
    TDocumentRef reference(**owner);
    reference.m_independent = std::move(owner);
    return reference;
}

bool TDocumentRef::IsOpen() const
{
    return Editor().IndexOfDocument(&Document()) >= 0;
}

bool TDocumentRef::Show() const
{
    if (!IsOpen())
        return m_independent && Editor().CanAddDocument() && Editor().AddDocument(std::move(*m_independent));
    Editor().SwitchToDocument(Document());
    return true;
}

void TDocumentRef::MarkModified() const
{
    if (&Document() == Editor().Document)
        Editor().MarkModified();
    else
        Document().Modified = true;
}

TDocumentPage& TPageRef::Page() const
{
    TDocumentPage& page = Alive(m_page);
    if (Document().IndexOfPicture(&page.Picture()) < 0)
        ThrowStale();
    return page;
}

TGraphObject& TPageRef::Object(const std::weak_ptr<TGraphObject>& object) const
{
    if (Picture().IndexOf(&Alive(object)) < 0)
        ThrowStale();
    return Alive(object);
}

bool TPageRef::IsShown() const
{
    return &Picture() == Editor().Picture;
}

void TPageRef::Repaint() const
{
    if (IsShown())
        Editor().InvalidateAll();
}

void TPageRef::Rebuild(const std::function<void(TPicture&)>& change) const
{
    const bool shown = IsShown();
    if (shown)
        Editor().NotifyPictureChanging();
    change(Picture());
    if (shown)
        Editor().NotifyPictureChanged();
    if (IsOpen()) {
        Editor().ActionList()->Clear();
        Editor().RefreshAll();
    }
    MarkModified();
    Repaint();
}

} // namespace qor::automation
