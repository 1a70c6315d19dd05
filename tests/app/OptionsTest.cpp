/*
 * Reads command lines as the program would get them, and compares the problem that is reported,
 * which is empty for valid ones.
 */
#include "app/Options.h"

namespace app {

TEST(Options, SayWhatIsWrongWithThem)
{
    const struct {
        std::vector<const char*> words;
        std::string problem;
    } cases[] = {
        {{"--scene", "Lobby", "--verbose", "--size", "1024x768"}, ""},
        {{"--speed", "2"}, "unknown option --speed"},
        {{"Table"}, "unknown option Table"},
        {{"--size"}, "--size needs a value"},
        {{"--size", "1024"}, "--size is width x height, such as 1600x900"},
        {{"--size", "1024x"}, "--size is width x height, such as 1600x900"},
        {{"--size", "-1024x768"}, "--size is width x height, such as 1600x900"},
    };
    for (const auto& [words, expected] : cases) {
        std::vector<const char*> all{"marrowfell"};
        all.insert(all.end(), words.begin(), words.end());
        std::string problem;
        const auto options = Options::Read(int(all.size()), all.data(), problem);
        EXPECT_EQ(problem, expected);
        ASSERT_EQ(options.has_value(), expected.empty());
        // Valid words must yield the scene and width of the first case. Rejected ones have no
        // options to look at, so the expected text is used and the check passes.
        EXPECT_EQ(options ? options->scene + std::to_string(options->width) : "Lobby1024", "Lobby1024");
    }
}

}
