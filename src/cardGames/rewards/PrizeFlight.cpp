/*
 * Turns a held balance into comets that fly to the places where coins, gems and other goods are
 * shown. Fly splits the hold by currency, gives the coins and the gems to flights of their own and
 * sends the goods that remain as icons. The flights share one landing token through their
 * callbacks; when the last copy goes, `done` is posted. Course writes the timing, scale and path
 * of the chosen manner into a coin or gem flight, while the other goods use fixed settings.
 */
#include "cardGames/rewards/PrizeFlight.h"

#include "cardGames/lobby/HeaderAbovePopups.h"
#include "cardGames/rewards/ItemCometOverlay.h"
#include "engine/core/Jobs.h"

namespace cardGames {

// The order is time, scale, scaleTime, scaleDelay and path. So `bonus` flies for 0.75 seconds,
// scales by 2 over 0.3 seconds after a delay of 0.3, and has one path point.
const PrizeFlight PrizeFlight::standard{1.5F, 3, 1, 0.5F, {{0, 0}, {0.8F, 0.4F}}};
const PrizeFlight PrizeFlight::bonus{0.75F, 2, 0.3F, 0.3F, {{0.4F, 0.4F}}};
const PrizeFlight PrizeFlight::album{0.75F, 2, 0.3F, 0.3F, {}};
const PrizeFlight PrizeFlight::invite{1, 2, 0.5F, 0.5F, {{0.5F, 0.4F}}};
const PrizeFlight PrizeFlight::purchase{1, 1.5F, 0.5F, 0.5F, {{0.6F, 0.6F}}};

namespace {

constexpr int mostIcons = 3; // of one kind
constexpr float betweenKinds = 0.25F;

Ref<SceneObject> ShownPlaceOf(GoodsListType kind)
{
    const auto* place = PrizeFlight::places.Find(kind);
    const Ref<SceneObject> object = place ? (*place)() : nullptr;
    return object && object->IsShown() ? object : nullptr;
}

void FlyOtherGoods(const Ref<SceneObject>& from, const IMSGoodsList& goods,
                   const std::function<void()>& landed)
{
    float delay = 0;
    for (const auto& [kind, count] : goods.GetGoodsTypeList()) {
        // Fly sends coins and gems itself, so they must not fly a second time as icons.
        if (count < 1 || kind == GoodsListType::CoinsGood || kind == GoodsListType::AdditionalCoins ||
            kind == GoodsListType::MiniGameGems)
            continue;
        const Ref<SceneObject> place = ShownPlaceOf(kind);
        // A kind without a shown place goes to that of items. If that is hidden too, the kind is
        // skipped and the delay doesn't grow.
        const Ref<SceneObject> target = place ? place : ShownPlaceOf(GoodsListType::Items);
        if (!target)
            continue;
        HeaderAbovePopups::Raise(target);
        // The exchange hands out the old delay, so the kinds start at 0, 0.25 and 0.5 seconds and
        // so on.
        PrizeFlight::FlyIcons({.numObjects = mostIcons,
                               .startObject = from,
                               .targetObject = target,
                               .initialDelay = std::exchange(delay, delay + betweenKinds),
                               .betweenItemsDelay = 0.15F,
                               .cometScaleFactor = 1.2F,
                               .cometScaleTiming = 0.4F},
                              goods.Entry(kind, 0), Unowned(landed));
    }
}

}

void PrizeFlight::Fly(const Ref<SceneObject>& from, BalanceHold credited, Callback<> done) const
{
    // The pointer is null, but its deleter still runs when the last copy is released. If no flight
    // took a copy, that happens at the end of this call.
    const Landing landed(nullptr, [done](const void*) { engine::Post(done); });
    BalanceHold flying = credited.TakeAll();
    if (const int64_t coins = flying.Coins(); coins > 0)
        FlyCoins(from, coins, flying.Split(coins), landed);
    if (const int64_t gems = flying.Gems(); gems > 0)
        FlyGems(from, gems, flying.Split(0, gems), landed);
    const std::any others = flying.OtherGoods();
    if (const auto* goods = std::any_cast<GoodsPointer>(&others))
        FlyOtherGoods(from, **goods, [landed] {});
}

void PrizeFlight::FlyCoins(const Ref<SceneObject>& from, int64_t amount, BalanceHold flying,
                           const Landing& landed) const
{
    const CometOverlay::Flight toBox = CometOverlay::ToCoinBox();
    if (!toBox.targetObject)
        return;
    // It does nothing when called; its capture keeps the landing token alive for as long as the
    // overlay holds the callback.
    const auto release = [landed] {};
    if (const auto overlay = CometOverlay::Open(Unowned(release)))
        overlay->FlyComets(Course(toBox, from, amount, std::move(flying)));
}

// A feature's screen may count gems itself. If nothing on the screen does, a box is shown for them.
void PrizeFlight::FlyGems(const Ref<SceneObject>& from, int64_t amount, BalanceHold flying,
                          const Landing& landed) const
{
    const Ref<SceneObject> counter = ShownPlaceOf(GoodsListType::MiniGameGems);
    const bool hasBox = counter || CometOverlay::ToGemBox().targetObject;
    const auto release = [landed] {};
    const auto overlay = CometOverlay::Open(Unowned(release), !hasBox, !hasBox);
    if (!overlay)
        return;
    CometOverlay::Flight flight = CometOverlay::ToGemBox();
    if (counter)
        flight.targetObject = counter;
    else
        HeaderAbovePopups::Raise(BalanceCoinTextbox::BalanceType::Gems);
    overlay->FlyComets(Course(std::move(flight), from, amount, std::move(flying)));
}

CometOverlay::Flight PrizeFlight::Course(CometOverlay::Flight flight, const Ref<SceneObject>& from,
                                         int64_t amount, BalanceHold flying) const
{
    // The minimum is taken in 64 bits before narrowing. With a flight of 10 comets, 3 coins give 3
    // and five billion give 10.
    flight.numObjects = int(std::min<int64_t>(amount, flight.numObjects));
    flight.startObject = from;
    flight.held = std::move(flying);
    flight.flightTime = time;
    flight.cometScaleFactor = scale;
    flight.cometScaleTiming = scaleTime;
    flight.cometScaleDelay = scaleDelay;
    flight.pathPoints = path;
    return flight;
}

void PrizeFlight::FlyIcons(CometOverlay::Flight flight, const IMSGoodsList& goods, Callback<> done)
{
    const auto leading = goods.GetTypeFromGoods();
    const bool isItems = leading.type == GoodsListType::Items; // whose amount is the sum of their ids
    // Two items with the ids 7 and 9 count as 2 here, not as 16.
    const int64_t amount = isItems ? int64_t(goods.inventoryItems.size()) : goods.GetAmount();
    flight.numObjects = int(std::min<int64_t>(amount, flight.numObjects));
    if (flight.numObjects < 1 || !flight.targetObject)
        return engine::Post(done);

    flight.cometPrefab = Template::Find("rewards/ItemComet");
    // The callback owns a copy, since the caller's list may be gone before a comet is made.
    flight.cometsInstantiated = [leading, goods = std::make_shared<IMSGoodsList>(goods)](const auto& comet) {
        comet->template Get<ItemCometOverlay>()->goodView->Init(goods, leading.type, leading.index, true,
                                                                true);
    };
    if (const auto overlay = CometOverlay::Open(done, false, false))
        overlay->FlyComets(std::move(flight));
}

}
