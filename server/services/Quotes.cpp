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

Service::Package PackageIn(const Json& quote)
{
    return {quote["id"].Text(), quote["product"].Text(), quote["goods"], quote["price"]};
}

}

void Quotes::Keep(Player& player, const Package& package)
{
    Json quote = Json::Object({{"id", package.id}, {"product", package.product}, {"goods", package.goods}});
    if (package.price)
        quote.Set("price", package.price);
    const Json quotes = QuotesOf(player);
    player.records["store"].Set("quotes", Json(quotes).Set(KeyOf(package.product, package.id), quote));
}

bool Quotes::Has(const Player& player, const std::string& product, const std::string& id)
{
    return QuotesOf(player).Has(KeyOf(product, id));
}

Quotes::Package Quotes::AsTold(const Player& player, Package package)
{
    if (const Json& quote = QuotesOf(player)[KeyOf(package.product, package.id)]) {
        if (!quote["goods"].IsEmpty()) // A draw has none, and may have become a plain sale.
            package.goods = quote["goods"];
        package.price = quote["price"];
    }
    return package;
}

std::vector<Quotes::Package> Quotes::Of(const Player& player, const std::string& product)
{
    std::vector<Package> packages;
    for (const auto& [key, quote] : QuotesOf(player).Members())
        if (quote["product"].Text() == product && !quote["goods"].IsEmpty())
            packages.push_back(PackageIn(quote));
    return packages;
}

}
