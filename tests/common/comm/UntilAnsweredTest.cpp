/*
 * Checks that a question which has failed is asked again by itself until a readable answer comes,
 * even a refusal, or a login begins.
 */
#include "common/comm/UntilAnswered.h"

#include "common/comm/BackendTest.h"
#include "foundation/SignIn.h"

namespace common {

TEST_F(BackendTest, AQuestionIsRepeatedUntilItIsAnsweredOrALoginComes)
{
    RestClient client(Deployment::Current().mainBackend);
    std::string answers;
    const auto ask = [&] {
        answers.clear();
        UntilAnswered(client,
                      RequestSignature{.command = "getCoins"}.Then(
                          &m_owner, [&](bool success, const Json&) { answers += success ? '+' : '-'; }));
        for (int attempt = 0; attempt < 3; attempt++) {
            m_server.AnswerHttp(Http("", "503 Busy"));
            WaitUntil([&] { return !answers.empty() || m_server.HasCaller(0); });
        }
        // The caller hears of the first failure at once, and no repetition comes before the
        // world's time moves on.
        EXPECT_EQ(answers, "-");
        EXPECT_FALSE(m_server.HasCaller(50));
    };
    for (const char* reply : {R"({"getCoins":{"sts":"S"}})", R"({"getCoins":{"sts":"F","eNr":1}})"}) {
        ask();
        m_world.Run(2);
        m_server.AnswerHttp(Http(reply));
        // The second sign is the answer to the repetition. After it, even a run of 10 must bring
        // no further question.
        WaitUntil([&] { return answers.size() == 2; });
        m_world.Run(10);
        EXPECT_FALSE(m_server.HasCaller(50));
    }
    ask();
    // The repetition is still pending here, and the login has to cancel it.
    foundation::SignIn::Begin(5);
    m_world.Run(10);
    EXPECT_FALSE(m_server.HasCaller(50));
    EXPECT_EQ(m_told, "");
}

}
