/*
 * Runs the real program in a child process with a system limit set, and checks its words on
 * stderr. One limit allows no file to grow, and the other makes a thread's stack too large to
 * create.
 */
#include "support/TemporaryFolder.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// Starts the game under a limit of the system that ends it, and returns what it says in the terminal.
std::string WordsUnderLimit(__rlimit_resource kind, rlim_t most, const char* configuration)
{
    const TemporaryFolder data;
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../marrowfell";
    int ends[2];
    EXPECT_EQ(pipe(ends), 0);
    const pid_t child = fork();
    if (child == 0) {
        dup2(ends[1], STDERR_FILENO);
        close(ends[0]);
        close(ends[1]);
        // It stays set through execl, so a game that goes on running is ended after a minute, and
        // the result is then signal 14.
        alarm(60); // if nothing else ends it
        rlimit limit{};
        getrlimit(kind, &limit);
        limit.rlim_cur = most;
        setrlimit(kind, &limit);
        execl(program.c_str(), "marrowfell", "--assets", assetsFolder, "--data", data.path.c_str(),
              "--config", configuration, nullptr);
        _exit(127);
    }
    // The read below ends only when no process has the writing end open, this one included.
    close(ends[1]);
    std::string words;
    char buffer[1000];
    for (ssize_t count = 0; (count = read(ends[0], buffer, sizeof buffer)) > 0;)
        words.append(buffer, size_t(count));
    close(ends[0]);
    int status = 0;
    waitpid(child, &status, 0);
    return WIFSIGNALED(status) ? "signal " + std::to_string(WTERMSIG(status)) : words;
}

}

TEST(Program, NamesWhatALimitOfTheSystemKeepsFromIt)
{
    EXPECT_EQ(WordsUnderLimit(RLIMIT_FSIZE, 0, "/missing"), "error: no configuration /missing\n")
        << "a log that can't be written is no reason to end";
    // The limit becomes the default stack size of new threads, and 1 << 50 bytes is about a
    // million gigabytes.
    constexpr rlim_t moreThanMemory = rlim_t(1) << 50; // for the stack of each thread
    rlimit stack{};
    getrlimit(RLIMIT_STACK, &stack);
    if (stack.rlim_max < moreThanMemory)
        GTEST_SKIP() << "The system allows no such limit.";
    const std::string shipped = std::string(assetsFolder) + "/config/deployment.json";
    const std::string words = WordsUnderLimit(RLIMIT_STACK, moreThanMemory, shipped.c_str());
    EXPECT_TRUE(words.starts_with("error: The system allows no more threads.")) << words;
}
