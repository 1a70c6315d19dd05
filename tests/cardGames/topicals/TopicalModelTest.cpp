/*
 * Checks the text of points and goal that a topical shows on the way to its next chest.
 */
#include "cardGames/topicals/TopicalModel.h"

#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace cardGames {

TEST(TopicalModel, KnowsTheWayToTheNextChest)
{
    const engine::World world; // in which the model looks for the remote text
    const struct {
        std::string chests; // the letters of their states
        int points;
        // At 250 points the second chest stays the goal while its state is C, and only A moves the
        // goal on to 500. Points beyond the last threshold are cut, 600 to 500.
        const char* text;
    } cases[] = {
        {"III", 120, "120/250"}, {"ICI", 250, "250/250"}, {"IAI", 250, "250/500"},
        {"CCC", 600, "500/500"}, {"", 40, "Free"},
    };
    constexpr int thresholds[] = {100, 250, 500};
    for (const auto& [chests, points, text] : cases) {
        Json list = Json::Array();
        for (size_t i = chests.size(); i-- > 0;) // The server's order means nothing.
            list.Add(Json::Object({{"oId", int(i)}, {"tHd", thresholds[i]}, {"sSe", chests.substr(i, 1)}}));
        const TopicalModel model({}, {},
                                 TopicalProgressData::Parse(Json::Object({{"tSs", list}, {"iBe", points}})));
        EXPECT_EQ(model.GetCurrentProgressionText(false), text) << chests;
    }
}

}
