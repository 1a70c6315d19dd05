#pragma once

namespace cardGames {

// The offer that shows a mini game keeps one while its content is on the screen. What was bought for the game
// is then shown there.
class MiniGameOffer {
public:
    MiniGameOffer() { ++s_count; }
    ~MiniGameOffer() { --s_count; }
    MiniGameOffer(const MiniGameOffer&) = delete;
    MiniGameOffer& operator=(const MiniGameOffer&) = delete;

    static bool IsShown() { return s_count > 0; }

private:
    static inline int s_count = 0;
};

}
