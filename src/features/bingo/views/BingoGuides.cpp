/*
 * Runs the guide at the start of a season, the hand that follows it, and the explanations of
 * boosters and special tiles. The guide appears when the lounge has loaded, and its button ends it
 * through EndFtue; the hand waits for OnMainFtueClose. Explanations are tried after loading, after
 * a draw and on a new tier, but give way to the guide and to a waiting prize. Closing one reports
 * its name to SetLocalFTUEState.
 */
#include "features/bingo/views/BingoGuides.h"

#include "features/bingo/views/BingoLounge.h"

namespace features::bingo {

REGISTER_RECORD(BingoBoosterFTUEView::NamedContainer, name, title, text, image)
REGISTER_COMPONENT(BingoFtueView, m_container, m_gift, m_awardedAmount, m_collectButton, OnCollect)
REGISTER_COMPONENT(BingoFtueHand, m_container)
REGISTER_COMPONENT(BingoBoosterFTUEView, m_ftueContainers, m_container, m_title, m_text, m_image, CloseFtue)

namespace {

constexpr double afterCollectClickBeforeCloseDuration = 0.5; // seconds

}

// --- the guide

void BingoFtueView::OnSetModel()
{
    m_bingo->OnLoungeLoadingFinish.Add(this, &BingoFtueView::TryCreateFtue);
}

void BingoFtueView::TryCreateFtue()
{
    m_container->SetActive(m_bingo->HasNewPlanFtue());
    const int balls = m_bingo->Progress().ftueAwardedBingoItems;
    m_gift->SetActive(balls > 0);
    m_awardedAmount->SetText(Format(m_awardedAmount->Pattern(), balls));
}

void BingoFtueView::OnCollect()
{
    // Disabled before the delay starts, so that a second press during the half second can't call
    // EndFtue again.
    m_collectButton->SetInteractable(false);
    OnCollectClickRoutine();
}

Task<> BingoFtueView::OnCollectClickRoutine()
{
    co_await engine::Seconds(afterCollectClickBeforeCloseDuration);
    m_bingo->EndFtue();
    m_container->SetActive(false);
}

void BingoFtueHand::OnSetModel()
{
    m_bingo->OnMainFtueClose.Add(this, [this] { m_container->SetActive(true); });
}

// --- boosters and special tiles

void BingoBoosterFTUEView::OnSetModel()
{
    m_bingo->OnLoungeLoadingFinish.Add(this, &BingoBoosterFTUEView::TryShowFtue);
    m_bingo->OnDrawBallFinished.Add(this, &BingoBoosterFTUEView::TryShowFtue);
    m_bingo->OnNewTierReached.Add(this, &BingoBoosterFTUEView::TryShowFtue);
}

Task<> BingoBoosterFTUEView::TryShowFtue()
{
    const bool isPrizeWaiting = m_bingo->IsWaitingToCollect() || m_bingo->Progress().planState == completed;
    if (m_container->IsActive() || m_bingo->HasNewPlanFtue() || isPrizeWaiting)
        co_return;
    const std::string name = m_bingo->GetBoosterFtue();
    // A name without an entry here ends the attempt before the lock is taken.
    const auto guide = std::ranges::find(m_ftueContainers, name, &NamedContainer::name);
    if (guide == m_ftueContainers.end())
        co_return;
    // Lives in the coroutine, so input stays locked during the wait below and is freed when the
    // task ends, just after the explanation has appeared.
    const auto lock = m_bingo->LockInteraction();
    const auto lounge = Object()->GetAbove<BingoLounge>();
    // A screen without a delivery view counts as landed, otherwise the wait would never end.
    const auto hasLanded = [delivery = lounge->delivery] {
        return !delivery || !delivery->IsDeliveringGoods();
    };
    co_await engine::Until(hasLanded);
    m_shown = name;
    m_title->SetText(guide->title);
    m_text->SetText(guide->text);
    m_image->SetSprite(guide->image);
    if (name == "duplicate")
        m_pulledItem = FeatureUtils::PullUIForFtue(lounge->duplicationBar->Object());
    if (const auto button = lounge->boosterButtons->Button(name)) {
        m_pulledItem = FeatureUtils::PullUIForFtue(button->Object());
        // Pressing the explained button closes its explanation too. The listener can outlast an
        // explanation that was closed another way, and the comparison keeps it from closing a
        // different one later.
        const auto close = [this, name] {
            if (m_shown == name)
                CloseFtue();
        };
        FeatureUtils::AddSingleUseListener(button->Need<ui::Button>(""), WhileAlive(this, close));
    }
    m_container->SetActive(true);
}

void BingoBoosterFTUEView::CloseFtue()
{
    // Empties m_shown in the same step that hands over the name, so a leftover button listener no
    // longer matches.
    m_bingo->SetLocalFTUEState(std::exchange(m_shown, {}), true);
    m_pulledItem.reset();
    m_container->SetActive(false);
}

}
