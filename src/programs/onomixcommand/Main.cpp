// The onomix command prints the systematic name of each structure in molfiles and SDfiles.

#include "lib/core/Startup.h"
#include "lib/core/Strings.h"
#include "molecule/molfile/LineReader.h"
#include "naming/assembly/Markup.h"
#include "naming/driver/MolfileNaming.h"
#include "naming/state/Preferences.h"

#include <algorithm>
#include <iostream>

namespace {

using namespace qor;
using namespace qor::naming;

enum TStatus
{
    AllNamed = 0,
    SomeRefused = 1,
    BadUsage = 2
};

struct TArguments
{
    bool Help = false;
    bool CAS = false;
    std::vector<std::string_view> Options;
    std::vector<std::string> Files;
};

void PrintUsage(std::ostream& out)
{
    out << "Usage: onomix [--cas] [--option NAME=on|off]... FILE...\n"
           "Prints one name for each molfile or SD record. A structure that is refused gives an empty line,\n"
           "a message on standard error and the status 1.\n\n"
           "  --cas                 CAS index names instead of IUPAC names\n"
           "  --option NAME=on|off  sets one of these options, shown with their defaults:\n";
    const TNamingOptions defaults;
    for (const auto& [name, option] : OptionNames())
        if (!name.starts_with("Reserved"))
            out << "      " << name << (defaults.*option ? "=on\n" : "=off\n");
}

std::optional<TArguments> ParseArguments(std::span<char* const> words)
{
    TArguments arguments;
    for (auto word = words.begin(); word != words.end(); ++word) {
        const std::string_view text = *word;
        if (text == "--help")
            arguments.Help = true;
        else if (text == "--cas")
            arguments.CAS = true;
        else if (text == "--option" && word + 1 != words.end())
            arguments.Options.emplace_back(*++word);
        else if (text.starts_with("--"))
            return std::nullopt;
        else
            arguments.Files.emplace_back(text);
    }
    return arguments.Help || !arguments.Files.empty() ? std::optional(arguments) : std::nullopt;
}

bool SetOption(std::string_view setting)
{
    for (const auto& [name, option] : OptionNames())
        for (const bool on : {true, false})
            if (setting == std::string(name) + (on ? "=on" : "=off")) {
                Preferences().*option = on;
                return true;
            }
    std::cerr << "onomix: unknown setting " << setting << "; see --help\n";
    return false;
}

bool OnlyBlankLinesLeft(molecule::TLineReader reader)
{
    while (!reader.AtEnd())
        if (!core::TrimView(reader.ReadLine()).empty())
            return false;
    return true;
}

bool PrintNames(const std::string& path)
{
    const std::optional<std::string> text = ReadMolfileText(path);
    if (!text) {
        std::cerr << "onomix: Cannot open " << path << '\n';
        return false;
    }
    molecule::TLineReader reader(*text);
    bool allNamed = true;
    for (int record = 1; record == 1 || !OnlyBlankLinesLeft(reader); ++record) {
        const TNamingResult result = NameNextRecord(reader, path);
        std::cout << (result ? MarkupToPlainText(result.Names[0].Name) : "") << std::endl;
        if (!result) {
            std::cerr << "onomix: " << path << ", record " << record << ": " << result.Error << '\n';
            allNamed = false;
        }
    }
    return allNamed;
}

} // namespace

int main(int argc, char** argv)
{
    core::QorSysStartup();
    const std::optional<TArguments> arguments = ParseArguments({argv + 1, argv + argc});
    if (!arguments || arguments->Help) {
        PrintUsage(arguments ? std::cout : std::cerr);
        return arguments ? AllNamed : BadUsage;
    }
    SelectNamingMode(arguments->CAS ? TNamingMode::CAS : TNamingMode::IUPAC);
    if (!std::ranges::all_of(arguments->Options, SetOption))
        return BadUsage;

    bool allNamed = true;
    for (const std::string& path : arguments->Files)
        allNamed = PrintNames(path) && allNamed;
    return allNamed && std::cout ? AllNamed : SomeRefused;
}
