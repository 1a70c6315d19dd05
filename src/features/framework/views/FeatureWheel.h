#pragma once

#include "engine/motion/Animator.h"
#include "features/framework/host/TollgroveBaseFeature.h"

namespace features::framework {

// A wheel with one prize in each segment. The server has chosen the prize already: the wheel comes in, spins,
// stops at that segment, shows what was won, and leaves.
class FeatureWheel final : public Component {
    COMPONENT(FeatureWheel)

public:
    Event<> OnSpinStart;
    Event<> OnSpinEnd;

    // The task ends when the wheel has closed. A doubled prize is marked.
    Task<> InitWithSpinStart(Ref<TollgroveBaseFeature> baseFeature, bool isDoubled,
                             std::vector<TollgroveGoodsList> goods, int wonIndex,
                             TollgroveGoodsList wonGoods);

private:
    Task<> StartSpin(int wonIndex, TollgroveGoodsList wonGoods);
    void ShowGoods(int segment, const TollgroveGoodsList& goods);
    void Start(const Ref<motion::Animator>& animator, const char* state);

    std::vector<Ref<SceneObject>> m_wheelGoodsContainers; // the segments; the first child holds the goods
    Ref<SceneObject> m_wheel;
    Ref<SceneObject> m_container;
    Ref<SceneObject> m_double;
    Ref<motion::Animator> m_popupAnim;
    Ref<motion::Animator> m_flipperAnim;
    Ref<motion::Animator> m_lightsAnim;
    double m_waitAfterGoodsDelivery = 1;
    int m_numberOfSpins = 4;
    double m_spinDuration = 5;

    Ref<TollgroveBaseFeature> m_baseFeature;
};

}
