#pragma once

#include "chemobjects/model/EdMol.h"

// Structures in the files of version 1; docs/FORMAT.md gives the form.
namespace qor::chemobjects {

/// Null when the stream is damaged. The structure is not yet in the picture's list.
std::unique_ptr<TEdMol> ReadVersion1Structure(core::TBaseStream& stream, graphics::TBasePicture* picture);

/// How a version-1 document showed a structure.
struct TVersion1StructureInfo
{
    /// Reads the record with its closing rectangle.
    static TVersion1StructureInfo Read(core::TBaseStream& stream);

    /// Logical units.
    float BondLength() const;

    int PenWidth = 0; ///< Tenths of a millimetre, like the next but one.
    graphics::COLORREF BondColor = graphics::BlackColor;
    int StoredBondLength = 0;
    int FontSize = 0; ///< Points.
    bool ShowAllCarbons = false;
    bool ShowHydrogens = true;
    std::string FontFace;
    graphics::COLORREF LabelColor = graphics::BlackColor;
};

/// Gives the structure the record's styles; sizes of 0 and an empty face change nothing.
void ApplyVersion1Info(TEdMol& structure, const TVersion1StructureInfo& info);

} // namespace qor::chemobjects
