#include "appbase/about/SplashWindow.h"

#include "controls/drawing/BitMapDrawer.h"
#include "hostlink/EditionData.h"
#include "hostlink/HostTypes.h"
#include "lib/core/Exceptions.h"
#include "lib/window/ProgramFiles.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Screen.h"
#include "platform/gui/drawing/Bitmaps.h"
#include "platform/system/FileSystem.h"

namespace qor::appbase {

using namespace gui;

namespace {

TOwned<HBITMAP> EditionBitmap(const std::string& editionFile)
{
    const hostlink::TSpecialEditionData edition{system::JoinPath(window::ProgramDirectory(), editionFile)};
    return TOwned<HBITMAP>{CreateImageBitmap(edition.SplashBitmap)};
}

} // namespace

std::function<void()> SplashCloseHook = [] {};

TSplashWindow::TSplashWindow(int bitmapId, TControl* parent)
    : TSplashWindow(controls::BitmapFromResource(bitmapId), parent)
{}

TSplashWindow::TSplashWindow(const std::string& editionFile, TControl* parent)
    : TSplashWindow(EditionBitmap(editionFile), parent)
{}

TSplashWindow::TSplashWindow(TOwned<HBITMAP> bitmap, TControl* parent) : TWindow(parent), m_bitmap(std::move(bitmap))
{
    if (!m_bitmap)
        throw core::EFail::CreateForObject(this);

    SetStyle(WS_VISIBLE | (parent ? WS_CHILD : WS_POPUP | WS_BORDER));
    // It has no frame, but until the window exists a client size would allow for one.
    SetSize(GetBitmapSize(m_bitmap.Get()));
    if (!parent)
        SetPosition({(GetSystemMetrics(SM_CXSCREEN) - Width()) / 2, (GetSystemMetrics(SM_CYSCREEN) - Height()) / 2});
}

const window::THandlerTable& TSplashWindow::Handlers() const
{
    // clang-format off
    static const window::THandlerTable table{TWindow::Handlers(), {
        {hostlink::WM_CLOSESPLASH, [](TSplashWindow&) { PostCall(SplashCloseHook); }},
    }};
    // clang-format on
    return table;
}

void TSplashWindow::DrawContents(HDC dc, const PAINTSTRUCT& /*paint*/)
{
    DrawBitmap(dc, TPoint{}, m_bitmap.Get());
}

} // namespace qor::appbase
