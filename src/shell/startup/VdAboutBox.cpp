#include "shell/startup/VdAboutBox.h"

#include "appbase/about/SplashWindow.h"
#include "lib/core/Strings.h"
#include "lib/window/controls/OWLControl.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/Bitmaps.h"
#include "shell/res/Editor.rh"

namespace qor::shell {

using namespace gui;

namespace {

constexpr std::string_view Name = "kekule";
constexpr TRect PictureBounds = TRect::At({137, 8}, {254, 196});
constexpr WPARAM PictureTimer = 1;
constexpr unsigned PictureMilliseconds = 3000;

} // namespace

const window::THandlerTable& TSBAb::Handlers() const
{
    // clang-format off
    static const window::THandlerTable table{TAboutDialog::Handlers(), {
        {CM_DIALOGCHAR, &TSBAb::OnDialogChar},
        {WM_TIMER, &TSBAb::OnTimer},
    }};
    // clang-format on
    return table;
}

void TSBAb::OnDialogChar(TMessage& message)
{
    if (m_picture || core::LowerCaseChar(static_cast<char>(message.WParam)) != Name[m_lettersTyped]) {
        m_lettersTyped = 0;
        Inherited(TAboutDialog::Handlers(), message);
        return;
    }
    message.Result = 1;
    m_lettersTyped = (m_lettersTyped + 1) % Name.size();
    if (m_lettersTyped == 0)
        ShowPicture();
}

void TSBAb::ShowPicture()
{
    const auto source = system::FindResource({}, IDR_HIDDEN_PICTURE, RT_TABLE);
    if (!Splash() || !source)
        return;
    m_picture = &Make<window::TOWLImage>(Splash(), 0);
    m_picture->SetParent(Splash());
    m_picture->SetBoundsRect(PictureBounds);
    m_picture->AdoptBitmap(TOwned<HBITMAP>{CreateImageBitmap(*source)});
    SetTimer(Handle(), PictureTimer, PictureMilliseconds);
}

void TSBAb::OnTimer(TMessage& message)
{
    if (message.WParam != PictureTimer || !m_picture)
        return Inherited(TAboutDialog::Handlers(), message);
    KillTimer(Handle(), PictureTimer);
    std::exchange(m_picture, nullptr)->Free();
}

} // namespace qor::shell
