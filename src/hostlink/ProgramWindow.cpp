#include "hostlink/ProgramWindow.h"

#include "hostlink/Manager.h"

namespace qor::hostlink {

TProgramWindow::~TProgramWindow()
{
    if (TQorManager* manager = QorManager(); manager && manager->m_mainWindow == this)
        manager->m_mainWindow = nullptr;
}

bool TProgramWindow::ProcessCommandLine(const core::TStringColl& arguments)
{
    return QorManager() && QorManager()->PassCommandLine(arguments);
}

} // namespace qor::hostlink
