#pragma once

#include "drawmode/DrawHandler.h"
#include "drawmode/styles/StyleCollection.h"

#include <map>

namespace qor::drawmode {

class TBaseDrawPanel;

/// The part of the drawing interface that keeps the open panels, the default styles and the named styles in step.
class TStylePanels
{
public:
    /// Reads the named styles; the destructor writes them.
    TStylePanels(TDrawHandler& handler, document::TGraphInterface& host);
    ~TStylePanels();

    /// Nothing for a code that does not concern the styles.
    std::optional<bool> HandleCommand(int code, document::TInterfaceArg first, document::TInterfaceArg second);
    void ShowAll(bool show);
    void CancelUpdateFrom();

private:
    /// A panel waits for the user to click the object whose style it is to take.
    struct TUpdateFrom
    {
        int ReturnCommand;
        TPanelKind Kind;
    };

    bool HandlePanelCode(int code, TPanelKind kind);
    std::optional<bool> HandleNamedStyleCode(int code, document::TInterfaceArg first, document::TInterfaceArg second);

    template <typename Panel = TBaseDrawPanel>
    Panel* Find(TPanelKind kind) const;
    TBaseDrawPanel& CreatePanel(TPanelKind kind);
    void Open(TPanelKind kind);
    void Toggle(TPanelKind kind);
    void Place(TBaseDrawPanel& panel) const;
    void UpdateCheckMarks();

    graphics::TStyleRecord DefaultStyle(TPanelKind kind) const;
    /// Both take over the fields that are not mixed; the second also shows the result in the open panel.
    TPanelKind StoreDefaultStyle(const graphics::TStyleRecord& record);
    void MergeDefaultStyle(const graphics::TStyleRecord& record);
    void ApplyPanelStyle(TPanelKind kind);
    void FillObjectsPanel();

    int ToolToReturnTo();
    void StartUpdateFrom(TPanelKind kind);
    void FinishUpdateFrom(const graphics::TGraphObject* object);
    void LatchUpdateButton(bool latched);

    void SaveDefaultStyle(int mask);
    void SaveGroup(const TDrStyleGroup& group, int mask, bool defaults);
    void LoadGroup(TPanelKind kind, const TDrStyleGroup& group);
    void StylesChanged();
    void ReportDamagedFile();

    TDrawHandler& m_handler;
    document::TGraphInterface& m_host;
    std::map<TPanelKind, TBaseDrawPanel*> m_panels;
    std::optional<TUpdateFrom> m_updateFrom;
    TDrStyleCollection m_styles;
    bool m_dialogBusy = false;
    bool m_damageReported = false;
};

} // namespace qor::drawmode
