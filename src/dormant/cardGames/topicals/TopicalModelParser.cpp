/*
 * Updates an existing topical event from a server reply. The full variant looks up the active
 * chest by its number, then calls the checkpoint variant, which can also be used alone. The
 * possible chests must therefore be loaded before a full reply is parsed.
 */
#include "dormant/cardGames/topicals/TopicalModelParser.h"

#include "common/models/ModelParser.h"
#include "foundation/Lists.h"

namespace cardGames {

namespace {

TopicalProgressCheckpoint ParseTopicalProgressPoint(const Json& json)
{
    using Status = TopicalProgressCheckpoint::CheckpointStatus;
    const std::string letter = json["cSTs"].Text();
    // Any letter other than C or A counts as still in progress.
    return {json["cOId"].Int(), json["tHd"].Int(),
            letter == "C"   ? Status::Completed
            : letter == "A" ? Status::Awarded
                            : Status::Progress,
            ModelParser::ParseGoodsList(json["gLt"])};
}

}

void TopicalModelParser::ParseTopicalProgressData(const Json& reply, Topical& topical)
{
    const int32_t number = reply["sAId"].Int();
    // Chest numbers start at 1, so number 3 is found at index 2. The check also protects the index
    // below.
    if (number < 1 || size_t(number) > topical.possibleLootBoxes.size())
        throw Error("a chest that the topical event does not have");
    LootBox lootBox;
    lootBox.id = number;
    lootBox.bundleAddr = topical.possibleLootBoxes[number - 1].bundleAddr;
    lootBox.possibleRewards = ModelParser::ParseGoodsList(reply["cGTs"]);

    ParseTopicalCheckpointOnly(reply, topical);
    // The bar's balance is only taken together with checkpoints. A reply without them leaves both
    // the old balance and the old checkpoints in place.
    if (!reply["tPCs"].IsEmpty())
        topical.topicalProgressBarBalance = reply["pBe"].Long();
    topical.topicalPoints = reply["iBe"].Long();
    topical.currentStageThreshold = reply["sTd"].Long();
    topical.activeLootBox = std::move(lootBox);
}

void TopicalModelParser::ParseTopicalCheckpointOnly(const Json& reply, Topical& topical)
{
    if (reply["tPCs"].IsEmpty())
        return;
    auto checkpoints = ReadEach(reply["tPCs"], ParseTopicalProgressPoint);
    // Sorts by id, whatever the order in the reply. Checkpoints with equal ids keep their order.
    std::ranges::stable_sort(checkpoints, {}, &TopicalProgressCheckpoint::id);
    topical.topicalProgressPoints = std::move(checkpoints);
}

}
