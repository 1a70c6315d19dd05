#include "common/social/FacebookShareManager.h"

#include "common/base/Log.h"
#include "common/platform/signIn/FacebookController.h"
#include "engine/content/Assets.h"
#include "engine/data/Random.h"

namespace common {

namespace {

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
        if (post.m_id.empty() || post.m_title.empty() || post.m_description.empty() ||
            post.m_og_action.empty())
            LogWarning("one of the keys has no value. the key is wrong or the data is incomoplete");
        for (const Json& image : entry["images"])
            post.m_images.push_back(image.Text());
        m_items.emplace(post.m_id, post);
    }
}

void FacebookShareManager::Share(const std::string& share_key, Callback<bool> ShareDone,
                                 const Tokens& title_tokens, const Tokens& desc_tokens)
{
    const auto found = m_items.find(share_key);
    if (found == m_items.end()) {
        LogError("Share key doesnt exist");
        return ShareDone(false);
    }
    const FBShare& post = found->second;
    const auto pick = size_t(engine::data::Random::Shared().Next(int(post.m_images.size())));
    FacebookController::Instance()->Share({post.m_og_action, Fill(post.m_title, title_tokens),
                                           Fill(post.m_description, desc_tokens),
                                           post.m_images.empty() ? "" : post.m_images[pick]},
                                          this, ShareDone);
}

}
