#pragma once

#include "lib/core/BaseObject.h"
#include "platform/system/Points.h"

namespace qor::graphics {

inline constexpr int PortraitOrientation = 1;
inline constexpr int LandscapeOrientation = 2;

/// What a layout needs to know of a printer, in tenths of a millimetre and for the printer's own orientation.
struct TPrinterSheet
{
    TSize PaperSize;
    TRect Margins; ///< The strips that it cannot print on.
    int Orientation = PortraitOrientation;
};

/// How a drawing page lies on printed paper. Lengths are logical units, held for the orientation in force.
class TPageStruct : public core::TBaseObject
{
public:
    /// The drawing page: the workspace that the user sees.
    int PageWidth = 0;
    int PageHeight = 0;
    TRect Margins;
    int Orientation = PortraitOrientation;
    int PaperWidth = 0;
    int PaperHeight = 0;
    /// Across how many sheets the page is printed.
    float PosterX = 1;
    float PosterY = 1;

    TPageStruct() = default;

    /// The values are those for portrait, and are exchanged for landscape. Any other orientation means portrait.
    TPageStruct(TSize sheet, const TRect& margins, int orientation, float posterX = 1, float posterY = 1);

    /// One sheet of the printer's paper, with margins of half an inch.
    static TPageStruct CreateForPrinter(const TPrinterSheet& printer);

    /// Throws `EFail` unless the settings hold a whole layout under the key. It still has to be fitted to the printer.
    static TPageStruct CreateFromIni(std::string_view key);

    /// Also reads the older form, which has neither paper size nor poster factors.
    static TPageStruct Load(core::TBaseStream& stream);

    virtual std::unique_ptr<TPageStruct> Clone() const;
    virtual void Store(core::TBaseStream& stream) const;

    void Assign(const TPageStruct& other) { *this = other; }
    bool operator==(const TPageStruct& other) const;

    /// The poster factors are kept as whole numbers.
    void SaveToIni(std::string_view key) const;

    /// Turns the layout; a value that is no orientation changes nothing.
    void SetOrientation(int orientation);

    /// Goes between the values for landscape and those for portrait; does nothing to a portrait layout.
    void SwapForOrientation();
};

/// Sets the page size from paper and poster factors, less what the printer loses at each seam between two sheets.
/// False, and nothing changes, when that page would leave the logical space or have no room inside its margins.
bool FitPageToPrinter(const TPrinterSheet& printer, TPageStruct& layout);

} // namespace qor::graphics
