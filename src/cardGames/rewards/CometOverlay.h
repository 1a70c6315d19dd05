#pragma once

#include "cardGames/lobby/BalanceCoinTextbox.h"
#include "cardGames/popups/OverlayBase.h"
#include "engine/scene/Template.h"

namespace cardGames {

// Flies a few coins or similar objects from where they were won to the box that counts them. Each flight has
// its own overlay, which closes when the last one has landed.
class CometOverlay : public OverlayBase {
    COMPONENT(CometOverlay)

public:
    struct Flight {
        TemplatePointer comet_prefab{};
        int32_t num_objects = 1;
        Ref<SceneObject> start_object{}; // none: the middle of the screen
        Ref<SceneObject> target_object{};
        // Relative to the centre of the screen, as fractions of half its size.
        std::vector<Vector2> path_points{};
        float initial_delay = 0;
        float between_items_delay = 0;
        float flight_time = 1;
        // Counts up from the first landing to the last.
        Ref<BalanceCoinTextbox> text_object{};
        int64_t amount = 0;
        Ref<motion::Animator> animation_controller{}; // bumps at each landing
        // The child "Comet" of each object grows by this factor during the flight.
        float comet_scale_factor = 1;
        float comet_scale_timing = 0;
        float comet_scale_delay = 0;
        std::function<void()> CometsFlightDone{};
        std::function<void(const Ref<SceneObject>&)> cometsInstantiated{};
    };
    void FlyComets(Flight flight);
    // Returns a flight to the lobby's coin box, which counts the coins. Without such a box it has no target.
    static Flight ToCoinBox();

    // Shows a gem box, for screens on which the lobby's is hidden.
    void ShowGemBox(Vector2 offset);
    const Ref<BalanceCoinTextbox>& GemBox() const { return m_gemBox; }
    void BlockRaycasts(); // blocks input until the end

    // While the predicate is true the text is not updated, and it does not catch up afterwards.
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
