/*
 * Checks signing in through Facebook and Apple, and the parameters that a link brings at launch.
 * ScriptedSocialNetwork answers from a list of replies, so each test sets the replies, makes the
 * request, steps the world and then looks at what the callback was given. The Apple tests use a
 * small service of their own that answers at once. Several tests also make sure that private
 * values from a reply do not reach the log.
 */
#include "common/platform/signIn/AppleController.h"
#include "common/platform/signIn/FacebookController.h"
#include "common/services/ExperimentsManager.h"
#include "common/services/StateController.h"
#include "common/startup/ExternalParamsManager.h"
#include "engine/WorldTest.h"
#include "support/MakePng.h"
#include "support/ScriptedSocialNetwork.h"

namespace common {

namespace {

class FacebookTest : public WorldTest {
protected:
    // Returns the width of the picture that is delivered, or 0.
    int Picture(const std::string& userId)
    {
        // Stays at -1 if the callback is never called, which differs from 0, the answer without a
        // picture.
        int width = -1;
        m_facebook->GetUserPicture(userId, 64, 64, true, &m_network, [&](const SpritePointer& picture) {
            width = picture ? int(picture->Size().x) : 0;
        });
        // The callback writes to the local width, so the world has to step before it is returned.
        m_world.Step();
        return width;
    }

    ScriptedSocialNetwork m_network;
    Ref<FacebookController> m_facebook = FacebookController::Instance();
};

TEST_F(FacebookTest, ReadsTheUsersDetailsOrSignsOut)
{
    // A null expectation means that the user ends up signed out. A missing middle name leaves no
    // double space, "female" is shortened to "F", and an unknown gender is empty, hence the space
    // at the end of "A B C ".
    const std::pair<ScriptedSocialNetwork::Reply, const char*> cases[] = {
        {{.raw = R"({"id":"7","first_name":"Ann","last_name":"Fay","gender":"female","email":"a@secret"})"},
         "Ann Fay F"},
        {{.raw = R"({"id":"7","first_name":"A","middle_name":"B","last_name":"C"})"}, "A B C "},
        {{.error = "expired"}, nullptr},
        {{.raw = R"({"id":"7"})", .cancelled = true}, nullptr},
        {{.raw = ""}, nullptr},
        {{.raw = R"({"first_name":"Nobody"})"}, nullptr},
    };
    for (const auto& [reply, expected] : cases) {
        // A failed case signs the user out, so each case signs in anew. The reply is set
        // afterwards, ready for the request for the details.
        m_facebook->Login(&m_network, [](bool success) { EXPECT_TRUE(success); });
        m_network.replies = {reply};
        std::vector<bool> answers;
        m_facebook->GetUserDetails(&m_network, [&](bool success) { answers.push_back(success); });
        m_world.Step();
        // Comparing the whole list also proves that the callback is called exactly once.
        EXPECT_EQ(answers, std::vector{expected != nullptr}) << reply.raw;
        EXPECT_EQ(m_facebook->IsLoggedIn(), expected != nullptr);
        const auto& user = m_facebook->UserFacebookData();
        EXPECT_EQ(user ? user->FullName() + " " + user->gender : "none", expected ? expected : "none");
    }
    // The word is part of the email address in the first reply.
    EXPECT_FALSE(Logged("secret"));
}

TEST_F(FacebookTest, ListsSurviveMissingMembersAndReportFailures)
{
    // The data of a request is JSON written inside a text and is parsed a second time. In "r2"
    // that text is broken, which costs the request its data but not its place in the list.
    m_network.replies = {
        {.raw = R"({"data":[{"id":"r1","data":"{\"type\":\"G\"}","from":{"id":"5","name":"Ann"},
                                            "created_time":"2026-01-02T03:04:05"}, {"id":"r2","data":"[1"}]})"},
        {.error = "offline"}};
    // Nothing at all means that the request failed; an empty list would mean that there are no
    // requests.
    std::vector<std::optional<FacebookController::Requests>> answers;
    // Both requests are made before the world steps, and the replies are handed out in order: the
    // list first, then the failure.
    for (int i = 0; i < 2; ++i)
        m_facebook->GetUserAppRequests(&m_network,
                                       [&](const auto& requests) { answers.push_back(requests); });
    m_world.Step();
    ASSERT_EQ(answers.size(), 2u);
    EXPECT_FALSE(answers[1]);
    const auto& requests = answers[0].value();
    EXPECT_EQ(requests.at(0)->data["type"].Text() + requests[0]->senderId, "G5");
    EXPECT_EQ(requests[0]->createTime, DateTime(2026, 1, 2, 3, 4, 5));
    EXPECT_TRUE(requests.at(1)->data.IsMissing());
    // Without a time in the reply the request has the default DateTime and is still delivered.
    EXPECT_EQ(requests[1]->createTime, DateTime());
}

TEST_F(FacebookTest, KeepsTheFiftyNewestPictures)
{
    // A picture 8 wide is taken for a placeholder and the second reply cannot be decoded, so both
    // give 0.
    m_network.replies = {{.raw = MakePng(8)}, {.raw = "no image"}};
    EXPECT_EQ(Picture("placeholder"), 0);
    EXPECT_EQ(Picture("placeholder"), 0);
    // Users 0 to 50 are 51 pictures, one more than are kept, so the picture of user 0 is dropped.
    for (int user = 0; user <= 50; ++user) {
        m_network.replies = {{.raw = MakePng(10 + user)}};
        Picture(std::to_string(user));
    }
    // The width of 11 is 10 + 1, from the first delivery, so this one comes from memory.
    EXPECT_EQ(Picture("1"), 11);
    m_network.replies = {{.raw = MakePng(99)}};
    // Picture 0 has to be fetched again and takes the new width of 99 in place of 10.
    EXPECT_EQ(Picture("0"), 99);
}

TEST_F(FacebookTest, TellsHowAPaymentEnded)
{
    // A payment that was only initiated is reported as late and not as failed. A cancelled reply
    // counts as cancelled although it carries an error too, and a reply with nothing in it is a
    // failure.
    const std::pair<ScriptedSocialNetwork::Reply, const char*> cases[] = {
        {{.raw = R"({"status":"completed","payment_id":12,"signed_request":"secret"})"}, "paid 12"},
        {{.raw = R"({"status":"initiated"})"}, "late"},
        {{.raw = R"({"status":"failed"})"}, "failed"},
        {{.raw = "{}", .error = "closed", .cancelled = true}, "cancelled"},
        {{}, "failed"},
    };
    for (const auto& [reply, expected] : cases) {
        m_network.replies = {reply};
        std::string outcome;
        m_facebook->PurchaseItem("a&b", "1", &m_network, [&](const FacebookController::Purchase& purchase) {
            outcome = purchase.success       ? "paid " + purchase.paymentId
                      : purchase.latePayment ? "late"
                      : purchase.canceled    ? "cancelled"
                                             : "failed";
        });
        m_world.Step();
        EXPECT_EQ(outcome, expected);
    }
    // The "&" in the item must be escaped as %26, or the rest of its name would be read as another
    // parameter.
    EXPECT_EQ(m_network.asked.back(), "/gameProduct.php?oId=a%26b&v=1");
    EXPECT_FALSE(Logged("secret"));
}

using AppleTest = WorldTest;

TEST_F(AppleTest, RemembersTheUserUntilTheCredentialIsRevoked)
{
    using State = engine::device::AppleSignIn::CredentialState;
    // Answers within the call, so no step of the world is needed. Only the sign-in with a prompt
    // knows a user, and the credential state can be changed between calls.
    struct Service : engine::device::AppleSignIn {
        void SignIn(Answer answer) override
        {
            answer(Credential{"a1", "Ann", "Fay", "a@b", "token", "code"}, "");
        }
        void QuickSignIn(Answer answer) override { answer(std::nullopt, "nobody"); }
        void GetCredentialState(const std::string&, StateAnswer answer) override { answer(state, ""); }
        std::optional<CredentialState> state = CredentialState::Authorized;
    } service;
    // Holds the stored details of the user, which the checks below read back.
    const auto state = SceneObject::Make("state")->Add<StateController>();
    // "no answer" would remain if the callback were not called, which is not the same as "nobody".
    const auto signIn = [&](bool prompt) {
        std::string user = "no answer";
        AppleController::Instance()->SignInWithApple(
            prompt, &service, [&](const auto& data) { user = data->signedIn ? data->userId : "nobody"; });
        return user;
    };

    EXPECT_EQ(signIn(false), "nobody");
    EXPECT_EQ(signIn(true), "a1");
    // No prompt is needed once the user is stored and the credential is authorized.
    EXPECT_EQ(signIn(false), "a1");
    // With a transferred or an unknown state the user is not signed in, but the stored name stays;
    // only Revoked erases it.
    for (const std::optional<State> doubtful : {std::optional(State::Transferred), std::optional<State>()}) {
        service.state = doubtful;
        EXPECT_EQ(signIn(false), "nobody");
        EXPECT_EQ(state->GetAppleUserValue("AppleFirstName"), "Ann");
    }
    service.state = State::Revoked;
    EXPECT_EQ(signIn(false), "nobody");
    EXPECT_EQ(state->GetAppleUserValue("AppleUserId") + state->GetAppleUserValue("AppleFirstName"), "");
}

using LaunchParametersTest = WorldTest;

TEST_F(LaunchParametersTest, EachLinkCountsOnceAndReplacesTheLast)
{
    const auto parameters = SceneObject::Make("parameters")->Add<ExternalParamsManager>();
    parameters->InitParamsWithPushUrl("game://open?bc=%41&iNTn=x");
    // The value is given as it stands in the link; decoded, %41 would be "A".
    EXPECT_EQ(parameters->GetBonus(), "%41");
    parameters->InitParamsWithPushUrl("game://open?bc=%41&iNTn=x");
    // The same link a second time brings no bonus, while its other parameter can still be read.
    EXPECT_EQ(parameters->GetBonus(), std::nullopt);
    EXPECT_EQ(parameters->GetParam("iNTn", false), "x");
    parameters->Follow("game://open?bc=%41&iNTn=x");
    EXPECT_EQ(parameters->GetBonus(), "%41") << "it may be for another player";

    parameters->InitParamsWithPushUrl("game://open?bc=A=B");
    // A second "=" in the value makes the bonus unreadable.
    EXPECT_EQ(parameters->GetBonus(), std::nullopt);
    // The new link has no such parameter, and the one from the link before is gone with it.
    EXPECT_EQ(parameters->GetParam("iNTn", false), std::nullopt);
}

}

}
