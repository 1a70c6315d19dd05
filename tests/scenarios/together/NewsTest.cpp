// What arrives late, whatever the player does by then, is told once and in the lobby.
#include "support/MatchScenario.h"

#include "cardGames/decks/DeckController.h"
#include "cardGames/rewards/LinkGifts.h"
#include "common/models/ModelParser.h"
#include "common/popups/PopupManager.h"
#include "rummy/match/SearchingForPlayerPopup.h"
#include "rummy/startup/LobbyController.h"
#include "scenarios/faults/PatientPlayer.h"
#include "server/Files.h"

namespace {

using common::PopupManager;
using engine::Clock;
using engine::data::Json;

struct Moment {
    const char* name;
    // Serves as the delay of the held answers, and so decides what the player is doing when they
    // arrive.
    int seconds; // after the click on "New match"

    friend void PrintTo(const Moment& moment, std::ostream* out) { *out << moment.name; }
};

class News : public MatchScenario {
protected:
    static constexpr int countingTable = 220; // for the quests

    // The next match completes the last stage of the quest, and opens the albums.
    void StartBeforePrizes()
    {
        StartInLobby({.level = 14, .isTester = true, .features = {"quests", "albums"}});
        ComeBackAfter(0, [this] {
            m_server.AddCampaign("offer", Json::Parse(R"({"events": {"11": [{"id": 1, "iZs": ["offer"]}]},
                "zones": {"offer": {"tId": "OC", "src": "Offers/store-news.bundle", "shows": 1, "acn": {"id": 1}}}})"));
            ApproachNextLevel();
            ChangeRecord("quests", [](Json& record) {
                // The first four stages count as collected, which leaves only the last one to pay.
                record.Set("number", 2).Set("design", 1).Set("points", 549);
                record.Set("collected", Json::Array({1, 2, 3, 4}));
            });
        });
    }
};

class LateNews : public News, public testing::WithParamInterface<Moment> {
protected:
    // Notes each popup that tells something, and fails if one opens at the table.
    void Watch()
    {
        // This is called for closing popups as well, when there may be no open one to ask for its
        // name. Hence the name is read only if one is shown.
        PopupManager::Instance()->OnPopupShown.Add(nullptr, [this](bool isShown) {
            const auto popup = PopupManager::Instance()->GetOpenPopup();
            const std::string name = isShown ? popup->Object()->Name() : "";
            // The last two open by a click: after the new deck, and on the player's portrait.
            if (!isShown || popup.As<rummy::SearchingForPlayerPopup>() || name == "CardDeckSelectionPopup" ||
                name == "RummyPlayerProfilePopup")
                return;
            // Noted before the check of the scene, so that the list stays complete even if a popup
            // opened in the wrong place.
            m_told.push_back(name);
            if (!rummy::LobbyController::Instance()->IsLobbyScene())
                ADD_FAILURE() << name << " covers the table";
        });
    }
    // Delays the answers about the quest, the albums and the bonus, and the file of the new deck,
    // by the same time. The other requests go through as usual.
    void HoldAnswers()
    {
        const std::chrono::seconds delay(GetParam().seconds);
        const std::string content = "/content/" + m_deck["cDASs"]["bue"].Text();
        // The policy is called long after this method has returned, so it takes copies of the
        // delay and the path.
        m_server.SetFaultPolicy([=](std::string_view where,
                                    std::string_view) -> std::optional<server::Fault> {
            for (const std::string_view held :
                 {"/services/quests/getQuests", "/services/collectibles/getAlbumsList", "/api/claimBonus"})
                if (where == held)
                    return server::Fault{.travel = delay};
            return where == content ? std::optional(server::Fault{.delay = delay}) : std::nullopt;
        });
    }

    // Both the held file and the award come from this entry, so the deck that the player gets is
    // the one whose file is late.
    const Json m_deck = server::ReadData("decks.json")[2];
    std::vector<std::string> m_told;
};

}

TEST_P(LateNews, WaitForTheLobbyAndComeInTheirOrder)
{
    StartBeforePrizes();
    Join(countingTable);
    EndMatch();
    WaitForControl();

    // Set up only now, so that neither the popups of the first match nor its requests are
    // affected.
    HoldAnswers();
    Watch();
    // Taken before the click, because the next match is recognised by an id that differs from this
    // one.
    const int firstMatch = m_player.Match().id;
    // Two seconds after the delay has passed, counted from before the click. For "Playing" that is
    // 14 seconds.
    const double end = Clock::RealNow() + GetParam().seconds + 2;
    m_server.PrepareMatch({.firstMover = server::North});
    m_game.Click("Controls/NewMatch");
    cardGames::LinkGifts::Instance()->ClaimCode("marrowfell");
    cardGames::DeckController::Instance()->NewDeckAwarded(common::ModelParser::ParseCardDeckModelData(m_deck),
                                                          false);
    m_game.WaitUntil([&] { return m_player.Match().id != firstMatch; }, "the next match");
    m_player.WaitForTurn();
    m_server.SetFaultPolicy({});
    // Fills up the time that the search and the deal have left over: if the turn came after 6 of
    // 14 seconds, 8 remain. If they took longer, nothing is added. Either way the late answers
    // have had time to arrive at the table, where a popup would be a failure.
    m_game.Run(std::max(0.0, end - Clock::RealNow()));
    EndMatch();
    BackToLobby();
    PatientPlayer(m_game).ReachLobby();

    // Has to stop the test on a wrong number, because the next line sorts the first three elements
    // without looking whether they exist.
    ASSERT_EQ(m_told.size(), 5u) << testing::PrintToString(m_told);
    // These three may come in any order, so they are sorted by name to match the list below. The
    // last two must follow them in exactly this order.
    std::ranges::sort(m_told.begin(), m_told.begin() + 3);
    EXPECT_EQ(m_told,
              (std::vector<std::string>{"GeneralBonusPopup", "NewDeckOpeningPopup", "QuestRewardPopup",
                                        "CollectiblesUnlockedPopup", "IMSOpenCashierPopup - offer"}));
    ExpectBalancesOfServer();
}

INSTANTIATE_TEST_SUITE_P(Together, LateNews,
                         testing::Values(Moment{"Searching", 1}, Moment{"Dealing", 5}, Moment{"Playing", 12}),
                         [](const auto& info) { return info.param.name; });

TEST_F(News, NothingCoversARematchThatGoesOnAfterARestart)
{
    StartBeforePrizes();
    Join(countingTable);
    EndMatch();
    WaitForControl();
    m_server.PrepareMatch({.firstMover = server::North});
    m_game.Click("Controls/Rematch");
    m_game.WaitGone("Results");
    m_player.WaitForTurn();
    // The answer about the quest arrives shortly after the start, while the game is on its way
    // back to the table.
    m_server.Inject({.where = "/services/quests/getQuests", .travel = std::chrono::milliseconds(350)});
    m_game.Restart(Exit::Kill);
    m_game.Wait("Table/Player");
    m_game.Run(0.5); // until the message about the way back has gone
    // Looks about thirty times in six seconds. The first popup ends the test, as the match could
    // not go on beneath it.
    for (double waited = 0; waited < 6; waited += 0.2) {
        m_game.Run(0.2);
        ASSERT_FALSE(PopupManager::Instance()->IsPopupShown())
            << PopupManager::Instance()->GetOpenPopup()->Object()->Name() << " after " << waited;
    }
    EndMatch();
    WaitForControl();
    m_game.Click("Controls/Lobby");
    // The prize was only put off: it has to appear once the player is back in the lobby.
    m_game.Wait("QuestRewardPopup");
}
