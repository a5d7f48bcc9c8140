#include "panels/radicals/Radicals.h"

#include "BarFixture.h"
#include "chemobjects/chemistry/ExternEdMol.h"
#include "chemobjects/chemistry/Formula.h"
#include "chemobjects/styles/Preferences.h"
#include "document/model/Picture.h"
#include "lib/core/Exceptions.h"
#include "lib/core/MemStream.h"
#include "panels/radicals/DescriptorMolecule.h"
#include "panels/radicals/RadicalPanes.h"
#include "panels/radicals/RadicalTable.h"
#include "panels/radicals/TemplateToolBar.h"

namespace qor::panels {

namespace {

using namespace chemobjects;
using namespace gui;
using namespace std::string_literals;
using testing::ElementsAre;

constexpr int TertButyl = 7, Benzene = 14, Nitro = 36;

TEST(Radicals, TheResourceHoldsAllAndNothingElse)
{
    const std::string bytes(*system::FindResource(system::ThisModule(), RadicalsResource, RadicalsResourceType));
    core::TMemStream stream(bytes);
    const TRadicals radicals(stream);
    EXPECT_EQ(stream.BytesLeft(), 0);
    EXPECT_EQ(radicals.Items().size(), 91U);
    EXPECT_EQ(radicals.Captions.size(), 6U);
    EXPECT_EQ(radicals.FindById(91)->Name, "Ethoxycarbonyl");
    EXPECT_EQ(radicals.FindById(92), nullptr);

    for (const std::size_t length : {std::size_t{3}, bytes.size() / 2, bytes.size() - 1}) {
        core::TMemStream cut(bytes.substr(0, length));
        EXPECT_THROW(TRadicals{cut}, core::EFail) << length;
    }
}

TEST(Radicals, AtomsAndBondsHaveACompactForm)
{
    // R-NH2 with a negative charge.
    const std::string bytes = "\2\0\12\0\12\0"
                              "\0\5\2R "
                              "\7\x24"
                              "\1\0\1\2\5\0"s;
    core::TMemStream in(bytes), out;
    const TRealStoreMolecule molecule(in);
    EXPECT_EQ(molecule.AtomSymbol(1), "R");
    EXPECT_EQ(molecule.AtomCharge(2), -1);
    EXPECT_EQ(molecule.HydrogenCount(2), 2);
    EXPECT_EQ(molecule.BondCode(2, 1), molecule::ChainSingle);
    molecule.WriteTo(out);
    EXPECT_EQ(out.Bytes(), bytes);
}

TEST(DescriptorMolecule, TravelsWithItsDescriptors)
{
    RegisterDescriptorMolecules();
    TDMVodaMolecule benzene(static_cast<const molecule::TMolecule&>(*TakeRadical(Benzene)));
    benzene.Descriptors = std::make_unique<AllDes>();
    benzene.Descriptors->Items = {{"mp", "5.5"}, {"bp", "80.1"}};
    core::TMemStream stream;
    stream.PutObject(&benzene);
    stream.SeekTo(0);
    const auto read = stream.GetObjectAs<TDMVodaMolecule>();
    ASSERT_TRUE(read && read->Descriptors);
    EXPECT_EQ(read->Count(), 6);
    EXPECT_EQ(read->Descriptors->Items, benzene.Descriptors->Items);
}

TEST(RadicalTable, EachRadicalHasAButtonAndOnlyThoseEndTheDialog)
{
    TRadicalTable dialog({}, *LoadRadicals());
    dialog.BuildWindow();
    TControl& buttons = dialog.DlgItem(105);
    controls::ClickAt(buttons, BoxFrame({0, 2, 12, 6}).TopLeft());
    EXPECT_EQ(dialog.Chosen(), std::nullopt);
    for (const TRadical& radical : LoadRadicals()->Items()) {
        const TPoint centre = RadicalButtonRect(radical.GridPosition).Centre();
        buttons.Perform(WM_LBUTTONDOWN, 0, ToParam(centre));
        buttons.Perform(WM_LBUTTONUP, 0, ToParam(centre));
        ASSERT_EQ(dialog.Chosen(), radical.Id);
    }
}

struct RadicalBar : TBarFixture
{
    std::unique_ptr<TExternEdMol> Take() { return Bar.TakeTemplate(&Picture, CurrentAtomStyle, CurrentBondStyle); }

    document::TPicture Picture;
    TTemplateToolBar Bar{&Frame, controls::TBarOrientation::Right, 960};
};

TEST_F(RadicalBar, KeepsItsOrderAndDropsTheRadicalUnusedForLongest)
{
    SetSetting("RADICALS", "1,2 x,99,3,4,5,6,7,8,9,10,11,12,2");
    Bar.LoadRadicalButtons();
    Bar.PressRadical(1);
    Take();
    Bar.AddRadical(13, true);
    Bar.SaveRadicals();
    EXPECT_EQ(Setting("RADICALS"), "1,3,4,5,6,7,8,9,10,11,12,13");
    EXPECT_EQ(Bar.PressedRadicalButton()->RadicalId(), 13);

    Frame.Open();
    Bar.Perform(WM_LBUTTONDBLCLK);
    Bar.Perform(WM_LBUTTONDBLCLK);
    EXPECT_EQ(Boxes.size(), 1U);
    EXPECT_EQ(Setting("RADICALS"), "");
    EXPECT_THAT(CommandsOf(Bar), ElementsAre(3062));
}

TEST_F(RadicalBar, OnlyAClickThatSetsAButtonDownSendsTheCommand)
{
    Bar.AddRadical(Benzene, true);
    Bar.AddRadical(Nitro, false);
    Frame.Open();
    const TPoint nitro = Bar.Tools()[1]->GetBounds().Centre();
    controls::DragMouse(Bar, nitro, {-5, -5});
    EXPECT_EQ(Bar.PressedRadicalButton()->RadicalId(), Benzene);
    controls::ClickAt(Bar, nitro);
    EXPECT_EQ(Bar.PressedRadicalButton()->RadicalId(), Nitro);
    controls::ClickAt(Bar, nitro);
    EXPECT_EQ(Take(), nullptr);
    EXPECT_THAT(Frame.TakeCommands(), ElementsAre(3064));
}

TEST_F(RadicalBar, ATemplateIsMarkedWhereItAttaches)
{
    for (const auto& [id, formula, bonds] : {std::tuple{TertButyl, " C4 H10", 3U}, {Benzene, " C6 H6", 2U}}) {
        Bar.AddRadical(id, true);
        const auto structure = Take();
        EXPECT_EQ(GrossFormulaText(CountElementsAndMasses(*structure).Counts), formula);
        EXPECT_EQ(structure->MarkedAtom->Bonds().size(), bonds) << formula;
    }
}

} // namespace

} // namespace qor::panels
