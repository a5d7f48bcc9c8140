#pragma once

#include "document/model/GraphDocument.h"
#include "lib/window/printing/PrintLog.h"

namespace qor::window {
class TQorPrinter;
}

namespace qor::shell {

class TQorPrintingAbortDlg;

enum class TRangeKind : std::uint8_t
{
    AllPages = 1,
    PageRange = 3,
    CurrentPage = 4
};

struct TPrintSettings
{
    TRangeKind Range = TRangeKind::AllPages;
    /// Indexes; they are held to the document's pages.
    int FromPage = 0;
    int ToPage = 0;
    int Copies = 1;
    bool Collate = false;
    /// Each sheet of a document of several pages tells its page.
    bool PageNumbers = false;
    /// A PDF file that takes the job in the printer's place.
    std::string OutputFile;
};

enum class TPrintResult
{
    Printed,
    Cancelled,
    /// The call that failed is in the file `PrintLogName()`.
    Failed
};

/// Asks for range and copies; false when the user cancels.
bool RunPrintDialog(window::TQorPrinter& printer, TPrintSettings& settings, int pageCount, bool noPageNumbers);

/// Prints for one Print command. While it does, the owner window is disabled and messages flow.
class TDocPrintManager : public core::TBaseObject
{
public:
    /// The title is the program's.
    TDocPrintManager(std::string title, window::TQorPrinter& printer);
    ~TDocPrintManager() override;

    virtual bool SetupDialog(int pageCount, bool noPageNumbers);

    TPrintResult PrintDocument(gui::HWND owner, const document::TGraphDocument& document, const std::string& name);
    /// Shows no progress.
    TPrintResult PrintPicture(gui::HWND owner, const document::TPicture& picture, const std::string& name,
                              const graphics::TPageStruct& layout);

    TPrintSettings Settings;

protected:
    virtual std::unique_ptr<TQorPrintingAbortDlg> CreateAbortDialog(std::string_view name, std::int64_t totalSteps);

private:
    class TJob;

    std::string m_title;
    window::TQorPrinter& m_printer;
};

} // namespace qor::shell
