/*
 * Carries a quest through one match. NewRoundStarted decides whether the table counts for a quest,
 * the awards of the server are stored and go to the panel as the player's turns come, and
 * HandleEndMatchQuests asks how far the match has moved the quest. The answer and the results run
 * independently, and m_areResultsDue joins them: while it is set, the update and its prize are
 * kept for the results, and after ClearEndGameExtraData a prize is told as news instead.
 */
#include "cardGames/quests/QuestsController.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/endGame/EndGameExtraData.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/World.h"
#include "cardGames/quests/IGameQuestPanelView.h"
#include "cardGames/quests/QuestBoostSummary.h"
#include "cardGames/quests/QuestCommands.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "common/base/Log.h"
#include "engine/data/Collections.h"
#include "engine/data/Numbers.h"
#include "foundation/DateUtils.h"

namespace cardGames {

// Null when no panel has been set and there is no strip either, so the callers here check the
// result before they use it.
Ref<IGameQuestPanelView> QuestsController::Panel() const
{
    if (m_questInGamePanel)
        return m_questInGamePanel;
    const auto strip = TableBannerView::Instance();
    return strip ? strip->PanelOf<IGameQuestPanelView>("Quest") : nullptr;
}

// --- the rounds

// The strip then shows the panel, if there is room for it, and the panel begins the round by itself.
void QuestsController::NewRoundStarted(bool newGame, const QuestPointer& matchingQuest)
{
    m_isNewMatch = newGame;
    m_isQuestActiveOnTable = bool(matchingQuest);
    // The active quest stays as it was. HandleEndMatchQuests drops it at the end of the match,
    // because the flag is false.
    if (!m_isQuestActiveOnTable)
        return;
    // A matching quest must come with momentum data.
    Momentum& momentum = *matchingQuest->currentMomentumData;
    // Momentum with less than one second left counts as run out. Its points go before
    // SetActiveQuest, so that whoever reacts to the new active quest doesn't read stale ones.
    if (DateUtils::TotalSeconds(momentum.endDate) < 1)
        momentum.currentMomentumQuestPoints = 0;
    SetActiveQuest(matchingQuest);
}

void QuestsController::ClearQuestMomentumData()
{
    if (m_activeQuest)
        m_activeQuest->currentMomentumData->currentMomentumQuestPoints = 0;
    // Raised without an active quest too.
    OnQuestsDataReceived.Raise();
}

// --- the awards of a boost quest

void QuestsController::GetQuestForGameDone(const Json& data, bool isReconnect)
{
    // Without data the stored awards stay as they are. Otherwise the new list replaces them, so a
    // repeated message doesn't count twice.
    if (!data)
        return LogWarning("The server has sent no awards for this match");
    *m_questBoostAwardsList = m_activeQuest ? QuestModelParser::ParseQuestForGame(data, *m_activeQuest)
                                            : std::vector<QuestBoostAward>();
    const auto panel = Panel();
    // After a reconnect the panel has to catch up with the turns already played. In a running
    // match HandleUserStart brings the awards one by one.
    if (isReconnect && panel)
        panel->SetQuestBoost(AwardUntil(CurrentTurn()), false);
}

// Adds up bags and points, and takes the other fields from the last award that counts. With 2 bags
// and 10 points in turn 1, 1 bag and 5 points in turn 3, and another award in turn 5,
// AwardUntil(3) gives 3 bags and 15 points with turn number 3.
QuestBoostAward QuestsController::AwardUntil(int turnNumber) const
{
    QuestBoostAward total;
    for (const QuestBoostAward& award : *m_questBoostAwardsList) {
        // The loop goes on instead of stopping, so the list needn't be sorted by turn.
        if (award.turnNumber > turnNumber)
            continue;
        // Both sums must be taken before the assignment below overwrites the total.
        const int bags = total.bagsCount + award.bagsCount;
        const int points = total.dicePoints + award.dicePoints;
        total = award;
        total.bagsCount = bags;
        total.dicePoints = points;
    }
    return total;
}

void QuestsController::HandleUserStart(int turnNumber)
{
    // A turn without an award is normal, and then nothing is shown.
    const auto award = std::ranges::find(*m_questBoostAwardsList, turnNumber, &QuestBoostAward::turnNumber);
    if (m_isQuestActiveOnTable && award != m_questBoostAwardsList->end())
        ShowAward(*award);
}

void QuestsController::StartAwardCounter(const QuestBoostAward& award)
{
    // The panel gets the single award and the new total, which already contains it once its turn
    // has come.
    if (const auto panel = Panel())
        panel->AddQuestBoost(award, AwardUntil(CurrentTurn()));
}

// --- the end of a match

void QuestsController::HandleEndMatchQuests(const MatchLife::MatchEnd& end, const MatchLife::Hold& hold)
{
    // Kept for PlanResults, which adds up the awards later and must not depend on the turn at that
    // time.
    m_finalTurn = CurrentTurn();
    const bool isCounted =
        m_isQuestActiveOnTable && m_activeQuest && m_activeQuest->state == QuestState::Active;
    if (!isCounted)
        return SetActiveQuest(nullptr);
    // Set before the request goes out, because the answer checks it to choose between the results
    // and a message.
    m_areResultsDue = true;
    // The stage indexes are copied now, since the quests may change before the answer comes.
    // EndGameQuestUpdate needs the values from before the match to see whether a stage was
    // completed.
    std::map<int, int> stages; // by the quest's id
    for (const auto& quest : m_quests)
        stages[quest->questId] = quest->currStageIndex;
    // The captured hold lives as long as this callback. A failed request changes nothing here.
    const auto answered = [this, hold, stages](const auto& update) {
        if (update)
            EndGameQuestUpdate(*update, engine::data::GetOrDefault(stages, update->questID));
    };
    RequestSignature request =
        QuestCommands::GetEndGameQuestUpdate(SignedInPlayer()->userId,
                                             engine::data::ParseNumber<int>(end.match->id).value_or(0),
                                             end.data->additionalPayout, 0)
            .Then(this, answered);
    request.movesGoods = m_activeQuest->questVersion == QuestVersion::Original;
    CommManagerJava::Instance()->SendRequest(request);
}

// Only an original quest pays stages here. The results show them, or else they are news.
void QuestsController::CreditStages(const EndGameQuestData& update)
{
    // A balance of 0 or less is passed as -1, for which Credit adds the coins of the goods to the
    // player's own balance.
    const ServerBalances balances{.coins = update.newBalance > 0 ? update.newBalance : -1};
    const BalanceHold credited = Balances::Credit(*update.imsGoodsList, balances);
    if (m_areResultsDue)
        m_wonInMatch = {update.imsGoodsList, std::make_shared<IMSGoodsList>(), credited};
    else
        GoodsReceivedPopup::Tell(credited);
}

// Compares an index that starts at 0 with a stage number that starts at 1. From index 1, stage
// number 3 means index 2, so a stage was completed and is credited. Stage number 2 means index 1
// again, and only the balance is taken over. This happens before the quest's id is looked at, so
// the money arrives in any case.
void QuestsController::EndGameQuestUpdate(const EndGameQuestData& update, int stageBefore)
{
    // The match may have counted for another quest than the shown one.
    if (stageBefore < update.stageData.currStageNumber - 1)
        CreditStages(update);
    else if (update.newBalance > 0)
        Balances::Set({.coins = update.newBalance});
    if (update.questID == 0) {
        Log("Quest has ended mid game");
        SetActiveQuest(nullptr);
    } else if (!m_activeQuest || m_activeQuest->questId != update.questID) {
        Log("The match has counted for another quest than the one shown");
        CheckIfNeedToGetQuests(); // The next one has begun during the match.
    } else {
        Quest& quest = *m_activeQuest;
        quest.state = update.state;
        // Merges by stage id, so stages already known are neither lost nor listed twice.
        for (const CompletedQuestStage& stage : update.completedStages)
            if (std::ranges::count(quest.completedStages, stage.stageId, &CompletedQuestStage::stageId) == 0)
                quest.completedStages.push_back(stage);
        quest.currentMomentumData = update.momentum;
        quest.currentStageData = std::make_shared<QuestStage>(QuestStage{
            .currentStageNum = update.stageData.currStageNumber,
            .startQuestPoints = update.stageData.startQuestPoints,
            .currentQuestPoints = update.stageData.currQuestPoints,
            .targetQuestPoints = update.stageData.targetQuestPoints,
        });
        // The next match compares its update with this index.
        quest.currStageIndex = update.stageData.currStageNumber - 1;
        // Nothing is kept once the results have been cleared, or else the next match could animate
        // this old update.
        if (m_areResultsDue) {
            m_endGameExtraData = update;
            m_updateEndGameQuest = m_activeQuest;
        }
        // The running timer belongs to the momentum that has just been replaced.
        m_momentumExpiry.Stop();
        m_momentumExpiry = MomentumExpired(m_activeQuest);
    }
    OnEndGameQuestUpdated.Raise();
    OnQuestsDataReceived.Raise();
}

// The match has been judged, but its update may still be on its way.
void QuestsController::PlanResults(EndOfMatch::Plan& plan)
{
    if (!m_isQuestActiveOnTable || !m_activeQuest)
        return;
    const QuestBoostAward total = AwardUntil(m_finalTurn);
    if (total.bagsCount > 0) {
        if (const auto panel = Panel())
            panel->SetQuestBoost(total, true);
        const auto show = [total](const Ref<SceneObject>& row) {
            row->Get<QuestBoostSummary>()->Show(total);
        };
        plan.rows.push_back(
            {.position = 2, .view = Template::Find("quests/QuestBoostSummary"), .show = {this, show}});
    }
    // The members are read when the phase plays and not while it is planned, so an update that
    // arrives in between is still shown.
    const auto play = [this](const Callback<>& done) {
        PlayEndGameAnimation();
        ShowWonStages(done);
    };
    plan.phases[EndOfMatch::Position::Quest] = {.play = {this, play}};
}

// Without a prize the results go on at once, while the panel still moves.
void QuestsController::ShowWonStages(const Callback<>& done)
{
    // Emptied on taking, so that ClearEndGameExtraData doesn't tell of the same prize again.
    const auto won = std::exchange(m_wonInMatch, std::nullopt);
    if (!won)
        return done();
    ShowPrize(*won, AddMode::DontShowIfPopupShown, done);
}

void QuestsController::PlayEndGameAnimation()
{
    const auto panel = Panel();
    // Both are missing if the update hasn't arrived yet, and the panel then stays still.
    if (panel && m_updateEndGameQuest && m_endGameExtraData)
        panel->EndGameDataArrived(m_updateEndGameQuest, *m_endGameExtraData);
}

void QuestsController::ClearEndGameExtraData()
{
    m_areResultsDue = false;
    m_endGameExtraData.reset();
    // A prize that is still here was not shown by the results, so a message tells of it.
    if (const auto won = std::exchange(m_wonInMatch, std::nullopt))
        GoodsReceivedPopup::Tell(won->credited);
    m_updateEndGameQuest = nullptr;
}

}
