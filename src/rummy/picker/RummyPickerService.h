#pragma once

#include "cardGames/lobby/FeatureService.h"
#include "rummy/lobby/footer/LobbyFooterBaseButton.h"
#include "rummy/picker/RummyPickerController.h"

namespace rummy {

// Gives the picker its places in the lobby and among the offers, and creates its controller.
class RummyPickerService final : public FeatureService, public SingleInstance<RummyPickerService> {
    COMPONENT(RummyPickerService)

public:
    int MinLevel() const override;

protected:
    void OnCreated() override;
    void Open() override;
    void Reset() override;

private:
    void AddOpeners();

    std::unique_ptr<RummyPickerController> m_controller;
};

class LobbyFooterPickerButton final : public LobbyFooterBaseButton {
    COMPONENT(LobbyFooterPickerButton)

public:
    int GetMinLevel() const override { return RummyPickerService::Instance()->MinLevel(); }
    bool IsFeatureActive() const override;

private:
    std::string SettingsPrefix() const override { return "picker"; }
    void ListenForActivation() override;
    void SetListeners() override;
    void OnClick() override;
    int64_t GetRemainingSeconds() const override;
    void InitializeNotifications() override;
    void SetProgressBar() override {}
};

}
