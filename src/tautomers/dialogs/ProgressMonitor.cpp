#include "tautomers/dialogs/ProgressMonitor.h"

#include "lib/window/Application.h"
#include "platform/gui/Screen.h"
#include "tautomers/dialogs/TautInfoDialog.h"

namespace qor::tautomers {

TProgressMonitor::TProgressMonitor(std::chrono::seconds delay) : m_delay(delay) {}

TProgressMonitor::~TProgressMonitor() = default;

bool TProgressMonitor::Step(const TSearchProgress& progress)
{
    if (!m_dialog) {
        if (TTautInfoDialog::TClock::now() - m_start < m_delay || !gui::HasDisplay())
            return true;
        m_session.emplace();
        m_dialog = std::make_unique<TTautInfoDialog>(m_start);
        window::CreateWindowObject(m_dialog.get(), true);
    }
    return m_dialog->Update(progress);
}

void TProgressMonitor::GenerationEnded()
{
    if (m_dialog)
        m_dialog->SetText("Checking Complete");
}

} // namespace qor::tautomers
