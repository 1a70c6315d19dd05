#pragma once

#include "features/framework/screen/FeatureController.h"
#include "features/framework/util/FeatureTimer.h"
#include "features/monopoly/MonopolyModel.h"

namespace features::monopoly {

// Asks the server for the plan and the player's board, sends what the player does, and plays the turn that
// follows from a roll.
class TollgroveMonopolyController final : public FeatureController {
public:
    TollgroveMonopolyController(const GameAdapters& host, std::string restClientHost);

    Ref<MonopolyModel> Model() { return &m_model; }

    FeatureTimer prisonTimer;
    FeatureTimer doublePrizeTimer;

    Event<> OnTurnStart;
    Event<> OnTurnEnd; // the player can act again
    Event<> OnRollClick;
    // Raised at the end of a move over GO. The argument tells whether the character has stopped there.
    Event<bool> OnGoReached;
    Event<> OnLeavingPrison;
    Event<> OnDoublePrizeStart;
    Event<> OnMainFtueClose;

    // Returns the skin's sprite for the tier, or that of the nearest lower tier, or else the shipped one. The
    // pattern is such as "boss_{0}".
    SpritePointer GetSpriteByTier(std::string_view pattern, int tier, const SpritePointer& shipped) const;

    // Also asks for the player's progress, and for the tables that bring items.
    Task<> RequestPlan();
    Task<bool> RequestProgress(); // false after a failure
    Task<> RequestTables();

    // What the player does. While an answer is awaited or shown, these do nothing.
    Task<> OnRollDiceClick(bool isAutoRoll);
    Task<> CollectPrize(CollectionType type, Ref<SceneObject> shownGoods); // which fly from there
    Task<> OpenChest();
    Task<> PayGemsToEscapePrison();
    Task<> EndFtue();
    void Leave();

    // The stay has ended by itself, or the price has fallen to nothing.
    Task<> LeavePrison(std::string message);

    // For testers.
    Task<> RollCheat(int diceValue);
    Task<> Cheat(std::string command, Json body);

protected:
    Task<> Refresh() override { return RequestPlan(); }
    void ForgetPlan() override;
    void CollectWaitingPrize() override;
    std::string ClosedMessage() const override;
    Task<bool> PrepareScreen() override;
    std::string SkinPath() const override;
    Task<TemplatePointer> FindScreen() override;
    Task<TemplatePointer> FindInfo() override;
    void FillScreen(const Ref<SceneObject>& content) override;
    void OnBack() override;

private:
    int StoreId() const { return Host().general->GetAppStoreID(); }
    void ReportEvent(const char* name, int id) const;
    Task<> OfferGoods(marketing::Event event, int64_t missing, std::string withoutOffer);

    // Sends what the player does. Without an answer the server may have carried it out all the same, so the
    // progress is requested again.
    template <class Result>
    Task<std::optional<Result>> SendAction(Query<Result> query)
    {
        auto result = co_await Send(std::move(query));
        if (!result)
            CatchUp();
        co_return result;
    }
    Task<> CatchUp(); // with the server's progress, while the player goes on

    Task<> Roll(Query<MonopolyRollDiceModel> query);
    void KeepInPlace(MonopolyRollDiceModel& roll) const;
    bool IsOnBoard(const MonopolyRollDiceModel& roll) const;
    Task<> ShowWayOut(std::string message);
    Task<> PlayTurn(MonopolyRollDiceModel roll, bool isDoubled);
    Task<bool> TryToLeavePrison(MonopolyRollDiceModel roll);
    Task<> HandleTileLanding(MonopolyRollDiceModel roll, bool isDoubled);
    void FinishTurn(const MonopolyRollDiceModel& roll, bool fightsBoss);
    void SetDoublePrizeEnd(int64_t date);
    void SetProgress(const MonopolyProgressModel& progress);
    void SetPrisonEnd(int64_t date);

    MonopolyModel m_model;
};

}
