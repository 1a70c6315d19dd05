/*
 * Base for tests of remote assets: it points the asset manager at a loopback server, steps the
 * world until a request arrives, and answers it with the text the test gives.
 */
#pragma once

#include "LoopbackServer.h"
#include "SettingsTest.h"
#include "common/controllers/RemoteAssetManager.h"
#include "engine/data/Files.h"

#include <thread>

// A world with a content server, which answers as the test tells it to.
class ContentTest : public SettingsTest {
protected:
    using Assets = common::controllers::RemoteAssetManager;

    ContentTest()
    {
        // A picture left by an earlier test would be found here and never requested.
        engine::data::DeleteFile("v2");
        assets->SetCdnBase(server.Address("/"));
    }

    bool RunUntil(const std::function<bool()>& test)
    {
        // Gives up after 5000 frames, at least five seconds. The test runs before each frame and
        // once more at the end, so it must bear repeating.
        for (int i = 0; i < 5000 && !test(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            world.Step();
        }
        return test();
    }
    // Answers the next request, and returns the first line of it.
    std::string Serve(const std::string& body, const std::string& status = "200 OK")
    {
        if (!RunUntil([this] { return server.HasCaller(0); }))
            throw std::runtime_error("nobody asks the server");
        const std::string request = server.AnswerHttp(
            "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
            "\r\n\r\n" + body);
        return request.substr(0, request.find('\r'));
    }
    static std::string Art(int width)
    {
        return "<svg width=\"" + std::to_string(width) + "\" height=\"9\"/>";
    }

    engine::net::LoopbackServer server;
    engine::net::HttpClient client;
    engine::content::BundleLoader loader;
    // Declared last, so the client and the loader exist before the manager is fetched.
    engine::Ref<Assets> assets = Assets::Instance();
};
