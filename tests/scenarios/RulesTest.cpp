#include "common/popups/PopupManager.h"
#include "rummy/rules/GameRulesPopup.h"
#include "support/GinPlayer.h"

#include "rummy/models/RummyModelManager.h"
#include "server/net/HelpPages.h"

namespace rummy {

namespace {

using Rules = Gin;

TEST_F(Rules, TheTableExplainsOklahomasLimitOfTheRound)
{
    StartInLobby();
    player.Join(13, {.firstMover = server::North, .deals = {{.upCard = "7D"}}});
    player.WaitForTurn();
    game.Click("RulesButton");
    game.Wait("GameRulesPopup/Rule", "Knock with 7 or less");
    game.Key(Key::Back);
    game.WaitGone("GameRulesPopup");

    RummyModelManager::Instance()->GetTable()->SetMaximumDeadwood(0); // after an ace
    game.Click("RulesButton");
    game.Wait("GameRulesPopup/Rule", "Only gin wins");
}

TEST_F(Rules, EachVariantHasItsPagesAndPictures)
{
    StartInLobby();
    const auto open = [&](const char* table) {
        const auto models = RummyModelManager::Instance();
        models->ActiveRummyMatch = models->GetSingleRummyMatch(table);
        PopupManager::Instance()->Show<GameRulesPopup>(PopupManager::AddMode::ShowAndRemove);
        game.Run(1.5);
    };
    const auto expectPage = [&](const std::string& picture, const std::string& rule) {
        game.Wait("GameRulesPopup/Rule", rule);
        EXPECT_EQ(game.Count("GameRulesPopup/Pictures/" + picture), 1);
        game.Screenshot(picture);
    };
    const std::array<const char*, 3> variants[] = {
        {"13", "Oklahoma", "The first open card*"},  {"231", "GinOnly", "Only gin wins"},
        {"221", "Faceless", "Knock with 8 or less"}, {"113", "Go7", "Knock with 7 or less"},
        {"131", "Jokers", "Knock with 10 or less"},  {"332", "JokersGinOnly", "Only gin wins"},
    };
    for (const auto& [table, picture, rule] : variants) {
        open(table);
        expectPage(picture, rule);
        EXPECT_FALSE(game.IsVisible("GameRulesPopup/Next"));
    }

    open("4");
    int page = 0;
    for (const char* rule : {"Get rid of all cards", "Open with*", "Add to the melds", "Hunt for*"}) {
        expectPage(Format("Kalooki51_{0}", page), rule);
        EXPECT_EQ(game.IsVisible("GameRulesPopup/Previous"), page > 0);
        EXPECT_EQ(game.Text("GameRulesPopup/Page"), Format("{0}/4", ++page));
        if (page < 4)
            game.Click("GameRulesPopup/Next");
    }
    EXPECT_FALSE(game.IsVisible("GameRulesPopup/Next"));
    game.Click("GameRulesPopup/Previous");
    game.Wait("GameRulesPopup/Page", "3/4");
}

TEST_F(Rules, HowToPlayAtARummy51TableExplainsThatGame)
{
    StartInLobby();
    player.Join(4, {.firstMover = server::North});
    game.Wait("Notice/Line");
    game.Click("Table/OpenMenu");
    game.Click("Entries/Rules");
    game.Wait("GameRulesPopup/Rule", "Win the game");
}

TEST_F(Rules, TheGuideLeadsThroughItsPagesToTheFullRules)
{
    const auto turnAllPages = [&] {
        std::vector<std::string> headings;
        game.Wait("HowToPlayPopup/Heading");
        for (game.Run(0.7);; game.Click("HowToPlayPopup/Next")) {
            headings.push_back(game.Text("HowToPlayPopup/Heading"));
            game.Screenshot(Format("page-{0}", headings.size()));
            if (!game.IsVisible("HowToPlayPopup/Next"))
                return headings;
        }
    };
    StartInLobby();
    game.Click("OpenMenu");
    game.Click("Entries/HowToPlay");
    EXPECT_EQ(turnAllPages().back(), "Tables with stars");
    game.Click("HowToPlayPopup/ReadMore");
    EXPECT_EQ(game.OpenedAddresses(), std::vector{server.Deployment()["helpUrl"].Text() + "/rules"});
    EXPECT_EQ(server::HelpPageAt("/help/rules").status, 200);
    game.Click("HowToPlayPopup/CloseButton");

    RummyModelManager::Instance()->HasStarMatches = false;
    player.Join(7);
    player.WaitForTurn();
    game.Click("OpenMenu");
    game.Click("Entries/Rules");
    EXPECT_EQ(turnAllPages().back(), "Coins for points");
    EXPECT_FALSE(game.IsVisible("HowToPlayPopup/ReadMore"));
}

}

}
