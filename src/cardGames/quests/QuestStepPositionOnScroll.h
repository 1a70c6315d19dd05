#pragma once

namespace engine::ui {
class ScrollView;
}

namespace cardGames {

// Content with more stages than fit beside each other puts this on their list. It tells where each stage is,
// from 0 to 1.
class QuestStepPositionOnScroll final : public Component {
    COMPONENT(QuestStepPositionOnScroll)

public:
    void ShowStage(int index);
    void OnScrollRightArrow() { Scroll(0.1F); }
    void OnScrollLeftArrow() { Scroll(-0.1F); }

private:
    void Scroll(float distance);

    std::vector<float> m_stepPositions;
    bool m_shouldStartAtTheEnd = false; // and travels to the present stage
};

}
