/*
 * Turns the server's JSON into rummy's lobby, tables, players and filters, and filters into
 * readable text. ParseLobbyRooms and ParseWorld both fill worlds page by page through ParsePage,
 * which has ParseRummyMatch read the single tables. A match points back to its world, so the
 * world's own values must be set before its pages are read. With fakeStarsData set in the model
 * manager, lobby rooms are shortened and tables of regular worlds get invented star levels.
 */
#include "rummy/models/RummyModelParser.h"

#include "rummy/models/RummyModelManager.h"

#include "rummy/rules/GinVariant.h"

#include "cardGames/avatars/MAvatarController.h"
#include "common/base/GZipCompressor.h"
#include "common/base/OrLeaveOut.h"
#include "foundation/Lists.h"

namespace rummy {

namespace {

// The parser instance that the whole game uses.
const RummyModelParser parser;

// The model manager may not exist yet when something is parsed, and then nothing is faked.
bool FakesStarsData()
{
    const auto models = RummyModelManager::Instance();
    return models && models->fakeStarsData;
}

size_t PageLimit()
{
    const int limit = FakesStarsData() ? RummyModelManager::Instance()->maxPages : 0;
    // SIZE_MAX means no limit. It also applies if maxPages is 0 or negative.
    return limit > 0 ? size_t(limit) : SIZE_MAX;
}

// The tables of the nth room get n star levels, which replace their first ones.
void GenerateStarsLevels(RummySitAndGoMatch& match, int count)
{
    // Both lists get the same length and keep their levels beyond the count. Room 3 gets the
    // thresholds 20, 40 and 60 with the multipliers 1, 2 and 4.
    const size_t size = std::max(match.starsThresholds.size(), size_t(count));
    match.starsThresholds.resize(size);
    match.starsMultipliers.resize(size);
    for (int i = 0; i < count; ++i) {
        match.starsThresholds[i] = 20 * (i + 1);
        match.starsMultipliers[i] = std::exp2(float(i));
    }
}

WinType ParseWinType(std::string_view letter)
{
    if (letter == "R")
        return WinType::Rounds;
    if (letter == "B")
        return WinType::Both;
    if (letter != "P")
        LogError(Format("A table is won by the unknown type {0}, so it counts points", letter));
    return WinType::Points;
}

bool PaysCoinsForPoints(const RummySitAndGoMatch& match)
{
    return match.IsStarsMatch() || IsCoinsForPoints(match.subVariant);
}

std::shared_ptr<Page> ParsePage(const Json& json, RummyWorld& world)
{
    auto page = std::make_shared<Page>(Page{json["id"].Int(), json["nme"].Text(), json["sNe"].Text(), {}});
    // Each table is read in its own OrLeaveOut call, because ParseRummyMatch throws for an unknown
    // variant, and one such table must not cost the whole page.
    for (const Json& match : json["tes"])
        OrLeaveOut("table", [&] { page->AddMatch(RummyModelParser::ParseRummyMatch(match, &world), -1); });
    return page;
}

// Values that the room lacks are derived from its position in the lobby.
std::shared_ptr<RummyWorld> ParseRoom(const Json& json, std::int32_t place)
{
    auto world = std::make_shared<RummyWorld>();
    world->id = json["wId"].Text(std::to_string(place));
    // This must precede the pages, as GenerateStarsLevels takes the number of levels from the
    // index.
    if (!json["wId"])
        world->index = place;
    world->name = json["nme"].Text(std::to_string(place));
    for (const Json& page : json["tbs"]) {
        if (world->pages.size() < PageLimit())
            world->AddPage(ParsePage(page, *world), -1);
    }
    return world;
}

GamesPlayed ParseGamesPlayed(const Json& json)
{
    // An empty list must not make an experienced player look like a beginner.
    constexpr std::int32_t unknown = 999;
    constexpr std::int32_t mostGames = 1'000'000;
    GamesPlayed played{unknown, unknown};
    if (!json.IsEmpty()) {
        std::optional<std::int32_t> gin, contract;
        for (const Json& game : json) {
            if (game["gId"].Text() == "G")
                gin = std::min(game["nGs"].Int(), mostGames);
            else if (game["gId"].Text() == "C")
                contract = std::min(game["nGs"].Int(), mostGames);
        }
        // Both games must be listed for the numbers to count. With just one of them, both fall
        // back to the defaults of GamesPlayed, and the gap is logged.
        if (gin && contract)
            return {*gin, *contract};
        played = {};
    }
    LogError("No Games Played Data received");
    return played;
}

std::string VariantEnumToString(Variant variant)
{
    const GinVariant* known = GinVariant::Find(variant);
    return known ? std::string(known->title) : "Regular";
}

std::string SubVariantEnumToString(SubVariant subVariant)
{
    switch (subVariant) {
    case SubVariant::C4P:
    case SubVariant::C4PQ:
        return "Go Wild";
    case SubVariant::C4P2:
        return "Go Wilder";
    case SubVariant::C4P3:
        return "Go Wildest";
    default:
        return "Regular";
    }
}

// Lists the names of all values except the regular one: "a, b and c".
template <class Value>
std::string JoinNames(std::set<Value> values, std::string (*nameOf)(Value))
{
    // The set came by value, so the caller's filter keeps its regular entry.
    values.erase(Value::Regular);
    std::string names;
    for (auto value = values.begin(); value != values.end(); ++value) {
        if (value != values.begin())
            names += std::next(value) == values.end() ? " and " : ", ";
        names += nameOf(*value);
    }
    return names;
}

}

// --- the lobby and its players

std::vector<RummyModelParser::WorldPointer> RummyModelParser::ParseLobbyRooms(const Json& lobby)
{
    std::vector<WorldPointer> worlds;
    // The size before the push gives places from 1 on, so a first room without a name is called
    // "1".
    for (const Json& room : lobby["rms"])
        worlds.push_back(ParseRoom(room, std::int32_t(worlds.size()) + 1));
    return worlds;
}

std::shared_ptr<RummyWorld> RummyModelParser::ParseWorld(const Json& json)
{
    auto world = std::make_shared<RummyWorld>();
    // The tables copy the world's id and look at its type, so these values are needed before the
    // pages. PageLimit does not apply here.
    ParseWorldCommonData(*world, json);
    for (const Json& page : json["pAe"])
        world->AddPage(ParsePage(page, *world), -1);
    return world;
}

std::shared_ptr<RummySitAndGoMatch> RummyModelParser::ParseRummyMatch(const Json& json, RummyWorld* world)
{
    constexpr int rummy51 = 4; // always the same table

    auto match = std::make_shared<RummySitAndGoMatch>();
    const int id = json.Need<int>("tId");
    match->id = std::to_string(id);
    match->gameType = id == rummy51 || json["gId"].Text() == "C" ? GameType::Contract : GameType::Gin;
    match->world = world;
    match->worldId = world ? world->id : json["wId"].Text();
    // A world without an id, or a table read with neither a world nor a wId, leads to world "1".
    if (match->worldId.empty())
        match->worldId = "1";
    match->minLevel = json["mLl"].Int();
    match->buyIn = json["bICns"].Long();
    match->subVariant = GetSubVariant(json["sGVt"].Text());
    match->variant =
        match->gameType == GameType::Contract ? Variant::Kalooki51 : GetVariant(json["gVt"].Text());
    if (match->variant == Variant::Missing)
        throw Error("unknown variant " + json["gVt"].Text());
    match->winType = ParseWinType(json["wTe"].Text());
    match->target = json["tPts"].Int();
    match->numOfRounds = json["nRds"].Int();
    match->optIn = RummySitAndGoMatch::OptInType(json["opt-in"].Int());
    // Thresholds and multipliers are added in pairs, so the same index in both lists belongs to
    // one level.
    for (const Json& stars : json["sSTs"]) {
        match->starsThresholds.push_back(stars["td"].Int());
        match->starsMultipliers.push_back(stars["mr"].Float());
    }
    if (world && world->worldType == World::WorldTypes::Regular && FakesStarsData())
        GenerateStarsLevels(*match, world->index);
    // The question goes to the match itself, so it has to follow the sub-variant and the star
    // levels. For other tables these three fields keep their defaults, whatever the server sent.
    if (PaysCoinsForPoints(*match)) {
        match->coins4PointsFactor = json["c4Ps"].Long();
        match->coins4PointsCap = json["cap"].Long();
        match->coins4PointsQuitPenaltyPoints = json["pPs"].Int();
    }
    return match;
}

std::shared_ptr<RummyUser> RummyModelParser::ParseUser(const Json& player)
{
    auto user = std::make_shared<RummyUser>();
    ParseUserCommonData(*user, player);
    user->gamesPlayed = ParseGamesPlayed(player["gSs"]);
    return user;
}

// --- a match

std::optional<std::string> RummyModelParser::GetVoucherID(const std::string& data)
{
    const std::string text = GZipCompressor::DecompressString(data);
    // Data that decompresses to nothing means a match without a voucher.
    if (text.empty())
        return std::nullopt;
    Log("The match begins with " + text);
    return Json::TryParse(text)["vId"].As<std::string>();
}

// --- descriptions of table filters

std::string RummyModelParser::HandleVariants(const RummyTableFilterData& filter)
{
    const std::string others = JoinNames(filter.playingVariants, VariantEnumToString);
    // Regular is put in front here, since JoinNames leaves it out. A filter with regular alone
    // gives "Regular", and one without variants gives an empty text.
    if (!filter.playingVariants.contains(Variant::Regular))
        return others;
    return others.empty() ? "Regular" : "Regular, " + others;
}

std::string RummyModelParser::HandleSubVariants(const RummyTableFilterData& filter)
{
    // A set that holds just the regular sub-variant gives an empty text; with C4P2 beside it the
    // text is "Go Wilder".
    return JoinNames(filter.playingSubVariants, SubVariantEnumToString);
}

// --- factories for rummy's models

std::shared_ptr<User> RummyModelParser::CreateUser() const
{
    return std::make_shared<RummyUser>();
}

std::shared_ptr<MAvatarModel> RummyModelParser::ReadAvatar(const Json& avatar) const
{
    return MAvatarController::DeserializeAvatarData(avatar, false, 0);
}

RummyModelParser::FilterPointer RummyModelParser::ReadTableFilter(const Json& json) const
{
    auto filter = std::make_shared<RummyTableFilterData>(RummyTableFilterData::ParseDefilterData(
        json["min"].Long(), json["max"].Long(), ReadValues<std::string>(json["gVt"]),
        ReadValues<std::string>(json["gSVt"]), json["gMe"].Text()));
    // ParseDefilterData is not given this flag, so it is set afterwards. Numbers other than 1
    // count as false.
    filter->specialOnly = json["iSl"].Int() == 1;
    return filter;
}

}
