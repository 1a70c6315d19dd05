#pragma once

#include "cardGames/models/ItemsInventory.h"
#include "cardGames/models/RoundData.h"
#include "cardGames/models/Table.h"

#include "common/avatars/MAvatarData.h"
#include "common/rewards/Bonus.h"
#include "common/services/VersionData.h"
#include "common/social/SocialModel.h"

#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"

namespace common {
struct Cashier;
class VouchersGroup;
}

namespace cardGames {

struct Booster {
    enum class Group : int32_t { Group1, Group2 };

    std::string id;
    Group boosterGroup{};
    float expiry = 0;
    int32_t priority = 0;
};

// What the player had before the end of a match, from which that is animated.
struct LastProgress {
    int64_t xp = 0;      // in the level
    int64_t levelXP = 0; // that completes the level; 0 if unknown
    int64_t level = 0;
    int64_t coins = 0;
};

// Owns the data from the servers that every subject shares, for the whole run: the player, the lobby, the
// live table, bonuses and the rest. Parsers fill it; controllers and views read it. Each game derives its own
// class. A feature's data belongs to its controller.
class ModelManager : public Component,
                     public SingleInstance<ModelManager, engine::InstancePolicy::FirstStays>,
                     private MAvatarData::Player {
    COMPONENT(ModelManager)

public:
    static bool IsUserIDSet();
    virtual void SetUser(std::shared_ptr<User> user) = 0;

    // Returns the table offer with that id, or null.
    virtual std::shared_ptr<Match> GetSingleMatch(const std::string& id) const = 0;
    std::shared_ptr<World> GetFirstWorld() const; // of the regular ones
    std::shared_ptr<World> GetWorldById(std::string_view worldId) const;

    void SetCashier(std::shared_ptr<Cashier> cashier); // null keeps the old one
    std::shared_ptr<Bonus> FindBonus(Bonus::BonusTypes type, int32_t subType) const;

    int32_t NewDecks() const { return m_newDecks; } // awarded and not seen yet
    void SetNewDecks(int32_t count);
    Event<> OnNewDeckArrived;
    void SetActiveDeck(std::shared_ptr<CardDeckModel> deck);

    void SaveLastProgress(); // the coins that the header shows, just before the match changes them

    // Returns a random level for a bot, which rises with the buy-in.
    static int32_t GetRandomBotLevel(const Match& match);

    std::shared_ptr<User> user; // the signed-in player
    std::vector<std::shared_ptr<World>> worlds;
    std::string initialWorldId;    // the world to open first
    int32_t initialWorldIndex = 0; // its index in the lobby
    int32_t calculatedWorldID = 0;
    std::shared_ptr<Table> table;
    std::shared_ptr<ActiveMatch> activeMatch;
    RoundData roundData;
    int32_t winsInRow = 0;
    std::string lastGameID;  // of the match at the table, or of the one to return to; "0" if it is gone
    std::string lastTableID; // of that match's offer
    int32_t totalNumOfGames = 0;
    bool isKnockActive = false;

    LastProgress lastProgress;

    SocialModel socialModel;
    MAvatarData avatarData{this};
    VersionData versionData;
    std::shared_ptr<Cashier> cashier;
    std::vector<std::shared_ptr<Bonus>> bonuses;
    std::vector<std::shared_ptr<VouchersGroup>> vouchers;
    std::vector<Booster> boosters;
    ItemsInventory inventory;
    std::shared_ptr<CardDeckModel> activeDeck;
    int32_t guaranteedPack = 0; // album packs that every match is guaranteed to bring

private:
    int32_t PlayerLevel() const override { return user ? user->GetLevel() : 1; }
    bool PlayerOwns(const std::string& inventoryId) const override { return inventory.HasItem(inventoryId); }

    int32_t m_newDecks = 0;
};

}
