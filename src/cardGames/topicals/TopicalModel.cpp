/*
 * Turns the server's replies into the topical event's data and answers questions about the points
 * and chests. The Parse functions build the plan, the filters and the progress, with the chests
 * sorted by orderId. The model's methods walk the chests in that order: the last and next chest
 * give the progression, and the progression gives the text on the bar. The pointers that they
 * return lead into the model's own lists, so they hold only while the model lives and those lists
 * stay unchanged.
 */
#include "cardGames/topicals/TopicalModel.h"

#include "common/goods/IMSGoodsListUtils.h"
#include "common/models/ModelParser.h"
#include "common/services/LocalDataController.h"
#include "foundation/Lists.h"
#include "foundation/Wording.h"

namespace cardGames {

namespace {

TopicalEventData ParseTopicalEvent(const Json& json)
{
    // The number becomes an Id even if the enum doesn't list it. An eId of 7, for example, is kept
    // and reaches the default branch of ToString.
    return {TopicalEventData::Id(json["eId"].Int()), json["val1"].Int(), json["itms"].Int()};
}

ProgressBarCheckpointState ParseChestState(const std::string& letter)
{
    using enum ProgressBarCheckpointState;
    // A letter other than C or A, or an empty text, counts as Unreached, so an unknown state never
    // offers a chest for collection.
    return letter == "C" ? ReadyToCollect : letter == "A" ? Collected : Unreached;
}

TopicalProgressBarCheckpoint ParseChest(const Json& json)
{
    // The goods are held by a shared pointer, so copies of a chest share one list.
    return {.threshold = json["tHd"].Int(),
            .state = ParseChestState(json["sSe"].Text()),
            .orderId = json["oId"].Int(),
            .chestAssetId = json["sAId"].Text(),
            .goodsList = std::make_shared<IMSGoodsList>(
                IMSGoodsListUtils::MinimizeGoods(*ModelParser::ParsePrize(json["gLt"])))};
}

}

std::string TopicalEventData::ToString() const
{
    switch (eventId) {
    case Id::PickUp:
        return "Opponent picks up";
    case Id::Stars:
        return "Each star";
    case Id::Knock:
        return "Knock";
    case Id::Gin:
        return "Gin";
    // Takes None as well as numbers outside the enum.
    default:
        return Format("TOPICAL EVENT ID {0} DOESN'T EXIST", int(eventId));
    }
}

std::vector<TopicalDefilteredData> TopicalDefilteredData::Parse(const Json& filters)
{
    return ReadEach(filters, [](const Json& json) {
        return TopicalDefilteredData{.tables = ModelParser::ParseTableFilterData(json),
                                     .amount = json["ftr"].Float(),
                                     .topicalEvents = ReadEach(json["gEs"], ParseTopicalEvent)};
    });
}

bool TopicalProgressData::IsFinished() const
{
    // all_of is true for an empty list, so without the first check a reply with no chests would
    // count as a finished event.
    return !topicalProgressPoints.empty() &&
           std::ranges::all_of(topicalProgressPoints, [](const auto& chest) {
               return chest.state == ProgressBarCheckpointState::Collected;
           });
}

const TopicalEventData* TopicalDefilteredData::Find(TopicalEventData::Id eventId) const
{
    const auto found = std::ranges::find(topicalEvents, eventId, &TopicalEventData::eventId);
    // The first match wins if an event is listed twice. The pointer leads into topicalEvents and
    // must not outlive it.
    return found == topicalEvents.end() ? nullptr : &*found;
}

TopicalProgressData TopicalProgressData::Parse(const Json& reply)
{
    TopicalProgressData progress{ReadEach(reply["tSs"], ParseChest), reply["iBe"].Long()};
    // GetLastAndNextCheckpoints relies on this order. Chests with the same orderId stay as the
    // server sent them.
    std::ranges::stable_sort(progress.topicalProgressPoints, {}, &TopicalProgressBarCheckpoint::orderId);
    return progress;
}

int32_t TopicalProgressData::HighestThreshold() const
{
    int32_t highest = 0;
    for (const TopicalProgressBarCheckpoint& chest : topicalProgressPoints)
        highest = std::max(highest, chest.threshold);
    return highest;
}

std::optional<TopicalActivityPlanData> TopicalActivityPlanData::Parse(const Json& reply)
{
    const Json& plan = reply["pls"][0]; // The server runs one at a time.
    // A missing plan ends here, before its fields would be read into a plan full of defaults.
    if (!plan)
        return std::nullopt;
    return TopicalActivityPlanData{.topicalID = plan["tId"].Int(),
                                   .endDate = plan["eDe"].Long(),
                                   .topicalThemeBundleAddr = plan["iBPh"].Text(),
                                   .topicalPopupBundleAddr = plan["lBPh"].Text(),
                                   .tableThemeBundlePath = plan["tTBPh"].Text()};
}

std::pair<TopicalModel::Checkpoint, TopicalModel::Checkpoint> TopicalModel::GetLastAndNextCheckpoints() const
{
    Checkpoint last = nullptr;
    Checkpoint next = nullptr;
    for (const TopicalProgressBarCheckpoint& chest : progressData.topicalProgressPoints) {
        // Later chests overwrite earlier ones, so the last reached chest in the list remains,
        // collected or not.
        if (chest.threshold <= progressData.topicalPoints)
            last = &chest;
        const bool isCollected = chest.state == ProgressBarCheckpointState::Collected;
        // The first fit stays. With chests at 100 and 250 and 100 points, the chest at 100 is both
        // last and next until it is collected, and then 250 is next. An uncollected chest below
        // the points is never next.
        if (!next && chest.threshold >= progressData.topicalPoints && !isCollected)
            next = &chest;
    }
    return {last, next};
}

std::pair<int64_t, int64_t> TopicalModel::GetCurrentProgression() const
{
    const auto [last, next] = GetLastAndNextCheckpoints();
    // With chests at 100 and 250, 120 points give 120 and 250.
    if (next)
        return {progressData.topicalPoints, next->threshold};
    // The points beyond the last chest are cut off: 300 points with the last chest at 250 give 250
    // and 250. If there is no last chest either, both are 0, which the text below shows as free.
    const int64_t end = last ? last->threshold : 0;
    return {end, end};
}

std::string TopicalModel::GetCurrentProgressionText(bool formatted) const
{
    const auto [points, target] = GetCurrentProgression();
    const auto write = [=](int64_t number) {
        return formatted ? wording::ShortAmount(number) : std::to_string(number);
    };
    // A target of 0 means that the next chest costs nothing or that there is no chest to show, so
    // a fraction such as "0/0" is never written.
    return target > 0 ? write(points) + "/" + write(target) : FreeChestText();
}

std::string FreeChestText()
{
    constexpr const char* usual = "Free";
    const auto settings = LocalDataController::Instance();
    // The setting can replace the word. The usual one serves as its fallback, and also stands in
    // while there is no controller.
    return settings ? settings->GetSetting("topicla_free_chest_text", usual) : usual;
}

std::vector<TopicalModel::Checkpoint>
TopicalModel::GetCheckpointsWithState(ProgressBarCheckpointState state) const
{
    // Keeps the order by orderId, and is empty if no chest has the state.
    std::vector<Checkpoint> found;
    for (const TopicalProgressBarCheckpoint& chest : progressData.topicalProgressPoints)
        if (chest.state == state)
            found.push_back(&chest);
    return found;
}

}
