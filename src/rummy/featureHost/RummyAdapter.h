#pragma once

#include "common/popups/PopupManager.h"
#include "features/framework/host/GameAdapter.h"

namespace rummy {

// The game as the features see it.
class RummyAdapter final : public features::GameAdapter {
    COMPONENT(RummyAdapter)

public:
    static Ref<RummyAdapter> Instance() { return GameAdapter::Instance().As<RummyAdapter>(); }
    static PopupManager::AddMode AddModeFromTollgrovePopupAddMode(features::TollgrovePopupAddMode addMode);

    // --- popups
    Task<Ref<features::ITollgrovePopupRef>> ShowOverlay(TemplatePointer content,
                                                        features::TollgrovePopupAddMode addMode) override;
    void ShowLoading() override;
    void CloseLoading() override;
    void ShowMessagePopup(const std::string& message) override;

    // --- the player and the servers
    std::string GetLoginToken() override;
    std::string GetSigningKey() override;
    std::string GetCdnBasePath() override;
    features::TollgroveFeatureUserData GetUserData() override;
    int GetAppStoreID() override { return 1; }
    void Relogin() override;
    void ReportEvent(const std::string&, const Json&, std::optional<int>) override {}
    void OnCommsError(const std::string& error) override;
    void OnOutcomeUnknown() override;

    // --- sounds
    void PlayAudioClip(const engine::sound::ClipPointer& audioClip, bool loop) override;
    void StopAudioClip(const engine::sound::ClipPointer& audioClip) override;

protected:
    // Finds the view that is called like the class.
    Task<Ref<features::TollgroveContentContainerBase>>
    FindContentContainer(const engine::ClassInfo& type) override;

private:
    int m_loadings = 0; // features that load something
};

}
