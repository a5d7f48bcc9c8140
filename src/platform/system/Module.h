#pragma once

#include <string>
#include <string_view>

namespace qor::system {

struct TResourceTable;

/// A program or a loaded library. Handles stay valid until the process ends.
using HMODULE = struct TModule*;
using FARPROC = void (*)();

/// Loads a library of the suite: "STRANDEL.DLL", in any case, means libstrandel.so. A name without a folder is looked
/// for beside the platform libraries only. Null when it is missing.
HMODULE LoadLibrary(std::string_view fileName);

/// The code stays mapped, and its static data keeps its values, so loading it again costs nothing.
bool FreeLibrary(HMODULE module);

/// Only the module's own exports are found, not those of the libraries that it uses.
FARPROC GetProcAddress(HMODULE module, const char* name);
FARPROC GetProcAddress(HMODULE module, int ordinal);

/// GetProcAddress as a typed function: `GetProc<bool(char*)>(module, 3)`.
template <typename Function, typename NameOrOrdinal>
Function* GetProc(HMODULE module, NameOrOrdinal entry)
{
    return reinterpret_cast<Function*>(GetProcAddress(module, entry));
}

/// The full path of the module's file; of the program for null.
std::string GetModuleFileName(HMODULE module);

/// The program that the process runs.
HMODULE ProgramModule();

/// The folder of the suite's programs, libraries and data files, with a closing "/".
std::string SuiteFolder();

/// The path under which a module is really stored: "dir/RELAXA.DLL" is "dir/librelaxa.so" and "dir/Rotavue.exe" is
/// "dir/rotavue". A name without a folder lies in SuiteFolder. Other extensions are kept.
std::string NativeModulePath(std::string_view fileName);

/// Holds a library for a scope.
class TLibrary
{
public:
    explicit TLibrary(std::string_view fileName) : m_module(LoadLibrary(fileName)) {}
    ~TLibrary() { FreeLibrary(m_module); }
    TLibrary(const TLibrary&) = delete;
    TLibrary& operator=(const TLibrary&) = delete;

    explicit operator bool() const { return m_module != nullptr; }
    HMODULE Handle() const { return m_module; }

private:
    HMODULE m_module = nullptr;
};

namespace detail {

HMODULE AttachModule(const void* address, const TResourceTable* const* first, const TResourceTable* const* last);

// The linker gathers the resource tables of a module's folders into one section and marks its ends.
extern "C" {
[[gnu::weak, gnu::visibility("hidden")]] extern const TResourceTable* const __start_qor_resources[];
[[gnu::weak, gnu::visibility("hidden")]] extern const TResourceTable* const __stop_qor_resources[];
}

} // namespace detail

/// The program or library into which the calling code is linked.
[[gnu::visibility("hidden")]] inline HMODULE ThisModule()
{
    static const HMODULE self =
        detail::AttachModule(&self, detail::__start_qor_resources, detail::__stop_qor_resources);
    return self;
}

} // namespace qor::system
