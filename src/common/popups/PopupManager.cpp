#include "common/popups/PopupManager.h"

#include "common/base/Log.h"
#include "common/popups/AutoMessagePopup.h"
#include "common/popups/LoadingAssetPopup.h"
#include "common/popups/MessagePopup.h"
#include "common/services/BackgroundController.h"
#include "engine/content/ReleaseUnused.h"
#include "engine/core/Clock.h"
#include "engine/core/Jobs.h"
#include "engine/scene/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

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

void FadeTowards(const Ref<ui::Image>& layer, float alpha)
{
    constexpr float perSecond = 3.6F;
    const float present = layer->GetColour().a;
    const float step = perSecond * float(Clock::Step);
    layer->SetAlpha(std::clamp(alpha, present - step, present + step));
}

void Discard(const Ref<PopupBase>& popup)
{
    if (popup)
        popup->Object()->Destroy();
}

}

void PopupManager::OnCreated()
{
    m_canvas_group = Get<ui::CanvasGroup>();
    m_dark_bg = Get<ui::Image>();
}

void PopupManager::OnFirstFrame()
{
    if (const auto background = BackgroundController::Instance())
        background->OnSessionTimeout.Add(this, &PopupManager::RemoveAllPopups);
    OnPopupDestroyed.Add(this, &PopupManager::UnloadAssets);
}

void PopupManager::OnFrame()
{
    // The open popup was destroyed instead of being closed.
    if (m_isInUse && !openPopup)
        EndOpenPopup();
    if (openPopup)
        ShadeScreen();
}

// The dim layer fades in with the first popup and out with the last, and stays between two of them.
// A second one dims the waiting popup while that stays in sight.
void PopupManager::ShadeScreen()
{
    const bool isLast = openPopup->IsClosing() && popupsQueue.empty();
    const float darkness = openPopup->GetBGDarkness();
    FadeTowards(m_dark_bg, isLast && !waitingPopup ? 0 : darkness);
    const bool isBetween = waitingPopup && waitingPopupIsShownVisibly;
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
    if (!m_isFilling && ActivePopupCount() == 0) {
        last_add_mode.reset();
        if (!ShowPopup(request))
            ShowNextPopup();
    } else if (mode) {
        AddPopupDataToQueue(std::move(request), *mode);
    } else {
        engine::Post(std::move(request.close_delegate));
    }
}

void PopupManager::AddPopupDataToQueue(PopupData request, AddMode mode)
{
    if (mode == AddMode::DontShowIfPopupShown) {
        popupsQueue.push_back(std::move(request));
        return CloseLoading(true);
    }
    popupsQueue.push_front(std::move(request));
    // A popup that is requested while another one is being filled opens right after that.
    if (m_isFilling)
        return;
    if (!last_add_mode)
        m_closedBefore = openPopup && openPopup->IsClosing();
    last_add_mode = mode;
    if (mode == AddMode::ShowAndKeepVisible && !waitingPopup && openPopup && !openPopup->IsClosing())
        PutCurrentPopupInBackground();
    else
        HidePopup();
}

// --- showing

void PopupManager::ShowNextPopup()
{
    last_add_mode.reset();
    while (!popupsQueue.empty()) {
        const PopupData request = std::move(popupsQueue.front());
        popupsQueue.pop_front();
        Log("PopupManager - show next popup  " + request.popupPrefab->Name());
        if (ShowPopup(request))
            return;
    }
    if (waitingPopup)
        return BringWaitingPopupBack();
    m_canvas_group->SetTakesInput(false);
    m_dark_bg->SetEnabled(false);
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
        engine::Post(request.close_delegate);
        return false;
    }
    m_unloadOnClose |= request.unloadAssetsOnClose;
    if (request.close_delegate)
        popup->m_close_delegate = request.close_delegate;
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
    openPopup = popup;
    m_isInUse = true;
    SetTouchable(*popup->Object(), true);
    m_canvas_group->SetTakesInput(true);
    if (!m_dark_bg->IsEnabled())
        m_dark_bg->SetAlpha(0);
    m_dark_bg->SetEnabled(true);
}

void PopupManager::BringWaitingPopupBack()
{
    last_add_mode.reset();
    const Ref<PopupBase> popup = std::exchange(waitingPopup, nullptr);
    if (!waitingPopupIsShownVisibly)
        return VisuallyShowPopup(popup);
    ComeToFront(popup);
    OnPopupShown.Raise(true);
}

// --- closing

void PopupManager::HidePopup()
{
    if (!openPopup || openPopup->IsClosing())
        return;
    Log("PopupManager - Closing Popup: " + openPopup->Object()->Name());
    openPopup->Close();
}

void PopupManager::PutCurrentPopupInBackground()
{
    if (!openPopup)
        return LogError("PopupManager - Hiding Popup: Cant find popup");
    Log("PopupManager - Hiding Popup: " + openPopup->Object()->Name());
    OnPopupClosed(openPopup);
}

void PopupManager::OnPopupClosed(const Ref<PopupBase>& popup)
{
    Log("PopupManager - OnPopupClosed " + (popup ? popup->Object()->Name() : ""));
    if (popup && popup == openPopup)
        EndOpenPopup();
    else
        Discard(popup); // from behind the open one
}

// Replaces the front popup with the requested one, the waiting one, or the next in the queue.
void PopupManager::EndOpenPopup()
{
    const Ref<PopupBase> closed = std::exchange(openPopup, nullptr);
    m_isInUse = false;
    // The request may have been cancelled.
    const auto mode = popupsQueue.empty() ? std::nullopt : last_add_mode;
    std::vector<Ref<PopupBase>> leaving;
    const bool waitsHidden = waitingPopup && !waitingPopupIsShownVisibly;

    if (!mode) {
        leaving = {closed};
    } else if (*mode == AddMode::ShowAndRemove || (*mode == AddMode::ShowAndKeepVisible && waitsHidden)) {
        leaving = {closed, std::exchange(waitingPopup, nullptr)};
    } else if (waitingPopup || m_closedBefore) {
        leaving = {closed};
        waitingPopupIsShownVisibly &= *mode == AddMode::ShowAndKeepVisible;
    } else if (closed) {
        waitingPopup = closed;
        waitingPopupIsShownVisibly = *mode == AddMode::ShowAndKeepVisible && !closed->IsClosing();
    }
    const Ref<PopupBase> waiting = mode ? waitingPopup : nullptr;
    if (waiting) {
        SetTouchable(*waiting->Object(), false);
        if (!waitingPopupIsShownVisibly)
            waiting->Park();
    }

    if (!mode && waitingPopup)
        BringWaitingPopupBack();
    else
        ShowNextPopup();
    // Keep the waiting popup behind the new one, with the second dim layer between them.
    if (waiting && waiting == waitingPopup) {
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
        engine::content::ReleaseUnused();
}

// --- removing

void PopupManager::RemoveAllPopups()
{
    popupsQueue.clear();
    if (openPopup)
        openPopup->Close();
}

void PopupManager::RemoveAllFuturePopups()
{
    popupsQueue.clear();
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
    std::erase_if(popupsQueue, [&](const PopupData& request) {
        return listed ==
               std::ranges::any_of(types, [&](auto* type) { return request.popupPrefab->Carries(*type); });
    });
    if (openPopup &&
        listed == std::ranges::any_of(types, [&](auto* type) { return typeid(*openPopup) == *type; }))
        HidePopup();
}

void PopupManager::CloseLoading(bool onlyOpenedPopup)
{
    if (!onlyOpenedPopup) {
        RemovePopupsOfTypes<LoadingAssetPopup>();
        // A waiting one would return with nothing left to load, and could never be closed.
        Discard(waitingPopup.As<LoadingAssetPopup>());
    }
    if (IsPopupOfTypeShown<LoadingAssetPopup>())
        HidePopup();
}

// --- questions

int PopupManager::ActivePopupCount() const
{
    return popupsQueue.empty() ? int(IsPopupShown()) : int(popupsQueue.size()) + 1;
}

bool PopupManager::IsActive(std::string_view view) const
{
    const auto isOf = [view](const Ref<PopupBase>& popup) {
        return popup && popup->Object()->Name() == view;
    };
    return isOf(openPopup) || isOf(waitingPopup) ||
           std::ranges::any_of(popupsQueue,
                               [view](const auto& request) { return request.popupPrefab->Name() == view; });
}

Ref<PopupBase> PopupManager::GetBasePopup() const
{
    return waitingPopup ? waitingPopup : openPopup;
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

void PopupManager::RefreshCashier()
{
    if (!openPopup || !openPopup->Class().IsCalled("IMSCashierPopup"))
        return;
    HidePopup();
    ShowCashierIMSPopup(AddMode::ShowAndRemove, false, false, OpenType::OTHER);
}

}
