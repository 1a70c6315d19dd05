/*
 * Opens and closes a feature's screen and its explanation in the host's popups. OpenPopup and
 * OpenInfo both go through Open, which runs one opening at a time and turns exceptions into a
 * reported error. A screen is prepared, gets its skin and template, is shown by the host and is
 * then filled. From being shown until ExitFeature or the host's Closed event, m_isOpen is true,
 * and the explanation is then laid over the screen instead of getting a popup of its own.
 */
#include "features/framework/host/FeatureController.h"

#include "engine/ui/Canvas.h"
#include "features/framework/comm/TollgroveFeatureCommand.h"
#include "features/framework/content/FeatureImages.h"
#include "features/framework/util/TollgroveLogger.h"
#include "features/framework/views/CloseButton.h"

namespace features::framework {

namespace {

constexpr const char* errorText = "Oops, something went wrong.\nPlease try again later.";
constexpr double longestSkinLoad = 30; // seconds; the screen then opens with its plain art
constexpr int orderOnTop = 30000;      // of the explanation, above everything else on the screen

// Shows the host's loading popup for as long as it exists.
class LoadingPopup {
public:
    explicit LoadingPopup(const Ref<IPopupGameAdapter>& host) : m_host(host) { m_host->ShowLoading(); }
    ~LoadingPopup()
    {
        if (m_host)
            m_host->CloseLoading();
    }
    // A copy would close the loading popup a second time when it is destroyed.
    LoadingPopup(const LoadingPopup&) = delete;

private:
    Ref<IPopupGameAdapter> m_host;
};

}

// Locks may overlap, so they are counted, and listeners hear only of the first one taken and the
// last one released. Two nested locks raise the event twice, not four times.
InteractionLock::InteractionLock(const Ref<FeatureController>& controller) : m_controller(controller)
{
    if (++m_controller->m_locks == 1)
        m_controller->onInteractableChanged.Raise();
}

InteractionLock::~InteractionLock()
{
    // The controller is checked first because a lock held by a suspended task can outlast it.
    if (m_controller && --m_controller->m_locks == 0)
        m_controller->onInteractableChanged.Raise();
}

FeatureController::FeatureController(const GameAdapters& host, std::string name, std::string restClientHost)
    : m_name(std::move(name)),
      m_baseFeature(std::make_unique<TollgroveBaseFeature>(host)),
      m_client(std::move(restClientHost))
{
}

Task<bool> FeatureController::OpenPopup(TollgrovePopupAddMode addMode)
{
    return Open(&FeatureController::ShowScreen, addMode);
}

Task<bool> FeatureController::OpenInfo(TollgrovePopupAddMode addMode)
{
    return Open(&FeatureController::ShowInfo, addMode);
}

// Returns false both when nothing was shown and when the opening failed. A failure is also
// reported, so callers need not catch it.
Task<bool> FeatureController::Open(Opening show, TollgrovePopupAddMode addMode)
{
    if (m_isOpening)
        co_return false;
    m_isOpening = true;
    bool isShown = false;
    std::string error;
    try {
        isShown = co_await (this->*show)(addMode);
    } catch (const std::exception& failure) {
        error = failure.what();
    }
    // Reset after the try block, so a failed opening does not block the next one.
    m_isOpening = false;
    if (!error.empty()) {
        const auto lock = LockInteraction(); // the player waits for the screen
        OnErrorReceived("open", error);
    }
    co_return isShown;
}

Task<bool> FeatureController::ShowScreen(TollgrovePopupAddMode addMode)
{
    if (m_isOpen)
        co_return false;
    // Declared outside the block below, because the template is needed after the lock and the
    // loading popup have ended there.
    TemplatePointer screen;
    {
        const auto lock = LockInteraction();
        const LoadingPopup loading(Host().popup);
        if (!co_await PrepareScreen())
            co_return false;
        co_await LoadSkin();
        screen = co_await FindScreen();
    }
    // A screen that has to wait for other popups would wait for the loading popup too.
    m_popup = co_await Host().popup->ShowOverlay(screen, addMode);
    if (!m_popup)
        co_return false;
    // Must be set before the screen is filled, since ExitFeature does nothing while it is false
    // and the popup would stay open after a failure.
    m_isOpen = true;
    m_popup->Closed.Add(this, &FeatureController::OnPopupClosed);
    m_popup->BackClicked.Add(this, &FeatureController::OnBackClicked);
    try {
        FillScreen(m_popup->Content());
    } catch (const std::exception&) {
        // Closes the half-filled screen, then passes the exception on to Open, which reports it.
        ExitFeature();
        throw;
    }
    co_return true;
}

Task<bool> FeatureController::ShowInfo(TollgrovePopupAddMode addMode)
{
    // An explanation that already lies over the screen is not opened twice.
    if (m_info)
        co_return false;
    if (m_isOpen) { // everything is loaded
        ShowOnTop(co_await FindInfo());
        co_return true;
    }
    TemplatePointer info;
    {
        const auto lock = LockInteraction();
        const LoadingPopup loading(Host().popup);
        co_await LoadSkin();
        info = co_await FindInfo();
    }
    const auto popup = co_await Host().popup->ShowOverlay(info, addMode);
    if (!popup)
        co_return false;
    // The lambda keeps its own reference to the popup, which is not stored in the controller. The
    // close button and the back button share it.
    const auto close = [popup] { popup->Close(); };
    FillInfo(popup->GameObject(), close);
    popup->BackClicked.Add(this, close);
    co_return true;
}

// The default for a feature without an explanation. Open catches the error and reports it.
Task<TemplatePointer> FeatureController::FindInfo()
{
    throw Error("It has no explanation.");
}

// A host that shows a popup over the screen would park the screen, and so end its animations.
void FeatureController::ShowOnTop(const TemplatePointer& info)
{
    // Made below the popup's object, so the explanation belongs to the screen and goes away with
    // it.
    m_info = info->Make(m_popup->GameObject());
    auto canvas = m_info->Get<ui::Canvas>();
    // The template may come without a canvas, but one is needed to set an order of its own.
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
    // A skin is loaded again only if its path has changed or the last attempt left none. An empty
    // path leaves the present skin as it is.
    if (path.empty() || (m_baseFeature->skin && path == m_skinPath))
        co_return;
    // Cleared before the wait, so that a failed load can't leave the former skin under the new
    // path. With no skin set, the next opening tries again.
    m_baseFeature->skin = nullptr;
    m_skinPath = path;
    const auto load = m_assets.LoadFeatureSkin(path, {.customHost = Host().general->GetCdnBasePath()});
    try {
        // Only a timeout is tolerated. Other errors leave this method and make the opening fail.
        m_baseFeature->skin = co_await load.Within(longestSkinLoad);
    } catch (const engine::TimeoutError&) {
        TollgroveLogger::WarnFormat("{0}: the skin takes too long", m_name);
    }
}

void FeatureController::OnBackClicked()
{
    // The explanation lies on top, so the first click removes it and only the next one reaches the
    // screen's own handler.
    if (m_info)
        m_info->Destroy();
    else
        OnBackClick();
}

void FeatureController::ExitFeature()
{
    if (!m_isOpen)
        return;
    m_popup->Closed.RemoveAllOf(this); // the next screen may open before this one has faded out
    // Called directly because the handler was removed above and Close will no longer reach it.
    OnPopupClosed();
    m_popup->Close();
}

void FeatureController::OnPopupClosed()
{
    // The flag is cleared before listeners are told, so the prompt is raised once for each opened
    // screen, and a listener that calls ExitFeature returns at once.
    if (std::exchange(m_isOpen, false))
        onClosePrompt.Raise();
}

// Ends quietly if the sequence is cancelled. Other exceptions still reach the caller.
Task<> FeatureController::UnlessClosed(Task<> sequence)
{
    try {
        co_await sequence;
    } catch (const engine::CancelledError&) {
    }
}

// The host and the listeners hear of each error, but the player sees a message only while
// interaction is off.
void FeatureController::OnErrorReceived(const std::string& command, const std::string& error)
{
    Host().comms->OnCommsError(error);
    onErrorMessage.Raise(command, error);
    if (!isInteractable())
        ShowErrorMessage(command, error);
}

void FeatureController::ShowErrorMessage(const std::string&, const std::string&)
{
    Host().popup->ShowMessagePopup(errorText);
}

std::string FeatureController::ErrorOf(const Response& response) const
{
    // Without a reply there is no error number to read, so this case gets its own text.
    if (!response.reply)
        return Format("Tollgrove {0} Server response is null.", m_name);
    return GetErrorMessage(m_name, response.reply["eNr"].Int());
}

void FeatureController::ReportMissingView(const std::type_info& view) const
{
    TollgroveLogger::ErrorFormat("{0} : Could not find a suitable {1}", m_name, engine::FullName(view));
}

void FeatureController::ThrowMissingContainer(const engine::ClassInfo& container)
{
    throw Error(Format("Unable to get {0}. Make sure your IContentContainerGameAdapter implementation can "
                       "provide it.",
                       container.shortName));
}

}
