/*
 * Turns the server's deal into a new round. Apply parses the message into a Deal, checks it, and
 * lets ProcessDealData fill the live table and start the round with the queue lock. Then
 * DealAtTable goes on in the present scene, or DealInNewScene does so once the game scene has
 * loaded, working from its own copy of the Deal. Both prepare the table and announce the round
 * before the deal animation, and a first round also resets what belongs to the whole match.
 */
#include "rummy/match/commands/StartRoundCommand.h"

#include "common/comm/MatchCommand.h"
#include "common/marketing/IMSController.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/MultiPlayerUtils.h"
#include "rummy/match/commands/MatchMessages.h"
#include "rummy/models/RummyModelParser.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/store/RummyVoucherController.h"
#include "rummy/table/TableViews.h"

#include "cardGames/match/MatchLife.h"
#include "cardGames/store/PurchaseController.h"
#include "common/services/LoggerController.h"
#include "common/startup/StartWatch.h"

namespace rummy {

namespace {

const MatchCommand<StartRoundCommand> startRound("C3");

constexpr double startShuffleDelay = 1; // while the scene's transition ends

// The message's content. The first round has more fields than the others, and some in other positions.
struct Deal {
    explicit Deal(const MMessage& message)
        : round(ReadPoints(message, 1)), isFirstRound(round == 1), hand(message.GetString(2))
    {
        // In the first round field 3 holds the high cards, so the dealer moves from 3 to 4, the
        // first mover from 4 to 5, the up card from 5 to 6 and the turn time from 6 to 7. The
        // knock limit moves further, from 8 to 11, because fields 8 to 10 carry the start data,
        // the games played and the match timer.
        const int shift = isFirstRound ? 1 : 0;
        dealer = LocalSeat(message.GetString(3 + shift));
        firstMover = LocalSeat(message.GetString(4 + shift));
        upCard = Card(message.GetString(5 + shift));
        turnTime = ReadSeconds(message, 6 + shift);
        const int limitField = isFirstRound ? 11 : 8;
        if (!message.IsEmpty(limitField))
            knockLimit = ReadPoints(message, limitField);
        // The card on top of the stock follows the limit, in field 9 or 12, and either of the two
        // may be missing without the other.
        if (!message.IsEmpty(limitField + 1))
            topOfStock = ReadCard(message.GetString(limitField + 1));
        // Later rounds keep the defaults of the members below, such as no voucher and a gameTimer
        // of -1.
        if (!isFirstRound)
            return;
        for (const std::string& code : message.GetComp(3).ToStringList())
            highCards += CardsList(code);
        startData = ReadJson(message, 8);
        voucher = RummyModelParser::GetVoucherID(message.GetString(8));
        gamesPlayed = ReadPoints(message, 9);
        gameTimer = ReadSeconds(message, 10);
    }

    // Must stay declared before isFirstRound, whose initializer reads it: members are initialised
    // in the order of their declaration.
    int round;
    bool isFirstRound;
    CardsList hand;
    int dealer = 0;
    int firstMover = 0;
    Card upCard;
    int turnTime = 0;
    std::optional<int> knockLimit;
    Card topOfStock; // none if the server keeps it to itself

    CardsList highCards;
    Json startData;
    std::optional<std::string> voucher; // that paid for the seat
    int gamesPlayed = 0;
    int gameTimer = -1;
};

// The server need not tell the balance.
int64_t CoinsAfterBuyIn(const Deal& deal)
{
    // The fallback if "cBe" is missing: 500 coins and a buy-in of 200 give 300, a seat paid by
    // voucher leaves 500, and 100 coins give 0 instead of -100.
    const int64_t paid = Models().activeMatch->usesVoucher ? 0 : Models().ActiveRummyMatch()->buyIn;
    return deal.startData["cBe"].Long(std::max<int64_t>(Models().user->GetCoins() - paid, 0));
}

void StartMatch(RummyTable& table, const Deal& deal)
{
    RummyModelManager& models = Models();
    table.highCards = deal.highCards;
    Ending().TakeBalance(CoinsAfterBuyIn(deal));
    models.activeMatch->gameTransId = deal.startData["tId"].Int();
    table.quitPenalty = 0; // A rematch has the table of the last match.
    table.isCapReachedOrOverridden = false;
    // Without start data the penalty stays at the 0 set above, and neither the offers nor the
    // purchaser are brought up to date.
    if (const Json& data = deal.startData) {
        ApplyQuitPenalty(table, data);
        if (data["ims"])
            IMSController::Instance()->ParseIMSData(data["ims"], false);
        PurchaseController::Instance()->UpdatePurchaser(models.cashier);
    }
    models.totalNumOfGames = deal.gamesPlayed;
    table.SetGlobalTimer(deal.gameTimer);
    table.currPlayerTurn = 0;
    // A rematch that was not announced by "C2" still has the players of the last match. On the way to a
    // table, they are new, and one may have been reported away since.
    for (const int seat : {GameController::client, GameController::opponent}) {
        table.GetPlayer(seat)->score = 0;
        if (IsAtTable())
            table.GetPlayer(seat)->CountAsPresent();
    }

    StartRoundCommand::CountMatch(*Models().ActiveRummyMatch(), deal.voucher);
    Search().cachedBotData =
        MultiPlayerUtils::ReGenerateBotDataFromExisting({table.GetUser(GameController::opponent)});
}

void ProcessDealData(RummyTable& table, const Deal& deal, QueueLock lock)
{
    GameController& game = Game();
    if (deal.isFirstRound)
        StartMatch(table, deal);
    table.GetPlayer(GameController::client)->hand = deal.hand;
    table.dealer = deal.dealer;
    table.currentPlayer = deal.firstMover;
    // The up card replaces the whole pile of the round before.
    table.discardPile = {deal.upCard};
    table.totalTimeOnTimer = float(deal.turnTime);
    table.currRound = deal.round;
    // A limit in the message goes before that of the rules. A game without gin rules and without a
    // limit in the message leaves the table's value as it is.
    if (deal.knockLimit)
        table.SetMaximumDeadwood(*deal.knockLimit);
    else if (const auto* rules = game.GinRules())
        table.SetMaximumDeadwood(rules->MaxDeadwood());
    table.topDeckCard = deal.topOfStock;
    table.cardsRemainingInDeck = game.rummyRules->InitialDeckSize();
    // The lock is given away here, so nothing after this line can use it to hold the queue. The
    // table's cards, dealer, turn and limits are set before, so that the new round starts from
    // them.
    game.StartNewRound(std::move(lock));
    // StartDealAfterTransition looks for this state after its wait, to learn whether the table has
    // moved on in the meantime.
    table.SetState(RummyGameState::Deal);
    if (const auto tutorials = MatchTutorials::Instance(); tutorials && !deal.isFirstRound)
        tutorials->OnNextRoundDealt();
}

void AnnounceRound(const Deal& deal)
{
    MatchLife::StartRound({.id = Models().lastGameID,
                           .match = Models().ActiveRummyMatch(),
                           .isFirstRound = deal.isFirstRound,
                           .startData = deal.startData});
}

// Neither the transition to the table nor the reset of its cards may close what this opens.
void StartCampaigns()
{
    IMSController::Instance()->RemoveBannerByLocations({"E1", "E2"});
    IMSController::Instance()->TriggerEvent(IMSController::StartGame, false);
}

void StartDeal()
{
    // DealAtTable has to read this flag before it calls StartDeal, as it decides there whether
    // melds fold away.
    Ending().roundEndedByHittingTheWallOrOnDisconnection = false;
    MatchTable::Instance()->StartDeal();
    if (const auto rummy51 = TableViews::Rummy51())
        rummy51->HideLoserHandCards();
}

Routine StartDealAfterTransition(const GameController& game, bool isFirstRound)
{
    // Fetched before the wait and tested after it, since the table can be gone by then.
    const auto table = MatchTable::Instance();
    if (Settings().GetSettingAsBool("TransitionSceneActive", true))
        co_await RealSeconds(startShuffleDelay);
    if (!table)
        co_return;
    if (isFirstRound)
        StartCampaigns();
    // If a reconnect has begun or the state has changed during the wait, the deal animation would
    // run over a newer table, so it is left out. The campaigns of a first round have started all
    // the same.
    const bool isRefreshed = LiveTable().State() != RummyGameState::Deal || game.IsInReconnect();
    if (!isRefreshed)
        StartDeal();
}

void DealInNewScene(const Deal& deal)
{
    // A message that did not wait in the queue may have ended the match while the scene was loading.
    if (Game().progress != MatchProgress::Dealing)
        return Reconnecting().AbandonReconnect("This match has ended.\nYou are back in the lobby.");
    Game().progress = MatchProgress::Playing;
    const auto table = MatchTable::Instance();
    Reconnecting().SetEndReconnection();
    TableViews::Screen()->LoadWorldGraphics();
    // DealAtTable passes its first-round and folding flags here. A new scene is prepared as for a
    // first round, even if the player comes in at round 3, and has no melds to fold.
    table->PrepareDeal(true, false);
    AnnounceRound(deal);
    table->ShowBanner(false);
    if (deal.isFirstRound)
        Game().StartFirstTimeUserExperienceMode();
    StartDealAfterTransition(Game(), deal.isFirstRound);
}

void DealAtTable(const Deal& deal, bool isRematch)
{
    const auto table = MatchTable::Instance();
    const bool isGin = Models().CurrentGameType() == GameType::Gin;
    if (isRematch) {
        Reconnecting().SetEndReconnection();
        Ending().CloseResults();
    }
    AnnounceRound(deal);
    if (isRematch)
        table->ShowBanner(false);

    // After a knock the melds fold away, and the end of that animation starts the gin deal.
    const bool foldsMelds = !deal.isFirstRound && !Ending().roundEndedByHittingTheWallOrOnDisconnection;
    table->PrepareDeal(deal.isFirstRound, foldsMelds);
    if (deal.isFirstRound)
        StartCampaigns();
    // After a knock in round 2, gin stops here and leaves the start to the animation, while Rummy
    // 51 goes on to StartDeal at once. A round that ended at the wall folds nothing, so either
    // game starts its deal below.
    if (foldsMelds && isGin)
        return;
    if (!foldsMelds)
        Game().StartFirstTimeUserExperienceMode();
    StartDeal();
}

}

void StartRoundCommand::CountMatch(const RummySitAndGoMatch& match, const std::optional<std::string>& voucher)
{
    LoggerController::Instance()->StartGameLogging();
    RummyStateController::Instance()->SetVariantNumberOfGamesPlayed(match.variant);
    Models().GetUser()->CountMatch(Models().lastGameID, match.gameType);
    // Emptied for a match without a voucher, so that the id of an earlier match does not stay
    // behind.
    Ending().matchOfVoucher = voucher ? Models().lastGameID : "";
    if (voucher)
        RummyVoucherController::Instance()->UseVoucher(*voucher, match);
}

void StartRoundCommand::Apply(const MMessage& message, QueueLock lock)
{
    if (const auto watch = StartWatch::Instance())
        watch->ActionHappened("StartRoundReceived");
    // Has to be read before DealAtTable closes the results: a result still held at the table is
    // what tells a rematch from a further round.
    const bool isRematch = IsAtTable() && Ending().Result();
    if (const auto knock = TableViews::Knock())
        knock->isInKnockAnimation = false;
    RummyTable& table = LiveTable();
    const Deal deal(message);
    // Checked before the table's model is written, so a deal with the wrong number of cards or a
    // missing player throws without leaving half a round in it.
    if (int(deal.hand.size()) != Game().rummyRules->HandSize() || !table.GetUser(GameController::client) ||
        !table.GetUser(GameController::opponent))
        throw Error("a deal without its cards or players");
    // Must come before ProcessDealData: CountMatch, which it reaches in a first round, files the
    // match and its voucher under this id, and AnnounceRound uses it too.
    Models().lastGameID = message.GetString(0);
    ProcessDealData(table, deal, std::move(lock));
    if (IsAtTable())
        DealAtTable(deal, isRematch);
    else
        Scenes().LoadGameScene([deal] { DealInNewScene(deal); });
}

}
