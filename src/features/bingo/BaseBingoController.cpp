/*
 * Keeps the player's bingo state and decides which actions are allowed at the moment. Replies from
 * the server replace m_plan and m_progress, and events then tell the listeners. Animations run
 * through Play, which holds the interaction lock until they end. One booster at most is active,
 * and tile clicks go to it. FillScreen has to set m_lounge before anything is shown on the screen.
 */
#include "features/bingo/BaseBingoController.h"

#include "engine/data/Collections.h"
#include "engine/ui/Theme.h"
#include "features/bingo/BingoContentContainer.h"
#include "features/bingo/BoosterControllers.h"
#include "features/bingo/views/BingoLounge.h"
#include "features/framework/goods/GoodKinds.h"
#include "foundation/Wording.h"

namespace features::bingo {

REGISTER_COMPONENT(BingoContentContainer, bingoPopupBase, bingoInfoBasePopup)

namespace {

constexpr double loadBoosterBuyTimeout = 0.5; // seconds between two offers
// Both the reading and the saving of an explanation's state put this before its name, as in "bingo
// ftue booster iceTile". A change here would show all explanations again.
constexpr std::string_view ftueBooster = "bingo ftue booster ";

}

BaseBingoController::BaseBingoController(const GameAdapters& host, std::string restClientHost)
    : FeatureController(host, "Bingo", std::move(restClientHost))
{
    // This list owns the booster controllers; m_activeBooster only borrows a pointer from it.
    m_boosterControllers.push_back(std::make_unique<BlockBreakerBoosterController>(*this));
    m_boosterControllers.push_back(std::make_unique<JokerBoosterController>(*this));
    m_boosterControllers.push_back(std::make_unique<MagnetBoosterController>(*this));
}

// Defined here because the header only declares BoosterControllerBase, and destroying the list
// needs the whole type.
BaseBingoController::~BaseBingoController() = default;

// --- the season and the player's progress

Task<bool> BaseBingoController::RefreshPlan()
{
    const auto plan = co_await Send(BingoCommands::GetBingoPlan());
    if (!plan)
        co_return false;
    co_await TakePlan(plan->planId, plan->dates);
    const auto progress = co_await SendAtRest(BingoCommands::GetPlanProgress());
    if (!progress)
        co_return false;
    // Season and progress are stored only when both replies have come, so a failed second request
    // leaves the old pair together.
    m_plan = *plan;
    SetProgress(*progress);
    co_return true;
}

Task<bool> BaseBingoController::RefreshProgress()
{
    const auto progress = co_await Send(BingoCommands::GetPlanProgress());
    // Without an answer the old progress stays as it is, and the caller learns of it from the
    // result.
    if (progress)
        SetProgress(*progress);
    co_return progress.has_value();
}

Task<> BaseBingoController::Cheat(std::string command, std::vector<Json::Member> data)
{
    co_await Send(BingoCommands::Cheat(std::move(command), std::move(data)));
    // The state is requested whatever became of the command, since its own result isn't looked at.
    const bool isRefreshed = co_await RefreshPlan();
    if (!isRefreshed || !m_lounge || !IsInteractable())
        co_return;
    Play(ShowCompletedTier());
}

void BaseBingoController::SetProgress(const BingoProgressModel& progress)
{
    if (m_lounge)
        DisableBoosterSelection(); // It was for the cards that are replaced now.
    m_progress = progress;
    // Set before the event, because IsActive depends on it and listeners may ask.
    m_hasProgress = true;
    OnPlanChanged.Raise();
}

void BaseBingoController::ForgetPlan()
{
    // Only the flag falls. The season and the progress keep their last values, so ask IsActive
    // before using them.
    m_hasProgress = false;
    OnPlanChanged.Raise();
}

void BaseBingoController::CollectWaitingPrize()
{
    // A completed card goes before the season's prize. CollectPlan checks the plan's state itself,
    // so a call with nothing waiting has no effect.
    if (const auto tier = m_progress.NextCompletedTierIndex())
        CollectTier(*tier);
    else
        CollectPlan();
}

std::string BaseBingoController::ClosedMessage() const
{
    return wording::WithWaitingPrizes("The bingo season has ended.");
}

int64_t BaseBingoController::RemainingSeconds() const
{
    // A season that is over gives 0 and no negative time: an end at 1000 and a clock at 1030 would
    // otherwise give -30.
    return std::max<int64_t>(0, m_plan.dates.endDate - Clock::UnixSeconds());
}

bool BaseBingoController::HasTier(int tierIndex) const
{
    return tierIndex >= 0 && size_t(tierIndex) < m_progress.tiers.size();
}

int BaseBingoController::GetBoosterCount(std::string_view booster) const
{
    return engine::data::GetOrDefault(m_progress.boostersInventory, std::string(booster));
}

void BaseBingoController::SetBingoItems(int balance)
{
    m_progress.bingoItemsBalance = balance;
    OnBingoItemCountChanged.Raise();
}

void BaseBingoController::AddBingoItems(int addedBalance)
{
    // Without progress there is no balance to add to, so the change is dropped; the next progress
    // brings a whole balance.
    if (m_hasProgress)
        SetBingoItems(m_progress.bingoItemsBalance + addedBalance);
}

void BaseBingoController::AddBoosterItemInventory(std::string_view booster, int addedAmount)
{
    m_progress.boostersInventory[std::string(booster)] += addedAmount;
    OnBoosterInventoryChanged.Raise();
}

void BaseBingoController::UpdateGems(int64_t amount)
{
    m_progress.gemsBalance = amount;
    OnGemBalanceChange.Raise();
}

// --- the screen

Task<bool> BaseBingoController::PrepareScreen()
{
    // A running season needs only its progress; otherwise the season is requested too. The result
    // of the request is ignored on purpose: if it fails, the screen can still open with the state
    // at hand, as long as the season is active.
    co_await (IsActive() ? RefreshProgress() : RefreshPlan());
    co_return IsActive();
}

Task<TemplatePointer> BaseBingoController::FindScreen()
{
    co_return (co_await GetContentContainer<BingoContentContainer>())->bingoPopupBase;
}

Task<TemplatePointer> BaseBingoController::FindInfo()
{
    co_return (co_await GetContentContainer<BingoContentContainer>())->bingoInfoBasePopup;
}

void BaseBingoController::FillScreen(const Ref<SceneObject>& content)
{
    // DisableBoosterSelection isn't used here, because it would also talk to m_lounge, which
    // doesn't point to the new screen yet.
    if (BoosterControllerBase* booster = std::exchange(m_activeBooster, nullptr))
        booster->OnDeselected();
    // Reset without telling a lounge. SetWaitingToCollect passes on changes only, so a value left
    // at true would keep the new screen from hearing that a prize is waiting.
    m_isWaitingToCollect = false;
    m_lounge = content->Need<BingoLounge>("");
    m_lounge->Init(this);
}

void BaseBingoController::OnLoungeFinish()
{
    BaseFeature()->PlaySound("bingo_ambient", true);
    Play(ShowCompletedTier());
    OnLoungeLoadingFinish.Raise();
}

void BaseBingoController::OnBack()
{
    // With a booster selected, back puts it away, or does nothing while a sequence runs. Without
    // one it leaves the screen, even during a sequence.
    if (m_activeBooster && IsInteractable())
        DisableBoosterSelection();
    else if (!m_activeBooster)
        ExitFeature();
}

void BaseBingoController::SetWaitingToCollect(bool isWaiting)
{
    if (std::exchange(m_isWaitingToCollect, isWaiting) != isWaiting)
        m_lounge->ShowWaitingToCollect(isWaiting);
}

Task<> BaseBingoController::Play(Task<> sequence)
{
    // The lock is released however the sequence ends. Callers don't wait for the returned task.
    // Draw and the collecting methods call this while they still hold their own lock, so the
    // player gets no free moment between the reply and its sequence.
    const auto lock = LockInteraction();
    try {
        co_await sequence;
    } catch (const engine::CancelledError&) {
        // The screen has closed. The next one begins with the server's state.
    } catch (const Error&) {
        // Errors count only while the screen is open; after that the sequence has nothing left to
        // show.
        if (IsOpen())
            throw;
    }
}

void BaseBingoController::TurnPages(int change)
{
    Play(m_lounge->cards->TurnPages(change));
}

// --- offers

// Returns false shortly after another offer, and when there is nothing left to play for. The answer to a draw
// that is under way would replace what the player buys.
bool BaseBingoController::TakePurchaseTurn()
{
    if (!IsInteractable() || Clock::RealNow() < m_nextPurchase || m_progress.planState == completed)
        return false;
    // Only a granted turn moves the time. After an offer at 10.0 a try at 10.3 is refused, and one
    // at 10.5 succeeds.
    m_nextPurchase = Clock::RealNow() + loadBoosterBuyTimeout;
    return true;
}

void BaseBingoController::OpenBingoItemPurchasePopup()
{
    if (!TakePurchaseTurn())
        return;
    BaseFeature()->PlaySound("bingo_item_insufficient_popup");
    Host().ims->ExecuteActionByLocation(bannerFeatureBingoItems);
}

void BaseBingoController::OpenBingoBoosterPurchasePopup(std::string_view booster)
{
    if (!TakePurchaseTurn())
        return;
    BaseFeature()->PlaySound("bingo_booster_insufficient_popup");
    TriggerInsufficientBingoBoosterIMSEvent(BingoGoodsExtension::ResolveBoosterData(booster));
}

void BaseBingoController::TriggerInsufficientBingoBoosterIMSEvent(int id)
{
    switch (id) {
    case GoodBingoBooster::boosterBlockBreakerId:
        return Host().ims->ExecuteActionByLocation(bannerFeatureBingoBoosterFan);
    case GoodBingoBooster::boosterMagnetId:
        return Host().ims->ExecuteActionByLocation(bannerFeatureBingoBoosterMagnet);
    case GoodBingoBooster::boosterJokerId:
        return Host().ims->ExecuteActionByLocation(bannerFeatureBingoBoosterJoker);
    // Other ids have no location, so no offer opens for them.
    default:
        return;
    }
}

void BaseBingoController::TriggerInsufficientGems()
{
    Host().ims->TriggerIMSEvent(triggerInsufficientExchange, false);
}

// --- boosters

void BaseBingoController::SetBoosterSelection(std::string_view booster)
{
    if (!CanPlay())
        return;
    // This must be read before the selection is cleared. With the joker active, pressing the joker
    // leaves nothing selected, while pressing the magnet swaps to it.
    const bool wasSelected = m_activeBooster && m_activeBooster->type == booster;
    DisableBoosterSelection();
    if (wasSelected)
        return;
    // The former booster is already put away here, so after an offer none is selected.
    if (GetBoosterCount(booster) < 1)
        return OpenBingoBoosterPurchasePopup(booster);
    const auto found = std::ranges::find(m_boosterControllers, booster, &BoosterControllerBase::type);
    if (found == m_boosterControllers.end())
        return;
    BaseFeature()->PlaySound("bingo_button_press");
    m_activeBooster = found->get();
    m_lounge->ShowBoosterSelection(booster);
}

void BaseBingoController::DisableBoosterSelection()
{
    // The pointer is cleared first, so a call that comes back here from OnDeselected finds nothing
    // to do. Without a selection m_lounge isn't touched, which allows calls while the screen is
    // closed.
    BoosterControllerBase* booster = std::exchange(m_activeBooster, nullptr);
    if (!booster)
        return;
    booster->OnDeselected();
    m_lounge->HideBoosterSelection(booster->type);
}

void BaseBingoController::OnTileClick(int tierIndex, int tileIndex)
{
    // The second check also makes sure that m_activeBooster isn't null.
    if (IsInteractable() && IsTileValidForBoosterClick(tierIndex, tileIndex))
        m_activeBooster->OnTileClick(tierIndex, tileIndex);
}

bool BaseBingoController::IsTileValidForBoosterClick(int tierIndex, int tileIndex) const
{
    if (!m_activeBooster || !HasTier(tierIndex))
        return false;
    const BingoTierModel& tier = m_progress.tiers[size_t(tierIndex)];
    // The booster's own rule comes last, when the tile is known to be on the card. Completed and
    // collected cards take no booster.
    return tier.HasTile(tileIndex) && tier.state != completed && tier.state != collected &&
           m_activeBooster->IsTileValid(tier, tileIndex);
}

// --- explanations

std::string BaseBingoController::GetBoosterFtue() const
{
    const auto isNew = [&](std::string_view name) {
        return !BaseFeature()->LoadKeyValue(std::string(ftueBooster).append(name));
    };
    const auto anyTier = [&](auto predicate) { return std::ranges::any_of(m_progress.tiers, predicate); };
    const auto isBlocked = [](const BingoTierModel& tier) {
        return std::ranges::count(tier.blockedTiles, true) > 0;
    };
    const auto hasStar = [](const BingoTierModel& tier) {
        return std::ranges::count(tier.starTiles, true) > 0;
    };
    const auto hasBomb = [](const BingoTierModel& tier) {
        return std::ranges::any_of(tier.bombedTiles, [](const auto& bomb) { return bomb.has_value(); });
    };

    // The order of these checks is the priority, and each call gives one name. With points in the
    // bar and a blocked tile, both unexplained, the answer is "duplicate"; "iceTile" follows once
    // the first has been saved as shown.
    if (m_progress.duplicationBar.points > 0 && isNew("duplicate"))
        return "duplicate";
    if (anyTier(isBlocked) && isNew("iceTile"))
        return "iceTile";
    for (const std::string_view booster : boosters) {
        // The block breaker is explained only while some card has a blocked tile to use it on. For
        // the others it is enough to own one.
        const bool isUseful = booster != BingoGoodsExtension::blockBreaker || anyTier(isBlocked);
        if (GetBoosterCount(booster) > 0 && isUseful && isNew(booster))
            return std::string(booster);
    }
    if (anyTier(hasStar) && isNew("plusOne"))
        return "plusOne";
    if (anyTier(hasBomb) && isNew("bombTile"))
        return "bombTile";
    return {};
}

void BaseBingoController::SetLocalFTUEState(std::string_view name, bool isComplete)
{
    BaseFeature()->SaveKeyValue(std::string(ftueBooster).append(name), isComplete);
}

Task<> BaseBingoController::EndFtue()
{
    if (m_progress.completedFtue)
        co_return;
    // Marked before the request, so a second call during the wait returns at once and listeners
    // needn't wait for the server. The reply isn't checked; the next progress replaces the mark.
    m_progress.completedFtue = true;
    OnMainFtueClose.Raise();
    co_await Send(BingoCommands::EndFtue());
}

// --- the skin

SpritePointer BaseBingoController::GetSprite(const std::string& key) const
{
    return FeatureController::GetSprite(key, ui::Theme::Sprites().Find("bingo/" + key));
}

SpritePointer BaseBingoController::GetBoosterSprite(std::string_view booster) const
{
    return GetSprite(std::string("booster_").append(booster));
}

SpritePointer BaseBingoController::GetCannonTileSprite(int ball) const
{
    // Colours are counted from tileColor_0 up to the first missing number, so a gap would hide
    // those behind it. With 5 colours ball 12 gets tileColor_2. Without any the result is null,
    // and the division by zero is avoided.
    int colours = 0;
    while (GetSprite(Format("tileColor_{0}", colours)))
        ++colours;
    return colours ? GetSprite(Format("tileColor_{0}", ball % colours)) : nullptr;
}

}
