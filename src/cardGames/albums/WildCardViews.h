// Wild cards: choosing one, choosing the card that it becomes, and the exchange.
#pragma once

#include "cardGames/albums/CardGamesCollectiblesController.h"

namespace engine::motion {
class Animator;
}
namespace engine::ui {
class Button;
}

namespace cardGames {

class CollectiblesCardItemView;
class CollectiblesView;

// The wild cards of one rarity, with the time until the first of them expires.
class WildCardItem final : public Component {
    COMPONENT(WildCardItem)

public:
    void UpdateView();
    void OnClick();
    void OnTooltipBlockerClick();

private:
    void TimerEnds();

    int m_rarity = 0;
    Routine m_timer;
};

class WildCardPopupView final : public Component {
    COMPONENT(WildCardPopupView)

public:
    void Open();
    void UpdateText(); // It tells players without a wild card how to get one.
    // Lets the player choose a card, or turns the wild card into stars if none is left for it.
    void Use(const CollectiblesPackModel& wildCard);
    void ToggleInfo();

private:
    using OpenedPack = CardGamesCollectiblesController::OpenedPack;

    void OnConverted(std::shared_ptr<OpenedPack> opened);

    Ref<SceneObject> m_blocker; // while a request runs
    Ref<SceneObject> m_infoScreen;
};

// Stands in for the things on the sill while the player chooses.
class CollectiblesViewWildHeaderView final : public Component {
    COMPONENT(CollectiblesViewWildHeaderView)

protected:
    void OnEnabled() override;
};

// Asks whether the wild card shall become the chosen card, and shows how it does.
class CardGamesWildCardSwapPopup final : public Component {
    COMPONENT(CardGamesWildCardSwapPopup)

public:
    void UpdateView(int setId, const CollectiblesCardModel& card);
    void OnConfirmSwap();
    void OnCancelSwap();

protected:
    void OnDisabled() override;

private:
    using OpenedPack = CardGamesCollectiblesController::OpenedPack;

    void OnSwapped(std::shared_ptr<OpenedPack> opened);
    void Leave(); // The wild card is gone.
    Routine FlyToLocation();

    int m_setId = 0;
    CollectiblesCardModel m_card;
    Ref<SceneObject> m_question;
    Ref<SceneObject> m_flight;
    Ref<CollectiblesCardItemView> m_swapCard;
    Ref<CollectiblesCardItemView> m_swapCardAnimation;
    Ref<motion::Animator> m_animator;
    Ref<ui::Button> m_confirmButton;
    Ref<ui::Button> m_exitButton;
    bool m_isSwapping = false;
};

}
