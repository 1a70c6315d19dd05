/*
 * Connects the mini game with the player's gems, received goods, offers and marketing events. The
 * constructor does the wiring: gem changes pass in both directions, and changes of the model or
 * the plan are gathered into OnData, which tells listeners to ask again. A shortage of gems leads
 * to the offers and, failing these, to the cashier or a plain message.
 */
#include "rummy/miniGame/RummyMiniGameController.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/goods/ReceivedGoods.h"
#include "cardGames/marketing/store/IMSCashierPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/rewards/Balances.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "common/services/LocalDataController.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"
#include "rummy/featureHost/FeatureAdapter.h"
#include "rummy/featureHost/RummyAdapter.h"

namespace rummy {

RummyMiniGameController::RummyMiniGameController()
    : m_miniGame(MiniGameRummyAdapter::Instance()->All(),
                 CommManagerJava::Instance()->GetRestClient().APIServerUrl())
{
    ClaimInstance();
    const auto model = m_miniGame.Model();
    // This listener and the next mirror each other: a change of gems in the mini game reaches the
    // player's balance, and one made elsewhere reaches the model.
    model->OnItemCurrencyBalanceChanged.Add(this, [](int64_t gems) { Balances::Set({.gems = gems}); });
    RummyAdapter::Instance()->GemsChanged.Add(
        this, [model](int64_t gems) { model->UpdateItemCurrencyBalance(gems); });
    model->OnRefreshModel.Add(this, [this] { OnData.Raise(); });
    model->OnStateChanged.Add(this, [this] { OnData.Raise(); });               // the summit was reached
    model->OnMainCurrencyBalanceChanged.Add(this, [this] { OnData.Raise(); }); // a ticket was spent
    m_miniGame.OnPlanChanged.Add(this, [this] { OnData.Raise(); });
    m_miniGame.OnInsufficientGems.Add(this, &RummyMiniGameController::OfferGems);
    m_miniGame.OnClosePrompt.Add(this, &RummyMiniGameController::MiniGameQuitEvent);
    ReceivedGoods::Added.Add(this, &RummyMiniGameController::AddTickets);

    LocalDataController::Instance()->AddRemoteSettingsLoadedListener(this,
                                                                     &RummyMiniGameController::ReadSettings);
}

void RummyMiniGameController::ReadSettings()
{
    // With the default of 6, the stage has index 5 and the limit becomes 4.
    constexpr int distance = 2; // the setting counts stages from 1, and the flag stands above the limit
    m_miniGame.Model()->minRecordStage =
        LocalDataController::Instance()->GetSettingAsInt("MiniGame_MinRecordStage", 6) - distance;
}

void RummyMiniGameController::Initialize()
{
    m_miniGame.SendMiniGameGetActivePlansCommand();
}

int64_t RummyMiniGameController::GetRemainingSeconds() const
{
    // Negative once the end date has passed, so callers must not take it for a duration without
    // testing it.
    return m_miniGame.Model()->endDate - DateUtils::UnixTimestamp();
}

void RummyMiniGameController::AddTickets(const IMSGoodsList& goods)
{
    const auto model = m_miniGame.Model();
    int64_t tickets = model->mainCurrency.balance;
    for (const auto& entry : goods.tickets)
        tickets += entry.amount;
    // With 8 tickets, room for 10 and a gift of 5, the balance becomes 10 and the rest is lost.
    // Without an active plan, or with the tickets full, nothing is added, but OnData is raised
    // even then.
    if (!goods.tickets.empty() && IsActive() && !model->AreTicketsFull())
        model->UpdateMainCurrencyBalance(std::min(tickets, model->mainCurrencyMaxCapacity));
    OnData.Raise();
}

// --- the screen

void RummyMiniGameController::OpenMiniGame()
{
    m_miniGame.OpenPopup();
}

Task<> RummyMiniGameController::OpenMiniGameInfo()
{
    co_await m_miniGame.OpenPopup();
    // The screen may not have opened, or may be closed again, when the wait ends; the info would
    // then have nothing to lie on.
    if (IsOpen())
        m_miniGame.OpenInfo();
}

void RummyMiniGameController::MiniGameQuitEvent()
{
    const auto marketing = IMSController::Instance();
    // Whoever sets the flag to false silences one closing only, as the exchange sets it to true
    // again. It stands first in the condition so that this happens even without a marketing
    // controller.
    if (std::exchange(triggerCloseEventOnClose, true) && marketing)
        marketing->TriggerWhenFree(IMSController::MinigameClose, false);
}

void RummyMiniGameController::OfferGems(int64_t missing)
{
    CreateInsufficientFundsIMSPopup(missing);
}

Task<> RummyMiniGameController::CreateInsufficientFundsIMSPopup(int64_t missing)
{
    constexpr auto event = IMSController::InsufficientGems;
    // If the fetch reports failure, the player is shown nothing here, neither cashier nor message.
    if (!co_await m_miniGame.FetchOffers(event, missing))
        co_return;
    const auto adapter = MiniGameRummyAdapter::Instance();
    // An offer for the event goes first; the cashier is opened only without one, and only if it
    // sells gems.
    if (adapter->HasEvent(event))
        co_return adapter->TriggerIMSEvent(event, true);
    LogWarning("Mini game - nothing is offered to a player without gems");
    if (IMSCashierPopup::SellsGems())
        IMSCashierPopup::OpenGems();
    else
        adapter->ShowMessagePopup(Format("You are {0} short.", wording::Count(missing, "gem")));
}

}
