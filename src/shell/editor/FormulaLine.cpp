#include "shell/editor/FormulaLine.h"

#include "bindings/Companions.h"
#include "chemobjects/chemistry/Conversion.h"
#include "chemobjects/editing/Editing.h"
#include "controls/lines/LineControls.h"
#include "editor/structure/handler/MolHandler.h"
#include "lib/window/menus/MenuItem.h"
#include "lib/window/messages/MessageBoxes.h"
#include "panels/statusline/PropertyButtons.h"
#include "panels/statusline/PropertyFields.h"
#include "platform/system/Time.h"

namespace qor::shell {

using namespace chemobjects;
using namespace controls;
using namespace panels;

namespace {

constexpr int ManyAtoms = 100;
constexpr std::uint32_t SlowMilliseconds = 3000;

std::optional<std::string> CalculateProperty(editor::TMolHandler& handler, const bindings::TVardexPropsDLL& library,
                                             int index)
{
    const std::unique_ptr<TEdMol> structure = handler.CombinedSelection(true);
    if (!structure)
        return std::nullopt;
    ResolveMolAbbreviations(*structure);
    if (structure->HasAbbreviations())
        return std::nullopt;

    std::optional<editor::TWaitCursorScope> waitCursor;
    if (structure->AtomCount() > ManyAtoms)
        waitCursor.emplace(handler);
    try {
        return library.Calculate(index, CreateForCalculation(*structure, {.LabelsAsGroups = true}));
    } catch (const EConversion&) {
        return std::nullopt;
    }
}

std::unique_ptr<gui::TMenuItem> LibraryPropertyMenu()
{
    const auto library = core::TryCreate<bindings::TVardexPropsDLL>();
    return library ? library->BuildPropertyMenu(FirstPropertyCommand + FirstLibraryProperty) : nullptr;
}

} // namespace

TFormulaLine::TFormulaLine(editor::TMolHandler& handler, TStatusLine& line)
    : m_handler(handler), m_line(line), m_countField(gui::Make<TCommentControl>(&line, &line, " ")),
      m_formulaField(gui::Make<TSLFormulaControl>(&line, &line)),
      m_propertyField(gui::Make<TSLPropControl>(&line, &line)),
      m_propertyButton(
          gui::Make<TSLPropButton>(&line, &line, editor::MolCommand::PropertyButton, LibraryPropertyMenu()))
{}

TFormulaLine::~TFormulaLine()
{
    for (TSLControl* control :
         std::initializer_list<TSLControl*>{&m_countField, &m_formulaField, &m_propertyField, &m_propertyButton})
        control->Free();
}

void TFormulaLine::ShowStatusControls()
{
    if (!std::exchange(m_shown, true))
        m_line.InsertRight(-1, &m_propertyButton);
    ArrangeFields();
}

void TFormulaLine::HideStatusControls()
{
    m_shown = false;
    m_line.RemoveControl(&m_propertyButton);
    ArrangeFields();
}

void TFormulaLine::ArrangeFields()
{
    const auto show = [this](TCommentControl& field, bool wanted) {
        const bool present = std::ranges::count(m_line.LeftControls(), &field) != 0;
        if (wanted && !present)
            m_line.InsertLeft(-1, &field);
        else if (present && !wanted)
            m_line.RemoveControl(&field);
    };
    const bool wanted = m_shown && m_formula.StructureCount != 0;
    show(m_countField, wanted);
    show(m_formulaField, wanted);
    show(m_propertyField, wanted && m_propertyButton.PropertyIndex() != CompositionProperty);
}

void TFormulaLine::UpdateFormulaLine(bool forced)
{
    const TGrossFormula formula = m_handler.ComputeFormula();
    // Isomers share their formula, but not what the library calculates.
    if (!forced && formula == m_formula && m_propertyButton.PropertyIndex() < FirstLibraryProperty)
        return;
    m_formula = formula;

    m_countField.SetText(CountText(formula));
    const bool composition = m_propertyButton.PropertyIndex() == CompositionProperty;
    m_formulaField.SetFormatting(!composition);
    m_formulaField.SetText(composition ? CompositionText(formula) : GrossFormulaText(formula.Counts));
    m_propertyField.SetText(PropertyText());
    ArrangeFields();
}

std::string TFormulaLine::PropertyText() const
{
    const int index = m_propertyButton.PropertyIndex() - FirstLibraryProperty;
    const auto library = index >= 0 ? core::TryCreate<bindings::TVardexPropsDLL>() : nullptr;
    if (!library)
        return "FW : " + WeightText(m_formula.Weight());

    const std::string name = library->PropertyName(index);
    const std::uint32_t start = system::GetTickCount();
    const std::string value = CalculateProperty(m_handler, *library, index).value_or("N/A");
    if (system::GetTickCount() - start > SlowMilliseconds)
        window::WarningMessageBox({}, "Low System Performance",
                                  "Background calculation of %s slows down the system. For a faster work choose FW or "
                                  "Composition on the status line and use \"Calculate\" command.",
                                  name);
    return name + " : " + value;
}

} // namespace qor::shell
