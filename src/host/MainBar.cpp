#include "host/MainBar.h"

#include "host/Package.h"

#include <algorithm>

namespace qor::host {

using hostlink::TMainBarButton;

TBridgeonMainBarButton* TBridgeonMainBar::FindButton(std::uint32_t cmd)
{
    const auto found = std::ranges::find(m_buttons, cmd, &TMainBarButton::Cmd);
    return found == m_buttons.end() ? nullptr : &*found;
}

int TBridgeonMainBar::VisibleCount() const
{
    return static_cast<int>(std::ranges::count(m_buttons, true, &TBridgeonMainBarButton::Enabled));
}

const TBridgeonMainBarButton* TBridgeonMainBar::VisibleButton(int index) const
{
    int passed = 0;
    for (const TBridgeonMainBarButton& button : m_buttons)
        if (button.Enabled && passed++ == index)
            return &button;
    return nullptr;
}

void TBridgeonMainBar::AddButton(std::uint32_t cmd, const std::string& text, const std::string& hint,
                                 std::uint32_t helpTopic)
{
    if (FindButton(cmd))
        return;
    m_buttons.push_back({{cmd, text, hint, helpTopic, m_program.ProgID()}});
    m_changed = true;
    UpdateSlaveButtons(m_buttons.back());
}

void TBridgeonMainBar::UpdateSlaveButtons(const TMainBarButton& original)
{
    for (const TProgramRef& other : m_program.Package.Programs()) {
        TMainBarButton* copy = other->MainBar.FindButton(original.Cmd);
        if (copy && copy != &original && copy->OwnerProgID == original.OwnerProgID) {
            *copy = original;
            other->MainBar.m_changed = true;
        }
    }
}

void TBridgeonMainBar::AddSlaveButton(hostlink::TProgramId slave, std::uint32_t cmd)
{
    TBridgeonMainBarButton button{{cmd, "Stub", "Stub", 0, slave}};
    const TProgramRef owner = m_program.Package.FindProgram(slave);
    if (const TBridgeonMainBarButton* present = FindButton(cmd))
        button = *present;
    else if (const TMainBarButton* original = owner ? owner->MainBar.FindButton(cmd) : nullptr)
        button = {{cmd, original->Text, original->Hint, original->HelpTopic, slave}};
    DeleteButton(cmd);
    m_buttons.push_back(std::move(button));
    m_changed = true;
}

void TBridgeonMainBar::ChangeButton(std::uint32_t cmd, const std::string& text, const std::string& hint,
                                    std::uint32_t helpTopic)
{
    constexpr std::uint32_t SameTopic = 0xFFFF;
    TMainBarButton* button = FindButton(cmd);
    if (!button)
        return;
    if (!text.empty())
        button->Text = text;
    if (!hint.empty())
        button->Hint = hint;
    if (helpTopic != SameTopic)
        button->HelpTopic = helpTopic;
    m_changed = true;
}

void TBridgeonMainBar::EnableButton(std::uint32_t cmd, bool enable)
{
    if (TBridgeonMainBarButton* button = FindButton(cmd)) {
        button->Enabled = enable;
        m_changed = true;
    }
}

void TBridgeonMainBar::DeleteButton(std::uint32_t cmd)
{
    if (std::erase_if(m_buttons, [cmd](const TMainBarButton& button) { return button.Cmd == cmd; }) != 0)
        m_changed = true;
}

} // namespace qor::host
