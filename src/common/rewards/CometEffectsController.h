#pragma once

#include "common/rewards/CometTrail.h"
#include "engine/scene/Routine.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace common {

// The component through which a screen hosts comet flights. The flights end when it is hidden.
class IEffectsController {
public:
    virtual ~IEffectsController() = default;
    virtual Ref<SceneObject> Container() const = 0; // the parent of the flying objects
    // Returns the hidden object that is copied for flights of this name.
    virtual Ref<CometTrail> GetPrefab(const std::string& name) = 0;
};

// Flies small objects, such as coins, one after another along paths that are defined as data. Objects that
// have landed are pooled and reused.
class CometEffectsController : public Owner {
public:
    explicit CometEffectsController(Ref<IEffectsController> host);

    void CreateTrail(const std::string& name);
    // A position of (0, 0), an amount of 0 or an empty action keeps the flight's default.
    void CreateTrail(const std::string& name, Vector2 startPosition, Vector2 endPosition, int cometAmount = 0,
                     std::function<void()> onTrailComplete = {}, std::function<void()> onUnitReached = {});
    void DestroyAllEffects();

    Ref<CometTrail> GetPrefab(const std::string& name);
    Ref<SceneObject> Spawn(const Ref<CometTrail>& prefab);
    void DespawnCoin(const Ref<SceneObject>& unit); // once for each that was spawned

private:
    static Routine Fly(Component& host, Ref<CometEffectsController> effects, Ref<CometTrail> prefab,
                       TrailData trail);

    Ref<IEffectsController> m_iEffectsController;
    std::map<std::string, Ref<CometTrail>> m_cometTrailsPrefabsMap;
    std::map<std::string, std::vector<Ref<SceneObject>>> m_objectPools;
    std::vector<std::pair<Ref<SceneObject>, std::string>> m_spawnedObjects; // with their pool
    std::vector<Routine> m_trails;
};

}
