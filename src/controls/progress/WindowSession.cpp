#include "controls/progress/WindowSession.h"

#include "lib/window/Application.h"

namespace qor::controls {

namespace {

class TDLLApplication : public window::TOWLApplication
{
public:
    explicit TDLLApplication(const std::string& name) : TOWLApplication(name) {}
    void MakeMainWindow() override {}
};

} // namespace

TWindowSession::TWindowSession(const std::string& applicationName)
{
    if (!window::OWLApplication())
        m_application = window::CreateApplication<TDLLApplication>(applicationName);
}

TWindowSession::~TWindowSession() = default;

} // namespace qor::controls
