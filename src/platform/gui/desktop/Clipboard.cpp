#include "platform/gui/Clipboard.h"

#include "platform/gui/MessageQueue.h"
#include "platform/gui/Screen.h"
#include "platform/gui/toolkit/Convert.h"
#include "platform/gui/toolkit/TextWidgets.h"
#include "platform/gui/toolkit/Toolkit.h"

#include <QApplication>
#include <QBuffer>
#include <QClipboard>
#include <QImage>
#include <QMimeData>
#include <QPainter>
#include <QUrl>

#include <map>

namespace qor::gui {
namespace {

constexpr unsigned FirstRegisteredFormat = 0xC000;
constexpr int BitmapFileHeaderSize = 14;

struct TClipboardState
{
    // The bitmap travels under a name of ours too, so that it comes back byte for byte.
    std::map<unsigned, QString> Types{{CF_TEXT, "text/plain"},
                                      {CF_METAFILEPICT, "image/x-wmf"},
                                      {CF_DIB, "application/x-qorsoft-dib"},
                                      {CF_ENHMETAFILE, "image/x-emf"}};
    std::optional<QStringList> Offered;
    std::vector<HWND> Viewers;
    bool Watching = false;
};

TClipboardState& State()
{
    return Immortal<TClipboardState>();
}

void ContentsChanged()
{
    State().Offered.reset();
    std::erase_if(State().Viewers, [](HWND window) { return !PostMessage(window, WM_DRAWCLIPBOARD); });
}

QClipboard& Clipboard()
{
    EnsureToolkit();
    if (!std::exchange(State().Watching, true))
        QObject::connect(QApplication::clipboard(), &QClipboard::dataChanged, ContentsChanged);
    return *QApplication::clipboard();
}

QString TypeOf(unsigned format)
{
    const auto found = State().Types.find(format);
    return found == State().Types.end() ? QString() : found->second;
}

QString TypeForName(std::string_view name)
{
    if (system::SameText(name, "Rich Text Format"))
        return "text/rtf";
    const QString text = QtText(name).toLower();
    return text.contains('/') ? text
                              : "application/x-qorsoft-" + QUrl::toPercentEncoding(QString(text).replace(' ', '-'));
}

/// With no offset in the file header, the reader takes the bits to follow the colours.
QImage ImageFromDib(const std::string& dib)
{
    return QImage::fromData(QByteArray("BM").leftJustified(BitmapFileHeaderSize, '\0') + QByteArray::fromStdString(dib),
                            "BMP");
}

std::optional<std::string> DibFromImage(const QImage& image)
{
    QImage opaque(image.size(), QImage::Format_RGB32);
    opaque.fill(Qt::white);
    if (image.isNull())
        return std::nullopt;
    QPainter(&opaque).drawImage(opaque.rect(), image);
    QBuffer file;
    opaque.save(&file, "BMP");
    return file.data().mid(BitmapFileHeaderSize).toStdString();
}

} // namespace

unsigned RegisterClipboardFormat(std::string_view name)
{
    const QString type = TypeForName(name);
    auto& types = State().Types;
    for (const auto& [format, known] : types)
        if (known == type)
            return format;
    const unsigned format = std::max(types.rbegin()->first + 1, FirstRegisteredFormat);
    types[format] = type;
    return format;
}

void SetClipboardData(const std::vector<TClipboardEntry>& entries)
{
    QClipboard& clipboard = Clipboard();
    auto data = std::make_unique<QMimeData>();
    for (const auto& [format, bytes] : entries) {
        if (format == CF_TEXT)
            data->setText(QtText(WithoutCr(bytes.c_str())));
        else if (const QString type = TypeOf(format); !type.isEmpty())
            data->setData(type, QByteArray::fromStdString(bytes));
        if (const QImage image = format == CF_DIB ? ImageFromDib(bytes) : QImage(); !image.isNull())
            data->setImageData(image);
    }
    clipboard.setMimeData(data.release());
    State().Offered.reset();
}

std::optional<std::string> GetClipboardData(unsigned format)
{
    const QMimeData* data = Clipboard().mimeData();
    if (!data)
        return std::nullopt;
    if (format == CF_TEXT)
        return data->hasText() ? std::optional(WithCrLf(SuiteText(data->text()))) : std::nullopt;
    if (data->hasFormat(TypeOf(format)))
        return data->data(TypeOf(format)).toStdString();
    return format == CF_DIB && data->hasImage() ? DibFromImage(data->imageData().value<QImage>()) : std::nullopt;
}

bool IsClipboardFormatAvailable(unsigned format)
{
    if (!State().Offered) {
        const QMimeData* data = Clipboard().mimeData();
        State().Offered = data ? data->formats() : QStringList();
    }
    const QStringList& offered = *State().Offered;
    return offered.contains(TypeOf(format)) || (format == CF_DIB && offered.contains("application/x-qt-image"));
}

bool OwnsClipboard()
{
    return Clipboard().ownsClipboard();
}

void SetClipboardViewer(HWND window)
{
    Clipboard();
    if (PostMessage(window, WM_DRAWCLIPBOARD))
        State().Viewers.push_back(window);
}

} // namespace qor::gui
