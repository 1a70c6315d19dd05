/*
 * Compares the exact JSON text that the command builders put into RequestData, key order included,
 * without sending anything.
 */
#include "common/comm/MainCommands.h"

using common::comm::MainCommands;
using engine::data::Json;

TEST(MainCommandsTest, LeaveOutWhatIsNotKnown)
{
    // Token, sender ids and metadata are empty here, so bTn, sId and mDa are left out, while
    // numbers stay as 0 and iCe as an empty string.
    EXPECT_EQ(MainCommands::ClaimBonus({.type = 12}).RequestData.Write(),
              R"({"bTe":12,"bSTe":0,"nFs":0,"iCe":"","eUD":{"uRe":0},"iRm":0})");
    EXPECT_EQ(
        MainCommands::ClaimBonus(
            {.type = 8, .token = "t", .senderIds = {"7", "9"}, .isRedeem = true, .imsMetadata = "m"})
            .RequestData.Write(),
        R"({"bTe":8,"bSTe":0,"nFs":0,"iCe":"","bTn":"t","eUD":{"uRe":0,"sId":["7","9"]},"iRm":1,"mDa":"m"})");
    EXPECT_EQ(MainCommands::UpdateUserAvatar(Json::Object(), "", false).RequestData.Write(), R"({"avr":{}})");
    // A null user id keeps its key and is written as null, unlike the empty texts that are left
    // out elsewhere.
    EXPECT_EQ(MainCommands::SendLoggingData(1002003, 2, nullptr, "User", "log").RequestData.Write(),
              R"({"aVn":1002003,"plm":2,"uId":null,"tId":"User","lDa":"log"})");
    EXPECT_EQ(MainCommands::IMSPullRequest(5, {}).RequestData.Write(), R"({"eId":5})");
}

TEST(MainCommandsTest, AdsHaveACodeForTheirPrecision)
{
    const std::pair<const char*, int> cases[] = {{"publisher_defined", 1}, {"undefined", 4}, {"Exact", 5}};
    for (const auto& [precision, code] : cases)
        EXPECT_EQ(MainCommands::SendAdData("RV", 0.25, precision).RequestData["ePe"].Int(), code);
}
