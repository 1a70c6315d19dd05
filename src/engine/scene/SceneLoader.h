#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Task.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A scene load in progress. It takes at least one frame. The scene's objects are created and enabled before
// it is done, and get their first frame afterwards.
class SceneLoad : public Owner {
public:
    float Progress() const { return m_progress; } // 0 to 1
    bool IsDone() const { return m_progress == 1; }
    // While activation is not allowed, the progress stays at 0.9.
    void AllowActivation(bool allowed) { m_allowed = allowed; }
    Scene* Loaded() const { return m_scene.Get(); }

    Event<> OnDone; // a handler may make the new scene the active one

private:
    friend class SceneLoader;

    float m_progress = 0;
    bool m_allowed = true;
    Ref<Scene> m_scene;
};

// Loads scenes from assets/scenes by name: each element in such a file is a root object.
class SceneLoader {
public:
    // The program's scenes, by number from 0.
    static void SetNames(std::vector<std::string> names);
    static std::string NameOf(int number);
    static const std::vector<std::string>& Names();

    // Reads a scene's file before it is needed, and keeps what it has read for the whole run.
    static void KeepReady(const std::string& name);

    static std::shared_ptr<SceneLoad> LoadOnTop(std::string_view name);
    // Replaces all other scenes and makes the new one active.
    static std::shared_ptr<SceneLoad> Load(std::string_view name);
    static void Unload(std::string_view name); // in the next frame
    static Scene* Find(std::string_view name); // null if it is not loaded

private:
    static std::shared_ptr<SceneLoad> Begin(std::string_view name, bool replace);
    static Task<> Run(Scene& owner, std::shared_ptr<SceneLoad> load, std::string name, bool replace);
};

}
