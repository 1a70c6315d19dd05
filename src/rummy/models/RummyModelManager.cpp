/*
 * Answers which table is being played and what its rules are, with lobby offers and defaults to
 * fall back on when no match runs. CurrentMatch is the common source for game type and variant: it
 * takes the active match, or else looks up the last table. Worlds and matches are cast to rummy's
 * types, and those of another kind are passed over. SetUser also ties the crash report values to
 * the player.
 */
#include "rummy/models/RummyModelManager.h"

#include "common/base/Log.h"
#include "rummy/models/RummyPlayer.h"

#include "engine/scene/Members.h"

namespace rummy {

REGISTER_COMPONENT(RummyModelManager, fakeStarsData, maxPages)

void RummyModelManager::SetUser(std::shared_ptr<User> user)
{
    const auto player = std::dynamic_pointer_cast<RummyUser>(user);
    this->user = player;
    if (!player)
        return;
    // Crash reports tell of this player, and not of those at the table.
    const auto report = [player = player.get()] {
        SetCrashValue("balance", std::to_string(player->GetCoins()));
        SetCrashValue("level", std::to_string(player->GetLevel()));
    };
    // The callbacks hold a plain pointer because the player itself stores them: a shared one would
    // keep the player alive through its own events.
    player->OnBalanceChange.Add(this, report);
    player->OnXPChange.Add(this, report);
    // The first call fills in the values before anything has changed.
    report();
}

void RummyModelManager::ClearCachedUsersStats()
{
    if (!table)
        return;
    for (const int seat : {0, 1}) {
        if (const auto user = table->GetUser(seat))
            user->stats = nullptr;
    }
}

std::shared_ptr<RummySitAndGoMatch> RummyModelManager::GetSingleRummyMatch(const std::string& matchId) const
{
    std::shared_ptr<RummySitAndGoMatch> found;
    for (const auto& world : worlds) {
        const auto* rummyWorld = dynamic_cast<const RummyWorld*>(world.get());
        if (!rummyWorld)
            continue;
        for (auto& match : rummyWorld->GetSingleMatches()) {
            if (match->id == matchId)
                found = std::move(match);
        }
    }
    if (found)
        return found;
    const auto cached = cachedSingleMatches.find(matchId);
    return cached == cachedSingleMatches.end() ? nullptr : cached->second;
}

bool RummyModelManager::RefreshHasStarMatch()
{
    hasStarMatches = std::ranges::any_of(worlds, [](const auto& world) {
        const auto* rummyWorld = dynamic_cast<const RummyWorld*>(world.get());
        return rummyWorld && world->worldType == RummyWorld::WorldTypes::Regular &&
               std::ranges::any_of(rummyWorld->GetSingleMatches(),
                                   [](const auto& match) { return match->IsStarsMatch(); });
    });
    return hasStarMatches;
}

std::shared_ptr<RummySitAndGoMatch> RummyModelManager::ActiveRummyMatch() const
{
    const auto active = std::dynamic_pointer_cast<RummyActiveMatch>(activeMatch);
    return active ? active->GetRummyMatch() : nullptr;
}

std::shared_ptr<RummySitAndGoMatch> RummyModelManager::CurrentMatch() const
{
    // A running match that is not a rummy one yields null here, and the last table is not
    // consulted.
    return activeMatch ? ActiveRummyMatch() : GetSingleRummyMatch(lastTableID);
}

GameType RummyModelManager::CurrentGameType() const
{
    const auto match = CurrentMatch();
    return match ? match->gameType : GameType::Gin;
}

Variant RummyModelManager::GetCurrentGameVariant() const
{
    const auto match = CurrentMatch();
    return match ? match->variant : Variant::Regular;
}

StarsDataContainer RummyModelManager::GetStarsDataInGame() const
{
    const auto match = activeMatch ? std::dynamic_pointer_cast<SingleMatch>(activeMatch->match) : nullptr;
    const std::int32_t ours = table ? table->GetScore(0) : 0;
    const std::int32_t theirs = table ? table->GetScore(1) : 0;
    // Without a match or a table, an empty match and zero scores take their place. The last value
    // tells whether we are behind: 40 to 55 gives true, a tie gives false.
    return {match ? *match : SingleMatch(), table.get(), ours, theirs, ours < theirs};
}

}
