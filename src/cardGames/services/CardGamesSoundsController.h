#pragma once

#include "common/services/SoundsController.h"
#include "engine/scene/Routine.h"

namespace cardGames {

// The sounds that all card games share. Each cue names its sound, which tools/sounds/make.py generates. The
// sounds of a feature are in its folder.
class CardGamesSoundsController : public SoundsController {
    COMPONENT(CardGamesSoundsController)

public:
    static Ref<CardGamesSoundsController> Instance()
    {
        return SoundsController::Instance().As<CardGamesSoundsController>();
    }

    // --- table and lobby
    Cue cardDragged{"card-drag"};
    Cue cardThrown{"card-place"};
    Cue cardsFlip{"card-flip"};
    Cue startTurn{"turn"};
    void PlayTurnTimerAlert(); // until it is stopped
    void StopTurnTimerAlert();
    Cue tabsSFX{"tab"};
    Cue tableUnlocked{"table-unlocked"};

    // --- popups and controls
    Choice popupSound{"popup-open", "popup-close"}; // open?
    Cue buttonClicked{"button"};
    Cue buttonToggle{"toggle"};
    Cue buttonSetSliderClickedMin{"slider-min"};
    Cue buttonSetSliderClickedMax{"slider-max"};
    Cue sliderValueChangedSFX{"slider"};

    // --- end of a match
    Cue gameLose{"lose"};
    void LevelUp() { m_levelUp.After(0.18); }
    void EndGameStarsComet();
    Cue playEndGameWin{"end-coins"};
    Cue playEndGameLose{"end-points"};
    Cue playEndGameAvatarsAppearWin{"end-portraits"};
    Cue playNewGameButton{"new-game"};
    Cue playQuitButton{"quit"};
    Cue endGameStarStamp{"star"};
    Cue endGameStars[3]{{"star-low"}, {"star-middle"}, {"star-high"}}; // as the bar lights them
    Choice playEndGameStarsEntrance{"stars-win", "stars-lose"};        // victory?
    Choice playEndGameStarsBobblesDiff{"stars-win-points", "stars-lose-points"};
    Cue xpUpdate{"points-rise"};

    // --- decks of cards
    void PlayDeckRevealIntro(bool play);
    Cue playShine{"shine"};
    Cue playCardShine{"card-shine"};
    Cue playDeckClick{"deck-click"};
    Cue playCardsOut{"deck-out"};
    Cue playDeckCardsSpread{"deck-spread"};
    Cue playDeckCardsReveal{"deck-reveal"};
    Cue playDeckSwish{"deck-swish"};
    Cue playDeckSwitch{"deck-switch"};
    Cue playDeckButton{"deck-button"};

    // --- slot machine
    void StartSlotIntro(bool start); // its music follows the intro
    void SpinLoop(bool stop);
    void SpinStop(int index) { m_spinStop.at(size_t(index))(); }
    void PlaySlotSidePanels();

    // --- bonuses
    float InitDailyBonus(); // returns the sound's length in seconds
    Cue markDays{"daily-mark"};
    Cue clickedForBonus{"daily-click"};
    Cue showPrize{"daily-prize"};
    Cue bonusBagExplode{"daily-bag"};
    Cue showTotalAmount{"daily-total"};
    Cue coinsFly{"coins"};
    Cue playBonusReceived{"bonus-received"};

    // --- store
    Cue playPurchaseSuccess{"purchase"};
    Cue coinsBalance{"coin"}; // each coin that lands
    Cue coinsTrail{"coins-trail"};

    // --- avatars and chat
    Choice avatarHappy{"man-happy", "woman-happy"}; // a man?
    Choice avatarAngry{"man-angry", "woman-angry"};
    Choice avatarSad{"man-sad", "woman-sad"};
    Choice avatarInLove{"man-in-love", "woman-in-love"};
    Choice avatarCursing{"man-cursing", "woman-cursing"};
    Choice avatarSleepy{"man-sleepy", "woman-sleepy"};
    Choice chatOpenClose{"chat-open", "chat-close"}; // open?
    Cue chatBubble{"chat"};

    // Music that a screen plays in place of the lobby's, which comes back when the last copy is gone. If
    // several screens have some, the latest is heard.
    class ScreenMusic {
    public:
        ScreenMusic() = default; // changes nothing
        explicit ScreenMusic(const Cue& tune);
        static ScreenMusic Silence();

    private:
        friend CardGamesSoundsController;
        struct Tune;

        explicit ScreenMusic(ClipPointer clip);

        std::shared_ptr<const Tune> m_tune;
    };

protected:
    void OnFirstFrame() override;
    std::vector<Source> EffectSources() const override;

private:
    Task<> StartSlotLoops();
    void PlayLatestTune();

    Cue m_backgroundMusic{"music"};
    Cue m_timerAlert{"hurry"};
    Cue m_levelUp{"level-up"};
    Cue m_starsComet{"stars-comet"};
    Cue m_starsBar{"stars-bar"};
    Cue m_deckIntro{"deck-intro"};
    Cue m_slotIntro{"slot-intro"};
    Cue m_slotLoop1{"slot-loop-1"};
    Cue m_slotLoop2{"slot-loop-2"};
    Cue m_slotSpin{"slot-spin"};
    std::vector<Cue> m_spinStop{{"slot-stop-1"}, {"slot-stop-2"}, {"slot-stop-3"}};
    Choice m_slotPanels{"slot-panel-left", "slot-panel-right"};
    Cue m_dailyBonus{"daily-open"};

    std::vector<std::weak_ptr<const ScreenMusic::Tune>> m_tunes; // of the screens
    Source m_slotLoopSource1;
    Source m_slotLoopSource2;
    bool m_isTimerAlertOn = false;
    std::optional<Task<>> m_slotLoopRoutine;
};

}
