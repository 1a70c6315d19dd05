#pragma once

#include "common/popups/PopupBase.h"
#include "dormant/rummy/topicals/older/TopicalsController.h"

namespace common {
class GoodsListPanelsView;
}

namespace rummy {

class SpinTool;
class TopicalChestRewardLine;
class TopicalEventList;
class TopicalProgressBar;
class TopicalTables;

// The popup of the topical event in its older form. Its first page has the chest that the points open, what
// brings them, and the bar of hearts with its prizes. When a chest has been opened, the wheel of the second
// page shows the next one, beside what each kind can hold.
class RummyTopicalsPopup final : public PopupBase {
    COMPONENT(RummyTopicalsPopup)

public:
    void Show(PopupManager* manager) override;
    void OnClose() override;
    void OnBack() override { OnClose(); }

    void OnInfoClick();
    void ClaimLootbox();
    void OnCollectClickedFromRewardPopup();

private:
    void ShowKinds();
    void ShowChest();
    void ShowWheel();
    void ClaimCheckpoint(int id);
    void ShowPrize(const TopicalsController::Prize& prize, std::function<void()> next);

    bool m_isBusy = false; // from a claim to the end of what it shows
    BalanceHold m_won;
    std::function<void()> m_afterPrize;
    Routine m_timer;

    Ref<ui::LabelBase> m_timerText;
    Ref<TopicalEventList> m_howToGetContent;
    Ref<TopicalTables> m_tables;
    std::vector<Ref<TopicalChestRewardLine>> m_rewardLines; // of the kinds of chests
    Ref<SceneObject> m_page1;
    Ref<SceneObject> m_page2;
    Ref<ui::Image> m_chestImage;
    Ref<TopicalChestRewardLine> m_chestGoodsListNew;
    Ref<ui::Image> m_keyFill;
    Ref<ui::LabelBase> m_keyProgressText;
    Ref<SceneObject> m_claimButton;
    Ref<TopicalProgressBar> m_progressBar;
    Ref<SpinTool> m_spinTool;
    Ref<SceneObject> m_rewardOverlay;
    Ref<GoodsListPanelsView> m_overlayGoodsList;
};

}
