#pragma once

#include "document/model/ObjectList.h"
#include "drawmode/objectspanel/ObjectStyle.h"
#include "drawmode/panels/DrawPanel.h"

namespace qor::drawmode {

class TObjStyleSelector;

/// Shows the styles of the objects that were selected when it was filled, a page for each kind, and applies them. When
/// there are several kinds, a common page edits the pen, fill and font of all.
class TGrObjectsPanel : public TBaseDefStylePanel
{
public:
    TGrObjectsPanel(gui::TComponent* owner, document::TGraphInterface* host);

    void ControlClicked(int id) override;
    int HelpContextId() const override;
    int StyleMask() const override;

    /// Keeps no reference to the objects. Values that were not applied are dropped.
    void SetSelection(const document::TObjectList& objects);
    /// Leaves alone the kinds of object for which the panel has no page.
    void ApplyToObjects(const document::TObjectList& objects);
    void LoadGroup(const TDrStyleGroup& group);
    TDrStyleGroup MakeGroup();
    void SelectButton(int index);
    bool HasCommon() const { return m_common.ContentFlags() != 0; }

private:
    void CollectFromObjects(const document::TObjectList& objects);
    void ApplyToObject(graphics::TGraphObject& object) const;
    /// Null stands for the common page.
    void OpenPage(TGraphObjectStyle* provider);
    void ClosePage();
    void ReadCurrentPage();
    void GatherCommon();
    void PushCommon();

    TObjStyleSelector& m_selector;
    /// Hidden; the pages go where it is.
    gui::TControl& m_placeholder;
    /// In the order of the registry.
    std::vector<TGraphObjectStyle*> m_providers;
    /// Whose page is open; null for the common page and for none.
    TGraphObjectStyle* m_current = nullptr;
    controls::TGrSubDlgControl* m_page = nullptr;
    /// Pen, brush and font of the common page.
    TDrStyleGroup m_common;
    int m_commonLastPage = 0;
};

} // namespace qor::drawmode
