/*
 * Turns raw fields of match messages into values the table can use. Numbers are clamped to fixed
 * ranges, card codes become cards and piles, and packed JSON is unpacked. Values listed by server
 * seat are reordered through the live table, so those functions need a table to exist. The two
 * penalty functions write to the table they are given: one takes the value from the start of the
 * match, the other replaces it with that of a later round.
 */
#include "rummy/match/commands/MatchMessages.h"

#include "rummy/comm/Seats.h"
#include "rummy/match/MatchEndParser.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/MultiPlayerUtils.h"
#include "rummy/models/RummyModelManager.h"

#include "common/base/GZipCompressor.h"

namespace rummy {

namespace {

constexpr std::string_view noCard = "NC";
constexpr int mostCards = 108; // two packs with their jokers
constexpr int mostPoints = 1'000'000;
constexpr int mostSeconds = 24 * 3600;

// The table translates both seats. If the player has server position 1, the value at index 1 comes
// first and that at index 0 second.
std::pair<int, int> ReadBySeat(const CompositeParam& values, int (*read)(const CompositeParam&, int))
{
    const RummyTable& table = LiveTable();
    return {read(values, table.LocalToServerPos(0)), read(values, table.LocalToServerPos(1))};
}

}

int LocalSeat(const std::string& letter)
{
    return LiveTable().ServerToLocalPos(SeatOf(letter));
}

int ReadCount(const CompositeParam& message, int index)
{
    // A count of 500 becomes 108, and -3 becomes 0.
    return std::clamp(message.GetInt(index), 0, mostCards);
}

int ReadPoints(const CompositeParam& message, int index)
{
    return std::clamp(message.GetInt(index), -mostPoints, mostPoints);
}

int ReadSeconds(const CompositeParam& message, int index)
{
    // The lower bound is -1 rather than 0, so that "no limit" survives the clamp.
    return std::clamp(message.GetInt(index), -1, mostSeconds);
}

std::pair<int, int> ReadCountsBySeat(const CompositeParam& byServerSeat)
{
    return ReadBySeat(byServerSeat, ReadCount);
}

std::pair<int, int> ReadPointsBySeat(const CompositeParam& byServerSeat)
{
    return ReadBySeat(byServerSeat, ReadPoints);
}

Card ReadCard(const std::string& code)
{
    return code == noCard ? Card() : Card(code);
}

CardsList ReadPile(const std::string& codes)
{
    return codes == noCard ? CardsList() : CardsList(codes);
}

std::vector<TableMeld> ReadTableMelds(const CompositeParam& melds)
{
    std::vector<TableMeld> result;
    // The message puts the cards before the id, while TableMeld takes the id first. A missing undo
    // flag counts as false.
    for (const CompositeParam* meld : melds.Rows())
        if (!meld->IsEmpty(0) && !meld->IsEmpty(1))
            result.push_back({meld->GetString(1), meld->GetString(0), !meld->IsEmpty(2) && meld->GetBool(2)});
    return result;
}

Json ReadJson(const CompositeParam& message, int index)
{
    if (message.IsEmpty(index))
        return {};
    return Json::TryParse(GZipCompressor::DecompressString(message.GetString(index)));
}

ExtraDataPointer ReadEndGameData(const CompositeParam& message, int index)
{
    auto data = MatchEndParser::ParseEndGameExtraData(ReadJson(message, index));
    // The match may also have ended after the login, which then knows nothing of its experience.
    data.isTold = Reconnecting().isFullReconnect && data.newXpBalance == Models().user->GetXPInLevel();
    return std::make_shared<EndGameExtraData>(std::move(data));
}

void ApplyQuitPenalty(RummyTable& table, const Json& startData)
{
    if (Models().ActiveRummyMatch()->IsStarsMatch()) {
        // The current penalty is passed as the default, so a message without the value leaves it
        // as it is.
        table.quitPenalty = startData["pSQPs"].Long(table.quitPenalty);
    } else if (startData) {
        table.quitPenalty = startData["qPy"].Long(table.quitPenalty);
        table.isCapReachedOrOverridden = startData["mRe"].Int() == 1;
    }
}

void UpdateQuitPenalty(RummyTable& table, const Json& roundData)
{
    // The default of -1 tells a missing value from a real 0. A 0 is taken over at a stars table
    // and ignored elsewhere.
    const int64_t penalty = roundData["qPy"].Long(-1);
    if (penalty > 0 ||
        (penalty == 0 && Models().ActiveRummyMatch()->IsStarsMatch())) // whose seat a voucher has paid
        table.quitPenalty = penalty;
}

}
