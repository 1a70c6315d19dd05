#pragma once

#include "common/comm/RestClient.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Routine.h"

#include <functional>
#include <optional>
#include <string>

namespace common {

// The body of a login: who signs in, and on which device.
struct LoginRequest {
    // What one of the sign-in services knows of the player.
    struct Person {
        std::string id{};
        std::string firstName{};
        std::string lastName{};
        std::string middleName{};
        std::string email{};
        std::string gender{};
        std::string token{}; // the service's proof of the id
    };

    std::string deviceId{}; // a guest's only credential
    std::string forVendorId{};
    int platform = 0;
    int appVersion = 0; // as a number: 1.2.3 is 1002003
    std::string deviceModel{};
    std::optional<Person> facebook{};
    std::optional<Person> google{};
    std::string appleUserId{};
    std::string appleToken{};
    Json trackingInfo{}; // missing if there is none
    std::string bonusToken{};
    std::string fbMessengerId{};
    int attStatus = 0; // whether the player may be tracked
    // It only clears up what a lost answer or match has left in doubt, and isn't sent. See
    // LobbyLife::SignedIn.
    bool isRefresh = false;

    static LoginRequest OfThisDevice(); // as a guest
    Json Body() const;
};

// The main backend. Its commands are listed in MainCommands.h and in each layer's own commands.
//
//     main->SendRequest(RummyCommands::GetTableData(id).Then(this, [this](const auto& match) { ... }));
class CommManager : public Component, public SingleInstance<CommManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(CommManager)

public:
    CommManager();

    RestClient& GetRestClient() { return m_client; }

    const std::optional<std::string>& LoginToken() const { return m_client.LoginToken(); }
    void SetLoginToken(const std::string& token);
    Event<std::string> OnLoginTokenChanged;

    // No popup appears if the server can't be reached: the caller knows how to try again.
    void Login(const LoginRequest& login, const Owner* owner, std::function<void(const Response&)> completed);

    void SendRequest(RequestSignature request) { m_client.SendRequest(std::move(request)); }
    // Reports the outcome of a video, if a remote setting asks for it.
    void VideoImpression(int userId, int videoStart, int status,
                         const std::optional<std::string>& imsMetaData,
                         const std::optional<std::string>& errorMsg);

    // Raised once when no reply has arrived for an hour. The watch begins with the first login.
    Event<> SessionTimeOut;

private:
    Routine CheckSessionTimeout();

    RestClient m_client;
    Routine m_sessionCheck;
};

}
