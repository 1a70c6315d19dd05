#include "rummy/models/RummyModelManager.h"

#include "rummy/models/RummyPlayer.h"

#include "engine/scene/Members.h"

namespace rummy {

REGISTER_COMPONENT(RummyModelManager)

void RummyModelManager::SetUser(std::shared_ptr<User> user)
{
    m_user = std::dynamic_pointer_cast<RummyUser>(user);
}

void RummyModelManager::ClearCachedUsersStats()
{
    if (!m_table)
        return;
    for (const int seat : {0, 1}) {
        if (const auto user = m_table->GetUser(seat))
            user->m_stats = nullptr;
    }
}

std::shared_ptr<RummySitAndGoMatch> RummyModelManager::GetSingleRummyMatch(const std::string& match_id) const
{
    std::shared_ptr<RummySitAndGoMatch> found;
    for (const auto& world : m_worlds) {
        const auto* rummyWorld = dynamic_cast<const RummyWorld*>(world.get());
        if (!rummyWorld)
            continue;
        for (auto& match : rummyWorld->GetSingleMatches()) {
            if (match->m_id == match_id)
                found = std::move(match);
        }
    }
    if (found)
        return found;
    const auto cached = m_cached_single_matches.find(match_id);
    return cached == m_cached_single_matches.end() ? nullptr : cached->second;
}

bool RummyModelManager::RefreshHasStarMatch()
{
    HasStarMatches = std::ranges::any_of(m_worlds, [](const auto& world) {
        const auto* rummyWorld = dynamic_cast<const RummyWorld*>(world.get());
        return rummyWorld && world->m_worldType == RummyWorld::WorldTypes::Regular &&
               std::ranges::any_of(rummyWorld->GetSingleMatches(),
                                   [](const auto& match) { return match->IsStarsMatch(); });
    });
    return HasStarMatches;
}

std::shared_ptr<RummySitAndGoMatch> RummyModelManager::CurrentMatch() const
{
    return m_active_match ? std::dynamic_pointer_cast<RummySitAndGoMatch>(m_active_match->match)
                          : GetSingleRummyMatch(m_lastTableID);
}

GameType RummyModelManager::GetCurrGameType() const
{
    const auto match = CurrentMatch();
    return match ? match->GameType : GameType::Gin;
}

Variant RummyModelManager::GetCurrentGameVariant() const
{
    const auto match = CurrentMatch();
    return match ? match->Variant : Variant::Regular;
}

StarsDataContainer RummyModelManager::GetStarsDataInGame() const
{
    const auto match =
        m_active_match ? std::dynamic_pointer_cast<SingleMatch>(m_active_match->match) : nullptr;
    const std::int32_t ours = m_table ? m_table->GetScore(0) : 0;
    const std::int32_t theirs = m_table ? m_table->GetScore(1) : 0;
    return {match ? *match : SingleMatch(), m_table.get(), ours, theirs, ours < theirs};
}

}
