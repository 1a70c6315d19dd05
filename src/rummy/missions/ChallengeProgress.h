#pragma once

#include "cardGames/missions/Mission.h"
#include "foundation/Callback.h"

namespace engine::ui {
class Slider;
}

namespace rummy {

// A bar with a text such as "2/5", which shows how far a challenge has come.
class ChallengeProgress final : public Component {
    COMPONENT(ChallengeProgress)

public:
    static constexpr double eventSpeed = 0.25; // where the filling is the event

    void Show(int64_t progress, int64_t target);
    // Counts up from what the player has seen last.
    void SetFillAndText(const Mission& mission, const Challenge& challenge);
    // Counts up at that speed, in bars per second.
    void Fill(int64_t from, int64_t to, int64_t target, double speed, Callback<> done = {});

private:
    Routine Run(int64_t from, int64_t to, int64_t target, double speed, Callback<> done);
    void SetBar(float part);
    void SetText(int64_t progress, int64_t target);

    Ref<ui::Slider> m_bar; // or null
    Ref<ui::LabelBase> m_text;
    Routine m_fill;
};

}
