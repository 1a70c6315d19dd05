/*
 * Keeps the player's albums in step with the server and carries out what the album screens ask
 * for: opening albums, packs and gifts, and collecting prizes. Flags mark the list, the album's
 * data and the boosters as outdated, and showing the lobby or opening an album fetches what is
 * due. Requests go through Ask, which waits for the reply and reports failures; Use adds a fresh
 * read of the album after a refusal. A successful reply changes the shared album before the caller
 * gets its answer, and events tell listeners about the new state.
 */
#include "cardGames/albums/CardGamesCollectiblesController.h"

#include "cardGames/albums/AlbumPopupLoader.h"
#include "cardGames/albums/AlbumPopups.h"
#include "cardGames/albums/AlbumStoredValues.h"
#include "cardGames/albums/CollectiblesView.h"
#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/goods/ReceivedGoods.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/match/EndOfMatch.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "common/base/Log.h"
#include "common/platform/notifications/OneSignalNotificator.h"
#include "common/popups/PlaceOfClick.h"
#include "common/services/LocalDataController.h"
#include "foundation/DateUtils.h"

namespace cardGames {

REGISTER_COMPONENT(CardGamesCollectiblesController)

namespace {

constexpr const char* packWasOpened = "The server has opened your last pack.\nIts cards are in your album.";

// Gives a wild card the form of a pack, so that it can take the same way through
// SendOpenPackCommand. The isJoker mark keeps the two apart there.
CollectiblesPackModel WildCard(int id)
{
    CollectiblesPackModel wildCard;
    wildCard.id = id;
    wildCard.isJoker = true;
    return wildCard;
}

// Gives null when no album view is found, so callers test the result.
Ref<CollectiblesView> ShownView()
{
    return PopupManager::Instance()->Object()->GetBelow<CollectiblesView>();
}

// For the push campaigns, which also want to know that there is no album.
void SetUserAlbumTags(const std::shared_ptr<CollectiblesAlbumModel>& current)
{
    // A total of 0 gives 0 instead of a division by zero. 45 of 120 is sent as 0.375.
    const auto share = [](int64_t part, int64_t all) {
        return engine::data::ToText(all > 0 ? double(part) / double(all) : 0, "0.###");
    };
    const auto album = current ? current : std::make_shared<CollectiblesAlbumModel>();
    // Having no album counts as cooling down. The comparison includes the last second of the
    // cooldown.
    const bool isCoolingDown = !current || album->cooldownEndDate >= DateUtils::UnixTimestamp();
    OneSignalNotificator::Instance()->SendTags(
        {{"album_packs", std::to_string(album->Packs().size())},
         {"album_stars_percent", share(album->disposedStars, album->starsThreshold)},
         {"album_minigame_cooldown", isCoolingDown ? "1" : "0"},
         {"album_progress", share(album->collectedNumberOfCards, album->totalNumberOfCards)},
         {"album_unopened_packs", std::to_string(album->NumberOfPacks())}});
}

}

void CardGamesCollectiblesController::OnCreated()
{
    LobbyLife::PlayerChanged.Add(this, &CardGamesCollectiblesController::OnPlayerChanged);
    // Signing in only marks the data as outdated; the requests follow when the lobby is shown.
    LobbyLife::SignedIn.Add(
        this, [this] { m_isListOutdated = m_shouldRefreshAlbumData = m_areBoostersOutdated = true; });
    LobbyLife::LobbyShown.Add(this, [this] { OnLobbyShown(); });
    ReceivedGoods::Added.Add(this, [this](const IMSGoodsList& goods) {
        // Counts packs, not entries: two entries with quantities 2 and 3 announce 5.
        int packs = 0;
        for (const PackModel& pack : goods.packs)
            packs += pack.quantity;
        if (packs > 0)
            NewPacksAdded(packs);
        if (!goods.collectiblesBoosters.empty())
            RefreshUserBooster();
    });
}

std::vector<Feature::Opener> CardGamesCollectiblesController::AlbumOpeners()
{
    using marketing::Action;
    using marketing::Decision;
    // The page is copied into each opener, which is called after this method has returned. The add
    // mode comes from whoever calls it.
    const auto open = [this](StartingPage page) {
        return [this, page](AddMode mode) { ShowAlbumPopup(mode, page); };
    };
    return {{Decision::ShowCollectiblesPopup, Action::ShowCollectiblesPopup, open(StartingPage::Main)},
            {Decision::ShowCollectiblesInfo, Action::ShowCollectiblesInfo, open(StartingPage::Info)},
            {Decision::ShowCollectiblesGift, Action::ShowCollectiblesGift, open(StartingPage::Gift)},
            {Decision::ShowCollectiblesInventory, Action::ShowCollectiblesInventory,
             open(StartingPage::Inventory)},
            {std::nullopt, Action::OpenJokerInventory, open(StartingPage::WildCard)}};
}

// --- the state

int CardGamesCollectiblesController::GetMinLevel()
{
    return LocalDataController::Instance()->GetSettingAsInt("MinCollectiblesLevel", 15);
}

// A level of -1 closes the albums to everybody.
bool CardGamesCollectiblesController::IsLiveAlbumOpenToUser()
{
    // The -1 needs a test of its own, because any ordinary level would pass the comparison with
    // it.
    return GetMinLevel() != -1 && SignedInPlayer() && SignedInLevel() >= GetMinLevel();
}

// Looks at the first booster alone. The pointer leads into m_boosters, so don't keep it across a
// wait: a new reply or another player replaces that list.
const BoosterUserData* CardGamesCollectiblesController::ActiveBooster() const
{
    const bool isRunning =
        !m_boosters.empty() && m_boosters.front().boosterExpiration > DateUtils::UnixTimestamp();
    return isRunning ? &m_boosters.front() : nullptr;
}

void CardGamesCollectiblesController::NewPacksAdded(int numOfPacks)
{
    // The flag makes the next opening read the album again. Until then the count is raised
    // locally, and an open view has its album read at once.
    m_shouldRefreshAlbumData = true;
    const auto album = GetCurrentAlbum();
    if (!album)
        return;
    album->AddPacks(numOfPacks);
    if (const auto view = ShownView())
        GetAlbumForVisualUpdates(view->Album());
}

void CardGamesCollectiblesController::OnPlayerChanged()
{
    // All that belongs to the former player goes before the events are raised, so their listeners
    // find the empty state.
    m_model = {};
    m_isAskingForList = false; // That answer is about the former player.
    m_boosters.clear();
    m_opening.Stop();
    m_nextAlbum.Stop();
    m_ended = nullptr;
    OnAlbumBoosterArrived.Raise();
    OnCollectibleLobbyDataArrived.Raise();
}

// --- the server

template <class Result>
Task<Outcome<Result>> CardGamesCollectiblesController::Ask(Query<Result> query, std::string message)
{
    // The pointer keeps this album alive while the reply is awaited, even if the list is replaced
    // meanwhile. Its state before the request shows later whether it ended during the wait.
    const auto album = GetCurrentAlbum();
    const bool wasRunning = album && !album->IsAlbumEnded();
    const PlaceOfClick place;
    // The callback holds a copy and sets the outcome in it, which lets the coroutine go on below.
    const Completion<Outcome<Result>> answered;
    CommManagerJava::Instance()->SendRequest(
        query.Then(this, [answered](const Outcome<Result>& outcome) { answered.Set(outcome); }));
    Outcome<Result> outcome = co_await answered;
    const bool hasEnded = wasRunning && album->IsAlbumEnded(); // which the player reads already
    // An empty message makes a request silent, as for reads in the background. The caller gets the
    // failed outcome in either case.
    if (!outcome && !hasEnded && !message.empty())
        place.Answer(
            {this,
             [=] { PopupManager::Instance()->ShowFailure(outcome, message, AddMode::ShowAndKeepVisible); }});
    co_return outcome;
}

template <class Result>
Task<Outcome<Result>> CardGamesCollectiblesController::Use(AlbumPointer album, Query<Result> query,
                                                           std::string message)
{
    auto outcome = co_await Ask(std::move(query), std::move(message));
    // After a refusal the local album may differ from the server's, so it is read again before the
    // caller goes on. Other failures leave the album as it is.
    if (outcome.IsRefused())
        co_await GetAlbumForVisualUpdates(std::move(album));
    co_return outcome;
}

Task<bool> CardGamesCollectiblesController::ReadAlbum(AlbumPointer album, std::string message)
{
    // The reply doesn't know which cards the player has not looked at yet.
    const auto read = [album](const Json& reply) {
        // Parsing writes into the same album, so the marks are gathered before it and put back
        // after it. The pair (3, 7) marks card 7 of set 3, but not card 7 of set 4.
        std::set<std::pair<int, int>> unseen; // Each set may number its cards anew.
        for (const auto& set : album->sets)
            for (const auto& card : set.setCards)
                if (card.isNew)
                    unseen.emplace(set.id, card.id);
        CollectiblesModelParser::ParseCollectiblesAlbumData(reply, *album);
        // The old mark is only added, so a card that the parser itself has marked as new stays
        // new.
        for (auto& set : album->sets)
            for (auto& card : set.setCards)
                card.isNew |= unseen.contains({set.id, card.id});
        return true;
    };
    const Query<bool> query{AlbumCommands::GetAlbumData(album->id), read};
    const auto isRead = co_await Ask(query, std::move(message));
    // The current album is compared after the wait, as the list may have changed. Reading an
    // archived album doesn't clear the flag, which belongs to the current one.
    if (!isRead)
        m_isListOutdated = true; // The server may no longer know this album.
    else if (GetCurrentAlbum() == album)
        m_shouldRefreshAlbumData = false;
    co_return isRead.has_value();
}

// --- the lobby

Task<> CardGamesCollectiblesController::OnLobbyShown()
{
    // Below the required level the unlock popup is marked as due, so that it can appear once the
    // player has reached it.
    if (GetMinLevel() != -1 && SignedInPlayer() && !IsLiveAlbumOpenToUser())
        AlbumStoredValues::SetShouldShowCollectiblesUnlocked();
    // While a list is on its way, another showing of the lobby has nothing to add: the first call
    // goes on to the popups itself.
    if (!IsLiveAlbumOpenToUser() || m_isAskingForList)
        co_return;
    const auto album = GetCurrentAlbum();
    const bool isOutdated = m_isListOutdated || !album || !album->HasBegun();
    if (isOutdated)
        co_await GetLiveAlbums();
    // Comes after the request, because a new list may have set m_ended. It also runs when the
    // request has failed, with the album known so far.
    ShowCollectiblesFlow();
    // One branch is enough, since RefreshUserBooster reads the booster data itself when it
    // succeeds.
    if (!isOutdated && !m_boosters.empty() && !ActiveBooster()) // It has run out during a match.
        co_await RefreshUserBooster();
    else if (isOutdated || m_areBoostersOutdated)
        co_await GetAlbumBoosterData();
}

Task<> CardGamesCollectiblesController::GetLiveAlbums()
{
    // Set before the request, not after it, so that a mark made during the wait isn't lost.
    m_isListOutdated = IsGameSceneActive(); // A match counts for the album with which it has begun.
    m_isAskingForList = true;
    const auto list = co_await Ask(AlbumCommands::GetActiveAlbums(), "");
    // Cleared before the failure is handled, or OnLobbyShown would turn back from then on.
    m_isAskingForList = false;
    if (!list) {
        m_isListOutdated = true;
        m_nextAlbum.OnFailure(list);
        co_return;
    }
    // Taken after the wait and just before the list is replaced, so the comparisons below are
    // between the last known album and the new one.
    const auto before = GetCurrentAlbum();
    m_model = {
        .albums = list->active, .reactivationAlbums = list->reactivation, .lobbyConfigFilter = list->tables};
    m_shouldRefreshAlbumData = true;
    OnCollectibleLobbyDataArrived.Raise();
    const auto album = GetCurrentAlbum();
    // The handler belongs to the album object, so the album from the new list needs it too.
    if (album)
        album->OnPacksAmountChanged.Add(this, [this] { OnCollectibleLobbyDataArrived.Raise(); });
    // Lets OnNextAlbumDue tell an album that ends while it is shown here from one that was already
    // over when it arrived.
    m_isAlbumRunning = album && album->HasBegun() && !album->IsAlbumEnded();
    if (album && album->HasBegun())
        m_nextAlbum.AskAt(album->endDate);
    else
        m_nextAlbum.Stop();
    // If album 1 ended at 1000 and album 2 ends at 2000, album 1 is kept for the message. The same
    // id with a later end is only a postponement.
    if (before && album && album->endDate > before->endDate && album->id != before->id &&
        !album->isAssignedByClientAlbum) // An earlier album that is opened again ends none.
        m_ended = before;
    const bool hasFewerPacks =
        before && album && album->id == before->id && album->NumberOfPacks() < before->NumberOfPacks();
    // The doubt is cleared first, whatever the counts say, so one successful list settles it.
    // Going from 3 packs to 2 in the same album means that the pack was opened after all.
    if (std::exchange(m_isPackInDoubt, false) && hasFewerPacks)
        PopupManager::Instance()->ShowMessagePopup(packWasOpened, AddMode::Prize);
}

Task<> CardGamesCollectiblesController::GetAlbumBoosterData()
{
    const auto data = co_await Ask(AlbumCommands::RequestInGameConfigurations(), "");
    // A failure leaves the boosters marked for the next showing of the lobby and keeps the old
    // ones in place.
    m_areBoostersOutdated = !data;
    if (!data)
        co_return;
    m_model.lobbyConfigFilter = data->tables;
    m_boosters = data->boosters;
    OnAlbumBoosterArrived.Raise();
    OnCollectibleLobbyDataArrived.Raise();
}

Task<> CardGamesCollectiblesController::RefreshUserBooster()
{
    // Tests and sets the flag in one step, so a second call during a request returns without
    // sending another.
    if (std::exchange(m_refreshBoosterRequested, true))
        co_return;
    const Query<bool> refresh{AlbumCommands::RequestRefreshUserBooster(), [](const Json&) { return true; }};
    const auto refreshed = co_await Ask(refresh, "");
    m_refreshBoosterRequested = false;
    // Only adds the mark: a successful refresh must not hide that the data was outdated before.
    // GetAlbumBoosterData clears it.
    m_areBoostersOutdated |= !refreshed;
    if (refreshed)
        co_await GetAlbumBoosterData();
}

void CardGamesCollectiblesController::ShowCollectiblesFlow()
{
    const auto popups = PopupManager::Instance();
    const auto album = GetCurrentAlbum();
    // Taken out of the member, so that one end isn't announced again at the next showing of the
    // lobby.
    const auto ended = std::exchange(m_ended, nullptr);
    // With 1000 stored, an album from 1000 to 2000 is the next one. An album that began at 500 and
    // now ends at 1500 has been put off, so it is not. With 0 stored, any album that ends later
    // counts as next, but no end is announced for it on that ground.
    const int64_t lastEnd = AlbumStoredValues::LastEnd();
    // An end that has been put off is still to come, also if it waits only for the player's match.
    const bool isNext = album && album->endDate > lastEnd && (lastEnd == 0 || album->startDate >= lastEnd);
    const bool hasEnded = ended && (!album || album->id != ended->id);
    // While the game was closed.
    const bool hasEndedMeanwhile = isNext && lastEnd > 0 && lastEnd <= DateUtils::UnixTimestamp();
    // The prize is looked up now, while the ended album is at hand. The next album is looked up
    // when the message has its turn, as it may have arrived by then.
    const auto showTimesUp = [this, isPrizeWaiting = ended && ended->HasPrize()] {
        const auto next = GetCurrentAlbum();
        if (AlbumStoredValues::ShouldShowAlbumTimesUp())
            AlbumPopups::ShowTimesUp(next && next->HasBegun(), isPrizeWaiting);
    };
    // An end seen during play and one found by the stored time share a single message.
    if (hasEndedMeanwhile || hasEnded)
        popups->Tell(AddMode::News, {this, showTimesUp});
    // Without a next album the stored end becomes 0, so the same end isn't found again later. The
    // old value was read above, before it is overwritten here.
    if (isNext || hasEnded)
        AlbumStoredValues::SetLastEnd(isNext ? album->endDate : 0);
    popups->Tell(AddMode::News, {this, &CardGamesCollectiblesController::ShowUnlocked});
}

void CardGamesCollectiblesController::ShowUnlocked()
{
    const auto album = GetCurrentAlbum();
    // Tested when the turn comes, not when it is queued. The mark is cleared on closing, so a
    // popup that was never closed stays due.
    if (album && !album->IsAlbumEnded() && AlbumStoredValues::GetShouldShowCollectiblesUnlocked())
        AlbumPopups::ShowUnlocked({this, [] { AlbumStoredValues::ClearShouldShowCollectiblesUnlocked(); }});
}

// The album has ended, or the server has not answered. It may name an album also after its end, for those who
// want to look at it.
void CardGamesCollectiblesController::OnNextAlbumDue()
{
    const auto album = GetCurrentAlbum();
    const bool hasJustEnded = m_isAlbumRunning && album && album->IsAlbumEnded();
    // This covers a repeated try after a failure and an album that was over when it arrived: there
    // is no end to tell, just a list to ask for.
    if (!hasJustEnded) {
        m_isListOutdated = true;
        OnLobbyShown();
        return;
    }
    // Cleared before anything else, so that the same end isn't handled twice.
    m_isAlbumRunning = false;
    // An open view is asked first. If it reports the end as its own matter, the model stays in
    // place here.
    const auto view = ShownView();
    if (view && view->CheckForEndOfAlbum())
        return;
    // Has to be kept before AlbumEnded empties the model, since GetLiveAlbums then finds no former
    // album to compare with.
    m_ended = album;
    AlbumEnded();
}

void CardGamesCollectiblesController::AlbumEnded()
{
    // With no album left, OnLobbyShown treats the list as outdated and asks for a new one.
    m_model = {};
    OnCollectibleLobbyDataArrived.Raise();
    OnLobbyShown(); // The next album may have begun.
}

// --- the screen

void CardGamesCollectiblesController::ShowAlbumPopup(AddMode addMode, StartingPage startingPage)
{
    // Set even while an album is being opened: the page is read when the popup is filled, so the
    // latest request decides it.
    m_startingPage = startingPage;
    if (!m_opening.IsRunning())
        m_opening = OpenCurrentAlbum(addMode);
}

Routine CardGamesCollectiblesController::OpenCurrentAlbum(AddMode addMode)
{
    co_await NextFrame();
    // If the albums aren't open to the player, no request is sent, and without a known album the
    // message below appears.
    if ((!GetCurrentAlbum() || m_isListOutdated) && IsLiveAlbumOpenToUser()) {
        const auto waiting = Waiting::ForServer();
        co_await GetLiveAlbums();
        // A player who has left the waiting screen gets neither the album nor a message.
        if (waiting.IsLeft())
            co_return;
    }
    if (const auto album = GetCurrentAlbum())
        co_await OpenCollectiblesView(album, addMode);
    else
        PopupManager::Instance()->ShowMessagePopup("The album did not open. Please try again.", addMode);
}

void CardGamesCollectiblesController::OpenAlbumFromArchive(AlbumPointer album)
{
    m_startingPage = StartingPage::Main;
    // The archive has album objects of its own. If the album is also live, the live object is
    // used, so that changes reach the one the lobby reads.
    for (const auto& live : m_model.albums)
        if (live->id == album->id)
            album = live;
    if (!m_opening.IsRunning())
        m_opening = OpenChosenAlbum(std::move(album));
}

Routine CardGamesCollectiblesController::OpenChosenAlbum(AlbumPointer album)
{
    co_await OpenCollectiblesView(std::move(album), AddMode::ShowAndRemove);
}

Task<> CardGamesCollectiblesController::OpenCollectiblesView(AlbumPointer album, AddMode addMode)
{
    // An album without sets has to be read before it can be shown. The flag asks for another read
    // when the contents may have changed.
    if (album->sets.empty() || m_shouldRefreshAlbumData) {
        const auto waiting = Waiting::ForServer();
        if (!co_await ReadAlbum(album, "The album did not open. Please try again.") || waiting.IsLeft())
            co_return;
        OnCollectibleLobbyDataArrived.Raise();
    }
    // Holds the album by value, because the popup is filled after the download, when this task may
    // be over.
    const auto fill = [this, album](const Ref<SceneObject>& popup, const auto& art) {
        popup->GetBelow<CollectiblesView>(true)->Init(album, art, m_startingPage);
    };
    // If the download fails, the list is marked as outdated, so OpenCurrentAlbum asks the server
    // again at the next try.
    AlbumPopupLoader::Instance()->ShowCollectiblesPopup(fill, album->clientAsset, addMode,
                                                        {this, [this] { m_isListOutdated = true; }});
}

Task<> CardGamesCollectiblesController::GetAlbumForVisualUpdates(AlbumPointer album)
{
    // Silent on failure, in which case the event isn't raised and the screens keep what they show.
    if (co_await ReadAlbum(std::move(album), ""))
        OnAlbumDataRefreshed.Raise();
}

void CardGamesCollectiblesController::OnViewClosed(const AlbumPointer& album)
{
    AlbumStoredValues::ClearShouldShowCollectiblesUnlocked();
    SetUserAlbumTags(GetCurrentAlbum());
    m_shouldRefreshAlbumData = true;
    if (IsCurrent(*album) && album->IsCompleted())
        GetLiveAlbums(); // It may offer earlier albums now.
    OnCollectibleLobbyDataArrived.Raise();
}

// --- packs, gifts and prizes

void CardGamesCollectiblesController::OpenPack(const AlbumPointer& album, int packRarity,
                                               Answer<OpenedPack> answer)
{
    // The pointer leads into the album's own data. SendOpenPackCommand takes a copy of the pack,
    // which stays valid when the reply changes the album.
    const CollectiblesPackModel* pack = album->PackOfRarity(packRarity);
    if (!pack) {
        LogError(Format("The album has no pack of rarity {0}", packRarity));
        return answer(nullptr);
    }
    SendOpenPackCommand(album, *pack, AlbumCommands::OpenPack(pack->id, album->id),
                        "The pack can't be opened now. Please try again later.", std::move(answer));
}

void CardGamesCollectiblesController::UseWildCard(const AlbumPointer& album, int wildCardId, int setId,
                                                  int cardId, Answer<OpenedPack> answer)
{
    // The command takes the card before the set, the other way round than this method.
    SendOpenPackCommand(album, WildCard(wildCardId),
                        AlbumCommands::GetUseJoker(cardId, setId, wildCardId, album->id),
                        "The wild card can't be used now. Please try again later.", std::move(answer));
}

void CardGamesCollectiblesController::WildcardGetDuplicates(const AlbumPointer& album, int wildCardId,
                                                            Answer<OpenedPack> answer)
{
    // No card is chosen here, and the reply is handled like that of an opened pack.
    SendOpenPackCommand(album, WildCard(wildCardId),
                        AlbumCommands::GetUseJokerAsDuplicates(wildCardId, album->id),
                        "The wild card can't be used now. Please try again later.", std::move(answer));
}

Task<> CardGamesCollectiblesController::SendOpenPackCommand(AlbumPointer album, CollectiblesPackModel pack,
                                                            Query<CollectiblesOpenPackModel> query,
                                                            std::string message, Answer<OpenedPack> answer)
{
    // Noted before the reply is applied, so that the answer can carry the stars from before the
    // opening.
    const int32_t stars = album->disposedStars;
    const PlaceOfClick place;
    const auto result = co_await Use(album, std::move(query), std::move(message));
    // Only adds a doubt: a later request that goes well doesn't settle an earlier one.
    // GetLiveAlbums does, by comparing the packs.
    m_isPackInDoubt |= result.mayBeDone;
    if (result.WasDoneBefore())
        PopupManager::Instance()->ShowNotice(pack.isJoker ? "You have used this wild card already."
                                                          : packWasOpened);
    std::shared_ptr<OpenedPack> opened;
    if (result) {
        album->TakePack(pack.id, pack.isJoker);
        CollectiblesModel::OnPackOpened(*album, *result);
        // A drawn card is known if both its set and the card in it are found. If one isn't, the
        // album is read again before the answer, so that the caller can look the card up.
        const auto isKnown = [&](const CollectiblesDrawingData& drawn) {
            const auto* set = album->GetSet(drawn.setId);
            return set && set->GetCard(drawn.cardId);
        };
        if (!std::ranges::all_of(result->collectiblesDrawingsData, isKnown))
            co_await GetAlbumForVisualUpdates(album); // It has another set now.
        if (const int balls = result->BingoItems(); balls > 0) {
            IMSGoodsList goods;
            goods.bingoItems.push_back({.amount = balls});
            Balances::AddGoods(goods);
        }
        opened = std::make_shared<OpenedPack>(OpenedPack{*result, std::move(pack), stars});
    }
    // Called after a failure too, with null, so the caller isn't left waiting.
    answer(opened);
    OnCollectibleLobbyDataArrived.Raise();
    if (opened && place.IsLeft() && ShownView()) // The player may have opened a gift since.
        co_await GetAlbumForVisualUpdates(album);
}

Task<> CardGamesCollectiblesController::OpenGift(AlbumPointer album, Answer<OpenedGift> answer)
{
    const auto gift = co_await Use(album, AlbumCommands::OpenGift(album->id),
                                   "The gift can't be opened now. Please try again later.");
    if (!gift)
        co_return answer(nullptr);
    // Read before OnGiftOpened changes the album, so the answer names the level of the gift that
    // was opened.
    const int32_t level = album->giftLevel;
    CollectiblesModel::OnGiftOpened(*album, *gift);
    // The answer gets a copy of this hold. If nobody has kept one afterwards, this is the last,
    // and the goods are told in a popup instead.
    const BalanceHold credited = Balances::Credit(*gift->receivedGoods, {.coins = gift->coinBalanceAfter});
    answer(std::make_shared<OpenedGift>(OpenedGift{*gift, level, credited}));
    if (credited.IsLastCopy()) // The player has left the gifts.
        GoodsReceivedPopup::Tell(credited);
}

// With a set id it claims the prize of that set, without one the prize of the whole album. A
// second claim during the first is answered with null at once.
Task<> CardGamesCollectiblesController::ClaimPrize(AlbumPointer album, std::optional<int> setId,
                                                   Answer<BalanceHold> answer)
{
    // An album that is opened anew offers the prize again until the answer comes.
    if (std::exchange(m_isClaimingPrize, true))
        co_return answer(nullptr);
    auto prize = co_await Use(album,
                              setId ? AlbumCommands::GetClaimSetGoods(album->id, *setId)
                                    : AlbumCommands::GetClaimAlbumGoods(album->id),
                              "The prize can't be collected now. Please try again later.");
    // Cleared before the outcome is looked at, so a failed claim can be tried again.
    m_isClaimingPrize = false;
    // A prize that was collected earlier becomes a success with no goods: the state below still
    // changes, and the caller gets its answer.
    if (prize.WasDoneBefore()) // A login brings it.
        prize.emplace(std::make_shared<IMSGoodsList>());
    if (!prize) {
        m_shouldRefreshAlbumData = true; // The server may have paid it.
        answer(nullptr);
        co_return;
    }
    // The state changes before the answer, so whoever receives it finds the prize already marked
    // as collected.
    if (!setId)
        album->state = "A";
    else if (const auto set = album->GetSet(*setId))
        set->state = "A";
    const BalanceHold credited = Balances::Credit(*prize->goods, {.coins = prize->coinBalanceAfter});
    answer(std::make_shared<BalanceHold>(credited));
    if (credited.IsLastCopy()) // The player has left the album.
        GoodsReceivedPopup::Tell(credited);
    // Set 4 is announced as true and 4, the whole album 12 as false and 12.
    PrizeCollected.Raise(setId.has_value(), setId.value_or(album->id));
    OnCollectibleLobbyDataArrived.Raise(); // The player may be back in the lobby.
}

Task<> CardGamesCollectiblesController::ActivateAlbum(int albumId)
{
    const PlaceOfClick place;
    const Query<bool> assign{AlbumCommands::GetAssignReactivatedAlbum(albumId),
                             [](const Json&) { return true; }};
    const auto assigned = co_await Ask(assign, "The album did not open. Please try again.");
    // An album that was assigned by an earlier request counts as a success, so the method goes on
    // to open it.
    if (!assigned && !assigned.WasDoneBefore())
        co_return;
    // ShowAlbumPopup opens the current album, so the list with the assigned one has to be here
    // first.
    co_await GetLiveAlbums();
    place.Answer({this, [this] { ShowAlbumPopup(AddMode::ShowAndRemove, StartingPage::Main); }});
}

}
