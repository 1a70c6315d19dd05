/*
 * Presents one challenge of a mission: its texts, its state as an animation, its progress and its
 * prize. SetupChallengeView sets the state without callbacks. The two Play methods then show a
 * change and report its end through a callback, which lets the caller chain them. ShowPrize is
 * static and works on the labels and holders passed to it, so other views use it for their own
 * prizes.
 */
#include "rummy/missions/ChallengeView.h"

#include "common/goods/GoodsListView.h"
#include "engine/motion/Animator.h"
#include "foundation/Wording.h"
#include "rummy/missions/ChallengeProgress.h"
#include "rummy/missions/ChallengeTexts.h"
#include "rummy/missions/RummyMissionController.h"

namespace rummy {

REGISTER_COMPONENT(ChallengeView, m_challengeAnimator, m_titleText, m_tablesText, m_progressBar, m_isStamp,
                   m_coinsText, m_goodsHolder, AnimationEnded)

namespace {

constexpr Vector2 goodSize{105, 90};

}

void ChallengeView::SetupChallengeView(const Challenge& challenge, MissionTypes mission)
{
    m_titleText->SetText(ChallengeTexts::GetTask(challenge));
    if (m_tablesText)
        m_tablesText->SetText(ChallengeTexts::GetCondition(challenge, mission));
    if (MissionController::IsChallengeFinished(challenge.status))
        m_challengeAnimator->Play("Completed");
    else if (challenge.status == ChallengeStatus::InProgress)
        m_challengeAnimator->Play("InProgress");
    else if (challenge.status == ChallengeStatus::Locked)
        m_challengeAnimator->Play("Locked");
    m_progressBar->Show(challenge.progress, challenge.TotalProgress());
    // The list is dereferenced unchecked, so a challenge shown here must have one, even if it is
    // empty.
    ShowPrize(*challenge.goodsList, m_coinsText, m_goodsHolder);
}

void ChallengeView::ShowPrize(const IMSGoodsList& goods, const Ref<ui::LabelBase>& coins,
                              const Ref<SceneObject>& holder, int mostColumns)
{
    coins->Object()->SetActive(goods.CoinsValue() > 0);
    coins->SetText(Format(coins->Pattern(), wording::ShortAmount(goods.CoinsValue())));
    // The holder is emptied first, so that a repeated call replaces the goods instead of adding to
    // them.
    for (const auto& old : holder->Children())
        old->Destroy();
    const int count = goods.CountOfGoods();
    holder->SetActive(count > 0);
    // Leaving here also keeps the division below from running with zero columns.
    if (count == 0)
        return;
    // Rounds the rows up: 12 goods with at most 10 columns give 10 columns and (12 + 9) / 10 = 2
    // rows, so the holder becomes 1050 wide and 180 high. A single row leaves the height as it is.
    const int columns = std::min(count, mostColumns), rows = (count + columns - 1) / columns;
    holder->SetWidth(goodSize.x * float(columns));
    if (rows > 1)
        holder->SetHeight(goodSize.y * float(rows));
    GoodsListView::Make(holder)->InitGoodsListView(goods, {.columns = columns,
                                                           .rows = rows,
                                                           .centre = rows > 1,
                                                           .tooltip = true,
                                                           .priority = GoodsListType::AdditionalCoins});
}

void ChallengeView::PlayAnimation(const std::string& trigger, Callback<> done)
{
    // One callback is kept at a time, so a second call before the clip has ended replaces the
    // first caller's callback.
    m_onAnimationEnd = std::move(done);
    m_challengeAnimator->SetTrigger(trigger);
}

void ChallengeView::PlayChallengeFillAnimation(int from, const Challenge& challenge, Callback<> done)
{
    // A stamp has nothing to fill, so its callback runs before this method returns.
    if (m_isStamp) {
        m_progressBar->Show(challenge.progress, challenge.TotalProgress());
        return done();
    }
    m_progressBar->Fill(from, challenge.progress, challenge.TotalProgress(), ChallengeProgress::eventSpeed,
                        std::move(done));
}

void ChallengeView::AnimationEnded()
{
    // The member is emptied before the call, so a callback that starts the next animation can
    // store its own without losing it.
    std::exchange(m_onAnimationEnd, {})();
}

}
