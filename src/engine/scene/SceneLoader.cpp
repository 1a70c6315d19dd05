/*
 * Turns scene files into live scenes across frames. Load and LoadOnTop go through Begin, which
 * shares a SceneLoad with the coroutine Run; the caller watches the progress there and may hold
 * back activation. Run adds the scene, removes the others if it replaces them, and only then makes
 * the roots, from templates that KeepReady has stored or that are read on the spot.
 */
#include "engine/scene/SceneLoader.h"

#include "engine/content/Assets.h"
#include "engine/core/Console.h"
#include "engine/core/Jobs.h"
#include "engine/data/Xml.h"
#include "engine/scene/Template.h"

#include <algorithm>
#include <map>

namespace engine {

namespace {

std::vector<std::string> names;

using Roots = std::vector<TemplatePointer>;

std::map<std::string, Roots, std::less<>>& Ready()
{
    static std::map<std::string, Roots, std::less<>> ready;
    return ready;
}

// An Error ends the reading, but roots read before it are still returned, and the problems go to
// the console.
Roots ReadRoots(const std::string& name)
{
    const std::string file = "scenes/" + name + ".xml";
    const auto text = content::ReadAsset(file);
    if (!text) {
        console::Error("no scene " + file);
        return {};
    }
    Roots roots;
    std::vector<std::string> problems;
    try {
        for (const auto& element : data::ParseXml(*text, file).children)
            roots.push_back(
                std::make_shared<const Template>(name, Template::ReadDraft(element, problems), problems));
    } catch (const Error& error) {
        problems.push_back(error.what());
    }
    for (const std::string& problem : problems)
        console::Error(problem);
    return roots;
}

void MakeRoots(const std::string& name)
{
    const auto ready = Ready().find(name);
    for (const TemplatePointer& root : ready == Ready().end() ? ReadRoots(name) : ready->second)
        root->Make();
}

}

// The scene of kept objects owns this task, because all other scenes may be unloaded while it runs.
Task<> SceneLoader::Run(Scene&, std::shared_ptr<SceneLoad> load, std::string name, bool replace)
{
    co_await NextFrame();
    load->m_progress = 0.9f;
    const auto allowed = [load = load.get()] { return load->m_allowed; };
    co_await Until(allowed);

    // With the names "Menu" and "Level", "Level" gets number 1 and an unlisted name gets -1.
    const auto number = std::ranges::find(names, name);
    // The new scene is added before others are removed, because RemoveScene falls back to the last
    // scene in the list.
    Scene& scene = AddScene(name, number == names.end() ? -1 : int(number - names.begin()));
    if (replace) {
        for (Scene* other : LoadedScenes())
            if (other != &scene)
                RemoveScene(*other);
    }
    scene.Fill([&] { MakeRoots(name); });
    // Scene and progress are set before OnDone, so its handlers see a finished load.
    load->m_scene = &scene;
    load->m_progress = 1;
    load->OnDone.Raise();
    if (replace)
        SetActiveScene(scene);
}

void SceneLoader::SetNames(std::vector<std::string> all)
{
    names = std::move(all);
}

const std::vector<std::string>& SceneLoader::Names()
{
    return names;
}

std::string SceneLoader::NameOf(int number)
{
    return number >= 0 && size_t(number) < names.size() ? names[size_t(number)] : "";
}

void SceneLoader::KeepReady(const std::string& name)
{
    // A failed read is stored as an empty list too, and is not tried again.
    if (!Ready().contains(name))
        Ready().emplace(name, ReadRoots(name));
}

std::shared_ptr<SceneLoad> SceneLoader::Begin(std::string_view name, bool replace)
{
    auto load = std::make_shared<SceneLoad>();
    Run(KeptScene(), load, std::string(name), replace);
    return load;
}

std::shared_ptr<SceneLoad> SceneLoader::LoadOnTop(std::string_view name)
{
    return Begin(name, false);
}
std::shared_ptr<SceneLoad> SceneLoader::Load(std::string_view name)
{
    return Begin(name, true);
}

void SceneLoader::Unload(std::string_view name)
{
    // The name is copied because the view may be gone when the call runs. A scene that has been
    // removed by then is ignored.
    Post([name = std::string(name)] {
        if (Scene* scene = Find(name))
            RemoveScene(*scene);
    });
}

Scene* SceneLoader::Find(std::string_view name)
{
    const auto scenes = LoadedScenes();
    const auto found = std::ranges::find(scenes, name, &Scene::Name);
    return found == scenes.end() ? nullptr : *found;
}

}
