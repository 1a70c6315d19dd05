#pragma once

#include "common/avatars/MAvatarModel.h"
#include "common/popups/PopupBase.h"

namespace cardGames {

class ACCategory;
class ACContent;
class ACMyAvatar;

// The avatar editor. It changes the avatar controller's working copy; only saving touches the player's
// avatar.
class AvatarCreationPopup final : public PopupBase {
    COMPONENT(AvatarCreationPopup)

public:
    static constexpr bool hasLargeAssets = true;

    using ItemType = MAvatarTypes::ItemType;
    static inline Event<> ConnectPressed; // A photo needs the social network.

    void Init();
    void OnSelectCategory(ItemType type);
    void OnChangeMode(MAvatarModel::MAvatarMode mode);
    // The player has seen the category, so its items are no longer new.
    void HandleWatchedCategory(ItemType type);

    // Asks first whether to keep a changed portrait.
    void Leave(std::function<void()> next = {});
    void OnClickClose() { Leave(); }
    void OnApplyAvatar();
    void OnClose() override { OnClickClose(); }
    void OnBack() override;

    // The id of the social-network account that is signed in, or an empty text.
    static std::string SocialUserId();

private:
    bool HasChanged() const; // what the player would lose
    Routine ShowCategory(ItemType type);

    Ref<ACContent> m_mainContent;
    Ref<ACMyAvatar> m_myAvatar;
    Ref<ACCategory> m_category;
};

}
