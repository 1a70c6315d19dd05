#include "server/net/Repetitions.h"

#include "server/net/RestApi.h"

namespace server {

namespace {

// The client tries three times, and waits 30 seconds for each answer.
constexpr std::chrono::seconds longestRetry{100};
constexpr std::chrono::hours remembered{24};

// The metadata of a marketing zone changes with each use, so no later request has the same body.
bool NamesOneUse(const std::string& body)
{
    return !Json::TryParse(body)["mDa"].Text().empty();
}

}

void Repetitions::Remember(const Attempt& attempt, const Json& answer, Time now)
{
    std::erase_if(m_completed, [now](const auto& each) { return now - each.second.time > remembered; });
    m_completed.insert_or_assign({attempt.player, attempt.path, attempt.body},
                                 Completed{attempt, answer, now});
}

std::optional<Json> Repetitions::AnswerTo(const Attempt& attempt, Time now) const
{
    const auto found = m_completed.find({attempt.player, attempt.path, attempt.body});
    if (found == m_completed.end() || !found->second.IsRepeatedBy(attempt, now))
        return std::nullopt;
    // A login in between has brought the goods, and the client would add them once more.
    const Completed& completed = found->second;
    return attempt.session == completed.attempt.session ? completed.answer : Refusal(Refused::AlreadyDone);
}

bool Repetitions::Completed::IsRepeatedBy(const Attempt& other, Time now) const
{
    // HTTP libraries repeat an attempt unchanged, and a retry may overtake the attempt that it replaces.
    if (other.stamp > 0 && other.stamp <= attempt.stamp &&
        std::chrono::milliseconds(attempt.stamp - other.stamp) < longestRetry)
        return true;
    return other.isRetry && (now - time < longestRetry || NamesOneUse(other.body));
}

}
