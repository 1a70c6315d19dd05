/*
 * Leads the player through two pages of one popup. AskIfEntitled opens it, Init shows the star
 * page, and the rating chosen there decides between the store page and a small bonus at once.
 * ChangeState swaps the pages and initialises the one that appears. Both pages clear the
 * entitlement of the RateUs bonus in the shared model once the player presses their button, and
 * AskIfEntitled reads the same flag before it asks again. The store page pays when the game
 * returns from the background.
 */
#include "cardGames/rewards/RateUsPopup.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/signIn/GoogleController.h"
#include "cardGames/platform/version/VersionController.h"
#include "cardGames/rewards/GeneralBonusPopup.h"
#include "common/base/Log.h"
#include "common/goods/GoodsListPanelsView.h"
#include "common/popups/PopupManager.h"
#include "common/services/BackgroundController.h"
#include "common/services/LocalDataController.h"
#include "engine/ui/Emitter.h"

namespace cardGames {

using BonusTypes = Bonus::BonusTypes;

namespace {

// A rating of n shows the text at n - 1, and the number of texts is also the top rating, which
// sets off the sparkles.
constexpr std::array defaultRankingTexts{"Not at all", "Not so much", "It's all right", "I like it",
                                         "I love it"};
constexpr double starFadeSeconds = 0.8;

std::string Setting(const char* key, const char* otherwise)
{
    return LocalDataController::Instance()->GetSetting(key, otherwise);
}

// The player is asked only once.
void WithdrawOffer()
{
    if (const auto bonus = ModelManager::Instance()->FindBonus(BonusTypes::RateUs, 0))
        bonus->isEntitled = false;
}

}

// --- the frame

REGISTER_COMPONENT(RateUsPopup, m_internalPage, m_storePage, Cancel)

void RateUsPopup::AskIfEntitled()
{
    const auto bonus = ModelManager::Instance()->FindBonus(BonusTypes::RateUs, 0);
    if (bonus && bonus->isEntitled)
        PopupManager::Instance()->Show<RateUsPopup>(PopupManager::AddMode::DontShowIfPopupShown);
    else
        Log("There is no bonus for a rating, so the game does not ask for one");
}

void RateUsPopup::Init()
{
    ChangeHeader(Setting("rate_us_header_text", "Rate Marrowfell"));
    ChangeState(RateUsPopupWindowState::Internal);
}

Ref<RateUsPage> RateUsPopup::PageOf(RateUsPopupWindowState state) const
{
    if (state == RateUsPopupWindowState::Init)
        return nullptr;
    return state == RateUsPopupWindowState::Internal ? m_internalPage : m_storePage;
}

void RateUsPopup::ChangeState(RateUsPopupWindowState target)
{
    if (target == m_state)
        return;
    if (const auto shown = PageOf(std::exchange(m_state, target)))
        shown->Object()->SetActive(false);
    const auto page = PageOf(target);
    if (!page)
        return Cancel();
    page->Object()->SetActive(true);
    page->Initialize();
}

void RateUsPopup::ChangeHeader(const std::string& text)
{
    Need<ui::Label>("Title/Text")->SetText(text);
}

void RateUsPopup::GrantRateUsBonus(BonusTypes bonusType, Callback<> closed)
{
    GeneralBonusPopup::PayAndShow({.type = bonusType}, PopupManager::AddMode::ShowAndRemove,
                                  std::move(closed));
}

REGISTER_COMPONENT(RateUsPage)

// --- the stars

REGISTER_COMPONENT(RateUsInternalPage, RatingSelectionChanged, OnRate)

void RateUsInternalPage::Initialize()
{
    Need<ui::Label>("Text")->SetText(Setting("rate_us_internal_body", "Tell us how you like it."));
    Need<ui::Button>("Rate")->SetInteractable(false);
}

void RateUsInternalPage::RatingSelectionChanged(int rating)
{
    const int previous = std::exchange(m_selectedRating, rating);
    // Just the stars that change are redrawn. From 2 to 4 stars, those at 2 and 3 are filled; from
    // 4 back to 1, those at 1 to 3 are emptied.
    for (int i = std::min(previous, rating); i < std::max(previous, rating); ++i) {
        const auto star = Need("Stars")->Child(i);
        star->Get<ui::Image>()->SetSprite(i < rating ? "icon/star" : "icon/star-empty");
        motion::Fade(star, 1, starFadeSeconds).From(0);
    }
    if (rating == int(defaultRankingTexts.size()) && rating != previous) {
        Need("Sparkles")->SetActive(true);
        Need<ui::Emitter>("Sparkles")->Play();
    }
    // The rating must be 1 to 5; at() throws for anything else.
    Need<ui::Label>("Text")->SetText(defaultRankingTexts.at(size_t(rating - 1)));
    Need<ui::Button>("Rate")->SetInteractable(true);
}

void RateUsInternalPage::OnRate()
{
    Need<ui::Button>("Rate")->SetInteractable(false);
    // The rating must exceed the threshold: with the default of 4, five stars lead to the store
    // and four get the small bonus.
    if (m_selectedRating > LocalDataController::Instance()->GetSettingAsInt("iar_redirect_threshold", 4)) {
        Popup()->ChangeState(RateUsPopup::RateUsPopupWindowState::Store);
    } else if (ModelManager::Instance()->FindBonus(BonusTypes::MinorRateUsBonus, 0)) {
        // If the server can't save the bonus, the popup comes back for another try.
        Popup()->GrantRateUsBonus(BonusTypes::MinorRateUsBonus,
                                  {this, [this] { Need<ui::Button>("Rate")->SetInteractable(true); }});
    } else {
        LogError("The server has no small bonus for a rating");
        Popup()->Cancel();
    }
    // This comes after the page change, so the store page has looked up its bonus while the offer
    // was still open.
    WithdrawOffer();
}

// --- the store

REGISTER_COMPONENT(RateUsStorePage, OnRate)

void RateUsStorePage::Initialize()
{
    Need<ui::Label>("Text")->SetText(
        Setting("rate_us_store_body", "Rate us in the store, too, and this gift is yours."));
    Popup()->ChangeHeader("One more step");
    const auto bonus = ModelManager::Instance()->FindBonus(BonusTypes::RateUs, 0);
    // Without goods there is nothing to promise, so the popup closes instead of showing an empty
    // case.
    if (!bonus || bonus->imsGoodsList->IsEmpty())
        return Popup()->Cancel();
    Need<GoodsListPanelsView>("Showcase/Goods")->SetData(bonus->imsGoodsList, true, false, false);
}

void RateUsStorePage::OnRate()
{
    WithdrawOffer();
    auto& returned = BackgroundController::Instance()->OnBackFromBackground;
    // Removing first keeps a single registration when the button is pressed more than once, so one
    // return pays once.
    returned.Remove(this, &RateUsStorePage::GrantPrize);
    returned.Add(this, &RateUsStorePage::GrantPrize);
    // Either way of rating leads to the payment by the same event; this answer just decides
    // whether the store has to be opened.
    const auto answered = [](bool wasOpened) {
        if (wasOpened)
            return;
        LogWarning("The game can't ask for a rating itself, so the store opens");
        VersionController::OpenAppStore();
    };
    GoogleController::OpenPlayStoreIAR({this, answered});
}

void RateUsStorePage::GrantPrize()
{
    // Later returns from the background would pay again if the handler stayed.
    BackgroundController::Instance()->OnBackFromBackground.Remove(this, &RateUsStorePage::GrantPrize);
    Popup()->GrantRateUsBonus(BonusTypes::RateUs);
}

}
