#pragma once

#include <cstdint>
#include <string>

namespace common {

// An achievement of the platforms' game services.
class Achievement {
public:
    enum class AchievementType : int32_t { OneTime, Accumulative, InternalAccum };

    void IncCounter(int32_t delta) { m_counter += delta; }
    bool IsCompleted() const { return m_counter >= m_total; }
    void PrintMe() const;

    int32_t m_group_id = 0;
    int32_t m_id = 0;
    std::string m_name;
    std::string m_description;
    int32_t m_coins = 0;
    AchievementType m_type = AchievementType::OneTime;
    int32_t m_total = 0;
    std::string m_fb_id;
    std::string m_apple_id;
    std::string m_google_id;
    int32_t m_counter = 0;
};

}
