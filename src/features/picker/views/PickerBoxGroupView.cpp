/*
 * Lays out one box for each entry of the model's boxesState and plays what comes out of a box when
 * it breaks. A plan change destroys all boxes and makes them anew if their number fits this group;
 * otherwise the group turns off and holds none. OnBoxBreakAsync takes a box through its break and
 * the gem or item that it held, then starts the flight of its goods, which goes on after the
 * method has ended. A raised place must be matched by one LowerSlot on each path.
 */
#include "features/picker/views/PickerBoxGroupView.h"

#include "features/framework/goods/GoodKinds.h"
#include "features/picker/views/PickerLounge.h"

namespace features::picker {

REGISTER_COMPONENT(PickerBoxGroupView, m_minThresholdBoxes, m_makesSlots, m_box, m_gem, m_jackpot,
                   m_disqualify, m_emptyItem)

namespace {

constexpr double timeToSeeGoods = 0.7; // before they fly

// Where a group makes its places.
constexpr int columnsPerRow = 2;
constexpr Vector2 boxStep(186, 140); // that a box in full size needs

constexpr double gemAppearance = 0.3; // seconds in which a gem rises out of its box
constexpr float gemScale = 2.4F;      // of a gem above its box, compared with a socket
constexpr double gemRest = 0.05;
// Its flight takes longer over a longer distance.
constexpr float gemMinDistance = 200;
constexpr float gemMaxDistance = 900;
constexpr double gemMinFlyingDuration = 0.2;
constexpr double gemMaxFlyingDuration = 0.6;

}

void PickerBoxGroupView::OnModelSet()
{
    // Taken before the first UpdateView, which compares their number with that of the boxes.
    // Objects that join the group later, such as a revealed item, are not places, since the
    // children are not read again.
    m_slots = Object()->Children();
    m_model->OnPlanChanged.Add(this, &PickerBoxGroupView::UpdateView);
    UpdateView();
}

void PickerBoxGroupView::UpdateView()
{
    for (const auto& box : m_boxes)
        box->Object()->Destroy();
    m_boxes.clear();
    const auto count = std::ssize(m_model->boxesState);
    if (m_makesSlots && count >= m_minThresholdBoxes)
        MakeSlots(int(count));
    // With 9 fixed places and a threshold of 5, the group is on for 5 to 9 boxes. One that makes
    // its places passes the upper bound, as it has just made count of them.
    const bool isOn = count >= m_minThresholdBoxes && count <= std::ssize(m_slots);
    Object()->SetActive(isOn);
    // m_boxes stays empty here, so IsOn() is false and the lounge's Board() passes over this
    // group.
    if (!isOn)
        return;
    for (int i = 0; i < count; ++i) {
        m_boxes.push_back(m_box->Make<PickerBoxView>(Slot(i)));
        m_boxes.back()->Init(m_controller, i);
    }
}

void PickerBoxGroupView::MakeSlots(int count)
{
    for (const auto& slot : m_slots)
        slot->Destroy();
    m_slots.clear();
    // Gives about twice as many columns as rows: 12 boxes make ceil(sqrt(24)) = 5 columns and (12
    // + 4) / 5 = 3 rows, the last of which holds 2.
    const auto columns = int(std::ceil(std::sqrt(double(count * columnsPerRow))));
    const int rows = (count + columns - 1) / columns;
    // The centres of the outer places lie on the edges of the object, so a row has one gap fewer
    // than it has columns.
    const Vector2 step(Object()->Width() / float(columns - 1), Object()->Height() / float(rows - 1));
    for (int i = 0; i < count; ++i) {
        m_slots.push_back(SceneObject::Make("Slot", Object()));
        m_slots.back()->SetLocalPosition({float(i % columns) * step.x - Object()->Width() / 2,
                                          Object()->Height() / 2 - float(i / columns) * step.y, 0});
        // The tighter direction decides: a step of 93 by 140 gives min(0.5, 1) = 0.5.
        m_slots.back()->SetLocalScale(std::min(step.x / boxStep.x, step.y / boxStep.y));
    }
}

Task<> PickerBoxGroupView::OnBoxBreakAsync(int index, PickerPrize content)
{
    if (index < 0 || index >= std::ssize(m_boxes))
        co_return;
    const auto box = m_boxes[size_t(index)];
    const TollgroveGoodsList& goods = content.goods;
    const bool holdsGoods = !goods.GetGood<GoodFake>();
    if (holdsGoods)
        FillRow(box->GoodsContainer(), goods);
    Slot(index)->SetLastSibling(); // Its debris flies in front of the other boxes.
    ++m_raised;
    co_await box->Break();

    const Vector3 position = box->Object()->Position();
    if (PickerGoodsExtension::IsPickerGemItem(goods)) {
        co_await DeliverGem(goods, position);
    } else if (PickerGoodsExtension::IsJackpotItem(goods)) {
        co_await RevealItem(m_jackpot, position);
    } else if (PickerGoodsExtension::IsDisqualifyItem(goods)) {
        PlaySound("snake found vase");
        co_await RevealItem(m_disqualify, position);
        co_return LowerSlot(); // The next screen gives what the player keeps.
    } else if (PickerGoodsExtension::IsEmptyItem(goods)) {
        PlaySound("nothing found vase");
        // Not awaited, unlike the other reveals, so the method can end while the item still rises.
        RevealItem(m_emptyItem, position);
    }
    // A lone GoodFake leaves nothing to fly, so the place goes down at once. Otherwise
    // DeliverGoods lowers it after the flight.
    if (holdsGoods || goods.goods.size() > 1) // Some may lie beside a gem or a cup.
        DeliverGoods(index, content);
    else
        LowerSlot();
}

Task<> PickerBoxGroupView::RevealItem(TemplatePointer item, Vector3 position)
{
    const auto view = item->Make<PickerBoxItemViewAnimated>(Object());
    view->Object()->SetPosition(position);
    co_await view->OnReveal();
    view->Object()->Destroy();
}

// The next box can be broken meanwhile.
Task<> PickerBoxGroupView::DeliverGoods(int index, PickerPrize content)
{
    // Fetched before the waits, because a plan change during them remakes m_boxes.
    const auto container = m_boxes[size_t(index)]->GoodsContainer();
    co_await Seconds(timeToSeeGoods);
    co_await m_controller->DeliverGoods(container, content);
    LowerSlot();
}

void PickerBoxGroupView::LowerSlot()
{
    // With two places raised, the first call only counts from 2 to 1 and the second restores the
    // order, so goods still in flight do not drop behind other boxes.
    if (--m_raised > 0)
        return;
    for (size_t i = 0; i < m_slots.size(); ++i)
        m_slots[i]->SetSiblingIndex(int(i));
}

// --- gems

Task<> PickerBoxGroupView::DeliverGem(TollgroveGoodsList goods, Vector3 position)
{
    const auto row = Object()->GetAbove<PickerLounge>()->MiniJackpots();
    const int type = PickerGoodsExtension::GetGemId(goods);
    const auto miniJackpot = row->ViewOf(type);
    // A type without a view ends only the gem's part; the caller still delivers the goods or
    // lowers the place.
    if (!miniJackpot)
        co_return;
    // Made under the row and not under the box, so remaking the boxes does not destroy a gem on
    // its way.
    const auto gem = m_gem->Make<PickerMiniJackpotItem>(row->Object());
    gem->SetImages(*m_controller, type);
    gem->SetAmount(PickerGoodsExtension::GetGemQuantity(goods));
    gem->SetState(PickerMiniJackpotItem::State::IdleOn);
    const auto object = gem->Object();
    object->SetPosition(position + Vector3(0, 40, 0));
    object->SetLocalScale(0.3F);
    miniJackpot->WaitingForCollection();
    // Not awaited: growth and rise run side by side for the same 0.3 seconds, and the await on the
    // move covers both.
    motion::Scale(object, gemScale, gemAppearance).Ease(motion::Ease::OutBack);
    co_await motion::MoveInWorld(object, position + Vector3(0, 150, 0), gemAppearance)
        .Ease(motion::Ease::OutBack);
    co_await Seconds(gemRest);

    PlaySound("minijackpot gem fly");
    // Looked up after the rise, so the flight aims at where the socket is now; it does not follow
    // later moves.
    const Vector3 target = miniJackpot->NextItem()->Position();
    const float distance = (target - object->Position()).Length();
    // A distance of 200 or less gives 0 and thus 0.2 seconds, 900 or more gives 1 and 0.6 seconds;
    // 550 lies halfway, at 0.5 and 0.4 seconds.
    const float part =
        std::clamp((distance - gemMinDistance) / (gemMaxDistance - gemMinDistance), 0.0F, 1.0F);
    const double duration = std::lerp(gemMinFlyingDuration, gemMaxFlyingDuration, double(part));
    motion::Scale(object, 1, duration).Ease(motion::Ease::InQuad);
    co_await motion::MoveInWorld(object, target, duration).Ease(motion::Ease::InBack);
    PlaySound("minijackpot gem hit");
    object->Destroy();
}

}
