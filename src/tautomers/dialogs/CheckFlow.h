#pragma once

#include "platform/gui/Types.h"
#include "tautomers/engine/FromLevels.h"

namespace qor::molecule {
class TMolecule;
}

namespace qor::tautomers {

/// The message that brings the caller the chosen form. Its LParam is molfile text, valid during the call.
inline constexpr unsigned AnswerMessage = 0x603;
/// Its WParam.
inline constexpr int AnswerReplace = 1002, AnswerContinue = 1007;

struct TCheckRequest
{
    gui::HWND Window;   ///< The parent of the dialog, which also gets the answer.
    bool Quiet = false; ///< No message boxes, and a Continue button in the dialog.
};

struct TCheckResult
{
    /// There was nothing to choose from, or the user chose Continue.
    bool GoOn = true;
    TStability InputStability = TStability::Stable;
};

/// Searches, and lets the user choose among the forms.
TCheckResult ChooseTautomer(molecule::TMolecule input, const TCheckRequest& request);
/// Whether there are other forms, and they could be stored in the file. Without a name nothing is stored.
bool WriteTautomerList(molecule::TMolecule input, const char* listFile);
/// Offers the stored forms, and sends no answer for Continue. Searches when the file cannot be read.
TCheckResult ChooseTautomerFromList(molecule::TMolecule input, const TCheckRequest& request, const char* listFile);

} // namespace qor::tautomers
