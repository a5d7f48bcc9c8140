#include "appbase/about/AboutDialog.h"

#include "appbase/about/SplashWindow.h"
#include "appbase/res/About.rh"
#include "lib/core/Crc32.h"
#include "lib/core/Exceptions.h"
#include "lib/core/FileStream.h"
#include "lib/core/Paths.h"
#include "lib/core/Strings.h"
#include "lib/window/ProgramFiles.h"
#include "lib/window/WaitCursor.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Time.h"

#include <cstdio>

namespace qor::appbase {

using namespace gui;
using namespace window;

namespace {

constexpr std::string_view VersionNumber = "2.00";
constexpr std::string_view BuildNumber = "1.00";
constexpr std::string_view VersionNote = "Linux desktop edition";

TSplashWindow* MakeSplash(TControl& dialog, const std::string& splashFile)
{
    try {
        if (!splashFile.empty())
            return &Make<TSplashWindow>(splashFile, &dialog);
    } catch (const core::EFail&) {
        // An edition need not have a picture of its own.
    }
    try {
        return &Make<TSplashWindow>(SplashBitmap, &dialog);
    } catch (const core::EFail&) {
        return nullptr;
    }
}

std::string TechnicalLines(const std::string& program)
{
    const auto info = system::GetFileInfo(program);
    const std::string version = std::string(VersionNumber) + " / " + std::string(BuildNumber);
    std::string lines = core::UpperCaseStr(core::ExtractFileNameSafe(program));
    for (const std::string& line : {version, version, std::string(VersionNote), FormatFileDate(program),
                                    info ? std::to_string(info->Size) + " Bytes" : "???"})
        lines += "\r\n" + line;
    return lines;
}

} // namespace

std::string FormatFileDate(const std::string& fileName)
{
    const auto info = system::GetFileInfo(fileName);
    if (!info)
        return {};
    const system::TSystemTime date = system::LocalTimeOf(info->WriteTime);
    return core::PadLeftChar(std::to_string(date.Day), '0', 2) + ' ' +
           core::LoadStringRes(IDS_JANUARY + date.Month - 1).substr(0, 3) + ' ' + std::to_string(date.Year);
}

std::uint32_t FileChecksum(const std::string& fileName)
{
    constexpr int PieceSize = 1 << 16;
    core::TBufStream stream{fileName, core::TFileMode::Read};
    std::uint32_t crc = 0xFFFFFFFF;
    while (const int left = stream.BytesLeft())
        crc = core::Crc32Update(stream.ReadBytes(std::min(left, PieceSize)), crc);
    return stream.IsOk() ? crc : 0;
}

TAboutDialog::TAboutDialog(TComponent* owner, const std::string& splashFile)
    : TBaseDialog(owner, IDD_ABOUT), m_splash(MakeSplash(*this, splashFile))
{
    ChildById(IDC_ABOUT_VERSION)->SetText(std::string(VersionNumber) + "/ " + FormatFileDate(ProgramFileName()));
    if (!m_splash)
        return;

    // Pictures are measured in pixels and dialogs by their font, so the dialog is fitted to the picture.
    TControl& frame = *ChildById(IDC_ABOUT_PICTURE);
    frame.Hide();
    m_splash->SetPosition(frame.BoundsRect().TopLeft());
    const TSize growth{m_splash->Width() - frame.Width(), m_splash->Height() - frame.Height()};
    for (TControl* item : Controls()) {
        if (item != m_splash)
            item->SetPosition(
                {item->Left() + (item->WindowId() == IDOK ? growth.Width : 0), item->Top() + growth.Height});
    }
    SetClientSize({ClientWidth() + growth.Width, ClientHeight() + growth.Height});
}

TTechAboutDialog::TTechAboutDialog(TComponent* owner) : TBaseDialog(owner, IDD_TECHNICAL)
{
    ChildById(IDC_TECHNICAL_VALUES)->SetText(TechnicalLines(ProgramFileName()));
}

const THandlerTable& TTechAboutDialog::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TBaseDialog::Handlers(), {
        {ForChild(IDC_TECHNICAL_CRC), &TTechAboutDialog::ShowChecksum},
    }};
    // clang-format on
    return table;
}

void TTechAboutDialog::ShowChecksum()
{
    const std::string program = ProgramFileName();
    char digits[9] = {};
    {
        const TWaitCursor waitCursor;
        std::snprintf(digits, sizeof digits, "%08X", FileChecksum(program));
    }
    InfoMessageBox(Handle(), "CRC", "CRC of " + program + " = $" + digits);
}

} // namespace qor::appbase
