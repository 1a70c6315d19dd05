#include "rummy/race/RaceService.h"

#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/lobby/TableMarks.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/comm/MatchCommand.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/MESBase.h"
#include "common/services/LocalDataController.h"
#include "engine/ui/Theme.h"
#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

REGISTER_COMPONENT(RaceService)

namespace {

constexpr int footerPosition = 5;

void OpenRace(bool showJoinScreen)
{
    if (const auto race = RummyRaceController::Instance())
        race->OpenRacePopup(showJoinScreen);
}

std::optional<TableMark> MarkOf(const Match& offer)
{
    const auto race = RummyRaceController::Instance();
    const auto* match = dynamic_cast<const RummySitAndGoMatch*>(&offer);
    if (!race || !match || !race->IsGameActive(*match))
        return std::nullopt;
    return TableMark{.icon = ui::Theme::Sprites().Find("race/flag")};
}

// Tells after a match what it has brought.
class RaceEndGameCommand final : public Command {
public:
    void Execute(const MMessage& message) override
    {
        constexpr int rewards = 8;
        const auto race = RummyRaceController::Instance();
        if (race && !message.IsEmpty(rewards)) {
            race->LastGameRaceRewards += message.GetLong(rewards);
            if (LocalDataController::Instance()->GetSettingAsBool("RaceGetProgressOnEndGame", false))
                race->GetPlanProgress(true);
        }
        Manager().EnableCommandsQueue(QueueType(), "R2");
    }
    QueueTypes QueueType() const override { return QueueTypes::Game; }
};
const MatchCommand<RaceEndGameCommand> raceEndGame("R2");

}

int RaceService::GetMinLevel()
{
    return LocalDataController::Instance()->GetSettingAsInt("MinRaceLevel", 10);
}

void RaceService::OnCreated()
{
    FeatureService::OnCreated();
    Openers::FooterButtons.Add(this, MetaType::Race, {Template::Find("race/LobbyButton"), footerPosition});
    Openers::Decisions.Add(this, MESBase::DECISION_OPEN_RACE, [](const auto&) { OpenRace(true); });
    Openers::Actions.Add(this, IMSController::ACTION_OPEN_RACE_POPUP,
                         [](const auto&, int) { OpenRace(false); });
    TableMarks::Add(this, MetaType::Race, MarkOf);
    MatchLife::RoundStarted.Add(this, [](const MatchLife::RoundStart& round) {
        if (const auto race = RummyRaceController::Instance(); race && round.isFirstRound)
            race->StartMatch();
    });
    MatchLife::MatchEnded.Add(this, [](const MatchLife::MatchEnd&, const MatchLife::Hold&) {
        const auto race = RummyRaceController::Instance();
        if (race && race->IsJoinAfterGame())
            race->AssignToRace();
    });
    EndOfMatch::Planning.Add(this, &RaceService::PlanResults);
    FeaturePlace::Views.Add(this, FeaturePlace::Of::Race, Template::Find("race/TableBanner"));
    FeaturePlace::Views.Add(this, FeaturePlace::Of::RaceResults, Template::Find("race/ResultsBanner"));
    Openers::Introductions.Add(this, MetaType::Race, [] {
        OverlaysManager::Instance()->Introduce(OverlaysManager::Introduction::Race);
    });
    OverlaysManager::Instance()->isRunning.Add(this, OverlaysManager::Introduction::Race, [] {
        const auto race = RummyRaceController::Instance();
        return race && race->isFeatureButtonActive();
    });
}

void RaceService::PlanResults(EndOfMatch::Plan& plan)
{
    const auto race = RummyRaceController::Instance();
    if (!race)
        return;
    if (race->LastGameRaceRewards > 0)
        plan.rows[EndOfMatch::Row::Race] = {.icon = ui::Theme::Sprites().Find("race/flag"),
                                            .count = int(race->LastGameRaceRewards),
                                            .isAmount =
                                                race->progress() && race->progress()->IsEarnCoinsRace()};
    const auto showStandings = [this](const Callback<>& done) {
        OnLeaderboardEndgamePhase.Raise();
        done();
    };
    plan.phases[EndOfMatch::Position::RaceLeaderboard] = {.play = {this, showStandings}};
}

void RaceService::Open()
{
    if (!m_controller) {
        m_controller = std::make_unique<RummyRaceController>();
        m_controller->onPlanChanged.Add(this, [this] { OnData.Raise(); });
        m_controller->onPlanProgressChanged.Add(this, [this] { OnData.Raise(); });
        m_controller->onTableConfigsChanged.Add(this, [] { TableMarks::Changed.Raise(); });
    }
    m_controller->GetRacePlan();
}

}
