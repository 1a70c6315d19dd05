// The features' framework and its host in the game, with a small feature that exists only here.
#include "support/GinPlayer.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/goods/ReceivedGoods.h"
#include "cardGames/lobby/Feature.h"
#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/models/ModelManager.h"
#include "common/marketing/IMSController.h"
#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/screen/FeatureController.h"
#include "features/framework/views/TollgroveGoodView.h"
#include "rummy/featureHost/FeatureAdapter.h"
#include "rummy/featureHost/FeatureTables.h"
#include "rummy/featureHost/GoodsFlights.h"
#include "rummy/featureHost/InGameView.h"
#include "rummy/featureHost/RummyAdapter.h"
#include "rummy/services/HostedFeature.h"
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
        // A signed request is demanded here, so the matching call on the client is
        // Request("visit", true). The two token paths below share one handler, which lets a test
        // inject a fault on getVisits without touching look.
        Add("/services/booth/visit", Needs::Signature, &Booth::Visit);
        Add("/services/booth/look", Needs::Token, &Booth::Look);
        Add("/services/booth/getVisits", Needs::Token, &Booth::Look);
    }

private:
    Json Visit(Player& player, const Json&)
    {
        // The record is held by reference, so the new count is stored before Look reads it again
        // for the reply. A player without a count starts from 0, and the first visit therefore
        // answers 1.
        Json& record = Record(player);
        record.Set("visits", record["visits"].Int() + 1);
        return Look(player, {});
    }
    Json Look(Player& player, const Json&) { return Success({{"visits", Record(player)["visits"].Int()}}); }
};

const RegisteredFeature<Booth> registered("booth", {.goods = {"PR"}});

}

}

namespace features::frameworkTest {

// Holds the screen's template in code. The controller puts it among the adapter's content
// containers, and FindScreen gets it back from there by its type.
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
        // Must be in place before the first opening, because FindScreen asks for a container of
        // this type.
        GameAdapter::Instance()->contentContainers.push_back(SceneObject::Make("Views")->Add<BoothViews>());
    }

    // Describes one call for Send: the path's last part, whether to sign it, and how to read the
    // reply. The flag has to agree with what Booth demands for that path. A successful reply
    // without "visits" makes Need report an error, and the request then ends without a value.
    static Query<int> Request(const std::string& command, bool isSigned)
    {
        return {{.command = command, .signRequest = isSigned, .commandPrefix = "booth"},
                [](const Json& reply) { return reply.Need<int>("visits"); }};
    }
    using FeatureController::Send;

    // An action on the screen.
    Task<> Visit()
    {
        // The lock lives in the coroutine's frame, so it lasts across the wait for the answer and
        // is released when the action ends, whether it succeeded or not.
        const auto lock = LockInteraction();
        // A failed request brings no value and leaves the last known count as it was.
        if (const auto visits = co_await Send(Request("visit", true)))
            m_visits = visits;
    }
    // Gives 0 as long as no count is known.
    int Visits() const { return m_visits.value_or(0); }

    // The tests set this before they open the screen, since SkinPath hands it to the framework.
    std::string skinPath;
    // Counts the calls of Refresh, so a test can see whether the framework has asked again by
    // itself.
    int refreshes = 0;

protected:
    Task<> Refresh() override
    {
        // Counted before the request goes out, so an attempt that fails is counted too.
        ++refreshes;
        co_await Send(Request("getVisits", false));
    }
    void ForgetPlan() override {}
    std::string ClosedMessage() const override { return "The village is closed."; }
    // It forgets to look whether the request has failed.
    Task<bool> PrepareScreen() override
    {
        // Opening the screen is itself a visit. This is why the tests expect the number to grow by
        // one with each opening, even with one that is given up before the screen shows.
        const auto visits = co_await Send(Request("visit", true));
        // Falls back to the last known count, or to 0, so m_visits holds a value from here on
        // whatever the server said. FillScreen relies on that.
        m_visits = visits.value_or(m_visits.value_or(0));
        // The answer is true even after a failure, so it is left to the framework to notice the
        // failed Send and end the opening.
        co_return true;
    }
    std::string SkinPath() const override { return skinPath; }
    Task<TemplatePointer> FindScreen() override
    {
        co_return (co_await GetContentContainer<BoothViews>())->screen;
    }
    Task<TemplatePointer> FindInfo() override { return FindScreen(); }
    void FillScreen(const Ref<SceneObject>& content) override
    {
        // Dereferences the count without a check, which is valid only after PrepareScreen has run.
        content->Need<ui::Label>("Visits")->SetText(Format("Visit {0}", *m_visits));
    }

private:
    // Empty until the first answer or the first PrepareScreen. After that it always has a value.
    std::optional<int> m_visits;
};

// What the lobby and marketing know of it.
struct BoothFeature : Owner, cardGames::Feature {
    // The same number is the key under "events" in the campaign of the test about buying pickers.
    // The two must agree, or triggering the event finds no offer.
    static constexpr auto lacksTokens = foundation::marketing::Event(240);
    BoothFeature() { Describe({.name = "Booth", .offers = {{.event = lacksTokens}}}); }
    bool IsRunning() const override { return true; }
    void OpenScreen() override {}
};

// Its items fall at every table, and five of them bring an award.
class BoothCounter final : public rummy::InGameView {
    COMPONENT(BoothCounter)

public:
    // With the threshold of 5 the bar first reads "3/5". A test raises the balance before it calls
    // Award, as the server's new balance would.
    int balance = 3;

protected:
    int GetItemBalance() const override { return balance; }
    // Fits the award test: of 12 items, two awards take 2 × 5 = 10 and 2 remain.
    int GetNumberOfAwarded() const override { return 2; }
    int GetInGameItemThreshold() const override { return 5; }
    const TableConfigData* IsGameActive(const rummy::RummySitAndGoMatch& match) const override
    {
        // Static because the caller receives a pointer to a configuration of this plan, which has
        // to outlive the call.
        static const TablePlanConfigModel plan{
            .configs = {{.gameEvents = {{.gameEvent = 16, .itemValue = 4}}}},
            .tableFilterData = {{.minBuyIn = 0, .maxBuyIn = 1000, .gameModeType = "G"}}};
        return rummy::FindTableConfig(plan, match);
    }
    // Has to equal the gameEvent in the plan above, whose itemValue of 4 is the number of tokens
    // in the tooltip.
    int GetGameEventCode() const override { return 16; }
    bool IsFeatureOn() const override { return true; }
    int GetUnclaimed() const override { return 100; }
    void PlayEventSound() override {}
    void PlayCollectSound() override {}
    std::string Explain(int itemsPerEvent, int threshold) const override
    {
        // With the plan's 4 items per event and the threshold of 5 this reads "A gin brings 4
        // tokens. 5 tokens are a visit."
        return Format("A gin brings {0} tokens. {1} tokens are a visit.", itemsPerEvent, threshold);
    }
};
REGISTER_COMPONENT(BoothCounter)

class Framework : public Scenario {
protected:
    void StartWithBooth()
    {
        // The lobby comes first, because the controller's constructor takes its services from the
        // running game and its address from the game's REST client.
        StartInLobby({.level = 5, .features = {"booth"}});
        m_booth.emplace(cardGames::CommManagerJava::Instance()->GetRestClient().APIServerUrl());
    }
    void TearDown() override
    {
        // The controller uses the game's services, so it goes before the base class takes the game
        // down.
        m_booth.reset();
        Scenario::TearDown();
    }
    // The lobby is free again when nothing covers its buttons.
    void ExpectOnlyTheLobby()
    {
        // The two popups are awaited first. The last check is the stronger one: a button that can
        // be clicked has no other popup in front of it either.
        m_game.WaitGone("LoadingAssetPopup");
        m_game.WaitGone("FeatureOverlay");
        m_game.WaitUntil([&] { return m_game.CanClick("NextRoom"); }, "the uncovered lobby", 5);
    }
    // Sends one request and runs the game until it ends. The result is the count, or nothing if
    // the request failed.
    std::optional<int> Ask(const std::string& command, bool isSigned)
    {
        // Two levels are needed: the outer one tells whether the request has ended, the inner one
        // whether it brought a value. With a single level a failure would look like an answer
        // still on its way.
        std::optional<std::optional<int>> answer;
        const auto ask = [&]() -> Task<> {
            answer = co_await m_booth->Send(BoothController::Request(command, isSigned));
        };
        // The coroutine writes to locals of this method, so the method must not return before the
        // answer is there.
        ask();
        m_game.WaitUntil([&] { return answer.has_value(); }, "the answer", 60);
        return *answer;
    }

    // Optional, so that it can be made after the game has started and destroyed before the game
    // ends.
    std::optional<BoothController> m_booth;
};

TEST_F(Framework, OpensAScreenOverTheLobby)
{
    StartWithBooth();
    m_booth->OpenPopup();
    // The second call comes while the first opening is still under way. It must add neither an
    // overlay nor a visit, so the label below still says 1.
    m_booth->OpenPopup();
    m_game.Wait("FeatureOverlay/Booth/Visits", "Visit 1");
    m_game.Run(1);
    m_game.Screenshot("screen");
    EXPECT_EQ(m_game.Count("FeatureOverlay"), 1);
    m_game.Key(Key::Back);
    ExpectOnlyTheLobby();

    // Closing with the back key must leave the controller ready to open again.
    m_booth->OpenPopup();
    m_game.Wait("FeatureOverlay/Booth/Visits", "Visit 2");
    m_booth->ExitFeature();
    ExpectOnlyTheLobby();
}

TEST_F(Framework, WaitsBehindAnotherPopupUntilTheSessionEnds)
{
    StartWithBooth();
    const auto popups = common::PopupManager::Instance();
    popups->ShowMessagePopup("First", common::PopupManager::AddMode::ShowAndRemove);
    m_booth->OpenPopup();
    m_game.Run(3);
    // The opening waits its turn behind the message and isn't refused: closing the message lets it
    // appear.
    EXPECT_FALSE(m_booth->IsOpen());
    m_game.Click("MessagePopup/OK");
    m_game.Wait("FeatureOverlay/Booth/Visits", "Visit 1");
    m_booth->ExitFeature();
    ExpectOnlyTheLobby();

    popups->ShowMessagePopup("Second", common::PopupManager::AddMode::ShowAndRemove);
    // The task is kept here to see that it ends. A coroutine left waiting for a popup that is gone
    // would block later openings.
    const auto opening = m_booth->OpenPopup();
    m_game.Run(3);
    EXPECT_FALSE(opening.IsDone());
    popups->RemoveAllPopups(); // as a lost session does
    m_game.Run(1);
    EXPECT_TRUE(opening.IsDone());
    ExpectOnlyTheLobby();

    m_booth->OpenPopup();
    // The number is 3 because the abandoned opening had already made its visit before it queued: 1
    // for the first screen, 2 for the one that never showed, 3 for this one.
    m_game.Wait("FeatureOverlay/Booth/Visits", "Visit 3");
}

TEST_F(Framework, ComesBackAfterTwoPopupsThatOpenedAtOnce)
{
    StartWithBooth();
    m_booth->OpenPopup();
    m_game.Wait("FeatureOverlay/Booth/Visits", "Visit 1");
    m_game.Run(1);
    // The game runs no frame between the two calls, so the second message arrives while the first
    // is still opening.
    for (const char* message : {"First", "Second"})
        common::PopupManager::Instance()->ShowMessagePopup(message,
                                                           common::PopupManager::AddMode::ShowAndKeep);
    m_game.Wait("MessagePopup/Message", "Second");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("MessagePopup");
    m_game.Run(1);
    // The overlay was covered twice and has to come back once the messages are gone.
    EXPECT_TRUE(m_booth->IsOpen());
}

TEST_F(Framework, OpensWithoutItsSkinIfNecessary)
{
    StartWithBooth();
    const std::string path = "Offers/tailor.bundle";
    // Each fault is set for nine requests, so repeated attempts meet it as well. The good case
    // stands last, since a bundle that has once been loaded could hide the faults of the others.
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"missing", [&] { m_server.Inject({.where = "/content/" + path, .times = 9, .status = 404}); }},
        {"damaged", [&] { m_server.Inject({.where = "/content/" + path, .times = 9, .reply = "PK"}); }},
        {"slow", [&] { m_server.Inject({.where = "/content/" + path, .times = 9, .delay = 60s}); }},
        {"present", [] {}},
    };
    // The spoilt downloads report errors, which are expected here.
    m_game.IgnoreErrors("tailor");
    for (const auto& [name, spoil] : cases) {
        SCOPED_TRACE(name);
        spoil();
        m_booth->skinPath = path;
        m_booth->OpenPopup();
        // The limit of 40 lies below the delay of 60 seconds, so the slow case passes only if the
        // opening stops waiting for the art.
        m_game.Wait("FeatureOverlay/Booth", 40);
        EXPECT_EQ(bool(m_booth->BaseFeature()->skin), std::string_view(name) == "present");
        m_booth->ExitFeature();
        ExpectOnlyTheLobby();
        // Fewer than nine requests may have been made, and what is left of a fault must not reach
        // the next case.
        m_server.ClearFaults();
    }
}

TEST_F(Framework, ACancelledOpeningDoesNotHappenLater)
{
    StartWithBooth();
    m_booth->skinPath = "Offers/tailor.bundle";
    // The delay keeps the loading popup up long enough to press Cancel.
    m_server.Inject({.where = "/content/" + m_booth->skinPath, .delay = 25s});
    m_booth->OpenPopup();
    m_game.Click("LoadingAssetPopup/Cancel");
    ExpectOnlyTheLobby();
    // Runs past the moment when the delayed art arrives. Its arrival must not open the screen that
    // the player has given up.
    m_game.Run(25);
    EXPECT_FALSE(m_booth->IsOpen());
    m_booth->OpenPopup(); // The art has arrived meanwhile.
    // The short limit shows that this opening doesn't wait for another slow download.
    m_game.Wait("FeatureOverlay/Booth", 1);
    EXPECT_TRUE(m_booth->BaseFeature()->skin);
}

TEST_F(Framework, AnOpeningEndsWithItsFirstFailedRequest)
{
    StartWithBooth();
    m_game.IgnoreErrors("visit");
    m_game.IgnoreErrors("Booth Server");
    m_server.Inject({.where = "/services/booth/visit", .status = 500});
    m_booth->OpenPopup();
    m_game.Click("MessagePopup/OK");
    ExpectOnlyTheLobby();
    // PrepareScreen answers true here with a count of 0, so only the framework's own record of the
    // failed request keeps the screen shut.
    EXPECT_FALSE(m_booth->IsOpen());
}

TEST_F(Framework, ASlowActionTellsSoAndLetsThePlayerLeave)
{
    StartWithBooth();
    // Both ways out of the waiting notice, its button and the back key, must lead to the same
    // state.
    for (const bool byButton : {true, false}) {
        m_booth->OpenPopup();
        m_game.Wait("FeatureOverlay/Booth/Visits");
        // Read after the opening has counted its own visit.
        const int before = m_booth->Visits();
        m_server.Inject({.where = "/services/booth/visit", .delay = 12s});
        m_booth->Visit();
        // The notice must stay away for the first 1.5 seconds, so that quick answers don't make it
        // flicker, and appear within the next one.
        m_game.Run(1.5);
        EXPECT_FALSE(m_game.IsVisible("WaitingNotice"));
        m_game.Wait("WaitingNotice", 1);
        m_game.Run(0.5);
        m_game.Screenshot("waiting");
        if (byButton)
            m_game.Click("WaitingNotice/Leave");
        else
            m_game.Key(Key::Back);
        ExpectOnlyTheLobby();

        // The next opening waits for the answer, so that it shows what the action has brought.
        m_booth->OpenPopup();
        // About six seconds of the twelve have passed by now, so the answer is still out and the
        // screen must stay closed.
        m_game.Run(3);
        EXPECT_FALSE(m_booth->IsOpen());
        m_game.Wait("FeatureOverlay/Booth/Visits", 12);
        // One visit comes from the slow action, which counts although the player left, and one
        // from this opening. In the first round that makes 1 + 2 = 3, in the second 4 + 2 = 6.
        EXPECT_EQ(m_booth->Visits(), before + 2);
        EXPECT_FALSE(m_game.IsVisible("WaitingNotice"));
        m_booth->ExitFeature();
        ExpectOnlyTheLobby();
    }
}

TEST_F(Framework, WhoLeavesAWaitBehindAMessageLeavesTheScreenToo)
{
    StartWithBooth();
    m_booth->OpenPopup();
    m_game.Wait("FeatureOverlay/Booth/Visits");
    common::PopupManager::Instance()->ShowMessagePopup("In front",
                                                       common::PopupManager::AddMode::ShowAndKeep);
    m_game.Wait("MessagePopup");
    m_server.Inject({.where = "/services/booth/visit", .delay = 12s});
    m_booth->Visit();
    // The notice belongs to the covered screen. Leaving it has to close the message in front as
    // well, or the lobby's buttons would stay covered.
    m_game.Click("WaitingNotice/Leave");
    ExpectOnlyTheLobby();
}

TEST_F(Framework, WhatItLacksAtSignInIsAskedForAgain)
{
    StartWithBooth();
    m_game.IgnoreErrors("getVisits");
    m_game.IgnoreErrors("Booth Server");
    const std::string where = "/services/booth/getVisits";
    // A single refusal is made good by a further attempt within the same Send, so the framework
    // has no reason to call Refresh, and the counter stays at 0.
    m_server.Inject({.where = where, .status = 503});
    EXPECT_EQ(Ask("getVisits", false), 0); // at the second attempt
    m_game.Run(30);
    EXPECT_EQ(m_booth->refreshes, 0);

    // Five refusals outlast the attempts of one Send. It ends without a value, and the framework
    // then calls Refresh on its own.
    m_server.Inject({.where = where, .times = 5, .status = 503});
    EXPECT_EQ(Ask("getVisits", false), std::nullopt);
    m_game.WaitUntil([this] { return m_booth->refreshes == 1; }, "the next request", 10);
    // A long run shows that one Refresh is enough and that the framework doesn't go on asking.
    m_game.Run(60);
    EXPECT_EQ(m_booth->refreshes, 1);
}

// Only the loss of the session concerns the whole game.
TEST_F(Framework, TellsWhyItsServerRefuses)
{
    StartWithBooth();
    m_game.IgnoreErrors("Booth Server");
    // The asterisks stand for the rest of a text. A message without one has to match in full.
    const std::pair<int, const char*> cases[] = {{801, "*another device*"},
                                                 {802, "This has been done already."},
                                                 {803, "This can't be done now*"},
                                                 {5002, "We are tidying up the inn*"}};
    for (const auto& [error, message] : cases) {
        // A reply lies under the name of its command. This one arrives as a normal response and
        // carries the failure in its body, unlike the tests that inject an HTTP status.
        m_server.Inject({.where = "/services/booth/visit",
                         .reply = R"({"visit":{"sts":"F","eNr":)" + std::to_string(error) + "}}"});
        m_booth->OpenPopup();
        m_game.Wait(error == 801 ? "DisconnectPopup" : "MessagePopup", message);
        m_game.Run(1);
        // The failed request and the ended opening must not each bring a message of their own.
        EXPECT_EQ(common::PopupManager::Instance()->ActivePopupCount(), 1) << error;
        common::PopupManager::Instance()->RemoveAllPopups();
        ExpectOnlyTheLobby();
    }
}

TEST_F(Framework, EndsEveryRequest)
{
    StartWithBooth();
    EXPECT_EQ(Ask("visit", true), 1);
    EXPECT_EQ(Ask("look", false), 1);
    // The booth has no such path, and even then the request must end instead of leaving its caller
    // waiting.
    EXPECT_EQ(Ask("dance", true), std::nullopt);

    const std::string where = "/services/booth/look";
    m_game.IgnoreErrors("look");
    m_game.IgnoreErrors("Booth Server");
    // Whatever the error number, the caller gets an empty result.
    for (const int error : {1, 2, 5, 801, 802, 803, 5002, 10101}) {
        m_server.Inject(
            {.where = where, .reply = R"({"look":{"sts":"F","eNr":)" + std::to_string(error) + "}}"});
        EXPECT_EQ(Ask("look", false), std::nullopt) << error;
    }
    // The reply claims success but lacks the count. The parser's error is expected by its text
    // here, because the two patterns ignored above don't cover a missing field.
    m_game.ExpectError("visits is missing");
    m_server.Inject({.where = where, .reply = R"({"look":{"sts":"S"}})"});
    EXPECT_EQ(Ask("look", false), std::nullopt);
    // The request has to give up by itself before Ask's own limit of 60 runs out.
    m_server.Inject({.where = where, .delay = 60s});
    EXPECT_EQ(Ask("look", false), std::nullopt);
    // After all these failures the next request works again, and the count is still that of the
    // single visit.
    EXPECT_EQ(Ask("look", false), 1);
}

TEST_F(Framework, SendsTheTokenOfTheLatestSignIn)
{
    StartWithBooth();
    const auto host = rummy::RummyAdapter::Instance();
    const std::string before = host->GetLoginToken();
    host->Relogin();
    // The controller was made before this second sign-in, so a token it had copied then would be
    // out of date. It has to ask the host for the current one with each request.
    m_game.WaitUntil([&] { return host->GetLoginToken() != before; }, "the new token");
    WaitForLobby();
    EXPECT_EQ(Ask("visit", true), 1);
}

// One good of each kind that a feature's server can send and that the game keeps.
const char* const goodsOfEachKind[] = {
    R"({"gTe": "C", "quy": 3000000000})",
    R"({"gTe": "C", "quy": 300})",
    R"({"gTe": "AC", "id": 1, "eDa": {"oc": 5, "ac": 20}})",
    R"({"gTe": "G", "quy": 7})",
    R"({"gTe": "E", "quy": 2})",
    R"({"gTe": "I", "id": 503, "quy": 1})",
    R"({"gTe": "CD", "id": 2, "cDNe": "Heather", "cDASs": {"bue": "CardDecks/deck_2.bundle",
        "iny": "CardDecks/deck_2_fan.png", "gVw": "CardDecks/deck_2_fan.png"}})",
    R"({"gTe": "V", "id": 4, "vae": 1000, "quy": 3, "vTe": "C"})",
    R"({"gTe": "V", "id": 5, "vae": 1000, "quy": 1, "vTe": "P"})",
    R"({"gTe": "K", "id": 9, "quy": 2, "cQy": 5, "cMRy": 4, "qCMRy": 1})",
    R"({"gTe": "K", "id": 8, "quy": 1, "cQy": 1, "cMRy": 5, "iJr": 1})",
    R"({"gTe": "BF", "id": 1, "quy": 2})",
    R"({"gTe": "T", "quy": 12})",
    R"({"gTe": "PP", "quy": 150})",
    R"({"gTe": "MR", "quy": 20})",
    R"({"gTe": "PR", "quy": 8})",
    R"({"gTe": "BI", "quy": 30})",
    R"({"gTe": "BB", "id": 2, "quy": 4})",
    R"({"gTe": "CB", "id": 3, "quy": 90})",
};

// Parses the first goods of the list above with the features' own parser, by default all of them.
// The order matters: AllGoods(2) means the two coin entries at the top. The count must not exceed
// the array's size.
TollgroveGoodsList AllGoods(size_t count = std::size(goodsOfEachKind))
{
    Json list = Json::Array();
    for (size_t i = 0; i < count; ++i)
        list.Add(Json::Parse(goodsOfEachKind[i]));
    return TollgroveGoodsJsonParser::ParseGoodsList(list);
}

TEST_F(Framework, ShowsEveryKindOfGoods)
{
    StartWithBooth();
    m_booth->OpenPopup();
    const auto screen = m_game.Wait("FeatureOverlay/Booth");
    const auto host = rummy::RummyAdapter::Instance();
    const auto goods = AllGoods();
    const auto grid = SceneObject::Make("Goods", Ref<SceneObject>(screen));
    grid->SetLocalPosition({0, 120});
    // Makes a layout function for a given height. It puts ten cells in a row, 150 apart, and each
    // further row 170 lower. With row 200, cell 12 lands at x = -700 + 150 × 2 = -400 and y = 200
    // - 170 = 30.
    const auto spread = [](int row) {
        return [row](const std::vector<Ref<SceneObject>>& cells) {
            for (size_t i = 0; i < cells.size(); ++i) {
                // Each cell gets a parent of its own, which carries the position, so the cell
                // itself can sit at zero. Counting these parents below gives the number of cells.
                const auto place = SceneObject::Make("Place", cells[i]->Parent());
                place->SetLocalPosition({-700 + 150 * float(i % 10), float(row) - 170 * float(i / 10)});
                cells[i]->SetParent(place);
                cells[i]->SetLocalPosition({});
            }
        };
    };
    host->PopulateGoods(goods, grid, spread(200), "tier");
    // A kind that the host can't show would leave a gap here.
    EXPECT_EQ(m_game.Count("Goods/Place"), int(goods.goods.size()));

    // The same goods as the battle pass and the mini game show them.
    const auto shared = SceneObject::Make("Shared", Ref<SceneObject>(screen));
    const auto pass = SceneObject::Make("Pass")->Add<rummy::BattlePassRummyAdapter>();
    pass->PopulateGoods(goods, shared, spread(-120), "");
    m_game.Run(1);
    m_game.Screenshot("goods");
    // The amount is the quantity of the voucher with id 4 in the list.
    EXPECT_EQ(m_game.Text("Shared/Voucher/Amount"), "×3");
}

TEST_F(Framework, CreditsGoodsOnce)
{
    StartWithBooth();
    int received = 0;
    Owner listener;
    cardGames::ReceivedGoods::Added.Add(&listener, [&](const common::IMSGoodsList& goods) {
        // Adds up entries, not quantities: 8 pickers in one good count as 1. One claim of the
        // whole list gives 4.
        received += int(goods.monopolyRolls.size() + goods.pickers.size() + goods.packs.size());
    });
    const auto models = cardGames::ModelManager::Instance();
    const auto before = Account();
    const auto host = rummy::RummyAdapter::Instance();
    const auto claim = host->OnGoodsClaimed(AllGoods(), m_game.Wait("NextRoom"), true);
    // Checked before the game runs on, so the account is credited at once and not when the flight
    // lands. The sum is 3,000,000,000 + 300 + the 5 and 20 of the "AC" good, and it exceeds a
    // signed 32-bit integer.
    EXPECT_EQ(models->user->GetCoins(), before.coins + 3'000'000'325);
    // The 7 of the "G" good and the 2 of the "E" good.
    EXPECT_EQ(models->user->GetGemBalance(), before.gems + 9);
    EXPECT_TRUE(models->inventory.HasItem("503"));
    EXPECT_EQ(models->NewDecks(), 1);
    EXPECT_EQ(models->vouchers.front()->Count(), 4);
    m_game.WaitUntil([&] { return claim.IsDone(); }, "the landing", 10);
    // The header catches up only with the landing. It shows the 50,000 coins from the start plus
    // the 3,000,000,325 received.
    m_game.Wait("Header/CoinBox/CoinsText", "3,000,050,325");
    EXPECT_EQ(received, 4);

    // The battle pass also flies the gems and the items.
    const auto pass = SceneObject::Make("Pass")->Add<rummy::BattlePassRummyAdapter>();
    pass->OnGoodsClaimed(AllGoods(), m_game.Wait("NextRoom"), true);
    // Two claims of 9 gems each. A flight that credited its gems again on landing would show as a
    // larger number.
    EXPECT_EQ(models->user->GetGemBalance(), before.gems + 18);
    m_game.Run(1.4); // until the goods have left the edge of the screen
    m_game.Screenshot("pass");
    m_game.Run(4);
    EXPECT_EQ(received, 8);

    const auto coins = host->OnGoodsClaimed(AllGoods(2), {}, false);
    // With no starting point and the flag off nothing flies, so the task is already done on
    // return.
    EXPECT_TRUE(coins.IsDone());
    // Two full claims and the two coin goods: 2 × 3,000,000,325 + 3,000,000,300 = 9,000,000,950.
    EXPECT_EQ(models->user->GetCoins(), before.coins + 9'000'000'950);
}

// The offer of pickers costs more gems than the player has, so it first sells gems.
TEST_F(Framework, BringsWhatIsBoughtToTheFeaturesScreen)
{
    // Event 240 leads to the first zone, which swaps 60 gems for 5 pickers. The second zone sells
    // 50 gems for money and supplies what the player lacks.
    m_server.AddCampaign("few-pickers", Json::Parse(R"({
        "events": {"240": [{"id": 1, "iZs": ["few-pickers"]}]},
        "zones": {
            "few-pickers": {"tId": "PO", "src": "Offers/gem-swap.bundle",
                "acn": {"id": 90, "vas": [{"vae": "pickers-5"}]},
                "dCt": {"cot": [{"gLt": [{"gTe": "PR", "quy": 5}], "cGLt": [{"gTe": "G", "quy": 60}]}]}},
            "picker-gems": {"tId": "POG4",
                "acn": {"id": 2, "vas": [{"vae": "picker-gems", "ePId": "com.vantrellgames.marrowfell.0.99_gems_9"}]},
                "dCt": {"cot": [{"cot": 0.99, "pMe": 0, "gLt": [{"gTe": "G", "quy": 50}]}]}}}})"));
    StartWithBooth();
    int64_t pickers = 0;
    // Owns the registration made below. As a local it is gone before TearDown destroys the
    // controller that the registration points to.
    BoothFeature feature;
    rummy::HostedFeature::all.Add(&feature, "Booth",
                                  {.controller = &*m_booth,
                                   .goodsExchangeReceived = {&feature,
                                                             [&](const auto& goods) {
                                                                 // The exchange brings a single good of this kind,
                                                                 // hence the first entry.
                                                                 pickers += goods->pickers.at(0).amount;
                                                                 rummy::GoodsFlights::ShowItemComet(
                                                                     {}, *goods, m_game.Find("Visits"));
                                                             }},
                                   .gemStore = 4});
    m_booth->OpenPopup();
    m_game.Wait("FeatureOverlay/Booth/Visits");
    rummy::RummyAdapter::Instance()->TriggerIMSEvent(BoothFeature::lacksTokens, false);
    // The gem store has to come first. Only after the purchase can the exchange be paid for.
    m_game.Click("ViewGemstore/Item_1/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Click("ViewExchange/Item_1/Button");
    m_game.WaitUntil([&] { return pickers > 0; }, "the pickers");
    m_game.Run(0.7);
    m_game.Screenshot("pickers");
    m_game.Run(3);
    EXPECT_EQ(pickers, 5);
    // The player starts with 50 gems: 50 + 50 bought - 60 paid = 40.
    EXPECT_EQ(Account().gems, 40);
    EXPECT_TRUE(m_game.IsVisible("FeatureOverlay/Booth/Visits"));
    // The feature has taken over showing the goods with its comet, so the general popup must stay
    // away and the screen must stay open.
    EXPECT_FALSE(m_game.IsVisible("GoodsReceivedPopup"));
    m_booth->ExitFeature();
    ExpectOnlyTheLobby();
}

TEST_F(Framework, CountsItemsBesideTheGame)
{
    StartInLobby();
    const BoothFeature feature;
    // Registered before the player sits down, so that the table finds the view when it sets up its
    // strip.
    cardGames::FeaturePlace::views.Add(
        &feature, "Strip/Booth",
        ReadTemplate(
            R"(<use template="featureHost/ItemCounter"><BoothCounter/><Animator clip="featureHost/ItemCounter"/></use>)"));
    GinPlayer player{m_game};
    player.Join(110, {.firstMover = server::North});
    EXPECT_EQ(m_game.Text("ItemCounter/Bar/Text"), "3/5");
    m_game.Click("ItemCounter");
    m_game.Wait("ItemCounter/Tooltip/Text", "A gin brings 4 tokens. 5 tokens are a visit.");
    m_game.Run(0.5);
    m_game.Screenshot("tooltip");
    // A click elsewhere closes the tooltip.
    m_game.Click("TableBanners/Close");
    m_game.WaitGone("ItemCounter/Tooltip");

    const auto counter = m_game.Find("ItemCounter")->Get<BoothCounter>();
    // Stands for the new balance after the award: the 3 items from before and the 9 that now fall.
    // It is set first, since Award may read it.
    counter->balance = 12;
    counter->Award(9);
    m_game.Run(0.6);
    m_game.Screenshot("award");
    // Two awards of five use up 10 of the 12 items, and the bar goes on with the other 2.
    m_game.Wait("ItemCounter/Bar/Text", "2/5", 5);
}

}
