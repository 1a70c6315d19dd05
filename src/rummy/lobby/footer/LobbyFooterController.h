#pragma once

#include "rummy/lobby/footer/LobbyFooterBaseButton.h"

namespace rummy {

// The shelf at the bottom of the lobby. Of the buttons that features have added to Openers, it shows those
// that are running and open to the player, and the locked one that the player will reach next.
class LobbyFooterController final : public Component, public SingleInstance<LobbyFooterController> {
    COMPONENT(LobbyFooterController)

public:
    // Builds the row anew. It stays empty until a player has signed in.
    void Initialize();
    // Returns the button's world position, or zero when the feature has no button.
    Vector3 GetButtonPosition(MetaType metaType) const;
    Ref<SceneObject> ButtonOf(MetaType feature) const; // or null

protected:
    void OnCreated() override;
    void OnFirstFrame() override { Initialize(); }

private:
    using Buttons = std::map<MetaType, Ref<LobbyFooterBaseButton>>;

    std::vector<MetaType> MakeProbes();
    void InstantiateButton(MetaType feature);
    void HandleButtonPlanEnded(MetaType feature);
    void RemoveButton(MetaType feature);
    void RepositionButtons();

    Ref<SceneObject> m_buttonsContainer;
    Ref<SceneObject> m_probesHolder;
    Ref<SceneObject> m_ornaments; // They fill the shelf while it has no button.
    float m_buttonWidth = 0;

    Buttons m_probes; // Hidden copies, which tell each feature's level and wait for it to become active.
    Buttons m_activeButtons;
};

}
