#include "platform/gui/toolkit/ScrollWidget.h"

#include "platform/gui/toolkit/Queue.h"

#include <QPointer>

namespace qor::gui {

int LastPosition(const SCROLLINFO& info)
{
    return std::max(info.Min, info.Max - std::max(info.Page - 1, 0));
}

TScrollWidget::TScrollWidget(HWND window, std::function<void(int, int)> onScroll)
    : m_window(window), m_onScroll(std::move(onScroll))
{
    setContextMenuPolicy(Qt::NoContextMenu);
    connect(this, &QScrollBar::sliderReleased, this, [this] { Report(SB_THUMBPOSITION); });
    connect(this, &QScrollBar::actionTriggered, this, [this](int action) {
        switch (action) {
        case SliderSingleStepSub:
            return Report(SB_LINEUP);
        case SliderSingleStepAdd:
            return Report(SB_LINEDOWN);
        case SliderPageStepSub:
            return Report(SB_PAGEUP);
        case SliderPageStepAdd:
            return Report(SB_PAGEDOWN);
        case SliderToMinimum:
            return Report(SB_TOP);
        case SliderToMaximum:
            return Report(SB_BOTTOM);
        default:
            return Report(isSliderDown() ? SB_THUMBTRACK : SB_THUMBPOSITION);
        }
    });
}

void TScrollWidget::SetInfo(const SCROLLINFO& info)
{
    constexpr int StepsPerPage = 20;
    m_position = info.Pos;
    setRange(info.Min, LastPosition(info));
    setPageStep(std::max(info.Page, 1));
    setSingleStep(std::max(info.Page / StepsPerPage, 1));
    if (!isSliderDown())
        setValue(m_position);
}

void TScrollWidget::mouseReleaseEvent(QMouseEvent* event)
{
    QScrollBar::mouseReleaseEvent(event);
    Report(SB_ENDSCROLL);
}

void TScrollWidget::Report(int code)
{
    DeferFor(m_window, [self = QPointer(this), code, position = sliderPosition()] {
        self->m_trackPosition = position;
        self->m_onScroll(code, position);
        if (self && !self->isSliderDown())
            self->setValue(self->m_position);
    });
}

} // namespace qor::gui
