/*
 * Answers questions about the round and the match from the shared models and from progress, picks
 * the rules for a match, and starts or leaves the tutorial. The queries read the table anew at
 * each call, since there may be none. Those that return a bool or a pointer cope with that, while
 * GetPlayerHand throws.
 */
#include "rummy/match/GameController.h"

#include "rummy/match/MatchLobby.h"
#include "rummy/match/MatchServices.h"
#include "rummy/table/TableViews.h"

namespace rummy {

REGISTER_COMPONENT(GameController, experimentFTUE)

void GameController::UseRulesOf(const RummySitAndGoMatch& match)
{
    // An unknown game type throws before anything is assigned, so the former rules stay in place.
    if (match.gameType == GameType::Gin)
        rummyRules = std::make_shared<GinRulesController>(match.PlayedVariant());
    else if (match.gameType == GameType::Contract)
        rummyRules = std::make_shared<Rummy51RulesController>(match.variant);
    else
        throw ArgumentError("illegal/unhandled game type passed to table");
}

// --- queries

void GameController::WaitForCommand()
{
    LiveTable().SetState(RummyGameState::WaitingForAck);
}

void GameController::PhaseToDiscard()
{
    LiveTable().SetState(RummyGameState::PlayerTurnDiscard);
}

bool GameController::CanClientDiscard() const
{
    const auto table = Models().GetTable();
    return table && table->State() == RummyGameState::PlayerTurnDiscard;
}

bool GameController::CanIMarkCardForMeld() const
{
    const auto table = Models().GetTable();
    return CanClientDiscard() || (table && table->State() == RummyGameState::PlayerTurnDraw);
}

std::shared_ptr<RummyPlayer> GameController::GetClientPlayer() const
{
    const auto table = Models().GetTable();
    return table ? table->GetPlayer(client) : nullptr;
}

CardsList& GameController::GetPlayerHand() const
{
    const auto player = GetClientPlayer();
    // A reference cannot stand for "no hand", so callers must be sure that the player is seated.
    if (!player)
        throw Error("the player does not sit at a table");
    return player->hand;
}

int GameController::GetPlayerTurnNumber() const
{
    return LiveTable().currPlayerTurn;
}

bool GameController::CanPlayAgainAtTable() const
{
    return Models().table && MatchLobby::Instance()->CanPlayInTable(Models().ActiveRummyMatch());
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

GameController::MatchPointer GameController::RunningMatch() const
{
    return progress == MatchProgress::Playing ? Models().ActiveRummyMatch() : nullptr;
}

bool GameController::IsMatchOn() const
{
    // On the results screen the match counts as on just while a rematch is open. Ending is not
    // asked in any other step.
    const bool isRematchOpen = progress == MatchProgress::Results && Ending().IsRematchOpen();
    return !GameEnded() || progress == MatchProgress::Dealing || progress == MatchProgress::Rematch ||
           isRematchOpen;
}

void GameController::SaveLevelProgress()
{
    const User& user = *Models().user;
    LastProgress& progress = Models().lastProgress;
    progress.level = user.GetLevel();
    progress.xp = user.GetXPInLevel();
    progress.levelXP = user.GetLevelTotalXP();
}

// --- the tutorial

void GameController::StartFirstTimeUserExperienceMode()
{
    constexpr int gameOfPassing = 2;
    const RummySitAndGoMatch& match = *Models().ActiveRummyMatch();
    // "FtueNewKillSwitch" turns off both the lesson and the hint on passing, whereas
    // "FtueKillSwitch" below stops the lesson alone.
    if (Settings().GetSettingAsBool("FtueNewKillSwitch", false) || !IsFtueAllowedForMatch(match))
        return;
    const auto tutorials = MatchTutorials::Instance();
    // A person would not wait for somebody who follows a whole lesson. The hint on passing is short.
    if (!Settings().GetSettingAsBool("FtueKillSwitch", false) &&
        LiveTable().GetPlayer(opponent)->IsPlayedByServer())
        ginTutorialController = tutorials->StartFor(match.gameType);
    // Passing can be taught with any cards, but a server may keep it for a later game.
    const bool isPassingDue = match.gameType == GameType::Gin &&
                              (Models().GetUser()->GetGamesPlayedInThisApp(match.gameType) == gameOfPassing ||
                               tutorials->ArePassingCardsDealt());
    // A lesson takes precedence, so the hint is not shown on top of it. The count of games must be
    // exactly 2, unless the cards for passing have been dealt.
    if (isPassingDue && !ginTutorialController)
        TableViews::Animation()->ShowPassTutorial();
}

bool GameController::IsFtueAllowedForMatch(const RummySitAndGoMatch& match)
{
    // Rummy 51 has a variant of its own, which is its regular one.
    const bool isRegular = match.variant == Variant::Regular || match.gameType == GameType::Contract;
    // The limit is inclusive: a buy-in of 500 passes and 501 does not. A contract match may have
    // any variant, but its sub-variant must still be regular.
    return match.buyIn <= allowedFtueBuyIn && isRegular && match.subVariant == SubVariant::Regular;
}

void GameController::LeaveTutorial()
{
    // The pointer is not cleared in this method. KillTutorial does that, and IsInTutorial goes by
    // the pointer.
    if (ginTutorialController)
        ginTutorialController->SkipTutorial();
}

}
