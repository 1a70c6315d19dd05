/*
 * Keeps the current World's list of scenes and chooses which one receives new root objects. The
 * first entry is the kept scene, and KeptScene needs it to exist. activeScene is where roots go
 * now, while announcedScene is the one last passed to ActiveSceneChanged, so the temporary switch
 * in Fill stays silent.
 */
#include "engine/scene/Scene.h"

#include "engine/scene/WorldParts.h"

namespace engine {

namespace {

std::vector<std::unique_ptr<Scene>>& Scenes()
{
    return World::Current().GetParts().scenes;
}

}

Scene::Scene(std::string name, int number) : m_name(std::move(name)), m_number(number) {}
Scene::~Scene() = default;

std::vector<Ref<SceneObject>> Scene::Roots() const
{
    std::vector<Ref<SceneObject>> roots;
    for (const auto& root : m_roots)
        roots.push_back(root.get());
    return roots;
}

Scene& ActiveScene()
{
    return *World::Current().GetParts().activeScene;
}
Scene& KeptScene()
{
    return *Scenes().front();
}
void SetActiveScene(Scene& scene)
{
    auto& parts = World::Current().GetParts();
    parts.activeScene = &scene;
    if (std::exchange(parts.announcedScene, &scene) != &scene)
        parts.ActiveSceneChanged.Raise(&scene);
}

Event<Scene*>& OnActiveSceneChanged()
{
    return World::Current().GetParts().ActiveSceneChanged;
}

// If make activates another scene, that choice stays; otherwise the scene that was active before
// returns.
void Scene::Fill(const std::function<void()>& make)
{
    auto& active = World::Current().GetParts().activeScene;
    Scene* const before = std::exchange(active, this);
    make();
    if (active == this)
        active = before;
}

std::vector<Scene*> LoadedScenes()
{
    std::vector<Scene*> scenes;
    for (size_t i = 1; i < Scenes().size(); ++i)
        scenes.push_back(Scenes()[i].get());
    return scenes;
}

Scene& AddScene(std::string name, int number)
{
    return *Scenes().emplace_back(std::make_unique<Scene>(std::move(name), number));
}

void RemoveScene(Scene& scene)
{
    for (const auto& root : scene.Roots())
        Destroy(root);
    auto& parts = World::Current().GetParts();
    const bool wasActive = parts.activeScene == &scene;
    // Forgetting the pointer lets a later scene at the same address still be announced.
    if (parts.announcedScene == &scene)
        parts.announcedScene = nullptr;
    std::erase_if(Scenes(), [&](const auto& loaded) { return loaded.get() == &scene; });
    // The last scene in the list takes over without an event, so the list must not be empty here.
    if (wasActive)
        parts.activeScene = Scenes().back().get();
}

std::vector<Ref<SceneObject>> AllRoots()
{
    std::vector<Ref<SceneObject>> roots;
    for (const auto& scene : Scenes())
        for (auto& root : scene->Roots())
            roots.push_back(std::move(root));
    return roots;
}

}
