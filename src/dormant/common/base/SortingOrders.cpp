/*
 * Collects the canvases and emitters below a node into short-lived wrappers that read and write a
 * draw order in the same way, then changes these orders in one pass. Most operations visit hidden
 * objects too, so that these fit in when they are shown later. The wrappers hold references to the
 * live objects, so a change takes effect at once and no earlier order is kept to return to.
 */
#include "dormant/common/base/SortingOrders.h"

#include "common/base/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Emitter.h"

namespace common {

using ui::Canvas;
using ui::Emitter;

namespace {

constexpr int highestOrder = 32767;

// A canvas, or an emitter with a draw order of its own.
class Ordered {
public:
    explicit Ordered(Ref<Canvas> canvas) : m_canvas(std::move(canvas)) {}
    explicit Ordered(Ref<Emitter> emitter) : m_emitter(std::move(emitter)) {}

    SceneObject& Object() const { return *(m_canvas ? m_canvas->Object() : m_emitter->Object()); }
    bool IsCanvas() const { return bool(m_canvas); }
    int Order() const { return m_canvas ? m_canvas->Order() : *m_emitter->order; }
    void SetOrder(int order) const
    {
        if (m_canvas)
            return m_canvas->SetOrder(order);
        // Emitter orders are kept within -32768 to 32767. An order that hits a limit loses its
        // distance to the others.
        m_emitter->order = std::clamp(order, -highestOrder - 1, highestOrder);
        m_emitter->Object()->MarkChanged();
    }
    void Raise(int amount) const { SetOrder(Order() + amount); }

private:
    Ref<Canvas> m_canvas;
    Ref<Emitter> m_emitter;
};

// Lists the canvases before the emitters.
std::vector<Ordered> AllOrdered(const SceneObject& node, bool hiddenToo = true)
{
    std::vector<Ordered> found;
    for (auto& canvas : node.GetAllBelow<Canvas>(hiddenToo))
        found.emplace_back(std::move(canvas));
    // Emitters without an order are left out, which lets Order() read the optional value without a
    // check.
    for (auto& emitter : node.GetAllBelow<Emitter>(hiddenToo))
        if (emitter->order)
            found.emplace_back(std::move(emitter));
    return found;
}

// Shifts all orders equally, so that the first shown one by `compare` gets `order`.
template <class Compare>
void ShiftTo(const SceneObject& node, int order, Compare compare)
{
    // The list is gathered once for two passes: the first finds the reference order among shown
    // objects, the second moves hidden ones as well. With shown orders 3 and 7, a hidden 1 and a
    // wanted minimum of 10, the shift is 7 and gives 10, 14 and 8. If nothing is shown, nothing
    // moves.
    const auto all = AllOrdered(node);
    std::optional<int> first;
    for (const Ordered& each : all)
        if (each.Object().IsShown() && (!first || compare(each.Order(), *first)))
            first = each.Order();
    if (first)
        for (const Ordered& each : all)
            each.Raise(order - *first);
}

}

// Recurses up to the root first, so the names are joined from the top down, each with a slash
// before it.
std::string SortingOrders::GetGameObjectPath(const SceneObject& object)
{
    const auto parent = object.Parent();
    return (parent ? GetGameObjectPath(*parent) : "") + "/" + object.Name();
}

// Repeating the call leaves canvases at the same order but raises the emitters again.
void SortingOrders::ResetSortingOrderToOriginal(SceneObject& node, std::string_view name, int sortOffset)
{
    for (const Ordered& each : AllOrdered(node))
        if (each.Object().Name() == name)
            each.SetOrder(each.IsCanvas() ? sortOffset : each.Order() + sortOffset);
}

void SortingOrders::SetExactSortingOffset(SceneObject& node, int sortingLayer)
{
    for (const Ordered& each : AllOrdered(node))
        each.SetOrder(sortingLayer);
}

void SortingOrders::SetSortingOffset(SceneObject& node, int sortOffset, bool withLimitation)
{
    // The limit is tested against the present order, so an earlier raise counts: with an offset of
    // 50, an order of 100 becomes 150 and a second call then passes over it, while 101 is not
    // raised at all.
    for (const Ordered& each : AllOrdered(node))
        if (each.Order() <= 100 || (&each.Object() == &node && !withLimitation))
            each.Raise(sortOffset);
}

void SortingOrders::SetMinimumSortingOrder(SceneObject& node, int minimumLayerOrder)
{
    ShiftTo(node, minimumLayerOrder, std::less());
}

void SortingOrders::SetMaximumSortingOrder(SceneObject& node, int maximumLayerOrder)
{
    ShiftTo(node, maximumLayerOrder, std::greater());
}

void SortingOrders::RaiseAllSortingLayersByAmount(SceneObject& node, int amount, bool includeInactive)
{
    for (const Ordered& each : AllOrdered(node, includeInactive)) {
        // The sum is checked before it is written, so that a too high order is logged with the
        // value that was asked for and then capped: 32760 raised by 10 is reported as 32770 and
        // set to 32767.
        const int order = each.Order() + amount;
        if (order > highestOrder)
            LogWarning("tried to set sorting order for " + each.Object().Name() + " to " +
                       std::to_string(order) + ". Orders above 32767 are not permitted.");
        each.SetOrder(std::min(order, highestOrder));
    }
}

}
