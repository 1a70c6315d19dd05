/*
 * Reads a claim from the numbered fields of a message: status, kind, ids, goods and balance, in
 * that order. The goods come from a nested list, and the ids are read last because their number
 * depends on the kind.
 */
#include "dormant/cardGames/albums/ClaimedGoodsMessage.h"

namespace cardGames {

namespace {

// Vouchers can't come this way, and other kinds are skipped.
IMSGoodsList ParseGoods(const CompositeParam& list)
{
    IMSGoodsList goods;
    for (const Param& param : list.params) {
        const CompositeParam* entry = param.AsComp();
        // Entries that are not composite, or are empty, are passed over without an error.
        if (!entry || entry->IsEmptyComp())
            continue;
        const std::string& type = entry->GetString(0);
        // The exception leaves the parser, so one such entry rejects the whole message.
        if (type == "V")
            throw Error("vouchers in a message");
        if (type == "C")
            goods.coins.push_back(entry->GetLong(1));
        else if (type == "K")
            goods.packs.push_back({.quantity = entry->GetInt(1),
                                   .numCardInPack = entry->GetInt(2),
                                   .maxRarity = entry->GetInt(3),
                                   .maxRarityNumCards = entry->GetInt(4),
                                   .albumId = entry->GetInt(5),
                                   .packId = entry->GetInt(6)});
    }
    return goods;
}

}

ClaimedGoodsMessage ClaimedGoodsMessage::ParseClaimGoodsCommand(const MMessage& message)
{
    ClaimedGoodsMessage claim{.status = message.GetInt(0),
                              .kind = message.GetInt(1),
                              .ids = {},
                              .goods = ParseGoods(message.GetComp(3)),
                              .balance = message.GetLong(4)};
    // Kind 2 reads one id and kind 3 reads two; a kind below 2 or above 3 reads none.
    for (int i = 0; i < claim.kind - 1 && claim.kind <= 3; ++i)
        claim.ids.push_back(message.GetInt(2, i));
    return claim;
}

}
