/*
 * Polls the social network for requests, keeps friends and waiting gifts in the SocialModel, and
 * turns the player's actions into network and server calls. A poll's answer is sorted into gifts
 * for the model, invitations whose sender the server credits, and requests to delete. Once a claim
 * is settled, its requests are deleted and their senders wait in m_sendersToThank until
 * PostClaimGifts sends gifts back. The stored sending times decide who stays in the friends list.
 * m_settledRequests ties polls to claims, so a request already dealt with doesn't return to the
 * model.
 */
#include "cardGames/social/SocialController.h"

#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/rewards/BonusController.h"
#include "cardGames/rewards/DailyBonusPopup.h"
#include "cardGames/services/CardGamesStateController.h"
#include "cardGames/social/ReferRedeemBonusPopup.h"
#include "cardGames/social/SocialPopup.h"
#include "common/base/Deployment.h"
#include "common/base/Log.h"
#include "common/base/LowerCase.h"
#include "common/comm/CommManager.h"
#include "common/popups/ToastManager.h"
#include "common/services/LocalDataController.h"
#include "common/social/NativeShareManager.h"
#include "engine/data/Collections.h"

#include <algorithm>

namespace cardGames {

using BonusTypes = Bonus::BonusTypes;

namespace {

// When each friend was last sent a gift, in Unix seconds, without those who can have another one.
Json RecentGifts()
{
    Json recent = Json::Object();
    const Json stored = Json::TryParse(CardGamesStateController::Instance()->LoadSendGiftsJson());
    // An entry counts up to and including an age of 86400 seconds; at 86401 it is left out.
    // SendGifts stores the result again, which is how old entries leave the saved data.
    for (const auto& [id, time] : stored.Members())
        if (time.Long() >= Clock::UnixSeconds() - SocialController::giftSendIntervalSec)
            recent.Set(id, time);
    return recent;
}

bool IsOfType(const FBRequestData& request, const char* type)
{
    return request.data["type"].Text() == type;
}

// Leaves out the sentence with the referral code, which not every server gives its players.
std::string WithoutCode(std::string body)
{
    const size_t code = body.find("{2}");
    if (code == std::string::npos)
        return body;
    // In "Join me! Use code {2}. Bye." the search back from the code stops at the "!" at index 7,
    // so start is 8. The search forward finds the "." at 21, so 14 characters go and "Join me!
    // Bye." remains.
    const size_t start = body.find_last_of(".!?", code) + 1; // 0 if it is the first sentence
    return body.erase(start, body.find_first_of(".!?", code) + 1 - start);
}

}

REGISTER_COMPONENT(SocialController)

void SocialController::OnCreated()
{
    DailyBonusPopup::InvitePressed.Add(
        this, [this] { ShowSocialPopup(PopupManager::AddMode::ShowAndRemove, SocialTab::Invite); });
    // Its button also serves players who have signed in with another service.
    AvatarCreationPopup::ConnectPressed.Add(
        this, [this] { ShowSocialPopup(PopupManager::AddMode::ShowAndRemove, SocialTab::Send); });
    // A claim by the previous player must not hide the redeem view from the next one.
    LobbyLife::PlayerChanged.Add(this, [this] { m_redeemClaimedThisSession = false; });
}

SocialModel& SocialController::Model()
{
    return ModelManager::Instance()->socialModel;
}

SocialModel::Requests SocialController::WaitingGifts()
{
    // SocialPopup reads the Gift bonus for its rows without a null check, so no gift may be
    // returned while that bonus is missing.
    const bool arePaid = ModelManager::Instance()->FindBonus(Bonus::BonusTypes::Gift, 0) != nullptr;
    return arePaid ? Model().AppRequests() : SocialModel::Requests();
}

void SocialController::ShowSocialPopup(PopupManager::AddMode addMode, std::optional<SocialTab> startingTab)
{
    const auto show = [=] {
        const SocialTab usual = WaitingGifts().empty() ? SocialTab::Invite : SocialTab::AppRequests;
        PopupManager::Instance()->Show<SocialPopup>(addMode, {}, startingTab.value_or(usual));
    };
    const auto network = FacebookController::Instance();
    // A signed-out player gets the popup at once and can connect there. Otherwise a missing
    // permission is requested first, and a refusal opens nothing.
    if (!network->IsLoggedIn() || network->CheckPermission(FacebookController::Permissions::userFriends))
        return show();
    network->GrantPermission(FacebookController::Permissions::userFriends, this, [=, this](bool isGranted) {
        if (!isGranted)
            return;
        RequestFacebookSocialData();
        show();
    });
}

// --- friends

void SocialController::RequestFacebookSocialData()
{
    RequestAppFriends();
    FacebookController::Instance()->GetUserInviteFriends(this, [](const std::optional<Friends>& friends) {
        if (friends)
            Model().SetInvitableFriends(*friends);
    });
}

void SocialController::RequestAppFriends()
{
    FacebookController::Instance()->GetUserAppFriends(this, [this](const std::optional<Friends>& friends) {
        if (friends)
            UserAppFriendCallback(*friends);
    });
}

// Serves both a fresh list from the network and the model's own list after SendGifts, whose
// recipients drop out here.
void SocialController::UserAppFriendCallback(Friends friends)
{
    const Json recent = RecentGifts();
    std::erase_if(friends, [&](const auto& each) { return recent.Has(each->userId); });
    // The selection is carried over by userId from the records still in the model, so this has to
    // happen before SetAppFriends replaces them.
    for (const auto& each : friends)
        each->selected = std::ranges::any_of(Model().AppFriends(), [&](const auto& known) {
            return known->selected && known->userId == each->userId;
        });
    // Set before the list, because the popup rebuilds when the friends change and reads this flag
    // to tell an empty list from one that hasn't arrived.
    m_areFriendsKnown = true;
    Model().SetAppFriends(std::move(friends));
}

// --- received requests

void SocialController::StartAppRequestCheck()
{
    m_poll = CheckAppRequests();
}

void SocialController::StopAppRequestCheck()
{
    m_poll.Stop();
    // Cleared before the lists, so that a popup rebuilding on the change doesn't announce that
    // there are no friends. m_settledRequests stays, as a later check may still list those
    // requests.
    m_areFriendsKnown = false;
    m_sendersToThank.clear();
    Model().SetAppFriends({});
    Model().SetInvitableFriends({});
    Model().RemoveAllAppRequests();
}

Routine SocialController::CheckAppRequests()
{
    for (bool isFirst = true;; co_await RealSeconds(appRequestRefreshSec)) {
        // The first pass leaves the friends alone. From the second, after 30 seconds, they are
        // requested on each pass until UserAppFriendCallback has set the flag.
        if (!std::exchange(isFirst, false) && !m_areFriendsKnown)
            RequestFacebookSocialData();
        FacebookController::Instance()->GetUserAppRequests(
            this, [this](const std::optional<Requests>& requests) {
                // The answer may come after the player has signed out; it must not put gifts into
                // the model then.
                if (requests && FacebookController::Instance()->IsLoggedIn())
                    UserAppRequestCallback(*requests);
            });
    }
}

void SocialController::UserAppRequestCallback(const Requests& requests)
{
    Requests gifts; // the newest of each sender
    for (size_t i = requests.size(); i-- > 0;) {
        const auto& request = requests[i];
        if (m_settledRequests.contains(request->requestId)) {
            Delete(*request);
        } else if (IsOfType(*request, FBRequestData::inviteType)) {
            CreditInviter(*request);
        } else if (IsOfType(*request, FBRequestData::giftType) && !request->senderId.empty()) {
            const auto kept = std::ranges::find(gifts, request->senderId, &FBRequestData::senderId);
            if (kept != gifts.end()) {
                Log("Second gift from same Sender: " + request->senderId);
                // The older of the two goes. With one kept from 10:00 and this one from 11:00,
                // exchange puts 11:00 into the list and hands 10:00 to Delete. At equal times the
                // kept one stays.
                Delete((*kept)->createTime < request->createTime ? *std::exchange(*kept, request) : *request);
            } else if ((DateTime::LocalNow() - request->createTime).TotalMinutes() <= requestExpireMinutes) {
                gifts.push_back(request);
            } else {
                Log("Removing expired gift, from sender: " + request->senderId);
                Delete(*request);
            }
        }
    }
    // An unchanged list leaves the popup's rows alone.
    if (std::ranges::equal(gifts, Model().AppRequests(), {}, &FBRequestData::requestId,
                           &FBRequestData::requestId))
        return;
    Model().RemoveAllAppRequests();
    Model().AddAppRequest(gifts);
}

// Deletes the invitation once the server has counted it, now or earlier. After another failure the
// request stays on the network, and a later poll tries again.
void SocialController::CreditInviter(const FBRequestData& invitation)
{
    // Polls go on while the answer is pending, so the inserted id keeps a second one from sending
    // the same credit. Without a user ID nothing is inserted, and the invitation waits for a later
    // poll.
    if (!ModelManager::IsUserIDSet() || !m_invitationsUnderWay.insert(invitation.requestId).second)
        return;
    const auto answered = [this, invitation](const Response& response) {
        m_invitationsUnderWay.erase(invitation.requestId);
        if (response.Succeeded() || serverError::WasDoneBefore(response.Reason()))
            Delete(invitation);
    };
    auto request = CardGamesCommands::AddInvitedFriend(invitation.data["userId"].Int());
    request.onResponse = foundation::OwnedBy(this, answered);
    CommManager::Instance()->SendRequest(std::move(request));
}

void SocialController::Delete(const FBRequestData& request)
{
    // Noted whatever becomes of the deletion, whose empty callback reports nothing: a later poll
    // recognises the id and deletes again, and ClaimGifts uses it to find the records to drop.
    m_settledRequests.insert(request.requestId);
    FacebookController::Instance()->DeleteAppRequest(request.requestId, this, {});
}

// --- sending gifts

bool SocialController::CanSendGift(const std::string& friendId) const
{
    return !RecentGifts().Has(friendId);
}

void SocialController::OnSendGift()
{
    Log("Sending gifts");
    std::vector<std::string> ids;
    for (const auto& each : Model().AppFriends())
        if (each->selected)
            ids.push_back(each->userId);
    SendGifts(ids);
}

void SocialController::SendGifts(const std::vector<std::string>& friendIds, bool isReply)
{
    if (friendIds.empty())
        return;
    const auto sent = [this, isReply](const std::vector<std::string>& recipients) {
        Log(Format("Gifts were sent to {0} friends", recipients.size()));
        if (recipients.empty())
            return;
        Json recent = RecentGifts();
        for (const std::string& id : recipients)
            recent.Set(id, Clock::UnixSeconds());
        // Stored before the list is filtered, since UserAppFriendCallback reads the times back
        // through RecentGifts.
        CardGamesStateController::Instance()->SaveSendGiftsJson(recent);
        UserAppFriendCallback(Model().AppFriends());
        if (isReply) // A new friend may have sent the gift.
            RequestAppFriends();
        else
            ToastManager::Instance()->ShowInstantToast(
                recipients.size() == 1 ? "Your gift is on its way" : "Your gifts are on their way");
    };
    const auto network = FacebookController::Instance();
    const auto& sender = network->UserFacebookData();
    network->SendGiftToFriends(sender ? sender->firstName : "", friendIds, this, sent);
}

void SocialController::PostClaimGifts()
{
    // The list is emptied before anything is sent. The popup calls this both after the coins'
    // flight and when it closes, and the second call then finds nobody to thank.
    auto senders = std::exchange(m_sendersToThank, {});
    std::erase_if(senders, [this](const std::string& id) { return !CanSendGift(id); });
    SendGifts(senders, true);
}

// --- claiming gifts

void SocialController::OnCollectAllGifts(ClaimDone claimDone)
{
    ClaimGifts(Model().AppRequests(), std::move(claimDone));
}

void SocialController::CollectGiftBonus(const std::shared_ptr<FBRequestData>& gift, ClaimDone claimDone)
{
    ClaimGifts({gift}, std::move(claimDone));
}

void SocialController::ClaimGifts(const Requests& gifts, ClaimDone done)
{
    // The order matters: an empty list must not set the flag, because nothing would clear it. A
    // refused caller gets its null before this method returns.
    if (gifts.empty() || std::exchange(m_giftBeingClaimed, true))
        return done(nullptr);
    std::vector<std::string> senders;
    for (const auto& gift : gifts)
        senders.push_back(gift->senderId);

    // Keeps its own copy of the gifts, as a poll may change the model's list before the answer.
    const auto answered = [this, gifts, done](const BonusOutcome& awarded) {
        m_giftBeingClaimed = false;
        // Gifts claimed before count as settled too: they are deleted and their senders thanked,
        // but done gets null, as there is nothing new to show.
        if (!awarded && !awarded.WasDoneBefore()) {
            PopupManager::Instance()->ShowFailure(awarded, "This bonus can't be collected now.",
                                                  PopupManager::AddMode::ShowAndRemove);
            return done(nullptr);
        }
        for (const auto& gift : gifts) {
            Delete(*gift);
            m_sendersToThank.push_back(gift->senderId);
        }
        // A poll may have replaced the model's records meanwhile.
        Requests settled = Model().AppRequests();
        // What remains are the held records that are settled, matched by id. If gift A was claimed
        // and a poll has added B meanwhile, only A is removed.
        std::erase_if(settled,
                      [this](const auto& held) { return !m_settledRequests.contains(held->requestId); });
        Model().RemoveAppRequest(settled);
        done(awarded.value_or(nullptr));
    };
    BonusController::Instance()->ClaimQuietly({.type = BonusTypes::Gift, .senderIds = senders},
                                              {this, answered});
}

// --- invitations

Invitation SocialController::PlayersInvitation()
{
    const auto settings = LocalDataController::Instance();
    const auto user = ModelManager::Instance()->user;
    const std::string link = engine::data::GetOrDefault(Deployment::Current().links, "Invitation");
    const std::string body = settings->GetSetting("InviteBodyV2", "");
    // Without a user, or for a user without a code, this is empty and the body loses its sentence
    // about the code.
    const std::string code = user ? user->GetReferralCode() : "";
    return {.title = settings->GetSetting("InviteTitleV2", ""),
            .body = code.empty() ? WithoutCode(body) : body,
            .link = settings->GetSetting("InviteLinkV2", link),
            .userId = user ? user->userId : 0,
            .referralCode = code};
}

void SocialController::OnInvite()
{
    Log("Invite Button Clicked");
    const Invitation invitation = PlayersInvitation();
    const auto sent = [this](const std::vector<std::string>& recipients) {
        Log(Format("Invitations were sent to {0} friends", recipients.size()));
        for (const std::string& id : recipients)
            DeleteInviteItem(id);
    };
    FacebookController::Instance()->SendInviteFriends(invitation.userId, invitation.Body("facebook"), this,
                                                      sent);
}

void SocialController::ShowNativeInviteWithDefaults()
{
    NativeShareManager::ShowNativeAndroidShare(PlayersInvitation().Body("Native"));
}

void SocialController::DeleteInviteItem(const std::string& itemKey)
{
    Friends friends = Model().InvitableFriends();
    if (std::erase_if(friends, [&](const auto& each) { return each->userId == itemKey; }) > 0)
        Model().SetInvitableFriends(std::move(friends));
}

// --- referral codes

bool SocialController::CanLookForRedeemCode() const
{
    const auto models = ModelManager::Instance();
    const auto bonus = models->FindBonus(BonusTypes::Redeem, 0);
    // With the default of 20, level 19 may still redeem and level 20 may not. The session flag
    // rules out a second claim even if the model still calls the player entitled.
    return bonus && bonus->isEntitled && !m_redeemClaimedThisSession &&
           models->user->GetLevel() <
               LocalDataController::Instance()->GetSettingAsInt("MaxInviteRedeemLevel", 20);
}

void SocialController::ClaimRedeemCode(const std::string& code, bool isFromLink, BonusOutcomeDelegate done)
{
    const auto answered = [this, isFromLink, done](const BonusOutcome& awarded) {
        if (awarded) {
            // Set before done runs, so a caller that asks CanLookForRedeemCode there gets the new
            // answer.
            m_redeemClaimedThisSession = true;
            if (IsGameSceneActive()) // The popup waits for the end of the match.
                (*awarded)->credited.Release();
            if (!(*awarded)->goodsList->IsEmpty())
                PopupManager::Instance()->Show<ReferRedeemBonusPopup>(PopupManager::AddMode::Prize, {},
                                                                      *awarded, isFromLink);
        }
        done(awarded);
    };
    // Codes are sent in lower case: "AbC12" and "abc12" make the same claim.
    BonusController::Instance()->ClaimQuietly({.type = BonusTypes::Redeem, .referralToken = LowerCase(code)},
                                              {this, answered});
}

}
