#include "lib/window/HandlerTable.h"

#include <algorithm>

namespace qor::window {

using gui::TMessage;

const THandlerTable& TMessageTarget::Handlers() const
{
    static const THandlerTable none;
    return none;
}

// GCC's check tests the object after it has been adjusted to the method's own class, and so fails for a second base.
__attribute__((no_sanitize("vptr"))) void THandler::operator()(TMessageTarget& target, TMessage& message) const
{
    if (m_method)
        (target.*m_method)(message);
    else if (m_plainMethod)
        (target.*m_plainMethod)();
    else
        m_function(target, message);
}

THandlerTable::THandlerTable(const THandlerTable& base, std::initializer_list<TEntry> entries) : m_slots(base.m_slots)
{
    for (const auto& [indexes, handler] : entries)
        for (unsigned index = indexes.First; index <= indexes.Last; ++index)
            Set(index, handler);
}

void THandlerTable::Set(unsigned index, const THandler& handler)
{
    const auto slot = std::ranges::lower_bound(m_slots, index, {}, &TSlot::Index);
    if (slot != m_slots.end() && slot->Index == index)
        slot->Handler = handler;
    else
        m_slots.insert(slot, {index, handler});
}

const THandler* THandlerTable::Find(unsigned index) const
{
    const auto slot = std::ranges::lower_bound(m_slots, index, {}, &TSlot::Index);
    return slot != m_slots.end() && slot->Index == index ? &slot->Handler : nullptr;
}

const THandler* FindDynamicHandler(const THandlerTable& table, unsigned index)
{
    constexpr unsigned FirstRegisteredMessage = 0xC000;
    return index != 0 && index < FirstRegisteredMessage ? table.Find(index) : nullptr;
}

const THandler* ObjectHandler(const TMessageTarget& object, unsigned index)
{
    return FindDynamicHandler(object.Handlers(), index);
}

bool CallDynamicHandler(TMessageTarget* object, TMessage& message, unsigned index)
{
    return object && CallInheritedHandler(*object, message, object->Handlers(), index);
}

bool CallInheritedHandler(TMessageTarget& object, TMessage& message, const THandlerTable& table, unsigned index)
{
    const THandler* handler = FindDynamicHandler(table, index);
    if (handler)
        (*handler)(object, message);
    return handler != nullptr;
}

} // namespace qor::window
