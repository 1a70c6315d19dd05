#pragma once

#include "common/goods/IMSGoodsList.h"

// The results of album actions.
namespace common {

struct CollectiblesSetState {
    int32_t setId = 0;
    std::string setState;
};

// A card drawn from a pack.
struct CollectiblesDrawingData {
    int32_t cardId = 0;
    int32_t setId = 0;
    int32_t setOrderId = 0;
    bool isNew = false; // the first of its kind
};

struct AdditionalCollectibleRewards {
    enum class AdditionalRewardTypes : int32_t { Bingo };

    int32_t rarity = 0;
    int32_t quantity = 0;
    AdditionalRewardTypes rewardType{};
};

// An opened pack, or a used wild card.
struct CollectiblesOpenPackModel {
    int32_t albumId = 0;
    int32_t packId = 0;
    int32_t disposedStars = 0; // this and the next are the album's
    int32_t collectedNumberOfCards = 0;
    std::vector<CollectiblesDrawingData> collectiblesDrawingsData; // in the order of drawing
    std::vector<CollectiblesSetState> setStates;
    std::string albumState;
    std::optional<std::vector<AdditionalCollectibleRewards>> additionalRewards;

    int32_t BingoItems() const // that the pack held beside its cards
    {
        int32_t items = 0;
        if (additionalRewards)
            for (const auto& reward : *additionalRewards)
                items += reward.quantity;
        return items;
    }
};

// The opened gift of an album, and the progress towards the next one.
struct GiftModel {
    int32_t albumId = 0;
    std::shared_ptr<IMSGoodsList> receivedGoods;
    std::vector<std::shared_ptr<IMSGoodsList>> remainingGoods; // in the gifts that were not chosen
    std::shared_ptr<IMSGoodsList> giftGoodsPrize;              // the best that the next one may hold
    int32_t disposedStars = 0;
    int32_t starsThreshold = 0;
    int64_t cooldownEndDate = 0; // in Unix seconds
    int32_t giftLevel = 0;
    int32_t currentGiftPoints = 0;
    int32_t targetGiftPoints = 0;
    int64_t maxPrize = 0;
    int64_t coinBalanceAfter = -1; // -1 if the server sends none
};

// The prize of a complete set or album.
struct ClaimedPrize {
    std::shared_ptr<IMSGoodsList> goods;
    int64_t coinBalanceAfter = -1; // as above
};

struct BoosterUserData {
    int32_t boosterId = 0;
    int64_t boosterExpiration = 0; // in Unix seconds
};

}
