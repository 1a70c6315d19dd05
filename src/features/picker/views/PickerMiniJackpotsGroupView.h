#pragma once

#include "features/picker/PickerScreen.h"
#include "features/picker/views/PickerPart.h"

namespace features::picker {

// A socket for a gem, and also the gem that flies to it.
class PickerMiniJackpotItem final : public Component {
    COMPONENT(PickerMiniJackpotItem)

public:
    enum class State { TurnOn, TurnOff, IdleOn, IdleOff };

    void SetImages(const TollgrovePickerController& controller, int gemType);
    void SetAmount(int amount); // one is not written
    void SetState(State state);

private:
    Ref<motion::Animator> m_anim;
    Ref<ui::Image> m_image;
    Ref<ui::Image> m_emptyItemImage;
    Ref<ui::LabelBase> m_amountText;
};

// A mini jackpot: a tub with sockets for its gems, and its prize on top. The row adds this to the skin's
// template.
class PickerMiniJackpotView final : public Component {
    COMPONENT(PickerMiniJackpotView)

public:
    void Init(const Ref<TollgrovePickerController>& controller, int index, const TemplatePointer& itemPrefab);
    void UpdateView(); // shows the model's counts and its prize

    Ref<SceneObject> NextItem() const; // the first empty socket, or else the last one

    void SetToOutOfScreen() const { Play("OutOfScreen"); }
    void Entrance() const { Play("Entrance"); }
    void Replace() const { Play("Replacement"); }
    void WaitingForCollection() const { Play("Waiting"); }
    void MoveToForeground() const { Play("MoveToForground"); }

    Task<> CollectionAnimationRoutine(int gems); // the gems have landed
    Task<> OnMiniJackpotAward(PickerPrize prize);

private:
    const PickerMiniJackpot& Model() const;
    void Play(const char* state) const { Get<motion::Animator>()->Play(state, 0); }

    Ref<TollgrovePickerController> m_controller;
    int m_index = 0;
    TemplatePointer m_itemPrefab;
    std::vector<Ref<PickerMiniJackpotItem>> m_items;
    int m_lastCurrentItems = 0; // that the player has seen
    int m_lastTotalItems = 0;
};

// The row of mini jackpots below the boxes.
class PickerMiniJackpotsGroupView final : public PickerPart, public IMiniJackpotGroup {
    COMPONENT(PickerMiniJackpotsGroupView)

public:
    Task<> CollectionRoutine(int index, int gems, PickerPrize prize) override;
    void ResetMiniJackpotOutOfScreen() const;

    Ref<PickerMiniJackpotView> ViewOf(int gemType) const; // or null

private:
    void OnModelSet() override;
    Ref<SceneObject> MakeMiniJackpot() const;
    void UpdateView();
    void Enter();
    void SortMiniJackPotsUIPositions() const;

    Ref<SceneObject> m_miniJackpotsContainer;
    Ref<SceneObject> m_miniJackpotAwardCenter;
    float m_miniJackPotWidth = 344;
    float m_moveToCenterDuration = 0.5F;
    TemplatePointer m_itemPrefab;
    TemplatePointer m_miniJackpotPrefab; // if the skin has no suitable one

    std::vector<Ref<PickerMiniJackpotView>> m_miniJackpots;
};

}
