/*
 * Runs a real LocalServer inside the test process and sends it requests through a WireClient, so
 * that routing, content, injected faults and shutdown are tested as a client meets them. Where the
 * date matters, a manual clock stands in for the real one and moves only through Advance. Faults
 * are queued with Inject before the requests that shall meet them, and TakeReceived tells
 * afterwards what arrived. The remaining tests deal with the server's lifetime: ending it during a
 * delayed answer, starting a successor on the same ports, and serving many threads.
 */
#include "server/LocalServer.h"

#include "engine/data/Crypto.h"
#include "engine/data/Zip.h"
#include "server/Files.h"
#include "support/WireClient.h"

#include <chrono>
#include <thread>

namespace server {

using namespace std::chrono_literals;

TEST(LocalServerTest, HandsOutContentFiles)
{
    // The splash picture depends on the date, so the clock has to be manual: with the real one the
    // two splash checks below would pass or fail by the season.
    LocalServer server({.clock = Clock::Manual()}); // in January
    const WireClient client(server);
    // A wrong status is only noted, and the body is parsed all the same. The path in the message
    // tells which file it was.
    const auto read = [&](const std::string& path) {
        const auto answer = client.Get("/content/" + path);
        EXPECT_EQ(answer.status, 200) << path;
        return Json::Parse(answer.body);
    };
    // Looks at the first bytes and not just at the status: a JPEG begins with FF D8, a PNG with 89
    // and the letters PNG. The escape \x89 ends before the P because P is no hexadecimal digit.
    const auto expectPicture = [&](const std::string& path) {
        const char* signature = path.ends_with(".jpg") ? "\xFF\xD8" : "\x89PNG";
        EXPECT_TRUE(client.Get("/content/" + path).body.starts_with(signature)) << path;
    };
    expectPicture("Splash/" + read("Splash/splash_config.json?c=17")["file"].Text());
    server.Advance(std::chrono::days(180));
    // Outside the winter the configuration is still served, but with an empty file name.
    EXPECT_EQ(read("Splash/splash_config.json?c=17")["file"].Text(), "") << "It shows snow.";
    const std::pair<std::string, const char*> lists[] = {
        {"FakeGoods", "fake_goods_files.json"},
        {"AlbumFooter", "album_footer_files.json"},
    };
    // The members' values are file names relative to the list's own folder. The count is checked
    // first, as an empty list would otherwise pass without one picture being looked at.
    for (const auto& [folder, file] : lists) {
        const Json pictures = read(folder + "/" + file);
        EXPECT_GT(pictures.Count(), 0u);
        for (const auto& [id, picture] : pictures.Members())
            expectPicture(folder + "/" + picture.Text());
    }
    for (const char* path :
         {"AvatarBundles_2/avatar_bundles_list.json", "AvatarBundles_2/avatar_items_percent.json"})
        EXPECT_TRUE(read(path).IsArray()) << path;
    EXPECT_EQ(read("Popups/V4/popups_bundles_list.json")[0]["id"].Text(), "album_2");
    const auto album =
        engine::data::Unzip(client.Get("/content/Popups/V4/2/android_album2.bundle?v=17").body);
    EXPECT_EQ(album.at(0).name, "card_10_0.jpg");
    EXPECT_GT(read("GoodsData.json")["goods"].Count(), 0u);

    const Json& deployment = server.Deployment();
    // The layers come off in order: Base64, then the encryption with the key and first block that
    // Deployment() names, then JSON. Text that is no Base64 goes on as an empty string, so the
    // failure shows in the later steps.
    const auto line = engine::data::FromBase64(read("censorship.encrypted.json")["line"].Text());
    const std::string words = engine::data::Decrypt(line.value_or(""), deployment["censorshipKey"].Text(),
                                                    deployment["censorshipFirstBlock"].Text());
    EXPECT_TRUE(Json::Parse(words)["words"][0].Has("word"));

    // A path that climbs out of the content folder is answered like a missing file. So is a name
    // of 8000 characters, far more than the 255 bytes that usual file systems take for one name.
    EXPECT_EQ(client.Get("/content/../data/login.json").status, 404);
    EXPECT_EQ(client.Get("/content/nothing.json").status, 404);
    EXPECT_EQ(client.Get("/content/" + std::string(8000, 'x')).status, 404);
}

TEST(LocalServerTest, AnswersForEveryPageThatTheGameOpens)
{
    LocalServer server;
    const Json configuration =
        server.Configure(Json::Parse(ReadFile(ServerFolder() + "/../assets/config/deployment.json")));
    const Json& invitations = configuration["services"]["invites"];
    // The store and help addresses are complete pages. The other three are only bases, so each
    // gets a path here.
    std::vector<std::string> pages{configuration["storeUrl"].Text(), configuration["helpUrl"].Text(),
                                   configuration["supportUrl"].Text() + "/support.html",
                                   invitations["tweetUrl"].Text() + "/intent/tweet",
                                   invitations["webMailUrl"].Text() + "/mail/u/0/"};
    for (const auto& [name, address] : configuration["links"].Members())
        pages.push_back(address.Text());

    const std::string api = server.Deployment()["main"]["url"].Text();
    // Cutting at the last slash drops the final segment: an address that ends in /api leaves the
    // part before it, which every page has to share.
    const std::string root = api.substr(0, api.rfind('/'));
    for (const std::string& page : pages) {
        // This must be an ASSERT, since the next line cuts root.size() characters off the page. On
        // a foreign address that would give a meaningless path or throw.
        ASSERT_TRUE(page.starts_with(root)) << page;
        EXPECT_EQ(WireClient(server).Get(page.substr(root.size())).status, 200) << page;
    }
}

TEST(LocalServerTest, ActsOnInjectedFaults)
{
    LocalServer server;
    const WireClient client(server);
    const auto login = [&] { return client.Post("/api/login", R"({"dId":"phone"})"); };
    // Faults for one path are used up in the order of injection, one for each request unless times
    // says more. These four cover five logins: 801, two cut connections, the broken reply, and the
    // late one.
    server.Inject({.where = "/api/login", .status = 801});
    server.Inject({.where = "/api/login", .times = 2, .cut = true});
    server.Inject({.where = "/api/login", .reply = "{"});
    server.Inject({.where = "/api/login", .delay = 200ms});
    EXPECT_EQ(login().status, 801);
    // Status 0 is how the client reports that no answer came.
    EXPECT_EQ(login().status, 0);
    EXPECT_EQ(login().status, 0);
    EXPECT_EQ(login().body, "{");
    const auto start = std::chrono::steady_clock::now();
    // A fault with only a delay still lets the real answer through.
    EXPECT_EQ(login().status, 200);
    EXPECT_GE(std::chrono::steady_clock::now() - start, 200ms);

    server.Inject({.where = "/content/GoodsData.json", .times = 99, .status = 500});
    EXPECT_EQ(client.Get("/content/GoodsData.json").status, 500);
    // One request has used one of the 99 faults, so 98 are dropped here. Without this the next
    // request would get a 500 too.
    server.ClearFaults();
    EXPECT_EQ(client.Get("/content/GoodsData.json").status, 200);

    // Whatever came of them, the requests are remembered.
    client.Post("/api/login?retry=1", R"({"dId":"phone"})", {"Retry: 1"});
    const auto received = server.TakeReceived();
    // Five logins, two requests for GoodsData.json and the retry make 8. The checks below index up
    // to 7, hence the ASSERT.
    ASSERT_EQ(received.size(), 8u);
    EXPECT_EQ(received[0].path, "/api/login");
    EXPECT_EQ(received[0].body["dId"].Text(), "phone");
    EXPECT_FALSE(received[0].isRetry);
    EXPECT_EQ(received[7].query, "?retry=1");
    EXPECT_TRUE(received[7].isRetry);
    // Taking the requests also empties the list.
    EXPECT_TRUE(server.TakeReceived().empty());
}

TEST(LocalServerTest, EndsWhileSomebodyWaits)
{
    auto server = std::make_unique<LocalServer>();
    const WireClient client(*server);
    server->Inject({.where = "/api/login", .delay = 1h});
    std::thread waiting([&] { client.Post("/api/login", R"({"dId":"phone"})"); });
    // Gives the request time to reach the server and start its delay. If the server ended earlier,
    // nobody would be waiting and the test would show nothing.
    std::this_thread::sleep_for(50ms);
    const auto start = std::chrono::steady_clock::now();
    server.reset();
    // The delay is an hour, so ending within 5 seconds proves that the destructor does not sit it
    // out.
    EXPECT_LT(std::chrono::steady_clock::now() - start, 5s);
    waiting.join();
}

TEST(LocalServerTest, OpenGamesFindItsReplacement)
{
    std::optional<LocalServer> server(std::in_place);
    // Kept as a copy, because it has to outlive the server that it describes.
    const Json deployment = server->Deployment();
    EXPECT_NE(LocalServer({.earlier = deployment}).Deployment()["game"].Write(), deployment["game"].Write())
        << "while the first one runs, its ports are in use";
    // The first server must be gone before the second is built, for only then are its ports free.
    // The whole deployment then comes out the same, and a game that still holds the old one can go
    // on.
    server.reset();
    server.emplace(LocalServer::Options{.earlier = deployment});
    EXPECT_EQ(server->Deployment().Write(), deployment.Write());
}

TEST(LocalServerTest, ServesManyAtOnce)
{
    LocalServer server;
    std::vector<std::thread> threads;
    std::atomic<int> answers = 0;
    // The number is captured by value, as the loop changes it while the threads run. It gives each
    // thread a device, and so an account, of its own.
    for (int i = 0; i < 16; ++i)
        threads.emplace_back([&, i] {
            WireClient client(server);
            client.SignIn(Json::Object({{"dId", "device " + std::to_string(i)}}));
            for (int round = 0; round < 10; ++round) {
                const Json claimed = client.Ask("/api/claimBonus", Json::Object({{"bTe", 1}}));
                // Only the first claim of a device succeeds; the nine after it are refused with
                // "F". Each expected answer adds 1, so 16 devices with 10 claims make 160.
                answers += claimed["sts"].Text() == (round ? "F" : "S");
            }
        });
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(answers, 160);
}

}
