// The small parts that a feature's button carries.
#pragma once

namespace rummy {

// A badge with a count. The lobby's header and left panel use it too.
class FooterNotificationView final : public Component {
    COMPONENT(FooterNotificationView)

public:
    // A count below 1 hides the badge, and one above the maximum reads "99+".
    void SetNotification(int notifications, int max = 99);
    void Hide() { SetNotification(0); }
};

class LobbyFooterProgressBar final : public Component {
    COMPONENT(LobbyFooterProgressBar)

public:
    // Reads "3/10", and hides while the player owns nothing.
    void InitializeWithProgressionCount(int amountOfOwnedItems, int itemsThreshold);
    // Reads "60%", and hides at 0 and below the threshold.
    void InitializeWithProgressionPercent(float sliderValue, float thresholdToShow);
    void SetText(const std::string& text) { m_buttonText->SetText(text); }

private:
    Ref<ui::Image> m_fill;
    Ref<ui::LabelBase> m_buttonText;
};

// Counts down to the end of a feature's plan. It is a component on its label.
class LobbyFooterTimer final : public Component {
    COMPONENT(LobbyFooterTimer)

public:
    // Replaces a countdown that is running. It asks for the remaining seconds each time, because the machine
    // may sleep and its date may be corrected.
    void Initialize(std::function<int64_t()> remainingSeconds, std::function<void()> onTimerDone);
    void Hide() { Object()->SetActive(false); }

private:
    Routine CountDown(std::function<int64_t()> remainingSeconds, std::function<void()> onTimerDone);

    Routine m_timerRoutine;
};

}
