#pragma once

#include "tautomers/engine/Search.h"

#include <chrono>

namespace qor::window {
class TOWLApplication;
}

namespace qor::tautomers {

class TTautInfoDialog;

/// Gives the library an application object, if it has none, for as long as it shows a window.
class TWindowSession
{
public:
    TWindowSession();
    ~TWindowSession();

private:
    std::unique_ptr<window::TOWLApplication> m_application;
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
