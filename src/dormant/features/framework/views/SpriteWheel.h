#pragma once

#include "features/framework/views/FeatureWheel.h"

namespace features::framework {

// Puts images in place of goods onto the segments of the wheel on its object.
class SpriteWheel final : public Component {
    COMPONENT(SpriteWheel)

public:
    // The button starts the wheel. The action has to spin it.
    void Init(std::vector<SpritePointer> sprites, std::function<void()> onClick);
    // The task ends when the wheel has closed.
    Task<> InitWithSpinStart(Ref<TollgroveBaseFeature> baseFeature, bool isDoubled,
                             std::vector<SpritePointer> sprites, int wonIndex, TollgroveGoodsList wonGoods);

private:
    void PopulateSprites(const std::vector<SpritePointer>& sprites);
    void DisableImages();

    std::vector<Ref<ui::Image>> m_images; // of the segments
    Ref<ui::Button> m_startButton;
};

// Lets testers spin the wheel on its object.
class FeatureWheelTester final : public Component, public IBaseFeatureReceiver {
    COMPONENT(FeatureWheelTester)

public:
    void SetBaseFeature(const Ref<TollgroveBaseFeature>& baseFeature) override
    {
        m_baseFeature = baseFeature;
    }
    void TestInitWithSpin(int index);
    void InitWithSprites(int index);

private:
    Ref<TollgroveBaseFeature> m_baseFeature;
    bool m_isDoubled = false;
    std::vector<SpritePointer> m_sprites;
};

}
