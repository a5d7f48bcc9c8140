#pragma once

#include "hostlink/HostInterfaces.h"

namespace qor::host {

class TQorProgram;

struct TBridgeonMainBarButton : hostlink::TMainBarButton
{
    bool Enabled = true;
};

/// The buttons of a running program: its own, and those that stand for commands of others in its package.
class TBridgeonMainBar
{
public:
    explicit TBridgeonMainBar(const TQorProgram& program) : m_program(program) {}

    const std::vector<TBridgeonMainBarButton>& Buttons() const { return m_buttons; }
    TBridgeonMainBarButton* FindButton(std::uint32_t cmd);
    int VisibleCount() const;
    const TBridgeonMainBarButton* VisibleButton(int index) const;

    void AddButton(std::uint32_t cmd, const std::string& text, const std::string& hint, std::uint32_t helpTopic);
    /// Until the other program has published the command, a placeholder stands for it.
    void AddSlaveButton(hostlink::TProgramId slave, std::uint32_t cmd);
    void ChangeButton(std::uint32_t cmd, const std::string& text, const std::string& hint, std::uint32_t helpTopic);
    void EnableButton(std::uint32_t cmd, bool enable);
    void DeleteButton(std::uint32_t cmd);
    void Clear() { m_buttons.clear(); }

    bool TakeChanged() { return std::exchange(m_changed, false); }

    std::uint32_t HilightedButton = 0;

private:
    void UpdateSlaveButtons(const hostlink::TMainBarButton& original);

    const TQorProgram& m_program;
    std::vector<TBridgeonMainBarButton> m_buttons;
    bool m_changed = false;
};

} // namespace qor::host
