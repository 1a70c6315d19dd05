/*
 * Runs the gift page from the choice of a box to the collected prize. UpdateView draws the page
 * from the album's model, a click leads through OpenGift to SelectGift, and the controller's reply
 * arrives in ShowOpenGift, which starts Reveal. OnCollect then starts Collect, which ends in
 * UpdateView again. Two members guard this cycle: m_isRequested is set while the reply is awaited,
 * and m_opened holds the gift until it is collected. SelectGift refuses a box while either is set.
 */
#include "cardGames/albums/CollectiblesGiftView.h"

#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/CollectiblesView.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "common/goods/GoodsListPanelsView.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(CollectiblesGiftItemView, m_index, m_animator, m_goods, m_goodsAnimator, OpenGift)
REGISTER_COMPONENT(CollectiblesGiftLevelUpOverlay, m_animator, Close)
REGISTER_COMPONENT(CollectiblesGiftView, m_title, m_timerText, m_collectText, m_winUpTo, m_balanceTxt,
                   m_maxGoodsPrize, m_collectBtn, m_backButton, m_giftLevelUpOverlay, m_level, m_fill,
                   m_levelTitle, m_levelText, m_currGift, m_nextGift, OnCollect)

namespace {

constexpr int maxGiftLevel = 5;
constexpr double openingTime = 1.5;
constexpr double fillTime = 0.8;

// The level is clamped because ShowLevel asks for the icon of level + 1: at level 5 that is 6,
// which gives "albums/gift_icon_5".
std::string GiftSprite(const char* part, int level)
{
    return Format("albums/{0}_{1}", part, std::clamp(level, 1, maxGiftLevel));
}

}

// --- a box

void CollectiblesGiftItemView::UpdateState(int giftLevel, bool isLocked)
{
    const Colour colour = isLocked ? Colour{0.5F, 0.5F, 0.5F, 1} : Colour();
    const auto box = Need<ui::Image>("Box");
    const auto lid = Need<ui::Image>("Lid");
    box->SetSprite(GiftSprite("gift", giftLevel));
    lid->SetSprite(GiftSprite("gift_cover", giftLevel));
    for (const auto& image : {box, lid, Need<ui::Image>("Podium")})
        image->SetColour(colour);
    Need("Lock")->SetActive(isLocked);
    Get<ui::Button>()->SetInteractable(!isLocked);
    // The boxes are used again for the next gift, so the last prize and its animations are cleared
    // before the jump is triggered.
    m_goods->RemoveGoods();
    m_goodsAnimator->Play("Reset");
    m_animator->Play("Idle");
    if (!isLocked)
        m_animator->SetTrigger(Format("Jump{0}", m_index));
}

void CollectiblesGiftItemView::OpenGift()
{
    Object()->GetAbove<CollectiblesGiftView>()->SelectGift(this);
}

// Blocks clicks without the grey of a locked box, so the boxes keep their colours while the reply
// is awaited.
void CollectiblesGiftItemView::DisableButton()
{
    Get<ui::Button>()->SetInteractable(false);
    m_animator->Play("Idle");
}

void CollectiblesGiftItemView::PlayOpenAnimation()
{
    m_animator->Play("openGift");
}

void CollectiblesGiftItemView::ShowPrize(const std::shared_ptr<IMSGoodsList>& goods, bool isWin)
{
    m_goods->SetData(goods, isWin);
    // The trigger is named after what the goods hold: coins and goods in a box that was not chosen
    // give "CoinsGoodsLose", coins alone in the chosen one "CoinsWin".
    const std::string kinds =
        std::string(goods->CoinsValue() > 0 ? "Coins" : "") + (goods->CountOfGoods() > 0 ? "Goods" : "");
    if (!kinds.empty())
        m_goodsAnimator->SetTrigger(kinds + (isWin ? "Win" : "Lose"));
}

// --- the next level

void CollectiblesGiftLevelUpOverlay::InitAndPlay(int giftLevel)
{
    Object()->SetActive(true);
    Need<ui::Image>("Gift/Box")->SetSprite(GiftSprite("gift", giftLevel));
    Need<ui::Image>("Gift/Lid")->SetSprite(GiftSprite("gift_cover", giftLevel));
    const auto text = Need<ui::LabelBase>("Level");
    // Made from the pattern and not from the text on show, so the next level still finds the
    // placeholder.
    text->SetText(Format(text->Pattern(), giftLevel));
    m_animator->Play("giftLevelUp", 0);
}

void CollectiblesGiftLevelUpOverlay::Close()
{
    Object()->SetActive(false);
}

// --- the page

CollectiblesView& CollectiblesGiftView::View() const
{
    return *Object()->GetAbove<CollectiblesView>();
}

std::vector<Ref<CollectiblesGiftItemView>> CollectiblesGiftView::Boxes() const
{
    return Object()->GetAllBelow<CollectiblesGiftItemView>(true);
}

void CollectiblesGiftView::OnEnabled()
{
    AlbumSounds::giftPage();
    // UpdateView dereferences both the view and its album, so nothing is drawn before both exist.
    if (const auto view = Object()->GetAbove<CollectiblesView>(); view && view->Album())
        UpdateView();
}

// The goods are the player's already.
void CollectiblesGiftView::OnDisabled()
{
    m_opened = nullptr;
    m_giftLevelUpOverlay->Close();
}

void CollectiblesGiftView::UpdateView()
{
    const CollectiblesAlbumModel& album = *View().Album();
    const int64_t left = album.UntilGift();
    // Three states follow: a countdown while left is above 0, a choice at 0 with the stars, and a
    // call for more stars at 0 without them. The boxes are open in the second one only.
    const bool isReady = left == 0 && album.HasGiftStars();
    for (const auto& box : Boxes())
        box->UpdateState(album.giftLevel, !isReady);

    // The old countdown has to end first, or two of them would write to m_timerText.
    m_timerRoutine.Stop();
    m_title->SetText(left > 0  ? "The next gifts come in"
                     : isReady ? "Choose a gift"
                               : "A card that you already have brings stars");
    m_timerText->Object()->SetActive(left > 0);
    if (left > 0)
        m_timerRoutine = DateUtils::RunTimer(*this, TimeSpan::FromSeconds(double(left)), m_timerText, "",
                                             [this] { View().UpdateViews(), UpdateView(); });
    m_collectText->Object()->SetActive(left == 0 && !album.HasGiftStars());
    m_collectText->SetText(
        Format(m_collectText->Pattern(), wording::Progress(album.disposedStars, album.starsThreshold)));
    m_winUpTo->SetActive(true);
    m_level->SetActive(true);
    m_balanceTxt->SetText(wording::Amount(album.maxPrize));
    m_maxGoodsPrize->SetData(album.giftGoodsPrize);
    m_collectBtn->Object()->SetActive(false);
    m_backButton->Object()->SetActive(true);
    // 30 points of 120 fill a quarter of the bar. A target of 0 cannot be divided by and counts as
    // a full bar.
    ShowLevel(album.giftLevel, album.targetGiftPoints > 0
                                   ? float(album.currentGiftPoints) / float(album.targetGiftPoints)
                                   : 1);
}

void CollectiblesGiftView::ShowLevel(int level, float progress)
{
    const bool isLast = level >= maxGiftLevel;
    // The last level still has a bar to fill: level 5 at one half reads "Gift level", and at 1
    // "Highest level".
    const bool isMaximum = isLast && progress >= 1;
    m_fill->SetFill(std::min(progress, 1.F));
    m_levelTitle->SetText(isMaximum ? "Highest level" : "Gift level");
    m_levelText->SetText(wording::Level(level));
    m_currGift->SetSprite(GiftSprite("gift_icon", level));
    m_nextGift->SetSprite(GiftSprite("gift_icon", level + 1));
    m_nextGift->Object()->SetActive(!isLast);
}

void CollectiblesGiftView::SelectGift(const Ref<CollectiblesGiftItemView>& box)
{
    if (m_isRequested || m_opened || View().CheckForEndOfAlbum())
        return;
    m_isRequested = true;
    m_selectedGift = box;
    for (const auto& each : Boxes())
        each->DisableButton();
    CardGamesCollectiblesController::Instance()->OpenGift(View().Album(),
                                                          {this, &CollectiblesGiftView::ShowOpenGift});
}

void CollectiblesGiftView::ShowOpenGift(std::shared_ptr<OpenedGift> opened)
{
    // Cleared before the branches, or a failed request would leave the boxes blocked.
    m_isRequested = false;
    if (!Object()->IsShown())
        return View().UpdateViews(); // The player has left the page meanwhile.
    if (!opened)
        return UpdateView();
    m_opened = std::move(opened);
    Reveal(m_opened);
}

// Holds the gift by value, since OnDisabled may clear m_opened during the wait and the gift is
// read after it.
Routine CollectiblesGiftView::Reveal(std::shared_ptr<OpenedGift> opened)
{
    m_backButton->Object()->SetActive(false);
    m_winUpTo->SetActive(false);
    m_level->SetActive(false);
    m_title->SetText("");
    m_selectedGift->PlayOpenAnimation();
    AlbumSounds::giftOpened();
    co_await Seconds(openingTime);

    m_selectedGift->ShowPrize(opened->gift.receivedGoods, true);
    // The other boxes take the remaining goods in order. If the middle one of three was chosen,
    // the first box shows the first entry and the third box the second. Boxes without an entry
    // stay shut.
    auto other = opened->gift.remainingGoods.begin();
    for (const auto& box : Boxes()) {
        if (box == m_selectedGift || other == opened->gift.remainingGoods.end())
            continue;
        box->PlayOpenAnimation();
        box->ShowPrize(*other++, false);
    }
    const auto button = m_collectBtn->Object();
    button->SetActive(true);
    m_collectBtn->SetInteractable(true);
    const Vector2 place = button->AnchoredPosition();
    motion::Fade(button, 1, 0.25).From(0.F);
    motion::MoveAnchored(button, place, 0.5).From(place - Vector2{0, 200}).Ease(motion::Ease::OutCubic);
}

void CollectiblesGiftView::OnCollect()
{
    if (!m_opened)
        return;
    m_collectBtn->SetInteractable(false);
    Collect();
}

Routine CollectiblesGiftView::Collect()
{
    // Emptied before the first wait, so that a second click finds nothing to collect.
    const auto opened = std::exchange(m_opened, nullptr);
    PrizeFlight::album.Fly(m_selectedGift->Object(), opened->credited);
    const bool hasRisen = opened->gift.giftLevel > opened->levelBefore;
    m_collectBtn->Object()->SetActive(false);
    m_level->SetActive(true);
    if (hasRisen) {
        co_await motion::Fill(m_fill, 1, fillTime);
        m_giftLevelUpOverlay->InitAndPlay(opened->gift.giftLevel);
    }
    // UpdateView sets the bar to its new value, which then serves as the end of the last motion.
    // Without a rise, a bar at 0.4 runs on to 0.6. With one, it first fills to 1 and then runs
    // from 0 to the new value.
    const float progress = hasRisen ? 0 : m_fill->Fill();
    View().UpdateViews();
    UpdateView();
    motion::Fill(m_fill, m_fill->Fill(), fillTime).From(progress);
}

}
