// What an operator changes in server/data/ must not contradict the rest of it.
#include "server/Files.h"
#include "server/World.h"
#include "server/services/Service.h"

#include "support/AllFeatures.h"
#include "support/ChangedData.h"
#include "support/ErrorText.h"
#include "support/WireClient.h"

#include <set>

namespace server {

namespace {

LocalServer::Options QuietServer(const std::string& feature)
{
    return {.features = {feature}, .clock = Clock::Manual(), .seed = 7, .ownThread = false};
}

int LevelOf(const std::string& feature)
{
    LocalServer server(QuietServer(feature));
    int level = 0;
    server.Access([&](World& world) { level = world.Feature(feature)->Level(); });
    return level;
}

// Returns what the feature brings to a player that many levels above its own, while its season runs: the
// zones of its campaigns, and the kinds of goods that tasks pay.
std::set<std::string> BroughtBy(const std::string& feature, int levelsAbove)
{
    LocalServer server(QuietServer(feature));
    server.Prepare({.level = LevelOf(feature) + levelsAbove, .ginGames = 100});
    WireClient client(server);
    const Json device = Json::Object({{"dId", "phone"}});
    client.SignIn(device);
    int64_t wait = 0;
    server.Access([&](World& world) {
        wait = world.Feature(feature)->NextSeason(*world.players.Find(client.player)) -
               world.scheduler.Seconds();
    });
    server.Advance(std::chrono::seconds(std::max<int64_t>(wait, 0) + 60));

    const Json reply = client.SignIn(device);
    std::set<std::string> brought;
    server.Access([&](World& world) {
        for (const auto& [name, campaign] : world.campaigns.All())
            for (const auto& [id, zone] : campaign["zones"].Members())
                if (campaign["feature"].Text() == feature && reply["ims"]["iZMp"].Has(id))
                    brought.insert(id);
    });
    for (const Json& mission : reply["msns"])
        for (const Json& task : mission["chs"])
            for (const Json& good : task["gLt"])
                brought.insert(good["gTe"].Text());
    return brought;
}

}

TEST_F(ChangedData, AFeatureIsCompleteAtWhateverLevelItOpens)
{
    size_t featuresWithOffers = 0;
    for (const std::string& feature : AllFeatures()) {
        const int level = LevelOf(feature);
        const std::set<std::string> below = BroughtBy(feature, -1);
        const std::set<std::string> from = BroughtBy(feature, 0);
        featuresWithOffers += from != below;
        for (const int moved : {level - 3, level + 4}) {
            SCOPED_TRACE(feature + " from level " + std::to_string(moved));
            Change(feature, "level", moved);
            EXPECT_EQ(BroughtBy(feature, -1), below);
            EXPECT_EQ(BroughtBy(feature, 0), from);
        }
        Change(feature, "level", level);
    }
    EXPECT_GE(featuresWithOffers, 8u);
}

TEST_F(ChangedData, AFeatureOpensNoEarlierThanThoseThatItNeeds)
{
    Change("missions", "level", 25); // They bring the crowns for the season's road.
    EXPECT_EQ(LevelOf("battlePass"), 25);
}

TEST_F(ChangedData, NoServerStartsWithWhatItCannotKeep)
{
    struct Case {
        std::string feature;
        std::string fault; // the file that the message names
        std::function<void()> change;
    };
    const auto withoutCampaign = [this](const std::string& name) {
        return [=, this] { std::filesystem::remove(Folder() + "/data/campaigns/" + name); };
    };
    const Case cases[] = {
        {"albums", "tailor.json", [] { Change("campaigns/tailor", "afterLosses", 3); }},
        {"albums", "albums.json", [] { Change("albums", "pauseHours", 24); }},
        {"giftCalendar", "calendar.json", withoutCampaign("calendar.json")},
        {"missions", "ramble.json", withoutCampaign("ramble.json")},
    };
    for (const Case& each : cases) {
        each.change();
        const std::string error = ErrorText([&] { const LocalServer server(QuietServer(each.feature)); });
        EXPECT_NE(error.find(each.fault), error.npos) << each.fault << ": " << error;
        Restore();
    }
}

}
