#pragma once

#include "controls/lines/LineControls.h"
#include "platform/gui/Menus.h"

namespace qor::panels {

/// Indexes of properties. The menu command of each is `FirstPropertyCommand` higher.
inline constexpr int FormulaWeightProperty = 0, CompositionProperty = 1, FirstLibraryProperty = 2;
inline constexpr int FirstPropertyCommand = 3310, LastPropertyCommand = 3329;

/// The two built-in properties, followed by those of the properties library.
class TPropMenu : public core::TBaseObject
{
public:
    /// The commands of `libraryMenu`, which may be null, start at that of `FirstLibraryProperty`.
    explicit TPropMenu(std::unique_ptr<gui::TMenuItem> libraryMenu);

    gui::TMenuItem& Menu() const { return *m_menu; }
    /// Null for a property that the menu lacks.
    gui::TMenuItem* ItemOf(int index) const;

private:
    std::unique_ptr<gui::TMenuItem> m_menu;
};

/// Names the property that the status line shows, and opens the menu of all. A choice sends the button's command.
class TSLPropButton : public controls::TSLTextButton
{
public:
    /// Starts with the property that was chosen last. See `TPropMenu` for the menu.
    TSLPropButton(gui::TComponent* owner, controls::TStatusLine* line, int commandId,
                  std::unique_ptr<gui::TMenuItem> libraryMenu = {});

    int PropertyIndex() const { return m_index; }
    /// Ignores a property that the menu lacks.
    void SelectProperty(int index);

    void Execute() override;
    void WMCommand(gui::TMessage& message) override;
    int NeededWidth() const override;

protected:
    void PaintContents() override;

private:
    TPropMenu m_menu;
    int m_index = FormulaWeightProperty;
};

} // namespace qor::panels
