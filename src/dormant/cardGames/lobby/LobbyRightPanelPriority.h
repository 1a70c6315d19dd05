#pragma once

namespace cardGames {

// Thins out the single banners of a panel when a large banner needs their space.
class LobbyRightPanelPriority final : public Component {
    COMPONENT(LobbyRightPanelPriority)

public:
    // Each of the six banners calls this when it is shown. Nothing changes until all have reported.
    void OnBannersActivated();

private:
    void MakeSpaceForLargest();
    void MakeSpaceForLarge();

    std::vector<Ref<SceneObject>> m_singleLRs;
    Ref<SceneObject> m_lr2, m_lr3, m_lr4, m_lr5; // Single banners.
    Ref<SceneObject> m_lr6, m_lr7;               // The large and the largest.
    int m_counterAllBanners = 0;
};

}
