/*
 * Opens the store's review form in two steps, fetching an info string and launching with it, where
 * each step wraps a store callback in a Completion whose failure reaches OpenReviewPrompt as an
 * exception.
 */
#include "common/platform/review/PlayStoreIAR.h"

#include "common/base/Log.h"
#include "engine/device/StoreReview.h"

namespace common {

using engine::device::StoreReview;

REGISTER_COMPONENT(PlayStoreIAR)

Task<> PlayStoreIAR::OpenReviewPrompt(Callback<bool> onReviewPromptOpened)
{
    Log("Asking for a rating inside the game");
    // Names the step in progress, so that the one catch block can log which of the two failed.
    const char* failure = "The store has no form for a rating: ";
    try {
        // The time limit covers only this request; the launch has none, as the player may keep the
        // form open.
        const std::string info = co_await RequestReviewInfo().Within(infoTimeout);
        failure = "The form for a rating did not open: ";
        co_await LaunchPromptRoutine(info);
    } catch (const std::exception& error) {
        LogWarning(failure + std::string(error.what()));
        co_return onReviewPromptOpened(false);
    }
    Log("The form for a rating has opened");
    onReviewPromptOpened(true);
}

Task<std::string> PlayStoreIAR::RequestReviewInfo()
{
    const Completion<std::string> answer;
    StoreReview::Instance()->RequestInfo([answer](const std::string& info, const std::string& error) {
        error.empty() ? answer.Set(info) : answer.Fail(error);
    });
    co_return co_await answer;
}

Task<> PlayStoreIAR::LaunchPromptRoutine(std::string info)
{
    const Completion<> answer;
    StoreReview::Instance()->Launch(
        info, [answer](const std::string& error) { error.empty() ? answer.Set() : answer.Fail(error); });
    co_await answer;
}

}
