// compile_radicals TABLE SCRIPT: turns the table of radicals into a resource script.

#include "DrawnSmiles.h"
#include "lib/core/MemStream.h"
#include "lib/core/Strings.h"
#include "panels/radicals/Radicals.h"

#include <fstream>
#include <iostream>
#include <map>
#include <sstream>

namespace {

using namespace qor;
using namespace qor::panels;

struct TTable
{
    TRadicals Radicals;
    std::map<int, std::string> ShortNames;
};

TPoint ReadCell(std::istream& fields)
{
    TPoint cell;
    char comma = 0;
    if (!(fields >> cell.X >> comma >> cell.Y) || comma != ',')
        throw std::runtime_error("a column,row is expected");
    return cell;
}

std::string ReadText(std::istream& fields, char end = '\n')
{
    std::string text;
    if (!std::getline(fields, text, end))
        throw std::runtime_error("the line is cut short");
    return core::TrimStr(text);
}

void ReadLine(const std::string& line, TTable& table)
{
    std::istringstream fields(line);
    std::string first;
    if (!(fields >> first) || first.starts_with('#'))
        return;
    const TPoint cell = ReadCell(fields);
    if (first == "box") {
        const TPoint last = ReadCell(fields);
        table.Radicals.Captions.push_back({ReadText(fields), {cell.X, cell.Y, last.X, last.Y}});
        return;
    }

    const int id = std::stoi(first);
    if (std::string shortName; fields >> shortName && shortName != "-")
        table.ShortNames[id] = shortName;
    const std::string name = ReadText(fields, '|');
    if (!table.Radicals.Add({tools::ParseDrawnSmiles(ReadText(fields), RadicalBondLength), id, name, cell}))
        throw std::runtime_error("the identifier is taken");
}

void WriteScript(std::ostream& script, const TTable& table)
{
    core::TMemStream stream;
    table.Radicals.WriteTo(stream);
    stream.SeekTo(0);
    // A number in a script is a 16-bit word, so an odd byte at the end goes as a text.
    script << RadicalsResource << ' ' << RadicalsResourceType << "\n{\n";
    while (stream.BytesLeft() > 1)
        script << stream.ReadWord() << ",\n";
    if (stream.BytesLeft() == 1)
        script << "\"\\x" << std::hex << int{stream.ReadByte()} << std::dec << "\"\n";
    script << "}\n\nSTRINGTABLE\n{\n";
    for (const auto& [id, name] : table.ShortNames)
        script << RadicalShortNames + id << " \"" << name << "\"\n";
    script << "}\n";
}

} // namespace

int main(int argc, char** argv)
{
    std::ifstream source(argc == 3 ? argv[1] : "");
    if (!source) {
        std::cerr << "usage: compile_radicals TABLE SCRIPT\n";
        return 2;
    }

    TTable table;
    int lineNumber = 1;
    try {
        for (std::string line; std::getline(source, line); ++lineNumber)
            ReadLine(line, table);
    } catch (const std::exception& error) {
        std::cerr << argv[1] << ':' << lineNumber << ": " << error.what() << '\n';
        return 1;
    }

    std::ofstream script(argv[2]);
    WriteScript(script, table);
    return script.flush() ? 0 : 1;
}
