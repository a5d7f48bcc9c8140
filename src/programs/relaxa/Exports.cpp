// Relaxa gives a structure a geometry in space.

#include "platform/system/Exports.h"

#include "lib/core/CStrings.h"
#include "lib/core/Startup.h"
#include "optimise3d/Optimizer.h"
#include "platform/gui/MessageQueue.h"
#include "platform/system/Time.h"

#include <algorithm>

namespace {

using namespace qor;
using namespace qor::optimise3d;

constexpr int Version = 1;
constexpr unsigned AnswerMessage = 0x603;

std::string LastErrorText;

TAnswerSender SenderTo(gui::HWND window)
{
    if (window == gui::HWND{})
        return {};
    return [window](TAnswer answer, const void* data) {
        return gui::SendMessage(window, AnswerMessage, static_cast<gui::WPARAM>(answer),
                                reinterpret_cast<gui::LPARAM>(data));
    };
}

template <typename Operation>
bool Run(gui::HWND window, Operation operation)
{
    return system::GuardExport(false, [&] {
        LastErrorText.clear();
        core::QorSysStartup();
        TOptimizer optimizer(SenderTo(window), system::GetTickCount());
        const bool succeeded = operation(optimizer);
        LastErrorText = optimizer.LastErrorText();
        return succeeded;
    });
}

} // namespace

QOR_EXPORT int GetVersion()
{
    return Version;
}

/// The block holds a `T3DCoordMolecule`. The window, if any, receives the progress and the geometry as `TAnswer`s.
QOR_EXPORT bool MolOptimize3D(system::HGLOBAL block, gui::HWND window)
{
    return Run(window, [&](TOptimizer& optimizer) { return optimizer.OptimizeBlock(block); });
}

/// The buffer has room for `size` characters and a terminator. It is left alone when there is no error.
QOR_EXPORT bool GetLastError(char* buffer, int size)
{
    if (LastErrorText.empty())
        return false;
    core::StrLCopySafe(buffer, LastErrorText.c_str(), std::max(size, 0));
    return true;
}

QOR_EXPORT bool MolOptimize3D_File_File(const char* input, const char* output, gui::HWND window)
{
    return Run(window, [&](TOptimizer& optimizer) {
        return optimizer.OptimizeFile(core::PCharToStr(input), core::PCharToStr(output));
    });
}

QOR_EXPORT_ORDINALS({1, ::GetVersion}, {2, ::MolOptimize3D}, {3, ::GetLastError}, {4, ::MolOptimize3D_File_File})
