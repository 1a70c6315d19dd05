/*
 * Keeps the player's contests, prizes, leaderboards and paytables in step with the server. The
 * login reply supplies the first list and the waiting awards, and OnSignedIn puts them to use.
 * From then on a list that arrives goes through OnContestsDataArrived, which plans the next fetch,
 * restarts the polling, attaches paytables and looks for prizes. The timed work is held in Routine
 * members, which Reset stops when the player changes. Prizes to claim pass through
 * SetContestsToClaim, whose event tells the listeners, and the contest popups are opened from here
 * as well.
 */
#include "cardGames/contests/ContestsController.h"

#include "cardGames/contests/ContestCommands.h"
#include "cardGames/contests/ContestModelParser.h"
#include "cardGames/contests/ContestStoredValues.h"
#include "cardGames/contests/ContestWinPopup.h"
#include "cardGames/contests/ContestsPopupView.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/match/EndOfMatch.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "common/base/OrLeaveOut.h"
#include "common/comm/CommManager.h"
#include "common/comm/UntilAnswered.h"
#include "common/platform/notifications/OneSignalNotificator.h"
#include "common/services/LocalDataController.h"

#include "engine/data/Files.h"
#include "engine/data/LateWrites.h"
#include "engine/data/Random.h"

namespace cardGames {

REGISTER_COMPONENT(ContestsController)

namespace {

using AddMode = PopupManager::AddMode;

constexpr double dataRefreshInterval = 60;
constexpr double leaderboardRefreshInterval = 30;
// The list is fetched again after about this long when no contest begins or ends sooner.
constexpr double longestRefreshInterval = 15 * 60;

// Reading and writing both take the name from here, so what RequestPaytable stores is what
// ReadPaytable finds later.
std::string PaytableFile(int id)
{
    return Format("paytables/paytableData_{0}.json", id);
}

// An unreadable file counts as missing.
std::shared_ptr<ContestPaytable> ReadPaytable(int id)
{
    const auto text = engine::data::ReadFile(PaytableFile(id));
    // A missing file gives an empty Json and so leaves by the same null as text that does not
    // parse.
    const Json json = text ? Json::TryParse(*text) : Json();
    if (!json)
        return nullptr;
    try {
        auto paytable = std::make_shared<ContestPaytable>(ContestModelParser::ParsePaytable(json));
        // A table with another id or without columns is refused too. The null makes LoadPaytables
        // ask the server, whose answer then replaces the file.
        return paytable->id == id && !paytable->columns.empty() ? paytable : nullptr;
    } catch (const Error& error) {
        LogWarning(Format("Paytable {0} cannot be read: {1}", id, error.what()), Module::Contest);
        return nullptr;
    }
}

}

void ContestsController::OnCreated()
{
    LobbyLife::PlayerChanged.Add(this, &ContestsController::Reset);
    LobbyLife::LoginAnswered.Add(this, &ContestsController::OnLoginAnswered);
    LobbyLife::SignedIn.Add(this, &ContestsController::OnSignedIn);
    const auto arrive = [this] {
        // The prizes are checked inside the callback, so what counts is whether any wait when it
        // runs, not when the player arrives.
        PopupManager::Instance()->Tell(AddMode::Prize, {this, [this] {
                                                            if (!ToClaimContests().empty())
                                                                ShowContestsPopup();
                                                        }});
        UpdateContestsLock(AddMode::News);
    };
    LobbyLife::LobbyEntered.Add(this, arrive);
    LobbyLife::BackFromMatch.Add(this, arrive);
    // The results wait for matches that count, and so for the player's own.
    LobbyLife::BackFromMatch.Add(this, [this] {
        if (std::ranges::any_of(contests.OngoingContests(), &Contest::IsCalculatingResults))
            GetContests();
    });
    EndOfMatch::UnlockingContent.Add(this, &ContestsController::UpdateContestsLock,
                                     AddMode::DontShowIfPopupShown);
    Openers::actions.Add(this, marketing::Action::OpenContest,
                         [this](const auto&, int) { ShowContestsPopup(); });
    Openers::actions.Add(this, marketing::Action::OpenContestInfo,
                         [this](const auto&, int) { ShowContestsPopup(true); });
}

int ContestsController::OpeningLevel()
{
    return LocalDataController::Instance()->GetSettingAsInt("MinContestsLevel", 10);
}

void ContestsController::Reset()
{
    // A refresh or an award request planned for the previous player would otherwise still run for
    // the next one.
    m_refresh.Stop();
    m_awards.Stop();
    m_dynamicData.Stop();
    m_leaderboardRequests.clear();
    m_claiming.clear();
    m_mayHaveWon = false;
    // Goes through the setter instead of clearing the vector, so that the notification tag and the
    // listeners also learn that nothing waits.
    SetContestsToClaim({});
}

void ContestsController::OnLoginAnswered(const Json& reply)
{
    // The flag falls only after the list has been both parsed and set. A reply without lists, or
    // an exception in either step, leaves it true, and OnSignedIn then fetches the list.
    m_isListOutdated = true;
    if (const Json& lists = reply["cOts"])
        OrLeaveOut("list of contests", [&] {
            contests.SetContests(ContestModelParser::ParseContests(lists));
            m_isListOutdated = false;
        });
    // Kept apart from m_toClaim until OnSignedIn hands them over. Awards of less than one coin are
    // dropped, as AddAwards does with later ones.
    m_awardsFromLogin = ContestModelParser::ParseAwards(reply["cAd"]);
    std::erase_if(m_awardsFromLogin, [](const auto& award) { return award.contestCoinsPrize < 1; });
}

void ContestsController::OnSignedIn()
{
    // These entries hold the rank snapshots and the player's own standing. They have to go before
    // OnContestsDataArrived below, since RequestAwards reads them to decide whether the player can
    // have won.
    contests.ClearActiveContests();
    // The exchange leaves the login's awards empty, so they are handed over once and a later
    // sign-in cannot bring them back.
    SetContestsToClaim(std::exchange(m_awardsFromLogin, {}));
    if (!m_isListOutdated)
        OnContestsDataArrived();
    else
        GetContests();
}

// --- the contests

void ContestsController::GetContests()
{
    const auto answered = [this](const auto& received) {
        if (!received) // The old ones stay.
            return;
        contests.SetContests(*received);
        OnContestsDataArrived();
    };
    UntilAnswered(CommManager::Instance()->GetRestClient(), ContestCommands::GetContests(true, true, true),
                  this, answered);
}

// Runs for the login's list and for each fetched one. The event comes last, so that listeners
// already find the paytables that could be read from files.
void ContestsController::OnContestsDataArrived()
{
    // Reminders are tidied by the ids that are still to come, so the set has to be built from the
    // new list.
    std::set<int> future;
    for (const auto& contest : contests.FutureContests())
        future.insert(contest->id);
    ContestStoredValues::RemovedOldContestRemindMe(future);

    PlanRefresh();
    // Starts the minute anew, so the first poll comes a full interval after the list.
    m_dynamicData = PollDynamicData();
    LoadPaytables();
    RequestAwards();
    contests.OnContestDataChanged.Raise();
}

// Asks again when the next contest begins or becomes final. The clients don't all do so at the same moment.
void ContestsController::PlanRefresh()
{
    const DateTime now = DateTime::LocalNow();
    DateTime earliest = now + TimeSpan::FromSeconds(longestRefreshInterval);
    std::optional<DateTime> final;
    for (const auto& contest : contests.OngoingContests()) {
        // A contest counts as final only when its grace time has passed too, not at the moment its
        // status switches.
        const DateTime end = contest->timeToSwitchStatus + TimeSpan::FromSeconds(contest->graceTime);
        if (end < earliest) {
            // Two seconds of margin let the server finish the switch before it is asked. The award
            // request below uses the end without this margin.
            earliest = end + TimeSpan::FromSeconds(2);
            final = end;
        }
    }
    if (final)
        m_awards = RequestAwardsAfter((*final - now).TotalSeconds());
    for (const auto& contest : contests.FutureContests()) {
        // A contest that begins up to ten seconds after the planned moment moves that moment back,
        // so one fetch covers both. With an end in 100 seconds the plan is 102; a contest
        // beginning at 105 is below 112, and the plan becomes 107.
        if (contest->timeToSwitchStatus < earliest + TimeSpan::FromSeconds(10))
            earliest = contest->timeToSwitchStatus + TimeSpan::FromSeconds(2);
    }
    const double seconds = (earliest - now).TotalSeconds();
    if (seconds < 0) { // The server still lists a contest that is over.
        // The computed moment has passed, so waiting for it would mean asking again at once and
        // without end. The growing pause spaces the attempts instead, and it is reset as soon as a
        // list gives a moment ahead.
        m_refresh = RefreshAfter(m_untilOverdue.Next());
        return;
    }
    m_untilOverdue.Reset();
    // The random seconds spread the clients. A plan of 102.7 seconds becomes 102 plus the random
    // number.
    m_refresh = RefreshAfter(std::floor(seconds) + engine::data::Random::Shared().Next(1, 60));
}

Routine ContestsController::RefreshAfter(double seconds)
{
    co_await RealSeconds(seconds);
    GetContests();
}

Routine ContestsController::PollDynamicData()
{
    while (true) {
        co_await Seconds(dataRefreshInterval);
        RequestDynamicData();
    }
}

void ContestsController::RequestDynamicData()
{
    std::vector<int> ids;
    for (const auto& contest : contests.OngoingContests())
        ids.push_back(contest->id);
    // Only this request is skipped. The polling loop goes on and asks again once a contest is
    // running.
    if (ids.empty())
        return;
    const auto answered = [this](const std::optional<std::vector<ContestDynamicData>>& changes) {
        if (changes)
            OnDynamicData(*changes);
        else
            Log("Failed to get dynamic contest data from server", Module::Contest);
    };
    CommManager::Instance()->SendRequest(ContestCommands::GetContestsDynamicData(ids).Then(this, answered));
}

void ContestsController::OnDynamicData(const std::vector<ContestDynamicData>& changes)
{
    for (const ContestDynamicData& each : changes)
        if (const auto contest = contests.GetContestByID(each.contestId))
            contest->UpdateDynamicData(each.currJackpotValue, each.rank, each.totalPlayers);
}

// --- paytables, which never change and are kept in files

void ContestsController::LoadPaytables()
{
    // Maps each id to its table, so contests that share one also share the object, and its file is
    // read once per list.
    std::map<int, std::shared_ptr<ContestPaytable>> paytables;
    for (const auto& contest : contests.AllContests()) {
        const int id = contest->CoinsPaytableId();
        // A new id enters with a null table. Id 0 keeps that null and is neither read nor
        // requested.
        const auto [paytable, isNew] = paytables.try_emplace(id);
        if (isNew && id != 0)
            paytable->second = ReadPaytable(id);
        // May be null for now. RequestPaytable fills it in when the answer comes.
        contest->contestPaytable = paytable->second;
    }
    for (const auto& [id, paytable] : paytables)
        if (id != 0 && !paytable)
            RequestPaytable(id);
}

void ContestsController::RequestPaytable(int id)
{
    // The insertion fails while a request for this id is under way, which keeps a new list from
    // sending a second one.
    if (!m_requestedPaytables.insert(id).second)
        return;
    const auto answered = [this, id](const std::optional<ContestCommands::Paytable>& reply) {
        // Removed before the reply is checked, so that after a failure the next list can ask
        // again.
        m_requestedPaytables.erase(id);
        if (!reply || reply->contestPaytable.id != id)
            return;
        // The callback owns copies of the name and the text, since the reply is gone by the time a
        // late write runs.
        engine::data::WriteLater([file = PaytableFile(id), text = reply->paytableJson.Write()] {
            engine::data::WriteFile(file, text);
        });
        const auto paytable = std::make_shared<ContestPaytable>(reply->contestPaytable);
        // Walks the list as it is now, because it may have been replaced while the request was
        // under way.
        for (const auto& contest : contests.AllContests())
            if (contest->CoinsPaytableId() == id)
                contest->contestPaytable = paytable;
    };
    CommManager::Instance()->SendRequest(ContestCommands::GetContestsPaytable(id).Then(this, answered));
}

// --- leaderboards

void ContestsController::RefreshLeaderboard(const ContestPointer& contest, const Callback<>& done)
{
    const auto last = m_leaderboardRequests.find(contest->id);
    const bool isRecent =
        last != m_leaderboardRequests.end() &&
        DateTime::LocalNow() - last->second <= TimeSpan::FromSeconds(leaderboardRefreshInterval);
    // Both conditions are needed. The time is noted when a request is sent, so after a failed
    // first request it is recent although there are no players to show, and the leaderboard is
    // asked for again.
    if (contest->ContestPlayers() && isRecent)
        done();
    else
        RequestLeaderboard(contest, done);
}

void ContestsController::RequestLeaderboard(const ContestPointer& contest, Callback<> done)
{
    m_leaderboardRequests[contest->id] = DateTime::LocalNow();
    const auto answered = [this, contest, done](std::optional<ContestCommands::Leaderboard> reply) {
        if (reply) {
            ActiveContest& active = contests.GetActiveContest(contest->id);
            // The movement has to be marked before the players are moved into the contest below.
            // The returned ranks become the snapshot for the next comparison.
            active.fullPlayerIdsSnapshot =
                SetPlayersRanksMovement(active.fullPlayerIdsSnapshot, reply->contestPlayers, true);
            contest->SetContestPlayers(std::move(reply->contestPlayers));
        }
        done();
    };
    CommManager::Instance()->SendRequest(
        ContestCommands::GetContestsLeaderboard(contest->id).Then(this, answered));
}

// Compares each player's rank with the snapshot, where a smaller number is better: from 5 to 3 is
// Up, from 3 to 5 is Down. An unchanged rank leaves the mark as it was. A player who is missing
// from the snapshot is marked Up only if newIsUp is set and the snapshot is not empty, since
// otherwise a first leaderboard would show everyone as rising.
ActiveContest::Ranks ContestsController::SetPlayersRanksMovement(const ActiveContest::Ranks& snapshot,
                                                                 Contest::Players& players, bool newIsUp)
{
    using Movement = ContestPlayer::RankMovement;
    ActiveContest::Ranks ranks;
    for (ContestPlayer& player : players) {
        const auto before = snapshot.find(player.id);
        if (before != snapshot.end() && before->second != player.rank)
            player.rankMovement = before->second < player.rank ? Movement::Down : Movement::Up;
        else if (before == snapshot.end() && !snapshot.empty() && newIsUp)
            player.rankMovement = Movement::Up;
        ranks[player.id] = player.rank;
    }
    return ranks;
}

// --- prizes

Routine ContestsController::RequestAwardsAfter(double seconds)
{
    // The end may already lie in the past when the list arrives, and the wait is then zero.
    co_await RealSeconds(std::max(0.0, seconds));
    RequestAwards();
}

void ContestsController::RequestAwards()
{
    const auto hasWon = [this](const ContestPointer& contest) {
        const bool isOver =
            contest->status == Contest::ContestStatus::Completed || contest->IsCalculatingResults();
        const auto& player = contests.GetActiveContest(contest->id).currentPlayerInContest;
        // The player may have scored before the game was started.
        return isOver && contest->IsInTheMoney(player ? player->rank : contest->rank);
    };
    // Once true, this stays so until Reset, so later lists keep asking for awards even when the
    // contest that was won is no longer among them.
    m_mayHaveWon |= std::ranges::any_of(contests.AllContests(), hasWon);
    if (!m_mayHaveWon)
        return;
    const auto answered = [this](const std::optional<std::vector<ClaimContestData>>& awards) {
        if (awards)
            AddAwards(*awards);
    };
    CommManager::Instance()->SendRequest(ContestCommands::GetContestAwards().Then(this, answered));
}

void ContestsController::AddAwards(const std::vector<ClaimContestData>& awards)
{
    // Starts from the prizes that already wait and adds those whose contest is not among them, so
    // asking repeatedly does not list a waiting prize twice.
    std::vector<ClaimContestData> prizes = m_toClaim;
    for (const ClaimContestData& award : awards) {
        const bool isKnown =
            std::ranges::find(m_toClaim, award.contestId, &ClaimContestData::contestId) != m_toClaim.end();
        if (!isKnown && award.contestCoinsPrize > 0)
            prizes.push_back(award);
    }
    SetContestsToClaim(std::move(prizes));
}

void ContestsController::SetContestsToClaim(std::vector<ClaimContestData> prizes)
{
    // The one place that replaces m_toClaim, which keeps the tag and the event in step with it.
    // The tag also counts prizes whose claim is under way, unlike ToClaimContests.
    m_toClaim = std::move(prizes);
    OneSignalNotificator::Instance()->SendTags(
        {{"contest_not_ collected", m_toClaim.empty() ? "false" : "true"}});
    OnClaimDataAvailable.Raise();
}

std::vector<ClaimContestData> ContestsController::ToClaimContests() const
{
    std::vector<ClaimContestData> prizes = m_toClaim;
    std::erase_if(prizes, [this](const auto& prize) { return m_claiming.contains(prize.contestId); });
    return prizes;
}

void ContestsController::ClaimContest(int id, const Callback<Outcome<BalanceHold>>& done)
{
    // Hides the prize from ToClaimContests while the server decides, and the event lets listeners
    // drop it at once. It stays in m_toClaim, so a failure needs no restoring.
    m_claiming.insert(id);
    OnClaimDataAvailable.Raise();
    const auto answered = [this, id, done](const Outcome<CardGamesCommands::Claim>& claim) {
        // Has to come before the event in SetContestsToClaim, or listeners would still miss a
        // prize that goes on waiting after a failure.
        m_claiming.erase(id);
        Outcome<BalanceHold> credited;
        // Copies the failure part of the answer, so that the caller learns why nothing was
        // credited.
        static_cast<Failure&>(credited) = claim;
        if (claim)
            credited.emplace(
                Balances::Credit(*claim->bonusAwarded.goodsList, {.coins = claim->newCoinsBalance}));
        // Copied when the answer arrives, not when the claim was sent, so awards added in between
        // are kept.
        std::vector<ClaimContestData> waiting = m_toClaim;
        // The prize leaves the list after a success or a refusal that is not marked as reported.
        // After any other failure it stays and can be claimed again.
        if (claim || (claim.IsRefused() && !claim.isReported))
            std::erase_if(waiting, [=](const auto& prize) { return prize.contestId == id; });
        SetContestsToClaim(std::move(waiting));
        done(credited);
    };
    CommManager::Instance()->SendRequest(ContestCommands::ClaimContestReward(id).Then(this, answered));
}

// --- opening them

bool ContestsController::UserOverContestMinLevel() const
{
    return SignedInLevel() >= OpeningLevel();
}

// The cases are tried in this order, and openInfoPage matters only in the last. Prizes being
// claimed do not count, so the list can open while the only claim is under way.
void ContestsController::ShowContestsPopup(bool openInfoPage)
{
    const auto popups = PopupManager::Instance();
    if (!UserOverContestMinLevel())
        TellOpeningLevel(OpeningLevel());
    else if (!ToClaimContests().empty())
        popups->Show<ContestWinPopup>(AddMode::DontShowIfPopupShown);
    else
        popups->Show<ContestsPopupView>(AddMode::ShowAndRemove, {}, openInfoPage);
}

void ContestsController::UpdateContestsLock(AddMode mode)
{
    if (contests.AllContests().empty())
        return;
    // Below the level a mark is stored. It is what lets the announcement appear once the player
    // has reached the level and a contest is running.
    if (!UserOverContestMinLevel())
        return ContestStoredValues::SetShouldShowContestsUnlocked();
    const auto popups = PopupManager::Instance();
    if (contests.OngoingContests().empty() || !ContestStoredValues::GetShouldShowContestsUnlocked() ||
        popups->IsActive("ContestsUnlockPopup"))
        return;
    // The mark is cleared by the callback and not here, so it outlasts the mere queueing of the
    // popup.
    popups->AddPopupToQueue("ContestsUnlockPopup", mode,
                            {this, [] { ContestStoredValues::ClearShouldShowContestsUnlocked(); }}, false,
                            [](const auto&) { CardGamesSoundsController::Instance()->tableUnlocked(); });
}

}
