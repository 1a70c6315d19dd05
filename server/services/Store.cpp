#include "server/services/Products.h"
#include "server/services/Service.h"

#include "engine/data/Crypto.h"

#include <cmath>

namespace server {

namespace {

constexpr int sellsPackages = 2; // the action of a zone that sells packages
constexpr size_t longestTransactionId = 128;

// The receipts of the client's test store, which is the only store that this server knows.
bool IsValidReceipt(const std::string& product, const std::string& transaction, const std::string& receipt)
{
    return !transaction.empty() && transaction.size() <= longestTransactionId &&
           receipt == engine::data::ToHex(engine::data::Sha1("test-store:" + product + ':' + transaction));
}

// Returns how many more coins a dollar buys in a package than in the other one, in percent, or 0 if one of
// them has no coins.
int64_t PercentMore(const Json& package, const Json& other)
{
    const int64_t coins = Wallet::CoinsIn(package["gLt"]);
    const int64_t otherCoins = Wallet::CoinsIn(other["gLt"]);
    if (coins == 0 || otherCoins == 0)
        return 0;
    const auto cents = [](const Json& priced) { return std::llround(priced["cot"].Double() * 100); };
    return coins * cents(other) * 100 / (otherCoins * cents(package)) - 100;
}

// Offers the coin and gem packages, and credits each purchase once.
class Store : public Service {
public:
    explicit Store(World& world) : Service(world, "store")
    {
        Add("/api/purchase", Needs::Signature, &Store::Purchase);
    }

    void AddToLogin(Player& player, Json& reply) override
    {
        Record(player).Set("logins", Record(player)["logins"].Long() + 1);
        AddCoinPage(player, reply);
        Record(player).Set("hasGemPage", false);
        AddGemPage(player, reply);
        const Json& purchases = Record(player)["purchases"];
        if (purchases.IsEmpty())
            return;
        double spent = 0;
        for (const auto& [transaction, purchase] : purchases.Members())
            spent += purchase["price"].Double();
        reply.Set("plr", Json(reply["plr"])
                             .Set("uTe", 2)
                             .Set("nOPs", purchases.Count())
                             .Set("tPs2", spent)
                             .Set("aPs", spent / double(purchases.Count())));
    }

    void AddToMatchEnd(const SeatedPlayer& who, Json& data) override
    {
        if (data["lUp"])
            AddCoinPage(who.player, data);
        AddGemPage(who.player, data);
    }

    void AddStorePage(Player& player, Json& reply) override { AddCoinPage(player, reply); }

    void AddPackages(const Player&, std::vector<Package>& packages) const override
    {
        for (const auto& page : {CoinPackages(), GemPackages()})
            packages.insert(packages.end(), page.begin(), page.end());
    }

    // The receipts stay spent.
    void KeepAfterDeletion(Player& deleted, Player& empty) override
    {
        Record(empty).Set("purchases", Record(deleted)["purchases"]);
    }

private:
    std::vector<Package> CoinPackages() const
    {
        std::vector<Package> packages;
        for (const Json& package : m_data["bPe"]["pks"])
            packages.push_back({package["pId"].Text(), package["aSd"].Text(), package["gLt"]});
        return packages;
    }
    // Returns what the coin packages bring for the product's price, in one purchase or in several, or nullopt
    // if the price is unknown.
    std::optional<Package> CoinsFor(const std::string& product) const
    {
        double dollars = PriceOf(product);
        constexpr double cent = 0.01;
        const Json& packages = m_data["bPe"]["pks"]; // the cheapest one comes first
        Json goods = Json::Array();
        for (size_t i = packages.Count(); i-- > 0;)
            for (const double price = packages[i]["cot"].Double(); price < dollars + cent / 2;
                 dollars -= price)
                goods = Wallet::Sum(goods, packages[i]["gLt"]);
        return goods.IsEmpty() ? std::nullopt : std::optional(Package{product, product, goods});
    }
    std::vector<Package> GemPackages() const
    {
        std::vector<Package> packages;
        for (const auto& [id, zone] : m_data["iZMp"].Members()) {
            const Json& values = zone["acn"]["vas"];
            for (size_t i = 0; zone["acn"]["id"].Int() == sellsPackages && i < values.Count(); ++i)
                packages.push_back(
                    {values[i]["vae"].Text(), values[i]["ePId"].Text(), zone["dCt"]["cot"][i]["gLt"]});
        }
        return packages;
    }

    // The packages hold coins for what the player owns already, so each purchase and each new level can
    // change them. After a prize, the client asks for them.
    void AddCoinPage(Player& player, Json& reply) const
    {
        Json page = m_data["bPe"];
        Json packages = Json::Array();
        Json smallest; // with coins
        for (Json package : page["pks"]) {
            if (!smallest && Wallet::CoinsIn(package["gLt"]) > 0)
                smallest = package;
            package.Set("gLt", m_world.wallet.WithoutDoubles(player, package["gLt"]));
            packages.Add(package.Set("dit", PercentMore(package, smallest)));
        }
        reply.Set("ims", Json(reply["ims"]).Set("bPe", page.Set("pks", packages)));
    }

    // The header counts gems as soon as they are for sale: from the level on at which they buy something, and
    // for everybody who has got more than those that each account begins with.
    void AddGemPage(Player& player, Json& reply)
    {
        const bool knowsGems = player.gems > firstGems || player.level >= m_data["gemsFromLevel"].Int();
        if (!knowsGems || !m_world.TakesGems() || Record(player)["hasGemPage"].Bool())
            return;
        Record(player).Set("hasGemPage", true);
        Json zones = reply["ims"]["iZMp"];
        for (const auto& [id, zone] : m_data["iZMp"].Members())
            zones.Set(id, zone);
        reply.Set("ims", Json(reply["ims"]).Set("iZMp", zones));
    }

    // A receipt that comes again gets the same goods in its answer, and the present offers.
    Json Purchase(Player& player, const Json& body)
    {
        const std::string product = body["ePId"].Text();
        const std::string transaction = body["tId"].Text();
        if (!IsValidReceipt(product, transaction, body["rct"].Text()))
            return Refusal();

        std::optional<Package> package = FindPackage(player, product, body["pId"].Text());
        if (!package)
            package = CoinsFor(product);
        Json purchase = Record(player)["purchases"][transaction];
        // After a later login the client has the goods already, and must not add them again.
        if (purchase && purchase["login"].Long() != Record(player)["logins"].Long())
            return Refusal(Refused::AlreadyDone);
        Json reply = Success();
        if (!purchase) {
            if (IsCreditedToAnybody(transaction))
                return Refusal(Refused::AlreadyDone);
            if (!package)
                return Refusal();
            reply.Set("rGs", m_world.wallet.Grant(player, package->goods));
            for (const auto& service : m_world.services)
                service->OnPurchased(player, *package, reply);
            purchase = Json::Object(
                {{"goods", reply["rGs"]}, {"login", Record(player)["logins"]}, {"price", PriceOf(product)}});
            Record(player).Set("purchases", Json(Record(player)["purchases"]).Set(transaction, purchase));
        }
        if (package)
            for (const auto& service : m_world.services)
                service->AddToPurchase(player, *package, reply);
        AddCoinPage(player, reply);
        AddGemPage(player, reply);
        return reply.Set("cBe", Wallet::BalanceInAnswer(player, reply)).Set("rGs", purchase["goods"]);
    }

    // The product is what was paid for. The package only chooses among those that share it.
    std::optional<Package> FindPackage(const Player& player, const std::string& product,
                                       const std::string& packageId) const
    {
        std::vector<Package> packages;
        for (const auto& service : m_world.services)
            service->AddPackages(player, packages);
        std::erase_if(packages, [&](const Package& package) { return package.product != product; });
        if (packages.empty())
            return std::nullopt;
        const auto named = std::ranges::find(packages, packageId, &Package::id);
        return named != packages.end() ? *named : packages.front();
    }

    bool IsCreditedToAnybody(const std::string& transaction) const
    {
        for (auto& [id, player] : m_world.players.All())
            if (const auto record = player.records.find("store");
                record != player.records.end() && record->second["purchases"][transaction])
                return true;
        return false;
    }

    const Json m_data = m_world.wallet.DescribeAll(ReadData("store.json"));
};

const Registered<Store> registeredStore;

}

}
