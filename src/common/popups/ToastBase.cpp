/*
 * Gives a toast its text, size and place, then plays it open and closed. Setup has to come before
 * Show or ShowImmediately, since Begin refuses a toast without it. Opening and closing share Grow,
 * which scales and fades together. When the closing animation ends, the toast hands itself to the
 * manager that it got in Begin, and that destroys it.
 */
#include "common/popups/ToastBase.h"

#include "common/base/Log.h"
#include "common/popups/ToastManager.h"
#include "common/popups/ToastPlace.h"
#include "engine/scene/Members.h"
#include "engine/text/Utf16.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"

namespace common {

REGISTER_COMPONENT(ToastBase, m_plate)

void ToastBase::OnCreated()
{
    m_canvasGroup = Get<ui::CanvasGroup>();
    m_text = Object()->GetBelow<ui::RichLabel>(true);
}

const std::string& ToastBase::Text() const
{
    return m_text->Text();
}

void ToastBase::AutoSetup(const std::string& text, const std::optional<Vector3>& position)
{
    // The width is estimated from the number of UTF-16 units: 10 of them give 107 + 26.2 * 10 =
    // 369.
    Setup(text,
          ToastManager::defaultMarginsWidth +
              ToastManager::defaultCharWidth * float(engine::text::Utf16Length(text)),
          position);
}

void ToastBase::Setup(const std::string& text, float width, const std::optional<Vector3>& position,
                      float height)
{
    SceneObject& object = *Object();
    object.SetWidth(width);
    if (height > 0)
        object.SetHeight(height);
    m_text->SetText(text);
    if (m_plate) {
        // The margins are what the toast has beyond its text box. The plate shrinks to the text
        // but gets no wider than the toast: with a width of 500, margins of 40 and a text of 300
        // it becomes 340. Its height only grows beyond the toast's, and the text box follows it.
        const Vector2 margins = object.Size() - m_text->Object()->Size();
        m_plate->SetWidth(std::min(width, m_text->PreferredWidth() + margins.x));
        m_plate->SetHeight(std::max(object.Height(), m_text->PreferredHeight() + margins.y));
        m_text->Object()->SetHeight(m_plate->Height() - margins.y);
    }
    // A position from the caller wins over the scene's ToastPlace, and GetPosition is the last
    // resort.
    if (const auto place = ToastPlace::Instance(); place && !position)
        object.SetPosition(place->Object()->Position());
    else
        object.SetLocalPosition(position.value_or(GetPosition()));
    // Grow starts from this scale; ShowImmediately has to set 1 itself.
    object.SetLocalScale(0);
    m_undergoneSetup = true;
}

bool ToastBase::Begin(ToastManager* manager)
{
    if (!m_undergoneSetup) {
        LogError("A toast was shown before it had its text");
        return false;
    }
    m_manager = manager;
    Object()->SetActive(true);
    return true;
}

void ToastBase::Show(ToastManager* manager)
{
    if (Begin(manager))
        PlayOpenAnimation();
}

void ToastBase::ShowImmediately(ToastManager* manager)
{
    if (!Begin(manager))
        return;
    UpdateToastAlpha(1);
    Object()->SetLocalScale(1);
    OnEnterAnimDone();
}

void ToastBase::UpdateToastAlpha(float value)
{
    if (m_canvasGroup)
        m_canvasGroup->SetAlpha(value);
}

void ToastBase::PlayOpenAnimation()
{
    UpdateToastAlpha(0);
    Grow(1, ToastManager::openTime, motion::Ease::OutBack, &ToastBase::OnEnterAnimDone);
}

void ToastBase::Close()
{
    // The timer and HideToast may both close the same toast; a second call must not restart the
    // animation.
    if (m_isClosing)
        return;
    m_isClosing = true;
    PlayCloseAnimation();
}

void ToastBase::PlayCloseAnimation()
{
    Grow(0, ToastManager::closeTime, motion::Ease::InBack, &ToastBase::OnExitAnimDone);
}

void ToastBase::Grow(float scale, double seconds, motion::Ease ease, void (ToastBase::*whenDone)())
{
    // A toast can be closed while it is still opening, so the earlier tweens stop before new ones
    // drive the same scale and alpha.
    m_growth.Stop();
    m_fading.Stop();
    m_growth = motion::Scale(Object(), scale, seconds).Ease(ease).Then(this, whenDone);
    // The target scale serves as the target alpha too: 1 is opaque and 0 is invisible.
    if (m_canvasGroup)
        m_fading = motion::Fade(m_canvasGroup, scale, seconds);
}

void ToastBase::OnExitAnimDone()
{
    if (m_manager)
        m_manager->OnToastClosed(this);
}

}
