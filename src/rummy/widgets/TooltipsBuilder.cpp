/*
 * Assembles a hint step by step on a new scene object, each setter returning the builder so that
 * calls can be chained. Tweens are not run here but stored in the view's events, where Show and
 * Hide raise them. A hint from a template keeps its own text and clip, so the setters for these
 * leave it unchanged.
 */
#include "rummy/widgets/TooltipsBuilder.h"

#include "engine/motion/Tween.h"
#include "engine/ui/Label.h"

namespace rummy {

TooltipsBuilder::TooltipsBuilder(SceneObject* parent)
    : m_gObject(Template::Make("widgets/Tooltip", parent)), m_view(m_gObject->Get<NewTooltipView>())
{
    SetDestroyer();
}

TooltipsBuilder::TooltipsBuilder(SceneObject* parent, const Template& prefab)
    : m_gObject(prefab.MakeHidden(parent)), m_view(m_gObject->Get<NewTooltipView>())
{
    // A template may come without the component; it is added so that the setters and SetDestroyer
    // have a view to work on.
    if (!m_view)
        m_view = m_gObject->Add<NewTooltipView>();
    m_view->SetPrefabMode();
    SetDestroyer();
}

void TooltipsBuilder::SetDestroyer()
{
    m_view->Destroyer.Add(&*m_view, [](const Ref<SceneObject>& object) { object->Destroy(); });
}

TooltipsBuilder& TooltipsBuilder::CreateEmptyBox(Position position, float sizeX, float sizeY)
{
    return SetSize(sizeX, sizeY).SetPosition(position);
}

// Reads the object's size, so the size must be set first, as CreateEmptyBox does. A box of 420 x
// 120 at Top is cell 1: side is (0, 1), the anchor (0.5, 1) and the position (0, -210), which
// leaves 150 between the box and the parent's upper edge.
TooltipsBuilder& TooltipsBuilder::SetPosition(Position position)
{
    constexpr float margin = 150;
    constexpr float bottomMargin = 350; // above the player's hand
    if (position == Position::None)
        return *this;
    m_gObject->SetPivot({0.5F, 0.5F});
    if (position == Position::Stretch) {
        m_gObject->SetAnchors({0, 0}, {1, 1});
        m_gObject->SetOffsetMin({0, 0});
        m_gObject->SetOffsetMax({0, 0});
        return *this;
    }
    // Rows from the top, each from right to left.
    const int cell = int(position) - int(Position::TopRight);
    const Vector2 side(float(1 - cell % 3), float(1 - cell / 3));
    const Vector2 size = m_gObject->Size();
    const Vector2 anchor = (side + Vector2(1, 1)) * 0.5F;
    m_gObject->SetAnchors(anchor, anchor);
    m_gObject->SetAnchoredPosition(
        {-side.x * (margin + size.x / 2), -side.y * ((side.y < 0 ? bottomMargin : margin) + size.y / 2)});
    return *this;
}

TooltipsBuilder& TooltipsBuilder::SetPosition(float x, float y, float z)
{
    m_gObject->SetLocalPosition({x, y, z});
    return *this;
}

TooltipsBuilder& TooltipsBuilder::SetSize(float x, float y)
{
    m_gObject->SetSize({x, y});
    return *this;
}

TooltipsBuilder& TooltipsBuilder::SetText(const std::string& caption, float fontSize)
{
    if (m_view->IsPrefab())
        return *this;
    const auto label = m_gObject->Find("Label")->Get<ui::RichLabel>();
    label->SetText(caption);
    label->SetFontSize(fontSize);
    return *this;
}

TooltipsBuilder& TooltipsBuilder::SetShowAnimation(float time, motion::Ease ease)
{
    if (!m_view->IsPrefab())
        m_view->ShowActionDelegate.Add(&*m_view, [object = m_gObject, time, ease] {
            motion::Scale(object, 1, time).From(0).Ease(ease);
        });
    return *this;
}

// Needed for a hint without a template to end: Hide does nothing while HideActionDelegate is
// empty, and Leave runs only when the tween calls done.
TooltipsBuilder& TooltipsBuilder::SetHideAnimation(float time, motion::Ease ease)
{
    if (!m_view->IsPrefab())
        m_view->HideActionDelegate.Add(&*m_view,
                                       [object = m_gObject, time, ease](const std::function<void()>& done) {
                                           motion::Scale(object, 0, time).Ease(ease).Then(done);
                                       });
    return *this;
}

TooltipsBuilder& TooltipsBuilder::SetWaitAndEndTimes(float waitTime, float endtime)
{
    m_view->waitLimit = waitTime;
    m_view->endtime = endtime;
    return *this;
}

TooltipsBuilder& TooltipsBuilder::SetLimitTime(float time)
{
    m_view->lifetime = time;
    return *this;
}

}
