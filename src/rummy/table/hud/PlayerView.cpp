/*
 * Keeps the panel of one seat in step with its player, the scores and the table. SetPlayer fills
 * the panel and connects it to the player's status and chatter, while OnCreated connects it to the
 * score event and the table's states. Texts to be said go through Say, which shows the bubble and
 * starts the routine that hides it. The amIClient flag decides which panel follows the hand's
 * deadwood and which profile a tap opens.
 */
#include "rummy/table/hud/PlayerView.h"

#include "foundation/Wording.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/chat/ChatController.h"
#include "rummy/profile/RummyPlayerProfilePopup.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/hand/HandArranger.h"

#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/decks/DeckController.h"
#include "cardGames/decks/InGameDecksButton.h"
#include "common/avatars/CensorshipEngine.h"
#include "common/base/TextBidiHelper.h"

#include "engine/text/Utf16.h"

namespace rummy {

namespace {

constexpr size_t longestFreeText = 40;

using Emotion = MAvatarView::AvatarAnimationStateTrigger;
constexpr std::pair<std::string_view, Emotion> emotions[] = {
    {"A1", Emotion::Curses}, {"A2", Emotion::Love1},  {"A3", Emotion::Love2},
    {"A4", Emotion::Angry},  {"A5", Emotion::Crying}, {"A6", Emotion::Sleepy},
};

}

REGISTER_COMPONENT(PlayerView, amIClient, m_mavatarView, m_timerPlace, m_turnIndicator, m_currPoints,
                   m_playerName, m_level, m_deadwoodTitle, m_deadwoodValue, m_wifiIcon, m_disconnectedText,
                   m_autoPlayText, m_textBubble, m_chatText, m_inGameDecksButton, ShowProfile)

void PlayerView::OnCreated()
{
    // Without a game controller the panel subscribes to nothing here.
    if (!GameController::Instance())
        return;
    if (amIClient)
        HandArranger::Instance()->OnHandSorted.Add(this, &PlayerView::UpdateDeadwoodDisplay);
    Ending().OnScoresUpdated.Add(this, &PlayerView::UpdatePoints);
    StartListeningToTableStateChange();
}

// Hiding the panel ends the routine that would have hidden its bubble.
void PlayerView::OnDisabled()
{
    m_textBubble->SetActive(false);
}

// --- the seat

void PlayerView::SetPlayer(const std::shared_ptr<RummyPlayer>& player, bool refreshMAvatar)
{
    // The new player is stored and compared in one step. Setting the same player again without a
    // refresh leaves avatar, level and name alone, but still updates points and state.
    const bool isNew = std::exchange(m_player, player) != player;
    if (refreshMAvatar || isNew) {
        m_mavatarView->SetAvatarModel(player->user->GetMAvatar());
        m_level->SetText(std::to_string(player->user->GetLevel()));
        SetName(amIClient && player->user->IsNeverPlayedInThisApp() ? "You" : player->name);
    }
    // The score is taken over before UpdatePoints compares it, so seating a player with 40 points
    // doesn't look like a gain of 40.
    m_prevScore = player->score;
    UpdatePoints();
    player->OnStatusChanged.Assign(this, &PlayerView::UpdateState);
    player->OnChatter.Assign(this, &PlayerView::ShowChatter);
    // The event tells of later changes, so the present state is applied by hand.
    UpdateState(player->playerState);
    if (m_inGameDecksButton)
        SetUpDecksButton();
}

void PlayerView::SetUpDecksButton()
{
    // With a single deck there is nothing to choose. The button stays hidden, and
    // ReactToTableEnterState then leaves it alone.
    const bool hasChoice = Models().user->deckIDtoData.size() > 1;
    m_inGameDecksButton->Object()->SetActive(hasChoice);
    if (!hasChoice)
        return;
    SetInGameDecksButtonImage();
    // This can run again for the same panel; removing the handler first keeps it from being added
    // twice.
    DeckController::Instance()->OnDeckChanged.Remove(this, &PlayerView::SetInGameDecksButtonImage);
    DeckController::Instance()->OnDeckChanged.Add(this, &PlayerView::SetInGameDecksButtonImage);
    m_inGameDecksButton->CreateMenuItems();
}

void PlayerView::SetInGameDecksButtonImage()
{
    const auto& active = Models().activeDeck;
    // The image is cleared if no deck is active or the user's decks don't include the active one.
    const User::DeckData* deck = active ? Models().user->FindDeck(active->id) : nullptr;
    m_inGameDecksButton->SetDeckImage(deck ? deck->view : nullptr);
}

void PlayerView::SetName(const std::string& name)
{
    m_playerName->SetText(name);
    TextBidiHelper::MakeRTL(m_playerName);
}

void PlayerView::UpdateState(PlayerState playerState)
{
    // These two states leave the panel as it is.
    if (playerState == PlayerState::Bot || playerState == PlayerState::Computer)
        return;
    const bool isPassive = playerState == PlayerState::AutoPlayResign || playerState == PlayerState::AFK;
    const bool isDisconnected = playerState == PlayerState::AutoPlayDisconnect;
    // Name, disconnection text and autoplay text share one place in turn: each state that gets
    // here shows exactly one of them. The connection icon appears beside the name.
    m_playerName->Object()->SetActive(!isPassive && !isDisconnected);
    m_wifiIcon->SetActive(playerState == PlayerState::ConnectionProblems);
    m_disconnectedText->SetActive(isDisconnected);
    m_autoPlayText->SetActive(isPassive);
}

void PlayerView::UpdateDeadwoodDisplay(int currentDeadwoodValue)
{
    const auto table = Models().GetTable();
    if (!table)
        return;
    // Other games show the bare value, with no limit to measure it against.
    if (Models().CurrentGameType() != GameType::Gin) {
        m_deadwoodTitle->SetText("Melds");
        return m_deadwoodValue->SetText(std::to_string(currentDeadwoodValue));
    }
    // With a limit of 10, a value of 7 reads "7/10" in green and 12 reads "12/10" in cream. A
    // limit of 0 reads "Gin", and only a value of 0 meets it.
    const int limit = table->maximumDeadwood;
    m_deadwoodValue->SetText(
        Format("{0}/{1}", currentDeadwoodValue, limit == 0 ? "Gin" : std::to_string(limit)));
    m_deadwoodValue->SetColour(ui::Theme::GetColour(currentDeadwoodValue <= limit ? "moss-light" : "cream"));
}

void PlayerView::UpdatePoints()
{
    if (!m_player)
        return;
    m_currPoints->SetText(wording::Count(m_player->score, "point"));
    // Only a gain is animated. Going from 30 to 55 gives a punch; a second update at 55 gives
    // none, because the exchange has already stored it.
    if (m_player->score > std::exchange(m_prevScore, m_player->score))
        motion::PunchScale(m_turnIndicator, 0.2F, 0.25);
}

void PlayerView::ShowProfile()
{
    using enum RummyGameState;
    const auto table = Models().GetTable();
    // No table counts as the initial state, so the tap is ignored then too, as it is during the
    // deal, after a round, while the hand can't be arranged and while the deck menu is open.
    const RummyGameState state = table ? table->State() : Initial;
    if (!m_player || state == Initial || state == Deal || state == EndRound || state == EndGame ||
        !TableViews::Hand()->HandArrangementAllowed() ||
        (m_inGameDecksButton && m_inGameDecksButton->IsMenuOpen()))
        return;
    if (amIClient)
        Popups().Show<RummyPlayerProfilePopup>(AddMode::ShowAndRemove, {}, false);
    else
        Popups().Show<RummyPlayerProfilePopup>(AddMode::ShowAndRemove, {}, m_player->user);
}

// --- chat

void PlayerView::ShowChatter(const std::string& id, const std::string& freeText)
{
    constexpr double chatTime = 2.5;
    // Emotions play on the avatar and make the bubble's sound, but show no text.
    if (id.starts_with('A') || id.starts_with('a')) {
        HandleAnimation(id);
        Sounds().chatBubble();
        return;
    }
    // Listed texts are looked up, and an unknown id gives an empty text, which hides the bubble.
    // Free text is masked before it is cut to 40 units, so the mask still sees a word whole that
    // the cut would split.
    const bool isListed = id.starts_with('T') || id.starts_with('t');
    const std::string text =
        isListed ? ChatController::GetText(id).value_or("")
                 : std::string(engine::text::CutToUtf16(CensorshipEngine::Masked(freeText), longestFreeText));
    if (text.empty())
        AutoHideChatBubble(0);
    else
        Say(text, chatTime);
}

void PlayerView::ChatPass()
{
    Say("Pass", 3);
}

void PlayerView::FakeChat(const std::string& chatter)
{
    Say(chatter, 5);
}

void PlayerView::FakeAnimation(const std::string& chatter)
{
    // The number "3" becomes the id "A3". A number outside the table plays nothing.
    HandleAnimation("A" + chatter);
}

void PlayerView::HandleAnimation(const std::string& id)
{
    for (const auto& [emotionId, emotion] : emotions)
        if (emotionId == id)
            m_mavatarView->PlayAnimation(emotion);
}

void PlayerView::Say(const std::string& text, double seconds)
{
    // A hidden panel stays silent, and no bubble is left waiting for it.
    if (!Object()->IsShown())
        return;
    m_chatText->SetText(text);
    m_textBubble->SetActive(false); // its clip starts again
    m_textBubble->SetActive(true);
    Sounds().chatBubble();
    AutoHideChatBubble(seconds);
}

void PlayerView::AutoHideChatBubble(double delay)
{
    // The timer of the bubble before must end first. With 2.5 seconds each, a text said 2 seconds
    // after another would otherwise vanish after half a second.
    m_hideBubble.Stop();
    // A negative delay is logged and then hides the bubble at once, like 0.
    if (delay < 0)
        LogError(Format("illegal delay value: {0}", delay));
    if (delay > 0)
        m_hideBubble = HideBubbleAfter(delay);
    else
        m_textBubble->SetActive(false);
}

Routine PlayerView::HideBubbleAfter(double seconds)
{
    co_await Seconds(seconds);
    m_textBubble->SetActive(false);
}

// --- following the table

void PlayerView::Refresh()
{
    // The event tells only of states entered from now on, so the present one is handled by hand.
    StartListeningToTableStateChange();
    if (m_table)
        ReactToTableEnterState(m_table->State());
}

void PlayerView::StartListeningToTableStateChange()
{
    // Letting go of the table before takes its handler along, so repeated calls leave one
    // subscription, on the current table.
    StopListeningToTableStateChange();
    m_table = Models().GetTable();
    if (m_table)
        m_table->OnStateEnter.Add(this, &PlayerView::ReactToTableEnterState);
}

void PlayerView::StopListeningToTableStateChange()
{
    // The panel keeps its own pointer because the models may hold another table by now, while the
    // handler sits on this one.
    if (m_table)
        std::exchange(m_table, nullptr)->OnStateEnter.RemoveAllOf(this);
}

void PlayerView::ReactToTableEnterState(RummyGameState state)
{
    using enum RummyGameState;
    if (!m_inGameDecksButton || !m_inGameDecksButton->Object()->IsActive())
        return;
    // The menu closes when the opponent's turn or the end of the round comes, and the tooltip
    // shows on the player's own turn. Other states, such as the deal, change neither.
    if (state == OppoPass || state == OppoTurnDraw || state == OppoTurnDiscard || state == EndRound ||
        state == EndGame)
        m_inGameDecksButton->OnCloseMenu();
    else if (state == PlayerPass || state == PlayerTurnDraw || state == PlayerTurnDiscard)
        m_inGameDecksButton->ShowTooltip();
}

}
