/*
 * Moves and scales the root of the world in each late frame, so that the picture shows what the
 * live camera frames. BlendTo records where a blend starts and when; OnLateFrame works out the
 * present framing from this, and Show turns it into a scale and a position. Show also keeps the
 * framing in m_shown, from which the next blend starts, so a blend can be replaced halfway without
 * a jump.
 */
#include "features/framework/views/world/BaseFeatureCameraView.h"

#include "engine/scene/Screen.h"
#include "engine/ui/SortingGroup.h"
#include "features/framework/views/world/FeatureWorld.h"

namespace features::framework {

REGISTER_COMPONENT(BaseFeatureCameraView, m_normalCam, m_fit)

namespace {

constexpr float framingShape = 16.F / 9;

float Within(float centre, float visible, float low, float length)
{
    // In an area from -1000 to 1000 with 1200 visible, a centre of 700 becomes 400, so that
    // nothing beyond the edge shows. If more is visible than the area has, the limits would cross,
    // which std::clamp does not allow, and the area is centred.
    return visible < length ? std::clamp(centre, low + visible / 2, low + length - visible / 2)
                            : low + length / 2;
}

}

void BaseFeatureCameraView::SetRenderTexture(const std::shared_ptr<RenderTexture>& renderTexture)
{
    // Draw orders in the world are then apart from those of the screen.
    if (!Get<ui::SortingGroup>())
        Object()->Add<ui::SortingGroup>();
    renderTexture->Render(Object());
}

void BaseFeatureCameraView::BlendTo(const Ref<VirtualCamera>& camera, double duration,
                                    const motion::Easing& ease)
{
    if (camera != m_live)
        camera->Follow(true);
    m_live = camera;
    m_blendStart = m_shown;
    m_blendStartTime = Clock::Now();
    m_blendDuration = duration;
    m_blendEase = ease;
}

void BaseFeatureCameraView::StopBlend()
{
    if (!IsBlending())
        return;
    // The camera has to move before the cut, as the next frame takes the framing from its
    // position.
    FeatureWorld::SetPositionOf(m_live->Object(), Vector3(m_shown.centre));
    CutToCamera(m_live);
}

bool BaseFeatureCameraView::IsBlending() const
{
    // The slack keeps a cut, whose duration is 0, from counting as a blend, so OnLateFrame does
    // not divide by 0.
    return Clock::Now() - m_blendStartTime <= m_blendDuration - Clock::slack;
}

void BaseFeatureCameraView::OnLateFrame()
{
    if (!m_live)
        CutToCamera(m_normalCam);
    m_live->Follow(false);
    // The goal is worked out anew in each frame, so a blend also arrives at a camera that moves
    // meanwhile.
    const Framing goal{CorrectedPosition(*m_live), m_live->orthographicSize};
    if (!IsBlending())
        return Show(goal);
    const float part = float(m_blendEase((Clock::Now() - m_blendStartTime) / m_blendDuration));
    Show({m_blendStart.centre + (goal.centre - m_blendStart.centre) * part,
          m_blendStart.size + (goal.size - m_blendStart.size) * part});
}

void BaseFeatureCameraView::Show(const Framing& framing)
{
    m_shown = framing;
    const float scale = ScaleFor(framing.size);
    Object()->SetLocalScale(scale);
    // With a scale of 2 and the picture's centre at 0, a framing centre of 100 puts the root at
    // -200, and the point 100 lands at 0. The shake is added after scaling, so its strength does
    // not depend on the zoom.
    Object()->SetLocalPosition(Vector3(Picture().Centre() - framing.centre * scale + ShakeOffset()));
}

// The world fills the screen until it has a picture.
Rect BaseFeatureCameraView::Picture() const
{
    const auto picture = Object()->Parent();
    const Vector2 screen = engine::Screen::Size();
    return picture ? picture->Rectangle() : Rect{-screen.x / 2, -screen.y / 2, screen.x, screen.y};
}

float BaseFeatureCameraView::ScaleFor(float orthographicSize) const
{
    // The size is half the visible height: 540 means a framing of 1920 by 1080. In a picture of
    // 2400 by 1080 the scales are 1 by height and 1.25 by width; Cover takes 1.25 and Contain
    // takes 1.
    const float height = orthographicSize * 2;
    const float byHeight = Picture().height / height;
    const float byWidth = Picture().width / (height * framingShape);
    return m_fit == CameraFit::Cover ? std::max(byHeight, byWidth) : std::min(byHeight, byWidth);
}

Vector2 BaseFeatureCameraView::CorrectedPosition(const VirtualCamera& camera) const
{
    // In local units the position does not depend on how the root is moved and scaled at present.
    const Vector2 centre = Object()->ToLocal(camera.Object()->Position()).Flat();
    if (!camera.Bounds())
        return centre;
    const Rect area = FeatureWorld::AreaOf(camera.Bounds());
    const Vector2 visible = Picture().Size() * (1 / ScaleFor(camera.orthographicSize));
    return {Within(centre.x, visible.x, area.x, area.width),
            Within(centre.y, visible.y, area.y, area.height)};
}

Task<> BaseFeatureCameraView::DoShake(float force, double sustainTime)
{
    // A newer shake replaces these values, but the task of the older one still waits for its own
    // time.
    m_shakeForce = force;
    m_shakeDuration = sustainTime;
    m_shakeEnd = Clock::Now() + sustainTime;
    co_await Seconds(sustainTime);
}

Vector2 BaseFeatureCameraView::ShakeOffset() const
{
    const double left = m_shakeEnd - Clock::Now();
    if (left <= Clock::slack)
        return {};
    // The two frequencies have no common rhythm.
    const float force = m_shakeForce * float(std::sqrt(left / m_shakeDuration));
    // The force fades with the square root of the time left: with 0.5 of 2 seconds to go, it is
    // half.
    return Vector2{float(std::sin(left * 71)), float(std::sin(left * 97))} * force;
}

}
