#pragma once

#include <functional>

namespace rummy {

// Blocks the lobby with a message when files of the content server keep failing. It is not in the popup
// queue, because the start may be waiting for it.
class LobbyErrorMessagePopup final : public Component {
    COMPONENT(LobbyErrorMessagePopup)

public:
    // The handler runs after OK has hidden the message.
    void SetActive(bool active, std::function<void()> clickingHandlerDelegate);

protected:
    void OnFirstFrame() override;
    void OnDestroyed() override;

private:
    void OnOk();

    Ref<SceneObject> m_errorMessagePopup;
    std::function<void()> m_onOk;
};

}
