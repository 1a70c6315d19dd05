#pragma once

#include "cardGames/table/TableBannerView.h"
#include "features/framework/content/TablePlanConfigModel.h"

namespace rummy {

class RummySitAndGoMatch;

// The counter of a feature's items in the strip beside the game. A match brings items, and enough of them
// bring an award, such as a roll of the dice. The template "featureHost/ItemCounter" has its parts.
class InGameView : public Component, public MetaPanel {
    COMPONENT(InGameView)

public:
    void Setup(); // shows the present balance at once
    // Plays the award's animation. The bar fills when that calls OnFinishPumpAnimation.
    void Award(int awardedItems);
    void UpdateUnclaimedCounter();
    void OnTooltipClick();

    // --- for clips
    void OnFinishPumpAnimation();
    void PlayEnterAwardedClipFromAnimation() { PlayEventSound(); }
    void PlayGetAwardedClipFromAnimation() { PlayCollectSound(); }

    bool IsLive() const override;
    void OnRound(bool) override { Setup(); }
    void HideUnclaimedNotification() override;

protected:
    virtual int GetItemBalance() const = 0; // towards the next award
    virtual int GetNumberOfAwarded() const = 0;
    virtual int GetInGameItemThreshold() const = 0; // 0 until the server has told it
    // Returns null if the feature gives nothing at this table.
    virtual const features::TableConfigData* IsGameActive(const RummySitAndGoMatch& match) const = 0;
    virtual int GetGameEventCode() const = 0; // of the event that brings items
    virtual bool IsFeatureOn() const = 0;
    virtual int GetUnclaimed() const = 0; // awards that wait in the feature
    virtual void PlayEventSound() = 0;
    virtual void PlayCollectSound() = 0;
    virtual void PlayAward(int awardedItems);

    void OnCreated() override;
    void OnDisabled() override;

    // Writes the tooltip: how many items an event at this table brings, and how many are needed for an award.
    virtual std::string Explain(int itemsPerEvent, int threshold) const = 0;

    Ref<motion::Animator> m_animator;

private:
    const features::TableConfigData* TableConfig() const;
    void SetView();
    void SetBalance(float balance);
    Routine AnimateProgress();
    void ToggleTooltip();
    void OnClose();

    float m_fillSpeed = 5; // in items per second
    int m_oldItemBalance = 0;
    Routine m_fill;
};

}
