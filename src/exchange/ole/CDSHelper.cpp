#include "exchange/ole/CDSHelper.h"

#include "exchange/ole/ObjectStorage.h"
#include "exchange/ole/OleCDServer.h"
#include "lib/core/MemStream.h"
#include "platform/gui/drawing/Bitmaps.h"
#include "platform/gui/drawing/Metafiles.h"

namespace qor::exchange {

using namespace com;
using namespace gui;

namespace {

TSize ReadScreenResolution()
{
    const TOwned screen{CreateCompatibleDC()};
    return {GetDeviceCaps(screen.Get(), LOGPIXELSX), GetDeviceCaps(screen.Get(), LOGPIXELSY)};
}

int Scaled(std::int64_t length, int to, int from)
{
    return static_cast<int>(length * to / from);
}

} // namespace

TExtent PixelsToExtent(TSize pixels)
{
    const TSize perInch = ReadScreenResolution();
    return {Scaled(pixels.Width, HimetricPerInch, perInch.Width),
            Scaled(pixels.Height, HimetricPerInch, perInch.Height)};
}

TSize ExtentToPixels(TExtent extent)
{
    const TSize perInch = ReadScreenResolution();
    return {Scaled(extent.Width, perInch.Width, HimetricPerInch),
            Scaled(extent.Height, perInch.Height, HimetricPerInch)};
}

std::shared_ptr<TOleCDServer> TCDSHelper::Server() const
{
    return m_server ? std::dynamic_pointer_cast<TOleCDServer>(m_server->weak_from_this().lock()) : nullptr;
}

HRESULT TCDSHelper::LoadFromFile(const std::string& fileName)
{
    if (!m_server)
        return E_UNEXPECTED;
    return m_server->LoadStorageFile(fileName) ? S_OK : E_FAIL;
}

HRESULT TCDSHelper::SaveToFile(const std::string& fileName, bool)
{
    if (!m_server)
        return E_UNEXPECTED;
    m_server->SaveStorageFile(fileName);
    return S_OK;
}

HRESULT TCDSHelper::SaveToStorage(IStorage& storage)
{
    core::TMemStream stream;
    const HRESULT result = SaveToStream(stream);
    if (result == S_OK)
        storage.WriteStream(NativeStreamName, {stream.Bytes()});
    return result;
}

std::optional<std::string> TCDSHelper::RenderFormat(unsigned format)
{
    if (m_extent.Width <= 0 || m_extent.Height <= 0)
        return std::nullopt;
    if (format == CF_DIB)
        return RenderBitmap();
    return format == CF_METAFILEPICT ? RenderMetafilePicture() : std::nullopt;
}

std::optional<std::string> TCDSHelper::RenderBitmap()
{
    constexpr int BitsPerPixel = 24;
    const TOwned bitmap{CreateBitmap(m_extent)};
    if (!bitmap.Get())
        return std::nullopt;
    const TOwned dc{CreateCompatibleDC()};
    SelectObject(dc.Get(), bitmap.Get());
    FillRect(dc.Get(), TRect::At({}, m_extent), WHITE_BRUSH);
    Draw(dc.Get());

    const BITMAPINFOHEADER header{.Width = m_extent.Width, .Height = m_extent.Height, .BitCount = BitsPerPixel};
    std::vector<std::uint8_t> bits(DibRowBytes(header.Width, BitsPerPixel) * header.Height);
    GetDIBits(bitmap.Get(), header, {}, bits);
    core::TMemStream dib;
    dib.WriteValue(header);
    dib.WriteData(bits.data(), static_cast<int>(bits.size()));
    return dib.Bytes();
}

std::optional<std::string> TCDSHelper::RenderMetafilePicture()
{
    const HDC dc = CreateMetaFile();
    SetMapMode(dc, MM_ANISOTROPIC);
    SetWindowOrg(dc, {});
    SetWindowExt(dc, m_extent);
    Draw(dc);
    const TOwned metafile{CloseMetaFile(dc)};
    const std::vector<std::uint8_t> bits = GetMetaFileBits(metafile.Get());
    return PresentationToPlaceable({PixelsToExtent(m_extent), {bits.begin(), bits.end()}});
}

bool TCDSHelper::FireEvent(TServerEvent event)
{
    const auto server = Server();
    return server && server->FireEvent(event);
}

bool TCDSHelper::UpdateAndSave()
{
    const auto server = Server();
    Update();
    if (!SaveObject())
        return false;
    ClearDirty();
    return true;
}

void TCDSHelper::ObjectClosing()
{
    const auto server = Server();
    FireEvent(seHidden);
    FireEvent(seClosed);
}

} // namespace qor::exchange
