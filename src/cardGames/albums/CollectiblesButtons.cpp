/*
 * Fills the buttons and the prize sign around the album. Each reads the album, and where it
 * matters the open page, from the CollectiblesView above at every UpdateView, so they hold no copy
 * that could become outdated. The buttons for packs, gifts and wild cards hide unless the album is
 * the current one. The last two also run a countdown, which calls their own UpdateView at its end
 * to show what comes next.
 */
#include "cardGames/albums/CollectiblesButtons.h"

#include "cardGames/albums/CollectiblesSetView.h"
#include "cardGames/albums/CollectiblesView.h"
#include "common/goods/GoodsText.h"
#include "engine/ui/Badge.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(CollectiblesButton)
REGISTER_COMPONENT(CollectiblesPrizesView)
REGISTER_COMPONENT(CollectiblesPacksBtnView, OnHideTooltip)
REGISTER_COMPONENT(CollectiblesGiftsBtnView, OnTooltipClick)
REGISTER_COMPONENT(WildCardBtnView)

CollectiblesView& CollectiblesButton::View() const
{
    return *Object()->GetAbove<CollectiblesView>();
}

void CollectiblesPrizesView::UpdateView()
{
    CollectiblesAlbumModel& album = *View().Album();
    Object()->SetActive(!album.IsAlbumEnded());
    const auto show = [this](const char* title, const IMSGoodsList& prize, const char* pile, int64_t coins,
                             bool isCollected) {
        // A prize without coins shows a gift instead of the pile, whatever pile the caller asked
        // for.
        const bool hasCoins = prize.CoinsValue() > 0;
        Need<ui::LabelBase>("Title")->SetText(title);
        Need<ui::Image>("Pile")->SetSprite(hasCoins ? pile : "thing/gift");
        Need("Coin")->SetActive(hasCoins);
        Need<ui::LabelBase>("Coins")->SetText(GoodsText::OfPrize(prize, wording::Amount(coins)));
        Need("Collected")->SetActive(isCollected);
    };
    // Null on other pages, and also when the album has no set with that id. The sign then shows
    // the album's prize.
    const CollectiblesSetModel* set =
        View().Page() == CollectiblesView::State::Set ? album.GetSet(View().SetView()->SetId()) : nullptr;
    if (set)
        return show("Prize of this set", *set->prizes, "goods/coins-5", set->prizes->CoinsValue(),
                    set->IsCompleted());
    // Holds the prizes of the album and of its sets together. Of 1000 coins with 300 collected it
    // offers 700, but a completed album shows the full 1000 as won.
    const IMSGoodsList& all = *album.albumAndSetsGoods;
    const bool isCompleted = album.IsCompleted();
    show(isCompleted ? "You have won it all" : "Prizes to win", all, "goods/coins-6",
         all.CoinsValue() - (isCompleted ? 0 : album.CollectedPrizesAmount()), isCompleted);
}

void CollectiblesPacksBtnView::UpdateView()
{
    const int packs = View().IsCurrent() ? View().Album()->GetNonJokerPacksCount() : 0;
    Object()->SetActive(View().IsCurrent());
    Need<ui::Badge>("Count")->SetCount(packs);
    Need("Light")->SetActive(packs > 0);
    // This can only take the tooltip away. It appears through SetToolTip, and stays while the
    // album has no cards and its main page is open.
    if (View().Album()->HasCards() || View().Page() != CollectiblesView::State::Album)
        OnHideTooltip();
}

void CollectiblesPacksBtnView::SetToolTip()
{
    Need("Tooltip")->SetActive(true);
}

void CollectiblesPacksBtnView::OnHideTooltip()
{
    Need("Tooltip")->SetActive(false);
}

void CollectiblesGiftsBtnView::UpdateView()
{
    // Comes before the early return, so that a hidden button has no countdown left that would
    // update it.
    m_timer.Stop();
    Object()->SetActive(View().IsCurrent());
    if (!View().IsCurrent())
        return;
    const CollectiblesAlbumModel& album = *View().Album();
    const int64_t left = album.UntilGift();
    // Both the wait and the stars count: a player with enough stars sees no badge until the wait
    // is over. The badge's count is then 1.
    const bool isReady = left == 0 && album.HasGiftStars();
    Need<ui::LabelBase>("Stars/Text")->SetText(wording::Progress(album.disposedStars, album.starsThreshold));
    Need<ui::Badge>("Count")->SetCount(isReady);
    Need("Name")->SetActive(left <= 0);
    Need("Timer")->SetActive(left > 0);
    Need<ui::Image>("Box")->SetColour(left > 0 ? Colour{0.6F, 0.6F, 0.6F, 1} : Colour());
    if (left > 0)
        m_timer = DateUtils::RunTimer(*this, TimeSpan::FromSeconds(double(left)),
                                      Need<ui::LabelBase>("Timer"), "", [this] { UpdateView(); });
}

void CollectiblesGiftsBtnView::ShowTooltip(int newStars)
{
    Need("Tooltip")->SetActive(true);
    const auto text = Need<ui::LabelBase>("Tooltip/Text");
    // Starts from the label's pattern, because the text shown last already has a number filled in.
    text->SetText(Format(text->Pattern(), wording::Count(newStars, "star")));
}

void CollectiblesGiftsBtnView::OnTooltipClick()
{
    Need("Tooltip")->SetActive(false);
}

void WildCardBtnView::UpdateView()
{
    m_timer.Stop();
    Object()->SetActive(View().IsCurrent());
    const auto jokers = View().Album()->Jokers();
    Need<ui::Badge>("Count")->SetCount(int(jokers.size()));
    Need("Name")->SetActive(jokers.empty());
    Need("Timer")->SetActive(!jokers.empty());
    // The countdown follows the front wild card, which an empty list doesn't have. At its end
    // UpdateView reads the list again.
    if (!jokers.empty())
        m_timer = DateUtils::RunTimer(*this, jokers.front().packExpirationDateTime - DateTime::LocalNow(),
                                      Need<ui::LabelBase>("Timer/Text"), "", [this] { UpdateView(); });
}

}
