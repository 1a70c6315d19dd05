// The footer's buttons of quests and of the topical event in their older form. A layout holds them directly,
// and they keep themselves up to date.
#pragma once

#include "engine/scene/Component.h"

namespace rummy {

class FooterNotificationView;

class FooterButtonViewBase : public Component {
    COMPONENT(FooterButtonViewBase)

protected:
    void OnFirstFrame() override;

    virtual void Subscribe() = 0;        // to the events that call SetView
    virtual int LevelOfLock() const = 0; // 0 if the player has reached it
    virtual bool ShowFeature() = 0;      // Returns false if none runs.
    void SetView();

    void ShowProgress(float part, const std::string& text);
    void ShowEnd(int64_t endDate); // in the last hours

    Ref<ui::Image> m_theme;
    Ref<FooterNotificationView> m_notification;

private:
    Ref<ui::Image> m_fill;
    Ref<SceneObject> m_progress;
    Ref<ui::LabelBase> m_progressText;
    Ref<SceneObject> m_comingSoon;
    Ref<SceneObject> m_lockedQuest;
    Ref<ui::LabelBase> m_lockText;
    Ref<SceneObject> m_endsIn;
    Ref<ui::LabelBase> m_endsInText;
    Routine m_timerRoutine;
};

// Between two quests, it names the level from which on other events fill the time.
class QuestsFooterButtonView final : public FooterButtonViewBase {
    COMPONENT(QuestsFooterButtonView)

public:
    void OnQuestsClick();

private:
    void Subscribe() override;
    int LevelOfLock() const override;
    bool ShowFeature() override;
};

class TopicalsFooterButtonView final : public FooterButtonViewBase {
    COMPONENT(TopicalsFooterButtonView)

public:
    void OnTopicalsClick();

private:
    void Subscribe() override;
    int LevelOfLock() const override;
    bool ShowFeature() override;
};

}
