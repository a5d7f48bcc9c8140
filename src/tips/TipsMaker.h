#pragma once

#include "platform/gui/ListControls.h"
#include "platform/gui/Menus.h"
#include "tips/MainTipsDlg.h"

namespace qor::tips {

/// The editor of tips databases.
class TTipsMaker : public TMainTipsDlg
{
public:
    explicit TTipsMaker(gui::HWND owner);

    bool CloseQuery() override { return ConfirmSave(); }

private:
    using TEffect = std::optional<bool> gui::TCharFormat::*;

    void BuildFormatBar();
    void BuildFileBar();
    /// At `place`, which moves on. The picture is named like the hint.
    gui::TSpeedButton& AddTool(TPoint& place, std::string_view hint, gui::TNotifyEvent action);
    void AddShortCut(int key, gui::TShiftState modifiers, gui::TNotifyEvent action);

    void ShowDatabase(TTipsDB database);
    void OpenDatabase();
    bool SaveDatabase(std::string fileName);
    bool ConfirmSave();
    void UpdateCaption();

    void ShowCurrentTip();
    void StoreCurrentTip();
    void GoToTip(int index);
    void GoToTypedTip();
    void DeleteTip();

    void ApplyFormat(const gui::TCharFormat& format);
    void ToggleEffect(TEffect effect);
    void ToggleScript(gui::TScript script);
    void UpdateFormatControls();

    gui::TActionList m_actions{this};
    gui::TComboBox& m_didYouKnow;
    gui::TComboBox& m_fontName;
    gui::TEdit& m_fontSize;
    gui::TEdit& m_tipNumber;
    /// Each button with the test of whether it is down for a selection.
    std::vector<std::pair<gui::TSpeedButton*, std::function<bool(const gui::TCharFormat&)>>> m_formatButtons;
    bool m_updating = false;
};

} // namespace qor::tips
