// Takes each record of the SDfile on standard input through a drawing, a stored picture and back, with its labels
// expanded, and writes it to standard output. With a file name it instead draws all records into that PPM file.

#include "chemobjects/Registration.h"
#include "chemobjects/chemistry/Formula.h"
#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/editing/Editing.h"
#include "chemobjects/model/Structures.h"
#include "document/model/Picture.h"
#include "graphics/ports/DCPort.h"
#include "lib/core/MemStream.h"
#include "molecule/molfile/SDFMolecule.h"
#include "support/Picture.h"

#include <fstream>
#include <iostream>

using namespace qor;
using namespace qor::chemobjects;

namespace {

void PassThrough(const molecule::TMolFile& molFile)
{
    document::TPicture drawn;
    ResolveMolAbbreviations(*AddToPicture(MolFileToEdMol(molFile, &drawn)));
    RefreshPictureMolecules(drawn);
    core::TMemStream stored;
    drawn.WriteTo(stored);
    stored.SeekTo(0);

    const document::TPicture loaded(nullptr, stored);
    core::TMemStream written;
    WriteMolFileFromPicture(loaded, written);
    std::cout << written.Bytes() << ">  <formula>\n"
              << GrossFormulaText(CountElementsAndMasses(loaded).Counts) << "\n\n$$$$\n";
}

void DrawSheet(const std::vector<molecule::TMolFile>& molFiles, const char* fileName)
{
    constexpr TSize Sheet{3200, 3300};
    constexpr int Gap = 90;
    const tests::TTestPicture image({Sheet.Width * 2 / 3, Sheet.Height * 2 / 3});
    gui::SetMapping(image.DC, {gui::MM_ANISOTROPIC, {}, Sheet, {}, image.Size});
    document::TPicture picture;
    TRPoint next{Gap, Gap};
    for (const molecule::TMolFile& molFile : molFiles) {
        auto structure = MolFileToEdMol(molFile, &picture, true);
        const TRRect extent = structure->GetExtent();
        if (next.X + extent.Width() > Sheet.Width)
            next = {Gap, picture.GetExtent().Bottom + Gap};
        structure->MoveBy(next.X - extent.Left, next.Y - extent.Top);
        next.X += extent.Width() + Gap;
        AddToPicture(std::move(structure));
    }
    graphics::TPrnPort port(picture.Resolution());
    const graphics::TPortAttachment attached(port, image.DC);
    picture.DrawAll(port);

    std::ofstream file(fileName, std::ios::binary);
    file << "P6 " << image.Size.Width << ' ' << image.Size.Height << " 255\n";
    for (const gui::COLORREF pixel : image.Pixels())
        file << char(gui::GetRValue(pixel)) << char(gui::GetGValue(pixel)) << char(gui::GetBValue(pixel));
}

} // namespace

int main(int argc, char** argv)
{
    RegisterChemObjects();
    const std::string text(std::istreambuf_iterator<char>(std::cin), {});
    std::vector<molecule::TMolFile> molFiles;
    for (molecule::TLineReader reader(text); !reader.AtEnd();)
        molFiles.push_back(molecule::TSDFMolecule::CreateFromTextFile(reader).MolFile);
    if (argc > 1)
        DrawSheet(molFiles, argv[1]);
    else
        std::ranges::for_each(molFiles, PassThrough);
}
