#pragma once

// What a library's export file needs:
//
//     QOR_EXPORT bool GetSmilesStr(char* buffer)
//     {
//         return GuardExport(false, [&] { return WriteSmiles(buffer); });
//     }
//
//     QOR_EXPORT_ORDINALS({1, ::GetVersion}, {2, ::GetSmilesStr})
//
// Both macros belong in the global namespace of the deliverable's own folder under programs/.

#include "platform/system/Module.h"

#include <span>

namespace qor::system {

struct TOrdinalExport
{
    template <typename Function>
    TOrdinalExport(int ordinal, Function* entry) : Ordinal(ordinal), Entry(reinterpret_cast<FARPROC>(entry))
    {}

    int Ordinal = 0;
    FARPROC Entry = nullptr;
};

struct TExportTable
{
    HMODULE Module = nullptr;
    std::span<const TOrdinalExport> Ordinals;
};

/// Runs the body of an export and answers `onFailure` in place of any exception.
template <typename Result, typename Body>
Result GuardExport(Result onFailure, Body&& body) noexcept
{
    try {
        return body();
    } catch (...) {
        return onFailure;
    }
}

} // namespace qor::system

#define QOR_EXPORT extern "C" [[gnu::visibility("default")]]

#define QOR_EXPORT_ORDINALS(...)                                                                                       \
    QOR_EXPORT const qor::system::TExportTable* QorExportTable()                                                       \
    {                                                                                                                  \
        static const qor::system::TOrdinalExport ordinals[] = {__VA_ARGS__};                                           \
        static const qor::system::TExportTable table{qor::system::ThisModule(), ordinals};                             \
        return &table;                                                                                                 \
    }
