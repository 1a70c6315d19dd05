// A made-up feature takes part in a match and its results, as a real one would.
#include "support/MadeUpFeature.h"
#include "support/MatchScenario.h"
#include "support/Rummy51Player.h"
#include "support/ViewFrom.h"

#include "cardGames/endGame/EndGameBannerView.h"
#include "cardGames/endGame/EndOfMatch.h"
#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/match/MatchLife.h"
#include "common/popups/PopupManager.h"
#include "rummy/match/GameController.h"
#include "rummy/match/InGameFeatures.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/match/Reconnection.h"
#include "server/services/Service.h"

namespace server {

namespace {

class Fair : public Service {
public:
    explicit Fair(World& world) : Service(world, "fair") {}
    void AddToMatchFeatures(Player&, Json& features) override
    {
        features.Set("qSGRe", Json::Object({{"stall", 3}}));
    }
};
const RegisteredFeature<Fair> registered("fair");

}

}

namespace rummy {

namespace {

constexpr int ginTable = 110;
constexpr int rummy51Table = 112;

class MatchFeature : public MatchScenario {
protected:
    // The player moves first, and is a tester who can end the match at once.
    void Join(int table)
    {
        MatchScenario::Join(table == ginTable ? static_cast<TablePlayer&>(player) : rummy51Player, table);
    }
    void EndMatch()
    {
        if (GameController::Instance()->currentGameType == GameType::Gin)
            return MatchScenario::EndMatch();
        rummy51Player.PlayMatch();
        game.Wait("Results");
    }
    Owner fair;
    Rummy51Player rummy51Player{game};
};

class MatchFeatureAt : public MatchFeature, public testing::WithParamInterface<int> {};

TEST_P(MatchFeatureAt, ItsPanelsStayInUseAboveTheResults)
{
    StartInLobby({.isTester = true});
    const MadeUpFeature fairOfTheWeek("Fair", 0, 1, "thing/cup", {.view = "kit/MetaPanel"});
    const MadeUpFeature market("Market", 0, 1, "thing/cup", {.view = "kit/MetaPanel"});
    Join(GetParam());
    EXPECT_TRUE(game.CanClick("Strip/Fair/Panel"));
    game.Screenshot("table");

    EndMatch();
    game.Run(4);
    game.Screenshot("watching");
    for (const std::string panel : {"Strip/Fair/Panel", "Strip/Market/Panel"}) {
        game.Click(panel);
        game.Wait(panel + "/Tooltip");
    }
    EXPECT_FALSE(game.IsVisible("Strip/Fair/Panel/Tooltip"));
    WaitForControl();
    game.Run(1);
    game.Screenshot("control");

    game.Click("Controls/Rematch");
    game.WaitGone("Results");
    EXPECT_TRUE(game.CanClick("Strip/Fair/Panel"));
}

TEST_P(MatchFeatureAt, ItsDataComesWithTheMatchAndAfterEachReconnect)
{
    StartInLobby({.features = {"fair"}});
    std::string heard;
    const auto read = [&](const Json& data, bool isReconnect) {
        heard += Format("{0}{1} ", data["stall"].Int(), isReconnect ? " again" : "");
    };
    InGameFeatures::Readers.Add(&fair, "qSGRe", {.wants = [](const auto&) { return true; }, .take = read});
    InGameFeatures::Readers.Add(&fair, "cSGRe", {.wants = [](const auto&) { return false; }, .take = read});
    Join(GetParam());
    EXPECT_EQ(heard, "3 ");
    Reconnection::Instance()->ReconnectForRefresh(false);
    game.Run(3);
    EXPECT_EQ(heard, "3 3 again ");
}

INSTANTIATE_TEST_SUITE_P(MatchFeature, MatchFeatureAt, testing::Values(ginTable, rummy51Table),
                         [](const auto& info) { return info.param == ginTable ? "Gin" : "Rummy51"; });

TEST_F(MatchFeature, ItHearsOfTheKnock)
{
    StartInLobby();
    std::vector<bool> knocksByPlayer;
    MatchLife::Knocked.Add(&fair, [&](bool byPlayer) { knocksByPlayer.push_back(byPlayer); });
    Join(ginTable);
    player.PlayMatch();
    const server::RoundResult result = *player.Match().round.result;
    const bool hasPlayerWon = result.winner == player.OwnSeat();
    EXPECT_EQ(knocksByPlayer, std::vector({hasPlayerWon != result.isUndercut}));
}

TEST_F(MatchFeature, ItsBannerSlidesInBesideTheResultsAndCanBeClosed)
{
    server.AddCampaign("fair", Json::Parse(R"({"zones": {"fair": {
        "tId": "S1", "lon": "E2", "src": "Banners/starter-purse.bundle", "acn": {"id": 2, "vas": [{"vae": "fair", "ePId": "com.vantrellgames.marrowfell.0.99_fair_1"}]},
        "dCt": {"cot": [{"gds": 7000, "cot": "0.99"}]}}}})"));
    StartInLobby();
    int slides = 0;
    EndGameBannerView::OnShowBanner.Add(&fair, [&] { ++slides; });
    Join(ginTable);
    MatchEnding::Instance()->SendQuitGameCommand();
    WaitForControl();
    game.Run(1.5);
    EXPECT_EQ(slides, 1);
    EXPECT_TRUE(game.CanClick("StarterPurse/ActionButton"));
    game.Screenshot("banner");
    game.Click("Results/Offer/CloseButton");
    game.WaitGone("StarterPurse", 1);
}

TEST_F(MatchFeature, TheResultsWaitForItsPopupButNotForItsServer)
{
    StartInLobby({.isTester = true});
    std::vector<MatchLife::Hold> neverAnswered;
    MatchLife::MatchEnded.Add(
        &fair, [&](const auto&, const MatchLife::Hold& hold) { neverAnswered.push_back(hold); });
    EndOfMatch::UnlockingContent.Add(&fair, [] {
        PopupManager::Instance()->ShowMessagePopup("The fair is open",
                                                   PopupManager::AddMode::DontShowIfPopupShown);
    });

    Join(ginTable);
    MatchEnding::Instance()->SendQuitGameCommand();
    game.Run(4);
    EXPECT_FALSE(game.IsVisible("Results"));
    game.Wait("Results", 2);
    game.Wait("MessagePopup", 10);
    game.Run(5);
    EXPECT_FALSE(game.IsVisible("Controls"));
    game.Click("MessagePopup/[OK]");
    WaitForControl(2);
}

}

}
