#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"
#include "lib/window/controls/Buttons.h"
#include "lib/window/dialogs/Dialog.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/Bitmaps.h"

#include <algorithm>
#include <array>

namespace qor::window {

using namespace gui;

namespace {

struct TStandardButton
{
    int Id;
    TButtonKind Kind;
    const char* Caption;
};

constexpr std::array<TStandardButton, 8> StandardButtons{{
    {IDOK, TButtonKind::OK, "OK"},
    {IDCANCEL, TButtonKind::Cancel, "Cancel"},
    {IDABORT, TButtonKind::Abort, "&Abort"},
    {IDRETRY, TButtonKind::Retry, "&Retry"},
    {IDIGNORE, TButtonKind::Ignore, "&Ignore"},
    {IDYES, TButtonKind::Yes, "&Yes"},
    {IDNO, TButtonKind::No, "&No"},
    {IDHELP, TButtonKind::Help, "Help"},
}};

constexpr int AlternativeHelpId = 998;
constexpr std::uint32_t BorStyleBits = 0xB000;
constexpr int BorBitmapBase = 1000;
constexpr TSize SmallestBorButton{65, 40};

constexpr WPARAM AcceleratorTimer = 0xACCE;
constexpr unsigned AcceleratorPollInterval = 50;

bool IsMouseButtonDown()
{
    return GetAsyncKeyState(VK_LBUTTON) < 0 || GetAsyncKeyState(VK_RBUTTON) < 0 || GetAsyncKeyState(VK_MBUTTON) < 0;
}

/// Holds `KeyClick` while a key is handled, which may be the end of the button.
class TKeyClickScope
{
public:
    explicit TKeyClickScope(TOWLButton& button) : m_window(button.Handle()) { button.KeyClick = true; }
    TKeyClickScope(const TKeyClickScope&) = delete;
    TKeyClickScope& operator=(const TKeyClickScope&) = delete;

    ~TKeyClickScope()
    {
        if (auto* button = FindControlAs<TOWLButton>(m_window))
            button->KeyClick = false;
    }

private:
    HWND m_window;
};

} // namespace

TOWLButton::TOWLButton(TControl* parent, int id, std::string_view title, int x, int y, int width, int height,
                       bool isDefault)
    : TDialogControl(parent)
{
    Place(parent, id, TRect::At({x, y}, {width, height}),
          WS_GROUP | WS_TABSTOP | (isDefault ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON));
    SetItemText(GetStyle(), "button", title);
}

TOWLButton::TOWLButton(TCreateDetached, TComponent* owner, int id) : TDialogControl(CreateDetached, owner, id) {}

TOWLButton::TOWLButton(TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item)
    : TDialogControl(parent)
{
    LoadFromItem(item, reader);
}

const THandlerTable& TOWLButton::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TDialogControl::Handlers(), {
        {CM_DIALOGKEY, &TOWLButton::OnDialogKey},
        {CM_DIALOGCHAR, &TOWLButton::OnDialogChar},
    }};
    // clang-format on
    return table;
}

void TOWLButton::SetItemStyle(std::uint32_t style, std::string_view className)
{
    SetStyle(IsBorClass(className) ? style & ~BorStyleBits : style);
}

void TOWLButton::SetItemText(std::uint32_t style, std::string_view className, std::string_view title)
{
    SetText(title);
    if (GetId() == AlternativeHelpId)
        SetWindowId(IDHELP);
    if (GetId() == IDHELP)
        TakeHelpContext(title);
    if (const auto standard = std::ranges::find(StandardButtons, GetId(), &TStandardButton::Id);
        standard != StandardButtons.end()) {
        SetKind(standard->Kind);
        SetText(standard->Caption);
    }
    SetDefault((style & BS_TYPEMASK) == BS_DEFPUSHBUTTON);
    Cancel = false;
    if (IsBorClass(className))
        BecomeBitmapButton();
}

void TOWLButton::TakeHelpContext(std::string_view title)
{
    int context = 0;
    if (!core::StrToIntChecked(title, context))
        return;
    if (auto* dialog = dynamic_cast<TDialog*>(ParentWindow())) {
        dialog->DefaultHelpContext = context;
    } else if (ParentWindow()) {
        HelpContext = context;
        ParentWindow()->HelpContext = context;
    }
}

void TOWLButton::BecomeBitmapButton()
{
    AdoptGlyph(LoadButtonGlyph(BorBitmapBase + GetId()));
    const TSize picture = Glyph() ? GetBitmapSize(Glyph()) : TSize{};
    SetSize({std::max({Width(), SmallestBorButton.Width, picture.Width}),
             std::max({Height(), SmallestBorButton.Height, picture.Height})});
}

void TOWLButton::AdoptGlyph(TOwned<HBITMAP> glyph)
{
    SetGlyph(glyph.Get());
    m_ownGlyph = std::move(glyph);
}

void TOWLButton::Click()
{
    if (std::exchange(KeyClick, false))
        ReportClick();
    else if (Kind() != TButtonKind::Help)
        TButtonControl::Click(); // past TBitBtn, which would set the form's modal result
}

void TOWLButton::ReportClick()
{
    if (CanFocus())
        SetFocus();
    ReportClickToParent();
}

void TOWLButton::OnDialogKey(TMessage& message)
{
    const TKeyClickScope scope(*this);
    DefaultMessage(message);
}

void TOWLButton::OnDialogChar(TMessage& message)
{
    const int character = static_cast<int>(message.WParam);
    if (!IsAccel(character, Text()) || !CanFocus()) {
        DefaultMessage(message);
        return;
    }
    message.Result = 1;
    SetFocus();

    // The click comes when the key is let go, as it does with the mouse.
    const int key = core::UpperCaseChar(static_cast<char>(character));
    if (GetKeyState(key) < 0 && !IsMouseButtonDown()) {
        m_heldKey = key;
        ShowPushed(true);
        SetTimer(Handle(), AcceleratorTimer, AcceleratorPollInterval);
    }
}

void TOWLButton::WndProc(TMessage& message)
{
    if (message.Msg == WM_TIMER && message.WParam == AcceleratorTimer)
        PollAccelerator();
    else
        TDialogControl::WndProc(message);
}

void TOWLButton::PollAccelerator()
{
    const bool cancelled = IsMouseButtonDown() || !CanFocus();
    if (!cancelled && GetAsyncKeyState(m_heldKey) < 0)
        return;
    KillTimer(Handle(), AcceleratorTimer);
    ShowPushed(false);
    if (!cancelled) {
        KeyClick = true;
        Click();
    }
}

void TOWLButton::ShowPushed(bool pushed)
{
    Perform(BM_SETSTATE, pushed);
}

TOwned<HBITMAP> LoadButtonGlyph(const system::TResourceId& name)
{
    return TOwned{LoadBitmap(system::ThisModule(), name)};
}

TOWLButton* BindButton(TComponent* parent, int id)
{
    return Bind<TOWLButton>(parent, id);
}

} // namespace qor::window
