#pragma once

#include "editor/structure/handler/SmallHandler.h"

namespace qor::molecule {
class TEdMolecule;
}

// The one-shot commands that hand a structure to a companion library.
namespace qor::editor {

class TToolTable;

void AddLibraryCommands(TToolTable& table);

class TLibraryHandler : public TSmallHandler
{
public:
    using TSmallHandler::TSmallHandler;

protected:
    static constexpr const char* HasMonomersText = "for structures containing monomer(s)";
    static constexpr const char* HasQueriesText =
        "Structure cannot contain query atom(s) and bond(s) for this operation";

    /// Tells the user why the command cannot be carried out, and answers `Failed`.
    static TCommandResult Refuse(std::string_view caption, std::string_view reason);
    /// The same for the want of a single structure; answers the tool with which the user can mend that.
    TCommandResult AskForOneStructure(std::string_view caption) const;
    /// Lists the lines and, if the user wishes, writes them on the page beside the rectangle.
    TCommandResult OfferResults(std::vector<std::string> lines, const TRect& beside) const;
    /// The calculator that the interface keeps for this command; null, after a message, when it cannot be loaded.
    core::TBaseObject* Calculator() const;
};

class TDictionaryHandler final : public TLibraryHandler
{
public:
    using TLibraryHandler::TLibraryHandler;
    TCommandResult Execute() override;
};

/// For `MolCommand::CollectTautomers` the library offers to continue with a form, which is left in the owner's
/// `ChosenTautomer`.
class TTautomerHandler final : public TLibraryHandler
{
public:
    using TLibraryHandler::TLibraryHandler;
    TCommandResult Execute() override;
    bool HandleLibraryMessage(int code, std::intptr_t data) override;

private:
    bool KeepsResult() const;
    void ReplaceWithForm(const char* molText);

    TEdMol* m_structure = nullptr;
    bool m_hadSelection = false;
};

class TMolOpt3DHandler final : public TLibraryHandler
{
public:
    using TLibraryHandler::TLibraryHandler;
    TCommandResult Execute() override;
    bool HandleLibraryMessage(int code, std::intptr_t data) override;

private:
    /// Records the undo step; false when the user has cancelled.
    bool PrepareStructure();
    bool Optimize(const molecule::TEdMolecule& molecule);
    /// False stops the library.
    bool ShowIntermediateGeometry(std::intptr_t block);
    void ApplyGeometry(std::intptr_t block, bool final);
    void OfferToDropWedges();
    void Repaint(const TRect& changed) const;
    void Finish();

    /// Null once the final geometry has come.
    TEdMol* m_structure = nullptr;
    /// Of the atoms that the library was given; those after them are its hydrogens.
    int m_atomCount = 0;
    std::uint32_t m_lastApplied = 0;
};

/// A calculation whose result is a list of lines.
class TCalcHandler : public TLibraryHandler
{
public:
    using TLibraryHandler::TLibraryHandler;
    TCommandResult Execute() override;

protected:
    /// Zero-terminated lines, up to an empty one; nothing on failure.
    virtual std::optional<std::string> Calculate(const molecule::TEdMolecule& molecule) = 0;
};

/// Substituent constants.
class TPelvoHandler final : public TCalcHandler
{
public:
    using TCalcHandler::TCalcHandler;

private:
    std::optional<std::string> Calculate(const molecule::TEdMolecule& molecule) override;
};

/// The boiling point.
class TBPHandler final : public TLibraryHandler
{
public:
    using TLibraryHandler::TLibraryHandler;
    TCommandResult Execute() override;
};

/// The commands of the Calculate menu.
class TMolPropHandler final : public TLibraryHandler
{
public:
    using TLibraryHandler::TLibraryHandler;
    TCommandResult Execute() override;
};

} // namespace qor::editor
