#pragma once

#include "rummy/table/CardView.h"

namespace rummy {

// The row of one player's unmelded cards at the end of a gin round, in a frame that tells their points. A
// card that is laid off leaves a faint copy behind.
class DeadwoodView final : public Component {
    COMPONENT(DeadwoodView)

public:
    using Action = std::function<void()>;

    static constexpr float spaceBetweenDeadwoodCards = 168;
    static constexpr float frameWidthMargin = 25;
    static constexpr float frameHeight = 270;

    // `animDone` comes when the last card has landed, at once if there is none.
    void Init(const CardViews& deadwoodGroup, double delay, bool oppoMeld, Action animDone);
    void SetSortingOrder(int order);
    CardViews Cards() const { return CardsUnder(*Object()); }
    void ResetDeadwood();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    Routine FlyCards(CardViews cards, double delay, bool oppoMeld, Action animDone);
    Vector3 SlotOf(int index) const;

    Ref<SceneObject> m_frame;
    Ref<SceneObject> m_shadows;
    Ref<ui::LabelBase> m_deadwoodText;
    TemplatePointer m_shadowTemplate;
    uint32_t m_countedVersion = 0; // of the children whose points are shown
};

}
