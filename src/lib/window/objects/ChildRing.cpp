#include "lib/window/Application.h"
#include "lib/window/objects/WindowObject.h"
#include "lib/window/objects/WindowStyles.h"

#include <algorithm>

namespace qor::window {

using namespace gui;

void TWindowObject::JoinRing(TWindowObject& parent)
{
    LeaveRing();
    m_ringParent = &parent;
    parent.m_children.push_back(this);
}

void TWindowObject::LeaveRing()
{
    if (TWindowObject* parent = std::exchange(m_ringParent, nullptr))
        std::erase(parent->m_children, this);
}

void TWindowObject::Dismantle()
{
    while (!m_children.empty()) {
        TWindowObject& child = *m_children.front();
        child.LeaveRing();
        child.m_control.Free();
    }
    LeaveRing();

    TOWLApplication* application = OWLApplication();
    if (application && application->GetMainWindow() == this)
        application->SetMainWindow(nullptr);
}

void TWindowObject::AddChild(TComponent* child)
{
    TWindowObject* object = AsWindowObject(child);
    if (!object)
        return;
    object->JoinRing(*this);
    if (child->Owner() != &m_control)
        child->SetOwner(&m_control);
    if (const std::uint32_t style = object->GetStyle(); style & WS_CHILD)
        ApplyWindowStyle(object->m_control, style);
}

void TWindowObject::RemoveChild(TControl* child)
{
    if (TWindowObject* object = AsWindowObject(child); object && object->m_ringParent == this)
        object->LeaveRing();
    if (child && child->Parent() == &m_control)
        child->SetParent(nullptr);
}

TControl* TWindowObject::ChildAt(int position) const
{
    const std::size_t count = m_children.size();
    return count == 0 || position < 0 ? nullptr : &m_children[(position + count - 1) % count]->m_control;
}

int TWindowObject::IndexOfChild(const TComponent* child) const
{
    const auto found = std::ranges::find(m_children, AsWindowObject(child));
    return found == m_children.end() ? 0 : static_cast<int>(found - m_children.begin()) + 1;
}

TControl* TWindowObject::ChildById(int id) const
{
    if (const auto member = std::ranges::find(m_children, id, &TWindowObject::GetId); member != m_children.end())
        return &(*member)->m_control;
    const auto& controls = m_control.Controls();
    const auto control = std::ranges::find(controls, id, WindowObjectId);
    return control == controls.end() ? nullptr : *control;
}

TControl* TWindowObject::NextSibling() const
{
    return m_ringParent ? m_ringParent->ChildAt(m_ringParent->IndexOfChild(&m_control) + 1) : nullptr;
}

TControl* TWindowObject::PrevSibling() const
{
    return m_ringParent ? m_ringParent->ChildAt(m_ringParent->IndexOfChild(&m_control) - 1) : nullptr;
}

TControl* TWindowObject::FirstChildThat(const std::function<bool(TControl&)>& test) const
{
    const std::vector<TWindowObject*> childrenAtStart = m_children;
    for (const TWindowObject* child : childrenAtStart) {
        const bool stillThere = std::ranges::find(m_children, child) != m_children.end();
        if (!stillThere || !child->HasFlagBits(WindowFlag::WindowObject))
            continue;
        if (TControl& control = child->m_control; test(control))
            return &control;
    }
    return nullptr;
}

void TWindowObject::ForEachChildWindow(const std::function<void(TControl&)>& action) const
{
    FirstChildThat([&](TControl& child) {
        action(child);
        return false;
    });
}

std::optional<HWND> TWindowObject::PrecedingRingWindow(const TControl& control) const
{
    HWND preceding;
    for (const TWindowObject* child : m_children) {
        const TControl& sibling = child->m_control;
        if (&sibling == &control)
            return preceding;
        if (sibling.HandleAllocated() && sibling.Parent() == &m_control)
            preceding = sibling.ExistingHandle();
    }
    return std::nullopt;
}

void AddChildWindow(TComponent* parent, TComponent* child)
{
    if (TWindowObject* object = AsWindowObject(parent))
        object->AddChild(child);
}

void RemoveChildWindow(TComponent* parent, TControl* child)
{
    if (TWindowObject* object = AsWindowObject(parent))
        object->RemoveChild(child);
}

TControl* FindChildById(const TComponent* parent, int id)
{
    const TWindowObject* object = AsWindowObject(parent);
    return object ? object->ChildById(id) : nullptr;
}

int ChildIndexOf(const TComponent* parent, const TComponent* child)
{
    const TWindowObject* object = AsWindowObject(parent);
    return object ? object->IndexOfChild(child) : 0;
}

TControl* NextSiblingOf(const TComponent* component)
{
    const TWindowObject* object = AsWindowObject(component);
    return object ? object->NextSibling() : nullptr;
}

} // namespace qor::window
