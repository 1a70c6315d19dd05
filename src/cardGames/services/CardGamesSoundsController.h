#pragma once

#include "common/services/SoundsController.h"
#include "engine/core/Routine.h"

namespace cardGames {

// The sounds that all card games share. Each cue names its sound, which tools/sounds/make.py generates.
class CardGamesSoundsController : public SoundsController {
    COMPONENT(CardGamesSoundsController)

public:
    static Ref<CardGamesSoundsController> Instance()
    {
        return SoundsController::Instance().As<CardGamesSoundsController>();
    }

    // --- table and lobby
    Cue CardDragged{this, "card-drag"};
    Cue CardDealt{this, "deal"};
    Cue CardThrown{this, "card-place"};
    Cue CardsFlip{this, "card-flip"};
    Cue StartTurn{this, "turn"};
    void PlayTurnTimerAlert(); // until it is stopped
    void StopTurnTimerAlert();
    Cue LobbyNav{this, "lobby-nav"};
    Cue TabsSFX{this, "tab"};
    Cue TableUnlocked{this, "table-unlocked"};
    Cue PlayOnBoarding{this, "onboarding"};
    Cue Achievements{this, "achievement"};
    Cue StageFX1Pipe{this, "pipe"};
    Cue StageFX3Pipes{this, "pipes"};
    Cue PlayPopSounds{this, "pipe"};
    Cue PlayPanelFlip{this, "panel-flip"};
    Cue PlayPanelSelector{this, "panel-select"};

    // --- popups and controls
    Choice PopupSound{this, "popup-open", "popup-close"}; // open?
    Cue PopupClose{this, "popup-close"};
    Cue BobbleJoin{this, "bubble-join"};
    Cue BobbleChange{this, "bubble-change"};
    Cue ButtonClicked{this, "button"};
    Cue ButtonToggle{this, "toggle"};
    Cue ButtonSetSliderClickedMin{this, "slider-min"};
    Cue ButtonSetSliderClickedMax{this, "slider-max"};
    Cue SliderValueChangedSFX{this, "slider"};

    // --- end of a match
    void GameWin();
    Cue GameLose{this, "lose"};
    void LevelUp() { m_levelUp.After(0.18); }
    void EndGameStarsComet();
    Cue PlayEndGameWin{this, "end-coins"};
    Cue PlayEndGameLose{this, "end-points"};
    Cue PlayEndGameAvatarsAppearWin{this, "end-portraits"};
    Cue PlayNewGameButton{this, "new-game"};
    Cue PlayQuitButton{this, "quit"};
    Cue EndGameStarStamp{this, "star"};
    Choice PlayEndGameStarsEntrance{this, "stars-win", "stars-lose"}; // victory?
    Choice PlayEndGameStarsBobblesDiff{this, "stars-win-points", "stars-lose-points"};
    Choice PlayEndGameStarsAwardingSummary{this, "stars-win-summary", "stars-lose-summary"};
    Cue XPUpdate{this, "points-rise"};
    Cue GemWin{this, "gem"};
    Cue SummaryScreen{this, "summary"};
    Cue StageCleared{this, "stage-cleared"};

    // --- contests
    Cue Trigger_Bounce{this, "contest-bounce"};
    Cue Trigger_BounceX3{this, "contest-bounces"};
    Cue Trigger_ShootUp{this, "contest-shoot-up"};
    Cue Trigger_BigWing{this, "contest-big-win"};
    Cue Trigger_SmallWin{this, "contest-small-win"};
    Cue Trigger_NumberGrowing{this, "contest-number"};
    Cue Trigger_SmallTrail{this, "contest-trail"};
    Cue Trigger_SwitchPlaces{this, "contest-switch"};
    Cue Trigger_SnapToPosition{this, "contest-snap"};
    Cue Trigger_TooltipAppear{this, "contest-tooltip"};
    Cue Trigger_Slide{this, "contest-slide"};
    Cue Trigger_Enter{this, "contest-enter"};
    Cue LeaderboardUnlocked{this, "leaderboard"};
    Cue ArenaFall{this, "arena-land"};
    Cue ArenaJump{this, "arena-jump"};
    Cue ArenaWin{this, "arena-win"};

    // --- missions and quests
    enum class MissionSFX {
        slider_open,
        slider_barFull,
        show_mission_popup,
        challenge_complete,
        mission_complete
    };
    void PlayMissionSFX(MissionSFX missionSFX) { m_mission_sfx.at(size_t(missionSFX))(); }
    Cue PlayMissionsUnlocked{this, "missions-unlocked"};
    Choice QuestSpin{this, "quest-slider", "quest-spin"}; // slider?
    Cue MomentumNumber{this, "momentum-number"};
    Choice MomentumBar{this, "momentum-full", "momentum-part"}; // full?
    Cue MomentumLlvUp{this, "momentum-level"};
    Choice QuestBarSlider{this, "quest-bar-full", "quest-bar-part"}; // full?
    Cue CollectGlitter{this, "glitter"};
    Cue QuestCompleted{this, "quest-completed"};

    // --- albums
    Cue PackInGame{this, "pack"};
    Cue RarityManiaPackInGame{this, "pack-rare"};
    Cue UnlockCollectibles{this, "album-unlocked"};
    Cue PlayAlbumButtonClicked{this, "album-button"};
    Cue CollectibleUnlocked{this, "album-card"};
    Cue ReactivationIntroSfx{this, "album-return"};
    Cue SpinWildcard{this, "wildcard-spin"};
    Cue WildcardWhoosh{this, "wildcard-whoosh"};
    Cue WildcardSwapClick{this, "wildcard-click"};
    Cue WildcardSwapIntro{this, "wildcard-intro"};
    void StartWildcardSwapMusic() { StartLoop(m_wildcardSwapMusic); }
    void StopWildcardSwapMusic(bool playBG) { StopLoop(playBG); }

    // --- decks of cards
    void PlayDeckRevealIntro(bool play);
    Cue PlayShine{this, "shine"};
    Cue PlayCardShine{this, "card-shine"};
    Cue PlayDeckClick{this, "deck-click"};
    Cue PlayCardsOut{this, "deck-out"};
    Cue PlayDeckCardsSpread{this, "deck-spread"};
    Cue PlayDeckCardsReveal{this, "deck-reveal"};
    Cue PlayDeckSwish{this, "deck-swish"};
    Cue PlayDeckSwitch{this, "deck-switch"};
    Cue PlayDeckButton{this, "deck-button"};

    // --- slot machine
    void StartSlotIntro(bool start); // its music follows the intro
    void SpinLoop(bool stop);
    void SpinStop(int index) { m_spinStop.at(size_t(index))(); }
    Cue PlaySlotWinIndicator{this, "slot-win"};
    void PlaySlotSidePanels();
    Cue SlotXPUpdate{this, "slot-count"};
    Cue SlotTotalCount{this, "slot-total"};
    Cue PlaySlotTrail{this, "slot-trail"};
    Cue PullSlotHandle{this, "slot-handle"};

    // --- bonuses
    float InitDailyBonus(); // returns the sound's length in seconds
    Cue MarkDays{this, "daily-mark"};
    Cue ClickedForBonus{this, "daily-click"};
    Cue ShowPrize{this, "daily-prize"};
    Cue BonusBagExplode{this, "daily-bag"};
    Cue ShowTotalAmount{this, "daily-total"};
    Cue CoinsFly{this, "coins"};
    Cue CollectBonus{this, "bonus-collect"};
    Cue PlayBonusReceived{this, "bonus-received"};

    // --- piggy bank and store
    void StartPiggyMusicLoop(bool isSleeping) { StartLoop(isSleeping ? m_piggySleeping : m_piggyAwake); }
    void StopPiggyMusic(bool startBGMusic) { StopLoop(startBGMusic); }
    Cue PlayPiggyBreakSequence{this, "piggy-break"};
    Cue PlayPiggySignSwooshIn{this, "piggy-sign"};
    Cue PlayPiggyPurchaseButtonSFX{this, "piggy-buy"};
    Choice PlayPiggyDeposit{this, "piggy-coin", "piggy-refuse"}; // successful?
    Cue PlayPurchaseSuccess{this, "purchase"};
    Cue CashierSFX{this, "cashier"};
    Cue Coins_Balance{this, "coins-count"};
    Cue Coins_Trail{this, "coins-trail"};

    // --- avatars and chat
    Choice AvatarHappy{this, "man-happy", "woman-happy"}; // a man?
    Choice AvatarAngry{this, "man-angry", "woman-angry"};
    Choice AvatarSad{this, "man-sad", "woman-sad"};
    Choice AvatarInLove{this, "man-in-love", "woman-in-love"};
    Choice AvatarCursing{this, "man-cursing", "woman-cursing"};
    Choice AvatarSleepy{this, "man-sleepy", "woman-sleepy"};
    Choice ChatOpenClose{this, "chat-open", "chat-close"}; // open?
    Cue ChatBubble{this, "chat"};
    Cue PlayPartyPopup{this, "party-open"};
    Choice PlayPartyJoinLeave{this, "party-join", "party-leave"}; // join?
    Cue PlayPartyMute{this, "party-mute"};

    void AdjustMusicAndSFX() override;
    void HandleSFX(bool channel_on) override;

protected:
    void OnFirstFrame() override;

private:
    // Replaces the background music.
    void StartLoop(const Cue& music);
    void StopLoop(bool playBG);
    Task<> StartSlotLoops();

    Cue m_backgroundMusic{this, "music"};
    Cue m_timerAlert{this, "hurry"};
    Cue m_win{this, "win"};
    Cue m_winCoins{this, "win-coins"};
    Cue m_levelUp{this, "level-up"};
    Cue m_starsComet{this, "stars-comet"};
    Cue m_starsBar{this, "stars-bar"};
    std::vector<Cue> m_mission_sfx{{this, "mission-slider"},
                                   {this, "mission-bar-full"},
                                   {this, "mission-popup"},
                                   {this, "mission-challenge"},
                                   {this, "mission-complete"}};
    Cue m_wildcardSwapMusic{this, "wildcard-music"};
    Cue m_deckIntro{this, "deck-intro"};
    Cue m_slotIntro{this, "slot-intro"};
    Cue m_slotLoop1{this, "slot-loop-1"};
    Cue m_slotLoop2{this, "slot-loop-2"};
    Cue m_slotSpin{this, "slot-spin"};
    std::vector<Cue> m_spinStop{{this, "slot-stop-1"}, {this, "slot-stop-2"}, {this, "slot-stop-3"}};
    Choice m_slotPanels{this, "slot-panel-left", "slot-panel-right"};
    Cue m_dailyBonus{this, "daily-open"};
    Cue m_piggySleeping{this, "piggy-sleeping"};
    Cue m_piggyAwake{this, "piggy-awake"};

    Source m_Slot_Loop_Source1;
    Source m_Slot_Loop_Source2;
    bool m_isTimerAlertOn = false;
    std::optional<Task<>> m_slot_loop_routine;
};

}
