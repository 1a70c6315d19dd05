/*
 * Turns numbered message fields into race models and ties the codes R1 to R6 to events. A received
 * message goes through its parser in RaceParser, and the resulting model is raised on the event
 * registered with it. The parsers are static and keep no state, so they can run in any order.
 */
#include "dormant/features/race/RaceMessages.h"

#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::race {

namespace {

// Entries that aren't full composites are logged and skipped. The result can therefore be shorter
// than the list, and an index in it needn't match the index in the message. Field 1 of a racer
// isn't read.
std::vector<RacerData> ReadRacers(const CompositeParam& list)
{
    std::vector<RacerData> racers;
    for (int i = 0; i < int(list.params.size()); ++i) {
        if (!list.IsFullComp(i)) {
            TollgroveLogger::ErrorFormat("{0} empty comp at index{1}", "ParseRacersData", i);
            continue;
        }
        const CompositeParam& racer = list.GetComp(i);
        racers.push_back({.name = racer.GetString(0),
                          .avatarId = racer.GetString(2),
                          .balance = racer.GetLong(3),
                          .previousBalance = racer.GetLong(4),
                          .position = racer.GetInt(5),
                          .goods = TollgroveGoodsParamsParser::ParseGoodsAt(racer, 6)});
    }
    return racers;
}

}

RacePlanModel RaceParser::ParsePlanCommand(const MMessage& message)
{
    const bool isWinnersRace = message.GetBool(5);
    // Each list has the paths of ordinary races and of winners' races in turn.
    const auto path = [&](int list, int index) {
        // Ordinary races take the even places and winners' races the odd ones: index 1 is place 2
        // for an ordinary race and place 3 for a winners' race.
        const int own = 2 * index + (isWinnersRace ? 1 : 0);
        // The checks go from the outside in, and each guards the next access. A path missing at
        // any level becomes an empty string.
        const bool isThere = message.IsFullComp(6) && message.GetComp(6).IsFullComp(list) &&
                             !message.GetComp(6).GetComp(list).IsEmpty(own);
        return isThere ? message.GetComp(6).GetComp(list).GetString(own) : "";
    };
    return {.planId = message.GetInt(1),
            .nextRaceStartDate = message.GetLong(2),
            .raceEndDate = message.GetLong(3),
            .raceStatus = StatusOf(message.GetString(4)),
            .isWinnersRace = isWinnersRace,
            .lastEntryDate = message.IsEmpty(7) ? 0 : message.GetLong(7),
            .paths = {.loungePath = path(0, 0),
                      .ingamePath = path(0, 1),
                      .iconImagePath = path(1, 0),
                      .buttonImagePath = path(1, 1),
                      .buttonBundlePath = {}},
            .progress = {}};
}

AwardDataModel RaceParser::ParseAwardCommand(const MMessage& message)
{
    return BaseFeatureParser::ParseAwardData(message);
}

TablePlanConfigModel RaceParser::ParseTableConfiguration(const MMessage& message)
{
    return TablePlanConfigModel::Parse(message, "Race");
}

RaceProgressModel RaceParser::ParseProgressCommand(const MMessage& message)
{
    // C++ wants designated initialisers in the order of the model's members, so the field numbers
    // don't ascend here. Without a list in field 4 there are no racers.
    return {.raceStatus = StatusOf(message.GetString(1)),
            .raceEndDate = message.GetLong(3),
            .raceEventId = message.GetInt(2),
            .thresholdItems = message.GetLong(5),
            .racersData = message.IsFullComp(4) ? ReadRacers(message.GetComp(4)) : std::vector<RacerData>()};
}

RaceCollectionModel RaceParser::ParseCollectCommand(const MMessage& message)
{
    return {.coinBalance = message.GetLong(1), .goods = TollgroveGoodsParamsParser::ParseGoodsAt(message, 2)};
}

RaceSocketComms::RaceSocketComms(const Ref<ICommsGameAdapter>& comms) : FeatureSocketComms(comms)
{
    // The events are members, so they exist before this body hands them over. R4 and R5 have the
    // same layout and differ just in the event they raise.
    Receive("R1", RaceParser::ParsePlanCommand, OnPlanMessageReceived);
    Receive<FeatureNotice>("R2", RaceParser::ParseAwardCommand, OnAwardDataReceived);
    ReceiveAs<FeatureTables>("R3", RaceParser::ParseTableConfiguration, OnConfigDataReceived);
    Receive("R4", RaceParser::ParseProgressCommand, OnPlanProgressMessageReceived);
    Receive("R5", RaceParser::ParseProgressCommand, OnAssignToRaceMessageReceived);
    Receive("R6", RaceParser::ParseCollectCommand, OnCollectionMessageReceived);
}

}
