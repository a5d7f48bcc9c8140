#pragma once

#include "platform/gui/Control.h"

namespace qor::gui {

enum class TScrollBarKind
{
    Horizontal,
    Vertical
};

/// The user's actions go to the parent as WM_HSCROLL or WM_VSCROLL; its default handling moves the position.
class TScrollBar : public TControl
{
public:
    explicit TScrollBar(TComponent* owner = nullptr);
    void Dispatch(TMessage& message) override;

    TScrollBarKind Kind() const { return m_kind; }
    void SetKind(TScrollBarKind kind) { SetProperty(m_kind, kind); }

    int Min() const { return m_min; }
    int Max() const { return m_max; }
    int Position() const { return m_position; }
    int PageSize() const { return m_pageSize; }

    /// Brings the position into the range. Throws EInvalidOperation when the maximum lies below the minimum.
    void SetParams(int position, int min, int max);
    void SetPosition(int position) { SetParams(position, m_min, m_max); }
    void SetPageSize(int size) { SetProperty(m_pageSize, size); }

    /// Where the user holds the thumb.
    int TrackPosition() const;

    int SmallChange = 1;
    int LargeChange = 1;
    TNotifyEvent OnChange;

protected:
    std::unique_ptr<TPeer> MakePeer(const TCreateParams& params) override;
    void UpdatePeer() override;

private:
    TScrollBarKind m_kind = TScrollBarKind::Horizontal;
    int m_min = 0;
    int m_max = 100;
    int m_position = 0;
    int m_pageSize = 0;
};

} // namespace qor::gui
