#pragma once

#include "common/popups/PopupBase.h"
#include "rummy/comm/RummyGameServerManager.h"

#include <memory>
#include <string>

namespace engine::ui {
class Badge;
class ScrollView;
}
namespace cardGames {
class MAvatarView;
class NameEditToolTipView;
class ProgressView;
}

namespace rummy {

class RummyUser;
class StatsLoader;
struct RummyUserStats;

// Shows a player: avatar, name, country, deck, level and statistics. In the lobby the player's own profile
// also leads to the avatar editor and the decks, and changes the nickname.
class RummyPlayerProfilePopup final : public PopupBase {
    COMPONENT(RummyPlayerProfilePopup)

public:
    void Init(bool isEditable); // shows the player's own profile
    void Init(const std::shared_ptr<RummyUser>& opponent);
    void OnBack() override;

    void ShowNameEditTooltip();
    void OnNicknameChanged(const std::string& newName, bool hasChanged);
    // These two change only the name that is shown.
    void ChangeNicknameFromAvatarSelection(const std::string& newName) { ShowName(newName); }
    void GetNickNameFromFB();
    void OpenAvatarSelectionScreen();
    void OnOpenDecksSelectionPopup();
    void OnOpenAlbumsArchive();

private:
    using Stats = std::shared_ptr<RummyUserStats>;

    void Fill();
    void ShowName(const std::string& name);
    void ShowLevel();
    void ShowFlag(const std::string& countryCode);
    void ShowDeck();
    void ShowVouchers();
    void UpdateNewAvatarItemsNotification();

    void RequestStats();
    void OnStatsDataArrived(const RummyGameServerManager::OpponentStats& answer);
    void TakeStats(const Stats& stats);
    void ShowStats(const RummyUserStats& stats);

    Ref<ui::LabelBase> m_title;
    Ref<MAvatarView> m_mavatarView;
    Ref<SceneObject> m_editButtonOnAvatar;
    Ref<ui::Badge> m_newAvatarItems;
    Ref<ui::LabelBase> m_clientName;
    Ref<ui::Button> m_nameButton;
    Ref<NameEditToolTipView> m_nameEditToolTip;
    Ref<ui::Image> m_flag;
    Ref<ui::LabelBase> m_coinsBalance;
    Ref<ProgressView> m_progressView;
    Ref<StatsLoader> m_statsLoader;
    Ref<SceneObject> m_loader;
    Ref<SceneObject> m_noStatsText;
    Ref<ui::Image> m_cardDeckImage;
    Ref<ui::LabelBase> m_deckCaption;
    Ref<SceneObject> m_deckLoadingIndication;
    Ref<SceneObject> m_deckButton;
    Ref<SceneObject> m_albumArchiveButton;
    Ref<ui::ScrollView> m_vouchers;

    std::shared_ptr<RummyUser> m_user;
    bool m_isPlayer = false;
    bool m_isEditable = false;
};

}
