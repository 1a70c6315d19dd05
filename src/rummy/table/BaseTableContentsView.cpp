#include "rummy/table/BaseTableContentsView.h"

#include "common/base/Log.h"
#include "common/popups/PopupManager.h"
#include "common/popups/ToastManager.h"
#include "common/services/LocalDataController.h"
#include "rummy/match/GameController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyPlayer.h"
#include "rummy/rules/GameRulesPopup.h"
#include "rummy/rules/IRummyRules.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/table/BaseTableAnimationView.h"
#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/RummyGTFactory.h"
#include "rummy/table/TableGraphicsLoader.h"
#include "rummy/table/TableGraphicsManager.h"
#include "rummy/table/hud/HeaderView.h"
#include "rummy/table/hud/PlayerView.h"
#include "rummy/table/hud/TableTimers.h"

namespace rummy {

using enum RummyGameState;

REGISTER_COMPONENT(BaseTableContentsView, userPlayerView, opponentPlayerView, Timers, m_headerView, m_stock,
                   m_pile, m_deckSizeIndicator, m_maxRoundsReachedText, m_gameRulesButton, fadeDuration,
                   Button_OnRulesClicked)

void BaseTableContentsView::OnCreated()
{
    m_deckSizeIndicator->SetActive(false);
    SetSortButton(false, 0);
    m_playerDefaultPosition = userPlayerView->Object()->AnchoredPosition();
    m_opponentDefaultPosition = opponentPlayerView->Object()->AnchoredPosition();
    SetDeadwoodPanelInitialPosition();
    // A round that ends in a tie or at the wall was not the final one after all.
    Timers->NextRoundAnnounced.Add(this, [this] { m_maxRoundsReachedText->SetActive(false); });
}

// --- following the table

void BaseTableContentsView::Subscribe()
{
    ShowGameRules(true);
    m_headerView->ShowOrHideStarsStatus(true);
    m_headerView->UpdateButtonStarsMultiplier();
    if (IsIn(Deal))
        Timers->MeasureDealAnimationTime();
}

void BaseTableContentsView::StopListeningToTableEvents()
{
    TableFollower::StopListeningToTableEvents();
    userPlayerView->StopListeningToTableStateChange();
    opponentPlayerView->StopListeningToTableStateChange();
}

void BaseTableContentsView::RematchRefresh()
{
    FollowLiveTable();
    m_maxRoundsReachedText->SetActive(false);
    Timers->ReturnTimerToNormal(false);
    userPlayerView->RematchRefresh();
    opponentPlayerView->RematchRefresh();
}

void BaseTableContentsView::TableStateEnter(RummyGameState state)
{
    const bool animate = table->PrevState() != Deal;
    switch (state) {
    case Initial:
        Timers->ShowWidget(false);
        break;
    case Deal:
        m_deckSizeIndicator->SetActive(false);
        m_maxRoundsReachedText->SetActive(false);
        Timers->ShowTextTimer(false);
        Timers->ShowWidget(false);
        ResetAvatarsLocations();
        m_oppoHasPassOpportunity = false;
        Timers->MeasureDealAnimationTime();
        m_headerView->UpdateButtonStarsMultiplier();
        break;
    case PlayerPass:
    case PlayerTurnDraw:
        Timers->TurnTimerPointerToClient(animate);
        ShowOpponentsPass();
        break;
    case OppoPass:
    case OppoTurnDraw:
        m_oppoHasPassOpportunity = state == OppoPass;
        Timers->TurnTimerPointerToOpponent(animate);
        break;
    case OppoTurnDiscard:
        m_oppoHasPassOpportunity = false;
        break;
    case EndRound:
    case EndGame:
        FinalRoundEndGame();
        ToastManager::Instance()->HideToast();
        m_deckSizeIndicator->SetActive(false);
        Timers->StopTimer();
        break;
    default:
        break;
    }
}

void BaseTableContentsView::TableStateExit(RummyGameState state)
{
    if (state == Deal) {
        ShowUIElements();
        RaiseDeadwoodPanel();
        m_deckSizeIndicator->SetActive(true);
        Timers->ShowTextTimer(false);
        Timers->StartTimer(false);
        if (IsRoundInPlay())
            AutoSort();
    } else if (state == EndRound) {
        Timers->ShowTextTimer(false);
        Timers->ShowWidget(false);
        m_deckSizeIndicator->SetActive(false);
    }
}

// The turn comes straight back from the opponent's decision on the open card only if it was a pass.
void BaseTableContentsView::ShowOpponentsPass()
{
    if (std::exchange(m_oppoHasPassOpportunity, false))
        opponentPlayerView->ChatPass();
}

void BaseTableContentsView::FinalRoundEndGame()
{
    const auto& match = RummyModelManager::Instance()->ActiveRummyMatch;
    if (match && match->NumOfRounds == table->m_curr_round && match->NumOfRounds != 1 &&
        match->WinType != WinType::Points)
        m_maxRoundsReachedText->SetActive(true);
}

// --- setting up and tearing down

void BaseTableContentsView::SetUpTable(bool refreshMAvatar)
{
    const auto live = RummyModelManager::Instance()->GetTable();
    auto client = live->GetPlayer(0);
    auto opponent = live->GetPlayer(1);
    for (const auto& player : {client, opponent})
        Log(Format("{0}  table pos = {1}  serverPos = {2}", player->name, player->m_tablepos,
                   player->ServerPos()));
    opponent->UpdateMelds(0, {});
    m_stock->ShowCount(GameController::Instance()->RummyRules->InitialDeckSize());

    if (client->m_tablepos != 0)
        std::swap(client, opponent);
    userPlayerView->Object()->SetActive(true);
    opponentPlayerView->Object()->SetActive(true);
    userPlayerView->SetPlayer(client, refreshMAvatar);
    opponentPlayerView->SetPlayer(opponent, refreshMAvatar);
}

void BaseTableContentsView::RefreshViews(bool refreshEverything)
{
    FollowLiveTable();
    m_oppoHasPassOpportunity = IsIn(OppoPass);
    for (const auto& panel : {userPlayerView, opponentPlayerView}) {
        panel->Object()->SetActive(true);
        panel->Refresh();
    }
    Timers->ReturnTimerToNormal(false);
    Timers->ShowWidget(IsRoundInPlay());
    m_deckSizeIndicator->SetActive(IsRoundInPlay());
    m_stock->Refresh();
    m_pile->Refresh();

    if (!IsRoundInPlay()) {
        ShowHideDeadWoodPanel(false);
        if (IsIn(EndRound))
            RummyGTFactory::Instance()->GetAnimationView()->HandleEndRoundReconnect();
        return;
    }
    const RummySitAndGoMatch& match = *RummyModelManager::Instance()->ActiveRummyMatch;
    if (refreshEverything &&
        TableGraphicsLoader::GetTableHasSign(match.SubVariant, match.Variant, match.IsStarsMatch())) {
        ShowGameRules(false);
        m_headerView->ShowOrHideStarsStatus(false);
    }
    RefreshDeadWoodPanel();
    ResetSortButton();
    if (IsIn(PlayerPass))
        TableGraphicsManager::Instance()->FadeOutTableIcon(0);
    else
        TableGraphicsManager::Instance()->FadeInTableIcon(0);
    Timers->ShowTextTimer(false);
    if (table->CurrentPlayer == 0)
        Timers->TurnTimerPointerToClient(false);
    else
        Timers->TurnTimerPointerToOpponent(false);
    Timers->StartTimer(true);
}

void BaseTableContentsView::TurnOffDynamicObjects(bool includingMAvatars)
{
    Timers->ShowWidget(false);
    m_deckSizeIndicator->SetActive(false);
    ShowHideDeadWoodPanel(false);
    for (const auto& panel : {userPlayerView, opponentPlayerView}) {
        panel->AutoHideChatBubble(0);
        if (includingMAvatars)
            panel->Object()->SetActive(false);
    }
    m_headerView->ShowOrHideStarsStatus(false);
    ShowGameRules(false);
}

void BaseTableContentsView::HideUIElements()
{
    Timers->FadeWidget(false, fadeDuration);
    SetSortButton(false, fadeDuration);
    ShowGameRules(false);
    m_headerView->ShowOrHideStarsStatus(false);
}

void BaseTableContentsView::ShowUIElements()
{
    ShowHideDeadWoodPanel(true);
    Timers->FadeWidget(true, fadeDuration);
    SetSortButton(true, fadeDuration);
    m_headerView->UpdateButtonStarsMultiplier();
}

void BaseTableContentsView::FadeObject(const Ref<SceneObject>& object, bool show, float duration)
{
    const auto group = object->Get<ui::CanvasGroup>();
    motion::StopAllOf(group.Get());
    if (duration <= 0) {
        group->SetAlpha(show ? 1 : 0);
        object->SetActive(show);
        return;
    }
    if (show)
        object->SetActive(true);
    motion::Fade(group, show ? 1 : 0, duration).Then([object, show] { object->SetActive(show); });
}

// --- buttons

void BaseTableContentsView::SetSortButton(bool state, float duration)
{
    FadeObject(GetSortButton(), state, duration);
}

void BaseTableContentsView::ShowGameRules(bool flag)
{
    if (!flag)
        return m_gameRulesButton->SetActive(false);
    const auto& match = RummyModelManager::Instance()->ActiveRummyMatch;
    if (!match)
        return;
    const int played = RummyStateController::Instance()->GetVariantNumberOfGamesPlayed(match->Variant);
    m_gameRulesButton->SetActive(match->Variant != Variant::Regular &&
                                 played <= GetMaxNumberOfGamesPerVariant(match->Variant));
}

int BaseTableContentsView::GetMaxNumberOfGamesPerVariant(Variant variant)
{
    return LocalDataController::Instance()->GetSettingAsInt(Format("GameRules_{0}", variant),
                                                            DEFAULT_MAX_NUMBER_OF_RULES_GAMES);
}

void BaseTableContentsView::Button_OnRulesClicked()
{
    PopupManager::Instance()->Show<GameRulesPopup>(PopupManager::AddMode::ShowAndRemove);
}

// --- the player's panel

void BaseTableContentsView::PlayerChatPass()
{
    userPlayerView->ChatPass();
}

void BaseTableContentsView::PlayerFakeChat(const std::string& chatter)
{
    userPlayerView->FakeChat(chatter);
}

void BaseTableContentsView::PlayerFakeAnimation(const std::string& chatter)
{
    userPlayerView->FakeAnimation(chatter);
}

void BaseTableContentsView::ResetAvatarsLocations()
{
    userPlayerView->Object()->SetLocalScale(1);
    userPlayerView->Object()->SetAnchoredPosition(m_playerDefaultPosition);
    opponentPlayerView->Object()->SetLocalScale(1);
    opponentPlayerView->Object()->SetAnchoredPosition(m_opponentDefaultPosition);
}

}
