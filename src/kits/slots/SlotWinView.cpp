/*
 * Plays the result of a spin as a set of routines: the total counts up while the paying lines
 * appear in turn, then a summary and a loop over those lines follow. ShowScoreLines leads and
 * takes its spin by value, since it outlives the call. Clear raises m_spins, and the routines that
 * may still be waiting compare it with the number they began with to see that their spin is over.
 */
#include "kits/slots/SlotWinView.h"

#include "foundation/Wording.h"
#include "kits/slots/SlotGameManager.h"
#include "kits/slots/SlotRealScript.h"

namespace kits {

REGISTER_COMPONENT(SlotWinView, m_winLineSequence, m_scoreLinesParent, m_paylineResultText, m_totalResultText,
                   m_bigWinText, m_bigWinPanel, m_freeGameSymbol)

namespace {

constexpr double secondsOfLine = 1;
constexpr double secondsOfLoopedLine = 1.5;
constexpr double secondsOfBigWin = 2;
constexpr double secondsToNextSpin = 0.75;
constexpr double totalCountSeconds = 0.625;
constexpr double bigWinCountSeconds = 5.0 / 7;

std::string TextOf(int line, int points)
{
    return "Payline " + std::to_string(line + 1) + " Paid " + wording::Amount(points);
}

}

void SlotWinView::ShowText(const std::string& text)
{
    m_paylineResultText->SetText(text);
}

void SlotWinView::ShowFreeGames(const Spin& spin)
{
    ShowText("FREE GAMES:" + std::to_string(spin.freeGamesLeft) + "/" + std::to_string(spin.freeGames));
}

void SlotWinView::Clear()
{
    // A waiting ShowScoreLines is not stopped but finds its number outdated, and so leaves the
    // cleared view alone.
    ++m_spins;
    m_amountIncrementCor.Stop();
    m_loop.Stop();
    ShowText("");
    m_totalResultText->SetText("");
    m_totalResultText->Object()->Child(0)->SetActive(false);
    TurnOffScoreLines();
}

void SlotWinView::Stop()
{
    StopAllRoutines();
    // ShowBigWin can no longer close its panel once it is stopped, so that happens here.
    m_bigWinPanel->SetActive(false);
}

void SlotWinView::TurnOffScoreLines()
{
    for (const auto& line : m_scoreLinesParent->Children())
        line->SetActive(false);
}

Routine SlotWinView::ShowScoreLines(Spin spin, bool isDetailed, bool isBigWin)
{
    const int number = m_spins;
    if (spin.payout > 0)
        m_amountIncrementCor = ShowTotalWin(spin.payout);
    if (spin.freeGamesLeft > 0) {
        ShowFreeGames(spin);
        // Equal counts, such as 10 of 10, mean that the series has not been played yet, so the
        // symbols that won it light up. At 9 of 10 only the text changes.
        if (spin.freeGamesLeft == spin.freeGames)
            LightFreeGames(spin);
        co_await Seconds(secondsOfLine);
    }
    // The number is checked again after each second, so a new spin ends the sequence at the next
    // line.
    for (int line = 0; isDetailed && line < int(spin.linePoints.size()) && number == m_spins; ++line) {
        if (spin.linePoints[size_t(line)] <= 0)
            continue;
        TurnOffScoreLines();
        ShowLine(line, spin);
        LightItems(line);
        co_await Seconds(secondsOfLine);
    }
    if (number == m_spins) {
        // In the detailed run the items have already been lit line by line; otherwise they all
        // light here together.
        ShowSummary(spin, !isDetailed);
        if (isDetailed && spin.payout > 0)
            m_loop = ShowWinCountOnLoop(spin);
    }
    // It is due even if the player has gone on meanwhile.
    if (isBigWin)
        ShowBigWin(spin.payout, number);
    // The big win is not awaited, so it does not delay the next spin. Two paying lines in detail
    // take 2.75 seconds in all.
    co_await Seconds(secondsToNextSpin);
}

void SlotWinView::ShowLine(int line, const Spin& spin)
{
    m_scoreLinesParent->Child(line)->SetActive(true);
    ShowText(TextOf(line, spin.linePoints[size_t(line)]));
}

void SlotWinView::LightItems(int line)
{
    const auto& reels = Get<SlotGameManager>()->allReelClasses;
    const auto& items = m_winLineSequence[size_t(line)].itemIndex;
    // Each line needs an item for every reel, as at() throws on a shorter list.
    for (size_t reel = 0; reel < reels.size(); ++reel)
        reels[reel]->ShowWinItemAnimation(line, items.at(reel));
}

void SlotWinView::LightFreeGames(const Spin& spin)
{
    const auto& reels = Get<SlotGameManager>()->allReelClasses;
    for (size_t i = 0; i < spin.symbols.size(); ++i)
        if (spin.symbols[i] == m_freeGameSymbol)
            reels.at(i / 3)->ShowWinItemAnimation(0, int(i % 3));
}

void SlotWinView::ShowSummary(const Spin& spin, bool lightsItems)
{
    ShowText("");
    for (int line = 0; line < int(spin.linePoints.size()); ++line) {
        if (spin.linePoints[size_t(line)] <= 0)
            continue;
        const auto graphic = m_scoreLinesParent->Child(line);
        graphic->SetActive(true);
        graphic->GetBelow<motion::Animator>()->SetTrigger("Reset");
        if (lightsItems)
            LightItems(line);
    }
}

Routine SlotWinView::ShowTotalWin(int total)
{
    Get<SlotGameManager>()->PlayWinSound();
    m_totalResultText->Object()->Child(0)->SetActive(true);
    for (double part = 0; part < 1; part += Clock::step / totalCountSeconds) {
        m_totalResultText->SetText(wording::Amount(int64_t(part * total)));
        co_await NextFrame();
    }
    // The loop ends before the full amount is shown and cuts off fractions, so the exact total is
    // set last.
    m_totalResultText->SetText(wording::Amount(total));
}

Routine SlotWinView::ShowBigWin(int amount, int spin)
{
    m_bigWinPanel->SetActive(true);
    // A new spin cuts the count short, but the full amount still shows for two seconds before the
    // panel closes.
    for (double part = 0; part < 1 && spin == m_spins; part += Clock::step / bigWinCountSeconds) {
        m_bigWinText->SetText(wording::Amount(int64_t(part * amount)));
        co_await NextFrame();
    }
    m_bigWinText->SetText(wording::Amount(amount));
    co_await Seconds(secondsOfBigWin);
    m_bigWinPanel->SetActive(false);
}

Routine SlotWinView::ShowWinCountOnLoop(Spin spin)
{
    const auto pays = [](int points) { return points > 0; };
    // Without this test a payout with no paying line would loop here forever without yielding a
    // frame.
    while (std::ranges::any_of(spin.linePoints, pays))
        for (int line = 0; line < int(spin.linePoints.size()); ++line)
            if (spin.linePoints[size_t(line)] > 0) {
                // Only the text and the items change; the line graphics of the summary stay on
                // until Clear stops the loop.
                ShowText(TextOf(line, spin.linePoints[size_t(line)]));
                LightItems(line);
                co_await Seconds(secondsOfLoopedLine);
            }
}

}
