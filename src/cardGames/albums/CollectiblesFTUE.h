#pragma once

namespace cardGames {

// Leads a player without cards through the album, up to the first pack. Its stages are the children of its
// object, which are shown one after the other.
class CollectiblesFTUE final : public Component {
    COMPONENT(CollectiblesFTUE)

public:
    void AllowToProceed() { m_mayProceed = true; } // is called by the clip when a stage can be read
    void OverlayClicked();
    void OpenPacks();
    void OpenPackClicked();

protected:
    void OnEnabled() override;

private:
    void PlayNextStep();
    void ShowStage(int stage);

    int m_currStep = 0;
    bool m_mayProceed = false;
};

}
