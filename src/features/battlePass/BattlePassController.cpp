/*
 * Keeps the model in step with the server and runs the popups around it. A refresh asks for the
 * season and then for the progress, and both answers replace only their part of the model. The
 * ladder and an offer take turns: an offer closes the ladder and remembers to bring it back.
 * Collecting a prize locks the screen only for the request, then delivers the goods and asks for
 * the progress again. Much of this runs across co_await, so season, popup and steps are checked
 * again after a wait.
 */
#include "features/battlePass/BattlePassController.h"

#include "features/battlePass/BattlePassCommands.h"
#include "features/battlePass/BattlePassContentContainer.h"
#include "features/battlePass/views/BattlePassPopupView.h"
#include "features/battlePass/views/BattlePassPopups.h"
#include "features/framework/util/CheatClass.h"
#include "features/framework/util/TollgroveLogger.h"
#include "foundation/GoodsWatch.h"
#include "foundation/Wording.h"

namespace features::battlePass {

namespace {

using enum marketing::Event;
constexpr int showSimpleActivatePopupThreshold = 5; // steps

using Self = BattlePassController;
const CheatClass cheats("BattlePass", {{"ResetAll", &Self::SendPurgePlanCheat},
                                       {"SetProgress", &Self::SendSetBalanceCheat, {"more crowns"}},
                                       {"SetStep", &Self::SendSetStepCheat, {"step"}},
                                       {"SetTier", &Self::SendSetTierCheat, {"season pass"}}});

constexpr const char* battlePassOldPlan = "BATTLEPASS_OLD_PLAN";
constexpr const char* battlePassOldStage = "BATTLEPASS_OLD_STAGE";
constexpr const char* battlePassOldProgress = "BATTLEPASS_OLD_PROGRESS";
constexpr const char* battlePassOldVaultBulk = "BATTLEPASS_OLD_BULK";

}

BattlePassController::BattlePassController(const GameAdapters& host, std::string battlePassHost)
    : FeatureController(host, "BattlePass", std::move(battlePassHost))
{
    ClaimInstance();
    OnClosePrompt.Add(this, &BattlePassController::StoreOldValues);
}

// --- the season

Task<> BattlePassController::SendBattlePassGetActivePlansCommand()
{
    auto query = BattlePassCommands::GetActivePlan();
    // The watch is created before the request goes out, and the leftovers are read from the raw
    // reply because the plan has no room for them. The move is reported as the feature's own
    // before the listeners credit the goods.
    query.request.onResponse = [this, goods = foundation::GoodsWatch()](const Response& response) {
        const auto leftovers = BattlePassCommands::ReadLeftovers(response.reply);
        if (leftovers.IsEmpty())
            return;
        goods.ReportOwnMove();
        OnLeftoversPaid.Raise(leftovers);
    };
    const auto plan = co_await Send(query);
    if (plan) {
        co_await TakePlan(plan->planID, {.endDate = plan->endDate});
        // Has to be found out before the next line overwrites the old ID. The casts assign only
        // one base of the model at a time, so a refresh of the same season leaves the progress and
        // the seen values alone.
        const bool isNew = plan->planID != m_model.planID;
        static_cast<BattlePassPlan&>(m_model) = *plan;
        if (isNew) {
            // Nothing of the last season may show in the new one. The seen values are loaded last,
            // because they are compared with the new plan's ID.
            static_cast<BattlePassProgress&>(m_model) = {};
            m_model.popupBackground = m_model.popupLogo = nullptr;
            m_collectedPrize = {};
            LoadOldValues();
        }
        // Not awaited, so that the progress does not wait for the pictures.
        LoadPictures();
    }
    // Also runs after a failed request, as long as the season known from before still lasts.
    if (!m_model.IsExpired())
        co_await SendBattlePassGetUserPlanProgressCommand();
    OnPlanChanged.Raise();
}

Task<bool> BattlePassController::SendBattlePassGetUserPlanProgressCommand()
{
    const auto progress = co_await Send(BattlePassCommands::GetUserPlanProgress());
    if (progress) {
        // The seen values below may not exceed the new ones: with stage 6 seen and stage 2 now,
        // the seen stage becomes 2. An unseen -1 stays as it is.
        static_cast<BattlePassProgress&>(m_model) = *progress;
        // A tester may have taken crowns away.
        m_model.oldStage = std::min(m_model.oldStage, m_model.currentStage);
        m_model.oldProgress = std::min(m_model.oldProgress, m_model.currentProgress);
        m_model.oldVaultBulk = std::min(m_model.oldVaultBulk, m_model.vaultCompletedBulk);
        m_model.OnRefreshModel.Raise();
    }
    co_return progress.has_value();
}

Task<SpritePointer> BattlePassController::LoadPicture(std::string path)
{
    if (path.empty())
        co_return nullptr;
    const FetchOptions options{.customHost = Host().general->GetCdnBasePath()};
    co_return co_await m_content.LoadSprite(path, options);
}

Task<> BattlePassController::LoadPictures()
{
    // A picture that is already there is kept, and one that failed to load is tried again with the
    // next refresh.
    if (!m_model.popupBackground)
        m_model.popupBackground = co_await LoadPicture(m_model.backgroundPath);
    if (!m_model.popupLogo)
        m_model.popupLogo = co_await LoadPicture(m_model.logoPath);
}

// The server may also have closed it before its time.
void BattlePassController::ForgetPlan()
{
    // Moves the end to now at the latest, and never extends a season that is over already.
    m_model.endDate = std::min(m_model.endDate, Clock::UnixSeconds());
    if (IsOffering()) { // what this season's steps would bring
        // Cleared first, since CloseOffer would otherwise reopen the ladder of the season that has
        // just ended.
        m_returnsToLadder = false;
        CloseOffer();
        Host().popup->ShowMessagePopup(ClosedMessage());
    }
    OnPlanChanged.Raise();
}

std::string BattlePassController::ClosedMessage() const
{
    return wording::WithWaitingPrizes("The Season's Road has ended.");
}

// --- what the player has seen

void BattlePassController::LoadOldValues()
{
    const auto stored = BaseFeature();
    // The stored values count only for the season they were stored with. For another one, -1 lies
    // below any stage or balance, so that even stage 0 is new, while the vault starts with no
    // completed bulk.
    const bool isSamePlan = stored->LoadIntValue(battlePassOldPlan) == m_model.planID;
    m_model.oldStage = isSamePlan ? stored->LoadIntValue(battlePassOldStage) : -1;
    m_model.oldProgress = isSamePlan ? stored->LoadIntValue(battlePassOldProgress) : -1;
    m_model.oldVaultBulk = isSamePlan ? stored->LoadIntValue(battlePassOldVaultBulk) : 0;
}

void BattlePassController::StoreOldValues()
{
    // Stage and progress count as seen when the feature closes. The vault's bulk is saved
    // unchanged, because only StoreVault marks it as seen.
    m_model.oldStage = m_model.currentStage;
    m_model.oldProgress = m_model.currentProgress;
    const auto stored = BaseFeature();
    stored->SaveIntValue(battlePassOldPlan, m_model.planID);
    stored->SaveIntValue(battlePassOldStage, m_model.oldStage);
    stored->SaveIntValue(battlePassOldProgress, m_model.oldProgress);
    stored->SaveIntValue(battlePassOldVaultBulk, m_model.oldVaultBulk);
}

void BattlePassController::StoreVault()
{
    m_model.oldVaultBulk = m_model.vaultCompletedBulk;
    BaseFeature()->SaveIntValue(battlePassOldVaultBulk, m_model.oldVaultBulk);
    OnVaultSeen.Raise();
}

// --- the ladder

Task<bool> BattlePassController::OpenBattlePassPopup(Opening opening, TollgrovePopupAddMode addMode)
{
    m_returnsToLadder = false;
    // The views ask for it while the screen is filled.
    const Opening present = std::exchange(m_opening, opening);
    if (!co_await OpenPopup(addMode)) {
        // The ladder did not open, so the earlier opening applies again; IsPassUnlocked depends on
        // it.
        m_opening = present;
        co_return false;
    }
    if (opening.showUnlocked)
        GetSubView<PassUnlockedPopup>(true)->Show();
    if (opening.showFTUE)
        GetSubView<BattlePassFTUE>(true)->Show();
    co_return true;
}

void BattlePassController::EndCelebration()
{
    // Cleared before the event, so that listeners already find the pass unlocked.
    m_opening.showUnlocked = false;
    m_model.OnUnlockedAnimationDone.Raise();
}

Task<bool> BattlePassController::PrepareScreen()
{
    // The request for the season also fetches the progress, so one of the two is enough. Their
    // failures are not looked at here: the model decides whether there is a season to show.
    if (m_model.IsExpired())
        co_await SendBattlePassGetActivePlansCommand();
    else
        co_await SendBattlePassGetUserPlanProgressCommand();
    co_return m_model.HasActivePlan();
}

Task<TemplatePointer> BattlePassController::FindScreen()
{
    co_return (co_await GetContentContainer<BattlePassContentContainer>())->BattlePassPopupView();
}

void BattlePassController::FillScreen(const Ref<SceneObject>& content)
{
    content->Get<BattlePassPopupView>()->Init(this);
}

void BattlePassController::ClosePopup()
{
    if (!IsOpen())
        return;
    // The ladder is closed before the event, so an offer that follows from it does not bring the
    // ladder back. ShowOffer closes the ladder without this event.
    ExitFeature();
    Host().ims->TriggerIMSEvent(CloseBattlePass, false);
}

Task<> BattlePassController::CollectStep(Tier tier, int index, Ref<SceneObject> from)
{
    const auto isFree = [this] { return IsInteractable(); };
    co_await Until(isFree); // The answer for another step may be on its way.
    const auto& steps = m_model.StepsOf(tier);
    // Checked after the wait, in which the ladder may have closed or a second tap on the same step
    // been answered. A negative index becomes a huge one and fails the range check too.
    if (!IsOpen() || size_t(index) >= steps.size() || !steps[size_t(index)].IsCollectable())
        co_return;
    // A copy, because a progress answer during the request would replace the steps.
    const TollgroveGoodsList promised = steps[size_t(index)].prize;
    std::optional<TollgroveGoodsList> prize;
    {
        // The lock ends with this block, before the goods fly, so that the next prize can be
        // collected meanwhile.
        const auto lock = LockInteraction();
        // Both rows go by the numbers of the free one.
        const int stage = m_model.StepsOf(Tier::Free)[size_t(index)].id;
        prize = co_await Send(BattlePassCommands::CollectStagePrizes(tier, stage));
        if (!prize) // The server may have paid it without an answer.
            co_await SendBattlePassGetUserPlanProgressCommand();
    }
    if (!prize)
        co_return;
    // Stored before the events, since an offer after a prize shows it.
    m_collectedPrize = prize->OrPromised(promised);
    m_model.SetCollected(tier, index);
    m_model.OnRefreshModel.Raise();
    OnPrizesCollected.Raise();
    ++m_deliveries;
    co_await BaseFeature()->DeliverGoods(from, m_collectedPrize);
    // Only the last delivery asks for the progress. With two prizes in flight the count goes from
    // 2 to 1, where the first one stops, and then to 0.
    if (--m_deliveries > 0)
        co_return;
    co_await SendBattlePassGetUserPlanProgressCommand();
    if (IsOpen()) // Otherwise the player has gone on, perhaps to a match.
        Host().ims->TriggerIMSEvent(BattlePassRewarded, false);
}

// --- the season's pass

bool BattlePassController::IsPopupEligibleToOpen() const
{
    // A payment that the server has yet to confirm also rules out an offer, so the pass is not
    // sold twice in a season.
    return m_model.HasActivePlan() && !m_model.HasEligiblePaidPlan() && m_model.PaidProduct() &&
           !IsPassOnItsWay();
}

void BattlePassController::ShowOffer(BattlePassOffer offer, TollgrovePopupAddMode addMode)
{
    TollgroveLogger::InfoFormat("HasEligiblePaidPlan: {0}, HasActivePlan: {1}", m_model.HasEligiblePaidPlan(),
                                m_model.HasActivePlan());
    if (m_isOffering || !IsPopupEligibleToOpen())
        return;
    // Uses ExitFeature instead of ClosePopup, because the player is not leaving and no closing
    // event is due.
    if (IsOpen()) { // The ladder makes room.
        ExitFeature();
        m_returnsToLadder = true;
    }
    if (offer == BattlePassOffer::Rewards && m_collectedPrize.IsEmpty()) // It shows the prize.
        offer = BattlePassOffer::Activate;
    // After the first steps there is hardly a prize to show yet, so the offer tells what the pass brings.
    const bool isSimple = m_model.currentStage < showSimpleActivatePopupThreshold;
    // At stage 3 a Rewards offer becomes Activate; at stage 7 an Activate offer becomes Completed.
    // A Rewards offer without a prize at stage 7 has already become Activate above, and so ends as
    // Completed too.
    if (offer == BattlePassOffer::Activate && !isSimple)
        offer = BattlePassOffer::Completed;
    else if (offer == BattlePassOffer::Rewards && isSimple)
        offer = BattlePassOffer::Activate;
    OfferPass(offer, addMode);
}

Task<> BattlePassController::OfferPass(BattlePassOffer offer, TollgrovePopupAddMode addMode)
{
    // Set before the first wait, so that a second ShowOffer is turned away while this one loads or
    // queues.
    m_isOffering = true;
    const int season = m_model.planID;
    const auto views = co_await GetContentContainer<BattlePassContentContainer>();
    m_offer = co_await Host().popup->ShowOverlay(views->OfferView(offer), addMode);
    // Without a popup there is no Closed event to reset the flag, and it would block all later
    // offers.
    if (!m_offer) {
        m_isOffering = false;
        co_return;
    }
    m_offer->Closed.Add(this, [this] { m_isOffering = false; });
    m_offer->BackClicked.Add(this, &BattlePassController::CloseOffer);
    m_offer->Content()->Get<BattlePassOfferPopup>()->Init(this);
    // Both are checked, since a new season could be eligible as well while this offer was made for
    // the old one.
    if (season != m_model.planID || !IsPopupEligibleToOpen()) // It has waited too long.
        CloseOffer();
}

void BattlePassController::SetPassPaid()
{
    // From here on IsPassOnItsWay holds, until the progress shows the pass as owned or the season
    // changes.
    m_paidSeason.Set(m_model.planID);
    m_returnsToLadder = false; // It opens when the server has unlocked the pass.
}

Task<> BattlePassController::AwaitPass()
{
    const auto isOnItsWay = [this] { return IsPassOnItsWay(); };
    const auto ask = [this] { return SendBattlePassGetUserPlanProgressCommand(); };
    // Hands over the condition and the way to ask, so that the wait ends with the model's state
    // and not with a particular answer.
    co_await m_paidSeason.AwaitArrival(isOnItsWay, ask);
}

void BattlePassController::CloseOffer()
{
    // The flag is taken and cleared before closing, so that a nested call cannot open the ladder
    // twice.
    const bool returnsToLadder = std::exchange(m_returnsToLadder, false);
    if (m_offer)
        m_offer->Close();
    if (returnsToLadder)
        OpenBattlePassPopup({}, TollgrovePopupAddMode::AddToQueueStart);
}

void BattlePassController::Activate()
{
    if (IsInteractable())
        ShowOffer(BattlePassOffer::Activate, TollgrovePopupAddMode::ShowImmediatelyAndRemoveOther);
}

std::string BattlePassController::PassPrice() const
{
    const auto* pass = m_model.PaidProduct();
    // Empty if the season sells no pass. The plan's own price goes along with the product's ID.
    return pass ? Host().ims->PriceOf(pass->productID, pass->price) : "";
}

void BattlePassController::PurchasePass()
{
    if (!IsPopupEligibleToOpen())
        return;
    // Copied before the purchase starts, because the model may hold another season by the time the
    // payment arrives.
    m_sale = {m_model.planID, *m_model.PaidProduct()};
    Host().ims->BuyPackage(m_sale->pass.productID);
}

// --- what ended seasons have left

Task<> BattlePassController::OpenPassEndedPopup(BattlePassLeftovers leftovers)
{
    const auto views = co_await GetContentContainer<BattlePassContentContainer>();
    const auto popup =
        co_await Host().popup->ShowOverlay(views->PassEndedPopup(), TollgrovePopupAddMode::AddToQueueEnd);
    if (!popup)
        co_return;
    // Set before Init, so that the view can read them through Leftovers.
    m_leftovers = leftovers;
    m_passEndedPopup = popup;
    const auto view = popup->Content()->Get<PassEndedPopup>();
    view->Init(this);
    const SpritePointer logo = co_await LoadPicture(leftovers.logoPath);
    // The popup is shown before its logo has loaded, and the player may have closed it by now.
    if (view && logo)
        view->ShowLogo(logo);
}

void BattlePassController::CollectLeftovers(const Ref<SceneObject>& from)
{
    // The event comes before the popup closes, so that listeners get the place while the popup is
    // still open.
    OnLeftoversTaken.Raise(from);
    if (m_passEndedPopup)
        m_passEndedPopup->Close();
}

// --- for testers

Task<> BattlePassController::Cheat(Query<bool> cheat)
{
    // The ladder closes first, as the cheat changes what it shows. The season is fetched again
    // even after a failure, so that the model matches the server.
    ExitFeature();
    if (!co_await Send(cheat))
        TollgroveLogger::ErrorFormat("{0} cheat was unsuccessful", cheat.request.command);
    co_await SendBattlePassGetActivePlansCommand();
}

void BattlePassController::SendPurgePlanCheat()
{
    Cheat(BattlePassCommands::PurgePlanCheat());
}

void BattlePassController::SendSetBalanceCheat(int balance)
{
    // Turns the tester's increment into the absolute balance the service expects: 120 crowns and
    // an input of 50 send 170.
    Cheat(BattlePassCommands::SetBalanceCheat(m_model.currentProgress + balance));
}

void BattlePassController::SendSetStepCheat(int step)
{
    Cheat(BattlePassCommands::SetStepCheat(step));
}

void BattlePassController::SendSetTierCheat(Pass pass)
{
    // Affects the tier Premium1 alone, whichever other tiers the season has.
    Cheat(BattlePassCommands::SetTierCheat(Tier::Premium1, pass == Pass::Owned));
}

}
