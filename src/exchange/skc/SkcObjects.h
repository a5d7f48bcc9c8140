#pragma once

#include "exchange/builders/ImportedObjects.h"
#include "exchange/skc/SkcRecords.h"

// The objects of an SKC file, each read from the properties that follow its object record. All throw when those are
// damaged.

namespace qor::exchange {

/// What an object has unless it says otherwise.
struct TSkcDefaults
{
    gui::COLORREF PenColor = graphics::BlackColor;
    gui::COLORREF FillColor = graphics::WhiteColor;
    graphics::TGrFontInfo Font;

    /// The font in the pen's colour.
    graphics::TGrFontInfo LabelFont() const { return {Font.Size, Font.Style, PenColor, Font.Face}; }
};

/// In the units of the file.
inline constexpr int DefaultSkcPenWidth = 7;

// These three answer null for an object that shows nothing.

std::unique_ptr<graphics::TGraphObject> ReadSkcShape(TSkcInput& input, TSkcKind kind, const TSkcDefaults& defaults,
                                                     document::TPicture& picture);
std::unique_ptr<graphics::TGraphObject> ReadSkcText(TSkcInput& input, const TSkcDefaults& defaults,
                                                    document::TPicture& picture);
std::unique_ptr<graphics::TGraphObject> ReadSkcLabel(TSkcInput& input, TSkcKind kind, const TSkcDefaults& defaults,
                                                     document::TPicture& picture);

/// Takes its properties one record at a time, since a level may lie between them.
struct TMDLAtomProp
{
    explicit TMDLAtomProp(const TSkcDefaults& defaults) : Font(defaults.LabelFont()) {}

    void Take(TSkcRecord& record);

    TRPoint Position;
    float Z = 0;
    const molecule::TElement* Element = nullptr;
    std::string Label;
    bool NotList = false;
    std::optional<int> Number;
    std::optional<int> Charge;
    int Radical = 0;
    int Mass = Skc::MassOffset;
    int Valence = 0;
    unsigned Flags = 0;
    int HydrogenPosition = 0;
    int HydrogenDisplay = 0;
    int HalfNumberSize = 6;
    graphics::TGrFontInfo Font;
};

/// Its widths are still those of the file.
struct TMDLBond
{
    TMDLBond(TSkcInput& input, const TSkcDefaults& defaults);

    /// Positions among the objects of the level.
    int First = -1;
    int Second = -1;
    int Order = 1;
    int Stereo = 0;
    int Side = 0;
    bool OtherForm = false;
    int WedgeWidth = 30;
    /// Between hashes; for a multiple bond, between its lines in percent of its length.
    int Spacing = 18;
    int PenWidth = DefaultSkcPenWidth;
    gui::COLORREF Color;
};

/// The atoms come with their positions among the objects of the level. Throws when a bond names another position.
std::unique_ptr<chemobjects::TEdMol> MakeSkcStructure(std::span<const std::pair<int, TMDLAtomProp>> atoms,
                                                      std::span<const TMDLBond> bonds, document::TPicture& picture);

} // namespace qor::exchange
