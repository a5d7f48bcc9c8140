// How a `TMolLocalHandler` finds the structure that a command works on.

#include "chemobjects/Messages.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "lib/window/Application.h"
#include "lib/window/messages/MessageBoxes.h"

namespace qor::editor {

using namespace chemobjects;

namespace {

constexpr int NothingToProcess = 8025;
constexpr int OneStructureOnly = 8114;
constexpr int FirstDrawStructure = 8117;
constexpr int OneFragmentOnly = 8119;
constexpr int PartlySelected = 8137;

/// The structures with a selection, or all when there is none.
TStructureList ChosenStructures(const TMolLocalHandler& handler)
{
    TStructureList structures = handler.Structures();
    if (handler.HasSelection())
        std::erase_if(structures, [](const TEdMol* structure) { return !structure->HasStateBits(SelectedOrSaved); });
    return structures;
}

/// The copy to convert, or else the string that says why there is none.
std::variant<std::unique_ptr<TEdMol>, int> TakeStructure(TMolLocalHandler& handler, const TMoleculeRequest& request)
{
    if (!handler.TakeOtherSelection() || handler.StructureCount() == 0)
        return FirstDrawStructure;
    if (request.Combine) {
        TCombineStatus status{};
        if (auto combined = handler.CombinedSelection(request.SelectedPart, &status))
            return combined;
        return status == TCombineStatus::PartlySelected ? PartlySelected : FirstDrawStructure;
    }
    if (request.SelectedPart) {
        if (auto fragment = handler.CurrentStructureCopy())
            return fragment;
        return OneFragmentOnly;
    }
    if (const TEdMol* single = handler.SingleStructure())
        return TEdMol::CreateCopy(*single, &handler.Picture());
    return OneStructureOnly;
}

} // namespace

int TMolLocalHandler::StructureCount() const
{
    return static_cast<int>(Structures().size());
}

TEdMol* TMolLocalHandler::NextStructure(int& index, bool selectedOnly) const
{
    while (index < Picture().Count()) {
        TEdMol* structure = AsStructure(Picture().ObjectAt(index++));
        if (structure && (!selectedOnly || structure->HasStateBits(SelectedOrSaved)))
            return structure;
    }
    return nullptr;
}

TEdMol* TMolLocalHandler::SingleStructure() const
{
    const TStructureList chosen = ChosenStructures(*this);
    return chosen.size() == 1 && (!HasSelection() || IsWhollySelected(*chosen.front())) ? chosen.front() : nullptr;
}

std::unique_ptr<TEdMol> TMolLocalHandler::CurrentStructureCopy() const
{
    const TStructureList chosen = ChosenStructures(*this);
    const bool selectedOnly = HasSelection();
    if (chosen.size() != 1 || (selectedOnly && chosen.front()->NumberFragments(true) != 1))
        return nullptr;
    return TEdMol::CreateFragmentCopy(*chosen.front(), &Picture(), selectedOnly);
}

std::unique_ptr<TEdMol> TMolLocalHandler::CombinedSelection(bool partsAllowed, TCombineStatus* status) const
{
    const auto answer = [status](TCombineStatus outcome, std::unique_ptr<TEdMol> structure = nullptr) {
        if (status)
            *status = outcome;
        return structure;
    };
    const bool selectedOnly = HasSelection();
    auto combined = std::make_unique<TEdMol>(EditHandler().Picture);
    for (const TEdMol* structure : ChosenStructures(*this)) {
        if (selectedOnly && !partsAllowed && !IsWhollySelected(*structure))
            return answer(TCombineStatus::PartlySelected);
        AppendStructure(*combined, *structure, selectedOnly);
    }
    if (combined->IsEmpty())
        return answer(TCombineStatus::NothingToTake);
    combined->RecomputeLayout();
    return answer(TCombineStatus::Success, std::move(combined));
}

bool TMolLocalHandler::TakeOtherSelection()
{
    TLocalHandler* active = EditHandler().ActiveHandler();
    if (!active || active == this)
        return true;

    TObjectList objects;
    active->HandOverSelection(objects);
    ClearSelection();
    for (TGraphObject* object : objects)
        if (AsStructure(object))
            Select(*object);
    return objects.empty() || std::ranges::any_of(objects, AsStructure);
}

std::unique_ptr<molecule::TEdMolecule> TMolLocalHandler::CurrentMolecule(const TMoleculeRequest& request)
{
    const auto taken = TakeStructure(*this, request);
    if (const int* reason = std::get_if<int>(&taken)) {
        if (request.ShowMessages)
            window::ErrorMessageBox({}, NothingToProcess, *reason);
        return nullptr;
    }

    TEdMol& copy = *std::get<std::unique_ptr<TEdMol>>(taken);
    if (!request.KeepAbbreviations)
        ResolveMolAbbreviations(copy);
    copy.RebuildNeighbourLists();
    try {
        return std::make_unique<molecule::TEdMolecule>(
            CreateForCalculation(copy, {.LabelsAsGroups = request.LabelsAsGroups, .Lenient = request.Lenient}));
    } catch (const EConversion& failure) {
        if (request.ShowMessages)
            ShowConversionFailure(window::MainWindowHandle(), core::LoadStringRes(NothingToProcess), failure);
        return nullptr;
    }
}

TGrossFormula TMolLocalHandler::ComputeFormula(const TEdMol* structure) const
{
    return structure ? CountElementsAndMasses(*structure) : ComputeGrossFormula(Picture());
}

} // namespace qor::editor
