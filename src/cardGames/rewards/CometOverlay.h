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
        TemplatePointer cometPrefab{};
        int32_t numObjects = 1;
        Ref<SceneObject> startObject{}; // none: the middle of the screen
        Ref<SceneObject> targetObject{};
        // Relative to the centre of the screen, as fractions of half its size.
        std::vector<Vector2> pathPoints{};
        float initialDelay = 0;
        float betweenItemsDelay = 0;
        float flightTime = 1;
        BalanceHold held{}; // The header counts it up from the first landing to the last.
        Ref<motion::Animator> animationController{}; // bumps at each landing
        // The child "Comet" of each object grows by this factor during the flight.
        float cometScaleFactor = 1;
        float cometScaleTiming = 0;
        float cometScaleDelay = 0;
        std::function<void()> cometsFlightDone{};
        std::function<void(const Ref<SceneObject>&)> cometsInstantiated{};
    };
    // `showBox` raises the lobby's coin box above the dim layer. With `showGems` a gem box is shown on the
    // overlay itself, at an offset from its corner.
    static Ref<CometOverlay> Open(OverlayClosedDelegate closed = {}, bool showGems = false,
                                  bool showBox = true, Vector2 gemBoxOffset = {});
    // Flies five coins to the header's coin box, which counts up. Without a box the flight completes at once.
    static void FlyStandardCoins(const Ref<SceneObject>& startPoint, BalanceHold credited,
                                 std::function<void()> done = {});

    void FlyComets(Flight flight);
    // Return a flight of five coins or gems to their box in the header. Without such a box it has no target.
    static Flight ToCoinBox();
    static Flight ToGemBox();

    // Shows a gem box, for screens on which the lobby's is hidden.
    void ShowGemBox(Vector2 offset);
    void BlockRaycasts(); // blocks input until the end
    void Close() override;

private:
    Routine Launch(Flight flight, std::vector<Vector3> way);
    Routine CountUp(BalanceHold held, float totalTime, float delay);
    void Land(const Ref<SceneObject>& comet);
    Routine End();

    Ref<SceneObject> m_gemBoxContainer;
    Ref<SceneObject> m_raycastBlocker;

    int32_t m_numComets = 0;
    int32_t m_cometReachEndCounter = 0;
    Ref<motion::Animator> m_animator;
    std::function<void()> m_cometsFlightDone;
};

}
