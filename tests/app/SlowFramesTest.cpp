/*
 * Each case feeds a fresh SlowFrames a steady simulated clock and counts the reports, which must
 * lie within 1 of the true rate: at 12 frames a second, 500 seconds bring one.
 */
#include "app/SlowFrames.h"

namespace app {

TEST(SlowFrames, AreReportedSeldomAndOnlyAfterALongStretch)
{
    struct Case {
        double rate;
        double seconds;
        int reports;
    };
    for (const auto& [rate, seconds, reports] : {Case{60, 700, 0}, {12, 9, 0}, {12, 500, 1}, {12, 1100, 2}}) {
        SlowFrames frames;
        int heard = 0;
        for (double now = 5000; now < 5000 + seconds; now += 1 / rate)
            if (const auto slow = frames.EndingAt(now, 1 / rate)) {
                EXPECT_NEAR(*slow, rate, 1);
                ++heard;
            }
        EXPECT_EQ(heard, reports) << rate << " for " << seconds;
    }
}

}
