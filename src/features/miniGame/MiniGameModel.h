#pragma once

#include "engine/core/Event.h"
#include "features/framework/goods/TollgroveGoodsList.h"

#include <optional>

namespace features::miniGame {

using namespace framework;

// The letters are the server's.
enum class PlanType : char { None = 0, Collectibles = 'C', Lobby = 'L', Ticket = 'T' };
enum class UserAction : char {
    Invalid = 0,
    PayWithTickets = 'M',
    PayWithGems = 'G',
    PlayNextStage = 'P',
    Revive = 'R',
    Collect = 'C',
    QUIT = 'Q'
};

struct MiniGameCurrency {
    int64_t balance = 0;
    int64_t entryFeeThreshold = 0;

    bool IsSufficientBalance() const { return balance > 0 && balance >= entryFeeThreshold; }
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
    TollgroveGoodsList nextStageWonGoods;
    std::vector<TollgroveGoodsList> nextStageOtherGoods;
};

// What the server says of the plan that runs now. It may leave the art out once the client has it.
struct MiniGamePlan {
    std::optional<int> activePlan; // its id
    PlanType plan = PlanType::None;
    std::string assetBundlePath;
    std::string lobbyIconPath;
    std::string assistantTextPath;
    int64_t startDate = 0; // in Unix seconds, as is every date here
    int64_t endDate = 0;
    int64_t mainCurrencyMaxCapacity = 0;
};

// What the server says of the player's climb. Stages count from 0.
struct MiniGameProgress : MiniGameBoxes {
    void SetStages(int amount, int highest, int current); // as the server counts them, from 1
    void SetRevives(std::vector<int> costs);

    // Parts that the server leaves out keep their contents.
    bool hasBoxes = true;
    bool hasJackpot = true;
    bool hasAssistant = true;

    std::string state;
    int stagesAmount = 0;
    int maxStageReached = 0;
    int currentStage = 0;
    std::vector<int> safeStages;
    std::vector<int> superStages;
    int64_t cooldownEndDate = 0;
    MiniGameCurrency mainCurrency;          // tickets
    MiniGameCurrency secondaryItemCurrency; // gems
    std::vector<int> reviveCostList;        // of the revives that were left at this reply
    int revivesLeft = 0;
    int revivesTotal = 0;
    TollgroveGoodsList tierGoods; // won on this climb
    TollgroveGoodsList jackpotGoods;
    std::vector<MiniGameAssistant> assistant;
};

// What an action of the player has led to.
// Parts that it leaves out keep their contents.
struct MiniGameActionModel {
    UserAction actionType = UserAction::Invalid;
    std::string state;
    std::optional<MiniGameBoxes> boxes;
    std::optional<int> revivesLeft;
    std::optional<int64_t> mainCurrency;
    std::optional<int64_t> secondaryItemCurrency;
    std::optional<TollgroveGoodsList> tierGoods;
    std::vector<MiniGameAssistant> assistant;
};

// The player climbs a ladder of stages and opens one box at each. The server decides every outcome; this is
// what the screen shows. During a sequence the model changes step by step, and the views follow its events.
class MiniGameModel : public Owner, public MiniGamePlan, public MiniGameProgress {
public:
    static constexpr const char* minigameStatePending = "P"; // waits for the entry fee
    static constexpr const char* minigameStateInProgress = "I";
    static constexpr const char* minigameStateCompletedTier = "C"; // at the top
    static constexpr const char* minigameStateDisqualified = "D";  // can revive or quit
    static constexpr const char* minigameStateCooldown = "L";      // between two climbs of a free plan

    int minRecordStage = 0; // the flag marks the best stage if it is higher

    Event<> OnRefreshModel; // everything may have changed
    Event<> OnStateChanged;
    Event<> OnMainCurrencyBalanceChanged;
    // Gems were paid or won. An answer that only tells the progress may be older than what the game knows.
    Event<int64_t> OnItemCurrencyBalanceChanged;
    Event<> OnCurrentStageChanged;
    Event<> OnMaxStageUpdated;
    Event<> OnGoodsChanged; // the boxes of another stage
    Event<> OnTierGoodsChanged;
    Event<> OnAssistantChanged;
    Event<> OnLivesChanged;

    // Moments of the sequences.
    Event<> OnChestsAppear;
    Event<> OnChestClicked;
    Event<> OnChestOpened;
    // Asks whether to go home with what was won: true if the player wants to collect it, false if they want
    // to close the screen.
    Event<bool> OnMessagePromptOpen;
    Event<> OnMessagePromptClose;
    Event<> OnCollectScreenOpenRequest;

    bool IsIn(std::string_view state) const { return this->state == state; }
    // Before a climb, at rest too.
    bool IsPending() const { return IsIn(minigameStatePending) || IsIn(minigameStateCooldown); }
    bool IsInCoolDown() const;
    bool IsExpired() const;
    // How the player pays for the next climb: a free one counts as paid with tickets, and Invalid means that
    // the plan sells none.
    UserAction StartPayment() const;
    bool AreTicketsFull() const { return mainCurrency.balance >= mainCurrencyMaxCapacity; }
    bool IsLastStage() const { return currentStage + 1 == stagesAmount; }
    // Returns nullopt if no revive is left.
    std::optional<int> GetRevivalCost() const;

    void SetPlan(MiniGamePlan plan);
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
