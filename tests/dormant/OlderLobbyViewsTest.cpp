/*
 * Tests lobby views one at a time, without a lobby. The fixture starts the game with no scene and
 * registers a level 10 player, which the views read through the model manager. Most tests then
 * make a view on screen from inline markup or a named template, change its input and read the text
 * or the active flags.
 */
#include "support/Scenario.h"

#include "dormant/cardGames/lobby/LobbyRightPanelPriority.h"
#include "dormant/cardGames/lobby/TurnOffThisObject.h"
#include "dormant/cardGames/lobby/buttons/DynamicLobbyFooterController.h"
#include "dormant/cardGames/lobby/buttons/GenericLobbyButtonView.h"
#include "dormant/cardGames/lobby/buttons/LobbyButtonDataBuilders.h"
#include "rummy/models/RummyModelManager.h"
#include "support/ReadTemplate.h"

namespace rummy {

namespace {

class OlderLobbyViews : public Scenario {
protected:
    // The player must be registered before a view is made, because conditions such as Level are
    // checked against the current user.
    void SetUp() override
    {
        m_game.Start({.scene = ""});
        m_player->SetLevel(10, 100, 0, false);
        RummyModelManager::Instance()->SetUser(m_player);
    }
    // Hangs the object below an opened view, so that it is part of the running game and not a
    // loose tree.
    Ref<SceneObject> MakeOnScreen(const std::string& xml)
    {
        return ReadTemplate(xml.c_str())->Make(m_game.OpenView("startup/Dusk"));
    }

    std::shared_ptr<RummyUser> m_player = std::make_shared<RummyUser>();
};

TEST_F(OlderLobbyViews, AnObjectTurnsOffWhenAllItsConditionsHold)
{
    // Makes a new object for each set of conditions, so one result can't affect the next.
    const auto isTurnedOff = [&](const std::string& items) {
        return !MakeOnScreen("<object><TurnOffThisObject><conditions>" + items +
                             "</conditions></TurnOffThisObject></object>")
                    ->IsActive();
    };
    const std::string neverBought = R"(<item property="NumberOfPurchases" is="Equal" than="0"/>)";
    // An empty list turns the object off, since no condition fails. Level 10 passes BiggerOrEqual
    // 10 but not Bigger, and that one failure keeps the object on although the purchases match.
    EXPECT_TRUE(isTurnedOff(""));
    EXPECT_TRUE(isTurnedOff(neverBought + R"(<item property="Level" is="BiggerOrEqual" than="10"/>)"));
    EXPECT_FALSE(isTurnedOff(neverBought + R"(<item property="Level" is="Bigger" than="10"/>)"));
    // AlbumDay has no value below 10 to offer here, so the condition fails and the object stays
    // on.
    EXPECT_FALSE(isTurnedOff(R"(<item property="AlbumDay" is="Smaller" than="10"/>)"));
}

TEST_F(OlderLobbyViews, ALargeBannerThinsOutTheSingleOnes)
{
    // Each pair gives the active banners before and after, one digit per name. With 7 active, a
    // single one of 2 to 5 stays and 6 goes: "234567" becomes "37". With 6 as the largest, two
    // stay: "23456" becomes "346". With neither, nothing is hidden.
    const std::pair<std::string, std::string> cases[] = {{"234567", "37"}, {"2457", "47"},  {"57", "57"},
                                                         {"23456", "346"}, {"2346", "346"}, {"2345", "2345"}};
    for (const auto& [before, after] : cases) {
        const auto panel = MakeOnScreen(R"(<object>
            <LobbyRightPanelPriority singleLRs="2; 3; 4; 5" lr2="2" lr3="3" lr4="4" lr5="5" lr6="6" lr7="7"/>
            <object name="2"/><object name="3"/><object name="4"/><object name="5"/><object name="6"/>
            <object name="7"/></object>)");
        for (const auto& banner : panel->Children())
            banner->SetActive(before.find(banner->Name()) != std::string::npos);
        // The panel waits for a report from each of its six banners. The first five change
        // nothing; the sixth thins them out, because only then is it known which large banner is
        // there.
        for (int report = 1; report <= 6; ++report) {
            panel->Get<LobbyRightPanelPriority>()->OnBannersActivated();
            std::string shown;
            for (const auto& banner : panel->Children())
                shown += banner->IsActive() ? banner->Name() : "";
            EXPECT_EQ(shown, report < 6 ? before : after);
        }
    }
}

TEST_F(OlderLobbyViews, AGenericButtonShowsItsFirstCandidateWithABuilder)
{
    // Quest comes first in the slot's list but has no builder here, so the choice falls to
    // Challenge, which stands before Bingo.
    const auto footer = MakeOnScreen(R"(<object>
        <DynamicLobbyFooterController>
          <slots><item button="Slot" listOfMetas="Quest; Challenge; Bingo"/></slots>
        </DynamicLobbyFooterController>
        <GameRoomLobbyButtonDataBuilder metaType="Challenge" icon="thing/cup"/>
        <RewardedVideoLobbyButtonDataBuilder metaType="Bingo" icon="thing/video"/>
        <use template="dormant/GenericButton" name="Slot"/></object>)");
    m_game.Run(0.1);
    footer->Get<DynamicLobbyFooterController>()->SetButtonsByPriorityAndAvailability();
    EXPECT_EQ(m_game.Text("Slot"), "Jokers Room\nClosed");
    // The builder's change reaches the button without another round of choosing.
    footer->Get<GameRoomLobbyButtonDataBuilder>()->SetGameRoomToActiveArrived();
    EXPECT_EQ(m_game.Text("Slot"), "Jokers Room");
}

TEST_F(OlderLobbyViews, AGenericButtonTakesDownWhatItsLastStatePutUp)
{
    const auto button = m_game.OpenView("dormant/GenericButton")->Get<GenericLobbyButtonView>();
    int clicks = 0, ends = 0;
    GenericLobbyButtonData data;
    // Fills every part of the button at once, so that the later locked state has a timer, a
    // momentum and an action to deal with. Both getters return constants, so the button has to
    // count down by itself from the value it was given.
    data.lobbyButtonNewState = LobbyButtonState::Running;
    data.bottomText = "Fair";
    data.lockText = "Level 9";
    data.onClickAction = [&] { ++clicks; };
    data.timeLeftGetterFunc = [] { return 10; };
    data.onTimerEnded = [&] { ++ends; };
    data.shouldShowMomentum = true;
    data.momentumFactor = 2;
    data.momentumText = "×2";
    data.timeLeftMomentumGetterFunc = [] { return 3; };
    button->SetButtonFromData(data);
    // The indicator is capped: 150 shows as "+99".
    button->UpdateIndicatorAmount(150);
    EXPECT_EQ(m_game.Text("GenericButton"), "Fair\nEnds in 00:00:10\n+99\n×2");
    m_game.WaitGone("Momentum", 3.1);

    // The same record is used again with its getters and callbacks still set, so it is the locked
    // state that must remove the timer. More than ten seconds pass in all, yet onTimerEnded
    // doesn't run.
    data.lobbyButtonNewState = LobbyButtonState::Locked;
    data.onClickAction = nullptr;
    button->SetButtonFromData(data);
    m_game.Run(10);
    EXPECT_EQ(m_game.Text("GenericButton"), "Fair\nLevel 9");
    EXPECT_EQ(ends, 0);
    m_game.Click("GenericButton");
    EXPECT_EQ(clicks, 1) << "a record without an action keeps the earlier one";
}

TEST_F(OlderLobbyViews, TheStandaloneMenuSlidesInAndOffersNoQuitOutsideAMatch)
{
    // Support isn't offered to a player who doesn't pay, so the type is set before the menu opens.
    m_player->userType = CommonUser::UserType::NonPaying;
    m_game.OpenView("StandaloneMenu");
    m_game.Click("OpenMenu");
    m_game.Click("Entries/Privacy");
    EXPECT_EQ(m_game.OpenedAddresses().size(), 1U);
    EXPECT_FALSE(m_game.IsVisible("Entries/Support"));
    EXPECT_FALSE(m_game.CanClick("Entries/Quit"));
    m_game.Click("CloseMenu");
    // The drawer has to slide out completely within half a second.
    m_game.WaitGone("Drawer/Version", 0.5);
}

}
}
