#include "cardGames/contests/ContestModelParser.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/GZipCompressor.h"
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
    std::erase(range, ' ');
    const auto parts = engine::data::Split(range, "-");
    const auto first = ParseNumber<int>(parts.front());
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
    contest->m_status = contestStatus;
    contest->m_id = json["ctId"].Int();
    contest->m_paytable_Ids = ReadValues<int32_t>(json["pOTs"]);
    contest->m_duration_sec = json["dRn"].Int();
    contest->m_time_to_switch_status = DateTime::LocalNow() + TimeSpan::FromSeconds(json["tTs"].Int());
    contest->m_winFactor = json["wFr"].Float();
    contest->m_loseFactor = json["lFr"].Float();
    for (const auto& [letter, factors] : json["sFs"].Members())
        contest->m_tableFactors[letter] = {factors[0].Float(), factors[1].Float()};
    contest->m_endTime = json["eAt"].Int();
    contest->m_grace_time = json["gTe"].Int();
    contest->m_rank = json["rak"].Int();
    contest->m_total_players = json["tPs"].Int();

    // Views count a running contest's pool up from where it was.
    const bool isOngoing = contestStatus == Contest::ContestStatus::Ongoing;
    contest->m_contest_jackpot.InitContestJackpot(json[isOngoing ? "pTPPl" : "tPPl"].Long(),
                                                  json["tPPl"].Long());

    contest->m_tableFilterData = ParseFilter(json);
    return contest;
}

}

ContestModelParser::Contests ContestModelParser::ParseContests(const Json& lists)
{
    const auto settings = LocalDataController::Instance();
    if (settings && !settings->GetSettingAsBool("IsContestActiveV2", true))
        return {};

    if (lists.Members().empty())
        throw Error("lists of contests are missing"); // An empty list would tell that there is none.
    Contests contests;
    for (const auto& [key, status] : {std::pair("fUe", Contest::ContestStatus::Future),
                                      {"oGg", Contest::ContestStatus::Ongoing},
                                      {"cOd", Contest::ContestStatus::Completed}}) {
        if (!lists.Has(key))
            continue;
        for (const Json& contest : lists.NeedArray(key))
            OrLeaveOut("contest", [&] { contests.push_back(ParseContest(contest, status)); });
    }
    return contests;
}

ContestPaytable ContestModelParser::ParsePaytable(const Json& json)
{
    ContestPaytable paytable{json["pOId"].Int(), {}};
    const auto places =
        ReadEach(json["place"], [](const Json& place) { return GetIntRangeFromString(place.Text()); });
    for (const auto& [players, prizes] : json["num_pl"].Members()) {
        ContestPaytableColumn column;
        const auto [minPlayers, maxPlayers] = GetIntRangeFromString(players);
        column.SetMinPlayers(minPlayers);
        column.m_maxPlayers = maxPlayers;
        if (prizes.Count() > places.size())
            throw Error("a paytable with more prizes than places");
        for (const Json& prize : prizes) {
            const auto& [minRank, maxRank] = places[column.m_lines.size()];
            column.m_lines.push_back({minRank, maxRank, prize.Float()});
        }
        if (!column.m_lines.empty())
            column.m_lines.back().m_isLast = true;
        paytable.m_columns.push_back(std::move(column));
    }
    return paytable;
}

Contest::Players ContestModelParser::ParseContestPlayers(const Json& players)
{
    const auto models = ModelManager::Instance();
    return ReadEach(players, [&](const Json& json) {
        ContestPlayer player;
        player.m_id = json["uky"].Int();
        player.m_rank = json["rak"].Int();
        player.m_points = json.Need<int64_t>("pts");
        player.m_avatar_data = MAvatarController::DeserializeAvatarData(json["avr"], player.m_id < 0, 0);
        player.m_isMe = models && models->m_user && models->m_user->m_user_id == player.m_id;
        return player;
    });
}

std::shared_ptr<Contest> ContestModelParser::ParseMiniLeaderBoard(const Json& leaderBoard)
{
    const auto models = ModelManager::Instance();
    const auto contest =
        models && leaderBoard ? models->m_contestList->GetContestByID(leaderBoard["ctId"].Int()) : nullptr;
    if (contest) {
        OrLeaveOut("leaderboard", [&] {
            auto players = ParseContestPlayers(leaderBoard["pLs"]);
            contest->m_contest_players_mini_leaderboard_top3 = ParseContestPlayers(leaderBoard["tOp3"]);
            contest->m_contest_players_mini_leaderboard_rank = std::move(players);
        });
    }
    return contest;
}

std::shared_ptr<Contest> ContestModelParser::HandleContests(const std::string& data)
{
    const std::string text = GZipCompressor::DecompressString(data);
    if (text.empty())
        return nullptr;
    Log("contests data: " + text);
    return ParseMiniLeaderBoard(Json::TryParse(text)["mLBs"][0]);
}

std::vector<ClaimContestData> ContestModelParser::ParseAwards(const Json& awards)
{
    return ReadEach(awards, [](const Json& award) {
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
