#include "viewer3d/printing/PrintManager.h"

#include "graphics/geometry/Space.h"
#include "graphics/units/Units.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/printing/PrintLog.h"
#include "lib/window/printing/QorPrinter.h"
#include "platform/gui/Window.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/system/File.h"
#include "viewer3d/model/MolHolder.h"

#include <algorithm>

namespace qor::viewer3d {

using namespace gui;
using namespace window;

namespace {

/// The numbers under which failed calls are logged.
enum class TCall
{
    Context = 2,
    StartDoc = 6,
    EndDoc = 8,
    StartPage = 10,
    EndPage = 11
};

bool CheckPrintResult(TCall call, bool succeeded)
{
    if (!succeeded)
        system::WriteWholeFile(PrintLogName(), "Function " + std::to_string(static_cast<int>(call)) + ", error 0\n");
    return succeeded;
}

bool PrintPage(HDC dc, const T3DPrintManager::TPagePainter& paint)
{
    if (!CheckPrintResult(TCall::StartPage, StartPage(dc)))
        return false;
    const TSize dots{GetDeviceCaps(dc, HORZRES), GetDeviceCaps(dc, VERTRES)};
    const TSize units{dots.Width * graphics::LogicalResolution / GetDeviceCaps(dc, LOGPIXELSX),
                      dots.Height * graphics::LogicalResolution / GetDeviceCaps(dc, LOGPIXELSY)};
    {
        const TSavedDC saved(dc);
        SetMapping(dc, {MM_ANISOTROPIC, {}, {units.Width + 1, units.Height + 1}, {}, dots});
        paint(dc, TRect::At({}, units));
    }
    return CheckPrintResult(TCall::EndPage, EndPage(dc));
}

} // namespace

bool T3DPrintManager::Print(const TPagePainter& paint) const
{
    const bool ownerWasEnabled = !EnableWindow(m_owner, false);
    const TScopeExit finish{[&] {
        EnableWindow(m_owner, ownerWasEnabled);
        ResetPrinterHandle(SharedPrinter());
    }};

    const HDC dc = SharedPrinter().Handle();
    if (!CheckPrintResult(TCall::Context, static_cast<bool>(dc)))
        return false;
    if (const TJobStart start = StartDoc(dc, m_documentName); start != TJobStart::Started)
        return CheckPrintResult(TCall::StartDoc, start == TJobStart::Cancelled);
    if (PrintPage(dc, paint))
        return CheckPrintResult(TCall::EndDoc, EndDoc(dc));
    AbortDoc(dc);
    return false;
}

void PrintPicture(TMolHolder& model, HDC dc, const TRect& page)
{
    model.Resize({TZ_Buffer::MaxSide, TZ_Buffer::MaxSide});
    model.Render();
    const int side = std::min(page.Width(), page.Height());
    StretchDIBits(dc, TRect::At(page.TopLeft(), {side, side}), model.Picture());
}

} // namespace qor::viewer3d
