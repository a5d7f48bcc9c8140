// Numbers the atoms backwards.

#include "StandIn.h"
#include "molecule/AtomNMRLabels.h"

namespace {

system::HGLOBAL Number(const char* text, int)
{
    const int count = molecule::MolTextToMolecule(text)->Count();
    molecule::TAtomNMRLabels labels;
    for (int atom = 1; atom <= count; ++atom)
        labels.Add(atom, std::to_string(count + 1 - atom));
    core::TGMStream answer(4096, 4096);
    answer.BeginStore(0);
    labels.WriteTo(answer);
    answer.EndStore();
    return answer.Handle;
}

} // namespace

QOR_EXPORT_ORDINALS({2, Number})
