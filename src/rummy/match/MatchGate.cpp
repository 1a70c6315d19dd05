#include "rummy/match/MatchGate.h"

#include "foundation/Waiting.h"
#include "rummy/match/MatchServices.h"

namespace rummy {

REGISTER_COMPONENT(MatchGate)

namespace {

// What happens to a message in each progress, from None to Rematch: it is taken (+) or dropped (-), or it
// shows that an earlier one was lost (?), and the table's state is fetched.
constexpr struct {
    std::string_view code;
    bool namesMatch; // in its first field
    std::string_view fates;
} rules[] = {
    {"C1", false, "+++------"}, // the answer to the request for a table
    {"C2", false, "-++----++"}, // the match and its players
    {"C3", true, "-?+++-+++"},  // a deal
    {"C4", true, "-??+----?"},  // a move
    {"C5", true, "-??+++--?"},  // the end of a round or of the match
    {"C6", true, "--+++-++-"},  // a player's connection
    {"C7", false, "---+++---"}, // the answer to the player's quitting
    {"C8", false, "---++++++"}, // the table's state
    {"CA", true, "---++++--"},  // a chat message
    {"CD", true, "-??+++--?"},  // the opponent has left, as C5 can tell, too
    {"CM", true, "---++----"},  // the seconds left in a time bank
};

// Throws if the id is damaged, so that the table is fetched. Servers may name matches as they like.
bool IsOfThisMatch(const MMessage& message, MatchProgress progress)
{
    const std::string& id = message.GetString(0);
    if (id.empty())
        throw Error("a message that names no match");
    // A rematch need not have been announced, so its deal may be the first message that names it.
    if (message.code == "C3" && progress >= MatchProgress::LastHand)
        return Ending().IsRematch(id);
    const bool hasTable = bool(Models().table);
    if (hasTable ? id == Models().lastGameID : progress <= MatchProgress::Dealing)
        return true;
    const bool awaitsAnother = progress == MatchProgress::Dealing || progress == MatchProgress::Playing;
    if (awaitsAnother && !Ending().HasEnded(id))
        throw Error("a message of an unknown match");
    return false;
}

}

bool MayRest()
{
    const bool isOnTheWay = Popups().PlaceOfPlayer().empty();
    const bool isSearching = Game().progress == MatchProgress::Searching || MatchSearch::HasSearchingPopup();
    return !isOnTheWay && !Waiting::IsAny() && !isSearching && !Game().IsMatchOn();
}

bool MatchGate::Admits(const MMessage& message)
{
    const auto rule = std::ranges::find(rules, message.code, [](const auto& each) { return each.code; });
    if (rule == std::end(rules))
        return true;
    const MatchProgress progress = Game().progress;
    const bool isOfOther = rule->namesMatch && !IsOfThisMatch(message, progress);
    // Two requests for the table can be under way at once. The first answer lets the player move, and the
    // second one was written before that move.
    const bool isOutdated =
        rule->code == "C8" && progress == MatchProgress::Playing && Moves().IsAwaitingAnswer();
    const char fate = isOfOther || isOutdated ? '-' : rule->fates[size_t(progress)];
    if (fate == '+')
        return true;
    LogWarning(Format("{0} does not count any more, or not yet: {1}", message.code, progress));
    // Without a table, nothing but a login shows what the match has brought.
    const bool hasOpponentLeft =
        message.code == "CD" || (message.code == "C5" && message.GetString(1) == "A");
    if (fate == '?' && hasOpponentLeft)
        Search().EndByLogin("Your opponent left the table,\nso the match is yours.");
    else if (fate == '?')
        Reconnecting().Resynchronise();
    return false;
}

}
