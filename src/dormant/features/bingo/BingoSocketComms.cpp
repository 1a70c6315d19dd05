/*
 * Connects each bingo message code to the parser that reads it and the event that announces the
 * result.
 */
#include "dormant/features/bingo/BingoSocketComms.h"

#include "dormant/features/bingo/BingoMessages.h"

namespace features::bingo {

// The handlers refer to the events of this object rather than copying them, and errors from any of
// the nine go to the base class's OnErrorReceived with the code that failed.
BingoSocketComms::BingoSocketComms(const Ref<ICommsGameAdapter>& comms) : FeatureSocketComms(comms)
{
    Receive("H1", BingoParser::ParsePlanCommand, OnPlanMessageReceived);
    Receive("H2", BingoParser::ParseProgressCommand, OnPlanProgressMessageReceived);
    Receive("H3", BingoParser::ParseDrawBallCommand, OnDrawBallMessageReceived);
    Receive("H4", BingoParser::ParseBingoTierCollectionCommand, OnTierCollectionMessageReceived);
    Receive("H5", BingoParser::ParseBingoPlanCollectionCommand, OnPlanCollectionMessageReceived);
    Receive("H6", BingoParser::ParseUseBlockBreakerBoosterCommand, OnUseBlockBreakerBoosterMessageReceived);
    Receive("H7", BingoParser::ParseUseMagnetBoosterCommand, OnUseMagnetBoosterMessageReceived);
    Receive("H8", BingoParser::ParseUseJokerBoosterCommand, OnUseJokerBoosterMessageReceived);
    Receive("H9", BingoParser::ParseFtueCompletedCommand, OnFtueCompletedMessageReceived);
}

}
