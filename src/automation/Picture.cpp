#include "automation/Picture.h"

#include "automation/Conversions.h"
#include "automation/Document.h"
#include "automation/Molecule.h"
#include "automation/PictureStreams.h"
#include "automation/Table.h"
#include "automation/Text.h"
#include "exchange/skc/SkcPictures.h"
#include "graphics/geometry/Rects.h"
#include "graphics/geometry/Transform.h"
#include "lib/core/FileStream.h"

#include <algorithm>

namespace qor::automation {

using namespace graphics;

namespace {

void FitIsotropically(TPicture& picture, const TRRect& target, bool allowEnlarge)
{
    const TRRect extent = picture.GetExtent();
    const TRPoint stretch = RealRectMapping(extent, target).Scale;
    const float factor = allowEnlarge ? std::min(stretch.X, stretch.Y) : std::min({stretch.X, stretch.Y, 1.0F});
    picture.ZoomAll({{factor, factor}, {target.Left - extent.Left * factor, target.Top - extent.Top * factor}});
}

class TQorPicture : public TAutoObjectSimple, public IQorPicture
{
public:
    explicit TQorPicture(TPageRef page) : m_page(std::move(page)) {}

    TRef<IUnknown> get_Page() override { return WrapPage(m_page, &m_page.Page()); }
    int get_ObjectsCount() override { return m_page.Picture().Count(); }
    TRef<IQorGraphObject> Objects(int index) override
    {
        return WrapGraphObject(m_page, m_page.Picture().ObjectAt(index));
    }

    QorAutoResult Load(const TBytes& stream) override { return Append(ReadPictureStream(stream).get()); }

    QorAutoResult LoadInRect(const TBytes& stream, const QorRect& rect, bool isotropicScale, bool allowEnlarge,
                             QorRect& covered) override
    {
        covered = rect;
        const auto loaded = ReadPictureStream(stream);
        if (loaded && !loaded->IsEmpty()) {
            TRRect target = ToRealRect(rect);
            NormalizeRealRect(target);
            if (isotropicScale)
                FitIsotropically(*loaded, target, allowEnlarge);
            else
                loaded->FitToRect(target);
            covered = ToQorRect(loaded->GetExtent());
        }
        return Append(loaded.get());
    }

    TBytes Store() override { return PictureToStream(m_page.Picture()); }
    void UpdateChanges() override { m_page.Repaint(); }
    TRef<IQorVardexMolecule> CreateMolecule() override { return std::make_shared<TQorVardexMolecule>(m_page); }
    void DeleteAll() override { m_page.Rebuild(&TPicture::Clear); }
    TRef<IQorVardexTable> CreateTable() override { return WrapTable(m_page); }
    TRef<IQorVardexText> CreateText() override { return WrapText(m_page); }
    QorAutoResult FileImport(const TNativeText&, QorVardexFileType) override { return qar_NotSupported; }

    QorAutoResult FileExport(const TNativeText& fileName, QorVardexFileType type, bool usePageColor) override
    {
        if (fileName.empty())
            return qar_BadArgument;
        if (type == qft_ISIS_SKC) {
            const auto write = [&](core::TBaseStream& file) {
                exchange::WriteSkcPicture(file, m_page.Picture(), fileName, false, true);
            };
            return core::SaveStreamToFile(fileName, write) ? qar_Ok : qar_IOError;
        }
        return PictureToBitmapFile(fileName, m_page.Picture(), type,
                                   usePageColor ? m_page.Page().BackgroundColor : WhiteColor);
    }

    TRef<IQorGraphObject> CreateGraphObject(QorGraphObjectType type) override
    {
        switch (type) {
        case qgot_Molecule:
            return CreateMolecule();
        case qgot_Text:
            return CreateText();
        case qgot_Table:
            return CreateTable();
        default:
            return nullptr;
        }
    }

    TRef<IQorGraphObject> CreateGraphObjectCopy(const TRef<IQorGraphObject>& source) override
    {
        const auto* original = FindAutomationObject<TQorGraphObject>(source);
        if (!original || !original->Object())
            return nullptr;
        TGraphObject* copy = m_page.Picture().AddObject(original->Object()->Clone(&m_page.Picture()));
        if (copy)
            copy->SetSelected(false);
        m_page.MarkModified();
        m_page.Repaint();
        return WrapGraphObject(m_page, copy);
    }

private:
    QorAutoResult Append(const TPicture* loaded)
    {
        if (!loaded)
            return qar_IOError;
        m_page.Picture().AppendCopiesOf(*loaded);
        m_page.MarkModified();
        m_page.Repaint();
        return qar_Ok;
    }

    TPageRef m_page;
};

} // namespace

TRef<IQorPicture> WrapPicture(const TPageRef& page)
{
    return std::make_shared<TQorPicture>(page);
}

} // namespace qor::automation
