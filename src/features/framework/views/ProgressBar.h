#pragma once

#include "features/framework/host/TollgroveBaseFeature.h"

#include <optional>

namespace features::framework {

// A bar whose fill slides out from behind a mask. When the bar is empty, the fill is hidden by its own
// length.
class ProgressBar final : public Component {
    COMPONENT(ProgressBar)

public:
    void SetValue(float value); // 0 to 1
    // Begins at `from`, or where the fill is. A newer value replaces an older one that is still moving.
    motion::Tween SetValueAnimated(float value, double duration, std::optional<float> from = {});
    void SetText(const std::string& text);

private:
    Vector3 CalculateDest(float value) const;

    Ref<SceneObject> m_progressBar;
    Ref<ui::LabelBase> m_txtField;
    std::optional<float> m_minPosValue; // of the empty bar
    float m_maxPosValue = 0;            // of the full bar
    bool m_rightToLeft = false;
    bool m_vertical = false;
    bool m_reverseProgress = false;
};

// Keeps a bar and the text beside it ("3/10") in step with a balance that a feature collects.
class BaseProgressUpdater {
public:
    struct Progress {
        float progression = 0; // 0 to 1
        int balance = 0;
        int cap = 0; // 0 if nothing has to be collected
    };

    static const engine::MemberLists& Members();

    void UpdateProgress(bool animate, const Progress& progress);

private:
    Ref<ProgressBar> m_progressBar;
    Ref<ui::LabelBase> m_amountText;
    double m_fillDuration = 1;
    Progress m_previous;
};

}
