/*
 * Fills one popup for two cases, the player's own profile and an opponent's. Both Init() overloads
 * set the user and end in Fill(), which shows what the models hold and then uses the stored
 * statistics or requests them. The player's statistics come as the answer to a request, an
 * opponent's as an event of the game server, and both pass through TakeStats(). A new nickname is
 * written to the avatar, whose change event leads back to ShowName().
 */
#include "rummy/profile/RummyPlayerProfilePopup.h"

#include "cardGames/albums/AlbumsArchivePopup.h"
#include "cardGames/albums/CardGamesCollectiblesController.h"
#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "cardGames/decks/DeckController.h"
#include "cardGames/lobby/LobbyTopPanelBase.h"
#include "cardGames/lobby/ProgressView.h"
#include "cardGames/profile/FlagLoader.h"
#include "cardGames/profile/NameEditToolTipView.h"
#include "common/base/FormatUtils.h"
#include "common/base/Log.h"
#include "common/base/TextBidiHelper.h"
#include "common/comm/CommManager.h"
#include "common/comm/CommandsBuilder.h"
#include "common/content/RemoteAssetManager.h"
#include "common/platform/signIn/FacebookController.h"
#include "common/store/VoucherController.h"
#include "common/store/VoucherView.h"
#include "engine/text/Markup.h"
#include "engine/ui/Badge.h"
#include "engine/ui/ScrollView.h"
#include "foundation/Wording.h"
#include "rummy/comm/RummyCommands.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyPlayer.h"
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/profile/StatsLoader.h"

namespace rummy {

using AddMode = PopupManager::AddMode;

REGISTER_COMPONENT(RummyPlayerProfilePopup, m_title, m_mavatarView, m_editButtonOnAvatar, m_newAvatarItems,
                   m_clientName, m_nameButton, m_nameEditToolTip, m_flag, m_coinsBalance, m_progressView,
                   m_statsLoader, m_loader, m_noStatsText, m_cardDeckImage, m_deckCaption,
                   m_deckLoadingIndication, m_deckButton, m_albumArchiveButton, m_vouchers,
                   ShowNameEditTooltip, ChangeNicknameFromAvatarSelection, GetNickNameFromFB,
                   OpenAvatarSelectionScreen, OnOpenDecksSelectionPopup, OnOpenAlbumsArchive)

static bool HasAlbums()
{
    const auto albums = CardGamesCollectiblesController::Instance();
    return albums && albums->IsLiveAlbumOpenToUser();
}

void RummyPlayerProfilePopup::Init(bool isEditable)
{
    // Both flags must be set before Fill(), which reads them. The other overload relies on their
    // default of false, which hides the edit controls and the coins.
    m_isPlayer = true;
    m_isEditable = isEditable;
    m_user = RummyModelManager::Instance()->GetUser();
    Fill();
}

void RummyPlayerProfilePopup::Init(const std::shared_ptr<RummyUser>& opponent)
{
    m_user = opponent;
    Fill();
}

void RummyPlayerProfilePopup::Fill()
{
    // Nearly all that follows reads the user, so an empty pointer has to stop here.
    if (!m_user)
        throw Error("no user data passed to show");

    m_title->SetText(m_isPlayer ? "Your profile" : "Profile");
    m_editButtonOnAvatar->SetActive(m_isEditable);
    m_deckButton->SetActive(m_isEditable);
    m_deckCaption->SetText(m_isPlayer ? "Card deck" : "Plays with this deck");
    m_nameButton->Object()->SetActive(m_isEditable);
    m_albumArchiveButton->SetActive(m_isEditable && HasAlbums());
    m_coinsBalance->Object()->SetActive(m_isPlayer);
    m_coinsBalance->SetText(wording::Coins(m_user->GetCoins()));
    m_progressView->Object()->SetActive(m_isPlayer);
    m_mavatarView->SetAvatarModel(m_user->GetMAvatar());
    const auto table = m_isPlayer ? nullptr : RummyModelManager::Instance()->GetTable();
    const auto seat = table ? table->GetPlayer(1) : nullptr;
    // An opponent gets the name from entry 1 of the table. The user's own nickname serves if there
    // is no table or no such entry, and for the player's profile.
    ShowName(seat ? seat->name : m_user->Nickname());
    ShowLevel();
    ShowFlag(m_user->country);
    ShowDeck();
    if (m_isPlayer)
        ShowVouchers();

    // Only an editable profile follows its avatar, since changes come from the editor or from
    // OnNicknameChanged(). The badge is also set once directly, as no event has been raised for it
    // yet.
    if (const auto& avatar = m_user->GetMAvatar(); avatar && m_isEditable) {
        avatar->OnModelChanged.Add(this, &RummyPlayerProfilePopup::UpdateNewAvatarItemsNotification);
        avatar->OnModelChanged.Add(this, [this](auto&...) { ShowName(m_user->Nickname()); });
        UpdateNewAvatarItemsNotification();
    }
    // The cast gives null both for missing statistics and for a record of another type, and either
    // leads to a request. A failed request stores null, so the next opening asks again.
    if (const auto stats = std::dynamic_pointer_cast<RummyUserStats>(m_user->stats))
        ShowStats(*stats);
    else
        RequestStats();
}

void RummyPlayerProfilePopup::OnBack()
{
    // With the name editor open, the first step back cancels only the editor, and the next one
    // closes the popup.
    if (m_nameEditToolTip->Object()->IsActive())
        m_nameEditToolTip->OnCancel();
    else
        HideThis();
}

// --- the player

void RummyPlayerProfilePopup::ShowName(const std::string& name)
{
    // The sprite tag stays outside Literal() because it is meant as markup, while the name is to
    // appear as typed.
    m_clientName->SetText(engine::text::Literal(name) + (m_isEditable ? " <sprite index=9>" : ""));
    TextBidiHelper::MakeRTL(m_clientName);
}

void RummyPlayerProfilePopup::ShowLevel()
{
    m_progressView->ShowInitialData(m_user->GetXPInLevel(), m_user->GetLevelTotalXP(), m_user->GetLevel());
}

void RummyPlayerProfilePopup::ShowFlag(const std::string& countryCode)
{
    const SpritePointer flag =
        countryCode.empty() || countryCode == "CBA" ? nullptr : FlagLoader::GetFlag(countryCode);
    m_flag->SetSprite(flag);
    // Set in both directions, because ShowStats() calls this again with the country from the
    // statistics: a flag that was hidden at first can appear then, and the reverse.
    m_flag->Object()->SetActive(flag != nullptr);
}

// The template shows the default deck.
void RummyPlayerProfilePopup::ShowDeck()
{
    const auto deck = m_isPlayer ? ModelManager::Instance()->activeDeck : m_user->deckModel;
    if (!deck || deck->inventoryViewAddr.empty())
        return;
    const auto arrived = [this, deck](const SpritePointer& sprite, bool) {
        // Both outcomes end the wait. After a failure the image comes back with the sprite it had
        // before.
        if (sprite)
            m_cardDeckImage->SetSprite(sprite);
        else
            LogError("Failed to get deck inventory image from - " + deck->inventoryViewAddr);
        m_deckLoadingIndication->SetActive(false);
        m_cardDeckImage->Object()->SetActive(true);
    };
    // Switched before the request, not after it: if the image arrived at once, a later switch
    // would hide it and leave the loading indication on.
    m_deckLoadingIndication->SetActive(true);
    m_cardDeckImage->Object()->SetActive(false);
    const auto assets = RemoteAssetManager::Instance();
    assets->GetImage(assets->CdnBase(), deck->inventoryViewAddr, this, arrived);
}

void RummyPlayerProfilePopup::ShowVouchers()
{
    const auto& badge = VoucherController::Instance()->voucherMiniViewPrefab;
    // A copy of the list, so that sorting doesn't reorder the model's own.
    auto groups = ModelManager::Instance()->vouchers;
    // The vouchers that expire first come first, and groups with equal times keep their order.
    std::ranges::stable_sort(groups, {}, [](const auto& group) { return group->EarliestExpireTime(); });
    for (const auto& group : groups)
        if (group->Count() > 0) {
            badge->Make<VoucherView>(m_vouchers->Content())->SetData(group);
            // Done only for a group that holds something, so empty groups alone never open the
            // block.
            m_vouchers->Object()->Parent()->SetActive(true);
        }
}

void RummyPlayerProfilePopup::UpdateNewAvatarItemsNotification()
{
    m_newAvatarItems->SetCount(m_user->GetMAvatar()->newItemCount);
}

// --- statistics

void RummyPlayerProfilePopup::RequestStats()
{
    m_loader->SetActive(true);
    m_statsLoader->Object()->SetActive(false);
    if (m_isPlayer) {
        // Without a valid id the request goes by level: a userId of 0 leads to OwnStats(), a
        // userId of 25 to StatsOf(25).
        const auto request = m_user->userId < 1 ? RummyCommands::OwnStats(m_user->GetLevel())
                                                : RummyCommands::StatsOf(m_user->userId);
        const auto answered = [this](const std::optional<Stats>& stats) {
            // No answer and an answer without a record both become null, which TakeStats() shows
            // as missing statistics.
            TakeStats(stats.value_or(nullptr));
        };
        return CommManager::Instance()->SendRequest(request.Then(this, answered));
    }
    const auto server = RummyGameServerManager::Instance();
    // Subscribed before the request is sent, so that the answer can't come too early.
    server->OnStatsDataArrived.Add(this, &RummyPlayerProfilePopup::OnStatsDataArrived);
    server->Send(CommandsBuilder::BuildGetOppoStats(ModelManager::Instance()->lastGameID, m_user->userId));
}

void RummyPlayerProfilePopup::OnStatsDataArrived(const RummyGameServerManager::OpponentStats& answer)
{
    // One answer is enough. Without this, later answers would change the popup too, and another
    // request would subscribe a second time.
    RummyGameServerManager::Instance()->OnStatsDataArrived.RemoveAllOf(this);
    // A status other than 0 or a level of 0 counts as having no statistics.
    if (answer.status != 0 || answer.level == 0)
        return TakeStats(nullptr);
    const Stats stats =
        RummyUserStats::ParseUserStats(Json::TryParse(FormatUtils::ConvertJSONChars(answer.stats)));
    // The level and its points come from the fields of the answer, not from the parsed text. The
    // flag makes TakeStats() copy them to the user.
    stats->hasLevel = true;
    stats->level = answer.level;
    stats->xp = answer.xp;
    stats->xpThreshold = answer.xpt;
    TakeStats(stats);
}

// Only a fresh answer may change the user's level: the one in a stored record can be out of date.
void RummyPlayerProfilePopup::TakeStats(const Stats& stats)
{
    m_user->stats = stats;
    m_loader->SetActive(false);
    m_noStatsText->SetActive(!stats);
    if (!stats)
        return;
    // Must come before ShowStats(), whose ShowLevel() reads the user and not the statistics. Mind
    // the order of the arguments: the threshold stands before the points.
    if (stats->hasLevel)
        m_user->SetLevel(stats->level, stats->xpThreshold, stats->xp, true);
    ShowStats(*stats);
}

void RummyPlayerProfilePopup::ShowStats(const RummyUserStats& stats)
{
    m_statsLoader->FillStats(stats);
    ShowFlag(stats.country);
    // Fill() hides the progress for an opponent, so it appears only once statistics are there.
    m_progressView->Object()->SetActive(true);
    ShowLevel();
}

// --- editing

void RummyPlayerProfilePopup::ShowNameEditTooltip()
{
    if (m_isEditable)
        m_nameEditToolTip->Init(m_user->Nickname(), {this, &RummyPlayerProfilePopup::OnNicknameChanged});
}

void RummyPlayerProfilePopup::OnNicknameChanged(const std::string& newName, bool hasChanged)
{
    if (!hasChanged)
        return;
    m_user->GetMAvatar()->nickName = newName;
    // Raises the event that Fill() subscribed to, so the popup redraws the name before
    // UpdateAvatarInfo() is called.
    m_user->GetMAvatar()->FireOnModelChangedEvent(false);
    MAvatarController::Instance()->UpdateAvatarInfo();
}

void RummyPlayerProfilePopup::GetNickNameFromFB()
{
    const auto& account = FacebookController::Instance()->UserFacebookData();
    if (!account)
        return;
    ShowName(account->FullName());
    // The top panel shows the name as well. If there is none in the scene, only the popup changes.
    if (const auto header = engine::FindFirst<LobbyTopPanelBase>())
        header->Object()->GetBelow<ProgressView>(true)->SetUserNameText(account->FullName());
}

void RummyPlayerProfilePopup::OpenAvatarSelectionScreen()
{
    PopupManager::Instance()->Show<AvatarCreationPopup>(AddMode::ShowAndRemove);
}

void RummyPlayerProfilePopup::OnOpenDecksSelectionPopup()
{
    DeckController::Instance()->ShowSelection(AddMode::ShowAndRemove);
}

void RummyPlayerProfilePopup::OnOpenAlbumsArchive()
{
    PopupManager::Instance()->Show<AlbumsArchivePopup>(AddMode::ShowAndRemove);
}

}
