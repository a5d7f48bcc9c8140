// Prints forms as SD records, each with its stability: those of a list file, or with "--cancel MOLFILE-TEXT"
// those of a search that waits to be cancelled.

#include "molecule/molfile/SDFMolecule.h"
#include "tautomers/dialogs/ProgressMonitor.h"
#include "tautomers/engine/Input.h"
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

/// Shows the progress dialog at once, and holds the generation until it is cancelled, once a second form is found.
class TStalledMonitor : public TProgressMonitor
{
public:
    TStalledMonitor() : TProgressMonitor(0s) {}

    bool Step(const TSearchProgress& progress) override
    {
        if (progress.Forms == 1 || m_cancelled)
            return TProgressMonitor::Step(progress);
        while (TProgressMonitor::Step(progress))
            std::this_thread::sleep_for(20ms);
        m_cancelled = true;
        return false;
    }

private:
    bool m_cancelled = false;
};

TTautCollection SearchUntilCancelled(const char* molfile)
{
    TStalledMonitor monitor;
    return TTautCollection::CreateFromSearch(EnumerateTautomers(ReadStructureInput(molfile, false).value(), &monitor));
}

} // namespace

int main(int count, char** arguments)
{
    PrintList(count > 2 ? SearchUntilCancelled(arguments[2]) : TTautCollection::CreateFromFile(arguments[1]).value());
}
