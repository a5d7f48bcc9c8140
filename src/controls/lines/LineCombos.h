#pragma once

#include "controls/AcceleratorPause.h"
#include "controls/lines/StatusLine.h"
#include "lib/window/controls/ListControls.h"

namespace qor::controls {

class TSLComboControl;

/// The box inside a combo control. Tab, Enter, Esc, a pick and the loss of the focus commit its text.
class TSLComboBox : public window::TOWLComboBox
{
public:
    explicit TSLComboBox(TSLComboControl& control);

    const window::THandlerTable& Handlers() const override;

    /// Shows a text that counts as committed.
    void SetText(std::string_view text);
    /// Offers a changed text to the control, and puts the last one back when that refuses it.
    void Commit();
    void ReturnFocus();

    std::string LastText;
    gui::TForm* FocusForm = nullptr; ///< takes the focus back; null stands for the main window

protected:
    void KeyDown(int& key, gui::TShiftState shift) override;

private:
    void OnCommand(gui::TMessage& message);

    TSLComboControl& m_control;
    std::optional<TAcceleratorPause> m_acceleratorPause;
};

struct TComboShape
{
    int TextLimit = 8;
    int Width = 100; ///< of the text; the button is added
    int Rows = 10;   ///< of the open list, at most
    int Id = 100;
    bool Editable = true;
};

class TSLComboControl : public TSLControl
{
public:
    TSLComboControl(gui::TComponent* owner, TStatusLine* line);

    /// False refuses the text.
    virtual bool ApplyText(const std::string& /*text*/) { return true; }
    /// Runs when the user has picked an entry, before it is committed.
    virtual void ListChanged() {}

    int NeededWidth() const override;
    int NeededHeight() const override;
    void WMSize(gui::TMessage& message) override;

    TSLComboBox& Combo;

protected:
    /// For the constructor of a subclass that wants another box.
    void CreateCombo(const TComboShape& shape);
};

/// With a hint from the string table.
class TSLComboHelpControl : public TSLComboControl
{
public:
    TSLComboHelpControl(gui::TComponent* owner, TStatusLine* line, int hintId);
};

/// A choice among texts, which posts its command.
class TStrListComboControl : public TSLComboHelpControl
{
public:
    TStrListComboControl(gui::TComponent* owner, TStatusLine* line, int hintId, int commandId = 0, int visibleChars = 8,
                         std::vector<std::string> texts = {}, bool editable = false);

    const std::vector<std::string>& Strings() const { return m_strings; }
    void SetList(std::vector<std::string> texts);
    int GetItemIndex() const { return Combo.ItemIndex(); }
    void SetItemIndex(int index);

    bool AnswersTo(int commandId) const override { return commandId == CommandId; }
    bool ApplyText(const std::string& text) override;

    int CommandId = 0;

private:
    void FillList();

    std::vector<std::string> m_strings;
};

} // namespace qor::controls
