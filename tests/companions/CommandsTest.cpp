// The editor, with its real interfaces, calling the stand-ins.

#include "bindings/Optimize3D.h"
#include "chemobjects/editing/Editing.h"
#include "chemobjects/styles/Preferences.h"
#include "controls/Messages.h"
#include "editor/structure/StructureHooks.h"
#include "editor/undo/ActionList.h"
#include "exchange/builders/TextObjects.h"
#include "lib/core/AppSettings.h"
#include "lib/core/ErrorBox.h"
#include "lib/window/menus/Menus.h"
#include "molecule/EdMolecule.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"
#include "shell/editor/EditorCommands.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/editor/ExtEditWnd.h"
#include "shell/editor/MolInterface.h"

#include <gmock/gmock.h>

using namespace qor;
using namespace qor::chemobjects;
using namespace qor::editor;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Commands : public testing::Test
{
protected:
    Commands()
    {
        core::MessageBoxProc = [this](std::uint32_t, std::string_view text, std::string_view, unsigned) {
            Messages.emplace_back(text);
            return Answer;
        };
        shell::InstallStructureInterface();
        StructureHooks().ShowResults = [this](const std::vector<std::string>& lines) {
            Results = lines;
            return Answer == gui::IDYES;
        };
        Window.SetBounds(40, 40, 900, 600);
        Window.BuildWindow();
        Editor.AddLocalHandler(std::make_unique<TMolHandler>(Editor));
        Editor.SetActiveHandler(&Handler());
        Editor.Activate();
    }

    ~Commands() override
    {
        core::MessageBoxProc = m_messageBox;
        MolPref = {};
        StructureHooks() = {};
    }

    TMolHandler& Handler() { return static_cast<TMolHandler&>(*Editor.LocalHandlers().front()); }
    TPicture& Picture() { return *Editor.Picture; }
    TGraphActionList& History() { return *Editor.ActionList(); }
    std::string Formula() { return GrossFormulaText(CountElementsAndMasses(Picture()).Counts); }

    /// A zigzag with one atom for each letter.
    TEdMol& Chain(std::string_view symbols, float y = 600)
    {
        TEdAtom* last = nullptr;
        for (std::size_t i = 0; i < symbols.size(); ++i) {
            const TElement& element = *molecule::TElementCollection::FindBySymbol(symbols.substr(i, 1));
            TEdAtom* atom = CreateEdAtom(Picture(), element, nullptr, 1, 900 + 91.0F * i, y - 52.5F * (i % 2));
            if (last)
                ConnectAtoms(*last, *atom);
            last = atom;
        }
        last->Structure().RecomputeLayout();
        return last->Structure();
    }

    void SelectText(std::string_view text)
    {
        Picture().AddObject(exchange::CreateTextObject(&Picture(), text, {900, 900, 1900, 1000}, false));
        Handler().HandleCommand(MolCommand::SelectMove);
        Handler().SelectNone();
        Handler().SelectRange(Picture().Count() - 1, 1);
    }

    const graphics::TDrawText& LastText()
    {
        return dynamic_cast<graphics::TDrawText&>(*Picture().ObjectAt(Picture().Count() - 1));
    }

    std::vector<std::string> Messages;
    std::vector<std::string> Results;
    int Answer = gui::IDOK;
    window::TWindow Window{nullptr, "Editor"};
    shell::TExtEditHandler& Editor =
        *static_cast<shell::TExtEditWnd&>(CreateEditWnd<shell::TExtEditWnd>(&Window)).Handler();

private:
    core::TMessageBoxProc m_messageBox = core::MessageBoxProc;
};

TEST_F(Commands, TheToolsMenuOffersWhatIsInstalled)
{
    std::unique_ptr<gui::TMenuItem> menu;
    Editor.SendInterfaceCommand(document::ifcGetMenu, &menu);
    for (const int command : {3045, 3046, 3049, 3063, 3143, 1049, 1050, 1051, 1054, 3312, 3313, 3330, 3333})
        EXPECT_TRUE(menu->FindCommand(command)) << command;
    EXPECT_FALSE(menu->FindCommand(3314));
    EXPECT_EQ(menu->FindCommand(MolCommand::Dictionary)->Parent()->Caption, "Te&mplates");
}

TEST_F(Commands, OptimisingAppliesTheGeometryInPlaceAsOneStep)
{
    MolPref.AnimateDelay = 0;
    TEdMol& ethanol = Chain("CCO");
    const float centre = graphics::RealBoundsCentre(ethanol.GetAtomExtent()).X;
    Editor.HandleCommand(MolCommand::Optimize3D);

    EXPECT_THAT(Messages, IsEmpty());
    EXPECT_EQ(ethanol.AtomCount(), 9);
    EXPECT_EQ(Formula(), " C2 H6 O");
    EXPECT_NEAR(ethanol.AtomAt(0)->Z - ethanol.AtomAt(1)->Z, StandardBondLength / 2.0, 0.1);
    EXPECT_NEAR(ethanol.BondAt(1)->Length3D(), StandardBondLength, 0.2);
    EXPECT_NEAR(graphics::RealBoundsCentre(ethanol.GetAtomExtent()).X, centre, 0.1);

    Answer = gui::IDCANCEL;
    Editor.HandleCommand(MolCommand::Optimize3D);
    EXPECT_THAT(Messages, ElementsAre("Remove hydrogens before starting optimization?"));
    ASSERT_EQ(History().UndoCount(), 1);
    History().Undo();
    EXPECT_EQ(Handler().SingleStructure()->AtomCount(), 3);
}

TEST_F(Commands, CtrlBreakStopsOptimisingAtTheGeometryReached)
{
    MolPref.AddHydrogens = false;
    const TEdMol& ethanol = Chain("CCO");
    gui::PostMessage(Editor.WindowHandle(), gui::WM_KEYDOWN, gui::VK_CANCEL);
    Editor.HandleCommand(MolCommand::Optimize3D);

    EXPECT_EQ(ethanol.AtomCount(), 3);
    EXPECT_GT(ethanol.AtomAt(0)->Z, 50);
    EXPECT_FALSE(shell::StructureInterface()->CancelRequested());
}

TEST_F(Commands, OptimisingSaysWhyItCannot)
{
    Editor.HandleCommand(MolCommand::Optimize3D);
    TEdMol& thiol = Chain("CS");
    Editor.HandleCommand(MolCommand::Optimize3D);
    thiol.BondAt(0)->SetKind(TBondKind::Coordinating);
    Editor.HandleCommand(MolCommand::Optimize3D);
    thiol.RemoveBond(*thiol.BondAt(0));
    Editor.HandleCommand(MolCommand::Optimize3D);
    thiol.AtomAt(0)->SetLabelText("Ph");
    Editor.HandleCommand(MolCommand::Optimize3D);
    EXPECT_THAT(Messages, ElementsAre("Draw or select one structure only before using this command", "No parameters",
                                      "Structure should not contain coordinating bonds",
                                      "Structure should consist of one fragment",
                                      "Structure cannot contain non-expanded shorthand formulae"));
}

TEST_F(Commands, AGeometryWithTooFewAtomsChangesNothing)
{
    TEdMol& methanol = Chain("CO");
    bindings::TOwnedBlock block;
    block.BeginStore(0);
    block.WriteLongInt(1);
    block.WriteValue(bindings::T3DAtomInfo4Vardex{});
    block.EndStore();
    block.SeekTo(0);
    EXPECT_FALSE(bindings::ApplyOptimized3DCoords(methanol, block));
    EXPECT_EQ(methanol.AtomAt(0)->X, 900);
}

TEST_F(Commands, ATautomerReplacesTheDrawingOrIsHandedOver)
{
    Chain("CCO");
    Handler().RunCommand(MolCommand::CollectTautomers);
    ASSERT_TRUE(Handler().ChosenTautomer);
    EXPECT_EQ(Handler().ChosenTautomer->Molecule->AtomSymbol(3), "N");
    EXPECT_EQ(Handler().ChosenTautomer->Index, 2);
    EXPECT_EQ(Formula(), " C2 H6 O");

    Editor.HandleCommand(MolCommand::CheckTautomers);
    EXPECT_FALSE(Handler().ChosenTautomer);
    EXPECT_EQ(Formula(), " C2 H7 N");
    History().Undo();
    EXPECT_EQ(Formula(), " C2 H6 O");
}

TEST_F(Commands, PropertiesAreThoseOfTheExpandedStructure)
{
    Chain("CO").AtomAt(0)->SetLabelText("Et");
    Editor.HandleCommand(MolCommand::AllProperties);
    EXPECT_THAT(Results, ElementsAre("Molecular Formula = C_{2} H_{6} O", testing::StartsWith("Formula Weight = 46.0"),
                                     testing::StartsWith("Composition = C(52.1"), "Density = 3 \xB1 0.1",
                                     "Refraction = Not available"));
    EXPECT_EQ(Picture().Count(), 1);

    Answer = gui::IDYES;
    Editor.HandleCommand(MolCommand::FormulaWeight);
    EXPECT_THAT(LastText().Text().Markup(), testing::StartsWith("Formula Weight = 46.0"));
}

TEST_F(Commands, TheOtherLibrariesGetTheStructure)
{
    const gui::HWND canvas = Editor.WindowHandle();
    Editor.HandleCommand(MolCommand::Dictionary);
    const TEdMol& ethanol = Chain("CCO");
    Editor.HandleCommand(MolCommand::Dictionary);
    EXPECT_EQ(gui::GetWindowText(canvas), "DICT.DAT - CCO");

    Editor.HandleCommand(MolCommand::BoilingPoint);
    EXPECT_EQ(gui::GetWindowText(canvas), "CCO");
    Editor.HandleCommand(MolCommand::SubstituentConstants);
    EXPECT_THAT(Results, ElementsAre("Sigma", "CCO"));
    Editor.HandleCommand(MolCommand::AutoNumbering);
    EXPECT_EQ(ethanol.AtomAt(0)->NumberText, "3");
    EXPECT_THAT(Messages, IsEmpty());
}

TEST_F(Commands, TheTextOfAStructureGoesCentredUnderIt)
{
    const TRect drawn = Chain("CCO").GetBounds();
    Editor.HandleCommand(CM_SMILES_FROM_STRUCTURE);
    EXPECT_EQ(LastText().Text().Markup(), "CCO");
    EXPECT_NEAR(LastText().GetBounds().Centre().X, drawn.Centre().X, 3);
    EXPECT_NEAR(LastText().GetExtent().Top, drawn.Bottom + 15, 1);
    History().Undo();
    ASSERT_EQ(Picture().Count(), 1);

    Editor.HandleCommand(CM_NAME_FROM_STRUCTURE);
    EXPECT_EQ(std::distance(LastText().Text().begin(), LastText().Text().end()), 3);
    History().Undo();

    core::WriteSettingFlag(core::AppSection, "FreeNameDLL", true);
    Editor.HandleCommand(CM_NAME_FROM_STRUCTURE);
    core::WriteSettingFlag(core::AppSection, "FreeNameDLL", false);
    EXPECT_EQ(LastText().FontStyles().size(), 3U);
}

TEST_F(Commands, AStructureWithoutAWholeTextGetsAMessage)
{
    Editor.HandleCommand(CM_SMILES_FROM_STRUCTURE);
    TEdMol& fluorine = Chain("F");
    Editor.HandleCommand(CM_SMILES_FROM_STRUCTURE);
    fluorine.AtomAt(0)->SetRadical(TRadicalKind::Doublet);
    Editor.HandleCommand(CM_SMILES_FROM_STRUCTURE);
    EXPECT_THAT(Messages, ElementsAre("First draw or select any structure", "The result is too long",
                                      testing::HasSubstr("no prototypes in SMILES")));
    EXPECT_EQ(Picture().Count(), 1);
}

TEST_F(Commands, TheStructureOfASelectedTextGoesUnderIt)
{
    for (const int command : {CM_STRUCTURE_FROM_SMILES, CM_STRUCTURE_FROM_NAME}) {
        SelectText("CCCN");
        const TRect text = LastText().GetBounds();
        Editor.HandleCommand(command);
        ASSERT_EQ(Formula(), " C3 H9 N") << command;
        const TEdMol& structure = *Handler().Structures().front();
        EXPECT_NEAR(structure.GetBounds().Centre().X, text.Centre().X, 2);
        EXPECT_NEAR(structure.GetBounds().Top, text.Bottom + 12, 2);
        EXPECT_NEAR(structure.BondAt(0)->Length2D(), StandardBondLength, 1);
        History().Undo();
    }
    EXPECT_THAT(Messages, IsEmpty());
}

TEST_F(Commands, AStructureWithoutAPlaceWaitsForAClick)
{
    const auto clickAt = [this](TPoint point) {
        EXPECT_EQ(Handler().CurrentCommand, MolCommand::PasteTemplate);
        Editor.MouseMove(point, 0);
        Editor.LeftButtonDown(point, gui::MK_LBUTTON);
        Editor.LeftButtonUp(point, 0);
    };
    Editor.HandleCommand(CM_STRUCTURE_FROM_NAME);
    EXPECT_TRUE(Picture().IsEmpty());
    clickAt({600, 600});
    EXPECT_EQ(Formula(), " C H5 N");

    constexpr int PlaceMolecule = 1001;
    bindings::TOwnedBlock block;
    block.BeginStore(0);
    static_cast<const molecule::TMolecule&>(*Handler().CurrentMolecule()).WriteTo(block);
    block.EndStore();
    gui::SendMessage(Editor.WindowHandle(), controls::WM_EDITORREQUEST, PlaceMolecule,
                     reinterpret_cast<gui::LPARAM>(block.Handle));
    clickAt({1200, 1200});
    EXPECT_EQ(Formula(), " C2 H10 N2");
}

TEST_F(Commands, ATextWithoutAStructureGetsAMessage)
{
    for (const char* text : {"?", "!"}) {
        SelectText(text);
        Editor.HandleCommand(CM_STRUCTURE_FROM_SMILES);
    }
    EXPECT_THAT(Messages, ElementsAre("Unknown symbol", "The generated structure cannot be read"));
    EXPECT_EQ(Handler().StructureCount(), 0);

    Messages.clear();
    SelectText("CCO");
    Editor.HandleCommand(CM_STRUCTURE_FROM_SMILES);
    EXPECT_THAT(Messages, IsEmpty());
    EXPECT_EQ(Formula(), " C2 H6 O");
}

} // namespace
