/*
 * Passes the controller's calls on to the engine's SocialNetwork and turns the replies into the
 * game's own types. The session itself lives in the network, while the user's details are kept in
 * the base class and filled by GetUserDetails. InitFB comes before Login, because it starts the
 * network and sets the flag that decides which permissions Login asks for. Replies are read by the
 * helper functions at the top, where a missing JSON value stands for a failed request. Callbacks
 * are bound to their owner, so a late reply does not reach an object that is gone.
 */
#include "common/platform/signIn/FacebookControllerImpl.h"

#include "common/base/Log.h"
#include "engine/data/Random.h"
#include "engine/net/Address.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <cctype>

namespace common {

using engine::device::SocialNetwork;
using engine::net::EscapeValue;
using Reply = SocialNetwork::Reply;

namespace {

// Ends in the field list on purpose: a caller can append ",picture" to ask for one more field, or
// "&limit=50" to begin the next parameter.
const std::string userFields = "?fields=first_name,last_name,email,middle_name,gender";

Ref<SocialNetwork> Network()
{
    return SocialNetwork::Instance();
}

// Returns a missing value unless the text is a JSON object.
Json ParseObject(const std::string& text)
{
    try {
        const Json json = Json::Parse(text);
        return json.IsObject() ? json : Json();
    } catch (const Error&) {
        return {};
    }
}

// Returns the reply's object, or logs why there is none and returns a missing value.
Json ReadReply(const Reply& reply, const std::string& logPrefix)
{
    // An error is reported before a cancellation, and the text is parsed only if there was
    // neither. Text that is valid JSON but no object, such as "[]", is also logged as an empty
    // response.
    if (!reply.error.empty())
        LogError(logPrefix + "Error Response:\n" + reply.error);
    else if (reply.cancelled)
        Log(logPrefix + "The player has cancelled");
    else if (const Json json = ParseObject(reply.raw); !json.IsMissing())
        return json;
    else
        LogError(logPrefix + "Empty Response");
    return {};
}

FacebookData ReadUser(const Json& user)
{
    // The gender is cut to one capital letter, so "female" becomes "F" and an absent one stays
    // empty. The cast to uint8_t is needed because toupper is undefined for negative char values.
    // The picture address is filled only for requests that ask for that field.
    const std::string gender = user["gender"].Text();
    return {.userId = user["id"].Text(),
            .firstName = user["first_name"].Text(),
            .lastName = user["last_name"].Text(),
            .middleName = user["middle_name"].Text(),
            .email = user["email"].Text(),
            .gender = gender.empty() ? "" : std::string(1, char(std::toupper(uint8_t(gender[0])))),
            .imageUrl = user["picture"]["data"]["url"].Text()};
}

// The data field is JSON written as text inside the JSON reply, the way the send methods below
// write it, so it is parsed a second time. A time that cannot be read becomes a default DateTime
// and does not discard the request.
FBRequestData ReadRequest(const Json& request)
{
    return {.senderId = request["from"]["id"].Text(),
            .senderName = request["from"]["name"].Text(),
            .data = ParseObject(request["data"].Text()),
            .message = request["message"].Text(),
            .createTime = DateTime::Parse(request["created_time"].Text()).value_or(DateTime()),
            .requestId = request["id"].Text()};
}

// Fetches the first page of a list and reads each entry with `read`.
template <class Entry, class Callback>
void GetList(const std::string& path, Entry (*read)(const Json&), const char* foundLog, Callback done)
{
    // The lambda outlives this call and copies what it uses, but foundLog is copied only as a
    // pointer. Callers must pass text that lasts, such as a string literal.
    Network()->GraphRequest(path, SocialNetwork::Method::Get, [=](const Reply& reply) {
        // The prefix drops the query: "/me/friends?fields=..." is logged as "/me/friends: ". A
        // path without a question mark is kept whole, since find then returns npos.
        const Json json = ReadReply(reply, path.substr(0, path.find('?')) + ": ");
        // A failure is passed on as nullopt, so that callers can tell it from a list with no
        // entries.
        if (json.IsMissing())
            return done(std::nullopt);
        std::vector<std::shared_ptr<Entry>> entries;
        for (const Json& entry : json["data"])
            entries.push_back(std::make_shared<Entry>(read(entry)));
        Log(Format(foundLog, entries.size()));
        done(entries);
    });
}

void ShowRequestDialog(const SocialNetwork::AppRequest& request, FacebookController::RecipientsCallback done)
{
    Network()->ShowRequestDialog(request, [done = std::move(done)](const Reply& reply) {
        // Neither the error nor the cancelled flag is looked at. A reply that names no recipients
        // leaves the list empty, and that is how callers learn that nothing was sent.
        const Json result = ParseObject(reply.raw);
        std::vector<std::string> recipients;
        for (const Json& id : result["to"])
            recipients.push_back(id.Text());
        Log(Format("App request: {0} recipients", recipients.size()));
        done(recipients);
    });
}

// The order of the checks decides the outcome: cancelled first, then an error or empty reply, then
// the status. An empty Purchase, with no flag set, means failure.
FacebookController::Purchase ReadPurchase(const Reply& reply)
{
    if (reply.cancelled) {
        Log("Canvas.Pay Canceled: " + reply.raw);
        return {.canceled = true};
    }
    if (!reply.error.empty() || reply.raw.empty()) {
        LogError(reply.error.empty() ? "Canvas.Pay Empty Response" : "Canvas.Pay Error: " + reply.error);
        return {};
    }
    const Json payment = ParseObject(reply.raw);
    const std::string status = payment["status"].Text();
    // Text that is no JSON object has no status either, so it ends here as a failure.
    if (status.empty() || status == "failed")
        return {};
    // The payment has begun but is not complete, so success stays false and only latePayment is
    // set. Any other status that gets this far counts as a success.
    if (status == "initiated")
        return {.latePayment = true};
    Log("Canvas.Pay Successful: " + payment["payment_id"].Text());
    return {.success = true,
            .paymentId = payment["payment_id"].Text(),
            .signedRequest = payment["signed_request"].Text()};
}

}

REGISTER_COMPONENT(FacebookControllerImpl)

void FacebookControllerImpl::OnCreated()
{
    engine::World::Current().OnReturn.Add(this, &FacebookControllerImpl::OnBackFromBackground);
}

// Reports one activation for each return to the game. If the network is not initialised yet, the
// report waits until it is.
void FacebookControllerImpl::OnBackFromBackground()
{
    if (!Network())
        return;
    if (Network()->IsInitialised())
        Network()->ReportActivation();
    else
        Network()->Init([] { Network()->ReportActivation(); });
}

// --- the session

void FacebookControllerImpl::InitFB(bool askForUserFriendsPermission, const Owner* owner, InitCallback done)
{
    // Login reads this flag later, so the friends permission is asked for only if InitFB was told
    // to before the sign-in.
    m_askForUserFriendsPermission = askForUserFriendsPermission;
    // Only done is bound to the owner. The activation is reported even if the owner has gone in
    // the meantime. The same lambda serves both cases below, so a repeated InitFB reports an
    // activation as well.
    const auto initialised = [done = WhileAlive(owner, std::move(done))] {
        Log("Facebook SDK Initialized, using app id: " + Network()->ApplicationId());
        Network()->ReportActivation();
        done();
    };
    if (Network()->IsInitialised()) {
        Log("Facebook SDK already initialized");
        return initialised();
    }
    Log("Trying to initialize Facebook SDK...");
    Network()->Init(initialised);
}

bool FacebookControllerImpl::HasSession() const
{
    return Network() && Network()->IsSignedIn();
}

void FacebookControllerImpl::Login(const Owner* owner, SuccessCallback done)
{
    std::vector<std::string> permissions{"public_profile", "email"};
    if (m_askForUserFriendsPermission)
        permissions.emplace_back(Permissions::userFriends);
    Log("FacebookController: Starting login");
    Network()->SignIn(permissions, WhileAlive(owner, [done = std::move(done)](const Reply& reply) {
                          // The raw reply holds the access token and stays out of the log.
                          const std::string result = reply.cancelled       ? "cancelled"
                                                     : reply.error.empty() ? "done"
                                                                           : reply.error;
                          // The session decides the result and not the reply: a player who cancels
                          // while still signed in gets true. The network is asked directly, so
                          // ActAs has no influence here, unlike in IsLoggedIn.
                          const bool isLoggedIn = Network()->IsSignedIn();
                          Log(Format("FacebookController: Login result received: {0}. Is logged in: {1}",
                                     result, isLoggedIn));
                          done(isLoggedIn);
                      }));
}

void FacebookControllerImpl::Logout()
{
    Network()->SignOut();
    // Only the details are dropped. The base class keeps the user id and picture, so the picture
    // can still be found after a sign-out.
    ForgetUserDetails();
}

std::string FacebookControllerImpl::AccessToken() const
{
    return Network()->AccessToken();
}

void FacebookControllerImpl::GetUserDetails(const Owner* owner, SuccessCallback done)
{
    Log("FacebookController: Getting user details");
    // There are two guards for two lifetimes. The outer one protects the controller, whose members
    // the lambda uses, and the inner one protects the caller. If only the caller is gone, the
    // details are still stored or the player still signed out.
    const auto arrived = [this, done = WhileAlive(owner, std::move(done))](const Reply& reply) {
        const Json user = ReadReply(reply, "HandleUserDetailsResults - ");
        // A failed request and a user without an id take the same way out. The player is signed
        // out first, so the callback already sees the final state.
        if (user["id"].Text().empty()) {
            Logout();
            return done(false);
        }
        Log("Facebook user details received");
        // The details are set before the callback runs, so it can read UserFacebookData straight
        // away.
        SetUserDetails(ReadUser(user));
        done(true);
    };
    Network()->GraphRequest("/me" + userFields, SocialNetwork::Method::Get, WhileAlive(this, arrived));
}

// IsLoggedIn follows ActAs, so a tester acting as a player without an account has no permissions.
// Otherwise the list is that of the real session.
bool FacebookControllerImpl::CheckPermission(const std::string& permissionName) const
{
    return IsLoggedIn() && std::ranges::count(Network()->Permissions(), permissionName) > 0;
}

void FacebookControllerImpl::GrantPermission(const std::string& permissionName, const Owner* owner,
                                             SuccessCallback done)
{
    // One answer fits both shortcuts: a signed-out player gets false, and one who already has the
    // permission is signed in and gets true. Neither opens a dialog.
    if (!IsLoggedIn() || CheckPermission(permissionName))
        return done(IsLoggedIn());
    // The reply is ignored and the list of permissions is read again, so a player who signs in but
    // declines the permission yields false.
    Network()->SignIn({permissionName},
                      WhileAlive(owner, [=, this](const Reply&) { done(CheckPermission(permissionName)); }));
}

// --- friends and requests

void FacebookControllerImpl::GetUserAppFriends(const Owner* owner, UserFriendsCallback done)
{
    // Being signed out is no failure here, so the answer is an empty list, given inside the call,
    // and not nullopt.
    if (!IsLoggedIn())
        return done(Friends());
    GetList("/me/friends" + userFields + "&limit=50", ReadUser, "Found {0} facebook friends",
            WhileAlive(owner, std::move(done)));
}

void FacebookControllerImpl::GetUserInviteFriends(const Owner* owner, UserFriendsCallback done)
{
    GetList("/me/invitable_friends" + userFields + ",picture&limit=1000", ReadUser,
            "Found {0} invitable friends", WhileAlive(owner, std::move(done)));
}

void FacebookControllerImpl::GetUserAppRequests(const Owner* owner, UserAppRequestCallback done)
{
    GetList("/me/apprequests", ReadRequest, "Found {0} app requests", WhileAlive(owner, std::move(done)));
}

void FacebookControllerImpl::SendInviteFriends(int userId, const std::string& inviteText, const Owner* owner,
                                               RecipientsCallback done)
{
    // No recipients are named, only a filter, whereas a gift names its recipients. The data
    // carries the sender's player id as text, which ReadRequest turns back into an object when the
    // request is read.
    ShowRequestDialog(
        {.message = inviteText,
         .filter = "app_non_users",
         .data = Json::Object({{"type", FBRequestData::inviteType}, {"userId", userId}}).Write(),
         .title = "Invite your friends to play"},
        WhileAlive(owner, std::move(done)));
}

void FacebookControllerImpl::SendGiftToFriends(const std::string& senderName,
                                               const std::vector<std::string>& users, const Owner* owner,
                                               RecipientsCallback done)
{
    Log(Format("Gifts for {0} friends", users.size()));
    ShowRequestDialog({.message = senderName + " has sent you free coins.",
                       .recipients = users,
                       .data = Json::Object({{"type", FBRequestData::giftType}}).Write()},
                      WhileAlive(owner, std::move(done)));
}

void FacebookControllerImpl::DeleteAppRequest(const std::string& id, const Owner* owner, SuccessCallback done)
{
    // The owner's guard is around this whole lambda, so if the owner is gone the result is not
    // logged either. The callback is optional and is tested before use.
    const auto answered = [done = std::move(done)](const Reply& reply) {
        if (!reply.error.empty())
            Log("DeleteAppRequest result error: " + reply.error);
        else if (reply.cancelled)
            Log("DeleteAppRequest result cancelled");
        if (done)
            done(reply.error.empty() && !reply.cancelled);
    };
    // The request id is itself the path, and the Delete method makes the call remove the request
    // instead of reading it.
    Network()->GraphRequest(id, SocialNetwork::Method::Delete, WhileAlive(owner, answered));
}

// --- sharing, payments and events

void FacebookControllerImpl::Share(const Story& story, const Owner* owner, SuccessCallback done)
{
    // Each value is escaped by itself, so a title such as "Win & go" cannot break the query apart
    // at its "&". The base address is inserted as it stands and has to be set before the call.
    const std::string url = Format("{0}/og/og_share.php?title={1}&desc={2}&type={3}&image={4}", fbBaseUrl,
                                   EscapeValue(story.title), EscapeValue(story.description),
                                   EscapeValue(story.ogAction), EscapeValue(story.imageUrl));
    Log("Facebook OG share url: " + url);
    Network()->ShareToFeed(url, WhileAlive(owner, [done = std::move(done)](const Reply& reply) {
                               if (done)
                                   done(reply.error.empty() && !reply.cancelled);
                           }));
}

// A new rId is drawn for each call, so two purchases of the same item send different request ids.
// The callback gets the outcome that ReadPurchase works out: cancelled, failed, late or
// successful.
void FacebookControllerImpl::PurchaseItem(const std::string& itemId, const std::string& cashierVersion,
                                          const Owner* owner, PurchaseItemCallback done)
{
    // The request id leaves the game, so it carries a one-time id and not the login token.
    const SocialNetwork::Payment payment{
        .productUrl = Format("{0}/gameProduct.php?oId={1}&v={2}", fbBaseUrl, EscapeValue(itemId),
                             EscapeValue(cashierVersion)),
        .action = "purchaseitem",
        .requestId = Json::Object({{"oId", itemId}, {"rId", engine::data::NewUuid()}}).Write()};
    Network()->Pay(payment, WhileAlive(owner, [done = std::move(done)](const Reply& reply) {
                       done(ReadPurchase(reply));
                   }));
    Log(Format("Canvas.Pay invoked with product: {0}, requestId: {1}", payment.productUrl,
               payment.requestId));
}

void FacebookControllerImpl::LogAppEvent(const std::string& logEvent, const Json& parameters,
                                         std::optional<float> valueToSum)
{
    // The base class writes the event to the game's log under its plain name and ignores
    // valueToSum. The network gets that value and a prefixed name, so "level" is sent as
    // "FB_level".
    FacebookController::LogAppEvent(logEvent, parameters, valueToSum);
    Network()->LogEvent("FB_" + logEvent, valueToSum, parameters);
}

}
