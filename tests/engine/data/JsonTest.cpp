/*
 * Pins how Json reads, builds and writes values. Bool, Int, Long, Double and Text are lenient and
 * fall back to a default, while Need and NeedArray throw and name the member. Likewise Parse
 * throws on bad text, where TryParse returns a missing value. Copies are independent of each
 * other, and limits on depth keep hostile or broken text from exhausting the stack.
 */
#include "engine/data/Json.h"

#include "support/ErrorText.h"

namespace engine::data {

TEST(Json, KeepsOrderAndTellsAbsentKindsApart)
{
    Json json = Json::Parse(R"({"b":1,"a":null,"c":[],"e":"","f":{}})");
    EXPECT_EQ(json.Write(), R"({"b":1,"a":null,"c":[],"e":"","f":{}})");
    EXPECT_EQ(json["a"].GetKind(), Json::Kind::Null);
    EXPECT_EQ(json["c"].GetKind(), Json::Kind::Array);
    // A member that is absent is Missing and one that says null is Null. Both count as false and
    // as empty, so Has is the way to tell them apart.
    EXPECT_EQ(json["d"].GetKind(), Json::Kind::Missing);
    EXPECT_TRUE(json.Has("a"));
    EXPECT_FALSE(json["a"]);
    EXPECT_FALSE(json.Has("d"));
    for (const char* key : {"a", "c", "d", "e", "f"})
        EXPECT_TRUE(json[key].IsEmpty()) << key;
    EXPECT_FALSE(json["b"].IsEmpty());
}

TEST(Json, ReadsLeniently)
{
    // The default of -1 shows where a value does not fit. Fractions are cut toward zero, so -7.9
    // gives -7, and a text counts as a number if all of it is one, blanks aside. An int out of
    // range gives the default, while Long stops at 10 to the power of 15: 9007199254740993 reads
    // as 1000000000000000.
    struct {
        const char* text;
        bool flag;
        int small;
        int64_t large;
        double number;
        const char* asText;
    } cases[] = {
        {"7", true, 7, 7, 7, "7"},
        {"-7.9", true, -7, -7, -7.9, "-7.9"},
        {R"(" 12 ")", true, 12, 12, 12, " 12 "},
        {R"("12.7")", true, 12, 12, 12.7, "12.7"},
        {R"("12x")", false, -1, -1, -1, "12x"},
        {R"("")", false, -1, -1, -1, ""},
        {"5000000000", true, -1, 5000000000, 5e9, "5000000000"},
        {"999999999999999", true, -1, 999999999999999, 999999999999999, "999999999999999"},
        // Larger amounts would overflow in sums, and are limited. Their text stays exact.
        {"9007199254740993", true, -1, 1000000000000000, 9007199254740992.0, "9007199254740993"},
        {R"("-9223372036854775808")", true, -1, -1000000000000000, -9223372036854775808.0,
         "-9223372036854775808"},
        {"1e30", true, -1, -1, 1e30, "1000000000000000019884624838656"},
        {"true", true, -1, -1, -1, "true"},
        {R"("true")", true, -1, -1, -1, "true"},
        {"null", false, -1, -1, -1, "none"},
        {"[1]", false, -1, -1, -1, "none"},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.text);
        Json json = Json::Parse(expected.text);
        EXPECT_EQ(json.Bool(), expected.flag);
        EXPECT_EQ(json.Int(-1), expected.small);
        EXPECT_EQ(json.Long(-1), expected.large);
        EXPECT_EQ(json.Double(-1), expected.number);
        EXPECT_EQ(json.Text("none"), expected.asText);
    }
    Json number = Json::Parse("5");
    // Looking inside something that is no container gives a missing value again, so a chain of
    // lookups needs no checks between its steps.
    EXPECT_TRUE(number["a"][3]["b"].IsMissing());
    // Going through a number visits nothing, so the body must not run.
    for (const Json& item : number)
        FAIL() << item.Write();
}

TEST(Json, StrictReadingNamesTheMember)
{
    Json json = Json::Parse(R"({"quy":"x","gTe":5,"list":{}})");
    EXPECT_EQ(json.Need<int>("gTe"), 5);
    EXPECT_EQ(ErrorText([&] { json.Need<int>("quy"); }), "JSON: quy is text, which does not fit here");
    // The value was taken out of its object first, so the error no longer knows a name for it.
    EXPECT_EQ(ErrorText([&] { json["quy"].Need<int>(); }), "JSON: a value is text, which does not fit here");
    EXPECT_EQ(ErrorText([&] { json.Need<std::string>("pId"); }), "JSON: pId is missing");
    EXPECT_EQ(ErrorText([&] { json.NeedArray("list"); }), "JSON: list is an object, which does not fit here");
}

TEST(Json, PrintsNumbersInOneForm)
{
    // Whole numbers lose point and exponent, and minus zero its sign. The last one shows all
    // digits of the nearest double, which is why it ends in 83968.
    EXPECT_EQ(Json::Parse("[50000.0,1e3,-0.0,0.1,1.5e-7,123456789012345680000]").Write(),
              "[50000,1000,0,0.1,1.5e-07,123456789012345683968]");
    // Floats keep their short form, so 0.1f is not written as 0.10000000149. NaN has no form in
    // JSON and becomes null, and UINT64_MAX goes to the nearest double, 2 to the power of 64.
    EXPECT_EQ(Json::Array({0.1f, 9.99f, 2.0f, 16777216.0f, std::nan(""), UINT64_MAX}).Write(),
              "[0.1,9.99,2,16777216,null,18446744073709551616]");
}

TEST(Json, ReadsNumbersTooSmallToBeKept)
{
    // Both numbers are too small for a double. They must read as zero and not make the whole text
    // invalid.
    EXPECT_EQ(Json::Parse("[0." + std::string(1000, '0') + "1,1e-999999999]")[0].Double(), 0);
}

TEST(Json, AZeroByteDoesNotEndTheText)
{
    // The explicit length makes the zero byte part of the text. A parser that stopped there would
    // accept 123 and overlook the rest.
    EXPECT_THROW(Json::Parse(std::string("123\0", 4)), Error);
    EXPECT_THROW(Json::Parse(std::string("{} \0{}", 6)), Error);
    EXPECT_EQ(Json::Parse("123 \n").Int(), 123);
}

TEST(Json, Builds)
{
    std::optional<std::string> noText;
    Json json = Json::Object({{"plm", 2}, {"uId", noText}, {"ids", std::vector<int>{3, 4}}});
    // Setting an existing member keeps its place, so plm stays first. Setting a missing value adds
    // no member, which is why absent does not appear in the result.
    json.Set("name", "A\n\"é\"").Set("plm", 5).Set("absent", json["nothing"]).Remove("uId");
    EXPECT_EQ(json.Write(), R"({"plm":5,"ids":[3,4],"name":"A\n\"é\""})");
    EXPECT_EQ(Json::Object({{"a", Json::Array({1})}, {"b", Json::Object()}}).WriteIndented(),
              "{\n  \"a\": [\n    1\n  ],\n  \"b\": {}\n}");
    EXPECT_THROW(json.Add(1), ArgumentError);
    // A value that holds nothing yet becomes an object with its first member.
    EXPECT_EQ(Json().Set("a", true).Write(), R"({"a":true})");
}

TEST(Json, CopiesKeepTheirOwnValue)
{
    Json first = Json::Parse(R"({"a":{"b":[1]}})");
    Json inner = first["a"];
    // Both the list and the object around it are changed in copies, so the 2 must not show up in
    // first.
    inner.Set("b", Json(inner["b"]).Add(2));
    EXPECT_EQ(inner.Write(), R"({"b":[1,2]})");
    EXPECT_EQ(first.Write(), R"({"a":{"b":[1]}})");
    // The value goes in as it was before the call. Sharing it instead would make an object that
    // contains itself and could never be written out.
    first.Set("self", first);
    EXPECT_EQ(first.Write(), R"({"a":{"b":[1]},"self":{"a":{"b":[1]}}})");
}

TEST(Json, ParsingTellsThePlaceOfAnError)
{
    // Lines and columns count from 1: in the third line two blanks, the name, the colon and a
    // blank take 7 places, so x is at column 8.
    EXPECT_EQ(ErrorText([] { Json::Parse("{\n  \"a\": 1,\n  \"b\": x\n}"); }),
              "JSON, line 3, column 8: Invalid value.");
    EXPECT_TRUE(Json::TryParse("").IsMissing());
    // A second value after the first makes the text invalid, while the byte order mark in the next
    // line is skipped.
    EXPECT_TRUE(Json::TryParse("{} {}").IsMissing());
    EXPECT_TRUE(Json::TryParse("\xEF\xBB\xBF[]").IsArray());
}

TEST(Json, ReadsNamesThatWereCutInsideALetter)
{
    // Half of a surrogate pair becomes U+FFFD, and a full pair becomes its letter. Backslashes
    // have to be counted in pairs: in the third text the first one escapes the second, so ud83d is
    // plain text there.
    EXPECT_EQ(Json::Parse(R"(["Al\\\ud83d","\uD83D\uDE00\ud83d\n","\\ud83d","\ude00"])").Write(),
              "[\"Al\\\\\uFFFD\",\"\U0001F600\uFFFD\\n\",\"\\\\ud83d\",\"\uFFFD\"]");
    EXPECT_THROW(Json::Parse(R"(["\ud83d)"), Error);
}

TEST(Json, RefusesDeepNesting)
{
    auto nested = [](size_t depth) { return std::string(depth, '[') + std::string(depth, ']'); };
    EXPECT_EQ(Json::Parse(nested(200)).Write(), nested(200));
    EXPECT_THROW(Json::Parse(nested(201)), Error);
    // Five million open brackets must end in an Error. Recursion without a limit would overflow
    // the stack.
    EXPECT_THROW(Json::Parse(std::string(5'000'000, '[')), Error);
}

}
