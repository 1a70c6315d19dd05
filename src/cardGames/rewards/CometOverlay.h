#pragma once

#include "cardGames/popups/OverlayBase.h"
#include "foundation/BalanceHold.h"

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
        BalanceHold held{}; // The header counts it up from the first landing to the last.
        Ref<motion::Animator> animation_controller{}; // bumps at each landing
        // The child "Comet" of each object grows by this factor during the flight.
        float comet_scale_factor = 1;
        float comet_scale_timing = 0;
        float comet_scale_delay = 0;
        std::function<void()> CometsFlightDone{};
        std::function<void(const Ref<SceneObject>&)> cometsInstantiated{};
    };
    void FlyComets(Flight flight);
    // Return a flight of five coins or gems to their box in the header. Without such a box it has no target.
    static Flight ToCoinBox();
    static Flight ToGemBox();

    // Shows a gem box, for screens on which the lobby's is hidden.
    void ShowGemBox(Vector2 offset);
    void BlockRaycasts(); // blocks input until the end

private:
    Routine Launch(Flight flight, std::vector<Vector3> way);
    Routine CountUp(BalanceHold held, float totalTime, float delay);
    void Land(const Ref<SceneObject>& comet);
    Routine End();

    Ref<SceneObject> m_gemBoxContainer;
    Ref<SceneObject> m_raycastBlocker;

    int32_t m_num_comets = 0;
    int32_t m_comet_reach_end_counter = 0;
    Ref<motion::Animator> m_animator;
    std::function<void()> m_comets_flight_done;
};

}
