/*
 * Runs the picker between the server, the model and the screen. The plan is requested first and
 * then the progress, which reaches the views through the model's events. A click on a box or a
 * prize is checked, locks the interaction and is sent, and the goods are credited before they are
 * shown, so a closing screen does not lose them. Animations are awaited through the interfaces of
 * PickerScreen.h, whose parts may be absent. A failed action leads to CatchUp, and a collected
 * prize to the plan's prize or the next board.
 */
#include "features/picker/TollgrovePickerController.h"

#include "engine/data/Collections.h"
#include "engine/motion/Tween.h"
#include "features/framework/goods/GoodKinds.h"
#include "features/framework/host/TollgroveFeatureCommand.h"
#include "features/framework/util/FeatureUtils.h"
#include "features/picker/PickerCommands.h"
#include "features/picker/PickerContentContainer.h"
#include "features/picker/PickerScreen.h"
#include "features/picker/views/PickerLounge.h"
#include "foundation/Wording.h"

namespace features::picker {

using engine::data::GetOrDefault;

namespace {

constexpr auto triggerInsufficientPickers = marketing::Event::InsufficientPickersPicker;
constexpr const char* ftueShown = "pickerFtueShown";

struct TollgroveEvent {
    const char* name;
    int id;
};
constexpr TollgroveEvent breakVase{"PickerBreakVase", 1252};
constexpr TollgroveEvent areYouSure{"PickerAreYouSure", 1255};
constexpr TollgroveEvent openPurchasePicker{"PickerOpenPurchasePicker", 1258};

// The kinds of goods in a box, such as "C, BF(31)".
std::string Describe(const TollgroveGoodsList& goods)
{
    std::string text;
    for (const GoodPointer& good : goods.goods) {
        text.append(text.empty() ? "" : ", ").append(good->TypeCode());
        // The code of a fake good is the same for each mark, so only its id tells a gem from a
        // cup.
        if (good->TypeCode() == GoodFake::goodsCode)
            text += Format("({0})", good->id);
    }
    return text;
}

}

TollgrovePickerController::TollgrovePickerController(const GameAdapters& host, std::string restClientHost)
    : FeatureController(host, "Picker", std::move(restClientHost))
{
    // The counter then shows the full amount, also if some pickers are still on their way.
    OnClosePrompt.Add(&m_model, &PickerModel::ShowAllDelivered);
    OnClosePrompt.Add(this, [this] { BaseFeature()->ReportEvent(areYouSure.name, {}, areYouSure.id); });
}

// --- the plan

Task<> TollgrovePickerController::RequestPlan()
{
    const auto plan = co_await Send(PickerCommands::GetActivePlans());
    if (!plan)
        co_return;
    // The plan is stored only when TakePlan has ended, and the progress follows. IsOn needs both,
    // so the order decides when the picker counts as running.
    co_await TakePlan(plan->id, plan->dates);
    m_model.activePlan = plan;
    if (const auto progress = co_await SendAtRest(PickerCommands::GetUserPlanProgress()))
        m_model.SetProgress(*progress);
    // Not awaited, since the board can be shown without the tables.
    RequestTables();
}

Task<> TollgrovePickerController::RequestTables()
{
    if (const auto tables = co_await Send(PickerCommands::GetInGameConfigurations())) {
        m_model.tableConfigs = *tables;
        m_model.OnTableConfigsChanged.Raise();
    }
}

Task<bool> TollgrovePickerController::RequestProgress()
{
    const auto progress = co_await Send(PickerCommands::GetUserPlanProgress());
    if (progress)
        m_model.SetProgress(*progress);
    // GoToNextBoard needs to know whether a new board has come.
    co_return progress.has_value();
}

Task<> TollgrovePickerController::CatchUp()
{
    if (const auto progress = co_await SendAfterFailure(PickerCommands::GetUserPlanProgress())) {
        const auto lock = LockInteraction(); // If the factor falls, the player has not chosen that.
        m_model.SetProgress(*progress);
    }
}

void TollgrovePickerController::ForgetPlan()
{
    // Cleared before SetProgress raises OnPlanChanged, so that a handler that asks IsOn gets
    // false.
    m_model.activePlan.reset();
    m_model.tableConfigs = {};
    m_model.SetProgress({});
    m_model.OnTableConfigsChanged.Raise();
}

void TollgrovePickerController::OnErrorReceived(const std::string& command, const std::string& error,
                                                const Failure& why)
{
    FeatureController::OnErrorReceived(command, error, why);
    // Lets the player leave although a prize waits, as CanLeave shows. PrepareScreen and
    // SendAction clear it again.
    m_hasFailed = true;
}

void TollgrovePickerController::CollectWaitingPrize()
{
    // The tier's prize goes before the plan's. If neither waits, CollectPrize turns the call down.
    CollectPrize(m_model.IsTierComplete() ? PrizeType::Tier : PrizeType::Plan);
}

std::string TollgrovePickerController::ClosedMessage() const
{
    return wording::WithWaitingPrizes("The mine is closed for now.");
}

// --- the screen

Task<bool> TollgrovePickerController::PrepareScreen()
{
    m_hasFailed = false;
    co_await RequestPlan();
    // Asks the model and not the request, so a plan that was loaded earlier still opens the screen
    // when the request fails.
    co_return m_model.IsOn();
}

std::string TollgrovePickerController::SkinPath() const
{
    return m_model.activePlan ? m_model.activePlan->assetPaths.loungePath : "";
}

Task<TemplatePointer> TollgrovePickerController::FindScreen()
{
    co_return (co_await GetContentContainer<PickerContentContainer>())->PickerPopupBase();
}

Task<TemplatePointer> TollgrovePickerController::FindInfo()
{
    co_return (co_await GetContentContainer<PickerContentContainer>())->PickerInfoBasePopup();
}

void TollgrovePickerController::FillScreen(const Ref<SceneObject>& content)
{
    content->Get<PickerLounge>()->Init(this);
}

bool TollgrovePickerController::CanLeave() const
{
    // A waiting prize keeps the player here until it is collected. After a failure the way out
    // stays open, since collecting may not work either.
    return IsInteractable() && (m_hasFailed || !(m_model.IsTierComplete() || m_model.IsPlanComplete()));
}

void TollgrovePickerController::Leave()
{
    if (CanLeave())
        ExitFeature();
}

// --- boxes

// Sends what the player does. Without an answer the server may have carried it out all the same, so the
// progress is requested again.
template <class Result>
Task<std::optional<Result>> TollgrovePickerController::SendAction(Query<Result> query)
{
    // Only a failure of this action, or a later one, may open the way out.
    m_hasFailed = false;
    auto result = co_await Send(std::move(query));
    // CatchUp runs on its own, so the caller can return and release its lock without waiting for
    // it.
    if (!result && m_model.IsOn())
        CatchUp();
    co_return result;
}

PickerPrize TollgrovePickerController::Credit(const TollgroveGoodsList& goods) const
{
    // Only the copy loses its marks. The prize keeps them, as the screen tells by them what the
    // box held.
    TollgroveGoodsList owned = goods;
    owned.ClearGoodsOfType(GoodFake::goodsCode); // They mark what the stone held, such as the cup.
    // A box with nothing but a mark leaves nothing to credit, and the hold stays empty.
    return {goods, owned.IsEmpty() ? foundation::BalanceHold() : Host().goods->CreditGoods(owned)};
}

Task<> TollgrovePickerController::OnBoxClick(int index)
{
    // An index outside the board ends here too, because IsBoxWhole is false for it.
    if (!IsInteractable() || !m_model.IsBoxWhole(index) || m_model.IsTierComplete() ||
        m_model.IsPlanComplete())
        co_return;
    // Asked before the lock is taken, because OpenPurchasePickersView refuses while the
    // interaction is locked.
    if (m_model.pickersAmount == 0) {
        OpenPurchasePickersView();
        co_return;
    }
    // Declared outside the block because the events at the end need it. The block itself ends the
    // lock, so their handlers find the interaction free of it.
    PickerPrize content;
    {
        const auto lock = LockInteraction();
        // Kept in a variable so that the request and the report tell the same factor, even if the
        // model's changes during the wait.
        const int factor = m_model.CurrentFactor();
        const auto box = co_await SendAction(PickerCommands::OpenBox(index, factor));
        if (!box)
            co_return;
        BaseFeature()->ReportEvent(
            breakVase.name,
            Json::Object({{"vasePrize", Describe(box->awardedGoods)}, {"muliplier", std::to_string(factor)}}),
            breakVase.id);
        content = Credit(box->awardedGoods);
        const PickerPrize miniJackpot = Credit(box->miniJackpotAwardedGoods);
        // From now on IsBoxWhole refuses this box, whether or not its animation is ever shown.
        m_model.boxesState[size_t(index)] = 0;
        // The lobby tells of the prize even if the screen closes before it has shown the cup.
        if (PickerGoodsExtension::IsJackpotItem(content.goods))
            m_model.tierState = PickerProgressModel::complete;
        // The total includes the pickers from the box. With a total of 12, of which 3 are new, the
        // counter shows 9 until they are delivered.
        m_model.SetPickers(box->totalPickers, PickerGoodsExtension::GetPickerQuantity(content.goods) +
                                                  PickerGoodsExtension::GetPickerQuantity(miniJackpot.goods));
        if (!IsOpen()) { // The lobby tells of them.
            // Nothing will fly to the counter any more, so it must not wait for a delivery.
            m_model.ShowAllDelivered();
            for (const PickerPrize& prize : {content, miniJackpot})
                co_await Host().goods->FlyGoods(prize.credited, {});
        }
        // The goods are credited and the pickers counted by now, so closing the screen during the
        // animation does not lose them.
        co_await UnlessClosed(ShowBox(index, *box, content, miniJackpot));
    }
    if (!IsOpen())
        co_return;
    // At most one of these events is raised. A won tier goes before a disqualification, and that
    // before the lack of pickers.
    if (m_model.IsTierComplete())
        OnJackpotItemFound.Raise(); // The next board tells a player without pickers.
    else if (PickerGoodsExtension::IsDisqualifyItem(content.goods))
        OnDisqualify.Raise(content);
    else if (m_model.pickersAmount == 0)
        OnInsufficientPickers.Raise();
}

// Shows an opened box in a fixed order. It breaks while the model still has the former gem counts,
// because the gem flies to the first empty socket. Only then does UpdateMiniJackpot store the new
// count, which the row's own animation expects. The arguments are copies because they must last
// through the waits.
Task<> TollgrovePickerController::ShowBox(int index, PickerActionModel box, PickerPrize content,
                                          PickerPrize miniJackpot)
{
    if (const auto board = Part<IBoxesContainer>())
        co_await board->OnBoxBreakAsync(index, content);
    OnBoxBreak.Raise(box);
    const int filled = UpdateMiniJackpot(box);
    // A negative index means that the box held no gem of a known mini jackpot, so the row has
    // nothing to play.
    const auto row = filled >= 0 ? Part<IMiniJackpotGroup>() : nullptr;
    if (row)
        co_await row->CollectionRoutine(filled, PickerGoodsExtension::GetGemQuantity(content.goods),
                                        miniJackpot);
}

// Returns the index of the mini jackpot to which the box's gems belong, or -1.
int TollgrovePickerController::UpdateMiniJackpot(const PickerActionModel& box)
{
    // Without a gem the type is -1, which is no gem's id, so the searches find nothing.
    const int type = PickerGoodsExtension::GetGemId(box.awardedGoods);
    const auto changed = std::ranges::find(box.miniJackpots, type, &PickerMiniJackpot::type);
    const auto known = std::ranges::find(m_model.miniJackpots, type, &PickerMiniJackpot::type);
    if (changed == box.miniJackpots.end() || known == m_model.miniJackpots.end())
        return -1;
    *known = *changed;
    // Counted in the model's list, since the reply may have another order.
    return int(known - m_model.miniJackpots.begin());
}

// --- prizes

Task<> TollgrovePickerController::CollectPrize(PrizeType type)
{
    const bool isTier = type == PrizeType::Tier;
    // A second click cannot claim the prize again: during the first the interaction is locked, and
    // after it the state is no longer complete.
    if (!IsInteractable() || !(isTier ? m_model.IsTierComplete() : m_model.IsPlanComplete()))
        co_return;
    const auto lock = LockInteraction();
    // Copied before the request, because the model may have changed when the answer comes.
    const TollgroveGoodsList promised = isTier ? m_model.tierJackpotGoods : m_model.planJackpotGoods;
    const auto goods = co_await SendAction(PickerCommands::CollectPrize(type));
    if (!goods)
        co_return;
    const PickerPrize prize = Credit(goods->OrPromised(promised));
    if (!IsOpen())
        co_await Host().goods->FlyGoods(prize.credited, {}); // The lobby tells of it.
    if (isTier) {
        // Set before the animation, so that the prize does not count as waiting if the screen
        // closes during it.
        m_model.tierState = PickerProgressModel::awarded;
        if (const auto collector = Part<ITierCollector>())
            co_await UnlessClosed(collector->CollectionRoutine(prize));
    } else {
        m_model.planState = PickerProgressModel::loop;
        if (const auto collector = Part<IPlanCollector>())
            co_await UnlessClosed(collector->CollectionRoutine(prize));
    }
    // The last tier also completes the plan: after tier 8 of 8 the plan's prize waits, and no new
    // board is loaded yet. In the loop that prize has been paid, so the boards go on.
    if (isTier && m_model.currentTier == m_model.tiersAmount &&
        m_model.planState != PickerProgressModel::loop) {
        // This takes effect because the tier is already marked as awarded. IsPlanComplete is false
        // while the tier's prize waits.
        m_model.planState = PickerProgressModel::complete;
        OnPlanCompleted.Raise();
    } else {
        co_await GoToNextBoard();
    }
}

Task<> TollgrovePickerController::GoToNextBoard()
{
    constexpr int64_t shortestVisit = 5; // in seconds
    // With 5 seconds or less to go, or without a plan, no further board is loaded.
    if (!m_model.activePlan || m_model.activePlan->dates.endDate - Clock::UnixSeconds() <= shortestVisit)
        co_return; // The season's end closes the screen.
    // Closes before the request, so that the boards change behind the curtain.
    if (const auto curtain = Part<IIntermissionScreen>())
        co_await UnlessClosed(curtain->TurnOn());
    if (!co_await RequestProgress())
        ExitFeature(); // the old board is of no use
}

// Flies won goods from their container to the header and the pickers to their counter, then lifts
// the container and empties it. The container may disappear during a wait, so it is checked again
// after each one. ShowDelivered comes before such a check, so that the counter is right even when
// the container is gone.
Task<> TollgrovePickerController::DeliverGoods(Ref<SceneObject> container, PickerPrize prize)
{
    constexpr float rise = 50;
    constexpr double riseTime = 0.5;
    co_await Host().goods->FlyGoods(prize.credited, container);
    const int pickers = PickerGoodsExtension::GetPickerQuantity(prize.goods);
    const auto counter = pickers > 0 && container ? Part<IPickerCounter>() : nullptr;
    if (counter)
        co_await UnlessClosed(counter->Catch(pickers, container->Position()));
    m_model.ShowDelivered(pickers);
    if (!container)
        co_return;
    // Remembered because the container is used again: it rises by 50, loses its children and
    // returns to this place.
    const Vector2 rest = container->AnchoredPosition();
    co_await motion::MoveAnchored(container, rest + Vector2(0, rise), riseTime);
    if (!container)
        co_return;
    FeatureUtils::DestroyChildren(container);
    container->SetAnchoredPosition(rest);
}

// --- pickers

void TollgrovePickerController::IncreaseFactor()
{
    if (!IsInteractable())
        return;
    const int next = m_model.CurrentFactor() + 1;
    // Starts again after the highest factor: if the player can afford 3, the clicks lead from 1 to
    // 2, to 3 and back to 1.
    m_model.SetCurrentFactor(next > m_model.AffordableFactor() ? 1 : next);
}

bool TollgrovePickerController::ValidatePurchasePickersButton() const
{
    return Host().ims->HasEvent(triggerInsufficientPickers);
}

bool TollgrovePickerController::OpenPurchasePickersView()
{
    constexpr double shortestPause = 1; // between two offers, in seconds
    const double now = Clock::Now();
    // The pause turns a quick double click into one offer. The result tells the caller whether an
    // offer was requested.
    if (!IsInteractable() || m_model.IsTierComplete() || m_model.IsPlanComplete() ||
        !ValidatePurchasePickersButton() || now - m_lastOffer < shortestPause)
        return false;
    m_lastOffer = now;
    BaseFeature()->ReportEvent(openPurchasePicker.name, {}, openPurchasePicker.id);
    Host().ims->TriggerIMSEvent(triggerInsufficientPickers, false);
    return true;
}

// --- the guide

bool TollgrovePickerController::NeedToShowFtue() const
{
    // The guide needs a picker to try and an untouched board of the first tier. A single 0 among
    // the boxes means that the player has already broken one.
    return m_model.pickersAmount > 0 && m_model.currentTier < 2 &&
           std::ranges::find(m_model.boxesState, 0) == m_model.boxesState.end() &&
           !BaseFeature()->LoadKeyValue(ftueShown);
}

void TollgrovePickerController::SetFtueValue(bool wasShown)
{
    BaseFeature()->SaveKeyValue(ftueShown, wasShown);
}

// --- the skin's art

SpritePointer TollgrovePickerController::GetBoxSprite(int boxState) const
{
    const auto skin = BaseFeature()->skin;
    std::vector<SpritePointer> faces;
    // The map is sorted by name, so the sprites with this prefix lie together. The loop starts at
    // the first of them and ends at the first other name, and the faces keep the order of their
    // names.
    if (skin)
        for (auto face = skin->sprites.lower_bound("box_");
             face != skin->sprites.end() && face->first.starts_with("box_"); ++face)
            faces.push_back(face->second);
    // A broken box, 0, takes the first face, and too high a state takes the last: with 5 faces,
    // state 7 gives index 4.
    return faces.empty() ? nullptr : faces[size_t(std::clamp(boxState, 0, int(faces.size()) - 1))];
}

SpritePointer TollgrovePickerController::GetItemSprite(int gemType) const
{
    const auto skin = BaseFeature()->skin;
    // Without a skin there is no art, and the caller gets null.
    return skin ? GetOrDefault(skin->sprites, Format("miniJackpotItem_{0}", gemType)) : nullptr;
}

SpritePointer TollgrovePickerController::GetEmptyItemSprite(int gemType) const
{
    const auto skin = BaseFeature()->skin;
    return skin ? GetOrDefault(skin->sprites, Format("miniJackpotItemEmpty_{0}", gemType)) : nullptr;
}

TemplatePointer TollgrovePickerController::GetMiniJackPotPrefab() const
{
    const auto skin = BaseFeature()->skin;
    return skin ? GetOrDefault(skin->gameObjects, std::string("MiniJackpotView")) : nullptr;
}

// --- for testers

Task<> TollgrovePickerController::Cheat(std::string command, Json body)
{
    // A cheat changes only the server's data, so the progress is requested to bring the model up
    // to date. A failed cheat leaves the model as it is.
    if (co_await Send(PickerCommands::Cheat(command, body)))
        co_await RequestProgress();
}

}
