#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "features/minigame/MiniGamesController.h"

namespace features::minigame {

// The base of the screen's parts. Each of them shows the model by itself.
class MiniGamePart : public Component, public ILoungeModuleReceiver<MiniGamesController> {
public:
    void SetModel(const Ref<MiniGamesController>& controller) final;

protected:
    virtual void OnModelSet() = 0; // follows the model's events, and shows it as it is

    void PlayAudioClip(const engine::sound::ClipPointer& clip, bool loop = false) const;
    // Fills a row with the goods, as high as the row is.
    void PopulateGoods(const Ref<SceneObject>& container, const TollgroveGoodsList& goods) const;
    // Shows the first sentence in the bubble if it belongs there, and hides the bubble otherwise.
    void SayOnEndPanel(const Ref<SceneObject>& bubble) const;

    Ref<MiniGamesController> m_controller;
    Ref<MiniGameModel> m_model;
};

// Makes the controls of its canvas group unusable while the server is asked, and while an answer is played.
class MiniGameLock final : public MiniGamePart {
    COMPONENT(MiniGameLock)

private:
    void OnModelSet() override;
};

}
