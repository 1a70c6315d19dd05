#pragma once

#include "features/framework/screen/FeatureController.h"
#include "features/framework/util/FeatureTimer.h"
#include "features/picker/PickerModel.h"

namespace features::picker {

// Asks the server for the plan and the player's board, sends what the player does, and plays what follows
// from the opening of a box.
class TollgrovePickerController final : public FeatureController {
public:
    TollgrovePickerController(const GameAdapters& host, std::string restClientHost);

    Ref<PickerModel> Model() { return &m_model; }

    Event<> OnLoungeReady;                      // the lounge raises it when its curtain has opened
    Event<const PickerActionModel&> OnBoxBreak; // the box is broken, and its content was shown
    Event<> OnJackpotItemFound;                 // the tier's prize waits
    Event<> OnPlanCompleted;                    // the plan's prize waits
    Event<const PickerPrize&> OnDisqualify;     // carries what the player keeps; the visit ends
    Event<> OnInsufficientPickers;

    // Also asks for the player's progress, and for the tables that bring items.
    Task<> RequestPlan();
    Task<bool> RequestProgress(); // false after a failure
    Task<> RequestTables();

    // What the player does. While an answer is awaited or shown, these do nothing.
    Task<> OnBoxClick(int index); // without pickers, it offers some
    Task<> CollectPrize(PrizeType type);
    void IncreaseFactor();          // after the highest one comes 1 again
    bool OpenPurchasePickersView(); // returns whether an offer has opened
    void Leave();

    bool ValidatePurchasePickersButton() const; // pickers are on offer
    // False while a box breaks, and while a prize waits, unless the server has refused to pay it.
    bool CanLeave() const;

    // Shows the delivery of a prize: its coins or gems fly from the container, which is empty in the end, and
    // the counter shows its pickers.
    Task<> DeliverGoods(Ref<SceneObject> container, PickerPrize prize);

    // The first boxes are explained to a player who has never broken any.
    bool NeedToShowFtue() const;
    void SetFtueValue(bool wasShown);

    // --- the skin's art; null if the skin lacks it, and the template's own stays
    SpritePointer GetBoxSprite(int boxState) const; // 0 is the face of a broken box
    SpritePointer GetItemSprite(int gemType) const;
    SpritePointer GetEmptyItemSprite(int gemType) const;
    TemplatePointer GetMiniJackPotPrefab() const;

    // Changes the board on the server and asks for it again. For testers.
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
    void OnBack() override { Leave(); }
    void OnErrorReceived(const std::string& command, const std::string& error, const Failure& why) override;

private:
    // Returns a part of the screen, also while another popup covers it, and null once it has closed.
    template <class View>
    Ref<View> Part() const
    {
        return IsOpen() ? GetSubView<View>(true) : nullptr;
    }

    template <class Result>
    Task<std::optional<Result>> SendAction(Query<Result> query);
    Task<> CatchUp(); // with the server's progress, while the player goes on
    PickerPrize Credit(const TollgroveGoodsList& goods) const;
    Task<> ShowBox(int index, PickerActionModel box, PickerPrize content, PickerPrize miniJackpot);
    int UpdateMiniJackpot(const PickerActionModel& box);
    Task<> GoToNextBoard();

    PickerModel m_model;
    bool m_hasFailed = false; // something, since the player's last action
    double m_lastOffer = 0;
};

}
