#include "chemobjects/editing/Editing.h"
#include "chemobjects/model/Structures.h"
#include "exchange/builders/ReactionObjects.h"
#include "exchange/filters/DrawingFilters.h"
#include "exchange/filters/FilterDialogs.h"
#include "exchange/filters/FilterRegistry.h"
#include "exchange/filters/MolFilter.h"
#include "exchange/filters/RXNFilter.h"
#include "exchange/filters/Version1Filters.h"
#include "lib/core/ErrorBox.h"
#include "lib/window/messages/RememberedAnswers.h"
#include "molecule/molfile/RXNFile.h"
#include "platform/gui/Messages.h"
#include "platform/system/File.h"
#include "support/SampleFiles.h"
#include "support/ScratchFolder.h"

#include <fstream>
#include <gmock/gmock.h>

namespace qor::exchange {
namespace {

using namespace chemobjects;
using document::TPicture;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
using window::WriteRememberedAnswer;

/// Has the selection that a test gives it, and notes what it receives.
struct TFakeMode : document::TLocalHandler, TStructureReceiver
{
    using TLocalHandler::TLocalHandler;

    bool IsSelectionEmpty() override { return Selected.empty(); }
    void CopySelection(TPicture& target) override
    {
        for (const TEdMol* structure : Selected)
            target.AddObject(structure->Clone(&target));
    }
    void PlaceImportedStructure(TEdMol& structure, bool restyle) override
    {
        Placed = EditHandler().Picture->AddObject(TEdMol::CreateCopy(structure, EditHandler().Picture));
        Restyled = restyle;
    }
    void RequestRingRecompute() override { RingsDue = true; }

    std::vector<const TEdMol*> Selected;
    TEdMol* Placed = nullptr;
    bool Restyled = false;
    bool RingsDue = false;
};

class StructureFilters : public testing::Test
{
protected:
    StructureFilters()
    {
        core::MessageBoxProc = [this](std::uint32_t, std::string_view text, std::string_view, unsigned) {
            Errors.emplace_back(text);
            return 1;
        };
    }
    ~StructureFilters() override
    {
        core::MessageBoxProc = m_formerBoxes;
        window::ClearRememberedAnswers(false);
        RegisteredFilters().clear();
    }

    TPicture& Page() const { return *Handler.Picture; }

    TEdAtom& Atom(std::string_view symbol, float x, float y) const
    {
        return *CreateEdAtom(Page(), *molecule::TElementCollection::FindBySymbol(symbol), nullptr, 1, x, y);
    }

    TEdBond& Bond(std::string_view first, std::string_view second, float length = 105) const
    {
        TEdAtom& start = Atom(first, 300, 300);
        return *ConnectAtoms(start, Atom(second, 300 + length, 300));
    }

    void Arrow(TRPoint from, TRPoint to, TReactionArrowKind kind = TReactionArrowKind::Forward) const
    {
        Page().AddObject(CreateReactionArrow(Page(), from, to, kind));
    }

    std::string FileText() const { return system::ReadWholeFile(File).value_or("(none)"); }
    void WriteFile(std::string_view text) const { std::ofstream(File, std::ios::binary) << text; }
    molecule::TMolFile WrittenMolFile() const { return molecule::TMolFile::CreateFromText(FileText()); }

    /// The first element of each structure, as in "CN>O"; "none" when the page is no reaction.
    std::string WrittenReaction()
    {
        const auto text = Rxn.WriteReactionText(false, false);
        if (!text)
            return "none";
        const molecule::TRXNFile file = molecule::ReadRXNText(*text).value();
        std::string summary;
        for (const auto& reactant : file.Reactants)
            summary += reactant.Atoms[0].Symbol;
        summary += '>';
        for (const auto& product : file.Products)
            summary += product.Atoms[0].Symbol;
        return summary;
    }

    document::TGrBaseHandler Handler;
    TFakeMode& Mode = StartMode();
    TMolFilter Mol{Handler, Mode};
    TRXNFilter Rxn{Handler, Mode};
    tests::TScratchFolder Folder;
    const std::string File = Folder / "exchange";
    std::vector<std::string> Errors;

private:
    TFakeMode& StartMode()
    {
        Handler.Initialize();
        Handler.SetActiveHandler(&Handler.AddLocalHandler(std::make_unique<TFakeMode>(Handler)));
        return static_cast<TFakeMode&>(*Handler.ActiveHandler());
    }

    core::TMessageBoxProc m_formerBoxes = core::MessageBoxProc;
};

TEST_F(StructureFilters, AreRegisteredInOrderAndFoundByExtension)
{
    std::string name;
    Register(nullptr);
    EXPECT_FALSE(ChooseImportFilter({}, name, "Import", 0));
    EXPECT_FALSE(ChooseExportFilter({}, name, "Export", "", 0));

    RegisterFilters(Handler, Mode);
    std::string masks;
    for (const auto& filter : RegisteredFilters())
        masks += filter->Mask;
    EXPECT_EQ(masks, "*.mol*.skc*.rxn*.chm*.cdx*.mst*.cml*.rpt*.pdf*.wmf*.bmp;*.dib*.pcx*.tif*.gif");
    EXPECT_EQ(FiltersFor(TFilterDirection::Export).at(0)->Description, "MDL Molfiles");
    EXPECT_TRUE(dynamic_cast<TRXNFilter*>(FindImportFilter("RXN")));
    EXPECT_FALSE(FindImportFilter("mo"));
}

TEST_F(StructureFilters, SayWhatIsWrongWithAFile)
{
    RegisterFilters(Handler, Mode);
    const std::tuple<const char*, std::string, const char*> cases[]{{"chm", "Wa", "is invalid"},
                                                                    {"chm", "VX", "too old version"},
                                                                    {"chm", "Vb", "unknown version"},
                                                                    {"chm", "Va", "Cannot load file"},
                                                                    {"cdx", "V", "Cannot load file"},
                                                                    {"skc", "", "Cannot load file"},
                                                                    {"rpt", "?", "Cannot load file"},
                                                                    {"mst", "(C) Qor", "is invalid"},
                                                                    {"mst", {"USSR\x1A\0", 6}, "Cannot load file"}};
    for (const auto& [extension, bytes, message] : cases) {
        Errors.clear();
        WriteFile(bytes);
        TGrExpImpFilter& filter = *FindImportFilter(extension);
        filter.ImportIntoPage(File);
        EXPECT_FALSE(filter.ImportPicture(File) || filter.ImportDocument(File) || Mode.Placed || Mode.RingsDue);
        EXPECT_THAT(Errors, ElementsAre(HasSubstr(message))) << extension << ": " << bytes;
    }
}

TEST_F(StructureFilters, AVersion1StructureIsReadBehindEitherSignature)
{
    using namespace std::string_literals;
    for (const std::string& signature : {"USSR\x1A\0"s, "(C) Qor Mol.Structure v.1.0\0?"s}) {
        Mode.Placed = nullptr;
        WriteFile(signature + "???" + tests::SampleVersion1Structure());
        TMstFilter(Handler, Mode).ImportIntoPage(File);
        EXPECT_TRUE(Mode.Placed && Mode.Placed->AtomCount() == 2);
    }
}

TEST_F(StructureFilters, CmlEscapesLabelsAndARefusalKeepsTheOldFile)
{
    TCMLFilter cml(Handler, Mode);
    TEdBond& bond = Bond("C", "O");
    bond.SetKind(TBondKind::Hashed);
    bond.Atom1().SetLabelText("<R&\xB0>");
    bond.Atom2().Z = 105;
    ASSERT_TRUE(cml.Export(File));
    const std::string written = FileText();
    EXPECT_THAT(written, testing::AllOf(HasSubstr(">&lt;R&amp;\xC2\xB0&gt;<"), HasSubstr("\"z3\">1.3300<"),
                                        HasSubstr("\"y3\">-3.8000<"), HasSubstr("\"order\">7<")));

    bond.Atom2().ChangeElement(molecule::BendPointElement);
    EXPECT_FALSE(cml.Export(File));
    EXPECT_THAT(Errors, ElementsAre(cml.Message));
    EXPECT_EQ(FileText(), written);
}

TEST_F(StructureFilters, AMolfileHoldsTheSelectionOrElseThePage)
{
    const TEdMol& methanol = Bond("C", "O").Atom1().Structure();
    Atom("N", 900, 300);
    ASSERT_TRUE(Mol.Export(File));
    EXPECT_EQ(WrittenMolFile().Atoms.size(), 3U);

    Mode.Selected = {&methanol};
    ASSERT_TRUE(Mol.Export(File));
    EXPECT_EQ(WrittenMolFile().Atoms.size(), 2U);

    EXPECT_FALSE(Mol.Export(File + "/below-a-file.mol"));
    EXPECT_EQ(Mol.Message, "") << "the caller reports this one";
}

TEST_F(StructureFilters, AMolfileCutAnywhereIsReportedAndPlacesNothing)
{
    Bond("C", "O").Atom2().SetCharge(-1);
    ASSERT_TRUE(Mol.Export(File));
    const std::string whole = FileText();
    const std::size_t end = whole.find("M  END") + 6;
    for (std::size_t length = 0; length < end; ++length) {
        WriteFile(whole.substr(0, length));
        Mol.ImportIntoPage(File);
        ASSERT_FALSE(Mode.Placed) << length;
    }
    Mol.ImportIntoPage(File + ".missing");
    EXPECT_EQ(Errors.size(), end + 1);
    EXPECT_THAT(Errors.back(), StartsWith("Cannot load file /"));

    WriteFile(whole);
    Mol.ImportIntoPage(File);
    ASSERT_TRUE(Mode.Placed);
    EXPECT_EQ(Mode.Placed->AtomAt(1)->Charge, -1);
    EXPECT_FALSE(Mode.Restyled);
}

TEST_F(StructureFilters, AnOversizedImportIsRescaledWhenTheUserAgrees)
{
    Bond("C", "O", 1050);
    ASSERT_TRUE(Mol.Export(File));
    for (const bool agrees : {false, true}) {
        WriteRememberedAnswer("Vardex_ResizeOnImport", agrees ? gui::IDYES : gui::IDNO);
        Mol.ImportIntoPage(File);
        EXPECT_NEAR(Mode.Placed->BondAt(0)->Length2D(), agrees ? 105 : 1050, 0.5);
        EXPECT_EQ(Mode.Restyled, agrees);
    }
}

TEST_F(StructureFilters, WhatTheFormatCannotCountIsRefusedAndTheOldFileKept)
{
    TEdAtom* last = &Atom("C", 0, 100);
    const auto grow = [&] { last = &ConnectAtoms(*last, Atom("C", last->X + 10, 100))->OtherAtom(*last); };
    for (int count = 1; count < 999; ++count)
        grow();
    ASSERT_TRUE(Mol.Export(File));
    const std::string old = FileText();

    WriteRememberedAnswer("Vardex_ExpandOnExportMol", gui::IDYES);
    last->SetLabelText("OMe");
    EXPECT_FALSE(Mol.Export(File));
    grow();
    EXPECT_FALSE(Mol.Export(File));
    grow();
    EXPECT_FALSE(Mol.Export(File));
    EXPECT_THAT(Errors, ElementsAre(HasSubstr("999 atoms"), HasSubstr("999 atoms"), HasSubstr("999 bonds")));
    EXPECT_EQ(Mol.Message, Errors.back());
    EXPECT_EQ(FileText(), old);
}

TEST_F(StructureFilters, ABentBondWithALooseEndIsRefused)
{
    Bond("C", "C").Atom2().Element = &molecule::BendPointElement;
    EXPECT_FALSE(Mol.Export(File));
    EXPECT_THAT(Errors, ElementsAre(HasSubstr("\"bent\" bond")));
}

TEST_F(StructureFilters, TheUserDecidesAboutCoordinatingBondsAndShorthands)
{
    Bond("N", "Cu").SetKind(TBondKind::Coordinating);
    WriteRememberedAnswer("Vardex_CoordinatingBondsMol", gui::IDNO);
    EXPECT_FALSE(Mol.Export(File));
    EXPECT_NE(Mol.Message, "");
    EXPECT_EQ(FileText(), "(none)");

    WriteRememberedAnswer("Vardex_CoordinatingBondsMol", gui::IDYES);
    TEdAtom& label = Bond("C", "C").Atom2();
    label.SetLabelText("COOH");
    for (const bool expand : {false, true}) {
        WriteRememberedAnswer("Vardex_ExpandOnExportMol", expand ? gui::IDYES : gui::IDNO);
        ASSERT_TRUE(Mol.Export(File));
        EXPECT_EQ(WrittenMolFile().Bonds.size(), expand ? 3U : 1U);
    }
    EXPECT_EQ(Mol.Message, "");
    EXPECT_EQ(label.LabelText, "COOH") << "the page stays as it was";
}

TEST_F(StructureFilters, TheArrowTellsReactantsFromProducts)
{
    const struct
    {
        const char* Drawing;
        std::vector<std::pair<TRPoint, TRPoint>> Arrows;
        TRPoint C, N, O;
        const char* Reaction;
    } cases[] = {
        {"to the right", {{{500, 300}, {700, 300}}}, {100, 300}, {300, 320}, {900, 300}, "CN>O"},
        {"to the left", {{{700, 300}, {500, 300}}}, {100, 300}, {300, 320}, {900, 300}, "O>CN"},
        {"downwards", {{{300, 500}, {300, 700}}}, {100, 300}, {300, 900}, {900, 300}, "CO>N"},
        {"two rows", {{{500, 300}, {700, 300}}}, {100, 290}, {300, 310}, {100, 600}, "CN>O"},
        {"upwards, no product", {{{500, 300}, {600, 200}}}, {100, 290}, {300, 310}, {100, 600}, "CNO>"},
        {"one over the arrow", {{{500, 300}, {700, 300}}}, {100, 300}, {600, 200}, {900, 300}, "none"},
        {"no arrow", {}, {100, 300}, {300, 300}, {900, 300}, "none"},
        {"two arrows", {{{150, 0}, {250, 0}}, {{500, 0}, {700, 0}}}, {100, 0}, {300, 0}, {900, 0}, "none"},
    };
    for (const auto& each : cases) {
        Page().Clear();
        for (const auto& [symbol, at] : {std::pair{"C", each.C}, {"N", each.N}, {"O", each.O}})
            Atom(symbol, at.X, at.Y);
        for (const auto& [from, to] : each.Arrows)
            Arrow(from, to);
        Arrow({0, 0}, {50, 0}, TReactionArrowKind::Resonance);
        EXPECT_EQ(WrittenReaction(), each.Reaction) << each.Drawing;
    }
    EXPECT_THAT(Errors, ElementsAre());

    EXPECT_FALSE(Rxn.Export(File));
    EXPECT_THAT(Errors, ElementsAre(HasSubstr("could not successfully interpret")));
    EXPECT_EQ(FileText(), "(none)");
}

TEST_F(StructureFilters, SelectedStructuresGoByThePagesArrowAndAreExpandedUnasked)
{
    TEdBond& reactant = Bond("S", "C");
    reactant.Atom2().SetLabelText("Ph");
    Atom("N", 600, 200);
    Mode.Selected = {&reactant.Atom1().Structure(), &Atom("O", 1200, 300).Structure()};
    Arrow({800, 300}, {1000, 300});
    EXPECT_EQ(WrittenReaction(), "S>O");
    EXPECT_EQ(molecule::ReadRXNText(*Rxn.WriteReactionText(false, false))->Reactants[0].Atoms.size(), 7U);
}

TEST_F(StructureFilters, AnImportedReactionStandsInOneRowAtTheMargins)
{
    Bond("C", "O").Atom2().SetNumberText("7");
    Atom("N", 500, 100);
    Arrow({600, 300}, {800, 300});
    Atom("S", 900, 700);
    ASSERT_TRUE(Rxn.Export(File));

    const auto picture = Rxn.ImportPicture(File);
    ASSERT_TRUE(picture);
    ASSERT_EQ(picture->Count(), 5);
    EXPECT_TRUE(IsPlusSign(picture->ObjectAt(1)));
    EXPECT_TRUE(IsReactionArrow(picture->ObjectAt(3), false));
    for (int index = 1; index < picture->Count(); ++index) {
        const TRRect left = picture->ObjectAt(index - 1)->GetExtent();
        const TRRect right = picture->ObjectAt(index)->GetExtent();
        EXPECT_NEAR(right.Left - left.Right, 20, 1.5) << index;
        EXPECT_NEAR(right.Top + right.Bottom, left.Top + left.Bottom, 2) << index;
    }
    EXPECT_NEAR(picture->GetBounds().Left, Handler.PageLayout->Margins.Left, 1);
    EXPECT_NEAR(picture->GetBounds().Top, Handler.PageLayout->Margins.Top, 1);
    EXPECT_TRUE(Mode.RingsDue);

    const auto mapping = [](const auto& reaction) { return StructuresOf(*reaction)[0]->AtomAt(1)->NumberText; };
    EXPECT_EQ(mapping(picture), "");
    EXPECT_EQ(mapping(Rxn.ReadReactionText(*Rxn.WriteReactionText(false, true), true)), "7");

    WriteFile(FileText().substr(0, FileText().size() - 10));
    EXPECT_FALSE(Rxn.ImportPicture(File));
    EXPECT_THAT(Errors, ElementsAre(StartsWith("Cannot load file")));
}

} // namespace
} // namespace qor::exchange
