/*
 * Declares the page that shows balances and bars in motion, and the view of a checkpoint on one of
 * them. KitBars is also the effects controller of its own m_effects: that member is given this
 * object, from which it can ask for the container and for the trail to fly. The checkpoint view
 * gets its data through Initialize.
 */
#pragma once

#include "cardGames/lobby/BalanceCoinTextbox.h"
#include "cardGames/lobby/ProgressView.h"
#include "cardGames/rewards/CardGameCometManager.h"
#include "common/rewards/CometEffectsController.h"
#include "common/widgets/BalanceRoller.h"
#include "common/widgets/GenericProgressBar.h"
#include "common/widgets/SlidingMaskProgressBar.h"
#include "engine/ui/SliderValueChangingEventPropagator.h"

namespace qa {

// Animates the kit's balances and bars.
class KitBars final : public Component, public IEffectsController, public CoinSource {
    COMPONENT(KitBars)

public:
    void Earn(int coins);
    void Award(); // as an album does
    void Fly();   // as a custom flight
    void Roll();
    // Adds experience to the player and animates the level bar from the former state to the new
    // one.
    void Win(int xp);
    void ShowEnd();
    void Fill();
    void AddPoints(int points);
    void SetCheckpoints();
    void CountClick();

    Ref<SceneObject> Container() const override { return Object(); }
    // Answers with the same trail for any name, so the "coins" that Fly asks for needs no entry
    // anywhere.
    Ref<CometTrail> GetPrefab(const std::string&) override { return m_comet; }

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    void ShowPoints(float points);

    Ref<BalanceCoinTextbox> m_coins;
    Ref<CometTrail> m_comet;
    Ref<SceneObject> m_from;
    Ref<BalanceRoller> m_roller;
    Ref<ProgressView> m_level;
    Ref<SlidingMaskProgressBar> m_sliding;
    Ref<MaskedProgressBar> m_masked;
    Ref<GenericProgressBar> m_checkpoints;
    Ref<ui::Label> m_points;
    Ref<ui::Label> m_clicks;
    Ref<ui::SliderValueChangingEventPropagator> m_drag;
    Ref<ui::Label> m_dragText;

    // Receives this object while it is still being built. Members are set up in the order of their
    // declaration, so those above are ready by then and those below are not.
    CometEffectsController m_effects{this};
    // Where the last call of Fill ended. It may go past 1, which makes the next call start again
    // from 0.
    float m_filled = 0;
    int m_clickCount = 0;
};

// A star on the kit's bar, with its points below it.
class KitCheckpoint final : public Component, public CheckpointView {
    COMPONENT(KitCheckpoint)

public:
    void Initialize(const ProgressBarCheckpoint& checkpointData) override;

private:
    Ref<ui::Label> m_text;
};

}
