/*
 * Draws the album's page: a tile for each set, the title and the time that is left. UpdateView
 * takes the album from the CollectiblesView above, makes the tiles that are missing and hands each
 * its set. A click on a tile plays an animation first, and then asks the same CollectiblesView for
 * the set's page. The tiles keep only the id of their set, so UpdateView has to run again whenever
 * the album has changed.
 */
#include "cardGames/albums/CollectiblesAlbumView.h"

#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/CollectiblesView.h"
#include "engine/ui/Effects.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(CollectiblesSetItemView, OpenSetView)
REGISTER_COMPONENT(CollectiblesAlbumView, m_albumTitle, m_completed, m_endsInText, m_lastDays, m_animator)

// --- a set

void CollectiblesSetItemView::UpdateView(const CollectiblesSetModel& set, bool isLocked,
                                         const CollectiblesView& view)
{
    m_setId = set.id;
    const CollectiblesPackModel* wildCard = view.WildCard();
    const int cards = int(set.setCards.size());
    // Without a wild card this stays 0 and isOpen depends on the lock alone. With one, a set that
    // has no fitting card turns grey.
    const int fitting = wildCard ? set.CardsLeftUnderRarity(wildCard->maxRarity + 1) : 0;
    const bool isOpen = !isLocked && (!wildCard || fitting > 0);

    const auto icon = Need<ui::Image>("Icon");
    icon->SetSprite(view.SetIcon(set));
    icon->SetColour(isOpen ? Colour() : Colour{0.6F, 0.6F, 0.6F, 0.7F});
    Need<ui::Label>("Name")->SetText(set.setName);
    Need("New")->SetActive(!isLocked && set.HasNewCard());
    Need("Completed")->SetActive(!isLocked && set.IsCompleted());
    Need("Progress")->SetActive(!isLocked && !set.IsCompleted());
    Need<ui::Image>("Progress/Fill")->SetFill(cards > 0 ? float(set.SetCounter()) / float(cards) : 0);
    Need<ui::Label>("Progress/Text")->SetText(wording::Progress(set.SetCounter(), cards));
    // Both counts must be 1. With three cards left of which one fits, the wild card would still
    // leave the set short of two.
    Need("CompletesSet")->SetActive(isOpen && fitting == 1 && set.CardsLeft() == 1);
    // A set without a fitting card gets the lock as well, unless it is completed. That lock is
    // only a picture: the button below is blocked by isLocked alone, so the player can still look
    // into the set.
    Need("Lock")->SetActive(isLocked || (!isOpen && !set.IsCompleted()));
    Get<ui::Button>()->SetInteractable(!isLocked);
}

void CollectiblesSetItemView::OpenSetView()
{
    // Further clicks are dropped while the first one waits, or the page would be opened twice.
    if (m_opening.IsRunning())
        return;
    if (Object()->GetAbove<CollectiblesView>()->WildCard())
        AlbumSounds::wildcardSwapClick();
    Get<motion::Animator>()->Play("click", 0);
    Need<ui::Shine>("Icon")->Play();
    m_opening = OpenAfterClick();
}

Routine CollectiblesSetItemView::OpenAfterClick()
{
    // Leaves time for the click's animation. The player may have gone to another page meanwhile,
    // hence the check after it.
    co_await Seconds(0.5);
    const auto view = Object()->GetAbove<CollectiblesView>();
    if (view->Page() == CollectiblesView::State::Album)
        view->OpenSetView(m_setId);
}

void CollectiblesSetItemView::CardHasLanded()
{
    Get<motion::Animator>()->Play("landed", 0);
}

// --- the page

namespace {

// Spreads the sets evenly over both pages. A short album has larger pictures, and a long one smaller ones.
void Arrange(SceneObject& tile, int index, int count)
{
    // An odd count puts the extra set on the left page. With 14 sets there are 7 a page, in 4
    // columns and 2 rows at full size. With 20 there are 10 a page: the root of 20 rounds up to 5
    // columns, and the scale is 4 / 5 = 0.8. Only a single row, of one or two sets a page, is
    // doubled.
    const int perPage = std::max(1, (count + 1) / 2);
    constexpr int usualColumns = 4;
    const int columns = perPage > 8   ? int(std::ceil(std::sqrt(2.F * float(perPage))))
                        : perPage > 4 ? usualColumns
                                      : std::min(perPage, 2);
    const int rows = (perPage + columns - 1) / columns;
    const float scale = rows == 1 ? 2.F : std::min(1.F, float(usualColumns) / float(columns));
    const int onPage = index % perPage;
    const float across = 728.F / float(columns);
    // Columns are centred around 0 and then moved to their page. The first of 14 sets has x = -1.5
    // * 182 - 391 = -664 and y = 0.5 * 282 - 5 = 136.
    const float x = (float(onPage % columns) - float(columns - 1) / 2) * across;
    const float y = (float(rows - 1) / 2 - float(onPage / columns)) * 282 * std::min(scale, 1.F) - 5;
    tile.SetAnchoredPosition({x + (index < perPage ? -391.F : 391.F), y});
    tile.SetLocalScale(scale);
}

}

void CollectiblesAlbumView::PlayOpening()
{
    const auto& album = Object()->GetAbove<CollectiblesView>()->Album();
    // An asset with a state of its own in the animator gets that one, and the others share
    // albumOpen.
    const std::string ofAsset = Format("albumOpen{0}", album->clientAsset);
    m_animator->Play(m_animator->HasState(ofAsset) ? ofAsset : "albumOpen");
    AlbumSounds::collectibleUnlocked();
}

Ref<CollectiblesSetItemView> CollectiblesAlbumView::SetTile(int setId) const
{
    for (const auto& tile : Object()->GetAllBelow<CollectiblesSetItemView>(true))
        if (tile->SetId() == setId)
            return tile;
    return {};
}

void CollectiblesAlbumView::UpdateView()
{
    const auto view = Object()->GetAbove<CollectiblesView>();
    const CollectiblesAlbumModel& album = *view->Album();
    auto tiles = Object()->GetAllBelow<CollectiblesSetItemView>(true);
    // Tiles are only ever added. Those beyond the number of sets are hidden below and serve again
    // for a longer album.
    while (tiles.size() < album.sets.size())
        tiles.push_back(Template::Make<CollectiblesSetItemView>("albums/parts/SetItem", Need("Sets")));
    for (size_t i = 0; i < tiles.size(); ++i) {
        tiles[i]->Object()->SetActive(i < album.sets.size());
        if (i >= album.sets.size())
            continue;
        tiles[i]->UpdateView(album.sets[i], int(i) >= album.OpenSets(), *view);
        Arrange(*tiles[i]->Object(), int(i), int(album.sets.size()));
    }
    m_albumTitle->SetText(album.albumName);
    m_completed->SetActive(album.IsCompleted());
    ShowTimeLeft();
}

void CollectiblesAlbumView::ShowTimeLeft()
{
    const auto view = Object()->GetAbove<CollectiblesView>();
    const CollectiblesAlbumModel& album = *view->Album();
    const int64_t left = album.endDate - DateUtils::UnixTimestamp();
    // Stopped before the early return, so that an old countdown can't write over the text of an
    // ended album.
    m_timer.Stop();
    m_lastDays->SetActive(false);
    if (album.IsAlbumEnded())
        return m_endsInText->SetText("It has ended");
    // Under 11 days, so the mark is already there with 10 days and 23 hours left, but not with 11
    // full days.
    m_lastDays->SetActive(left < 11 * 24 * 3600);
    m_timer = DateUtils::RunTimer(*view, TimeSpan::FromSeconds(double(left)), m_endsInText, "Ends in ",
                                  [view] { view->CheckForEndOfAlbum(); });
}

}
