/*
 * Lays out a message popup with an optional title and subtitle and up to three buttons. SetTexts
 * fills in the texts and hides what is missing, then FitTexts sizes the panel and FitButtons
 * divides the button row. Both measure texts and ask what is active, so each must run after the
 * texts and the visibility it depends on are set.
 */
#include "common/popups/GenericMessagePopup.h"

#include "common/base/ViewUtils.h"
#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(GenericMessagePopup, m_titleBGImage, m_subTitle, m_titleText, m_subTitleText,
                   m_messageText, m_buttonsContainer, m_textsContainer, m_words, m_picture,
                   m_regularButtonText, m_regularButton, m_ctaButtonText, m_ctaButton, m_quitButtonText,
                   m_quitButton, OnRegularClick, OnCTAClick, OnQuit)

void GenericMessagePopup::SetTexts(const std::optional<std::string>& title, const std::string& messageText,
                                   const std::string& regularButtonText,
                                   const std::optional<std::string>& subTitleText,
                                   const std::string& ctaBtnText, const std::string& quitBtnText)
{
    // Only a missing title removes the plate; a title that is present but empty keeps it.
    if (title) {
        m_titleText->SetText(*title);
    } else {
        m_titleBGImage->SetEnabled(false);
        m_titleText->Object()->SetActive(false);
        RectTransformExtensions::SetTop(*m_messageText->Object(), 60);
    }
    if (subTitleText)
        m_subTitleText->SetText(*subTitleText);
    else
        m_subTitle->SetActive(false);
    m_messageText->SetText(messageText);
    FitTexts();

    m_buttonsContainer->SetActive(!ctaBtnText.empty() || !quitBtnText.empty() || !regularButtonText.empty());
    const auto setButton = [](const auto& button, const auto& caption, const std::string& text) {
        button->SetActive(!text.empty());
        if (!text.empty())
            caption->SetText(text);
    };
    setButton(m_ctaButton, m_ctaButtonText, ctaBtnText);
    // Hiding this button does not disable its action, because OnClose still answers with
    // quitAction.
    setButton(m_quitButton, m_quitButtonText, quitBtnText);
    setButton(m_regularButton, m_regularButtonText, regularButtonText);
    FitButtons();
}

// The buttons share the row in proportion to their captions, so that long ones shrink little and alike.
void GenericMessagePopup::FitButtons()
{
    constexpr float narrowest = 240;
    constexpr float row = 800; // without the gaps
    std::vector<std::pair<Ref<SceneObject>, float>> widths;
    float total = 0;
    for (const auto& caption : {m_quitButtonText, m_regularButtonText, m_ctaButtonText}) {
        const auto button = caption->Object()->Parent();
        // A hidden button takes no share of the row.
        if (!button->IsActive())
            continue;
        // Scaling by the ratio of button to caption box keeps the margins in proportion. A text of
        // 150 in a box of 200 on a button of 250 asks for 187.5, which is rounded up to 188 and
        // then raised to 240.
        const float withMargins = caption->PreferredWidth() * button->Width() / caption->Object()->Width();
        total += widths.emplace_back(button, std::max(narrowest, std::ceil(withMargins))).second;
    }
    // Widths of 500, 300 and 400 add up to 1200, so each shrinks to two thirds: about 333, 200 and
    // 267. Shrinking may go below the narrowest width. If the total is under 800 the factor is 1,
    // and the buttons do not grow to fill the row.
    for (const auto& [button, width] : widths)
        button->SetWidth(width * std::min(1.0F, row / total));
}

void GenericMessagePopup::FitTexts()
{
    constexpr float panelHeight = 665;
    constexpr float roomForTexts = 400; // at that height
    constexpr float roomAround = 100;   // the title plate sticks out above the panel

    SceneObject& texts = *m_textsContainer;
    // Starts from the container's present height, which is overwritten below, so the sum counts on
    // the size that the template gave it.
    float height = texts.SizeDelta().y + m_messageText->PreferredHeight() - 60;
    if (m_subTitle->IsActive())
        height += m_subTitleText->PreferredHeight();
    const float picture = m_picture->Height();
    // Texts of 250 and a picture of 120 need 370, so the picture is shown and the words start 120
    // lower. Texts of 300 would need 420, and the picture stays as the template has it.
    if (height + picture <= roomForTexts) {
        m_picture->SetActive(true);
        RectTransformExtensions::SetTop(*m_words, picture);
        height += picture;
    }
    // If the screen is too small for the panel, the message shrinks.
    const float most = engine::Screen::Size().y - roomAround - panelHeight;
    // On a screen 1000 high, most is 235. Texts of 550 add 150: they get their 550 and the panel
    // becomes 815. Texts of 700 would add 300 but get only 235, so the container stops at 635 and
    // the panel at 900.
    const float more = std::clamp(height - roomForTexts, 0.0F, most);
    texts.SetSizeDelta({texts.SizeDelta().x, std::min(height, roomForTexts + more)});
    SetHeight(panelHeight + more);
}

}
