#include "server/services/Quotes.h"

namespace server {

namespace {

const Json& QuotesOf(const Player& player)
{
    static const Json none;
    const auto store = player.records.find("store");
    return store == player.records.end() ? none : store->second["quotes"];
}

std::string KeyOf(const std::string& product, const std::string& id)
{
    return product + ' ' + id;
}

const Json& GoodsIn(const Json& quote, int64_t paidAt)
{
    return quote[paidAt < quote["since"].Long() ? "earlier" : "goods"];
}

}

void Quotes::Keep(Player& player, const Package& package, int64_t now)
{
    Json quote = Json::Object({{"id", package.id}, {"product", package.product}, {"goods", package.goods}});
    if (package.price)
        quote.Set("price", package.price);
    const Json quotes = QuotesOf(player);
    const Json& last = quotes[KeyOf(package.product, package.id)];
    if (last && last["goods"].Write() != package.goods.Write())
        quote.Set("since", now).Set("earlier", last["goods"]);
    else if (last["since"])
        quote
            .Set("since", std::min(last["since"].Long(), now)) // It was told at a date that was wrong.
            .Set("earlier", last["earlier"]);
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
