#pragma once

#include "controls/dialogs/BaseDialogs.h"

namespace qor::appbase {

class TSplashWindow;

/// The program's picture, its version and its date.
class TAboutDialog : public controls::TBaseDialog
{
public:
    /// The picture is that of the edition file when it has one, else the program's own.
    TAboutDialog(gui::TComponent* owner, const std::string& splashFile);

protected:
    /// Null when the program has no picture.
    TSplashWindow* Splash() const { return m_splash; }

private:
    TSplashWindow* m_splash = nullptr;
};

/// What a report of a fault should say about the program's file.
class TTechAboutDialog : public controls::TBaseDialog
{
public:
    explicit TTechAboutDialog(gui::TComponent* owner);

    const window::THandlerTable& Handlers() const override;

private:
    void ShowChecksum();
};

/// "05 Mar 2002"; empty when there is no such file.
std::string FormatFileDate(const std::string& fileName);
/// The CRC-32 without its final inversion; 0 when the file cannot be read.
std::uint32_t FileChecksum(const std::string& fileName);

} // namespace qor::appbase
