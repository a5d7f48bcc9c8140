#pragma once

#include "platform/gui/Control.h"

namespace qor::gui {

enum class TBevel
{
    None,
    Lowered,
    Raised
};

/// A plain container with an optional bevel and a centred caption.
class TPanel : public TControl
{
public:
    explicit TPanel(TComponent* owner = nullptr);

    TBevel Bevel() const { return m_bevel; }
    void SetBevel(TBevel bevel) { SetProperty(m_bevel, bevel); }

protected:
    TRect AlignArea() const override;
    void Paint(HDC dc) override;

private:
    TBevel m_bevel = TBevel::Raised;
};

/// A frame with a caption, whose mnemonic focuses the first child.
class TGroupBox : public TControl
{
public:
    explicit TGroupBox(TComponent* owner = nullptr);
    void Dispatch(TMessage& message) override;

protected:
    void Paint(HDC dc) override;
};

/// Shows a bitmap or an icon, which stays the caller's and must outlive the control.
class TImage : public TControl
{
public:
    explicit TImage(TComponent* owner = nullptr);

    HBITMAP Bitmap() const { return m_bitmap; }
    void SetBitmap(HBITMAP bitmap);
    HICON Icon() const { return m_icon; }
    void SetIcon(HICON icon);

    bool AutoSize = false; ///< a new picture gives the control its size
    bool Center = false;

protected:
    void Paint(HDC dc) override;

private:
    TSize PictureSize() const;
    void PictureChanged();

    HBITMAP m_bitmap;
    HICON m_icon;
};

class TPageControl;

/// A page of a page control. Its text is that of its tab.
class TTabSheet : public TControl
{
public:
    explicit TTabSheet(TComponent* owner = nullptr);
    ~TTabSheet() override;
    void Dispatch(TMessage& message) override;

    TPageControl* PageControl() const { return m_pageControl; }
    void SetPageControl(TPageControl* pageControl);
    int PageIndex() const;
    bool TabVisible() const { return m_tabVisible; }
    void SetTabVisible(bool visible);

    TNotifyEvent OnShow;
    TNotifyEvent OnHide;

protected:
    void ShowingChanged() override;

private:
    friend class TPageControl;

    TPageControl* m_pageControl = nullptr;
    bool m_tabVisible = true;
};

class TPageControl : public TControl
{
public:
    explicit TPageControl(TComponent* owner = nullptr);
    ~TPageControl() override;
    void Dispatch(TMessage& message) override;

    const std::vector<TTabSheet*>& Pages() const { return m_pages; }
    int PageCount() const { return static_cast<int>(m_pages.size()); }

    /// Setting the page from code asks and tells nobody.
    TTabSheet* ActivePage() const { return m_activePage; }
    void SetActivePage(TTabSheet* page);
    int ActivePageIndex() const;
    void SetActivePageIndex(int index);

    /// As Ctrl+Tab does it.
    void SelectNextPage(bool forward);

    /// Where the pages lie.
    TRect DisplayRect() const;

    /// Answers whether the user may leave the active page.
    std::function<bool()> OnChanging;
    TNotifyEvent OnChange;

protected:
    std::unique_ptr<TPeer> MakePeer(const TCreateParams& params) override;
    void UpdatePeer() override;
    TRect AlignArea() const override { return DisplayRect(); }
    virtual bool CanChange();
    virtual void Change();

private:
    friend class TTabSheet;

    std::vector<TTabSheet*> PagesWithTabs() const;
    void PagesChanged();
    void ChangePage(TTabSheet* page);

    std::vector<TTabSheet*> m_pages;
    TTabSheet* m_activePage = nullptr;
};

} // namespace qor::gui
