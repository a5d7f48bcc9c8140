#pragma once

#include "controls/panels/GrPanel.h"
#include "controls/pickers/DropDownButtons.h"
#include "document/editing/GraphInterface.h"
#include "drawmode/DrawToolCommands.h"
#include "graphics/objects/GraphObject.h"

namespace qor::drawmode {

/// The text buttons of the panels.
namespace PanelButton {
inline constexpr int Apply = 60, UpdateFrom = 61, Load = 63, Save = 64;
inline constexpr int New = 65, Rename = 66, Delete = 67, SetDefault = 68;
} // namespace PanelButton

/// A floating panel of drawing mode. All that it wants done it asks of the interface.
class TBaseDrawPanel : public controls::TGrPanel
{
public:
    TBaseDrawPanel(gui::TComponent* owner, int dialog, TPanelKind kind, document::TGraphInterface* host);

    const window::THandlerTable& Handlers() const override;
    void InitWindow() override;
    bool CanClose() override;
    void ControlClicked(int id) override;

    /// Reads the controls into the panel's record; true when that has changed.
    virtual bool CollectChanges() { return false; }
    /// False without an interface.
    bool Request(int code, document::TInterfaceArg first = {}, document::TInterfaceArg second = {}) const;
    /// Both ignore an id that the panel does not have.
    void SetCheck(int id, bool checked);
    void EnableItem(int id, bool enabled);

    const TPanelKind Kind;
    /// May be null.
    document::TGraphInterface* Interface;

protected:
    void BeforeDestruction() override;
    /// The user has come to the panel.
    virtual void Activated() {}
    /// Makes what the controls show the default style.
    void StoreChanges();
    static void FocusMainWindow();

private:
    void WMActivate(gui::TMessage& message);

    /// The controls cannot be read, not yet or no longer.
    bool m_closing = true;
};

/// A panel that loads and saves named styles.
class TBaseDefStylePanel : public TBaseDrawPanel
{
public:
    TBaseDefStylePanel(gui::TComponent* owner, int dialog, TPanelKind kind, document::TGraphInterface* host);

    void InitWindow() override;
    void ControlClicked(int id) override;

    /// The `StylePart` bits of what the panel edits.
    virtual int StyleMask() const { return 0; }
    void UpdateLoadButton();

private:
    controls::TPnlBtnWithList& m_loadButton;
};

/// The panel of one default style.
class TDefaultStylePanel : public TBaseDefStylePanel
{
public:
    struct TSetup
    {
        TPanelKind Kind;
        int Dialog;
        int Caption;
        int Topic;
        int Mask;
    };

    int StyleMask() const override { return m_mask; }
    bool CollectChanges() override;

    /// As of the last `CollectChanges` or `SetStyle`.
    const graphics::TStyleRecord& Record() const { return m_record; }
    void SetStyle(const graphics::TStyleRecord& record);

protected:
    static constexpr int IdPages = 101;

    TDefaultStylePanel(gui::TComponent* owner, const TSetup& setup, graphics::TStyleRecord record,
                       document::TGraphInterface* host);

    virtual void ShowRecord() = 0;
    virtual graphics::TStyleRecord ReadRecord() = 0;

private:
    graphics::TStyleRecord m_record;
    int m_mask = 0;
};

} // namespace qor::drawmode
