#pragma once

#include "lib/window/controls/ListControls.h"

#include <optional>

namespace qor::controls {

/// An editable combo box whose text is not left selected.
class TPnlComboBox : public window::TOWLComboBox
{
public:
    TPnlComboBox(gui::TControl* page, int id, int textLimit) : TOWLComboBox(window::CreateForItem, page, id, textLimit)
    {}

    /// Selects the first entry that begins with the text, or else shows the text itself.
    virtual void SetText(std::string_view text);
    virtual std::string GetEditText() const { return Text(); }

protected:
    void ShowingChanged() override;
};

/// Checks the typed text on Enter and when the focus leaves. A new value reaches the parent's `SelectionChanged`.
class TPnlExtComboBox : public TPnlComboBox
{
public:
    using TPnlComboBox::TPnlComboBox;

    const window::THandlerTable& Handlers() const override;

    /// The text becomes the one that comes back after a rejected one.
    void SetText(std::string_view text) override;
    virtual std::string GetText() const { return GetEditText(); }
    void AcceptTypedText();
    void TakeOverIfModified();

protected:
    virtual bool AcceptText(std::string_view /*text*/) { return true; }
    /// What is shown for an accepted text.
    virtual std::string FormatText(std::string_view text) const { return std::string(text); }
    virtual void NotifyIfModified();

    void Change() override;

private:
    void WMKillFocus(gui::TMessage& message);

    std::optional<std::string> m_lastGoodText;
    bool m_modified = false;
};

} // namespace qor::controls
