/*
 * Launches copies of a template object one by one along a path and keeps landed copies for reuse.
 * CreateTrail merges the caller's values into a copy of the template's data and starts the Fly
 * routine, which takes each unit from Spawn and gives it back through DespawnCoin on landing. A
 * unit in flight is listed in m_spawnedObjects; a landed one waits in the pool of its template's
 * prefabName. DestroyAllEffects cuts this short and returns the units that are still flying.
 */
#include "common/rewards/CometEffectsController.h"

#include "engine/core/Console.h"
#include "engine/data/Format.h"
#include "engine/data/Random.h"
#include "engine/motion/Sequence.h"
#include "engine/scene/Template.h"

namespace common {

CometEffectsController::CometEffectsController(Ref<IEffectsController> host)
    : m_iEffectsController(std::move(host))
{
    if (!m_iEffectsController)
        engine::console::Error("The coin trails have no host");
}

Ref<CometTrail> CometEffectsController::GetPrefab(const std::string& name)
{
    // A failed lookup leaves a null entry, so the host is asked again next time. A found template
    // is hidden at once, because only its copies are to be seen.
    Ref<CometTrail>& prefab = m_cometTrailsPrefabsMap[name];
    if (!prefab && (prefab = m_iEffectsController->GetPrefab(name)))
        prefab->Object()->SetActive(false);
    return prefab;
}

void CometEffectsController::CreateTrail(const std::string& name)
{
    CreateTrail(name, {}, {});
}

void CometEffectsController::CreateTrail(const std::string& name, Vector2 startPosition, Vector2 endPosition,
                                         int cometAmount, std::function<void()> onTrailComplete,
                                         std::function<void()> onUnitReached)
{
    const Ref<CometTrail> prefab = GetPrefab(name);
    if (!prefab)
        return engine::console::Error(Format("The host has no template for the coin trail {0}", name));
    TrailData trail = prefab->GetTrailData();
    if (startPosition != Vector2())
        trail.startCorner = startPosition;
    if (endPosition != Vector2()) {
        // The end position replaces the first waypoint and leaves later ones alone. The resize
        // makes one if the path has none.
        trail.waypoints.resize(std::max<size_t>(trail.waypoints.size(), 1));
        trail.waypoints.front() = {endPosition.x, endPosition.y, 0};
    }
    if (cometAmount > 0)
        trail.coinAmount = cometAmount;
    if (onTrailComplete)
        trail.onTrailComplete = std::move(onTrailComplete);
    if (onUnitReached)
        trail.onUnitReached = std::move(onUnitReached);
    std::erase_if(m_trails, [](const Routine& each) { return !each.IsRunning(); });
    m_trails.push_back(Fly(*m_iEffectsController.As<Component>(), this, prefab, std::move(trail)));
}

Routine CometEffectsController::Fly(Component&, Ref<CometEffectsController> effects, Ref<CometTrail> prefab,
                                    TrailData trail)
{
    auto& random = engine::data::Random::Shared();
    // The controller may be gone after a wait, so it is checked before each launch. With 5 units,
    // a delay of 0.1 and a duration of 1, the last unit starts at about 0.4 and lands at about
    // 1.4.
    for (int i = 0; i < trail.coinAmount && effects; ++i) {
        const Ref<SceneObject> unit = effects->Spawn(prefab);
        unit->SetPosition({trail.startCorner.x + random.Between(0, trail.startSize.x),
                           trail.startCorner.y + random.Between(0, trail.startSize.y), 0});
        unit->SetLocalScale(trail.coinStartScale);
        motion::Sequence(&*unit)
            .Append(motion::Scale(unit, trail.coinMidScale, trail.duration / 2))
            .Append(motion::Scale(unit, trail.coinEndScale, trail.duration / 2))
            .Ease(trail.coinScaleEase)
            .Play();

        // Holds copies of the callbacks because the routine, and the trail in it, can end before
        // the last unit lands. Only the last unit carries the completion call.
        const auto land = [effects, unit, reached = trail.onUnitReached,
                           complete = i == trail.coinAmount - 1 ? trail.onTrailComplete : nullptr] {
            if (reached)
                reached();
            if (complete)
                complete();
            if (effects)
                effects->DespawnCoin(unit);
        };
        motion::Follow(unit, trail.waypoints, trail.duration, trail.pathType)
            .Ease(trail.ease)
            .Then(&*unit, land);
        co_await Seconds(trail.unitDelay);
    }
}

Ref<SceneObject> CometEffectsController::Spawn(const Ref<CometTrail>& prefab)
{
    auto& pool = m_objectPools[prefab->prefabName];
    std::erase(pool, nullptr);
    const Ref<SceneObject> container = m_iEffectsController->Container();
    Ref<SceneObject> unit;
    if (pool.empty()) {
        unit = Copy(*prefab->Object(), container.Get());
    } else {
        unit = pool.back();
        pool.pop_back();
        unit->SetParent(container.Get());
    }
    unit->SetActive(true);
    m_spawnedObjects.emplace_back(unit, prefab->prefabName);
    return unit;
}

void CometEffectsController::DespawnCoin(const Ref<SceneObject>& unit)
{
    // A unit that was already returned has no entry here, so it cannot enter the pool twice.
    const auto spawned = std::ranges::find_if(
        m_spawnedObjects, [&](const auto& each) { return each.first && each.first == unit; });
    if (spawned == m_spawnedObjects.end())
        return;
    unit->SetActive(false);
    m_objectPools[spawned->second].push_back(unit);
    m_spawnedObjects.erase(spawned);
}

void CometEffectsController::DestroyAllEffects()
{
    m_trails.clear();
    // Loops over a copy because DespawnCoin erases from the list.
    for (const auto& [unit, pool] : std::vector(m_spawnedObjects)) {
        motion::StopAllOf(unit.Get());
        DespawnCoin(unit);
    }
    // Drops the entries of destroyed units, which DespawnCoin does not match.
    m_spawnedObjects.clear();
}

}
