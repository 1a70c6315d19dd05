/*
 * Plays the sounds that need more than a single cue: alerts, delayed effects, the slot machine's
 * intro and loops, and the music of screens. Each ScreenMusic shares a Tune with its copies, while
 * the controller keeps weak pointers in the order of creation and plays the latest that is alive.
 * Screen music and the first slot loop use the same source, m_slotLoopSource1, so a change to one
 * affects the other.
 */
#include "cardGames/services/CardGamesSoundsController.h"

#include "common/services/BackgroundController.h"

#include "engine/scene/Members.h"
#include "engine/sound/AudioSource.h"

namespace cardGames {

constexpr double slotIntroLength = 5.9; // seconds

REGISTER_COMPONENT(CardGamesSoundsController, m_slotLoopSource1, m_slotLoopSource2)

void CardGamesSoundsController::OnFirstFrame()
{
    if (const auto background = BackgroundController::Instance())
        background->OnSessionTimeout.Add(this, &CardGamesSoundsController::CleanAllSFXChannels);
    SetBGMusic(m_backgroundMusic.Clip());
}

// --- table and end of a match

void CardGamesSoundsController::PlayTurnTimerAlert()
{
    // The flag makes repeated calls harmless: only the first one starts the alert, until
    // StopTurnTimerAlert clears it.
    if (!std::exchange(m_isTimerAlertOn, true))
        m_timerAlert();
}

void CardGamesSoundsController::StopTurnTimerAlert()
{
    m_isTimerAlertOn = false;
    m_timerAlert.Stop();
}

void CardGamesSoundsController::EndGameStarsComet()
{
    // The bar is heard first, at 0.25, and the comet follows at about 0.33, despite the order of
    // the lines.
    m_starsComet.After(1.0 / 3);
    m_starsBar.After(0.25);
}

// --- music of screens and features

struct CardGamesSoundsController::ScreenMusic::Tune {
    explicit Tune(ClipPointer played) : clip(std::move(played)) {}
    Tune(const Tune&) = delete;
    Tune& operator=(const Tune&) = delete;
    ~Tune()
    {
        // The weak pointers to this tune have already expired when its destructor runs, so
        // PlayLatestTune removes it and goes back to the one before. If screens A and B have music
        // and A closes first, B plays on.
        if (const auto sounds = Instance()) // The game may be ending.
            sounds->PlayLatestTune();
    }

    ClipPointer clip; // null for silence
};

CardGamesSoundsController::ScreenMusic::ScreenMusic(ClipPointer clip)
    : m_tune(std::make_shared<const Tune>(std::move(clip)))
{
    if (const auto sounds = Instance()) {
        // The list must not own the tune. A shared pointer here would keep the music on after its
        // screen is gone.
        sounds->m_tunes.push_back(m_tune);
        sounds->PlayLatestTune();
    }
}

CardGamesSoundsController::ScreenMusic::ScreenMusic(const Cue& tune) : ScreenMusic(tune.Clip()) {}

CardGamesSoundsController::ScreenMusic CardGamesSoundsController::ScreenMusic::Silence()
{
    return ScreenMusic(ClipPointer());
}

void CardGamesSoundsController::PlayLatestTune()
{
    std::erase_if(m_tunes, [](const auto& tune) { return tune.expired(); });
    const auto latest = m_tunes.empty() ? nullptr : m_tunes.back().lock();
    // Silence counts as a tune too: its entry exists and only its clip is null. So the argument is
    // true for it, and false only when no screen has a tune.
    PlayBGMusic(latest != nullptr);
    const ClipPointer clip = latest ? latest->clip : nullptr;
    // The same clip goes on without a restart, for example when an older screen closes beneath the
    // latest one.
    if (clip == m_slotLoopSource1->Clip() && m_slotLoopSource1->IsPlaying())
        return;
    m_slotLoopSource1->SetClip(clip);
    m_slotLoopSource1->Play();
}

void CardGamesSoundsController::PlayDeckRevealIntro(bool play)
{
    if (play)
        m_deckIntro.Loop();
    else
        m_deckIntro.Stop();
}

void CardGamesSoundsController::StartSlotIntro(bool start)
{
    // An earlier routine may still be waiting for its intro to end. If it weren't stopped, it
    // would start the loops after the slot machine has closed, or too early in a new intro.
    if (m_slotLoopRoutine)
        m_slotLoopRoutine->Stop();
    if (start) {
        PlayBGMusic(true);
        m_slotIntro();
        m_slotLoopSource1->SetClip(m_slotLoop1.Clip());
        m_slotLoopSource2->SetClip(m_slotLoop2.Clip());
        // Both loops start together after the intro, the second one at volume 0.
        m_slotLoopSource2->SetVolume(0);
        m_slotLoopRoutine = StartSlotLoops();
        return;
    }
    m_bgMusicSource->Play();
    m_slotIntro.Stop();
    m_slotLoopSource1->Stop();
    m_slotLoopSource2->Stop();
}

Task<> CardGamesSoundsController::StartSlotLoops()
{
    // The wait has to match the length of the intro, or the loops overlap it or leave a gap.
    co_await RealSeconds(slotIntroLength);
    m_slotLoopSource1->Play();
    m_slotLoopSource2->Play();
}

void CardGamesSoundsController::SpinLoop(bool stop)
{
    if (stop)
        m_slotSpin.Stop();
    else
        m_slotSpin.Loop();
}

void CardGamesSoundsController::PlaySlotSidePanels()
{
    m_slotPanels.yes();
    m_slotPanels.no();
}

float CardGamesSoundsController::InitDailyBonus()
{
    const auto clip = m_dailyBonus.Clip();
    m_dailyBonus();
    // A missing clip gives 0, so nobody waits for a sound that isn't there.
    return clip ? clip->Length() : 0;
}

std::vector<SoundsController::Source> CardGamesSoundsController::EffectSources() const
{
    std::vector<Source> sources = SoundsController::EffectSources();
    sources.insert(sources.end(), {m_slotLoopSource1, m_slotLoopSource2});
    return sources;
}

}
