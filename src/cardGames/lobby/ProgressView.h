#pragma once

#include "cardGames/lobby/IProgressView.h"
#include "engine/scene/Component.h"
#include "engine/ui/Label.h"

#include <cstdint>
#include <functional>
#include <string>

namespace cardGames {

// Shows the player's level, name and experience. The gain from a match fills the bar, across one level-up if
// necessary.
class ProgressView final : public Component, public IProgressView {
    COMPONENT(ProgressView)

public:
    void ShowInitialData() override;
    void ShowInitialData(int64_t xp, int64_t threshold, int64_t level);
    void SetUserNameText(const std::string& name);

    void StartProgressAnimation() override { StartProgressAnimation(false, {}); }
    Routine StartProgressAnimation(double delay) override;
    // The completion is called after at least 2 s, with whether a level was gained. With `fastForward` the
    // end is shown and the completion called at once, always with false.
    void StartProgressAnimation(bool fastForward, std::function<void(bool)> done);
    void StopRoutineAndShowEnd();
    void LevelUpOverlayClosed(); // fills the new level from nothing

    Ref<SceneObject> XpObject() const { return m_xpObject; }

protected:
    void OnFirstFrame() override;

private:
    void MatchFillAndMask();
    std::string FormatProgress(double percentage) const;
    void ShowProgress(double xp, int64_t threshold);
    void ShowLevel(int64_t level);
    void SetShare(double share);
    double Share() const;
    double TimeTo(double share) const;
    Routine ProgressBarUpdate(int64_t xp, int64_t threshold, bool levelsUp, std::function<void(bool)> done);
    Routine Fill(int64_t from, int64_t to, int64_t threshold);

    Ref<ui::RichLabel> m_progressText;
    Ref<ui::RichLabel> m_nameText;
    Ref<ui::RichLabel> m_levelText;   // may be missing
    Ref<ui::LabelBase> m_levelNumber; // the bare number in the badge; may be missing
    Ref<SceneObject> m_fill;
    Ref<SceneObject> m_xpObject; // the sign of experience
    bool m_autoSetup = false;    // the fill and its mask share the sprite that one of them has
    float m_emptyValue = -167;   // the fill's x when the bar is empty; full is 0

    int64_t m_level = 0;
    Routine m_progressBarRoutine;
};

}
