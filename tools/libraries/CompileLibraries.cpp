// compile_libraries FOLDER styles.txt labels.txt: writes the standard styles and the standard labels into the folder.

#include "chemobjects/labels/Shorthand.h"
#include "lib/core/FileStream.h"
#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"
#include "panels/styles/PnlStyleList.h"

#include <fstream>
#include <iostream>
#include <set>
#include <sstream>

using namespace qor;

namespace {

void Require(bool condition, const std::string& complaint)
{
    if (!condition)
        throw std::runtime_error(complaint);
}

/// Without comments and empty lines.
std::vector<std::string> LinesOf(const std::string& path)
{
    std::ifstream file(path);
    Require(file.is_open(), "cannot read " + path);
    std::vector<std::string> lines;
    for (std::string line; std::getline(file, line);)
        if (line = core::TrimStr(line); !line.empty() && !line.starts_with('#'))
            lines.push_back(line);
    return lines;
}

void ApplySetting(panels::TPnlStyleRec& style, const std::string& line)
{
    constexpr double HalfPointsPerPoint = 2, UnitsPerPoint = 300.0 / 72;
    std::istringstream words(line);
    const auto word = [&] {
        std::string text;
        words >> text;
        return text;
    };
    const auto points = [&](double factor) {
        double value = 0;
        Require(words >> value && value > 0, "a number is missing: " + line);
        return std::max(1, core::TrueRound(value * factor));
    };

    const std::string key = word();
    if (key == "font") {
        style.AtomStyle.SetFontAll(core::TrimView(std::string_view(line).substr(key.size())));
    } else if (key == "sizes") {
        const int symbol = points(HalfPointsPerPoint);
        const int index = points(HalfPointsPerPoint);
        style.AtomStyle.SetSizes(symbol, index, index);
    } else if (key == "length") {
        style.BondLength = points(UnitsPerPoint);
    } else if (key == "lines") {
        const int width = points(UnitsPerPoint);
        style.BondStyle.SetSpacing(width, points(UnitsPerPoint));
    } else if (key == "wedges") {
        const int width = points(UnitsPerPoint);
        const int pen = style.BondStyle.Pen(chemobjects::TBondKind::Single).Width;
        style.BondStyle.SetWedge(pen, width, points(UnitsPerPoint));
    } else {
        const std::string shown = word();
        Require(key == "carbons" && (shown == "none" || shown == "terminal" || shown == "all"), "unknown: " + line);
        style.AtomStyle.Display.ShowAllCarbons = shown == "all";
        style.AtomStyle.Display.ShowTerminalCarbons = shown != "none";
    }
}

void CompileStyles(const std::string& source, const std::string& target)
{
    std::vector<std::pair<std::string, panels::TPnlStyleRec>> styles;
    for (const std::string& line : LinesOf(source)) {
        if (line.starts_with('[') && line.ends_with(']')) {
            styles.emplace_back().first = line.substr(1, line.size() - 2);
        } else {
            Require(!styles.empty(), "outside a style: " + line);
            ApplySetting(styles.back().second, line);
        }
    }

    Require(panels::CreateNamedRecordsFile(target), "cannot write " + target);
    panels::TPnlStyleList library(target, false);
    for (const auto& [name, style] : styles)
        Require(library.IndexOfName(name) < 0 && library.AppendRecord(name, style) >= 0, "cannot add " + name);
}

void CompileLabels(const std::string& source, const std::string& target)
{
    constexpr int OneSingleBond[] = {1};
    std::set<std::string> labels;
    for (const std::string& line : LinesOf(source)) {
        const std::string label = line.substr(0, line.find(' '));
        Require(chemobjects::BuildShorthand(label, OneSingleBond).has_value(), label + " does not expand");
        Require(labels.insert(label).second, label + " is listed twice");
    }
    const auto write = [&](core::TBaseStream& stream) {
        for (const std::string& label : labels)
            stream.WriteShortString(label);
    };
    Require(core::SaveStreamToFile(target, write), "cannot write " + target);
}

} // namespace

int main(int argc, char** argv)
{
    try {
        Require(argc == 4, "usage: compile_libraries FOLDER styles.txt labels.txt");
        const std::string folder = argv[1];
        CompileStyles(argv[2], folder + "/BasicStl.vx");
        CompileLabels(argv[3], folder + "/BasicLab.vx");
        return 0;
    } catch (const std::exception& error) {
        std::cerr << "compile_libraries: " << error.what() << '\n';
        return 1;
    }
}
