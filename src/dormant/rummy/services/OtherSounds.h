/*
 * Gives names to sound cues, so that callers use a member instead of a text. Most members are
 * plain cues that a caller plays directly. The win sounds and the wheel's loop are private, and go
 * through functions that set their timing or their repetition.
 */
#pragma once

#include "common/services/SoundsController.h"

namespace rummy {

// Sounds that nothing in this game plays.
class OtherSounds {
    using Cue = SoundsController::Cue;
    using Choice = SoundsController::Choice;

public:
    // One call starts two sounds: the win at once, and the coins after a delay of 1.2, so that
    // they follow the start of the win.
    static void GameWin()
    {
        win();
        winCoins.After(1.2);
    }
    // As static inline members the cues are defined in this header, with one object of each for
    // the whole program and no source file. The compiler does not check the texts, so a misspelt
    // one still builds.
    static inline const Cue achievements{"achievement"};
    static inline const Cue cardDealt{"deal"};
    static inline const Cue lobbyNav{"lobby-nav"};
    static inline const Cue playOnBoarding{"onboarding"};
    static inline const Cue stageFX1Pipe{"pipe"};
    static inline const Cue stageFX3Pipes{"pipes"};
    // Has the same text as stageFX1Pipe. Changing the sound behind that text changes both, while
    // changing the text here separates them.
    static inline const Cue playPopSounds{"pipe"};
    static inline const Cue playPanelFlip{"panel-flip"};
    static inline const Cue playPanelSelector{"panel-select"};
    static inline const Cue popupClose{"popup-close"};
    // The member and its text are spelt differently. The text is what the cue receives, so
    // renaming the member does not affect the sound.
    static inline const Cue bobbleJoin{"bubble-join"};
    static inline const Cue bobbleChange{"bubble-change"};
    // Two texts under one member, the winning one first. Their order matters, as nothing else here
    // tells them apart.
    static inline const Choice playEndGameStarsAwardingSummary{"stars-win-summary", "stars-lose-summary"};
    static inline const Cue gemWin{"gem"};
    static inline const Cue summaryScreen{"summary"};
    static inline const Cue stageCleared{"stage-cleared"};
    static inline const Cue leaderboardUnlocked{"leaderboard"};
    static inline const Cue arenaFall{"arena-land"};
    static inline const Cue arenaJump{"arena-jump"};
    static inline const Cue arenaWin{"arena-win"};
    static inline const Cue playSlotWinIndicator{"slot-win"};
    static inline const Cue slotXPUpdate{"slot-count"};
    static inline const Cue slotTotalCount{"slot-total"};
    static inline const Cue playSlotTrail{"slot-trail"};
    static inline const Cue pullSlotHandle{"slot-handle"};
    static inline const Cue collectBonus{"bonus-collect"};
    static inline const Cue cashierSFX{"cashier"};
    static inline const Cue playPartyPopup{"party-open"};
    // Joining comes first and leaving second.
    static inline const Choice playPartyJoinLeave{"party-join", "party-leave"};
    static inline const Cue playPartyMute{"party-mute"};
    static inline const Cue momentumNumber{"momentum-number"};
    static inline const Cue momentumLlvUp{"momentum-level"};
    static inline const Cue playMissionsUnlocked{"missions-unlocked"};
    static inline const Cue playOppPickCardFromHand{"card-rival"};
    static inline const Cue playDeadwoodPick{"deadwood-pick"};
    static inline const Cue playApplyButton{"apply"};
    static inline const Cue playMoneyPop{"money"};
    static inline const Cue playSelectAvatar{"avatar-select"};
    static inline const Cue playFooterButtonOpen{"footer-open"};
    static inline const Cue playFooterButtonLocked{"locked"};

    // --- the wheel of the older topical events
    static inline const Cue playTopicalWheelStart{"wheel-start"};
    static inline const Cue playTopicalWheelStop{"wheel-stop"};
    // With false the wheel sounds once; with true it repeats, and StopTopicalWheelLoop is there to
    // end it.
    static void PlayTopicalWheelLoop(bool isLoop) { isLoop ? wheel.Loop() : wheel(); }
    static void StopTopicalWheelLoop() { wheel.Stop(); }
    static inline const Cue playTopicalWheelPrize{"wheel-prize"};

private:
    static inline const Cue win{"win"};
    static inline const Cue winCoins{"win-coins"};
    // Starting and stopping must use this same cue, which is why both functions share it.
    static inline const Cue wheel{"wheel"};
};

}
