#include "host/BridgeonCom.h"
#include "host/MainWnd.h"
#include "lib/core/Settings.h"
#include "platform/system/Process.h"

#include <gmock/gmock.h>

namespace qor::host {
namespace {

using namespace system;
using testing::ElementsAre;

class Host : public testing::Test
{
protected:
    void TearDown() override
    {
        for (const TRegistryRoot root : {HKEY_CURRENT_USER, HKEY_LOCAL_MACHINE})
            core::RegDeleteKeyTree(root, core::RegKeyPath("QorPackages"));
    }

    com::TRef<TBridgeonCom> Connect() { return std::make_shared<TBridgeonCom>(Base, Properties, Window); }

    com::TRef<TBridgeonCom> Start(const std::string& name, TProgramId id)
    {
        auto client = Connect();
        EXPECT_FALSE(client->DisableRun(name, "/opt/Suite/" + name, id, GetCurrentProcessId()));
        client->GetQorVazeMainBar(id);
        return client;
    }

    static std::vector<std::string> StoredPrograms(const std::string& folder)
    {
        std::vector<std::string> programs;
        for (const auto& [name, data] : TDualKeyRegistry().ReadValues(SectionOfKey(folder)))
            programs.push_back(name + '=' + data);
        return programs;
    }

    static std::vector<std::string> Buttons(TBridgeonCom& client)
    {
        std::vector<std::string> texts;
        for (hostlink::TMainBarButton button; client.GetButton(static_cast<int>(texts.size()), button);)
            texts.push_back(button.Text);
        return texts;
    }

    TBridgeonBase Base;
    TBridgeonProperties Properties;
    TBridgeonMainWnd Window{Base, Properties};
};

TEST_F(Host, PackagesComeBackFromTheRegistryWithTheirPathsIntact)
{
    const std::string odd = "/opt/A*b\\c %2A/";
    EXPECT_EQ(Connect()->Install("Viewer", odd + "Rota*vue", 55, false), 0);
    EXPECT_EQ(Connect()->Install("Edition", "?7?/opt/x/vardex", 11, false), 0);
    const std::string forAll = core::RegKeyPath("QorPackages\\*usr*");
    for (const auto& [name, data] : {std::pair{"Good", "good* 9 "}, {"NoStar", "bad"}, {"NoNumber", "bad*x1"}})
        core::RegWriteStringAt(HKEY_LOCAL_MACHINE, forAll, name, data);

    TBridgeonBase restarted;
    EXPECT_EQ(restarted.FindProgram(odd, 55)->Identity.ExeName, "Rota*vue");
    EXPECT_EQ(restarted.FindPackage("?7?/opt/x/vardex")->Folder(), "/opt/x/");
    EXPECT_EQ(restarted.VisiblePackages().size(), 2u);
    EXPECT_EQ(restarted.FindPackage("/usr/good")->Programs().size(), 1u);
    EXPECT_TRUE(core::RegValueExistsAt(HKEY_CURRENT_USER, forAll, "Good"));
}

TEST_F(Host, RegistrationRefusesWhatIsInvalidOrRunsAlready)
{
    const auto client = Connect();
    EXPECT_TRUE(client->DisableRun(" ", "/opt/Suite/a", 1, 1));
    EXPECT_EQ(client->GetLastError(), "Invalid Program Name, Executable Name or Program ID");

    const auto first = Start("a", 1);
    EXPECT_TRUE(client->DisableRun("a", "/opt/Suite/a", 1, 1));
    EXPECT_EQ(client->GetLastError(), "");
    EXPECT_EQ(client->Install("a", "/opt/Suite/a", 1, true), 0);
    EXPECT_EQ(client->Install("b", "/opt/Suite/b", 1, true), 3);
    EXPECT_THAT(client->GetLastError(), testing::StartsWith("There is a program already running"));

    first->NotifyClose();
    client->Install("c", "/opt/Suite/c", 2, true);
    EXPECT_EQ(client->Install("c", "/opt/Suite/b", 1, false), 0);
    EXPECT_THAT(StoredPrograms("/opt/Suite/"), ElementsAre("c=b*1"));
    client->Uninstall("", "/opt/Suite/b", 1);
    EXPECT_THAT(StoredPrograms("/opt/Suite/"), ElementsAre());
}

TEST_F(Host, AProgramThatDiedWhileStartingCanStartAgainAtOnce)
{
    TProcess ended({"true"});
    ended.Wait();
    ASSERT_FALSE(Connect()->DisableRun("a", "/opt/Suite/a", 1, ended.Id()));
    Start("a", 1);
}

TEST_F(Host, InvokeProgramTellsWhyItFailed)
{
    const auto client = Start("a", 1);
    EXPECT_FALSE(client->InvokeProgram(2, "", true));
    EXPECT_EQ(client->GetLastError(), "The program is not properly installed");
    Connect()->Install("b", "/opt/Suite/b", 2, false);
    EXPECT_FALSE(client->InvokeProgram(2, "", true));
    EXPECT_EQ(client->GetLastError(), "Cannot launch b");
}

TEST_F(Host, TheMenuNumbersTheProgramsAndSparesTheLettersOfItsCommands)
{
    const auto client = Connect();
    EXPECT_EQ(client->ItemCount(), 0);
    for (char name = 'l'; name >= 'a'; --name)
        client->Install({name}, std::string("/opt/Suite/") + name, name, false);
    client->GetQorVazeMenu('j');

    std::vector<std::string> items;
    std::string text;
    for (bool checked = false; client->Item(static_cast<int>(items.size()), text, checked);)
        items.push_back(checked ? text + '*' : text);
    EXPECT_EQ(items.front(), "1  a");
    EXPECT_THAT(std::vector(items.begin() + 9, items.end()),
                ElementsAre("A  j*", "B  k", "D  l", "-", "&Next Loaded\tShift+Esc", "-", "&Close All"));
}

TEST_F(Host, APlaceholderButtonTakesTheTextThatItsOwnerPublishes)
{
    const auto master = Start("master", 1);
    const auto slave = Start("slave", 2);
    master->AddSlaveButton(2, 200);
    master->AddButton(100, "View", "", 0);
    master->AddButton(101, "Hidden", "", 0);
    master->EnableButton(101, false);
    EXPECT_THAT(Buttons(*master), ElementsAre("Stub", "View"));
    EXPECT_TRUE(master->Changed());
    master->AddButton(100, "Again", "", 0);
    EXPECT_FALSE(master->Changed());

    slave->AddButton(200, "Sketch", "", 0);
    EXPECT_TRUE(master->Changed());
    master->AddSlaveButton(2, 200);
    master->ChangeButton(100, "", "A hint", 0xFFFF);
    EXPECT_THAT(Buttons(*master), ElementsAre("View", "Sketch"));
    master->NotifyClose();
    EXPECT_EQ(master->ButtonCount(), 0);
}

} // namespace
} // namespace qor::host
