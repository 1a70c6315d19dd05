/*
 * Opens the game's popups, overlays and toasts with sample texts, so that their looks and their
 * order can be tried. Most handlers pass straight on to the popup manager, and a flag picks the
 * short or the long variant. Over chains popups through their own buttons, and a few routines take
 * down after a while what a handler has put up.
 */
#include "qa/kit/KitPopups.h"

#include "cardGames/albums/AlbumPopupLoader.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/goods/IMSGoodsList.h"
#include "common/popups/GameServerGeneralErrorPopup.h"
#include "common/popups/LoadingAssetPopup.h"
#include "common/popups/SimplePopups.h"
#include "common/popups/ToastManager.h"
#include "common/services/LocalDataController.h"
#include "engine/scene/Members.h"
#include "rummy/popups/RummyPopupManager.h"

namespace qa {

REGISTER_COMPONENT(KitPopups, m_bubbles, Message, MessageWithHeader, AutoMessage, Question, QuestionWithGoods,
                   QuestionOverPopups, Generic, GenericWithoutTitle, Queue, Open, Album, Overlay, Maintenance,
                   LoseSession, GeneralError, Loading, Wait, ErrorPanel, Toast, InstantToast)

namespace {

const std::string shortText = "Your match with Aldous is still open.";
// Long enough to wrap over many lines, and with a sprite tag in its midst, to show how a popup
// copes with both.
const std::string longText =
    "Your match with Aldous is still open, and he has been waiting at the table by the window for a while "
    "now. You are 6 points ahead after the fourth round, with two aces in the hand that was dealt last. The "
    "table waits 90 seconds more. If you are not back by then the inn counts the match as given up: Aldous "
    "takes the points of all rounds that were played, your buy-in of <sprite=coin>2,500 stays on the table, "
    "and "
    "the row of wins that you have been building since Sunday begins anew. Nothing happens to your album or "
    "the cards that you have collected on the way.";

// Follows the instance without a check, so the manager has to exist before a handler is used.
CardGamesPopupManager& Manager()
{
    return *CardGamesPopupManager::Instance();
}

}

void KitPopups::OnCreated()
{
    m_bubbles->SetData("Knock when your deadwood is 10 or less.");
}

void KitPopups::OnFirstFrame()
{
    if (const auto settings = LocalDataController::Instance())
        settings->LoadRemoteConfig({}); // the back key waits for it
    // There is no login to go to here, so the popup is just hidden.
    if (const auto popups = RummyPopupManager::Instance())
        popups->OnLoginAgain.Add(this, [] { Manager().HidePopup(); });
}

void KitPopups::Message(bool isLong)
{
    // This mode recurs in most handlers here. Where the aim is to see a popup come over another
    // one, a different mode or a separate call is used.
    Manager().ShowMessagePopup(isLong ? longText : shortText, AddMode::DontShowIfPopupShown);
}

void KitPopups::MessageWithHeader()
{
    Manager().ShowMessagePopup(shortText, AddMode::DontShowIfPopupShown, true, {}, "Take a seat", 0,
                               "Your table");
}

// The two kinds have calls of their own in the manager, but get the same duration and mode, so
// that just their look differs.
void KitPopups::AutoMessage(bool isPurchase)
{
    if (isPurchase)
        Manager().ShowPurchaseAutoMessagePopup("Thank you! Your coins are in the purse.", 2.5,
                                               AddMode::DontShowIfPopupShown);
    else
        Manager().ShowAutoMessagePopup(shortText, 2.5, AddMode::DontShowIfPopupShown);
}

void KitPopups::Question(bool isLong)
{
    // The two callbacks are empty in both variants, because only the layout with long and short
    // captions is of interest.
    if (isLong)
        Manager().ShowQuestionPopup(AddMode::DontShowIfPopupShown, "Back to your match with Aldous?",
                                    longText, "Rejoin the match at once", "Give up this match", {}, {});
    else
        Manager().ShowQuestionPopup(AddMode::DontShowIfPopupShown, "Back to your match?", shortText, "Rejoin",
                                    "Give up", {}, {});
}

void KitPopups::QuestionWithGoods(bool hasGoods)
{
    auto goods = std::make_shared<IMSGoodsList>();
    goods->coins = {1'250'000};
    // Coins are there in both cases, so the flag decides between a list with one kind of goods and
    // a list with two.
    if (hasGoods)
        goods->gems = {{.amount = 25}};
    // Both buttons get the same callback. This question is shown over the popups by a call of its
    // own and is hidden by the matching one, not by HidePopup.
    const Callback<> hide(&Manager(), &PopupManager::HideQuestionOverPopups);
    Manager().ShowQuestionWithGoodsOverPopups("Are you sure?", "You would leave these behind.", "Stay",
                                              "Leave", hide, hide, goods, PopupManager::questionOrder);
}

void KitPopups::QuestionOverPopups()
{
    const Callback<> hide(&Manager(), &PopupManager::HideQuestionOverPopups);
    // The empty first argument leaves out the title, which QuestionWithGoods fills.
    Manager().ShowQuestionOverPopups({}, "Keep the new look?", "Keep", "Discard", hide, hide,
                                     PopupManager::questionOrder);
}

void KitPopups::Generic(bool isLong)
{
    // The three captions are long as well here, so that the buttons are tried along with the text.
    if (isLong)
        Manager().ShowGenericPopup(AddMode::DontShowIfPopupShown, "A place by the window in High Pasture",
                                   longText, "The room is open, and the fire has been lit for an hour",
                                   "Invite a good friend", {}, "Play another round", {}, "Not this evening",
                                   {});
    else
        Manager().ShowGenericPopup(AddMode::DontShowIfPopupShown, "High Pasture", shortText,
                                   "The room is open", "Invite", {}, "Play", {}, "Later", {});
}

void KitPopups::GenericWithoutTitle()
{
    // Leaves the title, the line below the text and the captions of the second and third buttons
    // empty, so one caption remains.
    Manager().ShowGenericPopup(AddMode::DontShowIfPopupShown, {}, shortText, {}, "All right", {}, "", {}, "",
                               {});
}

void KitPopups::Queue()
{
    // Starts the chain that Over continues. The first popup uses the mode that the other samples
    // use, and the buttons choose the modes after that.
    Over(AddMode::DontShowIfPopupShown);
}

void KitPopups::Over(AddMode mode)
{
    // Makes the action of a button: it opens the next popup in the given mode. The mode is copied
    // into the callback, which runs long after this call has returned.
    const auto open = [this](AddMode next) { return Callback<>(this, [this, next] { Over(next); }); };
    // The number goes up with each popup opened and not down when one closes, so a popup that
    // comes back can be told from a new one: after "Popup 2" closes, "Popup 1" returns and the
    // next is "Popup 3".
    Manager().ShowGenericPopup(mode, "Popup " + std::to_string(++m_opened),
                               "The next one comes over this one: it takes its place, lets it come back, or "
                               "leaves it in sight.",
                               {}, "Come back", open(AddMode::ShowAndKeep), "In sight",
                               open(AddMode::ShowAndKeepVisible), "Replace", open(AddMode::ShowAndRemove));
}

void KitPopups::Open(std::string name)
{
    Manager().AddPopupToQueue(name, AddMode::DontShowIfPopupShown);
}

void KitPopups::Album()
{
    // The sample has no use for the outcome, so the callback does nothing.
    AlbumPopupLoader::Instance()->ShowCollectiblesPopup([](const auto&, const auto&) {}, 2,
                                                        AddMode::ShowAndRemove);
}

void KitPopups::Overlay()
{
    // The overlay is handed to a routine that hides it after two seconds, so the handler itself
    // returns at once.
    HideOverlayLater(OverlaysManager::Instance()->ShowView<OverlayBase>("Overlay", false));
}

Routine KitPopups::HideOverlayLater(Ref<OverlayBase> overlay)
{
    co_await Seconds(2);
    overlay->HideThis();
}

Routine KitPopups::HideLater(double seconds)
{
    co_await Seconds(seconds);
    Manager().HidePopup();
}

void KitPopups::Maintenance()
{
    Manager().Show<MaintenancePopup>(AddMode::ShowAndRemove);
    HideLater(4); // the player cannot close it
}

// The reason is passed on as it is, so one handler serves all the variants of this popup.
void KitPopups::LoseSession(Reason reason)
{
    RummyPopupManager::Instance()->ShowForceDisconnectedPopup(reason);
}

void KitPopups::GeneralError()
{
    Manager().Show<GameServerGeneralErrorPopup>(AddMode::ShowAndRemove, {}, "17");
}

void KitPopups::Loading(bool hasProgress)
{
    // Progress can start only when there is a popup to update, so it is started from the callback
    // that receives it. Without progress no such callback is passed.
    if (hasProgress)
        Manager().ShowLoadingAssetPopup({}, AddMode::ShowAndRemove, {},
                                        [this](LoadingAssetPopup& popup) { Progress(&popup); });
    else
        Manager().ShowLoadingAssetPopup({}, AddMode::ShowAndRemove);
}

Routine KitPopups::Progress(Ref<LoadingAssetPopup> popup)
{
    // Adds 0.004 in each frame, which takes about 250 frames, or a little over four seconds at 60
    // frames a second. The popup is checked again after each wait, because it may have been closed
    // meanwhile.
    for (float part = 0; part < 1 && popup; part += 0.004F) {
        popup->UpdateProgress(part);
        co_await NextFrame();
    }
    // The loop also ends when the popup is gone, and then there is nothing left to close.
    if (popup)
        popup->ClosePopup();
}

void KitPopups::Wait()
{
    // The result is kept in a member, so that it outlives this call.
    m_waiting = Waiting::Begin(2);
}

void KitPopups::ErrorPanel()
{
    // The second text imitates a call stack, with one call on each line, to show how the panel
    // lays out several lines.
    Manager().ShowErrorMessagePopup("The table could not be laid.",
                                    "TableView.DealCards\nGameController.StartRound\nCommandsManager.Run");
}

void KitPopups::Toast(bool isLong)
{
    // The long text goes to the toast that can wrap, and the short one to the toast with a single
    // line.
    if (isLong)
        ToastManager::Instance()->ShowMultiLineToast(
            "These cards don't create a valid meld: three of a rank, or three of a suit in a row", 620);
    else
        ToastManager::Instance()->ShowOneLinerToast("Draw a card from the deck");
}

void KitPopups::InstantToast()
{
    ToastManager::Instance()->ShowInstantToast("Time's running out!");
}

}
