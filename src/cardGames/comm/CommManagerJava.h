#pragma once

#include "cardGames/services/ClientCache.h"
#include "common/comm/RestClient.h"
#include "engine/scene/Instance.h"
#include "foundation/Callback.h"
#include "foundation/SignIn.h"

namespace cardGames {

// The second backend, whose services several games share. Its commands are in JavaCommands.h and in the
// features' folders.
//
//     java->SendRequest(AlbumCommands::OpenPack(pack, album).Then(this, &Album::OnPackOpened));
class CommManagerJava : public Component,
                        public engine::SingleInstance<CommManagerJava, engine::InstancePolicy::FirstStays>,
                        public ClientCache {
    COMPONENT(CommManagerJava)

public:
    CommManagerJava();

    RestClient& GetRestClient() { return m_client; }

    void SendRequest(RequestSignature request) { m_client.SendRequest(std::move(request)); }
    // Sends the requests as one. Each request's callback receives its own part of the reply, and `answered`
    // runs after them.
    void MultiRequest(std::vector<RequestSignature> requests, Callback<> answered = {});
    // Requests that change the session or an account run one at a time. While one of the present sign-in is
    // in flight, another is not sent: the call returns false, and the request fails in the next frame.
    bool SendAdminRequest(RequestSignature request);

    void SendCacheRequest(const std::string& command, const Json& parameters, const Owner* owner,
                          Answer answer) override;

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    RestClient m_client;
    std::optional<foundation::SignIn> m_adminRequest; // the one in flight
};

}
