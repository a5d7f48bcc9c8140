#pragma once

// A switch is "/" or "-" and exactly its name, so that no absolute path is taken for one. Only two carry a value,
// directly behind the name: INSTALL digits, and NOINTEGR a number or a file name without a folder.

#include "lib/core/StringColl.h"

namespace qor::core {

namespace Switch {

inline constexpr std::string_view NoBanner = "NOBANNER", NoRestore = "NORESTORE", Dependent = "DEPENDENT",
                                  Install = "INSTALL", NoIntegration = "NOINTEGR", Uninstall = "UNINSTALL";
inline constexpr std::string_view Embedding = "Embedding";

} // namespace Switch

/// Both give the arguments without the program's name, sorted and each once.
TStringColl GetCommandLineArgs();
TStringColl SplitCommandLine(std::string_view line);

/// Takes a token off the front of the line; empty at the end. Inside quotes, two quotes stand for one.
std::string NextCommandLineToken(std::string_view& line);
/// The argument as one token, whatever it contains.
std::string QuoteArgument(std::string_view argument);

bool IsSwitch(std::string_view argument, std::string_view name, bool ignoreCase = true);
/// The first argument that is the switch; empty when there is none.
std::string FindSwitch(std::string_view name, const TStringColl& arguments, bool ignoreCase = true);
bool HasSwitch(std::string_view name, const TStringColl& arguments, bool ignoreCase = true);
bool GetSwitchValue(std::string_view name, const TStringColl& arguments, std::string& value, bool ignoreCase = true);

/// Deletes the six switches of the suite's programs where they are written with "/".
void RemoveFrameworkSwitches(TStringColl& arguments);

/// Words between blanks, in their order. Inside quotes, blanks count and two quotes stand for one.
TStrColl SplitQuotedWords(std::string_view text);

/// For display: "..." replaces characters, those of the folders first, until the path has `maximum` of them.
std::string ShortenPath(std::string_view path, int maximum);

bool FileCanBeOpenedQuiet(const std::string& fileName);

} // namespace qor::core
