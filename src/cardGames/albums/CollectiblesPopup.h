#pragma once

#include "common/popups/PopupBase.h"

namespace cardGames {

class CollectiblesView;

// The popup that holds the album's screen. It covers the window.
class CollectiblesPopup final : public PopupBase {
    COMPONENT(CollectiblesPopup)

public:
    void Show(PopupManager* manager) override;
    void PlayOpenAnimation() override;
    void OnClose() override {} // The close buttons below it belong to parts of the screen.
    void OnBack() override;
    void Close() override;
    void ClosePopup() { HideThis(); }

private:
    Ref<CollectiblesView> m_collectiblesView;
    bool m_wasShown = false;
};

}
