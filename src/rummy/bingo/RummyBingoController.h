#pragma once

#include "common/goods/IMSGoodsList.h"
#include "features/bingo/BingoTester.h"

namespace rummy {

// Bingo in the card game: it follows the player's balances and tells marketing what happens on its screen.
class RummyBingoController final : public features::bingo::BaseBingoController {
public:
    explicit RummyBingoController(const std::string& restClientHost);

    void ExitFeature() override;
    void TriggerInsufficientGems() override;

protected:
    void TriggerInsufficientBingoBoosterIMSEvent(int id) override;

private:
    void OnGoodsReceived(const IMSGoodsList& goods);
    Ref<SceneObject> CounterOf(GoodsListType kind) const; // on the open screen, or null
    void GoodsExchangeReceived(const GoodsPointer& goods);
    void OnBingoPlanCompleted();
    void SendTierCollectedImsEvent();

    features::bingo::BingoTester m_tester{this};
};

}
