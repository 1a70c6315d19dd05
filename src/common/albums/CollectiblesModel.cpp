/*
 * Finds the newest album and applies the server's replies to one. Stars, states and gift progress
 * are taken over from the reply, whereas the card counters are raised here, one for each drawn
 * card that the album knows.
 */
#include "common/albums/CollectiblesModel.h"

#include "common/base/Log.h"

namespace common {

CollectiblesModel::AlbumPointer CollectiblesModel::GetCurrentAlbum() const
{
    AlbumPointer current;
    // Because of >=, the later of two albums with the same id wins.
    for (const auto& album : albums)
        if (!current || album->id >= current->id)
            current = album;
    return current;
}

void CollectiblesModel::OnPackOpened(CollectiblesAlbumModel& album, const CollectiblesOpenPackModel& opened)
{
    album.disposedStars = opened.disposedStars;
    if (opened.collectedNumberOfCards > 0)
        album.collectedNumberOfCards = opened.collectedNumberOfCards;
    if (album.sets.size() != opened.setStates.size())
        LogError("The opened pack and the album have different counts of sets");
    // "C" is also the state of a set or an album whose prize was collected.
    const auto update = [](std::string& state, const std::string& reply) {
        // A set in "A" stays there when the reply says "C"; another letter would replace it.
        if (reply != "C" || state != "A")
            state = reply;
    };
    for (const auto& [setId, state] : opened.setStates)
        if (const auto set = album.GetSet(setId))
            update(set->state, state);
    update(album.state, opened.albumState);

    for (const CollectiblesDrawingData& drawn : opened.collectiblesDrawingsData) {
        const auto set = album.GetSet(drawn.setId);
        if (!set)
            continue;
        const auto card = std::ranges::find(set->setCards, drawn.cardId, &CollectiblesCardModel::id);
        // The old count decides: a first copy goes from 0 to 1 and is new if the set has prizes.
        // The counter rises even if it has none, and drawn.isNew is not consulted.
        if (card != set->setCards.end())
            card->isNew = card->counter++ == 0 && !set->prizes->IsEmpty();
    }
}

// Only the progress towards the next gift is taken over; receivedGoods and coinBalanceAfter are
// left to the caller.
void CollectiblesModel::OnGiftOpened(CollectiblesAlbumModel& album, const GiftModel& gift)
{
    album.giftLevel = gift.giftLevel;
    album.disposedStars = gift.disposedStars;
    album.cooldownEndDate = gift.cooldownEndDate;
    album.currentGiftPoints = gift.currentGiftPoints;
    album.targetGiftPoints = gift.targetGiftPoints;
    album.maxPrize = gift.maxPrize;
    album.starsThreshold = gift.starsThreshold;
    album.giftGoodsPrize = gift.giftGoodsPrize;
}

}
