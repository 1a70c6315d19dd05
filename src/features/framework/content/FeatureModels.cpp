/*
 * Fills the plain structs that features share from two wire forms: JSON plans with named members,
 * and game server messages whose fields are known only by their position. The parser methods are
 * static and keep no state, so they can be called in any order. Optional lists are checked with
 * IsFullComp before they are read, and an absent one gives empty values.
 */
#include "features/framework/content/FeatureModels.h"

#include "engine/data/Collections.h"
#include "engine/data/Numbers.h"
#include "features/framework/util/TollgroveLogger.h"
#include "foundation/DateUtils.h"

namespace features::framework {

using engine::data::GetOrDefault;

AssetsPaths AssetsPaths::Parse(const Json& plan)
{
    const Json& bundles = plan["bAs"];
    const Json& images = plan["iAs"];
    return {.loungePath = bundles[0].Text(),
            .ingamePath = bundles[1].Text(),
            .iconImagePath = images[0].Text(),
            .buttonImagePath = images[1].Text(),
            .buttonBundlePath = {}};
}

bool FeatureDates::AreRunning() const
{
    constexpr int64_t margin = 2;
    const int64_t now = DateUtils::UnixTimestamp();
    // The margin ends a feature early: with endDate 100 it still runs at 97 but no longer at 98.
    // Dates that are all 0 never count as running.
    return startDate <= now && now < endDate - margin;
}

float AwardDataModel::Progress() const
{
    // A threshold below 1 counts as reached, which also avoids a division by zero. Otherwise 30 of
    // 40 items give 0.75, and 50 of 40 are held at 1.
    return stageThreshold < 1 ? 1 : std::clamp(float(gameItemsBalance) / float(stageThreshold), 0.0F, 1.0F);
}

AssetsPaths BaseFeatureParser::ParseAssetPaths(const CompositeParam& comp)
{
    const auto textsAt = [&](int index) {
        return comp.IsFullComp(index) ? comp.GetComp(index).ToStringList() : std::vector<std::string>();
    };
    const auto bundles = textsAt(0);
    const auto images = textsAt(1);
    // The bundle at index 2 belongs to the button; the JSON form above leaves that path empty.
    return {.loungePath = GetOrDefault(bundles, 0),
            .ingamePath = GetOrDefault(bundles, 1),
            .iconImagePath = GetOrDefault(images, 0),
            .buttonImagePath = GetOrDefault(images, 1),
            .buttonBundlePath = GetOrDefault(bundles, 2)};
}

FeatureDates BaseFeatureParser::ParseFeatureDates(const MMessage& message, int startDateIdx, int endDateIdx,
                                                  int previewDateIdx, int postviewDateIdx)
{
    const auto dateAt = [&](int index) { return index < 0 ? 0 : message.GetLong(index); };
    // One unreadable date discards the others too, so no half-read range gets out. With endDate 0,
    // AreRunning() then returns false.
    try {
        return {.startDate = dateAt(startDateIdx),
                .endDate = dateAt(endDateIdx),
                .previewDate = dateAt(previewDateIdx),
                .postviewDate = dateAt(postviewDateIdx)};
    } catch (const Error& error) {
        TollgroveLogger::Error(error.what());
        return {};
    }
}

AwardDataModel BaseFeatureParser::ParseAwardData(const MMessage& message)
{
    AwardDataModel award;
    award.planId = message.GetInt(0);
    award.iconAssetIndex = message.GetInt(1);
    award.gameEvent = message.GetInt(2);
    award.awardedItemsAmount = message.GetInt(3);
    award.stageThreshold = message.GetInt(4);
    award.gameItemsBalance = message.GetInt(5);
    award.chestAssetIndex = message.GetInt(6);
    award.gameId = message.GetString(7);
    award.awardedGameItemsAmount = message.GetInt(8);
    if (message.IsFullComp(9)) {
        award.goodsTrianglesPositionsString = message.GetComp(9).ToStringList();
        // An unreadable position becomes 0 instead of being skipped, so that both lists keep the
        // same length and indices.
        for (const std::string& position : award.goodsTrianglesPositionsString)
            award.goodsTrianglesPositions.push_back(engine::data::ParseNumber<int>(position).value_or(0));
    }
    return award;
}

std::vector<int> BaseFeatureParser::ParseNumbers(const CompositeParam& fields, int index)
{
    return fields.IsFullComp(index) ? fields.GetComp(index).ToIntList() : std::vector<int>();
}

}
