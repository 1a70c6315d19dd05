/*
 * Reads which tables give a feature's items, from either a JSON list or a game server message,
 * into one model. The JSON form fills configs and tableFilterData side by side, while the message
 * form gives each configuration a bet range and leaves the filters empty. A missing list gives a
 * model without configurations, whereas JSON of the wrong shape throws an Error.
 */
#include "features/framework/content/TablePlanConfigModel.h"

#include "features/framework/util/TollgroveLogger.h"
#include "foundation/Lists.h"

namespace features::framework {

namespace {

GameEvent ReadEvent(const Json& event)
{
    NeedObject(event, "a table event");
    return {.gameEvent = event["eId"].Int(), .itemValue = event["itms"].Int()};
}

SpecialTableType ReadSpecialTableType(const std::string& text)
{
    // Any text other than "0" or "1", an empty one included, means that all tables count.
    return text == "0"   ? SpecialTableType::NonSpecial
           : text == "1" ? SpecialTableType::OnlySpecial
                         : SpecialTableType::All;
}

TableConfigData ReadConfiguration(const CompositeParam& configuration)
{
    TableConfigData data{.minBet = configuration.GetLong(0),
                         .maxBet = configuration.GetLong(1),
                         .itemsFactor = configuration.GetFloat(3),
                         .specialTableType = ReadSpecialTableType(configuration.GetString(5))};
    // Each row has the event's type in field 0 and its item value in field 2.
    if (configuration.IsFullComp(4))
        for (const CompositeParam* event : configuration.GetComp(4).Rows())
            data.gameEvents.push_back({.gameEvent = event->GetInt(0), .itemValue = event->GetInt(2)});
    return data;
}

}

const GameEvent* TableConfigData::GetEvent(int gameEventType) const
{
    // The pointer leads into gameEvents, so it must not be kept after that list changes or the
    // configuration is gone.
    const auto found = std::ranges::find(gameEvents, gameEventType, &GameEvent::gameEvent);
    return found == gameEvents.end() ? nullptr : &*found;
}

TablePlanConfigModel TablePlanConfigModel::Parse(const Json& configurations)
{
    // An absent list is accepted and leaves the model empty; only a value of another kind is
    // refused.
    if (configurations && !configurations.IsArray())
        throw Error("table configurations that are no list");
    TablePlanConfigModel model;
    for (const Json& configuration : configurations) {
        const Json& filter = configuration["dFr"];
        model.configs.push_back(
            {.itemsFactor = filter["ftr"].Float(), .gameEvents = ReadEach(configuration["eGs"], ReadEvent)});
        // Pushed in the same pass as the configuration, since the two lists are matched by index.
        model.tableFilterData.push_back(TableFilterData::Parse(filter));
    }
    return model;
}

TablePlanConfigModel TablePlanConfigModel::Parse(const MMessage& message, std::string_view featureName)
{
    TablePlanConfigModel model{.planId = message.GetInt(1)};
    // A message without tables is logged but not refused: the caller still gets the plan id, with
    // no configurations.
    if (!message.IsFullComp(2))
        TollgroveLogger::ErrorFormat("{0}: the message lists no tables", featureName);
    else
        for (const CompositeParam* configuration : message.GetComp(2).Rows())
            model.configs.push_back(ReadConfiguration(*configuration));
    return model;
}

}
