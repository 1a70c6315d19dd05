#pragma once

#include "cardGames/albums/CardGamesCollectiblesController.h"

namespace engine::motion {
class Animator;
}
namespace engine::ui {
class Button;
class LabelBase;
}

namespace cardGames {

class CollectiblesCardItemView;
class CollectiblesPacksView;
class CollectiblesView;

// The packs of one rarity. A click opens the best of them.
class CollectiblesPackItemView final : public Component {
    COMPONENT(CollectiblesPackItemView)

public:
    void UpdateView(const CollectiblesAlbumModel& album);
    void OnClick();
    int Rarity() const { return m_rarity; }

    // The steps of its opening.
    void Glow();
    void TearOpen();
    void Pulse();
    void FadeOut(double seconds);
    void Reset(); // to its place

protected:
    void OnCreated() override;

private:
    int m_rarity = 0;
    Vector2 m_originalPos;
    Ref<motion::Animator> m_animator;
};

// Shows the packs and opens them: the pack glows, moves aside, tears open and gives its cards, and these fly
// to their sets or, if the player had them already, to the gift. A click ends the present step.
class CollectiblesPacksView final : public Component {
    COMPONENT(CollectiblesPacksView)

public:
    void UpdatePacksView();
    void OpenPack(const Ref<CollectiblesPackItemView>& pack);
    void Hurry() { m_isHurried = true; }
    bool InOpeningAnimation() const { return m_isOpening; }
    void SetAnimationSequenceDone(); // is called by the clip

    // Where the cards of a pack lie, around the middle of their container.
    static std::vector<Vector2> GetCardPositions(int total);

    bool returnsToAlbum = false; // when the next pack has been opened

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    using OpenedPack = CardGamesCollectiblesController::OpenedPack;

    struct DrawnCard {
        Ref<SceneObject> view;
        CollectiblesDrawingData data;
    };

    void OnPackOpened(std::shared_ptr<OpenedPack> opened);
    Routine PlayOpenPackSequence(std::shared_ptr<OpenedPack> opened);
    Task<> Pause(double seconds); // or until the next click
    DrawnCard Draw(const OpenedPack& opened, size_t index, Vector2 place, float scale);
    Routine RandomWaitAndFly(DrawnCard card);
    void ShowBingoReward(int balls);
    void ResetView();
    void ShowButtons(bool areShown);
    CollectiblesView& View() const;

    TemplatePointer m_cardPrefab;
    Ref<SceneObject> m_cardsContainer;
    Ref<SceneObject> m_giftPosition;
    Ref<SceneObject> m_openingPosition;
    Ref<ui::LabelBase> m_cardsCounter;
    Ref<ui::LabelBase> m_message;
    Ref<ui::Button> m_closeBtn;
    Ref<SceneObject> m_bingoContainer; // has a button that leads to bingo
    Ref<ui::LabelBase> m_bingoReward;
    Ref<motion::Animator> m_animator;

    Ref<CollectiblesPackItemView> m_selectedPack;
    std::vector<DrawnCard> m_cards;
    bool m_isHurried = false;
    bool m_isRequested = false; // goes on when the player leaves the page
    bool m_isOpening = false;
    bool m_isDistributing = false; // until the clip of the last cards has ended
    Routine m_sequence;
};

}
