#include "cardGames/missions/MissionModelParser.h"

#include "common/base/OrLeaveOut.h"
#include "common/models/ModelParser.h"
#include "foundation/Lists.h"

namespace cardGames {

namespace {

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

// Additional coins count over as many games as the player has to play.
void SetNumberOfGames(IMSGoodsList& goods, int32_t count)
{
    for (auto& coins : goods.m_additionalCoins)
        coins.m_n_games = count;
}

}

const MissionModelParser* MissionModelParser::s_game = nullptr;

Missions MissionModelParser::ParseMissions(const Json& reply)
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
            result.missions_to_claim.push_back({json["mId"].Int(), ModelParser::ParseGoodsList(json["gLt"]),
                                                Mission::MissionTypes(json["mTe"].Int())});
        });
    }
    if (reply["nMDe"])
        result.next_mission_date =
            (DateTime::LocalNow() + TimeSpan::FromSeconds(reply["nMDIl"].Double())).Ticks();
    return result;
}

std::shared_ptr<Mission> MissionModelParser::ParseMission(const Json& json)
{
    Log("Mission Data: " + json.Write());
    if (json.Members().empty())
        return nullptr;

    const auto timeLeft = TimeSpan::FromSeconds(double(json["eDIl"].Long()));
    auto mission = Instance().CreateMission(DateTime::LocalNow() + timeLeft);
    mission->SetStatus(GetMissionStatus(json["mSs"].Text()));
    mission->goodsList = ModelParser::ParseGoodsList(json["gLt"]);
    mission->m_mission_id = json["mId"].Text();
    mission->m_missionType = Mission::MissionTypes(json["mTe"].Int());
    mission->SetActive_challenge_index(json["cCId"].Int() - 1);
    mission->asset = json["mAs"].Text();
    for (const Json& challenge : json["chs"])
        mission->m_challenges.push_back(Instance().ParseChallengePackage(challenge));
    SetNumberOfGames(*mission->goodsList, mission->GetNumChallenges());
    return mission;
}

std::shared_ptr<Challenge> MissionModelParser::ParseChallengePackage(const Json& json) const
{
    auto challenge = std::make_shared<Challenge>();
    challenge->m_status = GetChallengeStatus(json["cSs"].Text());
    challenge->m_thresholds = ReadValues<int32_t>(json["thd"]);
    challenge->m_order = json["oId"].Int();
    challenge->m_prize = json["pre"].Int();
    challenge->m_swap_left = json["nSLt"].Int();
    challenge->m_bet = json["bet"].Int();
    challenge->m_bet_operator = GetBetOperator(json["bOr"].Text());
    challenge->m_goodsList = ModelParser::ParseGoodsList(json["gLt"]);
    challenge->m_progress = challenge->m_status == ChallengeStatus::Locked ? 0 : json["uCPs"].Int();
    challenge->m_super = json["cBr"].Text() == "S";
    SetNumberOfGames(*challenge->m_goodsList, challenge->TotalProgress());
    return challenge;
}

MissionEndGameExtraData MissionModelParser::ParseMissionUpdate(const Json& update)
{
    return {ReadEach(update, [](const Json& json) {
        ChallengeEndGameData data{
            .MissionId = json["mId"].Text(),
            .MissionType = Mission::MissionTypes(json["mTe"].Int()),
            .MissionStatus = GetMissionStatus(json["mSs"].Text()),
            .ChallengeOrder = json["oId"].Int(),
            .ChallengeProgress = json["uCPs"].Int(),
            .ChallengeStatus = GetChallengeStatus(json["sts"].Text()),
            .Goodslist = ModelParser::ParseGoodsList(json["rGs"]),
        };
        const bool isEarned = data.ChallengeStatus == ChallengeStatus::Awarded ||
                              data.ChallengeStatus == ChallengeStatus::Completed;
        if (auto& coins = data.Goodslist->m_additionalCoins; isEarned && !coins.empty())
            coins.front().SetIsValueSet(true);
        return data;
    })};
}

}
