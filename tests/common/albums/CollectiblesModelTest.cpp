/*
 * Checks the rules of the card albums: which album is current, which cards a wild card can become,
 * which pack is opened first and what an opened pack changes. The static helpers build albums,
 * sets and packs with just the values that a rule looks at. The last test applies a whole reply to
 * an album, including entries that match nothing in it.
 */
#include "engine/WorldTest.h"

#include "common/albums/CollectiblesModel.h"

using namespace common;

namespace collectiblesModelTest {

class CollectiblesModelTest : public WorldTest {
protected:
    static std::shared_ptr<CollectiblesAlbumModel> Album(int id)
    {
        auto album = std::make_shared<CollectiblesAlbumModel>();
        album->id = id;
        return album;
    }
    // A card for each pair of rarity and count.
    static CollectiblesSetModel Set(int id, std::string state, const std::vector<std::pair<int, int>>& cards,
                                    int64_t prize = 0)
    {
        CollectiblesSetModel set;
        set.id = id;
        set.state = std::move(state);
        set.prizes = std::make_shared<IMSGoodsList>();
        if (prize > 0)
            set.prizes->SetCoinsValue(prize);
        // The first number of a card is its place in the set, counted from 1; drawings refer to
        // it.
        for (const auto& [rarity, counter] : cards)
            set.setCards.push_back({int(set.setCards.size()) + 1, "", rarity, counter});
        return set;
    }
    static CollectiblesPackModel Pack(int id, int rarity, int bonusCards = 0, int mania = 0,
                                      bool hasBingo = false)
    {
        CollectiblesPackModel pack;
        pack.id = id;
        pack.maxRarity = rarity;
        pack.numberOfBonusCards = bonusCards;
        pack.rarityManiaBonus = mania;
        pack.containsBingoItems = hasBingo;
        return pack;
    }
};

TEST_F(CollectiblesModelTest, TheCurrentAlbumHasTheHighestId)
{
    CollectiblesModel model;
    EXPECT_EQ(model.GetCurrentAlbum(), nullptr);
    // Two albums share the highest id, and the later one wins.
    model.albums = {Album(3), Album(7), Album(7), Album(5)};
    EXPECT_EQ(model.GetCurrentAlbum(), model.albums[2]);
}

TEST_F(CollectiblesModelTest, CountsTheCardsThatAWildCardCanBecome)
{
    // Counts cards with a counter of 0 and a rarity strictly below the limit. For 3 these are the
    // first two; the third is already owned. For 6 the card of rarity 5 joins them.
    const auto set = Set(1, "I", {{1, 0}, {2, 0}, {2, 1}, {5, 0}});
    EXPECT_EQ(set.CardsLeftUnderRarity(1), 0);
    EXPECT_EQ(set.CardsLeftUnderRarity(3), 2);
    EXPECT_EQ(set.CardsLeftUnderRarity(6), 3);
    EXPECT_EQ(Set(1, "A", {{1, 0}}).CardsLeftUnderRarity(6), 0) << "its prize was awarded";
}

TEST_F(CollectiblesModelTest, OpensTheBestPackOfARarity)
{
    const auto album = Album(1);
    CollectiblesPackModel joker = Pack(6, 2, 9);
    joker.isJoker = true;
    // Among the packs of rarity 2, bonus cards count before the mania bonus: 2 and 3 beat 1 in
    // spite of its 5, and the mania bonus then decides for 3. The joker is passed over although it
    // has 9 bonus cards.
    album->SetPacks({Pack(1, 2, 0, 5), Pack(2, 2, 2), Pack(3, 2, 2, 3), Pack(4, 3, 9), joker});
    EXPECT_EQ(album->PackOfRarity(2)->id, 3);
    album->SetPacks({Pack(1, 2, 3), Pack(2, 2, 0, 0, true)});
    EXPECT_EQ(album->PackOfRarity(2)->id, 2) << "bingo items come first";
    EXPECT_EQ(album->PackOfRarity(1), nullptr);
    // With equal ids the better pack must be taken, not the first.
    album->SetPacks({Pack(1, 2), Pack(1, 2, 0, 0, true)});
    EXPECT_TRUE(album->TakePack(1, false)->containsBingoItems) << "packs of one kind may share their id";
}

TEST_F(CollectiblesModelTest, AnOpenedPackChangesItsAlbum)
{
    const auto album = Album(1);
    album->collectedNumberOfCards = 4;
    // One set for each case: open with a prize, already complete, without a prize, and already
    // awarded.
    album->sets = {Set(1, "I", {{1, 0}, {1, 1}}, 100), Set(2, "C", {{1, 1}}, 100), Set(3, "I", {{1, 0}}),
                   Set(4, "A", {{1, 1}}, 100)};
    CollectiblesOpenPackModel opened;
    opened.disposedStars = 7;
    opened.albumState = "I";
    // Set 1 becomes C, but set 4 stays A, since a late C must not bring back a prize that was
    // awarded. Set 9 doesn't exist and is ignored.
    opened.setStates = {{1, "C"}, {2, "C"}, {3, "I"}, {4, "C"}, {9, "C"}};
    // Each pair is a card and its set: {2, 1} is the second card of set 1, whose counter goes from
    // 1 to 2. It was owned before and so isn't new, unlike the first card.
    opened.collectiblesDrawingsData = {{1, 1}, {2, 1}, {1, 3}, {5, 1}, {1, 9}}; // the last two are unknown
    CollectiblesModel::OnPackOpened(*album, opened);
    EXPECT_EQ(album->disposedStars, 7);
    EXPECT_EQ(album->collectedNumberOfCards, 4) << "the reply has no number";
    std::string states;
    for (const CollectiblesSetModel& set : album->sets)
        states += set.state;
    EXPECT_EQ(states, "CCIA") << "A prize waits until it is collected.";
    EXPECT_TRUE(album->sets[0].setCards[0].isNew);
    EXPECT_EQ(album->sets[0].setCards[1].counter, 2);
    EXPECT_FALSE(album->sets[0].setCards[1].isNew);
    EXPECT_FALSE(album->sets[2].setCards[0].isNew) << "its set has no prize";
}

}
