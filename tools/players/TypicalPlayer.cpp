/*
 * Lives a player's days on a server of their own with a manual clock. LiveADay moves the time to
 * each session, signs in, visits the features and plays matches, with another visit after each. A
 * match picks a table from the balance, the habits and the open tasks, then runs moves until it is
 * over. The diary works by differences in wealth: the figures before the stakes, after the
 * settlement and at the end separate the result at the table from levels and missions. The
 * witness, which notes the middle figure, must therefore stay the first service.
 */
#include "tools/players/TypicalPlayer.h"

#include "engine/core/Error.h"
#include "server/Files.h"
#include "server/bots/Bot.h"
#include "server/match/Match.h"
#include "server/match/Settlement.h"
#include "server/net/HttpServer.h"
#include "server/rules/Gin.h"
#include "server/rules/MeldSearch.h"
#include "server/services/Service.h"

#include <algorithm>
#include <limits>
#include <numeric>

namespace server {

namespace {

using namespace std::chrono_literals;

constexpr const char* device = "a typical player's phone";
// Finish seats the player second and makes moves for this seat alone, so the two have to agree.
constexpr Seat own = North;

// The client reports its melds with each discard.
std::vector<Cards> BestMelds(const Cards& hand)
{
    const MeldSearch search(hand, Aces::Low);
    std::vector<Cards> best;
    int least = std::numeric_limits<int>::max();
    search.ForEachSplit([&](MeldSearch::Melds melds, MeldSearch::Selection rest) {
        if (const int deadwood = gin::ValueOf(search.CardsOf(rest)); deadwood < least) {
            least = deadwood;
            best = search.CardsOf(melds);
        }
    });
    return best;
}

// The bot's logic also plays for the player. Outside Rummy 51, a discard carries the best melds of
// the hand that remains after it, not of the hand before it.
Move ChooseMove(const MatchState& match)
{
    const Round& round = match.round;
    Move move = ChooseBotMove(round, {}, StandingOf(match, own));
    if (!round.rules.isRummy51 && move.kind == MoveKind::Discard)
        if (const auto kept = Without(round.hands[own], move.cards))
            move.melds = BestMelds(*kept);
    return move;
}

bool IsShort(const TableOffer& table)
{
    return table.targetPoints <= 1 && table.rounds <= 1;
}

}

// Is the first service, so that it sees the balance between the settlement of a match and what the features
// pay at its end.
class TypicalPlayer::SettlementWitness : public Service {
public:
    SettlementWitness(World& world, TypicalPlayer& player) : Service(world, "witness"), m_watched(player) {}
    void OnMatchEnded(const SeatedPlayer&, bool, Json&) override
    {
        m_watched.m_wealthAfterSettlement = m_watched.Wealth();
    }

private:
    TypicalPlayer& m_watched;
};

int64_t Diary::FreeCoins() const
{
    return std::accumulate(coins.begin(), coins.end(), int64_t(0),
                           [](int64_t sum, const auto& source) { return sum + source.second; });
}

// m_player refers to an account inside m_world, which is declared first and so is built before it
// and outlives it. The complement of the seed gives the player's choices a sequence of their own.
TypicalPlayer::TypicalPlayer(const AccountSetup& setup, int64_t arrival, uint64_t seed, Habits habits)
    : m_world(Clock::Manual(arrival), seed, "", "key"),
      m_socket(m_world.scheduler, m_faults, 0, {[](ConnectionId, std::string_view) {}, [](ConnectionId) {}}),
      m_habits(std::move(habits)),
      m_random(~seed),
      m_player(m_world.players.Create(setup))
{
    // SignIn sends the same device, so that the login leads to this account.
    m_player.identities.push_back(std::string("dId:") + device);
    m_world.campaigns.Run(m_habits.campaigns);
    std::vector<std::string> features;
    for (const Place& place : Places())
        features.push_back(place.name);
    m_world.RunFeatures(features);
    m_world.services.insert(m_world.services.begin(), std::make_unique<SettlementWitness>(m_world, *this));
}

// Vouchers count in full, so paying a buy-in with one lowers the wealth just as coins would.
int64_t TypicalPlayer::Wealth() const
{
    int64_t wealth = m_player.coins;
    for (const Json& voucher : m_world.wallet.Owned(m_player, "V"))
        wealth += voucher["vae"].Long() * voucher["quy"].Long(1);
    return wealth;
}

// --- the day

void TypicalPlayer::LiveADay()
{
    struct Session {
        int64_t hourOfDay;
        int percentOfMatches;
    };
    // The shares round down: 5 matches a day make 2 and 3, while 4 make 1 and 2, one fewer than
    // asked. The last session only visits.
    constexpr Session sessions[] = {{12, 40}, {18, 60}, {21, 0}};
    const int64_t midnight = Now() / day * day;
    for (const auto& [hourOfDay, percent] : sessions) {
        WaitUntil(midnight + hourOfDay * hour);
        SignIn();
        Visit();
        for (int left = m_habits.matchesADay * percent / 100; left > 0; --left) {
            PlayMatch();
            Visit();
        }
    }
    WaitUntil(midnight + day);
}

// A time already past means no wait, so a player who arrives at 19 hours still lives the sessions
// of 12 and 18, at once.
void TypicalPlayer::WaitUntil(int64_t time)
{
    m_world.scheduler.Advance(std::chrono::seconds(std::max<int64_t>(0, time - Now())));
    m_world.scheduler.RunDue();
}

// What ended seasons owe is offered at the sign-in, and belongs to no feature here.
void TypicalPlayer::SignIn()
{
    constexpr int generalBonus = 5;
    const HttpReply reply = m_world.api.Answer({.method = "POST",
                                                .path = "/api/login",
                                                .query = "",
                                                .headers = {},
                                                .body = Json::Object({{"dId", device}}).Write()});
    const Json bonuses = Json::Parse(reply.body)["login"]["bDa"];
    Book("leftovers", [&] {
        for (const Json& bonus : bonuses)
            if (bonus["bTe"].Int() == generalBonus)
                Ask("/api/claimBonus", bonus);
    });
}

// --- the tables

// Returns the least buy-in that all open tasks accept.
int64_t TypicalPlayer::BuyInOfTasks()
{
    int64_t buyIn = 0;
    for (const Json& mission : Ask("/api/getChallenges")["msns"])
        for (const Json& task : mission["chs"])
            if (mission["mTe"].Int() == 1 && task["cSs"].Text() == "I")
                buyIn = std::max(buyIn, task["bet"].Long());
    for (const Json& quest : Ask("/services/quests/getQuests")["uQDa"])
        buyIn = std::max(buyIn, quest["dFr"]["min"].Long());
    for (const Json& table : Ask("/services/race/getInGameConfigurations")["configurations"])
        buyIn = std::max(buyIn, table["dFr"]["min"].Long());
    return buyIn;
}

// Chooses the game first, then the dearest of its tables for which the balance holds enough buy-ins, or one
// that is twice as dear if a task asks for it. Half of the matches are at tables of the regular variant.
const TableOffer* TypicalPlayer::ChooseTable()
{
    std::vector<const TableOffer*> open;
    for (const auto& [id, table] : m_world.rooms.Tables())
        if (table.minLevel >= 0 && table.minLevel <= m_player.level && table.buyIn <= m_player.coins)
            open.push_back(&table);
    if (open.empty())
        return nullptr;

    // A wish, not a condition: a filter that no table meets is dropped. So open never becomes
    // empty, and the random index at the end stays valid.
    const auto keep = [&](auto isWanted) {
        std::vector<const TableOffer*> wanted;
        std::ranges::copy_if(open, std::back_inserter(wanted), isWanted);
        if (!wanted.empty())
            open = wanted;
    };
    const bool wantsRummy51 = m_random.Next(100) < m_habits.percentOfRummy51;
    const bool wantsShort = m_random.Next(100) < m_habits.percentOfShortMatches;
    const bool wantsRegular = m_random.Next(2) == 0;
    keep([&](const TableOffer* table) { return table->isRummy51 == wantsRummy51; });
    keep([&](const TableOffer* table) { return IsShort(*table) == wantsShort; });
    keep([&](const TableOffer* table) { return !wantsRegular || table->variant == 'R'; });

    const int64_t reserve = m_habits.buyInsInReserve;
    int64_t asked = BuyInOfTasks();
    // A task may ask for twice the usual share. With 100,000 coins and a reserve of 20, a buy-in
    // of 10,000 is still played for its sake and 11,000 is ignored.
    if (asked * reserve > 2 * m_player.coins)
        asked = 0;
    int64_t buyIn = (*std::ranges::min_element(open, {}, &TableOffer::buyIn))->buyIn;
    for (const TableOffer* table : open)
        if (table->buyIn * reserve <= m_player.coins)
            buyIn = std::max(buyIn, table->buyIn);
    buyIn = std::max(buyIn, asked);
    // Tables down to 60 percent of the chosen buy-in stay in the draw, so 5000 allows 3000 to
    // 5000. Multiplying both sides keeps to whole numbers.
    keep([&](const TableOffer* table) { return table->buyIn <= buyIn && table->buyIn * 10 >= buyIn * 6; });
    keep([&](const TableOffer* table) { return table->buyIn >= asked; });
    return open[size_t(m_random.Next(int(open.size())))];
}

void TypicalPlayer::PlayMatch()
{
    const TableOffer* chosen = ChooseTable();
    if (!chosen)
        return;
    // A voucher is used as soon as there is a table for it.
    const TableOffer* table = chosen;
    // The voucher's table has to be of the same game and length, and at least half as dear. If
    // several fit, the last one found wins.
    for (const Json& voucher : m_world.wallet.Owned(m_player, "V"))
        for (const auto& [id, each] : m_world.rooms.Tables())
            if (each.buyIn == voucher["vae"].Long() && each.minLevel <= m_player.level &&
                each.isRummy51 == chosen->isRummy51 && IsShort(each) == IsShort(*chosen) &&
                each.buyIn >= chosen->buyIn / 2)
                table = &each;
    Finish(*table);
}

void TypicalPlayer::Finish(const TableOffer& table)
{
    // Taken before the stakes, so that the buy-in counts as part of the result.
    const int64_t before = Wealth();
    const int level = m_player.level;
    const std::array seats{Participant{.player = -1, .level = level},
                           Participant{.player = m_player.id, .wantsVoucher = true, .level = level}};
    TakeStakes(m_world, seats, table, ++m_matches);
    Match match(m_world, m_socket,
                {.id = m_matches,
                 .table = table,
                 .seats = seats,
                 .setup = {},
                 .seed = uint64_t(m_random.Next(1 << 30)),
                 .isRematch = false,
                 .botPlaysItsBest = false},
                {[] {}, [] {}});
    while (!match.IsOver()) {
        const Round& round = match.State().round;
        if (!round.result && round.toMove == own) {
            if (match.Apply(own, ChooseMove(match.State())) != Verdict::Accepted)
                throw engine::Error("The bot has made a move that is not legal");
        } else {
            // The clock moves by hand only. Without this step, whatever the match has scheduled
            // would never fall due, and the loop would not end.
            m_world.scheduler.Advance(1s);
            m_world.scheduler.RunDue();
        }
    }

    static const int64_t coinsPerLevel = ReadData("levels.json")["coinsPerLevel"].Long();
    int64_t forLevels = 0;
    // Each level reached pays its own number times coinsPerLevel: from 3 to 5 that is (4 + 5)
    // times.
    for (int reached = level + 1; reached <= m_player.level; ++reached)
        forLevels += reached * coinsPerLevel;
    // Coins for levels are already in the witness's figure and are taken out. From 10,000 with a
    // buy-in of 500, a loss and 400 for a level leave 9900: won is 9900 - 10,000 - 400 = -500, and
    // 500 go to lost.
    const int64_t won = m_wealthAfterSettlement - before - forLevels;
    ++diary.matches;
    diary.staked += table.buyIn;
    diary.lost += std::max<int64_t>(0, -won);
    diary.coins["levels"] += forLevels;
    diary.coins["missions"] += Wealth() - m_wealthAfterSettlement; // Only they pay at once.
    Book("quests", [this] {
        if (!Ask("/services/quests/endGameSingle")["gLt"][0]["gILt"].IsEmpty())
            TakePrize();
    });
}

}
