/*
 * Serves requests, dialogs, shares and payments from one queue, in the order of the calls and
 * whatever their kind. Take notes what was asked and uses up one reply. Signing in bypasses the
 * queue and is answered at once with a fixed reply through AnswerLater.
 */
#pragma once

#include "engine/device/SocialNetwork.h"

#include <deque>

// A social network that answers with prepared replies, in order. Without one it stays silent.
class ScriptedSocialNetwork final : public engine::device::LocalSocialNetwork {
public:
    void SignIn(const std::vector<std::string>&, Answer answer) override
    {
        isSignedIn = true;
        AnswerLater(std::move(answer), {.raw = R"({"access_token":"secret-token"})"});
    }
    void SignOut() override { isSignedIn = false; }
    bool IsSignedIn() const override { return isSignedIn; }

    void GraphRequest(const std::string& path, Method, Answer answer) override
    {
        Take(path, std::move(answer));
    }
    void ShowRequestDialog(const AppRequest& request, Answer answer) override
    {
        Take(request.data, std::move(answer));
    }
    void ShareToFeed(const std::string& url, Answer answer) override { Take(url, std::move(answer)); }
    void Pay(const Payment& payment, Answer answer) override { Take(payment.productUrl, std::move(answer)); }

    bool isSignedIn = true;
    std::deque<Reply> replies;
    std::vector<std::string> asked;

private:
    void Take(const std::string& question, Answer answer)
    {
        // Noted before the queue is checked, so that questions without a reply show up in the list
        // too.
        asked.push_back(question);
        if (replies.empty())
            return;
        // The reply is handed over before pop_front destroys it.
        AnswerLater(std::move(answer), replies.front());
        replies.pop_front();
    }
};
