/*
 * Runs what games with tiers share: the change of season, the link to the wallet and the award
 * after a match. Commands, cheats and the end of a match go through Enter, which brings the record
 * to the present season before they read it, and stops them when no season runs. The derived game
 * supplies Begin for a record without a tier, and GoOn for the step after a prize. The moves
 * themselves are goods in the wallet, not a member of the record.
 */
#include "server/features/TieredGame.h"

#include <algorithm>

namespace server {

TieredGame::TieredGame(World& world, Setup setup)
    : Service(world, setup.name), m_setup(std::move(setup)), m_data(ReadData(m_setup.feature + ".json"))
{
    AddCommand("getInGameConfigurations",
               [this](Game& game, const Json&) { return m_items.Describe(game.season.id); });
    AddCheat("purgeUserPlan", [](Game& game, const Json&) { game.record = Json(); });
}

std::optional<TieredGame::Game> TieredGame::Enter(Player& player)
{
    if (!IsOpenTo(player))
        return std::nullopt;
    Json& record = Record(player);
    const auto collect = [&](Json& left) {
        Json goods = Json::Array();
        // The season stays empty here, so a GoOn called for a record that is being left can't rely
        // on its id or times.
        Game game{player, left, {}};
        if (game.Is("state", wonState)) {
            // The prize is read before GoOn, which may change the tier that TierOf looks at.
            goods = Wallet::Sum(goods, TierOf(left)["goods"]);
            GoOn(game, false);
        }
        if (game.Is("grand", wonState)) {
            goods = Wallet::Sum(goods, m_data["grandPrize"]);
            GoOn(game, true);
        }
        return goods;
    };
    // What the player has gathered on the way to the next move or to a filled bar stays, and so does what
    // belongs to a running match.
    const Season season =
        EnterSeason(player, record, m_seasons, {.collect = collect, .lasting = {"items", "match", "points"}});
    if (!season.IsRunning(Now()))
        return std::nullopt;
    Game game{player, record, season};
    if (!record.Has("tier"))
        Begin(game);
    return game;
}

void TieredGame::AddCommand(const std::string& name, Command command)
{
    Add(m_setup.path + name, Needs::Signature, [=, this](Player& player, const Json& body) {
        std::optional<Game> game = Enter(player);
        return game ? command(*game, body) : Refusal(Refused::NoPlan);
    });
}

void TieredGame::AddCheat(const std::string& name, std::function<void(Game&, const Json&)> change)
{
    Add(m_setup.cheatPath + name, Needs::Tester, [=, this](Player& player, const Json& body) {
        std::optional<Game> game = Enter(player);
        if (!game)
            return Refusal(Refused::NoPlan);
        change(*game, body);
        return Success();
    });
}

const Json& TieredGame::TierOf(const Json& record) const
{
    // With 5 tiers in the data, tier 7 gives min(7, 5) - 1 = 4, the index of the last one. The
    // tier must be at least 1.
    return m_data["tiers"][size_t(std::min(record["tier"].Int(), LastTier()) - 1)];
}

Json TieredGame::DescribeGrandPrize(const Game& game) const
{
    return m_world.wallet.WithoutDoubles(game.player, m_data["grandPrize"], game.season.start);
}

// --- moves

Json TieredGame::Moves(int64_t quantity) const
{
    return Json::Array().Add(Json::Object({{"gTe", m_setup.move}, {"id", 0}, {"quy", quantity}}));
}

int64_t TieredGame::MovesOf(const Player& player) const
{
    return m_world.wallet.Owned(player, m_setup.move)[0]["quy"].Long();
}

void TieredGame::SetMoves(Player& player, int64_t quantity) const
{
    // Takes the whole balance and then grants the new one: to go from 7 moves to 3, it charges 7
    // and grants 3. If the charge fails, nothing is granted.
    if (m_world.wallet.Charge(player, Moves(MovesOf(player))) && quantity > 0)
        m_world.wallet.Grant(player, Moves(quantity));
}

// Offers may leave out the id of the moves.
bool TieredGame::TakeGoods(Player& player, const Json& entry, Json& granted)
{
    if (entry["gTe"].Text() != m_setup.move)
        return false;
    granted.Add(m_world.wallet.Keep(player, Json(entry).Set("id", 0)));
    return true;
}

void TieredGame::OnMatchEnded(const SeatedPlayer& who, bool, Json&)
{
    std::optional<Game> game = Enter(who.player);
    if (!game || !MatchItems::IsIn(game->record, who))
        return;
    // Two awards at 3 moves each make 6 moves.
    const int moves = m_items.EndMatch(game->record) * m_data["match"]["movesPerAward"].Int();
    if (moves == 0)
        return;
    m_world.wallet.Grant(who.player, Moves(moves));
    who.send({m_setup.award, Message::Of(moves)});
}

}
