#pragma once

#include "common/rewards/CometTrail.h"
#include "engine/core/Routine.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace common {

// What a screen gives to have things fly over it. A component: flights end when it is hidden.
class IEffectsController {
public:
    virtual ~IEffectsController() = default;
    virtual Ref<SceneObject> _container() const = 0; // what flies is put below it
    // The thing that flies in flights of this name. It is hidden and copied.
    virtual Ref<CometTrail> GetPrefab(const std::string& name) = 0;
};

// Has small things fly, one after another, on ways that are data. Those that have landed fly again.
class CometEffectsController : public Owner {
public:
    explicit CometEffectsController(Ref<IEffectsController> host);

    void CreateTrail(const std::string& name);
    // Places of (0, 0), amounts of 0 and empty actions leave the flight as it is.
    void CreateTrail(const std::string& name, Vector2 startPosition, Vector2 endPosition, int cometAmount = 0,
                     std::function<void()> onTrailComplete = {}, std::function<void()> onUnitReached = {});
    void DesroyAllEffects();

    Ref<CometTrail> GetPrefab(const std::string& name);
    Ref<SceneObject> Spawn(const Ref<CometTrail>& prefab);
    void DespawnCoin(const Ref<SceneObject>& unit); // once for each that was spawned

private:
    static Routine Fly(Component& host, Ref<CometEffectsController> effects, Ref<CometTrail> prefab,
                       TrailData trail);

    Ref<IEffectsController> _iEffectsController;
    std::map<std::string, Ref<CometTrail>> cometTrailsPrefabsMap;
    std::map<std::string, std::vector<Ref<SceneObject>>> objectPools;
    std::vector<std::pair<Ref<SceneObject>, std::string>> spawnedObjects; // with their pool
    std::vector<Routine> m_trails;
};

}
