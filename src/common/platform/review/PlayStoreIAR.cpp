#include "common/platform/review/PlayStoreIAR.h"

#include "common/base/Log.h"
#include "engine/device/StoreReview.h"

namespace common {

using engine::device::StoreReview;

REGISTER_COMPONENT(PlayStoreIAR)

Task<> PlayStoreIAR::OpenReviewPrompt(Callback<bool> onReviewPromptOpened)
{
    Log("PlayStoreIAR: OpenReviewPrompt, Starting in-app review flow.");
    const char* failure = "Failed to retrieve Review info for the user, reason: ";
    try {
        const std::string info = co_await RequestReviewInfo().Within(infoTimeout);
        failure = "Failed to open IAR prompt, reason ";
        co_await LaunchPromptRoutine(info);
    } catch (const std::exception& error) {
        LogWarning(failure + std::string(error.what()));
        co_return onReviewPromptOpened(false);
    }
    Log("PlayStoreIAR: LaunchPromptRoutine, in-app review popup launched.");
    onReviewPromptOpened(true);
}

Task<std::string> PlayStoreIAR::RequestReviewInfo()
{
    Log("PlayStoreIAR: RequestReviewInfo, Trying to get user review info.");
    const Completion<std::string> answer;
    StoreReview::Instance()->RequestInfo([answer](const std::string& info, const std::string& error) {
        error.empty() ? answer.Set(info) : answer.Fail(error);
    });
    co_return co_await answer;
}

Task<> PlayStoreIAR::LaunchPromptRoutine(std::string info)
{
    Log("PlayStoreIAR: LaunchPromptRoutine, trying to launch user in-app review popup.");
    const Completion<> answer;
    StoreReview::Instance()->Launch(
        info, [answer](const std::string& error) { error.empty() ? answer.Set() : answer.Fail(error); });
    co_await answer;
}

}
