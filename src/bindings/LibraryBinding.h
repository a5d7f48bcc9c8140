#pragma once

// The programs reach the chemistry libraries only at run time. Wherever a folder is asked for, the empty one stands
// for that of the program.

#include "lib/core/BaseObject.h"
#include "lib/core/GlobalStream.h"
#include "platform/gui/Types.h"
#include "platform/system/Module.h"

#include <initializer_list>
#include <optional>

namespace qor::bindings {

/// The kinds of answer that a library sends to its caller's window while it works, in WParam.
namespace LibraryAnswer {
inline constexpr int ReplaceWithForm = 1002;  ///< molfile text
inline constexpr int Geometry = 1003;         ///< a geometry block; the result 1 lets the library go on
inline constexpr int Progress = 1004;         ///< text
inline constexpr int Started = 1005;          ///< -
inline constexpr int FinalGeometry = 1006;    ///< a geometry block
inline constexpr int ContinueWithForm = 1007; ///< molfile text
} // namespace LibraryAnswer

/// Loads nothing.
bool LibraryExists(std::string_view fileName, std::string_view folder = {});

/// Holds a library while it lives. An export that the library lacks makes only its own operation fail.
class TLibraryBinding : public core::TBaseObject
{
public:
    TLibraryBinding(const TLibraryBinding&) = delete;
    TLibraryBinding& operator=(const TLibraryBinding&) = delete;
    ~TLibraryBinding() override;

    bool IsLoaded() const { return m_module != nullptr; }

protected:
    /// Takes the first of the files that loads.
    TLibraryBinding(std::initializer_list<std::string_view> fileNames, std::string_view folder);

    /// Throws `EFail` unless there is a library.
    void RequireLoaded() const;
    system::HMODULE Module() const { return m_module; }

    template <typename Function, typename NameOrOrdinal>
    Function* Entry(NameOrOrdinal entry) const
    {
        return m_module ? system::GetProc<Function>(m_module, entry) : nullptr;
    }

    /// Calls the export `Result(Args...)`. Answers zero or false when it is missing or throws.
    template <typename Result, typename NameOrOrdinal, typename... Args>
    Result Call(NameOrOrdinal entry, Args... args) const noexcept
    {
        try {
            const auto function = Entry<Result(Args...)>(entry);
            return function ? function(args...) : Result();
        } catch (...) {
            return Result();
        }
    }

    /// Asks an export `bool(char* buffer, int size)`; nothing when it has no text.
    template <typename NameOrOrdinal>
    std::optional<std::string> ErrorTextFrom(NameOrOrdinal entry, int maxLength = 255) const
    {
        std::string buffer(maxLength + 1, '\0');
        if (!Call<bool>(entry, buffer.data(), maxLength))
            return std::nullopt;
        return buffer.c_str();
    }

private:
    system::HMODULE m_module = nullptr;
};

/// A stream that frees its block: a request, or the answer of a library.
class TOwnedBlock : public core::TGMStream
{
public:
    TOwnedBlock() : TGMStream(4096, 4096) {}
    /// Throws `EFail` unless the block holds a stream.
    explicit TOwnedBlock(system::HGLOBAL handle) : TGMStream(handle) {}
    ~TOwnedBlock() override { FreeHandle(); }
};

/// The name of a file that exists at most as long as this object.
class TScratchFile
{
public:
    /// The exchange file, through which structures pass to and from the text converters.
    TScratchFile();
    /// A file with a name of its own.
    explicit TScratchFile(std::string_view prefix);
    TScratchFile(const TScratchFile&) = delete;
    TScratchFile& operator=(const TScratchFile&) = delete;
    ~TScratchFile();

    const std::string Path;
};

/// Receives a text of unknown length. Libraries cut what does not fit without saying so.
class TAnswerBuffer
{
public:
    static constexpr int Size = 65535;

    char* Data() { return m_bytes.data(); }
    /// Throws `core::EPCharError` when the buffer is full, since the text may then be incomplete.
    std::string Text() const;

private:
    std::string m_bytes = std::string(Size + 1, '\0');
};

} // namespace qor::bindings
