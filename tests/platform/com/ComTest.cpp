#include "Shelf.h"

#include "platform/com/Guid.h"
#include "platform/system/Module.h"
#include "platform/system/Process.h"

#include <gtest/gtest.h>

#include <future>

namespace qor::com {
namespace {

template <typename Call>
HRESULT FailureOf(Call call)
{
    try {
        call();
    } catch (const EOleError& error) {
        return error.Code;
    }
    return 0;
}

class Com : public testing::Test
{
protected:
    void SetUp() override
    {
        const std::string self = system::GetModuleFileName(nullptr);
        ASSERT_TRUE(
            system::RunProgramAndWait({self.substr(0, self.rfind('/')) + "/shelf_server", "/REGSERVER"}, 30000));
        Shelf = QueryInterface<IShelf>(CoCreateInstance(ShelfClass));
        ASSERT_TRUE(Shelf);
        Server = Shelf->ProcessId();
    }

    /// The server ends with its last object.
    void TearDown() override
    {
        Shelf = nullptr;
        for (int tries = 0; tries < 2000 && system::IsProcessRunning(Server); ++tries)
            system::Sleep(10);
        EXPECT_FALSE(system::IsProcessRunning(Server));
    }

    TRef<IShelf> Shelf;
    int Server = 0;
};

TEST_F(Com, CarriesValuesBothWays)
{
    Shelf->put_Label({"\xB5-oxo", 46.07, THazard::Flammable});
    const TLabel label = Shelf->get_Label();
    EXPECT_EQ(label.Name, "\xB5-oxo");
    EXPECT_EQ(label.Mass, 46.07);
    EXPECT_EQ(label.Hazard, THazard::Flammable);

    int remainder = 0;
    EXPECT_EQ(Shelf->Divide(17, remainder, 5), 3);
    EXPECT_EQ(remainder, 2);

    const std::string bytes("a\0\xFF", 3);
    const TVariant echo = Shelf->Echo(TVariantArray{true, TBytes{bytes}, TVariantArray{std::int64_t{1} << 40}});
    const auto& values = echo.As<TVariantArray>();
    EXPECT_TRUE(values.at(0).As<bool>());
    EXPECT_EQ(values.at(1).As<TBytes>().Data, bytes);
    EXPECT_EQ(values.at(2).As<TVariantArray>().at(0).As<std::int64_t>(), std::int64_t{1} << 40);
    EXPECT_TRUE(Shelf->Echo({}).As<TVariantArray>().empty());

    EXPECT_EQ(std::async([&] { return Shelf->get_Label().Mass; }).get(), 46.07);
}

TEST_F(Com, ServesACallBackWhileItWaitsAndKnowsItsOwnObjectsAgain)
{
    const auto mine = std::make_shared<TLabelled<IBottle>>();
    mine->put_Label({"ethanol"});
    bool isOwn = true;
    EXPECT_EQ(Shelf->ReadLabel(mine, isOwn), "ethanol");
    EXPECT_FALSE(isOwn);
    EXPECT_EQ(Shelf->Echo(TRef<IUnknown>(mine)).As<TRef<IUnknown>>(), mine);

    Shelf->ReadLabel(Shelf->NewBottle(), isOwn);
    EXPECT_TRUE(isOwn);
    EXPECT_EQ(Shelf->ReadLabel(nullptr, isOwn), "no bottle");
}

TEST_F(Com, AnObjectLivesUntilItsLastReferenceEnds)
{
    auto bottle = Shelf->NewBottle();
    auto again = Shelf->Echo(TRef<IUnknown>(bottle)).As<TRef<IUnknown>>();
    bottle = nullptr;
    EXPECT_EQ(Shelf->LiveBottles(), 1);
    again = nullptr;
    EXPECT_EQ(Shelf->LiveBottles(), 0);
}

TEST_F(Com, FailuresReachTheCaller)
{
    int remainder = 0;
    EXPECT_EQ(FailureOf([&] { Shelf->Divide(1, remainder, 0); }), E_UNEXPECTED);
    EXPECT_FALSE(QueryInterface<IShelf>(Shelf->NewBottle()));
    EXPECT_EQ(FailureOf([&] { AssumeInterface<IShelf>(Shelf->NewBottle())->LiveBottles(); }), DISP_E_MEMBERNOTFOUND);
    EXPECT_EQ(FailureOf([] { CoCreateInstance({"Nobody", "{0}", "no-such-server"}); }), CO_E_SERVER_EXEC_FAILURE);

    system::TerminateProcess(Server);
    while (system::IsProcessRunning(Server))
        system::Sleep(10);
    EXPECT_EQ(FailureOf([&] { Shelf->LiveBottles(); }), RPC_E_DISCONNECTED);
}

TEST(Guid, ConvertsOnlyTheBracedForm)
{
    GUID guid;
    ASSERT_TRUE(StringToGuid("{10c53f28-16DE-11D4-AB77-0060082DA609}", guid));
    EXPECT_EQ(guid.Data1, 0x10C53F28u);
    EXPECT_EQ(GuidToString(guid), "{10C53F28-16DE-11D4-AB77-0060082DA609}");
    for (const char* text : {"", "10C53F28-16DE-11D4-AB77-0060082DA609", "{10C53F28-16DE-11D4-AB77-0060082DA60G}"})
        EXPECT_FALSE(StringToGuid(text, guid)) << text;
}

} // namespace
} // namespace qor::com
