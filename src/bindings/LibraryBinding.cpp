#include "bindings/LibraryBinding.h"

#include "lib/core/Exceptions.h"
#include "lib/window/ProgramFiles.h"
#include "platform/system/FileSystem.h"

namespace qor::bindings {

namespace {

std::string LibraryPath(std::string_view fileName, std::string_view folder)
{
    return system::JoinPath(folder.empty() ? window::ProgramDirectory() : std::string(folder), fileName);
}

} // namespace

bool LibraryExists(std::string_view fileName, std::string_view folder)
{
    return system::FileExists(system::NativeModulePath(LibraryPath(fileName, folder)));
}

TLibraryBinding::TLibraryBinding(std::initializer_list<std::string_view> fileNames, std::string_view folder)
{
    for (const std::string_view name : fileNames)
        if (!m_module && !name.empty())
            m_module = system::LoadLibrary(LibraryPath(name, folder));
}

TLibraryBinding::~TLibraryBinding()
{
    system::FreeLibrary(m_module);
}

void TLibraryBinding::RequireLoaded() const
{
    if (!m_module)
        throw core::EFail::CreateForObject(this);
}

TScratchFile::TScratchFile() : Path(system::JoinPath(window::TempFolder(), "QOR_XCHG.TMP"))
{
    system::DeleteFile(Path);
}

TScratchFile::TScratchFile(std::string_view prefix) : Path(window::UniqueTempFileName(prefix, "TMP")) {}

TScratchFile::~TScratchFile()
{
    system::DeleteFile(Path);
}

std::string TAnswerBuffer::Text() const
{
    std::string text = m_bytes.c_str();
    if (std::ssize(text) >= Size - 1)
        throw core::EPCharError("The result is too long");
    return text;
}

} // namespace qor::bindings
