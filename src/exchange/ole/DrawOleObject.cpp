#include "exchange/ole/DrawOleObject.h"

#include "document/editing/GrBaseHandler.h"
#include "document/model/ObjectRegistry.h"
#include "exchange/ole/EmbeddingClasses.h"
#include "exchange/ole/InsertObjectDialog.h"
#include "exchange/ole/OleContainer.h"
#include "exchange/ole/OleEditor.h"
#include "exchange/ole/SharedDataObject.h"
#include "graphics/geometry/Numbers.h"
#include "graphics/geometry/Rects.h"
#include "graphics/ports/DCPort.h"
#include "hostlink/Manager.h"
#include "lib/window/TitledBoxes.h"
#include "lib/window/WaitCursor.h"

namespace qor::exchange {

using namespace document;
using namespace graphics;
using com::HimetricPerInch;

namespace {

constexpr float DefaultSide = 300;
constexpr gui::COLORREF HatchColour = 0x808080;
constexpr const char* HostName = "Qor/Vardex";
constexpr const char* ViewerWindowName = "Rotavue";

TGraphDocument* DocumentOf(const TGraphObject& object)
{
    const TPicture* picture = TPicture::Of(object);
    return picture ? picture->Document() : nullptr;
}

/// Null unless the object is on the page that the editor shows, by itself or in a group.
TGrBaseHandler* EditorShowing(const TGraphObject& object)
{
    bool shown = false;
    if (OleEditor && OleEditor->Picture && OleEditor->Picture == object.Picture())
        OleEditor->Picture->ForEachNested([&](const TGraphObject& other) { shown |= &other == &object; });
    return shown ? OleEditor : nullptr;
}

} // namespace

/// Passes the server's news on to the drawing object.
class TQorOleContainer : public TOleContainer
{
public:
    explicit TQorOleContainer(TDrawOleObject& object) : m_object(object) {}

protected:
    void Changed() override
    {
        TOleContainer::Changed();
        m_object.MarkDocumentModified();
    }

    void OnShowWindow(bool show) override
    {
        if (!show)
            m_object.ServerWindowClosed();
    }

    void OnViewChange() override
    {
        if (m_object.IsOpen())
            m_object.RefreshExtent();
        RepaintOleObject(m_object);
    }

private:
    TDrawOleObject& m_object;
};

TDrawOleObject::TDrawOleObject(TBasePicture* picture)
    : TRectGraphObject(TObjectType::OleObject, picture, {0, 0, DefaultSide, DefaultSide}),
      m_container(std::make_unique<TQorOleContainer>(*this))
{}

TDrawOleObject::TDrawOleObject(const TDrawOleObject& source, TBasePicture* picture)
    : TRectGraphObject(source, picture), m_container(std::make_unique<TQorOleContainer>(*this))
{
    m_container->AssignObject(*source.m_container);
}

TDrawOleObject::TDrawOleObject(core::TBaseStream& stream, TBasePicture* picture)
    : TRectGraphObject(TObjectType::OleObject, stream, picture), m_container(std::make_unique<TQorOleContainer>(*this))
{
    ReadRect(stream);
    m_container->Load(stream.ReadBytes(stream.BytesLeft()));
}

TDrawOleObject::~TDrawOleObject() = default;

std::unique_ptr<TDrawOleObject> TDrawOleObject::CreateFromClipboard(TPicture& picture, TPoint position)
{
    auto object = std::make_unique<TDrawOleObject>(&picture);
    object->m_container->Paste();
    object->RefreshExtent();
    object->MoveBy(IntToReal(position.X), IntToReal(position.Y));
    return object;
}

std::unique_ptr<TDrawOleObject> TDrawOleObject::CreateFromInfo(TPicture& picture, const TCreateInfo& info,
                                                               TPoint position)
{
    auto object = std::make_unique<TDrawOleObject>(&picture);
    object->m_container->CreateObjectFromInfo(info);
    object->RefreshExtent();
    object->MoveBy(IntToReal(position.X), IntToReal(position.Y));
    object->ActivateObject(com::OLEIVERB_PRIMARY);
    return object;
}

void TDrawOleObject::WriteTo(core::TBaseStream& stream) const
{
    TGraphObject::WriteTo(stream);
    WriteRect(stream);
    m_container->SaveDocumentForm(stream);
}

std::unique_ptr<TGraphObject> TDrawOleObject::Clone(TBasePicture* picture) const
{
    return std::make_unique<TDrawOleObject>(*this, picture);
}

std::string TDrawOleObject::GetObjectTypeName() const
{
    return m_container->ProgId();
}

void TDrawOleObject::Draw(TGraphPort& port) const
{
    auto* device = port.Kind & PortKindMeasuring ? nullptr : dynamic_cast<TDCPort*>(&port);
    if (device && m_container->Draw(device->DC, GetBounds()) && !m_open)
        return;
    port.Pen.SetSolid(0, BlackColor);
    port.Brush.SetHatch(THatchStyle::BackDiagonal, HatchColour);
    DrawOutline(port);
}

void TDrawOleObject::DrawOutline(TGraphPort& port) const
{
    port.DrawRectangle(RealRectToRect(Rect));
}

bool TDrawOleObject::HitTest(TPoint point, int tolerance) const
{
    const TRect reach = GetBounds().Inflated(tolerance, tolerance);
    return point.X >= reach.Left && point.X <= reach.Right && point.Y >= reach.Top && point.Y <= reach.Bottom;
}

bool TDrawOleObject::ActivateObject(int verb)
{
    if (!OleEditor)
        return false;
    m_open = m_open && m_container->IsRunning();
    if (!m_open && !TryOleCall([&] { SendVerb(verb); })) {
        TryOleCall([&] { CloseObject(); });
        RepaintOleObject(*this);
        window::ErrorBox("Cannot open OLE object.");
        return false;
    }

    const std::string classId = m_container->ClassId();
    if (classId == PackagerClassId)
        return true;
    if (classId == ViewerClass.Id && hostlink::QorManager())
        hostlink::QorManager()->RestoreWindow(ViewerWindowName);
    m_open = true;
    RepaintOleObject(*this);
    return true;
}

void TDrawOleObject::SendVerb(int verb)
{
    const window::TWaitCursor waitCursor;
    const auto himetric = [&](float length) { return RoundReal(length / IntToReal(Resolution()) * HimetricPerInch); };
    const TGraphDocument* document = DocumentOf(*this);

    const com::TRef<com::IOleObject> server = m_container->Run();
    server->SetExtent(com::DVASPECT_CONTENT, {himetric(Rect.Width()), himetric(Rect.Height())});
    server->SetHostNames(HostName, document ? document->FileNameOnly() : std::string());
    m_container->Modified = false;
    m_container->DoVerb(verb);
}

void TDrawOleObject::CloseObject()
{
    m_container->Close();
}

bool TDrawOleObject::CopyToClipboard()
{
    // The clipboard has no form for a link; it travels inside the drawing.
    if (!m_container->HoldsObject() || m_container->IsLinked())
        return false;
    m_container->Copy();
    return true;
}

void TDrawOleObject::ServerWindowClosed()
{
    if (std::exchange(m_open, false))
        RefreshExtent();
    RepaintOleObject(*this);
}

void TDrawOleObject::RefreshExtent()
{
    const std::optional<com::TExtent> extent = m_container->Extent();
    if (!extent)
        return;
    const TRPoint size = TRPoint(extent->Width, extent->Height) * (static_cast<double>(Resolution()) / HimetricPerInch);
    const TRRect frame{Rect.TopLeft(), Rect.TopLeft() + size};
    TGrBaseHandler* editor = frame == Rect ? nullptr : EditorShowing(*this);
    // The marks of a selection would no longer fit the object.
    if (editor)
        editor->NotifyPictureChanging();
    Rect = frame;
    if (editor) {
        editor->Picture->RevalidateAll();
        editor->InvalidateAll();
        editor->NotifyPictureChanged();
    }
}

void TDrawOleObject::MarkDocumentModified() const
{
    if (TGraphDocument* document = DocumentOf(*this))
        document->Modified = true;
    if (OleEditor)
        OleEditor->ActionsChanged();
}

void RegisterOleObjects()
{
    RegisterObjectReader(TObjectType::OleObject, ReadObject<TDrawOleObject>);
}

void RepaintOleObject(const TGraphObject& object)
{
    if (TGrBaseHandler* editor = EditorShowing(object))
        editor->InvalidateRect(object.GetBounds());
}

TDrawOleObject* InsertOleObject(TPicture& picture, TPoint position)
{
    const std::optional<TCreateInfo> info = RunInsertObjectDialog();
    if (!info)
        return nullptr;
    try {
        if (info->ClassId.empty() && ClassIdOfFile(info->FileName) == VardexClass.Id)
            throw com::EOleError(com::E_INVALIDARG, "A document of this program is opened, not embedded.");
        const window::TWaitCursor waitCursor;
        return picture.AddObject(TDrawOleObject::CreateFromInfo(picture, *info, position));
    } catch (const std::exception& error) {
        window::ErrorBox("Cannot insert OLE object. %s", error.what());
        return nullptr;
    }
}

} // namespace qor::exchange
