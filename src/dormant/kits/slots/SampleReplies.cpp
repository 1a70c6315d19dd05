/*
 * Builds two fixed replies by parsing JSON text through the same Read functions of the structure
 * classes, anew on each call. The replies are independent: cBe is 11150 in the first and 19510025
 * in the second, so neither follows from the other.
 */
#include "dormant/kits/slots/SampleReplies.h"

namespace kits {

SlotStructureClass::InitThreeReelsSlotClass SampleReplies::InitThreeReelsSlot()
{
    return SlotStructureClass::InitThreeReelsSlotClass::Read(Json::Parse(
        R"({"sts": "S", "cBe": 11150, "iTIx": 1, "bLt": [100, 200, 400, 800, 1600, 3200], "fSAe": 0})"));
}

SlotStructureClass::SpinThreeReelsSlotClass SampleReplies::SpinThreeReelsSlot()
{
    return SlotStructureClass::SpinThreeReelsSlotClass::Read(Json::Parse(R"({
        "sts": "s", "cBe": 19510025, "tPt": 1500,
        "sRt": ["Ni", "Bo", "Ja", "Ac", "Wo", "Te", "Qu", "Ea", "Ni", "Bo", "Ja", "Ac", "Wo", "Te", "Qu"],
        "lPts": [100, 0, 0, 110, 0, 0, 220, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0],
        "fSLt": 0, "fSWn": 0})"));
}

}
