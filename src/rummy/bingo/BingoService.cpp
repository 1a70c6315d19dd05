/*
 * Describes bingo to the lobby's base class and owns its controller, which Open creates and Reset
 * destroys. Changes in the controller are passed on as OnData, so that the lobby can ask again for
 * the badge, the prize and whether bingo runs. Outside the time between Open and Reset there is no
 * controller, so code that uses it checks for null or goes through IsRunning.
 */
#include "rummy/bingo/BingoService.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/endGame/EndGameExtraData.h"
#include "cardGames/match/MatchLife.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"

namespace rummy {

REGISTER_COMPONENT(BingoService)

void BingoService::OnCreated()
{
    FeatureService::OnCreated();
    Describe({.name = "Bingo",
              .title = "Bingo",
              .image = "thing/bingo",
              .service = "bingo",
              .number = 2,
              .minLevel = {"MinBingoLevel", 18},
              .button = {.view = "bingo/LobbyFooterBingoButton",
                         .position = 4,
                         .settings = "bingo",
                         .goods = {GoodsListType::BingoItems, GoodsListType::BingoBoosters},
                         .clickEvent = "Bingo_footer_button_clicked",
                         .clickActivity = "BingoFooterPressed"},
              .introduction = {.view = "BingoLobbyFTUE", .shownFlag = "Bingo_FTUE_Shown"},
              .openers = {{.action = marketing::Action::OpenBingo,
                           .open = [this](auto) { OpenScreen(); },
                           .waitsForPopups = true}},
              .offers = {{.event = IMSController::InsufficientExchange, .leavesScreen = true},
                         {.event = IMSController::BingoPlanCompleted,
                          .lack = ScreenOffer::Lack::Nothing,
                          .leavesScreen = true}},
              .offerLocations = {RummyBingoController::bannerFeatureBingoItems,
                                 RummyBingoController::bannerFeatureBingoBoosterFan,
                                 RummyBingoController::bannerFeatureBingoBoosterMagnet,
                                 RummyBingoController::bannerFeatureBingoBoosterJoker},
              .item = {.sprite = "goods/ball", .rowInResults = 7, .goods = GoodsListType::BingoItems},
              .spendsGems = true,
              .testersPanel = "bingo/BingoCheats"});
    // The count starts again from 0 at each match end, so it never adds up over matches: items of
    // 2 and 3 balls give 5, and a match without balls gives 0.
    MatchLife::MatchEnded.Add(this, [this](const MatchLife::MatchEnd& end, const MatchLife::Hold&) {
        m_ballsWon = 0;
        for (const BingoItem& item : end.data->imsGoodsList->bingoItems)
            m_ballsWon += item.amount;
    });
}

void BingoService::Open()
{
    // Open may come more than once. The controller and its handlers are set up only the first
    // time, since a second set of handlers would raise OnData twice for one change; later calls
    // just refresh the plan.
    if (!m_controller) {
        m_controller = std::make_unique<RummyBingoController>(
            CommManagerJava::Instance()->GetRestClient().APIServerUrl());
        m_controller->OnPlanChanged.Add(this, [this] { OnData.Raise(); });
        m_controller->OnPrizeCollected.Add(this, [this] { OnData.Raise(); });
        m_controller->OnBingoItemCountChanged.Add(this, [this] { OnData.Raise(); });
        m_controller->OnBoosterInventoryChanged.Add(this, [this] { OnData.Raise(); }); // a joker was used
    }
    m_controller->RefreshPlan();
}

void BingoService::Reset()
{
    // The controller must leave its screen while it still exists. This also raises the marketing
    // event for closing if the screen was open.
    if (m_controller)
        m_controller->ExitFeature();
    m_controller.reset();
}

void BingoService::OpenScreen()
{
    // IsRunning is true only with a controller, so the pointer needs no check of its own here.
    if (IsRunning())
        m_controller->OpenPopup();
    else
        Log("Bingo was opened while no season runs");
}

}
