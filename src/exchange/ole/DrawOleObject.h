#pragma once

#include "document/model/Picture.h"
#include "document/shapes/RectGraphObject.h"

namespace qor::exchange {

class TQorOleContainer;
struct TCreateInfo;

/// An object of another program on a page. It shows the picture that its server last gave, and is edited in that
/// server's window.
class TDrawOleObject : public document::TRectGraphObject
{
public:
    /// A frame at the origin, without an object.
    explicit TDrawOleObject(graphics::TBasePicture* picture);
    TDrawOleObject(const TDrawOleObject& source, graphics::TBasePicture* picture);
    /// Takes all that is left of the stream.
    TDrawOleObject(core::TBaseStream& stream, graphics::TBasePicture* picture);
    ~TDrawOleObject() override;

    // Both throw `EOleError`.
    static std::unique_ptr<TDrawOleObject> CreateFromClipboard(document::TPicture& picture, TPoint position);
    /// Also opens the object for editing.
    static std::unique_ptr<TDrawOleObject> CreateFromInfo(document::TPicture& picture, const TCreateInfo& info,
                                                          TPoint position);

    /// Its server has it in a window.
    bool IsOpen() const { return m_open; }
    /// False when the verb could not be sent, which the user has been told.
    bool ActivateObject(int verb);
    void CloseObject();
    /// False when there is no object to be copied.
    bool CopyToClipboard();

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphObject> Clone(graphics::TBasePicture* picture) const override;
    std::string GetObjectTypeName() const override;
    void Draw(graphics::TGraphPort& port) const override;
    void DrawOutline(graphics::TGraphPort& port) const override;
    bool HitTest(TPoint point, int tolerance) const override;

private:
    friend class TQorOleContainer;

    void SendVerb(int verb);
    void ServerWindowClosed();
    /// Gives the frame the size of the object's picture.
    void RefreshExtent();
    void MarkDocumentModified() const;

    std::unique_ptr<TQorOleContainer> m_container;
    bool m_open = false;
};

/// Makes documents read embedded objects.
void RegisterOleObjects();

/// Does nothing unless the editor shows the object's picture.
void RepaintOleObject(const graphics::TGraphObject& object);

/// The Insert Object command. Null when the user cancels, and after a failure, which is reported.
TDrawOleObject* InsertOleObject(document::TPicture& picture, TPoint position);

} // namespace qor::exchange
