#pragma once

#include "lib/core/ResourceStrings.h"

#include <chrono>
#include <functional>

namespace qor::naming {

/// Gets a caption, the step and the number of steps; answers false when the user asks to stop.
using TProgressCallback = std::function<bool(const core::TTextOrId& caption, int step, int stepCount)>;

/// An empty callback removes the installed one.
void SetNamingProgressCallback(TProgressCallback callback);
/// Calls the installed callback; true while there is none.
bool NamingProgressCallback(const core::TTextOrId& caption, int step, int stepCount);

/// True unless a `TTimeLimitScope` has run out.
bool WithinTimeLimit();

/// Set by a search that stopped early; whoever starts a run clears it.
inline bool NamingCancelFlag = false;
/// The caption under which a long search reports: one of `Msg`, or 0.
inline int SearchProgressText = 0;

/// Reports a step of a long search under `SearchProgressText`.
/// Answers false, and sets `NamingCancelFlag`, when the user or the time limit ends the search.
bool ContinueSearch(int step, int stepCount);
/// The same under a text of its own.
bool ContinueSearch(int text, int step, int stepCount);

/// Limits the time that the stages may take from now to the end of the scope.
class [[nodiscard]] TTimeLimitScope
{
public:
    explicit TTimeLimitScope(std::chrono::milliseconds limit);
    ~TTimeLimitScope();
    TTimeLimitScope(const TTimeLimitScope&) = delete;
    TTimeLimitScope& operator=(const TTimeLimitScope&) = delete;

private:
    std::chrono::steady_clock::time_point m_earlierDeadline;
};

} // namespace qor::naming
