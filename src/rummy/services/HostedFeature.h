#pragma once

#include "cardGames/lobby/MetaType.h"
#include "cardGames/services/Registry.h"
#include "common/goods/IMSGoodsList.h"
#include "features/framework/screen/FeatureController.h"
#include "foundation/Callback.h"

namespace rummy {

// A feature whose screen sells its items for gems. Its controller in the game adds it once:
//
//     HostedFeature::all.Add(this, "Picker", {.controller = this,
//                                             .goodsExchangeReceived = {this, &Picker::FlyPickers},
//                                             .gemStore = 4});
struct HostedFeature {
    Ref<features::FeatureController> controller;
    // Shows goods that the player has bought for gems, and owns already.
    Callback<GoodsPointer> goodsExchangeReceived{};
    // Returns what counts a kind of goods on the feature's screen, or null. Such goods fly there. Gems need
    // no entry: they fly to the screen's GemCounter.
    std::function<Ref<SceneObject>(GoodsListType kind)> counterOf{};
    int gemStore = -1;      // the number in the name of its gem offers' zone, as in "POG4"
    Vector2 gemBoxOffset{}; // of the gem box that its screen shows while gems fly
    // Removes from credited goods what the open screen counts by itself.
    std::function<void(IMSGoodsList& won)> removeOwnItems{};

    static inline Registry<MetaType, HostedFeature> all;
    // Returns the feature whose screen is open, perhaps behind one other popup, or null.
    static const HostedFeature* OnTop();
    // Returns what counts a kind of goods on the open feature's screen, or null.
    static Ref<SceneObject> CounterOnTop(GoodsListType kind);
};

}
