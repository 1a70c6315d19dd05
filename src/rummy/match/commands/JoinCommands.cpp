/*
 * Handles the two messages that bring a player to a table: the answer to the request for one, and
 * the news that the game exists. The answer's handlers end the search, let it go on or lead back
 * to a match that is still running. The creation builds table and players, records the game's id,
 * enters the match and then sets its progress. A creation that arrives while the player is already
 * at a table is treated as a rematch, and the searching popup is left out of it.
 */
#include "rummy/match/commands/JoinCommands.h"

#include "rummy/match/AccountRefresh.h"
#include "rummy/match/MatchLobby.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/MultiPlayerUtils.h"
#include "rummy/match/SearchingForPlayerPopup.h"

#include "cardGames/match/MatchLife.h"
#include "common/comm/MatchCommand.h"
#include "foundation/GoodsWatch.h"
#include "foundation/Query.h"

namespace rummy {

namespace {

const MatchCommand<RummyConnectToTableCommand> connectToTable("C1");
const MatchCommand<GameCreatedCommand> gameCreated("C2");

}

void RummyConnectToTableCommand::HandleStoreBotAvatars()
{
    // Bot data that is already cached is kept, so a repeated answer does not replace it. The match
    // is tested here because the next line dereferences it.
    if (Search().cachedBotData.empty() && Models().ActiveRummyMatch())
        Search().cachedBotData = MultiPlayerUtils::GenerateRandomBotData(*Models().ActiveRummyMatch(), 1);
}

void RummyConnectToTableCommand::HandleGameNotFound()
{
    LogWarning("the server does not offer table " + Models().lastTableID);
    Search().LeaveGameServer(); // the search is over
    Popups().ShowMessagePopup("The tables have changed.\nPlease choose one again.", AddMode::ShowAndRemove);
    AccountRefresh::Instance()->SignInWhenIdle(); // Only a login brings the present ones.
}

void RummyConnectToTableCommand::HandleAlreadyInGame()
{
    Popups().ShowAutoMessagePopup("Your match is still running.\nYou are going back to your table.", 5,
                                  AddMode::ShowAndRemove);
    Commands().ClearCommandsQueues();
    Game().progress = MatchProgress::Fetching;
    AccountRefresh::Instance()->FetchBalance(); // The buy-in may have been taken unseen.

    // The id of the last requested table is the key. If no match is known under it, there is
    // nothing to return to directly, and the reconnect flow takes over.
    const auto match = Models().GetSingleRummyMatch(Models().lastTableID);
    if (!match)
        return Reconnecting().StartReconnectFlow();
    MatchLobby::Instance()->ReturnToTable(match);
}

void RummyConnectToTableCommand::HandleAlreadyInMatchMaking()
{
    LogWarning("The server is searching already, so the search goes on");
    // Without this test, a popup that is already due would be queued a second time.
    if (!Popups().IsPopupOfTypeGoingToBeShown<SearchingForPlayerPopup>())
        Popups().Show<SearchingForPlayerPopup>(AddMode::ShowAndRemove);
}

void RummyConnectToTableCommand::HandleInsufficientFunds()
{
    Search().LeaveGameServer(); // the search is over
    foundation::GoodsWatch::ReportRefusal();
}

void RummyConnectToTableCommand::HandleServerCannotSave()
{
    Search().LeaveGameServer(); // the search is over
    Popups().ShowMessagePopup(foundation::Failure::cannotSave, AddMode::ShowAndRemove);
}

void GameCreatedCommand::Execute(const MMessage& message)
{
    // Stands before the check that can throw, so it also runs when the message is rejected.
    ReleaseOtherQueue("Execute");
    RummyModelManager& models = Models();
    if (!models.activeMatch)
        throw Error("a game was created for a player who asked for none");
    // Before the first deal, another opponent may come, or none be left.
    const bool hasOpponent = MultiPlayerUtils::GenerateTableAndPlayers(
        message.GetComp(1), IsAtTable() ? models.GetTable() : nullptr);
    models.lastGameID = message.GetString(0);
    MatchLife::Enter(models.lastGameID);

    // The deal waits until the searching popup has shown the opponent and made its exit.
    const auto popup = Popups().GetOpenPopup().As<SearchingForPlayerPopup>();
    // The lock on the Game queue is handed to the popup. At the table, with the setting off, or
    // with the popup missing or closing, no lock is taken and the deal is not held up here.
    if (!IsAtTable() && Settings().GetSettingAsBool("TransitionSceneActive", true) && popup &&
        !popup->IsClosing())
        popup->HoldDeal(Commands().Lock(QueueTypes::Game));
    if (popup && !IsAtTable())
        popup->UpdateOppoAvatar();
    if (hasOpponent && !IsAtTable())
        MatchLobby::Instance()->OnHideRenegadeParticles.Raise();
    Game().progress = IsAtTable() ? MatchProgress::Rematch : MatchProgress::Dealing;
    Search().underFullMaintenance = false;
}

}
