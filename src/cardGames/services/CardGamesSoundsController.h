#pragma once

#include "common/services/SoundsController.h"
#include "engine/core/Routine.h"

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
    Cue CardDragged{"card-drag"};
    Cue CardDealt{"deal"};
    Cue CardThrown{"card-place"};
    Cue CardsFlip{"card-flip"};
    Cue StartTurn{"turn"};
    void PlayTurnTimerAlert(); // until it is stopped
    void StopTurnTimerAlert();
    Cue LobbyNav{"lobby-nav"};
    Cue TabsSFX{"tab"};
    Cue TableUnlocked{"table-unlocked"};
    Cue PlayOnBoarding{"onboarding"};
    Cue Achievements{"achievement"};
    Cue StageFX1Pipe{"pipe"};
    Cue StageFX3Pipes{"pipes"};
    Cue PlayPopSounds{"pipe"};
    Cue PlayPanelFlip{"panel-flip"};
    Cue PlayPanelSelector{"panel-select"};

    // --- popups and controls
    Choice PopupSound{"popup-open", "popup-close"}; // open?
    Cue PopupClose{"popup-close"};
    Cue BobbleJoin{"bubble-join"};
    Cue BobbleChange{"bubble-change"};
    Cue ButtonClicked{"button"};
    Cue ButtonToggle{"toggle"};
    Cue ButtonSetSliderClickedMin{"slider-min"};
    Cue ButtonSetSliderClickedMax{"slider-max"};
    Cue SliderValueChangedSFX{"slider"};

    // --- end of a match
    void GameWin();
    Cue GameLose{"lose"};
    void LevelUp() { m_levelUp.After(0.18); }
    void EndGameStarsComet();
    Cue PlayEndGameWin{"end-coins"};
    Cue PlayEndGameLose{"end-points"};
    Cue PlayEndGameAvatarsAppearWin{"end-portraits"};
    Cue PlayNewGameButton{"new-game"};
    Cue PlayQuitButton{"quit"};
    Cue EndGameStarStamp{"star"};
    Cue EndGameStars[3]{{"star-low"}, {"star-middle"}, {"star-high"}}; // as the bar lights them
    Choice PlayEndGameStarsEntrance{"stars-win", "stars-lose"};        // victory?
    Choice PlayEndGameStarsBobblesDiff{"stars-win-points", "stars-lose-points"};
    Choice PlayEndGameStarsAwardingSummary{"stars-win-summary", "stars-lose-summary"};
    Cue XPUpdate{"points-rise"};
    Cue GemWin{"gem"};
    Cue SummaryScreen{"summary"};
    Cue StageCleared{"stage-cleared"};

    // --- leaderboards and arenas
    Cue LeaderboardUnlocked{"leaderboard"};
    Cue ArenaFall{"arena-land"};
    Cue ArenaJump{"arena-jump"};
    Cue ArenaWin{"arena-win"};

    // --- decks of cards
    void PlayDeckRevealIntro(bool play);
    Cue PlayShine{"shine"};
    Cue PlayCardShine{"card-shine"};
    Cue PlayDeckClick{"deck-click"};
    Cue PlayCardsOut{"deck-out"};
    Cue PlayDeckCardsSpread{"deck-spread"};
    Cue PlayDeckCardsReveal{"deck-reveal"};
    Cue PlayDeckSwish{"deck-swish"};
    Cue PlayDeckSwitch{"deck-switch"};
    Cue PlayDeckButton{"deck-button"};

    // --- slot machine
    void StartSlotIntro(bool start); // its music follows the intro
    void SpinLoop(bool stop);
    void SpinStop(int index) { m_spinStop.at(size_t(index))(); }
    Cue PlaySlotWinIndicator{"slot-win"};
    void PlaySlotSidePanels();
    Cue SlotXPUpdate{"slot-count"};
    Cue SlotTotalCount{"slot-total"};
    Cue PlaySlotTrail{"slot-trail"};
    Cue PullSlotHandle{"slot-handle"};

    // --- bonuses
    float InitDailyBonus(); // returns the sound's length in seconds
    Cue MarkDays{"daily-mark"};
    Cue ClickedForBonus{"daily-click"};
    Cue ShowPrize{"daily-prize"};
    Cue BonusBagExplode{"daily-bag"};
    Cue ShowTotalAmount{"daily-total"};
    Cue CoinsFly{"coins"};
    Cue CollectBonus{"bonus-collect"};
    Cue PlayBonusReceived{"bonus-received"};

    // --- store
    Cue PlayPurchaseSuccess{"purchase"};
    Cue CashierSFX{"cashier"};
    Cue Coins_Balance{"coins-count"};
    Cue Coins_Trail{"coins-trail"};

    // --- avatars and chat
    Choice AvatarHappy{"man-happy", "woman-happy"}; // a man?
    Choice AvatarAngry{"man-angry", "woman-angry"};
    Choice AvatarSad{"man-sad", "woman-sad"};
    Choice AvatarInLove{"man-in-love", "woman-in-love"};
    Choice AvatarCursing{"man-cursing", "woman-cursing"};
    Choice AvatarSleepy{"man-sleepy", "woman-sleepy"};
    Choice ChatOpenClose{"chat-open", "chat-close"}; // open?
    Cue ChatBubble{"chat"};
    Cue PlayPartyPopup{"party-open"};
    Choice PlayPartyJoinLeave{"party-join", "party-leave"}; // join?
    Cue PlayPartyMute{"party-mute"};

    // --- music that a feature plays instead of the background music
    void StartLoop(const Cue& music);
    void StopLoop(bool playBG);

    void AdjustMusicAndSFX() override;
    void HandleSFX(bool channel_on) override;

protected:
    void OnFirstFrame() override;

private:
    Task<> StartSlotLoops();

    Cue m_backgroundMusic{"music"};
    Cue m_timerAlert{"hurry"};
    Cue m_win{"win"};
    Cue m_winCoins{"win-coins"};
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

    Source m_Slot_Loop_Source1;
    Source m_Slot_Loop_Source2;
    bool m_isTimerAlertOn = false;
    std::optional<Task<>> m_slot_loop_routine;
};

}
