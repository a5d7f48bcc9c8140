#pragma once

#include "platform/gui/Form.h"

namespace qor::tips {

inline constexpr TSize ButtonSize{75, 25};

inline void SetUpDialog(gui::TForm& form, std::string_view caption, TSize clientSize, gui::HWND owner)
{
    form.SetText(caption);
    form.SetBorderStyle(gui::TBorderStyle::Dialog);
    form.SetClientSize(clientSize);
    form.SetParentWindowHandle(owner);
    form.Position = gui::TFormPosition::ScreenCenter;
}

/// The parent owns it.
template <typename Control>
Control& AddControl(gui::TControl& parent, TPoint at, TSize size, std::string_view text = {})
{
    auto& control = gui::Make<Control>(&parent);
    control.SetParent(&parent);
    control.SetBoundsRect(TRect::At(at, size));
    control.SetText(text);
    return control;
}

} // namespace qor::tips
