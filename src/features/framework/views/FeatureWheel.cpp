/*
 * Runs a prize wheel from its entrance to its exit as one task. InitWithSpinStart fills the
 * segments and awaits each stage in turn, and StartSpin turns the wheel to the won segment and
 * delivers the prize there.
 */
#include "features/framework/views/FeatureWheel.h"

#include "features/framework/util/TollgroveLogger.h"
#include "features/framework/views/AnimatorExtensions.h"

namespace features::framework {

REGISTER_COMPONENT(FeatureWheel, m_wheelGoodsContainers, m_wheel, m_container, m_double, m_popupAnim,
                   m_flipperAnim, m_lightsAnim, m_waitAfterGoodsDelivery, m_numberOfSpins, m_spinDuration)

Task<> FeatureWheel::InitWithSpinStart(Ref<TollgroveBaseFeature> baseFeature, bool isDoubled,
                                       std::vector<TollgroveGoodsList> goods, int wonIndex,
                                       TollgroveGoodsList wonGoods)
{
    // Stored first, because ShowGoods and StartSpin use it.
    m_baseFeature = baseFeature;
    // An earlier spin leaves the wheel turned. The next turn is relative and its angle is read
    // from the segment, so the wheel has to start from zero.
    m_wheel->SetLocalRotation({});
    m_container->SetActive(true);
    if (m_double)
        m_double->SetActive(isDoubled);
    // Stops at the shorter list: surplus goods are not shown, and surplus segments keep what they
    // hold.
    for (int i = 0; i < int(std::min(goods.size(), m_wheelGoodsContainers.size())); ++i)
        ShowGoods(i, goods[size_t(i)]);
    baseFeature->PlaySound("featurewheel_enter");
    co_await AnimatorExtensions::PlaySingleState(m_popupAnim, "enter");
    co_await StartSpin(wonIndex, wonGoods);
    co_await AnimatorExtensions::PlaySingleState(m_popupAnim, "exit");
    m_container->SetActive(false);
}

Task<> FeatureWheel::StartSpin(int wonIndex, TollgroveGoodsList wonGoods)
{
    // With 8 segments, an index of 9 is logged and the wheel stops at the last one, 7. The wheel
    // needs at least one segment.
    const int index = std::clamp(wonIndex, 0, int(m_wheelGoodsContainers.size()) - 1);
    if (index != wonIndex)
        TollgroveLogger::ErrorFormat("The wheel has no segment {0}", wonIndex);
    const Ref<SceneObject> segment = m_wheelGoodsContainers[size_t(index)];
    // Brings the angle into the range from 0 up to 360, so -90 becomes 270.
    const float angle = std::fmod(segment->Rotation().z + 360, 360.0F);

    OnSpinStart.Raise();
    m_baseFeature->PlaySound("featurewheel_start_spin");
    Start(m_flipperAnim, "featurewheel_flipperSpin");
    Start(m_lightsAnim, "featurewheel_spin");
    // Turning back by the segment's own angle brings it to zero. For 270 degrees and 4 spins the
    // turn is -1710, which leaves the segment at -1440, four whole turns.
    co_await motion::Rotate(m_wheel, -(angle + 360 * float(m_numberOfSpins)), m_spinDuration)
        .Relative()
        .Ease(motion::Ease::InOutCubic);
    Start(m_lightsAnim, "featurewheel_finished");
    OnSpinEnd.Raise();

    // Replaces the offered goods with those really won, once the wheel stands still.
    ShowGoods(index, wonGoods);
    m_baseFeature->PlaySound("featurewheel_prize_collect");
    if (const auto animator = segment->Get<motion::Animator>())
        co_await AnimatorExtensions::PlaySingleState(animator, "wheelSegmentDeliver");
    co_await engine::Seconds(m_waitAfterGoodsDelivery);
}

void FeatureWheel::ShowGoods(int segment, const TollgroveGoodsList& goods)
{
    const Ref<SceneObject>& container = m_wheelGoodsContainers[size_t(segment)];
    Start(container->Get<motion::Animator>(), "idle"); // An earlier prize may have grown there.
    m_baseFeature->PopulateGoods(container->Child(0), goods, GoodsPrize::Wheel);
}

void FeatureWheel::Start(const Ref<motion::Animator>& animator, const char* state)
{
    if (animator)
        animator->Play(state);
}

}
