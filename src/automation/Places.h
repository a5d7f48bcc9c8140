#pragma once

// How automation objects refer to the editor's. The user may close a document or delete an atom that a client still
// holds, so each reference is checked on every use, and throws `EOleError` when it has gone stale.

#include "document/model/GraphDocument.h"

namespace qor::shell {
class TExtEditHandler;
class TVdBaseMainWindow;
} // namespace qor::shell

namespace qor::automation {

using document::TDocumentPage;
using document::TGraphDocument;
using document::TPicture;
using graphics::TGraphObject;

/// Both throw while the program starts or ends.
shell::TVdBaseMainWindow& MainWindow();
shell::TExtEditHandler& Editor();

[[noreturn]] void ThrowStale();

template <typename Object>
Object& Alive(const std::weak_ptr<Object>& object)
{
    if (object.expired())
        ThrowStale();
    return *object.lock();
}

class TDocumentRef
{
public:
    /// Of a document that the editor owns.
    explicit TDocumentRef(TGraphDocument& document) : m_document(TGraphDocument::Watch(document)) {}
    /// A document that no window shows. It lives as long as any reference made from this one.
    static TDocumentRef CreateVirtual();

    TGraphDocument& Document() const { return Alive(m_document); }
    bool IsOpen() const;
    /// Makes it the editor's current document, handing a virtual one over. False when there is no room.
    bool Show() const;
    void MarkModified() const;

private:
    std::weak_ptr<TGraphDocument> m_document;
    std::shared_ptr<std::unique_ptr<TGraphDocument>> m_independent;
};

class TPageRef : public TDocumentRef
{
public:
    TPageRef(TDocumentRef document, TDocumentPage& page)
        : TDocumentRef(std::move(document)), m_page(TDocumentPage::Watch(page))
    {}

    TDocumentPage& Page() const;
    TPicture& Picture() const { return Page().Picture(); }
    /// The object, which must still lie on this page.
    TGraphObject& Object(const std::weak_ptr<TGraphObject>& object) const;

    bool IsShown() const;
    void Repaint() const;
    /// For a change that frees or renumbers objects, of which the editor's tools and its history must then let go.
    void Rebuild(const std::function<void(TPicture&)>& change) const;

private:
    std::weak_ptr<TDocumentPage> m_page;
};

} // namespace qor::automation
