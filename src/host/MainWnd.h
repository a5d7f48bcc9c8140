#pragma once

#include "host/BridgeonBase.h"
#include "host/OptionsForm.h"
#include "platform/gui/TrayIcon.h"

namespace qor::host {

/// The host's main form. Shown, it is the options dialog; hidden, it serves the tray icon and watches the programs.
class TBridgeonMainWnd : public TOptionsForm
{
public:
    TBridgeonMainWnd(TBridgeonBase& base, TBridgeonProperties& properties);

    void Dispatch(gui::TMessage& message) override;
    bool CloseQuery() override { return !m_base.AnyAlive(); }

    /// Runs once the caller, who is among those to be closed, has had its answer.
    void PostCloseAll(TQorPackage& package);
    void ShowSwitcher(const TQorPackage& package, TProgramId startProgID);
    /// Ends the host as soon as it has neither clients nor a Close All to finish.
    void EndWhenUnused();

private:
    void WMTrayNotify(unsigned mouseMessage);
    void WMTimer();
    void WMCloseAll(TQorPackage& package);
    void ShowTrayMenu();
    std::unique_ptr<gui::TMenuItem> BuildTrayMenu();
    void OfferReload(const TQorProgram& program);

    TBridgeonBase& m_base;
    const TBridgeonProperties& m_properties;
    gui::TTrayIcon m_trayIcon;
    bool m_inTrayMenu = false;
    bool m_inSwitcher = false;
    bool m_inTimer = false;
    bool m_inCloseAll = false;
    bool m_endWhenUnused = false;
};

} // namespace qor::host
