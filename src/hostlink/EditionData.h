#pragma once

#include "lib/core/BaseObject.h"

#include <string>

namespace qor::hostlink {

/// The identity that a program takes when it is started without host integration and with an edition file.
class TSpecialEditionData : public core::TBaseObject
{
public:
    TSpecialEditionData() = default;
    explicit TSpecialEditionData(core::TBaseStream& stream);
    /// Throws EFail when the file cannot be read.
    explicit TSpecialEditionData(const std::string& fileName);

    std::string Title;
    int ProgramId = 0;
    std::string HelpFile;
    std::string SplashBitmap; ///< a BMP file, for gui::CreateImageBitmap; empty when there is none

private:
    void Read(core::TBaseStream& stream);
};

} // namespace qor::hostlink
