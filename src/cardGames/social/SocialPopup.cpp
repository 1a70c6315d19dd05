/*
 * Shows one tab at a time, with rows built from the SocialModel and rebuilt when that model
 * changes; what the player does goes on to the SocialController. Init sets the whole popup up and
 * runs again after a sign-in attempt. Which friends are ticked is stored in the model's records,
 * so rows, filter and sending work on the same flags. A claim marks the place of the coins, waits
 * for the controller's answer in OnGiftsClaimed, rebuilds the gifts and lets the coins fly.
 */
#include "cardGames/social/SocialPopup.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "cardGames/social/InviteSocialView.h"
#include "cardGames/social/SocialController.h"
#include "common/base/LowerCase.h"
#include "common/goods/GoodsText.h"
#include "common/platform/signIn/SignInButtons.h"
#include "common/services/LocalDataController.h"
#include "engine/ui/Badge.h"
#include "engine/ui/InputField.h"
#include "engine/ui/TabRow.h"
#include "foundation/Wording.h"

#include <algorithm>

namespace cardGames {

namespace {

bool IsSignedIn()
{
    return FacebookController::Instance()->IsLoggedIn();
}

}

REGISTER_COMPONENT(SocialPopup, m_friendsList, m_giftsList, m_friendRow, m_giftRow, OnTabClick, OnSubtabClick,
                   InviteFriendsToPlay, OnConnectToFB, OnFilterChanged, SelectAllAppFriends, OnSendGifts,
                   OnCollect, OnCollectAll)

void SocialPopup::OnCreated()
{
    PopupBase::OnCreated();
    Need<RedeemReferralView>("Invite/Redeem")->OnRedeemed.Add(this, [this] { HideWhenInFront(); });
    if (const auto models = ModelManager::Instance()) {
        models->socialModel.FBFriendsChanged.Add(this, &SocialPopup::BuildUserAppFriendsList);
        models->socialModel.AppRequestsChanged.Add(this, &SocialPopup::BuildAppRequestList);
    }
}

void SocialPopup::Init(SocialTab tab)
{
    Need<InviteSocialView>("Invite/Refer")->Init();
    Need("Invite/Subtabs")->SetActive(SocialController::Instance()->CanLookForRedeemCode());
    SetFacebookConnectTextMessage();
    // The ticks live in the model and would otherwise survive from the last time the popup was
    // open.
    for (const auto& each : SocialController::Model().AppFriends())
        each->selected = false;
    BuildUserAppFriendsList();
    BuildAppRequestList();
    // Signed out, Invite and Send stay as asked, and Send then shows the Connect view. A request
    // for AppRequests lands on Invite.
    SelectTab(IsSignedIn() || tab == SocialTab::Send ? tab : SocialTab::Invite);
}

void SocialPopup::Close()
{
    // Gifts claimed shortly before closing still get their thanks, without waiting for the coins.
    if (const auto social = SocialController::Instance())
        social->PostClaimGifts();
    PopupBase::Close();
}

// --- tabs

void SocialPopup::OnTabClick(int tab)
{
    CardGamesSoundsController::Instance()->tabsSFX();
    SelectTab(SocialTab(tab));
}

void SocialPopup::SelectTab(SocialTab tab)
{
    m_tab = tab;
    Need<ui::TabRow>("Tabs")->SetSilently(int(tab));
    Need("Invite")->SetActive(tab == SocialTab::Invite);
    SelectSubtab(true);
    Need("Connect")->SetActive(tab != SocialTab::Invite && !IsSignedIn());
    m_friendsList->Object()->SetActive(tab == SocialTab::Send && IsSignedIn());
    m_giftsList->Object()->SetActive(tab == SocialTab::AppRequests && IsSignedIn());
}

void SocialPopup::OnSubtabClick(int subtab)
{
    CardGamesSoundsController::Instance()->tabsSFX();
    SelectSubtab(subtab == 0);
}

void SocialPopup::SelectSubtab(bool refer)
{
    Need<ui::TabRow>("Invite/Subtabs")->SetSilently(refer ? 0 : 1);
    Need("Invite/Refer")->SetActive(refer);
    Need("Invite/Redeem")->SetActive(!refer);
    Need<RedeemReferralView>("Invite/Redeem")->Init();
}

// --- the social network

void SocialPopup::InviteFriendsToPlay()
{
    const auto invite = [] { SocialController::Instance()->OnInvite(); };
    IsSignedIn() ? invite() : Connect(invite);
}

void SocialPopup::Connect(std::function<void()> connected)
{
    // Clicks during a sign-in are ignored, along with what they wanted to do afterwards.
    if (std::exchange(m_isConnecting, true))
        return;
    Need<FacebookButton>("Connect/Facebook")->SetMode(FacebookButton::ButtonMode::Waiting, false);
    const auto ended = [this, connected = std::move(connected)](bool success) {
        m_isConnecting = false;
        // Needed after a failure too, because it takes the button out of its waiting mode. It
        // comes before connected(), and uses the tab that is open now, not the one at the click.
        Init(m_tab);
        if (success && connected)
            connected();
    };
    HandleClickConnectToFacebook({this, ended});
}

// The bonus is listed without entitlement for as long as the player has yet to connect.
void SocialPopup::SetFacebookConnectTextMessage()
{
    const auto bonus = ModelManager::Instance()->FindBonus(Bonus::BonusTypes::FacebookConnect, 0);
    const bool promisesCoins = bonus && bonus->IsPromised();
    Need<FacebookButton>("Connect/Facebook")->SetMode(FacebookButton::ButtonMode::Connect, promisesCoins);
    Need("Connect/Bonus")->SetActive(promisesCoins);
    if (promisesCoins)
        Need<ui::LabelBase>("Connect/Bonus/Text")
            ->SetText(GoodsText::OfPrize(*bonus->imsGoodsList,
                                         Format("<color=#ffd700>{0}</color> free coins",
                                                wording::Amount(bonus->imsGoodsList->CoinsValue()))));
}

// --- sending gifts

void SocialPopup::OnFilterChanged(std::string text)
{
    m_filter = LowerCaseLetters(text);
    BuildUserAppFriendsList();
}

void SocialPopup::BuildUserAppFriendsList()
{
    m_listedFriends.clear();
    for (const auto& each : SocialController::Model().AppFriends()) {
        // Once 50 friends are listed, the rest lose their tick: of 60 friends without a filter, 51
        // to 60 are unticked. A friend whom the filter hides before that point stays ticked. An
        // empty filter matches every name.
        if (m_listedFriends.size() == maxItemsToShow)
            each->selected = false;
        else if (LowerCaseLetters(each->FullName()).find(m_filter) != std::u32string::npos)
            m_listedFriends.push_back(each);
    }
    const auto rows = m_friendsList->ClearRows();
    for (const auto& each : m_listedFriends)
        m_friendRow->Make<FBFriendItemView>(rows)->SetDataView(each, {this, &SocialPopup::UpdateSelection});
    // The message is about having no friends to list at all, not about a filter that matches
    // nobody, and it waits until the network has answered.
    const bool areKnown = SocialController::Instance()->AreFriendsKnown();
    m_friendsList->ShowEmptyMessage(areKnown && SocialController::Model().AppFriends().empty());
    UpdateSelection();
}

void SocialPopup::SelectAllAppFriends(bool selectAll)
{
    for (const auto& each : m_listedFriends)
        each->selected = selectAll;
    for (const auto& row : m_friendsList->Object()->GetAllBelow<FBFriendItemView>(true))
        row->ChangeSelectionIndication();
    UpdateSelection();
}

void SocialPopup::UpdateSelection()
{
    // all_of is true for an empty list, hence the first test.
    m_friendsList->ChangeSelectAllIndication(!m_listedFriends.empty() &&
                                             std::ranges::all_of(m_listedFriends, &FacebookData::selected));
    // Looks at the model and not at the rows, as OnSendGift also sends to ticked friends whom the
    // filter hides.
    m_friendsList->ActionButton()->SetInteractable(
        std::ranges::any_of(SocialController::Model().AppFriends(), &FacebookData::selected));
}

void SocialPopup::OnSendGifts()
{
    // Must come before the filter is cleared. A friend found by name may be the 70th in the model;
    // the rebuild for an empty filter lists the first 50 and would untick that friend before the
    // gift is sent.
    SocialController::Instance()->OnSendGift();
    Need<ui::InputField>("Send/List/Filter")->SetSilently("");
    OnFilterChanged("");
}

// --- collecting gifts

void SocialPopup::BuildAppRequestList()
{
    const auto bonus = ModelManager::Instance()->FindBonus(Bonus::BonusTypes::Gift, 0);
    const auto gifts = SocialController::WaitingGifts();
    const auto rows = m_giftsList->ClearRows();
    // WaitingGifts is empty when the bonus is missing, so bonus is never null inside the loop.
    for (const auto& gift : gifts)
        m_giftRow->Make<FBGiftItemView>(rows)->SetData(gift, *bonus->imsGoodsList);
    m_giftsList->ShowEmptyMessage(gifts.empty());
    m_giftsList->ShowHideActionButton(
        LocalDataController::Instance()->GetSettingAsBool("ShowCollectAllButton", true));
    Need<ui::Badge>("GiftCount")->SetCount(int(gifts.size()));
}

void SocialPopup::OnCollect(Ref<FBGiftItemView> row)
{
    const auto social = SocialController::Instance();
    // A second claim would fail inside the call, and OnGiftsClaimed would then end the waiting of
    // the first.
    if (social->GiftBeingClaimed())
        return;
    row->ShowWaiting(true);
    PlaceCoinSource(row->CoinIcon());
    social->CollectGiftBonus(row->Gift(), {this, &SocialPopup::OnGiftsClaimed});
}

void SocialPopup::OnCollectAll()
{
    const auto social = SocialController::Instance();
    if (social->GiftBeingClaimed())
        return;
    // Shown before the call, because with no gifts the answer comes inside it and turns the
    // waiting off again.
    m_giftsList->ShowWaiting(true);
    PlaceCoinSource(m_giftsList->ActionButton()->Object());
    social->OnCollectAllGifts({this, &SocialPopup::OnGiftsClaimed});
}

// The row that was clicked is gone by the time that its coins fly.
void SocialPopup::PlaceCoinSource(const Ref<SceneObject>& at)
{
    Need("CoinSource")->SetPosition(at->Position());
}

void SocialPopup::OnGiftsClaimed(std::shared_ptr<BonusAwarded> awarded)
{
    m_giftsList->ShowWaiting(false);
    // Also after a failure, since the new rows replace the one that shows waiting.
    BuildAppRequestList();
    if (awarded)
        PrizeFlight::standard.Fly(Need("CoinSource"), awarded->credited,
                                  {this, [] { SocialController::Instance()->PostClaimGifts(); }});
}

}
