/*
 * Ties the collectible albums to rummy's lobby, tables, matches and marketing. In a match, the
 * server's data fills m_startGameData with packs, each bound to a turn number; when that turn
 * comes the pack is shown, and the end of the match turns the list into new packs and a row in the
 * results. The lobby methods read the current album at each call, and OnData passes on the news of
 * fresh lobby data. A completed set or album pulls a marketing offer, and m_offers holds back a
 * second one of the same kind while the first still waits.
 */
#include "rummy/albums/RummyCollectiblesController.h"

#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/CollectibleCardView.h"
#include "cardGames/endGame/EndGameAwards.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/content/DynamicFilesLoader.h"
#include "common/popups/PopupManager.h"
#include "foundation/DateUtils.h"
#include "rummy/albums/CollectibleDeckOverlay.h"
#include "rummy/albums/CollectibleTableView.h"
#include "rummy/bingo/BingoService.h"
#include "rummy/lobby/LevelsUtils.h"
#include "rummy/marketing/OfferedTableMarks.h"
#include "rummy/marketing/RummyIMSController.h"
#include "rummy/match/GameController.h"
#include "rummy/match/InGameFeatures.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyTableFilterData.h"

namespace rummy {

REGISTER_COMPONENT(RummyCollectiblesController)

void RummyCollectiblesController::OnCreated()
{
    CardGamesCollectiblesController::OnCreated();
    // The match data is wanted only while a live album is open to the user.
    InGameFeatures::readers.Add(this, "cSGRe",
                                {.wants = [](const auto&) { return IsLiveAlbumOpenToUser(); },
                                 .take = [this](const Json& data, bool) { GetCollectibleDataDone(data); }});
    EndOfMatch::Planning.Add(this, &RummyCollectiblesController::JoinResults);
    PrizeCollected.Add(this, &RummyCollectiblesController::OnPrizeCollected);
    LobbyLife::PlayerChanged.Add(this, [this] { m_offers.clear(); }); // They are forgotten untold.

    OnCollectibleLobbyDataArrived.Add(this, [this] { OnData.Raise(); });
    Describe({.name = "Collectibles",
              .title = "Album",
              .image = "thing/album",
              .service = "albums",
              .number = 6,
              .button = {.view = "albums/AlbumButton",
                         .position = 3,
                         .settings = "album",
                         .isInMiddle = true,
                         .goods = {GoodsListType::Packs, GoodsListType::CollectiblesBooster},
                         .clickEvent = "Album_footer_button_clicked",
                         .clickActivity = "AlbumFooterPressed"},
              .introduction = {.view = "AlbumLobbyFTUE",
                               .shownFlag = "Album_FTUE_Shown",
                               .offSwitch = "isCollectiblesFTUEDisabled",
                               .isShownAgain = false},
              .openers = AlbumOpeners()});
    OfferedTableMarks::BoosterTimerPlaced.Add(
        this, [](const Ref<SceneObject>& place) { Template::Make("albums/LobbyActiveBooster", place); });
}

void RummyCollectiblesController::OnFirstFrame()
{
    GameController::Instance()->OnTurnPassed.Add(this, &RummyCollectiblesController::HandleUserStart);
}

bool RummyCollectiblesController::IsBingoActive() const
{
    const auto bingo = BingoService::Instance();
    return bingo && bingo->IsRunning();
}

// --- the button

bool RummyCollectiblesController::IsRunning() const
{
    const auto album = GetCurrentAlbum();
    return album && album->HasBegun();
}

void RummyCollectiblesController::OpenScreen()
{
    ShowAlbumPopup(AddMode::ShowAndRemove, StartingPage::Main);
}

int64_t RummyCollectiblesController::RemainingSeconds() const
{
    // IsRunning has already made sure that there is an album, so the pointer needs no check of its
    // own.
    return IsRunning() ? GetCurrentAlbum()->endDate - DateUtils::UnixTimestamp() : 0;
}

int RummyCollectiblesController::Badge() const
{
    const auto album = GetCurrentAlbum();
    return album ? album->NumberOfPacks() : 0;
}

Feature::Progress RummyCollectiblesController::ButtonProgress() const
{
    constexpr float fullEnoughToShow = 0.6F;
    const auto album = GetCurrentAlbum();
    const float progress = album && album->totalNumberOfCards > 0
                               ? float(album->collectedNumberOfCards) / float(album->totalNumberOfCards)
                               : 0;
    // Below the threshold the fill is reported as 0: 25 of 50 cards make 0.5 and give 0, while 40
    // of 50 give 0.8.
    return {.fill = progress < fullEnoughToShow ? 0 : progress};
}

void RummyCollectiblesController::DressButton(SceneObject& button)
{
    if (const auto album = GetCurrentAlbum())
        button.Need<ui::Image>("Thing")->SetSprite(
            DynamicFilesLoader::Instance()->GetAlbumFooterSprite(album->clientAsset));
}

// --- the tables

const CollectiblesConfigModelDefilterEdition*
RummyCollectiblesController::GetDefilter(const Match& offer) const
{
    // The filters are compared with sit-and-go matches, so the cast turns away any other kind of
    // match with a null result.
    const auto* match = dynamic_cast<const RummySitAndGoMatch*>(&offer);
    const auto album = GetCurrentAlbum();
    if (!match || !IsLiveAlbumOpenToUser() || !album || album->IsAlbumEnded())
        return nullptr;
    // The first filter that fits wins, so the order of the list matters where filters overlap. The
    // result points into the model and must not be kept beyond the next change of its list.
    for (const auto& configuration : Model().lobbyConfigFilter) {
        const auto* filter = dynamic_cast<const RummyTableFilterData*>(configuration.tableFilterData.get());
        if (filter && LevelsUtils::IsMatchInFilter(*match, *filter))
            return &configuration;
    }
    return nullptr;
}

std::optional<TableMark> RummyCollectiblesController::MarkOf(const Match& offer) const
{
    const auto* configuration = GetDefilter(offer);
    if (!configuration)
        return std::nullopt;
    // Captures a copy of the configuration instead of the pointer, because the mark is drawn
    // later, when new lobby data may have replaced the list.
    const auto show = [configuration = *configuration](const Ref<SceneObject>& mark) {
        mark->Get<CollectibleTableView>()->UpdateDisplay(configuration);
    };
    return TableMark{.guaranteedPacks = configuration->numberOfGuaranteedPacks,
                     .view = Template::Find("albums/TablePacks"),
                     .show = show};
}

// --- the match

void RummyCollectiblesController::GetCollectibleDataDone(const Json& data)
{
    if (!m_startGameData->empty())
        return; // After a reconnect at the end of the match, the server no longer names them.
    // An ID of 0 means that there is no pack. Such entries are skipped, so that an answer without
    // real packs leaves the list empty and a later answer can still fill it.
    const auto add = [this](const Json& pack) {
        if (pack["pId"].Int() != 0)
            m_startGameData->push_back({.maxRarity = pack["mRy"].Int(),
                                        .packID = pack["pId"].Int(),
                                        .turnNumber = pack["tNm"].Int(),
                                        .cardBoom = pack["nCb"].Int() > 0,
                                        .rarityMania = pack["rMb"].Int()});
    };
    const Json& packs = data["pAd"];
    if (packs.IsNull() && data["sts"].Text() == "S")
        add(data); // A single pack comes without a list.
    std::ranges::for_each(packs, add);
}

void RummyCollectiblesController::HandleUserStart(int turnNumber)
{
    // If two packs share a turn, only the first is shown at the table, but both stay in the list
    // and count at the end of the match.
    const auto pack = std::ranges::find(*m_startGameData, turnNumber, &StartGameData::turnNumber);
    if (pack != m_startGameData->end())
        m_packOnTable = ShowPack(*pack);
}

// It would lie over an open popup, such as the rules.
Routine RummyCollectiblesController::ShowPack(StartGameData pack)
{
    // The pack is taken by value, since the list it came from may have changed by the time this
    // wait is over.
    co_await Until([] { return !PopupManager::Instance()->IsPopupShown(); });
    // The wait can outlast the match. The pack is then no longer shown at the table, though the
    // list still has it for the results.
    if (GameController::Instance()->GameEnded())
        co_return;
    pack.rarityMania >= 1 ? AlbumSounds::rarityManiaPackInGame() : AlbumSounds::packInGame();
    const auto overlays = OverlaysManager::Instance();
    overlays->Show<CollectibleDeckOverlay>(false, {}, pack.maxRarity, pack.cardBoom, pack.rarityMania);
    overlays->PassRayCasting(); // The player's turn has begun.
}

// A finished match brings all its packs. Whoever leaves it keeps those that have appeared.
void RummyCollectiblesController::JoinResults(EndOfMatch::Plan& plan)
{
    if (plan.awards.endAs == EndAs::Quit)
        std::erase_if(*m_startGameData, [](const StartGameData& pack) {
            // A player who quits at turn 3 keeps the packs of turns 2 and 3 and loses the one of
            // turn 5.
            return pack.turnNumber > GameController::Instance()->GetPlayerTurnNumber();
        });
    // Checked after the erasing, so that quitting before the first pack adds neither packs nor a
    // row.
    if (m_startGameData->empty())
        return;
    NewPacksAdded(int(m_startGameData->size()));
    // The row holds its own copy of the packs, as it is filled later and must not depend on the
    // match's list.
    plan.rows.push_back({.position = 1,
                         .view = Template::Find("albums/SummaryPacks"),
                         .show = {this, [this, packs = *m_startGameData](const Ref<SceneObject>& row) {
                                      ShowSummary(packs, row);
                                  }}});
}

void RummyCollectiblesController::ShowSummary(std::vector<StartGameData> packs, const Ref<SceneObject>& row)
{
    // Puts the highest rarity first and leaves equal ones in their order. The check for a wild
    // card below looks at the front pack only and so relies on this.
    std::ranges::stable_sort(packs, std::greater(), &StartGameData::maxRarity);
    const auto cards = row->GetAllBelow<CollectibleCardView>(true);
    // With 3 card views and 5 packs, all three are filled and the label reads +2. With 2 packs,
    // the third view and the label are hidden.
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->Object()->SetActive(i < packs.size());
        if (i < packs.size())
            cards[i]->Init(packs[i].maxRarity + packs[i].rarityMania, packs[i].cardBoom,
                           packs[i].rarityMania > 0);
    }
    const auto more = row->Need<ui::LabelBase>("More");
    more->Object()->SetActive(packs.size() > cards.size());
    // The sizes become int before the subtraction, because unsigned sizes would wrap around when
    // there are fewer packs than views.
    more->SetText(Format("+{0}", int(packs.size()) - int(cards.size())));
    const bool hasWildCard = !packs.empty() && packs.front().maxRarity >= CollectibleCardView::firstWildCard;
    row->Get<ui::Button>()->OnClick.Add(this, [this, hasWildCard] {
        // Asked at the click and not when the row is built, since the album can end while the
        // results are open.
        if (GetCurrentAlbum() && !GetCurrentAlbum()->IsAlbumEnded())
            ShowAlbumPopup(AddMode::ShowAndRemove,
                           hasWildCard ? StartingPage::WildCard : StartingPage::Inventory);
    });
    motion::Fade(row, 1, 0.4).From(0.F);
    motion::Scale(row, 1, 0.5).From(0.4F).Ease(motion::Ease::OutBack);
}

// --- marketing

void RummyCollectiblesController::OnPrizeCollected(bool isSet, int id)
{
    const auto event = isSet ? IMSController::SetCompleted : IMSController::AlbumCompleted;
    IMSPullContext context;
    // The id has two meanings: the order ID of a set, or the ID of an album. It must go into the
    // matching field of the context.
    if (isSet)
        context.albumSetOrderID = std::vector{id};
    else
        context.albumID = id;
    const auto offer = [this, event, isSet] {
        // Cleared as soon as the offer's turn comes, so that a prize collected afterwards can
        // queue a new one.
        m_offers.erase(event);
        const auto album = GetCurrentAlbum(); // It may be full or over since the server has made the offer.
        // Only an offer for a set depends on the album's state; the one for a completed album is
        // triggered in any case.
        if (!isSet || (album && album->state == "I" && !album->IsAlbumEnded()))
            RummyIMSController::Instance()->TriggerEvent(event, false);
    };
    const auto pulled = [this, event, offer](bool) {
        // The insertion fails if this kind already waits, so two sets completed before the offer
        // is told lead to a single offer.
        if (m_offers.insert(event).second)
            PopupManager::Instance()->Tell(AddMode::Offer, {this, offer});
    };
    RummyIMSController::Instance()->IMSPullEvents(event, {this, pulled}, false, context);
}

}
