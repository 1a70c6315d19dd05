#pragma once

#include "rummy/models/RummyTable.h"
#include "rummy/models/RummyWorld.h"

#include "cardGames/endGame/StarsDataContainer.h"
#include "cardGames/models/ModelManager.h"

namespace rummy {

class RummyActiveMatch final : public ActiveMatch {
public:
    using ActiveMatch::ActiveMatch;
    std::shared_ptr<RummySitAndGoMatch> GetRummyMatch() const
    {
        return std::dynamic_pointer_cast<RummySitAndGoMatch>(match);
    }
};

// The rummy part of the model hub: the lobby's table offers by id, and the game at the table.
class RummyModelManager final : public ModelManager {
    COMPONENT(RummyModelManager)

public:
    static Ref<RummyModelManager> Instance() { return ModelManager::Instance().As<RummyModelManager>(); }

    // A user that is not a RummyUser is treated as null.
    void SetUser(std::shared_ptr<User> user) override;
    std::shared_ptr<RummyUser> GetUser() const { return std::static_pointer_cast<RummyUser>(user); }

    std::shared_ptr<RummyTable> GetTable() const { return std::dynamic_pointer_cast<RummyTable>(table); }
    void ClearCachedUsersStats(); // of both seats

    // Of several offers with the same id, the last one in the lobby wins. Offers outside the lobby are
    // searched last.
    std::shared_ptr<RummySitAndGoMatch> GetSingleRummyMatch(const std::string& matchId) const;
    std::shared_ptr<Match> GetSingleMatch(const std::string& matchId) const override
    {
        return GetSingleRummyMatch(matchId);
    }
    bool RefreshHasStarMatch();

    // Returns the table offer that is being played, or null.
    std::shared_ptr<RummySitAndGoMatch> ActiveRummyMatch() const;
    // Returns the type of the running match, or of the last table. Without either it is regular gin.
    GameType CurrentGameType() const;
    Variant GetCurrentGameVariant() const;
    StarsDataContainer GetStarsDataInGame() const;

    std::map<std::string, std::shared_ptr<RummySitAndGoMatch>> cachedSingleMatches; // not in the lobby
    std::string loginToken;
    std::int32_t worldIndexForLastMatch = 0; // where the player last moved to or joined a table
    std::string initialRoom = "-1";          // that the lobby opens first
    std::int32_t initialTabID = -1;          // and its tab, until it has been opened
    bool hasStarMatches = false;

    // For trying out the lobby: rooms without an id get invented stars levels, and every room keeps at most
    // `maxPages` pages.
    bool fakeStarsData = false;
    int maxPages = 3;

private:
    std::shared_ptr<RummySitAndGoMatch> CurrentMatch() const;
};

}
