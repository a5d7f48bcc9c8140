#include "exchange/filters/StructureExport.h"

#include "chemobjects/editing/Editing.h"
#include "chemobjects/model/Structures.h"
#include "lib/window/messages/MessageBoxes.h"
#include "molecule/molfile/MolFile.h"

#include <algorithm>

namespace qor::exchange {

using namespace chemobjects;
using namespace window;
using document::TPicture;

namespace {

constexpr std::string_view WarningCaption = "Export Warning";

int CountAtoms(const TPicture& picture, auto counts)
{
    int count = 0;
    for (const TEdMol* structure : AllStructuresOf(picture))
        for (const auto& atom : structure->Atoms())
            count += counts(*atom);
    return count;
}

int CountBonds(const TPicture& picture, auto counts)
{
    int count = 0;
    for (const TEdMol* structure : AllStructuresOf(picture))
        for (const auto& bond : structure->Bonds())
            count += counts(*bond);
    return count;
}

bool IsCoordinating(const TEdBond& bond)
{
    return bond.Kind == TBondKind::Coordinating;
}

bool IsNonWedgeStereo(const TEdBond& bond)
{
    return bond.IsWedge() && bond.Variant >= BondVariant::Parallel;
}

int CountShorthands(const TPicture& picture)
{
    return CountAtoms(picture, [](const TEdAtom& atom) { return atom.HasUnexpandedLabel(true, true); });
}

/// Why no structure file can hold the picture; empty when one can.
std::string FindObstacle(const TPicture& picture)
{
    constexpr int Limit = molecule::TMolFile::MaxCount;
    if (CountBonds(picture, std::not_fn(IsCoordinating)) > Limit)
        return "The structure should not contain more than 999 bonds.";
    if (CountAtoms(picture, [](const TEdAtom& atom) { return !atom.IsBendPoint(); }) > Limit)
        return "The structure should not contain more than 999 atoms.";
    return FindInvalidBentBond(picture);
}

bool Ask(const std::string& question, const std::string& answerKey)
{
    return MessageDialogWithKey(question, WarningCaption, {Box::YesNo, Box::Question}, answerKey) == Box::Yes;
}

/// False when the user would rather not lose them.
bool WarnOfLostBonds(const TPicture& picture, const std::string& formatName)
{
    if (!ConfirmLostCoordinatingBonds(picture, formatName, formatName))
        return false;
    if (CountBonds(picture, IsNonWedgeStereo) > 0)
        MessageDialogWithKey(formatName + "file format does not support non-wedge stereo bonds. "
                                          "They will be replaced with wedge bonds.",
                             WarningCaption, {Box::OK, Box::Information}, "Vardex_NonWedgedStereo" + formatName);
    return true;
}

/// Copies of the structures with their labels expanded; null when no label can be.
std::unique_ptr<TPicture> ExpandShorthands(const TPicture& picture)
{
    const int shorthands = CountShorthands(picture);
    if (shorthands == 0)
        return nullptr;
    auto expanded = std::make_unique<TPicture>();
    for (const TEdMol* structure : AllStructuresOf(picture))
        ResolveMolAbbreviations(*expanded->AddObject(TEdMol::CreateCopy(*structure, expanded.get())));
    return CountShorthands(*expanded) < shorthands ? std::move(expanded) : nullptr;
}

} // namespace

TExportPicture ChooseExportPicture(document::TGrBaseHandler& handler)
{
    document::TLocalHandler* mode = handler.ActiveHandler();
    if (!mode || mode->IsSelectionEmpty())
        return TExportPicture(*handler.Picture);
    auto selection = std::make_unique<TPicture>();
    mode->CopySelection(*selection);
    return TExportPicture(std::move(selection));
}

bool PrepareStructureExport(TExportPicture& picture, const std::string& formatName, bool showMessages,
                            std::string* refusal)
{
    const auto fits = [&] {
        const std::string obstacle = FindObstacle(*picture);
        if (obstacle.empty())
            return true;
        if (showMessages)
            ShowCannotExport(obstacle);
        if (refusal)
            *refusal = obstacle;
        return false;
    };

    if (!fits())
        return false;
    if (showMessages && !WarnOfLostBonds(*picture, formatName)) {
        if (refusal)
            *refusal = "The coordinating bonds would be lost.";
        return false;
    }

    auto expanded = ExpandShorthands(*picture);
    if (!expanded ||
        (showMessages && !Ask("The structure contains shorthand formulae.\rDo you want to write them as expanded?",
                              "Vardex_ExpandOnExport" + formatName)))
        return true;
    picture = TExportPicture(std::move(expanded));
    return fits();
}

std::string FindInvalidBentBond(const TPicture& picture)
{
    if (std::ranges::any_of(AllStructuresOf(picture), [](TEdMol* each) { return HasUnwritableAttachment(*each); }))
        return "for structures containing invalid \"bent\" bond(s)";
    return {};
}

bool ConfirmLostCoordinatingBonds(const TPicture& picture, const std::string& formatName, const std::string& keyName)
{
    return CountBonds(picture, IsCoordinating) == 0 ||
           Ask(formatName + "file format does not support coordinating bonds. They will be lost.\r"
                            "Do you want to continue?",
               "Vardex_CoordinatingBonds" + keyName);
}

void ShowCannotExport(const std::string& reason)
{
    ErrorMessageBox({}, "Cannot Export", reason);
}

} // namespace qor::exchange
