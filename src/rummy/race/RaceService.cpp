/*
 * Links the race with the lobby, the tables and the end of a match by describing it once to
 * FeatureService and answering its questions from one RummyRaceController. That controller is made
 * in Open and dropped in Reset, so it can be missing when a method runs, and the queries have an
 * answer for that case. Changes of the plan, its progress or the table configs all come out as
 * OnData. A separate command for "R2" adds what a match has earned to the controller's counter,
 * which ItemsWon reads.
 */
#include "rummy/race/RaceService.h"

#include "cardGames/match/MatchLife.h"
#include "common/comm/MatchCommand.h"
#include "common/marketing/IMSController.h"
#include "common/services/LocalDataController.h"
#include "engine/ui/Theme.h"
#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

REGISTER_COMPONENT(RaceService)

using features::race::RaceStatus;

namespace {

// Tells after a match what it has brought.
class RaceEndGameCommand final : public Command {
public:
    void Execute(const MMessage& message) override
    {
        // The amount is read from field 8 of the message. It is added to the counter, so several
        // messages in one match add up.
        constexpr int rewards = 8;
        const auto race = RummyRaceController::Instance();
        if (race && !message.IsEmpty(rewards)) {
            *race->wonInMatch += message.GetLong(rewards);
            if (LocalDataController::Instance()->GetSettingAsBool("RaceGetProgressOnEndGame", false))
                race->GetPlanProgress(true);
        }
        // This stands outside the condition, so the queue is enabled also for a message without an
        // amount or a player without a race.
        Manager().EnableCommandsQueue(QueueType(), "R2");
    }
    QueueTypes QueueType() const override { return QueueTypes::Game; }
};
const MatchCommand<RaceEndGameCommand> raceEndGame("R2");

}

void RaceService::OnCreated()
{
    FeatureService::OnCreated();
    const auto offer = [this](auto) {
        if (CanOpenScreen()) // The player has not asked for it, and needs no news of a race that has ended.
            Show(true);
    };
    Describe(
        {.name = "Race",
         .title = "Fell Race",
         .image = "thing/race",
         .service = "race",
         .number = 13,
         .minLevel = {"MinRaceLevel", 10},
         .button = {.view = "race/LobbyButton", .position = 5, .settings = "race"},
         .introduction = {.view = "RaceLobbyFTUE",
                          .shownFlag = "Race_FTUE_Shown",
                          .offSwitch = "isRaceFTUEDisabled"},
         .openers = {{.decision = marketing::Decision::OpenRace, .open = offer},
                     {.action = marketing::Action::OpenRacePopup, .open = [this](auto) { Show(false); }}},
         .mark = {.view = TableMarks::medal, .position = 4},
         .places = {{"Race", "race/TableBanner"}, {"RaceResults", "race/ResultsBanner"}},
         .item = {.sprite = "race/flag", .rowInResults = 6},
         .testersPanel = "race/RaceCheats"});
    // Carries out a wish to join that was made during the match. A wish made after the end is
    // handled by SetJoinAfterGame itself.
    MatchLife::MatchEnded.Add(this, [this](const MatchLife::MatchEnd&, const MatchLife::Hold&) {
        if (m_controller && m_controller->IsJoinAfterGame())
            m_controller->JoinAfterGame();
    });
    EndOfMatch::Planning.Add(this, &RaceService::PlanResults);
}

void RaceService::Open()
{
    // Later calls keep the controller, so the handlers are added once for each controller, while
    // the plan is asked for on every call.
    if (!m_controller) {
        m_controller = std::make_unique<RummyRaceController>();
        m_controller->OnPlanChanged.Add(this, [this] { OnData.Raise(); });
        m_controller->OnPlanProgressChanged.Add(this, [this] { OnData.Raise(); });
        m_controller->OnTableConfigsChanged.Add(this, [this] { OnData.Raise(); });
    }
    m_controller->GetRacePlan();
}

void RaceService::Show(bool showJoinScreen)
{
    if (m_controller)
        m_controller->OpenRacePopup(showJoinScreen);
}

void RaceService::PlanResults(EndOfMatch::Plan& plan)
{
    if (!m_controller)
        return;
    // Calls done right after raising the event, so this phase doesn't hold up the ones after it
    // until the standings have closed.
    const auto showStandings = [this](const Callback<>& done) {
        OnLeaderboardEndgamePhase.Raise();
        done();
    };
    plan.phases[EndOfMatch::Position::RaceLeaderboard] = {.play = {this, showStandings}};
    const auto* progress = m_controller->Progress();
    // The row is found by the position given in OnCreated, so a change there is followed here.
    // Without progress it doesn't count as an amount.
    for (EndOfMatch::SummaryRow& row : plan.rows)
        if (row.position == About().item.rowInResults)
            row.isAmount = progress && progress->IsEarnCoinsRace();
}

bool RaceService::IsComingSoon() const
{
    return m_controller && m_controller->Status() == RaceStatus::Awarded;
}

std::optional<TableMark> RaceService::MarkOf(const Match& offer) const
{
    // Offers of another match type fail the cast and get no mark.
    const auto* match = dynamic_cast<const RummySitAndGoMatch*>(&offer);
    if (!m_controller || !match || !m_controller->IsGameActive(*match))
        return std::nullopt;
    return TableMark{.icon = ui::Theme::GetSprite(About().item.sprite)};
}

// --- the button

int64_t RaceService::RemainingSeconds() const
{
    return m_controller ? m_controller->RaceRemainingSeconds() : -1;
}

bool RaceService::GoesOnAfterCountdown()
{
    // The new plan tells what has become of the race. The answer is true even without a
    // controller.
    if (m_controller)
        m_controller->GetRacePlan();
    return true;
}

int RaceService::Badge() const
{
    const RaceStatus status = m_controller ? m_controller->Status() : RaceStatus::None;
    // The condition turns into 1 or 0, so the badge doesn't count anything. A completed race sets
    // it with or without a prize.
    return status == RaceStatus::Completed || status == RaceStatus::Pending ||
           (status == RaceStatus::InProgress &&
            LocalDataController::Instance()->GetSettingAsBool("ShowNotificationRaceInProgress", false));
}

bool RaceService::HasPrize() const
{
    return m_controller && m_controller->HasPrize();
}

void RaceService::DressButton(SceneObject& button)
{
    const RaceStatus status = m_controller ? m_controller->Status() : RaceStatus::None;
    const bool isLost = status == RaceStatus::Completed && !HasPrize();
    button.Need("State/Join")->SetActive(status == RaceStatus::Pending);
    button.Need("State/Finished")->SetActive(isLost);
    // The parent of the two signs is hidden when neither applies.
    button.Need("State")->SetActive(IsRunning() && (isLost || status == RaceStatus::Pending));

    // During the race it changes, so it is shown only if it is asked for with each plan.
    const bool isPlaceKept =
        LocalDataController::Instance()->GetSettingAsBool("RaceGetProgressOnGetActivePlan", false);
    // The controller is used here without a check of its own: if it is missing, the status is None
    // and the condition ends before reaching it.
    const bool hasPlace =
        (status == RaceStatus::Completed || (status == RaceStatus::InProgress && isPlaceKept)) &&
        m_controller->AreRacersCurrent();
    button.Need("Place")->SetActive(hasPlace);
    // Racer 0 is the player.
    if (hasPlace)
        button.Need<ui::LabelBase>("Place/Text")
            ->SetText(std::to_string(m_controller->TryGetRacer(0)->position));
    button.Need("Winners")->SetActive(m_controller && m_controller->ActivePlan() &&
                                      m_controller->ActivePlan()->isWinnersRace);
}

}
