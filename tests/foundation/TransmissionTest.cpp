/*
 * Checks what the answer to a request is worth when a sign-in or a move of goods came in between.
 * Each case starts a transmission, lets the event happen and judges either a paid reply or a lost
 * one. After a sign-in of the same user, a paid claim can still be told, while a lost one is
 * reported as having an unknown outcome. The second test follows such a report: it changes how a
 * later refusal of the same claim is taken.
 */
#include "foundation/Transmission.h"

#include "engine/net/HttpClient.h"
#include "foundation/RequestSignature.h"

using foundation::GoodsWatch;
using foundation::RequestSignature;
using foundation::SignIn;
using foundation::Transmission;
using enum Transmission::Answer;

TEST(Transmission, AnAnswerIsWorthLessAfterASignIn)
{
    // A response left at its defaults stands for one that never arrived.
    const engine::net::HttpResponse lost{};
    const auto paid = [](const std::string& command) {
        return engine::net::HttpResponse{.outcome = engine::net::HttpResponse::Outcome::Answered,
                                         .status = 200,
                                         .body = "{\"" + command + "\":{\"sts\":\"S\"}}"};
    };
    const RequestSignature claim{.command = "claim"};
    const RequestSignature setting = RequestSignature{.command = "set"}.ThatMovesNothing();
    const RequestSignature question{.command = "getCoins"};
    const RequestSignature questionWithLeftovers = RequestSignature{.command = "getPlan"}.ThatMovesGoods();
    RequestSignature claimOfFeature = claim;
    // With this mark even a paid answer comes too late after the same user signs in again, and its
    // outcome is reported as unknown.
    claimOfFeature.isTakenLater = true;
    RequestSignature loginOfSession = setting;
    // Differs from the plain setting only in this mark, which turns outdated into late when the
    // reply is lost.
    loginOfSession.endsWithSignIn = true;

    const auto nothing = [] {};
    const auto another = [] { SignIn::Begin(6); };
    const auto sameAgain = [] { SignIn::Begin(5); };
    const struct {
        const RequestSignature& request;
        std::function<void()> meanwhile;
        bool isPaid;
        Transmission::Answer answer;
        bool isUnknown = false;
    } cases[] = {
        {claim, nothing, true, Counts},
        {claim, nothing, false, Counts},
        {claim, GoodsWatch::ReportMove, true, Counts},
        {claim, sameAgain, true, IsTold},
        {claim, sameAgain, false, IsLate, true},
        {claim, another, true, IsLate},
        {claim, another, false, IsLate},
        {claimOfFeature, sameAgain, true, IsLate, true},
        {setting, sameAgain, true, IsTold},
        {setting, sameAgain, false, IsOutdated},
        {setting, another, false, IsLate},
        {loginOfSession, sameAgain, false, IsLate},
        {question, nothing, true, Counts},
        {question, GoodsWatch::ReportMove, true, IsOutdated},
        {question, sameAgain, true, IsOutdated},
        {question, another, true, IsLate},
        {questionWithLeftovers, GoodsWatch::ReportMove, true, Counts},
        {questionWithLeftovers, sameAgain, false, IsLate},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(std::to_string(&each - cases));
        int unknown = 0;
        // A new listener for each round, so the count belongs to one case only.
        const engine::Owner listener;
        RequestSignature::OutcomeUnknown.Add(&listener, [&](const std::string&) { ++unknown; });
        SignIn::Begin(5);
        // Has to lie between the two events: it notes the state that Judge later compares with the
        // present one.
        const Transmission sent;
        each.meanwhile();
        EXPECT_EQ(sent.Judge(each.request, each.isPaid ? paid(each.request.command) : lost), each.answer);
        EXPECT_EQ(unknown, each.isUnknown);
    }
}

TEST(Transmission, ARefusalSaysNothingAboutAClaimThatMayHaveBeenPaid)
{
    // Asks for the same command each time and gets the same refusal. Only the prize id in the
    // request data differs.
    const auto answerTo = [](int prize) {
        const RequestSignature claim{.command = "claim",
                                     .requestData = engine::data::Json::Object({{"id", prize}})};
        return Transmission().Judge(claim, {.outcome = engine::net::HttpResponse::Outcome::Answered,
                                            .status = 200,
                                            .body = R"({"claim":{"sts":"F","eNr":1}})"});
    };
    RequestSignature{.command = "claim", .requestData = engine::data::Json::Object({{"id", 7}})}
        .ReportUnknownOutcome();
    // The claim for prize 7 may have been paid before, so its refusal proves nothing. Prize 8 was
    // never in doubt, and its refusal counts.
    EXPECT_EQ(answerTo(7), IsLate);
    EXPECT_EQ(answerTo(8), Counts);
    // The sign-in clears the doubt, so from here on a refusal of prize 7 counts again.
    SignIn::Begin(5);
    EXPECT_EQ(answerTo(7), Counts);
}
