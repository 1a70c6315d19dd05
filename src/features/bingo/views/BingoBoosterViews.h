#pragma once

#include "features/bingo/views/BingoLoungeModuleBase.h"
#include "features/bingo/views/PlayState.h"

#include "engine/ui/Slider.h"

namespace features::bingo {

class BingoBoosterButtonView final : public Component {
    COMPONENT(BingoBoosterButtonView)

public:
    std::string booster;

    void UpdateView(int count);
    void SetSelected(bool isSelected);
    void OnDelivery(int addedAmount); // boosters have flown here

private:
    Ref<SceneObject> m_plusImage; // without a booster
    Ref<SceneObject> m_quantityObject;
    Ref<ui::Label> m_text;
    Ref<motion::Animator> m_anim;
    int m_lastCount = 0;
};

class BingoBoosterButtonsGroupView final : public BingoLoungeModuleBase {
    COMPONENT(BingoBoosterButtonsGroupView)

public:
    // Null for what has no button.
    Ref<BingoBoosterButtonView> Button(std::string_view booster) const;
    void OnClick(Ref<BingoBoosterButtonView> button);

protected:
    void OnSetModel() override;
    void OnPlanChanged() override;

private:
    Task<> PauseAfterClick(Ref<BingoBoosterButtonView> button);

    std::vector<Ref<BingoBoosterButtonView>> m_buttons;
};

// What the screen says while a booster is selected, and the thing that flies to the chosen tile.
class BingoBoosterView final : public BingoLoungeModuleBase {
    COMPONENT(BingoBoosterView)

public:
    std::string booster;

    void Show(bool isShown) { m_container->SetActive(isShown); }
    Task<> OnBoosterUse(Vector3 tilePosition);

protected:
    void OnPlanChanged() override { Show(false); }

private:
    Ref<SceneObject> m_container;
    Ref<motion::Animator> m_flyer; // the arrow or the fan
    Ref<SceneObject> m_start;
    std::string m_flySound;
};

// Flies what was won to its place: boosters to their buttons, crates to their tiles, and what was in a crate
// to the player's balances.
class BoosterDeliveryView final : public BingoLoungeModuleBase {
    COMPONENT(BoosterDeliveryView)

public:
    struct Crate {
        int tierIndex;
        int tileIndex;
        TollgroveGoodsList goods;
    };

    Task<> DeliverBooster(std::string booster, int quantity, Vector3 from);
    Task<> DeliverCrate(Crate crate, Vector3 from);
    Task<> DeliverCrateGoods(OpenedCrate crate, Vector3 from);
    bool IsDeliveringGoods() const { return m_flights > 0; }

private:
    Task<> Fly(std::string booster, Vector3 from, Vector3 to);

    TemplatePointer m_boosterTemplate;
    TemplatePointer m_goodsTemplate;
    int m_flights = 0; // of goods from crates
};

// The bar that fills with numbers that were marked already.
class BingoBoosterProgressBarView final : public BingoLoungeModuleBase {
    COMPONENT(BingoBoosterProgressBarView)

public:
    // Shows the points of a draw. If they have filled the bar, it hands over what it has promised before.
    Task<> Progress(std::optional<DuplicationBarModel> filled,
                    std::vector<BoosterDeliveryView::Crate> crates);

protected:
    void OnPlanChanged() override;

private:
    void UpdateBoosterSprites();
    Task<> Deliver(DuplicationBarModel filled, std::vector<BoosterDeliveryView::Crate> crates);

    Ref<ui::Image> m_targetBoosterIcon;
    Ref<ui::Image> m_nextBoosterIcon;
    Ref<ui::Slider> m_progressBar;
    Ref<motion::Animator> m_anim;
};

}
