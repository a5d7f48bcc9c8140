#pragma once

#include "controls/panels/Layout.h"
#include "controls/panels/OwnerDrawing.h"
#include "lib/window/dialogs/Tabs.h"
#include "lib/window/objects/WindowsObject.h"

namespace qor::controls {

/// A page built from a template: `pages.AddPage(&gui::Make<TPenPage>(this, &pages))`.
class TGrPanelSubDlg : public TControlHostOf<window::TOWLTabSheet>
{
public:
    /// `parent` is a page control or a `TOnePageControl`.
    TGrPanelSubDlg(gui::TControl* ownerDialog, gui::TControl* parent, const system::TResourceId& name);

    void InitWindow() override;

    /// Copies the page's data into its controls.
    virtual void ShowValues() {}
    virtual void Activated() {}
    virtual bool CanLeave() { return true; }

    gui::TControl* const OwnerDialog;

private:
    void PageShown();

    bool m_filled = false;
};

/// A page of the preferences.
class TBasePrefPage : public TGrPanelSubDlg
{
public:
    using TGrPanelSubDlg::TGrPanelSubDlg;

    /// Copies the controls into the preferences; false when their values are not accepted.
    virtual bool StoreValues() { return true; }
};

/// A page control that takes the size of the page that it shows.
class TGrSubDlgControl : public window::TOWLPageControl
{
public:
    /// In the place of the item with that id, when there is one.
    TGrSubDlgControl(gui::TControl* dialog, int id);
    TGrSubDlgControl(gui::TControl* parent, int left, int top, int width, int height);

    /// Without a caption the page keeps that of its template. A null page is ignored.
    void AddPage(window::TOWLTabSheet* page, std::string_view caption = {});

    /// As if the user had chosen the tab.
    virtual void SelectPage(int index);
    virtual bool CanChangePage() { return true; }
    virtual void PageChanged() {}

protected:
    bool CanChange() override { return PageChanging(); }
    void Change() override { SubDlgPageChanged(); }

private:
    friend class TGrPanelSubDlg;

    bool PageChanging();
    void SubDlgPageChanged();

    bool m_firstShowPending = true;
};

void FreePageControl(TGrSubDlgControl* control);

/// Shows one page without a tab.
class TOnePageControl : public window::TWindowsObject
{
public:
    TOnePageControl(gui::TControl* panel, int id);

    void SetPage(TGrPanelSubDlg* page);
    TGrPanelSubDlg* Page() const { return m_page; }

protected:
    void Notification(gui::TComponent& removed) override;

private:
    TGrPanelSubDlg* m_page = nullptr;
};

} // namespace qor::controls
