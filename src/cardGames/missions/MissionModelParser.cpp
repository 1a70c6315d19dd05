/*
 * Turns the server's JSON into missions, challenges, prizes and progress updates. ParseMissions
 * handles the full reply and calls ParseMission for each entry, which has ParseChallengePackage
 * read the challenges; ParseMissionUpdate handles the shorter lists that follow a match or a
 * purchase. Times arrive as seconds left and are turned into local dates on reading, so replies
 * should be parsed as soon as they arrive.
 */
#include "cardGames/missions/MissionModelParser.h"

#include "common/base/OrLeaveOut.h"
#include "common/models/ModelParser.h"
#include "foundation/Lists.h"

namespace cardGames {

namespace {

MissionStatus GetMissionStatus(std::string_view letter)
{
    // An unknown or missing letter gives Uninitialized rather than an error, so the mission is
    // still read.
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
    // Any letter other than these two, or none, asks for the exact bet.
    return letter == "M" ? BetOperator::Max : letter == "N" ? BetOperator::Min : BetOperator::Exact;
}

// Additional coins count over as many games as the player has to play.
void SetNumberOfGames(IMSGoodsList& goods, int32_t count)
{
    for (auto& coins : goods.additionalCoins)
        coins.nGames = count;
}

}

const MissionModelParser* MissionModelParser::game = nullptr;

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
            // The size is the index that a new mission is about to get. For the ids 7, 9, 7 the
            // third entry replaces the one at index 0, so the result is the later 7, then 9, and
            // the order of first appearance is kept.
            const auto [place, isNew] = places.try_emplace(mission->missionId, result.missions.size());
            if (isNew)
                result.missions.push_back(std::move(mission));
            else
                result.missions[place->second] = std::move(mission);
        });
    }
    Log("Have Missions to claim: " + std::to_string(reply["mAGs"].Count()));
    for (const Json& json : reply["mAGs"]) {
        OrLeaveOut("mission's prize", [&] {
            result.missionsToClaim.push_back({json["mId"].Int(), ModelParser::ParsePrize(json["gLt"]),
                                              Mission::MissionTypes(json["mTe"].Int())});
        });
    }
    // One key tells whether there is a next mission, the other how many seconds remain until it.
    // Without the first, the date keeps its default.
    if (reply["nMDe"])
        result.nextMissionDate =
            (DateTime::LocalNow() + TimeSpan::FromSeconds(reply["nMDIl"].Double())).Ticks();
    return result;
}

std::shared_ptr<Mission> MissionModelParser::ParseMission(const Json& json)
{
    // An entry without members gives null, which ParseMissions skips.
    if (json.Members().empty())
        return nullptr;

    // Counts from the local clock, so a device whose clock is wrong still waits the right time:
    // 120 means two minutes from now.
    const auto timeLeft = TimeSpan::FromSeconds(double(json["eDIl"].Long()));
    auto mission = Instance().CreateMission(DateTime::LocalNow() + timeLeft);
    mission->SetStatus(GetMissionStatus(json["mSs"].Text()));
    mission->goodsList = ModelParser::ParsePrize(json["gLt"]);
    mission->missionId = json["mId"].Text();
    mission->missionType = Mission::MissionTypes(json["mTe"].Int());
    // The server counts challenges from 1, so 1 becomes index 0, and 0 becomes -1, which stands
    // for no active challenge.
    mission->SetActiveChallengeIndex(json["cCId"].Int() - 1);
    mission->asset = json["mAs"].Text();
    for (const Json& challenge : json["chs"])
        mission->challenges.push_back(Instance().ParseChallengePackage(challenge));
    // Has to follow the loop, as the number of challenges is still zero before it.
    SetNumberOfGames(*mission->goodsList, mission->GetNumChallenges());
    return mission;
}

std::shared_ptr<Challenge> MissionModelParser::ParseChallengePackage(const Json& json) const
{
    auto challenge = std::make_shared<Challenge>();
    challenge->status = GetChallengeStatus(json["cSs"].Text());
    challenge->thresholds = ReadValues<int32_t>(json["thd"]);
    challenge->order = json["oId"].Int();
    challenge->prize = json["pre"].Long();
    challenge->swapLeft = json["nSLt"].Int();
    challenge->bet = json["bet"].Long();
    // A task without a buy-in counts at every table.
    challenge->betOperator = challenge->bet == 0 ? BetOperator::Min : GetBetOperator(json["bOr"].Text());
    challenge->goodsList = ModelParser::ParsePrize(json["gLt"]);
    // Whatever progress the server sends for a locked challenge is ignored.
    challenge->progress = challenge->status == ChallengeStatus::Locked ? 0 : json["uCPs"].Int();
    challenge->super = json["cBr"].Text() == "S";
    // Comes after the thresholds and the other fields have been read, so that the total is asked
    // of a filled challenge.
    SetNumberOfGames(*challenge->goodsList, challenge->TotalProgress());
    return challenge;
}

MissionEndGameExtraData MissionModelParser::ParseMissionUpdate(const Json& update)
{
    return {ReadEach(update, [](const Json& json) {
        // The status and the goods have other keys here than in ParseChallengePackage: "sts"
        // instead of "cSs", and "rGs" instead of "gLt".
        ChallengeEndGameData data{
            .missionId = json["mId"].Text(),
            .missionType = Mission::MissionTypes(json["mTe"].Int()),
            .missionStatus = GetMissionStatus(json["mSs"].Text()),
            .challengeOrder = json["oId"].Int(),
            .challengeProgress = json["uCPs"].Int(),
            .challengeStatus = GetChallengeStatus(json["sts"].Text()),
            .goodsList = ModelParser::ParsePrize(json["rGs"]),
        };
        // Coins of a challenge that is still in progress are left unmarked, since the player has
        // not earned them yet.
        const bool isEarned = data.challengeStatus == ChallengeStatus::Awarded ||
                              data.challengeStatus == ChallengeStatus::Completed;
        if (auto& coins = data.goodsList->additionalCoins; isEarned && !coins.empty())
            coins.front().SetIsValueSet(true);
        return data;
    })};
}

}
