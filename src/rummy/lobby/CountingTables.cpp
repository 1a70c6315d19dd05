/*
 * Finds the lobby tables that count for a feature, puts them into words and leads the player to
 * them. Where gathers and filters the tables, then fills the result in a fixed order: Describe,
 * ChoosePage and ChooseOffer, which uses the room and page chosen before it. Text, Show and Play
 * only read that result. If no table counts, it keeps its defaults, which IsEmpty recognises by
 * the least buy-in of 0.
 */
#include "rummy/lobby/CountingTables.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/TableMarks.h"
#include "common/base/LowerCase.h"
#include "foundation/Wording.h"
#include "rummy/lobby/FtueManager.h"
#include "rummy/lobby/rooms/LobbyMainPanelView.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/match/MatchLobby.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyWorld.h"
#include "rummy/models/TableTexts.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/store/RummyVoucherController.h"

namespace rummy {

namespace {

// Returns the game of the last match, or after a start the one that the player has played more often.
GameType FavouriteGame()
{
    const auto models = RummyModelManager::Instance();
    if (models->activeRummyMatch)
        return models->activeRummyMatch->gameType;
    const auto user = models->GetUser();
    // Gin wins a tie, and is also the answer if there is no user yet.
    const bool isRummy51 = user && user->GetGamesPlayedInThisApp(GameType::Contract) >
                                       user->GetGamesPlayedInThisApp(GameType::Gin);
    return isRummy51 ? GameType::Contract : GameType::Gin;
}

// Tables that the player can pay come before those that are only open, and these before locked ones.
int AccessTo(const RummySitAndGoMatch& offer)
{
    if (offer.IsLocked())
        return 0;
    // A buy-in equal to the player's coins can still be paid, and a valid voucher counts like
    // coins. Without a signed-in player, the coins are taken to suffice.
    const auto player = SignedInPlayer();
    const bool hasCoins = !player || player->GetCoins() >= offer.buyIn;
    return hasCoins || RummyVoucherController::Instance()->HasValidVoucher(offer) ? 2 : 1;
}

}

// Keeps an offer together with its place in the lobby, so that a choice among tables can lead back
// to a room and page.
struct CountingTables::LobbyTable {
    int room;
    std::string page;
    std::shared_ptr<RummySitAndGoMatch> offer;
};

CountingTables::Tables CountingTables::TablesOfTheLobby()
{
    Tables tables;
    // Worlds and matches of other kinds fail the cast and are passed over. An offer listed on two
    // pages gives two entries, and counts on both.
    for (const auto& world : RummyModelManager::Instance()->worlds)
        if (const auto room = std::dynamic_pointer_cast<RummyWorld>(world))
            for (const auto& page : room->pages)
                for (const auto& match : page->matches)
                    if (const auto offer = std::dynamic_pointer_cast<RummySitAndGoMatch>(match))
                        tables.push_back({room->index, page->title, offer});
    return tables;
}

CountingTables CountingTables::Of(MetaType feature)
{
    return Where(
        [feature](const RummySitAndGoMatch& offer) { return TableMarks::Of(feature, offer).has_value(); });
}

CountingTables CountingTables::Where(const Predicate& counts)
{
    const Tables all = TablesOfTheLobby();
    Tables counting;
    std::ranges::copy_if(all, std::back_inserter(counting),
                         [&](const LobbyTable& table) { return counts(*table.offer); });
    CountingTables result;
    // The three steps take the minimum or maximum of these tables and read it at once, so they
    // must not run on an empty list.
    if (!counting.empty()) {
        result.Describe(counting, all);
        result.ChoosePage(counting);
        result.ChooseOffer(counting);
    }
    return result;
}

void CountingTables::Describe(const Tables& counting, const Tables& all)
{
    m_least = INT64_MAX;
    std::set<std::string> games;
    for (const LobbyTable& table : counting) {
        m_least = std::min<int64_t>(m_least, table.offer->buyIn);
        games.insert(GameTitle(*table.offer));
    }
    // With one title, only its own tables are compared. With several, the tables of the whole
    // lobby are, from the least buy-in on.
    const auto belongs = [&](const LobbyTable& table) {
        return table.offer->buyIn >= m_least && (games.size() > 1 || games.contains(GameTitle(*table.offer)));
    };
    // Each counting table belongs by definition, so equal numbers mean that no other does. If
    // tables at 5K and 20K count but one of the same title at 10K doesn't, three belong and two
    // count, and the text says "marked".
    m_isWholeGame = std::ranges::count_if(all, belongs) == ptrdiff_t(counting.size());
    const bool isGin = std::ranges::all_of(
        counting, [](const LobbyTable& table) { return table.offer->gameType == GameType::Gin; });
    m_game = games.size() == 1 ? *games.begin() : isGin ? "gin" : "";
}

void CountingTables::ChoosePage(const Tables& counting)
{
    // Access weighs more than the game: a table of the other game that the player can pay beats
    // one of the favourite game that is too dear.
    const auto fitness = [game = FavouriteGame()](const LobbyTable& table) {
        return std::pair(AccessTo(*table.offer), table.offer->gameType == game);
    };
    const auto best = fitness(*std::ranges::max_element(counting, {}, fitness));
    std::map<int, std::map<std::string, int>> rooms; // the number of tables on each page
    for (const LobbyTable& table : counting)
        if (fitness(table) == best)
            ++rooms[table.room][table.page];
    const auto countIn = [](const auto& room) {
        int sum = 0;
        for (const auto& [page, count] : room.second)
            sum += count;
        return sum;
    };
    // Rooms are sorted by index, so the lowest one wins a tie.
    auto room = std::ranges::max_element(rooms, {}, countIn);
    const auto panel = LobbyMainPanelView::Instance();
    const auto shown = rooms.find(panel ? panel->ShownWorld() : 0);
    // If the best room has 6 such tables, the room on show is kept with 3 of them, but not with 2.
    if (shown != rooms.end() && 2 * countIn(*shown) >= countIn(*room))
        room = shown;
    m_room = room->first;
    // The player stays on the chosen page if it has such tables.
    const std::string chosenPage = RummyStateController::Instance()->GetLastTabTitle();
    // The chosen page beats any number of tables elsewhere. Only the page's title is turned to
    // lower case here, so the stored title must already be.
    const auto preference = [&](const auto& page) {
        return std::pair(LowerCase(page.first) == chosenPage, page.second);
    };
    m_page = std::ranges::max_element(room->second, {}, preference)->first;
}

void CountingTables::ChooseOffer(const Tables& counting)
{
    constexpr int matchesInHand = 5;
    const auto last = RummyModelManager::Instance()->activeRummyMatch;
    const RummySitAndGoMatch plain;
    const auto isLike = [](const RummySitAndGoMatch& one, const RummySitAndGoMatch& other) {
        return one.variant == other.variant && one.subVariant == other.subVariant;
    };
    const auto player = SignedInPlayer();
    // With 1000 coins, a table counts as risky if more than 200 can be lost there. Without a
    // player the limit is 0.
    const int64_t affordable = player ? player->GetCoins() / matchesInHand : 0;
    // The smallest tuple wins, compared from left to right, and false comes before true. A table
    // that isn't dear enters 0 as its price, so the variant decides first. After a match at 500, a
    // table at 500 with its variant beats a plain one at 200, if both are affordable and neither
    // can cost more than that match. One at 1000 enters its price and loses to both.
    const auto rank = [&, game = FavouriteGame()](const LobbyTable& table) {
        const RummySitAndGoMatch& offer = *table.offer;
        const int64_t most = MostToLose(offer);
        const bool isRisky = most > affordable;
        // A dearer or riskier table isn't chosen for its variant, which then decides between equal prices.
        const bool isDear = isRisky || (last && (offer.buyIn > last->buyIn || most > MostToLose(*last)));
        // 0 is the last match's variant, 1 that of a default match, and 2 any other.
        const int variant = last && isLike(offer, *last) ? 0 : isLike(offer, plain) ? 1 : 2;
        return std::tuple(-AccessTo(offer), offer.gameType != game, isRisky, isDear ? offer.buyIn : 0,
                          isRisky ? most : 0, variant, offer.buyIn, most, !last || last->id != offer.id,
                          table.room != m_room || table.page != m_page);
    };
    const auto& best = std::ranges::min_element(counting, {}, rank)->offer;
    // Access ranks first, so a locked winner means that all of them are locked, and the offer
    // stays null.
    if (AccessTo(*best) > 0)
        m_offer = best;
}

std::string CountingTables::Text() const
{
    if (IsEmpty())
        return {};
    // Each part brings its own trailing space, which gives "Counts at marked gin tables from 5K
    // on", or just "tables" if both parts are empty.
    const std::string kind = (m_isWholeGame ? "" : "marked ") + (m_game.empty() ? "" : m_game + " ");
    return Format("Counts at {0}tables from {1} on", kind, wording::ShortAmount(m_least));
}

bool CountingTables::Show() const
{
    const auto rooms = LobbyMainPanelView::Instance();
    if (IsEmpty() || !rooms || IsGameSceneActive())
        return false;
    FtueManager::Instance()->EndVisit();
    rooms->ShowPage(m_room, m_page);
    return true;
}

void CountingTables::Play() const
{
    // Without an offer this falls back to Show, which does nothing during a match.
    if (!m_offer)
        Show();
    else if (IsGameSceneActive())
        MatchEnding::Instance()->GoOnAt(m_offer);
    else
        MatchLobby::Instance()->ConnectToTable(m_offer);
}

}
