/*
 * Opens the shared questions and messages and shows the waiting signs. Ordinary popups go through
 * the queue, with a lambda that fills in the texts and actions once the popup exists. A question
 * over popups bypasses the queue: it is made at once on a canvas of its own, and a new one
 * replaces the one before. The waiting signs are not opened or closed by their callers; ShowWaits
 * derives them anew in each frame from Waiting and the open popup.
 */
#include "cardGames/popups/CardGamesPopupManager.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "cardGames/services/WebExternalController.h"
#include "common/comm/GameServerManager.h"
#include "common/popups/ErrorMessagePopup.h"
#include "common/popups/GenericMessagePopup.h"
#include "common/popups/LoadingAssetPopup.h"
#include "common/popups/QuestionPopup.h"
#include "common/popups/QuestionWithGoodsPopup.h"
#include "common/services/AndroidBackButtonListener.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "engine/core/Console.h"
#include "engine/data/Format.h"
#include "engine/scene/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LabelBase.h"

namespace cardGames {

REGISTER_COMPONENT(CardGamesPopupManager, m_waitingIndication, m_waitingNotice, m_errorMessage, LeaveWait)

void CardGamesPopupManager::OnFirstFrame()
{
    PopupManager::OnFirstFrame();
    // Shows a new wait at once, without leaving it to the next frame.
    Waiting::Begun.Add(this, &CardGamesPopupManager::ShowWaits);
    OnPopupShown.Add(this, [this](bool shown) {
        // When one popup makes way for another, the closing is reported while a popup is shown,
        // and stays silent.
        const bool isReplaced = !shown && IsPopupShown(); // The new popup has been heard.
        if (const auto sounds = CardGamesSoundsController::Instance(); sounds && !isReplaced)
            sounds->popupSound(shown);
    });
}

// --- where the player is

bool CardGamesPopupManager::IsLobbyFree() const
{
    // Whatever else lies in front of the lobby takes the back key: an open menu, a question, an explanation
    // or a wait. Introductions lie among the overlays, without being any.
    const auto backKey = AndroidBackButtonListener::Instance();
    const auto overlays = OverlaysManager::Instance();
    // A missing back key listener or overlay manager counts as nothing in the way.
    return PlaceOfPlayer() == lobby && !IsPopupShown() && (!backKey || !backKey->IsCaptured()) &&
           (!overlays || overlays->Object()->ChildCount() == 0);
}

// Gives "match " with the game's id during a match, the lobby constant in the lobby, and an empty
// text in between. IsLobbyFree relies on the empty text to be false while the player is on the
// way.
std::string CardGamesPopupManager::PlaceOfPlayer() const
{
    const auto scenes = BaseAsyncSceneLoader::Instance();
    const auto server = GameServerManager::Instance();
    // A game scene that is still loading is not a match yet; it falls through to being on the way.
    if (scenes && !scenes->isLoading && scenes->currentScene == BaseAsyncSceneLoader::ActiveScene::Game)
        return "match " + ModelManager::Instance()->lastGameID;
    const bool isOnTheWay = (scenes && scenes->isLoading) ||
                            (server && (server->connected || server->IsResuming())) ||
                            IsActive("SearchingForPlayerPopup");
    return isOnTheWay ? "" : lobby;
}

// --- questions and messages

void CardGamesPopupManager::ShowQuestionPopup(std::optional<AddMode> mode, const Text& title,
                                              const std::string& question, const std::string& yes,
                                              const std::string& no, Action yesAction, Action noAction)
{
    // Everything is captured by value, because the queue may make the popup long after the
    // caller's arguments are gone.
    AddPopupToQueue<QuestionPopup>("QuestionPopup", mode, {}, [=](QuestionPopup& popup) {
        popup.SetTexts(title, question, yes, no);
        popup.yesAction = yesAction;
        popup.noAction = noAction;
    });
}

void CardGamesPopupManager::ShowGenericPopup(std::optional<AddMode> mode, const Text& title,
                                             const std::string& message, const Text& subtitle,
                                             const std::string& regular, Action regularAction,
                                             const std::string& cta, Action ctaAction,
                                             const std::string& quit, Action quitAction)
{
    AddPopupToQueue<GenericMessagePopup>("GenericMessagePopup", mode, {}, [=](GenericMessagePopup& popup) {
        popup.regularAction = regularAction;
        popup.ctaAction = ctaAction;
        popup.quitAction = quitAction;
        popup.SetTexts(title, message, regular, subtitle, cta, quit);
    });
}

// Returns null if there is no such template.
template <class Popup>
Popup* CardGamesPopupManager::MakeOverPopups(std::string_view name, Action yesAction, Action noAction,
                                             int sortingLayer)
{
    HideQuestionOverPopups(); // the previous question could not be closed otherwise
    const auto prefab = PopupPrefab(name);
    if (!prefab)
        return nullptr;
    // Set only after HideQuestionOverPopups, which clears it, and once the template is known to
    // exist.
    m_isQuestionPopupOn = true;
    m_questionOverPopupsInstance = Template::Make("popups/parts/OverPopups", Object());
    m_questionOverPopupsInstance->Get<ui::Canvas>()->SetOrder(sortingLayer);
    const Ref<Popup> popup = prefab->Make(m_questionOverPopupsInstance.Get())->template Get<Popup>();
    popup->yesAction = std::move(yesAction);
    popup->noAction = std::move(noAction);
    popup->isOverPopups = true;
    // The answers belong to the popup that asks, so the question closes when that popup goes away.
    if (const auto asker = GetOpenPopup())
        OnPopupShown.Add(popup.Get(), [this, asker] {
            // The asker was there when it was captured, so an empty one has been destroyed since.
            // While it is still the open or the base popup, the question stays. A question asked
            // with no popup open has no such tie.
            if (!asker || (asker != GetOpenPopup() && asker != GetBasePopup()))
                HideQuestionOverPopups();
        });
    if (const auto backKey = AndroidBackButtonListener::Instance())
        backKey->Capture(popup.Get(), [this, popup] {
            // A plain question may be about something that would be lost, so it gets no answer.
            if constexpr (std::is_same_v<Popup, QuestionWithGoodsPopup>)
                popup->OnNo();
            // OnNo may already have closed this question, and its action may have asked a new one.
            // The check keeps the new one from being hidden.
            if (popup)
                HideQuestionOverPopups();
        });
    return popup.Get();
}

void CardGamesPopupManager::ShowQuestionOverPopups(const Text& title, const std::string& question,
                                                   const std::string& yes, const std::string& no,
                                                   Action yesAction, Action noAction, int sortingLayer)
{
    // Without a template nothing is shown, and neither action is called from here.
    if (auto* popup = MakeOverPopups<QuestionPopup>("QuestionPopup", std::move(yesAction),
                                                    std::move(noAction), sortingLayer))
        popup->SetTexts(title, question, yes, no);
}

void CardGamesPopupManager::ShowQuestionWithGoodsOverPopups(const Text& title, const std::string& question,
                                                            const std::string& yes, const std::string& no,
                                                            Action yesAction, Action noAction,
                                                            const GoodsPointer& goods, int sortingLayer)
{
    if (auto* popup = MakeOverPopups<QuestionWithGoodsPopup>("QuestionWithGoodsPopup", std::move(yesAction),
                                                             std::move(noAction), sortingLayer))
        popup->SetGoods(goods, title, question, yes, no);
}

void CardGamesPopupManager::HideQuestionOverPopups()
{
    // Also called with no question open, as MakeOverPopups does before each new one. Neither
    // answer is given.
    m_isQuestionPopupOn = false;
    engine::Destroy(m_questionOverPopupsInstance);
}

// --- waiting

void CardGamesPopupManager::OnFrame()
{
    PopupManager::OnFrame();
    ShowWaits();
}

void CardGamesPopupManager::ShowWaits()
{
    const auto& popup = GetOpenPopup();
    const Waiting::Sight sight = Waiting::Since(popup ? popup->openedAt : 0);
    m_waitingIndication->SetActive(sight.isCovered);
    // The notice needs either a covered screen or a popup that is staying. A popup that is closing
    // does not keep it up.
    const bool isKept = sight.isCovered || (popup && !popup->IsClosing());
    m_waitingNotice->SetActive(isKept && !sight.notice.empty());
    m_waitingNotice->Need<ui::LabelBase>("Text")->SetText(sight.notice);
}

void CardGamesPopupManager::LeaveWait()
{
    // The popup is looked up before the waits end, so that one opened in response to their end is
    // not withdrawn by mistake. One that is already closing is left alone.
    if (const auto popup = GetOpenPopup(); popup && !popup->IsClosing())
        Withdraw(popup);
    Waiting::LeaveAll();
}

bool CardGamesPopupManager::IsWaitingIndicationOn() const
{
    return m_waitingIndication && m_waitingIndication->IsShown();
}

void CardGamesPopupManager::ShowLoadingAssetPopup(Action cancel, std::optional<AddMode> mode, Action opened,
                                                  std::function<void(LoadingAssetPopup&)> progress)
{
    AddPopupToQueue<LoadingAssetPopup>("LoadingAssetPopup", mode, {}, [=](LoadingAssetPopup& popup) {
        // The opened callback runs before the popup is set up and progress after it, so progress
        // gets a popup that already has its cancel action and its bar.
        if (opened)
            opened();
        popup.cancelDelegate = cancel;
        popup.showProgress = bool(progress);
        if (progress)
            progress(popup);
    });
}

void CardGamesPopupManager::OpenSupportPage(int subject, const std::string& message)
{
    WebExternalController::OpenSupportPage(subject, message);
}

void CardGamesPopupManager::ShowErrorMessagePopup(const std::string& error, const std::string& stack)
{
    // Not queued: the message object already exists and is only switched on. The texts are set
    // first so that it does not appear with old ones, and a second error replaces the first.
    m_errorMessage->SetErrorMessage(error);
    m_errorMessage->SetStackErrorMessage(stack);
    m_errorMessage->Object()->SetActive(true);
}

}
