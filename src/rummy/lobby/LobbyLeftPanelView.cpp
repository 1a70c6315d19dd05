/*
 * Runs the column of offers in the lobby: the daily or hourly bonus, reward videos, the
 * invitation, a button for the pass, and a banner. New marketing data and claimed bonuses lead to
 * UpdateBonusView, which looks up the bonuses afresh and sets these parts, except for the pass
 * with its own update. The countdowns end there too, so the column changes by itself when a bonus
 * falls due. The banner is decided last on each path, because it depends on which holders are
 * active by then.
 */
#include "rummy/lobby/LobbyLeftPanelView.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/ads/AppLovinAdController.h"
#include "cardGames/rewards/BonusController.h"
#include "cardGames/rewards/DailyBonusPopup.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "cardGames/social/SocialController.h"
#include "cardGames/social/SocialPopup.h"
#include "common/base/Log.h"
#include "common/goods/GoodsText.h"
#include "common/marketing/IMSController.h"
#include "common/models/ModelParser.h"
#include "common/popups/PopupManager.h"
#include "common/services/BackgroundController.h"
#include "common/services/LocalDataController.h"
#include "engine/ui/Badge.h"
#include "engine/ui/LineGroup.h"
#include "foundation/Wording.h"
#include "rummy/lobby/FtueManager.h"
#include "rummy/lobby/footer/FooterWidgets.h"
#include "rummy/lobby/footer/LobbyFooterBaseButton.h"

namespace rummy {

REGISTER_COMPONENT(LobbyLeftPanelView, m_dailyHourlyBonusHolder, m_dailyBonusButton, m_hourlyBonus,
                   m_hourlyBonusSchedule, m_hourlyBonusTimer, m_bonusNotifications, m_watchVideosHolder,
                   m_video, m_hourlyVideo, m_battlePassHolder, m_inviteAmount, m_inviteX2, m_dynamicBanner,
                   OnClaimHourlyBonus, OnDailyBonusClick, OnHourlyVideoBonusClick, OnVideoFreeCoinsClick,
                   OnInviteFriends, SetDynamicImsBanner)

namespace {

using AddMode = PopupManager::AddMode;
using BonusTypes = Bonus::BonusTypes;

const std::string videoButtonBannerLocation = "F5";
const std::string hourlyVideoBanner = "V2";
const std::string inviteX2 = "IF2";
const std::string dynamicBanner = "LL1";

constexpr double countdownTick = 0.1;

// Returns null if there is no such bonus, and also if it isn't of the requested class.
template <class Kind = Bonus>
std::shared_ptr<Kind> FindBonus(BonusTypes type)
{
    return std::dynamic_pointer_cast<Kind>(ModelManager::Instance()->FindBonus(type, 0));
}

// Passes a missing bonus on as nullopt, which makes Offer::Show hide the button.
std::optional<std::string> PrizeOf(const std::shared_ptr<Bonus>& bonus)
{
    return bonus ? std::optional(GoodsText::OfPrize(*bonus->imsGoodsList)) : std::nullopt;
}

// The moment itself already counts as due. The time must be local, like the clock that it is
// compared with.
bool IsDue(DateTime time)
{
    return time <= DateTime::LocalNow();
}

// Returns nullopt after the day's last video. The placement may name a reward of its own.
std::optional<std::string> FreeVideoPrize()
{
    const auto placements = BannersAt(videoButtonBannerLocation);
    const auto bonus = FindBonus(BonusTypes::RewardedVideoBonus);
    if (placements.empty() || !bonus || !bonus->isEntitled)
        return std::nullopt;
    // Reached only if there is a video to offer, so the ads aren't initialized for the other
    // players.
    AppLovinAdController::Instance()->Initialize();
    // Only the first placement counts, and of its content only the first entry. Without content,
    // the prize is that of the bonus.
    const auto& content = placements.front()->dynamicContent.content;
    if (!content.empty())
        return GoodsText::OfPrize(*ModelParser::ParseGoodsList(content.front()["gLt"]));
    return PrizeOf(bonus);
}

}

REGISTER_RECORD(LobbyLeftPanelView::Offer, button, amount)

void LobbyLeftPanelView::Offer::Show(const std::optional<std::string>& prize) const
{
    button->SetActive(prize.has_value());
    amount->SetText(prize.value_or(""));
}

void LobbyLeftPanelView::OnFirstFrame()
{
    IMSController::Instance()->IMSEventDataChanged.Add(this, &LobbyLeftPanelView::UpdateBonusView);
    BonusController::Instance()->BonusClaimed.Add(this, &LobbyLeftPanelView::UpdateBonusView);
    BonusController::Instance()->RemoveVideoBonus.Add(this, &LobbyLeftPanelView::HideVideoButton);
    SocialController::Model().AppRequestsChanged.Add(this, [this](int, bool) { CountGifts(); });
    BackgroundController::Instance()->OnBackFromBackground.Add(this,
                                                               &LobbyLeftPanelView::BattlePassButtonUpdate);
    PrizeFlight::places.Add(this, GoodsListType::PassCrowns, [this] { return m_battlePassHolder; });
}

// A full column shrinks, because it would reach into the shelf.
void LobbyLeftPanelView::OnLateFrame()
{
    // A column that needs 1000 in a height of 800 is scaled to 0.8, and one that fits stays at 1.
    // The lower bound of 1 prevents a division by zero while the column is empty.
    const float needed = Get<ui::LineGroup>()->PreferredSize().y;
    const float scale = std::min(1.0F, Object()->Height() / std::max(needed, 1.0F));
    if (Object()->LocalScale().x != scale)
        Object()->SetLocalScale({scale, scale, 1});
}

// --- What is offered

void LobbyLeftPanelView::UpdateBonusView()
{
    // Both methods below get the same hourly bonus, so that the bonus and the video are judged by
    // the same data.
    const auto hourly = FindBonus<HourlyBonus>(BonusTypes::Hourly);
    ShowBonuses(hourly, FindBonus<DailyBonus>(BonusTypes::Daily));
    ShowVideos(hourly);
    // The invitation stays without a bonus, because it also leads to the gifts of friends.
    m_inviteAmount->SetText(PrizeOf(FindBonus(BonusTypes::Invite)).value_or(""));
    m_inviteX2->SetActive(HasBannerAt(inviteX2));
    CountGifts();
    SetDynamicImsBanner();
}

void LobbyLeftPanelView::CountGifts()
{
    Need<ui::Badge>("InviteFriend/Gifts")->SetCount(int(SocialController::WaitingGifts().size()));
}

void LobbyLeftPanelView::ShowBonuses(const std::shared_ptr<HourlyBonus>& hourly,
                                     const std::shared_ptr<DailyBonus>& daily)
{
    // Each refresh may start new countdowns. The old ones must end first, or they would go on
    // beside them and refresh the panel as well.
    m_hourlyCountdown.Stop();
    m_dailyCountdown.Stop();

    // The daily bonus comes first, and the hourly one takes its position once it is collected.
    const bool isDailyDue = daily && daily->isEntitled;
    // One of three things takes the place: the daily button, the hourly button once that bonus is
    // due, or else the time left until it is. Without a daily bonus due and without an hourly
    // bonus, the holder is hidden.
    const bool isHourlyDue = hourly && IsDue(hourly->NextBonusTime());
    m_dailyBonusButton->SetActive(isDailyDue);
    m_hourlyBonus.Show(!isDailyDue && isHourlyDue ? PrizeOf(hourly) : std::nullopt);
    m_hourlyBonusSchedule->SetActive(!isDailyDue && hourly && !isHourlyDue);
    m_dailyHourlyBonusHolder->SetActive(isDailyDue || hourly);
    // The hourly button has no height of its own here: the schedule's height serves for both.
    m_dailyHourlyBonusHolder->SetHeight((isDailyDue ? m_dailyBonusButton : m_hourlyBonusSchedule)->Height());
    // Counts both bonuses, although the hourly one is hidden behind the daily one: if both are
    // due, the number is 2.
    BonusNotification(int(isDailyDue) + int(isHourlyDue));

    // The schedule is active only if there is an hourly bonus, so the pointer can be used here.
    if (m_hourlyBonusSchedule->IsActive())
        m_hourlyCountdown = StartBonusTimer(hourly->NextBonusTime());
    // Runs unseen beside the hourly bonus, so that the daily one can take the place back when its
    // time comes.
    if (daily && !isDailyDue)
        m_dailyCountdown = StartDailyBonusTimer(daily);
}

void LobbyLeftPanelView::ShowVideos(const std::shared_ptr<HourlyBonus>& hourly)
{
    if (!AppLovinAdController::MayShowAds())
        return m_watchVideosHolder->SetActive(false);
    const auto hourlyVideo = FindBonus(BonusTypes::RewardedHourlyVideoBonus);
    // The hourly video bridges the wait after an hourly bonus: the player must have taken that
    // bonus, and the next one must not be due yet.
    const bool offersHourlyVideo = hourlyVideo && hourlyVideo->isEntitled && *s_hourlyBonusTaken &&
                                   HasBannerAt(hourlyVideoBanner) && hourly &&
                                   !IsDue(hourly->NextBonusTime());
    m_hourlyVideo.Show(offersHourlyVideo ? PrizeOf(hourlyVideo) : std::nullopt);
    // Only one of the two videos is offered, and the hourly one goes first. FreeVideoPrize isn't
    // even called then.
    m_video.Show(offersHourlyVideo ? std::nullopt : FreeVideoPrize());
    m_watchVideosHolder->SetActive(offersHourlyVideo || m_video.button->IsActive());
}

void LobbyLeftPanelView::HideVideoButton()
{
    m_watchVideosHolder->SetActive(false);
    SetDynamicImsBanner();
}

void LobbyLeftPanelView::BonusNotification(int claimable)
{
    const auto player = SignedInPlayer();
    // With the default of 8, a player at level 7 still sees the number, and from level 8 on it is
    // 0. Without a player it is shown.
    const int hiddenFrom =
        LocalDataController::Instance()->GetSettingAsInt("UVSLevelForBonusNotification", 8);
    m_bonusNotifications->SetNotification(player && player->uvsLevel >= hiddenFrom ? 0 : claimable);
}

void LobbyLeftPanelView::BattlePassButtonUpdate()
{
    const auto features = Feature::All();
    const auto found = std::ranges::find_if(
        features, [](const Ref<Feature>& feature) { return feature->About().button.isInLeftPanel; });
    const auto pass = found == features.end() ? nullptr : *found;
    // The button is made once, when the pass is first found. Subscribing in here as well keeps
    // later updates from adding the same handlers again.
    if (pass && !m_battlePassButton) {
        m_battlePassButton = LobbyFooterBaseButton::Make(pass, m_battlePassHolder);
        pass->OnData.Add(this, &LobbyLeftPanelView::BattlePassButtonUpdate);
        // The end of the plan frees a place in the column, which the banner may take.
        m_battlePassButton->ButtonPlanEnded.Add(this, [this] {
            m_battlePassHolder->SetActive(false);
            SetDynamicImsBanner();
        });
    }
    const bool isOpen = pass && pass->IsOpenToPlayer() && pass->IsRunning();
    m_battlePassHolder->SetActive(isOpen);
    if (isOpen) {
        m_battlePassButton->Show(LobbyFooterButtonState::Active);
        FtueManager::Instance()->AddFtueToQueue(pass->About().name, m_battlePassButton->Get<ui::Button>());
    }
    SetDynamicImsBanner();
}

// The column has room for four.
void LobbyLeftPanelView::SetDynamicImsBanner()
{
    // Together with the invitation, these three fill the column, so the banner gets a place only
    // if one of them is missing.
    const bool isFull = m_dailyHourlyBonusHolder->IsActive() && m_watchVideosHolder->IsActive() &&
                        m_battlePassHolder->IsActive();
    m_dynamicBanner->SetActive(!isFull && HasBannerAt(dynamicBanner) &&
                               !m_dynamicBanner->Get<IMSBannerViewV2>()->HasFailed());
}

// --- Countdowns. Both wait before they refresh the panel, which starts them anew.

Routine LobbyLeftPanelView::StartBonusTimer(DateTime nextBonusTime)
{
    Log("Bonus Timer Started");
    // The text is set before the first wait, so the label doesn't show an old time. At least one
    // tick passes before the refresh, which therefore can't run inside the ShowBonuses call that
    // started this routine.
    do {
        // Taken from the clock at each tick, so late ticks don't add up to a wrong time.
        const TimeSpan left = nextBonusTime - DateTime::LocalNow();
        m_hourlyBonusTimer->SetText(wording::TimeLeft(left));
        co_await RealSeconds(countdownTick);
    } while (!IsDue(nextBonusTime));
    UpdateBonusView();
}

// Holds the bonus by shared pointer, because the model may replace it during the waits.
Routine LobbyLeftPanelView::StartDailyBonusTimer(std::shared_ptr<DailyBonus> daily)
{
    do
        co_await RealSeconds(countdownTick);
    while (!IsDue(daily->NextBonusTime()));
    // ShowBonuses goes by this flag and not by the time. If it stayed false, the refresh would
    // start another countdown instead of showing the button.
    daily->isEntitled = true;
    UpdateBonusView();
}

// --- Buttons

void LobbyLeftPanelView::OnClaimHourlyBonus()
{
    ReportActivity("ClaimHourlyPressed");
    *s_hourlyBonusTaken = true;
    BonusController::Instance()->ClaimBonus({.type = BonusTypes::Hourly},
                                            {this, &LobbyLeftPanelView::OnHourlyBonusClaimed});
}

void LobbyLeftPanelView::OnHourlyBonusClaimed(std::shared_ptr<BonusAwarded> awarded)
{
    // Null means that nothing was awarded, so no prize flies and no marketing is triggered.
    if (!awarded)
        return;
    PrizeFlight::standard.Fly(m_dailyHourlyBonusHolder, awarded->credited);
    IMSController::Instance()->TriggerWhenFree(IMSController::BonusAward, true);
}

void LobbyLeftPanelView::OnDailyBonusClick()
{
    ReportActivity("ClaimDailyPressed");
    // Runs when the popup has closed, so the hourly bonus can move up if the daily one was
    // collected.
    const auto closed = [this] {
        UpdateBonusView();
        IMSController::Instance()->TriggerWhenFree(IMSController::BonusAward, true);
    };
    PopupManager::Instance()->Show<DailyBonusPopup>(AddMode::DontShowIfPopupShown, {this, closed});
}

void LobbyLeftPanelView::OnHourlyVideoBonusClick()
{
    ReportActivity("HourlyVideoPressed");
    // The offer stays if no video could be shown.
    const auto closed = [this](bool wasShown) {
        if (!wasShown)
            return;
        // Uses up the offer: ShowVideos hides the hourly video until the player claims an hourly
        // bonus again.
        SetHourlyBonusTaken(false);
        UpdateBonusView();
    };
    AppLovinAdController::Instance()->ShowRewardVideo("HourlyVideoBonusButtonClicked",
                                                      BonusTypes::RewardedHourlyVideoBonus, {},
                                                      {this, closed}, nullptr, AddMode::ShowAndKeep);
}

void LobbyLeftPanelView::OnVideoFreeCoinsClick()
{
    ReportActivity("VideoPressed");
    // Looked up again at the press, because the placements may have changed since the button was
    // shown. Null is passed if none is left.
    const auto placements = BannersAt(videoButtonBannerLocation);
    AppLovinAdController::Instance()->ShowRewardVideo(
        "OnVideoFreeCoinsClick", BonusTypes::RewardedVideoBonus, {}, {},
        placements.empty() ? nullptr : placements.front(), AddMode::ShowAndKeep);
}

void LobbyLeftPanelView::OnInviteFriends()
{
    ReportActivity("InviteFriendPressed");
    SocialController::Instance()->ShowSocialPopup(AddMode::ShowAndRemove);
}

}
