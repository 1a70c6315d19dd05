#pragma once

#include "cardGames/lobby/MetaType.h"

namespace rummy {

class FooterNotificationView;
class LobbyFooterProgressBar;
class LobbyFooterTimer;

enum class LobbyFooterButtonState { Inactive, Active, Locked };

// A tagged part of a button's view that only the derived class knows.
struct LobbyFooterButtonComponent {
    static const engine::MemberLists& Members();

    std::string componentTag;
    Ref<SceneObject> componentObject;
};

// The base of a feature's button in the lobby. It has the looks (open, locked, coming soon), the countdown
// to the end of the feature's plan, the badge and the progress bar. The derived class supplies the feature's
// rules, and its view uses the template lobby/footer/FeatureButton (docs/extension-points.md).
class LobbyFooterBaseButton : public Component {
    COMPONENT(LobbyFooterBaseButton)

public:
    using Action = std::function<void()>;

    // The footer asks these three of a hidden copy before it shows a button.
    virtual int GetMinLevel() const = 0;
    virtual bool IsFeatureActive() const = 0;
    // The action runs once, as soon as the feature is active. It replaces one that is still waiting.
    void RegisterOnFeatureActivation(Action onFeatureActivated);
    // The same, but the feature's data has to arrive once more. The present plan has just ended.
    void AwaitNextActivation(Action onFeatureActivated);

    // A locked button destroys itself if its feature is inactive and the settings don't want it shown then.
    virtual void Initialize(LobbyFooterButtonState buttonState);
    virtual void UpdateButton() { SetToOpen(); }
    virtual void PerformExitAction(Action onExitActionsDone);

    Event<> ButtonPlanEnded;

protected:
    // The button's remote settings begin with it: "album" for "album_footer_hours_threshold".
    virtual std::string SettingsPrefix() const = 0;
    // Subscribes CheckActivation to the event that announces the feature's data.
    virtual void ListenForActivation() = 0;
    // Subscribes an open button to its feature's events. It is called once.
    virtual void SetListeners() = 0;
    virtual void OnClick() = 0;
    virtual int64_t GetRemainingSeconds() const = 0; // Less than 1 starts no countdown.
    virtual void InitializeNotifications() = 0;
    virtual void SetProgressBar() = 0;
    virtual void SetButtonImage() {}

    virtual void Setup(LobbyFooterButtonState buttonState);
    virtual void SetToOpen();
    virtual void SetToLocked();
    void SetToComingSoon() { InitComingSoon(true); }
    void SetButtonInteraction(bool isInteractable);
    void CheckActivation();
    virtual void HandlePlanEnded() { ButtonPlanEnded.Raise(); }
    // Reports a click to the analytics and as the player's activity. Both names begin with the feature's.
    static void ReportClick(const std::string& feature);

    // Both return null for an unknown tag.
    Ref<SceneObject> GetCustomElement(std::string_view componentKey) const;
    template <class T>
    Ref<T> GetCustomComponent(std::string_view componentKey) const
    {
        const auto element = GetCustomElement(componentKey);
        return element ? element->Get<T>() : nullptr;
    }

    void OnCreated() override;

    // The last three are null when the view has no such part.
    Ref<ui::Image> m_buttonImage;
    Ref<FooterNotificationView> m_notificationBadge;
    Ref<LobbyFooterProgressBar> m_progressBar;
    Ref<LobbyFooterTimer> m_footerTimer;

private:
    void InitComingSoon(bool showComingSoon);
    void ShowLock(bool isLocked);
    bool InitializeTimer();

    std::vector<LobbyFooterButtonComponent> m_customElements;
    Action m_onFeatureActivated;
    bool m_listensForActivation = false;
    bool m_hasListeners = false;
};

}
