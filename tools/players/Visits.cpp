// How a typical player uses each feature.
#include "tools/players/TypicalPlayer.h"

#include "engine/core/Error.h"
#include "server/Files.h"

#include <algorithm>
#include <array>

namespace server {

namespace {

constexpr int mostRequests = 50'000; // in a visit; more mean that a feature feeds itself

// Data without hours gets seasons of 24 hours. A part is looked up under "missions"; an empty one
// takes the whole file.
Json ReadSeasons(const std::string& file, const std::string& part)
{
    const Json data = ReadData(file);
    const Json seasons = part.empty() ? data : data["missions"][part];
    return seasons["hours"] ? seasons : Json::Object({{"hours", 24}}); // There is a race each day.
}

}

// Visit goes through the rows in this order, and Note finds a row's seasons by its position, so a
// place must be passed as an element of this very vector. A row that ends early takes the
// defaults: a goal, and a first prize within 2 days.
const std::vector<TypicalPlayer::Place>& TypicalPlayer::Places()
{
    static const std::vector<Place> places{
        {"missions", "missions.json", "daily", &TypicalPlayer::DoMissions},
        {"quests", "quests.json", "", &TypicalPlayer::DoQuests},
        {"topicals", "topicals.json", "", &TypicalPlayer::DoHarvest},
        {"race", "race.json", "", &TypicalPlayer::DoRace, false},
        {"contests", "contests.json", "", &TypicalPlayer::DoContests, false, 0},
        {"miniGame", "miniGame.json", "", &TypicalPlayer::DoClimbs},
        {"picker", "picker.json", "", &TypicalPlayer::DoMine},
        {"monopoly", "monopoly.json", "", &TypicalPlayer::DoWalk},
        {"bingo", "bingo.json", "", &TypicalPlayer::DoBingo},
        {"albums", "albums.json", "", &TypicalPlayer::DoAlbums, true, 7},
        {"battlePass", "battlePass.json", "", &TypicalPlayer::DoRoad},
    };
    return places;
}

// Goes through the places again and again until a whole pass leaves m_player.transfers as it was;
// the start value of -1 is there for the first pass. Because one pass can pay for the next, Ask
// counts the requests and throws beyond the limit.
void TypicalPlayer::Visit()
{
    m_requests = 0;
    Book("gifts", [this] { ClaimGifts(); });
    // What one feature pays may be another one's move.
    for (int64_t before = -1; before != m_player.transfers;) {
        before = m_player.transfers;
        for (const Place& place : Places()) {
            if (!m_world.Feature(place.name))
                continue;
            Book(place.name, [&] {
                Note(place);
                (this->*place.visit)();
            });
        }
    }
}

void TypicalPlayer::Note(const Place& place)
{
    // Read once and shared by all players, in the order of Places(), so that the distance of place
    // from the start of that vector is also the index here.
    static const std::vector<std::pair<Json, Seasons>> all = [] {
        std::vector<std::pair<Json, Seasons>> seasons;
        for (const Place& each : Places())
            seasons.emplace_back(ReadData(each.data), Seasons(ReadSeasons(each.data, each.part)));
        return seasons;
    }();
    const auto& [data, seasons] = all[size_t(&place - Places().data())];
    const Season season = seasons.At(Now());
    const int lastLevel = season.plan["untilLevel"].Int(m_player.level);
    if (m_player.level < data["level"].Int() || m_player.level > lastLevel || !season.IsRunning(Now()))
        return;
    FeatureSeen& seen = features[place.name];
    if (seen.since == 0)
        seen.since = Now();
    // Visits come several times in a season. Only a new id adds an entry, so that since keeps the
    // time of the first.
    if (seen.seasons.empty() || seen.seasons.back().season.id != season.id)
        seen.seasons.push_back({season, Now()});
}

// Whatever changes the wealth during the action lands under this name. Calls must not be nested:
// the inner one would replace m_booked, and its coins would count twice. Coins can go down as
// well, while gems are cut at 0: spending 30 and winning 50 books 20, spending 50 and winning 30
// books 0.
void TypicalPlayer::Book(const std::string& name, const std::function<void()>& action)
{
    const int64_t coins = Wealth();
    const int64_t gems = m_player.gems;
    m_booked = name;
    action();
    diary.coins[name] += Wealth() - coins;
    diary.gems[name] += std::max<int64_t>(0, m_player.gems - gems);
}

Json TypicalPlayer::Ask(const std::string& path, const Json& body)
{
    // Only Visit resets the count, so requests made between two visits add to the earlier one.
    if (++m_requests > mostRequests)
        throw engine::Error("The feature \"" + m_booked + "\" pays without end");
    return m_world.api.Run(path, m_player, body);
}

void TypicalPlayer::TakePrize()
{
    FeatureSeen& seen = features[m_booked];
    if (!seen.firstPrize)
        seen.firstPrize = Now();
}

void TypicalPlayer::EndSeason()
{
    // Keeps the first time if called again in the same season. Nothing is kept for a feature of
    // which Note has recorded no season.
    if (std::vector<SeasonSeen>& seasons = features[m_booked].seasons; !seasons.empty())
        seasons.back().finished = seasons.back().finished.value_or(Now());
}

// --- gifts

void TypicalPlayer::ClaimGifts()
{
    constexpr int hourly = 1, daily = 12, dynamicBonus = 36;
    for (const int type : {hourly, daily})
        Ask("/api/claimBonus", Json::Object({{"bTe", type}}));
    for (const auto& [name, campaign] : m_world.campaigns.All())
        for (const auto& [id, zone] : campaign["zones"].Members())
            for (const Json& value : zone["acn"]["vas"])
                if (zone["acn"]["id"].Int() == dynamicBonus &&
                    m_world.campaigns.IsRunning(name, m_world.scheduler.Seconds()))
                    Ask("/api/claimDynamicBonus",
                        Json::Object({{"mDa", name + '+' + id + '+'}, {"aVe", value}}));
}

bool TypicalPlayer::Exchange(const std::string& campaign, const std::string& zone, size_t entry)
{
    const Json& value = m_world.campaigns.All().at(campaign)["zones"][zone]["acn"]["vas"][entry];
    return Do("/api/imsExchange", Json::Object({{"mDa", campaign + '+' + zone + '+'}, {"aVe", value}}));
}

// --- tasks

void TypicalPlayer::DoMissions()
{
    constexpr int dailyMission = 1;
    const Json reply = Ask("/api/getChallenges");
    for (const Json& mission : reply["msns"]) {
        // Counts the tasks in state "A" or "C". One may be missing: 2 of 3 end the season, and a
        // mission with a single task does so at once.
        size_t done = 0;
        for (const Json& task : mission["chs"]) {
            const std::string state = task["cSs"].Text();
            done += state == "A" || state == "C";
            if (state == "C" && Do("/api/claimChallengePrize", Json::Object({{"mId", mission["mId"].Text()},
                                                                             {"oId", task["oId"].Text()}})))
                TakePrize();
        }
        // The last task of a day may take luck.
        if (done + 1 >= mission["chs"].Count() && mission["mTe"].Int() == dailyMission)
            EndSeason();
    }
    // The list is from the reply read before the claims above, so a prize that they bring about
    // waits for the next reading.
    for (const Json& prize : reply["mAGs"])
        Ask("/api/claimMissionPrize", Json::Object({{"mId", prize["mId"]}}));
}

void TypicalPlayer::DoQuests()
{
    for (const Json& quest : Ask("/services/quests/getQuests")["uQDa"]) {
        Json reached = Json::Array();
        bool isLast = false;
        for (const Json& stage : quest["cQSDa"]) {
            if (stage["sTe"].Text() == "C")
                reached.Add(stage["sId"]);
            else if (stage["sTe"].Text() == "A")
                TakePrize(); // A quest that counts scores pays at the end of the match.
            isLast |= stage["sId"].Int() == quest["nSs"].Int();
        }
        if (reached.IsEmpty() || !Do("/services/quests/collectStagePrizes",
                                     Json::Object({{"qId", quest["qId"]}, {"sIds", reached}})))
            continue;
        TakePrize();
        if (isLast)
            EndSeason();
    }
}

void TypicalPlayer::DoHarvest()
{
    const std::string path = "/services/topicalactivity/";
    // A successful claim leads to a fresh reading, since it may change the chests. If no claim
    // succeeds, hasCollected stays false and the loop ends.
    for (bool hasCollected = true; hasCollected;) {
        hasCollected = false;
        const Json chests = Ask(path + "getUserPlanProgress")["tSs"];
        for (size_t chest = 0; chest < chests.Count() && !hasCollected; ++chest)
            if (chests[chest]["sSe"].Text() == "C" &&
                Do(path + "collectStagePrizes", Json::Object({{"oId", chest}}))) {
                hasCollected = true;
                TakePrize();
                if (chest + 1 == chests.Count())
                    EndSeason();
            }
    }
}

void TypicalPlayer::DoRace()
{
    const std::string path = "/services/race/";
    const std::string state = Ask(path + "getActivePlan")["raceClientStateMark"].Text();
    // Prize 0 is tried first. If it is refused, prize 1 is asked for, without counting as a first
    // prize.
    if (state == "C") {
        if (Do(path + "collectPrize", Json::Object({{"pzId", 0}})))
            TakePrize();
        else
            Ask(path + "collectPrize", Json::Object({{"pzId", 1}}));
    } else if (state == "P" && Now() >= m_lastRace + day && Do(path + "assignUserToRace")) {
        // Allows one race in 24 hours: after joining at 18:00, the session at 12 on the next day
        // comes too early, and a visit from 18:00 on may join again.
        m_lastRace = Now();
    }
}

void TypicalPlayer::DoContests()
{
    for (const Json& award : Ask("/api/getContestsAwards")["cAd"])
        if (Do("/api/claimContestPrize", Json::Object({{"ctId", award["ctId"]}})))
            TakePrize();
}

void TypicalPlayer::DoRoad()
{
    const std::string path = "/services/battlepass/";
    Ask(path + "getActivePlan");
    const Json steps = Ask(path + "getUserPlanProgress")["bTs"][0]["bSs"];
    for (const Json& step : steps)
        if (step["sTe"].Text() == "C" &&
            Do(path + "collectStagePrizes", Json::Object({{"tOId", "1"}, {"sOId", step["oId"].Text()}}))) {
            TakePrize();
            if (step["oId"].Int() == int(steps.Count()))
                EndSeason();
        }
}

// --- albums

void TypicalPlayer::DoAlbums()
{
    const std::string path = "/services/collectibles/";
    const Json albums = Ask(path + "getAlbumsList")["aALt"];
    if (albums.IsEmpty())
        return;
    const int id = albums[albums.Count() - 1]["aId"].Int();
    const Json ofAlbum = Json::Object({{"aId", id}});
    Json album = Ask(path + "getAlbumData", ofAlbum);
    // The gift is tried only when no pack could be opened. The album is read again after each
    // success, because its packs and missing cards may have changed; so the claims below start
    // from its latest state.
    while (OpenPacks(id, album) || (album["nDSs"].Long() >= album["sTd"].Long() &&
                                    album["cDIl"].Long() == 0 && Do(path + "openGift", ofAlbum)))
        album = Ask(path + "getAlbumData", ofAlbum);
    for (const Json& set : album["cSDa"])
        if (set["sTe"].Text() == "C" && Do(path + "claimSetGoods", Json(ofAlbum).Set("sId", set["sId"])))
            TakePrize();
    if (album["sTe"].Text() == "C" && Do(path + "claimAlbumGoods", ofAlbum))
        EndSeason();
}

bool TypicalPlayer::OpenPacks(int album, const Json& described)
{
    bool hasOpened = false;
    for (const Json& pack : described["cPDa"]) {
        Json body = Json::Object({{"aId", album}});
        if (pack["iJr"].Int() == 0) {
            hasOpened |= Do("/services/collectibles/openPack", body.Set("pId", pack["pId"]));
            continue;
        }
        // A wild card becomes the rarest missing card, or stars.
        int card = -1;
        // Missing cards rarer than the pack's "mRy" are out of reach: with 2, 4 and 5 missing and
        // a limit of 4, a card of 4 is taken, the first of equals. With none, card stays -1.
        int rarity = 0;
        for (const Json& set : described["cSDa"])
            for (const Json& each : set["cDa"])
                if (each["cOr"].Int() == 0 && each["rAy"].Int() <= pack["mRy"].Int() &&
                    each["rAy"].Int() > rarity) {
                    card = each["cId"].Int();
                    rarity = each["rAy"].Int();
                }
        // Leaves after one wild card, as the description no longer fits: the card just chosen
        // would still look missing. After a success the caller reads the album again and comes
        // back for the rest.
        return Do("/services/collectibles/useJoker", body.Set("jId", pack["pId"]).Set("cId", card)) ||
               hasOpened;
    }
    return hasOpened;
}

// --- the night climb

void TypicalPlayer::DoClimbs()
{
    while (Do("/services/minigame/play", Json::Object({{"aTe", "M"}})))
        Climb(1, 7);
}

bool TypicalPlayer::ClimbForGems()
{
    if (!Do("/services/minigame/play", Json::Object({{"aTe", "G"}})))
        return false;
    // The entry is paid before the booking starts, so its price stays out of the diary.
    Book("miniGame", [this] { Climb(2, 1); });
    return true;
}

// Opens boxes up to the summit. A fall late in the climb is worth some gems. Without them, the player goes
// home after the last shelter.
void TypicalPlayer::Climb(int mostRevivals, int reviveFromStage)
{
    const auto play = [this](const char* action) {
        return Do("/services/minigame/play", Json::Object({{"aTe", action}}));
    };
    // Each turn reads the climb anew and takes one decision. With one revival from stage 7 on, a
    // fall at stage 8 is bought back if the gems suffice. After that canRevive is false, so past
    // the last shelter the player stops and takes the prize, while another fall ends the climb
    // without one. A refused "P" ends it too, so the loop doesn't repeat it.
    for (int revived = 0;;) {
        const Json climb = Ask("/services/minigame/getUserPlanProgress");
        const std::string state = climb["sTe"].Text();
        const int stage = climb["cSe"].Int();
        const Json& shelters = climb["sSs"];
        const bool canRevive = revived < mostRevivals && !climb["rCs"].IsEmpty() &&
                               climb["rCs"][0].Long() <= m_player.gems && stage >= reviveFromStage;
        const bool isPastShelters = stage > shelters[shelters.Count() - 1].Int();
        if (state == "C" || (state == "I" && isPastShelters && !canRevive)) {
            if (state == "C")
                EndSeason();
            play("C");
            return TakePrize();
        }
        if (state == "D" && canRevive && play("R"))
            ++revived;
        else if (state == "D" || !play("P"))
            return void(play("Q"));
    }
}

// --- the slate mine and the village walk

void TypicalPlayer::DoMine()
{
    const std::string path = "/services/picker/";
    for (;;) {
        // Does one thing per reading. A refused claim falls through to the next branch, and at
        // last to opening a box, whose refusal ends the loop.
        const Json mine = Ask(path + "getUserPlanProgress");
        if (mine["pSe"].Text() == "C" && Do(path + "collectPrize", Json::Object({{"pzId", 1}}))) {
            EndSeason();
        } else if (mine["tSe"].Text() == "C" && Do(path + "collectPrize", Json::Object({{"pzId", 0}}))) {
            TakePrize();
        } else {
            const Json& boxes = mine["bSe"];
            const auto whole = std::ranges::find_if(boxes, [](const Json& box) { return box.Int() != 0; });
            if (whole == boxes.end() ||
                !Do(path + "openBox", Json::Object({{"sBIx", whole - boxes.begin()}, {"sMr", 1}})))
                return;
        }
    }
}

void TypicalPlayer::DoWalk()
{
    const std::string path = "/services/monopoly/";
    for (;;) {
        // A player who waits at gates still claims what is due, but does not roll. The check that
        // "gITd" is above 0 matters: with both counts at 0 the loop would ask for "goCompleted"
        // instead of rolling.
        const Json walk = Ask(path + "getUserPlanProgress");
        const bool waits = walk["pEDe"].Long() > 0 && m_habits.waitsAtGates;
        if (walk["pSs"].Text() == "C" && Do(path + "collectPrize", Json::Object({{"jTe", 1}})))
            EndSeason();
        else if (walk["tSe"].Text() == "C" && Do(path + "collectPrize", Json::Object({{"jTe", 0}})))
            TakePrize();
        else if (walk["gIBe"].Int() >= walk["gITd"].Int() && walk["gITd"].Int() > 0)
            Ask(path + "goCompleted");
        else if (waits || !Do(path + "rollDice")) // The gate of the pen opens by itself.
            return;
    }
}

// --- bingo

void TypicalPlayer::DoBingo()
{
    const std::string path = "/services/bingo/";
    for (;;) {
        const Json bingo = Ask(path + "getUserPlanProgress");
        bool hasCollected = false;
        for (size_t card = 0; card < bingo["trs"].Count(); ++card)
            if (bingo["trs"][card]["tSe"].Text() == "C" &&
                Do(path + "collectTierJackpot", Json::Object({{"tIdx", card}}))) {
                TakePrize();
                hasCollected = true;
            }
        // The state is read again after a collection, so that the steps below don't act on an old
        // reading.
        if (hasCollected)
            continue;
        if (bingo["pSe"].Text() == "C" && Do(path + "collectPlanJackpot"))
            EndSeason();
        else if (bingo["iBs"][2]["quy"].Int() > 0)
            UseJoker(bingo);
        else if (bingo["bIBae"].Int() < 5 || !Do(path + "drawBingoBall", Json::Object({{"dBId", 1}})))
            return;
    }
}

// On the line that lacks the fewest tiles.
void TypicalPlayer::UseJoker(const Json& bingo)
{
    constexpr int side = 5;
    // The 12 lines of a card: 5 rows, 5 columns and 2 diagonals, with tiles numbered from 0 row by
    // row. The diagonals come out as 0, 6, 12, 18, 24 and 4, 8, 12, 16, 20.
    std::vector<std::array<int, side>> lines(2 * side + 2);
    for (int i = 0; i < side; ++i) {
        for (int k = 0; k < side; ++k) {
            lines[size_t(i)][size_t(k)] = i * side + k;
            lines[size_t(side + i)][size_t(k)] = k * side + i;
        }
        lines[2 * side][size_t(i)] = i * side + i;
        lines[2 * side + 1][size_t(i)] = (i + 1) * (side - 1);
    }
    size_t fewest = side + 1;
    Json best;
    for (size_t card = 0; card < bingo["trs"].Count(); ++card) {
        const Json& marked = bingo["trs"][card]["dTs"];
        for (const auto& line : lines) {
            std::vector<int> missing;
            for (const int tile : line)
                if (std::ranges::none_of(marked, [=](const Json& each) { return each.Int() == tile; }))
                    missing.push_back(tile);
            // Full lines are left out. A line with 1 missing tile beats one with 2, and its first
            // gap takes the joker; of equals, the first card and line win.
            if (!missing.empty() && missing.size() < fewest) {
                fewest = missing.size();
                best = Json::Object({{"trIdx", card}, {"teIdx", missing.front()}});
            }
        }
    }
    // If every line is full, best stays empty. Returning quietly after a refusal would bring
    // DoBingo back here with the same joker until the limit of requests.
    if (!Do("/services/bingo/useJokerBooster", best))
        throw engine::Error("A joker has no tile to go to");
}

}
