#include "lib/window/Errors.h"
#include "lib/window/objects/ControlObject.h"
#include "lib/window/objects/Placeholders.h"
#include "lib/window/objects/Window.h"
#include "lib/window/objects/WindowStyles.h"
#include "platform/gui/Application.h"
#include "platform/gui/Buttons.h"
#include "platform/gui/ListControls.h"
#include "platform/gui/Menus.h"
#include "platform/gui/Panels.h"

#include <gmock/gmock.h>

namespace qor::window {
namespace {

using namespace gui;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::ThrowsMessage;

std::vector<std::string> events;

std::vector<std::string> TakeEvents()
{
    return std::exchange(events, {});
}

constexpr int CmEverywhere = 100, CmFrameOnly = 101, CmMenuOnly = 102, CmPassedOn = 103;
constexpr int IdHandled = 10, IdUnhandled = 11, IdPlain = 12;

class TProbe : public TControlObject<TBitBtn>
{
public:
    TProbe(TControl* parent, int id, std::size_t fieldSize = 0) : TControlObject(parent), m_fieldSize(fieldSize)
    {
        CreateWithGeometry(parent, id, {0, 0, 20, 20});
        OnClick = [] { events.push_back("click"); };
    }

    const THandlerTable& Handlers() const override
    {
        static const THandlerTable table{TControlObject::Handlers(), {{ForNotification(BN_CLICKED), &TProbe::Clicked}}};
        return table;
    }

    std::size_t TransferField(std::span<std::byte> field, TTransfer) override
    {
        events.push_back(std::to_string(GetId()) + " has " + std::to_string(field.size()));
        return m_fieldSize;
    }

    bool CanClose() override { return Closable; }

    std::function<void(TMessage&)> Reaction = [](TMessage&) {};
    bool Closable = true;

private:
    void Clicked(TMessage& message)
    {
        events.push_back("control");
        Reaction(message);
    }

    std::size_t m_fieldSize = 0;
};

class TPane : public TWindow
{
public:
    explicit TPane(TControl* parent) : TWindow(parent) { SetStyle(WS_CHILD | WS_VISIBLE); }

    const THandlerTable& Handlers() const override
    {
        // clang-format off
        static const THandlerTable table{TWindow::Handlers(), {
            {ForCommand(CmEverywhere), [](TPane&) { events.push_back("pane"); }},
            {ForCommand(CmPassedOn), [](TPane& self, TMessage& message) { self.DefaultCommand(message); }},
            {WM_SCROLLED, [](TPane&, TMessage& message) { events.push_back(std::to_string(message.WParam)); }},
        }};
        // clang-format on
        return table;
    }
};

class TFrame : public TWindow
{
public:
    TFrame() : TWindow(nullptr, "Frame") {}

    const THandlerTable& Handlers() const override
    {
        // clang-format off
        static const THandlerTable table{TWindow::Handlers(), {
            {ForCommands(CmEverywhere, CmFrameOnly), &TFrame::Commanded},
            {ForCommand(CmPassedOn), &TFrame::Commanded},
            {ForChild(IdHandled), &TFrame::Notified},
            {ForChild(IdPlain), &TFrame::Notified},
        }};
        // clang-format on
        return table;
    }

    std::vector<std::string> Command(int id, int code = 0, HWND sender = {})
    {
        SendMessage(Handle(), WM_COMMAND, MAKEWPARAM(id, code), ToParam(sender));
        return TakeEvents();
    }

    std::vector<std::string> ClickOn(TControl& control) { return Command(control.WindowId(), 0, control.Handle()); }

private:
    void Commanded() { events.push_back("frame"); }

    void Notified(TMessage& message)
    {
        events.push_back("parent");
        DefaultMessage(message);
    }
};

struct WindowObjects : testing::Test
{
    WindowObjects() { events.clear(); }

    TFrame Frame;
};

TEST_F(WindowObjects, ACommandClimbsFromTheFocusToTheReceiverAndThenToItsMenu)
{
    TMenuItem menu;
    for (const int command : {CmEverywhere, CmMenuOnly, CommandLimit})
        menu.Add("Item", command).OnClick = [] { events.push_back("menu"); };
    Frame.SetMenu(&menu);
    auto& panel = Make<TPanel>(&Frame);
    panel.SetParent(&Frame);
    auto& pane = Make<TPane>(&panel);
    ASSERT_TRUE(CreateWindowObject(&Frame, true) && CreateWindowObject(&pane, true));

    gui::SetFocus(pane.Handle());
    EXPECT_THAT(Frame.Command(CmEverywhere), ElementsAre("pane"));
    EXPECT_THAT(Frame.Command(CmFrameOnly), ElementsAre("frame"));
    EXPECT_THAT(Frame.Command(CmPassedOn), ElementsAre("frame"));
    EXPECT_THAT(Frame.Command(CmMenuOnly), ElementsAre("menu"));
    EXPECT_THAT(Frame.Command(CommandLimit), ElementsAre("menu"));
    gui::SetFocus(Frame.Handle());
    EXPECT_THAT(Frame.Command(CmEverywhere), ElementsAre("frame"));

    TFrame stranger;
    CreateWindowObject(&stranger, true);
    gui::SetFocus(stranger.Handle());
    EXPECT_THAT(Frame.Command(CmMenuOnly), ElementsAre("menu"));
}

TEST_F(WindowObjects, ANotificationReachesTheParentOnlyWhenTheControlPassesItOn)
{
    auto& handled = Make<TProbe>(&Frame, IdHandled);
    auto& unhandled = Make<TProbe>(&Frame, IdUnhandled);
    CreateWindowObject(&Frame, false);
    EXPECT_THAT(Frame.ClickOn(handled), ElementsAre("control"));

    handled.Reaction = unhandled.Reaction = [&](TMessage& message) { handled.DefNotificationProc(message); };
    EXPECT_THAT(Frame.ClickOn(handled), ElementsAre("control", "parent", "click"));
    EXPECT_THAT(Frame.ClickOn(unhandled), ElementsAre("control"));

    handled.Reaction = [&](TMessage& message) {
        handled.DefaultMessage(message);
        handled.DefaultMessage(message);
    };
    EXPECT_THAT(Frame.ClickOn(handled), ElementsAre("control", "click", "parent"));
}

TEST_F(WindowObjects, APlainButtonActsOnceBeforeTheParentHearsOfIt)
{
    auto& button = Make<TBitBtn>(&Frame);
    button.SetWindowId(IdPlain);
    button.SetParent(&Frame);
    button.OnClick = [] { events.push_back("click"); };
    CreateWindowObject(&Frame, false);
    EXPECT_THAT(Frame.ClickOn(button), ElementsAre("click", "parent"));

    EXPECT_THAT(Frame.Command(IdPlain), IsEmpty());
    Frame.SetButtonCommandFlag();
    EXPECT_THAT(Frame.Command(IdPlain), ElementsAre("click", "parent"));
    EXPECT_THAT(Frame.Command(IdPlain, 1), IsEmpty()) << "an accelerator";
}

TEST_F(WindowObjects, TheRingGoesRoundAndSurvivesLosingMembers)
{
    TControl *a = &Make<TProbe>(&Frame, 1), *b = &Make<TProbe>(&Frame, 2), *c = &Make<TProbe>(&Frame, 3);
    EXPECT_THAT((std::vector{Frame.ChildAt(0), Frame.ChildAt(1), Frame.ChildAt(4)}), ElementsAre(c, a, a));
    EXPECT_EQ(NextSiblingOf(c), a);
    EXPECT_EQ(AsWindowObject(a)->PrevSibling(), c);

    ReplaceControl(&Frame, a, a);
    EXPECT_EQ(Frame.IndexOfChild(a), 3);
    EXPECT_EQ(a->TabOrder(), 0);

    std::vector<int> visited;
    Frame.ForEachChildWindow([&](TControl& child) {
        visited.push_back(child.WindowId());
        if (&child == b) {
            b->Free();
            c->Free();
        }
    });
    EXPECT_THAT(visited, ElementsAre(2, 1));
    EXPECT_EQ(Frame.ChildById(2), nullptr);
    EXPECT_EQ(Frame.ChildAt(1), a);
}

TEST_F(WindowObjects, FieldsFollowEachOtherAndNeverLeaveTheRecord)
{
    Make<TProbe>(&Frame, 1, 2);
    Make<TPane>(&Frame);
    Make<TProbe>(&Frame, 2, 30);
    Make<TProbe>(&Frame, 3, 2);
    std::byte record[10]{};
    Frame.SetTransferRecord(record);
    CreateWindowObject(&Frame, false);
    EXPECT_THAT(TakeEvents(), ElementsAre("1 has 10", "2 has 8", "3 has 0"));
}

TEST_F(WindowObjects, ClosingAsksTheChildrenAndThenFreesTheWindow)
{
    auto& window = Make<TWindow>(&Frame);
    auto& child = Make<TProbe>(&window, 1);
    EXPECT_FALSE(window.HandleAllocated()) << "visible, but not built yet";
    CreateWindowObject(&window, false);
    const HWND handle = window.Handle();
    EXPECT_TRUE(child.Showing());
    EXPECT_EQ(GetParent(handle), Frame.Handle());

    for (const bool closable : {false, true}) {
        child.Closable = closable;
        CloseWindowObject(&window);
        Application().ProcessMessages();
        EXPECT_EQ(IsWindow(handle), !closable);
    }
    EXPECT_EQ(Frame.ChildAt(1), nullptr);
}

TEST_F(WindowObjects, AWindowTakesThePlaceOfAnItem)
{
    auto& label = Make<TStaticText>(&Frame);
    label.SetParent(&Frame);
    auto& placeholder = Make<TProbe>(&Frame, 7);
    Make<TProbe>(&Frame, 8);
    label.SetFocusControl(&placeholder);
    placeholder.SetBounds(5, 6, 70, 80);
    placeholder.SetText("Preview");
    placeholder.SetEnabled(false);

    auto& window = Make<TWindow>(CreateForItem, &Frame, 7);
    CreateWindowObject(&Frame, false);
    EXPECT_EQ(Frame.Controls().size(), 3u);
    EXPECT_EQ(GetDlgItem(Frame.Handle(), 7), window.Handle());
    EXPECT_EQ(window.BoundsRect(), (TRect{5, 6, 75, 86}));
    EXPECT_EQ(window.Text(), "Preview");
    EXPECT_EQ(window.TabOrder(), 1);
    EXPECT_FALSE(window.Enabled());
    EXPECT_EQ(label.FocusControl(), &window);

    EXPECT_THAT([&] { CreateWindowObject(&Make<TWindow>(CreateForItem, &Frame, 9), false); },
                ThrowsMessage<ECreationError>("TWindow doesn't has child with ID = 9"));
}

TEST_F(WindowObjects, RefusesParentsThatCannotHoldIt)
{
    TForm plain;
    EXPECT_THAT([&] { TProbe(&plain, 4); },
                ThrowsMessage<EOWLError>("AParent for TProbe [ID: 4] is not an OWL-like window [TForm]"));
    EXPECT_THAT(plain.Components(), IsEmpty());
    EXPECT_THAT([&] { Frame.SetStyle(WS_CHILD); }, ThrowsMessage<EOWLError>("Invalid owner at TFrame [ID: 0]"));

    Frame.SetStyle(WS_POPUP | WS_CHILD);
    EXPECT_EQ(Frame.GetStyle(), WS_POPUP);
}

TEST_F(WindowObjects, StyleBitsComeBackFromTheProperties)
{
    const std::pair<TControl*, std::uint32_t> cases[] = {
        {&Make<TEdit>(&Frame), ES_AUTOVSCROLL | ES_READONLY | ES_PASSWORD | ES_LOWERCASE | ES_NOHIDESEL},
        {&Make<TMemo>(&Frame), ES_AUTOVSCROLL | ES_AUTOHSCROLL | ES_WANTRETURN | WS_VSCROLL},
        {&Make<TListBox>(&Frame), LBS_SORT | LBS_MULTIPLESEL | LBS_USETABSTOPS | LBS_OWNERDRAWVARIABLE},
        {&Make<TComboBox>(&Frame), CBS_DROPDOWNLIST | CBS_UPPERCASE | WS_TABSTOP},
        {&Make<TBitBtn>(&Frame), BS_DEFPUSHBUTTON | WS_DISABLED},
        {&Make<TStaticText>(&Frame), SS_RIGHT | SS_NOPREFIX},
        {&Make<TWindowsObject>(&Frame), WS_MINIMIZEBOX | WS_SYSMENU},
    };
    for (const auto& [control, bits] : cases) {
        ApplyWindowStyle(*control, WS_CHILD | WS_VISIBLE | bits);
        EXPECT_EQ(ComputeWindowStyle(*control), WS_CHILD | WS_VISIBLE | bits) << ComponentClassName(*control);
        ApplyWindowStyle(*control, 0);
        EXPECT_EQ(control->Parent(), nullptr);
    }
}

TEST_F(WindowObjects, TheKeptStyleFollowsVisibleAndEnabled)
{
    auto& pane = Make<TPane>(&Frame);
    pane.Hide();
    pane.SetEnabled(false);
    EXPECT_EQ(pane.GetStyle(), WS_CHILD | WS_DISABLED);
}

TEST_F(WindowObjects, TheScrollerStaysInRangeAndTellsTheSiblings)
{
    auto& pane = Make<TPane>(&Frame);
    pane.SetBounds(0, 0, 101, 61);
    pane.SetScroller(std::make_unique<TScroller>(pane, 10, 10, 50, 20));
    CreateWindowObject(&Frame, true);
    TScroller& scroller = *pane.Scroller();
    EXPECT_EQ(scroller.Page, (TPoint{9, 5}));

    scroller.ScrollTo(1000, 1000);
    EXPECT_EQ(scroller.Position(), (TPoint{50, 20}));
    EXPECT_EQ(pane.HorzScrollBar().Position(), 500);
    SendMessage(pane.Handle(), WM_VSCROLL, SB_PAGEUP);
    SendMessage(pane.Handle(), WM_HSCROLL, SB_LINEUP);
    EXPECT_EQ(scroller.Position(), (TPoint{49, 15}));
    EXPECT_THAT(TakeEvents(), ElementsAre("257", "1", "256"));

    scroller.TrackMode = false;
    scroller.HScroll(SB_THUMBTRACK, 125);
    EXPECT_EQ(scroller.Position().X, 49);
    scroller.HScroll(SB_THUMBPOSITION, 125);
    EXPECT_EQ(scroller.Position().X, 12);

    scroller.SetRange(0, 4);
    EXPECT_EQ(scroller.Position(), (TPoint{0, 4}));
    EXPECT_EQ(pane.HorzScrollBar().Range(), 0);
}

} // namespace
} // namespace qor::window
