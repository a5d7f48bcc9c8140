#include "automation/GraphObject.h"

#include "automation/Conversions.h"
#include "automation/Molecule.h"
#include "automation/Picture.h"
#include "automation/PictureStreams.h"
#include "automation/Table.h"
#include "automation/Text.h"
#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/styles/Preferences.h"
#include "graphics/geometry/Transform.h"
#include "lib/core/MemStream.h"
#include "molecule/Options.h"
#include "platform/system/File.h"

#include <cmath>

namespace qor::automation {

using namespace graphics;

TQorGraphObject::TQorGraphObject(TPageRef page, TGraphObject* object) : m_page(std::move(page))
{
    if (object)
        StandFor(*object);
}

void TQorGraphObject::Change(const std::function<void(TGraphObject&)>& change)
{
    if (TGraphObject* object = Object()) {
        change(*object);
        object->Revalidate();
        m_page.MarkModified();
    }
}

TRef<IUnknown> TQorGraphObject::get_Picture()
{
    return WrapPicture(m_page);
}

QorGraphObjectType TQorGraphObject::get_ObjType()
{
    if (!Object())
        throw com::EOleError(com::E_UNEXPECTED, "The object does not exist yet");
    return Object()->KeepsForeignType() ? qgot_Undefined : GraphObjectTypeFromCode(Object()->TypeCode());
}

QorRect TQorGraphObject::get_Bounds()
{
    return Object() ? ToQorRect(Object()->GetExtent()) : QorRect();
}

QorRect TQorGraphObject::get_TrueRect()
{
    return Object() ? ToQorRect(Object()->GetFrame()) : QorRect();
}

void TQorGraphObject::put_Bounds(const QorRect& bounds)
{
    Resize(&TGraphObject::GetExtent, bounds);
}

void TQorGraphObject::put_TrueRect(const QorRect& frame)
{
    Resize(&TGraphObject::GetFrame, frame);
}

void TQorGraphObject::Resize(TRRect (TGraphObject::*measure)() const, const QorRect& target)
{
    Change([&](TGraphObject& object) {
        const TRMapping mapping = RealRectMapping((object.*measure)(), ToRealRect(target));
        if (get_ScaleStyles())
            return object.Zoom(mapping);
        const molecule::TOptionScope positionsOnly(chemobjects::MolPref.ProportionalResize, false);
        object.ScaleBy(mapping);
    });
}

void TQorGraphObject::OffsetPos(double dx, double dy)
{
    Change([&](TGraphObject& object) { object.MoveBy(ToCoordinate(dx), ToCoordinate(dy)); });
}

void TQorGraphObject::Rotate(double centreX, double centreY, double radians)
{
    Change([&](TGraphObject& object) {
        object.RotateAbout({ToCoordinate(centreX), ToCoordinate(centreY)}, ToCoordinate(std::sin(radians)),
                           std::cos(radians));
    });
}

void TQorGraphObject::Delete()
{
    if (Object())
        m_page.Rebuild([this](TPicture& picture) { picture.DeleteObject(Object()); });
    m_object.reset();
}

template <typename Info>
auto TQorGraphObject::StyleOf() const
{
    Info info;
    if (bool first = true; Object())
        Object()->CollectStyle(first, info);
    return FromStyle(info);
}

void TQorGraphObject::Restyle(const TStyleRecord& style)
{
    Change([&](TGraphObject& object) { object.SetStyleAttribute(style); });
    m_page.Repaint();
}

QorPen TQorGraphObject::get_Pen()
{
    return StyleOf<TGrPenInfo>();
}

QorBrush TQorGraphObject::get_Brush()
{
    return StyleOf<TGrBrushInfo>();
}

QorFont TQorGraphObject::get_Font()
{
    return StyleOf<TGrFontInfo>();
}

void TQorGraphObject::put_Pen(const QorPen& pen)
{
    Restyle(ToStyle(pen));
}

void TQorGraphObject::put_Brush(const QorBrush& brush)
{
    Restyle(ToStyle(brush));
}

void TQorGraphObject::put_Font(const QorFont& font)
{
    Restyle(ToStyle(font));
}

QorAutoResult TQorGraphObject::FileExport(const TNativeText& fileName, QorVardexFileType type, bool usePageColor)
{
    if (fileName.empty() || !Object())
        return qar_BadArgument;
    TPicture alone;
    alone.AddObject(Object()->Clone(&alone));
    if (type != qft_MDL_MOL)
        return PictureToBitmapFile(fileName, alone, type, usePageColor ? m_page.Page().BackgroundColor : WhiteColor);
    core::TMemStream text;
    const bool written =
        chemobjects::WriteMolFileFromPicture(alone, text) && system::WriteWholeFile(fileName, text.Bytes());
    return written ? qar_Ok : qar_IOError;
}

bool TQorGraphObject::get_ScaleStyles()
{
    return Object() && !(Object()->Flags & TGraphObject::KeepStylesFlag);
}

void TQorGraphObject::put_ScaleStyles(bool scale)
{
    if (scale != get_ScaleStyles())
        Change([](TGraphObject& object) { object.Flags ^= TGraphObject::KeepStylesFlag; });
}

TRef<IQorGraphObject> WrapGraphObject(const TPageRef& page, TGraphObject* object)
{
    if (!object)
        return nullptr;
    if (chemobjects::AsStructure(object))
        return std::make_shared<TQorVardexMolecule>(page, object);
    if (object->TypeCode() == TObjectType::Text)
        return WrapText(page, object);
    if (object->TypeCode() == TObjectType::Table)
        return WrapTable(page, object);
    return std::make_shared<TQorGraphObject>(page, object);
}

} // namespace qor::automation
