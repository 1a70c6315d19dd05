#pragma once

#include "common/goods/IMSGoodsList.h"
#include "common/popups/FindView.h"
#include "common/popups/PlaceOfClick.h"
#include "common/popups/PopupBase.h"
#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Template.h"
#include "foundation/BalanceHold.h"
#include "foundation/Waiting.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::ui {
class CanvasGroup;
class Image;
}

namespace foundation {
struct Failure;
}

namespace common {

// The stack of popups. The one in front is open, over a darkened screen. Behind it wait those that come back,
// and at the bottom the requests for which there was no room.
//
//     PopupManager::Instance()->Show<BanUserPopup>(AddMode::ShowAndRemove, {this, &Lobby::Resume}, status);
class PopupManager : public Component, public SingleInstance<PopupManager> {
    COMPONENT(PopupManager)

public:
    // What becomes of the popup that is open when another one is asked for.
    enum class AddMode {
        ShowAndRemove,
        ShowAndKeep,          // it comes back afterwards
        DontShowIfPopupShown, // it stays, and the new one waits behind all others
        ShowAndKeepVisible,   // it stays visible, behind the new one

        // The new one is news. It waits until the lobby is free, and then comes in this order.
        Prize, // what the player has won
        News,  // about features that run
        Offer  // also of a feature, as an introduction
    };
    enum class OpenType { Other, Action }; // how the player came to the store
    using Action = Callback<>;
    using Fill = std::function<void(const Ref<SceneObject>& popup)>;

    Event<bool> OnPopupShown;    // one came to the front, or one has closed
    Event<int> OnPopupDestroyed; // how many are left
    Event<> OnLastPopupClosed;

    // Opens the view that is named after the class and calls Init(data...) before it is shown. Without a
    // mode the request is refused while another popup is active. `closed` is called when the popup has
    // closed, and in the next frame if the request is refused or the view can't be made. A popup that
    // comes back after another one has taken its place calls it each time that it disappears.
    template <class Popup, class... Data>
    void Show(std::optional<AddMode> mode, PopupClosedDelegate closed = {}, Data... data)
    {
        ShowView<Popup>(ViewNameOf<Popup>(), mode, std::move(closed), std::move(data)...);
    }
    // The same for a class with several views.
    template <class Popup, class... Data>
    void ShowView(std::string_view view, std::optional<AddMode> mode, PopupClosedDelegate closed = {},
                  Data... data)
    {
        AddPopupToQueue(view, mode, std::move(closed), Popup::hasLargeAssets,
                        Initialising<Popup>(std::move(data)...));
    }
    // For a popup that is set up by several calls: `fill` runs before it is shown.
    template <class Popup>
    void AddPopupToQueue(std::string_view view, std::optional<AddMode> mode, PopupClosedDelegate closed,
                         std::function<void(Popup& popup)> fill)
    {
        AddPopupToQueue(
            view, mode, std::move(closed), false,
            [fill = std::move(fill)](const Ref<SceneObject>& popup) { fill(*popup->Get<Popup>()); });
    }
    // Every request ends here. The template may come from a bundle.
    void AddPopupToQueue(const TemplatePointer& popupPrefab, std::optional<AddMode> mode = {},
                         PopupClosedDelegate closed = {}, bool unloadAssetsOnClose = false, Fill fill = {});
    void AddPopupToQueue(std::string_view view, std::optional<AddMode> mode = {},
                         PopupClosedDelegate closed = {}, bool unloadAssetsOnClose = false, Fill fill = {});
    // For news that take more than one popup, or may have become pointless: runs `tell` when its turn among
    // the news has come. What that opens is shown before anything else is told.
    void Tell(AddMode topic, Callback<> tell);
    void ForgetNews(); // They belong to the player, and so does what must be read.
    // Returns null and logs a warning if there is no such view.
    TemplatePointer PopupPrefab(std::string_view view) const;

    // Is called as soon as the last popup has closed, and brings back what the player has left for the
    // popups. It is forgotten when these end with their session or match.
    void ComeBackTo(Callback<> left) { m_left = std::move(left); }

    void HidePopup();
    // Closes a popup that has become pointless, also from behind others, and even if it must be read.
    void Withdraw(const Ref<PopupBase>& popup);
    // Ends the open popup without its animation.
    void PutCurrentPopupInBackground();
    void OnPopupClosed(const Ref<PopupBase>& popup); // called by the popup

    // These cancel the queued requests that they remove: their `closed` is not called.
    void RemoveAllPopups(); // One that waits behind the open one comes back.
    // At the end of a session or of a match none comes back. Queued ones of these classes become news.
    template <class... Kept>
    void EndPopups()
    {
        EndAllBut({&typeid(Kept)...});
    }
    void RemoveAllFuturePopups();
    // Removes all but those of these classes.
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

    bool IsPopupShown() const { return bool(GetOpenPopup()); }
    Ref<PopupBase> GetOpenPopup() const;
    Ref<PopupBase> GetBasePopup() const; // the one behind the open one, if there is one
    int ActivePopupCount() const;
    // Whether the popup of this view is open, or waits behind another one, in the queue or among the news.
    bool IsActive(std::string_view view) const;
    // Whether the notice of a lost session is open or comes next. Only a new login leads on, and it cancels
    // the popups that wait behind the notice. An answer for a PlaceOfClick becomes news, and what fails
    // meanwhile needs no popup.
    bool IsSessionLost() const;
    template <class Popup>
    bool IsPopupOfTypeShown() const
    {
        return bool(GetOpenPopup().As<Popup>());
    }
    template <class Popup>
    bool IsPopupOfTypeGoingToBeShown() const
    {
        const auto open = GetOpenPopup();
        return open && (open->Get<Popup>() || std::ranges::any_of(m_stack, [](const Layer& layer) {
                            return layer.IsRequest() && layer.view->template Carries<Popup>();
                        }));
    }

    void ShowMessagePopup(const std::string& message, std::optional<AddMode> mode, bool showOk = true,
                          PopupClosedDelegate closed = {},
                          const std::optional<std::string>& buttonCaption = {}, int onTop = 0,
                          const std::optional<std::string>& header = {});
    // Tells why a request has failed, unless the client has done so, or an earlier attempt has succeeded. The
    // caller words a refusal. Without a mode, the message opens in front of the popup that has asked, or as
    // news.
    void ShowFailure(const foundation::Failure& failure, const std::string& refusal,
                     std::optional<AddMode> mode = {});
    // The same for what the player has to know also if the client has reported the failure, such as a choice
    // that is taken back.
    void ShowNotice(const std::string& message, std::optional<AddMode> mode = {});
    // These close by themselves.
    void ShowAutoMessagePopup(const std::string& message, double seconds, std::optional<AddMode> mode,
                              Action closed = {}, int depth = 32001);
    void ShowPurchaseAutoMessagePopup(const std::string& message, double seconds, std::optional<AddMode> mode,
                                      Action closed = {}, int depth = 32001);
    void ShowChooseUserIDPopup();

    // Gives the back key to a panel that lies behind all popups, while none is open.
    void CaptureBackKey(const Owner* panel, std::function<void()> close);

    // Whether the player is in the lobby, with nothing in front of it and no match about to begin.
    virtual bool IsLobbyFree() const { return !IsPopupShown(); }
    // The lobby, or one of the matches. It is empty on the way from one to the other.
    virtual std::string PlaceOfPlayer() const { return lobby; }
    static constexpr const char* lobby = "lobby";

    // The managers of the higher layers implement these.
    virtual void ShowQuestionPopup(std::optional<AddMode> mode, const std::optional<std::string>& title,
                                   const std::string& question, const std::string& yes, const std::string& no,
                                   Action yesAction, Action noAction) = 0;
    virtual void ShowGenericPopup(std::optional<AddMode> mode, const std::optional<std::string>& title,
                                  const std::string& message, const std::optional<std::string>& subtitle,
                                  const std::string& regular, Action regularAction, const std::string& cta,
                                  Action ctaAction, const std::string& quit, Action quitAction) = 0;
    // These two are drawn above all popups and are not queued.
    static constexpr int questionOrder = 32110;
    virtual void ShowQuestionOverPopups(const std::optional<std::string>& title, const std::string& question,
                                        const std::string& yes, const std::string& no, Action yesAction,
                                        Action noAction, int sortingLayer) = 0;
    virtual void ShowQuestionWithGoodsOverPopups(const std::optional<std::string>& title,
                                                 const std::string& question, const std::string& yes,
                                                 const std::string& no, Action yesAction, Action noAction,
                                                 const GoodsPointer& goods, int sortingLayer) = 0;
    virtual void HideQuestionOverPopups() = 0;
    virtual void OpenSupportPage(int subject, const std::string& message) = 0;

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    // A popup, or the request for one, which is made when its turn comes.
    struct Layer {
        bool IsRequest() const { return bool(view); }

        TemplatePointer view = {};
        PopupClosedDelegate closed = {};
        bool unloadAssetsOnClose = false;
        Fill fill = {};
        std::optional<PlaceOfClick> place = {}; // a request that waits behind all others is news elsewhere
        Ref<PopupBase> popup = {};
        AddMode whenReplaced = AddMode::ShowAndRemove; // whether it leaves, waits or stays in sight
    };

    struct News {
        AddMode topic;
        Layer layer;
        Callback<> tell = {}; // for news that open by themselves
    };

    template <class Popup, class... Data>
    static Fill Initialising(Data... data)
    {
        return [=](const Ref<SceneObject>& popup) { InitView(*popup->Get<Popup>(), data...); };
    }
    void AddNews(News news);
    Routine TellNews();
    void MakeRoom(AddMode mode);
    void ShowNextPopup();
    Ref<PopupBase> Make(const Layer& request);
    void ComeToFront(const Ref<PopupBase>& popup, bool isInSight);
    void EndOpenPopup();
    void TakeAway(const Ref<PopupBase>& popup);
    void Discard(const Ref<PopupBase>& popup); // One that must be read becomes news.
    void EndAllBut(const std::vector<const std::type_info*>& kept);
    void Remove(const std::vector<const std::type_info*>& types, bool listed);
    void ShadeScreen();
    void UnloadAssets(int counter);
    void ShowAutoMessage(std::string_view name, const std::string& message, double seconds,
                         std::optional<AddMode> mode, Action closed, int depth);

    Ref<ui::CanvasGroup> m_canvasGroup;
    Ref<ui::Image> m_darkBg;
    Ref<ui::Image> m_shade; // lies between two popups that are in sight

    // The last popup is the open one. Requests that lie above it take its place as soon as it has closed.
    std::vector<Layer> m_stack;
    bool m_isChanging = false; // none is open until the next one has been made
    std::vector<News> m_news;
    Routine m_newsTeller;
    bool m_unloadOnClose = false;
    Callback<> m_left; // until the player comes back to it
};

ENUM_NAMES(PopupManager::AddMode, ShowAndRemove, ShowAndKeep, DontShowIfPopupShown, ShowAndKeepVisible, Prize,
           News, Offer)

}
