#pragma once

#include "engine/motion/Animator.h"
#include "features/miniGame/views/MiniGamePart.h"

namespace features::miniGame {

// One stage of the ladder: a cairn, a shelter or a beacon with its number.
class MiniGameStageView final : public Component {
    COMPONENT(MiniGameStageView)

public:
    enum class Kind { Regular, Safe, Super };
    void Init(int number, Kind kind);
    // Plays the state unless the stage is in it: "idle", "entry" or "darken".
    void Show(const std::string& state);

private:
    Ref<motion::Animator> m_anim;
    Ref<SceneObject> m_regularStageObject;
    Ref<SceneObject> m_safeStageObject;
    Ref<SceneObject> m_superStageObject;
};

// The player's portrait on the ladder. It is there only during a climb.
class MiniGameAvatar final : public MiniGamePart {
    COMPONENT(MiniGameAvatar)

private:
    void OnModelSet() override;

    Ref<SceneObject> m_avatarObject;
};

// The ladder for any number of stages, which stand along a path. The player's portrait walks from one to the
// next, and a flag marks the best stage so far.
class MiniGameStagesView final : public MiniGamePart {
    COMPONENT(MiniGameStagesView)

public:
    Task<> MoveAvatar(int stages); // or up to the last one

private:
    void OnModelSet() override;
    void RefreshView();
    void ShowStages();
    void SetFlag(bool animate);
    Vector3 PositionOf(int stage) const;

    TemplatePointer m_stage;
    Ref<SceneObject> m_path; // its children are points of the path, from the first stage to the last
    Ref<SceneObject> m_holder;
    Ref<SceneObject> m_avatar;
    Ref<SceneObject> m_flag;
    double m_movementSpeed = 1; // seconds for each stage
    engine::sound::ClipPointer m_clipMove;

    std::vector<Ref<MiniGameStageView>> m_stages;
    int m_flagStage = -1;
};

}
