/*
 * Declares the component that drives the kit's balance, comet and progress bar views, and a
 * checkpoint view for its bar. KitBars plays two parts besides: it is the effects controller that
 * its own CometEffectsController works for, and a coin source. The operations share the references
 * to the views and two running values, the fill and the click count, which last as long as the
 * component.
 */
#pragma once

#include "cardGames/views/BalanceCoinTextbox.h"
#include "cardGames/views/CardGameCometManager.h"
#include "cardGames/views/ProgressView.h"
#include "common/UI_elements/GenericProgressBar.h"
#include "common/controllers/CometEffectsController.h"
#include "common/views/BalanceRoller.h"
#include "common/views/SlidingMaskProgressBar.h"
#include "engine/ui/SliderValueChangingEventPropagator.h"

namespace qa {

// Moves the kit's balances and bars.
class KitBars final : public engine::Component,
                      public common::controllers::IEffectsController,
                      public cardGames::views::CoinSource {
    COMPONENT(KitBars)

public:
    void Earn(int coins);
    void Award(); // as an album does
    void Fly();   // as a flight of one's own
    void Roll();
    void Win(int xp);
    void ShowEnd();
    void Fill();
    void AddPoints(int points);
    void SetCheckpoints();
    void CountClick();

    // The container is this component's own object, not a separate one.
    engine::Ref<engine::SceneObject> _container() const override { return Object(); }
    // The requested name is ignored: whatever is asked for, the answer is the one trail in
    // m_comet.
    engine::Ref<common::views::CometTrail> GetPrefab(const std::string&) override { return m_comet; }

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    void ShowPoints(float points);

    engine::Ref<cardGames::views::BalanceCoinTextbox> m_coins;
    engine::Ref<common::views::CometTrail> m_comet;
    engine::Ref<engine::SceneObject> m_from;
    engine::Ref<common::views::BalanceRoller> m_roller;
    engine::Ref<cardGames::views::ProgressView> m_level;
    engine::Ref<common::views::SlidingMaskProgressBar> m_sliding;
    engine::Ref<common::views::MaskedProgressBar> m_masked;
    engine::Ref<common::UI_elements::GenericProgressBar> m_checkpoints;
    engine::Ref<engine::ui::Label> m_points;
    engine::Ref<engine::ui::Label> m_clicks;
    engine::Ref<engine::ui::SliderValueChangingEventPropagator> m_drag;
    engine::Ref<engine::ui::Label> m_dragText;

    // Receives this while KitBars is still being built. The bases and the members above exist by
    // then, but the references are still empty and the two values below aren't set yet.
    common::controllers::CometEffectsController m_effects{this};
    float m_filled = 0;
    int m_clickCount = 0;
};

// A star on the kit's bar, with its points below it.
class KitCheckpoint final : public engine::Component, public common::UI_elements::CheckpointView {
    COMPONENT(KitCheckpoint)

public:
    void Initialize(const common::UI_elements::ProgressBarCheckpoint& checkpointData) override;

private:
    engine::Ref<engine::ui::Label> m_text;
};

}
