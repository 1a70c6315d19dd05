/*
 * Ties each message code of the board game to the parser that reads it and the event that carries
 * the result.
 */
#include "dormant/features/monopoly/MonopolySocketComms.h"

namespace features::monopoly {

// A request and its answer share a code: RollDice sends Q5, and what comes back under Q5 goes
// through ParseMonopolyRollDiceCommand to OnRollDiceMessageReceived. Parser and event have to
// agree on the model's type.
MonopolySocketComms::MonopolySocketComms(const Ref<ICommsGameAdapter>& comms) : FeatureSocketComms(comms)
{
    Receive("Q1", MonopolyParser::ParsePlanCommand, OnPlanMessageReceived);
    Receive<FeatureNotice>("Q2", MonopolyParser::ParseAwardItemsCommand, OnAwardDataReceived);
    ReceiveAs<FeatureTables>("Q3", MonopolyParser::ParseTableConfiguration, OnConfigDataReceived);
    Receive("Q4", MonopolyParser::ParseProgressCommand, OnPlanProgressMessageReceived);
    Receive("Q5", MonopolyParser::ParseMonopolyRollDiceCommand, OnRollDiceMessageReceived);
    Receive("Q6", MonopolyParser::ParseCollectPrizeCommand, OnCollectionMessageReceived);
    Receive("Q7", MonopolyParser::ParseMonopolyGoCollectCommand, OnGoCollectMessageReceived);
    Receive("Q8", MonopolyParser::ParseMonopolyPayPrisonGemsCommand, OnPayPrisonGemsMessageReceived);
    Receive("Q9", MonopolyParser::ParseMonopolyFtueCommand, OnFtueMessageReceived);
    // Like Q2, this is a notice that no request method here asks for.
    Receive<FeatureNotice>("QB", MonopolyParser::ParseAwardedMonopolyRollCommand,
                           OnAwardedMonopolyRollsMessageReceived);
}

}
