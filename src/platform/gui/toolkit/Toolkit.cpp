#include "platform/gui/toolkit/Toolkit.h"

#include "platform/gui/Screen.h"
#include "platform/gui/drawing/QtDrawing.h"
#include "platform/gui/toolkit/Convert.h"
#include "platform/gui/toolkit/Input.h"

#include <QAbstractEventDispatcher>
#include <QApplication>
#include <QProxyStyle>
#include <QThread>
#include <QTimer>
#include <QToolTip>

#include <atomic>
#include <cerrno>
#include <optional>

namespace qor::gui {
namespace {

/// Fusion, with the measures that the suite's dialogs are laid out for.
class TSuiteStyle : public QProxyStyle
{
public:
    TSuiteStyle() : QProxyStyle("Fusion") {}

    int pixelMetric(PixelMetric metric, const QStyleOption* option, const QWidget* widget) const override
    {
        constexpr int LabelSpacing = 4;
        switch (metric) {
        case PM_ScrollBarExtent:
            return ScrollBarWidth;
        case PM_CheckBoxLabelSpacing:
        case PM_RadioButtonLabelSpacing:
            return LabelSpacing;
        default:
            return QProxyStyle::pixelMetric(metric, option, widget);
        }
    }

    QSize sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& contents,
                           const QWidget* widget) const override
    {
        const QSize size = QProxyStyle::sizeFromContents(type, option, contents, widget);
        return type == CT_MenuBarItem ? QSize(size.width(), MenuBarHeight) : size;
    }

    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                  QStyleHintReturn* answer) const override
    {
        switch (hint) {
        case SH_ComboBox_Popup:
        case SH_DialogButtonBox_ButtonsHaveIcons:
        case SH_EtchDisabledText:
        case SH_ItemView_ActivateItemOnSingleClick:
        case SH_MenuBar_AltKeyNavigation:
            return 0;
        case SH_DialogButtonLayout: // OK before Cancel, as in the suite's own dialogs
            return 0;
        default:
            return QProxyStyle::styleHint(hint, option, widget, answer);
        }
    }
};

/// Always light: documents are drawn on white, and the suite's own controls paint with these colours.
QPalette SuitePalette()
{
    const auto color = [](TSystemColor which) { return QtColor(GetSysColor(which)); };
    QPalette palette(color(COLOR_BTNFACE), color(COLOR_BTNFACE));
    palette.setColor(QPalette::Base, color(COLOR_WINDOW));
    palette.setColor(QPalette::Disabled, QPalette::Base, color(COLOR_BTNFACE));
    palette.setColor(QPalette::Highlight, color(COLOR_HIGHLIGHT));
    palette.setColor(QPalette::HighlightedText, color(COLOR_HIGHLIGHTTEXT));
    palette.setColor(QPalette::Link, color(COLOR_HIGHLIGHT));
    palette.setColor(QPalette::ToolTipBase, color(COLOR_INFOBK));
    palette.setColor(QPalette::ToolTipText, color(COLOR_INFOTEXT));
    for (const auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText}) {
        palette.setColor(role, color(COLOR_WINDOWTEXT));
        palette.setColor(QPalette::Disabled, role, color(COLOR_GRAYTEXT));
    }
    return palette;
}

struct TToolkit
{
    int ArgumentCount = 4;
    char* Arguments[5] = {};
    std::string Words[4];
    std::optional<QApplication> Application;
    std::optional<QTimer> Alarm;
    std::atomic<QAbstractEventDispatcher*> Dispatcher = nullptr;
    bool Started = false;
};

void StartApplication(TToolkit& toolkit)
{
    toolkit.Words[0] = program_invocation_short_name;
    toolkit.Words[1] = "-platform";
    toolkit.Words[2] = qEnvironmentVariableIsEmpty("DISPLAY") ? "offscreen" : "xcb";
    toolkit.Words[3] = "-style=fusion";
    for (int i = 0; i < toolkit.ArgumentCount; ++i)
        toolkit.Arguments[i] = toolkit.Words[i].data();

    // Qt adopts the user's locale for the C library, which would change how numbers are written.
    const std::string locale = std::setlocale(LC_NUMERIC, nullptr);
    QApplication::setDesktopSettingsAware(false);
    QApplication::setAttribute(Qt::AA_DontUseNativeDialogs);
    QApplication::setAttribute(Qt::AA_DontUseNativeMenuBar);
    toolkit.Application.emplace(toolkit.ArgumentCount, toolkit.Arguments);
    std::setlocale(LC_NUMERIC, locale.c_str());

    QApplication::setQuitOnLastWindowClosed(false);
    QApplication::setStyle(std::make_unique<TSuiteStyle>().release());
    QApplication::setPalette(SuitePalette());
    QApplication::setFont(InterfaceQFont());
    QToolTip::setPalette(SuitePalette());
    QToolTip::setFont(InterfaceQFont());
}

} // namespace

void EnsureToolkit()
{
    auto& toolkit = Immortal<TToolkit>();
    if (std::exchange(toolkit.Started, true))
        return;
    if (!QCoreApplication::instance())
        StartApplication(toolkit);
    toolkit.Alarm.emplace();
    toolkit.Alarm->setSingleShot(true);
    toolkit.Alarm->setTimerType(Qt::PreciseTimer);
    toolkit.Dispatcher = QAbstractEventDispatcher::instance();
    WatchInput();
}

bool HasDisplay()
{
    return !qEnvironmentVariableIsEmpty("DISPLAY");
}

bool IsInterfaceThread()
{
    const QAbstractEventDispatcher* dispatcher = Immortal<TToolkit>().Dispatcher;
    return !dispatcher || dispatcher->thread() == QThread::currentThread();
}

void WakeToolkit()
{
    if (QAbstractEventDispatcher* dispatcher = Immortal<TToolkit>().Dispatcher)
        dispatcher->wakeUp();
}

void RunToolkit(int milliseconds)
{
    EnsureToolkit();
    QTimer& alarm = *Immortal<TToolkit>().Alarm;
    if (milliseconds > 0)
        alarm.start(milliseconds);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    QCoreApplication::processEvents(milliseconds == 0 ? QEventLoop::AllEvents : QEventLoop::WaitForMoreEvents);
    alarm.stop();
}

} // namespace qor::gui
