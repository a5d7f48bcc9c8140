#pragma once

#include "controls/panels/GrDialog.h"
#include "drawmode/styles/StyleCollection.h"

namespace qor::drawmode {

/// Asks for a name and for the records to keep. OK adds the group to the collection.
class TSaveUserStyleDlg : public controls::TGrBaseDialog
{
public:
    /// `defaults` is false when the records come from selected objects.
    TSaveUserStyleDlg(gui::TComponent* parent, TDrStyleCollection& styles, TDrStyleGroup group, int mask,
                      bool defaults);

    void InitWindow() override;
    void idOK() override;

private:
    void FillControls();
    int CheckedMask() const;
    bool MaySaveAs(const std::string& name, int mask);

    TDrStyleCollection& m_styles;
    TDrStyleGroup m_group;
    int m_initialMask = 0;
};

class TRenameStyleDlg : public controls::TGrModalDialog
{
public:
    TRenameStyleDlg(gui::TComponent* parent, TDrStyleGroup& group, TDrStyleCollection& styles);

    void idOK() override;

private:
    TDrStyleGroup& m_group;
    TDrStyleCollection& m_styles;
};

} // namespace qor::drawmode
