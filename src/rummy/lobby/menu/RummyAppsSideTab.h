#pragma once

namespace common {
class RectTransformSlider;
}

namespace rummy {

// A tab at the screen's edge that slides out links to the studio's other games.
class RummyAppsSideTab final : public Component {
    COMPONENT(RummyAppsSideTab)

public:
    // Also the order of the rows.
    enum class GameType { Marrowfell, Orwyn, Pellwick };
    // Returns the page that this game links to, or an empty text. A remote setting for the place, such as
    // "Sidebar", overrides the deployment's link of the game's name.
    static std::string LinkTo(GameType game, const std::string& place);

    void OnClick(Ref<SceneObject> button);

protected:
    void OnFirstFrame() override;

private:
    void ShowBlocker(bool show) { m_blocker->SetActive(show); }

    GameType m_gameType = GameType::Marrowfell; // This game, whose own row is hidden.
    Ref<SceneObject> m_rows;
    Ref<SceneObject> m_blocker;
    Ref<RectTransformSlider> m_slider;
};
ENUM_NAMES(RummyAppsSideTab::GameType, Marrowfell, Orwyn, Pellwick)

}
