#pragma once

#include "graphics/ports/StyleRecords.h"

#include <utility>
#include <vector>

namespace qor::document {
class TExternGraphObject;
}

namespace qor::spectra {

/// Restyles an object in which several roles may share one style: a record that was not edited must not take back
/// the edit of another. Mixed fields and indexes without such a style are skipped.
class TStyleEdits
{
public:
    explicit TStyleEdits(document::TExternGraphObject& object) : m_object(object) {}

    void ApplyPenRecord(int index, const graphics::TGrPenInfo& record);
    void ApplyFontRecord(int index, const graphics::TGrFontInfo& record);
    /// Nothing changes before this.
    void Commit();

private:
    document::TExternGraphObject& m_object;
    std::vector<std::pair<int, graphics::TGrPenInfo>> m_pens;
    std::vector<std::pair<int, graphics::TGrFontInfo>> m_fonts;
};

} // namespace qor::spectra
