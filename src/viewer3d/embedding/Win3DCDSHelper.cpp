#include "viewer3d/embedding/Win3DCDSHelper.h"

#include "bindings/LibraryBinding.h"
#include "exchange/ole/OleCDServer.h"
#include "exchange/ole/ServerKeys.h"
#include "hostlink/Manager.h"
#include "lib/window/ProgramFiles.h"
#include "platform/system/File.h"
#include "viewer3d/model/ViewerFiles.h"
#include "viewer3d/window/MainWindow.h"
#include "viewer3d/window/RotavueWindow.h"

namespace qor::viewer3d {

using namespace core;
using namespace exchange;
using com::E_FAIL, com::HRESULT;

namespace {

constexpr std::string_view FormatName = "Qor 3D";

TRotavueWindow& MainView()
{
    const auto* main = dynamic_cast<TRotavueMainWindow*>(appbase::BaseMainWindow());
    if (!main)
        throw EFail("The viewer is closing");
    return main->View();
}

} // namespace

TWin3DCDSHelper::TWin3DCDSHelper(TMolHolder holder)
{
    Keep(std::move(holder));
}

TWin3DCDSHelper::~TWin3DCDSHelper()
{
    if (m_view)
        m_view->ContainerLost();
}

void TWin3DCDSHelper::Keep(TMolHolder holder)
{
    m_holder = std::move(holder);
    m_holder.Picks = {};
    m_holder.Refit();
    const auto image = m_holder.CropToDrawing();
    SetExtent(image ? image->Size : TSize{TZ_Buffer::MinSide, TZ_Buffer::MinSide});
}

std::string TWin3DCDSHelper::NativeFormatName() const
{
    return std::string(FormatName);
}

// The native data are a length, and a memory block with its header that holds the model.

HRESULT TWin3DCDSHelper::LoadFromStream(TBaseStream& stream)
{
    try {
        stream.ReadLongInt();
        stream.ReadBytes(TGMStream::HeaderSize);
        Keep(TMolHolder(stream));
        return S_OK;
    } catch (const EQorException&) {
        return E_FAIL;
    }
}

HRESULT TWin3DCDSHelper::SaveToStream(TBaseStream& stream)
{
    if (m_view)
        Keep(m_view->Holder());
    bindings::TOwnedBlock block;
    m_holder.Store(block);
    if (!block.IsOk())
        return E_FAIL;
    const int size = TGMStream::HeaderSize + block.GetSize();
    stream.WriteLongString(system::TGlobalLock(block.Handle).Bytes().substr(0, size));
    return stream.IsOk() ? S_OK : E_FAIL;
}

HRESULT TWin3DCDSHelper::LoadFromFile(const std::string& fileName)
{
    const auto holder = ReadDocument(system::ReadWholeFile(fileName).value_or(""));
    if (!holder)
        return E_FAIL;
    Keep(std::move(*holder));
    SetDirty();
    return S_OK;
}

std::optional<std::string> TWin3DCDSHelper::RenderFormat(unsigned format)
{
    if (format == gui::CF_DIB)
        return m_holder.MakeCroppedBitmap();
    return format == gui::CF_METAFILEPICT ? m_holder.MakeMetafilePicture() : std::nullopt;
}

void TWin3DCDSHelper::Update()
{
    if (!m_view)
        return;
    Keep(m_view->Holder());
    TCDSHelper::Update();
}

void TWin3DCDSHelper::OnServerEvent(TServerEvent event, const THostNames& names)
{
    if (event == seHostNames && !m_view) {
        MainView().EnterEmbeddedMode(*this, m_holder, names);
        m_view = &MainView();
    } else if (event == seShown && m_view) {
        hostlink::QorManager()->ActivateWindow(m_view->GetHostId());
    } else if ((event == seClosing || event == seClosed) && m_view) {
        std::exchange(m_view, nullptr)->ObjectClosed();
    }
}

void TWin3DCDSHelper::Detach()
{
    m_view = nullptr;
    ClearDirty();
    ObjectClosing();
}

std::shared_ptr<TOleCDServer> CreateServerObject(TMolHolder holder)
{
    return std::make_shared<TOleCDServer>(ViewerClass, std::make_unique<TWin3DCDSHelper>(std::move(holder)));
}

void RegisterServerKeys()
{
    exchange::RegisterServerKeys(ViewerClass, {.FullName = "Qor/3D", .NativeFormat = FormatName},
                                 window::ProgramFileName());
}

void RegisterClassObject()
{
    if (!RegisterEmbeddingClass(ViewerClass.Id, [] { return CreateServerObject(); }))
        throw EFail("Another program serves the 3D models");
}

void RevokeClassObject()
{
    RevokeEmbeddingClass(ViewerClass.Id);
}

} // namespace qor::viewer3d
