#pragma once

#include "foundation/Callback.h"

namespace common {

// Opens the store's own prompt for a review.
class PlayStoreIAR final : public Component,
                           public SingleInstance<PlayStoreIAR, engine::InstancePolicy::FirstStays> {
    COMPONENT(PlayStoreIAR)

public:
    static constexpr double infoTimeout = 5;

    // Calls back with false whenever no prompt could be shown, and with true when it has closed.
    Task<> OpenReviewPrompt(Callback<bool> onReviewPromptOpened);

private:
    Task<std::string> RequestReviewInfo();
    Task<> LaunchPromptRoutine(std::string info);
};

}
