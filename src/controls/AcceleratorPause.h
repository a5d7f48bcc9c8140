#pragma once

namespace qor::controls {

/// The program's accelerators are off while any of these exists. Pauses may end in any order: a panel is activated
/// before the box that had the focus hears that it has lost it.
class TAcceleratorPause
{
public:
    TAcceleratorPause();
    ~TAcceleratorPause();
    TAcceleratorPause(const TAcceleratorPause&) = delete;
    TAcceleratorPause& operator=(const TAcceleratorPause&) = delete;
};

} // namespace qor::controls
