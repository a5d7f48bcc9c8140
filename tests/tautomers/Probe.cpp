// With a list file: prints its forms as SD records, each with its stability.
// Without: shows the progress of a search that never ends, until it is cancelled.

#include "molecule/molfile/SDFMolecule.h"
#include "tautomers/dialogs/ProgressMonitor.h"
#include "tautomers/engine/ListFile.h"

#include <cstdio>
#include <thread>

using namespace qor;
using namespace qor::tautomers;
using namespace std::chrono_literals;

namespace {

void PrintList(const TTautCollection& forms)
{
    std::string text;
    for (const TTautItem& form : forms.Items) {
        auto record = molecule::TSDFMolecule::CreateFromMolecule(form.Molecule);
        record.DataItems.push_back({"Stability", std::to_string(static_cast<int>(form.Stability))});
        record.WriteSDRecord(text, true);
    }
    std::fputs(text.c_str(), stdout);
}

void SearchUntilCancelled()
{
    constexpr int Total = 100;
    TProgressMonitor monitor(0s);
    for (int step = 0; monitor.Step({step, step / Total + 1, Total, step % Total}); ++step)
        std::this_thread::sleep_for(20ms);
}

} // namespace

int main(int count, char** arguments)
{
    if (count > 1)
        PrintList(TTautCollection::CreateFromFile(arguments[1]).value());
    else
        SearchUntilCancelled();
}
