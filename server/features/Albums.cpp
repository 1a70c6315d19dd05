/*
 * Runs the card albums of a season: it opens the live album, brings packs through matches and
 * goods, turns them into cards, and pays for full sets and albums. Enter, which Current and Find
 * also go through, settles a past season and opens the new album, so it has to come before the
 * record is read. An Album is a copy of its JSON, and changes to it last only after Save.
 * AlbumPacks chooses rarities and cards, AlbumBoosters tells which booster runs, and the wallet
 * holds the unopened packs.
 */
#include "engine/core/Error.h"
#include "server/features/AlbumPacks.h"
#include "server/features/Seasons.h"
#include "server/services/Service.h"

#include <algorithm>
#include <numeric>

namespace server {

namespace {

// A season's live album comes first, those that were opened again next, and the offers of such albums last.
constexpr int idsPerSeason = 10;
// In season 12 the live album is 120, those opened again are 121, 122 and so on, and the offers
// start at 125. That leaves four ids for albums opened again before they meet those of the offers.
constexpr int firstOfferId = 5;
constexpr int bingoReward = 0; // the client's only kind of additional reward

Json GoodsList(const Json& list)
{
    return Json::Object({{"gILt", list}});
}

// Albums of cards, which are drawn from packs. The packs come from matches and from all other goods, and stay
// the player's when an album ends. Duplicates give stars, with which the player opens gifts.
//
// The record holds the albums of the season ("albums", the last one is current), the stars, the gift's level,
// points and next time, the boosters, and the packs of the running match. "archive" has all earlier albums.
class Albums : public Service {
public:
    explicit Albums(World& world) : Service(world, "albums")
    {
        const std::string path = "/services/collectibles/";
        const auto add = [&](const std::string& command, auto run) {
            Add(path + command, Needs::Signature, run);
        };
        // List, ListArchive and DescribeBoosters check IsOpenTo themselves, and give a player
        // without access no albums and no tables instead of a refusal.
        AddAtEveryLevel(path + "getAlbumsList", Needs::Signature, &Albums::List);
        add("getAlbumData", &Albums::Describe);
        AddAtEveryLevel(path + "getAlbumsArchive", Needs::Signature, &Albums::ListArchive);
        add("assignReactivatedAlbum", &Albums::OpenAgain);
        add("openPack", &Albums::OpenPack);
        add("useJoker", &Albums::UseWildCard);
        add("openGift", &Albums::OpenGift);
        add("claimSetGoods", &Albums::ClaimSet);
        add("claimAlbumGoods", &Albums::ClaimAlbum);
        AddAtEveryLevel(path + "getInGameConfigurations", Needs::Signature, &Albums::DescribeBoosters);
        AddAtEveryLevel(path + "refreshUserBoosters", Needs::Signature,
                        [](Player&, const Json&) { return Success(); });
        AddTestersCommands();
    }

    void CheckData() const override
    {
        // Enter opens an album only while the season is running, and Current takes the last album
        // without asking whether there is one, so no gap may lie between two seasons.
        if (m_data["pauseHours"].Long() != 0)
            throw engine::Error("albums.json: remove \"pauseHours\", because there is always an album");
        // A pack may hold no others. Every album has the first part, however few its sets are.
        const auto isLowest = [](const Json& stars) { return stars.Int() == 1; };
        if (std::ranges::none_of(m_data["rarities"][0], isLowest))
            throw engine::Error("albums.json: the first list of \"rarities\" needs a 1, because some packs "
                                "hold only such cards");
    }

    void EnterSeasons(Player& player) override
    {
        if (IsOpenTo(player))
            Enter(player);
    }

    // Nobody is sold packs for an album that is full.
    Json AdaptZone(Player& player, const std::string&, const Json& zone) override
    {
        if (!IsOpenTo(player))
            return {};
        const Album album = Current(player); // Its cards would be gone at once.
        // Only the current album counts. When a player with a full album opens an earlier one
        // again, that one becomes current and in progress, and the packs are back on sale if at
        // least a day is left.
        return album.state == InProgress && album.end - Now() >= day ? zone : Json();
    }

    // Each pack gets an id of its own.
    bool TakeGoods(Player& player, const Json& entry, Json& granted) override
    {
        // Boosters and packs are the two types handled here; false tells the caller that the entry
        // was not taken.
        if (entry["gTe"].Text() == "CB") {
            m_boosters.Add(player, entry);
            granted.Add(entry);
            return true;
        }
        if (entry["gTe"].Text() != "K")
            return false;
        const Json pack = m_packs.Completed(entry);
        // A missing quantity counts as one, and at most 100 packs are made. An entry with "quy" 3
        // becomes three packs in the wallet, each with its own id and a quantity of 1, but is
        // reported in `granted` as one entry.
        for (int64_t left = std::clamp<int64_t>(entry["quy"].Long(1), 0, 100); left > 0; --left)
            m_packs.Keep(player, Json(pack).Set("id", std::stoi(Wallet::NewId(player))));
        granted.Add(pack);
        return true;
    }

    void AddToMatchStart(const SeatedPlayer& who, Json&) override
    {
        // The packs are drawn once and stored under "match", so the ones announced by
        // AddToMatchFeatures are the very ones that OnMatchEnded hands out. Whatever an earlier
        // match has left there is replaced.
        if (IsOpenTo(who.player))
            Enter(who.player).Set("match", m_packs.DrawMatchPacks(who.player, who.Table().buyIn));
    }

    void AddToMatchFeatures(Player& player, Json& features) override
    {
        if (!IsOpenTo(player))
            return;
        Json packs = Json::Array();
        // The rarity shown is the one from before the booster: a pack drawn as 3 and lifted to 4
        // is announced with "mRy" 3 and "rMb" 1, but kept as a 4.
        for (const Json& pack : Record(player)["match"])
            packs.Add(Json::Object({{"aId", Current(player).id},
                                    {"pId", pack["id"]},
                                    {"mRy", pack["shownAs"]},
                                    {"tNm", pack["turn"]},
                                    {"nCb", pack["nCb"].Int()},
                                    {"rMb", pack["rMb"].Int()}}));
        features.Set("cSGRe", Success({{"pAd", packs}}));
    }

    // A finished match brings all its packs. Whoever leaves it keeps those that have appeared.
    void OnMatchEnded(const SeatedPlayer& who, bool isForfeit, Json&) override
    {
        if (!IsOpenTo(who.player))
            return;
        // The packs are taken out of the record before they are handed out, so the same match
        // cannot bring them twice.
        const Json packs = Enter(who.player)["match"];
        Record(who.player).Remove("match");
        // A match can also end by the other side's forfeit. The winner has then not left, and gets
        // even the packs whose turns never came.
        const bool hasLeft = isForfeit && !who.HasWon();
        for (Json pack : packs)
            if (!hasLeft || pack["turn"].Int() <= who.match.turnsReceived[who.seat])
                m_packs.Keep(who.player, pack.Remove("turn").Remove("shownAs"));
    }

private:
    using enum Album::State;

    // --- the season

    Json& Enter(Player& player)
    {
        Json& record = Record(player);
        // The keys named as lasting outlive a change of season. "albums" is not among them, and
        // its absence is what makes the code below open a new album. CollectAll gathers the prizes
        // that were left unclaimed.
        const Season season = EnterSeason(player, record, m_seasons,
                                          {.collect = [this](Json& left) { return CollectAll(left); },
                                           .lasting = {"archive", "boosters", "gift", "match", "stars"}});
        if (!record["albums"] && season.IsRunning(Now())) {
            const Json& look = LookAt(m_data["looks"], season.Middle()); // is kept until the album ends
            // The id follows from the season alone, so opening the album of one season again after
            // a wrong date gives the same id. `offer` and `state` keep their defaults, -1 for a
            // live album and in progress.
            const Album live{.id = season.id * idsPerSeason,
                             .asset = look["asset"].Int(),
                             .name = look["name"].Text(),
                             .start = season.start,
                             .end = season.end,
                             .sets = std::string(m_data["sets"].Count(), InProgress),
                             .cards = std::string(m_data["sets"].Count() * Album::cardsInSet, '0')};
            record.Set("albums", Json::Array({live.ToJson()})).Set("stars", record["stars"].Long());
            // The gift is created once and then lasts, so its level and points go on through later
            // seasons.
            if (!record["gift"])
                record.Set("gift", Json::Object({{"level", 1}, {"points", 0}, {"until", 0}}));
            // CollectAll writes "archive" whenever a season is settled, so a record without it
            // belongs to a player who has had no album before.
            m_world.wallet.Grant(player, m_data[record["archive"] ? "welcomePacks" : "firstPacks"]);
        }
        return Record(player);
    }

    // Marks all prizes as collected, and copies the albums into the archive. The packs that a running match
    // has announced stay the player's.
    Json CollectAll(Json& record) const
    {
        Json goods = Json::Array();
        Json albums = Json::Array();
        // This has to be read while "archive" still holds its old value. It leaves out the albums
        // that the loop is about to add, so none is archived twice.
        Json archive = Archived(record);
        for (const Json& each : record["albums"]) {
            Album album = Album::From(each);
            // Prizes are summed before the states change, as only complete sets and albums still
            // owe one. Sets "CIA" give the prize of the first and turn into "AIA", so a second run
            // would find nothing to pay.
            for (size_t set = 0; set < album.sets.size(); ++set)
                if (album.sets[set] == Complete)
                    goods = Wallet::Sum(goods, PrizeOfSet(album, set));
            std::ranges::replace(album.sets, char(Complete), char(Awarded));
            // The new state is worked out before exchange runs, and exchange returns the old one.
            // So a complete album becomes awarded and the condition still sees that it was
            // complete.
            if (std::exchange(album.state, album.state == Complete ? char(Awarded) : album.state) == Complete)
                goods = Wallet::Sum(goods, PrizeOf(album));
            // The copy in "albums" keeps its state, with prizes marked as awarded, while the one
            // in the archive is marked as ended, which ClaimSet and ClaimAlbum refuse.
            albums.Add(album.ToJson());
            album.state = Ended;
            archive.Add(album.ToJson());
        }
        record.Set("albums", albums).Set("archive", archive);
        return goods;
    }

    // Returns the albums of all other seasons. After a wrong date, the present one has been archived too.
    static Json Archived(const Json& record)
    {
        Json archive = Json::Array();
        for (const Json& album : record["archive"])
            if (std::ranges::none_of(record["albums"],
                                     [&](const Json& each) { return each["id"].Int() == album["id"].Int(); }))
                archive.Add(album);
        return archive;
    }

    Album Current(Player& player)
    {
        // Albums that are opened again are added at the end, so the last one is in play. The
        // result is a copy, and whoever changes it must call Save.
        const Json& albums = Enter(player)["albums"];
        return Album::From(albums[albums.Count() - 1]);
    }

    // Returns an album of the season or of the archive.
    std::optional<Album> Find(Player& player, int id)
    {
        // The season's albums are searched before the archive. After a wrong date both may hold
        // the same id, and the ended copy would make every claim fail.
        const Json& record = Enter(player);
        for (const Json& albums : {record["albums"], record["archive"]})
            for (const Json& album : albums)
                if (album["id"].Int() == id)
                    return Album::From(album);
        return std::nullopt;
    }

    void Save(Player& player, const Album& album)
    {
        Json albums = Json::Array();
        // Albums are matched by id, so saving one that is not among the season's, such as one from
        // the archive, changes nothing.
        for (const Json& each : Record(player)["albums"])
            albums.Add(each["id"].Int() == album.id ? album.ToJson() : each);
        Record(player).Set("albums", albums);
    }

    // --- its prizes

    const Json& OfferOf(const Album& album) const { return m_data["reactivation"][size_t(album.offer)]; }

    int64_t CoinsOfSet(const Album& album, size_t set) const
    {
        const int64_t coins = m_data["prizes"]["sets"][set].Long();
        // A live album has the offer -1, which must not reach OfferOf as an index. For an album
        // opened again, 2000 coins at 50 percent become 1000, rounded down.
        return album.offer < 0 ? coins : coins * OfferOf(album)["percentOfPrizes"].Long() / 100;
    }
    Json PrizeOfSet(const Album& album, size_t set) const { return Wallet::Coins(CoinsOfSet(album, set)); }
    const Json& PrizeOf(const Album& album) const
    {
        return album.offer < 0 ? m_data["prizes"]["album"] : OfferOf(album)["goods"];
    }
    int64_t CoinsOfSets(const Album& album) const
    {
        int64_t coins = 0;
        for (size_t set = 0; set < album.sets.size(); ++set)
            coins += CoinsOfSet(album, set);
        return coins;
    }

    Json ClaimSet(Player& player, const Json& body)
    {
        auto album = Find(player, body["aId"].Int());
        // The client counts sets from 1. An id of 0 turns into a huge number here, which the
        // comparison with the number of sets catches.
        const size_t set = size_t(body["sId"].Int() - 1);
        if (!album || album->state == Ended || set >= album->sets.size() || album->sets[set] == InProgress)
            return Refusal();
        // A repeated claim gets an answer of its own, so that it can be told apart from a set that
        // is not full.
        if (album->sets[set] == Awarded)
            return Refusal(Refused::AlreadyDone);
        // The set is stored as awarded before the coins are granted, so the next request for it
        // ends at the check above and pays nothing.
        album->sets[set] = Awarded;
        Save(player, *album);
        const Json granted = m_world.wallet.Grant(player, PrizeOfSet(*album, set));
        return Success({{"sGs", GoodsList(granted)}, {"cBe", player.coins}});
    }

    Json ClaimAlbum(Player& player, const Json& body)
    {
        auto album = Find(player, body["aId"].Int());
        // The album's prize depends on its own state alone. It can be claimed while prizes of its
        // sets are still waiting, and claiming it leaves those sets as they are.
        if (!album || album->state == InProgress || album->state == Ended)
            return Refusal();
        if (album->state == Awarded)
            return Refusal(Refused::AlreadyDone);
        album->state = Awarded;
        Save(player, *album);
        const Json granted = m_world.wallet.Grant(player, PrizeOf(*album));
        return Success({{"aGs", GoodsList(granted)}, {"cBe", player.coins}});
    }

    // --- descriptions

    Json List(Player& player, const Json&)
    {
        if (!IsOpenTo(player))
            return Success({{"aALt", Json::Array()}, {"rALt", Json::Array()}, {"tPLt", Json::Array()}});
        Json albums = Json::Array();
        for (const Json& album : Enter(player)["albums"])
            albums.Add(Outline(player, Album::From(album)));
        return Success(
            {{"aALt", albums}, {"rALt", DescribeOffers(player)}, {"tPLt", m_packs.DescribeTables(player)}});
    }

    Json ListArchive(Player& player, const Json&)
    {
        Json albums = Json::Array();
        if (IsOpenTo(player)) {
            const Json& record = Enter(player);
            const Json archive = Archived(record);
            for (const Json& album : record["albums"])
                albums.Add(Outline(player, Album::From(album)));
            // The index is tested before it is lowered, so an empty archive ends the loop at once
            // although the type is unsigned.
            for (size_t i = archive.Count(); i-- > 0;) // the newest first
                albums.Add(Outline(player, Album::From(archive[i])));
        }
        return Success({{"aALt", albums}});
    }

    Json Outline(Player& player, const Album& album) const
    {
        // The stored times of a running album may date from a day on which the machine's date was wrong.
        // For a player at a table, the one in which the match began goes on.
        const Season season = m_seasons.At(player.atTableSince.value_or(Now()));
        // Albums in the archive keep the times they were stored with. All others, including offers
        // that exist only in the reply, take the season's.
        const int64_t start = album.state == Ended ? album.start : season.start;
        const int64_t end = album.state == Ended ? album.end : AfterMatch(player, season.end);
        // The album's own prize is listed in "aGs", while "cAGs" adds up its coins and those of
        // all sets: 5000 for the album and 15 sets of 1000 make 20000. For an album opened again,
        // both already follow from its offer.
        const Json prize = m_world.wallet.WithoutDoubles(player, PrizeOf(album), start);
        return Json::Object({{"aId", album.id},
                             {"cAIx", album.asset},
                             {"nAe", album.name},
                             {"cDOr", album.id},
                             {"sTe", std::string(1, album.state)},
                             {"sDe", start},
                             {"pDe", start},
                             {"eDe", end},
                             {"pVDe", end},
                             {"tSs", album.sets.size()},
                             {"tCs", album.cards.size()},
                             {"cCs", album.Collected()},
                             {"nOPs", album.state == Ended ? 0 : m_world.wallet.Owned(player, "K").Count()},
                             {"aBc", int(album.offer >= 0)},
                             {"aGs", GoodsList(m_world.wallet.DescribeAll(prize))},
                             {"cAGs", GoodsList(Wallet::Coins(Wallet::CoinsIn(prize) + CoinsOfSets(album)))},
                             {"sTd", GiftOf(player)["stars"]}});
    }

    Json Describe(Player& player, const Json& body)
    {
        const auto album = Find(player, body["aId"].Int());
        if (!album)
            return Refusal();
        Json reply = Success();
        const Json outline = Outline(player, *album);
        // The outline's fields are copied one by one into the reply, so they stand beside the
        // status at the top level and not in an object of their own.
        for (const auto& [key, value] : outline.Members())
            reply.Set(key, value);
        reply.Set("cSDa", DescribeSets(*album));
        // An ended album takes no more cards, so no packs are listed with it, just as its outline
        // counts none.
        reply.Set("cPDa", album->state == Ended ? Json::Array() : DescribePacks(player));

        const Json& gift = Record(player)["gift"];
        return reply.Set("nDSs", Record(player)["stars"])
            .Set("gLl", gift["level"])
            .Set("cGPs", gift["points"])
            .Set("tGPs", GiftOf(player)["points"])
            .Set("cDIl", SecondsUntilGift(player))
            .Set("mPe", HighestCoins(GiftOf(player)))
            .Set("mGs", GoodsList(BestOf(GiftOf(player))));
    }

    // An album may have sets of its own.
    const Json& TextsOfSet(const Album& album, size_t set) const
    {
        // A look can replace single sets, keyed by their number counted from 1: the set with index
        // 2 is looked up as "3". Sets without an entry fall back to the texts that all albums
        // share.
        for (const Json& look : m_data["looks"])
            if (look["asset"].Int() == album.asset)
                if (const Json& own = look["sets"][std::to_string(set + 1)])
                    return own;
        return m_data["sets"][set];
    }

    Json DescribeSets(const Album& album) const
    {
        Json sets = Json::Array();
        for (size_t set = 0; set < album.sets.size(); ++set) {
            Json cards = Json::Array();
            for (size_t card = 0; card < Album::cardsInSet; ++card) {
                // The index runs over the whole album: card 4 of set 2 is 24, and the client knows
                // it as 25. Its count is stored as a digit, and subtracting '0' makes a number of
                // it.
                const size_t index = set * Album::cardsInSet + card;
                cards.Add(Json::Object({{"cId", index + 1},
                                        {"nAe", TextsOfSet(album, set)["cards"][card]},
                                        {"rAy", m_packs.RarityOf(album, index)},
                                        {"cOr", album.cards[index] - '0'}}));
            }
            sets.Add(Json::Object({{"sId", set + 1},
                                   {"oId", set + 1},
                                   {"cAIx", set + 1},
                                   {"nAe", TextsOfSet(album, set)["name"]},
                                   {"sTe", std::string(1, album.sets[set])},
                                   {"cSGs", GoodsList(PrizeOfSet(album, set))},
                                   {"cDa", cards}}));
        }
        return sets;
    }

    Json DescribePacks(const Player& player) const
    {
        Json packs = Json::Array();
        for (const Json& pack : m_world.wallet.Owned(player, "K"))
            packs.Add(Json::Object({{"pId", pack["id"]},
                                    {"mRy", pack["cMRy"]},
                                    {"nCb", pack["nCb"].Int()},
                                    {"rMb", pack["rMb"].Int()},
                                    {"iJr", pack["iJr"].Int()},
                                    {"iBo", int(pack["balls"].Int() > 0)},
                                    {"eSs", pack["tLt"].Long()}}));
        return packs;
    }

    // --- packs

    Json OpenPack(Player& player, const Json& body)
    {
        const Album album = Current(player);
        // The album's id is compared before Take is called, because Take already uses up the pack.
        const Json pack =
            album.id == body["aId"].Int() ? m_packs.Take(player, body["pId"].Int(), false) : Json();
        if (!pack)
            return Refusal();
        Json reply =
            AddCards(player, album, [&](const Album& present, size_t drawn) -> std::optional<size_t> {
                // The first card has the pack's best rarity, and the others are drawn up to its
                // plain rarity: a pack with "cQy" 4 gives one of the former and three of the
                // latter. `present` already contains the cards drawn so far, so one that was
                // missing a moment ago no longer counts as missing.
                if (drawn == size_t(pack["cQy"].Int()))
                    return std::nullopt;
                return m_packs.Draw(present, drawn == 0 ? m_packs.BestRarityOf(pack)
                                                        : m_packs.RarityUpTo(pack["cMRy"].Int()));
            });
        const int64_t balls = GrantBalls(player, pack);
        if (balls == 0)
            return reply;
        const Json reward = Json::Object({{"pRty", pack["cMRy"]}, {"quy", balls}, {"tPe", bingoReward}});
        return reply.Set("pARs", Json::Array({reward}));
    }

    int64_t GrantBalls(Player& player, const Json& pack)
    {
        const int64_t balls = pack["balls"].Long();
        if (balls > 0)
            m_world.wallet.Grant(player, Json::Array({Json::Object({{"gTe", "BI"}, {"quy", balls}})}));
        return balls;
    }

    // Adds cards until `next` has none, and answers with what has become of the album.
    using NextCard = std::function<std::optional<size_t>(const Album& present, size_t drawn)>;
    Json AddCards(Player& player, Album album, const NextCard& next)
    {
        // The stars are read here and written back after the loop, so a caller that adds stars of
        // its own must store them before the call.
        int64_t stars = Record(player)["stars"].Long();
        Json drawn = Json::Array();
        while (const auto card = next(album, drawn.Count())) {
            const bool isDuplicate = album.Add(*card);
            // A duplicate is worth as many stars as its rarity, so a second copy of a card of
            // rarity 4 adds 4. This holds even when the card's count already stands at nine.
            stars += isDuplicate ? m_packs.RarityOf(album, *card) : 0;
            const size_t set = *card / Album::cardsInSet + 1;
            drawn.Add(
                Json::Object({{"cId", *card + 1}, {"sId", set}, {"oId", set}, {"new", int(!isDuplicate)}}));
        }
        Save(player, album);
        Record(player).Set("stars", stars);

        Json sets = Json::Array();
        for (size_t set = 0; set < album.sets.size(); ++set)
            sets.Add(Json::Object({{"sId", set + 1}, {"sts", std::string(1, album.sets[set])}}));
        return Success({{"aSe", std::string(1, album.state)},
                        {"nDs", stars},
                        {"cCs", album.Collected()},
                        {"ssLt", sets},
                        {"ddLt", drawn}});
    }

    // Turns a wild card into a missing card that the player has chosen, or into stars if none is left for it.
    Json UseWildCard(Player& player, const Json& body)
    {
        const Album album = Current(player);
        const int id = body["jId"].Int();
        // The wild card's rarity is read without using it up. If the player has no wild card with
        // this id, `best` stays 0 and no card fits.
        int best = 0;
        for (const Json& pack : m_world.wallet.Owned(player, "K"))
            best = pack["id"].Int() == id && pack["iJr"].Int() == 1 ? pack["cMRy"].Int() : best;
        const auto fits = [&](size_t card) {
            return !album.Has(card) && m_packs.RarityOf(album, card) <= best;
        };

        // Card ids count from 1, and -1 asks for stars. An id of 0 or less becomes an index far
        // beyond the album and is refused by the comparison with its size.
        const size_t card = size_t(body["cId"].Int() - 1);
        const bool wantsStars = body["cId"].Int() == -1;
        bool isAnyLeft = false;
        for (size_t each = 0; each < album.cards.size(); ++each)
            isAnyLeft |= fits(each);
        // Stars are given only when no missing card fits, and a card only when it is missing and
        // not too rare. Take stands last because it uses up the wild card; it also refuses an id
        // that the player does not own.
        if (album.id != body["aId"].Int() ||
            (wantsStars ? isAnyLeft : card >= album.cards.size() || !fits(card)) ||
            !m_packs.Take(player, id, true))
            return Refusal();

        // Stored before AddCards, which reads the stars from the record, adds those for duplicates
        // and writes the sum back.
        if (wantsStars)
            Record(player).Set("stars", Record(player)["stars"].Long() +
                                            m_data["wildCard"]["stars"][std::to_string(best)].Long());
        return AddCards(player, album, [&](const Album&, size_t drawn) {
            // With stars, no card is added and AddCards merely describes the album as it is.
            // Otherwise the chosen card comes first and the second call ends the loop.
            return wantsStars || drawn > 0 ? std::nullopt : std::optional(card);
        });
    }

    // --- the gift

    const Json& GiftOf(const Player& player) const
    {
        const Json& levels = m_data["gift"]["levels"];
        // The record must exist by now, or `at` throws, so Enter has to have run for this player.
        // Levels count from 1: a stored level 12 with 10 levels in the data gives the last, at
        // index 9.
        const auto level = size_t(player.records.at("albums")["gift"]["level"].Int());
        return levels[std::min(level, levels.Count()) - 1]; // The data may have had more of them.
    }
    static int64_t HighestCoins(const Json& gift)
    {
        int64_t highest = 0;
        for (const Json& prize : gift["prizes"])
            highest = std::max(highest, Wallet::CoinsIn(prize));
        return highest;
    }
    // Without the coins, which the client shows beside it.
    Json BestOf(const Json& gift) const
    {
        Json best = Json::Array();
        // The last prize of a level counts as its best, so the data must list it there. OpenGift
        // relies on the same order.
        for (const Json& entry : gift["prizes"][gift["prizes"].Count() - 1])
            if (entry["gTe"].Text() != "C")
                best.Add(entry);
        return m_packs.AllCompleted(best);
    }

    int64_t SecondsUntilGift(Player& player) const
    {
        return SecondsUntil(Record(player)["gift"]["until"], m_data["gift"]["cooldownHours"].Long() * hour);
    }

    Json OpenGift(Player& player, const Json& body)
    {
        if (Current(player).id != body["aId"].Int())
            return Refusal();
        // `opened` refers to the data of the level before any rise, and stays valid for the prizes
        // below when the stored level changes.
        const Json& opened = GiftOf(player);
        Json gift = Record(player)["gift"];
        // This is what remains after paying; a negative number means that the player cannot afford
        // the gift.
        const int64_t stars = Record(player)["stars"].Long() - opened["stars"].Long();
        if (stars < 0 || SecondsUntilGift(player) > 0)
            return Refusal();

        // The best prize always lies in one of the three boxes, because the screen announces it.
        std::vector<size_t> boxes(opened["prizes"].Count() - 1);
        std::iota(boxes.begin(), boxes.end(), 0);
        // Two different prizes are drawn from all but the best, which then joins them in third
        // place and changes places with one of the three. Of 5 prizes, the draw may leave 3 and 1
        // in front; the best, 4, goes behind them and may be swapped with the first, so the player
        // gets 4 and sees 1 and 3 in the other boxes. Each level needs at least three prizes for
        // this.
        for (size_t box = 0; box < 2; ++box)
            std::swap(boxes[box], boxes[box + size_t(m_world.random.Next(int(boxes.size() - box)))]);
        boxes.insert(boxes.begin() + 2, opened["prizes"].Count() - 1);
        std::swap(boxes[2], boxes[size_t(m_world.random.Next(3))]);

        const bool isLast = size_t(gift["level"].Int()) >= m_data["gift"]["levels"].Count();
        // If a level asks for 3 points, the third gift raises the level and sets the points back
        // to 0. On the last level they stay at the full number.
        gift.Set("points", std::min(gift["points"].Int() + 1, opened["points"].Int()));
        if (!isLast && gift["points"].Int() == opened["points"].Int())
            gift.Set("level", gift["level"].Int() + 1).Set("points", 0);
        gift.Set("until", Now() + m_data["gift"]["cooldownHours"].Long() * hour);
        // The gift is stored before GiftOf is called again below, so `next` is already the new
        // level after a rise.
        Record(player).Set("gift", gift).Set("stars", stars);

        const Json granted = m_world.wallet.Grant(player, opened["prizes"][boxes[0]]);
        const Json& next = GiftOf(player);
        return Success({{"gGs", GoodsList(granted)},
                        {"rGSL", Json::Array({GoodsList(m_packs.AllCompleted(opened["prizes"][boxes[1]])),
                                              GoodsList(m_packs.AllCompleted(opened["prizes"][boxes[2]]))})},
                        {"cBe", player.coins},
                        {"nDs", stars},
                        {"sTd", next["stars"]},
                        {"cDIl", gift["until"].Long() - Now()},
                        {"gLv", gift["level"]},
                        {"cGp", gift["points"]},
                        {"tGp", next["points"]},
                        {"mPe", HighestCoins(next)},
                        {"mGs", GoodsList(BestOf(next))}});
    }

    // --- earlier albums, for players who have completed all of the season's

    Json DescribeOffers(Player& player)
    {
        const Json& albums = Enter(player)["albums"];
        Json offers = Json::Array();
        for (size_t i = 0; i < m_data["reactivation"].Count(); ++i) {
            Album offer = Reactivated(player, i);
            // Offers are built anew for each reply and never stored, so they get their ids here.
            // OpenAgain reverses the sum to find the offer, and both must change together.
            offer.id = albums[0]["id"].Int() + firstOfferId + int(i);
            // An offer that has been taken this season stays in the list but is shown as awarded.
            // The live album's -1 matches none.
            for (const Json& album : albums)
                if (album["offer"].Int() == int(i))
                    offer.state = Awarded;
            offers.Add(Outline(player, offer));
        }
        return offers;
    }

    // It has other cards than the season's, which the player has just completed, if there are any.
    Album Reactivated(Player& player, size_t offer) const
    {
        const Json& live = Record(player)["albums"][0];
        const Json& looks = m_data["looks"];
        // The first look with another asset than the live album's wins, so the order in the data
        // decides. If there is no other, the first look is used again.
        const auto other = std::ranges::find_if(
            looks, [&](const Json& look) { return look["asset"].Int() != live["asset"].Int(); });
        const Json& past = other == looks.end() ? looks[0] : *other;
        const size_t sets = size_t(m_data["reactivation"][offer]["sets"].Int());
        const Season season = m_seasons.At(Now());
        // The id is left for the callers, as an offer and an opened album need different ones. The
        // times are the present season's, so the album ends together with the live one.
        return {.asset = past["asset"].Int(),
                .name = past["name"].Text(),
                .start = season.start,
                .end = season.end,
                .offer = int(offer),
                .sets = std::string(sets, InProgress),
                .cards = std::string(sets * Album::cardsInSet, '0')};
    }

    Json OpenAgain(Player& player, const Json& body)
    {
        Json albums = Enter(player)["albums"];
        const int firstId = albums[0]["id"].Int();
        // With the live album at 120, the id 126 stands for the offer 1.
        const size_t offer = size_t(body["aId"].Int() - firstId - firstOfferId);
        if (albums[albums.Count() - 1]["offer"].Int() == int(offer))
            return Success(); // The answer to the first attempt was lost.
        const bool isTaken =
            std::ranges::any_of(albums, [&](const Json& each) { return each["offer"].Int() == int(offer); });
        // An album can be opened again only when the current one is no longer in progress, so
        // there is at most one in progress at a time. Each offer can be taken once in a season.
        if (offer >= m_data["reactivation"].Count() || isTaken || Current(player).state == InProgress)
            return Refusal();
        Album album = Reactivated(player, offer);
        // With 120 and 121 in the list, the next is 122. Albums are only added during a season, so
        // the count gives an id that is still free among them.
        album.id = firstId + int(albums.Count()); // The client plays the one with the highest.
        Record(player).Set("albums", albums.Add(album.ToJson()));
        return Success();
    }

    // --- boosters

    Json DescribeBoosters(Player& player, const Json&)
    {
        Json boosters = Json::Array();
        if (const Json booster = m_boosters.Running(player))
            boosters.Add(Json::Object({{"bId", booster["id"]}, {"bExp", booster["end"]}}));
        return Success({{"tPLt", IsOpenTo(player) ? m_packs.DescribeTables(player) : Json::Array()},
                        {"bUDa", boosters}});
    }

    // --- testers' commands, for the album that they name

    void AddTestersCommands()
    {
        const auto add = [this](const std::string& name, auto change) {
            // The commands outlive this function, so they capture copies of `change` and of the
            // numbers that addFilling passes on.
            Add("/services/admin/collectibles//" + name, Needs::Tester,
                [=, this](Player& player, const Json& body) {
                    if (Current(player).id != body["aId"].Int())
                        return Refusal();
                    change(player, body);
                    return Success();
                });
        };
        const auto addFilling = [&](const std::string& name, size_t missing, char complete = Awarded) {
            add(name, [=, this](Player& player, const Json& body) { Fill(player, body, missing, complete); });
        };
        for (const std::string part : {"Album", "Set"}) {
            // The names for an album and for a set lead to the same code; whether one set or all
            // are filled depends on "sId" in the request. Full ones are left complete so that
            // their prizes can be claimed, whereas the other commands mark full sets as awarded.
            addFilling("full" + part, 0, Complete);
            addFilling("almostFull" + part, 1);
            addFilling("clear" + part, Album::cardsInSet);
        }
        addFilling("fullAlbumAwarded", 0);
        add("givePack", [this](Player& player, const Json& body) { GivePacks(player, body, false); });
        add("giveJoker", [this](Player& player, const Json& body) { GivePacks(player, body, true); });
        add("clearPacks", [this](Player& player, const Json& body) {
            for (const Json& pack : m_world.wallet.Owned(player, "K"))
                if (pack["cMRy"].Int() == body["mRy"].Int())
                    m_packs.Take(player, pack["id"].Int(), pack["iJr"].Int() == 1);
        });
        add("giveStars", [this](Player& player, const Json& body) {
            // The number may be negative and then takes stars away; the result is kept between
            // zero and a million.
            const int64_t stars = Record(player)["stars"].Long() + body["nSt"].Long();
            Record(player).Set("stars", std::clamp<int64_t>(stars, 0, 1'000'000));
        });
    }

    // Gives the player one set, or all of them, except for a number of cards in the last one. Full sets get
    // the state.
    void Fill(Player& player, const Json& body, size_t missing, char complete)
    {
        Album album = Current(player);
        const size_t first = body["sId"] ? size_t(body["sId"].Int() - 1) : 0;
        const size_t end = body["sId"] ? first + 1 : album.sets.size();
        if (first >= album.sets.size())
            return;
        for (size_t set = first; set < end; ++set) {
            // Only the last set of the range lacks cards, unless whole sets are to be cleared.
            // With one missing in 15 sets, the first 14 get ten cards each and the last becomes
            // "0111111111" and stays in progress. Counts above one are lost.
            const size_t lacking = missing == Album::cardsInSet || set + 1 == end ? missing : 0;
            album.cards.replace(set * Album::cardsInSet, Album::cardsInSet,
                                std::string(lacking, '0') + std::string(Album::cardsInSet - lacking, '1'));
            album.sets[set] = lacking > 0 ? char(InProgress) : complete;
        }
        // The whole album is looked at, not just the filled range, because filling one set may
        // leave others in progress or may complete the last of them.
        album.state = album.sets.find(InProgress) == std::string::npos ? complete : char(InProgress);
        Save(player, album);
    }

    void GivePacks(Player& player, const Json& body, bool isWildCard) const
    {
        // Ordinary packs end one below an ace, which they can hold only by the chance in
        // BestRarityOf. Wild cards range from 4 up to an ace.
        const int lowest = isWildCard ? AlbumPacks::lowestWildCard : 1;
        const int highest = isWildCard ? AlbumPacks::ace : AlbumPacks::ace - 1;
        const Json pack =
            m_packs
                .Completed(Json::Object({{"gTe", "K"},
                                         {"cMRy", std::clamp(body["mRy"].Int(), lowest, highest)},
                                         {"iJr", int(isWildCard)}}))
                .Set("cQy", std::clamp(body["nCs"].Int(), 1, 2 * Album::cardsInSet));
        for (int left = std::clamp(body["nPs"].Int(), 0, 100); left > 0; --left)
            m_packs.Keep(player, Json(pack).Set("id", std::stoi(Wallet::NewId(player))));
    }

    // The order of these members matters: they are built from top to bottom, and the boosters and
    // packs keep references to the data, and the packs one to the boosters as well.
    const Json m_data = ReadData("albums.json");
    const Seasons m_seasons{m_data};
    const AlbumBoosters m_boosters{m_world, m_data};
    const AlbumPacks m_packs{m_world, m_data, m_boosters};
};

// These are the types that TakeGoods accepts, so a new one has to be added in both places.
const RegisteredFeature<Albums> registeredAlbums("albums", {.goods = {"K", "CB"}});

}

}
