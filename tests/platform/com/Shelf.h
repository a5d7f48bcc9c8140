#pragma once

#include "platform/com/Activation.h"
#include "platform/com/Interface.h"

namespace qor::com {

inline constexpr TClassInfo ShelfClass{"Shelf", "{00000000-0000-0000-0000-00000000AA00}", "no-such-server"};

enum class THazard
{
    None,
    Flammable
};

struct TLabel
{
    std::string Name;
    double Mass = 0;
    THazard Hazard = THazard::None;

    auto Fields() { return std::tie(Name, Mass, Hazard); }
};

// clang-format off
QOR_INTERFACE(IBottle, IUnknown, "{00000000-0000-0000-0000-00000000AA01}",
    (TLabel, get_Label),
    (void, put_Label, (const TLabel&, label)));

QOR_INTERFACE(IShelf, IBottle, "{00000000-0000-0000-0000-00000000AA02}",
    (TRef<IBottle>, NewBottle),
    (int, LiveBottles),
    (int, Divide, (int, dividend), (int&, remainder), (int, divisor)),
    (TVariant, Echo, (const TVariant&, value)),
    (std::string, ReadLabel, (const TRef<IBottle>&, bottle), (bool&, isOwn)),
    (int, ProcessId));

QOR_INTERFACE(IShelfEvents, IUnknown, "{00000000-0000-0000-0000-00000000AA03}",
    (void, Stocked, (int, count)));
// clang-format on

template <class Interface>
class TLabelled : public Interface
{
public:
    TLabel get_Label() override { return m_label; }
    void put_Label(const TLabel& label) override { m_label = label; }

private:
    TLabel m_label;
};

} // namespace qor::com
