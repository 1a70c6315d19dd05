#pragma once

namespace cardGames::quests {

// A bar that shows how far the player is within a stage, a level of the momentum or a chest. It finds its
// parts by name, because downloaded content has them too: "ProgressBarFill", and the optional "ProgressText",
// "currentStage", "Inactive" and "FillFX".
class ProgressView final : public Component {
    COMPONENT(ProgressView)

public:
    struct ProgressData {
        int64_t startValue = 0; // where the bar begins
        int64_t targetValue = 0;
        int64_t totalValue = 0; // where it is full

        float Fill() const;
    };

    void SetFill(float fill);    // from 0 to 1, without the text
    void SetPercent(float fill); // with the text
    void SetProgressBar(const ProgressData& data) { SetPercent(data.Fill()); }
    // Fills the bar a moment later, from where the device has shown it last.
    void ProgressAnimation(const ProgressData& data, std::function<void()> done);
    // Counts up, with a text such as "30/100". The completion comes once.
    void IncreaseProgress(int64_t start, int64_t target, int64_t total, double animTime,
                          std::function<void()> animDone);
    void ShowCurrentStage(bool show); // or else the look of a stage that is still to come
    void StopFillingSFX();
    void ResetProgressBar();
    float Fill() const { return m_fill; }

protected:
    void OnCreated() override;

private:
    Routine StartProgressAnimation(ProgressData data, std::function<void()> done);

    float m_fill = 0;
    Ref<ui::LabelBase> m_progressText;
    Ref<ui::Image> m_progressBarImage;
    Ref<SceneObject> m_currentStage;
    Ref<SceneObject> m_inactive;
    Ref<SceneObject> m_fillingSFX;
    Routine m_progressBarRoutine;
};

}
