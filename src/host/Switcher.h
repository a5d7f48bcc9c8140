#pragma once

#include "host/Package.h"
#include "platform/gui/Form.h"
#include "platform/gui/MessageQueue.h"

namespace qor::host {

/// The strip of the running programs' icons. While Shift is held, Esc moves the selection; releasing Shift ends the
/// modal run with IDOK, and losing the keyboard with IDCANCEL.
class TQorPackSwitch : public gui::TForm
{
public:
    TQorPackSwitch(gui::TComponent* owner, TProgramId startProgID, const TQorPackage& package);

    TProgramId Selected() const { return m_icons.empty() ? 0 : m_icons[m_selected].Program; }
    void Dispatch(gui::TMessage& message) override;

protected:
    void CreateParams(gui::TCreateParams& params) override;
    void Paint(gui::HDC dc) override;
    void KeyDown(int& key, gui::TShiftState shift) override;
    void KeyUp(int& key, gui::TShiftState shift) override;

private:
    struct TIcon
    {
        TProgramId Program = 0;
        std::string Name;
        gui::TOwned<gui::HBITMAP> Image;
    };
    using TQorIconColl = std::vector<TIcon>;

    void SelectNext();
    void Finish(int result);
    void WatchShift();

    TQorIconColl m_icons;
    std::size_t m_selected = 0;
    gui::TTimer m_shiftWatch{[this] { WatchShift(); }};
};

} // namespace qor::host
