/*
 * Chooses the quest that counts at a rummy match, and ties it to rounds, the lobby's button and
 * the marks on tables. Creation adds the listeners and describes the feature, and the listener for
 * turns follows in the first frame. A round's start or late quest data then leads through
 * GetQuestForMatch to NewRoundStarted. MarkOf makes the same choice for an offer in the lobby, so
 * mark and match agree. The button's methods look up the active quest at each call and allow for
 * there being none.
 */
#include "rummy/quests/RummyQuestsController.h"

#include "cardGames/popups/OverlaysManager.h"
#include "common/services/LocalDataController.h"
#include "foundation/DateUtils.h"
#include "rummy/lobby/LevelsUtils.h"
#include "rummy/lobby/footer/LobbyFooterBaseButton.h"
#include "rummy/marketing/RummyIMSController.h"
#include "rummy/match/GameController.h"
#include "rummy/match/InGameFeatures.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyTableFilterData.h"
#include "rummy/quests/QuestBoostRewardOverlay.h"

namespace rummy {

REGISTER_COMPONENT(RummyQuestsController)

namespace {

constexpr auto questCompletedEvent = marketing::Event::QuestCompleted;
constexpr auto awardsOfMatch = "qSGRe";

// A match of another kind fails its cast, and so does a filter that is null or of another type.
// Neither ever counts.
bool Counts(const std::shared_ptr<TableFilterData>& filter, const Match& match)
{
    const auto* offer = dynamic_cast<const RummySitAndGoMatch*>(&match);
    const auto* rummyFilter = dynamic_cast<const RummyTableFilterData*>(filter.get());
    return offer && rummyFilter && LevelsUtils::IsMatchInFilter(*offer, *rummyFilter);
}

// The first entry with a suitable filter decides, so the order of the list matters where filters
// overlap. The pointer leads into the quest's own list and must not outlive it.
const QuestLobbyDefilterData* BagsAt(const Match& match, const Quest& quest)
{
    for (const QuestLobbyDefilterData& bags : quest.questBoostDefilterList)
        if (Counts(bags.tableFilterData, match))
            return &bags;
    return nullptr;
}

}

void RummyQuestsController::OnCreated()
{
    QuestsController::OnCreated();
    MatchLife::RoundStarted.Add(this, &RummyQuestsController::OnRoundStarted);
    // The key is the one by which JoinRunningMatch asks for the data later. The reader wants the
    // data only where a quest counts at the match.
    InGameFeatures::readers.Add(
        this, awardsOfMatch,
        {.wants = [this](const auto& start) { return bool(GetQuestForMatch(*start.match)); },
         .take = [this](const Json& data, bool isReconnect) { GetQuestForGameDone(data, isReconnect); }});
    OnQuestCompleted.Add(this, &RummyQuestsController::HandleOnQuestComplete);
    // The running match is joined before OnData is raised, so that listeners see the state after
    // joining.
    OnQuestsDataReceived.Add(this, [this] {
        JoinRunningMatch();
        OnData.Raise();
    });
    Describe({.name = "Quest",
              .title = "Post Round",
              .image = "quests/bag-1",
              .service = "quests",
              .number = 9,
              .button = {.view = "quests/FooterButton",
                         .position = 1,
                         .settings = "quest",
                         .clickEvent = "Quest_footer_button_clicked",
                         .clickActivity = "QuestFooterPressed"},
              .panel = {.view = "quests/TablePanel", .position = 1, .number = 0},
              .mark = {.view = TableMarks::badge, .position = 2},
              .turnsWith = "Topical"});
}

void RummyQuestsController::OnFirstFrame()
{
    QuestsController::OnFirstFrame();
    GameController::Instance()->OnTurnPassed.Add(this, &RummyQuestsController::HandleUserStart);
}

// --- the button

bool RummyQuestsController::IsRunning() const
{
    return bool(GetActiveQuest());
}

bool RummyQuestsController::HasButton() const
{
    return LocalDataController::Instance()->GetSettingAsBool("IsQuestFooterButtonActive", true);
}

int64_t RummyQuestsController::RemainingSeconds() const
{
    const auto quest = GetActiveQuest();
    return quest ? DateUtils::TotalSeconds(quest->endDate) : -1;
}

int RummyQuestsController::Badge() const
{
    const auto quest = GetActiveQuest();
    // Only stages in the state Completed count. If two of three entries have it, the badge is 2.
    return quest ? int(std::ranges::count(quest->completedStages, QuestStageState::Completed,
                                          &CompletedQuestStage::stageState))
                 : 0;
}

Feature::Progress RummyQuestsController::ButtonProgress() const
{
    const auto quest = GetActiveQuest();
    // A percentage of 45 becomes a fill of 0.45, and a negative one becomes 0. Values above 100
    // are not cut here.
    return {.fill = quest ? float(std::max(0, quest->currentStageData->StageProgressPercent())) / 100 : 0};
}

void RummyQuestsController::DressButton(SceneObject& button)
{
    const auto quest = GetActiveQuest();
    const auto theme = button.Get<LobbyFooterBaseButton>()->GetCustomComponent<ui::Image>("QuestItem");
    // With either missing, the button keeps the look it has.
    if (!quest || !theme)
        return;
    theme->SetSprite(GetQuestBoostIconFooter(quest->questId));
    theme->Object()->SetActive(true);
}

// --- tables

QuestsController::QuestPointer RummyQuestsController::GetQuestForMatch(const Match& match) const
{
    for (const auto& quest : Quests()) {
        // A boost quest has a filter for each entry of its list of bags, while other quests have a
        // single one. The version therefore tells which to test.
        const bool isBoost = quest->questVersion == QuestVersion::Boost;
        if (quest->state != QuestState::Complete &&
            (isBoost ? BagsAt(match, *quest) != nullptr : Counts(quest->tableFilterData, match)))
            return quest;
    }
    return nullptr;
}

std::optional<TableMark> RummyQuestsController::MarkOf(const Match& offer) const
{
    const QuestPointer quest = GetQuestForMatch(offer);
    if (!quest)
        return std::nullopt;
    TableMark mark{.icon = GetQuestBoostIconLobby(quest->questId)};
    if (quest->questVersion == QuestVersion::Boost) {
        // BagsAt finds an entry here, because GetQuestForMatch accepted this boost quest only
        // after the same search had succeeded for the same match.
        const BagData& bags = BagsAt(offer, *quest)->bagData;
        mark.backdrop = QuestBoostLevelImage(bags.bagId);
        mark.amount = float(bags.bagQuantity);
    }
    return mark;
}

// --- matches

int RummyQuestsController::CurrentTurn() const
{
    const auto table = RummyModelManager::Instance()->GetTable();
    return table ? table->currPlayerTurn : 0;
}

void RummyQuestsController::OnRoundStarted(const MatchLife::RoundStart& start)
{
    // Kept for each round, even if no quest counts, because JoinRunningMatch compares the start of
    // late quests with it.
    m_roundStart = Clock::UnixSeconds();
    NewRoundStarted(start.isFirstRound, GetQuestForMatch(*start.match));
}

// The quests may arrive after the round has begun, as when the program was restarted in the match. One that
// has begun only since then counts from the next round.
void RummyQuestsController::JoinRunningMatch()
{
    const auto match = GameController::Instance()->RunningMatch();
    // While a quest is active on the table, none is looked up, so further quest data doesn't begin
    // the round a second time.
    const QuestPointer quest = match && !IsQuestActiveOnTable() ? GetQuestForMatch(*match) : nullptr;
    // With a round begun at 1000, a quest from 900 joins it, and one from 1001 has to wait.
    if (!quest || quest->startDate > m_roundStart)
        return;
    NewRoundStarted(IsNewMatch(), quest);
    // Before the quests arrived, the reader's wants could find none for this match, so the awards
    // are asked for here.
    InGameFeatures::Instance()->Ask({awardsOfMatch});
}

void RummyQuestsController::ShowAward(const QuestBoostAward& award)
{
    // The counter starts from the overlay's callback, which comes after the bag's flight, so the
    // number doesn't run ahead of the picture. WhileAlive ties the callback to this controller.
    OverlaysManager::Instance()->Show<QuestBoostRewardOverlay>(
        false, {}, award,
        WhileAlive(this, [this](const QuestBoostAward& shown) { StartAwardCounter(shown); }));
}

void RummyQuestsController::HandleOnQuestComplete(int questId)
{
    // The callback ignores its argument, so the event is triggered whatever the pull reports.
    const auto raise = [](bool) { IMSController::Instance()->TriggerWhenFree(questCompletedEvent, false); };
    RummyIMSController::Instance()->IMSPullEvents(questCompletedEvent, {this, raise}, false,
                                                  {.questPlanID = questId});
}

}
