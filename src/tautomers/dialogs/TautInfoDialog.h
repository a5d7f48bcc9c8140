#pragma once

#include "controls/progress/InfoDialog.h"

#include <chrono>

namespace qor::controls {
class TPercentBar;
}

namespace qor::tautomers {

struct TSearchProgress;

/// The progress of a long search.
class TTautInfoDialog : public controls::TInfoDialog
{
public:
    using TClock = std::chrono::steady_clock;

    explicit TTautInfoDialog(TClock::time_point start);

    /// False when the user has cancelled.
    bool Update(const TSearchProgress& progress);

private:
    controls::TPercentBar& m_bar;
    TClock::time_point m_start;
};

} // namespace qor::tautomers
