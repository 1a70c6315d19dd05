#pragma once

#include "common/popups/PopupBase.h"

namespace cardGames {

struct Quest;
class QuestPrizeView;

// Congratulates the player on a completed quest, and pays its last prize.
class QuestRewardPopup final : public PopupBase {
    COMPONENT(QuestRewardPopup)

public:
    static constexpr bool hasLargeAssets = true;

    void Init(std::shared_ptr<Quest> quest);
    void Show(PopupManager* manager) override;
    void OnClaim();
    void OnClose() override;
    void PlayIntroSounds();

private:
    Routine ClaimBeforeEnd(); // which takes the popup away
    void SetClaiming(bool isClaiming);
    void OnQuestExpired(int questId);
    void CloseIfGone();

    std::shared_ptr<Quest> m_quest;
    Ref<QuestPrizeView> m_prize;
    Ref<SceneObject> m_claimButton;
    Ref<SceneObject> m_waitingIndicator;
    Ref<SceneObject> m_closeButton; // is offered after a failure
    bool m_isClaiming = false;
    Routine m_end;
};

}
