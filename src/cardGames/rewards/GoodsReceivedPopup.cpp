#include "cardGames/rewards/GoodsReceivedPopup.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/rewards/CoinFlight.h"
#include "cardGames/store/PurchaseController.h"
#include "common/goods/GoodsListPanelsView.h"

namespace cardGames {

REGISTER_COMPONENT(GoodsReceivedPopup, m_goods, m_title, m_okButton, m_gemComet, BT_button_clicked)

void GoodsReceivedPopup::InitGoodsWithCoinsReceived(bool shouldShowComet, const Goods& goods, bool isRecovery,
                                                    const Title& title)
{
    ShowGoods(goods, isRecovery, title);
    m_flyingCoins = shouldShowComet ? goods->CoinsValue() : 0;
}

void GoodsReceivedPopup::InitGoodsReceived(int64_t gemsReceived, const Goods& goods, bool isRecovery,
                                           const Title& title)
{
    ShowGoods(goods, isRecovery, title);
    m_flyingGems = gemsReceived;
}

void GoodsReceivedPopup::ShowGoods(const Goods& goods, bool isRecovery, const Title& title)
{
    if (IsGameSceneActive())
        PopupManager::Instance()->RemovePopups<GoodsReceivedPopup>();
    if (const auto purchases = PurchaseController::Instance())
        purchases->LastGoodsList.clear();
    PlaySoundFor(*goods);
    m_goods->SetData(goods, true, true, false);
    if (isRecovery)
        m_title->SetText("Purchase restored!");
    else if (title)
        m_title->SetText(*title);
}

void GoodsReceivedPopup::OnEnterAnimDone()
{
    BonusPopup::OnEnterAnimDone();
    // Nothing flies again when the popup comes back from behind another.
    const int64_t coins = std::exchange(m_flyingCoins, 0);
    const int64_t gems = std::exchange(m_flyingGems, 0);
    const auto& gemBox = CardGamesPopupManager::Instance()->Lobby_Gems;
    if (coins > 0)
        CoinFlight::Purchase.Fly(m_coinsEmitter, coins, {this, &GoodsReceivedPopup::ShowOkButton});
    else if (gems > 0 && gemBox && gemBox->IsShown())
        GenerateGemsComet(gems);
    else
        ShowOkButton();
}

void GoodsReceivedPopup::GenerateGemsComet(int64_t gems)
{
    const auto popups = CardGamesPopupManager::Instance();
    const auto& counter = popups->Lobby_Gems_Balance;
    // The header may have shown the new balance already, so the count starts from the old one.
    counter->SetAmount(SignedInPlayer()->GetGemBalance() - gems);

    CometOverlay::Flight flight = CometOverlay::ToCoinBox();
    flight.comet_prefab = m_gemComet;
    flight.num_objects = int(std::min<int64_t>(gems, flight.num_objects));
    flight.start_object = m_coinsEmitter;
    flight.target_object = counter->Coin_box_target();
    flight.text_object = counter;
    flight.amount = SignedInPlayer()->GetGemBalance() - counter->Amount();
    flight.animation_controller = nullptr;
    CoinFlight::Purchase.Fly(std::move(flight), {this, &GoodsReceivedPopup::ShowOkButton});
    popups->SetGemOnTop(true);
}

}
