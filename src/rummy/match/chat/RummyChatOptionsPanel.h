#pragma once

#include "foundation/Callback.h"

namespace engine::ui {
class ScrollView;
}

namespace rummy {

// A part of the chat that slides in from the right edge. It is shown at x = 0.
class ChatSlider : public Component {
    COMPONENT(ChatSlider)

public:
    void Slide(bool show, double slideTime); // at once if the time is 0

private:
    float m_slideDistance = 0;
    motion::Tween m_slide;
};

class OpenChatButton final : public ChatSlider {
    COMPONENT(OpenChatButton)

public:
    void OnClick();
};

// One emotion of the panel.
class TableChatEmoji final : public Component {
    COMPONENT(TableChatEmoji)

public:
    void Init(Callback<int> onEmojiItemClick) { m_onClick = std::move(onEmojiItemClick); }
    void OnClick() { m_onClick(m_id); }

private:
    int m_id = 0;
    Callback<int> m_onClick;
};

// One text of the panel.
class TableChatText final : public Component {
    COMPONENT(TableChatText)

public:
    void Init(int id, const std::string& text, Callback<int> onTextItemClick);
    void OnClick() { m_onClick(m_id); }

private:
    Ref<ui::LabelBase> m_text;
    int m_id = 0;
    Callback<int> m_onClick;
};

// The panel of everything that can be said. It lets one message through every 2.5 seconds.
class RummyChatOptionsPanel final : public ChatSlider {
    COMPONENT(RummyChatOptionsPanel)

public:
    void OnTextItemClick(int id) { Choose(id, false); }
    void OnEmojiClick(int id) { Choose(id, true); }
    void ClosePanel();

protected:
    void OnCreated() override;

private:
    void Choose(int id, bool isAnimation);
    void OnScroll(Vector2 position);

    Ref<ui::ScrollView> m_scrollRect;
    Ref<SceneObject> m_textHolder;
    TemplatePointer m_textButton;
    Ref<SceneObject> m_navIndicatorTop;
    Ref<SceneObject> m_navIndicatorBottom;
    double m_nextMessageAt = 0; // in real time
};

}
