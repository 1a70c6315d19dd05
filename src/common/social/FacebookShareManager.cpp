/*
 * Keeps prepared posts from a JSON catalogue in a map by id and posts one on request. On the first
 * frame the asset named by the component is loaded, if there is one; Load adds to what the map
 * already holds. Share looks the post up, fills its texts, picks an image and passes the caller's
 * callback on to FacebookController.
 */
#include "common/social/FacebookShareManager.h"

#include "common/base/Log.h"
#include "common/platform/signIn/FacebookController.h"
#include "engine/content/Assets.h"
#include "engine/data/Random.h"

namespace common {

namespace {

// Without tokens the pattern skips formatting, so braces in it stay as they are. An empty list of
// tokens still formats.
std::string Fill(const std::string& pattern, const FacebookShareManager::Tokens& tokens)
{
    if (!tokens)
        return pattern;
    const std::vector<engine::data::FormatArgument> arguments(tokens->begin(), tokens->end());
    return engine::data::FormatList({}, pattern, arguments);
}

}

REGISTER_COMPONENT(FacebookShareManager, m_staticFbShareJsonFile)

void FacebookShareManager::OnFirstFrame()
{
    if (!m_staticFbShareJsonFile.empty())
        Load(Json::Parse(engine::content::ReadAsset(m_staticFbShareJsonFile).value_or("")));
}

void FacebookShareManager::Load(const Json& catalogue)
{
    for (const Json& entry : catalogue) {
        FBShare post{entry["id"].Text(),
                     entry["title"].Text(),
                     entry["description"].Text(),
                     {},
                     entry["og_action"].Text()};
        // An incomplete post is only reported; it is stored all the same and can be shared.
        if (post.id.empty() || post.title.empty() || post.description.empty() || post.ogAction.empty())
            LogWarning("The post \"" + post.id + "\" lacks its id, title, text or action");
        for (const Json& image : entry["images"])
            post.images.push_back(image.Text());
        m_items.emplace(post.id, post);
    }
}

void FacebookShareManager::Share(const std::string& shareKey, Callback<bool> shareDone,
                                 const Tokens& titleTokens, const Tokens& descTokens)
{
    const auto found = m_items.find(shareKey);
    if (found == m_items.end()) {
        LogError("There is no post called " + shareKey);
        return shareDone(false);
    }
    const FBShare& post = found->second;
    // A new image is drawn for each call. If the post has none, the number goes unused and an
    // empty image name is passed.
    const auto pick = size_t(engine::data::Random::Shared().Next(int(post.images.size())));
    FacebookController::Instance()->Share({post.ogAction, Fill(post.title, titleTokens),
                                           Fill(post.description, descTokens),
                                           post.images.empty() ? "" : post.images[pick]},
                                          this, shareDone);
}

}
