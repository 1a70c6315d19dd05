#pragma once

#include "features/picker/views/PickerBoxGroupView.h"
#include "features/picker/views/PickerMiniJackpotsGroupView.h"

namespace features::picker {

// The gate that hides the mine while the next board is fetched. It is closed when the screen opens.
class PickerIntermissionScreenView final : public Component, public IIntermissionScreen {
    COMPONENT(PickerIntermissionScreenView)

public:
    Task<> TurnOn() override;
    Task<> TurnOff() override;
    bool IsOn() const { return m_isOn; }

private:
    Ref<motion::Animator> m_anim;
    bool m_isOn = true;
};

// The picker's screen. It hands the controller to its parts and lets them enter, also after each new board.
class PickerLounge final : public BaseLounge<TollgrovePickerController>, public IBoxesContainer {
    COMPONENT(PickerLounge)

public:
    void OnClose() { m_controller->Leave(); }
    void OnInfoClick() { m_controller->OpenInfo(); }

    bool IsExplained() const { return bool(m_ftue); } // the guide is on the screen
    Ref<PickerBoxGroupView> Board() const;            // the one in use
    const Ref<PickerMiniJackpotsGroupView>& MiniJackpots() const { return m_miniJackpots; }
    Task<> OnBoxBreakAsync(int index, PickerPrize content) override;
    void Shake() { m_scene->Play("shake", 0); } // under a blow of the hammer

protected:
    void InjectController(const Ref<SceneObject>& target) override;
    void OnLoungeFinished() override;

private:
    void OnPlanChanged();
    Task<> EnterViews();
    void UpdateCloseButton();

    Ref<motion::Animator> m_scene;
    std::vector<Ref<PickerBoxGroupView>> m_boards; // one for each size of box
    Ref<SceneObject> m_closeButton;
    Ref<PickerIntermissionScreenView> m_curtain;
    Ref<PickerMiniJackpotsGroupView> m_miniJackpots;
    TemplatePointer m_pickerFtue;
    Ref<SceneObject> m_ftuParent;

    Ref<SceneObject> m_ftue;
    int m_enteredTier = 0;
    bool m_isDisqualified = false;
};

}
