#pragma once

// The standard controls as window objects. Make them with `gui::Make`; the parent then owns them.
//
//   TOWLEdit(parent, id, text, x, y, width, height, ...)   at that place
//   TOWLEdit(CreateForItem, parent, id, ...)               in place of the parent's control with that id
//   TOWLEdit(parent, reader, item)                         for an item of a template; see `Bind`
//   TOWLEdit(CreateDetached, owner, id)                    for an item of a common dialog that does not run yet

#include "lib/window/dialogs/DialogOf.h"
#include "lib/window/objects/ControlObject.h"
#include "lib/window/objects/Placeholders.h"
#include "platform/gui/Window.h"
#include "platform/system/CodePages.h"

namespace qor::window {

inline constexpr struct TCreateDetached
{
} CreateDetached;

/// What the standard controls share: the ways in which they come to be.
template <std::derived_from<gui::TControl> Base>
class TDialogControl : public TControlObject<Base>
{
public:
    void InitWindow() override
    {
        CheckBorClass();
        TControlObject<Base>::InitWindow();
    }

    /// At most `maxLength` characters of the text.
    std::string GetText(std::size_t maxLength) const { return this->Text().substr(0, maxLength); }

protected:
    explicit TDialogControl(gui::TComponent* owner) : TControlObject<Base>(owner) {}

    TDialogControl(TCreateDetached, gui::TComponent* owner, int id) : TControlObject<Base>(owner)
    {
        this->SetWindowId(id);
        this->Hide();
        this->SetFlagBits(WindowFlag::CreateWithParent);
    }

    /// Makes this a visible child with those style bits. Throws EOWLError unless the parent is a window object.
    void Place(gui::TControl* parent, int id, const TRect& bounds, std::uint32_t style)
    {
        this->CreateWithGeometry(parent, id, bounds);
        this->SetStyle(gui::WS_CHILD | gui::WS_VISIBLE | style);
        this->SetBoundsRect(bounds); // a combo box has only now learnt whether it keeps its height
    }

    /// `copy` runs when the placeholder is a `Same`.
    template <class Same>
    void TakeOver(gui::TControl* parent, int id, const std::function<void(const Same&)>& copy)
    {
        this->TakeOverItem(parent, id, [&](gui::TControl& placeholder) {
            if (const auto* same = dynamic_cast<const Same*>(&placeholder))
                copy(*same);
        });
    }

    void LoadFromItem(const TDialogItem& item, const TDialogResourceReader& reader)
    {
        const std::string className = item.WindowClassText();
        this->SetWindowId(item.Id);
        this->SetFlagBits(WindowFlag::CreateWithParent);
        SetItemStyle(item.Style, className);
        SetItemBounds(*this, item, reader);
        SetItemText(item.Style, className, item.TitleText());
    }

    virtual void SetItemStyle(std::uint32_t style, std::string_view /*className*/) { this->SetStyle(style); }
    virtual void SetItemText(std::uint32_t /*style*/, std::string_view /*className*/, std::string_view title)
    {
        this->SetText(title);
    }

    /// The second class name under which templates know this kind of control; empty when there is none.
    virtual std::string_view BorClassName() const { return {}; }
    bool IsBorClass(std::string_view className) const
    {
        return !className.empty() && system::SameText(className, BorClassName());
    }

    /// Tells the parent of a click, as the mouse would.
    void ReportClickToParent()
    {
        if (gui::TControl* parent = this->ParentWindow())
            parent->Perform(gui::WM_COMMAND, gui::MAKEWPARAM(this->GetId(), gui::BN_CLICKED),
                            gui::ToParam(this->Handle()));
    }

private:
    void CheckBorClass() { this->SetFlagBits(WindowFlag::BorClass, IsBorClass(gui::GetClassName(this->Handle()))); }
};

bool IsCommonDialog(const gui::TComponent* component);

/// The item of a dialog with that id, which from now on takes part in the dialog's transfer and closing, behind those
/// bound before, and hears its own notifications. Throws when the item is missing or of another class.
/// For a common dialog it is a new detached control; for any other parent, null.
template <class Control>
Control* Bind(gui::TComponent* parent, int id)
{
    Control* control = nullptr;
    if (auto* window = dynamic_cast<gui::TControl*>(parent)) {
        control = &dynamic_cast<Control&>(FindDialogItemControl(window, id));
        ReplaceControl(window, control, control);
    } else if constexpr (std::constructible_from<Control, TCreateDetached, gui::TComponent*, int>) {
        if (IsCommonDialog(parent))
            control = &gui::Make<Control>(CreateDetached, parent, id);
    }
    if (control)
        control->SetFlagBits(WindowFlag::WindowObject);
    return control;
}

} // namespace qor::window
