#include "platform/system/Module.h"

#include "platform/system/CodePages.h"
#include "platform/system/Errors.h"
#include "platform/system/FileSystem.h"
#include "platform/system/ModuleRecord.h"

#include <cerrno>
#include <dlfcn.h>
#include <filesystem>
#include <link.h>
#include <map>
#include <mutex>

namespace qor::system {
namespace {

/// Recursive, because the code of a library asks for its own module while it is being loaded.
std::recursive_mutex modulesMutex;

std::string PathOf(const link_map& image)
{
    const bool isProgram = *image.l_name == '\0';
    std::error_code error;
    const auto path = std::filesystem::canonical(isProgram ? "/proc/self/exe" : image.l_name, error);
    return error ? image.l_name : path.string();
}

TModule& RecordOf(const link_map* image)
{
    static std::map<const link_map*, TModule> modules;
    const std::lock_guard lock(modulesMutex);
    const auto [entry, isNew] = modules.try_emplace(image);
    if (isNew)
        entry->second.FileName = PathOf(*image);
    return entry->second;
}

const link_map* ImageAt(const void* address)
{
    Dl_info info{};
    void* image = nullptr;
    return dladdr1(address, &info, &image, RTLD_DL_LINKMAP) ? static_cast<const link_map*>(image) : nullptr;
}

const link_map* ImageOf(void* library)
{
    link_map* image = nullptr;
    dlinfo(library, RTLD_DI_LINKMAP, &image);
    return image;
}

} // namespace

HMODULE detail::AttachModule(const void* address, const TResourceTable* const* first, const TResourceTable* const* last)
{
    TModule& module = RecordOf(ImageAt(address));
    const std::lock_guard lock(modulesMutex);
    module.Resources = {first, last};
    return &module;
}

HMODULE LoadLibrary(std::string_view fileName)
{
    const std::string path = NativeModulePath(fileName);
    const bool exists = FileExists(path);
    void* library = exists ? dlopen(path.c_str(), RTLD_NOW | RTLD_LOCAL | RTLD_NODELETE) : nullptr;
    if (!library) {
        SetLastError(exists ? ELIBBAD : ENOENT);
        return nullptr;
    }
    TModule& module = RecordOf(ImageOf(library));
    const std::lock_guard lock(modulesMutex);
    if (!module.Library) {
        module.Library = library;
        if (auto* exportTable = GetProc<const TExportTable*()>(&module, "QorExportTable"))
            module.Ordinals = exportTable()->Ordinals;
    }
    return &module;
}

bool FreeLibrary(HMODULE module)
{
    return module && module->Library && dlclose(module->Library) == 0;
}

FARPROC GetProcAddress(HMODULE module, const char* name)
{
    if (!module || !module->Library || !name)
        return nullptr;
    void* entry = dlsym(module->Library, name);
    return entry && ImageAt(entry) == ImageOf(module->Library) ? reinterpret_cast<FARPROC>(entry) : nullptr;
}

FARPROC GetProcAddress(HMODULE module, int ordinal)
{
    if (module)
        for (const TOrdinalExport& entry : module->Ordinals)
            if (entry.Ordinal == ordinal)
                return entry.Entry;
    return nullptr;
}

std::string GetModuleFileName(HMODULE module)
{
    return (module ? module : ProgramModule())->FileName;
}

HMODULE ProgramModule()
{
    static const HMODULE program = &RecordOf(ImageOf(dlopen(nullptr, RTLD_LAZY)));
    return program;
}

std::string SuiteFolder()
{
    const std::string& self = RecordOf(ImageAt(&modulesMutex)).FileName;
    return self.substr(0, self.rfind('/') + 1);
}

std::string NativeModulePath(std::string_view fileName)
{
    const std::size_t nameStart = fileName.rfind('/') + 1;
    const std::string folder = nameStart == 0 ? SuiteFolder() : std::string(fileName.substr(0, nameStart));
    const std::string_view name = fileName.substr(nameStart);
    const std::string folded = FoldCase(name);
    const std::string stem = folded.substr(0, folded.rfind('.'));
    if (folded.ends_with(".dll"))
        return folder + "lib" + stem + ".so";
    if (folded.ends_with(".exe"))
        return folder + stem;
    return folder + std::string(name);
}

} // namespace qor::system
