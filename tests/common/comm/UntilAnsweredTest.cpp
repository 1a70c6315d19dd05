#include "common/comm/UntilAnswered.h"

#include "common/comm/BackendTest.h"
#include "foundation/SignIn.h"

namespace common {

TEST_F(BackendTest, AQuestionIsRepeatedUntilItIsAnsweredOrALoginComes)
{
    RestClient client(Deployment::Current().mainBackend);
    const Query<int> question{{.command = "getCoins"},
                              [](const Json& reply) { return reply.Need<int>("coins"); }};
    std::string answers;
    const auto ask = [&] {
        answers.clear();
        UntilAnswered(client, question, &m_owner,
                      [&](const Outcome<int>& coins) { answers += coins ? '+' : '-'; });
        for (int attempt = 0; attempt < 3; attempt++) {
            m_server.AnswerHttp(Http("", "503 Busy"));
            WaitUntil([&] { return !answers.empty() || m_server.HasCaller(0); });
        }
        EXPECT_EQ(answers, "-");
        EXPECT_FALSE(m_server.HasCaller(50));
    };
    for (const auto& [reply, end] : {std::pair{R"({"getCoins":{"sts":"S","coins":5}})", "--+"},
                                     {R"({"getCoins":{"sts":"F","eNr":1}})", "---"}}) {
        ask();
        for (const char* each : {R"({"getCoins":{"sts":"S","coins":"many"}})", reply}) {
            m_world.Run(3);
            const size_t before = answers.size();
            m_server.AnswerHttp(Http(each));
            WaitUntil([&] { return answers.size() > before; });
        }
        EXPECT_EQ(answers, end);
        m_world.Run(10);
        EXPECT_FALSE(m_server.HasCaller(50)) << end;
    }
    ask();
    foundation::SignIn::Begin(5);
    m_world.Run(10);
    EXPECT_FALSE(m_server.HasCaller(50));
    EXPECT_EQ(m_told, "");
}

}
