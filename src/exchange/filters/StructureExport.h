#pragma once

#include "document/editing/GrBaseHandler.h"

// What an export writes, and whether a structure format can hold it.
namespace qor::exchange {

/// The picture of the page, which is borrowed, or one that was made for the export.
class TExportPicture
{
public:
    explicit TExportPicture(const document::TPicture& page) : m_picture(&page) {}
    explicit TExportPicture(std::unique_ptr<document::TPicture> own) : m_own(std::move(own)), m_picture(m_own.get()) {}

    const document::TPicture& operator*() const { return *m_picture; }
    const document::TPicture* operator->() const { return m_picture; }

private:
    std::unique_ptr<document::TPicture> m_own;
    const document::TPicture* m_picture;
};

/// A copy of the selection, or the current page when nothing is selected.
TExportPicture ChooseExportPicture(document::TGrBaseHandler& handler);

/// Whether the export may go on; if not, `refusal` takes the reason. Warns of what the format loses, and may put the
/// structures alone, with their shorthand labels expanded, in the picture's place. Without messages nothing is asked
/// and the labels are always expanded. `formatName` is short, as "Mol", and names the remembered answers.
[[nodiscard]] bool PrepareStructureExport(TExportPicture& picture, const std::string& formatName, bool showMessages,
                                          std::string* refusal = nullptr);

/// Why the bent bonds of the picture cannot be written; empty when they can.
std::string FindInvalidBentBond(const document::TPicture& picture);
/// True when there are none, or the user will do without them. `keyName` names the remembered answer.
bool ConfirmLostCoordinatingBonds(const document::TPicture& picture, const std::string& formatName,
                                  const std::string& keyName);

/// An error box that says why the export cannot be done.
void ShowCannotExport(const std::string& reason);

} // namespace qor::exchange
