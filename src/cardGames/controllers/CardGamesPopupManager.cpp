/*
 * Puts the card games' popups on the screen in two ways. Ordinary ones go to the base class's
 * queue by template name, mostly with a callback that fills the popup once it exists. A question
 * over popups skips the queue: it is made at once under this object, and there is one at a time.
 * The waiting indication and the error message are objects held by reference that are just
 * switched on, and the coin references are taken from whichever lobby box was set last.
 */
#include "cardGames/controllers/CardGamesPopupManager.h"

#include "common/utils/FindDeepChild.h"
#include "common/views/popups/ErrorMessagePopup.h"
#include "common/views/popups/GameServerGeneralErrorPopup.h"
#include "common/views/popups/GenericMessagePopup.h"
#include "common/views/popups/LoadingAssetPopup.h"
#include "common/views/popups/QuestionPopup.h"
#include "common/views/popups/QuestionWithGoodsPopup.h"
#include "engine/core/Console.h"
#include "engine/data/Format.h"
#include "engine/scene/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LabelBase.h"

namespace cardGames::controllers {

using namespace common::views::popups;
using engine::Ref;
using engine::SceneObject;

REGISTER_COMPONENT(CardGamesPopupManager)

void CardGamesPopupManager::Describe(engine::Members<CardGamesPopupManager>& members)
{
    members.Field("m_waiting_indication", &CardGamesPopupManager::m_waiting_indication)
        .Field("m_error_message", &CardGamesPopupManager::m_error_message)
        .Field("m_coins_trails_prefab", &CardGamesPopupManager::m_coins_trails_prefab);
}

void CardGamesPopupManager::SetCoinBox(const Ref<SceneObject>& coinBox)
{
    // A null box changes nothing: the references into the box before it stay.
    if (!coinBox)
        return;
    // Cleared before the search, so that a box without a "CoinsText" leaves no target, not the one
    // in the previous box.
    m_lobby_flight_target = nullptr;
    const auto text = common::FindDeepChild(coinBox, "CoinsText");
    if (!text)
        return engine::console::Warn(
            "lobby coins box not found but is expected to be here. null exceptions may "
            "occure.");
    m_lobby_coins_balance = text->Get<views::BalanceCoinTextbox>();
    m_lobby_coins_animator = coinBox->Get<engine::motion::Animator>();
    m_lobby_flight_target = common::FindDeepChild(coinBox, "CoinsIconDummy");
}

void CardGamesPopupManager::ShowQuestionPopup(std::optional<AddMode> mode, const Text& title,
                                              const std::string& question, const std::string& yes,
                                              const std::string& no, Action yesAction, Action noAction)
{
    // Captures by value, because the popup may be filled after this call has returned, when the
    // caller's strings can be gone.
    AddPopupToQueue<QuestionPopup>("QuestionPopup", mode, {}, [=](QuestionPopup& popup) {
        popup.SetTexts(title, question, yes, no);
        popup.yes_action = yesAction;
        popup.no_action = noAction;
    });
}

void CardGamesPopupManager::ShowGenericPopup(std::optional<AddMode> mode, const Text& title,
                                             const std::string& message, const Text& subtitle,
                                             const std::string& regular, Action regularAction,
                                             const std::string& cta, Action ctaAction,
                                             const std::string& quit, Action quitAction)
{
    // Mind the order in SetTexts: the regular button's text comes before the subtitle there, but
    // after it in this method's parameters. Both are text, so a swap could go unnoticed by the
    // compiler.
    AddPopupToQueue<GenericMessagePopup>("GenericMessagePopup", mode, {}, [=](GenericMessagePopup& popup) {
        popup.m_regular_action = regularAction;
        popup.m_CTA_action = ctaAction;
        popup.m_quit_action = quitAction;
        popup.SetTexts(title, message, regular, subtitle, cta, quit);
    });
}

// Null if there is no such template.
template <class Popup>
Popup* CardGamesPopupManager::MakeOverPopups(std::string_view name, Action yesAction, Action noAction,
                                             int sortingLayer)
{
    HideQuestionOverPopups(); // nobody could take away the one before
    const auto prefab = PopupPrefab(name);
    m_questionOverPopupsInstance = prefab ? prefab->Make(Object()) : nullptr;
    // A missing template ends here, with m_isQuestionPopupOn still false from the call of
    // HideQuestionOverPopups above.
    if (!m_questionOverPopupsInstance)
        return nullptr;
    m_isQuestionPopupOn = true;
    // The template has to carry the component Popup, since the reference is used without a check.
    const Ref<Popup> popup = m_questionOverPopupsInstance->Get<Popup>();
    popup->DrawAt(sortingLayer);
    // What both kinds of question share is set here; the texts, and the goods if there are any,
    // are left to the caller, which knows the concrete type.
    popup->yes_action = std::move(yesAction);
    popup->no_action = std::move(noAction);
    popup->m_isOverPopups = true;
    // It can be answered without an open popup too.
    popup->template Get<engine::ui::CanvasGroup>()->SetIgnoresParents(true);
    // The pointer is for filling the popup right away. The instance itself stays with
    // m_questionOverPopupsInstance and is gone after the next hide.
    return popup.Get();
}

void CardGamesPopupManager::ShowQuestionOverPopups(const Text& title, const std::string& question,
                                                   const std::string& yes, const std::string& no,
                                                   Action yesAction, Action noAction, int sortingLayer)
{
    // If no popup could be made, the question is dropped and neither action is called.
    if (auto* popup = MakeOverPopups<QuestionPopup>("QuestionPopup", std::move(yesAction),
                                                    std::move(noAction), sortingLayer))
        popup->SetTexts(title, question, yes, no);
}

void CardGamesPopupManager::ShowQuestionWithGoodsOverPopups(const Text& title, const std::string& question,
                                                            const std::string& yes, const std::string& no,
                                                            Action yesAction, Action noAction,
                                                            const common::views::GoodsPointer& goods,
                                                            int sortingLayer)
{
    if (auto* popup = MakeOverPopups<QuestionWithGoodsPopup>("QuestionWithGoodsPopup", std::move(yesAction),
                                                             std::move(noAction), sortingLayer))
        popup->SetGoods(goods, title, question, yes, no);
}

void CardGamesPopupManager::HideQuestionOverPopups()
{
    // May be called with no question there, as happens when MakeOverPopups makes the first one. It
    // calls neither the yes nor the no action itself.
    m_isQuestionPopupOn = false;
    engine::Destroy(m_questionOverPopupsInstance);
}

void CardGamesPopupManager::ShowWaitingIndication(bool show, double autoHideDelay)
{
    m_waiting_indication->SetActive(show);
    // Zero or less means no timer. With show true and a delay of 5, the indication comes on now
    // and goes off 5 seconds later.
    if (autoHideDelay > 0)
        HideWaitingIndication(autoHideDelay);
}

bool CardGamesPopupManager::IsWaitingIndicationOn() const
{
    // Without an indication object the answer is false.
    return m_waiting_indication && m_waiting_indication->IsShown();
}

engine::Routine CardGamesPopupManager::HideWaitingIndication(double delay)
{
    co_await engine::Seconds(delay);
    // The 0 matters: a positive delay here would start the next timer from this one.
    ShowWaitingIndication(false, 0);
}

void CardGamesPopupManager::ShowGoodsReceivedPopup(std::optional<AddMode>, int,
                                                   const common::views::GoodsPointer&, bool,
                                                   PopupClosedDelegate, bool, const Text&)
{
    throw engine::Error("the popup for received goods comes with the store");
}

void CardGamesPopupManager::ShowCashierIMSPopup(std::optional<AddMode>, bool, bool, OpenType)
{
    throw engine::Error("the store is still to come");
}

void CardGamesPopupManager::ShowLoadingAssetPopup(Action cancel, std::optional<AddMode> mode, Action opened,
                                                  std::function<void(LoadingAssetPopup&)> progress)
{
    AddPopupToQueue<LoadingAssetPopup>("LoadingAssetPopup", mode, {}, [=](LoadingAssetPopup& popup) {
        // The order counts for the hook: it runs last and so finds the cancel action and
        // showProgress already set, while `opened` runs before either.
        if (opened)
            opened();
        popup.cancel_delegate = cancel;
        // An empty function converts to false, so a call without a hook gets no bar.
        popup.showProgress = bool(progress);
        if (progress)
            progress(popup);
    });
}

void CardGamesPopupManager::ShowGameServerGeneralErrorPopup(const std::string& errorCode)
{
    AddPopupToQueue(
        "GameServerGeneralErrorPopup", AddMode::ShowAndRemove, {}, false, [=](const Ref<SceneObject>& popup) {
            // Without a code the template's own text stays as it is.
            if (errorCode.empty())
                return;
            const auto text = common::FindDeepChild(popup, GameServerGeneralErrorPopup::messageName)
                                  ->Get<engine::ui::LabelBase>();
            // The code is added to the template's text, not put in its place: "Sorry" with the
            // code 12 becomes "Sorry" and, on a new line, "(Error code: 12)".
            text->SetText(text->Text() + engine::data::Format("\n(Error code: {0})", errorCode));
        });
}

void CardGamesPopupManager::ShowMaintenancePopup()
{
    AddPopupToQueue("MaintenancePopup", AddMode::ShowAndRemove);
}

void CardGamesPopupManager::ShowErrorMessagePopup(const std::string& error, const std::string& stack)
{
    // Both texts are set before the object is activated, so it doesn't come up with those of an
    // earlier error. It doesn't wait in the queue.
    m_error_message->SetError_message(error);
    m_error_message->SetStack_error_message(stack);
    m_error_message->Object()->SetActive(true);
}

}
