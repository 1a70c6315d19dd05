/*
 * Ties the contests to the rummy lobby and table. OnCreated subscribes to contest data, claims and
 * level-ups, registers the popups of the marketing templates and describes the footer button,
 * table mark and panel to the lobby. GetContestForMatch decides whether a match counts for a
 * contest, and MarkOf builds on it to put a medal on an offered table. A routine runs beside this
 * and announces changed marks whenever a contest ends.
 */
#include "rummy/contests/RummyContestsController.h"

#include "cardGames/lobby/Openers.h"
#include "cardGames/marketing/banners/IMSInjectorFactory.h"
#include "common/marketing/IMSController.h"
#include "engine/ui/Theme.h"
#include "foundation/DateUtils.h"
#include "rummy/contests/ContestHatView.h"
#include "rummy/contests/ContestOffers.h"
#include "rummy/lobby/LevelsUtils.h"
#include "rummy/marketing/OfferedTableMarks.h"
#include "rummy/match/MatchEndParser.h"
#include "rummy/models/RummyTableFilterData.h"

namespace rummy {

REGISTER_COMPONENT(RummyContestsController)

void RummyContestsController::OnCreated()
{
    ContestsController::OnCreated();
    MatchEndParser::LevelUp.Add(this, &RummyContestsController::GetContests);

    // New data can change which contest ends first, so the wait for the next end is set up again
    // each time.
    contests.OnContestDataChanged.Add(this, [this] {
        OnData.Raise();
        m_markEnds = RenewMarksAtEnds();
    });
    OnClaimDataAvailable.Add(this, [this] { OnData.Raise(); });
    OfferedTableMarks::ContestHatPlaced.Add(this, [](const auto& place, const auto& table) {
        Template::Make<ContestHatView>("contests/Hat", place)->SetTable(table);
    });
    Openers::templates.Add(this, IMSController::imsBestPrizeContestTemplate,
                           [](const auto& zone, PopupManager::AddMode mode) {
                               PopupManager::Instance()->Show<IMSBestPrizeContestPopup>(mode, {}, zone);
                           });
    Openers::templates.Add(this, IMSController::imsLeaderBoardContestTemplate,
                           [](const auto& zone, PopupManager::AddMode mode) {
                               PopupManager::Instance()->Show<IMSContestLeaderBoardPopup>(mode, {}, zone);
                           });
    Openers::injectorsByTemplate.Add(this, IMSInjectorFactory::imsHighPrizeContestTemplate,
                                     std::make_shared<IMSBestPrizeContestInjector>);
    Describe({.name = "Contest",
              .title = "Contests",
              .image = "thing/cup",
              .service = "contests",
              .number = 10,
              .button = {.view = "contests/FooterButton",
                         .position = 5,
                         .settings = "contest",
                         .clickEvent = "Contest_footer_button_clicked",
                         .clickActivity = "ContestFooterPressed"},
              .mark = {.view = TableMarks::medal, .position = 1, .placeInOffers = "Contest_Icon"},
              .places = {{"Contest", "contests/TablePanel"}}});
}

int64_t RummyContestsController::RemainingSeconds() const
{
    // Zero stands for "none yet" during the search and for "nothing to count down to" in the
    // result. Contests past their end are skipped, so ends in -10, 90 and 40 seconds give 40.
    int64_t least = 0;
    for (const auto& contest : contests.OngoingContests()) {
        const int64_t seconds = DateUtils::TotalSeconds(int64_t(contest->endTime));
        if (seconds > 0 && (least == 0 || seconds < least))
            least = seconds;
    }
    return least;
}

// While the results are counted, there is nothing to count down to.
void RummyContestsController::DressButton(SceneObject& button)
{
    // Zero seconds alone would not do, because that is also the answer when no contest is ongoing.
    // A prize to claim takes precedence over the notice about results.
    button.Need("Results")->SetActive(IsOpenToPlayer() && !contests.OngoingContests().empty() &&
                                      !HasPrize() && RemainingSeconds() == 0);
}

Routine RummyContestsController::RenewMarksAtEnds()
{
    // The extra second makes sure that the contest is past its end when the marks are read again.
    // With ends in 60 and 200 seconds, this waits 61 seconds, raises the event, then waits about
    // 140 more. It finishes when no ongoing contest has time left.
    while (const int64_t left = RemainingSeconds()) {
        co_await RealSeconds(double(left) + 1);
        TableMarks::Changed.Raise();
    }
}

std::optional<TableMark> RummyContestsController::MarkOf(const Match& offer) const
{
    // Offers of another match type get no mark, nor do any offers while the player is below the
    // contests' minimum level.
    const auto* match = dynamic_cast<const RummySitAndGoMatch*>(&offer);
    if (!match || !UserOverContestMinLevel() || !GetContestForMatch(*match))
        return std::nullopt;
    return TableMark{.icon = ui::Theme::GetSprite("contests/medal-1")};
}

ContestsController::ContestPointer
RummyContestsController::GetContestForMatch(const RummySitAndGoMatch& match)
{
    // The first contest that fits wins, in the order of the list. The method is static, so it
    // reaches the list through Instance().
    for (const auto& contest : Instance()->contests.OngoingContests()) {
        const auto* filter = dynamic_cast<const RummyTableFilterData*>(contest->tableFilterData.get());
        if (contest->IsCalculatingResults()) // A match that begins now no longer counts.
            continue;
        if (filter && filter->IsGameTypeContained(match.gameType) &&
            LevelsUtils::IsMatchInFilter(match, *filter))
            return contest;
    }
    return nullptr;
}

}
