#pragma once

#include "engine/core/Event.h"
#include "features/framework/goods/TollgroveGoodsList.h"

#include <optional>

namespace features::minigame {

using namespace framework;

// The letters are the server's.
enum class PlanType : char { None = 0, Collectibles = 'C', Lobby = 'L', Ticket = 'T' };
enum class UserAction : char {
    INVALID = 0,
    PAY_WITH_TICKETS = 'M',
    PAY_WITH_GEMS = 'G',
    PLAY_NEXT_STAGE = 'P',
    REVIVE = 'R',
    COLLECT = 'C',
    QUIT = 'Q'
};

struct MiniGameCurrency {
    int64_t balance = 0;
    int64_t entryFeeThreshold = 0;

    bool isSufficientBalance() const { return balance > 0 && balance >= entryFeeThreshold; }
};

// A sentence of the narrator.
struct MiniGameAssistant {
    // The codes are the server's.
    static MiniGameAssistant Of(std::string sentenceId, std::string_view openId, std::string_view closeId);

    std::string sentenceId;
    bool isOnEndPanel = false; // rather than in the narrator's bubble
    bool waitsForTap = false;  // before the next one
};

// Whichever box the player opens at the present stage, it holds the first list. The other boxes show the
// rest afterwards.
struct MiniGameBoxes {
    // Throws an Error if there are more boxes than the screen has.
    static MiniGameBoxes Of(TollgroveGoodsList won, std::vector<TollgroveGoodsList> others);

    TollgroveGoodsList NextStageWonGoods;
    std::vector<TollgroveGoodsList> NextStageOtherGoods;
};

// What the server says of the plan that runs now.
struct MiniGamePlan {
    std::optional<int> ActivePlan; // its id
    PlanType Plan = PlanType::None;
    std::string assetBundlePath;
    std::string lobbyIconPath;
    std::string assistantTextPath;
    int64_t StartDate = 0; // in Unix seconds, as is every date here
    int64_t EndDate = 0;
    int64_t MainCurrencyMaxCapacity = 0;
};

// What the server says of the player's climb. Stages count from 0.
struct MiniGameProgress : MiniGameBoxes {
    void SetStages(int amount, int highest, int current); // as the server counts them, from 1
    void SetRevives(std::vector<int> costs);

    // Parts that the server leaves out keep their contents.
    bool HasBoxes = true;
    bool HasJackpot = true;

    std::string State;
    int StagesAmount = 0;
    int MaxStageReached = 0;
    int CurrentStage = 0;
    std::vector<int> SafeStages;
    std::vector<int> SuperStages;
    int64_t CooldownEndDate = 0;
    MiniGameCurrency MainCurrency;          // tickets
    MiniGameCurrency SecondaryItemCurrency; // gems
    std::vector<int> ReviveCostList;        // of the revives that were left at this reply
    int RevivesLeft = 0;
    int RevivesTotal = 0;
    TollgroveGoodsList TierGoods; // won on this climb
    TollgroveGoodsList JackpotGoods;
    std::vector<MiniGameAssistant> Assistant;
};

// What an action of the player has led to.
// Parts that it leaves out keep their contents.
struct MiniGameActionModel {
    UserAction ActionType = UserAction::INVALID;
    std::string State;
    std::optional<MiniGameBoxes> Boxes;
    std::optional<int> RevivesLeft;
    std::optional<int64_t> MainCurrency;
    std::optional<int64_t> SecondaryItemCurrency;
    std::optional<TollgroveGoodsList> TierGoods;
    std::vector<MiniGameAssistant> Assistant;
};

// The player climbs a ladder of stages and opens one box at each. The server decides every outcome; this is
// what the screen shows. During a sequence the model changes step by step, and the views follow its events.
class MiniGameModel : public Owner, public MiniGamePlan, public MiniGameProgress {
public:
    static constexpr const char* MINIGAME_STATE_PENDING = "P"; // waits for the entry fee
    static constexpr const char* MINIGAME_STATE_IN_PROGRESS = "I";
    static constexpr const char* MINIGAME_STATE_COMPLETED_TIER = "C"; // at the top
    static constexpr const char* MINIGAME_STATE_DISQUALIFIED = "D";   // can revive or quit
    static constexpr const char* MINIGAME_STATE_COOLDOWN = "L";       // between two climbs of a free plan

    int minRecordStage = 0; // the flag marks the best stage if it is higher

    Event<> onRefreshModel; // everything may have changed
    Event<> onStateChanged;
    Event<> onMainCurrecyBalanceChanged;
    Event<int64_t> onItemCurrecyBalanceChanged;
    Event<> onCurrentStageChanged;
    Event<> onMaxStageUpdated;
    Event<> onGoodsChanged; // the boxes of another stage
    Event<> onTierGoodsChanged;
    Event<> onAssitantChanged;
    Event<> onLivesChanged;

    // Moments of the sequences.
    Event<> onChestsAppear;
    Event<> onChestClicked;
    Event<> onChestOpened;
    Event<> onMessagePromptOpen; // asks whether to go home with what was won
    Event<> onMessagePromptClose;
    Event<> onCollectScreenOpenRequest;

    bool IsIn(std::string_view state) const { return State == state; }
    // Before a climb, at rest too.
    bool IsPending() const { return IsIn(MINIGAME_STATE_PENDING) || IsIn(MINIGAME_STATE_COOLDOWN); }
    // The server pays them if the plan ends now.
    bool HasPrizesToKeep() const
    {
        return !IsPending() && !IsIn(MINIGAME_STATE_DISQUALIFIED) && !TierGoods.IsEmpty();
    }
    bool IsInCoolDown() const;
    bool IsExpired() const;
    bool IsLastStage() const { return CurrentStage + 1 == StagesAmount; }
    // Returns nullopt if no revive is left.
    std::optional<int> GetRevivalCost() const;

    void Refresh(const MiniGameProgress& progress);
    void SetState(const std::string& state);
    void UpdateMainCurrencyBalance(int64_t balance);
    void UpdateItemCurrencyBalance(int64_t balance);
    void AddToCurrentStage(int stages);
    void SetGoods(const MiniGameBoxes& boxes);
    void UpdateTierGoods(const TollgroveGoodsList& goods);
    void SetAssistant(std::vector<MiniGameAssistant> assistant);
    void SetLives(int amount);
};

// Boxes that hold no goods hold a mark in their place.
struct MiniGameGoodsUtilities {
    static bool IsFakeItem(const TollgroveGoodsList& goods);
    static bool IsFakeFailItem(const TollgroveGoodsList& goods);
    static bool IsSkipLevelItem(const TollgroveGoodsList& goods);
    static bool IsCollectAllItem(const TollgroveGoodsList& goods);
    // How many stages the player goes on after opening such a box.
    static int StagesToClimb(const TollgroveGoodsList& goods);
};

}
