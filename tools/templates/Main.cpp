// Compiles data/templates/templates.txt into the standard template documents and their list.

#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/model/EdMol.h"
#include "exchange/DocumentFile.h"
#include "exchange/builders/TextObjects.h"
#include "lib/core/FileStream.h"
#include "lib/core/Strings.h"
#include "platform/system/File.h"
#include "platform/system/FileSystem.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <iostream>
#include <numbers>
#include <regex>

using namespace qor;
using namespace qor::molecule;
using document::TGraphDocument;

namespace {

/// Draws a structure step by step; templates.txt tells the notation.
class TPen
{
public:
    TMolFile Draw(const std::string& steps)
    {
        static const std::regex token(R"( *(?:(\()|(\))|(?:(\d+)(?:x([\d.]+))?([=#>:]?))?([A-Z][a-z]?)?))");
        for (std::sregex_iterator step(steps.begin(), steps.end(), token), end; step != end; ++step) {
            const std::smatch& part = *step;
            if (part.prefix().length() > 0 ||
                (m_file.Atoms.empty() == part[3].matched && part.length() > 0 && part[6].matched))
                throw std::runtime_error("cannot read \"" + steps + '"');
            if (part[1].matched)
                m_path.push_back(m_path.at(m_path.size() - 1));
            else if (part[2].matched)
                m_path.pop_back();
            else if (part[3].matched)
                Step(std::stod(part[3]), part[4].matched ? std::stod(part[4]) : 1, part[5], part[6]);
            else if (part[6].matched)
                m_path.push_back(AtomAt(0, 0, part[6]));
        }
        return m_file;
    }

private:
    static constexpr double BondLength = 1.33;

    /// Its index; the atom that is there already, if any.
    int AtomAt(double x, double y, const std::string& symbol)
    {
        const auto near = std::ranges::find_if(m_file.Atoms, [&](const TMolFileAtom& atom) {
            return std::hypot(atom.X - x, atom.Y - y) < BondLength / 5;
        });
        const auto index = static_cast<int>(near - m_file.Atoms.begin());
        if (near == m_file.Atoms.end())
            m_file.Atoms.push_back({.X = x, .Y = y, .Symbol = symbol.empty() ? "C" : symbol});
        return index;
    }

    void Step(double degrees, double length, const std::string& bond, const std::string& symbol)
    {
        const double angle = degrees * std::numbers::pi / 180;
        const int from = m_path.at(m_path.size() - 1);
        m_path.back() = AtomAt(m_file.Atoms[from].X + std::cos(angle) * length * BondLength,
                               m_file.Atoms[from].Y + std::sin(angle) * length * BondLength, symbol);
        m_file.Bonds.push_back({.First = from + 1,
                                .Second = m_path.back() + 1,
                                .Type = bond == "="   ? TMolBondType::Double
                                        : bond == "#" ? TMolBondType::Triple
                                                      : TMolBondType::Single,
                                .Stereo = bond == ">"   ? TMolBondStereo::Up
                                          : bond == ":" ? TMolBondStereo::Down
                                                        : TMolBondStereo::None});
    }

    TMolFile m_file;
    std::vector<int> m_path; ///< Where the pen is, after the places of the open branches.
};

struct TDrawing
{
    graphics::TGraphObject* Structure = nullptr;
    graphics::TGraphObject* Caption = nullptr;
};

/// In rows, each structure centred above its caption.
void Arrange(const std::vector<TDrawing>& drawings)
{
    constexpr int Left = 150, Right = 2700, Gap = 110, CaptionGap = 25;
    const auto widthOf = [](const TDrawing& drawing) {
        return std::max(drawing.Structure->GetBounds().Width(), drawing.Caption->GetBounds().Width()) + Gap;
    };
    const auto place = [](graphics::TGraphObject& object, int centre, int top) {
        const TRect bounds = object.GetBounds();
        object.MoveBy(float(centre - (bounds.Left + bounds.Right) / 2), float(top - bounds.Top));
        object.Revalidate();
    };
    int top = Left;
    for (auto first = drawings.begin(), last = first; first != drawings.end(); first = last) {
        int height = 0;
        for (int x = Left; last != drawings.end() && (x += widthOf(*last), x <= Right || last == first); ++last)
            height = std::max(height, last->Structure->GetBounds().Height());
        for (int x = Left; first != last; x += widthOf(*first++)) {
            place(*first->Structure, x + widthOf(*first) / 2,
                  top + (height - first->Structure->GetBounds().Height()) / 2);
            place(*first->Caption, x + widthOf(*first) / 2, top + height + CaptionGap);
        }
        top += height + CaptionGap + Gap;
    }
}

class TTemplateCompiler
{
public:
    explicit TTemplateCompiler(std::string folder) : m_folder(std::move(folder)) {}

    void Take(const std::string& line)
    {
        if (line.starts_with("== "))
            StartDocument(line.substr(3));
        else if (line.starts_with("-- "))
            StartPage(line.substr(3));
        else if (const std::size_t gap = line.find("  "); !line.empty() && !line.starts_with('#'))
            AddDrawing(line.substr(0, gap), core::TrimStr(line.substr(gap)));
    }

    void Finish()
    {
        EndDocument();
        if (!system::WriteWholeFile(system::JoinPath(m_folder, "template.cfg"), m_config + "[User]\n"))
            throw std::runtime_error("cannot write the list");
    }

private:
    void StartDocument(const std::string& name)
    {
        EndDocument();
        const std::string file = "templates/" + std::regex_replace(name, std::regex(" "), "") + ".vx2";
        m_config += "Template = " + name + "," + file + ", FixPage\n";
        m_document = TGraphDocument::CreateNamed(system::JoinPath(m_folder, file));
        m_document->FileName = system::JoinPath(m_folder, file);
        m_document->CurrentPage()->Name = name;
        m_document->CurrentPage()->Layout.SetOrientation(graphics::LandscapeOrientation);
    }

    void StartPage(const std::string& name)
    {
        if (!m_drawings.empty()) {
            Arrange(std::exchange(m_drawings, {}));
            m_document->AddPage();
            m_document->GoToLastPage();
        }
        m_document->CurrentPage()->Name = name;
    }

    void AddDrawing(const std::string& name, const std::string& steps)
    {
        constexpr int CaptionSize = 18;
        document::TPicture& picture = *m_document->CurrentPicture();
        m_drawings.push_back(
            {picture.AddObject(chemobjects::MolFileToEdMol(TPen().Draw(steps), &picture)),
             picture.AddObject(exchange::CreateTextObject(&picture, name, {0, 0, 2000, 100}, true, CaptionSize))});
    }

    void EndDocument()
    {
        if (!m_document)
            return;
        Arrange(std::exchange(m_drawings, {}));
        m_document->GoToFirstPage();
        const auto write = [this](core::TBaseStream& file) { exchange::WriteDocumentFile(*m_document, file); };
        if (!system::ForceDirectories(system::JoinPath(m_folder, "templates")) ||
            !core::SaveStreamToFile(m_document->FileName, write))
            throw std::runtime_error("cannot write " + m_document->FileName);
    }

    std::string m_folder;
    std::string m_config = "[Standard]\n";
    std::unique_ptr<TGraphDocument> m_document;
    std::vector<TDrawing> m_drawings;
};

} // namespace

int main(int argc, char** argv)
{
    try {
        std::ifstream source(argc == 3 ? argv[2] : "");
        if (!source)
            throw std::runtime_error("usage: compile_templates FOLDER SOURCE");
        TTemplateCompiler compiler(argv[1]);
        for (std::string line; std::getline(source, line);)
            compiler.Take(line);
        compiler.Finish();
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
