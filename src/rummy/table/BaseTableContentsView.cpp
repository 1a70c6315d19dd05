/*
 * Drives what surrounds the cards from the table's states: TableStateEnter and TableStateExit
 * switch timers, texts and buttons phase by phase, while RefreshViews builds the same picture in
 * one go from the state the table is in. OnCreated has to run before the first deal, since it
 * records the resting places that ResetAvatarsLocations puts the panels back to. A chance for the
 * opponent to pass is kept in one flag from one state to the next, and shown as a chat bubble once
 * the turn returns. Subclasses supply the sort button and fill in the hooks for sorting and for
 * the deadwood panel, which are empty here.
 */
#include "rummy/table/BaseTableContentsView.h"

#include "cardGames/table/TableBannerView.h"
#include "common/base/Log.h"
#include "common/popups/PopupManager.h"
#include "common/popups/ToastManager.h"
#include "common/services/LocalDataController.h"
#include "rummy/guide/GameRulesPopup.h"
#include "rummy/match/GameController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyPlayer.h"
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

REGISTER_COMPONENT(BaseTableContentsView, userPlayerView, opponentPlayerView, timers, m_headerView, m_stock,
                   m_pile, m_deckSizeIndicator, m_maxRoundsReachedText, m_gameRulesButton, m_fadeDuration,
                   OnRulesClick)

void BaseTableContentsView::OnCreated()
{
    m_deckSizeIndicator->SetActive(false);
    // A duration of 0 makes FadeObject hide the button at once. It fades in when the deal is over.
    SetSortButton(false, 0);
    // Both places must be read while the panels still stand where the scene put them, because
    // ResetAvatarsLocations takes them for home.
    m_playerDefaultPosition = userPlayerView->Object()->AnchoredPosition();
    m_opponentDefaultPosition = opponentPlayerView->Object()->AnchoredPosition();
    SetDeadwoodPanelInitialPosition();
    // A round that ends in a tie or at the wall was not the final one after all.
    timers->NextRoundAnnounced.Add(this, [this] { m_maxRoundsReachedText->SetActive(false); });
}

// --- following the table

void BaseTableContentsView::Subscribe()
{
    // True is only a request: ShowGameRules still decides by the match whether the button appears.
    ShowGameRules(true);
    m_headerView->ShowOrHideStarsStatus(true);
    m_headerView->UpdateButtonStarsMultiplier();
    // Covers a table that is already dealing when it is subscribed to. TableStateEnter makes the
    // same call on entering Deal.
    if (IsIn(Deal))
        timers->OnDealt();
}

void BaseTableContentsView::StopListeningToTableEvents()
{
    // The two panels have listeners of their own to the table's state, so each must be told to
    // stop as well.
    TableFollower::StopListeningToTableEvents();
    userPlayerView->StopListeningToTableStateChange();
    opponentPlayerView->StopListeningToTableStateChange();
}

// Moves the view on to the live table without a full RefreshViews: the text for the last round
// goes, the timer returns to normal and each panel refreshes itself. The stock and the pile are
// left alone here.
void BaseTableContentsView::RematchRefresh()
{
    FollowLiveTable();
    m_maxRoundsReachedText->SetActive(false);
    timers->ReturnTimerToNormal(false);
    userPlayerView->RematchRefresh();
    opponentPlayerView->RematchRefresh();
}

void BaseTableContentsView::TableStateEnter(RummyGameState state)
{
    // Straight after the deal the pointer is set without a swing, as no turn has passed from one
    // player to the other. Deal to PlayerPass gives false, OppoTurnDiscard to PlayerTurnDraw gives
    // true.
    const bool animate = m_table->PrevState() != Deal;
    const auto closeTooltip = [] {
        if (const auto strip = TableBannerView::Instance())
            strip->OnCloseTooltip();
    };
    switch (state) {
    case Initial:
        timers->ShowWidget(false);
        break;
    case Deal:
        m_deckSizeIndicator->SetActive(false);
        m_maxRoundsReachedText->SetActive(false);
        timers->ShowTextTimer(false);
        timers->ShowWidget(false);
        ResetAvatarsLocations();
        // Drops a pass that was never shown, so that it can't turn up in the new round.
        m_oppoHasPassOpportunity = false;
        timers->OnDealt();
        m_headerView->UpdateButtonStarsMultiplier();
        break;
    case PlayerPass:
    case PlayerTurnDraw:
        closeTooltip(); // it may lie over the piles or the button for the rules
        timers->TurnTimerPointerToClient(animate);
        ShowOpponentsPass();
        break;
    case OppoPass:
    case OppoTurnDraw:
        // OppoPass sets the flag and OppoTurnDraw clears it. OppoPass followed directly by
        // PlayerTurnDraw therefore shows a pass, but with OppoTurnDraw in between it doesn't.
        m_oppoHasPassOpportunity = state == OppoPass;
        timers->TurnTimerPointerToOpponent(animate);
        break;
    case OppoTurnDiscard:
        // An opponent who is about to discard has taken a card, so the decision on the open card
        // was no pass.
        m_oppoHasPassOpportunity = false;
        break;
    case EndRound:
    case EndGame:
        closeTooltip();
        FinalRoundEndGame();
        ToastManager::Instance()->HideToast();
        m_deckSizeIndicator->SetActive(false);
        timers->StopTimer();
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
        timers->ShowTextTimer(false);
        timers->StartTimer(false);
        // Sorting waits until the deal is over, and is skipped if the round isn't in play at that
        // moment.
        if (IsRoundInPlay())
            AutoSort();
    } else if (state == EndRound) {
        timers->ShowTextTimer(false);
        timers->ShowWidget(false);
        m_deckSizeIndicator->SetActive(false);
    }
}

// The turn comes straight back from the opponent's decision on the open card only if it was a pass.
void BaseTableContentsView::ShowOpponentsPass()
{
    // Reading and clearing the flag in one step shows a pass once at most, although both
    // PlayerPass and PlayerTurnDraw lead here.
    if (std::exchange(m_oppoHasPassOpportunity, false))
        opponentPlayerView->ChatPass();
}

// Announces the last round if the current round's number makes it the last of the match; without
// an active match nothing changes. The announcement is provisional: the handler for
// NextRoundAnnounced takes it back, as do the next deal and a rematch.
void BaseTableContentsView::FinalRoundEndGame()
{
    const auto match = RummyModelManager::Instance()->ActiveRummyMatch();
    if (match && match->KindOfRound(m_table->currRound) == RummySitAndGoMatch::RoundKind::Last)
        m_maxRoundsReachedText->SetActive(true);
}

// --- setting up and tearing down

void BaseTableContentsView::SetUpTable(bool refreshMAvatar)
{
    const auto live = RummyModelManager::Instance()->GetTable();
    auto client = live->GetPlayer(0);
    auto opponent = live->GetPlayer(1);
    for (const auto& player : {client, opponent})
        Log(Format("{0}  table pos = {1}  serverPos = {2}", player->name, player->tablePos,
                   player->ServerPos()));
    opponent->UpdateMelds(0, {});
    // Nothing has been drawn yet, so the count starts at the full deck, for which ShowCount leaves
    // the pile at its full height.
    m_stock->ShowCount(GameController::Instance()->rummyRules->InitialDeckSize());

    // The order of the table's players isn't their seating. The one at table position 0 belongs in
    // the user's panel, so if GetPlayer(0) sits at 1, the two change places before the panels get
    // them.
    if (client->tablePos != 0)
        std::swap(client, opponent);
    // TurnOffDynamicObjects may have switched the panels off.
    userPlayerView->Object()->SetActive(true);
    opponentPlayerView->Object()->SetActive(true);
    userPlayerView->SetPlayer(client, refreshMAvatar);
    opponentPlayerView->SetPlayer(opponent, refreshMAvatar);
}

// Sets every part from the table's present state, without replaying the states that led to it.
// Panels, timers, stock and pile are refreshed in any state; what follows the early return is
// meant only for a round in play.
void BaseTableContentsView::RefreshViews(bool refreshEverything)
{
    FollowLiveTable();
    // Taken from the state itself, so that an opponent who passes after the refresh still gets the
    // bubble.
    m_oppoHasPassOpportunity = IsIn(OppoPass);
    for (const auto& panel : {userPlayerView, opponentPlayerView}) {
        panel->Object()->SetActive(true);
        panel->Refresh();
    }
    timers->ReturnTimerToNormal(false);
    timers->ShowWidget(IsRoundInPlay());
    m_deckSizeIndicator->SetActive(IsRoundInPlay());
    m_stock->Refresh();
    m_pile->Refresh();

    if (!IsRoundInPlay()) {
        ShowHideDeadWoodPanel(false);
        if (IsIn(EndRound))
            RummyGTFactory::Instance()->GetAnimationView()->HandleEndRoundReconnect();
        return;
    }
    // Precondition: a round in play has an active match, which the rest of the method relies on.
    const RummySitAndGoMatch& match = *RummyModelManager::Instance()->ActiveRummyMatch();
    // On a full refresh, a table that has a sign for this variant goes without the rules button
    // and the stars status.
    if (refreshEverything &&
        TableGraphicsLoader::GetTableHasSign(match.subVariant, match.variant, match.IsStarsMatch())) {
        ShowGameRules(false);
        m_headerView->ShowOrHideStarsStatus(false);
    }
    RefreshDeadWoodPanel();
    ResetSortButton();
    if (IsIn(PlayerPass))
        TableGraphicsManager::Instance()->FadeOutTableIcon(0);
    else
        TableGraphicsManager::Instance()->FadeInTableIcon(0);
    timers->ShowTextTimer(false);
    // Player 0 is the client here. The pointer is set without animation, since no change of turn
    // was seen.
    if (m_table->currentPlayer == 0)
        timers->TurnTimerPointerToClient(false);
    else
        timers->TurnTimerPointerToOpponent(false);
    timers->StartTimer(true);
}

// Clears the timers, the count, the chat bubbles and the buttons at the top. The panels themselves
// go only on request, and SetUpTable or RefreshViews switches them on again.
void BaseTableContentsView::TurnOffDynamicObjects(bool includingMAvatars)
{
    timers->ShowWidget(false);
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
    timers->FadeWidget(false, m_fadeDuration);
    SetSortButton(false, m_fadeDuration);
    // Unlike the timers and the sort button, this one goes at once, without a fade.
    ShowGameRules(false);
    m_headerView->ShowOrHideStarsStatus(false);
}

// Brings back what HideUIElements faded, but not the rules button, which needs a call of
// ShowGameRules(true).
void BaseTableContentsView::ShowUIElements()
{
    ShowHideDeadWoodPanel(true);
    timers->FadeWidget(true, m_fadeDuration);
    SetSortButton(true, m_fadeDuration);
    m_headerView->UpdateButtonStarsMultiplier();
}

void BaseTableContentsView::FadeObject(const Ref<SceneObject>& object, bool show, float duration)
{
    const auto group = object->Get<ui::CanvasGroup>();
    // An earlier fade has to stop first. Otherwise a fade-out still running would pull against a
    // new fade-in and hide the object at its end.
    motion::StopAllOf(group.Get());
    if (duration <= 0) {
        group->SetAlpha(show ? 1 : 0);
        object->SetActive(show);
        return;
    }
    // An inactive object isn't drawn, so it must be on before its alpha starts to rise.
    if (show)
        object->SetActive(true);
    // The callback keeps its own copies, because the arguments of this call may be gone when the
    // fade ends.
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
    const auto match = RummyModelManager::Instance()->ActiveRummyMatch();
    // Without an active match the button stays as it was.
    if (!match)
        return;
    const int played = RummyStateController::Instance()->GetVariantNumberOfGamesPlayed(match->variant);
    // With the default limit of 4, a variant other than Regular still shows the button after 4
    // games and drops it after 5, unless the match pays for points.
    const bool isNew =
        match->variant != Variant::Regular && played <= GetMaxNumberOfGamesPerVariant(match->variant);
    m_gameRulesButton->SetActive(isNew || match->PaysForPoints());
}

int BaseTableContentsView::GetMaxNumberOfGamesPerVariant(Variant variant)
{
    // The setting's key is built from the variant, so each variant can have its own limit, with
    // the default passed as the fallback.
    return LocalDataController::Instance()->GetSettingAsInt(Format("GameRules_{0}", variant),
                                                            defaultMaxNumberOfRulesGames);
}

void BaseTableContentsView::OnRulesClick()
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
    // Both scale and position are put back, so whatever moved or enlarged a panel in the last
    // round needn't undo it.
    userPlayerView->Object()->SetLocalScale(1);
    userPlayerView->Object()->SetAnchoredPosition(m_playerDefaultPosition);
    opponentPlayerView->Object()->SetLocalScale(1);
    opponentPlayerView->Object()->SetAnchoredPosition(m_opponentDefaultPosition);
}

}
