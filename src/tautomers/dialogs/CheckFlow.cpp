#include "tautomers/dialogs/CheckFlow.h"

#include "lib/core/ResourceStrings.h"
#include "lib/window/Application.h"
#include "lib/window/WaitCursor.h"
#include "molecule/molfile/MolText.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"
#include "tautomers/dialogs/ChangeTautDialog.h"
#include "tautomers/dialogs/ProgressMonitor.h"
#include "tautomers/dialogs/res/Tautomers.rh"
#include "tautomers/engine/Input.h"
#include "tautomers/engine/ListFile.h"

namespace qor::tautomers {

using molecule::TMolecule;

namespace {

constexpr unsigned StopBox = 0x2010, ExclamationBox = 0x2030; // Both task-modal.

void Tell(const TCheckRequest& request, int text, int caption, unsigned style)
{
    if (request.Quiet)
        return;
    const TWindowSession session;
    core::MessageBoxByIds(0, text, caption, style);
}

int RefusalText(TRefusal refusal)
{
    switch (refusal) {
    case TRefusal::NoAtoms:
        return IDS_DRAW_FIRST;
    case TRefusal::Organometallic:
        return IDS_ORGANOMETALLIC;
    case TRefusal::UntypicalValence:
        return IDS_UNTYPICAL_VALENCE;
    case TRefusal::Charged:
        return IDS_CHARGED;
    case TRefusal::SeveralStructures:
        break;
    }
    return IDS_SEVERAL_STRUCTURES;
}

TTautomerList Search(const TMolecule& input)
{
    // A caller without windows has no cursor, and must not be made to start the toolkit for one.
    std::optional<window::TWaitCursor> cursor;
    if (gui::GetActiveWindow())
        cursor.emplace();
    TProgressMonitor monitor;
    return EnumerateTautomers(input, &monitor);
}

void SendChosenTautomer(gui::HWND window, int answer, const TMolecule& form)
{
    if (const std::string text = molecule::MoleculeToMolText(form); !text.empty())
        gui::SendMessage(window, AnswerMessage, answer, reinterpret_cast<gui::LPARAM>(text.c_str()));
}

TCheckResult OfferForms(const TTautCollection& forms, const TCheckRequest& request, bool answerContinue)
{
    const TWindowSession session;
    TChangeTautDialog dialog(request.Window, request.Quiet, forms);
    const int result = window::OWLApplication()->ExecDialogObject(&dialog, false);
    const TMolecule& chosen = forms.Items[dialog.CurrentIndex()].Molecule;
    if (result == TChangeTautDialog::Replace)
        SendChosenTautomer(request.Window, AnswerReplace, chosen);
    else if (result == TChangeTautDialog::Continue && answerContinue)
        SendChosenTautomer(request.Window, AnswerContinue, chosen);
    return {result == TChangeTautDialog::Continue, forms.InputStability()};
}

} // namespace

TCheckResult ChooseTautomer(TMolecule input, const TCheckRequest& request)
{
    if (const auto refusal = CheckTautomerInput(input)) {
        Tell(request, RefusalText(*refusal), refusal == TRefusal::NoAtoms ? IDS_NOTHING_TO_CHECK : IDS_CANNOT_CHECK,
             StopBox);
        return {};
    }
    const TTautomerList forms = Search(input);
    if (forms.size() < 2) {
        Tell(request, IDS_MOST_FAVORABLE, IDS_CHECK_FORMS, ExclamationBox);
        return {};
    }
    return OfferForms(TTautCollection::CreateFromSearch(forms), request, true);
}

bool WriteTautomerList(TMolecule input, const char* listFile)
{
    if (CheckTautomerInput(input))
        return false;
    const TTautomerList forms = Search(input);
    if (forms.size() < 2)
        return false;
    return !listFile || !*listFile || TTautCollection::CreateFromSearch(forms).SaveToFile(listFile);
}

TCheckResult ChooseTautomerFromList(TMolecule input, const TCheckRequest& request, const char* listFile)
{
    auto forms = TTautCollection::CreateFromFile(listFile ? listFile : "");
    if (!forms)
        return ChooseTautomer(std::move(input), request);
    forms->CopyIsotopesFrom(std::move(input));
    return OfferForms(*forms, request, false);
}

} // namespace qor::tautomers
