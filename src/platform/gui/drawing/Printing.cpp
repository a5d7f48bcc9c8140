#include "platform/gui/drawing/Printing.h"

#include "platform/gui/CommonDialogs.h"
#include "platform/gui/Screen.h"
#include "platform/gui/drawing/PainterContext.h"
#include "platform/system/CodePages.h"
#include "platform/system/File.h"

#include <QBuffer>
#include <QFileInfo>
#include <QPdfWriter>
#include <QPrinter>
#include <QPrinterInfo>
#include <QProcess>

namespace qor::gui {
namespace {

using namespace qor::system;

constexpr int FirstCustomPaperCode = 256;
constexpr int LowestResolution = 72;
constexpr int HighestResolution = 2400;

QString ToQString(const std::string& text)
{
    return QString::fromStdU16String(Utf8ToUtf16(text));
}

/// A name that Windows-1252 cannot hold stays UTF-8, so that it can be shown and found again.
std::string ToName(const QString& text)
{
    const std::string narrow = FromUtf8(text.toStdString());
    return ToQString(narrow) == text ? narrow : text.toStdString();
}

/// Null for the PDF printer and for one that does not exist.
QPrinterInfo QueueOf(const std::string& device)
{
    if (device == PdfPrinterName)
        return {};
    EnsureToolkit();
    return QPrinterInfo::printerInfo(ToQString(device));
}

QList<QPageSize> PageSizesOf(const QPrinterInfo& queue)
{
    QList<QPageSize> sizes = queue.supportedPageSizes();
    if (sizes.isEmpty()) {
        for (const auto id :
             {QPageSize::A4, QPageSize::Letter, QPageSize::Legal, QPageSize::ExecutiveStandard, QPageSize::Tabloid,
              QPageSize::A2, QPageSize::A3, QPageSize::A5, QPageSize::JisB4, QPageSize::JisB5})
            sizes << QPageSize(id);
    }
    return sizes;
}

/// Of several papers of one size, such as A4 with and without a border, the first has the standard code.
int PaperCode(const QList<QPageSize>& sizes, qsizetype index)
{
    const int code = sizes[index].windowsId();
    const bool isFirst =
        std::ranges::find(sizes, code, [](const QPageSize& size) { return size.windowsId(); }) == sizes.begin() + index;
    return isFirst && code > 0 && code < FirstCustomPaperCode ? code : FirstCustomPaperCode + static_cast<int>(index);
}

/// Qt leaves the margins of the upright sheet on a turned page. Which way a driver turns it is not known, so
/// opposite edges both get the wider margin.
QMarginsF TurnedMargins(const QMarginsF& upright)
{
    const double ends = std::max(upright.top(), upright.bottom());
    const double sides = std::max(upright.left(), upright.right());
    return {ends, sides, ends, sides};
}

QPageSize PageSizeFor(const QList<QPageSize>& sizes, int code)
{
    for (qsizetype i = 0; i < sizes.size(); ++i) {
        if (PaperCode(sizes, i) == code)
            return sizes[i];
    }
    return sizes.front();
}

std::string AskForPdfFile(const std::string& title)
{
    TFileDialog dialog{.Title = "Print to PDF",
                       .FileName = QFileInfo(ToQString(title)).completeBaseName().toStdString() + ".pdf",
                       .Filters = {{"PDF Documents (*.pdf)", "*.pdf"}},
                       .DefaultExtension = "pdf"};
    return GetSaveFileName(dialog) ? dialog.FileName : std::string();
}

/// Hands a finished document to CUPS.
bool Spool(const QString& queue, const QString& title, const DEVMODE& mode, const QPageSize& paper,
           const QByteArray& pdf)
{
    QProcess lp;
    lp.start("lp", {"-s", "-d", queue, "-t", title, "-n", QString::number(std::max(1, mode.Copies)), "-o",
                    "media=" + paper.key(), "-o", mode.Collate ? "collate=true" : "collate=false", "-o",
                    mode.Color ? "print-color-mode=auto" : "print-color-mode=monochrome", "-o", "print-scaling=none"});
    lp.write(pdf);
    lp.closeWriteChannel();
    return lp.waitForFinished() && lp.exitStatus() == QProcess::NormalExit && lp.exitCode() == 0;
}

class TPrinterContext : public TPainterContext
{
public:
    TPrinterContext(const QPrinterInfo& queue, const DEVMODE& mode);
    ~TPrinterContext() override { AbortDoc(); }

    TDeviceKind Kind() const override { return TDeviceKind::Printer; }
    QRect Bounds() const override { return {QPoint(), m_printable.size()}; }
    int Capability(TDeviceCap cap) const override;

    bool Reset(const DEVMODE& mode);
    TJobStart StartDoc(const std::string& title, std::string outputFile);
    bool StartPage();
    bool EndPage(HDC dc);
    bool EndDoc();
    bool AbortDoc();

    TAbortProc AbortProc;

protected:
    QPainter* BeginDrawing(const QRect& area) override;

private:
    enum class TPhase
    {
        Idle,
        BetweenPages,
        InPage
    };

    bool Deliver();
    void CloseJob();

    const int m_resolution;
    const QList<QPageSize> m_pageSizes;
    DEVMODE m_mode;
    QPageLayout m_layout;
    QRect m_printable;
    TPhase m_phase = TPhase::Idle;
    std::uint64_t m_painterStamp = 0;
    std::optional<QPrinter> m_printer; ///< Knows the margins of a real printer.

    // Every job is a PDF made in memory and delivered whole or not at all: Qt cannot take back a job that it has begun.
    std::string m_outputFile;
    QBuffer m_output;
    std::optional<QPdfWriter> m_pdf;
    QPainter m_painter;
};

TPrinterContext::TPrinterContext(const QPrinterInfo& queue, const DEVMODE& mode)
    : m_resolution(std::clamp(mode.PrintQuality > 0 ? mode.PrintQuality : DEVMODE{}.PrintQuality, LowestResolution,
                              HighestResolution)),
      m_pageSizes(PageSizesOf(queue))
{
    if (!queue.isNull())
        m_printer.emplace(queue, QPrinter::HighResolution);
    Reset(mode);
}

int TPrinterContext::Capability(TDeviceCap cap) const
{
    switch (cap) {
    case HORZSIZE:
        return qRound(m_layout.paintRect(QPageLayout::Millimeter).width());
    case VERTSIZE:
        return qRound(m_layout.paintRect(QPageLayout::Millimeter).height());
    case HORZRES:
        return m_printable.width();
    case VERTRES:
        return m_printable.height();
    case LOGPIXELSX:
    case LOGPIXELSY:
        return m_resolution;
    case PHYSICALWIDTH:
        return m_layout.fullRectPixels(m_resolution).width();
    case PHYSICALHEIGHT:
        return m_layout.fullRectPixels(m_resolution).height();
    case PHYSICALOFFSETX:
        return m_printable.x();
    case PHYSICALOFFSETY:
        return m_printable.y();
    default:
        return TContext::Capability(cap);
    }
}

bool TPrinterContext::Reset(const DEVMODE& mode)
{
    if (m_phase == TPhase::InPage)
        return false;
    m_mode = mode;
    const auto orientation = mode.Orientation == DMORIENT_LANDSCAPE ? QPageLayout::Landscape : QPageLayout::Portrait;
    m_layout = QPageLayout(PageSizeFor(m_pageSizes, mode.PaperSize), orientation, {});
    if (m_printer) {
        m_printer->setPageSize(m_layout.pageSize());
        const QPageLayout upright = m_printer->pageLayout();
        const QMarginsF margins = upright.minimumMargins();
        m_layout =
            QPageLayout(m_layout.pageSize(), orientation,
                        orientation == QPageLayout::Landscape ? TurnedMargins(margins) : margins, upright.units());
    }
    m_printable = m_layout.paintRectPixels(m_resolution);
    return true;
}

TJobStart TPrinterContext::StartDoc(const std::string& title, std::string outputFile)
{
    if (m_phase != TPhase::Idle)
        return TJobStart::Failed;
    if (outputFile.empty() && !m_printer && (outputFile = AskForPdfFile(title)).empty())
        return TJobStart::Cancelled;
    m_outputFile = std::move(outputFile);
    if (!m_outputFile.empty() && !TFile(m_outputFile, TFileAccess::Write, TFileCreation::Replace).IsOpen())
        return TJobStart::Failed;
    m_output.open(QIODevice::WriteOnly | QIODevice::Truncate);
    m_pdf.emplace(&m_output);
    m_pdf->setResolution(m_resolution);
    m_pdf->setTitle(ToQString(title));
    m_phase = TPhase::BetweenPages;
    return TJobStart::Started;
}

bool TPrinterContext::StartPage()
{
    if (m_phase != TPhase::BetweenPages)
        return false;
    m_pdf->setPageLayout(m_layout);
    if (!(m_painter.isActive() ? m_pdf->newPage() : m_painter.begin(&*m_pdf)))
        return false;
    // Else images go into the job as JPEG, which takes the colour out of thin lines.
    m_painter.setRenderHint(QPainter::LosslessImageRendering);
    m_painterStamp = 0;
    m_phase = TPhase::InPage;
    return true;
}

bool TPrinterContext::EndPage(HDC dc)
{
    if (m_phase != TPhase::InPage)
        return false;
    m_phase = TPhase::BetweenPages;
    if (!AbortProc || AbortProc(dc, 0))
        return true;
    AbortDoc();
    return false;
}

bool TPrinterContext::EndDoc()
{
    if (m_phase == TPhase::Idle)
        return false;
    const bool done = !m_painter.isActive() || (m_painter.end() && Deliver());
    CloseJob();
    return done;
}

bool TPrinterContext::Deliver()
{
    const QByteArray& pdf = m_output.data();
    if (m_outputFile.empty())
        return Spool(m_printer->printerName(), m_pdf->title(), m_mode, m_layout.pageSize(), pdf);
    return WriteWholeFile(m_outputFile, {pdf.constData(), std::size_t(pdf.size())});
}

bool TPrinterContext::AbortDoc()
{
    if (m_phase == TPhase::Idle)
        return false;
    if (m_painter.isActive())
        m_painter.end();
    CloseJob();
    return true;
}

void TPrinterContext::CloseJob()
{
    m_pdf.reset();
    m_output.close();
    m_output.setData({});
    m_phase = TPhase::Idle;
}

QPainter* TPrinterContext::BeginDrawing(const QRect&)
{
    if (m_phase != TPhase::InPage)
        return nullptr;
    if (std::exchange(m_painterStamp, State.ClipStamp) != State.ClipStamp)
        SetUp(m_painter, {}, {});
    return &m_painter;
}

TPrinterContext* FindPrinter(HDC dc)
{
    return FindContextOf<TPrinterContext>(dc);
}

} // namespace

std::vector<TPrinterNames> EnumPrinters()
{
    EnsureToolkit();
    QStringList queues = QPrinterInfo::availablePrinterNames();
    queues.removeAll(PdfPrinterName);
    if (const qsizetype preferred = queues.indexOf(QPrinterInfo::defaultPrinterName()); preferred > 0)
        queues.move(preferred, 0);
    std::vector<TPrinterNames> printers;
    for (const QString& queue : queues)
        printers.push_back({ToName(queue), "CUPS", "CUPS"});
    printers.push_back({PdfPrinterName, PdfPrinterName, "FILE:"});
    return printers;
}

std::vector<TPaper> GetPrinterPapers(const std::string& device)
{
    const QPrinterInfo queue = QueueOf(device);
    if (queue.isNull() && device != PdfPrinterName)
        return {};
    const QList<QPageSize> sizes = PageSizesOf(queue);
    std::vector<TPaper> papers;
    for (qsizetype i = 0; i < sizes.size(); ++i) {
        const QSize tenths = (sizes[i].size(QPageSize::Millimeter) * 10).toSize();
        papers.push_back({PaperCode(sizes, i), ToName(sizes[i].name()), {tenths.width(), tenths.height()}});
    }
    return papers;
}

std::optional<DEVMODE> GetDefaultDeviceMode(const std::string& device)
{
    if (device == PdfPrinterName)
        return DEVMODE{};
    const QPrinterInfo queue = QueueOf(device);
    if (queue.isNull())
        return {};
    const QList<QPageSize> sizes = PageSizesOf(queue);
    return DEVMODE{.PaperSize = PaperCode(sizes, std::max<qsizetype>(0, sizes.indexOf(queue.defaultPageSize()))),
                   .Color = queue.defaultColorMode() == QPrinter::Color};
}

HDC CreatePrinterDC(const std::string& device, const DEVMODE& mode)
{
    const QPrinterInfo queue = QueueOf(device);
    if (queue.isNull() && device != PdfPrinterName)
        return {};
    EnsureToolkit();
    return AddContext(std::make_unique<TPrinterContext>(queue, mode));
}

bool ResetDC(HDC dc, const DEVMODE& mode)
{
    TPrinterContext* printer = FindPrinter(dc);
    return printer && printer->Reset(mode);
}

void SetAbortProc(HDC dc, TAbortProc abortProc)
{
    if (TPrinterContext* printer = FindPrinter(dc))
        printer->AbortProc = std::move(abortProc);
}

TJobStart StartDoc(HDC dc, const std::string& title, const std::string& outputFile)
{
    TPrinterContext* printer = FindPrinter(dc);
    return printer ? printer->StartDoc(title, outputFile) : TJobStart::Failed;
}

bool StartPage(HDC dc)
{
    TPrinterContext* printer = FindPrinter(dc);
    return printer && printer->StartPage();
}

bool EndPage(HDC dc)
{
    TPrinterContext* printer = FindPrinter(dc);
    return printer && printer->EndPage(dc);
}

bool EndDoc(HDC dc)
{
    TPrinterContext* printer = FindPrinter(dc);
    return printer && printer->EndDoc();
}

bool AbortDoc(HDC dc)
{
    TPrinterContext* printer = FindPrinter(dc);
    return printer && printer->AbortDoc();
}

} // namespace qor::gui
