/*
 * Carries the points won in a match from the server's command to the panel at the table. JoinTable
 * decides whether the table counts; after that a "PB" command updates the balance, and its award
 * is queued, held back for the stars or added to the panel directly. Queued awards play one at a
 * time: PlayRewardAnimations starts one, and EndOfRewardAnimations adds its points and starts the
 * next. The results read the sum that the commands have left.
 */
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
        // A message without the total is skipped as a whole.
        if (topicals && topicals->IsTopicalActiveOnTable() && !message.IsEmpty(Total))
            topicals->InGameEventCompleted(
                {message.GetInt(EventNumber), message.GetInt(Points), message.GetLong(Balance)},
                message.GetInt(Total));
        // Stands outside the condition, so that an ignored award enables the game's queue again
        // too.
        Manager().EnableCommandsQueue(QueueType(), "PB");
    }
    QueueTypes QueueType() const override { return QueueTypes::Game; }
};
const MatchCommand<AwardItemsCommand> awardItems("PB");

// Returns null if no table counts: here an empty set matches nothing.
const RummyTableFilterData* FilterOf(const TopicalDefilteredData& tables)
{
    // The cast gives null for a missing filter as well as for one of another kind.
    const auto* filter = dynamic_cast<const RummyTableFilterData*>(tables.tables.get());
    return filter && !filter->playingVariants.empty() && !filter->playingSubVariants.empty() ? filter
                                                                                             : nullptr;
}

}

// --- which tables count

const TopicalDefilteredData*
NewTopicalsController::GetActiveLobbyDefilterDataForMatch(const Match& match) const
{
    const auto topical = CurrentlyActiveTopical();
    const auto* offer = dynamic_cast<const RummySitAndGoMatch*>(&match);
    if (!topical || !offer || topical->progressData.IsFinished())
        return nullptr;
    // The first group that fits wins, so their order matters where filters overlap. The result
    // points into the model's own list and is valid no longer than that list stays as it is.
    for (const TopicalDefilteredData& tables : topical->defilteredData) {
        const auto* filter = FilterOf(tables);
        if (filter && LevelsUtils::IsMatchInFilter(*offer, *filter))
            return &tables;
    }
    return nullptr;
}

bool NewTopicalsController::DoesAnyTableCount() const
{
    const auto topical = CurrentlyActiveTopical();
    // The pointer from FilterOf serves as the condition, so one group with a usable filter is
    // enough; no actual table is compared.
    return topical && !topical->progressData.IsFinished() &&
           std::ranges::any_of(topical->defilteredData, FilterOf);
}

std::optional<TableMark> NewTopicalsController::MarkOf(const Match& offer) const
{
    // IsActive adds the test for a running quest, which the lookup doesn't make.
    const auto* tables = IsActive() ? GetActiveLobbyDefilterDataForMatch(offer) : nullptr;
    if (!tables)
        return std::nullopt;
    return TableMark{.icon = GetLargeIcon(), .amount = tables->amount};
}

// --- a match

void NewTopicalsController::JoinTable(const Match& match)
{
    // Decided on joining. Reaching the last chest during the match therefore doesn't stop the
    // awards, while the end of the event does, through IsTopicalActiveOnTable.
    m_isTopicalActiveOnTable = IsActive() && GetActiveLobbyDefilterDataForMatch(match);
}

Ref<TopicalsInGameView> NewTopicalsController::Panel() const
{
    const auto strip = TableBannerView::Instance();
    return strip ? strip->PanelOf<TopicalsInGameView>("Topical") : nullptr;
}

void NewTopicalsController::InGameEventCompleted(TopicalAward award, int currentGameTotalTopicalReward)
{
    // Needs a current event, which the command has checked. The reference writes into the shared
    // model, so the popup and the chests read the new balance too.
    int64_t& points = CurrentlyActiveTopical()->progressData.topicalPoints;
    // The total replaces the sum and isn't added to it. With a balance of 120, an award of 30 that
    // brings a balance of 150 and a total of 50 sets points to 150 and sum to 50. An award of none
    // then changes neither, and is given the 150 as its balance.
    if (award.awardedTopicalPoints != TopicalAward::none) {
        m_awards->sum = currentGameTotalTopicalReward;
        points = award.topicalPointsBalance;
    }
    award.topicalPointsBalance = points;
    switch (EventId(award.gameEventId)) {
    case EventId::Stars:
        m_awards->forStars = award; // The results show it after the stars.
        return;
    case EventId::PickUp:
    case EventId::Knock:
    case EventId::Gin:
        m_awards->waiting.push_back(award);
        return PlayRewardAnimations();
    default: // It has no animation.
        if (const auto panel = Panel())
            panel->AddTopicalPoints(award);
    }
}

void NewTopicalsController::PlayRewardAnimations()
{
    const auto panel = Panel();
    // Awards that can't be seen are dropped and don't pile up for later; their points are already
    // in the model.
    if (!panel || !panel->Object()->IsShown())
        return m_awards->waiting.clear();
    if (m_awards->shown || m_awards->waiting.empty())
        return;
    // Set before the panel starts, because it marks the panel as busy for awards that arrive
    // meanwhile.
    m_awards->shown = m_awards->waiting.front();
    m_awards->waiting.pop_front();
    panel->ShowAward(*m_awards->shown);
}

void NewTopicalsController::EndOfRewardAnimations()
{
    // Has to be emptied before the call below, which would otherwise take the panel for busy and
    // leave the queue standing.
    if (const auto award = std::exchange(m_awards->shown, std::nullopt))
        if (const auto panel = Panel())
            panel->AddTopicalPoints(*award);
    PlayRewardAnimations();
}

void NewTopicalsController::TriggerStarsEvent()
{
    // Taken out as it is read, so a second call doesn't show the same award again.
    if (const auto award = std::exchange(m_awards->forStars, std::nullopt)) {
        m_awards->waiting.push_back(*award);
        PlayRewardAnimations();
    }
}

void NewTopicalsController::PlanResults(EndOfMatch::Plan& plan)
{
    // The row gets a function instead of a number, so points that arrive after the planning still
    // count when it is called.
    if (m_isTopicalActiveOnTable)
        plan.rows.push_back(
            {.position = 3, .icon = GetSmallIcon(), .count = [this] { return m_awards->sum; }});
}

}
