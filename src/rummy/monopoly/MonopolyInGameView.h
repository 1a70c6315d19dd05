/*
 * Lets the shared in-game counter show the board game's items: each override hands the base class
 * one answer of this feature, such as the balance, the threshold, the table's configuration, the
 * sounds or the explaining text.
 */
#pragma once

#include "rummy/featureHost/InGameView.h"

namespace rummy {

// The counter of marked cards beside the game.
class MonopolyInGameView final : public InGameView {
    COMPONENT(MonopolyInGameView)

public:
    void OnRound(bool isFromLoseFocus) override;

protected:
    void OnCreated() override;
    int GetItemBalance() const override;
    int GetNumberOfAwarded() const override;
    int GetInGameItemThreshold() const override;
    const features::TableConfigData* IsGameActive(const RummySitAndGoMatch& match) const override;
    int GetGameEventCode() const override;
    bool IsFeatureOn() const override;
    int GetUnclaimed() const override;
    void PlayEventSound() override;
    void PlayCollectSound() override;
    std::string Explain(int itemsPerEvent, int threshold) const override;
};

}
