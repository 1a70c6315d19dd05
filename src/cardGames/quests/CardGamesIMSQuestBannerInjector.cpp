/*
 * Keeps a banner in step with the quest that its zone's first child stands for. BannerInject notes
 * where the progress bar starts and subscribes to new quest data; UpdateView then looks the quest
 * up again each time and either hides the banner or fills it. The quest found there is also the
 * one that a click opens.
 */
#include "cardGames/quests/CardGamesIMSQuestBannerInjector.h"

#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "cardGames/quests/QuestsController.h"
#include "common/base/FindDeepChild.h"
#include "common/marketing/IMSController.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

void CardGamesIMSQuestBannerInjector::BannerInject()
{
    // Read before the first UpdateView, because Fill moves the bar and measures each move from
    // this position.
    if (const auto bar = FindDeepChild(m_loadedAsset, "Fill_Progress_Bar"))
        m_initialProgressPos = bar->LocalPosition().x;
    UpdateView();
    const auto controller = QuestsController::Instance();
    controller->OnQuestsDataReceived.Add(this, &CardGamesIMSQuestBannerInjector::UpdateView);
}

void CardGamesIMSQuestBannerInjector::UpdateView()
{
    const auto controller = QuestsController::Instance();
    m_quest = controller ? controller->QuestOf(FirstChild()) : nullptr;
    // A quest whose time is up counts as none, even if the controller still returns it.
    if (!m_quest || DateUtils::TotalSeconds(m_quest->endDate) <= 0)
        return m_bannerView->Object()->SetActive(false);
    Fill();
    if (!m_bannerView->Object()->IsActive())
        m_bannerView->Object()->SetActive(true);
}

void CardGamesIMSQuestBannerInjector::Fill()
{
    const int percent = std::max(0, m_quest->currentStageData->StageProgressPercent());
    if (const auto bar = FindDeepChild(m_loadedAsset, "Fill_Progress_Bar")) {
        const Vector3 place = bar->LocalPosition();
        // The bar is moved, not scaled. At 100 percent it stands at its initial position; at 25
        // percent a bar 200 wide stands 150 to the left of it.
        bar->SetLocalPosition({m_initialProgressPos - (1 - float(percent) / 100) * bar->Width(), place.y, 0});
    }
    SetDeepText(m_loadedAsset, {"ProgressText"}, wording::Percent(percent));
    SetDeepText(m_loadedAsset, {"Momentum_Text"},
                wording::Times(m_quest->currentMomentumData->PresentFactor()));
    SetDeepText(m_loadedAsset, {"StageProgress_Text"},
                Format("Stage {0}", m_quest->currentStageData->currentStageNum));
    // Stopped first, so that no countdown for an earlier quest goes on if the view has no timer
    // text.
    m_countdown.Stop();
    if (const auto text = FindDeep<ui::LabelBase>(m_loadedAsset, "Timer_Text"))
        m_countdown =
            DateUtils::CountDownTo(*m_bannerView, m_quest->endDate, text, "",
                                   WhileAlive(this, [this] { m_bannerView->Object()->SetActive(false); }));
}

void CardGamesIMSQuestBannerInjector::OnClick(int)
{
    if (const auto zone = FirstChild())
        QuestsController::Instance()->ShowQuestPopupFromBanner(m_quest, zone);
}

IMSBannerInjector::ZonePointer CardGamesIMSQuestBannerInjector::FirstChild() const
{
    // A zone without children gives null, and OnClick then does nothing.
    return m_iZone->childIds.empty() ? nullptr
                                     : IMSController::Instance()->FindIZoneById(m_iZone->childIds.front());
}

}
