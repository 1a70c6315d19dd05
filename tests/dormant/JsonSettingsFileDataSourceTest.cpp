/*
 * Serves a settings file after a failed first request and checks which values are picked by their
 * conditions.
 */
#include "dormant/common/services/JsonSettingsFileDataSource.h"

#include "common/content/ContentTest.h"

using engine::data::Json;

class JsonSettingsFileTest : public ContentTest {};

TEST_F(JsonSettingsFileTest, TriesAgainAndPicksValuesByPlatformAndVersion)
{
    common::JsonSettingsFileDataSource settings(300);
    const std::pair<std::string, bool> conditions[] = {
        {"and|300", true}, {"and|301", false}, {"ios|default", false}, {"web", false}, {"", true},
    };
    Json file = Json::Parse(R"({"plain":2.5,"object":{"a":1},"first":[["web",1],["default",2],["and",3]]})");
    // A condition becomes a list with one pair, [condition, true], so GetBool falls back to false
    // when it doesn't hold.
    for (const auto& [condition, holds] : conditions)
        file.Set("if " + condition, Json::Array().Add(Json::Array().Add(condition).Add(true)));

    std::vector<bool> answers;
    settings.LoadRemoteConfig([&](bool success) { answers.push_back(success); });
    // The first answer is an error; the source has to ask again by itself, and the callback comes
    // once, with the final success.
    EXPECT_TRUE(Serve("", "500 Broken").starts_with("GET /client_config.json?c="));
    Serve(file.Write());
    ASSERT_TRUE(RunUntil([&] { return !answers.empty(); }));
    EXPECT_EQ(answers, std::vector{true});

    for (const auto& [condition, holds] : conditions)
        EXPECT_EQ(settings.GetBool("if " + condition, false), holds) << condition;
    EXPECT_EQ(settings.GetDouble("plain", 0), 2.5);
    EXPECT_EQ(settings.GetSerializedObject("object")["a"].Int(), 1);
    // Both "default" and "and" hold here; the earlier pair wins, so the value is 2 and not 3.
    EXPECT_EQ(settings.GetInt("first", 0), 2);
    EXPECT_TRUE(settings.GetString("first", "", true).starts_with(R"([["web",1])"));
    EXPECT_EQ(settings.GetString("absent", "default"), "default");
}
