#pragma once

// The keys under HKEY_CLASSES_ROOT that tie an extension to a class, and a class to a program. An extension may have
// its dot or not. What is missing reads as an empty text.

#include <string>
#include <string_view>

namespace qor::appbase {

std::string GetClassOpenCommand(const std::string& className);
std::string GetExtOpenCommand(std::string_view extension);
/// The first word, or what stands between quotes at the beginning.
std::string ExeFromCommandLine(std::string_view command);
std::string GetAssociatedExe(std::string_view extension);
std::string GetClassExe(const std::string& className);

/// Programs count as one when their file names are the same, in whatever folders.
bool IsClassOfOtherProgram(const std::string& className, const std::string& programPath);
/// The name itself, or else the first of "name.0", "name.1" and so on that no other program has.
std::string MakeFreeClassName(const std::string& name, const std::string& programPath);

struct TFileTypeKeys
{
    std::string Extension;
    std::string ProgramPath;
    /// Empty for one made from the extension.
    std::string ClassName;
    /// What follows the program in the open command; empty for the quoted file name.
    std::string CommandTail;
    /// 0 for none.
    int IconIndex = 0;
    std::string Description;
};

/// Takes the type from another program only with `overwrite`.
bool RegisterFileTypeKeys(const TFileTypeKeys& keys, bool overwrite);
/// With a program, only a type of that program is removed.
bool UnregisterFileType(std::string_view extension, const std::string& programPath = {}, bool deleteClass = false);

} // namespace qor::appbase
