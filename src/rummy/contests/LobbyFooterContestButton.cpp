/*
 * Puts a contests button in the lobby footer, with the time to the nearest contest end and a badge
 * that counts the contests waiting to be claimed. Two events drive it: changed contest data
 * rechecks the activation and updates the button, and new claim data renews the badge. Both read
 * the shared contest list or the controller afresh, so the button holds no contest data of its
 * own.
 */
#include "cardGames/contests/ContestsController.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/DateUtils.h"
#include "rummy/lobby/footer/FooterWidgets.h"
#include "rummy/lobby/footer/LobbyFooterBaseButton.h"

namespace rummy {

namespace {

// The slate on the shelf. It counts down to the end of the first contest, and the prizes that wait.
class LobbyFooterContestButton final : public LobbyFooterBaseButton {
    COMPONENT(LobbyFooterContestButton)

public:
    int GetMinLevel() const override { return ContestsController::Instance()->Min_contests_level; }
    // The whole list counts here, not just the ongoing contests, so the button can be active while
    // the countdown is 0.
    bool IsFeatureActive() const override { return !Contests().AllContests().empty(); }

private:
    static ContestsList& Contests() { return *ModelManager::Instance()->m_contestList; }

    std::string SettingsPrefix() const override { return "contest"; }
    void ListenForActivation() override
    {
        Contests().OnContestDataChanged.Add(this, &LobbyFooterContestButton::CheckActivation);
    }
    void SetListeners() override
    {
        Contests().OnContestDataChanged.Add(this, &LobbyFooterContestButton::UpdateButton);
        ContestsController::Instance()->On_ClaimDataAvailble.Add(
            this, &LobbyFooterContestButton::InitializeNotifications);
    }
    void OnClick() override
    {
        ReportClick("Contest");
        ContestsController::Instance()->ShowContestsPopup();
    }
    int64_t GetRemainingSeconds() const override
    {
        // Zero also means "none found yet", so the first positive time is taken whatever its size.
        // With -5, 300 and 120 seconds, least goes 0, 300, 120.
        int64_t least = 0;
        for (const auto& contest : Contests().OngoingContests()) {
            const int64_t seconds = DateUtils::TotalSeconds(int64_t(contest->m_endTime));
            if (seconds > 0 && (least == 0 || seconds < least))
                least = seconds;
        }
        return least;
    }
    void InitializeNotifications() override
    {
        m_notificationBadge->SetNotification(int(ContestsController::Instance()->ToClaimContests().size()));
    }
    void SetProgressBar() override {}
    // The other contests and the prizes remain.
    void HandlePlanEnded() override { UpdateButton(); }
};

REGISTER_COMPONENT(LobbyFooterContestButton)

}

}
