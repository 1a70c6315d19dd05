#include "engine/WorldTest.h"
#include "engine/core/Jobs.h"
#include "engine/data/Files.h"
#include "engine/device/CrashReports.h"
#include "engine/device/RemoteSettings.h"
#include "engine/device/Reports.h"
#include "support/TemporaryFolder.h"

#include <fstream>

namespace engine::device {

class ServicesTest : public WorldTest {
protected:
    ServicesTest() { data::SetDataFolder(m_folder.path); }

    TemporaryFolder m_folder;
};

TEST_F(ServicesTest, RemoteSettingsAreReadAfterFetchAndActivation)
{
    const std::string file = m_folder.path + "/settings.json";
    std::ofstream(file) << R"({"text":"a b","number":50000.0,"flag":true,"list":[1],"none":null})";
    LocalRemoteSettings service(file);
    std::vector<std::string> answers;
    const auto answer = [&](const std::string& error) { answers.push_back(error); };

    // Posted as a job, the fetch begins inside the first step. Its answer may come in the second
    // step at the earliest, even though the file is read locally.
    Post([&] { service.Fetch(answer); });
    m_world.Step();
    EXPECT_EQ(service.LastStatus(), RemoteSettings::Status::Pending);
    EXPECT_TRUE(answers.empty()) << "an answer comes in a later frame";
    m_world.Step();
    EXPECT_EQ(service.LastStatus(), RemoteSettings::Status::Success);
    // Fetched values stay hidden until they are activated.
    EXPECT_EQ(service.Text("text"), std::nullopt);

    service.Activate(answer);
    m_world.Run(1);
    EXPECT_EQ(answers, (std::vector<std::string>{"", ""}));
    EXPECT_EQ(service.Text("text"), "a b");
    // A whole number loses its fraction, a list comes back as JSON text, and null counts as
    // missing.
    EXPECT_EQ(service.Text("number"), "50000");
    EXPECT_EQ(service.Text("flag"), "true");
    EXPECT_EQ(service.Text("list"), "[1]");
    EXPECT_EQ(service.Text("none"), std::nullopt);
    EXPECT_EQ(service.Text("missing"), std::nullopt);
}

TEST_F(ServicesTest, AFailedFetchKeepsWhatIsActive)
{
    const std::string file = m_folder.path + "/settings.json";
    LocalRemoteSettings service(file);
    std::vector<std::string> answers;
    const auto answer = [&](const std::string& error) { answers.push_back(error); };
    // The temporary stream closes at the end of its statement, so the content is in the file
    // before Fetch reads it. Activate gets an empty callback, so only the fetches add to the
    // answers.
    const auto fetch = [&](const char* content) {
        std::ofstream(file) << content;
        service.Fetch(answer);
        m_world.Run(0.1);
        service.Activate({});
        m_world.Run(0.1);
    };

    // The file does not exist yet, which gives the first of the two failures. The other is the
    // JSON that breaks off after its colon.
    service.Fetch(answer);
    m_world.Run(1);
    fetch(R"({"a":1})");
    fetch(R"({"a":)");
    ASSERT_EQ(answers.size(), 3);
    EXPECT_NE(answers[0], "");
    EXPECT_EQ(answers[1], "");
    EXPECT_NE(answers[2], "");
    EXPECT_EQ(service.LastStatus(), RemoteSettings::Status::Failure);
    // Activating after the failed fetch has not replaced the value from the good one.
    EXPECT_EQ(service.Text("a"), "1");
}

TEST_F(ServicesTest, CrashReportsGoToTheReportFileLineByLine)
{
    LocalCrashReports service;
    // The wall clock counts milliseconds, so the last three digits, 123, show up as the fraction
    // in each line.
    Clock::SetWall(1'700'000'000'123);
    CrashReports::Instance()->SetPlayerId("42");
    // The line end in the value is escaped in the JSON, so one report still takes one line.
    CrashReports::Instance()->SetValue("balance", "1\n000");
    CrashReports::Instance()->ReportError("it broke", "here");
    EXPECT_EQ(
        data::ReadFile(reportFile),
        R"({"time":"2023-11-14 22:13:20.123","service":"crashes","player":"42"})"
        "\n"
        R"({"time":"2023-11-14 22:13:20.123","service":"crashes","key":"balance","value":"1\n000"})"
        "\n"
        R"({"time":"2023-11-14 22:13:20.123","service":"crashes","error":"it broke","stackTrace":"here"})"
        "\n");
}

TEST_F(ServicesTest, ReportingNeverFailsItsCaller)
{
    // A folder in the place of the report file makes it impossible to write there. The failure
    // goes to the log and not to the caller.
    std::filesystem::create_directory(m_folder.path + "/" + std::string(reportFile));
    EXPECT_NO_THROW(LocalCrashReports().SetValue("level", "3"));
    EXPECT_TRUE(Logged(reportFile));
}

}
