/*
 * Walks through every campaign's zones, entries and goods and throws an engine::Error at the first
 * contradiction, so one run reports one fault. CheckCampaigns puts all campaigns through a single
 * CampaignCheck, whose maps of ids thus span the files. Before each group of checks the current
 * file or zone is noted in m_place, which Require puts in front of its message. Last, the names in
 * the calendar are looked up among the campaigns.
 */
#include "server/services/CampaignCheck.h"

#include "engine/core/Error.h"
#include "server/Files.h"
#include "server/services/Products.h"
#include "server/services/Zone.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

namespace server {

namespace {

// All other members would be ignored: a condition that nobody has built, or a misspelt one.
constexpr std::string_view membersOfCampaigns[] = {
    "about",     "zones",       "events",     "pulledEvents", "feature",          "announces",
    "fromLevel", "levelsAhead", "afterGames", "afterWin",     "afterIntroduction"};
constexpr std::string_view membersOfZones[] = {"tId",  "lon",   "orr",    "src",    "cBn", "acn",
                                               "chn",  "dCt",   "oPs",    "lSs",    "pIx", "lasts",
                                               "uses", "shows", "renews", "follows"};
// IsKnown accepts these types although no feature lists them. "I" and "CD" are absent because they
// are judged by the single item or deck, not by type.
constexpr std::string_view goodsWithoutFeature[] = {"C", "G", "V", "BC", "BM"};
// Goods with a member that is not listed here are rejected, so a new member has to be added here
// before data can use it.
constexpr std::string_view membersOfGoods[] = {"gTe", "quy",  "id",  "vae",   "vTe", "tLt",
                                               "far", "cMRy", "cQy", "qCMRy", "iJr"};

// Returns the numbers that goods give to the items of the avatar catalogues.
std::set<std::string> AvatarItems()
{
    // A set, because several catalogues may name the same item.
    std::set<std::string> items;
    for (const auto& file : std::filesystem::directory_iterator(ContentFolder() + "/AvatarBundles_2"))
        if (file.path().filename().string().starts_with("catalogue_"))
            for (const Json& item : Json::Parse(ReadFile(file.path())))
                items.insert(item["InventoryID"].Text());
    items.erase(""); // Nobody has to win these.
    return items;
}

// Use one object for all campaigns: m_zones and m_packages keep growing, and only so is an id
// found that two files share. m_place and m_isOfFeature belong to the campaign being checked.
class CampaignCheck {
public:
    explicit CampaignCheck(const World& world) : m_world(world) {}

    void Check(const std::string& name, const Json& campaign)
    {
        m_place = "campaigns/" + name + ".json";
        RequireKnownMembers(campaign, membersOfCampaigns);
        // Must be set before the zones are checked, since CheckGoods reads it to decide whether an
        // empty list is allowed.
        m_isOfFeature = bool(campaign["feature"]);
        for (const char* member : {"feature", "announces"})
            Require(!campaign[member] || Service::Features().contains(campaign[member].Text()),
                    "there is no feature", campaign[member]);
        // Each event has a list of decisions, and each decision names in "iZs" zones that must
        // stand in this same file.
        for (const char* member : {"events", "pulledEvents"})
            for (const auto& [event, decisions] : campaign[member].Members())
                for (const Json& decision : decisions)
                    RequireZones(campaign, decision["iZs"]);
        for (const auto& [id, zone] : campaign["zones"].Members()) {
            // From here on, errors name the zone too, and so do the places that RequireNew stores.
            m_place = "campaigns/" + name + ".json, zone \"" + id + '"';
            RequireZones(campaign, zone["chn"]);
            CheckZone({name, id, zone});
        }
    }

private:
    void CheckZone(const Zone& zone)
    {
        RequireNew(zone.id, m_zones);
        // Comes before the check of members, which does not know "like" and would complain of the
        // member instead of the zone it names.
        Require(!zone.data["like"], "there is no zone", zone.data["like"]);
        RequireKnownMembers(zone.data, membersOfZones);
        for (const char* limit : {"lasts", "uses", "shows", "renews"})
            RequireAmount(zone.data[limit]);
        Require(std::filesystem::exists(ContentFolder() + '/' + zone.data["src"].Text()),
                "server/content/ has no file", zone.data["src"]);
        const bool pays = zone.Sells() || zone.IsGift();
        // Values and entries are paired by their index, and CheckSale is given the value at the
        // entry's position. With three entries and two values, the last entry would have none.
        Require(!pays || zone.Values().Count() == zone.Content().Count(),
                "each entry of \"cot\" needs one of \"vas\"");
        for (size_t i = 0; i < zone.Content().Count(); ++i) {
            const Json& entry = zone.Content()[i];
            // An entry is either an object, which passes here as it is, or the number of a table
            // that must exist.
            if (zone.OpensTables())
                Require(entry.IsObject() || m_world.rooms.Find(entry.Int()), "there is no table", entry);
            else
                CheckEntry(entry);
            Require(!pays || entry["gLt"] || entry["gSLt"] || entry["gds"], "there are no goods in", entry);
            Require(!zone.IsExchange() || entry["cGLt"], "there is no price in", entry);
            if (zone.IsForSale())
                CheckSale(zone.Values()[i], entry);
        }
    }

    void CheckSale(const Json& value, const Json& entry)
    {
        // Package names must differ across all campaigns, not just within one zone.
        RequireNew(value["vae"].Text(), m_packages);
        const double price = PriceOf(value["ePId"].Text());
        // The prices are compared exactly: 2.99 against 3 fails, and so does 0 against 0.
        Require(price > 0 && price == entry["cot"].Double(),
                "\"ePId\" and \"cot\" need the same price, as com.vantrellgames.marrowfell.2.99_NAME and "
                "2.99 have",
                Json::Object({{"ePId", value["ePId"]}, {"cot", entry["cot"]}}));
    }

    void CheckEntry(const Json& entry) const
    {
        RequireAmount(entry["gds"]);
        // A list that is absent must be skipped, as CheckGoods would take it for an empty one and
        // refuse it.
        for (const char* list : {"gLt", "cGLt"})
            if (entry.Has(list))
                CheckGoods(entry[list]);
        Require(!entry.Has("gSLt") || !entry["gSLt"].IsEmpty(), "there is nothing to draw in", entry);
        // "gSLt" is a list of lists: each prize to draw is itself a list of goods.
        for (const Json& prize : entry["gSLt"])
            CheckGoods(prize);
    }

    void CheckGoods(const Json& goods) const
    {
        Require(!goods.IsEmpty() || m_isOfFeature, "there are no goods in a list");
        for (const Json& good : goods) {
            Require(IsKnown(good), "there are no such goods:", good);
            RequireKnownMembers(good, membersOfGoods);
            RequireAmount(good["quy"]);
            Require(good["gTe"].Text() != "V" || good["vae"].Long() > 0, "a voucher needs \"vae\":", good);
            Require(good["gTe"].Text() != "K" || good["cMRy"].Int() > 0, "a pack needs \"cMRy\":", good);
        }
    }

    // Items and decks are looked up one by one; for other goods the type alone decides. "K", for
    // example, passes only if some feature lists it among its goods.
    bool IsKnown(const Json& good) const
    {
        const std::string type = good["gTe"].Text();
        if (type == "I")
            return m_items.contains(good["id"].Text());
        if (type == "CD")
            return m_world.wallet.Describe(good).Has("cDASs");
        const auto knowsIt = [&](const auto& feature) {
            return std::ranges::count(feature.second.goods, type) > 0;
        };
        return std::ranges::any_of(Service::Features(), knowsIt) ||
               std::ranges::count(goodsWithoutFeature, type) > 0;
    }

    void RequireKnownMembers(const Json& data, const auto& known) const
    {
        for (const auto& [key, value] : data.Members())
            Require(std::ranges::count(known, key) > 0, "there is no member", key);
    }

    // A text such as "250.000" would be read as 250.
    void RequireAmount(const Json& value) const
    {
        // A missing value passes, so limits and quantities stay optional. Comparing the whole
        // number with the double refuses fractions: no whole number equals 2.5.
        Require(!value || (!value.IsText() && value.Long() > 0 && double(value.Long()) == value.Double()),
                "a whole number above 0, without quotes, is needed in place of", value);
    }

    void RequireNew(const std::string& id, std::map<std::string, std::string>& places) const
    {
        // If the id is taken, try_emplace keeps the old entry, so the message can tell where the
        // id was used first.
        const auto [known, isNew] = places.try_emplace(id, m_place);
        Require(isNew, "the id is that of " + known->second + ':', id);
    }

    void RequireZones(const Json& campaign, const Json& ids) const
    {
        for (const Json& id : ids)
            Require(campaign["zones"].Has(id.Text()), "the file has no zone", id);
    }

    void Require(bool holds, const std::string& fault, const Json& what = {}) const
    {
        if (!holds)
            throw engine::Error(m_place + ": " + fault + (what ? ' ' + what.Write() : ""));
    }

    const World& m_world;
    // Read once, when the object is created, and then used for every campaign.
    const std::set<std::string> m_items = AvatarItems();
    std::map<std::string, std::string> m_zones; // the place of each id
    std::map<std::string, std::string> m_packages;
    std::string m_place;
    bool m_isOfFeature = false; // which may deliver what its campaign sells
};

}

void CheckCampaigns(const World& world)
{
    CampaignCheck check(world);
    for (const auto& [name, campaign] : world.campaigns.All())
        check.Check(name, campaign);

    // What the calendar misspells would never run.
    const Json calendar = ReadData("campaignCalendar.json");
    // The list "always" is appended to a copy of the days, so that one loop covers both.
    Json lists = calendar["days"];
    lists.Add(calendar["always"]);
    for (const Json& list : lists)
        for (const Json& name : list)
            world.campaigns.Need(name.Text());
}

}
