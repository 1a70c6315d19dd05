/*
 * Answers for a social network that isn't there. Calls with an Answer end in AnswerLater with a
 * fixed reply, either an error or a cancelled dialog, while events go straight to Report.
 */
#include "engine/device/SocialNetwork.h"

#include "engine/device/Reports.h"

namespace engine::device {

using data::Json;

namespace {

constexpr const char* service = "social network";
constexpr const char* notConnected = "No social network is connected on this machine";

}

void LocalSocialNetwork::AnswerLater(Answer answer, Reply reply)
{
    // The lambda owns both callback and reply, because the caller's are gone when it runs.
    Later(this, [answer = std::move(answer), reply = std::move(reply)] { answer(reply); });
}

void LocalSocialNetwork::Init(std::function<void()> done)
{
    Later(this, [this, done = std::move(done)] {
        // Set before done runs, so that done already finds IsInitialised true.
        m_isInitialised = true;
        done();
    });
}

void LocalSocialNetwork::ReportActivation()
{
    Report(service, Json::Object({{"event", "activation"}}));
}

void LocalSocialNetwork::LogEvent(const std::string& name, std::optional<float> sum, const Json& parameters)
{
    Json values = Json::Object({{"event", name}, {"parameters", parameters}});
    // An event without a sum gets no "sum" key, which keeps it distinct from a sum of 0.
    if (sum)
        values.Set("sum", *sum);
    Report(service, values);
}

void LocalSocialNetwork::SignIn(const std::vector<std::string>&, Answer answer)
{
    AnswerLater(std::move(answer), {.error = notConnected});
}

void LocalSocialNetwork::GraphRequest(const std::string&, Method, Answer answer)
{
    AnswerLater(std::move(answer), {.error = notConnected});
}

void LocalSocialNetwork::ShowRequestDialog(const AppRequest&, Answer answer)
{
    // The empty object is valid JSON, but has no "to" list.
    AnswerLater(std::move(answer), {.raw = "{}", .cancelled = true});
}

void LocalSocialNetwork::ShareToFeed(const std::string&, Answer answer)
{
    AnswerLater(std::move(answer), {.error = notConnected});
}

void LocalSocialNetwork::Pay(const Payment&, Answer answer)
{
    AnswerLater(std::move(answer), {.raw = "{}", .cancelled = true});
}

}
