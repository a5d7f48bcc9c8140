// The library that looks for the tautomers of a structure and lets the user choose one.
// A structure is molfile text, or the name of a molfile when `isFileName` is not 0.

#include "lib/core/Startup.h"
#include "lib/window/Help.h"
#include "platform/system/Exports.h"
#include "tautomers/dialogs/CheckFlow.h"
#include "tautomers/engine/Input.h"

using namespace qor;
using namespace qor::tautomers;
using molecule::TMolecule;

namespace {

/// False when the structure cannot be read, and for any exception.
template <typename Body>
bool WithStructure(const char* structure, int isFileName, Body body)
{
    return system::GuardExport(false, [&] {
        core::QorSysStartup();
        auto input = ReadStructureInput(structure, isFileName != 0);
        return input && body(std::move(*input));
    });
}

bool Answer(const TCheckResult& result, int* stability)
{
    if (stability)
        *stability = static_cast<int>(result.InputStability);
    return result.GoOn;
}

} // namespace

QOR_EXPORT void SetAppHelpName(const char* fileName)
{
    window::SetHelpFileName(fileName ? fileName : "");
}

QOR_EXPORT bool CheckTautomersExt(const char* structure, int isFileName, gui::HWND window, int* stability, int quiet)
{
    return WithStructure(structure, isFileName, [&](TMolecule input) {
        return Answer(ChooseTautomer(std::move(input), {window, quiet != 0}), stability);
    });
}

QOR_EXPORT bool HasTautomersExt(const char* structure, int isFileName, const char* listFile)
{
    return WithStructure(structure, isFileName,
                         [&](TMolecule input) { return WriteTautomerList(std::move(input), listFile); });
}

QOR_EXPORT bool CheckTautomersFromFileExt(const char* structure, int isFileName, gui::HWND window, int* stability,
                                          int quiet, const char* listFile)
{
    return WithStructure(structure, isFileName, [&](TMolecule input) {
        return Answer(ChooseTautomerFromList(std::move(input), {window, quiet != 0}, listFile), stability);
    });
}

QOR_EXPORT_ORDINALS({4, ::SetAppHelpName}, {5, ::CheckTautomersExt}, {6, ::HasTautomersExt},
                    {7, ::CheckTautomersFromFileExt})
