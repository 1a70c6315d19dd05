#pragma once

#include "common/views/CometTrail.h"
#include "engine/core/Routine.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace common::controllers {

// What a screen gives to have things fly over it. A component: flights end when it is hidden.
class IEffectsController {
public:
    virtual ~IEffectsController() = default;
    virtual engine::Ref<engine::SceneObject> _container() const = 0; // what flies is put below it
    // The thing that flies in flights of this name. It is hidden and copied.
    virtual engine::Ref<views::CometTrail> GetPrefab(const std::string& name) = 0;
};

// Has small things fly, one after another, on ways that are data. Those that have landed fly again.
class CometEffectsController : public engine::Owner {
public:
    explicit CometEffectsController(engine::Ref<IEffectsController> host);

    void CreateTrail(const std::string& name);
    // Places of (0, 0), amounts of 0 and empty actions leave the flight as it is.
    void CreateTrail(const std::string& name, engine::Vector2 startPosition, engine::Vector2 endPosition,
                     int cometAmount = 0, std::function<void()> onTrailComplete = {},
                     std::function<void()> onUnitReached = {});
    void DesroyAllEffects();

    engine::Ref<views::CometTrail> GetPrefab(const std::string& name);
    engine::Ref<engine::SceneObject> Spawn(const engine::Ref<views::CometTrail>& prefab);
    void DespawnCoin(const engine::Ref<engine::SceneObject>& unit); // once for each that was spawned

private:
    static engine::Routine Fly(engine::Component& host, engine::Ref<CometEffectsController> effects,
                               engine::Ref<views::CometTrail> prefab, views::TrailData trail);

    engine::Ref<IEffectsController> _iEffectsController;
    std::map<std::string, engine::Ref<views::CometTrail>> cometTrailsPrefabsMap;
    std::map<std::string, std::vector<engine::Ref<engine::SceneObject>>> objectPools;
    std::vector<std::pair<engine::Ref<engine::SceneObject>, std::string>> spawnedObjects; // with their pool
    std::vector<engine::Routine> m_trails;
};

}
