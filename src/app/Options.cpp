/*
 * Turns the command line into an Options value, starting from the defaults and the data folder
 * that the environment suggests. Read looks each word up in tables that point at the fields of its
 * result, while sizes and seeds are parsed apart. The first mistake ends the reading with a
 * message, and the caller gets no half-filled options.
 */
#include "app/Options.h"

#include "engine/data/Numbers.h"

#include <cstdlib>
#include <string_view>

namespace app {

namespace {

// "1600x900"
bool ReadSize(std::string_view text, Options& options)
{
    const size_t middle = text.find('x');
    if (middle == text.npos)
        return false;
    const auto width = engine::data::ParseNumber<int>(text.substr(0, middle));
    const auto height = engine::data::ParseNumber<int>(text.substr(middle + 1));
    // The fields change only after both numbers have passed, so a bad size leaves the options as
    // they were. 320x200 is the smallest that passes, and 16384x16384 the largest.
    if (!width || !height || *width < 320 || *height < 200 || *width > 16384 || *height > 16384)
        return false;
    options.width = *width;
    options.height = *height;
    options.isSized = true;
    return true;
}

std::string DataFolder()
{
    // A relative or empty path is passed over, and the home folder is used instead. Without HOME,
    // the files go below the current folder.
    if (const char* folder = std::getenv("XDG_DATA_HOME"); folder && *folder == '/')
        return std::string(folder) + "/marrowfell";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/marrowfell";
}

}

// Read has its own tables of names, so a new option needs an entry in both places.
const char* Options::Usage()
{
    return "marrowfell [options]\n"
           "  --scene NAME          begins with this scene (Loader)\n"
           "  --view NAME           shows one view alone\n"
           "  --size 1600x900       size of the window, which otherwise opens as it was left\n"
           "  --data FOLDER         where the game keeps its files\n"
           "  --assets FOLDER       where its images, views and sounds are\n"
           "  --config FILE         where the servers are: docs/services.md\n"
           "  --link ADDRESS        the link that the player followed into the game\n"
           "  --test-accounts       lets the stand-ins of the sign-in services succeed\n"
           "  --testers             shows the testers' tools to players whom the server knows as testers\n"
           "  --verbose             prints the whole log, which is also in the data folder's log.txt\n"
           "  --script FILE         plays a script without a display, - reads it: docs/scripts.md\n"
           "  --screenshots FOLDER  where the script, or --view alone, saves its screenshots\n"
           "  --seed N              of the script's random choices and deals (1)\n"
           "  --help                prints this\n";
}

std::optional<Options> Options::Read(int count, const char* const* words, std::string& problem)
{
    Options options;
    // This comes before the loop, so that --data can replace it.
    options.data = DataFolder();
    // The pointers lead into the local options above, so the tables must be built anew in each
    // call.
    const std::map<std::string_view, std::string*> texts{
        {"--scene", &options.scene},   {"--view", &options.view},
        {"--assets", &options.assets}, {"--data", &options.data},
        {"--config", &options.config}, {"--link", &options.link},
        {"--script", &options.script}, {"--screenshots", &options.screenshots}};
    const std::map<std::string_view, bool*> flags{{"--help", &options.help},
                                                  {"--test-accounts", &options.testAccounts},
                                                  {"--testers", &options.testers},
                                                  {"--verbose", &options.verbose}};
    // The first word is the program's own name.
    for (int i = 1; i < count; ++i) {
        const std::string_view option = words[i];
        // A flag takes no value. Even after --help the reading goes on, so a later mistake still
        // makes it fail.
        if (const auto flag = flags.find(option); flag != flags.end()) {
            *flag->second = true;
            continue;
        }
        const auto text = texts.find(option);
        // Unknown names are caught before the value is asked for, so an unknown last word isn't
        // reported as lacking one.
        if (text == texts.end() && option != "--size" && option != "--seed") {
            problem = "unknown option " + std::string(option);
            return std::nullopt;
        }
        // This steps onto the value, which is taken whatever it looks like: "--scene --verbose"
        // names a scene and sets no flag. If an option is repeated, the last value wins.
        if (++i == count) {
            problem = std::string(option) + " needs a value";
            return std::nullopt;
        }
        if (text != texts.end()) {
            *text->second = words[i];
        } else if (option == "--seed") {
            const auto seed = engine::data::ParseNumber<int64_t>(words[i]);
            if (!seed) {
                problem = "--seed is a whole number";
                return std::nullopt;
            }
            // A negative seed wraps around, so -1 becomes the largest 64-bit number.
            options.seed = uint64_t(*seed);
        } else if (!ReadSize(words[i], options)) {
            problem = "--size is width x height, such as 1600x900";
            return std::nullopt;
        }
    }
    return options;
}

}
