/*
 * Tests the basic helpers one by one: files and stored settings, random numbers, a countdown,
 * length-prefixed bytes and CSV tables. Most need no set-up. The CSV tests share a fixture that
 * points the assets folder at a temporary one, where Write puts the table that is read next. Where
 * a helper must refuse its input, ErrorText turns the error into text, and an empty text means
 * that none was raised.
 */
#include "dormant/common/base/ByteUtils.h"
#include "dormant/common/base/CountingSemaphore.h"
#include "dormant/common/base/JsonUtils.h"
#include "dormant/common/base/PrefsWrapper.h"
#include "dormant/common/base/RandomExtensions.h"
#include "dormant/common/base/TextFileHandler.h"
#include "engine/WorldTest.h"
#include "engine/content/Assets.h"
#include "engine/data/Preferences.h"
#include "support/ErrorText.h"
#include "support/TemporaryFolder.h"

#include <fstream>

using namespace common;
using engine::data::Json;
using engine::data::Random;

TEST(JsonUtilsTest, FilesStayInTheDataFolder)
{
    JsonUtils::SaveJsonFile(Json::Object({{"a", 1}}), "paytables/paytableData_7.json");
    // Saving again replaces the file, so 2 is read back.
    JsonUtils::SaveJsonFile(Json::Object({{"a", 2}}), "paytables/paytableData_7.json");
    EXPECT_EQ(JsonUtils::LoadJsonFile("paytables/paytableData_7.json")["a"].Int(), 2);
    EXPECT_TRUE(JsonUtils::LoadJsonFile("paytables/none.json").IsMissing());
    // A path that climbs out with .. and an absolute one are both refused.
    EXPECT_NE(ErrorText([] { JsonUtils::SaveJsonFile(Json(), "../outside.json"); }), "");
    EXPECT_NE(ErrorText([] { JsonUtils::SaveJsonFile(Json(), "/tmp/outside.json"); }), "");
}

TEST(PrefsWrapperTest, OnlyOneIsTrue)
{
    PrefsWrapper::SetBool("flag", true);
    EXPECT_TRUE(PrefsWrapper::GetBool("flag"));
    // Not every number other than zero is true: 2 reads as false, like a missing key.
    engine::data::Preferences::Instance().Set("flag", 2);
    EXPECT_FALSE(PrefsWrapper::GetBool("flag"));
    EXPECT_FALSE(PrefsWrapper::GetBool("no flag"));
}

TEST(RandomExtensionsTest, Distributions)
{
    // The fixed seed gives the same numbers in every run, so the tolerances below cannot fail by
    // chance from one run to the next.
    Random random(7);
    double sum = 0;
    double squares = 0;
    int heads = 0;
    int rare = 0;
    for (int i = 0; i < 20'000; ++i) {
        const double value = RandomExtensions::NextGaussian(random, 10, 2);
        sum += value;
        // The squared distances from the mean average to the variance, which is 2 * 2 = 4 for a
        // deviation of 2.
        squares += (value - 10) * (value - 10);
        const double triangular = RandomExtensions::NextTriangular(random, 0, 10, 10);
        EXPECT_TRUE(triangular >= 0 && triangular <= 10);
        heads += RandomExtensions::NextBoolean(random, 0.25F);
        rare += RandomExtensions::CheckProbability(random, 0.5F);
        // The ends are exact: 0 must not succeed once in 20'000 draws, and 1 must succeed in each.
        EXPECT_FALSE(RandomExtensions::CheckProbability(random, 0));
        EXPECT_TRUE(RandomExtensions::CheckProbability(random, 1));
    }
    EXPECT_NEAR(sum / 20'000, 10, 0.1);
    EXPECT_NEAR(squares / 20'000, 4, 0.2);
    // A quarter of 20'000 is 5'000, with a deviation of about 61, so 300 leaves ample room.
    EXPECT_NEAR(heads, 5'000, 300);
    EXPECT_NEAR(rare, 10'000, 300);
    EXPECT_EQ(ErrorText([&] { RandomExtensions::NextTriangular(random, 5, 5, 5); }),
              "In Triangular Distribution 'a' MUST be less than 'b'");
    EXPECT_EQ(ErrorText([&] { RandomExtensions::NextBoolean(random, 1.5F); }),
              "trueProb must be in range [0.0,1.0]");
}

TEST(RandomExtensionsTest, ShuffledListsKeepTheirItems)
{
    Random random(7);
    std::map<std::vector<int>, int> orders;
    for (int i = 0; i < 6'000; ++i) {
        // Each round starts from the same order, so the count shows what a single shuffle does.
        // Three items have 6 orders, and 6'000 rounds give about 1'000 for each.
        std::vector<int> list{1, 2, 3};
        RandomExtensions::Shuffle(random, list);
        ++orders[list];
        EXPECT_TRUE(std::ranges::count(list, RandomExtensions::RandomFromList(random, list)));
    }
    EXPECT_EQ(orders.size(), 6u);
    for (const auto& [order, count] : orders) {
        EXPECT_TRUE(std::ranges::is_permutation(order, std::vector{1, 2, 3}));
        EXPECT_NEAR(count, 1'000, 150);
    }
}

TEST(CountingSemaphoreTest, ReleasesOnce)
{
    int releases = 0;
    CountingSemaphore latch(3, [&] { ++releases; });
    // A count of 0 does not run its action, neither when created nor on a later Post.
    CountingSemaphore none(0, [&] { ++releases; });
    for (int posts = 1; posts <= 5; ++posts) {
        latch.Post();
        none.Post();
        // The bool compares as 0 or 1: the third Post releases, and the fourth and fifth add
        // nothing.
        EXPECT_EQ(releases, posts >= 3);
    }
}

TEST(ByteUtilsTest, Frames)
{
    const std::string frame = ByteUtils::AddLength(std::string(300, 'x'));
    // 300 is 1 * 256 + 44, so the prefix is 01 2C with the high byte first.
    EXPECT_EQ(frame.substr(0, 3), "\x01\x2Cx");
    EXPECT_EQ(ByteUtils::GetLength(frame), 300);
    // With the prefix alone GetLength gives 0, while ReadLength says incomplete and leaves the
    // position where it was, so a reader can try again when more bytes have come.
    EXPECT_EQ(ByteUtils::GetLength(frame.substr(0, 2)), 0);
    size_t position = 0;
    EXPECT_EQ(ByteUtils::ReadLength(frame.substr(0, 2), position), ByteUtils::incomplete);
    EXPECT_EQ(position, 0u);
    EXPECT_EQ(ByteUtils::ReadLength(frame, position), 300);
    EXPECT_EQ(position, 2u);
    // Two bytes hold at most 65'535.
    EXPECT_NE(ErrorText([] { ByteUtils::AddLength(std::string(65'536, 'x')); }), "");

    using namespace std::string_literals;
    // Text becomes UTF-16 with the low byte first. The s suffix is needed because the expected
    // text contains zero bytes, at which a plain literal would end.
    EXPECT_EQ(ByteUtils::EncodeToBytes("AB"), "A\0B\0"s);
    EXPECT_EQ(ByteUtils::GetString(ByteUtils::EncodeToBytes("é😀")), "é😀");
    // One byte is half a UTF-16 unit, so it is an error.
    EXPECT_NE(ErrorText([] { ByteUtils::GetString("A"); }), "");
}

class CSVReaderTest : public WorldTest {
protected:
    CSVReaderTest() : m_assets(engine::content::AssetsFolder())
    {
        engine::content::SetAssetsFolder(m_folder.path);
    }
    // The old folder is put back here, before m_folder is destroyed, so the assets folder does not
    // point at a temporary folder that has gone.
    ~CSVReaderTest() override { engine::content::SetAssetsFolder(m_assets); }

    void Write(std::string_view text)
    {
        // Binary mode keeps \r and \n as they are given. The stream is closed at the end of the
        // statement, so the text is complete before it is read.
        std::ofstream(m_folder.path + "/table.csv", std::ios::binary) << text;
    }

    std::filesystem::path m_assets;
    TemporaryFolder m_folder;
};

TEST_F(CSVReaderTest, LinesAndFields)
{
    using Texts = CSVReader<std::string>::Table;
    // The first line is dropped as a header. Spaces are kept, empty lines are skipped and a lone
    // \r ends a line. Four commas make five empty fields, and quotes have no meaning, so a comma
    // between them still splits.
    const std::pair<std::string_view, Texts> cases[] = {
        {"only,a,header", {}},
        {"", {}},
        {"h\r\n1, 2\r\n\r\n3\r4\n", {{"1", " 2"}, {"3"}, {"4"}}},
        {"h\n,,,,", {{"", "", "", "", ""}}},
        {"h\n\"a,b\"", {{"\"a", "b\""}}},
    };
    for (const auto& [text, table] : cases) {
        Write(text);
        EXPECT_EQ(CSVReader<std::string>::ReadFile("table.csv"), table) << text;
    }
}

TEST_F(CSVReaderTest, NumbersAndErrors)
{
    int calls = 0;
    const auto read = [&](const CSVReader<int>::Table& table) {
        EXPECT_EQ(table, (CSVReader<int>::Table{{1, 2}}));
        ++calls;
    };
    Write("a,b\n1,2");
    CSVReader<int>::ReadFileAsync("table.csv", read);
    // The callback waits for the next step, even though the file is already there.
    EXPECT_EQ(calls, 0);
    m_world.Step();
    Write("a,b\n1,");
    EXPECT_NE(ErrorText([] { CSVReader<int>::ReadFile("table.csv"); }), "");
    CSVReader<int>::ReadFileAsync("table.csv", read);
    CSVReader<int>::ReadFileAsync("none.csv", read);
    m_world.Step();
    // Neither the empty field, which is not a number, nor the missing file may reach the callback,
    // so the count stays at 1.
    EXPECT_EQ(calls, 1);

    EXPECT_EQ(TextFileHandler::ReadStringFromTextFile("table.csv"), "a,b\n1,");
    EXPECT_EQ(TextFileHandler::ReadStringFromTextFile("none.csv"), "");
    EXPECT_TRUE(Logged("Path Does Not Exist : none.csv"));
}
