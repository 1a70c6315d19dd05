#pragma once

#include "cardGames/services/Registry.h"
#include "common/goods/IMSGoodsList.h"
#include "features/framework/host/FeatureController.h"

namespace rummy {

// A feature whose screen sells its items for gems. Its controller in the game adds it once:
//
//     HostedFeature::All.Add(this, HostedFeature::Picker,
//                            {.controller = this, .goodsExchangeReceived = {this, &Picker::FlyPickers}});
struct HostedFeature {
    enum Feature { Undefined, Monopoly, Bingo, Picker, MiniGame };

    Ref<features::FeatureController> controller;
    // Shows goods that the player has bought for gems, and owns already.
    Callback<GoodsPointer> goodsExchangeReceived{};
    // Returns where gems land on the feature's screen. Without it they land in the header's box.
    std::function<Ref<SceneObject>()> gemCometTarget{};
    // The locations of offers for items that the player lacks.
    std::vector<std::string> shortageLocations{};

    static inline Registry<Feature, HostedFeature> All;
    // Returns the feature whose screen is open, perhaps behind one other popup.
    static Feature OnTop();
};

}
