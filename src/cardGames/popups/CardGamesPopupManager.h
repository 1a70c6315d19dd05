#pragma once

#include "common/popups/PopupManager.h"

namespace common {
class ErrorMessagePopup;
class LoadingAssetPopup;
}
namespace cardGames {

// What all card games open in the same way: questions and waiting indications. All other popups open by type
// (docs/popups.md).
class CardGamesPopupManager : public PopupManager {
    COMPONENT(CardGamesPopupManager)

public:
    using Text = std::optional<std::string>;
    using Mode = std::optional<AddMode>;
    using Goods = GoodsPointer;

    static Ref<CardGamesPopupManager> Instance()
    {
        return PopupManager::Instance().As<CardGamesPopupManager>();
    }

    // --- questions and messages
    void ShowQuestionPopup(Mode mode, const Text& title, const std::string& question, const std::string& yes,
                           const std::string& no, Action yesAction, Action noAction) override;
    void ShowGenericPopup(Mode mode, const Text& title, const std::string& message, const Text& subtitle,
                          const std::string& regular, Action regularAction, const std::string& cta,
                          Action ctaAction, const std::string& quit, Action quitAction) override;
    void ShowQuestionOverPopups(const Text& title, const std::string& question, const std::string& yes,
                                const std::string& no, Action yesAction, Action noAction,
                                int sortingLayer) override;
    void ShowQuestionWithGoodsOverPopups(const Text& title, const std::string& question,
                                         const std::string& yes, const std::string& no, Action yesAction,
                                         Action noAction, const Goods& goods, int sortingLayer) override;
    void HideQuestionOverPopups() override;
    bool IsQuestionPopupOn() const { return m_isQuestionPopupOn; }
    void OpenSupportPage(int subject, const std::string& message) override;
    bool IsLobbyFree() const override;
    std::string PlaceOfPlayer() const override;
    void ShowErrorMessagePopup(const std::string& error, const std::string& stack);

    // --- waiting; see also foundation/Waiting.h
    bool IsWaitingIndicationOn() const;
    void LeaveWait(); // and the popup that waits, whether it can be closed or not
    // With a progress callback it shows a bar, and the callback gets the popup.
    void ShowLoadingAssetPopup(Action cancel, Mode mode, Action opened = {},
                               std::function<void(LoadingAssetPopup&)> progress = {});

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    template <class Popup>
    Popup* MakeOverPopups(std::string_view name, Action yesAction, Action noAction, int sortingLayer);

    void ShowWaits();

    Ref<SceneObject> m_waitingIndication;
    Ref<SceneObject> m_waitingNotice;
    Ref<ErrorMessagePopup> m_errorMessage;
    Ref<SceneObject> m_questionOverPopupsInstance;
    bool m_isQuestionPopupOn = false;
};

}
