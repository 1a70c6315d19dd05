/*
 * Opens and closes the quick chat, translates chat ids into texts and pictures, and sends the
 * player's choice. Slide is the one place that changes m_isMenuOpen, and it moves the panel and
 * the open button in opposite directions while taking or releasing the back key. Without a
 * connection, SendTextOrAnimation shows the choice at the table itself, because no answer will
 * come back.
 */
#include "rummy/match/chat/ChatController.h"

#include "common/services/AndroidBackButtonListener.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/RummyCommandsBuilder.h"
#include "rummy/match/chat/RummyChatOptionsPanel.h"
#include "rummy/table/TableViews.h"

#include <charconv>

namespace rummy {

namespace {

constexpr double slideTime = 0.15;

// The numbers have gaps, such as 7 and 8, so a text is found by its number and not by its
// position.
constexpr ChatController::Text texts[] = {
    {1, "Hello!"},       {2, "Good luck"},      {3, "Thanks"},
    {4, "Wow!"},         {5, "Surprise!"},      {6, "LOL"},
    {9, "Well played!"}, {10, "Almost had it"}, {13, "Oops…"},
    {14, "I'm done"},    {15, "Nice move"},     {16, "Should have won"},
    {17, "Zzzz…"},       {20, "Noooo…"},        {21, "Good game"},
    {22, "I got this!"}, {23, "Yes!"},          {24, "Please take your turn!"},
    {25, "Lucky!"},
};

// Skips the first character without checking it and needs digits up to the end: "T13" gives 13,
// while "T" and "T1x" give nullopt.
std::optional<int> NumberIn(const std::string& id)
{
    // Stays 0 if the digits overflow an int, and 0 names neither a text nor an emotion.
    int number = 0;
    const char* end = id.data() + id.size();
    if (id.size() < 2 || std::from_chars(id.data() + 1, end, number).ptr != end)
        return std::nullopt;
    return number;
}

}

REGISTER_COMPONENT(ChatController, m_openChatMenuButton, m_chatMenuPanel, m_closeArea, m_emojis,
                   CloseChatMenu)

void ChatController::OnCreated()
{
    if (const auto popups = PopupManager::Instance())
        popups->OnPopupShown.Add(this, [this](bool shown) {
            if (shown)
                CloseChatMenu(true);
        });
}

std::span<const ChatController::Text> ChatController::Texts()
{
    return texts;
}

std::optional<std::string> ChatController::GetText(const std::string& id)
{
    const auto number = NumberIn(id);
    if (!number) {
        LogError("text id format does not conform to chat command: " + id);
        return std::nullopt;
    }
    const auto* found = std::ranges::find(texts, *number, &Text::number);
    if (found != std::end(texts))
        return found->text;
    LogError(Format("wrong id passed in chat command: {0}", *number));
    return std::nullopt;
}

SpritePointer ChatController::GetEmoji(const std::string& id) const
{
    // An unreadable id becomes 0 and fails the range check below, so it ends as null. "A3" picks
    // index 2.
    const int number = NumberIn(id).value_or(0);
    return number >= 1 && number <= int(m_emojis.size()) ? m_emojis[size_t(number - 1)] : nullptr;
}

// --- the panel

void ChatController::Slide(bool open, double seconds)
{
    m_isMenuOpen = open;
    m_closeArea->SetActive(open);
    m_chatMenuPanel->Slide(open, seconds);
    m_openChatMenuButton->Slide(!open, seconds);
    if (open)
        PopupManager::Instance()->CaptureBackKey(this, [this] { CloseChatMenu(true); });
    else if (const auto backKey = AndroidBackButtonListener::Instance())
        backKey->Release(this);
}

void ChatController::OpenChatMenu()
{
    Sounds().playOpenMenu();
    Slide(true, slideTime);
}

void ChatController::CloseChatMenu(bool animate)
{
    // Closing is asked for from several places, often twice. Without this return, a popup shown
    // after CloseAndHideChat would slide the open button back in.
    if (!m_isMenuOpen)
        return;
    if (animate)
        Sounds().playCloseMenu();
    Slide(false, animate ? slideTime : 0);
}

void ChatController::EnableChatControls()
{
    // Calls Slide directly, because CloseChatMenu would return early on a closed menu and leave a
    // hidden button hidden.
    Slide(false, 0);
    m_openChatMenuButton->Object()->GetBelow<ui::Button>()->SetInteractable(true);
}

void ChatController::CloseAndHideChat()
{
    // This slides the open button in, so the line that takes it out has to come second.
    Slide(false, 0);
    m_openChatMenuButton->Slide(false, 0);
}

void ChatController::DisableChat()
{
    CloseChatMenu(false);
    m_openChatMenuButton->Object()->GetBelow<ui::Button>(true)->SetInteractable(false);
}

// --- sending

void ChatController::SendTextOrAnimation(int id, bool isAnimation)
{
    CloseChatMenu(true);
    // Text 13 becomes "T13" and animation 3 becomes "A3", the form that NumberIn takes apart
    // again.
    const std::string chatId = (isAnimation ? "A" : "T") + std::to_string(id);
    if (GameServer().connected)
        GameServer().Send(RummyCommandsBuilder::BuildSendChatCommand(chatId));
    else if (isAnimation)
        TableViews::Contents()->PlayerFakeAnimation(std::to_string(id));
    else if (const auto text = GetText(chatId))
        TableViews::Contents()->PlayerFakeChat(*text);
}

void ChatController::SendEmoji(const std::string& id)
{
    CloseChatMenu(true);
    // The id goes out unchanged, so the caller has to pass it with its letter.
    GameServer().Send(RummyCommandsBuilder::BuildSendChatCommand(id));
}

}
