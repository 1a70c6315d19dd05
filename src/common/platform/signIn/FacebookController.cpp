/*
 * Keeps what the controller's variants have in common: creation of the single instance, the
 * details of the signed-in user, the account a tester acts as, and the pictures held in memory. A
 * picture request searches that memory first; otherwise it asks the network, turns the reply into
 * a sprite, stores it if the caller wanted that, and calls back. The user's own picture has its
 * own slot, while other pictures share a bounded queue.
 */
#include "common/platform/signIn/FacebookController.h"

#include "common/base/Log.h"
#include "common/platform/signIn/FacebookControllerEditor.h"
#include "common/platform/signIn/FacebookControllerImpl.h"
#include "engine/net/Address.h"

#include <algorithm>

namespace common {

using engine::device::SocialNetwork;

namespace {

constexpr float widestPlaceholder = 8; // the network sends a tiny image for users without a picture

template <class Controller>
void Create()
{
    const auto root = SceneObject::Make("FacebookControllerRoot");
    root->KeepAcrossScenes();
    root->Add<Controller>();
}

// Returns null for a network error, an exception while reading the image, or a placeholder, and
// logs which of these it was. The caller then supplies the default image.
SpritePointer ReadPicture(const std::string& userId, const SocialNetwork::Reply& reply)
{
    std::string problem = "Error: " + reply.error;
    try {
        if (reply.error.empty()) {
            auto picture = std::make_shared<engine::render::Sprite>("picture of " + userId,
                                                                    engine::render::ReadImage(reply.raw));
            // The comparison is strict, so an image 8 wide is still taken for the placeholder and
            // one 9 wide is accepted.
            if (picture->Size().x > widestPlaceholder)
                return picture;
            problem = "Using default image.";
        }
    } catch (const Error& error) {
        problem += error.what();
    }
    Log("Cannot load facebook image for user " + userId + ". " + problem);
    return nullptr;
}

}

REGISTER_COMPONENT(FacebookController)

Ref<FacebookController> FacebookController::Instance()
{
    // Nothing is created while the game quits, so the result can be empty then.
    if (!SingleInstance::Instance() && !IsQuitting())
        Create<FacebookControllerImpl>();
    return SingleInstance::Instance();
}

void FacebookController::UseCannedData()
{
    Create<FacebookControllerEditor>();
}

// An id such as "42" makes IsLoggedIn true with only the id filled in. An empty id leaves
// m_actedUser unset, so the tester counts as signed out. With nullopt the real session shows
// through again.
void FacebookController::ActAs(const std::optional<std::string>& userId)
{
    m_isActing = userId.has_value();
    m_actedUser.reset();
    if (userId && !userId->empty())
        m_actedUser = FacebookData{.userId = *userId};
}

void FacebookController::SetUserDetails(FacebookData details)
{
    // The id is copied first because the move below empties the details. The picture goes too,
    // since it may belong to the previous user.
    m_userId = details.userId;
    m_userPicture = nullptr;
    m_userFacebookData = std::move(details);
}

void FacebookController::LogAppEvent(const std::string& logEvent, const Json& parameters,
                                     std::optional<float>)
{
    std::string text;
    // Members a=1 and b=2 become "a=1;b=2".
    for (const auto& [key, value] : parameters.Members())
        text += (text.empty() ? "" : ";") + key + "=" + value.Text();
    Log(Format("FBAppEvent Name={0}, params={1}", logEvent, text));
}

void FacebookController::GetUserPicture(const std::string& userId, int width, int height, bool useCache,
                                        const Owner* owner, UserPicCallback done)
{
    // The lookup ignores both the size and useCache: a stored picture is delivered at whatever
    // size it was downloaded, and useCache only decides whether a new one is stored.
    if (const auto picture = FindPicture(userId))
        return done(picture);
    DownloadPicture(
        userId, Format("{0}/picture?height={1}&width={2}", engine::net::EscapeValue(userId), height, width),
        useCache, WhileAlive(owner, std::move(done)));
}

void FacebookController::GetInviteFriendPicture(const std::string& friendId, const std::string& imageUrl,
                                                const Owner* owner, UserPicCallback done)
{
    if (const auto picture = FindPicture(friendId)) {
        Log("Got image from cache " + friendId);
        return done(picture);
    }
    // This comes after the lookup, so a picture in memory is still delivered to a player who is
    // signed out.
    if (!SocialNetwork::Instance()->IsSignedIn())
        return done(defaultFacebookImage);
    DownloadPicture(friendId, imageUrl, false, WhileAlive(owner, std::move(done)));
}

void FacebookController::DownloadPicture(const std::string& userId, const std::string& path, bool useCache,
                                         UserPicCallback done)
{
    // The values are captured by copy because the reply can arrive after the call has returned.
    // The wrapper around this lambda protects the cache access, while the one already around done
    // protects the caller.
    const auto arrived = [=, this](const SocialNetwork::Reply& reply) {
        const SpritePointer picture = ReadPicture(userId, reply);
        if (picture && useCache)
            CachePicture(userId, picture);
        done(picture ? picture : defaultFacebookImage);
    };
    SocialNetwork::Instance()->GraphRequest(path, SocialNetwork::Method::Get, WhileAlive(this, arrived));
}

SpritePointer FacebookController::FindPicture(const std::string& userId) const
{
    // The user's own id never reaches the queue, even if the slot is null, just as CachePicture
    // never puts it there.
    if (userId == m_userId)
        return m_userPicture;
    const auto found =
        std::ranges::find_if(m_opponentPictures, [&](const auto& entry) { return entry.first == userId; });
    return found == m_opponentPictures.end() ? nullptr : found->second;
}

void FacebookController::CachePicture(const std::string& userId, SpritePointer picture)
{
    if (userId == m_userId) {
        m_userPicture = std::move(picture);
        return;
    }
    // Removing the old entry first keeps an id unique and makes the new picture the youngest. With
    // 50 entries, replacing one leaves 49, so no other picture is pushed out.
    std::erase_if(m_opponentPictures, [&](const auto& entry) { return entry.first == userId; });
    if (m_opponentPictures.size() == oppoCacheSize)
        m_opponentPictures.pop_front();
    m_opponentPictures.emplace_back(userId, std::move(picture));
}

}
