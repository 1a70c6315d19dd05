#pragma once

#include "foundation/Callback.h"

#include <string>

namespace common {

class Achievement;

// Signs the player in to the platform's game service, and reports their achievements to it.
class GameCentersManager final
    : public Component,
      public SingleInstance<GameCentersManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(GameCentersManager)

public:
    static constexpr double loginTimeout = 60;

    Task<> Login(Callback<bool> loginDone);
    void Logout();
    bool IsLoggedIn() const;
    std::string UserName() const;

    // These do nothing while the player is signed out.
    void ShowNativeAchievementsScreen();
    void UpdateAchievementProgress(const std::string& achievementId, double progress); // in percent
};

// Reports an achievement of the game under the id that one platform knows it by.
class AchievementsAdaptor {
public:
    virtual ~AchievementsAdaptor() = default;
    virtual void UpdateAchievement(const Achievement& ac) = 0;
};

class AndroidAchievementsAdaptor final : public AchievementsAdaptor {
public:
    void UpdateAchievement(const Achievement& ac) override;
};

class iOSAchievementsAdaptor final : public AchievementsAdaptor {
public:
    void UpdateAchievement(const Achievement& ac) override;
};

// Only logs.
class EditorAchievementsAdaptor final : public AchievementsAdaptor {
public:
    void UpdateAchievement(const Achievement& ac) override;
};

// The social network has no achievements.
class FBAchievementsAdaptor final : public AchievementsAdaptor {
public:
    void UpdateAchievement(const Achievement&) override {}
};

}
