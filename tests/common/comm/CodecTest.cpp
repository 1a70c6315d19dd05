/*
 * Covers the text form of game messages: a code of two characters and an optional list in braces,
 * whose fields are texts or further lists. Encoder writes it, Decoder reads it into an MMessage,
 * and the getters of the message convert a field only when asked for it. The cases also settle
 * which malformed payloads are still read and which end in an Error.
 */
#include "common/comm/Codec.h"

#include "engine/core/Error.h"
#include "engine/data/Format.h"

namespace common {

using namespace std::literals;
using engine::Error;
using engine::data::Format;

namespace {

std::string Shown(std::string_view payload)
{
    return Format("{0}", Decoder::Decode(payload));
}

TEST(CodecTest, WritesWhatTheServerReads)
{
    EXPECT_EQ(Encoder::Encode(MMessage("XX")), "XX");
    EXPECT_EQ(Encoder::Encode(MMessage("XX", {""})), "XX{}");
    EXPECT_EQ(Encoder::Encode(MMessage("C4", {77, CompositeParam({3, "AS"}), CompositeParam()})),
              "C4{77,{3,AS},{}}");
    // Flags are written as 1 and 0. The last number is -2^40, which takes more than 32 bits.
    EXPECT_EQ(Encoder::Encode(MMessage("CE", {"G", true, false, int64_t(-1) << 40})),
              "CE{G,1,0,-1099511627776}");
    // Braces and commas inside a text would be read as the structure of a list, so they give way
    // to round brackets and to U+201A, which looks like a comma.
    EXPECT_EQ(Encoder::Encode(MMessage("CA", {"a {b}, שלום"})), "CA{a (b)\u201A שלום}");
}

TEST(CodecTest, ReadsEveryFormOfAList)
{
    // A plain field counts once a comma or a closing brace ends it, so {a,b without its end yields
    // only a. Text right beside a nested list is dropped, and so is whatever follows the end of
    // the outer list. A byte that isn't valid UTF-8 becomes U+FFFD.
    const std::pair<const char*, const char*> cases[] = {
        {"XX", ""},
        {"XX{}", ""},
        {"C4{1,,2}", "1,,2"},
        {"C4{1,}", "1,"},
        {"C4{,}", ","},
        {"C4{{}}", "{}"},
        {"C4{{a},b}", "{a},b"},
        {"C4{{a},{b,{c}}}", "{a},{b,{c}}"},
        {"C4{ a }", " a "},
        {"C4{ab{c}}", "{c}"},
        {"C4{{a}b,c}", "{a},c"},
        {"C4{1}{2}", "1"},
        {"C4{1}xyz", "1"},
        {"C4{a,b", "a"},
        {"C4{a", ""},
        {"C4{{a,b", "{a}"},
        {"C4{é,\xFF}", "é,\uFFFD"},
    };
    for (const auto& [payload, params] : cases)
        EXPECT_EQ(Shown(payload),
                  Format("[Message: code={0}, params={1}]", std::string_view(payload, 2), params));

    // Both print alike, but a missing list has no fields, while an empty one has a single empty
    // field.
    EXPECT_EQ(Decoder::Decode("XX").params.size(), 0u);
    EXPECT_EQ(Decoder::Decode("XX{}").params.size(), 1u);
    // The code is cut after two characters if a list follows. Without a list, as in C4abc below,
    // extra characters are refused.
    EXPECT_EQ(Decoder::Decode("C100{1}").code, "C1");
    for (const char* payload : {"", "C", "é", "C4abc", "C4a,b}", "C4}"})
        EXPECT_THROW(Decoder::Decode(payload), Error) << payload;
}

TEST(CodecTest, RefusesListsThatWouldFillTheStack)
{
    // With the two characters of the code, 65'533 braces make 65'535 bytes, the longest message
    // that a length of two bytes can announce.
    const auto nested = [](int depth) { return "C4" + std::string(size_t(depth), '{'); };
    EXPECT_NO_THROW(Decoder::Decode(nested(Decoder::deepestList)));
    EXPECT_THROW(Decoder::Decode(nested(Decoder::deepestList + 1)), Error);
    EXPECT_THROW(Decoder::Decode(nested(65'533)), Error);
}

TEST(MMessageTest, ReadsFieldsAsNumbersAndFlags)
{
    const MMessage message = Decoder::Decode("C4{ 42 ,9000000000,1.5,-1,0,,x,{7,{8}}}");
    EXPECT_EQ(message.GetInt(0), 42);
    EXPECT_EQ(message.GetLong(1), 9'000'000'000);
    EXPECT_EQ(message.GetFloat(2), 1.5f);
    // Here -1 counts as true and 0 as false; the empty field 5 is an error below, not false.
    EXPECT_TRUE(message.GetBool(3));
    EXPECT_FALSE(message.GetBool(4));
    EXPECT_EQ(message.GetString(0), " 42 ");
    // Further indexes lead into nested lists: field 7 is {7,{8}}, so (7, 0) is 7 and (7, 1) is the
    // list {8}.
    EXPECT_EQ(message.GetInt(7, 0), 7);
    EXPECT_EQ(message.GetComp(7, 1).GetString(0), "8");

    EXPECT_THROW(message.GetInt(1), Error); // more than fits
    EXPECT_THROW(message.GetBool(5), Error);
    EXPECT_THROW(message.GetInt(6), Error);
    EXPECT_THROW(message.GetInt(7), Error);
    EXPECT_THROW(message.GetInt(7, 1), Error);
    EXPECT_THROW(message.GetComp(0), Error);
    EXPECT_THROW(message.GetString(8), Error);
    EXPECT_THROW(message.Get(-1), Error);
}

TEST(MMessageTest, TellsWhatIsThere)
{
    const MMessage message = Decoder::Decode("C4{a,,{},{{},,},{b,{c}}}");
    // A list that holds nothing but empty fields and empty lists is empty itself, as field 3
    // shows. The last entry asks for field 5, which doesn't exist and counts as empty too.
    const bool isEmpty[] = {false, true, true, true, false, true};
    for (int x = 0; x < 6; x++)
        EXPECT_EQ(message.IsEmpty(x), isEmpty[x]) << x;
    EXPECT_FALSE(message.IsEmpty(4, 1));
    EXPECT_TRUE(message.IsEmpty(4, 2));
    EXPECT_THROW(message.IsEmpty(0, 0), Error);
    EXPECT_TRUE(message.IsEmptyComp(3));
    EXPECT_TRUE(message.IsEmptyComp(9));
    EXPECT_THROW(message.IsEmptyComp(0), Error);
    EXPECT_TRUE(message.IsComp(4, 1));
    EXPECT_FALSE(message.IsComp(4, 0));
    EXPECT_THROW(message.IsComp(5), Error);
    // ContainsComp takes a missing field for "no list", where IsComp throws.
    EXPECT_FALSE(message.ContainsComp(5));
    EXPECT_TRUE(message.ContainsComp(2));
}

TEST(MMessageTest, ReadsWholeLists)
{
    const MMessage message = Decoder::Decode("C4{{1,,3},{,},{{1,2},{},{3}},{1,{2}}}");
    // Lists of numbers leave out empty fields, so positions may shift; lists of strings keep them.
    // Likewise, the matrix of numbers below loses its empty row, while the matrix of strings keeps
    // three.
    EXPECT_EQ(message.GetComp(0).ToIntList(), (std::vector{1, 3}));
    EXPECT_EQ(message.GetComp(0).ToFloatList(), (std::vector{1.0f, 3.0f}));
    EXPECT_EQ(message.GetComp(0).ToStringList(), (std::vector<std::string>{"1", "", "3"}));
    EXPECT_TRUE(message.GetComp(1).ToIntList().empty());
    EXPECT_EQ(message.GetComp(2).ToIntMatrix(), (std::vector<std::vector<int>>{{1, 2}, {3}}));
    EXPECT_EQ(message.GetComp(2).ToStringMatrix().size(), 3u);
    EXPECT_THROW(message.GetComp(3).ToIntList(), Error);
    EXPECT_THROW(message.GetComp(3).ToIntMatrix(), Error);
}

TEST(MMessageTest, LogsHideSecrets)
{
    // A secret is masked only when the message is formatted for reading; the encoder still sends
    // its real value.
    const MMessage message("C1", {5, SimpleParam::Secret("token")});
    EXPECT_EQ(engine::data::Format("{0}", message), "[Message: code=C1, params=5,***]");
    EXPECT_EQ(Encoder::Encode(message), "C1{5,token}");
}

}

}
