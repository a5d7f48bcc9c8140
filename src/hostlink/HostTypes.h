#pragma once

#include <cstdint>
#include <exception>
#include <utility>

namespace qor::hostlink {

class IBridgeonCom;
class IQorMainBarCom;
class IQorProgramCom;

/// 0 is no program.
using TProgramId = std::uint32_t;
/// Given out by the host, and also the command of the window's button on the main bar. 0 is no window.
using TToolWindowId = std::uint32_t;

struct TActiveWindow
{
    TProgramId Program = 0;
    TToolWindowId Window = 0;
};

/// Sent to a main window: switch to the tool window in WParam of the program in LParam.
inline constexpr unsigned WM_SWITCHTOOLWINDOW = 0x56A;
/// Sent to a splash window: close.
inline constexpr unsigned WM_CLOSESPLASH = 0x56D;

/// The commands of the suite menu's items.
inline constexpr int FirstSuiteCommand = 3400, LastSuiteCommand = 3499;

/// Another process can fail or end at any moment. These two run calls to one, and answer for it when it does.
template <typename Result, typename Calls>
Result AskOr(Result fallback, Calls calls)
{
    try {
        return calls();
    } catch (const std::exception&) {
        return fallback;
    }
}

template <typename Calls>
bool Attempt(Calls calls)
{
    return AskOr(false, [&] { return calls(), true; });
}

} // namespace qor::hostlink
