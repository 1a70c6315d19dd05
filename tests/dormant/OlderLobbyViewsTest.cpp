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
    void SetUp() override
    {
        game.Start({.scene = ""});
        player->SetLevel(10, 100, 0, false);
        RummyModelManager::Instance()->SetUser(player);
    }
    Ref<SceneObject> MakeOnScreen(const std::string& xml)
    {
        return ReadTemplate(xml.c_str())->Make(game.OpenView("startup/Dusk"));
    }

    std::shared_ptr<RummyUser> player = std::make_shared<RummyUser>();
};

TEST_F(OlderLobbyViews, AnObjectTurnsOffWhenAllItsConditionsHold)
{
    const auto isTurnedOff = [&](const std::string& items) {
        return !MakeOnScreen("<object><TurnOffThisObject><conditions>" + items +
                             "</conditions></TurnOffThisObject></object>")
                    ->IsActive();
    };
    const std::string neverBought = R"(<item property="NumberOfPurchases" _is="Equal" than="0"/>)";
    EXPECT_TRUE(isTurnedOff(""));
    EXPECT_TRUE(isTurnedOff(neverBought + R"(<item property="Level" _is="BiggerOrEqual" than="10"/>)"));
    EXPECT_FALSE(isTurnedOff(neverBought + R"(<item property="Level" _is="Bigger" than="10"/>)"));
    EXPECT_FALSE(isTurnedOff(R"(<item property="AlbumDay" _is="Smaller" than="10"/>)"));
}

TEST_F(OlderLobbyViews, ALargeBannerThinsOutTheSingleOnes)
{
    const std::pair<std::string, std::string> cases[] = {{"234567", "37"}, {"2457", "47"},  {"57", "57"},
                                                         {"23456", "346"}, {"2346", "346"}, {"2345", "2345"}};
    for (const auto& [before, after] : cases) {
        const auto panel = MakeOnScreen(R"(<object>
            <LobbyRightPanelPriority singleLRs="2; 3; 4; 5" lr2="2" lr3="3" lr4="4" lr5="5" lr6="6" lr7="7"/>
            <object name="2"/><object name="3"/><object name="4"/><object name="5"/><object name="6"/>
            <object name="7"/></object>)");
        for (const auto& banner : panel->Children())
            banner->SetActive(before.find(banner->Name()) != std::string::npos);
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
    const auto footer = MakeOnScreen(R"(<object>
        <DynamicLobbyFooterController>
          <slots><item button="Slot" listOfMetas="Quest; Challenge; Bingo"/></slots>
        </DynamicLobbyFooterController>
        <GameRoomLobbyButtonDataBuilder metaType="Challenge" icon="thing/cup"/>
        <RewardedVideoLobbyButtonDataBuilder metaType="Bingo" icon="thing/video"/>
        <use template="dormant/GenericButton" name="Slot"/></object>)");
    game.Run(0.1);
    footer->Get<DynamicLobbyFooterController>()->SetButtonsByPriorityAndAvailability();
    EXPECT_EQ(game.Text("Slot"), "Jokers Room\nClosed");
    footer->Get<GameRoomLobbyButtonDataBuilder>()->SetGameRoomToActiveArrived();
    EXPECT_EQ(game.Text("Slot"), "Jokers Room");
}

TEST_F(OlderLobbyViews, AGenericButtonTakesDownWhatItsLastStatePutUp)
{
    const auto button = game.OpenView("dormant/GenericButton")->Get<GenericLobbyButtonView>();
    int clicks = 0, ends = 0;
    GenericLobbyButtonData data;
    data.LobbyButtonNewState = LobbyButtonState::Running;
    data.BottomText = "Fair";
    data.LockText = "LVL 9";
    data.OnclickAction = [&] { ++clicks; };
    data.TimeLeftGetterFunc = [] { return 10; };
    data.OnTimerEnded = [&] { ++ends; };
    data.ShouldShowMomentum = true;
    data.MomentumFactor = 2;
    data.MomentumText = "×2";
    data.TimeLeftMomemntumGetterFunc = [] { return 3; };
    button->SetButtonFromData(data);
    button->UpdateIndicatorAmount(150);
    EXPECT_EQ(game.Text("GenericButton"), "Fair\nEnds in 00:00:10\n+99\nx2");
    game.WaitGone("Momentum", 3.1);

    data.LobbyButtonNewState = LobbyButtonState::Locked;
    data.OnclickAction = nullptr;
    button->SetButtonFromData(data);
    game.Run(10);
    EXPECT_EQ(game.Text("GenericButton"), "Fair\nLVL 9");
    EXPECT_EQ(ends, 0);
    game.Click("GenericButton");
    EXPECT_EQ(clicks, 1) << "a record without an action keeps the earlier one";
}

TEST_F(OlderLobbyViews, TheStandaloneMenuSlidesInAndOffersNoQuitOutsideAMatch)
{
    player->m_user_type = CommonUser::UserType::NonPaying;
    game.OpenView("StandaloneMenu");
    game.Click("OpenMenu");
    game.Click("Entries/Privacy");
    EXPECT_EQ(game.OpenedAddresses().size(), 1U);
    EXPECT_FALSE(game.IsVisible("Entries/Support"));
    EXPECT_FALSE(game.CanClick("Entries/Quit"));
    game.Click("CloseMenu");
    game.WaitGone("Drawer/Version", 0.5);
}

}
}
