/*
 * Waits until the banners have reported and then hides lower-priority ones, by a rule that depends
 * on which large banner is active.
 */
#include "dormant/cardGames/lobby/LobbyRightPanelPriority.h"

namespace cardGames {

REGISTER_COMPONENT(LobbyRightPanelPriority, m_singleLRs, m_lr2, m_lr3, m_lr4, m_lr5, m_lr6, m_lr7,
                   OnBannersActivated)

namespace {

constexpr int bannerCount = 6;
constexpr int singlesBesideLarge = 2;

bool IsActive(const Ref<SceneObject>& banner)
{
    return banner->IsActive();
}

}

void LobbyRightPanelPriority::OnBannersActivated()
{
    // The counter is not reset, so a call after the sixth applies the rules again at once.
    if (++m_counterAllBanners < bannerCount)
        return;
    if (m_lr7->IsActive())
        MakeSpaceForLargest();
    else if (m_lr6->IsActive())
        MakeSpaceForLarge();
}

void LobbyRightPanelPriority::MakeSpaceForLargest()
{
    m_lr6->SetActive(false);
    const std::array byPriority{m_lr3, m_lr4, m_lr2};
    const auto kept = std::ranges::find_if(byPriority, IsActive);
    // m_lr5 is missing from the priorities, so it stays as it is when none of the other three is
    // active, and is hidden when one of them is.
    if (kept == byPriority.end())
        return;
    for (const auto& banner : {m_lr2, m_lr3, m_lr4, m_lr5})
        banner->SetActive(banner == *kept);
}

void LobbyRightPanelPriority::MakeSpaceForLarge()
{
    // The count is taken anew before each step. Four active singles lose m_lr5 and then m_lr2, but
    // if hiding m_lr5 already leaves two, m_lr2 stays.
    for (const auto& banner : {m_lr5, m_lr2})
        if (std::ranges::count_if(m_singleLRs, IsActive) > singlesBesideLarge)
            banner->SetActive(false);
}

}
