#pragma once

#include "lib/core/FileStream.h"

namespace qor::core {

/// A file that is read only line by line; any other transfer throws `EAbstract`.
class TTextStream : public TDosStream
{
public:
    static constexpr int MaxLineLength = 255;

    TTextStream(const std::string& fileName, TFileMode mode);

    /// False, and the line stays, when no byte is left. Any one or two of CR and LF end a line, so an empty line
    /// between two bare LFs is not seen. A longer line than `MaxLineLength` comes in pieces.
    bool ReadLine(std::string& line);

    void ReadData(void* buffer, int count) override;
    void WriteData(const void* buffer, int count) override;
};

} // namespace qor::core
