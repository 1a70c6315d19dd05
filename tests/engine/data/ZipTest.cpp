/*
 * Unpacks archives with Unzip and checks the files, the refusals and the behaviour on damage. The
 * embedded archive is shared by all three tests: it is read whole, read under a size limit, and
 * cut or changed at each byte. MakeZip builds the small archives for the other cases.
 */
#include "engine/data/Zip.h"

#include "engine/data/Crypto.h"
#include "server/net/MakeZip.h"
#include "support/ErrorText.h"

namespace engine::data {

namespace {

// Made by another program: a compressed file, a folder, a stored file, and a comment at the end.
const std::string foreign = *FromBase64(
    "UEsDBBQAAAAIAAAAIQBObLwoCgAAAFgCAAAMAAAAYi9zZWNvbmQudHh0y8vPG4WjkOoQAFBLAwQUAAAAAAAAACEAAAAAAAAAAAAA"
    "AAAAAgAAAGIvUEsDBBQAAAAAAAAAIQBX7nGSBQAAAAUAAAAFAAAAYS50eHRmaXJzdFBLAQIUAxQAAAAIAAAAIQBObLwoCgAAAFgC"
    "AAAMAAAAAAAAAAAAAACAAQAAAABiL3NlY29uZC50eHRQSwECFAMUAAAAAAAAACEAAAAAAAAAAAAAAAAAAgAAAAAAAAAAAAAAgAE0"
    "AAAAYi9QSwECFAMUAAAAAAAAACEAV+5xkgUAAAAFAAAABQAAAAAAAAAAAAAAgAFUAAAAYS50eHRQSwUGAAAAAAMAAwCdAAAAfAAA"
    "AAgAYSByZW1hcms=");

TEST(ZipTest, ReadsFilesInTheOrderOfTheList)
{
    // The folder entry is not returned, so three entries give two files.
    const auto files = Unzip(foreign);
    ASSERT_EQ(files.size(), 2U);
    EXPECT_EQ(files[0].name, "b/second.txt");
    EXPECT_EQ(files[0].content.size(), 600U);
    EXPECT_TRUE(files[0].content.ends_with("nono"));
    EXPECT_EQ(files[1].content, "first");
}

TEST(ZipTest, RefusesWhatNoHonestArchiveHolds)
{
    EXPECT_EQ(Unzip(MakeZip({{"a", "1"}})).size(), 1U);
    for (const char* name : {"../a", "b/../../a", "/a", ""})
        EXPECT_THROW(Unzip(MakeZip({{name, "1"}})), Error) << name;
    EXPECT_THROW(Unzip(MakeZip({{"a", "1"}, {"a", "2"}})), Error);
    // The limit counts the unpacked bytes of all files together: 600 + 5 = 605, so 604 is one too
    // few.
    EXPECT_THROW(Unzip(foreign, 604), Error) << "unpacks to 605";

    std::string changed = MakeZip({{"a", "content"}});
    // The size stays the same, so only the checksum can tell that the content differs.
    changed[changed.find("content")] = 'C';
    EXPECT_EQ(ErrorText([&] { Unzip(changed); }), "a: It is damaged.");
}

// Every cut and every changed byte gives the files or an Error, never more.
TEST(ZipTest, SurvivesDamage)
{
    for (size_t i = 0; i < foreign.size(); ++i) {
        std::string changed = foreign;
        // Inverting all eight bits makes sure that the byte differs from before.
        changed[i] = char(~changed[i]);
        for (const std::string& bytes : {foreign.substr(0, i), changed}) {
            try {
                Unzip(bytes, 1 << 20);
            } catch (const Error&) {
            }
        }
    }
}

}

}
