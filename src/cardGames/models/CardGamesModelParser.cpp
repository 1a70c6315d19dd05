#include "cardGames/models/CardGamesModelParser.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/OrLeaveOut.h"
#include "common/services/LocalDataController.h"
#include "foundation/Lists.h"

#include "engine/data/Preferences.h"
#include "engine/data/Text.h"

namespace cardGames {

using engine::data::ParseNumber;

namespace {

DateTime FromNow(double seconds)
{
    return DateTime::LocalNow() + TimeSpan::FromSeconds(seconds);
}

MissionStatus GetMissionStatus(std::string_view letter)
{
    return letter == "C"   ? MissionStatus::Completed
           : letter == "I" ? MissionStatus::InProgress
           : letter == "A" ? MissionStatus::Awarded
                           : MissionStatus::Uninitialized;
}

ChallengeStatus GetChallengeStatus(std::string_view letter)
{
    return letter == "C"   ? ChallengeStatus::Completed
           : letter == "I" ? ChallengeStatus::InProgress
           : letter == "A" ? ChallengeStatus::Awarded
           : letter == "L" ? ChallengeStatus::Locked
                           : ChallengeStatus::Uninitialized;
}

BetOperator GetBetOperator(std::string_view letter)
{
    return letter == "M" ? BetOperator::Max : letter == "N" ? BetOperator::Min : BetOperator::Exact;
}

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

// Additional coins count over as many games as the player has to play.
void SetNumberOfGames(IMSGoodsList& goods, int32_t count)
{
    for (auto& coins : goods.m_additionalCoins)
        coins.m_n_games = count;
}

}

// --- players and rooms

void CardGamesModelParser::ParseWorldCommonData(World& world, const Json& json)
{
    world.m_id = json["wId"].Text();
    world.m_name = json["wNe"].Text();
}

void CardGamesModelParser::ParseUserCommonData(User& user, const Json& player)
{
    user.m_user_id = player["uky"].Int();
    if (user.m_user_id == 0)
        user.m_user_id = player["uId"].Int();
    user.SetCoins(player["cBe"].Long());
    user.SetGemsBalance(player["gBe"].Long());
    user.SetLevel(player["lel"].Int(), player["xTd"].Long(), player["xp"].Long(), true);
    user.m_country = player["coy"].Text();
    user.m_send_match_history = player["sGh"].Int() == 1;
    user.m_user_type = User::UserType(player["uTe"].Int());
    user.SetReferralCode(player["iNTn"].Text());
    user.SetMAvatar(MAvatarController::DeserializeAvatarData(player["avr"], false, 0));
    user.m_uvs_level = player["uvs"].Int();
    user.m_activity_level = player["aLl"].Int();
    user.m_days_from_reg = player["rDs"].Int();
    user.m_days_from_last_login = player["dFLLn"].Int();
    user.m_account_status = User::AccountStatus(player["aSs"].Int());
    user.m_total_deposits = player["tPs2"].Float();
    user.averagePurchases = player["aPs"].Float();
    user.numberofPurchases = player["nOPs"].Int();
    user.activityDays = player["aDs"].Int();
}

std::vector<std::shared_ptr<CardDeckModel>> CardGamesModelParser::ParseCardDecksData(const Json& reply)
{
    return ReadEach(reply["cDINy"], ParseCardDeckModelData);
}

// --- missions

CardGamesModelParser::Missions CardGamesModelParser::ParseMissions(const Json& reply)
{
    Missions result;
    if (reply["msns"].IsEmpty())
        Log("No missions received");
    std::map<std::string, size_t> places; // of duplicate missions, the last one wins
    for (const Json& json : reply["msns"]) {
        OrLeaveOut("mission", [&] {
            auto mission = ParseMission(json);
            if (!mission)
                return;
            const auto [place, isNew] = places.try_emplace(mission->m_mission_id, result.missions.size());
            if (isNew)
                result.missions.push_back(std::move(mission));
            else
                result.missions[place->second] = std::move(mission);
        });
    }
    Log("Have Missions to claim: " + std::to_string(reply["mAGs"].Count()));
    for (const Json& json : reply["mAGs"]) {
        OrLeaveOut("mission's prize", [&] {
            result.missions_to_claim.push_back(
                {json["mId"].Int(), ParseGoodsList(json["gLt"]), Mission::MissionTypes(json["mTe"].Int())});
        });
    }
    if (reply["nMDe"])
        result.next_mission_date = FromNow(reply["nMDIl"].Double()).Ticks();
    return result;
}

std::shared_ptr<Mission> CardGamesModelParser::ParseMission(const Json& json)
{
    Log("Mission Data: " + json.Write());
    if (json.Members().empty())
        return nullptr;

    auto mission = Instance().CreateMission(FromNow(double(json["eDIl"].Long())));
    mission->SetStatus(GetMissionStatus(json["mSs"].Text()));
    mission->goodsList = ParseGoodsList(json["gLt"]);
    mission->m_mission_id = json["mId"].Text();
    mission->m_missionType = Mission::MissionTypes(json["mTe"].Int());
    mission->SetActive_challenge_index(json["cCId"].Int() - 1);
    mission->asset = json["mAs"].Text();
    for (const Json& challenge : json["chs"])
        mission->m_challenges.push_back(Instance().ParseChallengePackage(challenge));
    SetNumberOfGames(*mission->goodsList, mission->GetNumChallenges());
    return mission;
}

std::shared_ptr<Challenge> CardGamesModelParser::ParseChallengePackage(const Json& json) const
{
    auto challenge = std::make_shared<Challenge>();
    challenge->m_status = GetChallengeStatus(json["cSs"].Text());
    challenge->m_thresholds = ReadValues<int32_t>(json["thd"]);
    challenge->m_order = json["oId"].Int();
    challenge->m_prize = json["pre"].Int();
    challenge->m_swap_left = json["nSLt"].Int();
    challenge->m_bet = json["bet"].Int();
    challenge->m_bet_operator = GetBetOperator(json["bOr"].Text());
    challenge->m_goodsList = ParseGoodsList(json["gLt"]);
    challenge->m_progress = challenge->m_status == ChallengeStatus::Locked ? 0 : json["uCPs"].Int();
    challenge->m_super = json["cBr"].Text() == "S";
    SetNumberOfGames(*challenge->m_goodsList, challenge->TotalProgress());
    return challenge;
}

MissionEndGameExtraData CardGamesModelParser::ParseMissionUpdate(const Json& update)
{
    return {ReadEach(update, [](const Json& json) {
        ChallengeEndGameData data{
            .MissionId = json["mId"].Text(),
            .MissionType = Mission::MissionTypes(json["mTe"].Int()),
            .MissionStatus = GetMissionStatus(json["mSs"].Text()),
            .ChallengeOrder = json["oId"].Int(),
            .ChallengeProgress = json["uCPs"].Int(),
            .ChallengeStatus = GetChallengeStatus(json["sts"].Text()),
            .Goodslist = ParseGoodsList(json["rGs"]),
        };
        const bool isEarned = data.ChallengeStatus == ChallengeStatus::Awarded ||
                              data.ChallengeStatus == ChallengeStatus::Completed;
        if (auto& coins = data.Goodslist->m_additionalCoins; isEarned && !coins.empty())
            coins.front().SetIsValueSet(true);
        return data;
    })};
}

// --- contests

CardGamesModelParser::Contests CardGamesModelParser::ParseContests(const Json& lists)
{
    const auto settings = LocalDataController::Instance();
    if (settings && !settings->GetSettingAsBool("IsContestActiveV2", true))
        return {};

    Contests contests;
    for (const auto& [key, status] : {std::pair("fUe", Contest::ContestStatus::Future),
                                      {"oGg", Contest::ContestStatus::Ongoing},
                                      {"cOd", Contest::ContestStatus::Completed}}) {
        for (const Json& contest : lists[key])
            contests.push_back(ParseContest(contest, status));
    }
    return contests;
}

std::shared_ptr<Contest> CardGamesModelParser::ParseContest(const Json& json,
                                                            Contest::ContestStatus contestStatus)
{
    auto contest = std::make_shared<Contest>();
    contest->m_status = contestStatus;
    contest->m_id = json["ctId"].Int();
    contest->m_paytable_Ids = ReadValues<int32_t>(json["pOTs"]);
    contest->m_duration_sec = json["dRn"].Int();
    contest->m_time_to_switch_status = FromNow(json["tTs"].Int());
    contest->m_winFactor = json["wFr"].Float();
    contest->m_loseFactor = json["lFr"].Float();
    contest->m_endTime = json["eAt"].Int();
    contest->m_grace_time = json["gTe"].Int();
    contest->m_rank = json["rak"].Int();
    contest->m_total_players = json["tPs"].Int();

    // Views count a running contest's pool up from where it was.
    const bool isOngoing = contestStatus == Contest::ContestStatus::Ongoing;
    contest->m_contest_jackpot.InitContestJackpot(json[isOngoing ? "pTPPl" : "tPPl"].Long(),
                                                  json["tPPl"].Long());

    contest->m_tableFilterData = Instance().ReadContestFilter(json);
    contest->m_tableFilterData->m_minBuyIn = json["bet"]["sTt"].Int();
    contest->m_tableFilterData->m_maxBuyIn = json["bet"]["eNd"].Int();
    contest->m_tableFilterData->m_specialOnly = json["iSl"].Int() == 1;
    return contest;
}

ContestPaytable CardGamesModelParser::ParsePaytable(const Json& json)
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

Contest::Players CardGamesModelParser::ParseContestPlayers(const Json& players)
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

std::shared_ptr<Contest> CardGamesModelParser::ParseMiniLeaderBoard(const Json& leaderBoard)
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

std::vector<ClaimContestData> CardGamesModelParser::ParseAwards(const Json& awards)
{
    return ReadEach(awards, [](const Json& award) {
        return ClaimContestData{award["ctId"].Int(), award["pre"].Long(), award["rak"].Int()};
    });
}

std::vector<ContestDynamicData> CardGamesModelParser::ParseDynamicDataList(const Json& reply)
{
    return ReadEach(reply["data"], [](const Json& data) {
        return ContestDynamicData{data["ctId"].Int(), data["pPl"].Long(), data["rak"].Int(),
                                  data["tPs"].Int()};
    });
}

}
