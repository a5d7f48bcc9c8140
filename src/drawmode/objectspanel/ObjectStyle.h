#pragma once

#include "controls/panels/Pages.h"
#include "drawmode/styles/StyleGroup.h"

namespace qor::drawmode {

/// Serves one kind of object in the objects panel: it collects the styles of the selected objects of that kind, has a
/// page for them, and writes them back.
class TGraphObjectStyle : public core::TBaseObject
{
public:
    using TGraphObject = graphics::TGraphObject;
    using TPageControl = controls::TGrSubDlgControl;

    /// The order of registration is that of the panel's buttons. Null is ignored.
    static void Register(std::unique_ptr<TGraphObjectStyle> provider);
    static const std::vector<std::unique_ptr<TGraphObjectStyle>>& Registry();

    virtual bool ServesTypeCode(graphics::TObjectType typeCode) const = 0;
    virtual std::string PageCaption() const = 0;

    /// The next object is copied, not merged.
    virtual void ResetCollect() = 0;
    /// Both are given only objects that the provider serves.
    virtual void CollectFrom(const TGraphObject& object) = 0;
    virtual void ApplyTo(TGraphObject& object) const = 0;

    /// For the common page. Each copies the provider's record, if it has one, into an empty argument, or merges it in.
    virtual void GetPen(std::optional<graphics::TGrPenInfo>& /*pen*/) const {}
    virtual void GetBrush(std::optional<graphics::TGrBrushInfo>& /*brush*/) const {}
    virtual void GetFont(std::optional<graphics::TGrFontInfo>& /*font*/) const {}
    /// Each takes over the fields that are not mixed.
    virtual void SetPen(const graphics::TGrPenInfo& /*pen*/) {}
    virtual void SetBrush(const graphics::TGrBrushInfo& /*brush*/) {}
    virtual void SetFont(const graphics::TGrFontInfo& /*font*/) {}

    /// From `gui::Make`, without a window yet; null when there is nothing to show.
    virtual TPageControl* CreatePage(gui::TControl* panel, const TRect& bounds) = 0;
    /// Both are given what `CreatePage` made.
    virtual void ReadFromPage(TPageControl& page) = 0;
    virtual void UpdatePage(TPageControl& page) const = 0;

    /// The `StylePart` bits of what it exchanges with named styles.
    virtual int StyleMask() const { return 0; }
    /// Takes the records as they are, with their mixed markers.
    virtual void TakeGroup(const TDrStyleGroup& /*group*/) {}
    virtual void StoreInto(TDrStyleGroup& /*group*/) const {}

    /// The tab that was active when the page was closed.
    int LastPage = 0;
    const int HelpContext;

protected:
    explicit TGraphObjectStyle(int helpContext) : HelpContext(helpContext) {}
};

/// Registers the providers of the program. Only the first call does anything.
void RegisterObjectStyles();

/// Copies the record into an empty target; otherwise the fields that differ become mixed.
template <typename Record>
void MergeInto(std::optional<Record>& target, const Record& record)
{
    bool first = !target;
    graphics::TStyleRecord merged = target.value_or(record);
    graphics::CollectStyleRecord(first, merged, record);
    target = std::get<Record>(std::move(merged));
}

/// A record that several objects share.
template <typename Record>
struct TCollected
{
    Record Info;
    /// No object has contributed yet.
    bool First = true;

    void CollectFrom(const graphics::TGraphObject& object) { object.CollectStyle(First, Info); }
    void Take(const std::optional<Record>& record) { Info = record.value_or(Info); }
};

/// The tabs of a provider.
class TObjPageControl : public controls::TGrSubDlgControl
{
public:
    TObjPageControl(gui::TControl* panel, const TRect& bounds);

protected:
    template <typename Page, typename... Arguments>
    Page& AddTab(const Arguments&... arguments)
    {
        Page& page = gui::Make<Page>(m_panel, this, arguments...);
        AddPage(&page);
        return page;
    }

private:
    gui::TControl* m_panel;
};

} // namespace qor::drawmode
