/*
 * Plays out a contest for its bots without storing anything. Each bot's number seeds a random
 * sequence of its own, so repeated calls go through the same matches, and a later time merely
 * counts more of them.
 */
#include "server/features/ContestField.h"

#include "engine/data/Random.h"
#include "server/bots/Personality.h"

#include <algorithm>

namespace server {

namespace {

// Keeps the bots of different contests apart: number 7 of contest 12 is 1207. This holds for up to
// 100 rivals.
constexpr int idsPerContest = 100;
constexpr int mostMatches = 14;
constexpr int shortestMatch = 4 * 60;
constexpr int longestPause = 16 * 60;

int64_t PointsOfRival(const ContestRun& contest, double winFactor, int64_t now, int rival)
{
    // The order of the draws is part of the result. One more in between would change the points of
    // bots in running contests.
    engine::data::Random random{uint64_t(rival)};
    const double skill = 0.3 + 0.3 * random.Fraction();
    const int matches = 1 + int(mostMatches * random.Fraction() * random.Fraction());
    // Most of them play at the cheaper tables.
    const double stake = random.Fraction() * random.Fraction();
    // With buy-ins from 1000 to 5000, a stake of 0.33 gives 2320, which is cut to 2000.
    const int64_t buyIn =
        (contest.MinBuyIn() + int64_t(stake * double(contest.MaxBuyIn() - contest.MinBuyIn()))) / 500 * 500;
    const double arrival = random.Fraction() * random.Fraction() * 0.9;
    int64_t time = contest.start + int64_t(arrival * double(contest.end - contest.start));

    double points = 0;
    for (int match = 0; match < matches; ++match) {
        time += shortestMatch + random.Next(longestPause);
        const double factor = random.Fraction() < skill ? winFactor : contest.plan["loseFactor"].Double();
        if (time <= std::min(now, contest.end))
            points += double(buyIn) * factor;
    }
    return int64_t(points);
}

}

std::vector<ContestScore> ContestRivals(const ContestRun& contest, double winFactor, int64_t now)
{
    std::vector<ContestScore> scores;
    for (int number = 1; number <= contest.plan["rivals"].Int(); ++number) {
        const int rival = contest.id * idsPerContest + number;
        if (const int64_t points = PointsOfRival(contest, winFactor, now, rival); points > 0)
            scores.push_back({-rival, points});
    }
    return scores;
}

}
