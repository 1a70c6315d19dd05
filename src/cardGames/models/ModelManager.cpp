/*
 * Looks up and updates the shared game data. Lookups go through FirstThat, which returns null when
 * nothing fits, so callers have to check the result. Setters store the new value before they raise
 * an event, so listeners already read the new state.
 */
#include "cardGames/models/ModelManager.h"

#include "common/base/Log.h"
#include "engine/data/Random.h"

#include "engine/scene/Members.h"
#include "foundation/BalanceHold.h"

namespace cardGames {

namespace {

template <class Thing, class Test>
std::shared_ptr<Thing> FirstThat(const std::vector<std::shared_ptr<Thing>>& things, Test test)
{
    // The first match wins, so the order of the list decides between several that fit.
    const auto found = std::ranges::find_if(things, test);
    return found == things.end() ? nullptr : *found;
}

}

REGISTER_COMPONENT(ModelManager)

bool ModelManager::IsUserIDSet()
{
    const auto models = Instance();
    return models && models->user && models->user->userId != 0;
}

std::shared_ptr<World> ModelManager::GetFirstWorld() const
{
    return FirstThat(worlds,
                     [](const auto& world) { return world->worldType == World::WorldTypes::Regular; });
}

std::shared_ptr<World> ModelManager::GetWorldById(std::string_view worldId) const
{
    return FirstThat(worlds, [&](const auto& world) { return world->id == worldId; });
}

void ModelManager::SetCashier(std::shared_ptr<Cashier> cashier)
{
    if (cashier)
        this->cashier = std::move(cashier);
}

std::shared_ptr<Bonus> ModelManager::FindBonus(Bonus::BonusTypes type, int32_t subType) const
{
    return FirstThat(bonuses,
                     [&](const auto& bonus) { return bonus->Type() == type && bonus->SubType() == subType; });
}

void ModelManager::SetNewDecks(int32_t count)
{
    // The event is raised even if the count is unchanged or 0.
    m_newDecks = count;
    OnNewDeckArrived.Raise();
}

void ModelManager::SetActiveDeck(std::shared_ptr<CardDeckModel> deck)
{
    activeDeck = std::move(deck);
    if (user)
        user->deckModel = activeDeck;
    Log("The deck in play: " + activeDeck->id);
}

void ModelManager::SaveLastProgress()
{
    // Coins on hold are subtracted from the balance; the other fields of lastProgress keep their
    // values.
    lastProgress.coins = user ? user->GetCoins() - BalanceHold::AllCoins() : 0;
}

int32_t ModelManager::GetRandomBotLevel(const Match& match)
{
    static constexpr struct {
        int32_t buyInBelow, lowest, highest;
    } levels[] = {
        {500, 5, 25},      {1000, 10, 30},     {2500, 15, 35},     {5000, 20, 50},
        {10000, 25, 55},   {20000, 30, 60},    {50000, 40, 90},    {100000, 45, 100},
        {150000, 50, 120}, {1000000, 60, 150}, {6000000, 90, 200}, {INT32_MAX, 120, 300},
    };
    // Finds the first row whose limit is above the buy-in. A buy-in of 499 gives levels 5 to 25,
    // but 500 already gives 10 to 30.
    const auto* row =
        std::ranges::upper_bound(levels, match.buyIn, {}, [](const auto& level) { return level.buyInBelow; });
    // A buy-in of INT32_MAX or more is below no limit, so it falls back to the last row.
    if (row == std::end(levels))
        --row;
    // The table's minimum level overrides the draw: a buy-in of 1000 draws 15 to 35, but with
    // minLevel 40 the bot gets 40.
    return std::max(engine::data::Random::Shared().Next(row->lowest, row->highest + 1), match.minLevel);
}

}
