#include "naming/state/Progress.h"

#include <algorithm>

namespace qor::naming {

namespace {

using TClock = std::chrono::steady_clock;

constexpr TClock::time_point NoDeadline = TClock::time_point::max();

TProgressCallback InstalledCallback;
TClock::time_point Deadline = NoDeadline;

} // namespace

void SetNamingProgressCallback(TProgressCallback callback)
{
    InstalledCallback = std::move(callback);
}

bool NamingProgressCallback(const core::TTextOrId& caption, int step, int stepCount)
{
    return !InstalledCallback || InstalledCallback(caption, step, stepCount);
}

bool WithinTimeLimit()
{
    return Deadline == NoDeadline || TClock::now() < Deadline;
}

bool ContinueSearch(int step, int stepCount)
{
    return ContinueSearch(SearchProgressText, step, stepCount);
}

bool ContinueSearch(int text, int step, int stepCount)
{
    if (NamingProgressCallback(text, step, stepCount) && WithinTimeLimit())
        return true;
    NamingCancelFlag = true;
    return false;
}

TTimeLimitScope::TTimeLimitScope(std::chrono::milliseconds limit) : m_earlierDeadline(Deadline)
{
    Deadline = std::min(Deadline, TClock::now() + limit);
}

TTimeLimitScope::~TTimeLimitScope()
{
    Deadline = m_earlierDeadline;
}

} // namespace qor::naming
