/*
 * Runs the file functions and the Preferences built on them against a real temporary folder. Paths
 * are relative to the data folder, which SetDataFolder sets for the whole process, and that call
 * also clears what an interrupted write left. Tests about crashes and kills fork a child that does
 * the writing, while the parent waits for its end and then looks at the disk.
 */
#include "engine/data/Files.h"
#include "engine/core/Background.h"
#include "engine/core/Console.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/data/LateWrites.h"
#include "engine/data/Preferences.h"
#include "support/TemporaryFolder.h"

#include <chrono>
#include <csignal>
#include <sys/resource.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace engine::data {

// Each test begins with an empty data folder.
class FilesTest : public testing::Test {
protected:
    // Members are built before this body runs, so the folder exists by now although it is declared
    // below. The slash at the end must make no difference: other tests pass the path without one.
    FilesTest() { SetDataFolder(m_folder.path + "/"); }

    TemporaryFolder m_folder;
};
class PreferencesTest : public FilesTest {};

TEST_F(FilesTest, ReplacesAndAppends)
{
    EXPECT_FALSE(ReadFile("logs/datalog.txt"));
    // The explicit length of 9 keeps the zero byte and what follows it. The text is longer than
    // the next one, so a write that did not replace the whole file would leave a rest.
    WriteFile("logs/datalog.txt", std::string("long\0text", 9));
    WriteFile("logs/datalog.txt", "one\n");
    AppendToFile("logs/datalog.txt", "two\n");
    EXPECT_EQ(ReadFile("logs/datalog.txt"), "one\ntwo\n");
    AppendToFile("new/log.txt", "x");
    EXPECT_EQ(ReadFile("new/log.txt"), "x");
    EXPECT_FALSE(ReadFile("logs")) << "a folder is no file";
    EXPECT_THROW(WriteFile("logs/datalog.txt/below", "x"), Error);
    EXPECT_THROW(WriteFile("logs", "x"), Error);
    EXPECT_EQ(ListFiles(".").size(), 2) << "a failed write leaves nothing behind";
    // The last argument limits the size in bytes. With y the file has exactly 2 and stays. With z
    // it would have 3, so xy moves to log.old.txt and z begins a new file.
    AppendToFile("new/log.txt", "y", 2);
    AppendToFile("new/log.txt", "z", 2);
    EXPECT_EQ(ReadFile("new/log.old.txt"), "xy");
    EXPECT_EQ(ReadFile("new/log.txt"), "z");
}

TEST_F(FilesTest, AreTheUsersAlone)
{
    namespace fs = std::filesystem;
    // The folder starts open to everybody, so SetDataFolder itself has to narrow it. The empty
    // name in the list below stands for the folder.
    fs::permissions(m_folder.path, fs::perms::all);
    SetDataFolder(m_folder.path);
    WriteFile("written", "x");
    AppendToFile("appended", "x");
    for (const char* name : {"", "/written", "/appended"})
        EXPECT_EQ(fs::status(m_folder.path + name).permissions() & ~fs::perms::owner_all, fs::perms::none)
            << name;
}

TEST_F(FilesTest, TheNextStartRemovesWhatAKilledWriteLeft)
{
    const pid_t child = fork();
    if (child == 0) {
        // A file may grow to 10 bytes, so writing 100 raises SIGXFSZ halfway. The handler leaves
        // at once with _exit, which runs no destructors: the unfinished file stays, and so does
        // the folder that the parent still needs.
        const rlimit limit{10, 10};
        setrlimit(RLIMIT_FSIZE, &limit);
        std::signal(SIGXFSZ, [](int) { _exit(0); });
        WriteFile("large", std::string(100, 'x'));
        _exit(0);
    }
    waitpid(child, nullptr, 0);
    // The one file is the unfinished one. Setting the data folder again stands for the next start
    // of the program.
    EXPECT_EQ(ListFiles(".").size(), 1);
    SetDataFolder(m_folder.path);
    EXPECT_TRUE(ListFiles(".").empty());
}

TEST_F(FilesTest, ACrashLosesNothingThatAnotherThreadWrites)
{
    const pid_t child = fork();
    if (child == 0) {
        // Threads do not survive a fork, so the child starts the background itself.
        StartBackground();
        WriteFile("log", "");
        FinishWritesOnCrash(m_folder.path + "/log");
        // The abort follows directly on these calls, when many of the lines may still be waiting.
        // They must all reach the file, and in their order.
        for (int i = 0; i < 100; ++i)
            WriteLater([i] { AppendToFile("lines", std::to_string(i) + "\n"); });
        std::abort();
    }
    int status = 0;
    waitpid(child, &status, 0);
    // After the late writes the process must still die of the signal, so that whoever started it
    // sees a crash and not a normal exit.
    EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGABRT);
    std::string lines;
    for (int i = 0; i < 100; ++i)
        lines += std::to_string(i) + "\n";
    EXPECT_EQ(ReadFile("lines"), lines);
    EXPECT_TRUE(ReadFile("log")->starts_with("error: The program crashed with the signal ABRT:\n"));
    EXPECT_GT(std::ranges::count(*ReadFile("log"), '\n'), 3) << "the calls";
}

TEST_F(FilesTest, StaysInsideTheDataFolder)
{
    // Deleting is tried as well as writing, because an empty path or one that climbs out could
    // otherwise take away the data folder or files beyond it.
    for (std::string path : {"../x.png", "a/../../x", "/etc/passwd", "a\\b", "..", ""}) {
        EXPECT_FALSE(IsInnerPath(path)) << path;
        EXPECT_THROW(WriteFile(path, "x"), Error) << path;
        EXPECT_THROW(DeleteFile(path), Error) << path;
    }
    // The length of 3 makes the zero byte part of the path. System calls would stop there and see
    // another path than the one that was checked.
    EXPECT_FALSE(IsInnerPath(std::string_view("a\0b", 3)));
    // Two dots inside a longer name are no step upwards.
    EXPECT_TRUE(IsInnerPath("v2/pictures/..dots..png"));
}

TEST_F(FilesTest, OldFilesOfTheCacheGoWhenADiskIsFullWithoutTelling)
{
    namespace fs = std::filesystem;
    const fs::path old = m_folder.path + "/cache/folder/old";
    WriteFile("cache/folder/old", "");
    // The size is set without writing any content, and the next line makes the file an hour older
    // than cache/new, so it is the first to go.
    fs::resize_file(old, 200 << 20);
    fs::last_write_time(old, fs::last_write_time(old) - std::chrono::hours(1));
    WriteFile("cache/new", "");
    // The target is a folder, so no amount of room lets this write succeed. It still has to give
    // up the older file before it throws.
    EXPECT_THROW(WriteCacheFile("cache/folder", "x"), Error);
    ASSERT_EQ(ListFiles("cache").size(), 1);
    EXPECT_EQ(ListFiles("cache")[0].path, "cache/new");
}

TEST_F(FilesTest, WhatCanBeMadeAgainMakesRoomForTheRest)
{
    namespace fs = std::filesystem;
    constexpr uintmax_t large = 100ULL << 30; // for files that are one hole, and take no space
    const std::string cache = m_folder.path + "/cache";
    const auto available = [&] { return fs::space(m_folder.path).available; };
    WriteFile("settings", "");
    EXPECT_TRUE(WriteCacheFile("cache/new", "x"));
    EXPECT_EQ(ReadFile("cache/new"), "x");
    int age = 0;
    for (const char* name : {"new", "below/old", "older"}) {
        WriteFile(std::string("cache/") + name, "");
        const fs::path file = cache + "/" + name;
        fs::resize_file(file, large);
        // The ages come out as 0, 1 and 2 hours, so cache/new is the newest and cache/older the
        // oldest.
        fs::last_write_time(file, fs::last_write_time(file) - std::chrono::hours(age++));
    }
    EXPECT_TRUE(MakeRoom(cache, 1));
    EXPECT_EQ(ListFiles("cache").size(), 3);

    // Beyond what is free, 150 GiB are wanted. The oldest file counts for 100, which is too
    // little, and the second makes 200, so the newest stays. Sizes must be added up, since
    // deleting a hole frees nothing that could be measured.
    EXPECT_TRUE(MakeRoom(cache, available() + large * 3 / 2));
    ASSERT_EQ(ListFiles("cache").size(), 1);
    EXPECT_EQ(ListFiles("cache")[0].path, "cache/new");

    // The last file counts for 100 of the 150 GiB. It goes all the same, the answer is false, and
    // the settings outside the cache are not touched.
    EXPECT_FALSE(MakeRoom(cache, available() + large * 3 / 2));
    ASSERT_EQ(ListFiles(".").size(), 1);
    EXPECT_EQ(ListFiles(".")[0].path, "settings");
}

TEST_F(FilesTest, ListsWithTimesAndDeletes)
{
    WriteFile("v2/b/2.png", "");
    WriteFile("v2/a.png", "");
    WriteFile("other", "");
    auto files = ListFiles("v2");
    ASSERT_EQ(files.size(), 2);
    // The list is in the order of the paths, not of the writing: b/2.png was written first.
    EXPECT_EQ(files[0].path, "v2/a.png");
    EXPECT_EQ(WrittenAt("v2/a.png"), files[0].written);
    EXPECT_FALSE(WrittenAt("v2")) << "a folder is no file";
    EXPECT_EQ(files[1].path, "v2/b/2.png");
    auto now = std::chrono::system_clock::now().time_since_epoch();
    EXPECT_NEAR(files[0].written.UnixSeconds(), std::chrono::duration_cast<std::chrono::seconds>(now).count(),
                5);

    DeleteFile("v2/a.png");
    // A folder goes with all it holds, and deleting what is absent is no error.
    DeleteFile("v2/b");
    DeleteFile("v2/absent");
    EXPECT_TRUE(ListFiles("v2").empty());
    EXPECT_TRUE(ListFiles("nowhere").empty());
}

TEST_F(FilesTest, LetsThreadsWriteOneFile)
{
    std::vector<std::jthread> threads;
    for (char letter : {'a', 'b', 'c', 'd'})
        threads.emplace_back([letter] {
            for (int i = 0; i < 50; i++)
                WriteFile("shared", std::string(10'000, letter));
        });
    // Destroying the threads joins them, so nobody writes any more when the file is read.
    threads.clear();
    std::string content = ReadFile("shared").value();
    // A file of one single letter in full length comes from one write. Mixed letters or a shorter
    // text would mean that two writes shared a file on their way.
    EXPECT_EQ(content, std::string(10'000, content[0]));
}

TEST_F(PreferencesTest, KeepKindsApartOnDiskToo)
{
    Preferences first("preferences.json");
    // The number is too large for an int, so Int must answer with its default below and not with a
    // cut value.
    first.Set("coins", 5'000'000'000);
    // A whole number on purpose: if the file did not tell kinds apart, it would come back as an
    // int.
    first.Set("volume", 2.0f);
    first.Set("name", "7");
    first.Set("SFX", true);
    first.Set("gone", "x");
    // Setting nothing removes the key.
    first.Set("gone", std::nullopt);
    first.Save();

    Preferences preferences("preferences.json");
    EXPECT_EQ(preferences.Long("coins"), 5'000'000'000);
    EXPECT_EQ(preferences.Int("coins", -1), -1);
    EXPECT_EQ(preferences.Float("volume"), 2.0f);
    EXPECT_EQ(preferences.Int("volume", -1), -1);
    EXPECT_EQ(preferences.Text("name"), "7");
    EXPECT_EQ(preferences.Int("name", -1), -1);
    EXPECT_EQ(preferences.Int("SFX"), 1);
    EXPECT_EQ(preferences.Text("coins", "none"), "none");
    EXPECT_FALSE(preferences.Has("gone"));

    preferences.DeleteAll();
    preferences.Save();
    EXPECT_FALSE(Preferences("preferences.json").Has("coins"));
}

TEST_F(PreferencesTest, ReachTheDiskWithinASecond)
{
    Preferences preferences("preferences.json");
    // Nothing has changed yet, so no file may appear.
    preferences.SaveIfDue(9);
    EXPECT_FALSE(ReadFile("preferences.json"));
    preferences.Set("a", 1);
    preferences.SaveIfDue(10);
    EXPECT_TRUE(Preferences("preferences.json").Has("a"));
    preferences.Set("b", 1);
    // The last save was at 10, and 0.9 seconds are too few for another. The change stays due and
    // is written at 11.
    preferences.SaveIfDue(10.9);
    EXPECT_FALSE(Preferences("preferences.json").Has("b"));
    preferences.SaveIfDue(11);
    EXPECT_TRUE(Preferences("preferences.json").Has("b"));
}

TEST_F(PreferencesTest, ADiskThatRefusesIsAskedAgain)
{
    // A file below this path makes it a folder, so saving there fails. The failure must neither
    // throw nor forget the change: once the folder is gone, the next due save writes it.
    WriteFile("preferences/folder", "in the way");
    Preferences preferences("preferences");
    preferences.Set("a", 1);
    preferences.SaveIfDue(10);
    DeleteFile("preferences");
    preferences.SaveIfDue(11);
    EXPECT_TRUE(Preferences("preferences").Has("a"));
}

// It has a process of its own, because the background cannot be stopped again.
TEST_F(PreferencesTest, TheLastStateStaysWhenAnotherThreadWrites)
{
    // In this style the child runs the test program afresh up to this test, and so has a folder
    // and threads of its own.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto play = [this] {
        StartBackground();
        Preferences preferences("preferences.json");
        for (int second = 1; second <= 100; ++second) {
            preferences.Set("second", second);
            preferences.SaveIfDue(second);
        }
        // Earlier states may still be on their way to the disk. This one must land last, or the
        // file read next would hold an older second. That number becomes the exit code, where 100
        // means that the last state won.
        preferences.Save();
        const int last = Preferences("preferences.json").Int("second");
        std::filesystem::remove_all(m_folder.path); // This process has one of its own.
        std::exit(last);
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(100), "");
}

TEST_F(PreferencesTest, AKillAtAnyMomentLeavesAWholeFile)
{
    for (int round = 0; round < 8; ++round) {
        DeleteFile("preferences.json");
        const pid_t writer = fork();
        if (writer == 0) {
            Preferences preferences("preferences.json");
            for (int i = 0;; ++i) {
                // The long text stretches each write, which gives the kill a chance to fall into
                // the middle of one.
                preferences.Set("text", std::string(100'000, char('a' + i % 26)));
                preferences.Save();
            }
        }
        // The child is killed only once a first file exists, so that there is something to read.
        // The file of the round before was deleted, so it cannot end this wait.
        while (!ReadFile("preferences.json"))
            std::this_thread::yield();
        // The delays run from 0 to 11.9 milliseconds, so the rounds hit different moments of the
        // endless saving.
        std::this_thread::sleep_for(std::chrono::microseconds(1700 * round));
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        EXPECT_TRUE(Json::TryParse(*ReadFile("preferences.json"))) << round;
    }
}

TEST_F(PreferencesTest, SurviveADamagedFile)
{
    WriteFile("preferences.json", "{\"whole\":");
    std::string said;
    console::SetSink([&](auto, const std::string& line) { said += line; });
    Preferences preferences("preferences.json");
    // The sink refers to a local variable, so it must be gone before the test ends.
    console::SetSink({});
    EXPECT_NE(said.find("damaged"), said.npos);
    EXPECT_EQ(preferences.Int("a", 3), 3);
    EXPECT_EQ(ReadFile("preferences.json.damaged"), "{\"whole\":");

    DeleteFile("preferences.json.damaged");
    // This puts a folder where the copy of the damaged file would go. Losing the copy must not
    // stop the program from starting.
    WriteFile("preferences.json.damaged/in-the-way", "");
    EXPECT_NO_THROW(Preferences("preferences.json")) << "the disk refuses the copy";
}

}
