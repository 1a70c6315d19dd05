/*
 * Fills the chat panel and passes on what the player picks. OnCreated makes one button for each
 * text of ChatController and connects the emotions already in the panel, and both kinds of click
 * meet in Choose, which limits the rate. ChatSlider supplies the movement for the panel and for
 * the button that opens it.
 */
#include "rummy/match/chat/RummyChatOptionsPanel.h"

#include "rummy/match/chat/ChatController.h"

#include "engine/text/Utf16.h"
#include "engine/ui/ScrollView.h"

namespace rummy {

namespace {

constexpr double messageInterval = 2.5;
constexpr size_t lettersOfLongText = 18;
constexpr float sizeOfLongText = 0.8F;

}

REGISTER_COMPONENT(ChatSlider, m_slideDistance)
REGISTER_COMPONENT(OpenChatButton, OnClick)
REGISTER_COMPONENT(TableChatEmoji, m_id, OnClick)
REGISTER_COMPONENT(TableChatText, m_text, OnClick)
REGISTER_COMPONENT(RummyChatOptionsPanel, m_scrollRect, m_textHolder, m_textButton, m_navIndicatorTop,
                   m_navIndicatorBottom, ClosePanel)

// What has slid out is hidden, so that neither the pointer nor the keyboard can reach it.
void ChatSlider::Slide(bool show, double slideTime)
{
    // A slide still under way is stopped first, so that its closing step can't hide an object that
    // is now being shown.
    m_slide.Stop();
    // Needed in both directions: an object that slides in was hidden, and one that slides out must
    // stay visible until it has arrived.
    Object()->SetActive(true);
    m_slide = motion::MoveAnchored(Object(), motion::Axis::X, show ? 0 : m_slideDistance, slideTime)
                  .Then(this, [this, show] { Object()->SetActive(show); });
    if (slideTime <= 0)
        m_slide.Finish();
}

void OpenChatButton::OnClick()
{
    ChatController::Instance()->OpenChatMenu();
}

void TableChatText::Init(int id, const std::string& text, Callback<int> onTextItemClick)
{
    m_id = id;
    m_text->SetText(text);
    // Of the present texts only "Please take your turn!" is long enough to be shrunk to 80
    // percent.
    if (engine::text::Letters(text).size() >= lettersOfLongText)
        m_text->SetFontSize(m_text->FontSize() * sizeOfLongText);
    m_onClick = std::move(onTextItemClick);
}

void RummyChatOptionsPanel::OnCreated()
{
    for (const auto& [number, text] : ChatController::Texts())
        m_textButton->Make(m_textHolder)
            ->Get<TableChatText>()
            ->Init(number, text, {this, &RummyChatOptionsPanel::OnTextItemClick});
    for (const auto& emoji : Object()->GetAllBelow<TableChatEmoji>(true))
        emoji->Init({this, &RummyChatOptionsPanel::OnEmojiClick});
    m_scrollRect->OnScrolled.Add(this, &RummyChatOptionsPanel::OnScroll);
}

void RummyChatOptionsPanel::ClosePanel()
{
    ChatController::Instance()->CloseChatMenu(true);
}

void RummyChatOptionsPanel::Choose(int id, bool isAnimation)
{
    // The panel closes even when the message is then dropped for coming too soon.
    ClosePanel();
    if (Clock::RealNow() < m_nextMessageAt)
        return;
    // Only a message that passes moves the limit: after one at 100.0, a choice at 101.0 is dropped
    // and one at 102.5 passes.
    m_nextMessageAt = Clock::RealNow() + messageInterval;
    ChatController::Instance()->SendTextOrAnimation(id, isAnimation);
}

void RummyChatOptionsPanel::OnScroll(Vector2 position)
{
    // A y of 1 is the top and 0 the bottom. At 1 just the lower indicator shows, at 0.5 both do,
    // and content that fits shows neither.
    const bool overflows = m_scrollRect->Content()->Height() > m_scrollRect->Object()->Height();
    m_navIndicatorBottom->SetActive(overflows && position.y >= 0.01F);
    m_navIndicatorTop->SetActive(overflows && position.y <= 0.99F);
}

}
