#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"

namespace rummy {

class OpenChatButton;
class RummyChatOptionsPanel;

// The table's quick chat: a button, and a panel of fixed texts and emotions. Only an id travels, "T" or "A"
// and a number; the player's own line is shown when the server sends it back.
class ChatController final : public Component, public SingleInstance<ChatController> {
    COMPONENT(ChatController)

public:
    struct Text {
        int number;
        const char* text;
    };
    static std::span<const Text> Texts(); // in the panel's order
    // Returns nullopt, and logs an error, for an id that names no text.
    static std::optional<std::string> GetText(const std::string& id);
    SpritePointer GetEmoji(const std::string& id) const; // null for an id that names no emotion

    void OpenChatMenu();
    void CloseChatMenu(bool animate);
    void SendTextOrAnimation(int id, bool isAnimation);
    void SendEmoji(const std::string& id);

    void EnableChatControls();
    void CloseAndHideChat();
    void DisableChat(); // the button stays, out of use

protected:
    void OnCreated() override;

private:
    void Slide(bool open, double seconds);

    Ref<OpenChatButton> m_openChatMenuButton;
    Ref<RummyChatOptionsPanel> m_chatMenuPanel;
    Ref<SceneObject> m_closeArea;        // the rest of the screen, while the panel is open
    std::vector<SpritePointer> m_emojis; // in the order of their numbers, which start at 1
    bool m_isMenuOpen = false;
};

}
