#pragma once

#include "common/goods/IMSGoodsList.h"

#include "engine/core/Event.h"
#include "engine/scene/Routine.h"

// Albums of cards to collect. Their states are the server's letters: "I" in progress, "C" complete with a
// prize to collect, "A" awarded, and for albums "R" when their time is over.
namespace common {

struct CollectiblesCardModel {
    int32_t id = 0;
    std::string cardName;
    int32_t rarity = 0;  // from 1
    int32_t counter = 0; // how many the player has
    bool isNew = false;  // the player has not seen it yet
};

struct CollectiblesSetModel {
    bool IsCompleted() const { return state != "I"; }
    int32_t SetCounter() const; // how many different cards the player has
    bool HasNewCard() const;
    int32_t CardsLeft() const { return int32_t(setCards.size()) - SetCounter(); }
    int32_t CardsLeftWithRarity(int32_t rarity) const; // 0 once the prize was awarded
    int32_t CardsLeftUnderRarity(int32_t rarity) const;
    const CollectiblesCardModel* GetCard(int32_t cardId) const; // or null

    int32_t id = 0;
    int32_t orderId = 0;
    int32_t clientAssetIndex = 0;
    std::string setName;
    std::string state;
    std::shared_ptr<IMSGoodsList> prizes;
    std::vector<CollectiblesCardModel> setCards;
};

// An unopened pack, or a wild card, which the player turns into a card of their choice.
struct CollectiblesPackModel {
    void SetPackExpiration(int32_t seconds);
    bool IsExpired() const; // only wild cards expire

    int32_t id = 0;
    int32_t numberOfBonusCards = 0;
    int32_t rarityManiaBonus = 0;
    int32_t maxRarity = 0;
    bool isJoker = false;
    int32_t packExpiration = 0;      // in seconds, as received
    DateTime packExpirationDateTime; // local
    bool containsBingoItems = false;
};

class CollectiblesAlbumModel : public Owner {
public:
    void SetPacks(std::vector<CollectiblesPackModel> list);                     // all that the player has
    const std::vector<CollectiblesPackModel>& Packs() const { return m_packs; } // the best ones first
    void AddPacks(int32_t count);  // The next list will have them.
    int32_t NumberOfPacks() const; // without the wild cards that have expired
    Event<int32_t> OnPacksAmountChanged;
    // The wild cards that have not expired, the one that expires next first.
    std::vector<CollectiblesPackModel> Jokers() const;
    int32_t GetNonJokerPacksCount() const;
    // Returns the pack to open next: one with bingo items if there is any, then the best.
    const CollectiblesPackModel* PackOfRarity(int32_t maxRarity) const; // or null
    // Removes the best one of those that share this id.
    std::optional<CollectiblesPackModel> TakePack(int32_t packId, bool isJoker);

    bool HasBegun() const { return endDate > 0; } // An album without an end has only been announced.
    bool IsAlbumEnded() const;
    bool IsCompleted() const { return std::ranges::all_of(sets, &CollectiblesSetModel::IsCompleted); }
    bool HasCards() const { return std::ranges::any_of(sets, &CollectiblesSetModel::SetCounter); }
    bool HasPrize() const; // for a set or for the whole album, and the player has not collected it
    CollectiblesSetModel* GetSet(int32_t setId); // or null
    // The others, which follow them, are locked.
    int32_t OpenSets() const { return std::min(numberOfSets, int32_t(sets.size())); }
    int32_t CardsLeftUnderRarity(int32_t rarity) const;
    int64_t CollectedPrizesAmount() const; // the coins of the completed sets
    void ClearAllNewFlagsFromCards();
    bool HasGiftStars() const { return disposedStars >= starsThreshold; }
    // Returns the seconds until the next gifts come. The player needs the stars for them, too.
    int64_t UntilGift() const;

    int32_t id = 0;
    int32_t numberOfSets = 0;
    int64_t startDate = 0; // in Unix seconds, as are the others
    int64_t endDate = 0;
    int64_t previewDate = 0;
    int64_t postViewDate = 0;
    bool isAssignedByClientAlbum = false; // the player asked for it
    std::string albumName;
    int32_t clientDisplayOrder = 0;
    int32_t clientAsset = 0;
    std::string state;
    std::shared_ptr<IMSGoodsList> albumAndSetsGoods; // all prizes together
    std::shared_ptr<IMSGoodsList> albumGoods;        // for the complete album
    std::vector<CollectiblesSetModel> sets;
    int32_t totalNumberOfCards = 0;
    int32_t collectedNumberOfCards = 0;

    // The album's gift, which is unlocked with the stars from duplicate cards.
    int32_t disposedStars = 0;
    int32_t starsThreshold = 0;
    int64_t cooldownEndDate = 0;
    int32_t giftLevel = 0;
    int32_t currentGiftPoints = 0;
    int32_t targetGiftPoints = 0;
    int64_t maxPrize = 0;
    std::shared_ptr<IMSGoodsList> giftGoodsPrize;

private:
    void OnPacksChanged();
    Routine OnExpired(double seconds);

    std::vector<CollectiblesPackModel> m_packs;
    int32_t m_packsSinceList = 0;
    Routine m_expiration; // of the next wild card
};

}
