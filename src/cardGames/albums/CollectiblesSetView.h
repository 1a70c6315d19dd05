#pragma once

#include "common/albums/CollectiblesAlbumModel.h"

#include "engine/ui/Receivers.h"

namespace engine::motion {
class Animator;
}
namespace engine::ui {
class Button;
class LabelBase;
}

namespace cardGames {

class CollectiblesView;

// A card of the album: a picture that the player has, or its place under tracing paper.
class CollectiblesCardItemView final : public Component {
    COMPONENT(CollectiblesCardItemView)

public:
    void Init(const CollectiblesView& view, const CollectiblesSetModel& set,
              const CollectiblesCardModel& card, bool showCardBoom = false);
    // Choosing it for a wild card.
    void OnSwapWithWild();
    void OnWildTooltipPress();
    int CardId() const { return m_model.id; }

private:
    void SetupSwapWithWild(const CollectiblesPackModel* wildCard);

    CollectiblesCardModel m_model;
};

// The page of one set. A swipe or an arrow turns to the next one.
class CollectiblesSetView final : public Component, public ui::PressReceiver, public ui::ReleaseReceiver {
    COMPONENT(CollectiblesSetView)

public:
    void SetModel(int setId) { m_setId = setId; }
    int SetId() const { return m_setId; }
    void UpdateSetView();
    // The halves of the book, while a leaf turns. The clip calls these.
    void ShowLeftPage();
    void ShowRightPage();
    Ref<SceneObject> PlaceOf(int cardId) const; // or null
    void OpenNextPage() { Turn(1); }
    void OpenPreviousPage() { Turn(-1); }

    void OpenWildConfirmPanel(const CollectiblesCardModel& card);

    void OnPointerDown(const ui::PointerEventPointer&) override {}
    void OnPointerUp(const ui::PointerEventPointer& event) override;

private:
    void Turn(int pages);
    Routine TurnTo(int setId, bool isNext);
    void ShowCards(bool isLeftPage);
    int Page() const; // the set's index in the album

    int m_setId = 0;
    Ref<ui::LabelBase> m_setTitle;
    Ref<ui::Image> m_setIcon;
    Ref<SceneObject> m_completed;
    Ref<ui::Button> m_leftBtn;
    Ref<ui::Button> m_rightBtn;
    Ref<motion::Animator> m_animator;
    Routine m_turning;
};

}
