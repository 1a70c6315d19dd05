#pragma once

#include "rummy/widgets/BaseMenuView.h"

namespace rummy {

// The table's menu. It adds quitting to the rules and the settings, by its entry or by the back key.
class GameMenuView final : public BaseMenuView {
    COMPONENT(GameMenuView)

public:
    void OpenMenuPanel(bool immediate) override; // only while a round is being played
    void CloseMenuPanel(bool immediate) override;
    void EnableClearCloseButton(bool enable);

    void OnQuit() { Quit(false); }
    void Quit(bool immediateMenuClose);
    void OnBack();

protected:
    void OnFirstFrame() override;

private:
    void ForceCloseMenuBackFromBackGround(bool sessionTimeOut, TimeSpan pauseSpan);

    Ref<SceneObject> m_clearCloseButton;
    Ref<ui::Button> m_quitButton;
};

}
