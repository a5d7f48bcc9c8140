#include "platform/gui/ScrollBar.h"

#include "platform/gui/MessageQueue.h"
#include "platform/gui/toolkit/Peer.h"
#include "platform/gui/toolkit/ScrollWidget.h"
#include "platform/gui/toolkit/Toolkit.h"

namespace qor::gui {

TScrollBar::TScrollBar(TComponent* owner) : TControl(owner)
{
    TabStop = true;
    SetSize({121, ScrollBarWidth});
}

void TScrollBar::Dispatch(TMessage& message)
{
    if (message.Msg == WM_GETDLGCODE) {
        message.Result = DLGC_WANTARROWS;
    } else if (message.Msg == CN_HSCROLL || message.Msg == CN_VSCROLL) {
        const int targets[] = {m_position - SmallChange,
                               m_position + SmallChange,
                               m_position - LargeChange,
                               m_position + LargeChange,
                               TrackPosition(),
                               TrackPosition(),
                               m_min,
                               m_max};
        if (const int code = LOWORD(message.WParam); code <= SB_BOTTOM)
            SetPosition(targets[code]);
    } else {
        TControl::Dispatch(message);
    }
}

void TScrollBar::SetParams(int position, int min, int max)
{
    if (max < min)
        throw EInvalidOperation("Scrollbar property out of range");
    m_min = min;
    m_max = max;
    position = std::clamp(position, min, LastPosition({min, max, m_pageSize}));
    const bool moved = std::exchange(m_position, position) != position;
    PropertyChanged();
    if (moved && OnChange)
        OnChange();
}

int TScrollBar::TrackPosition() const
{
    return Peer() ? Peer()->As<TScrollWidget>().TrackPosition() : m_position;
}

std::unique_ptr<TPeer> TScrollBar::MakePeer(const TCreateParams&)
{
    return TPeer::Around<TScrollWidget>(ExistingHandle(), [this](int code, int position) {
        const unsigned message = m_kind == TScrollBarKind::Horizontal ? WM_HSCROLL : WM_VSCROLL;
        SendMessage(GetParent(ExistingHandle()), message, MAKEWPARAM(code, position), ToParam(ExistingHandle()));
    });
}

void TScrollBar::UpdatePeer()
{
    auto& bar = Peer()->As<TScrollWidget>();
    bar.setOrientation(m_kind == TScrollBarKind::Horizontal ? Qt::Horizontal : Qt::Vertical);
    bar.SetInfo({m_min, m_max, m_pageSize, m_position});
}

} // namespace qor::gui
