/*
 * Gathers small view helpers that work independently of each other. Two are static functions on an
 * animator; the others are components that cycle sprites, fill labels with translations, index
 * sounds by name, or move a view in and out by turns.
 */
#include "dormant/features/framework/views/SmallWidgets.h"

#include "dormant/features/framework/views/TollgroveLocalize.h"
#include "features/framework/util/TollgroveLogger.h"
#include "features/framework/views/AnimatorExtensions.h"

namespace features::framework {

REGISTER_COMPONENT(DynamicAnimation, m_sprites, m_frameDuration)
REGISTER_COMPONENT(FeatureLocalizationView, m_prefix, m_texts)
REGISTER_COMPONENT(FeatureSoundsHolder, m_audioClips)
REGISTER_COMPONENT(ToggledView)

bool AnimatorStates::TryPlayAnimation(const Ref<motion::Animator>& animator,
                                      const std::string& animationState, int stateLayer)
{
    // Evaluated from left to right, so a null animator is never asked for its state.
    const bool canPlay = animator && animator->IsRunning() && animator->HasState(animationState, stateLayer);
    if (canPlay)
        animator->Play(animationState, stateLayer);
    else
        TollgroveLogger::ErrorFormat("Can't play the state {0} on layer {1}", animationState, stateLayer);
    return canPlay;
}

double AnimatorStates::GetCurrentStateRemainingAnimationTime(const Ref<motion::Animator>& animator, int layer)
{
    // The whole part counts finished passes. At time 0.75 and length 4 one second remains; at
    // exactly 1 a new pass begins and the full 4 seconds remain.
    const double time = animator->Time(layer);
    return animator->Length(layer) * (1 - (time - std::floor(time)));
}

Routine DynamicAnimation::Cycle()
{
    // The frame counter only grows, and the remainder picks the sprite: with 3 sprites, frame 4
    // shows index 1. It is taken anew each time, so the list may change length while the cycle
    // runs.
    for (size_t frame = 0;; ++frame) {
        if (!m_sprites.empty())
            Get<ui::Image>()->SetSprite(m_sprites[frame % m_sprites.size()]);
        co_await Seconds(m_frameDuration);
    }
}

void FeatureLocalizationView::SetBaseFeature(const Ref<TollgroveBaseFeature>&)
{
    const auto translations = TollgroveLocalizationController::Instance();
    // The controller is checked in the loop condition, so without one no label is touched.
    for (size_t i = 0; translations && i < m_texts.size(); ++i)
        m_texts[i]->SetText(
            translations->GetTranslation(Format("{0}_{1}", m_prefix, i + 1), translations->LanguageIndex()));
}

std::map<std::string, engine::sound::ClipPointer> FeatureSoundsHolder::AudioClips() const
{
    std::map<std::string, engine::sound::ClipPointer> clips;
    // The order of m_audioClips decides which of two clips with the same name is found.
    for (const auto& clip : m_audioClips)
        if (!clips.emplace(clip->Name(), clip).second)
            TollgroveLogger::ErrorFormat("two sounds have the name {0}", clip->Name());
    return clips;
}

Task<> ToggledView::ToggleAnimation()
{
    const bool leaves = m_state == State::Inside;
    // Changed before the animation is awaited, so a call during the animation already turns the
    // other way. Any state but Inside leads to "Enter".
    m_state = leaves ? State::Outside : State::Inside;
    co_await AnimatorExtensions::PlaySingleState(m_anim, leaves ? "Exit" : "Enter");
}

}
