/*
 * Keeps one plan, with the racers' progress inside it, and leads the player from joining to the
 * result and on to the next race. Answers enter through UpdatePlan and UpdateProgress, which set
 * the status, restart the timers and raise the events. When the time runs out, the race is
 * completed here first, and questions follow until the server's progress agrees. Then
 * OnRacersMoveEnd shows the prize or the loss, and collecting or leaving drops the plan and asks
 * for the next one. The plan can change or vanish during any co_await, so the status is checked
 * again afterwards.
 */
#include "features/race/TollgroveRaceEvolutionController.h"

#include "features/framework/util/TollgroveLogger.h"
#include "features/race/RaceContentContainer.h"
#include "features/race/RaceLounge.h"
#include "features/race/RacePanels.h"

namespace features::race {

namespace {

constexpr int lastSeconds = 2; // of a race, in which nothing new begins

}

TollgroveRaceEvolutionController::TollgroveRaceEvolutionController(const GameAdapters& host,
                                                                   std::string restClientHost)
    : FeatureController(host, "Race", std::move(restClientHost))
{
    m_raceTimer.OnPlanTimerEnd.Add(this, [this] { OnRaceTimeEnded(); });
    m_lastEntryTimer.OnPlanTimerEnd.Add(this, &TollgroveRaceEvolutionController::TryCloseLounge);
    OnClosePrompt.Add(this, &TollgroveRaceEvolutionController::OnScreenClosed);
}

// --- the race as it stands

const RaceProgressModel* TollgroveRaceEvolutionController::Progress() const
{
    // The pointer leads into the active plan, so it must not be kept across a co_await or an
    // update.
    return m_activePlan && m_activePlan->progress ? &*m_activePlan->progress : nullptr;
}

// Racer 0 is the player himself. An index beyond the list gives null.
const RacerData* TollgroveRaceEvolutionController::TryGetRacer(size_t index) const
{
    const auto* race = Progress();
    return race && index < race->racersData.size() ? &race->racersData[index] : nullptr;
}

bool TollgroveRaceEvolutionController::IsAssignedToRace() const
{
    // A completed race still counts, because its result has yet to be shown or collected.
    return Status() == RaceStatus::InProgress || Status() == RaceStatus::Completed;
}

bool TollgroveRaceEvolutionController::AreRacersCurrent() const
{
    return Progress() && Progress()->raceStatus == Status();
}

bool TollgroveRaceEvolutionController::HasPrize() const
{
    // The order matters: current racers imply a progress, and a progress has at least one racer,
    // so racer 0 is not null here.
    return Status() == RaceStatus::Completed && AreRacersCurrent() && !TryGetRacer(0)->goods.IsEmpty();
}

bool TollgroveRaceEvolutionController::IsRaceActive() const
{
    // With an end at 1000 this holds up to 997 and fails from 998 on.
    return Status() == RaceStatus::InProgress &&
           Clock::UnixSeconds() < m_activePlan->raceEndDate - lastSeconds;
}

// Needs an active plan. If there is a last entry date, it alone decides; otherwise the start of
// the next race must have come, and a start of 0 counts as come.
bool TollgroveRaceEvolutionController::CanStartAnew() const
{
    return m_activePlan->lastEntryDate > 0 ? Clock::UnixSeconds() < m_activePlan->lastEntryDate
                                           : m_activePlan->nextRaceStartDate <= Clock::UnixSeconds();
}

// A last entry date of 0 sets no limit.
bool TollgroveRaceEvolutionController::CanJoin() const
{
    return Status() == RaceStatus::Pending &&
           (m_activePlan->lastEntryDate == 0 || Clock::UnixSeconds() < m_activePlan->lastEntryDate);
}

int64_t TollgroveRaceEvolutionController::RaceRemainingSeconds() const
{
    return Status() == RaceStatus::InProgress
               ? std::max<int64_t>(m_activePlan->raceEndDate - Clock::UnixSeconds(), 0)
               : 0;
}

void TollgroveRaceEvolutionController::UpdatePlan(RacePlanModel plan)
{
    plan.raceStatus = StatusNow(plan.raceStatus, plan.raceEndDate);
    // A plan's reply brings no racers, so those of the same race are carried over before the old
    // plan is replaced. Another race starts without any.
    if (m_activePlan && m_activePlan->planId == plan.planId)
        plan.progress = m_activePlan->progress;
    m_activePlan = std::move(plan);
    m_plan = m_activePlan->planId;
    m_raceTimer.StartTimer(m_activePlan->raceEndDate);
    const int64_t next = m_activePlan->nextRaceStartDate;
    // A start in the future is waited for. One that has passed is asked about again only while
    // there is nothing to open, and a start of 0 means that no next race is known.
    if (next > Clock::UnixSeconds() || (next > 0 && !IsFeatureButtonActive()))
        m_nextPlan.AskAt(next);
    else
        m_nextPlan.Stop();
    // The last entry concerns only a player who has not joined yet.
    if (Status() == RaceStatus::Pending)
        m_lastEntryTimer.StartTimer(m_activePlan->lastEntryDate);
    else
        m_lastEntryTimer.RemoveTimer();
    UpdateTableConfigs();
    OnPlanUpdated();
    OnPlanChanged.Raise();
}

void TollgroveRaceEvolutionController::UpdateProgress(RaceProgressModel progress)
{
    // The plan may have been dropped while the question was under way.
    if (!m_activePlan)
        return;
    m_activePlan->raceEndDate = progress.raceEndDate;
    // Reads the progress before the next line moves it away. The plan may now say Completed while
    // the progress inside still says InProgress, and AreRacersCurrent rests on that difference.
    m_activePlan->raceStatus = StatusNow(progress.raceStatus, progress.raceEndDate);
    m_activePlan->progress = std::move(progress);
    m_raceTimer.StartTimer(m_activePlan->raceEndDate);
    UpdateTableConfigs(); // The server may let the race go on until the end of a match.
    OnPlanProgressChanged.Raise();
    AskForResult();
}

// This runs after every plan and progress, so tables that are already there are not asked for
// again.
void TollgroveRaceEvolutionController::UpdateTableConfigs()
{
    if (Status() != RaceStatus::InProgress)
        ClearTableConfigs();
    else if (!m_tableConfigs)
        GetTableConfig();
}

void TollgroveRaceEvolutionController::ClearTableConfigs()
{
    // The event is raised only if there were tables to lose.
    if (std::exchange(m_tableConfigs, std::nullopt))
        OnTableConfigsChanged.Raise();
}

void TollgroveRaceEvolutionController::ForgetPlan()
{
    DropPlan();
    OnPlanChanged.Raise();
}

// Does not raise OnPlanChanged, unlike ForgetPlan. The other callers fetch a plan next or are just
// doing so, and GetRacePlan raises it with or without an answer.
void TollgroveRaceEvolutionController::DropPlan()
{
    m_activePlan.reset();
    ClearTableConfigs();
}

// --- what the clock brings

void TollgroveRaceEvolutionController::OnRaceTimeEnded()
{
    // The timer is started for every plan, also for one that the player does not run in.
    if (Status() != RaceStatus::InProgress)
        return;
    // Only the plan's status changes, not that of the progress. So the racers stop being current,
    // and AskForResult finds the result missing.
    m_activePlan->raceStatus = RaceStatus::Completed;
    ClearTableConfigs();
    OnPlanChanged.Raise();
    AskForResult();
}

// Until the server has ended the race too, the racers are still those of a moment before.
bool TollgroveRaceEvolutionController::IsResultMissing() const
{
    return Status() == RaceStatus::Completed && !AreRacersCurrent();
}

// GetPlanProgress comes here whether it was answered or not, so the questions go on until the
// server's result is there and then stop.
void TollgroveRaceEvolutionController::AskForResult()
{
    if (IsResultMissing())
        m_nextResult.AskAt(m_activePlan->raceEndDate);
    else
        m_nextResult.Stop();
}

void TollgroveRaceEvolutionController::TryCloseLounge()
{
    if (Status() == RaceStatus::Pending && !CanJoin())
        ExitFeature();
    // Raised even if nothing was closed: the status is the same, but the race can no longer be
    // joined.
    OnPlanChanged.Raise();
}

// --- requests

Task<> TollgroveRaceEvolutionController::GetRacePlan()
{
    // The event is raised without an answer too, because OnErrorReceived may have dropped the plan
    // meanwhile.
    const auto plan = co_await Send(RaceRestComms::GetRacePlan());
    if (plan)
        UpdatePlan(*plan);
    else
        OnPlanChanged.Raise();
}

// Returns whether an answer came. PrepareScreen doesn't open a race without one.
Task<bool> TollgroveRaceEvolutionController::GetPlanProgress(bool shouldKeepPreviousBalance)
{
    const auto progress = co_await Send(RaceRestComms::GetPlanProgress(shouldKeepPreviousBalance));
    if (progress)
        UpdateProgress(*progress);
    else
        AskForResult();
    co_return progress.has_value();
}

Task<> TollgroveRaceEvolutionController::GetTableConfig()
{
    const auto configs = co_await Send(RaceRestComms::GetTableConfig());
    // The race may have ended during the request. Its tables were cleared then and must not come
    // back.
    if (!configs || Status() != RaceStatus::InProgress)
        co_return;
    m_tableConfigs = *configs;
    OnTableConfigsChanged.Raise();
}

Task<> TollgroveRaceEvolutionController::Cheat(Query<Json> cheat)
{
    co_await Send(cheat);
    // The cheat's own answer is ignored, and the race is read anew. A tester who is in no race
    // afterwards leaves the screen.
    co_await GetRacePlan();
    if (IsAssignedToRace())
        GetPlanProgress(false);
    else
        ExitFeature();
}

void TollgroveRaceEvolutionController::OnErrorReceived(const std::string& command, const std::string& error,
                                                       const Failure& why)
{
    // Other failures of this command leave the plan as it is.
    if (command == RaceRestComms::commandGetActivePlan && why.HasNothing()) {
        CloseAtPlanEnd();
        DropPlan();
    }
    FeatureController::OnErrorReceived(command, error, why);
}

// --- opening the screen

Task<> TollgroveRaceEvolutionController::OpenRacePopup(bool showJoinScreen)
{
    const bool isOpened = co_await OpenPopup(TollgrovePopupAddMode::ShowImmediatelyAndRemoveOther);
    if (isOpened && m_isJoining) // since before the player left and came back
        GetSubView<RaceEvolutionSearchingForOpponentsView>(true)->Show();
    else if (isOpened && !showJoinScreen && Status() == RaceStatus::Pending)
        AssignToRace();
}

Task<bool> TollgroveRaceEvolutionController::PrepareScreen()
{
    if (!m_activePlan) // The player has collected the prize and is quicker than the coins.
        co_await GetRacePlan();
    if (!IsFeatureButtonActive())
        co_return false;
    // StartNextRace compares this with the next race's skin to decide whether the screen can stay.
    m_shownSkinPath = SkinPath();
    // A race that can only be joined has no racers to show, so it opens without this request.
    co_return !IsAssignedToRace() || co_await GetPlanProgress(false);
}

std::string TollgroveRaceEvolutionController::SkinPath() const
{
    return m_activePlan ? m_activePlan->paths.loungePath : "";
}

Task<TemplatePointer> TollgroveRaceEvolutionController::FindScreen()
{
    co_return (co_await GetContentContainer<RaceContentContainer>())->RacePopupBase();
}

Task<TemplatePointer> TollgroveRaceEvolutionController::FindInfo()
{
    co_return (co_await GetContentContainer<RaceContentContainer>())->RaceInfoBasePopup();
}

void TollgroveRaceEvolutionController::FillScreen(const Ref<SceneObject>& content)
{
    content->GetBelow<RaceEvolutionLounge>(true)->Init(this);
}

void TollgroveRaceEvolutionController::OnScreenClosed()
{
    // A lost race stays until the player leaves. The flag is cleared at once, so the next race is
    // asked for once.
    if (std::exchange(m_isLossConfirmed, false))
        GetNextRace();
}

// --- joining, finishing and starting anew

Task<> TollgroveRaceEvolutionController::AssignToRace()
{
    // The server decides whether it is too late for a player who has asked during a match.
    if (Status() != RaceStatus::Pending || !IsInteractable())
        co_return;
    // Held across the waits below, so that a second tap ends at the check above.
    const auto lock = LockInteraction();
    if (IsOpen()) {
        m_isJoining = true;
        const double wait = GetSubView<RaceEvolutionSearchingForOpponentsView>(true)->Show();
        // Nothing has been sent yet, so a player who leaves during this wait has not joined.
        co_await engine::Seconds(wait);
        m_isJoining = IsOpen();
        if (!m_isJoining) // The player has left.
            co_return;
    }
    // From here on leaving no longer stops the joining. The flag stays set until the answer, so
    // that OpenRacePopup can show the search again.
    const auto progress = co_await Send(RaceRestComms::AssignUserToRace());
    m_isJoining = false;
    if (IsOpen())
        GetSubView<RaceEvolutionSearchingForOpponentsView>(true)->Hide();
    if (!progress) { // The player may have joined, and only the answer was lost.
        co_await GetRacePlan();
        if (IsAssignedToRace())
            GetPlanProgress(false);
        else if (!CanJoin()) // It has ended since it was offered.
            CloseAtPlanEnd();
        co_return;
    }
    // UpdateProgress leaves this timer alone, so it is removed here.
    m_lastEntryTimer.RemoveTimer();
    UpdateProgress(*progress);
    OnAssignedToRace.Raise();
}

Task<> TollgroveRaceEvolutionController::OnRacersMoveEnd()
{
    if (!IsOpen() || Status() != RaceStatus::Completed || !AreRacersCurrent())
        co_return;
    // Racer 0 exists, since the racers are current. A winner collects by himself through
    // CollectRaceReward, whereas a loss is confirmed below without his help.
    if (!TryGetRacer(0)->goods.IsEmpty()) {
        if (const auto collection = GetSubView<RaceEvolutionCollectionView>(true))
            collection->Show();
        co_return;
    }
    if (const auto loss = GetSubView<RaceEvolutionLosingScreenView>(true))
        loss->Show();
    // The first call finds false and goes on to confirm. A later one only shows the loss again.
    if (std::exchange(m_isLossConfirmed, true))
        co_return;
    // Holds GetNextRace back until the answer is there, even if the player leaves at once.
    m_isConfirmingLoss = true;
    m_plan.reset(); // The player sees the result even if the server has forgotten the race.
    const auto consolation = co_await Send(RaceRestComms::CollectPrize(false));
    m_isConfirmingLoss = false;
    if (consolation && !consolation->goods.IsEmpty())
        co_await DeliverPrize(nullptr, *consolation);
}

Task<> TollgroveRaceEvolutionController::CollectRaceReward()
{
    if (!IsInteractable())
        co_return;
    // Outlives the block below, whose end releases the lock. StartNextRace takes a lock of its
    // own.
    bool isFirst = false;
    {
        const auto lock = LockInteraction();
        const RacerData* racer = TryGetRacer(0);
        const RacerData player = racer ? *racer : RacerData(); // A new plan may arrive before the answer.
        auto prize = co_await Send(RaceRestComms::CollectPrize(true));
        if (!prize) {
            co_await GetRacePlan();
            // If the race is still completed, the prize is still due, and the player can try
            // again.
            if (Status() != RaceStatus::Completed) // The prize was paid, and only the answer was lost.
                ExitFeature();
            co_return;
        }
        isFirst = player.position == 1;
        if (prize->goods.IsEmpty()) // The answer may leave out what the player has seen.
            prize->goods = player.goods;
        // Dropped before the delivery, so that the same prize is not offered again while it is
        // still on its way.
        DropPlan();
        // The player may have left during the request. The prize is then delivered without a
        // container.
        const auto collection = IsOpen() ? GetSubView<RaceEvolutionCollectionView>(true) : nullptr;
        co_await DeliverPrize(collection ? collection->GoodsContainer() : nullptr, *prize);
    }
    if (isFirst)
        OnFirstPlace();
    StartNextRace(true);
}

// The server has none before it knows that the player has seen the loss.
Task<> TollgroveRaceEvolutionController::GetNextRace()
{
    DropPlan();
    const auto isConfirmed = [this] { return !m_isConfirmingLoss; };
    // The flag falls after a failed confirmation too, so this does not wait for a success.
    co_await Until(isConfirmed);
    co_await GetRacePlan();
}

// The screen stays, unless the next race looks different.
Task<> TollgroveRaceEvolutionController::StartNextRace(bool showJoinScreen)
{
    // Cleared first, or closing the screen below would make OnScreenClosed ask for the next race a
    // second time.
    m_isLossConfirmed = false;
    {
        // Released before AssignToRace below, which does nothing while the screen is locked.
        const auto lock = LockInteraction();
        co_await GetNextRace();
    }
    if (!IsOpen())
        co_return;
    if (!IsFeatureButtonActive()) { // The next one begins later.
        ExitFeature();
    } else if (Status() != RaceStatus::Pending || SkinPath() != m_shownSkinPath) {
        ExitFeature();
        // Opening anew runs PrepareScreen again, which fetches the racers of a race under way and
        // notes the new skin.
        OpenRacePopup(showJoinScreen);
    } else if (!showJoinScreen) {
        AssignToRace();
    }
}

}
