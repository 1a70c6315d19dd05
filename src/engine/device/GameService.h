/*
 * Declares what the game may ask about the player's profile and achievements, and implements it
 * for machines without such a service. Authenticate reports through its callback, and the other
 * calls answer by return value or not at all.
 */
#pragma once

#include "engine/device/StandIn.h"
#include "engine/scene/Instance.h"

#include <string>

namespace engine::device {

// The platform's service for player profiles and achievements.
class GameService : public Owner, public SingleInstance<GameService> {
public:
    virtual void Authenticate(std::function<void(bool success)> answer) = 0;
    virtual void SignOut() = 0;
    virtual bool IsAuthenticated() const = 0;
    virtual std::string UserName() const = 0;
    virtual void ShowAchievements() = 0;
    virtual void ReportProgress(const std::string& achievementId, double percent) = 0;

protected:
    GameService() { ClaimInstance(); }
};

// The desktop stand-in. Every sign-in fails.
class LocalGameService : public GameService, public StandIn {
public:
    void Authenticate(std::function<void(bool success)> answer) override
    {
        Later(this, [answer = std::move(answer)] { answer(false); });
    }
    void SignOut() override {}
    bool IsAuthenticated() const override { return false; }
    // Empty, since IsAuthenticated is never true here.
    std::string UserName() const override { return {}; }
    void ShowAchievements() override {}
    void ReportProgress(const std::string&, double) override {}
};

}
