#pragma once

namespace cardGames {

// A stage of the guide. It takes a click anywhere, but only when the player has had time to read it.
class CollectiblesInfoFTUE final : public Component {
    COMPONENT(CollectiblesInfoFTUE)

public:
    void AllowToProceed() { m_canMoveToNextStep = true; } // is called by the clip
    void OnOverlayClick();

private:
    Event<> OnClicked;
    bool m_canMoveToNextStep = false;
};

// Leads a player without cards through the album, up to the first pack. Its stages are the children of its
// object, which are shown one after the other.
class CollectiblesFTUE final : public Component {
    COMPONENT(CollectiblesFTUE)

public:
    void PlayNextStep();
    void OpenPacks();
    void OpenPack(); // of one star

protected:
    void OnEnabled() override;

private:
    int m_currStep = 0;
};

}
