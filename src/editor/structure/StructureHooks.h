#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace qor::chemobjects {
class TEdAtom;
}

namespace qor::document {
class TGraphInterface;
}

namespace qor::molecule {
class TEdMolecule;
}

namespace qor::editor {

class TMolHandler;
struct TManualNumOptions;

/// The values are the ids of the dialog's buttons.
enum class TAtomPropsResult
{
    Ok = 1,
    Cancel = 2,
    Mode = 954
};

enum class TEditLabelResult
{
    Cancel = 2,
    Insert = 950,
    Expand = 951
};

struct TAtomNumber
{
    int Atom = 0; ///< Its number in the molecule, from 1.
    std::string Text;
};

/// What structure mode needs from the folders above it. Each sets its own members when the program starts; a command
/// whose hook is empty does nothing. Dialogs are modal and belong to the main window.
struct TStructureHooks
{
    std::function<std::unique_ptr<document::TGraphInterface>(TMolHandler&)> CreateInterface;

    /// The periodic table. Answers an index of the element table.
    std::function<std::optional<int>()> ChooseElement;
    /// The table of radicals. Answers an index of it.
    std::function<std::optional<int>()> ChooseRadical;
    /// Changes the atom that it is given, so callers pass a copy.
    std::function<TAtomPropsResult(chemobjects::TEdAtom&)> EditAtomProperties;
    std::function<TEditLabelResult(std::string& text, bool hasOneSingleBond)> EditLabel;
    /// Changes the options only when it answers true.
    std::function<bool(TManualNumOptions&)> EditManualNumbering;
    /// "Calculation Results". True when the user wants lines copied to the page; only those are then left.
    std::function<bool(std::vector<std::string>& lines)> ShowResults;
    std::function<void()> ShowAddOnManager;

    /// The labels library. Nothing when it has no answer; throws when it cannot be loaded or fails.
    std::function<std::optional<std::vector<TAtomNumber>>(const molecule::TEdMolecule&)> NumberAtoms;
};

TStructureHooks& StructureHooks();

} // namespace qor::editor
