/*
 * Extends the shared popup manager for the card games and is reached through the same single
 * instance. The overrides serve callers that know just the base class; the loading, server error,
 * maintenance and error message popups need this type. Its state falls into separate groups: the
 * question over popups with its flag, the waiting and error objects, and the lobby's coin
 * references, which SetCoinBox replaces and the getters hand out.
 */
#pragma once

#include "cardGames/views/BalanceCoinTextbox.h"
#include "common/controllers/PopupManager.h"

namespace common::views::popups {
// Declarations are enough here: the header holds one of these through a Ref and names the other in
// a callback's parameter. Code that uses their members has to include their own headers.
class ErrorMessagePopup;
class LoadingAssetPopup;
}

namespace cardGames::controllers {

// The popups that all card games share.
class CardGamesPopupManager : public common::controllers::PopupManager {
    COMPONENT(CardGamesPopupManager)

public:
    using Text = std::optional<std::string>;

    // Casts the one instance that PopupManager keeps, so there is no second manager with a queue
    // of its own.
    static engine::Ref<CardGamesPopupManager> Instance()
    {
        return PopupManager::Instance().As<CardGamesPopupManager>();
    }

    void ShowQuestionPopup(std::optional<AddMode> mode, const Text& title, const std::string& question,
                           const std::string& yes, const std::string& no, Action yesAction,
                           Action noAction) override;
    void ShowGenericPopup(std::optional<AddMode> mode, const Text& title, const std::string& message,
                          const Text& subtitle, const std::string& regular, Action regularAction,
                          const std::string& cta, Action ctaAction, const std::string& quit,
                          Action quitAction) override;
    // The answer comes through yesAction or noAction. A second call, of this or of the variant
    // with goods, replaces the question before it.
    void ShowQuestionOverPopups(const Text& title, const std::string& question, const std::string& yes,
                                const std::string& no, Action yesAction, Action noAction,
                                int sortingLayer) override;
    void ShowQuestionWithGoodsOverPopups(const Text& title, const std::string& question,
                                         const std::string& yes, const std::string& no, Action yesAction,
                                         Action noAction, const common::views::GoodsPointer& goods,
                                         int sortingLayer) override;
    void HideQuestionOverPopups() override;
    // Tells of questions over popups alone; one that ShowQuestionPopup put in the queue doesn't
    // count.
    bool IsQuestionPopupOn() const { return m_isQuestionPopupOn; }

    // Hides by itself after some seconds, if any are given.
    void ShowWaitingIndication(bool show, double autoHideDelay) override;
    bool IsWaitingIndicationOn() const;

    void ShowGoodsReceivedPopup(std::optional<AddMode> mode, int newBalance,
                                const common::views::GoodsPointer& goods, bool isRecovery,
                                common::views::popups::PopupClosedDelegate closed, bool setCoins,
                                const Text& title) override;
    void ShowCashierIMSPopup(std::optional<AddMode> mode, bool openGemStore, bool openGemStoreFromMiniGame,
                             OpenType openType) override;

    // With a hook for the progress it shows a bar, and the hook gets the popup.
    void ShowLoadingAssetPopup(Action cancel, std::optional<AddMode> mode, Action opened = {},
                               std::function<void(common::views::popups::LoadingAssetPopup&)> progress = {});
    void ShowGameServerGeneralErrorPopup(const std::string& errorCode);
    void ShowMaintenancePopup();
    // Reuses one object, so a second error overwrites the texts of the first.
    void ShowErrorMessagePopup(const std::string& error, const std::string& stack);

    // The box of coins in the header that is on the screen, to which coins fly.
    void SetCoinBox(const engine::Ref<engine::SceneObject>& coinBox);
    // Null until SetCoinBox has been given a box with a coins text.
    const engine::Ref<views::BalanceCoinTextbox>& Lobby_coins_balance() const
    {
        return m_lobby_coins_balance;
    }
    const engine::Ref<engine::motion::Animator>& Lobby_coins_animator() const
    {
        return m_lobby_coins_animator;
    }
    // Can be null while the balance and the animator are set, since SetCoinBox clears just this
    // one before its search.
    const engine::Ref<engine::SceneObject>& Lobby_flight_target() const { return m_lobby_flight_target; }
    const engine::TemplatePointer& Coins_trails_prefab() const { return m_coins_trails_prefab; }

private:
    // Defined in the .cpp, so it can be instantiated only there.
    template <class Popup>
    Popup* MakeOverPopups(std::string_view name, Action yesAction, Action noAction, int sortingLayer);
    // A coroutine, so the wait doesn't block the caller.
    engine::Routine HideWaitingIndication(double delay);

    engine::Ref<engine::SceneObject> m_waiting_indication;
    engine::Ref<common::views::popups::ErrorMessagePopup> m_error_message;
    // Made by MakeOverPopups and destroyed by HideQuestionOverPopups, at most one at a time.
    engine::Ref<engine::SceneObject> m_questionOverPopupsInstance;
    // Set after the instance exists, so a missing template leaves it false.
    bool m_isQuestionPopupOn = false;

    // Only handed out by its getter; this class makes nothing from it.
    engine::TemplatePointer m_coins_trails_prefab;
    // These three point into the box last given to SetCoinBox, so another header has to call it
    // again.
    engine::Ref<views::BalanceCoinTextbox> m_lobby_coins_balance;
    engine::Ref<engine::motion::Animator> m_lobby_coins_animator;
    engine::Ref<engine::SceneObject> m_lobby_flight_target;
};

}
