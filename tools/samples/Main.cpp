// Writes the sample document with a table and spectra of each kind.

#include "Sample1D.h"
#include "Sample2D.h"
#include "exchange/DocumentFile.h"
#include "lib/core/FileStream.h"
#include "platform/system/File.h"
#include "platform/system/FileSystem.h"
#include "spectra/table/GraphTable.h"
#include "spectra/twod/StyleInfo.h"

#include <iostream>

using namespace qor;
using namespace qor::spectra;

namespace {

constexpr float IntoMargins = 90;

void AddShiftTable(document::TPicture& picture)
{
    auto& table = picture.Emplace<TGraphTable>();
    for (const char* title : {"~bGroup", "~bShift (ppm)", "~bProtons"})
        table.AddColumn(title, 1);
    for (const TSampleMultiplet& multiplet : SampleMultiplets) {
        table.AddRow();
        table.SetLastRowCell(0, multiplet.Name);
        table.SetLastRowCell(1, core::RealToStrFmt(-1, 2, multiplet.Shift));
        table.SetLastRowCell(2, std::to_string(multiplet.Protons));
    }
    table.AutoFitColumns(0, -1);
    table.Rect = {1400, 1850, 1400, 1850};
    table.Rect = table.NaturalRect();
}

void AddRasterAndContours(document::TPicture& picture)
{
    TD2GraphSpectrum &raster = AddSampleSpectrum(picture), &contours = AddSampleSpectrum(picture);
    raster.Rect = {100, 1930, 1220, 3050};
    contours.Rect = {1240, 2083, 2200, 3050};
    raster.Ruler.Digits = contours.Ruler.Digits = 3;

    TD2GraphSpectrumStyleInfo style;
    style.PlotStyle = TPlotStyle::Contours;
    style.Contours = 4;
    style.ShowHorzTrace = style.ShowVertTrace = style.ShowLabels = TTriState::Off;
    style.Grid = TTriState::On;
    style.ApplyTo(contours);
}

} // namespace

int main(int argc, char** argv)
{
    if (argc != 2) {
        std::cerr << "usage: write_samples FOLDER\n";
        return 1;
    }
    const std::string folder = system::JoinPath(argv[1], "samples"), path = system::JoinPath(folder, "spectra.vx2");
    const auto document = document::TGraphDocument::CreateNamed(path);
    document::TPicture& picture = document->CurrentPage()->Picture();
    AddSampleProtonSpectrum(picture);
    AddSampleCarbonSpectrum(picture);
    AddRasterAndContours(picture);
    AddShiftTable(picture);
    for (graphics::TGraphObject* object : picture.Objects)
        object->MoveBy(IntoMargins, IntoMargins);
    picture.RevalidateAll();

    const auto write = [&document](core::TBaseStream& file) { exchange::WriteDocumentFile(*document, file); };
    if (!system::ForceDirectories(folder) || !core::SaveStreamToFile(path, write)) {
        std::cerr << "cannot write " << path << '\n';
        return 1;
    }
}
