#pragma once

#include "lib/window/printing/OWLPrinter.h"

namespace qor::window {

/// Answers the questions of page layout, in tenths of a millimetre and for the printer's orientation.
class TQorPrinter : public TOWLPrinter
{
public:
    /// The strips that cannot be printed on; opposite ones are equal.
    TRect GetMargins();
    /// A4 when the paper is unknown.
    TSize GetPaperSize();
    TSize GetPageSizePixels();
    std::vector<gui::TPaper> GetPaperList();
    /// The code of the paper of that upright size, given at 300 units to the inch; else that of the present paper.
    int FindPaperBySize(int width, int height);

    /// Makes the other printer select this one's device.
    virtual void CopySelectionTo(TOWLPrinter& other);

private:
    void RecomputeMargins();

    TRect m_margins;
    /// What the margins were computed for.
    std::string m_cachedDevice;
    gui::DEVMODE m_cachedMode;
};

/// The one printer of the program, made on first use.
TQorPrinter& SharedPrinter();

} // namespace qor::window
