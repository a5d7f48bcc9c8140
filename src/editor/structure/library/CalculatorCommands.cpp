#include "bindings/Calculators.h"
#include "bindings/Companions.h"
#include "chemobjects/chemistry/Conversion.h"
#include "chemobjects/editing/Editing.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/model/Structures.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "editor/structure/library/LibraryCommands.h"
#include "lib/core/Strings.h"
#include "lib/window/Application.h"

namespace qor::editor {

using namespace bindings;
using namespace chemobjects;
using molecule::TEdMolecule;

namespace {

std::vector<std::string> LinesOf(const std::string& texts)
{
    std::vector<std::string> lines;
    for (std::size_t start = 0; start < texts.size() && texts[start] != '\0'; start += lines.back().size() + 1)
        lines.emplace_back(texts.c_str() + start);
    return lines;
}

/// "C2 H6 O" becomes "C_{2} H_{6} O".
std::string WithSubscripts(std::string_view formula)
{
    const auto isDigit = [&](std::size_t i) { return i < formula.size() && formula[i] >= '0' && formula[i] <= '9'; };
    std::string markup;
    for (std::size_t i = 0; i < formula.size(); ++i) {
        if (isDigit(i) && !isDigit(i - 1))
            markup += "_{";
        markup += formula[i];
        if (isDigit(i) && !isDigit(i + 1))
            markup += '}';
    }
    return markup;
}

/// The library may be null.
std::string PropertyName(int command, const TVardexPropsDLL* library)
{
    switch (command) {
    case MolCommand::AllProperties:
        return "All Properties";
    case MolCommand::MolecularFormula:
        return "Molecular Formula";
    case MolCommand::FormulaWeight:
        return "Formula Weight";
    case MolCommand::Composition:
        return "Composition";
    default:
        return library ? library->PropertyName(command - MolCommand::LibraryProperties.First) : "?";
    }
}

std::string LibraryValue(int index, const TVardexPropsDLL* library, const TEdMolecule& molecule)
{
    constexpr char PlusMinus = '\xB1';
    std::string value = (library ? library->Calculate(index, molecule) : std::nullopt).value_or("Not available");
    if (const std::size_t sign = value.find(PlusMinus); sign != std::string::npos)
        value.replace(sign, 1, {' ', PlusMinus, ' '});
    return value;
}

std::vector<std::string> PropertyLines(int command, const TVardexPropsDLL* library, const TGrossFormula& formula,
                                       const TEdMolecule& molecule)
{
    using namespace MolCommand;
    const bool all = command == AllProperties;
    std::vector<std::string> lines;
    const auto add = [&](int property, std::string_view value) {
        lines.push_back(PropertyName(property, library) + " = " + core::TrimStr(value));
    };

    if (all || command == MolecularFormula)
        add(MolecularFormula, WithSubscripts(GrossFormulaText(formula.Counts)));
    if (all || command == FormulaWeight)
        add(FormulaWeight, WeightText(formula.Weight()));
    if (all || command == Composition)
        add(Composition, CompositionText(formula));

    const int count = library ? library->PropertyCount() : 0;
    for (int property = LibraryProperties.First; property < AllProperties; ++property) {
        const int index = property - LibraryProperties.First;
        if (all ? index < count : property == command)
            add(property, LibraryValue(index, library, molecule));
    }
    return lines;
}

} // namespace

TCommandResult TCalcHandler::Execute()
{
    const auto molecule = Owner.CurrentMolecule({.LabelsAsGroups = true});
    const std::optional<std::string> result = molecule ? Calculate(*molecule) : std::nullopt;
    if (!result)
        return TCommandResult::Failed;

    TRect bounds = graphics::EmptyBounds;
    for (int index = 0; const TEdMol* structure = Owner.NextStructure(index, Owner.HasSelection());)
        Widen(&bounds, structure->GetBounds());
    return OfferResults(LinesOf(*result), bounds);
}

std::optional<std::string> TPelvoHandler::Calculate(const TEdMolecule& molecule)
{
    const auto* library = dynamic_cast<TSubstConstantsDll*>(Calculator());
    if (!library)
        return std::nullopt;
    if (const auto size = library->Calculate(molecule, window::MainWindowHandle())) {
        std::string result(*size, '\0');
        if (library->GetResult(result) != 0)
            return result;
    }
    if (const std::string error = library->GetLastErrorText(); !error.empty())
        Refuse("Cannot Proceed", error);
    return std::nullopt;
}

TCommandResult TBPHandler::Execute()
{
    constexpr std::string_view Caption = "Cannot Calculate Boiling Point";
    const TEdMol* structure = Owner.SingleStructure();
    if (!structure)
        return AskForOneStructure(Caption);
    if (HasQueryFeatures(*structure))
        return Refuse(Caption, HasQueriesText);
    if (structure->HasMonomers())
        return Refuse(Caption, HasMonomersText);

    TEdMol expanded(*structure, &Picture());
    ResolveMolAbbreviations(expanded);
    try {
        const TEdMolecule molecule = CreateForCalculation(expanded);
        const auto* library = dynamic_cast<TBPInterfaceLib*>(Calculator());
        if (!library)
            return TCommandResult::Failed;
        library->Calculate(molecule, EditHandler.WindowHandle());
        return TCommandResult::Done;
    } catch (const EConversion& failure) {
        return Refuse(Caption, failure.what());
    }
}

TCommandResult TMolPropHandler::Execute()
{
    const auto library = core::TryCreate<TVardexPropsDLL>();
    const std::string caption = "Cannot Calculate " + PropertyName(CommandId, library.get());
    const std::unique_ptr<TEdMol> structure = Owner.CombinedSelection(true);
    if (!structure) {
        Refuse(caption, "First draw a structure");
        return TCommandResult::SwitchToDrawing;
    }
    if (structure->HasMonomers())
        return Refuse(caption, HasMonomersText);

    const TRect bounds = structure->GetBounds();
    ResolveMolAbbreviations(*structure);
    std::vector<std::string> lines;
    try {
        const TWaitCursorScope waitCursor(Owner);
        lines = PropertyLines(CommandId, library.get(), Owner.ComputeFormula(),
                              CreateForCalculation(*structure, {.LabelsAsGroups = true}));
    } catch (const EConversion& failure) {
        return Refuse(caption, failure.what());
    }
    return OfferResults(lines, bounds);
}

} // namespace qor::editor
