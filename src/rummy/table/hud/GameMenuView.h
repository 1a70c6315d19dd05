#pragma once

#include "rummy/widgets/BaseMenuView.h"

namespace rummy {

// The table's menu. It adds quitting, by its entry or by the back key, to the rules and the settings.
class GameMenuView final : public BaseMenuView {
    COMPONENT(GameMenuView)

public:
    void OpenMenuPanel(bool immediate) override; // only while a round is being played
    void CloseMenuPanel(bool immediate) override;
    void EnableClearCloseButton(bool enable);

    void OnQuit() { Quit(false); }
    void Quit(bool immediateMenuClose);
    void StayInMatch();
    void QuitMatch();
    void OnBack();

protected:
    void OnFirstFrame() override;

private:
    void ForceCloseMenuBackFromBackGround(bool sessionTimeOut, TimeSpan pauseSpan);

    Ref<SceneObject> m_clearCloseButton;
    Ref<ui::Button> m_quitButton;
};

}
