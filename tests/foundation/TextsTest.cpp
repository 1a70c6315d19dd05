/*
 * Checks the masking of secrets in texts and the writing and reading of query strings.
 */
#include "foundation/HideSecrets.h"
#include "foundation/HttpUtils.h"

namespace foundation {

TEST(HideSecretsTest, MasksWhatIsCutOffToo)
{
    // A text may be cut at any point, even after a backslash, and the start of the value must not
    // show.
    for (const char* cut : {R"("lTn")", R"("lTn": )", R"("lTn":"a\)", R"("lTn":)"})
        EXPECT_EQ(HideSecrets(cut).find('a'), std::string::npos);
    EXPECT_EQ(HideSecrets(R"({"dId":123,"a":1})"), R"({"dId":"***","a":1})");
}

TEST(HttpUtilsTest, WritesAndReadsQueries)
{
    EXPECT_EQ(HttpUtils::CreateQueryParamsString({}, true), "");
    EXPECT_EQ(HttpUtils::CreateQueryParamsString({{"retry", "1"}, {"b", "x y"}, {"c", "~"}}, false),
              "?retry=1&c=~");
    EXPECT_EQ(HttpUtils::CreateQueryParamsString({{"b", "x y"}}, false), "");
    EXPECT_THROW(HttpUtils::CreateQueryParamsString({{"b", "x y"}}, true), engine::ArgumentError);
    // The last a wins and is not decoded. The b without a value, the c with two equal signs and
    // what follows the # are dropped.
    EXPECT_EQ(HttpUtils::ParseQueryParams("game://open?a=1&b&c=2=3&a=%20#d=1"), (QueryParams{{"a", "%20"}}));
    EXPECT_TRUE(HttpUtils::ParseQueryParams("game://open").empty());
}

}
