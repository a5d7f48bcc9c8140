// The library that numbers the atoms of a structure for NMR.

#include "lib/core/AnswerBlock.h"
#include "lib/core/Startup.h"
#include "molecule/molfile/MolText.h"
#include "platform/system/Exports.h"
#include "services/labels/NMRLabel.h"

using namespace qor;

QOR_EXPORT int GetVersion()
{
    return 1;
}

/// Takes a molfile, or the name of one, and answers a block with a chunk of `TAtomNMRLabels`, or null.
/// The block is the caller's to free.
QOR_EXPORT system::HGLOBAL LabelsFromPChar(const char* text, int isFileName)
{
    return system::GuardExport(system::HGLOBAL{}, [&]() -> system::HGLOBAL {
        core::QorSysStartup();
        const auto structure =
            molecule::MolTextToSDFMolecule(text ? text : "", isFileName != 0, {.AllowGenericAtoms = true});
        if (!structure)
            return nullptr;
        const molecule::TAtomNMRLabels result = labels::LabelAtoms(*structure);
        return core::WriteToNewBlock([&](core::TBaseStream& answer) {
            answer.BeginStore(0);
            result.WriteTo(answer);
            answer.EndStore();
        });
    });
}

QOR_EXPORT_ORDINALS({1, ::GetVersion}, {2, ::LabelsFromPChar})
