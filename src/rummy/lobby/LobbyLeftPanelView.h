#pragma once

#include "common/rewards/Bonus.h"
#include "engine/scene/PerRun.h"

namespace rummy {

class FooterNotificationView;
class LobbyFooterBaseButton;

// The column on the lobby's left: the daily or hourly bonus, a rewarded video, the battle pass, the
// invitation and a marketing banner. It decides what is offered and counts down to the next bonus.
class LobbyLeftPanelView final : public Component {
    COMPONENT(LobbyLeftPanelView)

public:
    // The hourly video is offered once for each hourly bonus that the player has collected.
    static void SetHourlyBonusTaken(bool taken) { *s_hourlyBonusTaken = taken; }

    // A bonus that the server has not sent is not offered.
    void UpdateBonusView();
    void HideVideoButton();
    // Shows the button of the feature that has its place here, the battle pass, while it is open to the
    // player.
    void BattlePassButtonUpdate();
    Ref<SceneObject> BattlePassHolder() const { return m_battlePassHolder; }

    void OnClaimHourlyBonus();
    void OnDailyBonusClick();
    void OnHourlyVideoBonusClick();
    void OnVideoFreeCoinsClick();
    void OnInviteFriends();

protected:
    void OnFirstFrame() override;
    void OnLateFrame() override;

private:
    // A button with the coins that it brings.
    struct Offer {
        static const engine::MemberLists& Members();
        void Show(const std::optional<std::string>& prize) const; // Hides the button if there is none.

        Ref<SceneObject> button;
        Ref<ui::LabelBase> amount;
    };

    void ShowBonuses(const std::shared_ptr<HourlyBonus>& hourly, const std::shared_ptr<DailyBonus>& daily);
    void ShowVideos(const std::shared_ptr<HourlyBonus>& hourly);
    void BonusNotification(int claimable);
    void CountGifts(); // of friends
    void SetDynamicImsBanner();
    void OnHourlyBonusClaimed(std::shared_ptr<BonusAwarded> awarded);
    Routine StartBonusTimer(DateTime nextBonusTime);
    Routine StartDailyBonusTimer(std::shared_ptr<DailyBonus> daily);

    static inline engine::PerRun<bool> s_hourlyBonusTaken{true};

    Ref<SceneObject> m_dailyHourlyBonusHolder;
    Ref<SceneObject> m_dailyBonusButton;
    Offer m_hourlyBonus;
    Ref<SceneObject> m_hourlyBonusSchedule;
    Ref<ui::LabelBase> m_hourlyBonusTimer;
    Ref<FooterNotificationView> m_bonusNotifications;
    Ref<SceneObject> m_watchVideosHolder;
    Offer m_video;
    Offer m_hourlyVideo;
    Ref<SceneObject> m_battlePassHolder;
    Ref<ui::LabelBase> m_inviteAmount;
    Ref<SceneObject> m_inviteX2;
    Ref<SceneObject> m_dynamicBanner;

    Ref<LobbyFooterBaseButton> m_battlePassButton;
    Routine m_hourlyCountdown;
    Routine m_dailyCountdown;
};

}
