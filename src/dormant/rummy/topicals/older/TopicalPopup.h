#pragma once

#include "common/popups/PopupBase.h"
#include "dormant/rummy/topicals/older/TopicalsController.h"

namespace rummy {

// A strip of chests that rolls until the player's present chest is in its middle. The server has chosen that
// one; the others are random.
class TopicalChestWheelView final : public Component {
    COMPONENT(TopicalChestWheelView)

public:
    void Init(std::function<void()> spinEnded);
    void SetReferences(const Ref<ui::Button>& spinButton);
    void OnSpin();
    bool PlayingSpinningAnimation() const { return m_isSpinning; }

protected:
    void OnCreated() override;

private:
    void PopulateChests();
    void SpinAnimationEnded();

    Ref<ui::Button> m_spinButton;
    Ref<SceneObject> m_chestsContainer;
    std::vector<Ref<ui::Image>> m_chests;
    std::function<void()> m_spinEnded;
    bool m_isSpinning = false;
};

// The first design of the older popup. It shows the points for the present chest, and reveals that chest with
// the strip, at the latest when the player leaves.
class TopicalPopup final : public PopupBase {
    COMPONENT(TopicalPopup)

public:
    void Show(PopupManager* manager) override;
    void OnClose() override;
    void OnBack() override { OnClose(); }
    void OnInfoClick();
    void SetReferences(const Ref<TopicalChestWheelView>& wheel, const Ref<ui::LabelBase>& timerText,
                       const Ref<ui::LabelBase>& barText, const Ref<ui::Image>& barFill);
    // The images of the explanation's first two pages.
    void SetInfoPageDynamicPageSprites(std::vector<SpritePointer> sprites);
    // The player has collected the chest. The strip reveals the next one, by itself after some seconds.
    void ChestCollectDone();

private:
    void WheelSpinDone();
    Routine AutoSpin();
    void UpdateBar();
    Routine CloseLater();

    bool m_popupClosing = false;
    Routine m_timer;
    Routine m_closing;
    Routine m_autoSpin;
    std::vector<SpritePointer> m_dynamicInfoPopupSprites;
    Ref<TopicalChestWheelView> m_topicalChestWheelView;
    Ref<ui::LabelBase> m_timerText;
    Ref<ui::LabelBase> m_barText;
    Ref<ui::Image> m_barFill;
};

}
