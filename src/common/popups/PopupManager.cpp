#include "common/popups/PopupManager.h"

#include "common/base/Log.h"
#include "common/popups/AutoMessagePopup.h"
#include "common/popups/DisconnectPopup.h"
#include "common/popups/LoadingAssetPopup.h"
#include "common/popups/MessagePopup.h"
#include "common/services/BackgroundController.h"
#include "common/services/LoggerController.h"
#include "engine/core/Clock.h"
#include "engine/core/Jobs.h"
#include "engine/scene/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/ReleaseUnused.h"
#include "foundation/Query.h"

namespace common {

REGISTER_COMPONENT(PopupManager, m_shade, HidePopup)

namespace {

// Popups in the background are visible but take no input.
void SetTouchable(const SceneObject& popup, bool touchable)
{
    if (const auto canvas = popup.Get<ui::Canvas>())
        canvas->SetTestsHits(touchable);
    if (const auto group = popup.Get<ui::CanvasGroup>())
        group->SetTakesInput(touchable);
}

// PlaceOfPlayer() on the way to a table. Whoever was there counts as gone, so a popup that belongs there
// always becomes news.
constexpr const char* onTheWay = "";

void FadeTowards(const Ref<ui::Image>& layer, float alpha)
{
    constexpr float perSecond = 3.6F;
    const float present = layer->GetColour().a;
    const float step = perSecond * float(Clock::step);
    layer->SetAlpha(std::clamp(alpha, present - step, present + step));
}

// One that leaves without having closed, as from behind another popup, still owes its caller the callback.
void TellCaller(const Ref<PopupBase>& popup)
{
    if (!popup || popup->IsClosing())
        return;
    if (const auto closed = std::exchange(popup->closeDelegate, {}))
        engine::Guarded(&typeid(*popup), "close delegate", closed);
}

void Discard(const Ref<PopupBase>& popup)
{
    TellCaller(popup);
    if (popup)
        popup->Object()->Destroy();
}

}

void PopupManager::OnCreated()
{
    m_canvasGroup = Get<ui::CanvasGroup>();
    m_darkBg = Get<ui::Image>();
}

void PopupManager::OnFirstFrame()
{
    if (const auto background = BackgroundController::Instance())
        background->OnSessionTimeout.Add(this, &PopupManager::RemoveAllPopups);
    if (const auto logger = LoggerController::Instance())
        logger->OnLogOfPlayerSent.Add(this, [this](LoggerController::Upload upload) {
            using enum LoggerController::Upload;
            const char* message = upload == Done     ? "The log has been sent."
                                  : upload == Failed ? "The log may not have arrived.\nPlease try again."
                                                     : "Support takes no logs at the moment.";
            // The answer may come late, and must not close what the player has opened meanwhile.
            ShowAutoMessagePopup(message, upload == Done ? 1 : 3, AddMode::ShowAndKeepVisible);
        });
    OnPopupDestroyed.Add(this, &PopupManager::UnloadAssets);
}

void PopupManager::OnFrame()
{
    // The open popup was destroyed instead of being closed.
    if (m_isInUse && !m_openPopup)
        EndOpenPopup();
    if (m_openPopup)
        ShadeScreen();
    else
        m_darkBg->SetAlpha(0); // Not earlier: a feature's screen follows its loading popup at once.
}

// The dim layer fades in with the first popup and out with the last, and stays between two of them.
// A second one dims the waiting popup while that stays in sight.
void PopupManager::ShadeScreen()
{
    const bool isLast = m_openPopup->IsClosing() && m_popupsQueue.empty();
    const float darkness = m_openPopup->GetBGDarkness();
    FadeTowards(m_darkBg, isLast && !IsAnyWaiting() ? 0 : darkness);
    const bool isBetween = m_waitingPopup && m_waitingPopupIsShownVisibly;
    m_shade->Object()->SetActive(isBetween);
    if (isBetween)
        FadeTowards(m_shade, isLast ? 0 : darkness);
    else
        m_shade->SetAlpha(0);
}

// --- requests

TemplatePointer PopupManager::PopupPrefab(std::string_view view) const
{
    auto found = FindView(view);
    if (!found)
        LogWarning("PopupManager - no popup is called " + std::string(view));
    return found;
}

void PopupManager::AddPopupToQueue(std::string_view view, std::optional<AddMode> mode,
                                   PopupClosedDelegate closed, bool unloadAssetsOnClose, Fill fill)
{
    if (const auto found = PopupPrefab(view))
        AddPopupToQueue(found, mode, std::move(closed), unloadAssetsOnClose, std::move(fill));
    else
        engine::Post(std::move(closed));
}

void PopupManager::AddPopupToQueue(const TemplatePointer& popupPrefab, std::optional<AddMode> mode,
                                   PopupClosedDelegate closed, bool unloadAssetsOnClose, Fill fill)
{
    if (!popupPrefab) {
        LogError("Popup prefab is null");
        return engine::Post(std::move(closed));
    }
    Log("PopupManager - AddPopupToQueue (" + (mode ? engine::NameOf(*mode) : "") +
        "):" + popupPrefab->Name());
    PopupData request{popupPrefab, std::move(closed), unloadAssetsOnClose, std::move(fill)};
    if (mode >= AddMode::Prize)
        return AddNews({*mode, popupPrefab, [this, request] {
                            AddPopupToQueue(request.popupPrefab, AddMode::DontShowIfPopupShown,
                                            request.closeDelegate, request.unloadAssetsOnClose, request.init);
                        }});
    if (!m_isFilling && ActivePopupCount() == 0) {
        m_lastAddMode.reset();
        if (!ShowPopup(request))
            ShowNextPopup();
    } else if (mode) {
        AddPopupDataToQueue(std::move(request), *mode);
    } else {
        engine::Post(std::move(request.closeDelegate));
    }
}

void PopupManager::AddPopupDataToQueue(PopupData request, AddMode mode)
{
    if (mode == AddMode::DontShowIfPopupShown) {
        request.place.emplace(PlaceOfPlayer());
        m_popupsQueue.push_back(std::move(request));
        return CloseLoading(true);
    }
    // Nothing takes the place of that notice.
    if (IsSessionLost() && !request.popupPrefab->Carries<DisconnectPopup>())
        return m_popupsQueue.push_back(std::move(request));
    const auto mustGiveWay = [](const Ref<PopupBase>& popup) { return popup && !popup->MayStayVisible(); };
    if (mode == AddMode::ShowAndKeepVisible && (mustGiveWay(m_openPopup) || mustGiveWay(m_waitingPopup)))
        mode = AddMode::ShowAndKeep;
    m_popupsQueue.push_front(std::move(request));
    // A popup that is requested while another one is being filled opens right after that.
    if (m_isFilling)
        return;
    if (!m_lastAddMode)
        m_closedBefore = m_openPopup && m_openPopup->IsClosing();
    m_lastAddMode = mode;
    if (mode == AddMode::ShowAndKeepVisible && !m_waitingPopup && m_openPopup && !m_openPopup->IsClosing())
        PutCurrentPopupInBackground();
    else if (m_openPopup && !m_openPopup->IsClosing())
        m_openPopup->Close();
}

// --- news

void PopupManager::Tell(AddMode topic, Callback<> tell)
{
    AddNews({topic, nullptr, std::move(tell)});
}

void PopupManager::AddNews(News news)
{
    m_news.push_back(std::move(news));
    if (!m_newsTeller.IsRunning())
        m_newsTeller = TellNews();
}

Routine PopupManager::TellNews()
{
    // What follows a popup or a load comes within this time, and so does what is told in one breath.
    constexpr double moment = 0.3;
    const auto isFree = [this] { return IsLobbyFree(); };
    const auto isBusy = [this] { return !IsLobbyFree(); };
    while (!m_news.empty()) {
        co_await Until(isFree);
        co_await Until(isBusy, moment);
        while (isFree() && !m_news.empty()) {
            const auto first = std::ranges::min_element(m_news, {}, &News::topic);
            const auto tell = std::move(first->tell);
            m_news.erase(first);
            engine::Guarded(&typeid(*this), "news", tell);
            co_await NextFrame();
        }
    }
}

// --- showing

void PopupManager::ShowNextPopup()
{
    m_lastAddMode.reset();
    while (!m_popupsQueue.empty()) {
        const PopupData request = std::move(m_popupsQueue.front());
        m_popupsQueue.pop_front();
        // The player has gone on while it waited.
        if (request.place && request.place->IsLeft()) {
            AddPopupToQueue(request.popupPrefab, AddMode::Offer, request.closeDelegate,
                            request.unloadAssetsOnClose, request.init);
            continue;
        }
        Log("PopupManager - show next popup  " + request.popupPrefab->Name());
        if (ShowPopup(request))
            return;
    }
    if (IsAnyWaiting())
        return BringWaitingPopupBack();
    m_canvasGroup->SetTakesInput(false);
    m_darkBg->SetEnabled(false);
    m_shade->Object()->SetActive(false);
}

// Returns false if the popup could not be made or filled.
bool PopupManager::ShowPopup(const PopupData& request)
{
    m_isFilling = true;
    const Ref<SceneObject> object = request.popupPrefab->Make(Object());
    const Ref<PopupBase> popup = object ? object->Get<PopupBase>() : nullptr;
    const bool isFilled = popup && (!request.init || engine::Guarded(&typeid(*this), "filling a popup",
                                                                     [&] { request.init(object); }));
    m_isFilling = false;
    if (!isFilled || !popup) {
        LogError("PopupManager - could not make " + request.popupPrefab->Name());
        engine::Destroy(object);
        engine::Post(request.closeDelegate);
        return false;
    }
    m_unloadOnClose |= request.unloadAssetsOnClose;
    popup->openedAt = Waiting::Moment();
    if (request.closeDelegate)
        popup->closeDelegate = request.closeDelegate;
    VisuallyShowPopup(popup);
    return true;
}

void PopupManager::VisuallyShowPopup(const Ref<PopupBase>& popup)
{
    SceneObject& object = *popup->Object();
    Log("PopupManager - Showing Popup: " + object.Name());
    object.SetFirstSibling();
    object.SetActive(true);
    object.SetLocalPosition(popup->GetPosition());
    ComeToFront(popup);
    engine::Guarded(&typeid(*popup), "Show", [&] { popup->Show(this); });
    OnPopupShown.Raise(true);
}

void PopupManager::ComeToFront(const Ref<PopupBase>& popup)
{
    m_openPopup = popup;
    m_isInUse = true;
    SetTouchable(*popup->Object(), true);
    m_canvasGroup->SetTakesInput(true);
    m_darkBg->SetEnabled(true);
}

void PopupManager::BringWaitingPopupBack()
{
    m_lastAddMode.reset();
    if (IsUnreadDue())
        return BringUnreadPopupBack();
    const Ref<PopupBase> popup = std::exchange(m_waitingPopup, nullptr);
    if (!m_waitingPopupIsShownVisibly)
        return VisuallyShowPopup(popup);
    ComeToFront(popup);
    OnPopupShown.Raise(true);
}

bool PopupManager::IsUnreadDue() const
{
    return !m_unreadPopups.empty() && !m_unreadPopups.back().place.IsLeft();
}

void PopupManager::BringUnreadPopupBack()
{
    if (m_unreadPopups.empty())
        return;
    const Ref<PopupBase> popup = m_unreadPopups.back().popup;
    m_unreadPopups.pop_back();
    VisuallyShowPopup(popup);
}

// --- closing

// A popup that must be read gives way to another one, but only the player closes it.
void PopupManager::HidePopup()
{
    if (!m_openPopup || m_openPopup->IsClosing() || m_openPopup->mustBeRead)
        return;
    Log("PopupManager - Closing Popup: " + m_openPopup->Object()->Name());
    m_openPopup->Close();
}

void PopupManager::Withdraw(const Ref<PopupBase>& popup)
{
    if (!popup)
        return;
    popup->mustBeRead = false;
    if (popup == m_openPopup)
        return HidePopup();
    std::erase_if(m_unreadPopups, [&](const Unread& unread) { return unread.popup == popup; });
    Discard(popup);
}

void PopupManager::PutCurrentPopupInBackground()
{
    if (!m_openPopup)
        return LogError("PopupManager - Hiding Popup: Cant find popup");
    Log("PopupManager - Hiding Popup: " + m_openPopup->Object()->Name());
    OnPopupClosed(m_openPopup);
}

void PopupManager::OnPopupClosed(const Ref<PopupBase>& popup)
{
    Log("PopupManager - OnPopupClosed " + (popup ? popup->Object()->Name() : ""));
    if (popup && popup == m_openPopup)
        EndOpenPopup();
    else
        Discard(popup); // from behind the open one
}

// Replaces the front popup with the requested one, the waiting one, or the next in the queue.
void PopupManager::EndOpenPopup()
{
    const Ref<PopupBase> closed = std::exchange(m_openPopup, nullptr);
    m_isInUse = false;
    // The request may have been cancelled.
    const auto mode = m_popupsQueue.empty() ? std::nullopt : m_lastAddMode;
    std::vector<Ref<PopupBase>> leaving;

    if (!mode) {
        leaving = {closed};
    } else if (*mode == AddMode::ShowAndRemove) {
        leaving = {closed, std::exchange(m_waitingPopup, nullptr)};
    } else if (m_waitingPopup || m_closedBefore) {
        leaving = {closed};
        m_waitingPopupIsShownVisibly &= *mode == AddMode::ShowAndKeepVisible;
    } else if (closed) {
        m_waitingPopup = closed;
        m_waitingPopupIsShownVisibly = *mode == AddMode::ShowAndKeepVisible && !closed->IsClosing();
    }
    const auto unread =
        std::ranges::partition(leaving, [](const auto& popup) { return !popup || !popup->mustBeRead; });
    for (const auto& popup : unread)
        SetAside(popup, mode ? PlaceOfPlayer() : onTheWay);
    leaving.erase(unread.begin(), unread.end());
    // What their callers ask for comes next.
    m_isFilling = true;
    std::ranges::for_each(leaving, TellCaller);
    m_isFilling = false;
    const Ref<PopupBase> waiting = mode || IsUnreadDue() ? m_waitingPopup : nullptr;
    if (waiting) {
        SetTouchable(*waiting->Object(), false);
        if (!m_waitingPopupIsShownVisibly)
            waiting->Park();
    }

    if (!mode && IsAnyWaiting())
        BringWaitingPopupBack();
    else
        ShowNextPopup();
    // Keep the waiting popup behind the new one, with the second dim layer between them.
    if (waiting && waiting == m_waitingPopup) {
        m_shade->Object()->SetFirstSibling();
        waiting->Object()->SetFirstSibling();
    }
    for (const auto& popup : leaving)
        Discard(popup);

    OnPopupDestroyed.Raise(ActivePopupCount());
    OnPopupShown.Raise(false);
    if (ActivePopupCount() == 0) {
        Log("PopupManager - last popup closed");
        OnLastPopupClosed.Raise();
    }
}

void PopupManager::UnloadAssets(int counter)
{
    if (counter == 0 && std::exchange(m_unloadOnClose, false))
        engine::ui::ReleaseUnused();
}

// --- removing

void PopupManager::SetAside(const Ref<PopupBase>& unread, const std::string& place)
{
    SetTouchable(*unread->Object(), false);
    unread->Park();
    m_unreadPopups.push_back({unread, PlaceOfClick(place)});
    Tell(AddMode::Prize, {this, &PopupManager::BringUnreadPopupBack}); // if it is still there
}

void PopupManager::RemoveAllPopups()
{
    m_popupsQueue.clear(); // first, or the next one would take the place of one that is kept
    KeepForLobby();
    if (m_openPopup)
        m_openPopup->Close();
}

void PopupManager::EndAllBut(const std::vector<const std::type_info*>& kept)
{
    Remove(kept, false);
    KeepForLobby();
    Discard(std::exchange(m_waitingPopup, nullptr));
    Remove(kept, false); // what its caller has asked for
}

// What is queued, and what must be read.
void PopupManager::KeepForLobby()
{
    for (PopupData& request : m_popupsQueue)
        request.place = PlaceOfClick(onTheWay);
    for (Unread& unread : m_unreadPopups)
        unread.place = PlaceOfClick(onTheWay);
    if (m_waitingPopup && m_waitingPopup->mustBeRead)
        SetAside(std::exchange(m_waitingPopup, nullptr), onTheWay);
    if (m_openPopup && m_openPopup->mustBeRead && !m_openPopup->IsClosing())
        PutCurrentPopupInBackground();
}

void PopupManager::ForgetNews()
{
    m_news.clear();
    for (const Unread& unread : std::exchange(m_unreadPopups, {}))
        Discard(unread.popup);
}

void PopupManager::RemoveAllFuturePopups()
{
    m_popupsQueue.clear();
    OnPopupDestroyed.Raise(ActivePopupCount());
}

void PopupManager::RemovePopups(const std::vector<std::string_view>& kept)
{
    std::vector<const std::type_info*> types;
    for (const std::string_view name : kept)
        if (const auto* known = engine::ClassInfo::Find(name))
            types.push_back(known->type);
    Remove(types, false);
    OnPopupDestroyed.Raise(ActivePopupCount());
}

void PopupManager::Remove(const std::vector<const std::type_info*>& types, bool listed)
{
    const auto isListed = [&](const TemplatePointer& popup) {
        return std::ranges::any_of(types, [&](auto* type) { return popup->Carries(*type); });
    };
    std::erase_if(m_popupsQueue,
                  [&](const PopupData& request) { return listed == isListed(request.popupPrefab); });
    if (listed)
        std::erase_if(m_news, [&](const News& news) { return news.view && isListed(news.view); });
    if (m_openPopup &&
        listed == std::ranges::any_of(types, [&](auto* type) { return typeid(*m_openPopup) == *type; }))
        HidePopup();
}

void PopupManager::CloseLoading(bool onlyOpenedPopup)
{
    if (!onlyOpenedPopup) {
        RemovePopupsOfTypes<LoadingAssetPopup>();
        // A waiting one would return with nothing left to load, and could never be closed.
        Discard(m_waitingPopup.As<LoadingAssetPopup>());
    }
    if (IsPopupOfTypeShown<LoadingAssetPopup>())
        HidePopup();
}

// --- questions

int PopupManager::ActivePopupCount() const
{
    return m_popupsQueue.empty() ? int(IsPopupShown()) : int(m_popupsQueue.size()) + 1;
}

bool PopupManager::IsActive(std::string_view view) const
{
    const auto isOf = [view](const Ref<PopupBase>& popup) {
        return popup && popup->Object()->Name() == view;
    };
    // A template's name begins with its folder.
    const auto isRequestFor = [view](const TemplatePointer& requested) {
        const std::string path = requested ? requested->Name() : "";
        return path.substr(path.rfind('/') + 1) == view;
    };
    return isOf(m_openPopup) || isOf(m_waitingPopup) ||
           std::ranges::any_of(m_unreadPopups, isOf, &Unread::popup) ||
           std::ranges::any_of(m_popupsQueue, isRequestFor, &PopupData::popupPrefab) ||
           std::ranges::any_of(m_news, isRequestFor, &News::view);
}

bool PopupManager::IsSessionLost() const
{
    const auto isNotice = [](const PopupData& request) {
        return request.popupPrefab->Carries<DisconnectPopup>();
    };
    return (IsPopupOfTypeShown<DisconnectPopup>() && !m_openPopup->IsClosing()) ||
           std::ranges::any_of(m_popupsQueue, isNotice);
}

Ref<PopupBase> PopupManager::GetBasePopup() const
{
    return m_waitingPopup ? m_waitingPopup : m_openPopup;
}

// --- messages

void PopupManager::ShowMessagePopup(const std::string& message, std::optional<AddMode> mode, bool showOk,
                                    PopupClosedDelegate closed,
                                    const std::optional<std::string>& buttonCaption, int onTop,
                                    const std::optional<std::string>& header)
{
    AddPopupToQueue<MessagePopup>("MessagePopup", mode, std::move(closed), [=](MessagePopup& popup) {
        popup.SetMessage(message);
        if (buttonCaption)
            popup.SetButtonCaption(*buttonCaption);
        if (!showOk)
            popup.DisableButton();
        if (onTop != 0)
            popup.SetDepth(onTop);
        if (header)
            popup.SetHeader(*header);
    });
}

void PopupManager::ShowFailure(const foundation::Failure& failure, const std::string& refusal,
                               std::optional<AddMode> mode)
{
    if (!failure.isReported)
        ShowMessagePopup(failure.Text(refusal),
                         mode.value_or(IsPopupShown() ? AddMode::ShowAndKeepVisible : AddMode::News));
}

void PopupManager::ShowAutoMessage(std::string_view name, const std::string& message, double seconds,
                                   std::optional<AddMode> mode, Action closed, int depth)
{
    AddPopupToQueue<AutoMessagePopup>(name, mode, std::move(closed), [=](AutoMessagePopup& popup) {
        popup.SetAllData(message, seconds, depth);
    });
}

void PopupManager::ShowAutoMessagePopup(const std::string& message, double seconds,
                                        std::optional<AddMode> mode, Action closed, int depth)
{
    ShowAutoMessage("AutoMessagePopup", message, seconds, mode, std::move(closed), depth);
}

void PopupManager::ShowPurchaseAutoMessagePopup(const std::string& message, double seconds,
                                                std::optional<AddMode> mode, Action closed, int depth)
{
    ShowAutoMessage("PurchaseAutoMessagePopup", message, seconds, mode, std::move(closed), depth);
}

void PopupManager::ShowChooseUserIDPopup()
{
    AddPopupToQueue("LoginAsUserPopupView", AddMode::ShowAndRemove);
}

}
