#pragma once

// Whatever lies in a folder's res/ is built into each module that links the folder:
//
//   res/**/*.rc                    UTF-8 scripts: STRINGTABLE, DIALOG, MENU, ACCELERATORS, RCDATA and custom types
//                                  (`100 502 { 1, "text\0" }`). They go through the preprocessor, may include headers
//                                  of #defines from src/ or beside them, and know the names of ResourceScript.rh.
//   res/bitmaps/**/120-eraser.svg  RT_BITMAP 120; without a leading number, the name "eraser"
//   res/icons/, res/cursors/       the same for RT_ICON and RT_CURSOR
//   any other file                 RT_FILE, named by its path below res/: "help/vardex/index.html"
//
// A script gives one image several ids with `121 SVG_BITMAP "bitmaps/120-eraser.svg"` (SVG_ICON, SVG_CURSOR).
// Two resources of one type and id in a module fail its link. Names ignore ASCII case.

#include "platform/system/Module.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace qor::system {

inline constexpr int RT_CURSOR = 1; ///< SVG text
inline constexpr int RT_BITMAP = 2; ///< SVG text
inline constexpr int RT_ICON = 3;   ///< SVG text
inline constexpr int RT_MENU = 4;   ///< the classic menu template
inline constexpr int RT_DIALOG = 5; ///< the classic dialog template
inline constexpr int RT_STRING = 6; ///< one UTF-8 text under its own id
inline constexpr int RT_ACCELERATOR = 9;
inline constexpr int RT_RCDATA = 10;
inline constexpr int RT_FILE = 23;

/// The type or the name of a resource: a 16-bit number or a text. The default is neither.
struct TResourceId
{
    TResourceId() = default;
    TResourceId(int number) : Number(number) {}
    TResourceId(const char* name) : Name(name ? name : "") {}
    TResourceId(std::string_view name) : Name(name) {}
    TResourceId(const std::string& name) : Name(name) {}

    bool IsEmpty() const { return Number == 0 && Name.empty(); }
    bool operator==(const TResourceId&) const = default;

    int Number = 0;
    std::string Name;
};

/// The bytes of a resource. They are aligned to four and live as long as the process. A null module is the program.
std::optional<std::string_view> FindResource(HMODULE module, const TResourceId& name, const TResourceId& type);

/// The numbers in rising order, then the names, in lower case.
std::vector<TResourceId> EnumResourceNames(HMODULE module, const TResourceId& type);

/// A text of the string table in Windows-1252; empty when the id is missing.
std::string LoadString(HMODULE module, int id);

} // namespace qor::system
