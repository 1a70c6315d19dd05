/*
 * Ties the board game to the player's gems, to received goods, to the running match and to the
 * marketing events. The constructor does the wiring: gem changes pass in both directions between
 * the board's model and the game, while changes of the plan, the dice and the tables go out as
 * events. Much depends on the plan being on: without it the remaining time is 0, new rolls are not
 * added to the dice and no table counts as active.
 */
#include "rummy/monopoly/RummyMonopolyController.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/goods/ReceivedGoods.h"
#include "cardGames/rewards/Balances.h"
#include "engine/ui/Theme.h"
#include "features/monopoly/views/MonopolyRollDiceButtonView.h"
#include "foundation/DateUtils.h"
#include "rummy/featureHost/FeatureTables.h"
#include "rummy/featureHost/GoodsFlights.h"
#include "rummy/featureHost/RummyAdapter.h"
#include "rummy/marketing/RummyIMSController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/services/HostedFeature.h"

namespace rummy {

RummyMonopolyController::RummyMonopolyController()
    : m_board(RummyAdapter::Instance()->All(), CommManagerJava::Instance()->GetRestClient().APIServerUrl())
{
    ClaimInstance();
    const auto model = m_board.Model();
    model->OnGemBalanceChange.Add(this, [](int64_t gems) { Balances::Set({.gems = gems}); });
    RummyAdapter::Instance()->GemsChanged.Add(this, [model](int64_t gems) { model->SetGems(gems); });
    model->OnPlanChanged.Add(this, [this] { OnData.Raise(); });
    // MarkOf looks at the table configurations, so its answers may differ after this change
    // although the marked cards are the same.
    model->OnTableConfigsChanged.Add(this, [] { MarkedCards::Changed.Raise(); });
    model->OnDicesAmountChanged.Add(this, [this] { OnData.Raise(); });
    m_board.OnClosePrompt.Add(this, &RummyMonopolyController::OnClosed);
    ReceivedGoods::Added.Add(this, [this](const IMSGoodsList& goods) {
        for (const auto& entry : goods.monopolyRolls)
            AddRolls(entry.amount);
    });
    MarkedCards::Add(this);
    HostedFeature::all.Add(this, "Monopoly",
                           {.controller = &m_board,
                            .goodsExchangeReceived = {this, &RummyMonopolyController::GoodsExchangeReceived},
                            .counterOf = [this](GoodsListType kind) { return CounterOf(kind); },
                            .gemStore = 3,
                            .gemBoxOffset = {-30, -100},
                            .removeOwnItems = [](IMSGoodsList& won) { won.monopolyRolls.clear(); }});
}

void RummyMonopolyController::InitMonopoly()
{
    m_board.RequestPlan();
}

int64_t RummyMonopolyController::RemainingSeconds() const
{
    // The plan's end date is read only while the plan is on. With an end at 1000 and a clock at
    // 940 the result is 60.
    return IsMonopolyOn() ? Model().activePlan->dates.endDate - DateUtils::UnixTimestamp() : 0;
}

void RummyMonopolyController::AddRolls(int64_t rolls)
{
    // SetDice takes the new total and not the increase: 5 owned and 3 more make 8. The dice on
    // their way are passed back unchanged.
    if (IsMonopolyOn())
        m_board.Model()->SetDice(Model().diceAmount + int(rolls), Model().diceOnTheirWay);
}

Ref<SceneObject> RummyMonopolyController::CounterOf(GoodsListType kind)
{
    // The view with the dice is looked up only on an open screen, and only for rolls.
    if (kind != GoodsListType::MonopolyRolls || !m_board.IsOpen())
        return nullptr;
    return m_board.GetSubView<features::monopoly::MonopolyRollDiceButtonView>()->Object();
}

void RummyMonopolyController::GoodsExchangeReceived(const GoodsPointer& goods)
{
    GoodsFlights::ShowItemComet({}, *goods, CounterOf(GoodsListType::MonopolyRolls));
}

// --- matches

void RummyMonopolyController::SetItems(int balance, int threshold)
{
    inGameItemBalance = balance;
    inGameItemThreshold = threshold;
}

void RummyMonopolyController::SetMarkedCards(const CardsList& cards)
{
    // An equal list ends here, so listeners are told only of a real change.
    if (*m_markedCards == cards)
        return;
    *m_markedCards = cards;
    MarkedCards::Changed.Raise();
}

void RummyMonopolyController::AddWonRolls(int rolls)
{
    *m_wonRolls += rolls;
    // The match's own count above grows even while the plan is off, since only AddRolls asks for
    // the plan.
    AddRolls(rolls);
}

const features::TableConfigData* RummyMonopolyController::IsGameActive(const RummySitAndGoMatch& match) const
{
    return IsMonopolyOn() ? FindTableConfig(Model().tableConfigs, match) : nullptr;
}

SpritePointer RummyMonopolyController::MarkOf(Card card) const
{
    // A mark needs three things: the card is in the list, a match is active, and its table has a
    // configuration with event 13. A null sprite stands for no mark.
    if (!m_markedCards->Contains(card))
        return nullptr;
    const auto match = RummyModelManager::Instance()->ActiveRummyMatch();
    const auto* table = match ? IsGameActive(*match) : nullptr;
    return table && table->GetEvent(meldWithCardGin) ? ui::Theme::GetSprite("goods/dice") : nullptr;
}

CardsList RummyMonopolyController::UsedIn(const std::vector<CardsList>& melds)
{
    // Remove both takes a card out of the marked ones and decides whether it is returned. With A
    // and B marked, the melds A C and B give back A and B, and C is passed over.
    CardsList used;
    for (const CardsList& meld : melds)
        for (const Card card : meld)
            if (m_markedCards->Remove(card))
                used.push_back(card);
    return used;
}

// --- the screen

void RummyMonopolyController::OpenPopup()
{
    // The task is not awaited, so the caller does not learn whether the screen opened.
    Open();
}

Task<> RummyMonopolyController::Open()
{
    // The event is triggered only after the board reports that its popup did open.
    if (co_await m_board.OpenPopup())
        IMSController::Instance()->TriggerEvent(IMSController::MonopolyOpened, false);
}

void RummyMonopolyController::OnClosed()
{
    constexpr auto event = IMSController::MonopolyClosed;
    const auto raise = [](bool) { IMSController::Instance()->TriggerWhenFree(event, false); };
    if (const auto marketing = RummyIMSController::Instance()) // the program may be ending
        marketing->IMSPullEvents(event, {this, raise}, false);
}

}
