#pragma once

#include "rummy/lobby/footer/LobbyFooterBaseButton.h"

namespace rummy {

// The topical event's button on the lobby's shelf. It counts the chests that wait to be collected.
class LobbyFooterTopicalsButton final : public LobbyFooterBaseButton {
    COMPONENT(LobbyFooterTopicalsButton)

public:
    int GetMinLevel() const override;
    bool IsFeatureActive() const override;

private:
    std::string SettingsPrefix() const override { return "topical"; }
    void ListenForActivation() override;
    void SetListeners() override;
    void OnClick() override;
    int64_t GetRemainingSeconds() const override;
    void InitializeNotifications() override;
    void SetProgressBar() override;
};

}
