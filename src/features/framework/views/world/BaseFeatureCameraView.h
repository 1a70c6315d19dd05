#pragma once

#include "engine/motion/Ease.h"
#include "features/framework/views/RenderTexture.h"
#include "features/framework/views/world/VirtualCamera.h"

namespace features::framework {

// What a camera does with a screen that has not the shape of its framing, 16:9.
enum class CameraFit {
    Cover,  // cuts some of the framing off
    Contain // shows all of the framing, and more of the world beside it
};
ENUM_NAMES(CameraFit, Cover, Contain)

// The root of a feature's second world, such as a board. It moves and scales the world, so that the picture
// in the lounge shows the framing of one of its virtual cameras.
//
//     <object name="Board">
//       <BaseFeatureCameraView normalCam="Camera"/>
//       <image name="Ground" sprite="..."/>
//       <object name="Camera"><VirtualCamera bounds="/Ground"/></object>
//     </object>
class BaseFeatureCameraView : public Component, public IRenderTextureReceiver {
    COMPONENT(BaseFeatureCameraView)

public:
    void SetRenderTexture(const std::shared_ptr<RenderTexture>& renderTexture) override;

    void CutToCamera(const Ref<VirtualCamera>& camera) { BlendTo(camera, 0); }
    // Goes there from what is shown now. A newer blend takes over from one that runs.
    void BlendTo(const Ref<VirtualCamera>& camera, double duration,
                 const motion::Easing& ease = motion::Ease::InOutSine);
    // Ends a blend halfway: the live camera moves to what is shown now.
    void StopBlend();
    Ref<VirtualCamera> LiveCamera() const { return m_live; }

    // Shakes the view by up to `force` canvas units. The task ends with the shaking.
    Task<> DoShake(float force, double sustainTime);

    // Convert between the world (see FeatureWorld) and the canvas, for flights from one to the other.
    Vector3 GetUIPositionFromWorldPosition(Vector3 position) const { return Object()->ToWorld(position); }
    Vector3 GetWorldPositionFromUIPosition(Vector3 position) const { return Object()->ToLocal(position); }

    // Returns the centre of what a camera shows, which its bounds may keep away from the camera's position.
    Vector2 CorrectedPosition(const VirtualCamera& camera) const;

protected:
    void OnLateFrame() override;

    // Puts a camera with the same framing in the place of the live one. A blend that runs goes on.
    void ContinueWith(const Ref<VirtualCamera>& camera) { m_live = camera; }

    Ref<VirtualCamera> m_normalCam; // shows the world at first

private:
    struct Framing {
        Vector2 centre;
        float size = 540;
    };

    Rect Picture() const;
    float ScaleFor(float orthographicSize) const;
    void Show(const Framing& framing);
    bool IsBlending() const;
    Vector2 ShakeOffset() const;

    CameraFit m_fit = CameraFit::Cover;
    Ref<VirtualCamera> m_live;
    Framing m_shown;

    Framing m_blendStart;
    double m_blendStartTime = 0;
    double m_blendDuration = 0;
    motion::Easing m_blendEase;

    float m_shakeForce = 0;
    double m_shakeEnd = 0;
    double m_shakeDuration = 0;
};

}
