#pragma once

#include "cardGames/views/BalanceCoinTextbox.h"
#include "cardGames/views/OverlayBase.h"
#include "engine/scene/Template.h"

namespace cardGames::views {

// Has a handful of coins or the like fly from where they were won to the box that counts them. Each
// flight has an overlay of its own, which goes when the last one has landed.
class CometOverlay : public OverlayBase {
    COMPONENT(CometOverlay)

public:
    struct Flight {
        engine::TemplatePointer comet_prefab{};
        int32_t num_objects = 1;
        engine::Ref<engine::SceneObject> start_object{}; // none: the middle of the screen
        engine::Ref<engine::SceneObject> target_object{};
        // Of half the screen, from its middle.
        std::vector<engine::Vector2> path_points{};
        float initial_delay = 0;
        float between_items_delay = 0;
        float flight_time = 1;
        // Counts up from the first landing to the last.
        engine::Ref<BalanceCoinTextbox> text_object{};
        int64_t amount = 0;
        engine::Ref<engine::motion::Animator> animation_controller{}; // bumps at each landing
        // What is called "Comet" below each swells on the way.
        float comet_scale_factor = 1;
        float comet_scale_timing = 0;
        float comet_scale_delay = 0;
        std::function<void()> CometsFlightDone{};
        std::function<void(const engine::Ref<engine::SceneObject>&)> cometsInstantiated{};
    };
    void FlyComets(Flight flight);
    // To the lobby's box of coins, which counts them. Without such a box it has no target.
    static Flight ToCoinBox();

    // A box of gems, for where the lobby's is out of sight.
    void ShowGemBox(engine::Vector2 offset);
    const engine::Ref<BalanceCoinTextbox>& GemBox() const { return m_gemBox; }
    void BlockRaycasts(); // the player waits for the end

    // While it says true the text stands still, and does not catch up.
    void SetCoinsBlocker(std::function<bool()> blockCoinsUpdate);

private:
    engine::Routine Launch(Flight flight, std::vector<engine::Vector3> way);
    engine::Routine CountUp(engine::Ref<BalanceCoinTextbox> text, int64_t amount, float totalTime,
                            float delay);
    void Land(const engine::Ref<engine::SceneObject>& comet);
    engine::Routine End();

    engine::Ref<engine::SceneObject> m_gemBoxContainer;
    engine::Ref<BalanceCoinTextbox> m_gemBox;
    engine::Ref<engine::SceneObject> m_raycastBlocker;

    int32_t m_num_comets = 0;
    int32_t m_comet_reach_end_counter = 0;
    engine::Ref<engine::motion::Animator> m_animator;
    std::function<void()> m_comets_flight_done;
    std::function<bool()> m_block_adding_coins;
};

}
