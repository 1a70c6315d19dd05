#pragma once

#include "engine/core/Event.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

class SceneObject;

// A set of root objects that is loaded and unloaded as a whole. The world's first scene is special: it
// holds the objects that are kept across scene changes.
class Scene : public Owner {
public:
    Scene(std::string name, int number);
    ~Scene() override;

    const std::string& Name() const { return m_name; }
    int Number() const { return m_number; }
    std::vector<Ref<SceneObject>> Roots() const; // in their order, a copy
    // Root objects that are made in this call go into this scene.
    void Fill(const std::function<void()>& make);

private:
    friend class SceneObject;
    friend class World;

    std::string m_name;
    int m_number;
    std::vector<std::unique_ptr<SceneObject>> m_roots;
};

// New root objects go into the active scene.
Scene& ActiveScene();
Scene& KeptScene();
void SetActiveScene(Scene& scene);
Event<Scene*>& OnActiveSceneChanged();
std::vector<Scene*> LoadedScenes(); // in the order of loading, without the kept one
Scene& AddScene(std::string name, int number);
void RemoveScene(Scene& scene); // destroys its objects

}
