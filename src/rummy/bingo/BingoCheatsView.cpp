/*
 * Gives each button of the panel a handler that hands a method of the tester to Run, which calls
 * it and closes the panel. Handlers with an input field check it first. Bad input gets a toast and
 * leaves the panel open, so that it can be corrected.
 */
#include "rummy/bingo/BingoCheatsView.h"

#include "engine/data/Text.h"
#include "features/framework/util/CheatClass.h"
#include "foundation/TestTools.h"

namespace rummy {

REGISTER_COMPONENT(BingoCheatsView, m_toast, m_bingoItemsInputField, m_drawBallsInputField,
                   m_boosterInputField, m_duplicationBarProgressionInputField, OnSetBingoItems, OnDraw,
                   OnBoosterClick, OnSetDuplicationBarPoints, OnResetDuplicationBar, OnPurge, OnResetFtue,
                   OnClose)

using features::bingo::BingoTester;

namespace {

std::optional<int> NumberIn(const ui::InputField& field)
{
    return engine::data::ParseNumber<int>(field.Text());
}

// Cuts the percent signs at both ends, then trims the rest: "25%" has its last other character at
// index 1, so two characters stay, "25". Text that is empty or has only percent signs becomes "".
std::string WithoutPercentSigns(const std::string& text)
{
    const size_t begin = text.find_first_not_of("%");
    return begin == text.npos
               ? ""
               : engine::data::Trim(text.substr(begin, text.find_last_not_of("%") + 1 - begin));
}

}

// The values don't take part in template deduction. Values comes from the method pointer alone,
// and the arguments convert to its parameter types.
template <class... Values>
void BingoCheatsView::Run(void (BingoTester::*cheat)(Values...), std::type_identity_t<Values>... values)
{
    // Without a tester or the test tools the cheat is skipped without a message, but the panel
    // still closes.
    const auto tester = BingoTester::Instance();
    if (tester && TestTools::AreAvailable())
        (*tester.*cheat)(std::move(values)...);
    OnClose();
}

void BingoCheatsView::OnSetBingoItems()
{
    if (const auto amount = NumberIn(*m_bingoItemsInputField))
        Run(&BingoTester::SetBingoItems, *amount);
    else
        ShowToast("Please enter a valid int");
}

void BingoCheatsView::OnDraw()
{
    // Blank text and text without numbers get different messages. The tester receives the text as
    // it was typed, not the parsed numbers.
    const std::string& balls = m_drawBallsInputField->Text();
    if (engine::data::Trim(balls).empty())
        ShowToast("Please enter a valid int");
    else if (features::ReadNumbers(balls).empty())
        ShowToast("Please enter only valid numbers, separated by a comma");
    else
        Run(&BingoTester::DrawBalls, balls);
}

void BingoCheatsView::OnBoosterClick(Booster boosterType)
{
    if (const auto amount = NumberIn(*m_boosterInputField))
        Run(&BingoTester::SetBingoBoosterCheat, boosterType, *amount);
    else
        ShowToast("Please enter valid amount of boosters");
}

void BingoCheatsView::OnSetDuplicationBarPoints()
{
    const auto& field = m_duplicationBarProgressionInputField;
    // NumberIn reads the field itself, so the cleaned text has to be written back before it.
    field->SetText(WithoutPercentSigns(field->Text()));
    if (const auto percent = NumberIn(*field))
        Run(&BingoTester::SetDuplicationBarPoints, *percent);
    else
        ShowToast("Please enter valid amount of points");
}

void BingoCheatsView::OnResetDuplicationBar()
{
    Run(&BingoTester::ResetDuplicationBar);
}

void BingoCheatsView::OnPurge()
{
    Run(&BingoTester::PurgePlan);
}

void BingoCheatsView::OnResetFtue()
{
    Run(&BingoTester::ResetMainFtue);
}

void BingoCheatsView::ShowToast(const std::string& message)
{
    m_toast->SetText(message);
    m_showToastRoutine = FadeToast();
}

// The toast takes about 3.4 seconds: 0.2 to appear, 3 to be read and 0.2 to fade.
Routine BingoCheatsView::FadeToast()
{
    constexpr double fadeTime = 0.2;
    co_await motion::Fade(m_toast->Object(), 1, fadeTime);
    co_await RealSeconds(3);
    co_await motion::Fade(m_toast->Object(), 0, fadeTime);
}

}
