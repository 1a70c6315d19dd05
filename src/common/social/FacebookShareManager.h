#pragma once

#include "common/social/FBShare.h"
#include "foundation/Callback.h"

#include <map>
#include <optional>

namespace common {

// Holds a catalogue of prepared posts, and shares one on the social network by its key.
class FacebookShareManager final
    : public Component,
      public SingleInstance<FacebookShareManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(FacebookShareManager)

public:
    using Tokens = std::optional<std::vector<std::string>>; // without them a text is posted as it is

    void Load(const Json& catalogue); // of two posts with one id, the first stays
    // An unknown key fails inside the call.
    void Share(const std::string& shareKey, Callback<bool> shareDone, const Tokens& titleTokens = {},
               const Tokens& descTokens = {});

protected:
    void OnFirstFrame() override;

private:
    std::string m_staticFbShareJsonFile;
    std::map<std::string, FBShare> m_items;
};

}
