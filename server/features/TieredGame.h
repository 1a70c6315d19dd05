#pragma once

#include "server/features/MatchItems.h"
#include "server/features/Seasons.h"
#include "server/services/Service.h"

#include <functional>
#include <optional>

namespace server {

// A game whose seasons are divided into tiers. Each tier has a prize, and after the last one comes the grand
// prize. A move costs something that the player owns and also wins at the card tables, such as a roll of the
// die; the game's goods are these moves.
//
// The record holds the "tier" from 1 with its "state", the state of the "grand" prize, and the "items"
// towards the next moves.
class TieredGame : public Service {
public:
    void EnterSeasons(Player& player) override { Enter(player); }
    bool TakeGoods(Player&, const Json& entry, Json& granted) override;
    void OnMatchEnded(const SeatedPlayer&, bool isForfeit, Json&) override;

protected:
    struct Setup {
        std::string name; // of the record
        std::string feature;
        std::string path; // of the commands
        std::string cheatPath;
        std::string move;  // the goods code of a move
        std::string award; // the message that tells of the moves that a match has brought
        int event;         // the client's number for what brings items at the tables
    };
    // The client's letters for the state of a tier or of the grand prize. Each game has more of its own.
    static constexpr const char* openState = "I";
    static constexpr const char* wonState = "C"; // waits for its collection

    // The player's game during one command.
    struct Game {
        Player& player;
        Json& record;
        Season season;

        bool Is(const char* member, const char* state) const { return record[member].Text() == state; }
        int Tier() const { return record["tier"].Int(); }
    };
    using Command = std::function<Json(Game&, const Json& body)>;

    TieredGame(World& world, Setup setup);

    // Prepares the empty record of a new season.
    virtual void Begin(Game&) = 0;

    // Goes on after the prize of the tier, or the grand prize, has been collected.
    virtual void GoOn(Game&, bool isGrand) = 0;

    // Returns nullopt below the level, and between two seasons.
    std::optional<Game> Enter(Player&);

    void AddCommand(const std::string& name, Command command);
    template <class Derived>
    void AddCommand(const std::string& name, Json (Derived::*command)(Game&, const Json&))
    {
        AddCommand(name, Command(std::bind_front(command, static_cast<Derived*>(this))));
    }
    void AddCheat(const std::string& name, std::function<void(Game&, const Json& body)> change);

    int LastTier() const { return int(m_data["tiers"].Count()); }
    // Tiers beyond the last one are like it.
    const Json& TierOf(const Json& record) const;
    Json DescribeGrandPrize(const Game&) const;

    Json Moves(int64_t quantity) const; // as a goods list
    int64_t MovesOf(const Player&) const;
    void SetMoves(Player&, int64_t quantity) const;

    const Setup m_setup;
    const Json m_data;
    const Seasons m_seasons{m_data};
    const MatchItems m_items{m_data["match"], m_setup.event};
};

}
