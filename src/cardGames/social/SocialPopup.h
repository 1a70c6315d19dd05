#pragma once

#include "cardGames/social/FriendViews.h"
#include "common/popups/PopupManager.h"

namespace common {
struct BonusAwarded;
}
namespace cardGames {

enum class SocialTab { Invite, Send, AppRequests };

// The player's friends centre, with three tabs: invite, send gifts, and collect gifts. It shows the
// SocialModel and forwards the player's actions to the SocialController.
class SocialPopup : public PopupBase {
    COMPONENT(SocialPopup)

public:
    static constexpr bool hasLargeAssets = true;

    using Friends = std::vector<std::shared_ptr<FacebookData>>;

    static constexpr size_t maxItemsToShow = 50;

    // Runs again after a sign-in from the popup.
    void Init(SocialTab tab);
    void Close() override;

protected:
    void OnCreated() override;
    // Signs the player in to the social network and logs in with that account.
    virtual void HandleClickConnectToFacebook(Callback<bool> done) = 0;

private:
    void OnTabClick(int tab);
    void SelectTab(SocialTab tab);
    void OnSubtabClick(int subtab);
    void SelectSubtab(bool refer);

    void InviteFriendsToPlay(); // signs in before if need be
    void OnConnectToFB() { Connect({}); }
    void Connect(std::function<void()> connected);
    void SetFacebookConnectTextMessage();

    void OnFilterChanged(std::string text);
    void BuildUserAppFriendsList();
    void SelectAllAppFriends(bool selectAll);
    void UpdateSelection();
    void OnSendGifts();

    void BuildAppRequestList();
    void OnCollect(Ref<FBGiftItemView> row);
    void OnCollectAll();
    void PlaceCoinSource(const Ref<SceneObject>& at);
    void OnGiftsClaimed(std::shared_ptr<BonusAwarded> awarded);

    Ref<FBListFilterView> m_friendsList;
    Ref<FBListFilterView> m_giftsList;
    TemplatePointer m_friendRow;
    TemplatePointer m_giftRow;

    SocialTab m_tab = SocialTab::Invite;
    std::u32string m_filter; // in lower case
    Friends m_listedFriends;
    bool m_isConnecting = false;
};

}
