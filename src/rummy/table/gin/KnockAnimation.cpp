#include "rummy/table/gin/KnockAnimation.h"

#include "rummy/match/MatchServices.h"
#include "rummy/table/BaseTableAnimationView.h"
#include "rummy/table/OppoHandCardsInfo.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/TableGraphicsManager.h"
#include "rummy/table/TableView.h"
#include "rummy/table/gin/MeldManager.h"
#include "rummy/table/hand/BaseHandView.h"

namespace rummy {

namespace {

constexpr float iconFadeOutTime = 0.35F;
constexpr float iconFadeInTime = 0.25F;

}

REGISTER_COMPONENT(KnockAnimation, OnAnimTableToEndRoundDone, StartShuffleAnimation)

void KnockAnimation::AnimPlayerKnockGin()
{
    const BaseHandView& hand = *Table()->handView;
    const int last = hand.baseHandSize;
    const FanSlot slot = hand.GetTargetPositionAndRotationForIndex(last + 1, last);
    PlayKnock("Client", hand.HandTransform()->ToWorld(slot.position));
}

void KnockAnimation::OpponentKnocksAnimation()
{
    const auto hand = OppoHandCardsInfo::Instance();
    hand->UpdateOppoCurrentCards(hand->Count() - 1);
    PlayKnock("Oppo", Table()->opponentHolder->Position());
}

void KnockAnimation::PlayKnock(const std::string& knocker, Vector3 from)
{
    const EndGameData& data = Get<MeldManager>()->currGameEndGameData;
    isInKnockAnimation = true;
    PlayLastCard(knocker + (data.isGin ? "Gin" : "Knock"), data.knockGinCard, from);
}

void KnockAnimation::AnimateTableToEndRoundPerspective()
{
    ClearTheMiddle();
    Table()->HideDeckAndPile();
    EndKnock();
}

// Both end together, because lay-offs may still arrive in this frame.
Routine KnockAnimation::EndKnock()
{
    co_await NextFrame();
    isInKnockAnimation = false;
    m_knock.Release();
}

// The lay-offs may also arrive after the animation.
void KnockAnimation::HoldUntilKnockIsShown(const QueueLock& lock)
{
    if (isInKnockAnimation)
        m_knock = lock;
}

void KnockAnimation::OnAnimTableToEndRoundDone()
{
    TableGraphicsManager::Instance()->FadeOutTableIcon(iconFadeOutTime);
    TableView::Instance()->AnimationEventDone("TableAnim");
}

void KnockAnimation::AnimTableToNormal()
{
    Get<motion::Animator>()->SetTrigger("TableToNormalAnim");
    TableGraphicsManager::Instance()->FadeInTableIcon(iconFadeInTime);
}

void KnockAnimation::StartShuffleAnimation()
{
    TableView::Instance()->RealDealFlow();
}

void KnockAnimation::ResetTableAnimator()
{
    RoundEndView::ResetTableAnimator();
    isInKnockAnimation = false;
}

void KnockAnimation::ClientKnockCardAnimation(const Ref<SceneObject>& card)
{
    constexpr double leg = 5;
    card->SetParent(Table()->pileView->pileHolder);
    motion::Sequence flight(this);
    const auto fly = [&](Vector3 position, float tilt, float scale, motion::Ease ease) {
        flight.Append(motion::Move(card, position, leg).Ease(ease))
            .Join(motion::Rotate(card, tilt, leg).Ease(ease))
            .Join(motion::Scale(card, scale, leg).Ease(ease));
    };
    fly({-440, 280}, 15, 2.5F, motion::Ease::OutCirc);
    fly({}, 0, 1, motion::Ease::InExpo);
    flight.Play();
}

}
