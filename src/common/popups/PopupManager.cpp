/*
 * Brings popups to the front one after another from m_stack, which holds requests, whose view is
 * yet to be made, beside popups that exist. A new request decides what becomes of the open popup
 * and has it closed. The end of the exit animation calls OnPopupClosed, EndOpenPopup then sorts
 * out which popups leave and which wait, and ShowNextPopup takes the next layer from the back.
 * What can wait for a free lobby goes into m_news instead. While m_isChanging is set there is no
 * open popup, so callbacks that run in between only add requests.
 */
#include "common/popups/PopupManager.h"

#include "common/base/Log.h"
#include "common/popups/AutoMessagePopup.h"
#include "common/popups/DisconnectPopup.h"
#include "common/popups/LoadingAssetPopup.h"
#include "common/popups/MessagePopup.h"
#include "common/services/AndroidBackButtonListener.h"
#include "common/services/BackgroundController.h"
#include "common/services/LoggerController.h"
#include "engine/core/Clock.h"
#include "engine/core/Jobs.h"
#include "engine/scene/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/ReleaseUnused.h"
#include "foundation/Query.h"

#include <ranges>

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

void PutBehind(PopupBase& popup, bool staysInSight)
{
    SetTouchable(*popup.Object(), false);
    if (!staysInSight)
        popup.Park();
}

void FadeTowards(const Ref<ui::Image>& layer, float alpha)
{
    constexpr float perSecond = 3.6F;
    const float present = layer->GetColour().a;
    const float step = perSecond * float(Clock::step);
    // The step limits the change in one frame, and the clamp ends exactly on the target. With a
    // step of 1/60 s that is 0.06 a frame, so going from 0 to 0.8 takes 14 frames.
    layer->SetAlpha(std::clamp(alpha, present - step, present + step));
}

// One that leaves without having closed, as from behind another popup, still owes its caller the callback.
void TellCaller(const Ref<PopupBase>& popup)
{
    // A closing popup runs the callback itself in OnExitAnimDone, and one that must be read comes
    // back as news and owes it until then. The exchange below matters because EndOpenPopup and
    // Discard both come here for the same popup.
    if (!popup || popup->IsClosing() || popup->mustBeRead)
        return;
    if (const auto closed = std::exchange(popup->closeDelegate, {}))
        engine::Guarded(&typeid(*popup), "close delegate", closed);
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
    if (!m_stack.empty() && !IsPopupShown())
        EndOpenPopup();
    if (IsPopupShown())
        ShadeScreen();
    else
        m_darkBg->SetAlpha(0); // Not earlier: a feature's screen follows its loading popup at once.
}

// The dim layer fades in with the first popup and out with the last, and stays between two of them.
// A second one dims the waiting popup while that stays in sight.
void PopupManager::ShadeScreen()
{
    const Ref<PopupBase> open = GetOpenPopup();
    const float darkness = open->GetBGDarkness();
    const bool isLast = open->IsClosing() && m_stack.size() == 1;
    FadeTowards(m_darkBg, isLast ? 0 : darkness);
    const bool isBetween = std::ranges::count(m_stack, AddMode::ShowAndKeepVisible, &Layer::whenReplaced) > 0;
    // While the open popup closes, the shade fades out if the waiting one returns, but holds if a
    // request on top of the stack is next.
    const bool isReplaced = !open->IsClosing() || m_stack.back().IsRequest();
    m_shade->Object()->SetActive(isBetween);
    FadeTowards(m_shade, isBetween && isReplaced ? darkness : 0);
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
        LogError("A popup without a view was asked for");
        return engine::Post(std::move(closed));
    }
    Log("PopupManager - Adding Popup: " + popupPrefab->Name() +
        (mode ? " (" + engine::NameOf(*mode) + ")" : ""));
    Layer request{popupPrefab, std::move(closed), unloadAssetsOnClose, std::move(fill)};
    // An empty mode compares as less than any value, so it doesn't count as news here and is dealt
    // with below.
    if (mode >= AddMode::Prize)
        return AddNews({*mode, std::move(request)});
    if (!m_isChanging && ActivePopupCount() == 0) {
        m_stack.push_back(std::move(request));
        return ShowNextPopup();
    }
    if (!mode)
        return engine::Post(std::move(request.closed));
    // Nothing takes the place of the notice of a lost session.
    const bool isBehindNotice = IsSessionLost() && !popupPrefab->Carries<DisconnectPopup>();
    if (mode == AddMode::DontShowIfPopupShown)
        request.place.emplace(PlaceOfPlayer());
    // The front of the stack is taken last, so this request comes after what is on the stack now.
    // An open loading popup is closed, since it would otherwise hold the request up.
    if (mode == AddMode::DontShowIfPopupShown || isBehindNotice) {
        m_stack.insert(m_stack.begin(), std::move(request));
        return CloseLoading(true);
    }
    m_stack.push_back(std::move(request));
    MakeRoom(*mode);
}

// Decides what becomes of the open popup, and of the one that waits behind it. At most one waits, and none
// that was closing already.
void PopupManager::MakeRoom(AddMode mode)
{
    const Ref<PopupBase> open = GetOpenPopup();
    // There is none while the stack is changing. The request is already on it and waits there for
    // its turn.
    if (!open)
        return;
    if (!open->MayStayVisible())
        mode = std::min(mode, AddMode::ShowAndKeep);
    const bool mayWait = !open->IsClosing() && GetBasePopup() == open;
    // Only an open popup that may wait takes the mode as it is; the other layers can only be
    // lowered. With A waiting in sight and B open, a request with ShowAndKeep parks A and lets B
    // go.
    for (Layer& layer : m_stack)
        layer.whenReplaced = mayWait && layer.popup == open ? mode : std::min(layer.whenReplaced, mode);
    if (mayWait && mode == AddMode::ShowAndKeepVisible)
        EndOpenPopup();
    else if (!open->IsClosing())
        open->Close();
}

// --- news

void PopupManager::Tell(AddMode topic, Callback<> tell)
{
    AddNews({topic, {}, std::move(tell)});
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
            // The smallest topic goes first, and of equal ones the oldest, because min_element
            // returns the first match. It leaves the list before it is told, as telling may add
            // news and invalidate the iterator.
            const auto first = std::ranges::min_element(m_news, {}, &News::topic);
            News news = std::move(*first);
            m_news.erase(first);
            if (news.tell) {
                engine::Guarded(&typeid(*this), "news", news.tell);
            } else {
                m_stack.push_back(std::move(news.layer));
                ShowNextPopup();
            }
            co_await NextFrame();
        }
    }
}

// --- showing

void PopupManager::ShowNextPopup()
{
    // A fill function that asks for another popup only adds to the stack while this is set,
    // instead of starting a second round in here.
    m_isChanging = true;
    Layer next;
    while (!next.popup && !m_stack.empty()) {
        // Layers are taken from the back until one gives a popup: an existing one is used as it
        // is, and a request that fails gives way to the layer below.
        next = std::move(m_stack.back());
        m_stack.pop_back();
        if (next.place && next.place->IsLeft()) { // The player has gone on while it waited.
            next.place.reset();
            AddNews({AddMode::Offer, std::exchange(next, {})});
        } else if (next.IsRequest()) {
            next.popup = Make(next);
        }
    }
    m_isChanging = false;
    if (next.popup) {
        // The popup returns as a new layer, which drops the mode it waited with. m_isChanging is
        // off by now, so the popup already counts as the open one within Show.
        m_stack.push_back({.popup = next.popup});
        return ComeToFront(next.popup, next.whenReplaced == AddMode::ShowAndKeepVisible);
    }
    m_canvasGroup->SetTakesInput(false);
    m_darkBg->SetEnabled(false);
    m_shade->Object()->SetActive(false);
}

// Returns null if the popup can't be made or filled.
Ref<PopupBase> PopupManager::Make(const Layer& request)
{
    const Ref<SceneObject> object = request.view->Make(Object());
    const Ref<PopupBase> popup = object ? object->Get<PopupBase>() : nullptr;
    const bool isFilled = popup && (!request.fill || engine::Guarded(&typeid(*this), "filling a popup",
                                                                     [&] { request.fill(object); }));
    // popup is tested again because the fill function may have destroyed it. The callback is still
    // posted, as there will be no closing to run it.
    if (!isFilled || !popup) {
        LogError("PopupManager - could not make " + request.view->Name());
        engine::Destroy(object);
        engine::Post(request.closed);
        return nullptr;
    }
    m_unloadOnClose |= request.unloadAssetsOnClose;
    popup->openedAt = Waiting::Moment();
    // An empty callback isn't copied, so one that the fill function has set on the popup is kept.
    if (request.closed)
        popup->closeDelegate = request.closed;
    return popup;
}

void PopupManager::ComeToFront(const Ref<PopupBase>& popup, bool isInSight)
{
    SceneObject& object = *popup->Object();
    Log("PopupManager - Showing Popup: " + object.Name());
    // Each call puts its object first, so the order ends as waiting popup, shade, popup. The popup
    // has to be on the stack by now, or GetBasePopup could return null.
    object.SetFirstSibling();
    if (const auto waiting = GetBasePopup(); waiting != popup) {
        m_shade->Object()->SetFirstSibling();
        waiting->Object()->SetFirstSibling();
    }
    SetTouchable(object, true);
    m_canvasGroup->SetTakesInput(true);
    m_darkBg->SetEnabled(true);
    // A popup that stayed in sight was neither closed nor parked, so it only gets its input back.
    // Others go through Show, also when they return.
    if (!isInSight) {
        object.SetActive(true);
        object.SetLocalPosition(popup->GetPosition());
        engine::Guarded(&typeid(*popup), "Show", [&] { popup->Show(this); });
        ui::Input::IgnoreHastyPresses(); // The dim layer may have been there before.
    }
    OnPopupShown.Raise(true);
}

// --- closing

void PopupManager::HidePopup()
{
    const Ref<PopupBase> open = GetOpenPopup();
    if (!open || open->IsClosing())
        return;
    Log("PopupManager - Closing Popup: " + open->Object()->Name());
    open->Close();
}

void PopupManager::Withdraw(const Ref<PopupBase>& popup)
{
    // Without the mark Discard destroys the popup, whereas TakeAway alone would turn it into news.
    if (popup)
        popup->mustBeRead = false;
    TakeAway(popup);
}

void PopupManager::TakeAway(const Ref<PopupBase>& popup)
{
    if (!popup)
        return;
    const auto layer = std::ranges::find(m_stack, popup, &Layer::popup);
    if (popup == GetOpenPopup()) {
        layer->whenReplaced = AddMode::ShowAndRemove; // It may be closing to make room for another one.
        return HidePopup();
    }
    if (layer != m_stack.end())
        m_stack.erase(layer);
    Discard(popup);
}

void PopupManager::Discard(const Ref<PopupBase>& popup)
{
    if (popup && popup->mustBeRead) {
        PutBehind(*popup, false);
        return AddNews({AddMode::Prize, {.popup = popup}});
    }
    TellCaller(popup);
    if (popup)
        popup->Object()->Destroy();
}

void PopupManager::CaptureBackKey(const Owner* panel, std::function<void()> close)
{
    const auto backKey = AndroidBackButtonListener::Instance();
    if (!backKey)
        return;
    const auto pressed = [this, backKey, close = std::move(close)] {
        // While a popup is shown, the key goes on to the listeners, among them the popup. The
        // panel closes only when there is none.
        IsPopupShown() ? backKey->BackButtonClicked.Raise() : close();
    };
    backKey->Capture(panel, pressed);
}

void PopupManager::PutCurrentPopupInBackground()
{
    const Ref<PopupBase> open = GetOpenPopup();
    if (!open)
        return LogError("PopupManager - no popup is open to be hidden");
    Log("PopupManager - Hiding Popup: " + open->Object()->Name());
    EndOpenPopup();
}

void PopupManager::OnPopupClosed(const Ref<PopupBase>& popup)
{
    Log("PopupManager - Popup has closed: " + (popup ? popup->Object()->Name() : ""));
    if (popup && popup == GetOpenPopup())
        EndOpenPopup();
    else
        Withdraw(popup); // from behind the open one
}

// The next one in the stack takes the place of the open popup, which leaves or waits.
void PopupManager::EndOpenPopup()
{
    // Callbacks that run below find no open popup, so what they ask for lands on the stack, where
    // ShowNextPopup picks it up.
    m_isChanging = true;
    std::vector<Ref<PopupBase>> leaving;
    std::erase_if(m_stack, [&](const Layer& layer) {
        const bool stays = layer.IsRequest() || layer.whenReplaced != AddMode::ShowAndRemove;
        if (!stays)
            leaving.push_back(layer.popup);
        else if (layer.popup)
            PutBehind(*layer.popup, layer.whenReplaced == AddMode::ShowAndKeepVisible);
        return !stays;
    });
    // What their callers ask for comes next.
    std::ranges::for_each(leaving, TellCaller);
    ShowNextPopup();
    // The list has kept these popups reachable since their layers were erased. They are discarded
    // only now that the next one has had its turn.
    for (const auto& popup : leaving)
        Discard(popup);

    OnPopupDestroyed.Raise(ActivePopupCount());
    OnPopupShown.Raise(false);
    // Counted anew, because a listener above may have opened another popup, and then the last one
    // hasn't closed yet.
    if (ActivePopupCount() == 0) {
        Log("PopupManager - last popup closed");
        OnLastPopupClosed.Raise();
        if (const auto left = std::exchange(m_left, {}))
            left();
    }
}

void PopupManager::UnloadAssets(int counter)
{
    if (counter == 0 && std::exchange(m_unloadOnClose, false))
        engine::ui::ReleaseUnused();
}

// --- removing

void PopupManager::RemoveAllPopups()
{
    // An empty list with listed false matches everything, so the requests go and the open popup
    // closes. News is kept, as Remove touches it only when listed is true.
    Remove({}, false);
}

void PopupManager::EndAllBut(const std::vector<const std::type_info*>& kept)
{
    m_left = {};
    // The list spares requests only: the open popup and the waiting one are taken away below,
    // whatever their type. The requests that remain are marked as left, so ShowNextPopup makes
    // them news.
    Remove(kept, false);
    TakeAway(GetBasePopup());
    Remove(kept, false); // what its caller has asked for
    TakeAway(GetOpenPopup());
    for (Layer& request : m_stack)
        request.place.emplace(""); // which the player has left
}

void PopupManager::ForgetNews()
{
    // Both loops run over lists of their own, since Withdraw can erase from m_stack and callbacks
    // can add news. Popups on the stack that must be read are included, or they could still become
    // news later.
    for (const News& news : std::exchange(m_news, {}))
        Withdraw(news.layer.popup);
    for (const Layer& layer : std::vector(m_stack))
        if (layer.popup && layer.popup->mustBeRead)
            Withdraw(layer.popup);
}

void PopupManager::RemoveAllFuturePopups()
{
    std::erase_if(m_stack, [](const Layer& layer) { return layer.IsRequest(); });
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
    // listed chooses the sense of the list: true removes the types in it, false the others. With
    // MessagePopup in the list and listed false, a MessagePopup request stays, as false == true
    // fails, and a request of another type goes.
    const auto isRemoved = [&](const Layer& layer) {
        return layer.IsRequest() &&
               listed == std::ranges::any_of(types, [&](auto* type) { return layer.view->Carries(*type); });
    };
    std::erase_if(m_stack, isRemoved);
    if (listed)
        std::erase_if(m_news, [&](const News& news) { return isRemoved(news.layer); });
    // The requests are gone before the open popup closes, so its closing can't bring one of them
    // to the front. A waiting popup isn't looked at here.
    const Ref<PopupBase> open = GetOpenPopup();
    if (open && listed == std::ranges::any_of(types, [&](auto* type) { return typeid(*open) == *type; }))
        TakeAway(open);
}

void PopupManager::CloseLoading(bool onlyOpenedPopup)
{
    if (!onlyOpenedPopup) {
        RemovePopupsOfTypes<LoadingAssetPopup>();
        // A waiting one would return with nothing left to load, and could never be closed.
        Withdraw(GetBasePopup().As<LoadingAssetPopup>());
    }
    if (IsPopupOfTypeShown<LoadingAssetPopup>())
        HidePopup();
}

// --- questions

Ref<PopupBase> PopupManager::GetOpenPopup() const
{
    // Requests may lie above the open popup while it closes, so the search from the back passes
    // over them. Popups further down are waiting.
    const auto open = std::ranges::find_if_not(m_stack | std::views::reverse, &Layer::IsRequest);
    return m_isChanging || open == m_stack.rend() ? nullptr : open->popup;
}

Ref<PopupBase> PopupManager::GetBasePopup() const
{
    // A layer with a mode other than ShowAndRemove waits, or will once the open popup has closed.
    // If there is none, the open popup is its own base, on which MakeRoom relies.
    const auto waiting = std::ranges::find_if(m_stack, [](const Layer& layer) {
        return layer.popup && layer.whenReplaced != AddMode::ShowAndRemove;
    });
    return waiting != m_stack.end() ? waiting->popup : GetOpenPopup();
}

int PopupManager::ActivePopupCount() const
{
    // Waiting popups aren't counted, and requests imply a popup in front of them: an open popup
    // alone gives 1, with two requests 3, and a single request with none open 2.
    const auto requests = int(std::ranges::count_if(m_stack, &Layer::IsRequest));
    return requests + int(requests > 0 || IsPopupShown());
}

bool PopupManager::IsActive(std::string_view view) const
{
    const auto isOf = [view](const Layer& layer) {
        // A template's name begins with its folder.
        const std::string path = layer.view    ? layer.view->Name()
                                 : layer.popup ? layer.popup->Object()->Name()
                                               : "";
        // "Popups/MessagePopup" gives "MessagePopup". Without a slash rfind returns npos, and npos
        // + 1 is 0, so the whole name is compared.
        return path.substr(path.rfind('/') + 1) == view;
    };
    return std::ranges::any_of(m_stack, isOf) || std::ranges::any_of(m_news, isOf, &News::layer);
}

bool PopupManager::IsSessionLost() const
{
    const auto isNotice = [](const Layer& layer) {
        return layer.view ? layer.view->Carries<DisconnectPopup>()
                          : bool(layer.popup.As<DisconnectPopup>()) && !layer.popup->IsClosing();
    };
    return std::ranges::any_of(m_stack, isNotice);
}

// --- messages

void PopupManager::ShowMessagePopup(const std::string& message, std::optional<AddMode> mode, bool showOk,
                                    PopupClosedDelegate closed,
                                    const std::optional<std::string>& buttonCaption, int onTop,
                                    const std::optional<std::string>& header)
{
    // The arguments are captured by value, because the popup may be filled long after this call
    // has returned.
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
    // Without a mode ShowNotice chooses for itself, which puts the message in front of an open
    // popup or into the news.
    if (failure.IsServerAway()) // The player may try again where the request was made.
        mode.reset();
    if (!failure.isReported && !failure.WasDoneBefore())
        ShowNotice(failure.Text(refusal), mode);
}

void PopupManager::ShowNotice(const std::string& message, std::optional<AddMode> mode)
{
    ShowMessagePopup(message, mode.value_or(IsPopupShown() ? AddMode::ShowAndKeepVisible : AddMode::News));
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
