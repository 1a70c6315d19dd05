#pragma once

#include "cardGames/lobby/BalanceCoinTextbox.h"
#include "cardGames/popups/OverlayBase.h"
#include "engine/scene/Template.h"

namespace cardGames {

// Has a handful of coins or the like fly from where they were won to the box that counts them. Each
// flight has an overlay of its own, which goes when the last one has landed.
class CometOverlay : public OverlayBase {
    COMPONENT(CometOverlay)

public:
    struct Flight {
        TemplatePointer comet_prefab{};
        int32_t num_objects = 1;
        Ref<SceneObject> start_object{}; // none: the middle of the screen
        Ref<SceneObject> target_object{};
        // Of half the screen, from its middle.
        std::vector<Vector2> path_points{};
        float initial_delay = 0;
        float between_items_delay = 0;
        float flight_time = 1;
        // Counts up from the first landing to the last.
        Ref<BalanceCoinTextbox> text_object{};
        int64_t amount = 0;
        Ref<motion::Animator> animation_controller{}; // bumps at each landing
        // What is called "Comet" below each swells on the way.
        float comet_scale_factor = 1;
        float comet_scale_timing = 0;
        float comet_scale_delay = 0;
        std::function<void()> CometsFlightDone{};
        std::function<void(const Ref<SceneObject>&)> cometsInstantiated{};
    };
    void FlyComets(Flight flight);
    // To the lobby's box of coins, which counts them. Without such a box it has no target.
    static Flight ToCoinBox();

    // A box of gems, for where the lobby's is out of sight.
    void ShowGemBox(Vector2 offset);
    const Ref<BalanceCoinTextbox>& GemBox() const { return m_gemBox; }
    void BlockRaycasts(); // the player waits for the end

    // While it says true the text stands still, and does not catch up.
    void SetCoinsBlocker(std::function<bool()> blockCoinsUpdate);

private:
    Routine Launch(Flight flight, std::vector<Vector3> way);
    Routine CountUp(Ref<BalanceCoinTextbox> text, int64_t amount, float totalTime, float delay);
    void Land(const Ref<SceneObject>& comet);
    Routine End();

    Ref<SceneObject> m_gemBoxContainer;
    Ref<BalanceCoinTextbox> m_gemBox;
    Ref<SceneObject> m_raycastBlocker;

    int32_t m_num_comets = 0;
    int32_t m_comet_reach_end_counter = 0;
    Ref<motion::Animator> m_animator;
    std::function<void()> m_comets_flight_done;
    std::function<bool()> m_block_adding_coins;
};

}
