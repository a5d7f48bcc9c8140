#pragma once

#include "controls/panels/Pages.h"
#include "drawmode/panels/DrawPanel.h"
#include "drawmode/res/Styles.rh"

namespace qor::drawmode {

/// A page that edits its own copy of a record. A subclass overrides `ShowValues` and `ReadValues`.
template <typename Record>
class TStylePage : public controls::TGrPanelSubDlg
{
public:
    using TRecord = Record;

    void InitWindow() override
    {
        TGrPanelSubDlg::InitWindow();
        m_shown = true;
    }

    void SetStyle(const Record& record)
    {
        Info = record;
        if (m_shown)
            ShowValues();
    }

    /// What the controls show.
    const Record& GetStyle()
    {
        if (m_shown)
            ReadValues();
        return Info;
    }

protected:
    TStylePage(gui::TControl* panel, gui::TControl* pages, int dialog, Record record)
        : TGrPanelSubDlg(panel, pages, dialog), Info(std::move(record))
    {}

    /// Copies the controls into `Info`.
    virtual void ReadValues() = 0;

    /// Shows or hides a control together with its label.
    void ShowField(int id, bool show)
    {
        ShowDlgItem(id, show);
        if (gui::TControl* label = ChildById(id + LABEL_ID_OFFSET))
            label->SetVisible(show);
    }

    Record Info;

private:
    bool m_shown = false;
};

/// The panel of a default style that fits on one page.
template <typename Page>
class TOnePagePanel : public TDefaultStylePanel
{
protected:
    using TRecord = typename Page::TRecord;

    TOnePagePanel(gui::TComponent* owner, const TSetup& setup, const TRecord& record, document::TGraphInterface* host,
                  auto... pageArguments)
        : TDefaultStylePanel(owner, setup, record, host)
    {
        auto& pages = gui::Make<controls::TOnePageControl>(this, IdPages);
        m_page = &gui::Make<Page>(this, &pages, record, pageArguments...);
        pages.SetPage(m_page);
    }

    void ShowRecord() override { m_page->SetStyle(std::get<TRecord>(Record())); }
    graphics::TStyleRecord ReadRecord() override { return m_page->GetStyle(); }

private:
    Page* m_page = nullptr;
};

} // namespace qor::drawmode
