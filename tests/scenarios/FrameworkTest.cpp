// The features' framework and its host in the game, with a small feature that exists only here.
#include "support/Scenario.h"

#include "cardGames/comm/CommManagerJava.h"
#include "features/framework/host/FeatureController.h"
#include "rummy/featureHost/RummyAdapter.h"
#include "server/services/Service.h"
#include "support/ReadTemplate.h"

using namespace std::chrono_literals;

namespace server {

namespace {

// Counts the visits of each player.
class Booth : public Service {
public:
    explicit Booth(World& world) : Service(world, "booth")
    {
        Add("/services/booth/visit", Needs::Signature, &Booth::Visit);
        Add("/services/booth/look", Needs::Token, &Booth::Look);
    }

private:
    Json Visit(Player& player, const Json&)
    {
        Json& record = Record(player);
        record.Set("visits", record["visits"].Int() + 1);
        return Look(player, {});
    }
    Json Look(Player& player, const Json&) { return Success({{"visits", Record(player)["visits"].Int()}}); }
};

const RegisteredFeature<Booth> registered("booth");

}

}

namespace features::frameworkTest {

class BoothViews final : public TollgroveContentContainerBase {
    COMPONENT(BoothViews)

public:
    TemplatePointer screen = ReadTemplate(R"(
        <object name="Booth" anchor="fill">
          <image name="Ground" anchor="fill" sprite="panel/popup"/>
          <label name="Visits" style="title" anchor="middle" size="800 90"/>
        </object>)");
};
REGISTER_COMPONENT(BoothViews)
class BoothController final : public FeatureController {
public:
    explicit BoothController(const std::string& url)
        : FeatureController(GameAdapter::Instance()->All(), "Booth", url)
    {
        GameAdapter::Instance()->contentContainers.push_back(SceneObject::Make("Views")->Add<BoothViews>());
    }

    static Query<int> Request(const std::string& command, bool isSigned)
    {
        return {{.Command = command, .SignRequest = isSigned, .CommandPrefix = "booth"},
                [](const Json& reply) { return reply.Need<int>("visits"); }};
    }
    using FeatureController::Send;

    std::string skinPath;

protected:
    Task<bool> PrepareScreen() override
    {
        m_visits = co_await Send(Request("visit", true));
        co_return m_visits.has_value();
    }
    std::string SkinPath() const override { return skinPath; }
    Task<TemplatePointer> FindScreen() override
    {
        co_return (co_await GetContentContainer<BoothViews>())->screen;
    }
    Task<TemplatePointer> FindInfo() override { return FindScreen(); }
    void FillScreen(const Ref<SceneObject>& content) override
    {
        content->Need<ui::Label>("Visits")->SetText(Format("Visit {0}", *m_visits));
    }

private:
    std::optional<int> m_visits;
};

class Framework : public Scenario {
protected:
    void StartWithBooth()
    {
        StartInLobby({.level = 5, .features = {"booth"}});
        booth.emplace(cardGames::CommManagerJava::Instance()->Rest_Client().APIServerUrl());
    }
    void TearDown() override
    {
        booth.reset();
        Scenario::TearDown();
    }
    // The lobby is free again when nothing covers its buttons.
    void ExpectOnlyTheLobby()
    {
        game.WaitGone("LoadingAssetPopup");
        game.WaitGone("FeatureOverlay");
        game.WaitUntil([&] { return game.CanClick("NextRoom"); }, "the uncovered lobby", 2);
    }
    std::optional<int> Ask(const std::string& command, bool isSigned)
    {
        std::optional<std::optional<int>> answer;
        const auto ask = [&]() -> Task<> {
            answer = co_await booth->Send(BoothController::Request(command, isSigned));
        };
        ask();
        game.WaitUntil([&] { return answer.has_value(); }, "the answer", 60);
        return *answer;
    }

    std::optional<BoothController> booth;
};

TEST_F(Framework, OpensAScreenOverTheLobby)
{
    StartWithBooth();
    booth->OpenPopup();
    booth->OpenPopup();
    game.Wait("FeatureOverlay/Booth/Visits", "Visit 1");
    game.Run(1);
    game.Screenshot("screen");
    EXPECT_EQ(game.Count("FeatureOverlay"), 1);
    game.Key(Key::Back);
    ExpectOnlyTheLobby();

    booth->OpenPopup();
    game.Wait("FeatureOverlay/Booth/Visits", "Visit 2");
    booth->ExitFeature();
    ExpectOnlyTheLobby();
}

TEST_F(Framework, WaitsBehindAnotherPopupUntilTheSessionEnds)
{
    StartWithBooth();
    const auto popups = common::PopupManager::Instance();
    popups->ShowMessagePopup("First", common::PopupManager::AddMode::ShowAndRemove);
    booth->OpenPopup();
    game.Run(3);
    EXPECT_FALSE(booth->IsOpen());
    game.Click("MessagePopup/OK");
    game.Wait("FeatureOverlay/Booth/Visits", "Visit 1");
    booth->ExitFeature();
    ExpectOnlyTheLobby();

    popups->ShowMessagePopup("Second", common::PopupManager::AddMode::ShowAndRemove);
    const auto opening = booth->OpenPopup();
    game.Run(3);
    EXPECT_FALSE(opening.IsDone());
    popups->RemoveAllPopups(); // as a lost session does
    game.Run(1);
    EXPECT_TRUE(opening.IsDone());
    ExpectOnlyTheLobby();

    booth->OpenPopup();
    game.Wait("FeatureOverlay/Booth/Visits", "Visit 3");
}

TEST_F(Framework, OpensWithoutItsSkinIfNecessary)
{
    StartWithBooth();
    const std::string path = "Offers/tailor.bundle";
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"missing", [&] { server.Inject({.where = "/content/" + path, .times = 9, .status = 404}); }},
        {"damaged", [&] { server.Inject({.where = "/content/" + path, .times = 9, .reply = "PK"}); }},
        {"slow", [&] { server.Inject({.where = "/content/" + path, .times = 9, .delay = 60s}); }},
        {"present", [] {}},
    };
    game.IgnoreErrors("tailor");
    for (const auto& [name, spoil] : cases) {
        SCOPED_TRACE(name);
        spoil();
        booth->skinPath = path;
        booth->OpenPopup();
        game.Wait("FeatureOverlay/Booth", 40);
        EXPECT_EQ(bool(booth->baseFeature()->skin), std::string_view(name) == "present");
        booth->ExitFeature();
        ExpectOnlyTheLobby();
        server.ClearFaults();
    }
}

TEST_F(Framework, EndsEveryRequest)
{
    StartWithBooth();
    EXPECT_EQ(Ask("visit", true), 1);
    EXPECT_EQ(Ask("look", false), 1);
    EXPECT_EQ(Ask("dance", true), std::nullopt);

    const std::string where = "/services/booth/look";
    game.IgnoreErrors("look");
    game.IgnoreErrors("Booth Server");
    for (const int error : {1, 2, 5, 801, 802, 803, 5002, 10101}) {
        server.Inject(
            {.where = where, .reply = R"({"look":{"sts":"F","eNr":)" + std::to_string(error) + "}}"});
        EXPECT_EQ(Ask("look", false), std::nullopt) << error;
    }
    game.ExpectError("visits is missing");
    server.Inject({.where = where, .reply = R"({"look":{"sts":"S"}})"});
    EXPECT_EQ(Ask("look", false), std::nullopt);
    server.Inject({.where = where, .delay = 60s});
    EXPECT_EQ(Ask("look", false), std::nullopt);
    EXPECT_EQ(Ask("look", false), 1);
}

TEST_F(Framework, SendsTheTokenOfTheLatestSignIn)
{
    StartWithBooth();
    const auto host = rummy::RummyAdapter::Instance();
    const std::string before = host->GetLoginToken();
    host->Relogin();
    game.WaitUntil([&] { return host->GetLoginToken() != before; }, "the new token");
    WaitForLobby();
    EXPECT_EQ(Ask("visit", true), 1);
}

}
