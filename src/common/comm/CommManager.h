#pragma once

#include "common/comm/RestClient.h"
#include "engine/core/Event.h"
#include "engine/core/Instance.h"
#include "engine/core/Routine.h"
#include "engine/scene/Component.h"

#include <functional>
#include <optional>
#include <string>

namespace common {

// Who signs in, and from where.
struct LoginRequest {
    // What one of the sign-in services knows of the player.
    struct Person {
        std::string id{};
        std::string firstName{};
        std::string lastName{};
        std::string middleName{};
        std::string email{};
        std::string gender{};
    };

    std::string deviceId{}; // all that a guest has
    std::string forVendorId{};
    int platform = 0;
    int appVersion = 0; // as a number: 1.2.3 is 1002003
    std::string deviceModel{};
    std::optional<Person> facebook{};
    std::optional<Person> google{};
    std::string appleUserId{};
    Json trackingInfo{}; // missing if there is none
    std::string bonusToken{};
    std::string fbMessengerId{};
    int attStatus = 0; // whether the player may be tracked

    static LoginRequest OfThisDevice(); // as a guest
    Json Body() const;
};

// The main backend. What it can be asked stands in MainCommands.h, and in each layer's own commands:
//
//     main->SendRequest(RummyCommands::GetTableData(id).Then([this](const auto& match) { ... }));
class CommManager : public Component, public SingleInstance<CommManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(CommManager)

public:
    CommManager();

    RestClient& Rest_Client() { return m_client; }

    const std::optional<std::string>& LoginToken() const { return m_client.Login_token(); }
    void SetLoginToken(const std::string& token);
    Event<std::string> OnLoginTokenChanged;

    // The completion always comes: with failure and a missing reply if the player has been told why. After
    // that the player may send the same login again, which completes anew.
    void Login(const LoginRequest& login, const ResponseDelegate& completed);

    void SendRequest(RequestSignature request, ResponseDelegate completed = {})
    {
        m_client.SendRequest(std::move(request), std::move(completed));
    }
    // What became of a video, if the makers want to know.
    void VideoImpression(int userId, int videoStart, int status,
                         const std::optional<std::string>& imsMetaData,
                         const std::optional<std::string>& errorMsg);

    // The servers have not been heard of for an hour. Watched from the first login on.
    Event<> SessionTimeOut;

private:
    Routine CheckSessionTimeout();

    RestClient m_client;
    Routine m_sessionCheck;
};

}
