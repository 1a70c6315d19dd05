// The session: joining a table, the rules in force, and the tutorial's hook.
#include "rummy/match/GameController.h"

#include "rummy/match/MatchServices.h"
#include "rummy/match/MultiPlayerUtils.h"
#include "rummy/match/SearchingForPlayerPopup.h"
#include "rummy/match/TableViews.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/store/RummyVoucherController.h"

#include "cardGames/account/DisconnectedPopup.h"
#include "common/base/InvokingUtils.h"
#include "common/services/BackgroundController.h"
#include "rummy/tutorial/TutorialController.h"

namespace rummy {

namespace {

constexpr double cancelGraceTime = 2.1;
constexpr int ginTutorialGames = 5;
constexpr int passTutorialGame = 2;

}

REGISTER_COMPONENT(GameController, experimentFTUE)

void GameController::OnCreated()
{
    if (const auto server = GameServerManager::Instance()) {
        server->Socket_Disconnected_Event.Add(this, &GameController::HandleDisconnectionEvent);
        server->Socket_Reconnected_Event.Add(this, &GameController::HandleReconnect);
        server->Commands_manager().HandlerFailed.Add(this, &GameController::OnMessageFailed);
    }
    if (const auto server = RummyGameServerManager::Instance())
        server->OnRematchAnswer.Add(this, [this](int, bool accepts) { m_isRematchOpen &= accepts; });
    if (const auto background = BackgroundController::Instance()) {
        background->OnGoingToBackground.Add(this, &GameController::OnGoingToBackGround);
        background->OnBackFromBackground.Add(
            this, [this](bool sessionTimeout, TimeSpan) { OnBackFromBackground(sessionTimeout); });
    }
}

// --- joining a table

void GameController::StartConnectToTableFlow(const MatchPointer& match)
{
    m_connectCancelTimer.Stop();
    SearchingForPlayers = false;
    if (Models().m_user->IsNeverPlayedInThisApp())
        ConnectToTable(match);
    else
        m_connectCancelTimer = ConnectAfterGraceTime(match);
}

Routine GameController::ConnectAfterGraceTime(MatchPointer match)
{
    co_await Seconds(cancelGraceTime);
    // A player who has gone on to another popup does not expect a match any more.
    if (IsAtTable() || Scenes().isLoading || !HasSearchingPopup())
        co_return;
    if (const auto popup = Popups().GetOpenPopup().As<SearchingForPlayerPopup>())
        popup->DisableCancelButtonAndListenToSocket();
    ConnectToTable(match);
}

bool GameController::HasSearchingPopup()
{
    return Popups().IsPopupOfTypeGoingToBeShown<SearchingForPlayerPopup>() ||
           Popups().GetBasePopup().As<SearchingForPlayerPopup>();
}

bool GameController::IsSearchRunning() const
{
    return m_hasAskedForTable && !IsAtTable() && GameServer().m_connected;
}

void GameController::LeaveGameServer()
{
    m_connectCancelTimer.Stop();
    GameServer().Disconnect();
    Popups().RemovePopupsOfTypes<DisconnectedPopup>(); // it would wait for the connection for ever
    m_hasAskedForTable = false;
    SearchingForPlayers = false;
}

void GameController::HandleSearchConnectionLost()
{
    // Leaving the socket open would let the server start a paid match that nobody watches.
    LeaveGameServer();
    Popups().ShowForceDisconnectedPopup(Command::Reason::SocketDisconnectedWhileSearchingGame);
}

void GameController::CancelMatch()
{
    if (!m_connectCancelTimer.IsRunning())
        LogError("somehow cancelling match making happened after cancelling period and connect to table "
                 "command was apparently sent. INVESTIGATE!!!");
    m_connectCancelTimer.Stop();
    if (GameServer().m_connected)
        LogError("somehow cancelling match making happened after cancelling period and socket was open. "
                 "INVESTIGATE!!!");
    GameServer().Disconnect(); // also gives up a connection that is still being made
    Popups().HidePopup();
}

void GameController::ConnectToTable(const MatchPointer& match)
{
    Log("ConnectToTable", Module::Comm);
    m_declinedRematch.Stop(); // it would close the new connection
    GameServer().Connect(WhileAlive(this, [this, match](bool success) {
        if (success)
            return OnConnectToTable(match);
        if (UnderFullMaintenance)
            Popups().ShowForceDisconnectedPopup(Command::Reason::SGD_FullMaintenance);
        else
            Popups().ShowMessagePopup("Cannot connect to server, please try in a few minutes",
                                      AddMode::ShowAndRemove);
        GameServer().Disconnect();
    }));
}

void GameController::OnConnectToTable(const MatchPointer& match)
{
    Log("SHOWING CONNECTING TO TABLE POP UP");
    UseRulesOf(*match);
    m_hasAskedForTable = true;

    // Nothing of the last match may leak into this one.
    RummyModelManager& models = Models();
    models.m_table = nullptr;
    m_result.reset();
    m_endGameCheck.Stop();
    GameServer().BlockIncomingPlayCommands = false;

    models.m_lastTableID = std::to_string(match->TableID());
    models.m_active_match = std::make_shared<RummyActiveMatch>(match);
    models.m_active_match->usesVoucher = RummyVoucherController::Instance()->HasValidVoucher(*match);
    models.ActiveRummyMatch = match;
    const auto bots =
        CommandsBuilder::GenerateStoreBotsParam(MultiPlayerUtils::GenerateRandomBotData(*match, 1));
    GameServer().Send(CommandsBuilder::BuildConnectTableCommand(models.m_user->m_user_id, models.LoginToken,
                                                                match->TableID(),
                                                                models.m_active_match->usesVoucher, bots));
}

void GameController::UseRulesOf(const RummySitAndGoMatch& match)
{
    if (match.GameType == GameType::Gin)
        RummyRules = std::make_shared<GinRulesController>();
    else if (match.GameType == GameType::Contract)
        RummyRules = std::make_shared<Rummy51RulesController>();
    else
        throw ArgumentError("illegal/unhandled game type passed to table");
    currentGameType = match.GameType;
    RummyRules->SetVariant(match.Variant);
}

// --- queries

void GameController::WaitForCommand()
{
    currentTable->SetState(RummyGameState::WaitingForAck);
}

void GameController::PhaseToDiscard()
{
    currentTable->SetState(RummyGameState::PlayerTurnDiscard);
}

bool GameController::CanClientDiscard() const
{
    return currentTable && currentTable->State() == RummyGameState::PlayerTurnDiscard;
}

bool GameController::CanIMarkCardForMeld() const
{
    return CanClientDiscard() || (currentTable && currentTable->State() == RummyGameState::PlayerTurnDraw);
}

std::shared_ptr<RummyPlayer> GameController::GetClientPlayer() const
{
    return currentTable ? currentTable->GetPlayer(CLIENT) : nullptr;
}

CardsList& GameController::GetPlayerHand() const
{
    const auto player = GetClientPlayer();
    if (!player)
        throw Error("the player does not sit at a table");
    return player->Hand;
}

bool GameController::CanPlayAgainAtTable() const
{
    return currentTable && LobbyController::Instance()->CanPlayInTable(currentTable->RummyMatch);
}

void GameController::HandleOutOfSyncErrors()
{
    LogError("out of sync error happened");
}

const GinRulesController* GameController::GinRules() const
{
    return dynamic_cast<const GinRulesController*>(RummyRules.get());
}

const Rummy51RulesController* GameController::Rummy51Rules() const
{
    return dynamic_cast<const Rummy51RulesController*>(RummyRules.get());
}

void GameController::InvokeActionWithDelay(bool inFrames, double amount, Action action)
{
    InvokingUtils::InvokeActionWithDelay(inFrames, amount, std::move(action), this, true);
}

// The progress bar at the end of the match starts from here.
void GameController::SaveLevelProgress()
{
    RummyModelManager& models = Models();
    models.m_old_level = models.m_user->GetLevel();
    models.m_old_xp = models.m_user->GetXPInLevel();
    models.m_old_threshold = models.m_user->GetLevelTotalXP();
}

// --- the tutorial

void GameController::StartFirstTimeUserExperienceMode(const MatchPointer& match)
{
    Log("StartFirstTimeUserExperienceMode", Module::Game);
    // Only the first round has a script's cards.
    if (currentTable->m_curr_round != 1 || Settings().GetSettingAsBool("FtueNewKillSwitch", false) ||
        !IsFtueAllowedForMatch(*match))
        return;
    const GamesPlayed& played = Models().GetUser()->gamesPlayed;
    if (match->GameType == GameType::Gin && played.GinGamesPlayed == passTutorialGame)
        TableViews::Animation()->ShowPassTutorial();
    if (Settings().GetSettingAsBool("FtueKillSwitch", false))
        return;
    if (match->GameType == GameType::Gin ? played.GinGamesPlayed < ginTutorialGames
                                         : played.ContractGamesPlayed == 1)
        ginTutorialController = TutorialController::StartFor(match->GameType);
}

bool GameController::IsFtueAllowedForMatch(const RummySitAndGoMatch& match)
{
    // Rummy 51 has a variant of its own, which is its regular one.
    const bool isRegular = match.Variant == Variant::Regular || match.GameType == GameType::Contract;
    return match.m_buy_in <= ALLOWED_FTUE_BUY_IN && isRegular && match.SubVariant == SubVariant::Regular;
}

void GameController::SkipTutorial()
{
    if (ginTutorialController)
        ginTutorialController->SkipTutorial();
}

}
