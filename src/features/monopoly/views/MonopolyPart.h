#pragma once

#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "features/monopoly/TollgroveMonopolyController.h"

namespace features::monopoly {

// The base of the parts of the screen and of the board. Each of them shows the model by itself.
class MonopolyPart : public Component, public ILoungeModuleReceiver<TollgroveMonopolyController> {
public:
    void SetModel(const Ref<TollgroveMonopolyController>& controller) final;

    // Waits for one pass of the state. Behind another popup there is nothing to wait for.
    static Task<> Play(Ref<motion::Animator> animator, std::string state);

protected:
    virtual void OnModelSet() = 0; // follows the model's events, and shows it as it is

    void PlaySound(std::string_view clipName) const { m_controller->BaseFeature()->PlaySound(clipName); }
    // Replaces what the container shows.
    void PopulateGoods(const Ref<SceneObject>& container, const TollgroveGoodsList& goods,
                       GoodsPrize location) const;

    Ref<TollgroveMonopolyController> m_controller;
    Ref<MonopolyModel> m_model;
};

// Makes the controls of its canvas group unusable while the server is asked, and while an answer is played.
class MonopolyLock final : public MonopolyPart {
    COMPONENT(MonopolyLock)

private:
    void OnModelSet() override;
};

}
