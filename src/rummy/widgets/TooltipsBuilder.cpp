#include "rummy/widgets/TooltipsBuilder.h"

#include "engine/motion/Tween.h"
#include "engine/ui/Label.h"

namespace rummy {

TooltipsBuilder::TooltipsBuilder(SceneObject* parent)
    : g_object(Template::Make("widgets/Tooltip", parent)), view(g_object->Get<NewTooltipView>())
{
    SetDestroyer();
}

TooltipsBuilder::TooltipsBuilder(SceneObject* parent, const Template& prefab)
    : g_object(prefab.MakeHidden(parent)), view(g_object->Get<NewTooltipView>())
{
    if (!view)
        view = g_object->Add<NewTooltipView>();
    view->SetPrefabMode();
    SetDestroyer();
}

void TooltipsBuilder::SetDestroyer()
{
    view->Destroer.Add(&*view, [](const Ref<SceneObject>& object) { object->Destroy(); });
}

TooltipsBuilder& TooltipsBuilder::CreateEmptyBox(Position position, float size_x, float size_y)
{
    return SetSize(size_x, size_y).SetPosition(position);
}

TooltipsBuilder& TooltipsBuilder::SetPosition(Position position)
{
    constexpr float margin = 150;
    constexpr float bottomMargin = 350; // above the player's hand
    if (position == Position::None)
        return *this;
    g_object->SetPivot({0.5F, 0.5F});
    if (position == Position::Strache) {
        g_object->SetAnchors({0, 0}, {1, 1});
        g_object->SetOffsetMin({0, 0});
        g_object->SetOffsetMax({0, 0});
        return *this;
    }
    // Rows from the top, each from right to left.
    const int cell = int(position) - int(Position::TopRight);
    const Vector2 side(float(1 - cell % 3), float(1 - cell / 3));
    const Vector2 size = g_object->Size();
    const Vector2 anchor = (side + Vector2(1, 1)) * 0.5F;
    g_object->SetAnchors(anchor, anchor);
    g_object->SetAnchoredPosition(
        {-side.x * (margin + size.x / 2), -side.y * ((side.y < 0 ? bottomMargin : margin) + size.y / 2)});
    return *this;
}

TooltipsBuilder& TooltipsBuilder::SetPosition(float x, float y, float z)
{
    g_object->SetLocalPosition({x, y, z});
    return *this;
}

TooltipsBuilder& TooltipsBuilder::SetSize(float x, float y)
{
    g_object->SetSize({x, y});
    return *this;
}

TooltipsBuilder& TooltipsBuilder::SetText(const std::string& caption, float fontSize)
{
    if (view->isPrefab())
        return *this;
    const auto label = g_object->Find("Label")->Get<ui::RichLabel>();
    label->SetText(caption);
    label->SetFontSize(fontSize);
    return *this;
}

TooltipsBuilder& TooltipsBuilder::SetShowAnimation(float time, motion::Ease ease)
{
    if (!view->isPrefab())
        view->ShowActionDelegate.Add(
            &*view, [object = g_object, time, ease] { motion::Scale(object, 1, time).From(0).Ease(ease); });
    return *this;
}

TooltipsBuilder& TooltipsBuilder::SetHideAnimation(float time, motion::Ease ease)
{
    if (!view->isPrefab())
        view->HideActionDelegate.Add(&*view,
                                     [object = g_object, time, ease](const std::function<void()>& done) {
                                         motion::Scale(object, 0, time).Ease(ease).Then(done);
                                     });
    return *this;
}

TooltipsBuilder& TooltipsBuilder::SetWaitAndEndTimes(float waitTime, float endtime)
{
    view->waitLimit = waitTime;
    view->endtime = endtime;
    return *this;
}

TooltipsBuilder& TooltipsBuilder::SetLimitTime(float time)
{
    view->livetime = time;
    return *this;
}

}
