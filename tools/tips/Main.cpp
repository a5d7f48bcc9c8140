// Compiles the texts of data/tips into tips databases.

#include "lib/core/Paths.h"
#include "platform/system/FileSystem.h"
#include "tips/TipsDB.h"

#include <fstream>
#include <iostream>
#include <regex>

using namespace qor;

namespace {

std::string ToRtf(std::string text)
{
    text = std::regex_replace(text, std::regex(R"(\*(.+?)\*)"), R"({\b $1})");
    text = std::regex_replace(text, std::regex(R"(_(\d+))"), R"({\sub $1})");
    return R"({\rtf1\ansi{\fonttbl{\f0 Arial;}}\f0\fs20 )" + text + "}";
}

bool Compile(const std::string& source, const std::string& target)
{
    tips::TTipsDB database;
    int caption = tips::NoCaption;
    std::ifstream lines(source);
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with("== ")) {
            caption = database.Captions.AddOrFind(line.substr(3));
        } else if (!line.empty() && !line.starts_with('#')) {
            if (!database.CurrentTip().Rtf.empty())
                database.AddNewTip();
            database.CurrentTip() = {ToRtf(line), caption};
        }
    }
    return lines.eof() && database.SaveAs(target);
}

} // namespace

int main(int argc, char** argv)
{
    for (int i = 2; i < argc; ++i) {
        const std::string name = core::ForceExtension(core::ExtractFileNameSafe(argv[i]), "tdb");
        if (!Compile(argv[i], system::JoinPath(argv[1], name))) {
            std::cerr << argv[i] << ": cannot be compiled to " << name << '\n';
            return 1;
        }
    }
}
