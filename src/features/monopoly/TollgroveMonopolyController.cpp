/*
 * Keeps the model in step with the server and plays what the player does on the screen. A roll
 * runs from OnRollDiceClick through Roll and PlayTurn to FinishTurn, and PlayTurn compares the
 * answer with the tile on which the character still stands, so the new position is stored only at
 * the end. Rolling, collecting, opening the chest and paying hold an interaction lock, which keeps
 * a second action from starting meanwhile. If one of them gets no answer, the progress is
 * requested anew, because the server may have acted all the same.
 */
#include "features/monopoly/TollgroveMonopolyController.h"

#include "features/framework/goods/GoodKinds.h"
#include "features/framework/host/TollgroveFeatureCommand.h"
#include "features/framework/util/TollgroveLogger.h"
#include "features/framework/views/FeatureWheel.h"
#include "features/monopoly/MonopolyCommands.h"
#include "features/monopoly/MonopolyContentContainer.h"
#include "features/monopoly/views/MonopolyBoardView.h"
#include "features/monopoly/views/MonopolyBossView.h"
#include "features/monopoly/views/MonopolyChestView.h"
#include "features/monopoly/views/MonopolyLounge.h"
#include "features/monopoly/views/MonopolyPlayerCharacterView.h"
#include "features/monopoly/views/MonopolyPrisonView.h"
#include "foundation/Wording.h"

namespace features::monopoly {

namespace {

constexpr double pauseAfterLastAutoRoll = 1; // seconds, before an offer

}

TollgroveMonopolyController::TollgroveMonopolyController(const GameAdapters& host, std::string restClientHost)
    : FeatureController(host, "Monopoly", std::move(restClientHost))
{
}

// --- the plan

Task<> TollgroveMonopolyController::RequestPlan()
{
    const auto plan = co_await Send(MonopolyCommands::GetActivePlan(StoreId()));
    if (!plan)
        co_return;
    co_await TakePlan(plan->planId, plan->dates);
    // Stored before the progress arrives. If that request fails, the plan stays with the tiles
    // that the model had, and IsOn judges by those.
    m_model.activePlan = plan;
    if (const auto progress = co_await SendAtRest(MonopolyCommands::GetUserPlanProgress(StoreId())))
        SetProgress(*progress);
    if (m_model.tableConfigs.planId != plan->planId)
        RequestTables();
}

Task<> TollgroveMonopolyController::RequestTables()
{
    if (const auto tables = co_await Send(MonopolyCommands::GetInGameConfigurations())) {
        m_model.tableConfigs = *tables;
        m_model.OnTableConfigsChanged.Raise();
    }
}

Task<bool> TollgroveMonopolyController::RequestProgress()
{
    // Unlike CatchUp, this tells the caller whether the progress came, which CollectPrize must
    // know before it lets the player go on.
    const auto progress = co_await Send(MonopolyCommands::GetUserPlanProgress(StoreId()));
    if (progress)
        SetProgress(*progress);
    co_return progress.has_value();
}

Task<> TollgroveMonopolyController::CatchUp()
{
    if (const auto progress = co_await SendAfterFailure(MonopolyCommands::GetUserPlanProgress(StoreId())))
        SetProgress(*progress);
}

void TollgroveMonopolyController::SetProgress(const MonopolyProgressModel& progress)
{
    // Starts both timers even when the dates are unchanged, whereas SetPrisonEnd and
    // SetDoublePrizeEnd skip a date that the model already has.
    prisonTimer.StartTimer(progress.prisonEndDate);
    doublePrizeTimer.StartTimer(progress.doublePrizeEndDate);
    m_model.SetProgress(progress);
}

void TollgroveMonopolyController::ForgetPlan()
{
    // The plan goes first, so IsOn is already false when the change of the tables is announced.
    m_model.activePlan.reset();
    m_model.tableConfigs = {};
    m_model.SetProgress({});
    m_model.OnTableConfigsChanged.Raise();
}

void TollgroveMonopolyController::CollectWaitingPrize()
{
    // IsPlanCompleted is false while a tier's prize waits, so the tier's prize is collected first.
    // Nothing is on show from which the goods could fly, hence the empty reference.
    if (m_model.IsTierCompleted() || m_model.IsPlanCompleted())
        CollectPrize(m_model.IsTierCompleted() ? CollectionType::Tier : CollectionType::Plan, {});
}

std::string TollgroveMonopolyController::ClosedMessage() const
{
    return wording::WithWaitingPrizes("The Village Walk has ended.");
}

void TollgroveMonopolyController::ReportEvent(const char* name, int id) const
{
    // Whole percent, rounded down: 50 of 120 left gives 41. A tier without a boss reports 0, which
    // also avoids a division by zero.
    const int health = m_model.bossMaxHealth;
    const int percent = health > 0 ? m_model.BossRemainingHealth() * 100 / health : 0;
    BaseFeature()->ReportEvent(
        name,
        Json::Object(
            {{"diceAmount", m_model.diceAmount}, {"tier", m_model.currentTier}, {"monsterHP", percent}}),
        id);
}

// --- the screen

Task<bool> TollgroveMonopolyController::PrepareScreen()
{
    // A failed request doesn't by itself keep the screen shut: an earlier plan that still runs,
    // with a board or a waiting prize, is enough.
    co_await RequestPlan();
    co_return m_model.IsOn();
}

std::string TollgroveMonopolyController::SkinPath() const
{
    return m_model.activePlan ? m_model.activePlan->assetPaths.loungePath : "";
}

SpritePointer TollgroveMonopolyController::GetSpriteByTier(std::string_view pattern, int tier,
                                                           const SpritePointer& shipped) const
{
    // With 5 tiers, tier 7 becomes (7 - 1) % 5 + 1 = 2, and the loop tries 2, then 1. The max
    // keeps the remainder defined while the progress is empty.
    tier = (tier - 1) % std::max(1, m_model.tiersAmount) + 1; // The bosses come back after the last one.
    for (; tier > 0; --tier)
        if (const auto own = GetSprite(Format(pattern, tier), nullptr))
            return own;
    return shipped;
}

Task<TemplatePointer> TollgroveMonopolyController::FindScreen()
{
    co_return (co_await GetContentContainer<MonopolyContentContainer>())->MonopolyPopupBase();
}

Task<TemplatePointer> TollgroveMonopolyController::FindInfo()
{
    co_return (co_await GetContentContainer<MonopolyContentContainer>())->MonopolyInfoBasePopup();
}

void TollgroveMonopolyController::FillScreen(const Ref<SceneObject>& content)
{
    content->Get<MonopolyLounge>()->Init(this);
    ReportEvent("monopolyLoungeOpen", 708);
}

void TollgroveMonopolyController::OnBack()
{
    // OpenChest holds the lock while the chest is shown, so Leave would do nothing then. Back
    // closes the chest instead.
    if (const auto chest = GetSubView<MonopolyChestView>(true); chest && chest->IsOpen())
        chest->Close();
    else
        Leave();
}

void TollgroveMonopolyController::Leave()
{
    if (!IsInteractable())
        return;
    ReportEvent("ExitMonopoly", 709);
    ExitFeature();
}

// --- a turn

Task<> TollgroveMonopolyController::OnRollDiceClick(bool isAutoRoll)
{
    // The player may have left with a finger on the button.
    if (!IsOpen() || !IsInteractable() || m_model.IsTierCompleted() || m_model.IsPlanCompleted())
        co_return;
    // Raised before the dice are counted, so listeners also hear of a click that only leads to an
    // offer.
    OnRollClick.Raise();
    if (m_model.diceAmount > 0)
        co_return co_await Roll(MonopolyCommands::RollDice());
    if (isAutoRoll) {
        const auto lock = LockInteraction();
        co_await Seconds(pauseAfterLastAutoRoll);
    }
    ReportEvent("MonopolyInsufficentDice", 1270);
    co_await OfferGoods(marketing::Event::InsufficientDiceMonopoly, 0,
                        "You have no rolls left.\nMarked cards in your melds bring more.");
}

Task<> TollgroveMonopolyController::OfferGoods(marketing::Event event, int64_t missing,
                                               std::string withoutOffer)
{
    // If this fails, nothing is shown, not even the message, which is only for an event that has
    // no offer.
    if (!co_await FetchOffers(event, missing))
        co_return;
    if (Host().ims->HasEvent(event))
        Host().ims->TriggerIMSEvent(event, false);
    else
        Host().popup->ShowMessagePopup(withoutOffer);
}

Task<> TollgroveMonopolyController::Roll(Query<MonopolyRollDiceModel> query)
{
    {
        // The inner block releases the lock before OnTurnEnd is raised. A listener that rolled
        // again under the lock would be turned away by OnRollDiceClick.
        const auto lock = LockInteraction();
        auto roll = co_await SendAction(query);
        if (roll && m_model.IsInPrison())
            KeepInPlace(*roll);
        // Checked before anything is counted. The goods of such an answer are still claimed, but
        // no turn is played, and CatchUp brings the real position.
        if (roll && !IsOnBoard(*roll)) {
            OnErrorReceived(query.request.command, "The roll leads to no tile of the board.", {});
            co_await Host().goods->OnGoodsClaimed(roll->goods, nullptr, false);
            CatchUp();
        } else if (roll) {
            // A roll in the last second still counts as doubled if the server's answer says so.
            const bool isDoubled =
                m_model.IsDoublePrizeActive() ||
                (roll->doublePrizeEndDate != 0 && roll->doublePrizeEndDate == m_model.doublePrizeEndDate);
            // The goods belong to the player from now on. What follows only shows them.
            const int rollsLeft = m_model.diceAmount - 1;
            if (!roll->goods.IsEmpty()) // If the player has left, the lobby tells of them.
                co_await Host().goods->OnGoodsClaimed(roll->goods, nullptr, !IsOpen());
            // The second argument is what this roll has won. With 10 rolls before and a balance of
            // 12 in the answer, 9 are left of the old ones, so 3 are still on their way until the
            // screen has shown them.
            m_model.SetDice(roll->diceBalance, roll->diceBalance - rollsLeft);
            // Must be read before the turn is played, because the landing already stores the new
            // damage. Read later, a boss beaten by this roll would look as if there had been no
            // fight.
            const bool fightsBoss = m_model.BossRemainingHealth() > 0;
            co_await UnlessClosed(PlayTurn(*roll, isDoubled));
            FinishTurn(*roll, fightsBoss);
        }
    }
    OnTurnEnd.Raise();
}

// Whom the gate keeps, or whom the fallen price lets out, doesn't walk. The answer may name the tile to which
// the die would have led.
void TollgroveMonopolyController::KeepInPlace(MonopolyRollDiceModel& roll) const
{
    // Equal tiles are the sign by which PlayTurn knows a stay. On tile 7, an answer that names 11
    // and then 7 becomes 7 and 7. Otherwise the character would walk to 11 and be carried back.
    const int place = m_model.playerCurrentTile;
    if (roll.prisonEndDate > Clock::UnixSeconds() || roll.nextNewPlayerTile == place)
        roll.newPlayerTile = roll.nextNewPlayerTile = place;
}

// A new plan has no board until its progress has arrived.
bool TollgroveMonopolyController::IsOnBoard(const MonopolyRollDiceModel& roll) const
{
    // The model's Tile clamps its index, so a wrong tile would otherwise pass unnoticed as the
    // first or last one. On an empty board no tile is valid.
    const auto isTile = [this](int tile) { return tile >= 0 && tile < std::ssize(m_model.tiles); };
    return isTile(roll.newPlayerTile) && isTile(roll.nextNewPlayerTile);
}

Task<> TollgroveMonopolyController::PlayTurn(MonopolyRollDiceModel roll, bool isDoubled)
{
    OnTurnStart.Raise();
    // FinishTurn doesn't store this balance, so it has to be set before the return for a closed
    // screen.
    m_model.goBalance = roll.goBalance; // the bar shows it when the character has reached GO
    if (!IsOpen())
        co_return;

    const auto die = GetSubView<MonopolyDiceRollerView>();
    const auto character = GetSubView<MonopolyPlayerCharacterView>();
    co_await die->RollDiceRoutine(roll.dice1);
    // The stay may also have ended while the die rolled.
    const bool isKept = roll.newPlayerTile == m_model.playerCurrentTile;
    // When this returns false the turn ends here, since the landing would otherwise be played
    // again on the tile where the character already stands.
    if ((isKept || m_model.IsInPrison()) && !co_await TryToLeavePrison(roll))
        co_return die->HideDice();
    co_await character->MoveCharacter(roll.newPlayerTile, MoveType::Regular);
    // One roll can make two moves: to the tile that the die gives, then to where that tile leads.
    // The first tile's type only chooses how the second move looks.
    if (roll.nextNewPlayerTile != roll.newPlayerTile) {
        const bool isSlide = m_model.Tile(roll.newPlayerTile).type == TileType::Banana;
        co_await character->MoveCharacter(roll.nextNewPlayerTile,
                                          isSlide ? MoveType::Banana : MoveType::Teleport);
    }
    die->HideDice();
    co_await HandleTileLanding(roll, isDoubled);
}

// Returns whether the character walks on with this roll.
Task<bool> TollgroveMonopolyController::TryToLeavePrison(MonopolyRollDiceModel roll)
{
    // There are three outcomes. If the answer names another tile, the gate opens and the character
    // walks. If it names the same tile and the stay goes on, only the price changes. If the stay
    // is over, the last reduction is shown and the gate opens, but this roll is used up and the
    // result is still false.
    const bool walksOn = roll.newPlayerTile != m_model.playerCurrentTile;
    m_model.outOfPrisonPrice = roll.outOfPrisonPrice;
    // The stay may only have ended here, because the server's clock is behind.
    const bool isKept =
        roll.prisonEndDate == m_model.prisonEndDate || roll.prisonEndDate > Clock::UnixSeconds();
    if (!walksOn && isKept)
        co_return false;
    if (!walksOn)
        co_await GetSubView<MonopolyPrisonView>()->ShowLastReduction();
    SetPrisonEnd(0);
    co_await ShowWayOut(roll.dice1 == m_model.outOfPrisonRequiredRoll
                            ? Format("A {0}! The gate is open.", roll.dice1)
                            : "The shepherd lets you out.");
    co_return walksOn;
}

Task<> TollgroveMonopolyController::HandleTileLanding(MonopolyRollDiceModel roll, bool isDoubled)
{
    // Only the final tile has an effect. A banana or tunnel on the way was dealt with by the
    // second move in PlayTurn.
    const int tile = roll.nextNewPlayerTile;
    co_await GetSubView<MonopolyBoardView>()->OnTileLand(tile);
    switch (m_model.Tile(tile).type) {
    case TileType::RealGood:
    case TileType::RandomPack:
        // The next roll can begin meanwhile.
        GetSubView<MonopolyPlayerCharacterView>()->OnTileGoodsReceived(roll.goods);
        break;
    case TileType::AttackBoss:
        // Stored ahead of the animation, so the boss view finds the new health when it shows the
        // hit.
        m_model.bossAccumulatedDamage = roll.bossAccumulatedDamage;
        if (m_model.HasBoss())
            co_await GetSubView<MonopolyBossView>()->OnBossHit();
        break;
    case TileType::DoublePrize: {
        // Read before the new date is stored, so a tile that only prolongs a running double prize
        // doesn't start the effect again.
        const bool wasActive = m_model.IsDoublePrizeActive();
        SetDoublePrizeEnd(roll.doublePrizeEndDate);
        if (!wasActive)
            OnDoublePrizeStart.Raise();
        ReportEvent("MonopolyDoubleTile_2x", 1273);
        break;
    }
    case TileType::Prison:
        m_model.outOfPrisonPrice = roll.outOfPrisonPrice;
        SetPrisonEnd(roll.prisonEndDate);
        // The stay may already be over by this device's clock, and then the character isn't shown
        // going in.
        if (!m_model.IsInPrison())
            break;
        co_await GetSubView<MonopolyPrisonView>()->EnterPrisonRoutine();
        ReportEvent("MonopolyEnterPrison", 1271);
        break;
    case TileType::Wheel:
        // Takes the doubling as it was judged when the answer came, since its time may have run
        // out during the walk.
        co_await GetSubView<FeatureWheel>()->InitWithSpinStart(BaseFeature(), isDoubled, m_model.spinGoods,
                                                               roll.spinIndex, roll.goods);
        break;
    default:
        break;
    }
}

// Also runs when the screen has closed, so the model always ends as the server's answer says.
void TollgroveMonopolyController::FinishTurn(const MonopolyRollDiceModel& roll, bool fightsBoss)
{
    m_model.playerCurrentTile = roll.nextNewPlayerTile;
    m_model.bossAccumulatedDamage = roll.bossAccumulatedDamage;
    // The tier is completed here without asking the server. A tier without a boss also has 0
    // health left, and fightsBoss keeps it from being marked.
    if (fightsBoss && m_model.BossRemainingHealth() == 0)
        m_model.tierState = MonopolyProgressModel::completed;
    m_model.outOfPrisonPrice = roll.outOfPrisonPrice;
    SetPrisonEnd(roll.prisonEndDate);
    SetDoublePrizeEnd(roll.doublePrizeEndDate);
    // Without a second argument no rolls are on their way any longer, so the full balance may be
    // shown.
    m_model.SetDice(m_model.diceAmount);
}

void TollgroveMonopolyController::SetDoublePrizeEnd(int64_t date)
{
    // The exchange returns the old date, so the timer restarts only on a change. FinishTurn can
    // thus repeat the date that the landing has already set.
    if (std::exchange(m_model.doublePrizeEndDate, date) != date)
        doublePrizeTimer.StartTimer(date);
}

void TollgroveMonopolyController::SetPrisonEnd(int64_t date)
{
    if (std::exchange(m_model.prisonEndDate, date) != date)
        prisonTimer.StartTimer(date);
}

// --- prizes

Task<> TollgroveMonopolyController::CollectPrize(CollectionType type, Ref<SceneObject> shownGoods)
{
    if (!IsInteractable())
        co_return;
    const auto lock = LockInteraction();
    // Copied before the request, as the model's prizes can be replaced while the answer is
    // awaited. OrPromised receives it as the fallback.
    const TollgroveGoodsList promised =
        type == CollectionType::Tier ? m_model.tierPrizes : m_model.planPrizes;
    // Also read in advance, because the new progress may move currentTier on. CompletePlan comes
    // after that progress, which would otherwise overwrite its result.
    const bool completesPlan = type == CollectionType::Tier && m_model.IsLastTier();
    const auto goods = co_await SendAction(MonopolyCommands::CollectPrize(type));
    if (!goods)
        co_return;
    co_await BaseFeature()->DeliverGoods(shownGoods, goods->OrPromised(promised));
    if (!co_await RequestProgress()) // brings the next boss
        ExitFeature();               // The prize must not be offered again.
    else if (completesPlan)
        m_model.CompletePlan();
}

Task<> TollgroveMonopolyController::OpenChest()
{
    if (!IsInteractable() || !m_model.IsGoBarFull())
        co_return;
    const auto lock = LockInteraction();
    const auto chest = co_await SendAction(MonopolyCommands::GoCompleted());
    if (!chest)
        co_return;
    m_model.SetGoBalance(chest->goBalance);
    // Counted before the goods are credited, so they can't be added twice. With 4 rolls and 3 in
    // the chest the total is 7. If the model still has 4 after crediting, 3 are on their way, and
    // if the host has made it 7, none are.
    int rolls = m_model.diceAmount;
    for (const auto& good : chest->awardedGoods.GetGoodsOfType<GoodMonopolyRoll>())
        rolls += int(good->quantity);
    const auto credited = Host().goods->CreditGoods(chest->awardedGoods);
    m_model.SetDice(rolls, rolls - m_model.diceAmount); // The host has added them if the screen has closed.
    if (IsOpen())
        co_await UnlessClosed(GetSubView<MonopolyChestView>(true)->OpenPrize(*chest, credited));
    else
        co_await Host().goods->FlyGoods(credited, {}); // The lobby tells of it.
    m_model.SetDice(m_model.diceAmount);
}

// --- the sheep pen

Task<> TollgroveMonopolyController::PayGemsToEscapePrison()
{
    if (!IsInteractable() || !m_model.IsInPrison())
        co_return;
    // With a price of 30 and 20 gems, 10 are missing and go into the offer. Nothing is sent to the
    // server in that case.
    if (const int64_t missing = m_model.outOfPrisonPrice - m_model.gemBalance; missing > 0)
        co_return co_await OfferGoods(marketing::Event::InsufficientGemsMonopoly, missing,
                                      "You have too few gems.");
    const auto lock = LockInteraction();
    const auto gems = co_await SendAction(MonopolyCommands::HandleOutOfPrison());
    if (!gems)
        co_return;
    m_model.SetGems(*gems);
    // Price and date are cleared here because LeavePrison only plays the scene and leaves the
    // model as it is.
    m_model.outOfPrisonPrice = 0;
    SetPrisonEnd(0);
    co_await LeavePrison("The gate is open.");
}

Task<> TollgroveMonopolyController::LeavePrison(std::string message)
{
    // PayGemsToEscapePrison calls this with its own lock still held, so the locks have to nest.
    const auto lock = LockInteraction();
    if (IsOpen())
        co_await UnlessClosed(ShowWayOut(message));
}

Task<> TollgroveMonopolyController::ShowWayOut(std::string message)
{
    // This isn't a coroutine: the event and the report happen at the call, and the caller gets the
    // view's task to await.
    OnLeavingPrison.Raise();
    ReportEvent("MonopolyExitPrison", 1272);
    return GetSubView<MonopolyPrisonView>()->GetOutOfPrisonRoutine(message);
}

// --- the guide

Task<> TollgroveMonopolyController::EndFtue()
{
    if (!m_model.dicesAwarded)
        co_return;
    // Cleared before sending, so a second call returns above and the server is told once.
    m_model.dicesAwarded.reset();
    OnMainFtueClose.Raise();
    co_await Send(MonopolyCommands::HandleFtueDone());
}

// --- for testers

Task<> TollgroveMonopolyController::RollCheat(int diceValue)
{
    // Skips the checks of OnRollDiceClick for remaining dice and waiting prizes, but the turn
    // itself runs like that of a normal roll.
    if (!IsInteractable())
        TollgroveLogger::Warn("monopoly controller is currently not interactable");
    else if (IsOpen())
        co_await Roll(MonopolyCommands::SetNextRollValue(diceValue));
}

Task<> TollgroveMonopolyController::Cheat(std::string command, Json body)
{
    // The plan is requested whether or not the command was answered, so the screen follows what
    // the server now holds.
    co_await Send(MonopolyCommands::Cheat(command, body));
    co_await RequestPlan();
}

}
