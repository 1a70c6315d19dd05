#include "cardGames/albums/CollectiblesCompletedView.h"

#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/CollectiblesView.h"
#include "cardGames/rewards/FeastOverlay.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "common/content/DynamicFilesLoader.h"
#include "common/goods/GoodsText.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(CollectiblesCompletedView, m_collectBtn, m_closeButton, m_animator, m_coinIcon, OnCollect,
                   Leave)

namespace {
constexpr double timeForCoins = 2.5;
}

void CollectiblesCompletedView::OpenForSet(const CollectiblesSetModel& set)
{
    m_setId = set.id;
    Open("A set is complete!", Object()->GetAbove<CollectiblesView>()->SetIcon(set));
    const int64_t coins = set.prizes->CoinsValue();
    m_coinIcon->SetSprite(coins > 0 ? "icon/coin" : "thing/gift");
    Need<ui::LabelBase>("Coins")->SetText(GoodsText::OfPrize(*set.prizes, wording::Amount(coins)));
    Need<ui::Label>("Name")->SetText(set.setName);
    AlbumSounds::setCompleted();
}

void CollectiblesCompletedView::OpenForAlbum()
{
    m_setId.reset();
    const auto& album = Object()->GetAbove<CollectiblesView>()->Album();
    Open("The album is complete!", DynamicFilesLoader::Instance()->GetAlbumArchiveSprite(album->clientAsset));
    Need<ui::Label>("Name")->SetText(album->albumName);
    AlbumSounds::albumCompleted();
}

void CollectiblesCompletedView::Open(const char* title, const SpritePointer& icon)
{
    Object()->SetActive(true);
    Need<ui::LabelBase>("Title")->SetText(title);
    Need<ui::Image>("Icon")->SetSprite(icon);
    const bool isSet = m_setId.has_value(); // The feast shows the album's goods.
    Need("Coins")->SetActive(isSet);
    m_coinIcon->Object()->SetActive(isSet);
    Need<ui::LabelBase>("Panel/Collect/Caption")->SetText(isSet ? "Collect" : "Celebrate");
    m_collectBtn->Object()->SetActive(true);
    m_collectBtn->SetInteractable(true);
    m_closeButton->SetActive(false);
    m_animator->Play("open", 0);
    m_end = CollectBeforeEnd();
}

Routine CollectiblesCompletedView::CollectBeforeEnd()
{
    constexpr int64_t lastSeconds = 5;
    const int64_t end = Object()->GetAbove<CollectiblesView>()->Album()->endDate;
    co_await RealSeconds(double(end - lastSeconds - Clock::UnixSeconds()));
    if (m_collectBtn->IsInteractable())
        OnCollect();
}

void CollectiblesCompletedView::OnCollect()
{
    m_collectBtn->SetInteractable(false);
    CardGamesCollectiblesController::Instance()->ClaimPrize(
        Object()->GetAbove<CollectiblesView>()->Album(), m_setId,
        {this, &CollectiblesCompletedView::OnPrizeClaimed});
}

// The prize is offered again at the next visit, unless it was paid all the same.
void CollectiblesCompletedView::Leave()
{
    Object()->SetActive(false);
}

void CollectiblesCompletedView::OnPrizeClaimed(std::shared_ptr<BalanceHold> credited)
{
    if (!credited) {
        m_collectBtn->SetInteractable(true);
        return m_closeButton->SetActive(true);
    }
    m_closeButton->SetActive(false);
    m_collectBtn->Object()->SetActive(false);
    if (m_setId) {
        CollectPrize(std::move(*credited));
        return;
    }
    const auto album = Object()->GetAbove<CollectiblesView>()->Album();
    FeastOverlay::Open(*album->albumGoods, std::move(*credited), album->albumName + " is complete!",
                       {this, &CollectiblesCompletedView::Close});
}

Routine CollectiblesCompletedView::CollectPrize(BalanceHold credited)
{
    m_animator->Play("collect", 0);
    PrizeFlight::album.Fly(m_coinIcon->Object(), std::move(credited));
    co_await Seconds(timeForCoins);
    Close();
}

void CollectiblesCompletedView::Close()
{
    Object()->SetActive(false);
    const auto view = Object()->GetAbove<CollectiblesView>();
    view->UpdateViews();
    view->CheckForCompletedPopups();
}

}
