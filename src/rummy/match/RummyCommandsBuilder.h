#pragma once

#include "rummy/match/MatchTypes.h"
#include "rummy/rules/Meld.h"

#include "common/comm/CommandsBuilder.h"

namespace rummy {

// Builds the messages that the client sends during a match, for the model hub's table. It sends nothing.
class RummyCommandsBuilder : public CommandsBuilder {
public:
    static constexpr char freeChatId[] = "free chat!!!";

    // --- gin. Only a discard carries its card, and only the two discarding moves carry melds.
    static MMessage BuildSimplePlayCommand(Move move, Card card = {},
                                           const std::optional<std::vector<CardsList>>& melds = {});
    static MMessage BuildKnockPlayCommand(const std::vector<Meld>& melds, const CardsList& leftovers,
                                          Card discard);

    // --- Rummy 51. Melds go by the server's ids.
    static MMessage BuildSimpleMeldCommand(const std::string& cards);
    static MMessage BuildSimpleAddToMeldCommand(const std::string& cards, const std::string& meldID,
                                                bool isLeft);
    static MMessage BuildSimpleSwitchCommand(const std::string& cards, const std::string& meldID);
    static MMessage BuildSimpleUndoCommand();

    // --- the session
    static MMessage BuildReconnectCommand();
    static MMessage BuildSendChatCommand(const std::string& id, const std::string& freeText = {});

    // --- for testers
    static MMessage BuildCheatCommand(EndRoundResult endRoundResult);
    static MMessage BuildEndRoundGapCheatCommand(bool win, int scoreGap);
    static MMessage BuildRummy51CheatCommand(bool win);
    static MMessage BuildContractMetCommand(int gametype);
};

}
