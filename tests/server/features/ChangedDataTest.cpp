// What an operator changes in server/data/ must not contradict the rest of it.
#include "server/Files.h"
#include "server/World.h"
#include "server/accounts/Wallet.h"
#include "server/bots/Personality.h"
#include "server/services/Service.h"

#include "support/AllFeatures.h"
#include "support/ChangedData.h"
#include "support/ErrorText.h"
#include "support/WireClient.h"

#include <set>

namespace server {

namespace {

// The fixed seed and a clock that moves only when a test advances it keep two such servers
// comparable, so a difference between their replies comes from the data.
LocalServer::Options QuietServer(const std::string& feature)
{
    return {.features = {feature}, .clock = Clock::Manual(), .seed = 7, .ownThread = false};
}

// Each call starts a fresh server, so the level is that of the data as they stand now. It can lie
// above the feature's own when something that it needs opens later.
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
    // The level is counted from where the feature opens at the moment: with a feature moved to 14,
    // -1 gives a player of level 13 and 0 one of level 14.
    server.Prepare({.level = LevelOf(feature) + levelsAbove, .ginGames = 100});
    WireClient client(server);
    const Json device = Json::Object({{"dId", "phone"}});
    client.SignIn(device);
    int64_t wait = 0;
    // A start that has passed gives a negative wait, which counts as 0 below, so the clock then
    // moves by 60 seconds; a start 500 seconds ahead moves it by 560.
    server.Access([&](World& world) {
        wait = world.Feature(feature)->NextSeason(*world.players.Find(client.player)) -
               world.scheduler.Seconds();
    });
    server.Advance(std::chrono::seconds(std::max<int64_t>(wait, 0) + 60));

    // The first reply dates from before the clock moved, so it takes a second sign-in to see the
    // offers and missions of the season.
    const Json reply = client.SignIn(device);
    std::set<std::string> brought;
    server.Access([&](World& world) {
        for (const auto& [name, campaign] : world.campaigns.All())
            for (const auto& [id, zone] : campaign["zones"].Members())
                if (campaign["feature"].Text() == feature && reply["ims"]["iZMp"].Has(id))
                    brought.insert(id);
    });
    // Only the kinds of goods are kept, not their amounts, so prizes may grow with the level and
    // the sets still compare equal.
    for (const Json& mission : reply["msns"])
        for (const Json& task : mission["chs"])
            for (const Json& good : task["gLt"])
                brought.insert(good["gTe"].Text());
    return brought;
}

// The player signs in, and opens a pack and a gift of the album.
void PlayAnEvening(LocalServer& server, const std::string& device, int giftLevel)
{
    WireClient client(server);
    const auto ask = [&](const std::string& command, const Json& body = Json::Object()) {
        const Json reply = client.Ask("/services/" + command, body);
        EXPECT_EQ(reply["sts"].Text(), "S") << command;
        return reply;
    };
    EXPECT_EQ(client.SignIn(Json::Object({{"dId", device}}))["sts"].Text(), "S");
    server.Change(client.player, [=](Player& account) {
        Json& album = account.records["albums"];
        album.Set("stars", 1000).Set("gift", Json::Object({{"level", giftLevel}}));
    });
    server.Grant(client.player, Json::Parse(R"([{"gTe": "K", "cMRy": 5}])"));
    const Json albums = ask("collectibles/getAlbumsList");
    EXPECT_NE(albums["rALt"][0]["nAe"].Text(), "") << "the name of an album that can be opened again";
    const Json album = Json::Object({{"aId", albums["aALt"][0]["aId"]}});
    const Json packs = ask("collectibles/getAlbumData", album)["cPDa"];
    // The last pack listed is opened. Set works on a copy, because the album's plain id is sent
    // again for the gift.
    const Json pack = ask("collectibles/openPack", Json(album).Set("pId", packs[packs.Count() - 1]["pId"]));
    EXPECT_EQ(pack["ddLt"].Count(), 6u);
    ask("collectibles/openGift", album);
}

}

// What a player gets one level below the feature and at its level is noted first, and has to stay
// the same when the level moves. A feature that opens at 10 is tried at 7 and 14, with players of
// levels 6 and 7, then 13 and 14.
TEST_F(ChangedData, AFeatureIsCompleteAtWhateverLevelItOpens)
{
    size_t featuresWithOffers = 0;
    for (const std::string& feature : AllFeatures()) {
        const int level = LevelOf(feature);
        const std::set<std::string> below = BroughtBy(feature, -1);
        const std::set<std::string> from = BroughtBy(feature, 0);
        // Adds 1 when opening the feature makes a difference. Without this count the test would
        // also pass if the sets were empty throughout.
        featuresWithOffers += from != below;
        for (const int moved : {level - 3, level + 4}) {
            SCOPED_TRACE(feature + " from level " + std::to_string(moved));
            Change(feature, "level", moved);
            EXPECT_EQ(BroughtBy(feature, -1), below);
            EXPECT_EQ(BroughtBy(feature, 0), from);
        }
        // The level goes back before the next feature is tried, because that one may need this one
        // and open with it.
        Change(feature, "level", level);
    }
    EXPECT_GE(featuresWithOffers, 8u);
}

TEST_F(ChangedData, AFeatureOpensNoEarlierThanThoseThatItNeeds)
{
    Change("missions", "level", 25); // They bring the crowns for the season's road.
    EXPECT_EQ(LevelOf("battlePass"), 25);
}

TEST_F(ChangedData, PlayersGoOnWithLessThanBefore)
{
    const std::tuple<const char*, const char*, const char*> changes[] = {
        {"picker", "tiers", R"([{"boxes": 6, "finds": [{"gTe": "C", "quy": 1}], "goods": []}])"}, // no gems
        {"contests", "plans", R"([{"contests": []}])"},
        {"store", "bPe", R"({"pks": [{"pId": "a", "cot": "0.99", "gLt": [{"gTe": "G", "quy": 9}]},
                                     {"pId": "b", "cot": "1.99", "gLt": [{"gTe": "C", "quy": 9}]}]})"},
        {"albums", "gift", R"({"levels": [{"stars": 1, "points": 1, "prizes": [[], [], [], []]}]})"},
        {"albums", "looks", R"([{"asset": 3, "name": "The Winter Book"}])"},
        {"albums", "rarities", "[[1, 1, 1, 1, 1, 1, 1, 1, 1, 1]]"},
    };
    // Read before the changes, so the gift in the account keeps this level even when the data have
    // a single one left.
    const auto giftLevel = int(ReadData("albums.json")["gift"]["levels"].Count());
    for (const auto& [file, member, value] : changes) {
        SCOPED_TRACE(std::string(file) + ": " + member);
        // The servers of one row share their accounts, so the phone comes back with records made
        // under the earlier data. File and member in the name keep the rows apart.
        const LocalServer::Options options{.accounts = Folder() + '/' + file + member,
                                           .campaigns = {"all"},
                                           .features = AllFeatures(),
                                           .clock = Clock::Manual(),
                                           .seed = 7,
                                           .ownThread = false};
        const auto play = [&](const std::string& device) {
            LocalServer server(options);
            server.Advance(std::chrono::hours(2)); // until contests run
            server.Prepare({.level = 20, .ginGames = 100});
            PlayAnEvening(server, device, giftLevel);
        };
        play("phone");
        Change(file, member, Json::Parse(value));
        play("phone");
        play("tablet"); // of a new player
        Restore();
    }
}

// It has a process of its own, because the villagers are read only once.
TEST_F(ChangedData, AVillagerWithoutNeighboursComesAgain)
{
    // This style starts the test binary anew for the child, instead of forking a process that may
    // have read the villagers already.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto play = [this] {
        const Json women = ReadData("bots.json")["villagers"][0];
        const Json men = ReadData("bots.json")["villagers"][1];
        Change("bots", "villagers",
               Json::Array({Json(women).Set("names", Json::Array({"Ada", "Edda", "Freya", "Greta", "Hazel"})),
                            Json(men).Set("names", Json::Array({"Bram", "Finn", "Ivo", "Ned"}))}));
        engine::data::Random random(7);
        int nameless = 0;
        for (size_t room = 0; room < ReadData("bots.json")["rooms"].Count(); ++room) {
            std::string last;
            for (int match = 0; match < 20; ++match) {
                // The name found in one match is passed into the next one. Missing names are
                // counted and not reported here, because the parent checks the exit code.
                last = Villager::In(room, random, last).avatar["n"].Text();
                nameless += last.empty();
            }
        }
        std::filesystem::remove_all(Folder()); // This process has one of its own.
        // std::exit skips the teardown of the fixture, so the folder is removed first. The count
        // of nameless villagers becomes the exit code, and 0 is a pass.
        std::exit(nameless);
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");
}

TEST_F(ChangedData, NoServerStartsWithWhatItCannotKeep)
{
    // The message needn't name the file that was changed: a wrong entry in campaignCalendar is
    // blamed on the campaign that it lists, such as top-ups.json.
    struct Case {
        std::string feature;
        std::string fault; // the file that the message names
        std::function<void()> change;
    };
    // The returned function runs after this call is over, so it holds its own copy of the name.
    const auto withoutCampaign = [this](const std::string& name) {
        return [=, this] { std::filesystem::remove(Folder() + "/data/campaigns/" + name); };
    };
    const Case cases[] = {
        {"albums", "tailor.json", [] { Change("campaigns/tailor", "afterLosses", 3); }},
        {"albums", "albums.json", [] { Change("albums", "pauseHours", 24); }},
        {"albums", "albums.json", [] { Change("albums", "rarities", Json::Parse("[[2, 3], [1, 6]]")); }},
        {"giftCalendar", "calendar.json", withoutCampaign("calendar.json")},
        {"missions", "ramble.json", withoutCampaign("ramble.json")},
        {"albums", "top-ups.json", [] { Change("campaignCalendar", "always", Json::Array({"top-ups"})); }},
        {"albums", "fare.json", [] { Change("campaignCalendar", "days", Json::Parse(R"([["fare"]])")); }},
    };
    for (const Case& each : cases) {
        // The change has to come before the server, which reports the fault while it is
        // constructed. Restoring afterwards leaves one fault per case.
        each.change();
        const std::string error = ErrorText([&] { const LocalServer server(QuietServer(each.feature)); });
        EXPECT_NE(error.find(each.fault), error.npos) << each.fault << ": " << error;
        Restore();
    }
}

}
