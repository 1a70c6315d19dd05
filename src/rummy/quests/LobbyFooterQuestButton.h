/*
 * Declares the footer button for quests as a variant of the common footer button: it overrides the
 * hooks for activation, clicks, time left, notifications, progress and image, and gives "quest" as
 * the prefix of its settings.
 */
#pragma once

#include "rummy/lobby/footer/LobbyFooterBaseButton.h"

namespace rummy {

// The button of the quests in the lobby's footer.
class LobbyFooterQuestButton final : public LobbyFooterBaseButton {
    COMPONENT(LobbyFooterQuestButton)

public:
    int GetMinLevel() const override;
    bool IsFeatureActive() const override;

private:
    std::string SettingsPrefix() const override { return "quest"; }
    void ListenForActivation() override;
    void SetListeners() override;
    void OnClick() override;
    int64_t GetRemainingSeconds() const override;
    void InitializeNotifications() override;
    void SetProgressBar() override;
    void SetButtonImage() override;
    void QuestDataArrived();
};

}
