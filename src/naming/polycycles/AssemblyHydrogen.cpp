#include "naming/fused/IndicatedHydrogen.h"
#include "naming/polycycles/AssemblyUnits.h"
#include "naming/ringnames/HydroData.h"
#include "naming/text/LocantLists.h"

namespace qor::naming {

namespace {

/// The indicated hydrogen of one numbering of a unit.
struct THItem
{
    std::string HydrogenText;
    bool AtJunction = false; ///< It serves a junction atom that cannot have a double bond.
    int UnitPart = 0;
};

/// Those at junctions first, then by lowest locants.
class THCollection : public std::vector<THItem>
{
public:
    void Add(THItem item)
    {
        const auto key = [](const THItem& own) {
            return std::tuple(!own.AtJunction, CodedLocants(own.HydrogenText).size(), own.HydrogenText);
        };
        const auto place = std::ranges::lower_bound(*this, key(item), {}, key);
        insert(place, std::move(item));
    }

    /// Removes the junction texts that all units with such texts share; true when that was all of them.
    bool RemoveCommonJunctionTexts()
    {
        if (size() < 2 || !front().AtJunction)
            return false;
        const THCollection all = *this;
        std::erase_if(*this, [&](const THItem& item) { return item.AtJunction && all.IsCommon(item.HydrogenText); });
        return empty() || !front().AtJunction;
    }

    void KeepJunctionItems()
    {
        if (!empty() && front().AtJunction)
            std::erase_if(*this, [](const THItem& item) { return !item.AtJunction; });
    }

private:
    bool IsCommon(const std::string& text) const
    {
        return std::ranges::all_of(*this, [&](const THItem& item) {
            return !item.AtJunction || std::ranges::any_of(*this, [&](const THItem& other) {
                return other.AtJunction && other.UnitPart == item.UnitPart && other.HydrogenText == text;
            });
        });
    }
};

/// A copy of the unit's system whose full junction atoms must be saturated.
TPolyCycleMolecule WithJunctionMarks(const TAssemblyUnit& unit)
{
    TPolyCycleMolecule system(static_cast<const TMolecule&>(*unit.System));
    system.SetKind(unit.System->Kind);
    for (const int atom : {unit.Entry, unit.Exit})
        if (unit.IsFullJunction(atom))
            system.SetAtomMark(atom, HydroMark, HydrogenRequired);
    return system;
}

/// Whether the numbering can be named with that indicated hydrogen; if so it gets the matching hydro data.
bool TakeIndicatedHydrogen(const TAssemblyUnit& unit, TIUPACItem& name, const std::string& text)
{
    if (name.FirstStereoList == text)
        return true;
    TPolyCycleMolecule system = WithJunctionMarks(unit);
    for (const std::string_view token : CodedLocants(text)) {
        const int atom = name.AtomOfLocantToken(token, system.Count());
        if (atom == 0 || !IsHydroSiteOf(*unit.System, atom))
            return false;
        system.SetAtomMark(atom, HydroMark, HydrogenExcluded);
    }
    SetHydroData(system, name);
    return std::exchange(name.FirstStereoList, text).empty();
}

/// For each unit the numberings that take the text; nothing when a unit has none.
std::vector<TIUPACItemCollection> NamesWithHydrogen(const TAnsParent& path, TAssemblyUnits units,
                                                    const std::string& text)
{
    std::vector<TIUPACItemCollection> taken(units.size());
    for (std::size_t index = 0; index < units.size(); ++index) {
        for (TIUPACItem name : path.UnitNames[index])
            if (TakeIndicatedHydrogen(units[index], name, text))
                taken[index].Add(std::move(name));
        if (taken[index].IsEmpty())
            return {};
    }
    return taken;
}

THCollection CollectIndicatedHydrogen(TAnsParent& path, TAssemblyUnits units)
{
    THCollection items;
    for (int index = 0; index < path.UnitCount(); ++index) {
        const TAssemblyUnit& unit = units[index];
        const bool marked = unit.IsFullJunction(unit.Entry) || unit.IsFullJunction(unit.Exit);
        const TPolyCycleMolecule system = WithJunctionMarks(unit);
        for (TIUPACItem& name : path.UnitNames[index]) {
            if (marked)
                SetHydroData(system, name);
            if (!name.FirstStereoList.empty())
                items.Add({name.FirstStereoList, marked && HydroDetectionState == THydroOutcome::FoundWithRequired,
                           path.UnitPart(index)});
        }
    }
    return items;
}

} // namespace

bool UnifyIndicatedHydrogen(TAnsParent& path, TAssemblyUnits units)
{
    THCollection items = CollectIndicatedHydrogen(path, units);
    if (items.empty())
        return true;
    if (items.RemoveCommonJunctionTexts())
        return false;
    items.KeepJunctionItems();
    for (const THItem& item : items) {
        if (auto names = NamesWithHydrogen(path, units, item.HydrogenText); !names.empty()) {
            path.UnitNames = std::move(names);
            return true;
        }
    }
    return false;
}

} // namespace qor::naming
