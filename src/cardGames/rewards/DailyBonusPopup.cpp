/*
 * Leads the player through the daily bonus: the streak page, the claim, the prize page, the coin
 * flight and a follow-up offer. Show lays out the streak, ShowGlowOnDay unlocks input, and
 * OnHandle sends the claim. BonusClaimed stores the award and fills the prize page, from which
 * CollectReward flies the coins, and CollectRewardDone returns to the streak and picks the offer.
 * Animator triggers mark the stages, while m_isClickable and m_isCollecting keep input from coming
 * too early or claiming twice.
 */
#include "cardGames/rewards/DailyBonusPopup.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/ads/AppLovinAdController.h"
#include "cardGames/rewards/BonusController.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "common/base/Log.h"
#include "common/goods/GoodsText.h"
#include "common/platform/signIn/SignInButtons.h"
#include "common/popups/PopupManager.h"
#include "common/services/LoggerController.h"
#include "foundation/Wording.h"

namespace cardGames {

namespace {

using BonusTypes = Bonus::BonusTypes;

std::shared_ptr<Bonus> FindBonus(BonusTypes type)
{
    return ModelManager::Instance()->FindBonus(type, 0);
}

CardGamesSoundsController& Sounds()
{
    return *CardGamesSoundsController::Instance();
}

std::string WholeThousands(int64_t coins)
{
    return wording::ShortAmount(coins);
}

std::string WithCoin(int64_t coins)
{
    return wording::ShortCoins(coins);
}

}

// --- one day

REGISTER_COMPONENT(DailyBonusDayPanel, m_bgGlow, m_unselected, m_selected, m_coinCount, m_shadowBg)

void DailyBonusDayPanel::HighlightPanel(bool highlight)
{
    m_bgGlow->SetActive(highlight);
    m_selected->SetActive(highlight);
    m_unselected->SetActive(!highlight);
    motion::Scale(Object(), highlight ? 1.1F : 1.F, "popup-in");
}

void DailyBonusDayPanel::SelectPanel(bool selected)
{
    m_shadowBg->SetActive(selected);
    m_coinCount->Object()->SetActive(!selected);
    // Starts from 0 at each selection, so laying out the streak again replays this for the days
    // that have passed.
    if (selected)
        motion::Scale(m_shadowBg->Children().front(), 1, "popup-in").From(0.F);
}

// --- the popup

REGISTER_COMPONENT(DailyBonusPopup, m_animator, m_dailyObjects, m_dailyPrizeSack, m_dailySack, m_streakPage,
                   m_streakHint, m_bagAlone, m_prizePage, m_coinText, m_bonusCoinText, m_totalCoinText,
                   m_dayText, m_dailyText, m_inviteFriendsBonusText, m_showVideoAmountText,
                   m_facebookConnectDescriptionText, m_facebookConnectBtn, m_closeButton, m_clickToContinue,
                   m_coinsEmitter, OnHandle, OnInvite, OnShowVideo, ShowGlowOnDay, CollectReward,
                   SetFacebookConnectTextMessage, PlayOpeningSound, PlayAmountFadeInSound,
                   PlayBagExplodeSound, PlayTotalAmountFadeInSound)

void DailyBonusPopup::PlayOpeningSound()
{
    Sounds().InitDailyBonus();
}

void DailyBonusPopup::PlayAmountFadeInSound()
{
    Sounds().showPrize();
}

void DailyBonusPopup::PlayBagExplodeSound()
{
    Sounds().bonusBagExplode();
}

void DailyBonusPopup::PlayTotalAmountFadeInSound()
{
    Sounds().showTotalAmount();
}

void DailyBonusPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    // Later calls stop after the base class, so the opening animation and the lookups happen once
    // per popup.
    if (std::exchange(m_isOpened, true))
        return;
    m_animator->SetTrigger("Init");
    FindVideoBonus();
    m_bonus = std::dynamic_pointer_cast<DailyBonus>(FindBonus(BonusTypes::Daily));
    // LayOutStreak reads m_bonus without a check, so it may run only when there is one.
    if (m_bonus)
        LayOutStreak(m_bonus->nextStep);
}

void DailyBonusPopup::FindVideoBonus()
{
    // An early return leaves m_videoCoins as it was, and ShowFollowUp offers the video only if
    // that is above 0.
    if (!HasBannerAt(slotVideoBanner) || !AppLovinAdController::MayShowAds())
        return;
    AppLovinAdController::Instance()->Initialize();
    const auto video = FindBonus(BonusTypes::RewardedSlotVideoBonus);
    if (!video)
        LogError("The server has no bonus for the video after the daily bonus, so its button is hidden");
    else if (video->isEntitled)
        m_videoCoins = video->imsGoodsList->CoinsValue();
}

void DailyBonusPopup::LayOutStreak(int currentDay)
{
    const std::vector<int64_t>& streak = m_bonus->consecutiveDaysFactor;
    m_dayCount = int(streak.size());
    // Clamped to the streak: of 7 days, 9 becomes 7 and 0 becomes 1. An empty streak also gives
    // day 1, so the subtractions of 1 below cannot go negative.
    m_currentDay = std::max(1, std::min(currentDay, m_dayCount));
    m_dayCoins = streak.empty() ? 0 : streak[size_t(m_currentDay - 1)];

    m_streakHint->SetActive(!streak.empty());
    m_bagAlone->SetActive(streak.empty());
    for (size_t day = 0; day < m_dailyObjects.size(); ++day) {
        m_dailyObjects[day]->Object()->SetActive(day < streak.size());
        if (day < streak.size())
            m_dailyObjects[day]->SetCoins(WholeThousands(streak[day]));
        // Marks the days before the current one. On day 3, the panels with index 0 and 1 are
        // selected and today's is not.
        m_dailyObjects[day]->SelectPanel(int(day) + 1 < m_currentDay);
    }
    // Days beyond the list share its last sprite: with 5 sprites, day 3 uses index 2 and day 7
    // index 4. The list needs at least one sprite, or the index would wrap around.
    m_dailySack->SetSprite(m_dailyPrizeSack[std::min(size_t(m_currentDay), m_dailyPrizeSack.size()) - 1]);
    // Shown on the last day of the streak. With an empty streak it stays hidden, as day 1 is
    // compared with a count of 0.
    m_dailyText->SetActive(m_currentDay == m_dayCount);
}

void DailyBonusPopup::ChangeDay(int currentDay)
{
    // The old day has to lose its highlight first, because LayOutStreak changes the day that Today
    // refers to.
    if (Today())
        Today()->HighlightPanel(false);
    LayOutStreak(currentDay);
    if (m_isClickable && Today())
        Today()->HighlightPanel(true);
}

Ref<DailyBonusDayPanel> DailyBonusPopup::Today() const
{
    // A day below 1 would wrap to a huge index, so the check against the size covers it too. The
    // result is null if the streak has more days than there are panels, which is why callers test
    // it.
    const size_t index = size_t(m_currentDay - 1);
    return index < m_dailyObjects.size() ? m_dailyObjects[index] : nullptr;
}

void DailyBonusPopup::ShowGlowOnDay()
{
    // Until this is set, OnHandle, OnClose and OnShowVideo ignore the player.
    m_isClickable = true;
    if (Today())
        Today()->HighlightPanel(true);
    Sounds().markDays();
}

// --- collecting

void DailyBonusPopup::OnHandle()
{
    // The order matters: a click that comes too early stops at the first test and does not use up
    // the single claim.
    if (!m_isClickable || std::exchange(m_isCollecting, true))
        return;
    m_streakPage->SetActive(false);
    m_prizePage->SetActive(true);
    m_closeButton->SetActive(false);
    m_clickToContinue->SetActive(false);
    Sounds().clickedForBonus();

    const auto bonuses = BonusController::Instance();
    // Holds a Ref instead of `this` and is bound to the bonus controller, so the answer is handled
    // even if the popup has gone. The reward is then announced by another popup.
    const auto claimed = [popup = Ref<DailyBonusPopup>(this)](const std::shared_ptr<BonusAwarded>& awarded) {
        if (popup)
            popup->BonusClaimed(awarded);
        else if (awarded) // The player has left the wait.
            GoodsReceivedPopup::Tell(awarded->credited);
    };
    bonuses->ClaimBonus({.type = BonusTypes::Daily}, {bonuses.Get(), claimed});
}

void DailyBonusPopup::BonusClaimed(std::shared_ptr<BonusAwarded> awarded)
{
    if (!awarded) {
        HideWhenInFront();
        return;
    }
    // Kept for later steps: the report reads the goods, and CollectReward flies the credited
    // balance only when the prize page asks for it.
    m_awarded = awarded->goodsList;
    m_credited = awarded->credited;
    // A next step of 2 means that day 1 has just been paid. If the popup was laid out for day 5,
    // it moves back to day 1, and this has to precede the report, which uses the day and its
    // coins.
    const bool hasBegunAnew = awarded->nextStep == 2; // if midnight has come before the request
    if (hasBegunAnew && m_bonus && m_currentDay != 1)
        ChangeDay(1);
    GenerateWinnerReport(awarded->goodsIndex);
}

void DailyBonusPopup::GenerateWinnerReport(int winner)
{
    // A negative index becomes huge in the cast and counts as not listed.
    const bool isListed = m_bonus && size_t(winner) < m_bonus->payTable.size();
    // Without a listed prize, the day's coins are taken off the total: 1500 in all with 500 for
    // the day leaves 1000. The result is kept from falling below 0.
    const int64_t coins = isListed ? m_bonus->payTable[size_t(winner)]
                                   : std::max<int64_t>(0, m_awarded->CoinsValue() - m_dayCoins);
    const std::string goods = GoodsText::Icons(*m_awarded);
    m_dayText->SetText(wording::Count(m_currentDay, "day in a row", "days in a row"));
    m_coinText->SetText(WithCoin(m_dayCoins));
    // Goods stand in for the amount only if there are no coins beyond those of the day. If there
    // are no goods either, zero coins are shown.
    m_bonusCoinText->SetText(coins > 0 || goods.empty() ? WithCoin(coins) : goods);
    m_totalCoinText->SetText(m_awarded->IsEmpty() ? WithCoin(0) : GoodsText::Everything(*m_awarded));
    m_animator->SetTrigger("PrizePage");
}

void DailyBonusPopup::CollectReward()
{
    Sounds().coinsFly();
    PrizeFlight::standard.Fly(m_coinsEmitter, m_credited, {this, &DailyBonusPopup::CollectRewardDone});
}

void DailyBonusPopup::CollectRewardDone()
{
    m_prizePage->SetActive(false);
    m_streakPage->SetActive(true);
    m_closeButton->SetActive(true);
    // Today's panel now gets the same mark as the days before it.
    if (Today()) {
        Today()->HighlightPanel(false);
        Today()->SelectPanel(true);
    }
    ShowFollowUp();
}

// --- the follow-up

void DailyBonusPopup::ShowFollowUp()
{
    // One offer at most, in this order: the video, the invitation, and otherwise the plain ending.
    if (m_videoCoins > 0) {
        m_showVideoAmountText->SetText(Format(m_showVideoAmountText->Pattern(), WithCoin(m_videoCoins)));
        m_animator->SetTrigger("Video");
    } else if (const auto invite = FindBonus(BonusTypes::Invite)) {
        m_inviteFriendsBonusText->SetText(GoodsText::OfPrize(*invite->imsGoodsList));
        Need("Streak/Invite/Friends/Name")->SetActive(!invite->imsGoodsList->IsEmpty());
        m_animator->SetTrigger("Invite");
    } else {
        m_animator->SetTrigger("PrizeComplete");
    }
}

// This bonus is entitled once the player has connected, so the gift is promised while it is not.
void DailyBonusPopup::SetFacebookConnectTextMessage()
{
    const auto bonus = FindBonus(BonusTypes::FacebookConnect);
    const bool hasGift = bonus && bonus->IsPromised();
    m_facebookConnectBtn->SetActive(hasGift);
    m_facebookConnectBtn->GetBelow<FacebookButton>(true)->SetMode(FacebookButton::ButtonMode::Connect,
                                                                  hasGift);
    if (hasGift)
        m_facebookConnectDescriptionText->SetText(Format(
            "Get {0}!", GoodsText::OfPrize(
                            *bonus->imsGoodsList,
                            Format("<b>{0}</b> coins", wording::Amount(bonus->imsGoodsList->CoinsValue())))));
}

void DailyBonusPopup::OnClose()
{
    // OnHandle hides the close button and CollectRewardDone brings it back, so the player cannot
    // close the popup between the claim and the landing of the coins.
    if (m_isClickable && m_closeButton->IsActive())
        HideThis();
}

void DailyBonusPopup::OnInvite()
{
    InvitePressed.Raise();
    HideWhenInFront();
}

void DailyBonusPopup::OnShowVideo()
{
    if (!m_isClickable)
        return;
    // Set before the video opens, so a second press meanwhile is only logged. The callback below
    // clears it again if nothing was shown.
    if (std::exchange(m_isWatchedDailyRV, true)) {
        Log("The video was asked for twice");
        LoggerController::Instance()->SendLogDataToServer("DailyRV", "DailyRV");
        return;
    }
    // The player may try again if no video was shown.
    const auto closed = [this](bool wasShown) {
        m_isWatchedDailyRV = wasShown;
        if (wasShown)
            HideWhenInFront();
    };
    AppLovinAdController::Instance()->ShowRewardVideo("DailyBonusPopup", BonusTypes::RewardedSlotVideoBonus,
                                                      {}, {this, closed}, nullptr,
                                                      PopupManager::AddMode::DontShowIfPopupShown);
}

}
