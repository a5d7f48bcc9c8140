#include "controls/AcceleratorPause.h"

#include "lib/window/Application.h"

namespace qor::controls {

namespace {

void CountPauses(int change)
{
    static int pauses = 0;
    pauses += change;
    if (window::TOWLApplication* application = window::OWLApplication())
        application->AcceleratorsOff = pauses > 0;
}

} // namespace

TAcceleratorPause::TAcceleratorPause()
{
    CountPauses(1);
}

TAcceleratorPause::~TAcceleratorPause()
{
    CountPauses(-1);
}

} // namespace qor::controls
