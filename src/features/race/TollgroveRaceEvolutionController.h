#pragma once

#include "features/framework/screen/FeatureController.h"
#include "features/framework/util/FeatureTimer.h"
#include "features/race/RaceRestComms.h"

namespace features::race {

// Keeps the player's race and runs its screen. The player races against others towards a number of wins or
// coins, and the first three get prizes.
class TollgroveRaceEvolutionController : public FeatureController {
public:
    TollgroveRaceEvolutionController(const GameAdapters& host, std::string restClientHost);

    Event<> OnPlanChanged;         // another race, or another status of it
    Event<> OnPlanProgressChanged; // the racers have advanced
    Event<> OnAssignedToRace;
    Event<> OnTableConfigsChanged; // other tables count for the race

    // --- the race as it stands
    const std::optional<RacePlanModel>& ActivePlan() const { return m_activePlan; }
    const RaceProgressModel* Progress() const; // null until the server has sent it
    const RacerData* TryGetRacer(size_t index) const;
    const std::optional<TablePlanConfigModel>& TableConfigs() const { return m_tableConfigs; }
    RaceStatus Status() const { return m_activePlan ? m_activePlan->raceStatus : RaceStatus::None; }
    bool IsAssignedToRace() const;
    // When the time has just run out, the racers are still those of a moment before.
    bool AreRacersCurrent() const;
    bool HasPrize() const;     // The race is over, and the player can collect something.
    bool IsRaceActive() const; // The player runs in a race that does not end in a moment.
    bool CanStartAnew() const; // after this race
    bool CanJoin() const;
    // Whether there is something to open: a race to join, to run or to finish.
    bool IsFeatureButtonActive() const { return IsAssignedToRace() || CanJoin(); }
    int64_t RaceRemainingSeconds() const; // 0 unless the player runs

    // --- requests
    Task<> GetRacePlan();
    // The screen moves the racers from where it has shown them last. It forgets that place unless the
    // previous balances are kept.
    Task<bool> GetPlanProgress(bool shouldKeepPreviousBalance);

    // Changes the race as a tester asks, and shows it anew.
    Task<> Cheat(Query<Json> cheat);

    // --- the screen
    // Opens the race, or joins the one that is on offer. With `showJoinScreen` the player is asked first.
    Task<> OpenRacePopup(bool showJoinScreen);
    Task<> AssignToRace();
    Task<> CollectRaceReward();
    Task<> OnRacersMoveEnd(); // a race that is over shows the result then
    Task<> StartNextRace(bool showJoinScreen);

    // Shows the racer's portrait, which only the host can draw.
    virtual void TrySetAvatar(const Ref<SceneObject>& container, size_t index) = 0;
    // Returns the number of his skin's colour: light, medium, dark or white.
    virtual size_t SkinOf(size_t index) const = 0;
    virtual std::string GetUserName() const = 0;

protected:
    // Credits the prize at once. It flies from the container, if there still is one.
    virtual Task<> DeliverPrize(Ref<SceneObject> container, RaceCollectionModel prize) = 0;
    virtual void OnPlanUpdated() {}
    virtual void OnFirstPlace() {}

    Task<> Refresh() override { return GetRacePlan(); }
    void ForgetPlan() override;
    std::string ClosedMessage() const override { return "This race has ended."; }
    Task<bool> PrepareScreen() override;
    std::string SkinPath() const override;
    Task<TemplatePointer> FindScreen() override;
    Task<TemplatePointer> FindInfo() override;
    void FillScreen(const Ref<SceneObject>& content) override;
    void OnErrorReceived(const std::string& command, const std::string& error, const Failure& why) override;

private:
    void UpdatePlan(RacePlanModel plan);
    void UpdateProgress(RaceProgressModel progress);
    Task<> GetTableConfig();
    void UpdateTableConfigs();
    void ClearTableConfigs();
    void DropPlan();
    Task<> GetNextRace();
    void OnRaceTimeEnded();
    bool IsResultMissing() const;
    void AskForResult();
    void TryCloseLounge();
    void OnScreenClosed();

    std::optional<RacePlanModel> m_activePlan;
    std::optional<TablePlanConfigModel> m_tableConfigs;
    bool m_isLossConfirmed = false; // the next race is asked for when the player leaves
    bool m_isConfirmingLoss = false;
    bool m_isJoining = false; // from the screen
    std::string m_shownSkinPath;
    foundation::NextQuestion m_nextResult{[this] {
        if (IsResultMissing()) // The next race may have begun.
            GetPlanProgress(!IsOpen());
    }};
    FeatureTimer m_raceTimer;
    FeatureTimer m_lastEntryTimer;
};

}
