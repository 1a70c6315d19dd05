#pragma once

#include "engine/motion/Ease.h"
#include "engine/scene/Template.h"
#include "rummy/widgets/NewTooltipView.h"

#include <string>

namespace rummy {

enum class Position : int32_t {
    None, // keeps its position
    TopRight,
    Top,
    TopLeft,
    CenterRight,
    Center,
    CenterLeft,
    BottomRight,
    Bottom,
    BottomLeft,
    Stretch, // over the whole parent
};

// Builds a hint with one chain of calls. Hints destroy themselves when they end.
//
//     TooltipsBuilder(parent).CreateEmptyBox(Position::Top, 420, 120).SetText("Draw a card", 24)
//         .SetShowAnimation(0.3, Ease::OutBack).SetHideAnimation(0.2, Ease::InQuad).GetView()->Show();
class TooltipsBuilder {
public:
    explicit TooltipsBuilder(SceneObject* parent);
    // Builds from a template with its own clip. The template then supplies the texts and animations.
    TooltipsBuilder(SceneObject* parent, const Template& prefab);

    TooltipsBuilder& CreateEmptyBox(Position position, float sizeX, float sizeY);
    TooltipsBuilder& SetPosition(Position position); // keeps off the edges of the parent
    TooltipsBuilder& SetPosition(float x, float y, float z);
    TooltipsBuilder& SetSize(float x, float y);
    TooltipsBuilder& SetText(const std::string& caption, float fontSize);
    TooltipsBuilder& SetShowAnimation(float time, motion::Ease ease);
    TooltipsBuilder& SetHideAnimation(float time, motion::Ease ease);
    TooltipsBuilder& SetWaitAndEndTimes(float waitTime, float endtime); // of a template's clip
    TooltipsBuilder& SetLimitTime(float time);

    const Ref<NewTooltipView>& GetView() const { return m_view; }
    const Ref<SceneObject>& GetGameObject() const { return m_gObject; }

private:
    void SetDestroyer();

    Ref<SceneObject> m_gObject;
    Ref<NewTooltipView> m_view;
};

}
