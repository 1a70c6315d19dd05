#pragma once

#include "common/comm/RestClient.h"
#include "engine/core/Instance.h"
#include "engine/scene/Component.h"

namespace cardGames {

// The second backend, whose services several games share.
//
//     java->SendRequest(JavaCommands::OpenPack(pack, album).Then([this](const auto& opened) { ... }));
//     java->MultiRequest({ JavaCommands::GetPiggy(), JavaCommands::GetQuests() }, completed);
class CommManagerJava : public Component,
                        public SingleInstance<CommManagerJava, engine::InstancePolicy::FirstStays> {
    COMPONENT(CommManagerJava)

public:
    CommManagerJava();

    RestClient& Rest_Client() { return m_client; }

    void SendRequest(RequestSignature request, ResponseDelegate completed = {})
    {
        m_client.SendRequest(std::move(request), std::move(completed));
    }
    // The reply is a list, or holds one in "res", of an object for each command under its name. The queries
    // can read their parts.
    void MultiRequest(const std::vector<RequestSignature>& requests, ResponseDelegate completed);
    // What changes the session or an account goes one by one: false, with a line in the log, while another
    // one is under way.
    bool SendAdminRequest(RequestSignature request, ResponseDelegate completed = {});

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    RestClient m_client;
    bool isAdminRequestInProcess = false;
};

}
