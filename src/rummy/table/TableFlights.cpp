// The part of BaseTableAnimationView that flies cards and plays the start and the end of a round.
#include "rummy/table/BaseTableAnimationView.h"

#include "common/base/InvokingUtils.h"
#include "common/base/Log.h"
#include "common/comm/GameServerManager.h"
#include "engine/ui/Theme.h"
#include "rummy/match/GameController.h"
#include "rummy/match/PlayerMoves.h"
#include "rummy/match/Reconnection.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/services/RummySoundsController.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/ShuffleView.h"
#include "rummy/table/TableGraphicsManager.h"
#include "rummy/table/TableView.h"
#include "rummy/table/gin/MeldManager.h"
#include "rummy/table/gin/PassKnockButtonView.h"
#include "rummy/table/hand/BaseHandView.h"
#include "rummy/table/hand/HandArranger.h"
#include "rummy/table/hand/HandHints.h"
#include "rummy/table/hud/PlayerStartOppoStart.h"

namespace rummy {

using motion::Ease;

namespace {

constexpr float iconFadeOutTime = 0.35F;
constexpr float iconFadeInTime = 0.25F;

}

// --- the player's moves

void BaseTableAnimationView::TranslateCard(const Ref<SceneObject>& card, const Ref<SceneObject>& toHolder,
                                           const Landing& landing, Action onLanded)
{
    CardInTransit = card;
    motion::StopAllOf(card.Get());
    card->SetParent(toHolder);
    card->SetLastSibling();
    const auto view = card->Get<CardView>();
    if (view)
        view->SetInFlight(true);
    motion::Move(card, landing.position, TRANSLATION_TIME).Ease(Ease::InOutSine);
    motion::Rotate(card, landing.tilt, TRANSLATION_TIME).Ease(Ease::Linear);
    motion::Scale(card, landing.scale, TRANSLATION_TIME).Ease(Ease::Linear);

    // The landing has its own timer, so that a move is sent even if another tween takes the card over.
    const auto land = [this, card, view, onLanded = std::move(onLanded)] {
        if (!card)
            return;
        if (CardInTransit == card)
            CardInTransit = nullptr;
        if (view)
            view->SetInFlight(false);
        if (onLanded)
            onLanded();
    };
    motion::Sequence(this).Pause(TRANSLATION_TIME).Then(this, land).Play();
}

void BaseTableAnimationView::MoveCardToHand(const Ref<SceneObject>& card, Action onLanded)
{
    m_attach.Stop();
    GameController::Instance()->WaitForCommand();
    lastCardAddedToHand = card;
    handView->LockHand();

    // The fan makes room while the card is on its way.
    const int place =
        HandHints::PlaceForDrawnCard(handView->GetCardsInHand(false), card->Get<CardView>()->CardModel);
    card->SetParent(handView->HandTransform());
    card->SetSiblingIndex(place);
    handView->ArrangeHand(place, {}, false, false);

    const FanSlot slot = handView->GetTargetPositionAndRotationForIndex(handView->NumOfCardsInHand(), place);
    TranslateCard(card, handView->HandTransform(), {slot.position, slot.tilt, handView->CardScale()},
                  [this, view = card->Get<CardView>(), onLanded = std::move(onLanded)] {
                      if (onLanded)
                          onLanded();
                      view->EnableRaycasting(true);
                      handView->UnlockHand();
                      handView->DetectMelds();
                      handView->ArrangeHand();
                      OnMoveCardToHand.Raise();
                  });
}

void BaseTableAnimationView::ThrowCard(const Ref<CardView>& card, bool sendDiscardCommand, Action onLanded)
{
    if (!handView->IsEnabled())
        return;
    if (IsIn(RummyGameState::WaitingForAck) || !GameServerManager::Instance()->m_connected) {
        LogError("senpai sugoi!");
        return Reconnection::Instance()->ReconnectForRefresh(false);
    }
    GameController::Instance()->WaitForCommand();
    if (passKnockView)
        passKnockView->Hide(false);

    card->EnableRaycasting(false);
    card->ShowMeldIndication(false);
    lastCardDiscarded = card->Object();
    TranslateCard(card->Object(), pileView->PileHolder, {GetDiscardPileHeight(false), GetDiscardedRotation()},
                  [onLanded = std::move(onLanded)] {
                      if (onLanded)
                          onLanded();
                      RummySoundsController::Instance()->PlayPlayerPlacingCardOnTable();
                  });
    // The message names the melds of the fan, which the card has to have left by then.
    if (sendDiscardCommand)
        PlayerMoves::Instance()->SendDiscardCard(card->CardModel, HandArranger::Instance()->ReportMelds());
    HideOldMonopolyItems(card);
    handView->DetectMelds();
    handView->ArrangeHand();
}

void BaseTableAnimationView::ThrowCard(Card card, bool sendDiscardCommand, Action onLanded)
{
    StopActiveDragging(true);
    ThrowCard(handView->GetCardViewFromCard(card), sendDiscardCommand, std::move(onLanded));
}

void BaseTableAnimationView::ThrowCardFromAnywhere(const Ref<SceneObject>& card, bool autoDiscard,
                                                   Action onThrowDone)
{
    ThrowCard(card->Get<CardView>(), !autoDiscard, std::move(onThrowDone));
}

void BaseTableAnimationView::StopAllTweens()
{
    motion::StopAllOf(this);
    motion::StopAllOf(handView.Get());
    CardInTransit = nullptr;
    for (const auto& pulsed : {m_tableGraphics, m_tableContents})
        pulsed->SetLocalScale(1);
}

// --- the opponent's moves

void BaseTableAnimationView::OpponentDrawCard(const QueueLock& lock)
{
    ShuffleView->OpponentDrawCard(lock);
    RummySoundsController::Instance()->PlayDrawingCardFromDeck();
}

void BaseTableAnimationView::OpponentPicksUpCard(const QueueLock& lock)
{
    ShuffleView->OpponentPickupCard(table->DiscardPile.empty() ? Card() : table->DiscardPile.back(), lock);
    RummySoundsController::Instance()->PlayPickUpCardFromPile();
    if (const auto top = GetTopCardFromPile())
        top->Destroy();
    else
        LogWarning("tried to pick up card from empty pile, could happen in slow reconnect");
}

void BaseTableAnimationView::OpponentThrowCard(Card card, const QueueLock& lock)
{
    ShuffleView->OpponentDiscard(card, lock);
}

Ref<CardView> BaseTableAnimationView::ShowDiscardedCard(Card card)
{
    const auto view = LayOnPile(card, {.animateMark = true});
    HideOldMonopolyItems(view);
    return view;
}

void BaseTableAnimationView::HideOldMonopolyItems(const Ref<CardView>& topCard)
{
    for (const auto& card : CardsUnder(*pileView->PileHolder))
        if (card != topCard)
            card->HideMonopolyIndication();
}

void BaseTableAnimationView::PutRealCardInDiscardPile(const Ref<CardView>& card, bool handlePassOwnership)
{
    ShowDiscardedCard(card->CardModel)->Object()->SetRotation(card->Object()->Rotation());
    if (handlePassOwnership)
        GameController::Instance()->HandlePassOwnershipAndStartGame();
}

void BaseTableAnimationView::StopShuffleViewAnimations()
{
    m_roundOpeningSteps = 0;
    m_roundBanner->Cancel();
    ShuffleView->StopAnimation();
}

// --- the start of a round

void BaseTableAnimationView::InitShuffleView(const Ref<CardView>& dealDeckCard)
{
    m_firstCardOpened = dealDeckCard;
    dealDeckCard->SetCard(table->DiscardPile.at(0), {.changeName = false, .showFace = false});
}

void BaseTableAnimationView::ShowRoundAnimation()
{
    const RummySitAndGoMatch& match = *RummyModelManager::Instance()->ActiveRummyMatch;
    const bool isSingle = match.NumOfRounds == 1;
    const bool isFinal =
        !isSingle && table->m_curr_round == match.NumOfRounds && match.WinType != WinType::Points;
    m_roundBanner->roundsText->SetText(isSingle  ? "Single Round"
                                       : isFinal ? "Final Round"
                                                 : Format("Round {0}", table->m_curr_round));
    m_roundBanner->playerOppBG->SetColour(ui::Theme::GetColour(isFinal ? "rowan" : "tarn"));
    m_roundBanner->finalRoundGlitters->SetActive(isFinal);

    m_roundOpeningSteps = 2;
    m_roundBanner->InitPlayerStartOppoStartAnim(*table,
                                                WhileAlive(this, [this] { OnRoundOpeningStepDone(); }));
}

void BaseTableAnimationView::OnDealFinished()
{
    OnRoundOpeningStepDone();
}

void BaseTableAnimationView::OnRoundOpeningStepDone()
{
    if (m_roundOpeningSteps > 0 && --m_roundOpeningSteps == 0 && IsIn(RummyGameState::Deal))
        RoundAnimationEnd();
}

void BaseTableAnimationView::RoundAnimationEnd()
{
    ShowDeck(true);
    handView->UnlockHand();
    handView->AllowMeldDetection(true);
    PlayStartGameTurnAnimation(m_firstCardOpened, [this] {
        m_firstCardOpened->Object()->SetActive(false);
        PutRealCardInDiscardPile(m_firstCardOpened, true);
    });
}

void BaseTableAnimationView::PlayStartGameTurnAnimation(const Ref<CardView>&, Action action)
{
    action();
}

// --- the end of a round

void BaseTableAnimationView::AnimPlayerKnockGin()
{
    const EndGameData& data = MeldManager->CurrGameEndGameData;
    const int last = handView->BaseHandSize;
    const FanSlot slot = handView->GetTargetPositionAndRotationForIndex(last + 1, last);
    PlayKnock(data.IsGin ? "ClientGin" : "ClientKnock", data.KnockGinCard,
              handView->HandTransform()->ToWorld(slot.position));
}

void BaseTableAnimationView::OpponentKnocksAnimation()
{
    const EndGameData& data = MeldManager->CurrGameEndGameData;
    ShuffleView->OpponentKnock(data.IsGin, data.KnockGinCard);
}

void BaseTableAnimationView::AnimOppoKnockGin(bool knock, Card card)
{
    PlayKnock(knock ? "OppoKnock" : "OppoGin", card, opponentHolder->Position());
}

void BaseTableAnimationView::PlayKnock(const std::string& trigger, Card card, Vector3 from)
{
    IsInKnockAnimation = true;
    knockerCardModel = card;
    knockerCard->Object()->SetPosition(from);
    tableAnims->ResetTrigger("TableToNormal");
    tableAnims->Play(trigger, 0);
}

void BaseTableAnimationView::ShowCardFace()
{
    knockerCard->SetCard(knockerCardModel, {.changeName = false, .showMark = false});
}

void BaseTableAnimationView::ShowCardBack()
{
    knockerCard->ShowBack();
}

void BaseTableAnimationView::PlaySlapSound()
{
    RummySoundsController::Instance()->CardThrown();
}

void BaseTableAnimationView::AnimateTableToEndRoundPerspective()
{
    tableAnims->SetTrigger("TableToMeld");
    HideDeckAndPile();
    const auto finish = [this] {
        IsInKnockAnimation = false;
        m_knock.Release();
    };
    InvokingUtils::InvokeNextFrame(finish, this);
    m_knock.Release();
}

// The lay-offs may also arrive after the animation.
void BaseTableAnimationView::HoldUntilKnockIsShown(const QueueLock& lock)
{
    if (IsInKnockAnimation)
        m_knock = lock;
}

void BaseTableAnimationView::OnAnimTableToEndRoundDone()
{
    TableGraphicsManager::Instance()->FadeOutTableIcon(iconFadeOutTime);
    TableView::Instance()->AnimationEventDone("TableAnim");
}

void BaseTableAnimationView::HideDeckAndPile()
{
    handView->SetEnabled(false);
    ShuffleView->TurnOffAllAnimations();
    pileView->ClearDiscardPile();
    ShowDeck(false);
}

void BaseTableAnimationView::AnimTableToNormal()
{
    Log("normal table reset - anim");
    tableAnims->SetTrigger("TableToNormalAnim");
    TableGraphicsManager::Instance()->FadeInTableIcon(iconFadeInTime);
}

void BaseTableAnimationView::SnapTableToNormal()
{
    Log("normal table reset - snap");
    ResetTableAnimator();
    if (!IsIn(RummyGameState::PlayerPass))
        TableGraphicsManager::Instance()->FadeInTableIcon(0);
}

void BaseTableAnimationView::ResetTableAnimator()
{
    tableAnims->ResetTrigger("TableToMeld");
    tableAnims->ResetTrigger("TableToNormalAnim");
    tableAnims->SetTrigger("TableToNormal");
}

void BaseTableAnimationView::StartShuffleAnimation()
{
    m_roundBanner->StartShuffleAnimation();
}

// --- effects for clips

void BaseTableAnimationView::TableScaleDown()
{
    constexpr float smallest = 0.8F;
    constexpr double leg = 0.5;
    for (const auto& pulsed : {m_tableGraphics, m_tableContents}) {
        motion::Sequence(this)
            .Append(motion::Scale(pulsed, smallest, leg).Ease(Ease::OutCirc))
            .Append(motion::Scale(pulsed, 1, leg).Ease(Ease::InExpo))
            .Play();
    }
}

void BaseTableAnimationView::ClientKnockCardAnimation(const Ref<SceneObject>& card)
{
    constexpr double leg = 5;
    card->SetParent(pileView->PileHolder);
    motion::Sequence flight(this);
    for (const auto& [goal, ease] :
         {std::pair{Landing{{-440, 280}, 15, 2.5F}, Ease::OutCirc}, std::pair{Landing{}, Ease::InExpo}}) {
        flight.Append(motion::Move(card, goal.position, leg).Ease(ease))
            .Join(motion::Rotate(card, goal.tilt, leg).Ease(ease))
            .Join(motion::Scale(card, goal.scale, leg).Ease(ease));
    }
    flight.Play();
}

}
