/*
 * Turns the JSON of contest replies and match data into contests, paytables, players, awards and
 * dynamic data. The functions keep no state, but ParseContests asks the local settings whether
 * contests are on, and ParseContestPlayers asks ModelManager who the user is. ParseStandings
 * differs from the rest in that it changes a contest that already exists, found by its id.
 * Malformed ranges and paytables throw, while single contests and standings are read inside
 * OrLeaveOut.
 */
#include "cardGames/contests/ContestModelParser.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/OrLeaveOut.h"
#include "common/models/ModelParser.h"
#include "common/services/LocalDataController.h"
#include "foundation/Lists.h"

#include "engine/data/Text.h"

namespace cardGames {

using engine::data::ParseNumber;

namespace {

// "4 - 10" is a range, "3" is the range from 3 to 3, and any other single word is no range.
std::pair<int32_t, int32_t> GetIntRangeFromString(std::string range)
{
    // Without its spaces "4 - 10" becomes "4-10", which splits into "4" and "10".
    std::erase(range, ' ');
    const auto parts = engine::data::Split(range, "-");
    const auto first = ParseNumber<int>(parts.front());
    // A lone word that is no number gives -1 to -1 and no error, whereas a pair with one
    // unreadable half, such as "4-x", throws below.
    if (parts.size() < 2)
        return {first.value_or(-1), first.value_or(-1)};
    const auto second = ParseNumber<int>(parts[1]);
    if (!first || !second)
        throw Error("\"" + range + "\" is no range");
    return {*first, *second};
}

// The filter of a contest has other keys than those of the remaining features.
ModelParser::FilterPointer ParseFilter(const Json& contest)
{
    const Json& bet = contest["bet"];
    // Translates the keys: sTt and eNd of the bet become min and max, and sGVt becomes gSVt. The
    // others keep their names.
    return ModelParser::ParseTableFilterData(Json::Object({{"min", bet["sTt"]},
                                                           {"max", bet["eNd"]},
                                                           {"gVt", contest["gVt"]},
                                                           {"gSVt", contest["sGVt"]},
                                                           {"gMe", contest["gMe"]},
                                                           {"iSl", contest["iSl"]}}));
}

std::shared_ptr<Contest> ParseContest(const Json& json, Contest::ContestStatus contestStatus)
{
    auto contest = std::make_shared<Contest>();
    contest->status = contestStatus;
    contest->id = json["ctId"].Int();
    contest->paytableIds = ReadValues<int32_t>(json["pOTs"]);
    contest->durationSec = json["dRn"].Int();
    // The reply tells the seconds that are left, which become a moment on the local clock. With 90
    // seconds left at 12:00:00 that is 12:01:30, so the JSON has to be parsed soon after it
    // arrives.
    contest->timeToSwitchStatus = DateTime::LocalNow() + TimeSpan::FromSeconds(json["tTs"].Int());
    contest->winFactor = json["wFr"].Float();
    contest->loseFactor = json["lFr"].Float();
    contest->endTime = json["eAt"].Int();
    contest->graceTime = json["gTe"].Int();
    contest->rank = json["rak"].Int();
    contest->totalPlayers = json["tPs"].Int();

    // Views count a running contest's pool up from where it was.
    const bool isOngoing = contestStatus == Contest::ContestStatus::Ongoing;
    // A running contest starts from pTPPl and ends at tPPl. Any other gets tPPl for both, so there
    // is nothing to count.
    contest->contestJackpot.InitContestJackpot(json[isOngoing ? "pTPPl" : "tPPl"].Long(),
                                               json["tPPl"].Long());

    contest->tableFilterData = ParseFilter(json);
    return contest;
}

}

ContestModelParser::Contests ContestModelParser::ParseContests(const Json& lists)
{
    // Contests are on unless the setting says otherwise. When they are off, the list is empty
    // whatever the reply holds, even if it is malformed.
    const auto settings = LocalDataController::Instance();
    if (settings && !settings->GetSettingAsBool("IsContestActiveV2", true))
        return {};

    if (!lists.IsObject())
        throw Error("lists of contests are missing"); // An empty object tells that there is none.
    Contests contests;
    // The order of this table is the order of the result: future contests, then ongoing, then
    // completed ones. The status comes from the key of the list, not from the contest's own JSON.
    for (const auto& [key, status] : {std::pair("fUe", Contest::ContestStatus::Future),
                                      {"oGg", Contest::ContestStatus::Ongoing},
                                      {"cOd", Contest::ContestStatus::Completed}}) {
        if (!lists.Has(key))
            continue;
        // The contest is added after it has been parsed, so one that throws halfway leaves nothing
        // behind in the result.
        for (const Json& contest : lists.NeedArray(key))
            OrLeaveOut("contest", [&] { contests.push_back(ParseContest(contest, status)); });
    }
    return contests;
}

ContestPaytable ContestModelParser::ParsePaytable(const Json& json)
{
    ContestPaytable paytable{json["pOId"].Int(), {}};
    // All columns share these ranges of ranks: the prize at index i of a column belongs to the
    // place at index i.
    const auto places =
        ReadEach(json["place"], [](const Json& place) { return GetIntRangeFromString(place.Text()); });
    // Each member is a column, whose key is a range of player counts. Places "1", "2" and "3-5"
    // with "10-20": [50, 30, 10] give, for 10 to 20 players, 50 to rank 1, 30 to rank 2 and 10 to
    // ranks 3 to 5.
    for (const auto& [players, prizes] : json["num_pl"].Members()) {
        ContestPaytableColumn column;
        const auto [minPlayers, maxPlayers] = GetIntRangeFromString(players);
        column.SetMinPlayers(minPlayers);
        column.maxPlayers = maxPlayers;
        // Keeps the index into the places valid in the loop below. Fewer prizes than places are
        // fine: the remaining places get no line.
        if (prizes.Count() > places.size())
            throw Error("a paytable with more prizes than places");
        for (const Json& prize : prizes) {
            // The number of lines so far is the index of the current prize, so the line must be
            // added after this lookup.
            const auto& [minRank, maxRank] = places[column.lines.size()];
            column.lines.push_back({minRank, maxRank, prize.Float()});
        }
        // A column without prizes has no last line to mark, and back() must not be called on an
        // empty vector.
        if (!column.lines.empty())
            column.lines.back().isLast = true;
        paytable.columns.push_back(std::move(column));
    }
    return paytable;
}

Contest::Players ContestModelParser::ParseContestPlayers(const Json& players)
{
    const auto models = ModelManager::Instance();
    return ReadEach(players, [&](const Json& json) {
        ContestPlayer player;
        player.id = json["uky"].Int();
        player.rank = json["rak"].Int();
        player.points = ReadNumber<int64_t>(json, "pts");
        player.avatarData = MAvatarController::DeserializeAvatarData(json["avr"], player.id < 0, 0);
        // As long as no user is loaded, no player counts as the user.
        player.isMe = models && models->user && models->user->userId == player.id;
        return player;
    });
}

std::shared_ptr<Contest> ContestModelParser::ParseStandings(const Json& matchData,
                                                            const ContestsList& contests)
{
    const Json& leaderBoard = matchData["mLBs"][0];
    // Only the first leaderboard is looked at. If there is none, or its id is not in the list, the
    // result is null.
    const auto contest = leaderBoard ? contests.GetContestByID(leaderBoard["ctId"].Int()) : nullptr;
    if (contest) {
        OrLeaveOut("leaderboard", [&] {
            // Both lists are parsed before either is stored, so if one throws, the contest keeps
            // its earlier pair and never mixes old and new standings.
            auto players = ParseContestPlayers(leaderBoard["pLs"]);
            contest->contestPlayersMiniLeaderboardTop3 = ParseContestPlayers(leaderBoard["tOp3"]);
            contest->contestPlayersMiniLeaderboardRank = std::move(players);
        });
    }
    return contest;
}

std::vector<ClaimContestData> ContestModelParser::ParseAwards(const Json& awards)
{
    return ReadEach(awards, [](const Json& award) {
        // The values are matched to the fields by position, so their order must follow that of the
        // struct.
        return ClaimContestData{award["ctId"].Int(), award["pre"].Long(), award["rak"].Int()};
    });
}

std::vector<ContestDynamicData> ContestModelParser::ParseDynamicDataList(const Json& reply)
{
    return ReadEach(reply["data"], [](const Json& data) {
        return ContestDynamicData{data["ctId"].Int(), data["pPl"].Long(), data["rak"].Int(),
                                  data["tPs"].Int()};
    });
}

}
