#pragma once

#include "server/services/Service.h"

namespace server {

// Keeps how a player's matches have ended until the client says that it has shown that. Whoever was away is
// told at the next sign-in.
//
// The record holds the "open" reports in the form that the client gets, and the "running" match, which only a
// server that was killed leaves behind.
class MatchReports : public Service {
public:
    explicit MatchReports(World& world);

    // Reports the running match as called off. The goods are the buy-in that the player has got back.
    static void KeepCalledOff(Player& player, const Json& goods);

    void AddToMatchStart(const SeatedPlayer& who, Json& data) override;
    void OnMatchEnded(const SeatedPlayer& who, bool isForfeit, Json& data) override;
    void AddToLogin(Player& player, Json& reply) override;

private:
    static void Keep(Player& player, Json report);
    Json Describe(Player& player);
    Json Drop(Player& player, const Json& body);
};

}
