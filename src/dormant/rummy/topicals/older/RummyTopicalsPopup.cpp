/*
 * Drives a popup with two pages, one for the present chest and its progress, one for the wheel
 * that reveals the next chest. A claimed chest leads from ClaimLootbox through ShowPrize, the
 * collect click and ShowWheel back to ShowChest, while a claimed checkpoint ends at the collect
 * click. m_isBusy is set when a claim starts and blocks further claims, closing and the info popup
 * until that path is over. Each path must therefore clear it or hide the popup.
 */
#include "dormant/rummy/topicals/older/RummyTopicalsPopup.h"

#include "cardGames/rewards/PrizeFlight.h"
#include "common/base/Log.h"
#include "common/goods/GoodsListPanelsView.h"
#include "common/goods/IMSGoodsListUtils.h"
#include "common/popups/PopupManager.h"
#include "dormant/cardGames/topicals/TopicalInfoPopup.h"
#include "dormant/rummy/topicals/older/SpinTool.h"
#include "dormant/rummy/topicals/older/TopicalProgressBar.h"
#include "foundation/DateUtils.h"
#include "rummy/topicals/NewTopicalsController.h"
#include "rummy/topicals/TopicalChestRewardLine.h"
#include "rummy/topicals/TopicalEventList.h"
#include "rummy/topicals/TopicalTables.h"

namespace rummy {

REGISTER_COMPONENT(RummyTopicalsPopup, m_timerText, m_howToGetContent, m_tables, m_rewardLines, m_page1,
                   m_page2, m_chestImage, m_chestGoodsListNew, m_keyFill, m_keyProgressText, m_claimButton,
                   m_progressBar, m_spinTool, m_rewardOverlay, m_overlayGoodsList, OnInfoClick, ClaimLootbox,
                   OnCollectClickedFromRewardPopup)

void RummyTopicalsPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    const auto topicals = TopicalsController::Instance();
    const auto topical = topicals ? topicals->activeTopical : nullptr;
    if (!topical || topical->topicalProgressPoints.empty()) {
        LogWarning("The event's data can't be used");
        manager->ShowMessagePopup("Whoops, Something went wrong.\n Please try again.",
                                  PopupManager::AddMode::ShowAndRemove);
        return HideThis();
    }
    m_progressBar->Show(*topical, [this](int id) { ClaimCheckpoint(id); });
    if (!topical->lobbyDefilterData.empty())
        m_howToGetContent->Show(topical->lobbyDefilterData.front().topicalEvents);
    m_tables->Show();
    // The end of the event calls HideThis directly, because OnClose would do nothing while a claim
    // is under way.
    m_timer = DateUtils::CountDownTo(*this, topical->endDate, m_timerText, "", [this] {
        NewTopicalsController::TellOfTheEnd();
        HideThis();
    });
    ShowKinds();
    ShowChest();
}

void RummyTopicalsPopup::ShowKinds()
{
    const auto& kinds = TopicalsController::Instance()->activeTopical->possibleLootBoxes;
    // The number of lines is fixed by the layout, the number of kinds by the event. With five
    // lines and three kinds, the last two lines get no rewards and are hidden; kinds beyond the
    // lines aren't shown.
    for (size_t kind = 0; kind < m_rewardLines.size(); ++kind) {
        const auto rewards = kind < kinds.size() ? kinds[kind].possibleRewards : nullptr;
        m_rewardLines[kind]->Object()->SetActive(bool(rewards));
        if (rewards)
            m_rewardLines[kind]->Show(IMSGoodsListUtils::MinimizeGoods(*rewards));
    }
}

void RummyTopicalsPopup::OnClose()
{
    if (!m_isBusy)
        HideThis();
}

void RummyTopicalsPopup::OnInfoClick()
{
    if (!m_isBusy)
        PopupManager::Instance()->Show<TopicalInfoPopup>(PopupManager::AddMode::ShowAndKeep);
}

void RummyTopicalsPopup::ShowChest()
{
    const auto topical = TopicalsController::Instance()->activeTopical;
    const int64_t target = topical->currentStageThreshold;
    // Points beyond the target are cut to a full key: 150 of 120 gives 1, 30 of 120 gives 0.25. A
    // target of 0 counts as full, so the claim button appears at once.
    const float part = target > 0 ? std::min(1.F, float(topical->topicalPoints) / float(target)) : 1;
    m_page1->SetActive(true);
    m_page2->SetActive(false);
    m_chestImage->SetSprite(
        NewTopicalsController::ChestSprite(std::to_string(topical->activeLootBox.id), false));
    if (const auto& rewards = topical->activeLootBox.possibleRewards)
        m_chestGoodsListNew->Show(*rewards);
    m_keyFill->SetFill(part);
    m_keyProgressText->SetText(target > 0 ? Format("{0}/{1}", topical->topicalPoints, target)
                                          : std::string("FREE!"));
    m_claimButton->SetActive(part >= 1);
    // The path of a claimed chest ends here, after the wheel, so the popup can be used again.
    m_isBusy = false;
}

void RummyTopicalsPopup::ClaimLootbox()
{
    // The exchange sets the flag and returns its old value, so a second click before the answer
    // sends no second claim.
    if (std::exchange(m_isBusy, true))
        return;
    const auto claimed = [this](const std::optional<TopicalsController::Prize>& prize) {
        if (prize)
            ShowPrize(*prize, [this] { ShowWheel(); });
        else
            HideThis();
    };
    TopicalsController::Instance()->ClaimTopicalReward(WhileAlive(this, claimed));
}

void RummyTopicalsPopup::ClaimCheckpoint(int id)
{
    if (std::exchange(m_isBusy, true))
        return;
    const auto claimed = [this](const std::optional<TopicalsController::Prize>& prize) {
        // The bar is refreshed whether or not a prize came, and both branches below release
        // m_isBusy, as ShowChest isn't called on this path.
        m_progressBar->Update(*TopicalsController::Instance()->activeTopical);
        if (prize)
            ShowPrize(*prize, [this] { m_isBusy = false; });
        else
            m_isBusy = false;
    };
    TopicalsController::Instance()->ClaimProgressBarReward(id, WhileAlive(this, claimed));
}

void RummyTopicalsPopup::ShowPrize(const TopicalsController::Prize& prize, std::function<void()> next)
{
    // The prize is only borrowed from the claim's callback, so what the later collect click needs
    // is kept in members.
    m_won = prize.won;
    m_afterPrize = std::move(next);
    m_rewardOverlay->SetActive(true);
    m_overlayGoodsList->SetData(prize.goods);
}

void RummyTopicalsPopup::OnCollectClickedFromRewardPopup()
{
    // The exchange leaves m_won empty, so the popup keeps no hold on the balance after handing it
    // to the flight.
    PrizeFlight::standard.Fly(m_overlayGoodsList->Object(), std::exchange(m_won, {}));
    m_rewardOverlay->SetActive(false);
    // Either opens the wheel after a chest or clears m_isBusy after a checkpoint.
    m_afterPrize();
}

void RummyTopicalsPopup::ShowWheel()
{
    const auto topical = TopicalsController::Instance()->activeTopical;
    m_progressBar->Update(*topical);
    m_page1->SetActive(false);
    m_page2->SetActive(true);
    m_spinTool->Init(topical->activeLootBox.id, [this] {
        TopicalsController::Instance()->userSawCurrentChestInPopup = true;
        ShowChest();
    });
}

}
