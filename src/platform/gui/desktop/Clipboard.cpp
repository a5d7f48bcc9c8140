#include "platform/gui/Clipboard.h"

#include "platform/gui/MessageQueue.h"
#include "platform/gui/Screen.h"
#include "platform/gui/drawing/Bitmaps.h"
#include "platform/gui/drawing/PlaceableMetafile.h"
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
    const QStringList mediaTypes{"application", "chemical", "image", "text"};
    return text.contains('/') && mediaTypes.contains(text.section('/', 0, 0))
               ? text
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

/// On white, and fine enough to be printed.
QByteArray PngFromMetafile(const QByteArray& bytes)
{
    constexpr double PixelsPerInch = 300, LongestSide = 4096, InchesPerMetre = 1000 / 25.4;
    const auto picture = ReadPlaceableMetafile({bytes.constData(), static_cast<std::size_t>(bytes.size())});
    if (!picture || picture->UnitsPerInch == 0 || picture->Size.Width <= 0 || picture->Size.Height <= 0)
        return {};
    const auto [width, height] = picture->Size;
    const double scale = std::min(PixelsPerInch / picture->UnitsPerInch, LongestSide / std::max(width, height));
    const TSize size{std::max(qRound(width * scale), 1), std::max(qRound(height * scale), 1)};

    const TOwned bitmap{CreateBitmap(size)};
    const TOwned dc{CreateCompatibleDC()};
    SelectObject(dc.Get(), bitmap.Get());
    FillRect(dc.Get(), TRect::At({}, size), WHITE_BRUSH);
    PlayMetaFile(dc.Get(), picture->Metafile.Get(), TRect::At({}, size));

    QImage image(size.Width, size.Height, QImage::Format_BGR888);
    GetDIBits(bitmap.Get(), {.Width = size.Width, .Height = size.Height, .BitCount = 24}, {},
              {image.bits(), static_cast<std::size_t>(image.sizeInBytes())});
    image.mirror();
    image.setDotsPerMeterX(qRound(scale * picture->UnitsPerInch * InchesPerMetre));
    image.setDotsPerMeterY(image.dotsPerMeterX());
    QBuffer file;
    image.save(&file, "PNG");
    return file.data();
}

/// Renders the metafile as an image only when a program asks for that.
class TOfferedData : public QMimeData
{
public:
    QStringList formats() const override
    {
        QStringList types = QMimeData::formats();
        if (types.contains(TypeOf(CF_METAFILEPICT)) && !types.contains(PngType))
            types << PngType;
        return types;
    }

protected:
    QVariant retrieveData(const QString& type, QMetaType wanted) const override
    {
        if (type != PngType || QMimeData::formats().contains(type))
            return QMimeData::retrieveData(type, wanted);
        if (m_png.isEmpty())
            m_png = PngFromMetafile(data(TypeOf(CF_METAFILEPICT)));
        return m_png;
    }

private:
    static constexpr QLatin1StringView PngType{"image/png"};

    mutable QByteArray m_png;
};

} // namespace

unsigned RegisterClipboardFormat(std::string_view name)
{
    const QString type = TypeForName(name);
    auto& types = State().Types;
    for (const auto& [format, known] : types)
        if (known.compare(type, Qt::CaseInsensitive) == 0)
            return format;
    const unsigned format = std::max(types.rbegin()->first + 1, FirstRegisteredFormat);
    types[format] = type;
    return format;
}

std::string ClipboardFormatType(unsigned format)
{
    return TypeOf(format).toStdString();
}

void SetClipboardData(const std::vector<TClipboardEntry>& entries)
{
    QClipboard& clipboard = Clipboard();
    auto data = std::make_unique<TOfferedData>();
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

void SetClipboardData(std::vector<TClipboardEntry> entries, const TClipboardObject& object)
{
    const auto native = std::ranges::find(entries, object.NativeFormat, &TClipboardEntry::Format);
    if (native != entries.end() && native->Bytes.size() >= sizeof(std::int32_t)) {
        entries.push_back({RegisterClipboardFormat(NativeFormatName), native->Bytes.substr(sizeof(std::int32_t))});
        // The names of a document and of an item in it follow, and one more zero ends the list.
        entries.push_back({RegisterClipboardFormat(OwnerLinkFormatName), object.ClassName + std::string(4, '\0')});
    }
    SetClipboardData(entries);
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
