#include "rummy/match/GameController.h"

#include "rummy/match/MatchLobby.h"
#include "rummy/match/MatchServices.h"
#include "rummy/services/RummyStateController.h"

#include "common/base/InvokingUtils.h"
#include "foundation/Addition.h"

namespace rummy {

namespace {

const Addition lessons("lessons", {"lsn"},
                       "The first deal's data name the lesson that its cards teach, so that a player who has "
                       "missed one gets it later: 1 to 3, as in the tutorial's games, or none.");

constexpr int lessonOnPassing = 2;

}

REGISTER_COMPONENT(GameController, experimentFTUE)

void GameController::UseRulesOf(const RummySitAndGoMatch& match)
{
    if (match.gameType == GameType::Gin)
        rummyRules = std::make_shared<GinRulesController>(match.variant);
    else if (match.gameType == GameType::Contract)
        rummyRules = std::make_shared<Rummy51RulesController>(match.variant);
    else
        throw ArgumentError("illegal/unhandled game type passed to table");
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
    return currentTable ? currentTable->GetPlayer(client) : nullptr;
}

CardsList& GameController::GetPlayerHand() const
{
    const auto player = GetClientPlayer();
    if (!player)
        throw Error("the player does not sit at a table");
    return player->hand;
}

bool GameController::CanPlayAgainAtTable() const
{
    return currentTable && MatchLobby::Instance()->CanPlayInTable(currentTable->rummyMatch);
}

void GameController::HandleOutOfSyncErrors()
{
    LogError("out of sync error happened");
}

const GinRulesController* GameController::GinRules() const
{
    return dynamic_cast<const GinRulesController*>(rummyRules.get());
}

const Rummy51RulesController* GameController::Rummy51Rules() const
{
    return dynamic_cast<const Rummy51RulesController*>(rummyRules.get());
}

void GameController::InvokeActionWithDelay(bool inFrames, double amount, Action action)
{
    InvokingUtils::InvokeActionWithDelay(inFrames, amount, std::move(action), this, true);
}

void GameController::SaveLevelProgress()
{
    RummyModelManager& models = Models();
    models.oldLevel = models.user->GetLevel();
    models.oldXp = models.user->GetXPInLevel();
    models.oldThreshold = models.user->GetLevelTotalXP();
}

// --- the tutorial

void GameController::StartFirstTimeUserExperienceMode(const Json& startData)
{
    Log("StartFirstTimeUserExperienceMode", Module::Game);
    const RummySitAndGoMatch& match = *currentTable->rummyMatch;
    const auto saved = RummyStateController::Instance();
    if (currentTable->State() == RummyGameState::Deal) // A server may count its matches anew.
        saved->SetLessonOver("");
    // Only the first round has a script's cards.
    if (currentTable->currRound != 1 || Settings().GetSettingAsBool("FtueNewKillSwitch", false) ||
        !IsFtueAllowedForMatch(match) || !MatchTutorials::Instance()->AreLessonsWanted(*currentTable) ||
        saved->IsLessonOver(currentTable->gameId))
        return;
    const int lesson = lessons.IsAnnounced() ? startData["lsn"].Int()
                                             : Models().GetUser()->GetGamesPlayedInThisApp(match.gameType);
    const bool isGin = match.gameType == GameType::Gin;
    const bool allowsScripts = !Settings().GetSettingAsBool("FtueKillSwitch", false);
    if (allowsScripts && (isGin || lesson == 1)) // Rummy 51's later scripts have no deals
        ginTutorialController = MatchTutorials::Instance()->StartFor(match.gameType, lesson);
    // Passing can be taught with any cards, so it replaces a first lesson whose cards were not dealt.
    const bool lacksCards = allowsScripts && lesson == 1 && !ginTutorialController;
    if (isGin && (lesson == lessonOnPassing || lacksCards))
        TableScreen()->ShowPassTutorial();
}

bool GameController::IsFtueAllowedForMatch(const RummySitAndGoMatch& match)
{
    // Rummy 51 has a variant of its own, which is its regular one.
    const bool isRegular = match.variant == Variant::Regular || match.gameType == GameType::Contract;
    return match.buyIn <= allowedFtueBuyIn && isRegular && match.subVariant == SubVariant::Regular;
}

void GameController::LeaveTutorial()
{
    if (ginTutorialController)
        ginTutorialController->Leave();
}

}
