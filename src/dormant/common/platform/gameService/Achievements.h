#pragma once

#include <cstdint>
#include <string>

namespace common {

// An achievement of the platforms' game services.
class Achievement {
public:
    enum class AchievementType : int32_t { OneTime, Accumulative, InternalAccum };

    void IncCounter(int32_t delta) { counter += delta; }
    bool IsCompleted() const { return counter >= total; }
    void PrintMe() const;

    int32_t groupId = 0;
    int32_t id = 0;
    std::string name;
    std::string description;
    int32_t coins = 0;
    AchievementType type = AchievementType::OneTime;
    int32_t total = 0;
    std::string fbId;
    std::string appleId;
    std::string googleId;
    int32_t counter = 0;
};

// The achievements of the player whom GameCentersManager has signed in. These do nothing while nobody is.
struct GameCenterAchievements {
    static void ShowNativeAchievementsScreen();
    static void UpdateAchievementProgress(const std::string& achievementId, double progress); // in percent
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

class IosAchievementsAdaptor final : public AchievementsAdaptor {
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
