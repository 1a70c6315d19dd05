/*
 * Points both backends of the current deployment at one loopback server and offers helpers to take
 * the received requests apart. Derived tests answer the requests themselves and use WaitUntil to
 * let the client catch up.
 */
#pragma once

#include "common/base/Deployment.h"
#include "common/services/SettingsTest.h"
#include "engine/data/Json.h"
#include "engine/net/HttpClient.h"
#include "support/LoopbackServer.h"
#include "support/RecordedNotices.h"

// A backend that answers as each test tells it to, and a record of the notices that the player gets.
class BackendTest : public SettingsTest {
protected:
    using Json = engine::data::Json;

    BackendTest()
    {
        using namespace common;
        Deployment& deployment = Deployment::Current();
        deployment.mainBackend.baseUrl = deployment.secondBackend.baseUrl = m_server.Address("/api/");
        deployment.mainBackend.prodUrlConfigKey = "BackendUrl";
        deployment.signingKey = "0123456789abcdef";
    }

    static bool Has(const std::string& request, const std::string& line)
    {
        // The line breaks on both sides make sure that a whole header line matches, not just the
        // beginning of a longer value.
        return request.find("\r\n" + line + "\r\n") != request.npos;
    }
    static std::string BodyOf(const std::string& request)
    {
        return request.substr(request.find("\r\n\r\n") + 4);
    }

    void WaitUntil(const std::function<bool()>& test) { ASSERT_TRUE(RunUntil(test)); }

    engine::net::LoopbackServer m_server;
    engine::net::HttpClient m_http;
    std::string m_told;
    // Writes into m_told, so it must be declared after it to be destroyed first.
    RecordedNotices m_notices{m_told};
    engine::Owner m_owner;
};
