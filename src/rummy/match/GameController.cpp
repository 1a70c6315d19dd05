#include "rummy/match/GameController.h"

#include "rummy/match/MatchLobby.h"
#include "rummy/match/MatchServices.h"

#include "common/base/InvokingUtils.h"

namespace rummy {

namespace {

constexpr int ginTutorialGames = 5;
constexpr int passTutorialGame = 2;

}

REGISTER_COMPONENT(GameController, experimentFTUE)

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
    return currentTable && MatchLobby::Instance()->CanPlayInTable(currentTable->RummyMatch);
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
        !IsFtueAllowedForMatch(*match) || !MatchTutorials::Instance()->AreLessonsWanted(*currentTable))
        return;
    const GamesPlayed& played = Models().GetUser()->gamesPlayed;
    if (match->GameType == GameType::Gin && played.GinGamesPlayed == passTutorialGame)
        TableScreen()->ShowPassTutorial();
    if (Settings().GetSettingAsBool("FtueKillSwitch", false))
        return;
    if (match->GameType == GameType::Gin ? played.GinGamesPlayed < ginTutorialGames
                                         : played.ContractGamesPlayed == 1)
        ginTutorialController = MatchTutorials::Instance()->StartFor(match->GameType);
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
