#pragma once

#include "cardGames/cards/CardsList.h"
#include "cardGames/models/User.h"
#include "cardGames/models/World.h"

namespace cardGames {

// The table at which the player sits. The server has its own seat numbers; locally the player's seat is 0.
class Table : public Owner {
public:
    virtual int32_t ServerToLocalPos(int32_t server_position) const = 0;
    virtual int32_t LocalToServerPos(int32_t local_position) const = 0;
    virtual std::shared_ptr<User> GetUser(int32_t index) const = 0;
    virtual int32_t GetScore(int32_t) const { return 0; }

    float time_left_on_timer = -1; // of the turn, in seconds
    float total_time_on_timer = -1;
    int32_t dealer = -1;
    CardsList m_thrown_cards = CardsList(4); // no card yet
    int32_t m_curr_round = 0;
    int32_t m_curr_player_turn = 0; // how often the turn has passed to the player in this match
    int32_t m_server_to_local_pos = 0;
    std::string m_game_id;
    int32_t QuitPenalty = 0;
    bool IsCapReachedOrOverriden = false; // no more coins for points
    int64_t StarsTotalLoss = 0;
    float QuitMultiplier = 0;
};

// The match that is being played.
class ActiveMatch {
public:
    explicit ActiveMatch(std::shared_ptr<Match> m_match) : match(std::move(m_match)) {}
    virtual ~ActiveMatch() = default;

    int32_t m_game_trans_id = 0;
    std::string m_game_id;
    std::shared_ptr<Match> match;
    bool usesVoucher = false;
};

}
