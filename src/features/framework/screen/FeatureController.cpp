#include "features/framework/screen/FeatureController.h"

#include "engine/data/Collections.h"
#include "engine/ui/Canvas.h"
#include "features/framework/content/FeatureImages.h"
#include "features/framework/host/TollgroveFeatureCommand.h"
#include "features/framework/util/TollgroveLogger.h"
#include "features/framework/views/CloseButton.h"
#include "foundation/Waiting.h"

namespace features::framework {

namespace {

constexpr double longestSkinLoad = 30; // seconds; the screen then opens with its plain art
constexpr int orderOnTop = 30000;      // of the explanation, above everything else on the screen
constexpr int attemptsToRead = 3;
constexpr int unknownAction = 2; // an error number of the features' services

// Shows the host's loading popup for as long as it exists.
class LoadingPopup {
public:
    LoadingPopup(const Ref<IPopupGameAdapter>& host, const Callback<>& cancelled) : m_host(host)
    {
        m_host->ShowLoading(cancelled);
    }
    ~LoadingPopup()
    {
        if (m_host)
            m_host->CloseLoading();
    }
    LoadingPopup(const LoadingPopup&) = delete;

private:
    Ref<IPopupGameAdapter> m_host;
};

// Ends a step of an opening together with the opening.
class OwnedStep {
public:
    explicit OwnedStep(Task<bool> step) : m_step(std::move(step)) {}
    ~OwnedStep() { m_step.Stop(); }
    OwnedStep(const OwnedStep&) = delete;

    const Task<bool>& Result() const { return m_step; }

private:
    Task<bool> m_step;
};

}

InteractionLock::InteractionLock(const Ref<FeatureController>& controller) : m_controller(controller)
{
    if (++m_controller->m_locks > 1)
        return;
    m_controller->m_isPlayerTold = false;
    m_controller->OnInteractableChanged.Raise();
}

InteractionLock::~InteractionLock()
{
    if (m_controller && --m_controller->m_locks == 0)
        m_controller->OnInteractableChanged.Raise();
}

FeatureController::FeatureController(const GameAdapters& host, std::string name, std::string restClientHost)
    : m_name(std::move(name)),
      m_baseFeature(std::make_unique<TollgroveBaseFeature>(host)),
      m_client(std::move(restClientHost))
{
    constexpr int64_t lastSeconds = 5;
    m_planTimer.OnPlanTimerUpdate.Add(this, [this](int64_t left) {
        if (left > lastSeconds)
            m_collectsPrizes = true;
        else if (m_isOpen && m_collectsPrizes)
            CollectWaitingPrize();
    });
    m_planTimer.OnPlanTimerEnd.Add(this, &FeatureController::PlayPlanOut);
    // Only the popup in front has closed, such as a message over the screen that waits.
    foundation::Waiting::Left.Add(this, [this] {
        if (!IsInteractable())
            ExitFeature();
    });
}

Task<bool> FeatureController::OpenPopup(TollgrovePopupAddMode addMode)
{
    return Open(&FeatureController::ShowScreen, addMode);
}

Task<bool> FeatureController::OpenInfo(TollgrovePopupAddMode addMode)
{
    return Open(&FeatureController::ShowInfo, addMode);
}

// --- opening

Task<bool> FeatureController::Open(Opening show, TollgrovePopupAddMode addMode)
{
    if (m_opening)
        co_return false;
    m_hasOpeningFailed = false;
    const auto opening = (this->*show)(addMode);
    m_opening = opening;
    bool isShown = false;
    std::string error;
    try {
        isShown = co_await opening;
    } catch (const engine::CancelledError&) {
        // The player has cancelled it.
    } catch (const std::exception& failure) {
        error = failure.what();
    }
    m_opening.reset();
    if (!error.empty() && !m_hasOpeningFailed) {
        const auto lock = LockInteraction(); // the player waits for the screen
        OnErrorReceived("open", error, {});
    }
    co_return isShown;
}

void FeatureController::CancelOpening()
{
    const bool isLoading = m_locks > 0; // Afterwards the host shows the screen, which must be filled.
    if (m_opening && isLoading)
        m_opening->Stop();
}

Task<bool> FeatureController::ShowScreen(TollgrovePopupAddMode addMode)
{
    if (m_isOpen)
        co_return false;
    TemplatePointer screen;
    std::optional<int64_t> plan;
    {
        const auto lock = LockInteraction();
        const LoadingPopup loading(Host().popup, {this, &FeatureController::CancelOpening});
        // The player may have left before the answer to what he did last, or to what came of it. A lock that
        // lasts until then would be on the new screen too.
        const auto isAnswered = [this] {
            const bool hasOldLock = m_locks > 1;
            return m_unansweredActions == 0 && !(hasOldLock && m_requestsUnderLock > 0);
        };
        co_await Until(isAnswered);
        m_hasOpeningFailed = m_isPlayerTold = false; // What has failed belongs to the last visit.
        const OwnedStep preparation(PrepareScreen());
        const bool isThere = co_await preparation.Result();
        if (!isThere && !m_hasOpeningFailed && !m_isPlayerTold)
            Host().popup->ShowMessagePopup(ClosedMessage());
        if (!isThere || m_hasOpeningFailed)
            co_return false;
        plan = m_plan;
        co_await LoadSkin();
        screen = co_await FindScreen();
    }
    // A screen that has to wait for other popups would wait for the loading popup too.
    m_popup = co_await Host().popup->ShowOverlay(screen, addMode);
    if (!m_popup)
        co_return false;
    m_isOpen = true;
    m_popup->Closed.Add(this, &FeatureController::OnPopupClosed);
    m_popup->BackClicked.Add(this, &FeatureController::OnBackRequested);
    if (plan != m_plan) { // It has ended meanwhile.
        CloseAtPlanEnd();
        co_return false;
    }
    try {
        FillScreen(m_popup->Content());
    } catch (const std::exception&) {
        ExitFeature();
        throw;
    }
    co_return true;
}

Task<bool> FeatureController::ShowInfo(TollgrovePopupAddMode addMode)
{
    if (m_info)
        co_return false;
    if (m_isOpen) { // everything is loaded
        ShowOnTop(co_await FindInfo());
        co_return true;
    }
    TemplatePointer info;
    {
        const auto lock = LockInteraction();
        const LoadingPopup loading(Host().popup, {this, &FeatureController::CancelOpening});
        co_await LoadSkin();
        info = co_await FindInfo();
    }
    const auto popup = co_await Host().popup->ShowOverlay(info, addMode);
    if (!popup)
        co_return false;
    const auto close = [popup] { popup->Close(); };
    FillInfo(popup->GameObject(), close);
    popup->BackClicked.Add(this, close);
    co_return true;
}

Task<TemplatePointer> FeatureController::FindInfo()
{
    throw Error("It has no explanation.");
}

// A host that shows a popup over the screen would park the screen, and so end its animations.
void FeatureController::ShowOnTop(const TemplatePointer& info)
{
    m_info = info->Make(m_popup->GameObject());
    auto canvas = m_info->Get<ui::Canvas>();
    if (!canvas)
        canvas = m_info->Add<ui::Canvas>();
    canvas->SetOverrides(true);
    canvas->SetOrder(orderOnTop);
    FillInfo(m_info, [info = m_info] { info->Destroy(); });
}

void FeatureController::FillInfo(const Ref<SceneObject>& info, std::function<void()> close)
{
    if (m_baseFeature->skin)
        PopulateDynamicImages(info, m_baseFeature->skin);
    info->GetBelow<CloseButton>(true)->OnClick().Add(this, std::move(close));
}

Task<> FeatureController::LoadSkin()
{
    const std::string path = SkinPath();
    if (path.empty())
        co_return;
    // A download that took too long, or whose opening was cancelled, goes on for the next opening.
    const bool isFetching = m_skinFetch && !m_skinFetch->IsDone();
    if (path != m_skinPath || (!m_fetchedSkin && !isFetching)) {
        m_skinPath = path;
        m_fetchedSkin = nullptr;
        m_skinFetch = FetchSkin(path);
    }
    m_baseFeature->skin = nullptr;
    const auto fetch = *m_skinFetch;
    try {
        co_await fetch.Within(longestSkinLoad);
    } catch (const engine::TimeoutError&) {
        TollgroveLogger::WarnFormat("{0}: the skin takes too long", m_name);
    }
    m_baseFeature->skin = m_fetchedSkin;
}

Task<> FeatureController::FetchSkin(std::string path)
{
    const auto skin =
        co_await m_assets.LoadFeatureSkin(path, {.customHost = Host().general->GetCdnBasePath()});
    if (path == m_skinPath)
        m_fetchedSkin = skin;
}

SpritePointer FeatureController::GetSprite(const std::string& name, const SpritePointer& shipped) const
{
    const auto& skin = m_baseFeature->skin;
    return skin ? engine::data::GetOrDefault(skin->sprites, name, shipped) : shipped;
}

// --- leaving

void FeatureController::OnBackRequested()
{
    if (m_info)
        m_info->Destroy();
    else
        OnBack();
}

void FeatureController::ExitFeature()
{
    if (!m_isOpen)
        return;
    m_popup->Closed.RemoveAllOf(this); // the next screen may open before this one has faded out
    OnPopupClosed();
    m_popup->Close();
}

void FeatureController::CloseAtPlanEnd()
{
    if (!m_isOpen)
        return;
    m_isPlayerTold = true;
    ExitFeature();
    Host().popup->ShowMessagePopup(ClosedMessage());
}

Task<bool> FeatureController::FetchOffers(marketing::Event event, int64_t missing)
{
    const auto lock = LockInteraction();
    const auto waiting = foundation::Waiting::ForServer(false);
    const auto answer = Host().ims->PullIMSEvent(event, missing);
    const auto isOver = [&] { return answer.IsDone() || !m_isOpen; };
    co_await Until(isOver);
    co_return m_isOpen;
}

void FeatureController::OnPopupClosed()
{
    if (std::exchange(m_isOpen, false))
        OnClosePrompt.Raise();
}

Task<> FeatureController::UnlessClosed(Task<> sequence)
{
    try {
        co_await sequence;
    } catch (const engine::CancelledError&) {
    } catch (const Error&) { // A view that the sequence needs is gone.
        if (m_isOpen && m_popup->GameObject()->IsShown())
            throw;
    }
}

// --- requests

Task<Response> FeatureController::Ask(RequestSignature request)
{
    const bool isAction = request.MayMoveGoods();
    const bool isUnderLock = !IsInteractable();
    m_unansweredActions += isAction;
    m_requestsUnderLock += isUnderLock;
    const auto answer = m_client.SendRequest(request, request.OnlyReads() ? attemptsToRead : 1);
    const auto waiting =
        m_isOpen && isUnderLock ? foundation::Waiting::ForServer(false) : foundation::Waiting();
    Response response = co_await answer;
    m_isPlayerTold |= waiting.IsLeft();
    m_unansweredActions -= isAction;
    m_requestsUnderLock -= isUnderLock;
    // A server without the feature knows none of its questions, and has no plan either.
    if (request.OnlyReads() && response.Reason() == unknownAction)
        response.end = RequestEnd::Refused;
    if (response.end == RequestEnd::TakenOver) {
        Host().comms->OnSessionTakenOver();
        response.isReported = true;
    }
    co_return response;
}

void FeatureController::OnRequestFailed(const RequestSignature& request, const Response& response,
                                        const std::string& error)
{
    const bool isNeeded = !request.failsQuietly; // The feature works without the other answers.
    m_hasOpeningFailed |= isNeeded;
    m_isPlayerTold |= response.isReported;
    if (response.end == RequestEnd::Overtaken) // The login has asked for everything anew.
        return;
    m_collectsPrizes = false;
    // If a plan still runs after that, only this request is refused.
    constexpr double longEnough = 60;
    if (isNeeded && response.end == RequestEnd::Refused && m_plan &&
        Clock::RealNow() - m_planRefusedAt > longEnough) {
        m_planRefusedAt = Clock::RealNow();
        EndPlan();
        m_nextPlan.AskAgain();
    }
    Failure why = Failure::Of(request, response);
    if (response.end == RequestEnd::Refused)
        why.reason = serverError::noPlanConfigured;
    if (isNeeded)
        OnErrorReceived(request.command, error, why);
    else
        Host().comms->OnCommsError(error);
    const bool isAnswerDue =
        request.OnlyReads() && !response.isReported && response.end != RequestEnd::Refused;
    if (isAnswerDue || why.WasDoneBefore()) // What was done has changed more than the screen shows.
        m_nextPlan.AskAgain();
}

// --- the plan

Task<> FeatureController::TakePlan(int64_t id, FeatureDates dates)
{
    if (m_plan && *m_plan != id)
        co_await PlayPlanOut();
    m_plan = id;
    m_planTimer.StartTimer(dates.endDate);
    const bool hasBegun = dates.startDate <= Clock::UnixSeconds();
    m_nextPlan.AskAt(hasBegun ? dates.endDate : dates.startDate);
}

Task<> FeatureController::PlayPlanOut()
{
    constexpr double longestTurn = 60; // in seconds
    const auto plan = m_plan;
    m_isPlanEnding = true;
    // An opening is locked, too, but has nothing to play out.
    const auto isPlayedOut = [this] { return m_isOpen ? m_locks == 0 : m_unansweredActions == 0; };
    co_await Until(isPlayedOut, longestTurn);
    m_isPlanEnding = false;
    if (plan && plan == m_plan) // Otherwise the clock and the server have ended it at the same moment.
        EndPlan();
}

void FeatureController::EndPlan()
{
    m_plan.reset();
    m_planTimer.RemoveTimer();
    CloseAtPlanEnd();
    ForgetPlan();
}

Routine FeatureController::AskForPlan()
{
    const auto isAtRest = [this] { return !m_isOpen && !m_opening && IsInteractable(); };
    co_await Until(isAtRest);
    Refresh();
}

void FeatureController::OnErrorReceived(const std::string& command, const std::string& error,
                                        const Failure& why)
{
    Host().comms->OnCommsError(error);
    OnErrorMessage.Raise(command, error);
    if (!IsInteractable() && !std::exchange(m_isPlayerTold, true))
        ShowErrorMessage(why);
}

void FeatureController::ShowErrorMessage(const Failure& why)
{
    Host().popup->ShowMessagePopup(why.HasNothing() ? ClosedMessage() : why.Text());
}

std::string FeatureController::ErrorOf(const Response& response) const
{
    if (!response.reply)
        return Format("Tollgrove {0} Server has not answered.", m_name);
    return GetErrorMessage(m_name, response.reply["eNr"].Int());
}

void FeatureController::ReportMissingView(const std::type_info& view) const
{
    TollgroveLogger::ErrorFormat("{0}: no view is a {1}", m_name, engine::FullName(view));
}

void FeatureController::ThrowMissingContainer(const engine::ClassInfo& container)
{
    throw Error(Format("Unable to get {0}. Make sure your IContentContainerGameAdapter implementation can "
                       "provide it.",
                       container.shortName));
}

}
