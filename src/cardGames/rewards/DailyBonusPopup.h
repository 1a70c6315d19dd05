#pragma once

#include "common/popups/PopupBase.h"
#include "common/rewards/Bonus.h"

namespace cardGames {

// One day of the streak.
class DailyBonusDayPanel final : public Component {
    COMPONENT(DailyBonusDayPanel)

public:
    void HighlightPanel(bool highlight);
    void SelectPanel(bool selected); // marks the day as collected
    void SetCoins(const std::string& text) { m_coinCount->SetText(text); }

private:
    Ref<SceneObject> m_bgGlow;
    Ref<SceneObject> m_unselected;
    Ref<SceneObject> m_selected;
    Ref<ui::LabelBase> m_coinCount;
    Ref<SceneObject> m_shadowBg; // its first child is the tick
};

// Shows the streak of days and collects today's bonus: the day's coins and a prize from the bag. One
// follow-up offer comes after the coins have flown. Its clip calls the steps between the pages.
class DailyBonusPopup final : public PopupBase {
    COMPONENT(DailyBonusPopup)

public:
    static constexpr const char* slotVideoBanner = "V1";
    static inline Event<> InvitePressed; // opens the invitations

    void Show(PopupManager* manager) override;

    void OnHandle();
    void OnClose() override;
    void OnInvite();
    void OnShowVideo();

private:
    void LayOutStreak(int currentDay);
    void ChangeDay(int currentDay); // once the streak is in sight
    void FindVideoBonus();
    void BonusClaimed(std::shared_ptr<BonusAwarded> awarded);
    void GenerateWinnerReport(int winner);
    void CollectRewardDone();
    void ShowFollowUp();
    Ref<DailyBonusDayPanel> Today() const; // null if the streak has no such day

    // The clip calls these.
    void ShowGlowOnDay();
    void CollectReward();
    void SetFacebookConnectTextMessage();
    void PlayOpeningSound();
    void PlayAmountFadeInSound();
    void PlayBagExplodeSound();
    void PlayTotalAmountFadeInSound();

    Ref<motion::Animator> m_animator;
    std::vector<Ref<DailyBonusDayPanel>> m_dailyObjects;
    std::vector<SpritePointer> m_dailyPrizeSack;
    Ref<ui::Image> m_dailySack;
    Ref<SceneObject> m_streakPage;
    Ref<SceneObject> m_streakHint;
    Ref<SceneObject> m_bagAlone; // in place of a streak, which not every server has
    Ref<SceneObject> m_prizePage;
    Ref<ui::LabelBase> m_coinText;
    Ref<ui::LabelBase> m_bonusCoinText;
    Ref<ui::LabelBase> m_totalCoinText;
    Ref<ui::LabelBase> m_dayText;
    Ref<SceneObject> m_dailyText;
    Ref<ui::LabelBase> m_inviteFriendsBonusText;
    Ref<ui::LabelBase> m_showVideoAmountText;
    Ref<ui::LabelBase> m_facebookConnectDescriptionText;
    Ref<SceneObject> m_facebookConnectBtn;
    Ref<SceneObject> m_closeButton;
    Ref<SceneObject> m_clickToContinue;
    Ref<SceneObject> m_coinsEmitter;

    std::shared_ptr<DailyBonus> m_bonus;
    int m_dayCount = 0;
    int m_currentDay = 0; // from 1
    int64_t m_dayCoins = 0;
    GoodsPointer m_awarded;
    BalanceHold m_credited;   // until it flies
    int64_t m_videoCoins = 0; // 0 if no video is offered
    bool m_isOpened = false;
    bool m_isClickable = false;
    bool m_isCollecting = false;
    bool m_isWatchedDailyRV = false;
};

}
