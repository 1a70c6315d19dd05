#pragma once

#include "cardGames/lobby/MetaType.h"
#include "rummy/tutorial/Tip.h"

namespace rummy {

// The tip that introduces a feature. It stands beside the feature's button, and a click on it presses that
// button, unless a campaign has something for the player first. The back key only closes it.
class LobbyIntroduction final : public Tip {
    COMPONENT(LobbyIntroduction)

public:
    // By default it points at the feature's button in the footer or in the left panel.
    void PointAt(const Ref<SceneObject>& target) { m_target = target; }
    void OpenFeature();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void Leave();
    Ref<SceneObject> Target() const;

    MetaType m_feature;
    std::string m_bannerLocation; // A banner there acts in place of the button.
    Ref<SceneObject> m_tail;
    Ref<SceneObject> m_target;
};

}
