#pragma once

#include "engine/sound/SoundClip.h"
#include "kits/slots/SlotStructureClass.h"

namespace engine::sound {
class AudioSource;
}

namespace kits {

class SlotRealScript;
class SlotsFooterManager;
class SlotWinView;
class SpinButtonScript;

// A slot machine from its creation until the player leaves it. It knows a balance but shows none: the host
// learns of everything through the events. They belong to the class, so there should be one machine at a
// time.
class SlotGameManager final : public Component {
    COMPONENT(SlotGameManager)

public:
    // Stands for a reel of the three-reel machine that stops between two symbols.
    static constexpr const char* noSymbol = "Z";

    // --- the host
    static inline Event<> GameLoaded;
    static inline Event<> GameInitialised;                // the player can spin
    static inline Event<int64_t> TransactionStarted;      // the service has accepted the spin, at this price
    static inline Event<int64_t> GameTransactionComplete; // the balance after a spin, or at the beginning
    static inline Event<int64_t, int64_t> InsufficientBalance; // the bet and the balance
    static inline Event<bool> AbortSlot;                       // the session is over
    static inline Event<> GameClosed;
    // The host raises these two. The balance is the one that the machine has reported, and what the player
    // has gained or spent elsewhere since.
    static inline Event<int64_t> UpdateBalance;
    static inline Event<float> UpdateVolume; // 0 to 1

    // --- the player
    void StartSlots(bool isAutoSpin);
    void StopAutoSpin();
    void StopSlots(); // The reels may stop as soon as the result is there.
    void OnBack();
    void ShowPayTable(bool shown);
    bool CanRunSlots() const; // Neither the pay table nor a popup is open.

    // --- the service
    void OnSlotGameInit(const SlotStructureClass::InitThreeReelsSlotClass& reply);
    void OnInitFailed(int failReason);
    // Whether the reply has a known symbol for each item and points for no unknown line.
    bool CanShow(const SlotStructureClass::SpinThreeReelsSlotClass& reply) const;
    void OnSlotSpin(const SlotStructureClass::SpinThreeReelsSlotClass& reply);
    void StopSlotForcefully(); // after a failed spin
    void ShowError(int reasonInt);

    // --- its parts
    void SlotStopped(); // The last reel has stopped.
    const TemplatePointer& ItemTemplate() const { return m_itemTemplate; }
    SpritePointer SpriteByName(const std::string& spriteName) const; // or null
    int SelectedBet() const;                                         // 0 before the service has told the bets
    int LastBetIndex() const;
    // Selects the highest bet up to this amount, beginning at the index. It never selects the lowest one of
    // all: if no other fits, the selection stays.
    void SelectHighestBet(int from, int64_t amount);
    void PlayRunSound(bool turnTo);
    void PlayWinSound();
    void PlayButtonSound();

    GameEnum gameEnum = GameEnum::Slots3;
    std::vector<Ref<SlotRealScript>> allReelClasses;
    std::vector<std::string> allImagesName;
    engine::sound::ClipPointer spinEndSound;

    int64_t myCoinBalance = 0;
    int selectedBetIndex = 0;
    bool autoSpin = false;
    bool isSpinning = false;
    double defaultWaitTime = 0; // the seconds between the stops of two reels

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void RequestInit();
    void UpdateControls();
    void BalanceUpdated(int64_t newBalance);
    void ChangeVolume(float volumeFloat);
    void SetBetAfterSpin();
    void CheckIfCanStop();
    void OnBackKey();
    void StartSpin();
    Routine StartReels();
    Routine ShowWins();
    void Play(const engine::sound::ClipPointer& clip, bool loops);

    // They are parallel to the names, and a machine's download replaces them.
    std::vector<SpritePointer> m_allReelItemImages;
    TemplatePointer m_itemTemplate;
    engine::sound::ClipPointer m_winSound;
    engine::sound::ClipPointer m_spinRunSound;
    Ref<engine::sound::AudioSource> m_runSound; // also plays the wins
    Ref<engine::sound::AudioSource> m_clickSound;
    Ref<SpinButtonScript> m_spinButton;
    Ref<SlotsFooterManager> m_footer;
    Ref<SceneObject> m_payTable;
    Ref<SceneObject> m_payRows; // The pay table has a row for each symbol, named after it.
    Ref<SceneObject> m_loadingCover;

    std::optional<SlotStructureClass::InitThreeReelsSlotClass> m_initialisedData;
    SlotStructureClass::SpinThreeReelsSlotClass m_spinData;
    int64_t m_tempFinalBalance = 0; // the balance after the running spin
    bool m_isFreeSpinAvailable = false;
    bool m_freeGameFollows = false; // The next spin starts without the player.
    int m_spins = 0;
    bool m_checkBool1 = false; // the reels may stop
    bool m_checkBool2 = false; // the result is there
};

}
