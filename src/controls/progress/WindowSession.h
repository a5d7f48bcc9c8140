#pragma once

#include <memory>
#include <string>

namespace qor::window {
class TOWLApplication;
}

namespace qor::controls {

/// Gives a library an application object, if it has none, for as long as it shows a window.
class TWindowSession
{
public:
    explicit TWindowSession(const std::string& applicationName);
    ~TWindowSession();

private:
    std::unique_ptr<window::TOWLApplication> m_application;
};

} // namespace qor::controls
