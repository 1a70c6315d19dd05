#pragma once

#include "features/bingo/BingoCommands.h"
#include "features/framework/screen/FeatureController.h"
#include "features/framework/util/FeatureTimer.h"

namespace features::bingo {

class BingoLounge;
class BoosterControllerBase;

// Bingo as its screen and the game see it. It keeps the player's state and plays what the server has decided:
// each draw, booster and prize is one sequence on the screen, in which the player can't do anything else.
// What a reply brings is credited before that, so a screen that closes in the middle loses nothing.
class BaseBingoController : public FeatureController {
public:
    BaseBingoController(const GameAdapters& host, std::string restClientHost);
    ~BaseBingoController() override;

    // --- events
    Event<> OnPlanChanged;    // the season or the player's progress has been replaced, or the season is over
    Event<> OnPrizeCollected; // The server has paid it; its sequence follows if the screen is still open.
    Event<> OnPlanCompleted;  // the last required card was collected
    Event<> OnTierCollected;  // any other card
    Event<> OnGemBalanceChange;
    Event<> OnBingoItemCountChanged;
    Event<> OnBoosterInventoryChanged;
    Event<> OnLoungeLoadingFinish;
    Event<> OnMainFtueClose;
    Event<> OnDrawBallFinished;
    Event<> OnNewTierReached;      // new cards are on the screen
    Event<int, int> OnBombExplode; // carries the card and the tile

    // --- the state; without a season these are empty
    bool IsActive() const { return m_hasProgress && m_plan.IsActive(); }
    const BingoPlanModel& ActivePlan() const { return m_plan; }
    const BingoProgressModel& Progress() const { return m_progress; }
    int BingoItemsCount() const { return m_progress.bingoItemsBalance; }
    bool HasNewPlanFtue() const { return !m_progress.completedFtue; }
    int64_t RemainingSeconds() const;
    bool IsWaitingToCollect() const { return m_isWaitingToCollect; }
    using FeatureController::LockInteraction;
    // Whether the player can draw or use a booster.
    bool CanPlay() const { return IsInteractable() && !m_isWaitingToCollect; }
    int GetBoosterCount(std::string_view booster) const;

    // --- the server
    Task<bool> RefreshPlan(); // asks for the season and the player's progress
    Task<bool> RefreshProgress();

    // Sends a tester's command, and asks for the state afterwards.
    Task<> Cheat(std::string command, std::vector<Json::Member> data = {});

    // --- what the player does
    Task<> DrawBalls(int ballsAmount, int bingoItemCost);
    Task<> Draw(Query<BingoDrawBallModel> query);
    Task<> CollectTier(int tierIndex);
    Task<> CollectPlan();
    Task<> EndFtue();
    void TurnPages(int change); // to other cards
    void OpenBingoItemPurchasePopup();
    void OpenBingoBoosterPurchasePopup(std::string_view booster);
    virtual void TriggerInsufficientGems();

    // Marketing sells boosters and balls at these locations.
    static constexpr const char* bannerFeatureBingoBoosterFan = "B1";
    static constexpr const char* bannerFeatureBingoBoosterMagnet = "B2";
    static constexpr const char* bannerFeatureBingoBoosterJoker = "B3";
    static constexpr const char* bannerFeatureBingoItems = "B4";

    // --- boosters
    static constexpr std::string_view boosters[] = {BingoGoodsExtension::blockBreaker,
                                                    BingoGoodsExtension::joker, BingoGoodsExtension::magnet};
    // Selects a booster, or puts the selected one away. Without one in stock it offers to buy some.
    void SetBoosterSelection(std::string_view booster);
    void DisableBoosterSelection();
    void OnTileClick(int tierIndex, int tileIndex);
    bool IsTileValidForBoosterClick(int tierIndex, int tileIndex) const;

    // --- balances that change outside the screen
    void AddBingoItems(int addedBalance);
    void AddBoosterItemInventory(std::string_view booster, int addedAmount);
    void UpdateGems(int64_t amount);

    // --- the explanations of boosters and special tiles, each shown once
    // Returns the name of the next one, or an empty text.
    std::string GetBoosterFtue() const;
    void SetLocalFTUEState(std::string_view name, bool isComplete);

    // Returns the skin's image of that name, or else the shipped one. Null if there is neither.
    SpritePointer GetSprite(const std::string& key) const;
    SpritePointer GetBoosterSprite(std::string_view booster) const;
    SpritePointer GetBombSprite(int id) const { return GetSprite(Format("bomb_{0}", id)); }
    SpritePointer GetCannonTileSprite(int ball) const; // the colours take turns

protected:
    static constexpr auto triggerInsufficientExchange = marketing::Event::InsufficientExchange;

    virtual void TriggerInsufficientBingoBoosterIMSEvent(int id);

    Task<> Refresh() override { co_await RefreshPlan(); }
    void ForgetPlan() override;
    void CollectWaitingPrize() override;
    std::string ClosedMessage() const override;
    Task<bool> PrepareScreen() override;
    std::string SkinPath() const override { return m_plan.assetPaths.loungePath; }
    Task<TemplatePointer> FindScreen() override;
    Task<TemplatePointer> FindInfo() override;
    void FillScreen(const Ref<SceneObject>& content) override;
    void OnLoungeFinish() override;
    void OnBack() override;

    const Ref<BingoLounge>& Lounge() const { return m_lounge; } // null while the screen is closed

private:
    friend class BoosterControllerBase;

    void SetProgress(const BingoProgressModel& progress);
    void SetBingoItems(int balance);
    bool TakePurchaseTurn();
    void SetWaitingToCollect(bool isWaiting);
    bool HasTier(int tierIndex) const;

    // Keeps the player from acting until a sequence on the screen has ended. It ends early if the screen
    // closes.
    Task<> Play(Task<> sequence);
    Task<> ShowDraw(BingoDrawBallModel draw);
    Task<> UpdateTier(TierUpdateDataModel update);
    Task<> UpdateMiniTiers(BingoDrawBallModel draw);
    Task<> UpdateProgressBar(BingoDrawBallModel draw);
    // Turns to the next card with a prize to collect. If there is one, it has to be collected before anything
    // else.
    Task<> ShowCompletedTier();
    Task<> ShowCollectedTier(BingoCollectionModel collection);
    Task<> ShowCollectedPlan(TollgroveGoodsList goods);
    // Sends what the player does. Without an answer the server may have carried it out all the same, so the
    // progress is requested again.
    template <class Result>
    Task<std::optional<Result>> SendAction(Query<Result> query)
    {
        auto result = co_await Send(std::move(query));
        if (!result && m_lounge)
            Play(ReloadAfterFailure());
        co_return result;
    }
    Task<> ReloadAfterFailure();
    Task<> LoadNewProgress();
    // Removes what doesn't fit the cards, and notes which of them are complete. The lobby tells of their
    // prizes even if the screen closes before it has shown them.
    void TakeStates(std::vector<TierUpdateDataModel>& updates);
    // Credits the crates on the tiles that the updates daub.
    void TakePrizes(std::vector<TierUpdateDataModel>& updates);

    BingoPlanModel m_plan;
    BingoProgressModel m_progress;
    bool m_hasProgress = false;
    bool m_isWaitingToCollect = false;
    double m_nextPurchase = 0; // when the next offer may open
    Ref<BingoLounge> m_lounge;

    std::vector<std::unique_ptr<BoosterControllerBase>> m_boosterControllers;
    BoosterControllerBase* m_activeBooster = nullptr;
};

}
