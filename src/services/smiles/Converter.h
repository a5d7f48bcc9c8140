#pragma once

#include <span>
#include <string>
#include <string_view>

namespace qor::smiles {

/// The two conversions of the library, and the text of their last error.
class TConverter
{
public:
    /// Writes the SMILES of the first record that can be read, with its terminator. One that does not fit fails.
    bool MolToSmiles(const std::string& fileName, std::span<char> buffer);
    /// On failure the file is as it was.
    bool SmilesToMol(std::string_view smiles, const std::string& fileName, bool append);

    const std::string& LastError() const { return m_lastError; }
    /// Does not replace an earlier text.
    void SetLastErrorOnce(std::string_view text);

private:
    std::string m_lastError;
};

} // namespace qor::smiles
