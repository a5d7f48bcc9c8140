#pragma once

#include "platform/gui/Control.h"
#include "platform/gui/toolkit/Convert.h"
#include "platform/gui/toolkit/Queue.h"

#include <QMargins>
#include <QPalette>
#include <QPointer>
#include <QWidget>

namespace qor::gui {

class TCanvasPeer;

/// A control's widget. This class serves the standard controls, which Qt paints.
///
/// The suite's handlers do not run inside Qt's: a widget's signal stores what has changed and defers the rest. So
/// handlers may throw, run modal loops and destroy windows freely.
class TPeer
{
public:
    explicit TPeer(std::unique_ptr<QWidget> widget);
    virtual ~TPeer();

    template <typename Widget, typename... Arguments>
    static std::unique_ptr<TPeer> Around(Arguments&&... arguments)
    {
        return std::make_unique<TPeer>(std::make_unique<Widget>(std::forward<Arguments>(arguments)...));
    }

    void Attach(HWND window, const TCreateParams& params, TPeer* parent);
    HWND Window() const { return m_window; }

    QWidget& Widget() const { return *m_widget; }
    template <typename T>
    T& As() const
    {
        return static_cast<T&>(*m_widget);
    }

    /// The parent of the children's widgets.
    virtual QWidget& Client() const { return Widget(); }
    virtual TCanvasPeer* AsCanvas() { return nullptr; }

    /// From the window's rectangle to the widget, and to the client area.
    QMargins OuterMargins() const;
    virtual QMargins ClientMargins() const { return OuterMargins(); }

    void Place(const TRect& bounds);
    virtual void Arrange(TSize /*windowSize*/) {}
    virtual void SetAppearance(const TFont& font, std::optional<COLORREF> color);

    bool HasCaption() const;
    bool IsSizeable() const { return HasCaption() && (Params.Style & WS_THICKFRAME); }

    /// Runs the slot on a signal that the user has caused.
    template <typename Sender, typename Signal, typename Slot>
    void Connect(Sender& sender, Signal signal, Slot slot)
    {
        QObject::connect(&sender, signal, &Context, [this, slot] {
            if (!Updating)
                slot();
        });
    }

    /// Runs the call once Qt has returned, if the window still lives.
    void Defer(std::function<void()> call) const { DeferFor(m_window, std::move(call)); }

    TCreateParams Params;
    QObject Context; ///< the receiver of connections that must end with the window
    QPalette::ColorRole BackgroundRole = QPalette::Window;
    bool TakesFocus = false;   ///< a click focuses it
    bool Updating = true;      ///< the widget is being made, or set from the properties
    bool NeverActive = false;  ///< a pop-up that leaves the activation where it is
    bool ShowInactive = false; ///< for the next showing only
    bool AcceptsFiles = false;

private:
    QPointer<QWidget> m_widget;
    HWND m_window;
};

TPeer* PeerOf(HWND window);

/// The window that a widget is, or is a part of.
HWND WindowOfWidget(const QObject* widget);

/// Makes a widget that its Qt parent owns.
template <typename Widget, typename... Arguments>
Widget& AddWidget(Arguments&&... arguments)
{
    return *std::make_unique<Widget>(std::forward<Arguments>(arguments)...).release();
}

} // namespace qor::gui
