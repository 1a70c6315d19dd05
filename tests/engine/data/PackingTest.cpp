/*
 * Checks the packing of bytes: hashes, Base64, encryption and gzip, and then the random numbers.
 * Fixed results prove that others can read the output, and round trips prove that nothing is lost.
 * Damaged input has to throw or yield nothing, never a wrong result.
 */
#include "engine/core/Error.h"
#include "engine/data/Crypto.h"
#include "engine/data/Gzip.h"
#include "engine/data/Random.h"

#include <set>

namespace engine::data {

TEST(Crypto, HashesAndTexts)
{
    EXPECT_EQ(ToHex(Sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(ToBase64(Sha1("")), "2jmj7l5rSw0yVb/vlWAYkK/YBwk=");
    // Lengths from 0 to 3 meet each case of padding, and the last text has bytes above 127.
    for (std::string bytes : {"", "f", "fo", "foo", "\xFF\x80"})
        EXPECT_EQ(FromBase64(ToBase64(bytes)), bytes);
    EXPECT_EQ(FromBase64("Zm9v\r\nYmFy\n"), "foobar");
    // Padding that is missing, misplaced or alone is refused, and so are foreign signs and the
    // alphabet used in URLs.
    for (const char* text : {"R", "Zg", "Zg=", "Z===", "Zm=v", "====", "Zm9v{}==", "Zm-_"})
        EXPECT_FALSE(FromBase64(text)) << text;
}

TEST(Crypto, EncryptsAsOthersDo)
{
    const std::string key = "0123456789abcdef0123456789abcdef";
    const std::string firstBlock = "fedcba9876543210";
    EXPECT_EQ(ToBase64(Encrypt("{\"words\":[]}", key, firstBlock)), "tYrApoTfnxCaPkD9u73aWA==");
    // The lengths lie around the block size of 16. Even an empty text must encrypt to something,
    // since Decrypt refuses empty input below.
    for (size_t length : {0, 15, 16, 1000})
        EXPECT_EQ(Decrypt(Encrypt(std::string(length, 'x'), key, firstBlock), key, firstBlock),
                  std::string(length, 'x'));
    EXPECT_THROW(Decrypt("not a whole block", key, firstBlock), Error);
    EXPECT_THROW(Decrypt("", key, firstBlock), Error);
    EXPECT_THROW(Encrypt("x", "short", firstBlock), ArgumentError);
}

TEST(Gzip, PacksAndUnpacks)
{
    std::string text;
    for (int i = 0; i < 100'000; i++)
        text += std::to_string(i);
    std::string packed = Gzip(text);
    EXPECT_TRUE(IsGzip(packed));
    EXPECT_LT(packed.size(), text.size() / 2);
    EXPECT_EQ(Gunzip(packed, text.size()), text);
    // The second argument limits the unpacked size: the exact size passes, and one byte less
    // throws.
    EXPECT_THROW(Gunzip(packed, text.size() - 1), Error);
    EXPECT_EQ(Gunzip(Gzip("")), "");
    // Unpacking into a buffer needs its exact size. Too much room is an error as well, because the
    // rest would stay unfilled.
    for (const size_t size : {text.size() - 1, text.size(), text.size() + 1}) {
        std::vector<uint8_t> bytes(size);
        if (size == text.size()) {
            Gunzip(packed, bytes);
            EXPECT_TRUE(std::ranges::equal(bytes, text));
        } else {
            EXPECT_THROW(Gunzip(packed, bytes), Error) << size;
        }
    }

    // A gzip ends with 8 bytes of checksum and length. Cutting 5 leaves the content whole, so the
    // missing end itself has to be noticed.
    EXPECT_THROW(Gunzip(packed.substr(0, packed.size() - 5)), Error);
    packed[1000] ^= 1;
    EXPECT_THROW(Gunzip(packed), Error);
    EXPECT_THROW(Gunzip(""), Error);
    EXPECT_FALSE(IsGzip("\x1F"));
}

TEST(Random, RepeatsWithItsSeed)
{
    Random random(7);
    Random same(7);
    std::set<int> seen;
    for (int i = 0; i < 200; i++) {
        // The upper bound is excluded, so the numbers run from -2 to 2.
        int number = random.Next(-2, 3);
        EXPECT_EQ(number, same.Next(-2, 3));
        seen.insert(number);
        double fraction = random.Fraction();
        EXPECT_TRUE(fraction >= 0 && fraction < 1);
        // This value is drawn only to keep both generators in step. Without it their next numbers
        // would differ.
        same.Fraction();
    }
    EXPECT_EQ(seen, (std::set<int>{-2, -1, 0, 1, 2}));
    EXPECT_EQ(random.Next(0), 0);
    // An empty range gives its lower bound.
    EXPECT_EQ(random.Next(5, 5), 5);
    EXPECT_NE(Random(8).Next(1 << 30), Random(7).Next(1 << 30));
}

TEST(Random, MakesIds)
{
    std::string id = NewUuid();
    EXPECT_EQ(id.size(), 36);
    EXPECT_EQ(id[8], '-');
    // This digit is the version of the UUID, and 4 means a random one.
    EXPECT_EQ(id[14], '4');
    EXPECT_NE(id, NewUuid());
}

}
