/*
 * Opens and closes a tooltip through one pair of animator triggers. A click, the banner strip's
 * close event, a return from the background and the timeout all end in ShowTooltip, which keeps
 * the open flag in step.
 */
#include "cardGames/quests/QuestBoostTooltipsView.h"

#include "cardGames/table/TableBannerView.h"
#include "common/services/BackgroundController.h"
#include "engine/motion/Animator.h"

namespace cardGames {

REGISTER_COMPONENT(QuestBoostTooltipsView, m_momentumMiniIcons, m_animator)

REGISTER_RECORD(MomentumMiniIcons, silver, gold)

namespace {

constexpr double openTime = 5;

}

void QuestBoostTooltipsView::OnCreated()
{
    if (const auto strip = TableBannerView::Instance())
        strip->OnCloseClicked.Add(this, &QuestBoostTooltipsView::CloseIFOpened);
    if (const auto background = BackgroundController::Instance())
        background->OnBackFromBackground.Add(this, [this] { CloseIFOpened(); });
}

void QuestBoostTooltipsView::HandleTooltip()
{
    if (m_isOpened)
        return CloseIFOpened();
    // Raised before opening, because this view listens too and would close itself again.
    TableBannerView::Instance()->OnCloseClicked.Raise();
    m_showAndHide = ShowAndHideTooltipCoroutine();
}

Routine QuestBoostTooltipsView::ShowAndHideTooltipCoroutine()
{
    ShowTooltip(true);
    co_await RealSeconds(openTime);
    ShowTooltip(false);
}

void QuestBoostTooltipsView::CloseIFOpened()
{
    // Otherwise the old timeout could cut short a tooltip that is opened again soon.
    m_showAndHide.Stop();
    if (m_isOpened)
        ShowTooltip(false);
}

void QuestBoostTooltipsView::ShowTooltip(bool isShown)
{
    m_isOpened = isShown;
    // A pending opposite trigger could still fire after the new one.
    m_animator->ResetTrigger(isShown ? "Anim_Out" : "Anim_In");
    m_animator->SetTrigger(isShown ? "Anim_In" : "Anim_Out");
    if (const auto strip = TableBannerView::Instance())
        strip->HandleBannerClearButton(isShown);
}

void QuestBoostTooltipsView::SetMultiplier(int multiply)
{
    for (size_t index = 0; index < m_momentumMiniIcons.size(); ++index) {
        // Index 0 stands for factor 1, so a factor of 3 lights index 2. A factor without an icon
        // leaves them silver.
        const bool isPresent = int(index) + 1 == multiply;
        m_momentumMiniIcons[index].silver->SetActive(!isPresent);
        m_momentumMiniIcons[index].gold->SetActive(isPresent);
    }
}

}
