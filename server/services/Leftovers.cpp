/*
 * Holds goods in the player's record, with one open entry for each origin, until they are claimed,
 * taken back or handed out at sign-in. Keep, TakeBack and Take all write through Replace, which
 * alone numbers the entries, while Claim only drops those that the client names. At sign-in,
 * EnterSeasons has to run before ReadLogin and AddToLogin, so that what it has just moved here is
 * granted or described in the same reply.
 */
#include "server/services/Leftovers.h"

#include <algorithm>
#include <map>

namespace server {

namespace {

const Addition leftovers("leftovers", {"getLeftovers", "claimLeftovers", "lOs"});

// The static methods have no service whose Record they could ask for, so they reach the same
// record by this name.
constexpr const char* recordName = "leftovers";

const Registered<Leftovers> registeredLeftovers;

// Some goods name an origin of their own ("org"), so that the player reads of them apart from the others of
// their service.
std::map<std::string, Json> ByOrigin(const std::string& service, const Json& goods)
{
    std::map<std::string, Json> parts;
    for (Json entry : goods) {
        // For the service "pass", a good marked "strongbox" and an unmarked one end up in two
        // parts, "strongbox" and "pass".
        Json& part = parts[entry["org"] ? entry["org"].Text() : service];
        part.Add(entry.Remove("org"));
    }
    return parts;
}

Json GoodsFrom(Player& player, const std::string& origin)
{
    for (const Json& entry : player.records[recordName]["open"])
        if (entry["org"].Text() == origin)
            return entry["gLt"];
    return Json::Array();
}

}

Leftovers::Leftovers(World& world) : Service(world, recordName)
{
    Add("/api/getLeftovers", Needs::Token, [this](Player& player, const Json&) {
        // This comes before Describe, or the answer would lack what is kept in this very step.
        this->m_world.EnterSeasons(player);
        return Success({{"lOs", Describe(player)}});
    });
    Add("/api/claimLeftovers", Needs::Signature, &Leftovers::Claim);
}

void Leftovers::Keep(Player& player, const std::string& service, const Json& goods)
{
    for (const auto& [origin, part] : ByOrigin(service, goods))
        Replace(player, origin, Wallet::Sum(GoodsFrom(player, origin), part));
}

bool Leftovers::TakeBack(Player& player, const std::string& service, const Json& goods)
{
    // The rests are written only when each origin has proved to hold enough. Writing them in the
    // first loop would leave some origins reduced when a later one fails.
    std::map<std::string, Json> rests;
    for (const auto& [origin, part] : ByOrigin(service, goods)) {
        const std::optional<Json> rest = Wallet::Without(GoodsFrom(player, origin), part);
        if (!rest)
            return false;
        rests[origin] = *rest;
    }
    for (const auto& [origin, rest] : rests)
        Replace(player, origin, rest);
    return true;
}

Json Leftovers::Take(Player& player, const std::string& origin)
{
    const Json goods = GoodsFrom(player, origin);
    if (!goods.IsEmpty())
        Replace(player, origin, {});
    return goods;
}

// Rebuilds the list without the origin's old entry, so GoodsFrom may stop at the first match. If
// "last" is 4 and missions has entry 3, new goods for missions get id 5, and a claim that still
// names 3 finds nothing. Empty goods just remove the entry, but use up an id as well.
void Leftovers::Replace(Player& player, const std::string& origin, const Json& goods)
{
    Json& record = player.records[recordName];
    const int id = record["last"].Int() + 1;
    Json entries = Json::Array();
    for (const Json& entry : record["open"])
        if (entry["org"].Text() != origin)
            entries.Add(entry);
    if (!goods.IsEmpty())
        entries.Add(Json::Object({{"id", id}, {"org", origin}, {"gLt", goods}}));
    record.Set("last", id).Set("open", entries);
}

void Leftovers::EnterSeasons(Player& player)
{
    // Moves the member out of the feature's record, so the next sign-in does not keep the same
    // prizes twice.
    const auto take = [&](const std::string& feature, const char* member) {
        const auto record = player.records.find(feature);
        Json taken;
        if (record != player.records.end() && record->second.Has(member)) {
            taken = record->second[member];
            record->second.Remove(member);
        }
        return taken;
    };
    for (const char* feature : {"missions", "calendar"})
        if (const Json goods = take(feature, "uncollected"))
            Keep(player, feature, goods);
    if (const Json road = take("pass", "leftovers"))
        Keep(player, "pass", Wallet::Sum(Wallet::Coins(road["coins"].Long()), road["goods"]));

    // They also paid goods of features that were off, so no service has taken these over.
    const Json goods = player.goods;
    // Charge is the last condition, so nothing is taken unless the other tests pass, and only what
    // was charged is granted again.
    for (const Json& good : goods)
        if (!good.Has("id") && m_world.wallet.BelongsToFeature(good) && m_world.IsOfUse(good) &&
            m_world.wallet.Charge(player, Json::Array({good})))
            m_world.wallet.Grant(player, Json::Array({good}));

    // The stakes of the tables have changed.
    const Json vouchers = m_world.wallet.Owned(player, "V");
    // The voucher leaves the wallet before its usable form is kept, so it is not converted again.
    for (const Json& voucher : vouchers)
        if (!m_world.IsOfUse(voucher) && m_world.wallet.Charge(player, Json::Array({voucher})))
            Keep(player, "vouchers", m_world.wallet.Usable(Json::Array({voucher})));
}

Json Leftovers::Waiting(Player& player)
{
    Json goods = Json::Array();
    for (const Json& entry : Record(player)["open"])
        goods = Wallet::Sum(goods, entry["gLt"]);
    return goods;
}

// Without additions, only the season's road and the missions can tell of them, as long as they run.
void Leftovers::ReadLogin(Player& player, const Json&)
{
    const std::map<std::string, std::string> tellers{
        {"pass", "battlePass"}, {"strongbox", "battlePass"}, {"missions", "missions"}};
    // This is a copy, because Take rewrites the record's list during the loop.
    const Json open = m_world.isPlain ? Record(player)["open"] : Json();
    for (const Json& entry : open) {
        const auto teller = tellers.find(entry["org"].Text());
        // Goods from "calendar" have no teller and are granted at once; those from "strongbox"
        // wait as long as "battlePass" is offered.
        if (teller == tellers.end() || !m_world.IsOffered(teller->second))
            m_world.wallet.Grant(player, Take(player, entry["org"].Text()));
    }
}

void Leftovers::AddToLogin(Player& player, Json& reply)
{
    reply.Set("lOs", Describe(player));
}

Json Leftovers::Describe(Player& player)
{
    Json open = Json::Array();
    // Only the copy is changed. The record keeps the original goods, which are compared anew with
    // what the player owns at each description.
    for (Json entry : Record(player)["open"])
        open.Add(entry.Set("gLt", m_world.wallet.WithoutDoubles(player, entry["gLt"])));
    Json described = Json::Object({{"lst", m_world.wallet.DescribeAll(open)}});
    // The largest value means that no season end is known, and "nEd" is left out then.
    if (player.nextSeasonEnd != std::numeric_limits<int64_t>::max())
        described.Set("nEd", std::max<int64_t>(player.nextSeasonEnd - Now(), 0));
    return described;
}

Json Leftovers::Claim(Player& player, const Json& body)
{
    const auto isNamed = [&](const Json& entry) {
        return std::ranges::any_of(body["ids"],
                                   [&](const Json& id) { return id.Int() == entry["id"].Int(); });
    };
    Json left = Json::Array();
    Json goods = Json::Array();
    for (const Json& entry : Record(player)["open"])
        if (isNamed(entry))
            goods = Wallet::Sum(goods, entry["gLt"]);
        else
            left.Add(entry);
    // A repeated claim ends here, since its ids are no longer open.
    if (goods.IsEmpty())
        return Refusal(Refused::AlreadyDone);
    // The list is written before the grant; afterwards, it would overwrite any entry added
    // meanwhile.
    Record(player).Set("open", left);
    const Json granted = m_world.wallet.Grant(player, goods);
    return Success({{"rGs", granted}, {"cBe", player.coins}});
}

}
