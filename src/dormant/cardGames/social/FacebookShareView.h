#pragma once

#include <string>

namespace engine::ui {
class Toggle;
}

namespace cardGames {

// A check box with which a player who is signed in to the social network chooses whether one kind of share is
// posted there. The choice is stored for each player and kind.
class FacebookShareView final : public Component {
    COMPONENT(FacebookShareView)

public:
    // For a player who is not signed in, this hides the view and stores "off".
    void InitFBShare(const std::string& shareId);
    void OnFBShare(bool selected);
    void Show(); // only if the player is signed in
    void Hide() { Object()->SetActive(false); }

private:
    Ref<ui::Toggle> m_checkSign;
    Ref<SceneObject> m_toggleCheckIcon;
    std::string m_shareId;
};

}
