/*
 * Registers a parser and an event for each race message from R1 to R6. The base class gets the
 * adapter first, and registration follows in the body, when the event members already exist. R4
 * and R5 share a parser.
 */
#include "dormant/features/race/RaceSocketComms.h"

#include "dormant/features/race/RaceMessages.h"

namespace features::race {

RaceSocketComms::RaceSocketComms(const Ref<ICommsGameAdapter>& comms) : FeatureSocketComms(comms)
{
    Receive("R1", RaceParser::ParsePlanCommand, OnPlanMessageReceived);
    Receive<FeatureNotice>("R2", RaceParser::ParseAwardCommand, OnAwardDataReceived);
    ReceiveAs<FeatureTables>("R3", RaceParser::ParseTableConfiguration, OnConfigDataReceived);
    Receive("R4", RaceParser::ParseProgressCommand, OnPlanProgressMessageReceived);
    Receive("R5", RaceParser::ParseProgressCommand, OnAssignToRaceMessageReceived);
    Receive("R6", RaceParser::ParseCollectCommand, OnCollectionMessageReceived);
}

}
