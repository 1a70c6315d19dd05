/*
 * Brings the player to a table, either newly chosen or one where a match is still running. Both
 * ways load the table's graphics first: LoadGraphics notes the purpose, and OnGraphicsLoaded then
 * starts the search or the reconnection. ConnectToTable is the gate for joining and checks login,
 * running search, level, coins and the pause between joins. StartReconnectFlow consumes
 * runningMatch and asks the server for a table that the models don't know. If that fails, the
 * player ends in the lobby with a message.
 */
#include "rummy/startup/TableJoiner.h"

#include "cardGames/lobby/LobbyLife.h"
#include "common/base/Log.h"
#include "common/comm/GameServerManager.h"
#include "common/comm/ServerNotices.h"
#include "common/popups/AutoMessagePopup.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "common/startup/StartWatch.h"
#include "rummy/comm/RummyCommManager.h"
#include "rummy/comm/RummyCommands.h"
#include "rummy/match/AccountRefresh.h"
#include "rummy/match/GameController.h"
#include "rummy/match/MatchSearch.h"
#include "rummy/match/Reconnection.h"
#include "rummy/match/SearchingForPlayerPopup.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/startup/LobbyEntry.h"
#include "rummy/startup/LobbyViews.h"
#include "rummy/startup/LoginRoad.h"
#include "rummy/startup/StartupChain.h"
#include "rummy/store/RummyVoucherController.h"
#include "rummy/table/TableGraphicsLoader.h"

namespace rummy {

using AddMode = PopupManager::AddMode;

namespace {

constexpr double secondsBetweenJoins = 2;
constexpr double reconnectMessageSeconds = 5;
constexpr int comingSoonLevel = -1;

void ShowMessage(const std::string& message)
{
    PopupManager::Instance()->ShowMessagePopup(message, AddMode::ShowAndRemove);
}

// Positive if coins are missing: a buy-in of 500 with 350 coins gives 150, with 800 coins -300.
int64_t Shortfall(const RummySitAndGoMatch& match)
{
    return match.buyIn - ModelManager::Instance()->user->GetCoins();
}

// Those of the regular rooms.
std::vector<TableJoiner::MatchPointer> UnlockedTables()
{
    // A new list for each call, so a caller may remove tables from it without touching the rooms.
    std::vector<TableJoiner::MatchPointer> tables;
    for (const auto& world : ModelManager::Instance()->worlds)
        if (const auto room = std::dynamic_pointer_cast<RummyWorld>(world);
            room && world->worldType == World::WorldTypes::Regular)
            std::ranges::copy_if(room->GetSingleMatches(), std::back_inserter(tables),
                                 [](const auto& table) { return !table->IsLocked(); });
    return tables;
}

// The tables of an offer know no room, but most of them stand in one too.
const World* RoomOf(const RummySitAndGoMatch& match)
{
    if (match.world)
        return match.world.Get();
    const auto has = [&](const auto& world) {
        const auto room = std::dynamic_pointer_cast<RummyWorld>(world);
        return room && std::ranges::count(room->GetSingleMatches(), match.id, &RummySitAndGoMatch::id) > 0;
    };
    const auto& worlds = ModelManager::Instance()->worlds;
    const auto found = std::ranges::find_if(worlds, has);
    // The pointer doesn't own the room, and is null if no room holds a table with this id.
    return found == worlds.end() ? nullptr : found->get();
}

// Shows the search again if the player has closed its popup, but no second one beside a popup that
// is waiting, and none while a table loads.
void ShowRunningSearch()
{
    const auto popups = RummyPopupManager::Instance();
    const bool isTableLoading = BaseAsyncSceneLoader::Instance()->isLoading;
    if (!isTableLoading && !popups->IsPopupOfTypeGoingToBeShown<SearchingForPlayerPopup>())
        popups->Show<SearchingForPlayerPopup>(AddMode::ShowAndRemove);
}

}

REGISTER_COMPONENT(TableJoiner)

void TableJoiner::OnFirstFrame()
{
    // What was told on the way must not cover the cards.
    BaseAsyncSceneLoader::Instance()->OnGameLoaded.Add(
        this, [] { PopupManager::Instance()->RemovePopupsOfTypes<AutoMessagePopup>(); });
    LobbyLife::PlayerChanged.Add(this, [] {
        const auto models = RummyModelManager::Instance();
        models->worldIndexForLastMatch = 0;
        // During a match the active one is kept, because the table still needs it.
        if (GameController::Instance()->progress == MatchProgress::None)
            models->activeMatch = nullptr;
    });
}

// --- joining

bool TableJoiner::CanPlayInTable(const MatchPointer& match)
{
    // The first obstacle decides the message, and one message is enough.
    const auto user = ModelManager::Instance()->user;
    if (user->GetLevel() < match->minLevel) {
        ShowMessage(Format("This table opens at level {0}.", match->minLevel));
        return false;
    }
    // A minimum of -1 passes the level test above, since no level lies below it, and so needs its
    // own refusal.
    if (match->minLevel == comingSoonLevel) {
        ShowMessage("This table opens soon.");
        return false;
    }
    const int64_t shortfall = Shortfall(*match);
    // A valid voucher opens the table whatever the coins are.
    if (RummyVoucherController::Instance()->HasValidVoucher(*match) || shortfall <= 0)
        return true;
    ServerNotices::Current().ShowInsufficientFunds(shortfall);
    return false;
}

TableJoiner::MatchPointer TableJoiner::FindUnlockedTableByBuyIn(int64_t buyIn)
{
    const auto tables = UnlockedTables();
    // Needs the exact buy-in. If several tables match, the first in the order of the rooms is
    // taken.
    const auto found = std::ranges::find(tables, buyIn, &RummySitAndGoMatch::buyIn);
    return found == tables.end() ? nullptr : *found;
}

TableJoiner::MatchPointer TableJoiner::FindDearestTableWithin(int64_t coins)
{
    auto tables = UnlockedTables();
    // With 1000 coins and buy-ins of 200, 800 and 1500, the last one is removed and the table for
    // 800 is returned. If none is left, the result is null.
    std::erase_if(tables, [coins](const MatchPointer& table) { return table->buyIn > coins; });
    const auto dearest = std::ranges::max_element(tables, {}, &RummySitAndGoMatch::buyIn);
    return dearest == tables.end() ? nullptr : *dearest;
}

void TableJoiner::ConnectToTable(const MatchPointer& match)
{
    // The player may have left the wait.
    if (LoginRoad::Instance()->IsLoggingIn())
        return StartupChain::Instance()->BlockLobby();
    StartWatch::Instance()->ActionHappened("ConnectToTableClicked");
    // Comes before the test for null, so that a press during a search leads back to that search,
    // whatever table was meant.
    if (MatchSearch::Instance()->IsSearchRunning())
        return ShowRunningSearch();
    // The order counts: CanPlayInTable reads the match, so the null test must come first. Its
    // message also appears during the pause.
    if (!match || !CanPlayInTable(match) || Clock::RealNow() < m_blockedUntil)
        return;
    // Set after the checks, so a refused press starts no pause. A join at second 10 blocks further
    // ones until second 12.
    m_blockedUntil = Clock::RealNow() + secondsBetweenJoins;
    // For a table without a room the index of the match before stays.
    if (const World* room = RoomOf(*match))
        RummyModelManager::Instance()->worldIndexForLastMatch = room->index;
    Log("Joining table " + match->id);
    LoadGraphics(match, Purpose::Join);
}

void TableJoiner::JoinAgain(const MatchPointer& match)
{
    // BackFromMatch is raised below even if ConnectToTable refuses the table.
    LobbyViews::LoadHolidayLayers();
    ConnectToTable(match);
    LobbyLife::BackFromMatch.Raise();
}

void TableJoiner::ConnectToFirstTable()
{
    // Each cast may yield null. Without a world or a page this ends in the error below, and a
    // table of another type is refused by ConnectToTable.
    const auto world = std::dynamic_pointer_cast<RummyWorld>(ModelManager::Instance()->GetFirstWorld());
    const auto page = world ? world->GetPageByName("regular") : nullptr;
    if (!page || page->matches.empty())
        return LogError("The lobby has no table for the first game");
    ConnectToTable(std::dynamic_pointer_cast<RummySitAndGoMatch>(page->matches.front()));
}

void TableJoiner::LoadGraphics(const MatchPointer& match, Purpose purpose)
{
    m_purpose = purpose;
    const auto loader = TableGraphicsLoader::Instance();
    loader->LoadCardsGraphics();
    // Removes the handler of an earlier load, also that of ReturnToTable, so that one load isn't
    // answered twice. Handler and wait are in place before the sprites are requested, in case they
    // are ready at once.
    loader->OnGraphicsLoaded.RemoveAllOf(this);
    loader->OnGraphicsLoaded.Add(this, &TableJoiner::OnGraphicsLoaded);
    m_waiting = Waiting::ForServer(true, "Laying the table…");
    loader->LoadTableSprites(match);
}

void TableJoiner::OnGraphicsLoaded(bool tableLoaded, const MatchPointer& match)
{
    TableGraphicsLoader::Instance()->OnGraphicsLoaded.RemoveAllOf(this);
    // The exchange ends the wait in any case. A player who left it no longer wants to join, but a
    // running match is returned to regardless.
    if (std::exchange(m_waiting, {}).IsLeft() && m_purpose == Purpose::Join)
        return;
    // The table then shows its built-in cloth.
    if (!tableLoaded)
        LogError("table graphic could not be loaded for table " + match->id);
    if (m_purpose == Purpose::Join) {
        PopupManager::Instance()->Show<SearchingForPlayerPopup>(AddMode::ShowAndRemove,
                                                                {this, &TableJoiner::AllowJoin});
        MatchSearch::Instance()->StartConnectToTableFlow(match);
    } else {
        PopupManager::Instance()->ShowAutoMessagePopup(
            "Your match is still running.\nYou are going back to your table.", reconnectMessageSeconds,
            AddMode::ShowAndRemove);
        Reconnection::Instance()->StartReconnectFlow();
    }
}

// --- reconnecting

void TableJoiner::ReturnToTable(const MatchPointer& match)
{
    // Unlike LoadGraphics, this way loads only the table's sprites and shows no message about the
    // return.
    m_waiting = Waiting::Unseen();
    const auto loader = TableGraphicsLoader::Instance();
    loader->OnGraphicsLoaded.RemoveAllOf(this);
    loader->OnGraphicsLoaded.Add(this, &TableJoiner::OnArtOfRunningMatch);
    loader->LoadTableSprites(match);
}

// A table whose image could not be loaded shows the built-in cloth, so the player returns to it either way.
void TableJoiner::OnArtOfRunningMatch()
{
    TableGraphicsLoader::Instance()->OnGraphicsLoaded.RemoveAllOf(this);
    Reconnection::Instance()->StartReconnectFlow();
    // Ends after the reconnection has begun, so that there is no gap between the two.
    m_waiting = {};
}

// Returns true once a way back has started, even if it fails later. The exchange empties
// runningMatch, so a second call finds no id and returns false.
bool TableJoiner::StartReconnectFlow()
{
    const auto models = RummyModelManager::Instance();
    const auto running = std::exchange(runningMatch, {});
    models->lastGameID = running.gameId;
    models->lastTableID = running.tableID;
    if (models->lastGameID.empty())
        return false;
    StartWatch::Instance()->ActionHappened("ReconnectToTable");
    if (const MatchPointer match = models->GetSingleRummyMatch(models->lastTableID)) {
        LoadGraphics(match, Purpose::Reconnect);
        return true;
    }
    // The callback owns the wait, which therefore lasts until the request is answered and its
    // callback released.
    const auto answered = [this, waiting = Waiting::ForServer()](const Outcome<MatchPointer>& match) {
        if (!match)
            return OnReconnectFailed(Reconnection::Explain(match));
        RummyModelManager::Instance()->cachedSingleMatches[(*match)->id] = *match;
        LoadGraphics(*match, Purpose::Reconnect);
    };
    // Fails quietly, because OnReconnectFailed already gives the player the explanation.
    CommManager::Instance()->SendRequest(
        RummyCommands::GetTableData(models->lastTableID).Then(this, answered).ThatFailsQuietly());
    return true;
}

void TableJoiner::OnReconnectFailed(const std::string& extraMessage)
{
    // The connection is closed before the lobby opens. The game id is still the one that
    // StartReconnectFlow stored.
    GameServerManager::Instance()->Disconnect();
    ReturnToLobby(extraMessage);
    AccountRefresh::Instance()->OnTableLost(RummyModelManager::Instance()->lastGameID);
}

void TableJoiner::RefreshAccount()
{
    StartupChain::Instance()->RefreshAccount();
}

void TableJoiner::ReturnToLobby(const std::string& message)
{
    const auto scenes = BaseAsyncSceneLoader::Instance();
    // A scene change can't be interrupted here, so the return and its message are left with the
    // loader.
    if (scenes->isLoading) {
        scenes->automaticReturnDueToFailedReconnect = true;
        scenes->automaticReturnMessage = message;
        return;
    }
    // Holds a copy of the message, since the loader may call it after this method has returned.
    const auto tell = [message] {
        if (!message.empty())
            ShowMessage(message);
    };
    if (scenes->currentScene == BaseAsyncSceneLoader::ActiveScene::Lobby) {
        tell();
        LobbyEntry::Instance()->WelcomeIfDue();
    } else {
        scenes->LoadLobbyScene(tell, false);
    }
}

}
