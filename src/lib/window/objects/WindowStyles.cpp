#include "lib/window/objects/WindowStyles.h"

#include "lib/core/ClassName.h"
#include "lib/window/Errors.h"
#include "lib/window/objects/WindowsObject.h"
#include "platform/gui/Buttons.h"
#include "platform/gui/ListControls.h"
#include "platform/gui/ScrollBar.h"

namespace qor::window {

using namespace gui;

namespace {

using TStyle = std::uint32_t;

constexpr TStyle ComboKindMask = 0x3;
constexpr TStyle StaticKindMask = 0xF;
constexpr int DefaultTabWidth = 10;

constexpr TStyle BitIf(bool condition, TStyle bit)
{
    return condition ? bit : 0;
}

TCharCase CharCaseOf(TStyle style, TStyle upper, TStyle lower)
{
    return style & upper ? TCharCase::Upper : style & lower ? TCharCase::Lower : TCharCase::Normal;
}

TStyle CharCaseBits(TCharCase charCase, TStyle upper, TStyle lower)
{
    return BitIf(charCase == TCharCase::Upper, upper) | BitIf(charCase == TCharCase::Lower, lower);
}

// List boxes and combo boxes use the same two bits.
void ApplyOwnerDraw(TListControl& list, TStyle style)
{
    if (style & LBS_OWNERDRAWFIXED)
        list.SetOwnerDraw(TOwnerDraw::Fixed);
    else if (style & LBS_OWNERDRAWVARIABLE)
        list.SetOwnerDraw(TOwnerDraw::Variable);
}

TStyle OwnerDrawBits(const TListControl& list)
{
    return BitIf(list.OwnerDraw() == TOwnerDraw::Fixed, LBS_OWNERDRAWFIXED) |
           BitIf(list.OwnerDraw() == TOwnerDraw::Variable, LBS_OWNERDRAWVARIABLE);
}

void ApplyEditing(TCustomEdit& edit, TStyle style)
{
    edit.SetReadOnly(style & ES_READONLY);
    edit.OEMConvert = style & ES_OEMCONVERT;
    edit.HideSelection = !(style & ES_NOHIDESEL);
}

TStyle EditingBits(const TCustomEdit& edit)
{
    return ES_AUTOVSCROLL | BitIf(edit.ReadOnly(), ES_READONLY) | BitIf(edit.OEMConvert, ES_OEMCONVERT) |
           BitIf(!edit.HideSelection, ES_NOHIDESEL);
}

void Apply(TWindowsObject& form, TStyle style)
{
    if (style & WS_MINIMIZE)
        form.SetWindowState(TWindowState::Minimized);
    else if (style & WS_MAXIMIZE)
        form.SetWindowState(TWindowState::Maximized);

    if (style & WS_CHILD)
        form.SetBorderStyle(TBorderStyle::None);
    else if (style & WS_BORDER)
        form.SetBorderStyle(style & WS_THICKFRAME ? TBorderStyle::Sizeable : TBorderStyle::Single);

    form.SetBorderIcons({.SystemMenu = form.BorderIcons().SystemMenu || (style & WS_SYSMENU),
                         .Minimize = (style & WS_MINIMIZEBOX) != 0,
                         .Maximize = (style & WS_MAXIMIZEBOX) != 0});
}

TStyle Bits(const TWindowsObject& form)
{
    const TBorderIcons icons = form.BorderIcons();
    return BitIf(form.WindowState() == TWindowState::Minimized, WS_MINIMIZE) |
           BitIf(form.WindowState() == TWindowState::Maximized, WS_MAXIMIZE) |
           BitIf(form.BorderStyle() == TBorderStyle::Single, WS_BORDER) |
           BitIf(form.BorderStyle() == TBorderStyle::Sizeable, WS_THICKFRAME) | BitIf(icons.Maximize, WS_MAXIMIZEBOX) |
           BitIf(icons.Minimize, WS_MINIMIZEBOX) | BitIf(icons.SystemMenu, WS_SYSMENU);
}

void Apply(TListBox& list, TStyle style)
{
    list.SetSorted(style & LBS_SORT);
    list.SetMultiSelect(style & LBS_MULTIPLESEL);
    list.SetExtendedSelect(style & LBS_EXTENDEDSEL);
    list.IntegralHeight = !(style & LBS_NOINTEGRALHEIGHT);
    if (style & LBS_USETABSTOPS)
        list.TabWidth = DefaultTabWidth;
    ApplyOwnerDraw(list, style);
}

TStyle Bits(const TListBox& list)
{
    return BitIf(list.Sorted(), LBS_SORT) | BitIf(list.MultiSelect(), LBS_MULTIPLESEL) |
           BitIf(list.ExtendedSelect(), LBS_EXTENDEDSEL) | BitIf(!list.IntegralHeight, LBS_NOINTEGRALHEIGHT) |
           BitIf(list.TabWidth != 0, LBS_USETABSTOPS) | BitIf(list.Columns() != 0, LBS_MULTICOLUMN) |
           OwnerDrawBits(list);
}

void Apply(TComboBox& combo, TStyle style)
{
    combo.SetSorted(style & CBS_SORT);
    switch (style & ComboKindMask) {
    case CBS_SIMPLE:
        combo.SetComboStyle(TComboStyle::Simple);
        break;
    case CBS_DROPDOWN:
        combo.SetComboStyle(TComboStyle::DropDown);
        break;
    case CBS_DROPDOWNLIST:
        combo.SetComboStyle(TComboStyle::DropDownList);
        break;
    }
    ApplyOwnerDraw(combo, style);
    combo.SetCharCase(CharCaseOf(style, CBS_UPPERCASE, CBS_LOWERCASE));
}

TStyle Bits(const TComboBox& combo)
{
    TStyle kind = combo.ComboStyle() == TComboStyle::Simple ? CBS_SIMPLE : CBS_DROPDOWN;
    if (combo.ComboStyle() == TComboStyle::DropDownList)
        kind = CBS_DROPDOWNLIST;
    return kind | BitIf(combo.Sorted(), CBS_SORT) | OwnerDrawBits(combo) |
           CharCaseBits(combo.CharCase(), CBS_UPPERCASE, CBS_LOWERCASE);
}

void Apply(TEdit& edit, TStyle style)
{
    ApplyEditing(edit, style);
    edit.SetPasswordChar(style & ES_PASSWORD ? '*' : '\0');
    edit.SetCharCase(CharCaseOf(style, ES_UPPERCASE, ES_LOWERCASE));
}

TStyle Bits(const TEdit& edit)
{
    return EditingBits(edit) | BitIf(edit.PasswordChar() != '\0', ES_PASSWORD) |
           CharCaseBits(edit.CharCase(), ES_UPPERCASE, ES_LOWERCASE);
}

void Apply(TMemo& memo, TStyle style)
{
    ApplyEditing(memo, style);
    memo.WantReturns = style & ES_WANTRETURN;
    memo.SetWordWrap(!(style & ES_AUTOHSCROLL));
    if (style & WS_VSCROLL)
        memo.SetScrollBars(style & WS_HSCROLL ? TScrollStyle::Both : TScrollStyle::Vertical);
    else if (style & WS_HSCROLL)
        memo.SetScrollBars(TScrollStyle::Horizontal);
}

TStyle Bits(const TMemo& memo)
{
    const TScrollStyle bars = memo.ScrollBars();
    return EditingBits(memo) | BitIf(memo.WantReturns, ES_WANTRETURN) | BitIf(!memo.WordWrap(), ES_AUTOHSCROLL) |
           BitIf(bars == TScrollStyle::Both || bars == TScrollStyle::Horizontal, WS_HSCROLL) |
           BitIf(bars == TScrollStyle::Both || bars == TScrollStyle::Vertical, WS_VSCROLL);
}

void Apply(TBitBtn& button, TStyle style)
{
    button.SetDefault(style & BS_DEFPUSHBUTTON);
}

TStyle Bits(const TBitBtn& button)
{
    return BitIf(button.Default(), BS_DEFPUSHBUTTON);
}

void Apply(TScrollBar& bar, TStyle style)
{
    bar.SetKind(style & SBS_VERT ? TScrollBarKind::Vertical : TScrollBarKind::Horizontal);
}

TStyle Bits(const TScrollBar& bar)
{
    return BitIf(bar.Kind() == TScrollBarKind::Vertical, SBS_VERT);
}

void Apply(TStaticText& label, TStyle style)
{
    label.SetShowAccelChar(!(style & SS_NOPREFIX));
    switch (style & StaticKindMask) {
    case SS_LEFT:
        return label.SetAlignment(TAlignment::Left);
    case SS_CENTER:
        return label.SetAlignment(TAlignment::Center);
    case SS_RIGHT:
        return label.SetAlignment(TAlignment::Right);
    case SS_BLACKRECT:
        return label.SetColor(RGB(0, 0, 0));
    case SS_GRAYRECT:
        return label.SetColor(RGB(128, 128, 128));
    case SS_WHITERECT:
        return label.SetColor(RGB(255, 255, 255));
    }
}

TStyle Bits(const TStaticText& label)
{
    return BitIf(label.Alignment() == TAlignment::Right, SS_RIGHT) |
           BitIf(label.Alignment() == TAlignment::Center, SS_CENTER) | BitIf(!label.ShowAccelChar(), SS_NOPREFIX);
}

/// The classes that have style bits of their own. None derives from another.
template <class... Classes>
struct TClassList
{
    static void ApplyBits(TControl& control, TStyle style)
    {
        const auto apply = [style](auto* typed) {
            if (typed)
                Apply(*typed, style);
        };
        (apply(dynamic_cast<Classes*>(&control)), ...);
    }

    static TStyle ComputeBits(const TControl& control)
    {
        const auto bits = [](const auto* typed) { return typed ? Bits(*typed) : 0; };
        return (bits(dynamic_cast<const Classes*>(&control)) | ...);
    }
};

using TStyledClasses = TClassList<TWindowsObject, TListBox, TComboBox, TEdit, TMemo, TBitBtn, TScrollBar, TStaticText>;

} // namespace

void ApplyWindowStyle(TControl& control, std::uint32_t style)
{
    // Hiding comes first and showing last, so that a window never appears half way through the change.
    if (!(style & WS_VISIBLE))
        control.Hide();
    control.SetEnabled(!(style & WS_DISABLED));
    control.TabStop = style & WS_TABSTOP;
    if (style & WS_CHILD)
        EnsureParent(control);
    else
        control.SetParent(nullptr);

    TStyledClasses::ApplyBits(control, style);
    if (style & WS_VISIBLE)
        control.Show();
}

std::uint32_t ComputeWindowStyle(const TControl& control)
{
    return BitIf(control.Visible(), WS_VISIBLE) | BitIf(!control.Enabled(), WS_DISABLED) |
           BitIf(control.TabStop, WS_TABSTOP) | BitIf(control.Parent(), WS_CHILD) |
           TStyledClasses::ComputeBits(control);
}

void EnsureParent(TControl& control)
{
    if (control.Parent())
        return;
    TControl* owner = ParentOrOwnerWindow(&control);
    if (!owner)
        throw EOWLError("Invalid owner at " + ComponentClassName(control) +
                        " [ID: " + std::to_string(WindowObjectId(&control)) + "]");
    control.SetParent(owner);
}

std::string ComponentClassName(const TComponent& component)
{
    return core::ClassNameOf(typeid(component));
}

} // namespace qor::window
