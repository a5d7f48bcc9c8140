#pragma once

#include "platform/gui/drawing/Handles.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

// Printers and print jobs. Names are Windows-1252 where that can hold them, else UTF-8; paths are native.
namespace qor::gui {

/// The printer that is always there. It writes a PDF file.
inline constexpr char PdfPrinterName[] = "PDF";

constexpr int DMORIENT_PORTRAIT = 1;
constexpr int DMORIENT_LANDSCAPE = 2;
constexpr int DMPAPER_LETTER = 1;
constexpr int DMPAPER_A4 = 9;

/// The settings of a printer.
struct DEVMODE
{
    int Orientation = DMORIENT_PORTRAIT;
    int PaperSize = DMPAPER_A4; ///< The code of one of the printer's papers.
    int Copies = 1;
    int PrintQuality = 600; ///< Dots per inch.
    bool Collate = false;
    bool Color = true;

    friend bool operator==(const DEVMODE&, const DEVMODE&) = default;
};

struct TPrinterNames
{
    std::string Device;
    std::string Driver;
    std::string Port;

    friend bool operator==(const TPrinterNames&, const TPrinterNames&) = default;
};

struct TPaper
{
    int Code = 0;
    std::string Name;
    TSize Size; ///< Upright, in tenths of a millimetre.
};

/// Never empty; the default printer comes first.
std::vector<TPrinterNames> EnumPrinters();
std::vector<TPaper> GetPrinterPapers(const std::string& device);
/// Nothing when there is no such printer.
std::optional<DEVMODE> GetDefaultDeviceMode(const std::string& device);

/// Null when there is no such printer. Device pixel (0, 0) is the corner of the printable area.
HDC CreatePrinterDC(const std::string& device, const DEVMODE& mode);
/// Changes paper and orientation for the pages that follow; not within a page.
bool ResetDC(HDC dc, const DEVMODE& mode);

/// Called after each page; answering false aborts the job.
using TAbortProc = std::function<bool(HDC dc, int error)>;
void SetAbortProc(HDC dc, TAbortProc abortProc);

enum class TJobStart
{
    Started,
    Cancelled,
    Failed
};

/// With an output file any printer writes a PDF there. Without one the PDF printer asks the user for it.
TJobStart StartDoc(HDC dc, const std::string& title, const std::string& outputFile = {});
bool StartPage(HDC dc);
bool EndPage(HDC dc);
bool EndDoc(HDC dc);
/// Nothing is printed and no file is left.
bool AbortDoc(HDC dc);

/// A chosen printer with its settings and its device context.
class TPrinter
{
public:
    TPrinter();
    virtual ~TPrinter();

    const std::vector<TPrinterNames>& Printers() const { return m_printers; }
    int PrinterIndex() const { return m_index; }
    /// An index outside the list selects the default printer. Another printer starts from its own settings.
    void SetPrinterIndex(int index);
    /// An empty name selects the default printer. False, and no change, when there is no such printer.
    bool SelectPrinter(const std::string& device);
    const TPrinterNames& Names() const;

    const DEVMODE& DeviceMode() const { return m_mode; }
    /// Releases the device context, so it must not be called during a job.
    void SetDeviceMode(const DEVMODE& mode);

    /// Made on first use; null when the printer has gone.
    HDC Handle();
    void ReleaseHandle();

    /// The printable area in pixels.
    TSize PageSize();

private:
    std::vector<TPrinterNames> m_printers;
    int m_index = -1;
    DEVMODE m_mode;
    TOwned<HDC> m_dc;
};

} // namespace qor::gui
