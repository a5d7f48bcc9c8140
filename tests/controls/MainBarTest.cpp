#include "controls/mainbar/MainBar.h"

#include "controls/Messages.h"
#include "hostlink/HostInterfaces.h"
#include "lib/window/Help.h"
#include "platform/gui/Form.h"
#include "platform/gui/MessageQueue.h"

#include <gtest/gtest.h>

namespace qor::controls {
namespace {

using namespace gui;
using hostlink::TMainBarButton;

class THostBar : public hostlink::IQorMainBarCom
{
public:
    bool Changed() override { return IsChanged; }
    int ButtonCount() override { return std::ssize(Entries); }
    std::uint32_t get_HilightedButton() override { return Highlighted; }

    bool GetButton(int index, TMainBarButton& button) override
    {
        if (IsGone)
            throw std::runtime_error("the host has gone");
        button = Entries.at(index);
        return true;
    }

    void AddButton(std::uint32_t, const std::string&, const std::string&, std::uint32_t) override {}
    void EnableButton(std::uint32_t, bool) override {}
    void DeleteButton(std::uint32_t) override {}
    void put_HilightedButton(std::uint32_t) override {}
    void ChangeButton(std::uint32_t, const std::string&, const std::string&, std::uint32_t) override {}
    void AddSlaveButton(hostlink::TProgramId, std::uint32_t) override {}

    std::vector<TMainBarButton> Entries{{7, "&Editor", "", 300, 10}, {8, "3D &viewer", "", 0, 55}};
    std::uint32_t Highlighted = 8;
    bool IsChanged = false;
    bool IsGone = false;
};

class MainBar : public testing::Test
{
protected:
    static constexpr unsigned Clicked = WM_USER + 99;

    bool Receives(unsigned number, MSG& message) { return PeekMessage(message, m_frame.Handle(), number, number); }

    THostBar m_host;
    TForm m_frame;
    TQorMainBar m_bar{m_frame, m_frame.Handle(), Clicked, true};
};

TEST_F(MainBar, TakesAStripWhileThereIsAChoice)
{
    const auto remainingHeight = [this] {
        TRect free{0, 0, 400, 300};
        m_bar.Perform(WM_DOCK, 1, ToParam(&free));
        return free.Bottom;
    };
    MSG message;
    m_bar.Rebuild(m_host, true);
    EXPECT_TRUE(Receives(WM_ARRANGECLIENT, message));
    EXPECT_EQ(remainingHeight(), 272);
    EXPECT_EQ(m_bar.BoundsRect(), (TRect{0, 272, 400, 300}));

    m_host.Entries.pop_back();
    m_bar.Rebuild(m_host, false);
    EXPECT_EQ(m_bar.Buttons().size(), 2u);
    EXPECT_FALSE(Receives(WM_ARRANGECLIENT, message));
    m_host.IsChanged = true;
    m_bar.Rebuild(m_host, false);
    EXPECT_EQ(remainingHeight(), 300);
}

TEST_F(MainBar, KeepsItsButtonsThroughARefreshOrAFailure)
{
    m_bar.Rebuild(m_host, true);
    const HWND first = m_bar.Buttons().at(0)->Handle();
    m_host.Highlighted = 7;
    m_bar.Rebuild(m_host, true);
    m_host.IsGone = true;
    m_bar.Rebuild(m_host, true);
    EXPECT_EQ(m_bar.Buttons().at(0)->Handle(), first);
    EXPECT_EQ(m_bar.Buttons().at(0)->Font().Color, 0x000080u);
    EXPECT_EQ(m_bar.Buttons().at(1)->Font().Color, GetSysColor(COLOR_BTNTEXT));
}

TEST_F(MainBar, ControlAndAMnemonicClicks)
{
    constexpr int CtrlV = 22, CtrlX = 24;
    m_bar.Rebuild(m_host, true);
    EXPECT_FALSE(m_bar.HandleAccelerator(CtrlX));
    EXPECT_TRUE(m_bar.HandleAccelerator(CtrlV));
    MSG message;
    ASSERT_TRUE(Receives(Clicked, message));
    EXPECT_EQ(message.WParam, 8u);
    EXPECT_EQ(message.LParam, 55);

    m_frame.SetEnabled(false);
    EXPECT_FALSE(m_bar.HandleAccelerator(CtrlV));
}

TEST_F(MainBar, TheButtonUnderTheMouseChoosesTheHelpTopic)
{
    m_bar.Rebuild(m_host, true);
    m_bar.Buttons().at(0)->Perform(WM_MOUSEMOVE);
    EXPECT_EQ(window::GetHelpContext(), 300);
    m_bar.Buttons().at(1)->Perform(WM_MOUSEMOVE);
    EXPECT_EQ(window::GetHelpContext(), 1128);
}

} // namespace
} // namespace qor::controls
