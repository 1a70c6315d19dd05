/*
 * Stores and looks up quotes in the player's "store" record. Keep replaces a package's quote and
 * moves goods that have changed to its "former" list. AsTold and Of then choose the goods by the
 * time of payment, through GoodsIn.
 */
#include "server/services/Quotes.h"

namespace server {

namespace {

const Json& QuotesOf(const Player& player)
{
    // Static, because the function returns a reference, which must stay valid for players without
    // a store record.
    static const Json none;
    const auto store = player.records.find("store");
    return store == player.records.end() ? none : store->second["quotes"];
}

std::string KeyOf(const std::string& product, const std::string& id)
{
    return product + ' ' + id;
}

constexpr int64_t longestPayment = 30 * 24 * 3600; // from the purchase to its approval

const Json& GoodsIn(const Json& quote, int64_t paidAt)
{
    // The list runs from oldest to newest, so the first end after the payment decides. With ends
    // at 100 and 200, a payment at 150 gets the second entry, and one at 200 the present goods.
    for (const Json& former : quote["former"])
        if (paidAt < former["until"].Long())
            return former["goods"];
    return quote["goods"];
}

// A date after the present one was wrong when it was noted.
Json FormerGoods(const Json& last, const Json& goods, int64_t now)
{
    Json former = Json::Array();
    // Entries that ended longer ago than a payment may take are dropped here, so the list doesn't
    // grow forever.
    for (Json each : last["former"])
        if (each["until"].Long() > now - longestPayment)
            former.Add(each.Set("until", std::min(each["until"].Long(), now)));
    if (last && last["goods"].Write() != goods.Write())
        former.Add(Json::Object({{"until", now}, {"goods", last["goods"]}}));
    return former;
}

}

void Quotes::Keep(Player& player, const Package& package, int64_t now)
{
    Json quote = Json::Object({{"id", package.id}, {"product", package.product}, {"goods", package.goods}});
    if (package.price)
        quote.Set("price", package.price);
    const Json quotes = QuotesOf(player);
    // The former goods have to be read from the old quote before the new one takes its key.
    if (const Json former = FormerGoods(quotes[KeyOf(package.product, package.id)], package.goods, now);
        former.Count() > 0)
        quote.Set("former", former);
    player.records["store"].Set("quotes", Json(quotes).Set(KeyOf(package.product, package.id), quote));
}

bool Quotes::Has(const Player& player, const std::string& product, const std::string& id)
{
    return QuotesOf(player).Has(KeyOf(product, id));
}

Quotes::Package Quotes::AsTold(const Player& player, Package package, int64_t paidAt)
{
    if (const Json& quote = QuotesOf(player)[KeyOf(package.product, package.id)]) {
        const Json& goods = GoodsIn(quote, paidAt);
        if (!goods.IsEmpty()) // A draw has none, and may have become a plain sale.
            package.goods = goods;
        package.price = quote["price"];
    }
    return package;
}

std::vector<Quotes::Package> Quotes::Of(const Player& player, const std::string& product, int64_t paidAt)
{
    std::vector<Package> packages;
    for (const auto& [key, quote] : QuotesOf(player).Members())
        if (const Json& goods = GoodsIn(quote, paidAt);
            quote["product"].Text() == product && !goods.IsEmpty())
            packages.push_back({quote["id"].Text(), product, goods, quote["price"]});
    return packages;
}

}
