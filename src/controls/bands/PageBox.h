#pragma once

#include "controls/bands/BandWindow.h"

namespace qor::controls {

enum class TPageKind : std::uint8_t
{
    Unlisted,
    Fixed,
    Recent
};

class TWinPageInfo
{
public:
    TWinPageInfo(std::string name, TPageKind kind, int rank) : Name(std::move(name)), Kind(kind), Rank(rank) {}
    virtual ~TWinPageInfo() = default;

    virtual void SetKind(TPageKind kind) { Kind = kind; }

    std::string Name;
    TPageKind Kind;
    int Rank = 0; ///< orders the recent pages, smaller first
};

/// A column of tabs at the left of a window: the fixed pages, and below them those used last.
/// A click that changes the selection sends the owner WM_EDITORREQUEST with `RequestPageSelected`.
class TWinPageBox : public TBandWindow
{
public:
    /// The pages stay the caller's.
    using TPages = std::vector<TWinPageInfo*>;

    TWinPageBox(gui::TComponent* owner, TPages pages, int widthInChars, int fixedRows, int maxRecent);

    const window::THandlerTable& Handlers() const override;
    std::string WindowClassName() const override { return "StatLine"; }

    /// Leaves none selected.
    void SetPages(TPages pages);
    TWinPageInfo* Selected() const { return m_selected; }
    /// An unlisted page becomes the newest recent one, which may push the oldest out.
    void Select(TWinPageInfo* page);

    const TPages& RecentPages() const { return m_recent; }
    /// Empty for a page that is not listed.
    TRect TabRect(const TWinPageInfo* page) const;
    TSize NeededSize() const;

    void WMLButtonDown(gui::TMessage& message) override;

protected:
    void PaintContents() override;

private:
    int RowHeight() const;
    TWinPageInfo* PageAt(TPoint point) const;
    void SetHot(TWinPageInfo* page);
    void PaintTab(const TWinPageInfo& page);
    void WMDock(gui::TMessage& message);

    TPages m_pages;
    TPages m_fixed;
    TPages m_recent;
    TWinPageInfo* m_selected = nullptr;
    TWinPageInfo* m_hot = nullptr;
    int m_columnWidth = 0;
    int m_fixedRows = 0;
    int m_maxRecent = 0;
};

} // namespace qor::controls
