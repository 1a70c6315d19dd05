// The strip beside the game, with the places that the features' own descriptions give them.
#include "support/MatchScenario.h"

#include "cardGames/match/EndOfMatch.h"
#include "cardGames/quests/QuestsController.h"
#include "engine/scene/Screen.h"
#include "qa/kit/KitPanel.h"
#include "server/Files.h"
#include "server/features/Seasons.h"

namespace {

using Strip = MatchScenario;

TEST_F(Strip, LetsThePlayerMeetEveryPanel)
{
    StartInLobby({.level = 21, .features = {"all"}});
    const auto strip = engine::Template::Make("table/TableBanners")->Get<cardGames::TableBannerView>();
    const auto places = strip->Object()->Find("Strip")->Children();
    // Swaps the content of each place for a panel of the kit, so that the test alone decides which
    // features are live.
    for (const auto& place : places) {
        for (const auto& child : place->Children())
            child->Destroy();
        engine::Destroy(place->Get<cardGames::MetaPanel>().As<engine::Component>());
        engine::Template::Make("qa/kit/MetaPanel", place);
    }
    // Lists the active places in the strip's order with a space after each name, which is why the
    // expected texts end with one.
    const auto shown = [&] {
        std::string names;
        for (const auto& place : places)
            if (place->IsActive())
                names += place->Name() + " ";
        return names;
    };

    // Looks for the place's name anywhere in the text, so "AdHocMissions" makes "Missions" live as
    // well. Cases with the first have to name both.
    const auto begin = [&](const std::string& live) {
        for (const auto& place : places)
            place->GetBelow<qa::KitPanel>(true)->SetLive(live.find(place->Name()) != live.npos);
        strip->Init(false);
    };

    // In each case the BattlePass is left out at the table and joins the others, in its own place,
    // when the results cover it.
    struct Case {
        std::string live; // at some table
        std::string atTheTable;
    };
    const Case cases[] = {
        {"Topical Missions BattlePass ", "Topical Missions "},
        {"Missions Monopoly Picker BattlePass ", "Missions Monopoly Picker "},
        {"Quest Missions AdHocMissions SpecialOffer BattlePass ",
         "Quest Missions AdHocMissions SpecialOffer "},
    };
    for (const auto& [live, atTheTable] : cases) {
        begin(live);
        EXPECT_EQ(shown(), atTheTable);
        cardGames::EndOfMatch::Covering.Raise(true);
        EXPECT_EQ(shown(), live) << "in the results";
    }

    // One that answers late takes a free place, and none moves away for it.
    for (const std::string others :
         {"Monopoly Picker SpecialOffer ", "Topical Monopoly Picker SpecialOffer "}) {
        begin(others);
        strip->Object()->Find("Strip/Quest")->GetBelow<qa::KitPanel>(true)->SetLive(true);
        cardGames::QuestsController::Instance()->OnQuestsDataReceived.Raise();
        // Beside three others the Quest still gets a place, and it stands first. Beside four it
        // stays away and the four remain.
        EXPECT_EQ(shown(), (others.starts_with("Monopoly") ? "Quest " : "") + others);
    }
    strip->Object()->Destroy();
}

TEST_F(Strip, IsClearOfTheHelpForBeginners)
{
    StartInLobby({.level = 6, .games = 4, .features = {"missions"}});
    GinPlayer player(m_game);
    player.Join(420, {.firstMover = server::North});
    player.WaitForTurn();
    const auto help = engine::Screen::BoundsOf(*m_game.Find("Header/HowToPlay"));
    // The top edge of the help has to lie below the bottom edge of the panel, so the two don't
    // even touch.
    EXPECT_LT(help.Top(), engine::Screen::BoundsOf(*m_game.Find("Strip/Missions")).y);
}

}
