#pragma once

#include "controls/toolbars/MultipleCheckButton.h"
#include "panels/RecentSlots.h"

namespace qor::chemobjects {
class TEdAtom;
class TEdMol;
} // namespace qor::chemobjects

namespace qor::document {
class TPicture;
}

namespace qor::panels {

/// Draws atoms like the one it was made from: with its charge, radical, valence and isotope.
class TAtomPropsButton : public controls::TGroupButton
{
public:
    /// Keeps a copy of the atom in `holder`, which must outlive the button.
    TAtomPropsButton(controls::TToolbar& owner, int commandId, const chemobjects::TEdAtom& atom,
                     chemobjects::TEdMol& holder);
    ~TAtomPropsButton() override;

    bool Describes(const chemobjects::TEdAtom& atom) const;

    chemobjects::TEdAtom& Atom;

private:
    chemobjects::TEdMol& m_holder;
};

/// A button of the element bar. Its alternatives end with the last six kinds of atom that the user has defined.
class TAtomPropsToolbar : public controls::TMultipleCheckButton
{
public:
    /// Loads the entries. Throws `EFail` when the resource yields no tool.
    TAtomPropsToolbar(controls::TToolbar& owner, const system::TResourceId& alternatives);
    ~TAtomPropsToolbar() override;

    /// Answers the command of the entry, which may be an old one; 0 once the button is detached.
    int AddAtomProps(const chemobjects::TEdAtom& atom, bool press);
    /// Null for a command that is no entry's.
    chemobjects::TEdAtom* CommandToAtom(int commandId) const;
    int AtomPropsCount() const { return m_entries.Count(); }
    void ClearAtomProps();

    /// In the user's private folder.
    static std::string AtomPropsFileName();
    /// A failure is reported to the user, and leaves the old file.
    void SaveAtomProps() const;
    /// Adds the file's entries, as far as they can be read.
    void LoadAtomProps();

    void SelectAlternative(controls::TTool& tool, bool notify) override;
    void Detach() override;

private:
    void RemoveEntry(TAtomPropsButton& entry);

    std::unique_ptr<document::TPicture> m_picture;
    std::unique_ptr<chemobjects::TEdMol> m_holder;
    TRecentSlots<TAtomPropsButton, 6> m_entries;
};

} // namespace qor::panels
