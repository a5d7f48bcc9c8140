#include "platform/gui/Application.h"
#include "platform/gui/Buttons.h"
#include "platform/gui/Clipboard.h"
#include "platform/gui/Form.h"
#include "platform/gui/ListControls.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Panels.h"
#include "platform/gui/RichEdit.h"
#include "platform/gui/Window.h"

#include <gmock/gmock.h>

#include <thread>

namespace qor::gui {
namespace {

using testing::ElementsAre;

class TRecordingForm : public TForm
{
public:
    using TForm::TForm;

    void Dispatch(TMessage& message) override
    {
        if (message.Msg == WM_DESTROY && OnDestroy)
            OnDestroy();
        if (message.Msg >= WM_USER && message.Msg < CM_DIALOGKEY)
            message.Result = ++Heard;
        else
            TForm::Dispatch(message);
    }

    int Heard = 0;
    TNotifyEvent OnDestroy;
};

template <typename T>
T& Add(TControl& parent)
{
    T& control = Make<T>(&parent);
    control.SetParent(&parent);
    return control;
}

TEST(MessageQueue, PeeksByRangeAndWindowWithoutLosingOrder)
{
    TRecordingForm first, second;
    PostMessage(first.Handle(), WM_USER);
    PostMessage(second.Handle(), WM_USER + 1);
    PostMessage(Add<TPanel>(first).Handle(), WM_USER + 2);

    MSG message;
    ASSERT_TRUE(PeekMessage(message, first.Handle(), WM_USER + 1, WM_USER + 2, PM_NOREMOVE));
    EXPECT_EQ(message.Msg, WM_USER + 2);
    std::vector<unsigned> order;
    while (PeekMessage(message, {}, WM_USER, WM_USER + 2))
        order.push_back(message.Msg - WM_USER);
    EXPECT_THAT(order, ElementsAre(0, 1, 2));
    EXPECT_EQ(first.Heard, 0);
}

TEST(MessageQueue, ForgetsMessagesAndTimersOfADeadWindow)
{
    HWND window;
    {
        TForm form;
        window = form.Handle();
        PostMessage(window, WM_USER);
        SetTimer(window, 1, 10);
    }
    bool later = false;
    TTimer timer([&] { later = true; });
    timer.Start(40);
    for (MSG message; !later && GetMessage(message); DispatchMessage(message))
        EXPECT_NE(message.Window, window);
    EXPECT_FALSE(PostMessage(window, WM_USER));
}

TEST(MessageQueue, AnswersAnotherThreadOnTheInterfaceThread)
{
    TRecordingForm form;
    LRESULT answer = 0;
    std::jthread worker([&answer, window = form.Handle()] {
        answer = SendMessage(window, WM_USER);
        PostQuitMessage(0);
    });
    Application().Run();
    worker.join();
    EXPECT_EQ(answer, 1);
}

TEST(Application, IdlesBackToBackWhileThereIsWorkAndThenOnRequest)
{
    int calls = 0;
    Application().OnIdle = [&] {
        if (++calls == 5)
            Application().RequestIdleAfter(20);
        if (calls == 6)
            Application().Terminate();
        return calls < 5;
    };
    Application().Run();
    Application().OnIdle = nullptr;
    EXPECT_EQ(calls, 6);
}

TEST(Component, OwnerFreesWhatWasMadeAndOnlyForgetsTheRest)
{
    bool destroyed = false;
    auto owner = std::make_unique<TForm>();
    TEdit local(owner.get());
    local.SetParent(owner.get());
    auto& made = Make<TRecordingForm>(owner.get());
    made.OnDestroy = [&] { destroyed = true; };
    const HWND window = made.Handle();
    local.Handle();

    owner.reset();
    EXPECT_TRUE(destroyed);
    EXPECT_FALSE(IsWindow(window));
    EXPECT_FALSE(local.Owner() || local.Parent() || local.HandleAllocated());
}

TEST(Form, ModalRunFreesTheOtherWindowsAfterAnException)
{
    TForm owner, dialog;
    owner.Show();
    dialog.OnCloseQuery = [&]() -> bool {
        EXPECT_FALSE(IsWindowEnabled(owner.Handle()));
        throw std::runtime_error("refused");
    };
    PostCall([&] { dialog.Close(); });
    EXPECT_THROW(dialog.ShowModal(), std::runtime_error);
    EXPECT_TRUE(IsWindowEnabled(owner.Handle()));
    EXPECT_FALSE(dialog.Visible());
}

TEST(Form, FocusGoesToTheFormWhenTheFocusedControlEnds)
{
    TForm form;
    auto& edit = Add<TEdit>(form);
    form.Show();
    EXPECT_TRUE(edit.Focused());
    edit.Free();
    MSG message;
    PeekMessage(message, {}, WM_USER, WM_USER);
    EXPECT_EQ(form.ActiveControl(), nullptr);
    EXPECT_EQ(GetFocus(), form.Handle());
}

TEST(Control, AlignedAndAnchoredChildrenFollowTheClientArea)
{
    TForm form;
    form.SetClientSize({200, 100});
    auto& rest = Add<TPanel>(form);
    auto& strip = Add<TPanel>(form);
    auto& button = Add<TBitBtn>(form);
    rest.SetAlign(TAlign::Client);
    strip.SetSize({1, 30});
    strip.SetAlign(TAlign::Bottom);
    button.SetBounds(150, 70, 40, 20);
    button.Anchors = {false, false, true, true};

    form.Handle();
    form.SetClientSize({300, 150});
    EXPECT_EQ(strip.BoundsRect(), (TRect{0, 120, 300, 150}));
    EXPECT_EQ(rest.BoundsRect(), (TRect{0, 0, 300, 120}));
    EXPECT_EQ(button.BoundsRect(), (TRect{250, 120, 290, 140}));
}

TEST(Control, InvalidRectanglesMergeIntoOnePaint)
{
    TForm form;
    int paints = 0;
    form.OnPaint = [&](HDC) { ++paints; };
    form.Show();
    form.Update();
    paints = 0;
    for (const TRect rect : {TRect{1, 1, 5, 5}, TRect{20, 10, 30, 15}})
        InvalidateRect(form.Handle(), &rect);
    EXPECT_EQ(GetUpdateRect(form.Handle()), (TRect{1, 1, 30, 15}));
    form.Update();
    form.Update();
    EXPECT_EQ(paints, 1);
}

TEST(ListControls, SelectionFollowsItsItemWithOrWithoutAWindow)
{
    for (const bool withWindow : {false, true}) {
        TForm form;
        auto& combo = Add<TComboBox>(form);
        if (withWindow)
            combo.Handle();
        combo.SetSorted(true);
        combo.SetItemIndex(combo.AddItem("methyl"));
        combo.AddItem("Ethyl");
        combo.AddItem("butyl");
        EXPECT_EQ(combo.ItemIndex(), 2);
        EXPECT_EQ(combo.Text(), "methyl");
        EXPECT_EQ(combo.FindPrefix("ETH", 2), 1);
        combo.DeleteItem(2);
        EXPECT_EQ(combo.ItemIndex(), -1);
        EXPECT_EQ(combo.Text(), "");
    }
}

TEST(Memo, PositionsCountBothBytesOfALineBreak)
{
    TForm form;
    auto& memo = Add<TMemo>(form);
    memo.SetText("ab\r\ncd\r\nef");
    memo.Select(5, 4);
    EXPECT_EQ(memo.SelText(), "d\r\ne");
    EXPECT_EQ(memo.LineFromChar(5), 1);
    EXPECT_EQ(memo.LineIndex(2), 8);
    EXPECT_EQ(memo.LineIndex(3), -1);
    memo.SetSelText("\xB0");
    EXPECT_EQ(memo.Text(), "ab\r\nc\xB0"
                           "f");
}

TEST(RichEdit, KeepsFormatsThroughRtf)
{
    TForm form;
    auto& source = Add<TRichEdit>(form);
    auto& copy = Add<TRichEdit>(form);
    source.LoadRtf(R"({\rtf1{\fonttbl{\f0\fswiss Arial;}}{\*\generator x;}\f0\fs20 H{\sub 2}O\par 25 \'b0C \{\par})");
    EXPECT_FALSE(source.Modified);
    source.Select(0, 2);
    source.ApplyFormat({.Bold = true});
    EXPECT_TRUE(source.Modified);

    copy.LoadRtf(source.SaveRtf());
    EXPECT_EQ(copy.Text(), "H2O\r\n25 \xB0"
                           "C {");
    copy.Select(1, 1);
    EXPECT_EQ(copy.SelectionFormat(), (TCharFormat{"Arial", 10, true, false, false, TScript::Subscript, 0}));
    copy.Select(0, 3);
    EXPECT_EQ(copy.SelectionFormat(), (TCharFormat{"Arial", 10, {}, false, false, {}, 0}));
}

TEST(Clipboard, KeepsPrivateFormatsByteForByte)
{
    const unsigned format = RegisterClipboardFormat("Sample Picture");
    const std::string bytes("\0\xFF\r\n", 4);
    SetClipboardData({{format, bytes}});
    EXPECT_EQ(GetClipboardData(RegisterClipboardFormat("SAMPLE PICTURE")), bytes);
    EXPECT_TRUE(IsClipboardFormatAvailable(format));
    EXPECT_FALSE(IsClipboardFormatAvailable(CF_TEXT));
}

} // namespace
} // namespace qor::gui
