#include "cardGames/topicals/TopicalModel.h"

#include "common/goods/IMSGoodsListUtils.h"
#include "common/models/ModelParser.h"
#include "foundation/Lists.h"
#include "foundation/Wording.h"

namespace cardGames {

namespace {

TopicalEventData ParseTopicalEvent(const Json& json)
{
    return {TopicalEventData::Id(json["eId"].Int()), json["val1"].Int(), json["itms"].Int()};
}

ProgressBarCheckpointState ParseChestState(const std::string& letter)
{
    using enum ProgressBarCheckpointState;
    return letter == "C" ? ReadyToCollect : letter == "A" ? Collected : Unreached;
}

TopicalProgressBarCheckpoint ParseChest(const Json& json)
{
    return {.Threshold = json["tHd"].Int(),
            .State = ParseChestState(json["sSe"].Text()),
            .OrderId = json["oId"].Int(),
            .ChestAssetId = json["sAId"].Text(),
            .GoodsList = std::make_shared<IMSGoodsList>(
                IMSGoodsListUtils::MinimizeGoods(*ModelParser::ParseGoodsList(json["gLt"])))};
}

}

std::string TopicalEventData::ToString() const
{
    switch (EventId) {
    case Id::PickUp:
        return "Your discard is taken";
    case Id::Stars:
        return "Each star";
    case Id::Knock:
        return "Knock";
    case Id::Gin:
        return "Gin";
    default:
        return Format("TOPICAL EVENT ID {0} DOESN'T EXIST", int(EventId));
    }
}

std::vector<TopicalDefilteredData> TopicalDefilteredData::Parse(const Json& filters)
{
    return ReadEach(filters, [](const Json& json) {
        return TopicalDefilteredData{.Tables = ModelParser::ParseTableFilterData(json),
                                     .Amount = json["ftr"].Float(),
                                     .TopicalEvents = ReadEach(json["gEs"], ParseTopicalEvent)};
    });
}

bool TopicalProgressData::IsFinished() const
{
    return !TopicalProgressPoints.empty() &&
           std::ranges::all_of(TopicalProgressPoints, [](const auto& chest) {
               return chest.State == ProgressBarCheckpointState::Collected;
           });
}

const TopicalEventData* TopicalDefilteredData::Find(TopicalEventData::Id eventId) const
{
    const auto found = std::ranges::find(TopicalEvents, eventId, &TopicalEventData::EventId);
    return found == TopicalEvents.end() ? nullptr : &*found;
}

TopicalProgressData TopicalProgressData::Parse(const Json& reply)
{
    TopicalProgressData progress{ReadEach(reply["tSs"], ParseChest), reply["iBe"].Long()};
    std::ranges::stable_sort(progress.TopicalProgressPoints, {}, &TopicalProgressBarCheckpoint::OrderId);
    return progress;
}

int32_t TopicalProgressData::HighestThreshold() const
{
    int32_t highest = 0;
    for (const TopicalProgressBarCheckpoint& chest : TopicalProgressPoints)
        highest = std::max(highest, chest.Threshold);
    return highest;
}

std::optional<TopicalActivityPlanData> TopicalActivityPlanData::Parse(const Json& reply)
{
    const Json& plan = reply["pls"][0]; // The server runs one at a time.
    if (!plan)
        return std::nullopt;
    return TopicalActivityPlanData{.TopicalID = plan["tId"].Int(),
                                   .EndDate = plan["eDe"].Long(),
                                   .TopicalThemeBundleAddr = plan["iBPh"].Text(),
                                   .TopicalPopupBundleAddr = plan["lBPh"].Text(),
                                   .TableThemeBundlePath = plan["tTBPh"].Text()};
}

std::pair<TopicalModel::Checkpoint, TopicalModel::Checkpoint> TopicalModel::GetLastAndNextCheckpoints() const
{
    Checkpoint last = nullptr;
    Checkpoint next = nullptr;
    for (const TopicalProgressBarCheckpoint& chest : ProgressData.TopicalProgressPoints) {
        if (chest.Threshold <= ProgressData.TopicalPoints)
            last = &chest;
        const bool isCollected = chest.State == ProgressBarCheckpointState::Collected;
        if (!next && chest.Threshold >= ProgressData.TopicalPoints && !isCollected)
            next = &chest;
    }
    return {last, next};
}

std::pair<int64_t, int64_t> TopicalModel::GetCurrentProgression() const
{
    const auto [last, next] = GetLastAndNextCheckpoints();
    if (next)
        return {ProgressData.TopicalPoints, next->Threshold};
    const int64_t end = last ? last->Threshold : 0;
    return {end, end};
}

std::string TopicalModel::GetCurrentProgressionText(bool formatted) const
{
    const auto [points, target] = GetCurrentProgression();
    const auto write = [=](int64_t number) {
        return formatted ? wording::ShortAmount(number) : std::to_string(number);
    };
    return target > 0 ? write(points) + "/" + write(target) : std::string("Free");
}

std::vector<TopicalModel::Checkpoint>
TopicalModel::GetCheckpointsWithState(ProgressBarCheckpointState state) const
{
    std::vector<Checkpoint> found;
    for (const TopicalProgressBarCheckpoint& chest : ProgressData.TopicalProgressPoints)
        if (chest.State == state)
            found.push_back(&chest);
    return found;
}

}
