/*
 * Shows the points for the present chest and reveals that chest with a strip of pictures that
 * rolls to a fixed place. Init fills the strip, OnSpin rolls it, and SpinAnimationEnded resets it
 * and reports to WheelSpinDone, which marks the chest as seen. That mark,
 * userSawCurrentChestInPopup, is shared through the controller: it decides whether the button
 * works, whether the target is shown and whether closing must spin first. ChestCollectDone clears
 * it and begins again with the next chest.
 */
#include "dormant/rummy/topicals/older/TopicalPopup.h"

#include "common/popups/PopupManager.h"
#include "dormant/cardGames/topicals/TopicalInfoPopup.h"
#include "dormant/rummy/services/OtherSounds.h"
#include "engine/data/Random.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Template.h"
#include "foundation/DateUtils.h"
#include "rummy/topicals/NewTopicalsController.h"

namespace rummy {

REGISTER_COMPONENT(TopicalChestWheelView, m_spinButton, m_chestsContainer, OnSpin)
REGISTER_COMPONENT(TopicalPopup, m_topicalChestWheelView, m_timerText, m_barText, m_barFill, OnInfoClick)

namespace {

constexpr int placesInStrip = 30;
constexpr int shownPlaces = 3;
// Needs one more place after it, since the strip ends with a neighbour on each side of the result:
// places 27, 28 and 29.
constexpr int placeOfResult = 28;
constexpr float distance = 230; // from one place to the next
constexpr double rollTime = 3;
constexpr double chestAppearanceDuration = 2; // before a closing popup hides it
constexpr double pauseBeforeAutoSpin = 5;

// Returns the number of a chest from 1, the most frequent one. It differs from the previous one.
int RandomChest(int previous)
{
    // These are running totals, so the chests have shares of 35, 30, 20, 10 and 5. A roll of 34
    // gives chest 1, 35 gives chest 2 and 99 gives chest 5.
    constexpr int limits[] = {35, 65, 85, 95, 100}; // of the percentage
    // Starting from the previous chest makes the loop roll at least once. A previous value of 0
    // matches no chest, so the first roll then stands.
    int chest = previous;
    while (chest == previous)
        chest = int(std::ranges::upper_bound(limits, engine::data::Random::Shared().Next(100)) - limits) + 1;
    return chest;
}

}

// --- the strip

void TopicalChestWheelView::OnCreated()
{
    for (int place = 0; place < placesInStrip; ++place) {
        const auto chest = Template::Find("dormant/OlderChest")->Make(m_chestsContainer);
        // Place 0 lies at -230 and place 1 at 0, which makes place 1 the middle one while the
        // strip is at rest.
        chest->SetAnchoredPosition({distance * float(place - 1), 0});
        m_chests.push_back(chest->Find("Picture")->Get<ui::Image>());
    }
}

void TopicalChestWheelView::Init(std::function<void()> spinEnded)
{
    m_spinEnded = std::move(spinEnded);
    PopulateChests();
    m_spinButton->SetInteractable(!TopicalsController::Instance()->userSawCurrentChestInPopup);
}

void TopicalChestWheelView::SetReferences(const Ref<ui::Button>& spinButton)
{
    m_spinButton = spinButton;
    m_spinButton->OnClick.Assign(this, &TopicalChestWheelView::OnSpin);
}

void TopicalChestWheelView::PopulateChests()
{
    const auto topicals = TopicalsController::Instance();
    const auto spriteOf = [](int chest) {
        return NewTopicalsController::ChestSprite(std::to_string(chest), false);
    };
    int chest = 0;
    for (const auto& image : m_chests)
        image->SetSprite(spriteOf(chest = RandomChest(chest)));
    // The result overwrites a random picture after the others are drawn, so a neighbour can show
    // the same chest.
    const SpritePointer result = spriteOf(topicals->activeTopical->activeLootBox.id);
    m_chests[placeOfResult]->SetSprite(result);
    // A chest already seen stands in the middle without a spin. For an unseen one, a random
    // picture remains there so that the result isn't given away.
    if (topicals->userSawCurrentChestInPopup)
        m_chests[1]->SetSprite(result);
}

void TopicalChestWheelView::OnSpin()
{
    // The button, AutoSpin and OnClose can all call this, and a roll under way must not be started
    // twice.
    if (std::exchange(m_isSpinning, true))
        return;
    m_spinButton->SetInteractable(false);
    OtherSounds::playTopicalWheelStart();
    // The strip moves by 27 places, 6210 units to the left, which brings place 28 to where place 1
    // was.
    motion::MoveAnchored(m_chestsContainer, {-distance * (placeOfResult - 1), 0}, rollTime)
        .Ease(motion::Ease::OutCubic)
        .Then(this, &TopicalChestWheelView::SpinAnimationEnded);
}

// The strip returns to its start, which now shows the same chests.
void TopicalChestWheelView::SpinAnimationEnded()
{
    // Copies places 27, 28 and 29 to 0, 1 and 2, so the jump back to the start can't be seen.
    for (int place = 0; place < shownPlaces; ++place)
        m_chests[size_t(place)]->SetSprite(m_chests[size_t(placeOfResult - 1 + place)]->Sprite());
    m_chestsContainer->SetAnchoredPosition({});
    m_isSpinning = false;
    OtherSounds::playTopicalWheelStop();
    m_spinEnded();
}

// --- the popup

void TopicalPopup::SetReferences(const Ref<TopicalChestWheelView>& wheel, const Ref<ui::LabelBase>& timerText,
                                 const Ref<ui::LabelBase>& barText, const Ref<ui::Image>& barFill)
{
    m_topicalChestWheelView = wheel;
    m_timerText = timerText;
    m_barText = barText;
    m_barFill = barFill;
}

void TopicalPopup::SetInfoPageDynamicPageSprites(std::vector<SpritePointer> sprites)
{
    m_dynamicInfoPopupSprites = std::move(sprites);
}

void TopicalPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    const auto topicals = TopicalsController::Instance();
    const auto topical = topicals ? topicals->activeTopical : nullptr;
    if (!topical)
        return HideThis();
    m_topicalChestWheelView->Init([this] { WheelSpinDone(); });
    UpdateBar();
    m_timer = DateUtils::CountDownTo(*this, topical->endDate, m_timerText, "", [this] {
        NewTopicalsController::TellOfTheEnd();
        HideThis();
    });
}

void TopicalPopup::WheelSpinDone()
{
    TopicalsController::Instance()->userSawCurrentChestInPopup = true;
    UpdateBar();
    if (m_popupClosing)
        m_closing = CloseLater();
}

void TopicalPopup::ChestCollectDone()
{
    // Must be cleared before Init, which would otherwise leave the button disabled and show the
    // new chest in the middle at once.
    TopicalsController::Instance()->userSawCurrentChestInPopup = false;
    m_topicalChestWheelView->Init([this] { WheelSpinDone(); });
    UpdateBar();
    m_autoSpin = AutoSpin();
}

Routine TopicalPopup::AutoSpin()
{
    co_await Seconds(pauseBeforeAutoSpin);
    // The player may have spun during the wait, and the chest is then already seen. If the strip
    // is still rolling, OnSpin itself returns.
    if (!TopicalsController::Instance()->userSawCurrentChestInPopup)
        m_topicalChestWheelView->OnSpin();
}

// The target belongs to the chest, and is hidden with it.
void TopicalPopup::UpdateBar()
{
    const auto topicals = TopicalsController::Instance();
    const int64_t points = topicals->activeTopical->topicalPoints;
    const int64_t target = topicals->activeTopical->currentStageThreshold;
    m_barFill->SetFill(target > 0 ? std::min(1.F, float(points) / float(target)) : 1);
    // With 40 points of 100, an unseen chest shows "40" and a seen one "40/100".
    m_barText->SetText(target == 0                            ? "Free"
                       : topicals->userSawCurrentChestInPopup ? Format("{0}/{1}", points, target)
                                                              : std::to_string(points));
}

void TopicalPopup::OnClose()
{
    // During a roll the first test ends the condition, so m_popupClosing stays unset and the
    // attempt to close is dropped. Otherwise the flag is set once, and further attempts are
    // ignored while the spin that OnClose starts leads to CloseLater.
    if (m_topicalChestWheelView->PlayingSpinningAnimation() || std::exchange(m_popupClosing, true))
        return;
    if (TopicalsController::Instance()->userSawCurrentChestInPopup)
        HideThis();
    else
        m_topicalChestWheelView->OnSpin();
}

Routine TopicalPopup::CloseLater()
{
    co_await Seconds(chestAppearanceDuration);
    HideThis();
}

void TopicalPopup::OnInfoClick()
{
    if (m_topicalChestWheelView->PlayingSpinningAnimation())
        return;
    std::vector<SpritePointer> pages = m_dynamicInfoPopupSprites;
    // Works on a copy, so the stored list keeps its size. Padding or cutting it to two makes both
    // indexes below valid, with a default SpritePointer for a missing page.
    pages.resize(2);
    PopupManager::Instance()->Show<TopicalInfoPopup>(PopupManager::AddMode::ShowAndKeep, {}, pages[0],
                                                     pages[1]);
}

}
