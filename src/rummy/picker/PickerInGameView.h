#pragma once

#include "rummy/featureHost/InGameView.h"

namespace rummy {

// The counter of what the player finds in the stock. New items fly to it across the table.
class PickerInGameView final : public InGameView {
    COMPONENT(PickerInGameView)

public:
    void OnRound(bool isFromLoseFocus) override;
    void OnCometAnimationEnded(); // for the clip of the flight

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
    void PlayAward(int awardedItems) override;
    std::string Explain(int itemsPerEvent, int threshold) const override;

private:
    Ref<motion::Animator> m_awardCometAnimator;
    Ref<ui::LabelBase> m_awardCometText;
};

}
