/*
 * Keeps a list of claims and works it off from the front, with one request on its way at a time.
 * Add and Restore fill the list; the routine ClaimAll waits for a finished login, sends the first
 * claim and hands its answer to TakeAnswer, which either leaves it in the list for another attempt
 * or settles it. The list is written to the player's stored state when a claim is added or
 * settled, and Restore reads it back after a login that finds it empty.
 */
#include "cardGames/rewards/OwedVideos.h"

#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/rewards/GeneralBonusPopup.h"
#include "common/comm/CommManager.h"
#include "common/popups/PopupManager.h"
#include "common/services/StateController.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Task.h"
#include "foundation/GrowingPause.h"

namespace cardGames {

REGISTER_COMPONENT(OwedVideos)

namespace {

constexpr const char* storedKey = "OwedVideos";
constexpr int failuresUntilTold = 3;
// One day, counted from Add. The end is stored with the claim, so a restart doesn't lengthen it.
constexpr int64_t longestClaim = 24 * 60 * 60;

bool IsSigningIn()
{
    return common::CommManager::Instance()->LoginToken() == common::RestClient::duringLogin;
}

}

void OwedVideos::OnCreated()
{
    LobbyLife::PlayerChanged.Add(this, [this] {
        // The routine stops before its list is emptied. Save isn't called here, so the stored
        // claims remain for Restore.
        m_claiming.Stop();
        m_videos.clear();
    });
    LobbyLife::SignedIn.Add(this, [this] {
        m_signIn = {};
        if (m_videos.empty())
            Restore();
        ClaimNext();
    });
}

void OwedVideos::Add(Claim claim, Answered answered)
{
    m_videos.push_back(
        std::make_shared<Video>(std::move(claim), std::move(answered), Clock::UnixSeconds() + longestClaim));
    if (m_videos.size() == 1) // The others wait for it, and may do so for long.
        m_videos.back()->waiting = Waiting::ForServer(false);
    // It was offered before the last one was settled, and so names the same use.
    const Json& data = m_videos.back()->claim.request.requestData;
    m_videos.back()->hasSettledTwin = !data["mDa"].Text().empty() && data.Write() == m_lastSettled;
    // Stored before it is sent, so that the next run finds it if this one ends in between.
    Save();
    ClaimNext();
}

void OwedVideos::Save() const
{
    Json stored;
    for (const auto& video : m_videos)
        stored.Add(Json::Object({{"command", video->claim.request.command},
                                 {"data", video->claim.request.requestData},
                                 {"end", video->end},
                                 {"hasSettledTwin", video->hasSettledTwin}}));
    StateController::Instance()->SetOfPlayer(storedKey, stored ? stored.Write() : "");
    engine::data::Preferences::Instance().Save();
}

// The earlier run may have ended between the first payment and its answer.
void OwedVideos::Restore()
{
    for (const Json& video : Json::TryParse(StateController::Instance()->TextOfPlayer(storedKey))) {
        using enum Bonus::BonusTypes;
        const auto type = Bonus::BonusTypes(video["data"]["bTe"].Int(int(RewardedVideoBonus)));
        const auto show = GeneralBonusPopup::ShowWhenPaid(PopupManager::AddMode::Prize, {}, {.type = type});
        const auto answered = [show](const BonusOutcome& outcome) { show(outcome.value_or(nullptr)); };
        // The list is still empty for the first claim alone, so of three stored ones the first is
        // in doubt and the others are not: they stood behind it and had not been sent.
        m_videos.push_back(
            std::make_shared<Video>(CardGamesCommands::ClaimAgain(video["command"].Text(), video["data"]),
                                    BonusController::Instance()->Awarding({.type = type}, {this, answered}),
                                    video["end"].Long(), m_videos.empty(), video["hasSettledTwin"].Bool()));
    }
}

void OwedVideos::ClaimNext()
{
    if (!m_claiming.IsRunning())
        m_claiming = ClaimAll();
}

Routine OwedVideos::ClaimAll()
{
    for (foundation::GrowingPause pause(0.5, 20); !m_videos.empty();) {
        const auto isSignedIn = [this] { return !IsSigningIn() && m_signIn.IsOfPresentPlayer(); };
        co_await Until(isSignedIn);
        const auto video = m_videos.front();
        video->claim.request.isPursued = true;
        video->claim.request.isRepetition = video->isInDoubt && !video->hasSettledTwin;
        const engine::Completion<> isAnswered;
        // The completion is set after TakeAnswer, so the routine then sees whether the claim is
        // still in the list.
        const auto answered = [this, video, isAnswered](const BonusOutcome& outcome) {
            TakeAnswer(video, outcome);
            isAnswered.Set();
        };
        BonusController::Instance()->Send(video->claim, answered);
        co_await isAnswered;
        if (std::ranges::count(m_videos, video) > 0)
            co_await RealSeconds(pause.Next());
        else
            pause.Reset();
    }
}

void OwedVideos::TakeAnswer(const std::shared_ptr<Video>& video, BonusOutcome outcome)
{
    video->waiting = {};
    // A refusal doesn't count while the server is being repaired, or while the player signs in.
    const bool isForNow = outcome.reason == foundation::serverError::maintenance ||
                          outcome.reason == foundation::serverError::cannotSave || IsSigningIn();
    // Past its end, a claim without a final answer is given up at the fourth failure at the
    // earliest, because three must have been counted before. A restart counts from zero.
    const bool isTooLate = Clock::UnixSeconds() > video->end && video->failures >= failuresUntilTold;
    if (!outcome && (!outcome.IsRefused() || isForNow) && !isTooLate) {
        // Once set, the doubt stays, since a later failure says nothing about an earlier attempt.
        video->isInDoubt |= outcome.mayBeDone;
        if (++video->failures == failuresUntilTold && !outcome.isReported)
            PopupManager::Instance()->Tell(PopupManager::AddMode::Prize, {this, &OwedVideos::TellOfOutage});
        return;
    }
    std::erase(m_videos, video);
    m_lastSettled = video->claim.request.requestData.Write();
    for (const auto& other : m_videos)
        other->hasSettledTwin |= other->claim.request.requestData.Write() == m_lastSettled;
    Save();
    if (video->isInDoubt && outcome.IsRefused()) { // because it was paid before, as a login tells
        outcome.isReported = true;
        // A refusal that names the claim as done before clears the doubt; another one leaves it,
        // and OutcomeUnknown is raised below.
        outcome.mayBeDone = !foundation::serverError::WasDoneBefore(outcome.reason);
    }
    video->answered(outcome);
    if (outcome.mayBeDone)
        RequestSignature::OutcomeUnknown.Raise(video->claim.request.command);
}

void OwedVideos::TellOfOutage()
{
    // The popup waits its turn, and the claims may have been settled by then.
    if (!m_videos.empty())
        PopupManager::Instance()->ShowMessagePopup(
            "The server does not answer.\nWhat you have earned comes as soon as it does.",
            PopupManager::AddMode::ShowAndRemove);
}

}
