#pragma once

#include "rummy/lobby/footer/LobbyFooterBaseButton.h"

namespace rummy {

// The shelf at the bottom of the lobby. It shows the features that are open to the player and run, and the
// locked one that the player will reach next.
class LobbyFooterController final : public Component, public SingleInstance<LobbyFooterController> {
    COMPONENT(LobbyFooterController)

public:
    // Builds the row anew. It stays empty until a player has signed in.
    void Initialize();
    // Returns the button's world position, or zero when the feature has no button.
    Vector3 GetButtonPosition(const MetaType& metaType) const;
    Ref<SceneObject> ButtonOf(const MetaType& feature) const; // or null

protected:
    void OnCreated() override;
    void OnFirstFrame() override { Initialize(); }

private:
    void Update(MetaType feature);
    void UpdateTurns(MetaType feature); // and the one that takes turns with it
    void InstantiateButton(const Ref<Feature>& feature, LobbyFooterButtonState state);
    void HandleButtonPlanEnded(MetaType feature);
    void RemoveButton(const MetaType& feature);
    void RepositionButtons();
    void FitRow();

    Ref<SceneObject> m_buttonsContainer;
    Ref<SceneObject> m_ornaments; // They fill the shelf while it has no button.
    float m_buttonWidth = 0;

    std::map<MetaType, Ref<LobbyFooterBaseButton>> m_activeButtons;
};

}
