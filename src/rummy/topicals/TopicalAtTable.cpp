#include "rummy/topicals/NewTopicalsController.h"

#include "cardGames/table/TableBannerView.h"
#include "common/comm/MatchCommand.h"
#include "engine/ui/Theme.h"
#include "rummy/lobby/LevelsUtils.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyTableFilterData.h"
#include "rummy/topicals/TopicalsInGameView.h"

namespace rummy {

namespace {

using EventId = TopicalEventData::Id;

// "PB": something in the match has brought points of the topical event.
class AwardItemsCommand final : public Command {
public:
    void Execute(const MMessage& message) override
    {
        enum { EventNumber = 2, Points = 3, Balance = 5, Total = 8 };
        const auto topicals = NewTopicalsController::Instance();
        if (topicals && topicals->IsTopicalActiveOnTable() && !message.IsEmpty(Total))
            topicals->InGameEventCompleted(
                {message.GetInt(EventNumber), message.GetInt(Points), message.GetLong(Balance)},
                message.GetInt(Total));
        Manager().EnableCommandsQueue(QueueType(), "PB");
    }
    QueueTypes QueueType() const override { return QueueTypes::Game; }
};
const MatchCommand<AwardItemsCommand> awardItems("PB");

}

// --- which tables count

const TopicalDefilteredData*
NewTopicalsController::GetActiveLobbyDefilterDataForMatch(const Match& match) const
{
    const auto topical = CurrentlyActiveTopical();
    const auto* offer = dynamic_cast<const RummySitAndGoMatch*>(&match);
    if (!topical || !offer || topical->progressData.IsFinished())
        return nullptr;
    for (const TopicalDefilteredData& tables : topical->defilteredData) {
        const auto* filter = dynamic_cast<const RummyTableFilterData*>(tables.tables.get());
        // Here an empty set matches nothing.
        if (filter && !filter->playingVariants.empty() && !filter->playingSubVariants.empty() &&
            LevelsUtils::IsMatchInFilter(*offer, *filter))
            return &tables;
    }
    return nullptr;
}

std::optional<TableMark> NewTopicalsController::MarkOf(const Match& offer) const
{
    const auto* tables = IsActive() ? GetActiveLobbyDefilterDataForMatch(offer) : nullptr;
    if (!tables)
        return std::nullopt;
    return TableMark{.icon = GetLargeIcon(), .amount = tables->amount};
}

// --- a match

void NewTopicalsController::NewRoundStarted(const MatchLife::RoundStart& start)
{
    if (start.isFirstRound) {
        m_awardsQueue.clear();
        m_shownAward.reset();
        m_starsTopicalAward.reset();
        topicalAwardSum = 0;
    }
    m_isTopicalActiveOnTable = IsActive() && GetActiveLobbyDefilterDataForMatch(*start.match);
}

Ref<TopicalsInGameView> NewTopicalsController::Panel() const
{
    const auto strip = TableBannerView::Instance();
    return strip ? strip->PanelOf<TopicalsInGameView>("Topical") : nullptr;
}

void NewTopicalsController::InGameEventCompleted(TopicalAward award, int currentGameTotalTopicalReward)
{
    int64_t& points = CurrentlyActiveTopical()->progressData.topicalPoints;
    if (award.awardedTopicalPoints != TopicalAward::none) {
        topicalAwardSum = currentGameTotalTopicalReward;
        points = award.topicalPointsBalance;
    }
    award.topicalPointsBalance = points;
    switch (EventId(award.gameEventId)) {
    case EventId::Stars:
        m_starsTopicalAward = award; // The results show it after the stars.
        return;
    case EventId::PickUp:
    case EventId::Knock:
    case EventId::Gin:
        m_awardsQueue.push_back(award);
        return PlayRewardAnimations();
    default: // It has no animation.
        if (const auto panel = Panel())
            panel->AddTopicalPoints(award);
    }
}

void NewTopicalsController::PlayRewardAnimations()
{
    const auto panel = Panel();
    if (!panel || !panel->Object()->IsShown())
        return m_awardsQueue.clear();
    if (m_shownAward || m_awardsQueue.empty())
        return;
    m_shownAward = m_awardsQueue.front();
    m_awardsQueue.pop_front();
    panel->ShowAward(*m_shownAward);
}

void NewTopicalsController::EndOfRewardAnimations()
{
    if (const auto award = std::exchange(m_shownAward, std::nullopt))
        if (const auto panel = Panel())
            panel->AddTopicalPoints(*award);
    PlayRewardAnimations();
}

void NewTopicalsController::TriggerStarsEvent()
{
    if (const auto award = std::exchange(m_starsTopicalAward, std::nullopt)) {
        m_awardsQueue.push_back(*award);
        PlayRewardAnimations();
    }
}

void NewTopicalsController::PlanResults(EndOfMatch::Plan& plan)
{
    if (m_isTopicalActiveOnTable && topicalAwardSum > 0)
        plan.rows.push_back({.position = 3, .icon = GetSmallIcon(), .count = topicalAwardSum});
}

}
