#pragma once

#include "controls/progress/WindowSession.h"
#include "tautomers/engine/Search.h"

#include <chrono>

namespace qor::tautomers {

class TTautInfoDialog;

/// Held while the library shows a window.
struct TWindowSession : controls::TWindowSession
{
    TWindowSession() : controls::TWindowSession("CHECKTAUT") {}
};

/// Opens the progress dialog once a search has run for some time, if there is a display.
class TProgressMonitor : public TSearchMonitor
{
public:
    explicit TProgressMonitor(std::chrono::seconds delay = std::chrono::seconds(4));
    ~TProgressMonitor() override;

    bool Step(const TSearchProgress& progress) override;
    void GenerationEnded() override;

private:
    std::chrono::steady_clock::time_point m_start = std::chrono::steady_clock::now();
    std::chrono::seconds m_delay;
    std::optional<TWindowSession> m_session;
    std::unique_ptr<TTautInfoDialog> m_dialog;
};

} // namespace qor::tautomers
