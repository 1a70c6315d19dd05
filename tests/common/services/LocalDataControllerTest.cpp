/*
 * Checks the remote settings, which are fetched first and handed out by a later load, and the
 * experiments, which choose an action by group. The fixture's Load and Offer provide values; the
 * tests then read them as various types, with a default that shows when a value is not usable.
 * Listeners count how often they hear of a load, so that its order with the fetch can be checked.
 */
#include "common/services/LocalDataController.h"

#include "SettingsTest.h"
#include "common/services/ExperimentsManager.h"

using common::ExperimentsManager;
using engine::data::Json;

namespace {

struct Listener : engine::Owner {
    void Hear() { ++heard; }
    int heard = 0;
};

}

TEST_F(SettingsTest, EachReadHasItsWayAndItsDefault)
{
    Load(Json::Parse(R"({
        "IMSTrackingUrlClicks": "https://x", "emptied": "", "half": "2.5", "other": 3.5, "huge": 1e12, "word": "many",
        "yes": "Yes", "no": 0, "on": true, "record": "{\"Paying\": 3}", "broken": "{\"Paying\": "
    })"));
    const auto settings = Settings::Instance();
    // Dots are left out of the key, so this finds IMSTrackingUrlClicks.
    EXPECT_EQ(settings->GetSetting("IMS.TrackingUrl.Clicks", "none"), "https://x");
    EXPECT_EQ(settings->GetSetting("absent", "none"), "none");
    EXPECT_EQ(settings->GetSetting("emptied", "none"), "none");

    // Halves go to the even neighbour: 2.5 to 2 and 3.5 to 4. A number too large for an int and a
    // text that is no number give the default.
    const std::tuple<const char*, int> numbers[] = {
        {"half", 2}, {"other", 4}, {"huge", -7}, {"word", -7}, {"absent", -7}};
    for (const auto& [key, expected] : numbers)
        EXPECT_EQ(settings->GetSettingAsInt(key, -7), expected) << key;
    EXPECT_EQ(settings->GetDouble("half", 0), 2.5);

    // Run with both defaults, as a single one could agree with the answer by chance.
    for (const bool otherwise : {true, false}) {
        EXPECT_TRUE(settings->GetSettingAsBool("yes", otherwise));
        EXPECT_TRUE(settings->GetSettingAsBool("on", otherwise));
        EXPECT_FALSE(settings->GetSettingAsBool("no", otherwise));
        EXPECT_EQ(settings->GetSettingAsBool("word", otherwise), otherwise);
        EXPECT_EQ(settings->GetSettingAsBool("absent", otherwise), otherwise);
    }
    EXPECT_EQ(settings->GetSerializedObject("record")["Paying"].Int(), 3);
    EXPECT_TRUE(settings->GetSerializedObject("broken").IsMissing());
}

TEST_F(SettingsTest, ALoadBeforeTheFetchHasEndedAnswersNo)
{
    Offer(Json::Object({{"level", 5}}));
    const auto settings = Settings::Instance();
    Listener early;
    Listener late;
    settings->AddRemoteSettingsLoadedListener(&early, &Listener::Hear);
    std::vector<bool> answers;
    const auto note = [&](bool success) { answers.push_back(success); };

    // The fetch is still under way: the answer is no, yet those already listening are told. The
    // late listener is added after this load and hears nothing until the next.
    settings->LoadRemoteConfig(note);
    settings->AddRemoteSettingsLoadedListener(&late, &Listener::Hear);
    EXPECT_EQ(answers, std::vector{false});
    EXPECT_EQ(early.heard, 1);
    EXPECT_EQ(late.heard, 0);
    EXPECT_EQ(settings->GetSettingAsInt("level", 1), 1);

    m_world.Run(0.1);
    EXPECT_EQ(settings->GetSettingAsInt("level", 1), 5) << "readable, though nobody was told";
    EXPECT_EQ(early.heard, 1);

    settings->LoadRemoteConfig(note);
    EXPECT_EQ(answers, (std::vector{false, true}));
    EXPECT_EQ(early.heard, 2);
    EXPECT_EQ(late.heard, 1);
    Listener last;
    // After a load that succeeded, a new listener is told at once.
    settings->AddRemoteSettingsLoadedListener(&last, &Listener::Hear);
    EXPECT_EQ(last.heard, 1);
}

TEST_F(SettingsTest, AFailedFetchLeavesTheDefaults)
{
    Settings::Instance(); // without a file
    m_world.Run(0.1);
    bool success = false;
    Settings::Instance()->LoadRemoteConfig([&](bool answer) { success = answer; });
    EXPECT_TRUE(success) << "the fetch has ended";
    EXPECT_EQ(Settings::Instance()->GetSetting("level", "1"), "1");
    EXPECT_TRUE(Logged("Fetching the remote settings failed"));
}

TEST_F(WorldTest, ExperimentsChooseByGroup)
{
    engine::SceneObject::Make("experiments")->Add<ExperimentsManager>();
    const auto experiments = ExperimentsManager::Instance();
    experiments->LoadExperiments(Json::Parse(R"([{"id": "14", "vVe": 2}, {"id": 15, "vVe": 3},
        {"id": "16", "vVe": 4}, {"id": "16", "vVe": 0}, {"id": "20", "vVe": 4}])"));
    EXPECT_EQ(experiments->GetValue("16"), 0) << "the last one counts";
    EXPECT_EQ(experiments->GetValue("99"), 1);

    // Value 2 takes the first alternative and 3 the second. The first action is left for 0, for
    // the 1 given to an unknown id, and for 4, which has no alternative here.
    const std::pair<const char*, std::string> chosen[] = {
        {"14", "b"}, {"15", "c"}, {"16", "a"}, {"20", "a"}, {"99", "a"}};
    for (const auto& [id, expected] : chosen) {
        std::string choice;
        const auto choose = [&](const char* what) { return [&choice, what] { choice += what; }; };
        experiments->With(id, choose("a"), {choose("b"), choose("c")});
        EXPECT_EQ(choice, expected) << id;
    }
}
