#pragma once

#include "common/goods/GoodsPanels.h"
#include "common/popups/PopupBase.h"
#include "common/popups/Takes.h"
#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/core/Instance.h"
#include "engine/scene/Template.h"

#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::ui {
class CanvasGroup;
class Image;
}

namespace common {

// The one queue of popups. It shows one at a time over a darkened screen; others wait their turn, and one
// that was shown before may wait behind it, hidden or in sight. Popups are asked for by name: the manager's
// own template lists them all.
class PopupManager : public Component, public SingleInstance<PopupManager> {
    COMPONENT(PopupManager)

public:
    // What becomes of the popup that is open when another one is asked for.
    enum class AddMode {
        ShowAndRemove,
        ShowAndKeep,          // it comes back afterwards
        DontShowIfPopupShown, // it stays, and the new one waits behind all others
        ShowAndKeepVisible    // it stays in sight, behind the new one
    };
    enum class OpenType { OTHER, ACTION }; // how the player came to the store
    using Action = std::function<void()>;
    using Fill = std::function<void(const Ref<SceneObject>& popup)>;

    Event<bool> OnPopupShown;    // one came to the front, or one has closed
    Event<int> OnPopupDestroyed; // how many are left
    Event<> OnLastPopupClosed;

    // Every popup comes this way. `fill` gets it before it is shown; `closed` is called when it has closed.
    // Without a mode it is shown only if no other popup is active.
    void AddPopupToQueue(const TemplatePointer& popupPrefab, std::optional<AddMode> mode = {},
                         PopupClosedDelegate closed = {}, bool unloadAssetsOnClose = false, Fill fill = {});
    void AddPopupToQueue(std::string_view name, std::optional<AddMode> mode = {},
                         PopupClosedDelegate closed = {}, bool unloadAssetsOnClose = false, Fill fill = {});
    // The same for a popup of a known class.
    template <class Popup>
    void AddPopupToQueue(std::string_view name, std::optional<AddMode> mode, PopupClosedDelegate closed,
                         std::function<void(Popup& popup)> fill)
    {
        AddPopupToQueue(
            name, mode, std::move(closed), false,
            [fill = std::move(fill)](const Ref<SceneObject>& popup) { fill(*popup->Get<Popup>()); });
    }
    // The same for a popup of any class, which gets what it takes (Takes.h).
    template <class... Data>
    void Show(std::string_view name, std::optional<AddMode> mode, PopupClosedDelegate closed = {},
              Data... data)
    {
        AddPopupToQueue(name, mode, std::move(closed), false, Giving(std::move(data)...));
    }
    // A large one: what only popups need is freed after the last of them.
    template <class... Data>
    void ShowLarge(std::string_view name, std::optional<AddMode> mode, PopupClosedDelegate closed = {},
                   Data... data)
    {
        AddPopupToQueue(name, mode, std::move(closed), true, Giving(std::move(data)...));
    }
    bool HasPopup(std::string_view name) const { return m_popups.contains(std::string(name)); }
    // Null, with a line in the log, if no such popup is listed.
    TemplatePointer PopupPrefab(std::string_view name) const;

    void HidePopup();
    // Ends the open popup without its animation and its callback.
    void PutCurrentPopupInBackground();
    void OnPopupClosed(const Ref<PopupBase>& popup); // told by the popup

    void RemoveAllPopups();
    void RemoveAllFuturePopups();
    // All but those of these classes.
    template <class... Kept>
    void RemovePopups()
    {
        Remove({&typeid(Kept)...}, false);
        OnPopupDestroyed.Raise(ActivePopupCount());
    }
    void RemovePopups(const std::vector<std::string_view>& kept); // by the names of their classes
    template <class... Removed>
    void RemovePopupsOfTypes()
    {
        Remove({&typeid(Removed)...}, true);
    }
    void CloseLoading(bool onlyOpenedPopup);

    bool IsPopupShown() const { return bool(openPopup); }
    const Ref<PopupBase>& GetOpenPopup() const { return openPopup; }
    Ref<PopupBase> GetBasePopup() const; // the one behind the open one, if there is one
    int ActivePopupCount() const;
    template <class Popup>
    bool IsPopupOfTypeShown() const
    {
        return bool(openPopup.As<Popup>());
    }
    template <class Popup>
    bool IsPopupOfTypeGoingToBeShown() const
    {
        return openPopup &&
               (openPopup->Get<Popup>() || std::ranges::any_of(popupsQueue, [](const auto& each) {
                    return each.popupPrefab->template Carries<Popup>();
                }));
    }

    void ShowMessagePopup(const std::string& message, std::optional<AddMode> mode, bool showOk = true,
                          PopupClosedDelegate closed = {},
                          const std::optional<std::string>& buttonCaption = {}, int onTop = 0,
                          const std::optional<std::string>& header = {});
    // These close by themselves.
    void ShowAutoMessagePopup(const std::string& message, double seconds, std::optional<AddMode> mode,
                              Action closed = {}, int depth = 32001);
    void ShowPurchaseAutoMessagePopup(const std::string& message, double seconds, std::optional<AddMode> mode,
                                      Action closed = {}, int depth = 32001);
    void ShowChooseUserIDPopup();
    void RefreshCashier(); // opens the store anew if it is open

    // The layers above know these popups.
    virtual void ShowQuestionPopup(std::optional<AddMode> mode, const std::optional<std::string>& title,
                                   const std::string& question, const std::string& yes, const std::string& no,
                                   Action yesAction, Action noAction) = 0;
    virtual void ShowGenericPopup(std::optional<AddMode> mode, const std::optional<std::string>& title,
                                  const std::string& message, const std::optional<std::string>& subtitle,
                                  const std::string& regular, Action regularAction, const std::string& cta,
                                  Action ctaAction, const std::string& quit, Action quitAction) = 0;
    // Over everything, and not in the queue.
    virtual void ShowQuestionOverPopups(const std::optional<std::string>& title, const std::string& question,
                                        const std::string& yes, const std::string& no, Action yesAction,
                                        Action noAction, int sortingLayer) = 0;
    virtual void ShowQuestionWithGoodsOverPopups(const std::optional<std::string>& title,
                                                 const std::string& question, const std::string& yes,
                                                 const std::string& no, Action yesAction, Action noAction,
                                                 const GoodsPointer& goods, int sortingLayer) = 0;
    virtual void HideQuestionOverPopups() = 0;
    virtual void ShowWaitingIndication(bool show, double autoHideDelay) = 0;
    virtual void ShowGoodsReceivedPopup(std::optional<AddMode> mode, int64_t newBalance,
                                        const GoodsPointer& goods, bool isRecovery,
                                        PopupClosedDelegate closed, bool setCoins,
                                        const std::optional<std::string>& title) = 0;
    virtual void ShowCashierIMSPopup(std::optional<AddMode> mode, bool openGemStore,
                                     bool openGemStoreFromMiniGame, OpenType openType) = 0;

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    struct PopupData {
        TemplatePointer popupPrefab;
        PopupClosedDelegate close_delegate;
        bool unloadAssetsOnClose;
        Fill init;
    };

    template <class... Data>
    static Fill Giving(Data... data)
    {
        return [=](const Ref<SceneObject>& popup) { Give(*popup, data...); };
    }
    void AddPopupDataToQueue(PopupData request, AddMode mode);
    void ShowNextPopup();
    bool ShowPopup(const PopupData& request);
    void VisuallyShowPopup(const Ref<PopupBase>& popup);
    void BringWaitingPopupBack();
    void ComeToFront(const Ref<PopupBase>& popup);
    void EndOpenPopup();
    void ShadeScreen();
    void Remove(const std::vector<const std::type_info*>& types, bool listed);
    void UnloadAssets(int counter);
    void ShowAutoMessage(std::string_view name, const std::string& message, double seconds,
                         std::optional<AddMode> mode, Action closed, int depth);

    std::map<std::string, std::string> m_popups; // names and templates
    Ref<ui::CanvasGroup> m_canvas_group;
    Ref<ui::Image> m_dark_bg;

    Ref<PopupBase> openPopup;
    std::deque<PopupData> popupsQueue;
    Ref<PopupBase> waitingPopup;
    bool waitingPopupIsShownVisibly = false;
    std::optional<AddMode> last_add_mode; // of the request that makes the open popup give way
    bool m_closedBefore = false;          // the open popup was on its way out when that request came
    bool m_isFilling = false;
    bool m_isInUse = false; // from the first popup to the last; the open one may vanish on its own
    bool m_unloadOnClose = false;
};

ENUM_NAMES(PopupManager::AddMode, ShowAndRemove, ShowAndKeep, DontShowIfPopupShown, ShowAndKeepVisible)

}
