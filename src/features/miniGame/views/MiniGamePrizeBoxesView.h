#pragma once

#include "engine/motion/Animator.h"
#include "features/miniGame/views/MiniGamePart.h"

namespace features::miniGame {

// A box on the wall, and what comes out of it.
class MiniGamePrizeBox final : public Component {
    COMPONENT(MiniGamePrizeBox)

public:
    Event<> OnClicked;

    void ResetBox(); // closed and empty
    // Opens the box. The picked one takes its time, and at the last stage it holds the jackpot.
    Task<> ShowBox(bool isSelected, bool isLastStage, const TollgroveGoodsList& goods,
                   const std::function<void(const Ref<SceneObject>& container)>& populate);
    // The goods fly there. A mark stays where it is.
    void FlyGoodsTo(Vector3 target, double seconds);

private:
    void OnCreated() override;
    void OnClick() { OnClicked.Raise(); }
    void ShowRelevantIcons(const TollgroveGoodsList& goods, bool isJackpot);

    Ref<motion::Animator> m_anim;
    Ref<SceneObject> m_content;
    Ref<SceneObject> m_goodsGroup;
    Ref<SceneObject> m_skull;
    Ref<SceneObject> m_winAll;
    Ref<SceneObject> m_skipLevels;
    Ref<SceneObject> m_jackpot;
    double m_openSelectedDuration = 1.5;
    double m_openDuration = 0.5;
    Vector3 m_contentPosition;
};

// The boxes of the present stage, as many as the server has filled.
class MiniGamePrizeBoxesView final : public MiniGamePart {
    COMPONENT(MiniGamePrizeBoxesView)

public:
    bool HasSelectedBox() const { return bool(m_selectedBox); }
    // Opens the picked box, then the others, and sends the goods to the rucksack.
    Task<> OnBoxOpened();

private:
    void OnModelSet() override;
    void Prepare(const Ref<MiniGamePrizeBox>& box);
    void UpdateState();
    void ShowBoxes();
    void SelectBox(const Ref<MiniGamePrizeBox>& box);
    Task<> Open(Ref<MiniGamePrizeBox> box, bool isSelected, TollgroveGoodsList goods);
    Task<> ShowPrizeOutcome();
    Routine AnnounceBoxes();

    Ref<motion::Animator> m_anim;
    std::vector<Ref<MiniGamePrizeBox>> m_prizeBoxes;
    Ref<SceneObject> m_row;
    TemplatePointer m_box; // of further ones
    Ref<SceneObject> m_inventory;
    double m_afterAllChestsOpenedPauseDuration = 1;
    double m_goodsToInventoryFlightDuration = 1;
    engine::sound::ClipPointer m_clipBoxOpenPrize;
    engine::sound::ClipPointer m_clipBoxOpenBomb;
    engine::sound::ClipPointer m_clipBoxOpenQuick;
    engine::sound::ClipPointer m_clipFlyingGoods;

    Ref<MiniGamePrizeBox> m_selectedBox;
    Routine m_announcement;
};

}
