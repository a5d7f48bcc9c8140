#pragma once

#include "document/model/Picture.h"

// Between pictures and SKC files or "MDLSK" data, which count from the corner of the printer's printable area.

namespace qor::exchange {

/// Reads the records as they stand, and shows nothing.
class TMDLProcessor : public core::TBaseObject
{
public:
    /// That of the last file read; 0 when it names none.
    int Version = 0;

    /// Null when the file is damaged.
    std::unique_ptr<document::TPicture> Read(core::TBaseStream& stream);
};

/// With feasible sizes, and moved by the printer's margins. Null when the file is damaged.
std::unique_ptr<document::TPicture> ReadSkcPicture(core::TBaseStream& stream, const std::string& fileName,
                                                   bool showErrors);
/// `shift` takes the printer's margins off. Structures with bent bonds are left out, and so are coordinating bonds.
bool WriteSkcPicture(core::TBaseStream& stream, const document::TPicture& picture, const std::string& fileName,
                     bool showErrors, bool shift);
/// Whether the export may go on. With messages, warns of what the format loses.
bool CheckSkcExport(const document::TPicture* picture, bool showMessages);

} // namespace qor::exchange
