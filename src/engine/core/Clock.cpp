#include "engine/core/Clock.h"

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <ctime>

namespace engine {

namespace {

constexpr int64_t ticksToUnix = 621'355'968'000'000'000;

struct State {
    double now = 0;
    double realNow = 0;
    double timeScale = 1;
    int64_t frame = 0;
    // The wall time, in ticks since 1970, at which the real clock was 0. Tests begin on a fixed day.
    int64_t wallStart = 1'767'225'600LL * 10'000'000;
    int64_t localOffset = 0;
    int64_t newOffset = 0; // of the system's present time zone
};
State state;
std::atomic<int64_t> aheadOfSystem = 0; // in seconds

int64_t WallTicks()
{
    return state.wallStart + int64_t(state.realNow * 1e7 + 0.5);
}

int64_t SystemMilliseconds()
{
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

constexpr int64_t tolerance = 60;    // between the dates of two computers, in seconds
constexpr int64_t aheadOfOthers = 5; // One backend's date may be, and the game would jump between the two.

int64_t SystemOffset()
{
    const std::time_t now = SystemMilliseconds() / 1000;
    std::tm local{};
    tzset(); // localtime_r reads the system's time zone only once.
    localtime_r(&now, &local);
    return local.tm_gmtoff;
}

}

double Clock::Now()
{
    return state.now;
}
double Clock::RealNow()
{
    return state.realNow;
}
int64_t Clock::Frame()
{
    return state.frame;
}
int64_t Clock::UnixSeconds()
{
    return WallTicks() / 10'000'000;
}
int64_t Clock::UnixMilliseconds()
{
    return WallTicks() / 10'000;
}
int64_t Clock::Ticks()
{
    return WallTicks() + ticksToUnix;
}
int64_t Clock::LocalOffset()
{
    return state.localOffset;
}
double Clock::TimeScale()
{
    return state.timeScale;
}
void Clock::SetTimeScale(double scale)
{
    state.timeScale = scale;
}
void Clock::Reset()
{
    state = {};
    aheadOfSystem = 0;
}

void Clock::BeginFrame(double realSeconds)
{
    ++state.frame;
    state.realNow += realSeconds;
    state.now += step * state.timeScale;
}

void Clock::PassReal(double seconds)
{
    state.realNow += seconds;
}

void Clock::SetWall(int64_t unixMilliseconds)
{
    state.wallStart = unixMilliseconds * 10'000 - int64_t(state.realNow * 1e7 + 0.5);
}

void Clock::SetLocalOffset(int64_t seconds)
{
    state.localOffset = state.newOffset = seconds;
}

void Clock::FollowSystem()
{
    if (std::abs(SystemMilliseconds() / 1000 - UnixSeconds()) <= tolerance) // It has been put right.
        aheadOfSystem = 0;
    SetWall(SystemMilliseconds() + aheadOfSystem * 1000);
    state.newOffset = SystemOffset();
}

void Clock::EnterNewZone()
{
    state.localOffset = state.newOffset;
}

// The beginning and the end of summer time count, too.
bool Clock::IsSystemSetAnew()
{
    constexpr int64_t inaccuracy = 2000; // in milliseconds
    return std::abs(SystemMilliseconds() + aheadOfSystem * 1000 - UnixMilliseconds()) > inaccuracy ||
           SystemOffset() != state.newOffset;
}

void Clock::FollowServer(int64_t unixSeconds, int64_t askedAt)
{
    const int64_t now = UnixSeconds();
    if (unixSeconds >= askedAt && unixSeconds <= now + aheadOfOthers)
        return;
    aheadOfSystem += unixSeconds - now;
    SetWall(unixSeconds * 1000);
}

int64_t Clock::AheadOfSystem()
{
    return aheadOfSystem;
}

}
