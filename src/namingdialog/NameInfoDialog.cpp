#include "namingdialog/NameInfoDialog.h"

#include "controls/progress/InfoDialog.h"
#include "controls/progress/PercentBar.h"
#include "controls/progress/WindowSession.h"
#include "lib/window/Application.h"
#include "naming/state/Progress.h"
#include "namingdialog/res/NameInfo.rh"
#include "platform/gui/Window.h"

namespace qor::naming {

namespace {

using controls::SetStaticTextIfChanged;
using TClock = std::chrono::steady_clock;

/// Takes the engine's progress reports for as long as it lives, and then enables its parent again.
class TNameInfoDialog : public controls::TInfoDialog
{
public:
    explicit TNameInfoDialog(gui::HWND parent)
        : TInfoDialog(nullptr, IDD_NAME_INFO), m_parent(parent),
          m_bar(gui::Make<controls::TPercentBar>(this, IDC_PERCENT_BAR))
    {
        SetParentWindowHandle(parent);
        SetNamingProgressCallback([this](const core::TTextOrId& text, int step, int stepCount) {
            return ShowProgress(text, step, stepCount);
        });
    }

    ~TNameInfoDialog() override
    {
        SetNamingProgressCallback({});
        gui::EnableWindow(m_parent, true);
    }

private:
    /// Searches report every step; looking at the screen that often would take longer than they do.
    static constexpr std::chrono::milliseconds UpdateInterval{30};

    bool ShowProgress(const core::TTextOrId& text, int step, int stepCount)
    {
        if (const TClock::time_point now = TClock::now(); !m_stopped && now >= m_nextUpdate) {
            m_nextUpdate = now + UpdateInterval;
            if (!text.IsNull())
                SetStaticTextIfChanged(DlgItem(IDC_PROGRESS_TEXT), text.Text());
            SetStaticTextIfChanged(DlgItem(IDC_ELAPSED_TIME), controls::ElapsedText(now - m_start));
            m_bar.SetProgress(stepCount, step);
            m_stopped = CancelPressed();
        }
        return !m_stopped;
    }

    gui::HWND m_parent;
    controls::TPercentBar& m_bar;
    TClock::time_point m_start = TClock::now();
    TClock::time_point m_nextUpdate = m_start;
    bool m_stopped = false;
};

TNamingResult NameUnderDialog(const std::string& path, gui::HWND parent)
{
    const controls::TWindowSession session("ONOMIXAPP");
    TNameInfoDialog dialog(parent);
    window::CreateWindowObject(&dialog, true);
    gui::EnableWindow(parent, false);
    return NameMolfile(path);
}

} // namespace

TNamingResult NameWithProgress(const std::string& path, gui::HWND parent)
{
    if (!parent)
        return NameMolfile(path);
    TNamingResult result = NameUnderDialog(path, parent);
    gui::SetForegroundWindow(parent);
    return result;
}

} // namespace qor::naming
