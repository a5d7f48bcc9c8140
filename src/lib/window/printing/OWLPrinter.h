#pragma once

#include "platform/gui/drawing/Printing.h"

#include <memory>

namespace qor::gui {
class TControl;
}

namespace qor::window {

class TPrinterAbortDlg;

enum class TPrinterState
{
    NotSetUp = -2,
    NoHandle = -1,
    Ready = 0
};

/// A printer that starts as the first usable one, and offers the dialogs around printing.
class TOWLPrinter : public gui::TPrinter
{
public:
    TOWLPrinter();

    TPrinterState State() const { return m_state; }
    bool IsReady() const { return m_state == TPrinterState::Ready; }
    void Invalidate() { m_state = TPrinterState::NotSetUp; }

    const std::string& DeviceName();
    const std::string& DriverName();
    const std::string& PortName();
    /// No device name means the default printer.
    void SelectByNames(const gui::TPrinterNames& names);

    /// Dots per inch.
    int GetResolution();
    /// `DMORIENT_PORTRAIT` or `DMORIENT_LANDSCAPE`.
    int GetOrientation() const;

    /// The dialog's Cancel button aborts this printer's job.
    virtual std::unique_ptr<TPrinterAbortDlg> MakeAbortDialog(std::string_view title);
    /// Lets the user choose printer, paper and orientation. No owner means the active window.
    virtual void Setup(gui::TControl* owner);
    /// The same for the settings of the present printer alone.
    virtual void EditDeviceSettings(gui::TControl* owner);

private:
    void EnsureNames();

    TPrinterState m_state = TPrinterState::NotSetUp;
    gui::TPrinterNames m_names;
};

/// Any value but the two orientations changes nothing. Not during a job.
void SetPrinterOrientation(gui::TPrinter& printer, int orientation);
/// A code that the printer does not offer changes nothing. Not during a job.
void SetPaperCode(TOWLPrinter& printer, int code);
/// Ends the use of the device context; the next use makes a new one.
void ResetPrinterHandle(gui::TPrinter& printer);

} // namespace qor::window
