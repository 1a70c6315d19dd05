#pragma once

#include "cardGames/lobby/Feature.h"

namespace rummy {

class FooterNotificationView;
class LobbyFooterProgressBar;
class LobbyFooterTimer;

enum class LobbyFooterButtonState {
    Inactive, // It has no place in the lobby.
    Active,
    Locked,    // until the player has the feature's level
    ComingSoon // announced, but not open yet
};

// A tagged part of a button's view that only its feature knows.
struct LobbyFooterButtonComponent {
    static const engine::MemberLists& Members();

    std::string componentTag;
    Ref<SceneObject> componentObject;
};

// The button of a feature in the lobby, which serves all features. It shows what the feature answers: how
// long it runs, the badge and the progress, or the level that opens it. Its view uses the template
// lobby/footer/FeatureButton (docs/extension-points.md).
class LobbyFooterBaseButton final : public Component {
    COMPONENT(LobbyFooterBaseButton)

public:
    using Action = std::function<void()>;

    // Makes the button of the feature's view.
    static Ref<LobbyFooterBaseButton> Make(const Ref<Feature>& feature, const Ref<SceneObject>& parent);
    // Returns how the feature is shown to the player now.
    static LobbyFooterButtonState StateOf(const Feature& feature);

    LobbyFooterButtonState State() const { return m_state; }
    void Show(LobbyFooterButtonState state);
    // The player has pressed the button, or the introduction to it.
    void Press();
    // Shrinks, and takes no clicks any more.
    void PerformExitAction(Action onExitActionsDone);

    Event<> ButtonPlanEnded; // The countdown has ended, and the feature has nothing more to show.

    // Both return null for an unknown tag.
    Ref<SceneObject> GetCustomElement(std::string_view componentKey) const;
    template <class T>
    Ref<T> GetCustomComponent(std::string_view componentKey) const
    {
        const auto element = GetCustomElement(componentKey);
        return element ? element->template Get<T>() : nullptr;
    }

protected:
    void OnCreated() override;

private:
    bool InitializeTimer(); // Returns whether it counts down to the end of the feature's plan.
    Routine ShowAfter(int64_t seconds);
    void HandlePlanEnded();

    Ref<Feature> m_feature;
    LobbyFooterButtonState m_state = LobbyFooterButtonState::Inactive;
    Ref<ui::Image> m_buttonImage;
    // These are null when the view has no such part.
    Ref<FooterNotificationView> m_notificationBadge;
    Ref<LobbyFooterProgressBar> m_progressBar;
    Ref<LobbyFooterTimer> m_footerTimer;
    std::vector<LobbyFooterButtonComponent> m_customElements;
    Routine m_lastHours; // waits for those that are counted down
};

}
