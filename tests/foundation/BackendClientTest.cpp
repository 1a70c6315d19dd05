/*
 * Checks what an answer is still worth when something happened between sending and judging. A
 * question is outdated once goods have moved, while a claim still counts. After a sign-in nothing
 * counts any more, and the kind of request, the user and the way it ended decide between late and
 * outdated.
 */
#include "foundation/BackendClient.h"

#include "foundation/RequestSignature.h"

using foundation::GoodsWatch;
using foundation::RequestEnd;
using foundation::RequestSignature;
using foundation::SignIn;
using foundation::Transmission;
using enum Transmission::Answer;

TEST(Transmission, AnAnswerIsWorthLessAfterASignIn)
{
    const RequestSignature claim{.command = "claim"};
    const RequestSignature setting = RequestSignature{.command = "set"}.ThatMovesNothing();
    const RequestSignature question{.command = "getCoins"};
    const RequestSignature login{.command = "login"};
    // Named like a question, but marked as moving goods, so a move reported meanwhile does not
    // spoil its answer.
    const RequestSignature questionWithLeftovers = RequestSignature{.command = "getPlan"}.ThatMovesGoods();

    const auto nothing = [] {};
    const auto another = [] { SignIn::Begin(6); };
    const auto sameAgain = [] { SignIn::Begin(5); };
    const struct {
        const RequestSignature& request;
        std::function<void()> meanwhile;
        Transmission::Answer answer;
        bool isUnknown = false;
        RequestEnd end = RequestEnd::Unreachable;
    } cases[] = {
        {claim, nothing, Counts},
        {claim, GoodsWatch::ReportMove, Counts},
        {claim, sameAgain, IsLate, true},
        {claim, another, IsLate},
        {setting, sameAgain, IsOutdated},
        {setting, sameAgain, IsLate, false, RequestEnd::Succeeded},
        {setting, another, IsLate},
        {question, nothing, Counts},
        {question, GoodsWatch::ReportMove, IsOutdated},
        {question, GoodsWatch::ReportBalance, Counts},
        {login, GoodsWatch::ReportMove, IsOutdated},
        {question, sameAgain, IsOutdated},
        {question, another, IsLate},
        {questionWithLeftovers, GoodsWatch::ReportMove, Counts},
        {questionWithLeftovers, sameAgain, IsLate},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(std::to_string(&each - cases));
        int unknown = 0;
        const engine::Owner listener;
        RequestSignature::OutcomeUnknown.Add(&listener, [&](const std::string&) { ++unknown; });
        // The order matters: the transmission has to start after this sign-in and before the
        // event, because Judge compares the state at its start with the present one.
        SignIn::Begin(5);
        const Transmission sent;
        each.meanwhile();
        EXPECT_EQ(sent.Judge(each.request, {.end = each.end}), each.answer);
        // The flag compares as 0 or 1, so a second report for the same request would fail as well.
        EXPECT_EQ(unknown, each.isUnknown);
    }
}
