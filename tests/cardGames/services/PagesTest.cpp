/*
 * Checks the addresses that the support, help and store pages are opened with, and which server
 * version brings up the update popup. The fixture sets the deployment's addresses and owns a
 * machine whose opener only records what it is given, so each expectation can look at m_opened
 * right after the call. The support address grows from a short form to one with the player's id,
 * email and name.
 */
#include "cardGames/platform/version/VersionController.h"
#include "cardGames/services/WebExternalController.h"

#include "common/base/Deployment.h"
#include "common/platform/signIn/FacebookController.h"
#include "engine/WorldTest.h"
#include "engine/content/Assets.h"
#include "engine/device/Machine.h"
#include "support/ScriptedSocialNetwork.h"
#include "support/TestModels.h"

using cardGames::VersionController;
using cardGames::WebExternalController;
using common::Deployment;
using engine::device::Machine;
using engine::device::MachineInfo;

namespace {

class PagesTest : public WorldTest {
protected:
    PagesTest()
    {
        Deployment::Current().supportUrl = "https://help.example";
        Deployment::Current().storeUrl = "https://store.example/apps";
    }
    // Deployment::Current() outlives the fixture, so it is put back to its defaults; otherwise
    // these addresses would reach the tests that run next.
    ~PagesTest() override { Deployment::Current() = {}; }

    static MachineInfo Info()
    {
        MachineInfo info;
        info.appVersion = "2.5.13";
        info.applicationId = "games.rummy";
        return info;
    }

    // Declared before m_machine, whose opener writes to it: members are destroyed in reverse
    // order, so the string outlives the machine.
    std::string m_opened;
    Machine m_machine{Info(), [this](const std::string& address) {
                          m_opened = address;
                          return true;
                      }};
};

}

TEST_F(PagesTest, TheSupportLearnsWhoAsks)
{
    WebExternalController::OpenSupportPage(1, "");
    EXPECT_EQ(m_opened, "https://help.example/support.html?v=1&plt=2");
    WebExternalController::OpenSupportPage(1, "", 7);
    EXPECT_EQ(m_opened,
              "https://help.example/support.html?v=1&did=&uid=7&email=&plt=2&lang=en&name=&subject=1"
              "&message=");
    WebExternalController::OpenHelpPage("https://help.example/faq");
    EXPECT_EQ(m_opened, "https://help.example/faq?did=&uid=&email=&plt=2&lang=en");

    const auto models = engine::SceneObject::Make("hub")->Add<testModels::Models>();
    // The last call passes no id, so its uid=7 comes from this player.
    const auto player = std::make_shared<testModels::Player>(7);
    player->SetMAvatar(std::make_shared<common::MAvatarModel>());
    player->GetMAvatar()->nickName = "Zoë & Al";
    models->SetUser(player);
    ScriptedSocialNetwork network;
    // The email holds +, & and =, which would split or change the query if they were not escaped.
    network.replies = {{.raw = R"({"id":"1","email":"a+b&uid=1@x.example"})"}};
    common::FacebookController::Instance()->GetUserDetails(&network, [](bool) {});
    m_world.Step();
    WebExternalController::OpenSupportPage(3, "Where's my 50%?");
    EXPECT_EQ(
        m_opened,
        "https://help.example/support.html?v=1&did=&uid=7&email=a%2Bb%26uid%3D1%40x.example&plt=2&lang=en"
        "&name=Zo%C3%AB%20%26%20Al&subject=3&message=Where%27s%20my%2050%25%3F");
}

TEST_F(PagesTest, ANewerVersionAsksForAnUpdate)
{
    // 2.5.13 becomes 2 * 1'000'000 + 5 * 1'000 + 13.
    EXPECT_EQ(VersionController::GetCurrentVersionCode(), 2'005'013);
    engine::content::SetAssetsFolder(assetsFolder);
    engine::Template::Make("services/Popups");
    std::string heard;

    // One version below, the same one and one above: the first two call back, which gives "on on
    // ", and the third leads to the popup instead.
    for (const int latest : {2'005'012, 2'005'013, 2'005'014}) {
        common::VersionData data;
        data.version = latest;
        VersionController::CheckVersion(data, 2'005'013, common::Unowned([&] { heard += "on "; }));
    }
    EXPECT_EQ(heard, "on on ");
    EXPECT_TRUE(Logged("NewVersionPopup"));

    VersionController::OpenAppStore();
    EXPECT_EQ(m_opened, "https://store.example/apps?id=games.rummy");
    EXPECT_TRUE(m_machine.TakeOpenedAddress());
}
