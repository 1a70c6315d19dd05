// A made-up feature takes part in a match and its results, as a real one would.
#include "support/MadeUpFeature.h"
#include "support/MatchScenario.h"
#include "support/Rummy51Player.h"
#include "support/ViewFrom.h"

#include "cardGames/endGame/EndGameBannerView.h"
#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/match/EndOfMatch.h"
#include "cardGames/match/MatchLife.h"
#include "common/popups/PopupManager.h"
#include "rummy/match/GameController.h"
#include "rummy/match/InGameFeatures.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/match/Reconnection.h"
#include "rummy/models/RummyModelManager.h"
#include "server/services/Service.h"

namespace server {

namespace {

// The server's half of the feature. It adds qSGRe with a stall number of 3 to the data of a match,
// and the client's readers below get it from there. The feature runs when "madeUp" is among the
// features of StartInLobby.
class MadeUp : public Service {
public:
    explicit MadeUp(World& world) : Service(world, "madeUp") {}
    void AddToMatchFeatures(Player&, Json& features) override
    {
        features.Set("qSGRe", Json::Object({{"stall", 3}}));
    }
};
const RegisteredFeature<MadeUp> registered("madeUp");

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
        // The cast gives both branches the type TablePlayer, without which the conditional could
        // not choose between two different players.
        MatchScenario::Join(table == ginTable ? static_cast<TablePlayer&>(m_player) : m_rummy51Player, table);
    }
    void EndMatch()
    {
        // Gin has a shorter way to its end in the base class. The other game is played through,
        // and the wait brings both to the same point, where the results are open.
        if (RummyModelManager::Instance()->CurrentGameType() == GameType::Gin)
            return MatchScenario::EndMatch();
        m_rummy51Player.PlayMatch();
        m_game.Wait("Results");
    }
    Owner m_fair;
    Rummy51Player m_rummy51Player{m_game};
};

class MatchFeatureAt : public MatchFeature, public testing::WithParamInterface<int> {};

TEST_P(MatchFeatureAt, ItsPanelsStayInUseAboveTheResults)
{
    StartInLobby({.isTester = true});
    const MadeUpFeature fairOfTheWeek("Fair", 0, 1, "thing/cup", {.view = "qa/kit/MetaPanel"});
    const MadeUpFeature market("Market", 0, 1, "thing/cup", {.view = "qa/kit/MetaPanel"});
    Join(GetParam());
    EXPECT_TRUE(m_game.CanClick("Strip/Fair/Panel"));
    m_game.Screenshot("table");

    EndMatch();
    m_game.Run(4);
    m_game.Screenshot("watching");
    // Each panel is clicked while the results are open. The tooltip of the second has to close
    // that of the first, which is checked after the loop.
    for (const std::string panel : {"Strip/Fair/Panel", "Strip/Market/Panel"}) {
        m_game.Click(panel);
        m_game.Wait(panel + "/Tooltip");
    }
    EXPECT_FALSE(m_game.IsVisible("Strip/Fair/Panel/Tooltip"));
    WaitForControl();
    m_game.Run(1);
    m_game.Screenshot("control");

    m_game.Click("Controls/Rematch");
    m_game.WaitGone("Results");
    EXPECT_TRUE(m_game.CanClick("Strip/Fair/Panel"));
}

TEST_P(MatchFeatureAt, ItsDataComesWithTheMatchAndAfterEachReconnect)
{
    StartInLobby({.features = {"madeUp"}});
    std::string heard;
    const auto read = [&](const Json& data, bool isReconnect) {
        heard += Format("{0}{1} ", data["stall"].Int(), isReconnect ? " again" : "");
    };
    // The first reader wants every match and hears "3 ", then "3 again " after the reconnect. The
    // second declines every match, so its function may not be called and adds nothing to the text.
    InGameFeatures::readers.Add(&m_fair, "qSGRe", {.wants = [](const auto&) { return true; }, .take = read});
    InGameFeatures::readers.Add(&m_fair, "cSGRe", {.wants = [](const auto&) { return false; }, .take = read});
    Join(GetParam());
    EXPECT_EQ(heard, "3 ");
    Reconnection::Instance()->ReconnectForRefresh(false);
    m_game.Run(3);
    EXPECT_EQ(heard, "3 3 again ");
}

INSTANTIATE_TEST_SUITE_P(MatchFeature, MatchFeatureAt, testing::Values(ginTable, rummy51Table),
                         [](const auto& info) { return info.param == ginTable ? "Gin" : "Rummy51"; });

TEST_F(MatchFeature, ItHearsOfTheKnock)
{
    StartInLobby();
    std::vector<bool> knocksByPlayer;
    MatchLife::Knocked.Add(&m_fair, [&](bool byPlayer) { knocksByPlayer.push_back(byPlayer); });
    Join(ginTable);
    m_player.PlayMatch();
    const server::RoundResult result = *m_player.Match().round.result;
    const bool hasPlayerWon = result.winner == m_player.OwnSeat();
    // The one who knocks wins unless undercut. If the player won without an undercut, true !=
    // false says that the player knocked; if the player won by an undercut, true != true says that
    // it was the opponent. One entry also means that the knock was told once.
    EXPECT_EQ(knocksByPlayer, std::vector({hasPlayerWon != result.isUndercut}));
}

TEST_F(MatchFeature, ItsBannerSlidesInBesideTheResultsAndCanBeClosed)
{
    m_server.AddCampaign("fair", Json::Parse(R"({"zones": {"fair": {
        "tId": "S1", "lon": "E2", "src": "Banners/starter-purse.bundle", "acn": {"id": 2, "vas": [{"vae": "fair", "ePId": "com.vantrellgames.marrowfell.0.99_fair_1"}]},
        "dCt": {"cot": [{"gds": 7000, "cot": "0.99"}]}}}})"));
    StartInLobby();
    int slides = 0;
    EndGameBannerView::OnShowBanner.Add(&m_fair, [&] { ++slides; });
    Join(ginTable);
    // Leaving the match is the quickest way to its results, where the banner has its place.
    MatchEnding::Instance()->SendQuitGameCommand();
    WaitForControl();
    m_game.Run(1.5);
    EXPECT_EQ(slides, 1);
    EXPECT_TRUE(m_game.CanClick("StarterPurse/ActionButton"));
    m_game.Screenshot("banner");
    m_game.Click("Results/Offer/CloseButton");
    m_game.WaitGone("StarterPurse", 1);
}

TEST_F(MatchFeature, TheResultsWaitForItsPopupButNotForItsServer)
{
    StartInLobby({.isTester = true});
    std::vector<MatchLife::Hold> neverAnswered;
    // Keeps the holds and never lets go of them, like a feature whose server does not answer. The
    // results wait for them for more than four seconds but have to open before the sixth.
    MatchLife::MatchEnded.Add(
        &m_fair, [&](const auto&, const MatchLife::Hold& hold) { neverAnswered.push_back(hold); });
    // This popup opens later, over the results. It does hold them up: the controls stay away for
    // as long as the message is open, and come within two seconds after its OK.
    EndOfMatch::UnlockingContent.Add(&m_fair, [] {
        PopupManager::Instance()->ShowMessagePopup("The fair is open",
                                                   PopupManager::AddMode::DontShowIfPopupShown);
    });

    Join(ginTable);
    MatchEnding::Instance()->SendQuitGameCommand();
    m_game.Run(4);
    EXPECT_FALSE(m_game.IsVisible("Results"));
    m_game.Wait("Results", 2);
    m_game.Wait("MessagePopup", 10);
    m_game.Run(5);
    EXPECT_FALSE(m_game.IsVisible("Controls"));
    m_game.Click("MessagePopup/[OK]");
    WaitForControl(2);
}

}

}
