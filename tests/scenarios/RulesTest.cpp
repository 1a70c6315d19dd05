/*
 * Runs the game against a local server and checks what the rules popup and the guide tell about a
 * table. Some tests join a table and open the rules from the screen, so that the text comes from a
 * dealt round; others put a match into the model as the active one and show the popup themselves,
 * which needs no deal. What the model holds decides the rule and the pages, so several tests
 * change the model or the deal's message before they open the popup.
 */
#include "common/popups/PopupManager.h"
#include "foundation/Wording.h"
#include "rummy/guide/GameRulesPopup.h"
#include "support/GinPlayer.h"

#include "rummy/models/RummyModelManager.h"
#include "rummy/models/TableTexts.h"
#include "server/net/HelpPages.h"

namespace rummy {

namespace {

using Rules = Gin;

TEST_F(Rules, TheTableExplainsOklahomasLimitOfTheRound)
{
    StartInLobby();
    // At this table the open card sets the limit for knocking, so a seven is dealt to get a limit
    // of 7.
    m_player.Join(13, {.firstMover = server::North, .deals = {{.upCard = "7D"}}});
    m_player.WaitForTurn();
    m_game.Click("RulesButton");
    m_game.Wait("GameRulesPopup/Rule", "Knock with 7 or less");
    m_game.Key(Key::Back);
    m_game.WaitGone("GameRulesPopup");

    // Changing the model directly saves a second deal. A limit of 0 has to be told as a rule of
    // its own, not as "Knock with 0 or less".
    RummyModelManager::Instance()->GetTable()->SetMaximumDeadwood(0); // after an ace
    m_game.Click("RulesButton");
    m_game.Wait("GameRulesPopup/Rule", "Only gin wins");
}

// A server may let only gin win at any table.
TEST_F(Rules, TheTableTellsItsOwnLimitForKnocking)
{
    StartInLobby();
    m_server.Inject({.where = ">C3", .change = [](const std::string& deal) {
                         // The limit is the last field but one: end is the last comma, and start
                         // lies behind the comma before it. From "...,10,x" this makes "...,0,x".
                         // The check for "10" fails if the fields ever move, so that no other
                         // field is overwritten unnoticed.
                         const size_t end = deal.rfind(','), start = deal.rfind(',', end - 1) + 1;
                         EXPECT_EQ(deal.substr(start, end - start), "10");
                         return deal.substr(0, start) + "0" + deal.substr(end);
                     }});
    m_player.Join(131, {.firstMover = server::North});
    m_player.WaitForTurn();
    m_game.Click("RulesButton");
    m_game.Wait("GameRulesPopup/Rule", "Only gin wins");
}

TEST_F(Rules, EachVariantHasItsPagesAndPictures)
{
    StartInLobby();
    const auto open = [&](const char* table) {
        const auto models = RummyModelManager::Instance();
        // The popup follows the active match, so replacing it is enough to see another variant's
        // rules without joining a table.
        models->activeMatch = std::make_shared<RummyActiveMatch>(models->GetSingleRummyMatch(table));
        PopupManager::Instance()->Show<GameRulesPopup>(PopupManager::AddMode::ShowAndRemove);
        m_game.Run(1.5);
    };
    const auto expectPage = [&](const std::string& picture, const std::string& rule) {
        m_game.Wait("GameRulesPopup/Rule", rule);
        EXPECT_EQ(m_game.Count("GameRulesPopup/Pictures/" + picture), 1);
        m_game.Screenshot(picture);
    };
    const std::array<const char*, 3> variants[] = {
        {"13", "Oklahoma", "The first open card*"},  {"231", "GinOnly", "Only gin wins"},
        {"221", "Faceless", "Knock with 8 or less"}, {"113", "Go7", "Knock with 7 or less"},
        {"131", "Jokers", "Knock with 10 or less"},  {"332", "JokersGinOnly", "Only gin wins"},
    };
    for (const auto& [table, picture, rule] : variants) {
        open(table);
        expectPage(picture, rule);
        EXPECT_FALSE(m_game.IsVisible("GameRulesPopup/Next"));
    }
    const auto popup = PopupManager::Instance()->GetOpenPopup().As<GameRulesPopup>();
    // The popup of the loop's last table, 332, is still open. Without its picture, a new Init has
    // to fall back on the emblem and keep the rule.
    popup->Object()->Need("Pictures/JokersGinOnly")->Destroy();
    popup->Init();
    expectPage("Emblem", "Only gin wins");

    open("4");
    int page = 0;
    for (const char* rule : {"Get rid of all cards", "Open with*", "Add to the melds", "Hunt for*"}) {
        // Here page counts from 0 for the picture and the Previous button. The ++page below turns
        // it into the 1 of "1/4", so these checks must stay in this order.
        expectPage(Format("Kalooki51_{0}", page), rule);
        EXPECT_EQ(m_game.IsVisible("GameRulesPopup/Previous"), page > 0);
        EXPECT_EQ(m_game.Text("GameRulesPopup/Page"), Format("{0}/4", ++page));
        if (page < 4)
            m_game.Click("GameRulesPopup/Next");
    }
    EXPECT_FALSE(m_game.IsVisible("GameRulesPopup/Next"));
    m_game.Click("GameRulesPopup/Previous");
    m_game.Wait("GameRulesPopup/Page", "3/4");
}

TEST_F(Rules, HowToPlayAtARummy51TableExplainsThatGame)
{
    StartInLobby();
    m_player.Join(4, {.firstMover = server::North});
    m_game.Wait("Notice/Line");
    m_game.Click("Table/OpenMenu");
    m_game.Click("Entries/Rules");
    m_game.Wait("GameRulesPopup/Rule", "Get rid of all cards");
}

TEST_F(Rules, ATableSaysWhenItsMatchEndsAndWhatThePointsCost)
{
    StartInLobby();
    const auto offer = [](int table) {
        return RummyModelManager::Instance()->GetSingleRummyMatch(std::to_string(table));
    };
    EXPECT_EQ(GoalText(*offer(132)), "100 points or 5 rounds");
    EXPECT_EQ(RiskText(*offer(132)), "");
    EXPECT_EQ(RiskText(*offer(222)), "You can lose " + wording::ShortCoins(2250));
    // A copy, so that the changes below don't reach the offer in the model.
    RummySitAndGoMatch other = *offer(222);
    other.coins4PointsCap = 0; // for none
    EXPECT_EQ(RiskText(other), "Each point costs " + wording::ShortCoins(15));
    other.starsThresholds = {20, 40};
    other.starsMultipliers = {1, 2};
    EXPECT_EQ(RiskText(other), "You can lose " + wording::ShortCoins(1500)) << "the stars decide";
    m_player.Join(222, {.firstMover = server::North});
    m_player.WaitForTurn();
    m_game.Click("Table/RulesButton");
    m_game.Wait("GameRulesPopup/CoinsForPoints/Point", "15");
    m_game.Wait("GameRulesPopup/CoinsForPoints/Most", "2,250");
    Save("coins-for-points");
}

TEST_F(Rules, TheGuideLeadsThroughItsPagesToTheFullRules)
{
    const auto turnAllPages = [&] {
        std::vector<std::string> headings;
        m_game.Wait("HowToPlayPopup/Heading");
        // Next is clicked between two passes, after the heading was read. The last page has no
        // Next and ends the loop.
        for (m_game.Run(0.7);; m_game.Click("HowToPlayPopup/Next")) {
            headings.push_back(m_game.Text("HowToPlayPopup/Heading"));
            m_game.Screenshot(Format("page-{0}", headings.size()));
            if (!m_game.IsVisible("HowToPlayPopup/Next"))
                return headings;
        }
    };
    StartInLobby();
    m_game.Click("OpenMenu");
    m_game.Click("Entries/HowToPlay");
    EXPECT_EQ(turnAllPages().back(), "Tables with stars");
    m_game.Click("HowToPlayPopup/ReadMore");
    EXPECT_EQ(m_game.OpenedAddresses(), std::vector{m_server.Deployment()["helpUrl"].Text() + "/rules"});
    EXPECT_EQ(server::HelpPageAt("/help/rules").status, 200);
    m_game.Click("HowToPlayPopup/CloseButton");
    m_game.WaitGone("HowToPlayPopup");

    // Without star matches the guide drops the page about them, so another page comes last.
    RummyModelManager::Instance()->hasStarMatches = false;
    m_player.Join(7);
    m_player.WaitForTurn();
    m_game.Click("OpenMenu");
    m_game.Click("Entries/Rules");
    EXPECT_EQ(turnAllPages().back(), "Coins for points");
    EXPECT_FALSE(m_game.IsVisible("HowToPlayPopup/ReadMore"));
}

}

}
