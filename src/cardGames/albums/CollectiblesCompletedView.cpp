/*
 * Offers the prize of a completed set or album and has it claimed through the controller. Open
 * prepares the view for both cases, and m_setId remembers which one it is. A claim starts with the
 * player's click or by itself shortly before the album ends. Its answer leads either to the
 * prize's flight and Close, or back to the button for another attempt.
 */
#include "cardGames/albums/CollectiblesCompletedView.h"

#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/CollectiblesView.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "common/content/DynamicFilesLoader.h"
#include "common/goods/GoodsText.h"

namespace cardGames {

REGISTER_COMPONENT(CollectiblesCompletedView, m_collectBtn, m_closeButton, m_animator, m_prize, OnCollect,
                   Leave)

namespace {
constexpr double flightTime = 2.5;
}

void CollectiblesCompletedView::OpenForSet(const CollectiblesSetModel& set)
{
    m_setId = set.id;
    Open("A set is complete!", set.setName, Object()->GetAbove<CollectiblesView>()->SetIcon(set),
         *set.prizes);
    AlbumSounds::setCompleted();
}

void CollectiblesCompletedView::OpenForAlbum()
{
    // The view is used again, and an id left from a set would claim that set's prize instead of
    // the album's.
    m_setId.reset();
    const auto& album = Object()->GetAbove<CollectiblesView>()->Album();
    Open("The album is complete!", album->albumName,
         DynamicFilesLoader::Instance()->GetAlbumArchiveSprite(album->id, album->clientAsset),
         *album->albumGoods);
    AlbumSounds::albumCompleted();
}

void CollectiblesCompletedView::Open(const char* title, const std::string& name, const SpritePointer& icon,
                                     const IMSGoodsList& prize)
{
    Object()->SetActive(true);
    Need<ui::LabelBase>("Title")->SetText(title);
    Need<ui::Label>("Name")->SetText(name);
    Need<ui::Image>("Icon")->SetSprite(icon);
    m_prize->SetText(GoodsText::Everything(prize));
    m_collectBtn->Object()->SetActive(true);
    m_collectBtn->SetInteractable(true);
    m_closeButton->SetActive(false);
    m_animator->Play("open", 0);
    m_end = CollectBeforeEnd();
}

Routine CollectiblesCompletedView::CollectBeforeEnd()
{
    constexpr int64_t lastSeconds = 5;
    const auto& album = Object()->GetAbove<CollectiblesView>()->Album();
    // With 100 seconds to the end it waits for 95 and then collects, which leaves 5 for the
    // request.
    const int64_t left = album->endDate - lastSeconds - Clock::UnixSeconds();
    if (left < 0) // The server pays what opens so late.
        co_return;
    co_await RealSeconds(double(left));
    // A disabled button means that a claim is under way or has succeeded.
    if (m_collectBtn->IsInteractable())
        OnCollect();
}

void CollectiblesCompletedView::OnCollect()
{
    // Has to come before the request, since CollectBeforeEnd also goes by this button. It is
    // enabled again only after a failure.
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
    const auto& album = Object()->GetAbove<CollectiblesView>()->Album();
    const auto* set = m_setId ? album->GetSet(*m_setId) : nullptr;
    // Null alone doesn't tell whether the prize is still due, so the state decides. While it is
    // "C", the player may try again or leave.
    if (!credited && (set ? set->state : album->state) != "C")
        return Close(); // An attempt without an answer has paid it.
    if (!credited) {
        m_collectBtn->SetInteractable(true);
        return m_closeButton->SetActive(true);
    }
    m_closeButton->SetActive(false);
    m_collectBtn->Object()->SetActive(false);
    CollectPrize(std::move(*credited));
}

Routine CollectiblesCompletedView::CollectPrize(BalanceHold credited)
{
    m_animator->Play("collect", 0);
    // The flight takes over the hold on the balance and starts from the prize's text, so the view
    // stays until flightTime has passed.
    PrizeFlight::album.Fly(m_prize->Object(), std::move(credited));
    co_await Seconds(flightTime);
    Close();
}

void CollectiblesCompletedView::Close()
{
    // Hidden before the check, because that may open this same view for the next prize. Leave
    // makes no such check.
    Object()->SetActive(false);
    const auto view = Object()->GetAbove<CollectiblesView>();
    view->UpdateViews();
    view->CheckForCompletedPopups();
}

}
