#include "chemobjects/editing/HitTests.h"

#include "chemobjects/model/Structures.h"

namespace qor::chemobjects {
namespace {

TEdAtom* HitAtomIf(const document::TPicture& picture, TPoint point, bool (*accept)(const TEdAtom&))
{
    const auto filter = [accept](const TEdObject& atom) { return accept(static_cast<const TEdAtom&>(atom)); };
    return PictureHitTest(picture, point, THitKind::Atoms, 0, filter).Atom;
}

} // namespace

THit StructureHitTest(const TEdMol& structure, TPoint point, THitKind kind, int tolerance, const THitFilter& filter)
{
    if (kind == THitKind::AtomsThenBonds || kind == THitKind::Atoms)
        for (const auto& atom : structure.Atoms())
            if (atom->HitTest(point) && (!filter || filter(*atom)))
                return {.Atom = atom.get()};
    if (kind == THitKind::AtomsThenBonds || kind == THitKind::Bonds)
        for (const auto& bond : structure.Bonds())
            if (bond->HitTest(point, tolerance) && (!filter || filter(*bond)))
                return {.Bond = bond.get()};
    return {};
}

THit PictureHitTest(const document::TPicture& picture, TPoint point, THitKind kind, int tolerance,
                    const THitFilter& filter)
{
    for (const TEdMol* structure : StructuresOf(picture))
        if (const THit hit = StructureHitTest(*structure, point, kind, tolerance, filter))
            return hit;
    return {};
}

TEdAtom* PictureHitTestNonLabelAtom(const document::TPicture& picture, TPoint point)
{
    return HitAtomIf(picture, point, [](const TEdAtom& atom) { return !atom.IsBendPoint(); });
}

TEdAtom* PictureHitTestRealAtom(const document::TPicture& picture, TPoint point)
{
    return HitAtomIf(picture, point, [](const TEdAtom& atom) { return atom.IsRealAtom(); });
}

} // namespace qor::chemobjects
