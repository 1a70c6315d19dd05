/*
 * Reads the service's JSON answers into plain records. Fields fetched with Need are required,
 * while those read with Int may be absent.
 */
#include "kits/slots/SlotStructureClass.h"

namespace kits {

REGISTER_RECORD(SlotStructureClass::WinLineElements, itemIndex)

namespace {

template <class T>
std::vector<T> ReadList(const Json& answer, std::string_view key)
{
    std::vector<T> items;
    for (const Json& item : answer.NeedArray(key))
        items.push_back(item.Need<T>());
    return items;
}

}

SlotStructureClass::InitThreeReelsSlotClass
SlotStructureClass::InitThreeReelsSlotClass::Read(const Json& answer)
{
    InitThreeReelsSlotClass read{.balance = answer.Need<int64_t>("cBe"),
                                 .bets = ReadList<int>(answer, "bLt"),
                                 .selectedBet = answer["iTIx"].Int(),
                                 .freeGamesLeft = answer["fSLt"].Int()};
    // An empty list of bets is refused here too, as even index 0 is out of range. With three bets,
    // 0 to 2 pass.
    if (read.selectedBet < 0 || size_t(read.selectedBet) >= read.bets.size())
        throw Error("There is no bet number " + std::to_string(read.selectedBet));
    return read;
}

SlotStructureClass::SpinThreeReelsSlotClass
SlotStructureClass::SpinThreeReelsSlotClass::Read(const Json& answer)
{
    // Symbols and line points are taken as they come; comparing them with the machine is left to
    // SlotGameManager::CanShow.
    return {.balance = answer.Need<int64_t>("cBe"),
            .payout = answer["tPt"].Int(),
            .symbols = ReadList<std::string>(answer, "sRt"),
            .linePoints = ReadList<int>(answer, "lPts"),
            .freeGamesLeft = answer["fSLt"].Int(),
            .freeGames = answer["fSWn"].Int()};
}

}
