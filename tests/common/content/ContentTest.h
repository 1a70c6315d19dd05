#pragma once

#include "common/content/RemoteAssetManager.h"
#include "common/services/SettingsTest.h"
#include "support/LoopbackServer.h"
#include "support/MakePng.h"

// A world with a content server, which answers as the test tells it to.
class ContentTest : public SettingsTest {
protected:
    using Assets = common::RemoteAssetManager;

    ContentTest() { m_assets->SetCdnBase(m_server.Address("/")); }

    // Answers the next request, and returns the first line of it.
    std::string Serve(const std::string& body, const std::string& status = "200 OK")
    {
        if (!RunUntil([this] { return m_server.HasCaller(0); }))
            throw std::runtime_error("nobody asks the server");
        const std::string request = m_server.AnswerHttp(Http(body, status));
        return request.substr(0, request.find('\r'));
    }

    engine::net::LoopbackServer m_server;
    engine::net::HttpClient m_client;
    engine::content::BundleLoader m_loader;
    engine::Ref<Assets> m_assets = Assets::Instance();
};
