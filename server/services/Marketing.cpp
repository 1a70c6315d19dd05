#include "server/services/CampaignCheck.h"
#include "server/services/Zone.h"

#include <algorithm>
#include <limits>
#include <optional>

namespace server {

namespace {

constexpr int64_t secondsOfGrace = 3600;
constexpr int64_t secondsWithoutAds = 24 * 3600;
constexpr const char* atLogin = "1";
constexpr const char* afterMatch = "11";                      // back in the lobby
constexpr std::string_view placesForSeveral[] = {"L1", "M1"}; // of banners
constexpr int storeRefreshed = 32;
constexpr const char* marksOwned = "APO"; // This template shows what the player owns already.

// A zone's limits apply to a period that begins when the player is first sent the zone.
struct Period {
    int64_t start = 0;
    int uses = 0;
    int shows = 0;
    int64_t lastShown = 0; // is kept when the next period begins
};

// What a reply answers, as far as that decides which zones and events go with it.
struct Occasion {
    std::string pulledEvent{};
    std::string boughtPackage{};
};

// Sends the running campaigns to the players, keeps their limits, and carries out claims and exchanges. The
// record holds the period of each zone, and until when the player sees no advertisements ("withoutAdsUntil").
// Videos that the player chooses to watch stay.
class Marketing : public Service {
public:
    explicit Marketing(World& world) : Service(world, "marketing")
    {
        Add("/api/ims", Needs::Token, &Marketing::Pull);
        Add("/api/imsExchange", Needs::Signature, &Marketing::Exchange);
        Add("/api/claimDynamicBonus", Needs::Signature, &Marketing::Claim);
        Add("/api/trackImsImpression", Needs::Signature, &Marketing::CountShow);
        for (const char* path : {"/tracking/impressions", "/tracking/clicks"})
            world.api.AddForEverybody(path, [](const Json&) { return Success(); });
        // Open games go on at the server that replaces a killed one, and know these tables already.
        for (const Zone& zone : AllZones())
            if (zone.OpensTables())
                OpenTables(zone);
        Add("/services/admin//resetAds", Needs::Tester, &Marketing::RemoveAds);
        Add("/services/admin//getAdsRemovalData", Needs::Tester, &Marketing::DescribeAdsRemoval);
    }

    void CheckData() const override { CheckCampaigns(m_world); }

    // The popup of a gift that was not collected would not come again soon.
    void ReadLogin(Player& player, const Json&) override
    {
        for (const Zone& each : AllZones()) {
            Json saved = Record(player)[each.id];
            // The date was ahead. Nothing would be renewed before the calendar gets there.
            for (const char* moment : {"start", "shown"})
                if (saved[moment].Long() > Now())
                    Record(player).Set(each.id, saved.Set(moment, Now()));
            if (!IsUncollectedGift(each, saved))
                continue;
            const Zone adapted = Adapted(player, each);
            const Zone& zone = adapted.data ? adapted : each; // Its feature may have a pause by now.
            Wallet::Owe(player, zone.GoodsAt(0));
            // The period in which it was shown may have ended, and the next one has a gift of its own.
            Record(player).Set(each.id, saved.Set("uses", 1));
            TellFeature(player, zone, 0);
        }
    }

    void AddToLogin(Player& player, Json& reply) override { AddOffers(player, reply); }
    void AddToMatchStart(const SeatedPlayer& who, Json& data) override { AddOffers(who.player, data); }
    // The player may have taken a gift or bought an offer since the match began.
    void RenewMatchStart(const SeatedPlayer& who, Json& data) override
    {
        data.Remove("ims");
        AddOffers(who.player, data);
    }
    void AddToMatchEnd(const SeatedPlayer& who, Json& data) override { AddOffers(who.player, data); }

    // A purchase has been paid before the server hears of it, so neither a limit nor the end of its campaign
    // may keep it from being credited. What belongs to a feature needs its service.
    void AddPackages(const Player&, std::vector<Package>& packages) const override
    {
        for (const Zone& zone : AllZones())
            for (size_t i = 0; zone.IsForSale() && i < zone.Values().Count(); ++i)
                if (FeatureOf(zone) || !m_world.campaigns.All().at(zone.campaign)["feature"])
                    packages.push_back(zone.PackageAt(i));
    }

    void OnPurchased(Player& player, const Package& package, Json& reply) override
    {
        for (const Zone& zone : AllZones()) {
            const auto index = zone.IsForSale() ? zone.IndexOf(package.id) : std::nullopt;
            if (!index)
                continue;
            CountUse(player, zone, *index);
            if (const Json& prizes = zone.Content()[*index]["gSLt"]) {
                const auto drawn = size_t(m_world.random.Next(int(prizes.Count())));
                reply.Set("rGs", m_world.wallet.Grant(player, prizes[drawn]));
            }
        }
    }

    void AddToPurchase(Player& player, const Package& package, Json& reply) override
    {
        AddOffers(player, reply, {.boughtPackage = package.id});
    }

    // The zone's new metadata sets the claim for the next video apart from a retry of this one.
    void OnBonusClaimed(Player& player, const Json& request, Json& reply) override
    {
        const auto zone = FindZone(player, request);
        if (!zone || !zone->IsVideo())
            return;
        CountUse(player, *zone, 0);
        if (IsOffered(player, *zone, Now()))
            reply.Set("ims", Json().Set("iZMp", Json().Set(zone->id, Describe(player, *zone))));
        else
            reply.Set("ims", Json().Set("rIZs", Json::Array().Add(zone->id)));
    }

private:
    // --- commands

    Json Pull(Player& player, const Json& body)
    {
        Json reply = Success();
        if (body["eId"].Int() != storeRefreshed) {
            AddOffers(player, reply, {.pulledEvent = body["eId"].Text()});
            return reply;
        }
        for (const auto& service : m_world.services)
            service->AddStorePage(player, reply);
        return reply;
    }

    Json Claim(Player& player, const Json& body)
    {
        const auto choice = FindChoice(player, body, &Zone::IsClaimable);
        if (!choice)
            return Refusal();
        Json reply = Deliver(player, *choice, choice->zone.GoodsAt(choice->index), Success());
        AddOffers(player, reply);
        return reply;
    }

    Json Exchange(Player& player, const Json& body)
    {
        const auto choice = FindChoice(player, body, &Zone::IsExchange);
        if (!choice)
            return Refusal();
        const Package package = choice->zone.PackageAt(choice->index);
        if (!m_world.wallet.Charge(player, package.price))
            return Refusal();
        // The client takes the charged gems as its new balance.
        const Json charged = Json::Array({Json::Object({{"gTe", "G"}, {"quy", player.gems}})});
        Json reply = Deliver(player, *choice, package.goods, Success({{"cGs", charged}}));
        const Package exchanged{package.id, "", reply["rGs"]};
        for (const auto& service : m_world.services)
            if (service.get() != this)
                service->OnPurchased(player, exchanged, reply);
        AddOffers(player, reply);
        return reply.Set("cBe", Wallet::BalanceInAnswer(player, reply));
    }

    Json CountShow(Player& player, const Json& body)
    {
        Json reply = Success();
        const auto zone = FindZone(player, body);
        // A gift that has been shown is paid at the next sign-in.
        if (!zone || (zone->IsGiftPopup() && !IsStillOffered(player, *zone)))
            return reply;
        Period period = PeriodOf(player, *zone);
        ++period.shows;
        period.lastShown = Now();
        Save(player, *zone, period);
        const CampaignCalendar* calendar = m_world.campaigns.Calendar();
        if (calendar && InterruptionsOf(player).contains(zone->id)) // Nothing else follows at once.
            reply.Set("ims", Json::Object({{"evs", calendar->Silence()}}));
        return reply;
    }

    Json RemoveAds(Player& player, const Json&)
    {
        Record(player).Set("withoutAdsUntil", Now() + secondsWithoutAds);
        return Success();
    }

    Json DescribeAdsRemoval(Player& player, const Json&)
    {
        return Success({{"aRl", Json::Object({{"gTe", "AR"},
                                              {"id", 1},
                                              {"quy", secondsWithoutAds},
                                              {"exn", Record(player)["withoutAdsUntil"].Long()}})}});
    }

    struct Choice {
        Zone zone;
        size_t index;
    };

    Json Deliver(Player& player, const Choice& choice, const Json& goods, Json reply)
    {
        reply.Set("rGs", m_world.wallet.Grant(player, goods));
        reply.Set("cBe", player.coins);
        CountUse(player, choice.zone, choice.index);
        return reply;
    }

    // Returns the entry that a request names, if it is on offer to the player and its zone is of that kind.
    std::optional<Choice> FindChoice(Player& player, const Json& body, bool (Zone::*isOfKind)() const)
    {
        const auto zone = FindZone(player, body);
        if (!zone || !std::invoke(isOfKind, *zone))
            return std::nullopt;
        const auto index = zone->IndexOf(body["aVe"]["vae"].Text());
        return index && IsStillOffered(player, *zone) ? std::optional(Choice{*zone, *index}) : std::nullopt;
    }

    std::optional<Zone> FindZone(Player& player, const Json& body) const
    {
        for (const Zone& zone : AllZones())
            if (body["mDa"].Text().starts_with(MetadataPrefix(zone)))
                return Adapted(player, zone);
        return std::nullopt;
    }

    // The feature that a campaign belongs to has the last word on its zones.
    Service* FeatureOf(const Zone& zone) const
    {
        return m_world.Feature(m_world.campaigns.All().at(zone.campaign)["feature"].Text());
    }

    // A campaign of the calendar can announce something of a feature, too.
    Zone Adapted(Player& player, Zone zone) const
    {
        const std::string announced = m_world.campaigns.All().at(zone.campaign)["announces"].Text();
        Service* feature = announced.empty() ? FeatureOf(zone) : m_world.Feature(announced);
        if (feature)
            zone.data = feature->AdaptZone(player, zone.id, zone.data);
        else if (!announced.empty())
            zone.data = Json();
        return zone;
    }

    // --- limits

    // The player has seen it.
    static bool IsUncollectedGift(const Zone& zone, const Json& saved)
    {
        return zone.IsGiftPopup() && saved["shows"].Int() > 0 && saved["uses"].Int() == 0;
    }

    // The next gift doesn't replace one that waits for the login.
    Period PeriodOf(Player& player, const Zone& zone) const
    {
        const Json saved = Record(player)[zone.id];
        Period period{.start = Now(), .lastShown = saved["shown"].Long()};
        if (IsUncollectedGift(zone, saved) ||
            (saved && Now() < EndOfPeriod(player, saved["start"].Long(), zone.data["renews"].Long()))) {
            period.start = std::min(saved["start"].Long(), Now()); // The date may have been ahead.
            period.uses = saved["uses"].Int();
            period.shows = saved["shows"].Int();
        }
        return period;
    }

    // What is renewed after whole days is renewed at midnight, however late the player came the last time.
    static int64_t EndOfPeriod(const Player& player, int64_t start, int64_t renewal)
    {
        if (renewal == 0)
            return std::numeric_limits<int64_t>::max();
        return renewal % day == 0 ? player.StartOfDay(player.DayAt(start) + renewal / day) : start + renewal;
    }

    void Save(Player& player, const Zone& zone, Period period)
    {
        Record(player).Set(zone.id, Json::Object({{"start", period.start},
                                                  {"uses", period.uses},
                                                  {"shows", period.shows},
                                                  {"shown", period.lastShown}}));
    }

    // Returns all zones that open by themselves, of whatever day.
    CampaignCalendar::Interruptions InterruptionsOf(Player& player) const
    {
        CampaignCalendar::Interruptions interruptions;
        for (const auto& [name, campaign] : m_world.campaigns.All())
            for (const auto& [event, decisions] : campaign["events"].Members())
                for (const Json& decision : decisions)
                    for (const Json& zone : decision["iZs"])
                        if (const std::string id = zone.Text();
                            m_world.campaigns.Calendar()->Interrupts(event))
                            interruptions[id] = {.lastShown = Record(player)[id]["shown"].Long(),
                                                 .isGift = Zone{name, id, campaign["zones"][id]}.IsGift(),
                                                 .isOfFeature = bool(campaign["feature"])};
        return interruptions;
    }

    void CountUse(Player& player, const Zone& zone, size_t index)
    {
        Period period = PeriodOf(player, zone);
        ++period.uses;
        Save(player, zone, period);
        TellFeature(player, zone, index);
    }

    void TellFeature(Player& player, const Zone& zone, size_t index) const
    {
        if (Service* feature = FeatureOf(zone))
            feature->OnZoneUsed(player, zone.id, index);
    }

    // A feature's campaign opens with it. It may need a higher level, or show the locked feature before.
    int LevelOf(const Json& campaign) const
    {
        const Service* feature = m_world.Feature(campaign["feature"].Text(campaign["announces"].Text()));
        const int opening = feature ? feature->Level() - campaign["levelsAhead"].Int() : 0;
        return std::max(opening, campaign["fromLevel"].Int());
    }

    bool Reaches(const Player& player, const std::string& name, int64_t now) const
    {
        const Json& campaign = m_world.campaigns.All().at(name);
        return m_world.campaigns.IsRunning(name, now) && player.level >= LevelOf(campaign) &&
               (!campaign["afterWin"] || player.statistics.winStreak > 0) &&
               player.ginGames + player.contractGames >= campaign["afterGames"].Int() &&
               HasSeen(player, campaign["afterIntroduction"].Text());
    }

    // The client keeps a flag for each introduction that it has shown.
    static bool HasSeen(const Player& player, const std::string& introduction)
    {
        const auto flags = player.records.find("clientCache");
        return introduction.empty() ||
               (flags != player.records.end() && flags->second[introduction].Int() != 0);
    }

    bool IsOwned(const Player& player, const Json& goods) const
    {
        return goods.Count() == 1 &&
               m_world.wallet.WithoutDoubles(player, goods)[0]["gTe"].Text() != goods[0]["gTe"].Text();
    }

    // The tailor has nothing to sell to a player who owns all of it.
    bool IsAllOwned(const Player& player, const Zone& zone) const
    {
        const auto isOwned = [&](const Json& entry) { return IsOwned(player, entry["gLt"]); };
        return !zone.Content().IsEmpty() && std::ranges::all_of(zone.Content(), isOwned);
    }

    bool IsOffered(Player& player, const Zone& zone, int64_t now) const
    {
        const Json& campaign = m_world.campaigns.All().at(zone.campaign);
        if (!zone.data || IsAllOwned(player, zone) || !Reaches(player, zone.campaign, now))
            return false;
        if (zone.IsAdBreak() && SecondsUntil(Record(player)["withoutAdsUntil"], secondsWithoutAds) > 0)
            return false;
        const auto isWithinLimits = [&](const Zone& limited) {
            const Period period = PeriodOf(player, limited);
            return (!limited.data["lasts"] || Now() < period.start + limited.data["lasts"].Long()) &&
                   (!limited.data["uses"] || period.uses < limited.data["uses"].Int()) &&
                   (!limited.data["shows"] || period.shows < limited.data["shows"].Int());
        };
        // A banner goes with the popup that it opens.
        const std::string childId = zone.data["chn"][0].Text();
        const Json& child = campaign["zones"][childId];
        return isWithinLimits(zone) && (!child || isWithinLimits({zone.campaign, childId, child}));
    }

    // The player may still look at an offer of the day that has just ended.
    bool IsStillOffered(Player& player, const Zone& zone) const
    {
        return IsOffered(player, zone, Now()) || IsOffered(player, zone, Now() - secondsOfGrace);
    }

    // --- writing the client's format

    std::vector<Zone> AllZones() const
    {
        std::vector<Zone> zones;
        for (const auto& [name, campaign] : m_world.campaigns.All())
            for (const auto& [id, data] : campaign["zones"].Members())
                zones.push_back({name, id, data});
        return zones;
    }

    static std::string MetadataPrefix(const Zone& zone) { return zone.campaign + '+' + zone.id + '+'; }

    // The third part of the metadata is a version. A banner reloads only when it changes, and Repetitions
    // relies on its changing with each use.
    Json Describe(Player& player, const Zone& zone)
    {
        const Period period = PeriodOf(player, zone);
        Save(player, zone, period);
        Json json = zone.data;
        json.Remove("lasts").Remove("uses").Remove("shows").Remove("renews").Remove("follows");
        json.Set("mDa",
                 MetadataPrefix(zone) + std::to_string(period.start) + '.' + std::to_string(period.uses))
            .Set("iBe", int(json["src"].Text().ends_with(".bundle")))
            .Set("mTe", json["lon"] ? "B" : "P")
            .Set("trg", Json::Object({{"iEe", 1}, {"cEe", 1}}))
            .Set("tDa", Json::Object({{"uId", player.id}, {"zone", zone.id}}));
        if (const Json& lasts = zone.data["lasts"])
            json.Set("vLt", Json::Object({{"exs", period.start + lasts.Long()}, {"iVe", 1}}));
        if (const Json& uses = zone.data["uses"])
            json.Set("uLt", Json::Object({{"cot", period.uses}, {"max", uses}}));
        if (!zone.Content().IsEmpty())
            json.Set(
                "dCt",
                Json(json["dCt"]).Set("cot", zone.OpensTables() ? OpenTables(zone) : GoodsFor(player, zone)));
        return json;
    }

    // Returns the content with what the player will get: decks come with their art, and what the player owns
    // already is replaced by coins.
    Json GoodsFor(const Player& player, const Zone& zone) const
    {
        Json content = Json::Array();
        for (Json entry : zone.Content()) {
            if (Json goods = entry["gLt"]) {
                if (zone.data["tId"].Text() != marksOwned || !IsOwned(player, goods))
                    goods = m_world.wallet.WithoutDoubles(player, goods);
                // Every purchase advances the missions that ask for some. The client marks the packages with
                // this good.
                if (zone.IsForSale())
                    goods.Add(Json::Object({{"gTe", "BC"}}));
                entry.Set("gLt", goods);
            }
            content.Add(entry);
        }
        return m_world.wallet.DescribeAll(content);
    }

    // An entry is the id of one of the lobby's tables, or a table that only the campaign offers.
    Json OpenTables(const Zone& zone)
    {
        Json tables = Json::Array();
        for (const Json& entry : zone.Content()) {
            if (entry.IsObject() && !m_world.rooms.Find(TableOffer::FromJson(entry).id))
                m_world.rooms.Add(entry);
            const TableOffer* listed = entry.IsObject() ? nullptr : m_world.rooms.Find(entry.Int());
            tables.Add(listed ? listed->json : entry);
        }
        return tables;
    }

    // Appends the decisions without the zones that are not on offer. An event that is left with no decision
    // is still sent, so that it replaces the one that the client has.
    static void AddEvent(Json& events, const std::string& id, const Json& decisions, const Json& zones)
    {
        Json kept = events[id]["des"] ? events[id]["des"] : Json::Array();
        for (Json decision : decisions) {
            Json offered = Json::Array();
            for (const Json& zone : decision["iZs"])
                if (zones.Has(zone.Text()))
                    offered.Add(zone);
            if (decision["iZs"].IsEmpty() || !offered.IsEmpty())
                kept.Add(decision.Set("iZs", offered));
        }
        events.Set(id, Json::Object({{"des", kept}}));
    }

    // At most places the client keeps one banner, the last one that it reads. Of several that are on offer,
    // the one with the highest order stays ("orr").
    static void LeaveOneBannerAtEachPlace(Json& zones)
    {
        std::map<std::string, std::string> chosen; // the zone at each place
        for (const auto& [id, zone] : zones.Members()) {
            const std::string place = zone["lon"].Text();
            if (place.empty() || std::ranges::count(placesForSeveral, place) > 0)
                continue;
            const auto [previous, isFirst] = chosen.try_emplace(place, id);
            if (!isFirst && zone["orr"].Int() >= zones[previous->second]["orr"].Int())
                previous->second = id;
        }
        Json kept = Json::Object();
        for (const auto& [id, zone] : zones.Members()) {
            const auto place = chosen.find(zone["lon"].Text());
            if (place == chosen.end() || place->second == id)
                kept.Set(id, zone);
        }
        zones = kept;
    }

    // An offer that promised it may have been open when its campaign ended, so it comes even then.
    static bool Follows(const Json& zone, const Occasion& purchase)
    {
        return zone["follows"] && zone["follows"].Text() == purchase.boughtPackage;
    }

    // Adds the whole present state of the running campaigns to the reply's "ims".
    void AddOffers(Player& player, Json& reply, const Occasion& occasion = {})
    {
        Json offered, events;
        std::vector<Zone> all;
        for (const Zone& each : AllZones()) {
            const Zone& zone = all.emplace_back(Adapted(player, each));
            if (zone.data["follows"] ? Follows(zone.data, occasion) : IsOffered(player, zone, Now()))
                offered.Set(zone.id, Json::Object({{"lon", zone.data["lon"]}, {"orr", zone.data["orr"]}}));
        }
        if (offered)
            LeaveOneBannerAtEachPlace(offered);
        for (const auto& [name, campaign] : m_world.campaigns.All()) {
            const bool isBought = std::ranges::any_of(
                campaign["zones"].Members(), [&](const auto& zone) { return Follows(zone.value, occasion); });
            if (!isBought && !m_world.campaigns.IsRunning(name, Now()))
                continue;
            for (const auto& [id, decisions] : campaign["events"].Members())
                AddEvent(events, id, isBought || Reaches(player, name, Now()) ? decisions : Json(), offered);
            if (const Json& decisions = campaign["pulledEvents"][occasion.pulledEvent])
                AddEvent(events, occasion.pulledEvent, decisions, offered);
        }
        // Few players sign in several times a day, so what waits for that may also come after a match.
        if (m_world.campaigns.Calendar())
            AddEvent(events, afterMatch, events[atLogin]["des"], offered);
        if (const CampaignCalendar* calendar = m_world.campaigns.Calendar()) {
            calendar->Limit(events, offered, InterruptionsOf(player), Now(),
                            player.ginGames + player.contractGames);
            const bool hasJustPaid = !occasion.boughtPackage.empty();
            const Json silence = hasJustPaid ? calendar->Silence() : Json();
            for (const auto& [id, event] : silence.Members())
                events.Set(id, event);
        }

        Json zones = reply["ims"]["iZMp"];
        Json withdrawn;
        for (const Zone& zone : all) {
            if (offered.Has(zone.id))
                zones.Set(zone.id, Describe(player, zone)); // Its period begins now.
            else if (Record(player).Has(zone.id))
                withdrawn.Add(zone.id);
        }
        Json offers = reply["ims"];
        if (zones || events || withdrawn)
            offers.Set("evs", events).Set("iZMp", zones).Set("rIZs", withdrawn);
        for (const auto& service : m_world.services)
            service->AddToOffers(player, offers);
        reply.Set("ims", offers);
    }
};

const Registered<Marketing> registeredMarketing;

}

}
