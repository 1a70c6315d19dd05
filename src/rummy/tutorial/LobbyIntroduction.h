#pragma once

#include "cardGames/lobby/MetaType.h"
#include "engine/ui/DarkLayer.h"
#include "rummy/tutorial/Tip.h"

namespace rummy {

// Introduces a feature. The lobby is dark but for the feature's button, and somebody tells beside it what the
// feature is about. That stays until the player closes it. A click on the button or the tip presses the
// button, unless a campaign has something for the player first; the back key and the cross only close it.
class LobbyIntroduction final : public Tip {
    COMPONENT(LobbyIntroduction)

public:
    void OpenFeature();
    void Close();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    Ref<SceneObject> Target() const; // the feature's button in the footer or in the left panel
    void PlaceTip(const Rect& button);

    MetaType m_feature;
    std::string m_bannerLocation; // A banner there acts in place of the button.
    Ref<SceneObject> m_tip;
    Ref<SceneObject> m_tail;
    Ref<ui::DarkLayer> m_mask;
    Ref<SceneObject> m_spot; // over the button, and takes its clicks
};

}
